/*
 * Keeps three separate stores: numbers of stock cards, cards ever acquired, and user points. Bulk
 * updates go through the single update record by record, so entries that the server doesn't name
 * stay as they are. Spending subtracts locally from the stored number. Beside the stores it picks
 * the stock cards that fit a lesson and gives the texts and icons of user points.
 */
#include "OwnedCounts.h"
#include "CardImageModel.h"
#include "foundation/text/MessageManager.h"
#include "storage/crypt/Manager.h"

namespace ovo {

CardImageModel UserStockCardModel::CardImageModel() const { return {CardMaster::GetByPK(CardId), {}, {}, false}; }

namespace UserStockCardModelService {

static Repository<int64_t, UserStockCardModel>& Store() {
  static Repository<int64_t, UserStockCardModel> store;
  return store;
}

// Unlike the lists, this also returns a card whose number is 0 or less.
View GetUserStockCardModel(int64_t cardId) { return Store().Get(cardId); }

std::vector<View> GetUserStockCardModelList() {
  auto list = Store().GetAll();
  // Entries with nothing left stay in the store; they are erased only from this copy of the list.
  std::erase_if(list, [](auto& card) { return card->OwnedNum <= 0; });
  return list;
}

// Cards without a master row have role 0 and are found only under that value.
std::vector<View> GetSpecifiedCardRoleUserStockCardModelList(CardRole role) {
  auto list = GetUserStockCardModelList();
  std::erase_if(list, [=](auto& card) { return card->CardRole() != role; });
  return list;
}

int64_t GetUserStockCardOwnedNum(int64_t cardId) {
  auto card = Store().Get(cardId);
  return card ? card->OwnedNum : 0;
}

void BulkUpdateUserStockCardModelList(const std::vector<NetworkModel::UserStockCardNetworkModel>& records) {
  for (auto& record : records) UpdateUserStockCardModel(record.cardId, record.num);
}
void UpdateUserStockCardModel(int64_t cardId, int64_t ownedNum) {
  // A new object is stored instead of changing the old one, so a view handed out earlier keeps its
  // old number.
  Store().Add(cardId, std::make_shared<UserStockCardModel>(cardId, ownedNum));
}
void DecrementUserStockCardsOwnedNum(const Engine::OrderedMap<int64_t, int64_t>& decrementDataDictionary) {
  // There is no lower limit: 1 owned less 3 gives -2, which the lists then hide. A card without an
  // entry starts from 0.
  for (auto& [cardId, num] : decrementDataDictionary) UpdateUserStockCardModel(cardId, GetUserStockCardOwnedNum(cardId) - num);
}
void ClearCache() { Store().Clear(); }

}

std::vector<const CardStockMaster*> StockCardUtility::GetSpecialLessonMaterialCardList(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  // Only a card with an evolution row can use these materials; others get an empty list.
  if (!card || !EvolutionMaster::GetByBaseCardId(cardId)) return {};
  auto rows = CardStockMaster::GetSpecifiedRoleCardStockMasters(CardRole::SpecialLessonJoker);
  // For a card of rarity 5 and type 2, a row with Target 5 stays when its restriction is 0 or 2
  // and goes when it is 3. A restriction of 0 admits every type.
  std::erase_if(rows,
    [=](auto row) { return row->Target != card->RarityId || (row->TypeRestriction != 0 && row->TypeRestriction != card->CardTypeId); });
  return rows;
}

std::vector<const CardStockMaster*> StockCardUtility::GetIdolSparkleMaterialCardList(Rarity rarity) {
  auto gauges = CardSparkleMaster::GetSparkleGaugeIdList(rarity);
  auto rows = CardStockMaster::GetSpecifiedRoleCardStockMasters(CardRole::SparkleJoker);
  // For this role Target holds a gauge id, where the special lesson reads it as a rarity. A row
  // stays if its gauge is among those of the given rarity.
  std::erase_if(rows, [&](auto row) { return std::ranges::count(gauges, static_cast<SparkleGaugeId>(row->Target)) == 0; });
  return rows;
}

namespace UserAcquiredCardModelService {

struct UserAcquiredCardModel {
  int32_t BattleLeaderSkillId = 0;
};
static Repository<int64_t, UserAcquiredCardModel>& Store() {
  static Repository<int64_t, UserAcquiredCardModel> store;
  return store;
}

// The mere presence of an entry means acquired, whatever its leader skill is.
bool IsAcquiredCard(int64_t cardId) { return Store().HasKey(cardId); }

bool IsAcquiredEvolvedCard(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  if (!card) return false;
  // A special card is asked for by its own id; any other card is judged by the card it evolves
  // into, and is never acquired in this sense if it has no evolution row.
  if (auto rarity = card->RarityMaster(); rarity && rarity->IsSpecial()) return IsAcquiredCard(cardId);
  auto evolution = EvolutionMaster::GetByBaseCardId(cardId);
  return evolution && IsAcquiredCard(evolution->EvolutionCardId);
}

int32_t GetUserAcquiredCardBattleLeaderSkillId(int64_t cardId) {
  auto card = Store().Get(cardId);
  return card ? card->BattleLeaderSkillId : 0;
}

void BulkUpdateUserAcquiredCardModelList(const Engine::OrderedMap<int32_t, NetworkModel::UserAcquiredCardNetworkModel>& records) {
  for (auto& [cardId, record] : records) UpdateUserAcquiredCardModel(cardId, record.leaderSkillId);
}
void UpdateUserAcquiredCardModel(int64_t cardId, int32_t battleLeaderSkillId) {
  // As the entry itself marks the card as acquired, setting a leader skill also puts the card in
  // the picture book.
  Store().Add(cardId, std::make_shared<UserAcquiredCardModel>(battleLeaderSkillId));
}
void ClearCache() { Store().Clear(); }

}

namespace UserPointDefinition {

// The position is the id less 1, so the rows must keep the order of PointType: id 2, GPlus, reads
// points[1]. A new type needs its row at the matching place.
static constexpr struct {
  std::string_view name;
  MessageID description;
} points[] = {{"Gポイント", MessageID::GpointDetail}, {"G+ポイント", MessageID::GPlusPointDetail}, {"Pポイント", MessageID::PPointDetail},
  {"G★ポイント", MessageID::GstarPointDetail}, {"BP", MessageID::BlitzPointDetail}};
// The upper limit follows the table's length; ids 0 and 6 are both outside it. Callers must check
// this before they index the table.
static bool IsKnown(int64_t id) { return id >= 1 && id <= static_cast<int64_t>(std::size(points)); }

std::string_view GetName(int64_t id) { return IsKnown(id) ? points[id - 1].name : std::string_view(); }
std::string_view GetDescription(int64_t id) {
  return IsKnown(id) ? MessageManager::GetRawMessage(points[id - 1].description) : std::string_view();
}
// Ids are not checked against the table here, so an unknown one still yields a file name.
std::string GetIconFileName(int64_t id) { return GameUtility::ConvertToNewEncFileName(Format("icon_user_point_{0:000}.png", id)); }
std::string GetMiniIconFileName(int64_t id) { return GameUtility::ConvertToNewEncFileName(Format("icon_user_point_{0:000}_s.png", id)); }

}

namespace UserPointRepositoryModelService {

static Repository<int64_t, int64_t>& Store() {
  static Repository<int64_t, int64_t> store;
  return store;
}

void BulkUpdateUserPointList(const std::vector<NetworkModel::UserPointNetworkModel>& records) {
  for (auto& record : records) UpdateUserPoint(record.id, record.ownNum);
}
void UpdateUserPoint(int64_t pointId, int64_t ownNum) { Store().Add(pointId, std::make_shared<int64_t>(ownNum)); }
// A point that was never stored counts as 0 before the subtraction, and the result may fall below
// 0.
void Consume(int64_t pointId, int64_t consumeNum) { UpdateUserPoint(pointId, GetOwnNum(pointId) - consumeNum); }
int64_t GetOwnNum(int64_t pointId) {
  auto num = Store().Get(pointId);
  return num ? *num : 0;
}
void ClearCache() { Store().Clear(); }

}

}
