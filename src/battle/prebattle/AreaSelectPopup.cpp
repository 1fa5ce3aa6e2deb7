/*
 * Lets the player choose one of an area's enemies and go on to the battle preparation. OpenAsync
 * creates the popup, fills it through Initialize and then shows it. A tap on a row passes through
 * OnPickup, which changes the rival, the rewards and the background together. A tap on the row
 * already selected loads the next scene with that enemy's id.
 */
#include "AreaSelectPopup.h"
#include "battle/BattleLoadParameters.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "map/MapMasters.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/CrossFade.h"

void AreaListNode::UpdateData() {
  auto& data = *Data<AreaListData>();
  title->SetText(BattleDifficulty::GetMessage(data.Enemy->Difficulty));
  areaName->SetText(data.Enemy->Name);
  costCpValue->SetText(std::to_string(data.CostCP));
  pickup->SetActive(data.IsSelected);
}

Task<> AreaSelectPopup::OpenAsync(int32_t areaId) {
  auto popup = co_await PopupCreator::CreatePopupAsync<AreaSelectPopup>();
  popup->Initialize(areaId);
  co_await popup->ShowAsync();
}

void AreaSelectPopup::Initialize(int32_t areaId) {
  auto area = CardBattleAreaMaster::GetByPK(areaId);
  auto city = area ? CityMaster::GetByPK(area->CityId) : nullptr;
  cityName->SetText(city ? city->CityName : "");
  ResourceManager::Instance().LoadTexture(
    *ssImage, GameUtility::ConvertToNewEncFileName(Format("scout_daily_banner_ss_{0:D2}.png", areaId)));
  std::vector<std::shared_ptr<AreaListData>> enemies;
  for (auto enemy : CardBattleEnemyMaster::AllBy<&CardBattleEnemyMaster::AreaId>(areaId))
    enemies.push_back(std::make_shared<AreaListData>(*enemy));
  // The first enemy is shown at once, so that the popup has a rival and rewards before any tap.
  if (!enemies.empty()) OnPickup(*enemies.front());
  // Both handlers keep their own copy of the vector, because MakeList moves the original away
  // below. The copies share the same data objects, so IsSelected read at the tap is the list's
  // present state.
  list->OnTapNode().Subscribe(*this, [this, enemies](int index) { OnPickup(*enemies[index]); });
  list->OnTapSelectedNode().Subscribe(*this, [enemies] {
    auto chosen = std::ranges::find(enemies, true, &AreaListData::IsSelected);
    SceneManager::Instance().LoadScene(
      Scene::PreBossBattle, std::make_shared<ScoutBattlePreBossBattleLoadParameter>((*chosen)->Enemy->EnemyId), {.forceReload = true});
  });
  list->MakeList(std::move(enemies));
}

void AreaSelectPopup::OnPickup(const AreaListData& data) {
  auto leader = CardBattleEnemyFormationMaster::GetByPK(data.Enemy->EnemyId, 1, 1);
  // The card at team 1, position 1 stands for the whole enemy team.
  rival->Show(leader ? CardMaster::GetByPK(leader->CardId) : nullptr);
  rewardListManager->MakeList(BattleRewardListManager::RewardsOf(*data.Enemy), false);
  Forget(ChangeBackgroundAsync(data.Enemy->BgImage));
}

Task<> AreaSelectPopup::ChangeBackgroundAsync(std::string fileName) {
  // Each call takes a new number before it waits. If a quicker second tap raises request from 1 to
  // 2, the first call finds 1 != 2 after loading and drops its picture, so a slow load cannot
  // replace a later choice.
  int mine = ++request;
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName));
  if (mine == request) co_await ovo::CrossFade::PlayAnimationAsync(background, picture, 0.33f);
}

DEFINE_COMPONENT(AreaListNode)
DEFINE_COMPONENT(AreaSelectPopup)
