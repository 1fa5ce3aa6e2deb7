#pragma once
// What an update has brought, a picture a page.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "home/HomeModel.h"
#include "ui/popups/PopupCreator.h"

class UpdateInfoPopupModel {
public:
  UpdateInfoPopupModel(int32_t maxPageNum, std::string version) : MaxPageNum(maxPageNum), updateVersion(std::move(version)) {}
  int32_t MaxPageNum, CurrentIndex = 0;
  std::string GetImageFileName(int32_t pageIndex) const;       // "update_info_310_01.png"
  bool CanMovePage(int direction) const { return CurrentIndex + direction >= 0 && CurrentIndex + direction < MaxPageNum; }
  void UpdateCurrentIndex(int direction) {
    if (CanMovePage(direction)) CurrentIndex += direction;
  }
  int32_t CurrentPageNumber() const { return CurrentIndex + 1; }
  bool IsShowLeftArrow() const { return CurrentIndex > 0; }
  bool IsShowRightArrow() const { return CurrentIndex < MaxPageNum - 1; }

private:
  std::string updateVersion;
};

// The page itself follows a flick.
class UpdateInfoPage : public RawImage, public IDragHandler {
  DECLARE_COMPONENT(UpdateInfoPage, RawImage)
  RECORD_END
public:
  Subject<int> OnFlick;                         // +1: on, -1: back
  void OnDragEnd(const PointerEvent& event) override;
};

class UpdateInfoPopup : public PopupBase<UpdateInfoPopup> {
  DECLARE_COMPONENT(UpdateInfoPopup, PopupBase<UpdateInfoPopup>)
  FIELD(pageImage, Ref<UpdateInfoPage>);
  FIELD(pageNumberText, Ref<Text>);
  FIELD(leftArrowButton, Ref<Button>);
  FIELD(rightArrowButton, Ref<Button>);
  RECORD_END
public:
  // Until it is closed. Nothing while there is no update to tell of.
  static Task<> ShowAndWaitFinishAsync(ovo::Home::UpdateInfoModel info);
  Task<> InitializeAsync(UpdateInfoPopupModel model);

private:
  void shiftPage(int direction);
  void flickPage(int direction);
  void updatePage();
  std::optional<UpdateInfoPopupModel> popupModel;
  std::vector<TextureRef> pages;
};
