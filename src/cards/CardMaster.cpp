/*
 * Answers questions about cards from the master tables: statuses at a level, intimacy limits,
 * event bonuses, file names and levels reached by experience. Methods of the card row do the work
 * on its own fields and look up related rows by rarity, picture or character. The functions by id
 * at the end find the row first, then read it or pass on to those methods, and give a neutral
 * value such as 0, 1 or an empty list when there is no such card.
 */
#include "CardMaster.h"
#include "CardGrowthMasters.h"
#include "Hooks.h"
#include "CharacterMaster.h"
#include "EventIdolMasters.h"
#include "Intimate.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "storage/crypt/Manager.h"

const CardMessageMaster* CardMessageMaster::GetByPK(int32_t cardMessageId, int32_t messageType) {
  for (auto row : AllBy<&CardMessageMaster::CardMessageId>(cardMessageId))
    if (row->MessageType == messageType) return row;
  return nullptr;
}

// ---- cards

std::vector<const CardMaster*> CardMaster::GetReleasedAllCards() {
  int64_t now = Orrery::Common::Utility::GetUnixTime();
  // A card counts from the very second of its StartTime.
  return FindAll([=](auto& card) { return card.StartTime <= now; });
}

const CharacterMaster* CardMaster::CharacterMaster() const { return ::CharacterMaster::GetByPK(CharacterId); }

std::vector<const CardMessageMaster*> CardMaster::CardMessageMasterList() const {
  auto rows = CardMessageMaster::AllBy<&CardMessageMaster::CardMessageId>(CardMessageId);
  std::vector<const CardMessageMaster*> messages(rows.begin(), rows.end());
  // Rows of the same type are ordered by their address, so the result does not depend on how the
  // sort treats equals.
  std::ranges::sort(messages, {}, [](auto row) { return std::pair(row->MessageType, row); });
  return messages;
}

bool CardMaster::IsNft() const { return CardNftMaster::GetByPK(CardId); }
// Looks up the picture's id, not CardId, so a card counts as evolved by the face it shows.
bool CardMaster::IsEvolved() const { return EvolutionMaster::GetByEvolutionCardId(FacialImageId); }
bool CardMaster::IsEvolvedOnly() const { return EvolutionMaster::IsEvolvedOnly(FacialImageId); }

// Two stretches: a curve from level 1 to MaxLevel, then a straight line up to BreakMaxLevel. Both
// round down for growing positive values.
int64_t CardMaster::CalculateStatus(
  int64_t level, int32_t growType, int32_t level1Val, int32_t levelMaxVal, int32_t breakLevelMaxVal) const {
  if (level > MaxLevel) {
    int64_t levels = int64_t{BreakMaxLevel} - MaxLevel, growth = int64_t{breakLevelMaxVal} - levelMaxVal;
    // With MaxLevel 60, BreakMaxLevel 80 and values 3000 and 4000, level 65 gives 3000 + 5 * 1000
    // / 20 = 3250. Multiplying before dividing keeps the fraction from being lost early. A card
    // without break levels would divide by zero, so it keeps levelMaxVal.
    return levels ? levelMaxVal + (level - MaxLevel) * growth / levels : levelMaxVal;
  }
  // Guards the division by MaxLevel - 1 below.
  if (MaxLevel <= 1) return level1Val;
  // In single precision step by step: the server has the same figures.
  float t = static_cast<float>(level - 1) / static_cast<float>(MaxLevel - 1);
  // The sine is 0 at the first level and practically 0 at MaxLevel, so the bend shifts only the
  // levels between and each grow type meets the same end values. Other grow types stay linear:
  // halfway from 100 to 300 gives 200.
  float bend = std::sin(t * Engine::pi) / CurveCompensation;
  if (growType == static_cast<int>(GrowType::Late)) t = t - bend;
  if (growType == static_cast<int>(GrowType::Early)) t = t + bend;
  float grown = t * static_cast<float>(levelMaxVal - level1Val);
  return static_cast<int32_t>(grown + static_cast<float>(level1Val));
}

int32_t CardMaster::MaxIntimate() const {
  int32_t sum = 0;
  for (auto gauge : IntimateRarityMaster::GetIntimateGaugeMastersByRarity(RarityId))
    if (gauge) sum += gauge->MaxIntimatePoint;
  return sum;
}

std::string CardMaster::GetIntimateFraction(int64_t numerator, bool showMax) const {
  int32_t max = MaxIntimate();
  // No gauges means no limit to show, rather than a fraction over 0.
  if (max == 0) return "-/-";
  // The label replaces the fraction only at exactly the maximum; without showMax a full card reads
  // like 200/200.
  if (showMax && numerator == max) return std::string(MessageManager::GetRawMessage(MessageID::CardListLabelIntimateMax));
  return Format("{0}/{1}", numerator, max);
}

std::string CardMaster::SetColorMaxIntimate(int64_t numerator) const {
  int32_t max = MaxIntimate();
  return StringExtension::SetColor(Format("{0}/{1}", numerator, max), OvoColor::IntimateMax, numerator == max);
}

bool CardMaster::IsInferiorIntimateMax() const { return ovo::IntimateModelService::IsMaxIntimateGauge(this, IntimatePosition::Inferior); }
bool CardMaster::IsSuperiorIntimateMax() const { return ovo::IntimateModelService::IsMaxIntimateGauge(this, IntimatePosition::Superior); }
bool CardMaster::IsMyRarityIntimateMax() const {
  auto rarity = RarityMaster();
  // Special rarities are judged by the superior gauge; the others, and a card without a rarity
  // row, by the inferior one.
  return rarity && rarity->IsSpecial() ? IsSuperiorIntimateMax() : IsInferiorIntimateMax();
}

// Only these two events give a bonus. FileExists comes first, so the table is searched only when
// its file is there. The team matters for Jack alone.
bool CardMaster::HasPointUpBonus(int64_t jackTeamId) const {
  switch (Hooks::eventType()) {
    case OpenEventType::Eplive:
      return EpliveBonusCharacterMaster::FileExists() &&
        EpliveBonusCharacterMaster::FindBy<&EpliveBonusCharacterMaster::CharacterId>(CharacterId);
    case OpenEventType::Jack:
      return JackCharacterMaster::FileExists() &&
        JackCharacterMaster::Find([&](auto& row) { return row.TeamId == jackTeamId && row.CharacterId == CharacterId; });
    default: return false;
  }
}

// Ids are padded to five digits: 123 gives card_m_00123.jpg.
std::string CardMaster::GetCardFileName(int64_t cardId) { return Format("card_m_{0:D5}.jpg", cardId); }
std::string CardMaster::GetCardFaceFileName(int64_t faceId) { return Format("card_chara_face_{0:D5}.jpg", faceId); }
std::string CardMaster::GetStandUpIllustFileName(int64_t faceId) { return Format("card_chara_{0:D5}.png", faceId); }
std::string CardMaster::GetAutographFileName(int64_t facialImageId) {
  return GameUtility::ConvertToNewEncFileName(Format("autograph_l_{0:D5}.png", facialImageId));
}

// ---- levels and surfaces

const CardLevelMaster* CardLevelMaster::GetByPK(int64_t level, int32_t rarityId) {
  for (auto row : AllBy<&CardLevelMaster::RarityId>(rarityId))
    if (row->Level == level) return row;
  return nullptr;
}

std::optional<int64_t> EvolutionMaster::GetAnotherSurfaceCardId(int64_t cardId) {
  // Works in both directions: a base card gives its evolved one, an evolved card its base.
  if (auto row = GetByBaseCardId(cardId)) return row->EvolutionCardId;
  if (auto row = GetByEvolutionCardId(cardId)) return row->BaseCardId;
  return std::nullopt;
}

// ---- by id

namespace ovo::CardStatusUtility {

std::span<const CardLevelMaster* const> GetCardLevelMasters(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  if (!card) return {};
  return CardLevelMaster::AllBy<&CardLevelMaster::RarityId>(card->RarityId);
}

int64_t GetCardLevel(int64_t cardId, int64_t accumulateExp) {
  // LevelReached gives 0 for an unknown card or too little experience, and the floor makes that
  // level 1. With totals 0, 100 and 300 for levels 1 to 3, 250 gives level 2.
  return std::max(LevelReached(GetCardLevelMasters(cardId), accumulateExp), 1);
}

float CalculateNextLevelExpProgress(int64_t cardId, int64_t level, int64_t accumulateExp) {
  auto card = CardMaster::GetByPK(cardId);
  auto now = card ? CardLevelMaster::GetByPK(level, card->RarityId) : nullptr;
  auto next = card ? CardLevelMaster::GetByPK(level + 1, card->RarityId) : nullptr;
  // At the top level there is no next row, so the bar counts as full; this also keeps the division
  // from a zero.
  if (!now || !next || next->NecessaryExp == 0) return 1;
  // If the level begins at 1000 and the next needs 400, then 1100 gives 0.25. Nothing is clamped,
  // so level and experience must belong together.
  return static_cast<float>(accumulateExp - now->AccumulateExp) / static_cast<float>(next->NecessaryExp);
}

int64_t CalculateSparkleLevel(int64_t cardId, SparkleGaugeId gaugeId, int64_t sparkleExp) {
  auto card = CardMaster::GetByPK(cardId);
  // Unlike the card's level this has no floor of 1: no sparkle level is 0.
  return card ? CardSparkleLevelMaster::GetLevel(card->RarityId, gaugeId, sparkleExp) : 0;
}

int64_t CalculateHp(int64_t cardId, int64_t level) {
  auto card = CardMaster::GetByPK(cardId);
  return card ? card->CalculateHp(level) : 0;
}

int64_t CalculateAtk(int64_t cardId, int64_t level) {
  auto card = CardMaster::GetByPK(cardId);
  return card ? card->CalculateAtk(level) : 0;
}

}

namespace ovo::CardUtility {

int64_t GetMaxLevel(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  return card ? card->MaxLevel : 1;
}

int64_t GetGroupIdByCardId(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  return card ? card->GroupId : 0;
}

std::vector<int32_t> GetCardIdsByGroupId(int64_t groupId) {
  std::vector<int32_t> ids;
  for (auto card : CardMaster::AllBy<&CardMaster::GroupId>(groupId)) ids.push_back(card->CardId);
  // Callers get ascending ids, whatever order the table's index has.
  std::ranges::sort(ids);
  return ids;
}

float GetIntimateCoefficient(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  auto rarity = card ? card->RarityMaster() : nullptr;
  return rarity ? rarity->IntimateCoefficient : 0;
}

bool IsAutoLock(int64_t cardId) {
  auto card = CardMaster::GetByPK(cardId);
  return card && CardRarityExtention::IsAutoLockTarget(card->Rarity());
}

int32_t GetSalesPrice(Rarity rarity) {
  auto row = CardRarityMaster::GetByPK(static_cast<int32_t>(rarity));
  return row ? row->SalesPrice : 0;
}

}
