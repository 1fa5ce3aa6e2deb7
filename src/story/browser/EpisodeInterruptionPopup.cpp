#include "EpisodeInterruptionPopup.h"
#include "storage/SystemConfigMaster.h"
#include "story/player/AdvUseCase.h"

namespace ovo::Episode {

EpisodeInterruptionPopupModel::EpisodeInterruptionPopupModel(const CampaignScenarioIds& campaign)
  : MaxBookmarkNum(static_cast<int32_t>(GetValue(ConfigDefinition::MaxBookmarkNum))) {
  for (auto& bookmark : BookmarkLayerModel::CreateAll())
    BookmarkDataList.push_back(std::make_shared<EpisodeLayerNodeListData>(bookmark, *campaign));
}

void EpisodeInterruptionPopup::Initialize(const EpisodeInterruptionPopupModel& model) {
  scrollList->SetNoElementsMessage("NoBookmarks"_text);
  scrollList->MakeList(model.BookmarkDataList);
  scrollList->AddNodeTapEvent([this, rows = model.BookmarkDataList](int index) {
    Forget(ResumeAsync(std::dynamic_pointer_cast<const ScenarioLayerModel>(rows.at(index)->ScenarioLayerModel)));
  });
  interruptionDataNumText->SetText(Format("{0}/{1}", model.BookmarkDataList.size(), model.MaxBookmarkNum));
}

Task<> EpisodeInterruptionPopup::ResumeAsync(std::shared_ptr<const ScenarioLayerModel> episode) {
  co_await Adv::AdvUseCase::OfferListedAsync(episode->ScenarioMaster, [popup = Ref<EpisodeInterruptionPopup>(this)] {
    if (popup) Forget(popup->HideAsync());
  });
}

DEFINE_COMPONENT(EpisodeInterruptionPopup)

}
