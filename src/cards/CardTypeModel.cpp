/*
 * Works out which types a card has at a given level and potential, and what they are worth in a
 * song. The constructors turn the card's potential contents into a main type and a list of sub
 * types with their release state. The rate and class queries then work on that stored result, so a
 * model must be built anew when level or potential changes.
 */
#include "CardTypeModel.h"

using ovo::Idol::PotentialGaugeModel;
using ovo::Idol::PotentialModel;

MainTypeModel::MainTypeModel(int64_t cardTypeId) : Type(static_cast<CardType>(cardTypeId)) {}

std::string MainTypeModel::Name() const {
  auto row = CardTypeMaster::GetByPK(static_cast<int64_t>(Type));
  return row ? row->TypeName : std::string();
}

static bool IsReleased(int64_t gaugeId, int64_t level, const PotentialGaugeModel* gauge) {
  auto row = CardPotentialGaugeMaster::GetByPK(gaugeId);
  // Both thresholds must be met. A missing gauge counts as 0 points, which still passes where
  // NecessaryPoint is 0.
  return row && level >= row->NecessaryLevel && (gauge ? gauge->CurrentPotentialNum : 0) >= row->NecessaryPoint;
}

static int64_t TypeOf(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  return card ? card->CardTypeId : 0;
}

static int64_t MainType(int64_t cardId, int64_t level, const PotentialModel* potential) {
  int64_t type = TypeOf(cardId);
  for (auto content : CardPotentialContentMaster::GetByCardId(cardId)) {
    if (content->GaugeType() != PotentialGaugeType::SuperiorType) continue;
    auto row = CardTypeMaster::GetByPK(type);
    auto gauge = potential ? potential->FirstOf(PotentialGaugeType::SuperiorType) : nullptr;
    // Returning inside the loop lets the first superior-type content decide alone. A type without
    // a master row stays as it is.
    return row && IsReleased(content->GaugeId, level, gauge) ? row->ExtTypeId : type;
  }
  return type;
}

CardTypeModel::CardTypeModel(int64_t cardId) : MainTypeModel(TypeOf(cardId)) {
  for (auto content : CardPotentialContentMaster::GetByCardId(cardId))
    if (content->GaugeType() == PotentialGaugeType::SubType) SubTypeModelList.push_back({static_cast<CardType>(content->SubType), false});
}

CardTypeModel::CardTypeModel(int64_t cardId, int64_t level, const PotentialModel* potential)
  : MainTypeModel(MainType(cardId, level, potential)) {
  for (auto content : CardPotentialContentMaster::GetByCardId(cardId)) {
    if (content->GaugeType() != PotentialGaugeType::SubType) continue;
    // Sub types not yet released are listed too, so readers have to check IsReleased.
    SubTypeModelList.push_back({static_cast<CardType>(content->SubType),
      IsReleased(content->GaugeId, level, potential ? potential->GetGauge(content->GaugeId) : nullptr)});
  }
}

float CardTypeModel::GetMatchTypeRate(LiveCardType targetType) const {
  using namespace ovo::CardTypeUtility;
  if (targetType == LiveCardType::NoType) return 1;
  auto target = LiveCardTypeToCardType(targetType);
  // The main type is tested first and rates don't add up: a superior main type gives 1.7 even if a
  // released sub type would give 1.5.
  if (IsSameClass(MainTypeModel.Type, target)) return IsSuperiorType(MainTypeModel.Type) ? 1.7f : 1.6f;
  // A sub type must equal the target itself here, whereas IsOwnSameClassType compares classes.
  return std::ranges::any_of(SubTypeModelList, [=](auto& sub) { return sub.IsReleased && sub.Type == target; }) ? 1.5f : 1;
}

bool CardTypeModel::IsOwnSameClassType(CardType type) const {
  using ovo::CardTypeUtility::IsSameClass;
  return IsSameClass(MainTypeModel.Type, type) ||
    std::ranges::any_of(SubTypeModelList, [=](auto& sub) { return sub.IsReleased && IsSameClass(sub.Type, type); });
}
