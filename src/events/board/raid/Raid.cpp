/*
 * Prepares the raid bosses for their list, sorts that list, remembers the board that the player
 * walks on, and opens the raid's screens. A list entry joins the server's data on a boss with the
 * master of its party, and the two sort models then read their keys from such entries. The board
 * is kept as JSON in the save data, where Save, Delete and LoadLastParameter share one key.
 */
#include "Raid.h"
#include "battle/BattleLoadParameters.h"
#include "engine/json/Json.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/StringExtension.h"
#include "player/Player.h"
#include "storage/SaveManager.h"

void RaidBoardLoadParameter::Save() const {
  SaveManager::SetString(SaveKey::RaidLastSelectScoutBoard, Json::Stringify(*this, {.unicodeEscapes = true}));
  SaveManager::Save();
}
void RaidBoardLoadParameter::Delete() {
  SaveManager::DeleteKey(SaveKey::RaidLastSelectScoutBoard);
  SaveManager::Save();
}
std::shared_ptr<RaidBoardLoadParameter> RaidBoardLoadParameter::LoadLastParameter() {
  // A saved text that does not fit the type gives null instead of a half-filled parameter, so
  // callers have to test the pointer.
  auto last = Json::ParseIfFits<RaidBoardLoadParameter>(SaveManager::GetString(SaveKey::RaidLastSelectScoutBoard, ""));
  return last ? std::make_shared<RaidBoardLoadParameter>(std::move(*last)) : nullptr;
}

namespace ovo::Event::Raid {

// ---- bosses

// One whose party is unknown has neither name nor face.
RaidBossInfoListData::RaidBossInfoListData(const NetworkModel::RaidBossInfoForRaidBossList& info, RaidBossCategory category)
  : RaidBossInfo(info),
    Category(category),
    DiscoveryUserName(category == RaidBossCategory::Discovery ? Player::Instance().UserStatus.userName : info.discoveryUserName),
    BossHpPercentage(HpRateOf(info)),
    IsTimeLimit(Orrery::Common::Utility::GetUnixTime() >= info.endTime) {
  auto party = RaidBossPartyMaster::GetByPK(info.raidBossPartyId);
  // The hit points, the finder's name and the time limit are set by then. BossType stays 0, for
  // which ShowSign lights nothing.
  if (!party) return;
  BossType = party->BossType;
  BossIconFileName = party->GetBossFaceFileName();
  BossName = party->PartyName;
  BossLevel = std::to_string(party->BossLevel);
}

float HpRateOf(const NetworkModel::RaidBossInfoBase& boss) {
  // Cast before dividing, as whole numbers would give 0 for 250 of 1000 instead of 0.25. A maximum
  // of 0 gives 0, and 1200 of 1000 is held at 1.
  return boss.maxHp > 0 ? std::clamp(static_cast<float>(boss.nowHp) / static_cast<float>(boss.maxHp), 0.f, 1.f) : 0;
}

std::string CountOf(int64_t count, int64_t most) {
  // A full count is marked as well: 5 of 5 turns red, 4 of 5 does not.
  return StringExtension::ToRed(std::to_string(count), count >= most) + "/" + std::to_string(most);
}

void ShowSign(const std::vector<Ref<Object>>& signs, int32_t bossType) {
  // Types count from 1 and signs from 0, so type 2 lights signs[1] and type 0 turns them all off.
  for (size_t i = 0; i < signs.size(); ++i) signs[i]->SetActive(bossType == static_cast<int32_t>(i) + 1);
}

// ---- their order

RaidListPrimarySortRootModel::RaidListPrimarySortRootModel()
  : SortModelBase(SortSaveKey::RaidListPrimary, SortFilterSlotSaveKey::Common,
      {{SortItem::RaidBossType, "レイドボスタイプ"}, {SortItem::RaidFriend, "フレンド優先"}}, SortItem::RaidBossType) {}
SortKey RaidListPrimarySortRootModel::GetSortKey(const RaidBossInfoListData& boss) const {
  // The boss type is also the key when neither item is on. A friend's boss counts as 1 and another
  // as 0.
  return SortGroupModel.IsOn(SortItem::RaidFriend) ? int64_t{boss.RaidBossInfo.isFriend} : int64_t{boss.BossType};
}

RaidListSecondarySortRootModel::RaidListSecondarySortRootModel()
  : SortModelBase(SortSaveKey::RaidListSecondary, SortFilterSlotSaveKey::Common,
      {{SortItem::RaidLimitTime, "残り時間"}, {SortItem::RaidHp, "残りHP"}}, SortItem::RaidLimitTime) {}
SortKey RaidListSecondarySortRootModel::GetSortKey(const RaidBossInfoListData& boss) const {
  // The end time can stand for the time left, since the present moment is the same for all bosses
  // and does not change their order.
  return SortGroupModel.IsOn(SortItem::RaidHp) ? boss.RaidBossInfo.nowHp : boss.RaidBossInfo.endTime;
}

// The less important key is sorted first, which works only as long as SortByKey keeps equal
// entries in place. Take type 1 ending at 300 and at 200, and type 2 ending at 100, both keys
// ascending: the first pass gives 100, 200, 300, and the second gives 200, 300, 100.
void RaidListSort::Sort(std::vector<std::shared_ptr<RaidBossInfoListData>>& bosses) const {
  SortByKey(bosses, Secondary.IsAsc(), [this](auto& boss) { return Secondary.GetSortKey(*boss); });
  SortByKey(bosses, Primary.IsAsc(), [this](auto& boss) { return Primary.GetSortKey(*boss); });
}

// ---- the ways between the screens

void GoToBattle(int64_t raidBossBattleId, bool canReturn) {
  // canReturn decides whether the present screen is kept as one to go back to.
  SceneManager::Instance().LoadScene(
    Scene::PreBossBattle, std::make_shared<RaidPreBossBattleLoadParameter>(raidBossBattleId), {.includeBack = canReturn});
}

void GoToBossList(RaidBossCategory category) {
  // The event id is read from the store at the moment of the call, so the store must hold the
  // current event by then.
  SceneManager::Instance().LoadScene(
    Scene::RaidBossList, std::make_shared<RaidBossListSceneLoadParameter>(EventDataStore::Instance().EventId(), category));
}

void ReturnTo(Scene scene) { SceneManager::Instance().ReturnTo(scene, {}, {.includeBack = false}); }

}
