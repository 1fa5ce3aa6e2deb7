/*
 * Turns server records into cards that can be asked for level, strength, skills and pictures. A
 * UserCard derives its models from one record on demand: sparkle levels raise the level cap,
 * capped experience gives level and base statuses, and these with the potential gauges decide
 * skills and star rarity. The results stay cached, so a record replaced in the store reaches an
 * existing UserCard only through FetchMyUserCardModel or UpdateUserCardModel. The forecasts at the
 * end use bare records and figures instead.
 */
#include "UserCard.h"
#include "Hooks.h"
#include "Character.h"
#include "foundation/text/StringExtension.h"
#include "foundation/text/Format.h"

UserCardModel::UserCardModel(const NetworkModel::UserCardNetworkModel& data)
  : UserCardId(data.userCardId),
    CardId(data.cardId),
    Level(data.level),
    Exp(data.exp),
    SparkleExpDictionary(ovo::UserCardUtility::ToSparkleExpDictionary(data.sparkleExpList)),
    SurfaceCardId(data.surfaceCardId.value_or(data.cardId)),
    CreateTime(data.createTime),
    IsLocked(data.isLocked) {}

// A figure times a single-precision factor, cut to a whole number.
static int64_t Times(int64_t figure, float factor) { return static_cast<int64_t>(static_cast<float>(figure) * factor); }

namespace ovo::Idol {

// ---- level and statuses

CardBasicStatusModel::CardBasicStatusModel(int64_t cardId, int64_t exp, int32_t sparkleCount) : CardId(cardId), MaxAccumulateExp(exp) {
  // The cap starts as exp itself, so nothing is cut when the card or the level row is missing.
  // Otherwise MaxLevel 60 with 3 sparkle levels takes the cap from the row of level 63.
  auto card = CardMaster::GetByPK(cardId);
  auto cap = card ? CardLevelMaster::GetByPK(int64_t{card->MaxLevel} + sparkleCount, card->RarityId) : nullptr;
  if (cap) MaxAccumulateExp = cap->AccumulateExp;
  UpdateAccumulateExp(exp);
}

// Level follows from the capped experience and both statuses from that level, so the order
// matters. The cap itself is not worked out again here.
void CardBasicStatusModel::UpdateAccumulateExp(int64_t exp) {
  AccumulateExp = std::min(exp, MaxAccumulateExp);
  Level = CardStatusUtility::GetCardLevel(CardId, AccumulateExp);
  Atk = CardStatusUtility::CalculateAtk(CardId, Level);
  Hp = CardStatusUtility::CalculateHp(CardId, Level);
}

// ---- skills

UserCardBattleLeaderSkillModel::UserCardBattleLeaderSkillModel(
  int32_t cardId, int64_t level, bool isMyUserCard, const PotentialGaugeModel* gauge)
  : IsReleased(gauge && gauge->IsInEffect(level)), cardId(cardId), isMyUserCard(isMyUserCard) {
  for (auto row : CardSkillMaster::GetByCardIdAndSkillType(cardId, SkillType::Leader))
    if (auto skill = SkillLeaderMaster::GetByPK(row->SkillId)) SkillModels.emplace_back(*skill);
}

// The player's own card uses the chosen skill, another's the first in the list. An id that matches
// no entry, such as 0 for an empty list, gives the skill without effect. IsReleased is not
// considered, so callers must ask for it themselves.
std::optional<BattleLeaderSkillModel> UserCardBattleLeaderSkillModel::CurrentSkill() const {
  int32_t current = isMyUserCard ? UserAcquiredCardModelService::GetUserAcquiredCardBattleLeaderSkillId(cardId)
    : SkillModels.empty()        ? 0
                                 : SkillModels.front().SkillId;
  for (auto& skill : SkillModels)
    if (skill.SkillId == current) return skill;
  if (auto none = SkillLeaderMaster::GetNonEffectMaster()) return BattleLeaderSkillModel(*none);
  return std::nullopt;
}

template<class Model, class Row> static std::optional<Model> Make(const Row* row) {
  return row ? std::optional<Model>(*row) : std::nullopt;
}

IdolUserCardSkillModel::IdolUserCardSkillModel(const CardMaster* card, int64_t level, bool isMyUserCard, const PotentialModel& potential)
  : UserCardBattleLeaderSkill(card ? card->CardId : 0, level, isMyUserCard, potential.FirstOf(PotentialGaugeType::BattleLeaderSkill)) {
  // The battle leader part is built before this check, which is why it handles a missing card
  // itself.
  if (!card) return;
  LiveLeaderSkill = Make<LiveLeaderSkillModel>(card->LiveSkillLeaderMaster());
  LiveMemberSkill = Make<LiveMemberSkillModel>(card->LiveSkillMemberMaster());
  BattleMemberSkill = Make<BattleMemberSkillModel>(card->SkillMemberMaster());
}

}

// ---- one card

namespace Card {

// Keeps its own copies of the intimate and potential data, so the card can outlive the reply.
// IntimateModel uses its copy only for another player's card.
UserCard::UserCard(
  const NetworkModel::UserCardNetworkModel& data, std::optional<NetworkModel::PotentialNetworkModel> potential, bool isMyUserCard)
  : record(std::make_shared<::UserCardModel>(data)), isMyUserCard(isMyUserCard) {
  if (data.intimate) otherIntimate = std::make_shared<NetworkModel::IntimateNetworkModel>(*data.intimate);
  if (potential) otherPotential = std::make_shared<NetworkModel::PotentialNetworkModel>(std::move(*potential));
}

UserCard::UserCard(const ovo::UserStockCardModel& stockCard) : isMyUserCard(true) {
  auto made = std::make_shared<::UserCardModel>();
  made->UserCardId = ovo::UserCardUtility::StockCardUserCardId;
  made->CardId = made->SurfaceCardId = stockCard.CardId;
  made->Level = 1;
  record = std::move(made);
}

const CardMaster* UserCard::CardMaster() const { return ::CardMaster::GetByPK(record->CardId); }

// Fills the cache on first use. The returned reference points into the cache and ends when
// UpdateUserCardModel resets it. A make may ask for other models, as statuses ask for sparkle, but
// must not lead back to its own, whose cache is still empty.
template<class T, class Make> static const T& Cached(std::optional<T>& cache, Make make) {
  if (!cache) cache.emplace(make());
  return *cache;
}

const ovo::Idol::IdolSparkleModel& UserCard::SparkleModel() const {
  return Cached(caches.sparkle, [this] {
    auto card = CardMaster();
    return ovo::Idol::IdolSparkleModel(card ? card->Rarity() : Rarity::None, record->SparkleExpDictionary);
  });
}

// The sparkle count is read once, when first asked; a later change through EditSparkleModel does
// not move the cap of the cached statuses.
const ovo::Idol::CardBasicStatusModel& UserCard::BasicStatusModel() const {
  return Cached(caches.basicStatus,
    [this] { return ovo::Idol::CardBasicStatusModel(record->CardId, record->Exp, SparkleModel().CurrentSparkleCount()); });
}

const ovo::Idol::PotentialModel& UserCard::PotentialModel() const {
  return Cached(caches.potential, [this] { return ovo::Idol::PotentialModel(CardMaster(), isMyUserCard, otherPotential.get()); });
}

const ovo::Idol::IntimateModel& UserCard::IntimateModel() const {
  return Cached(caches.intimate, [this] {
    using namespace ovo::IntimateModelService;
    if (isMyUserCard) return GetIntimateModel(CardMaster());
    GaugeList gauges;
    if (otherIntimate)
      for (auto& gauge : otherIntimate->intimateGaugeList)
        gauges.emplace_back(IntimateGaugeMaster::GetByPK(gauge.intimateGaugeId), gauge.intimatePoint);
    return ovo::Idol::IntimateModel(CardMaster(), FetchIntimateGaugeList(CardMaster(), std::move(gauges)));
  });
}

const CardTypeModel& UserCard::CardTypeModel() const {
  return Cached(caches.cardType, [this] { return ::CardTypeModel(record->CardId, BasicStatusModel().Level, &PotentialModel()); });
}

const ovo::Idol::IdolUserCardSkillModel& UserCard::SkillModel() const {
  return Cached(caches.skill,
    [this] { return ovo::Idol::IdolUserCardSkillModel(CardMaster(), BasicStatusModel().Level, isMyUserCard, PotentialModel()); });
}

const CardImageModel& UserCard::CardImageModel() const {
  return Cached(caches.cardImage, [this] {
    return ::CardImageModel(CardMaster(), static_cast<int32_t>(CardTypeModel().MainTypeModel.Type), record->SurfaceCardId, IsStarRarity());
  });
}

int64_t UserCard::CurrentMaxLevel() const {
  auto card = CardMaster();
  return card ? card->MaxLevel + SparkleModel().CurrentSparkleCount() : 1;
}

bool UserCard::IsAlreadyStarLesson() const {
  auto star = PotentialModel().StarRarityPotential();
  return star && star->IsMaxCurrentPotential();
}

static std::shared_ptr<const Character::CharacterModel> IdolOf(const CardMaster* card) {
  return card ? Character::CharacterRepository::Instance().Get(card->CharacterId) : nullptr;
}

// The intimate factor touches the base alone; the aura percentage then raises base and potential
// together. Base 1000, factor 1.25, potential 50 and aura 10 give 1250, 1300, 1430. Multiply
// before dividing: 110 / 100 in whole numbers is 1 and would lose the bonus.
int64_t UserCard::Total(int64_t base, int64_t potential, int32_t auraBonus, bool useIntimateEffect) const {
  int64_t boosted = Times(base, useIntimateEffect ? IntimateModel().IntimateEffect() : 1);
  return (potential + boosted) * (100 + auraBonus) / 100;
}

int64_t UserCard::GetAtk(StrengthOptions options) const {
  auto& status = BasicStatusModel();
  auto idol = options.useAuraEffect ? IdolOf(CardMaster()) : nullptr;
  return Total(status.Atk, options.usePotentialEffect ? PotentialModel().GetTotalBonusAtk(status.Level) : 0, idol ? idol->AtkBonus() : 0,
    options.useIntimateEffect);
}

int64_t UserCard::GetHP(StrengthOptions options) const {
  auto& status = BasicStatusModel();
  auto idol = options.useAuraEffect ? IdolOf(CardMaster()) : nullptr;
  return Total(status.Hp, options.usePotentialEffect ? PotentialModel().GetTotalBonusHp(status.Level) : 0, idol ? idol->HpBonus() : 0,
    options.useIntimateEffect);
}

int64_t UserCard::GetAuraOnlyAtk() const {
  auto idol = IdolOf(CardMaster());
  // For figures of 0 or more this is exactly what the aura adds in GetAtk: 1300 with 10 gives 130,
  // the step to 1430.
  return idol ? GetAtk({.useAuraEffect = false}) * idol->AtkBonus() / 100 : 0;
}

// The bonus by itself, reckoned from the attack with all effects: 50 percent of 1430 gives 715.
int64_t UserCard::GetEventAtkBonus() const {
  auto card = CardMaster();
  float rate = card ? Hooks::eventAtkBonusPercentage(*card, IsStarRarity()) * 0.01f : 0;
  return rate == 0 ? 0 : Times(GetAtk(), rate);
}

int64_t UserCard::GetEventHpBonus() const {
  auto card = CardMaster();
  float rate = card ? Hooks::eventHpBonusPercentage(*card, IsStarRarity()) * 0.01f : 0;
  return rate == 0 ? 0 : Times(GetHP(), rate);
}

// Each cached model may depend on the record, so all go. References handed out earlier become
// invalid, and changes made through the Edit methods are lost.
void UserCard::UpdateUserCardModel(Record newRecord) {
  record = std::move(newRecord);
  caches = {};
}

void UserCard::FetchMyUserCardModel() {
  if (!isMyUserCard) return;
  // A card that the store lacks keeps its record and caches. Otherwise the caches go even if the
  // record is the same, so new intimate points show too.
  if (auto found = ovo::UserCardModelService::GetUserCardModel(UserCardId())) UpdateUserCardModel(std::move(found));
}

}

// ---- all cards

namespace ovo::UserCardModelService {

// Made on first use, so it is ready even for callers that run during static initialization.
static Repository<int64_t, ::UserCardModel>& Store() {
  static Repository<int64_t, ::UserCardModel> store;
  return store;
}

View GetUserCardModel(int64_t userCardId) { return Store().Get(userCardId); }
std::vector<View> GetUserCardModelList() { return Store().GetAll(); }

// Each call gives a separate card with empty caches, so a forecast on one leaves the others alone.
std::shared_ptr<Card::UserCard> GetUserCard(int64_t userCardId) {
  auto record = Store().Get(userCardId);
  return record ? std::make_shared<Card::UserCard>(std::move(record)) : nullptr;
}

std::vector<std::shared_ptr<Card::UserCard>> GetUserCards() {
  std::vector<std::shared_ptr<Card::UserCard>> cards;
  cards.reserve(Store().Count());
  for (auto& record : Store().GetAll()) cards.push_back(std::make_shared<Card::UserCard>(record));
  return cards;
}

void BulkUpdateUserCardModelList(const std::vector<NetworkModel::UserCardNetworkModel>& records) {
  for (auto& record : records) UpdateUserCardModel(record.userCardId, record);
}

void UpdateUserCardModel(int64_t userCardId, const NetworkModel::UserCardNetworkModel& record) {
  // A card that comes back under another id gives up its old key, and its place in the order with
  // it. With the same id it keeps its position.
  if (userCardId != record.userCardId) Store().Remove(userCardId);
  Store().Add(record.userCardId, std::make_shared<::UserCardModel>(record));
}

void RemoveUserCards(const std::vector<int64_t>& userCardIds) {
  // Removing by list rebuilds the whole map, which an empty list would do for nothing.
  if (!userCardIds.empty()) Store().Remove(userCardIds);
}
void ClearCache() { Store().Clear(); }

}

namespace ovo::UserCardUtility {

int32_t GetUserCardNum() { return static_cast<int32_t>(UserCardModelService::Store().Count()); }
int32_t GetOwnNum(int64_t cardId) {
  return static_cast<int32_t>(std::ranges::count(UserCardModelService::Store().GetAll(), cardId, [](auto& card) { return card->CardId; }));
}

Idol::IdolSparkleModel::ExpMap ToSparkleExpDictionary(const std::vector<int64_t>& exps) {
  Idol::IdolSparkleModel::ExpMap map;
  // The position names the gauge, counted from 1 because 0 is None: {10, 0, 5} becomes Bronze 10,
  // Silver 0, Gold 5.
  for (size_t i = 0; i < exps.size(); ++i) map[static_cast<SparkleGaugeId>(i + 1)] = exps[i];
  return map;
}

std::string GetSimpleStatusText(const Card::UserCard& userCard, int32_t orderType, bool useAuraEffect) {
  auto card = userCard.CardMaster();
  switch (static_cast<SimpleStatus>(orderType)) {
    case SimpleStatus::Atk: return Format("ATK {0}", userCard.GetAtk({.useAuraEffect = useAuraEffect}));
    case SimpleStatus::Hp: return Format("HP {0}", userCard.GetHP({.useAuraEffect = useAuraEffect}));
    case SimpleStatus::Intimate: return card ? card->SetColorMaxIntimate(userCard.IntimateModel().CurrentIntimate) : std::string();
    case SimpleStatus::SparkleCount: {
      if (!card) return {};
      // Taking MaxLevel off leaves the sparkle levels: with MaxLevel 60, a current cap of 63 and
      // BreakMaxLevel 65 the text is 3/5.
      auto count = userCard.CurrentMaxLevel() - card->MaxLevel, most = int64_t{card->BreakMaxLevel - card->MaxLevel};
      return StringExtension::SetColor(Format("{0}/{1}", count, most), OvoColor::IntimateMax, count == most);
    }
    default: return Format("Lv {0}", userCard.BasicStatusModel().Level);
  }
}

}

// ---- forecasts

namespace ovo::UserCardStatusUtility {

int64_t GetMaxLevel(IReadOnlyUserCardModel& record) {
  int64_t level = CardUtility::GetMaxLevel(record.CardId);
  for (auto& [gauge, exp] : record.SparkleExpDictionary) level += CardStatusUtility::CalculateSparkleLevel(record.CardId, gauge, exp);
  return level;
}

float CalculateExpProgress(IReadOnlyUserCardModel& record) {
  // Compares with the level the server sent. At the cap the progress is full, since the next level
  // is not open yet.
  return GetMaxLevel(record) == record.Level ? 1
                                             : CardStatusUtility::CalculateNextLevelExpProgress(record.CardId, record.Level, record.Exp);
}

// The member pointer picks the attack or health column. The intimate effect is an extra share of
// the base: base 1000, potential 50, coefficient 0.125 and two gauges of 1 point each give 1000 +
// 50 + 250 = 1300. Ids without a row add nothing; one listed twice counts twice.
static int64_t AddEffects(int64_t base, int64_t cardId, const Gauges& intimateGauges, const std::vector<int64_t>& gaugeIds,
  int32_t CardPotentialGaugeMaster::* bonus) {
  int64_t points = 0, potential = 0;
  for (auto& gauge : intimateGauges) points += gauge.IntimatePoint;
  for (int64_t id : gaugeIds)
    if (auto row = CardPotentialGaugeMaster::GetByPK(id)) potential += row->*bonus;
  float effect = CardUtility::GetIntimateCoefficient(cardId) * static_cast<float>(points);
  return base + potential + Times(base, effect);
}

// The level is passed on as given, without comparing it to the card's current cap.
int64_t GetAtkAddEffect(int64_t cardId, int64_t level, const Gauges& intimateGauges, const std::vector<int64_t>& maxedPotentialGaugeIds) {
  return AddEffects(
    CardStatusUtility::CalculateAtk(cardId, level), cardId, intimateGauges, maxedPotentialGaugeIds, &CardPotentialGaugeMaster::BonusAtk);
}
int64_t GetHpAddEffect(int64_t cardId, int64_t level, const Gauges& intimateGauges, const std::vector<int64_t>& maxedPotentialGaugeIds) {
  return AddEffects(
    CardStatusUtility::CalculateHp(cardId, level), cardId, intimateGauges, maxedPotentialGaugeIds, &CardPotentialGaugeMaster::BonusHp);
}

}
