// What replies do to the player's stores, and what their records ask of them.
#include "ItemMaster.h"
#include "Player.h"
#include "Hooks.h"
#include "cards/Character.h"
#include "cards/UserCard.h"
#include "foundation/text/Format.h"
#include "net/messages/BattleResult.h"
#include "net/messages/Home.h"
#include "storage/crypt/Manager.h"

namespace NetworkModel {

// The status is published before the other stores are updated, so a subscriber that runs at once
// still sees the old items and cards.
void Acquisition::ReceiveData() const {
  auto& player = Player::Instance();
  player.UpdateUserStatus(userStatus);
  ovo::UserPointRepositoryModelService::BulkUpdateUserPointList(userPointList);
  ovo::UserCardModelService::BulkUpdateUserCardModelList(userCardList);
  ovo::UserStockCardModelService::BulkUpdateUserStockCardModelList(userStockCardList);
  ovo::UserAcquiredCardModelService::BulkUpdateUserAcquiredCardModelList(acquiredCardList);
  player.AddItems(userItemList);
  if (!userOrnamentList.empty()) Ornament::OrnamentRepository::Instance().Add(userOrnamentList);
  player.AddDress(userDressList);
  Character::CharacterRepository::Instance().Update(characters);
  if (!userScenarios.empty()) Hooks::updateScenarios(userScenarios);
  ovo::PotentialModelService::UpdatePotentialModel(userCardPotential);
  player.AddHonors(userHonorList);
}

const ItemMaster* UserItem::Master() const { return ItemMaster::GetByPK(itemId); }
const CharacterMaster* MailNetworkModel::CharacterMaster() const { return ::CharacterMaster::GetByPK(characterId); }

// ---- units

std::shared_ptr<Card::UserCard> UnitCardNetworkModel::UserCard() const { return ovo::UserCardModelService::GetUserCard(userCardId); }
const CardMaster* UnitCardNetworkModel::Master() const {
  auto card = ovo::UserCardModelService::GetUserCardModel(userCardId);
  // Null when the player's card store has no such card.
  return card ? CardMaster::GetByPK(card->CardId) : nullptr;
}
std::shared_ptr<Card::UserCard> OtherUnitCardNetworkModel::UserCard() const {
  return userCard ? std::make_shared<Card::UserCard>(*userCard) : nullptr;
}

// The unit's rank by id, whatever the order of the list: among ids 30, 10 and 20, the unit with 20
// is number 2, shown as UNIT-02. Moving the battle unit to the front therefore renumbers nothing.
int32_t UserUnitNetworkModel::UnitId() const {
  return static_cast<int32_t>(
    std::ranges::count_if(Player::Instance().UserUnitList, [this](auto& unit) { return unit.userUnitId <= userUnitId; }));
}
std::string UserUnitNetworkModel::UnitIdString() const { return Format("UNIT-{0:00}", UnitId()); }

// A flag belongs to one unit at a time, so it is cleared on every listed unit before it is set on
// this one and on the listed entry with the same id.
void UserUnitNetworkModel::SetFlag(UnitFlag flag) {
  auto bits = static_cast<int64_t>(flag);
  int64_t id = userUnitId;
  auto& units = Player::Instance().UserUnitList;
  for (auto& unit : units) unit.unitFlg &= ~bits;
  unitFlg |= bits;
  auto own = std::ranges::find(units, id, &UserUnitNetworkModel::userUnitId);
  if (own == units.end()) return;
  own->unitFlg |= bits;                         // this may be a copy
  // Rotating keeps the order of the others: A B C D with C chosen becomes C A B D. If this object
  // is itself the list's entry, it holds a different unit afterwards, so nothing may use it past
  // this point.
  if (flag == UnitFlag::Battle) std::rotate(units.begin(), own, own + 1);    // the battle unit comes first
}

// ---- battles

const CardMaster* UnitNetworkModel::LeaderCardMaster() const {
  return teamList.empty() || teamList[0].cardList.empty() ? nullptr : CardMaster::GetByPK(teamList[0].cardList[0].cardId);
}
std::shared_ptr<CardImageModel> UnitNetworkModel::LeaderCardImageModel() const {
  auto card = LeaderCardMaster();
  return card ? std::make_shared<CardImageModel>(card, std::nullopt, teamList[0].cardList[0].surfaceCardId, false) : nullptr;
}
std::string UnitNetworkModel::GetTypeImageFileName() const {
  return GameUtility::ConvertToNewEncFileName(Format("battle_typeicon{0:D2}.png", TypeIconNumber()));
}

// Any type other than Leader is looked up in the member table.
static const IBattleSkillMaster* SkillOf(int64_t skillType, int64_t skillId) {
  if (skillType == static_cast<int64_t>(SkillType::Leader)) return SkillLeaderMaster::GetByPK(skillId);
  return SkillMemberMaster::GetByPK(skillId);
}
const IBattleSkillMaster* SkillEffect::Master() const { return SkillOf(skillType, skillId); }
const IBattleSkillMaster* SkillActivated::Master() const { return SkillOf(skillType, skillId); }

static constexpr int64_t hpUpOnDamage = 5, reflect = 6;
// Effects that answer damage are left out even with a lag, so no skill is both this and
// IsOnDamageSkill.
bool SkillActivated::IsTurnStartSkill() const {
  auto skill = Master();
  return skill && skill->BattleSkill().TurnLag >= 1 && effect != hpUpOnDamage && effect != reflect;
}
bool SkillActivated::IsOnDamageSkill() const {
  auto skill = Master();
  // Reflect counts without a look at the skill row, while hpUpOnDamage needs a lag. With effect 5,
  // a lag of 1 makes it an on-damage skill; a lag of 0 makes it neither kind.
  return effect == reflect || (effect == hpUpOnDamage && skill && skill->BattleSkill().TurnLag > 0);
}

}
