#pragma once
// Pictures to leaf through that explain a screen or the rules of an event:
//
//   co_await ImagePagePopupUseCase::ShowHelpPopupAsync(HelpPopupId::HelpPopupShop, 0, 0);
//
// A help set is a row of HelpPopupMaster; what its pages say stands in world/help/pages.txt.
#include "device/analytics/Analytics.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "foundation/Ids.h"
#include "ui/popups/PopupBase.h"

namespace ImagePagePopupUseCase {
bool HasHelpPopup(HelpPopupId helpPopupId, int subId);
Task<> ShowHelpPopupAsync(HelpPopupId helpPopupId, int subId, int pickUpIndex);                    // ends when it stands
Task<> WaitForFirstViewAsync();              // until the help of a first visit is over: what else a screen has to show comes after it
Task<> ShowAndWaitHideEventRulePopupAsync(int eventId, int numberOfPages, int pickUpIndex);
}

// Where one stands among the pages.
struct PageModel {
  int32_t MaxPageNum = 0, CurrentIndex = 0;
  bool CanMovePage(int direction) const { return CurrentIndex + direction >= 0 && CurrentIndex + direction < MaxPageNum; }
  void UpdateCurrentIndex(int direction) {
    if (CanMovePage(direction)) CurrentIndex += direction;
  }
  int32_t CurrentPageNumber() const { return CurrentIndex + 1; }
  bool IsShowLeftArrow() const { return CanMovePage(-1); }
  bool IsShowRightArrow() const { return CanMovePage(1); }
};

class ImagePagePopup : public PopupBase<ImagePagePopup>, public IDragHandler {
  DECLARE_COMPONENT(ImagePagePopup, PopupBase<ImagePagePopup>)
  FIELD(arrowLeftButton, Ref<Button>);
  FIELD(arrowRightButton, Ref<Button>);
  FIELD(helpImage, Ref<RawImage>);
  FIELD(maxPageNumber, Ref<Text>);
  FIELD(currentPageNumber, Ref<Text>);
  FIELD(isNativeSize, bool) = true;          // else the pictures are as large as the layout says
  RECORD_END
public:
  // What the right arrow reports as it leaves a page.
  struct Reports {
    EventTracker::AttributionEvent Event = EventTracker::AttributionEvent::None;
    std::vector<std::string> Codes = {};
  };
  // {0} in the name is the page's number, from 1.
  Task<> InitializeAsync(std::string baseFileName, int numberOfPages, int pickUpIndex, Reports reports);
  void OnDragEnd(const PointerEvent& event) override;

protected:
  Task<> LoadAsync(std::vector<std::string> fileNames, PageModel start);

private:
  void shiftPage(int direction);
  void updatePage();
  std::vector<TextureRef> helpImages;
  PageModel page;
  Reports reports;
};
