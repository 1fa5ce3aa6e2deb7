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
Task<> ShowAndWaitHideEventRulePopupAsync(int eventId, int numberOfPages, int pickUpIndex);
}

class ImagePagePopup : public PopupBase<ImagePagePopup>, public IDragHandler {
  DECLARE_COMPONENT(ImagePagePopup, PopupBase<ImagePagePopup>)
  FIELD(arrowLeftButton, Ref<Button>);
  FIELD(arrowRightButton, Ref<Button>);
  FIELD(helpImage, Ref<RawImage>);
  FIELD(maxPageNumber, Ref<Text>);
  FIELD(currentPageNumber, Ref<Text>);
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

private:
  void ShiftRule(int direction);
  bool HasPage(int index) const { return index >= 0 && index < std::ssize(helpImages); }
  std::vector<TextureRef> helpImages;
  int currentIndex = 0;
  Reports reports;
};
