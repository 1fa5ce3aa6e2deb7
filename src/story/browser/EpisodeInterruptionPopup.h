/*
 * Declares the bookmark popup and its model, which reuses the row data of the layer lists so that
 * bookmarks are drawn by the same presenter.
 */
#pragma once
// Where the player has left off, to go on from there.
#include "EpisodeLayerList.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Episode {

struct EpisodeInterruptionPopupModel {
  explicit EpisodeInterruptionPopupModel(const CampaignScenarioIds& campaign);
  // The tapped index is looked up in this order, so the displayed list must keep it.
  std::vector<EpisodeLayerNodeListDataRef> BookmarkDataList;
  int32_t MaxBookmarkNum;
};

class EpisodeInterruptionPopup : public PopupBase<EpisodeInterruptionPopup> {
  DECLARE_COMPONENT(EpisodeInterruptionPopup, PopupBase<EpisodeInterruptionPopup>)
  FIELD(scrollList, Ref<ScrollList>);
  FIELD(interruptionDataNumText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const EpisodeInterruptionPopupModel& model);

protected:
  PopupBaseModel createPopupBaseModel() const override { return {.OrderInLayer = OrderInLayer::BackCanvas}; }       // under a download
};

}
