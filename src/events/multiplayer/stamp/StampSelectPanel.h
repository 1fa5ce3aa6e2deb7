#pragma once
// Where the player takes the stamps that she sends: those she used last, and a tab for each group.
#include "StampMaster.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Buttons.h"

ENUMERATION(StampTabCategory, int32_t, History = 0, Tamsel = 1, RivalLegend = 2, Age4 = 3)

// Tabs, pages and the last used ones are kept on this device.
class StampSelectPanelViewModel {
public:
  static constexpr auto DefaultCategory = StampTabCategory::Tamsel;
  static constexpr size_t MaxHistory = 8;
  explicit StampSelectPanelViewModel(int32_t stampButtonNum);

  StampTabCategory SelectedCategory() const { return category; }
  int32_t SelectedPageIndex() const { return page; }
  int32_t MaxPageNum() const { return (static_cast<int32_t>(Shown().size()) + stampButtonNum - 1) / stampButtonNum; }
  const StampMaster* GetStampMasterByButtonIndex(int32_t index) const;       // none: an empty place
  void MovePage(int32_t direction);             // from the last one to the first, and back
  void UpdateCategory(int32_t index);
  void UpdateStampHistory(int32_t stampId);

private:
  using Stamps = std::vector<const StampMaster*>;
  const Stamps& Shown() const { return stamps.at(category); }
  void UpdatePageIndex(int32_t index);
  void ReadHistory();
  int32_t stampButtonNum, page = 0;
  StampTabCategory category = DefaultCategory;
  std::map<StampTabCategory, Stamps> stamps;
  std::vector<int32_t> stampHistory;            // the last one first
};

class StampSelectPanel : public Component, public IDragHandler {
  DECLARE_COMPONENT(StampSelectPanel, Component)
  FIELD(stampButtons, std::vector<Ref<Button>>);        // a page; the picture is a RawImage below each
  FIELD(prevButton, Ref<Button>);
  FIELD(nextButton, Ref<Button>);
  FIELD(closeButton, Ref<Button>);
  FIELD(waitCoverImage, Ref<Object>);                   // keeps touches off the stamps
  FIELD(currentPageNumText, Ref<Text>);
  FIELD(maxPageNumText, Ref<Text>);
  FIELD(tabSwitcher, Ref<ButtonSwitcher>);
  RECORD_END
public:
  static constexpr float FlickThreshold = 15, StampWaitSeconds = 2;
  void Initialize();
  Stream<const StampMaster*> OnSelectedStamp() { return onSelectedStamp; }
  void OnDragEnd(const PointerEvent& event) override;
  void OnDestroy() override { onSelectedStamp.Complete(); }

private:
  void Choose(int32_t index);
  void MovePage(int32_t direction);
  void Render();
  Task<> PlayCoolTimeAnimationAsync();
  std::optional<StampSelectPanelViewModel> model;
  Subject<const StampMaster*> onSelectedStamp;
};
