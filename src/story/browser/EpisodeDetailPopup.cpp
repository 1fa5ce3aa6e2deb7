/*
 * Gathers an episode's title, rewards and characters into a model and shows them in a popup.
 * ShowAsync creates the popup, builds the model from the master tables and the player's saved
 * state, and fills the views before the popup is shown.
 */
#include "EpisodeDetailPopup.h"
#include "foundation/InputBlocker.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioRepository.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Component {

EpisodeDetailPopupModel::EpisodeDetailPopupModel(const ScenarioMaster& master) : Title(master.ScenarioName()) {
  // The state may be null when the player has no record of the episode; its rewards then count as
  // not received.
  auto state = ScenarioRepository::Instance().GetByScenarioId(master.ScenarioId);
  for (auto& reward : ScenarioRewardMaster::GetRewardDatas(master.ScenarioId))
    EpisodeRewardDatas.push_back({reward, state && state->HasRewardReceived});
  // An id listed as both main and sub is kept as main, since that list is read first: main 3, 5
  // and sub 5, 8 give 3, 5, 8.
  std::set<int32_t> known;
  for (bool isMain : {true, false})
    for (auto id : isMain ? master.MainCharacterIdsString : master.SubCharacterIdsString)
      if (known.insert(id).second) EpisodeCharacterDatas.push_back(std::make_shared<Episode::EpisodeCharacterData>(id, isMain));
}

void EpisodeDetailRewardNodePresenter::Initialize(const Episode::EpisodeRewardData& data) {
  rewardIconWithAmount->SetData(data.Reward);
  rewardIconWithAmount->SetGrayOut(data.IsAcquired);
  getIconObject->SetActive(data.IsAcquired);
}

void EpisodeDetailCharacterNodePresenter::UpdateData() {
  auto idol = Data<Episode::EpisodeCharacterData>();
  ResourceManager::Instance().LoadTexture(*characterIcon, idol->GetMailIconImageName());
  mainFrameObject->SetActive(idol->IsMain);
}

void EpisodeDetailPopup::Initialize(const EpisodeDetailPopupModel& model) {
  titleText->SetText(model.Title);
  noElementsMessageObject->SetActive(model.EpisodeRewardDatas.empty());
  for (auto& reward : model.EpisodeRewardDatas) {
    // The base node serves as a template: each reward gets a clone beside it, and the template
    // itself is hidden afterwards. Nothing here removes earlier clones, so call this once per
    // popup.
    auto node = rewardNodeBase->Host().Clone(rewardNodeBase->Host().Parent());
    node->SetActive(true);
    node->Get<EpisodeDetailRewardNodePresenter>()->Initialize(reward);
  }
  rewardNodeBase->Host().SetActive(false);
  if (model.EpisodeCharacterDatas.empty()) characterIconList->ScrollRect().Host().SetActive(false);
  else characterIconList->MakeList(model.EpisodeCharacterDatas);
}

DEFINE_COMPONENT(EpisodeDetailRewardNodePresenter)
DEFINE_COMPONENT(EpisodeDetailCharacterNodePresenter)
DEFINE_COMPONENT(EpisodeDetailPopup)

}

namespace ovo::Episode {

Task<> ShowEpisodeDetailPopupUseCase::ShowAsync(const ScenarioMaster& master) {
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<ovo::Component::EpisodeDetailPopup>();
  // The master is read only after the popup has been created, so the caller's reference must stay
  // valid until then.
  popup->Initialize(ovo::Component::EpisodeDetailPopupModel(master));
  co_await popup->ShowAsync();
}

}
