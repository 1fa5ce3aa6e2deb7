/*
 * Lists the player's bookmarks and resumes the one that is tapped. The model wraps each bookmark
 * as a layer entry, and the popup passes the chosen episode on to the story player with a callback
 * that hides the popup.
 */
#include "EpisodeInterruptionPopup.h"
#include "storage/SystemConfigMaster.h"
#include "story/player/AdvUseCase.h"

namespace ovo::Episode {

EpisodeInterruptionPopupModel::EpisodeInterruptionPopupModel(const CampaignScenarioIds& campaign)
  : MaxBookmarkNum(static_cast<int32_t>(GetValue(ConfigDefinition::MaxBookmarkNum))) {
  for (auto& bookmark : BookmarkLayerModel::CreateAll())
    BookmarkDataList.push_back(std::make_shared<EpisodeLayerNodeListData>(bookmark, *campaign));
}

// Goes on when the popup has gone, which makes room for the story.
static Task<> ResumeAsync(std::shared_ptr<const ScenarioLayerModel> episode, Ref<EpisodeInterruptionPopup> popup) {
  // The popup may be gone by the time the callback runs, so its reference is tested first.
  co_await Adv::AdvUseCase::OfferListedAsync(episode->ScenarioMaster, [popup] {
    if (popup) Forget(popup->HideAsync());
  });
}

void EpisodeInterruptionPopup::Initialize(const EpisodeInterruptionPopupModel& model) {
  scrollList->SetNoElementsMessage("NoBookmarks"_text);
  scrollList->MakeList(model.BookmarkDataList);
  // The rows are captured by value because the model is only borrowed for this call.
  scrollList->AddNodeTapEvent([this, rows = model.BookmarkDataList](int index) {
    Forget(ResumeAsync(std::dynamic_pointer_cast<const ScenarioLayerModel>(rows.at(index)->ScenarioLayerModel), this));
  });
  interruptionDataNumText->SetText(Format("{0}/{1}", model.BookmarkDataList.size(), model.MaxBookmarkNum));
}

DEFINE_COMPONENT(EpisodeInterruptionPopup)

}
