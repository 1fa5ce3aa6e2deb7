/*
 * Stores potential points by card group and builds from them, with the master rows, the gauges of
 * a single card. Updates merge into existing records, so the cards of a group share their points.
 * A gauge model combines points with limits and bonuses; the model of a card collects these and
 * adds up the bonuses in effect at a given level. For somebody else's card the points come from
 * the record passed in, not from the store.
 */
#include "Potential.h"

namespace Potential {

// A gauge that the server never named counts as 0 points.
int64_t PotentialRepositoryModel::PointOf(int64_t gaugeId) const {
  auto found = std::ranges::find(gauges, gaugeId, &PotentialGaugeRepositoryModel::GaugeId);
  return found == gauges.end() ? 0 : found->Point;
}

// Sent values are totals that replace the old ones. Gauges {1: 10, 2: 4} updated with gauge 1 at
// 15 become {1: 15, 2: 4}.
void PotentialRepositoryModel::Update(const std::vector<NetworkModel::PotentialGaugeNetworkModel>& list) {
  for (auto& sent : list) {
    auto found = std::ranges::find(gauges, sent.gaugeId, &PotentialGaugeRepositoryModel::GaugeId);
    if (found == gauges.end()) gauges.push_back({sent.gaugeId, sent.potential});
    else found->Point = sent.potential;
  }
}

void PotentialRepository::Update(const std::vector<NetworkModel::PotentialNetworkModel>& records) {
  for (auto& record : records) {
    // An existing record is changed in place, because a new one would lose the gauges that this
    // update doesn't name. The same group appearing twice in the records is merged for the same
    // reason.
    auto found = dictionary.find(record.cardGroupId);
    if (found == dictionary.end()) Add(record.cardGroupId, std::make_shared<PotentialRepositoryModel>(record.potentialList));
    else found->second->Update(record.potentialList);
  }
}

}

namespace ovo {

static Potential::PotentialRepository& Store() {
  static Potential::PotentialRepository store;
  return store;
}

void PotentialModelService::UpdatePotentialModel(const std::vector<NetworkModel::PotentialNetworkModel>& records) {
  Store().Update(records);
}

int64_t PotentialModelService::GetCurrentPoint(int64_t groupId, int64_t gaugeId) {
  auto record = Store().Get(groupId);
  return record ? record->PointOf(gaugeId) : 0;
}

// Null when nothing has been stored for the card's group, which is not the same as a record with 0
// points.
std::shared_ptr<const Potential::PotentialRepositoryModel> PotentialModelService::GetPotentialModel(int64_t cardId) {
  return Store().Get(CardUtility::GetGroupIdByCardId(cardId));
}

bool PotentialModelService::IsMax(int64_t groupId, int64_t gaugeId) {
  auto row = CardPotentialGaugeMaster::GetByPK(gaugeId);
  // More points than needed also count as full: 120 of 100 passes, 99 does not. A gauge without a
  // row is never full.
  return row && GetCurrentPoint(groupId, gaugeId) >= row->NecessaryPoint;
}

std::vector<int64_t> PotentialModelService::GetMaxedGaugeIds(int64_t cardId) {
  std::vector<int64_t> full;
  int64_t group = CardUtility::GetGroupIdByCardId(cardId);
  // The rows are the card's own but the points are its group's, so two cards of a group can differ
  // in their full gauges only through their rows.
  for (auto row : CardPotentialContentMaster::GetByCardId(cardId))
    if (IsMax(group, row->GaugeId)) full.push_back(row->GaugeId);
  return full;
}

void PotentialModelService::ClearCache() { Store().Clear(); }

namespace Idol {

// Each missing master row ends the filling early, and the fields after it keep their defaults. The
// order matters: type first, then what the card does with the gauge, then the gauge's limits and
// bonuses.
PotentialGaugeModel::PotentialGaugeModel(const CardMaster& card, int64_t gaugeId, int64_t points)
  : GaugeId(static_cast<int32_t>(gaugeId)), CurrentPotentialNum(points) {
  // A superior type is taken as it is; any other is replaced by the type that its ExtTypeId names.
  if (auto type = card.CardTypeMaster()) SuperiorOrSelfTypeId = type->IsSuperior ? type->CardTypeId : type->ExtTypeId;
  auto content = CardPotentialContentMaster::GetByPK(card.CardId, gaugeId);
  if (!content) return;
  SubTypeId = content->SubType;
  GaugeType = content->GaugeType();
  auto gauge = CardPotentialGaugeMaster::GetByPK(gaugeId);
  if (!gauge) return;
  MaxPotentialNum = gauge->NecessaryPoint;
  NecessaryLevel = gauge->NecessaryLevel;
  BonusAtk = gauge->BonusAtk;
  BonusHp = gauge->BonusHp;
}

PotentialModel::PotentialModel(const CardMaster* card, bool isMyUserCard, const NetworkModel::PotentialNetworkModel* others) {
  // Without a card the list stays empty, so the totals are 0 and the searches return null.
  if (!card) return;
  for (auto content : CardPotentialContentMaster::GetByCardId(card->CardId)) {
    if (!CardPotentialGaugeMaster::GetByPK(content->GaugeId)) continue;      // a gauge without a row would count as full
    if (isMyUserCard) {
      // The player's own gauges are built without points from here, so whatever was passed in
      // others is ignored for them.
      potentialGaugeModelList.emplace_back(*card, content->GaugeId);
      continue;
    }
    // A gauge that isn't among the sent ones, or no record at all, still gives a gauge, at 0
    // points.
    int64_t points = 0;
    if (others) {
      auto sent = std::ranges::find(others->potentialList, content->GaugeId, &NetworkModel::PotentialGaugeNetworkModel::gaugeId);
      if (sent != others->potentialList.end()) points = sent->potential;
    }
    potentialGaugeModelList.emplace_back(*card, content->GaugeId, points);
  }
}

// The pointers lead into this model's own list, so they must not outlive the model or any change
// to that list. The same holds for FirstOf and GetGauge.
std::vector<const PotentialGaugeModel*> PotentialModel::ItemProducePotentialList() const {
  std::vector<const PotentialGaugeModel*> list;
  for (auto& gauge : potentialGaugeModelList)
    if (gauge.GaugeType != PotentialGaugeType::StarRarity) list.push_back(&gauge);
  return list;
}

// If several gauges have the type, the one whose content row came first wins.
const PotentialGaugeModel* PotentialModel::FirstOf(PotentialGaugeType type) const {
  auto found = std::ranges::find(potentialGaugeModelList, type, &PotentialGaugeModel::GaugeType);
  return found == potentialGaugeModelList.end() ? nullptr : &*found;
}

const PotentialGaugeModel* PotentialModel::GetGauge(int64_t gaugeId) const {
  auto found = std::ranges::find(potentialGaugeModelList, gaugeId, &PotentialGaugeModel::GaugeId);
  return found == potentialGaugeModelList.end() ? nullptr : &*found;
}

bool PotentialModel::IsExistsItemProducePotentials() const {
  // The condition must match that of ItemProducePotentialList, so that true here means a list that
  // isn't empty there.
  return std::ranges::any_of(potentialGaugeModelList, [](auto& gauge) { return gauge.GaugeType != PotentialGaugeType::StarRarity; });
}

// The level comes from the caller, so the same model can be asked about a level the card hasn't
// reached. Gauges not in effect add nothing: with bonuses of 3 and 5 and only the first in effect,
// the sum is 3.
int64_t PotentialModel::GetTotalBonusAtk(int64_t level) const {
  int64_t sum = 0;
  for (auto& gauge : potentialGaugeModelList)
    if (gauge.IsInEffect(level)) sum += gauge.BonusAtk;
  return sum;
}

int64_t PotentialModel::GetTotalBonusHp(int64_t level) const {
  int64_t sum = 0;
  // Uses the same test as the ATK total, so a gauge gives both bonuses or neither.
  for (auto& gauge : potentialGaugeModelList)
    if (gauge.IsInEffect(level)) sum += gauge.BonusHp;
  return sum;
}

// None for a type that has no gauges.
static std::string_view ColorOf(CardType type, const std::string_view (&colors)[5]) {
  // A superior type is first reduced to its base type, so both share one colour. Base types 1 to 5
  // read places 0 to 4.
  int base = static_cast<int>(CardTypeUtility::ToInferiorTypeIfSuperiorType(type));
  return base >= 1 && base <= 5 ? colors[base - 1] : std::string_view();
}
std::string_view PotentialGaugeDefine::GaugeFrameColor(CardType type) {
  // The array lives only for this call, but the returned view points at a string literal and stays
  // valid. The order must follow the base types, here and for the bar.
  return ColorOf(type, {"#FF0D7F", "#9E2DFE", "#179E00", "#FF7E00", "#345FFF"});
}
std::string_view PotentialGaugeDefine::GaugeBarColor(CardType type) {
  return ColorOf(type, {"#FF8BC2", "#C076FF", "#5EDD4A", "#FFB062", "#7F9AFF"});
}

}

}
