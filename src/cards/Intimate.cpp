/*
 * Keeps the points of each card group's gauges in one shared store and turns them into a per-card
 * model whose effect is a factor. Server records and rewards are merged into the store by group,
 * so all cards of a group share the same points. Reads go through RecordOf, which first creates a
 * zero record for an unknown group. The model holds copies, so it must be fetched again after an
 * update to show new points.
 */
#include "Intimate.h"
#include "UserCard.h"

namespace ovo {

// Both sums run over the list as it is passed in. Without a card or its rarity row the coefficient
// stays 0, which makes the effect exactly 1.
Idol::IntimateModel::IntimateModel(const CardMaster* card, std::vector<Card::IntimateGaugeModel> gauges)
  : IntimateGaugeModelList(std::move(gauges)) {
  if (auto rarity = card ? card->RarityMaster() : nullptr) IntimateCoefficient = rarity->IntimateCoefficient;
  for (auto& gauge : IntimateGaugeModelList) {
    CurrentIntimate += gauge.IntimatePoint;
    MaxIntimate += gauge.MaxIntimatePoint;
  }
}

float Idol::IntimateModel::IntimateEffect() const {
  float raised = IntimateCoefficient * static_cast<float>(CurrentIntimate);
  // The 1 is the card's own strength: a coefficient of 0.002 with 50 points gives 0.1 + 1 = 1.1.
  return raised + 1;
}

namespace IntimateModelService {

class IntimatesRepository : public Repository<int64_t, IntimateRepositoryModel> {
public:
  // Hands out the record for changing in place, or null for a group that has none.
  std::shared_ptr<IntimateRepositoryModel> Find(int64_t groupId) {
    auto found = dictionary.find(groupId);
    return found == dictionary.end() ? nullptr : found->second;
  }
};
static IntimatesRepository& Store() {
  static IntimatesRepository store;
  return store;
}

// A group that the server never named has all gauges of the card's rarity at 0.
static std::shared_ptr<const IntimateRepositoryModel> RecordOf(const CardMaster& card) {
  if (auto record = Store().Get(card.GroupId)) return record;
  Engine::OrderedMap<int64_t, int64_t> empty;
  for (auto gauge : IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card.RarityId))
    if (gauge) empty[gauge->Id] = 0;
  // Storing the zeros makes the second lookup succeed even for a rarity without gauges, as an
  // empty record is added too. A mere read can therefore write to the store.
  UpdateIntimateRepositoryModel(card.GroupId, empty);
  return Store().Get(card.GroupId);
}

Idol::IntimateModel GetIntimateModel(const CardMaster* card) {
  GaugeList gauges;
  // A gauge id without a master row still takes its place in the list, with all its numbers at 0.
  if (card)
    for (auto& [id, points] : RecordOf(*card)->GaugeDictionary) gauges.emplace_back(IntimateGaugeMaster::GetByPK(id), points);
  return {card, FetchIntimateGaugeList(card, std::move(gauges))};
}

static bool IsSpecial(const CardMaster& card) {
  auto rarity = card.RarityMaster();
  return rarity && rarity->IsSpecial();
}

// A card that is not special shows at most its first stored gauge, while a special one is filled
// up to MaxGaugeListLength.
GaugeList FetchIntimateGaugeList(const CardMaster* card, GaugeList gauges) {
  if (!card) return gauges;
  if (!IsSpecial(*card)) {
    // The group may hold a second gauge because of a special card in it; it is cut off here. The
    // check for empty is needed because begin() + 1 is not valid on an empty list.
    if (!gauges.empty()) gauges.erase(gauges.begin() + 1, gauges.end());
    else
      for (auto row : IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card->RarityId)) gauges.emplace_back(row, 0);
    return gauges;
  }
  if (gauges.size() >= MaxGaugeListLength) return gauges;
  // The gauges of the group's first special card, by its id.
  const CardMaster* special = card;
  // The search starts from the card itself, which is known to be special. With a plain card 11 and
  // special cards 12 and 14 in the group, card 14 takes its rows from 12.
  for (auto other : CardMaster::AllBy<&CardMaster::GroupId>(card->GroupId))
    if (other->CardId < special->CardId && IsSpecial(*other)) special = other;
  auto rows = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(special->RarityId);
  // Starting at the present size keeps the stored points: with one gauge and two rows only rows[1]
  // is added, at 0.
  for (size_t i = gauges.size(); i < std::min(rows.size(), MaxGaugeListLength); ++i) gauges.emplace_back(rows[i], 0);
  return gauges;
}

// Points are new totals, not increments, and gauges that are not named keep theirs: {1: 30, 2: 5}
// updated with {1: 40} becomes {1: 40, 2: 5}.
void UpdateIntimateRepositoryModel(int64_t cardGroupId, const Engine::OrderedMap<int64_t, int64_t>& points) {
  if (auto record = Store().Find(cardGroupId))
    for (auto& [id, point] : points) record->GaugeDictionary[id] = point;
  else Store().Add(cardGroupId, std::make_shared<IntimateRepositoryModel>(cardGroupId, points));
}

void UpdateIntimateRepositoryModels(const std::vector<NetworkModel::IntimateNetworkModel>& records) {
  for (auto& record : records) {
    Engine::OrderedMap<int64_t, int64_t> points;
    for (auto& gauge : record.intimateGaugeList) points[gauge.intimateGaugeId] = gauge.intimatePoint;
    UpdateIntimateRepositoryModel(record.cardGroupId, points);
  }
}

void TakeIntimateRewards(const std::vector<NetworkModel::IntimateRewardNetworkModel>& rewards) {
  for (auto& reward : rewards) {
    auto card = UserCardModelService::GetUserCardModel(reward.userCardId);
    // The reward names only the user card, so without that card its group can't be found and the
    // reward is passed over.
    if (!card) continue;
    Engine::OrderedMap<int64_t, int64_t> points;
    for (auto& gauge : reward.intimatePointList) points[gauge.intimateGaugeId] = gauge.intimatePoint;
    UpdateIntimateRepositoryModel(CardUtility::GetGroupIdByCardId(card->CardId), points);
  }
}

bool IsMaxIntimateGauge(const CardMaster* card, IntimatePosition position) {
  if (!card) return false;
  auto gauges = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card->RarityId);
  auto index = static_cast<size_t>(position);
  // A negative position turns into a huge index and fails here as well.
  if (index >= gauges.size() || !gauges[index]) return false;
  auto record = RecordOf(*card);
  // Looked up by id, since the order in the record need not be that of the rarity's rows. A gauge
  // missing from the record counts as not full.
  auto found = record->GaugeDictionary.find(gauges[index]->Id);
  return found != record->GaugeDictionary.end() && found->second == gauges[index]->MaxIntimatePoint;
}

void ClearCache() { Store().Clear(); }

}

IntimatePointDiffData::IntimatePointDiffData(const NetworkModel::IntimatePointDiffNetworkModel& data)
  : IntimateGaugeId(data.intimateGaugeId), IntimatePoint(data.intimatePoint), BeforeIntimatePoint(data.beforeIntimatePoint) {
  // Without a row the maximum stays 0, so IsMax holds only at 0 points.
  if (auto row = IntimateGaugeMaster::GetByPK(data.intimateGaugeId)) MaxIntimatePoint = row->MaxIntimatePoint;
}

IntimateData::IntimateData(int32_t teamId, int32_t groupId, int32_t positionId, const NetworkModel::IntimateRewardNetworkModel& reward,
  std::shared_ptr<Card::UserCard> userCard)
  : TeamId(teamId),
    GroupId(groupId),
    PositionId(positionId),
    RewardItems(reward.getRewardList),
    IntimatePointList(reward.intimatePointList.begin(), reward.intimatePointList.end()),
    IntimateReward(reward),
    UserCard(std::move(userCard)) {}

}
