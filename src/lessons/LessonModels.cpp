/*
 * Works out what a lesson would do to a card before it is paid for. Each UpdateUserCard builds
 * Base from a record and lists what can be given or has to be fulfilled, with the owned amounts as
 * they are at that moment, so it has to run again once the stock has changed. The two feeding
 * models write the outcome of a choice to Forecast and need Update after it; item produce
 * calculates its forecast from Materials whenever it is asked. Special and star lessons only set
 * owned amounts against required ones.
 */
#include "LessonModels.h"
#include "foundation/text/Format.h"
#include "player/Player.h"
#include "player/ProduceItems.h"

namespace Lessons {

// ---- what both have in common

void FeedingLessonModel::UpdateUserCard(const Record& record) {
  // Two objects from one record: forecasts are calculated from Base and written to Forecast, so
  // that both can be compared.
  Base = std::make_shared<Card::UserCard>(record);
  Forecast = std::make_shared<Card::UserCard>(record);
  Materials.Items.clear();
  // Holds this, so a copied or moved model would go on asking the old one until its own
  // UpdateUserCard has run.
  Materials.Need = [this](int64_t gaugeId) { return Need(gaugeId); };
  gaugeIds.clear();
  for (auto row : MaterialRows()) {
    // A row without experience can't bring a gauge any further.
    if (row->Exp <= 0) continue;
    auto gauge = GaugeOf(*row);
    // Each gauge is kept once, however many materials feed it, so the loops below treat it once.
    // In a group lesson the list is just 0.
    if (std::ranges::find(gaugeIds, gauge) == gaugeIds.end()) gaugeIds.push_back(gauge);
    // A negative stock number counts as none.
    auto owned = std::max<int64_t>(ovo::UserStockCardModelService::GetUserStockCardOwnedNum(row->CardId), 0);
    Materials.Items.push_back(std::make_shared<LessonMaterial>(RewardType::Card, row->CardId, gauge, row->Exp, owned));
  }
  Update();
}

// The limits of all gauges come first, then the forecast from what is chosen. Neither follows by
// itself when a use number is set.
void FeedingLessonModel::Update() {
  for (auto gauge : gaugeIds) Materials.UpdateMaxUsableNum(gauge);
  UpdateForecast();
}

void FeedingLessonModel::ResetSelectState() {
  Materials.Reset();
  Update();
}

// Every gauge gets its own choice before the forecast is written once for all of them.
void FeedingLessonModel::SelectRecommend() {
  for (auto gauge : gaugeIds) Materials.SelectRecommend(gauge);
  UpdateForecast();
}

// ---- group lesson

std::vector<const CardStockMaster*> GroupLessonModel::MaterialRows() const {
  return CardStockMaster::GetSpecifiedRoleCardStockMasters(CardRole::GroupLessonJoker);
}
// What is missing up to the highest open level: with 10000 at most and 7500 reached, 2500. There
// is one gauge only, so its id is ignored.
int64_t GroupLessonModel::Need(int64_t) const { return Base->BasicStatusModel().MaxAccumulateExp - Base->UserCardModel().Exp; }
void GroupLessonModel::UpdateForecast() {
  // Starts from the experience of Base each time, so repeated calls don't add up: 7500 with 1200
  // chosen gives 8700, and 7500 again once the choice is reset.
  Forecast->EditBasicStatusModel().UpdateAccumulateExp(Base->UserCardModel().Exp + Materials.TotalSelected(0));
}

// ---- sparkle lesson

std::vector<const CardStockMaster*> IdolSparkleLessonModel::MaterialRows() const {
  auto card = Base->CardMaster();
  return ovo::StockCardUtility::GetIdolSparkleMaterialCardList(card ? card->Rarity() : Rarity::None);
}
int64_t IdolSparkleLessonModel::Need(int64_t gaugeId) const {
  auto& levels = Base->SparkleModel().SparkleLevelModelMap;
  auto found = levels.find(static_cast<SparkleGaugeId>(gaugeId));
  // A gauge she doesn't have needs nothing.
  return found == levels.end() ? 0 : found->second->MaxAccumulateSparkleExp - found->second->AccumulateSparkleExp;
}
void IdolSparkleLessonModel::UpdateForecast() {
  ovo::Idol::IdolSparkleModel::ExpMap exps;
  // Gauges without a choice are entered too, with the experience they already have.
  for (auto& [gauge, level] : Base->SparkleModel().SparkleLevelModelMap)
    exps[gauge] = level->AccumulateSparkleExp + Materials.TotalSelected(static_cast<int64_t>(gauge));
  Forecast->EditSparkleModel().UpdateSparkleExp(exps);
}

// Compares gauge by gauge and keeps those whose level is higher afterwards. Experience gained
// within a level doesn't count, and a gauge missing from the later card is passed over.
std::vector<SparkleGaugeId> IdolSparkleLessonModel::LevelUpGaugeIds(const Card::UserCard& before, const Card::UserCard& after) {
  std::vector<SparkleGaugeId> risen;
  auto& levels = after.SparkleModel().SparkleLevelModelMap;
  for (auto& [gauge, level] : before.SparkleModel().SparkleLevelModelMap)
    if (auto found = levels.find(gauge); found != levels.end() && level->CurrentSparkleLevel() < found->second->CurrentSparkleLevel())
      risen.push_back(gauge);
  return risen;
}

// ---- special lesson

void SpecialLessonModel::UpdateUserCard(const Record& record) {
  Base = std::make_shared<Card::UserCard>(record);
  // Cleared before the early return below, or a card without an evolution would still show that of
  // the card before her.
  Evolved = nullptr;
  PartnerList.clear();
  auto evolution = EvolutionMaster::GetByBaseCardId(record->CardId);
  auto material = evolution ? CardMaster::GetByPK(evolution->MaterialCardId) : nullptr;
  // Without an evolution, its material card or its evolved card, Evolved stays null and the
  // partner list empty.
  if (!material || !CardMaster::GetByPK(evolution->EvolutionCardId)) return;

  // Her experience, sparkle and potential come along.
  auto evolved = std::make_shared<UserCardModel>(*record);
  // Only the copy gets the new card id; the given record stays as it is, and the user card id is
  // kept.
  evolved->CardId = evolved->SurfaceCardId = evolution->EvolutionCardId;
  Evolved = std::make_shared<Card::UserCard>(evolved);
  IsNew = !ovo::UserAcquiredCardModelService::IsAcquiredCard(evolved->CardId);

  // The entry for other cards is added even when none is owned, because
  // CanSpecialLessonByNormalUserCard looks at the first one. It keeps the default of one required
  // card.
  auto cards = std::make_shared<SpecialLessonPartner>();
  cards->CardMaster = material;
  // She can't be her own partner: if the material is the same card and the player has three of
  // them, two ids are listed.
  for (auto& other : ovo::UserCardModelService::GetUserCardModelList())
    if (other->CardId == material->CardId && other->UserCardId != record->UserCardId) cards->UserCardIds.push_back(other->UserCardId);
  cards->OwnedNum = std::ssize(cards->UserCardIds);
  PartnerList.push_back(cards);
  for (auto row : ovo::StockCardUtility::GetSpecialLessonMaterialCardList(record->CardId)) {
    auto stock = std::make_shared<SpecialLessonPartner>();
    stock->CardMaster = CardMaster::GetByPK(row->CardId);
    if (!stock->CardMaster) continue;
    stock->IsStockCard = true;
    stock->RequiredNum = row->Required;
    stock->OwnedNum = ovo::UserStockCardModelService::GetUserStockCardOwnedNum(row->CardId);
    PartnerList.push_back(stock);
  }
}

// ---- item produce

using ovo::Idol::PotentialGaugeModel;

void ItemProduceLessonModel::UpdateUserCard(const Record& record) {
  Base = std::make_shared<Card::UserCard>(record);
  SelectedGaugeId.reset();
  GaugeList.clear();
  Materials.Items.clear();
  Materials.Need = [this](int64_t gaugeId) {
    auto gauge = Base->PotentialModel().GetGauge(gaugeId);
    return gauge ? gauge->MaxPotentialNum - gauge->CurrentPotentialNum : 0;
  };
  for (auto gauge : Base->PotentialModel().ItemProducePotentialList()) {
    auto shown = std::make_shared<ItemProduceGauge>();
    shown->GaugeId = gauge->GaugeId;
    shown->CardId = record->CardId;
    // Level and fullness are copied into the entry, so CanLesson can answer without the card.
    shown->CardLevel = Base->BasicStatusModel().Level;
    shown->NeedLevel = gauge->NecessaryLevel;
    shown->IsGaugeMax = gauge->IsMaxCurrentPotential();
    GaugeList.push_back(shown);
    // Materials are made per gauge and item. An item that serves two gauges gets two entries, each
    // starting from the full number owned.
    for (auto item : ovo::Idol::ItemProduceLessonUtility::GetProduceItemList(record->CardId, gauge->GaugeId))
      if (item->Effect > 0)
        Materials.Items.push_back(std::make_shared<LessonMaterial>(
          RewardType::Item, item->ItemId, gauge->GaugeId, item->Effect, Player::Instance().GetItemNum(item->ItemId)));
  }
}

void ItemProduceLessonModel::Update() {
  if (SelectedGaugeId) Materials.UpdateMaxUsableNum(*SelectedGaugeId);
}
void ItemProduceLessonModel::SelectRecommend() {
  if (SelectedGaugeId) Materials.SelectRecommend(*SelectedGaugeId);
}
// Earlier choices are dropped first. Gauges are then served in the order of GaugeList, passing
// over those that are full or above her level.
void ItemProduceLessonModel::SelectRecommendOfAll() {
  Materials.Reset();
  for (auto& gauge : GaugeList)
    if (gauge->CanLesson()) Materials.SelectRecommend(gauge->GaugeId);
}

// Also true for a card without such gauges, as the list is empty then.
bool ItemProduceLessonModel::IsAllGaugeMax() const { return std::ranges::all_of(GaugeList, &ItemProduceGauge::IsGaugeMax); }
bool ItemProduceLessonModel::IsExistCanLessonGauge() const {
  // One gauge has to meet both: open for her and not full, with at least one of its own items in
  // stock.
  return std::ranges::any_of(GaugeList, [this](auto& gauge) {
    return gauge->CanLesson() && std::ranges::any_of(Materials.Of(gauge->GaugeId), [](auto& item) { return item->OwnedNum > 0; });
  });
}

// Works on copies, so the gauges of Base keep their numbers. The increase is cut at what is
// missing: at 80 of 100, a choice worth 30 counts as 20.
std::vector<PotentialGaugeModel> ItemProduceLessonModel::ForecastGauges() const {
  std::vector<PotentialGaugeModel> gauges;
  for (auto gauge : Base->PotentialModel().ItemProducePotentialList()) {
    auto& forecast = gauges.emplace_back(*gauge);
    auto missing = std::max<int64_t>(gauge->MaxPotentialNum - gauge->CurrentPotentialNum, 0);
    forecast.SetIncrementPotentialNum(std::min(Materials.TotalSelected(gauge->GaugeId), missing));
  }
  return gauges;
}
std::vector<PotentialGaugeModel> ItemProduceLessonModel::NewlyMaxedGauges() const {
  auto gauges = ForecastGauges();
  // Drops what is full already and what the choice doesn't fill. At 80 of 100, an increase of 20
  // keeps the gauge and one of 15 removes it.
  std::erase_if(gauges, [](auto& gauge) { return gauge.IsMaxCurrentPotential() || !gauge.IsMaxIncreasedPotential(); });
  return gauges;
}

// A full gauge counts from its level on.
static int64_t BonusOf(const std::vector<PotentialGaugeModel>& gauges, int64_t level, int64_t PotentialGaugeModel::* bonus) {
  // The bonus to add up is passed as a member pointer, so attack and HP share this loop. At level
  // 50, a gauge that needs 40 counts and one that needs 60 doesn't.
  int64_t sum = 0;
  for (auto& gauge : gauges)
    if (gauge.IsEnoughNecessaryLevel(level)) sum += gauge.*bonus;
  return sum;
}
int64_t ItemProduceLessonModel::ForecastAtk() const {
  // Gauges that were full before are not in the sum; only those the choice fills add to her
  // present value.
  return Base->GetAtk({.useAuraEffect = false}) +
    BonusOf(NewlyMaxedGauges(), Base->BasicStatusModel().Level, &PotentialGaugeModel::BonusAtk);
}
int64_t ItemProduceLessonModel::ForecastHp() const {
  return Base->GetHP({.useAuraEffect = false}) + BonusOf(NewlyMaxedGauges(), Base->BasicStatusModel().Level, &PotentialGaugeModel::BonusHp);
}
CardType ItemProduceLessonModel::ForecastMainType() const {
  // The first newly filled type gauge that her level allows decides; without one she keeps her
  // present main type.
  for (auto& gauge : NewlyMaxedGauges())
    if (gauge.GaugeType == PotentialGaugeType::SuperiorType && gauge.IsEnoughNecessaryLevel(Base->BasicStatusModel().Level))
      return static_cast<CardType>(gauge.SuperiorOrSelfTypeId);
  return Base->CardTypeModel().MainTypeModel.Type;
}

// ---- star lesson

static std::string CautionFor(const Card::UserCard& card) {
  // An empty text means that the lesson is offered. The missing gauge has to be handled first,
  // since the next check reads it. A full gauge is told apart by her level: at the final one all
  // is done, below it she still has to be trained.
  auto gauge = card.PotentialModel().StarRarityPotential();
  if (!gauge) return "STAR LESSON対象外です。\nSTAR LESSONはゴールド以上のカードが対象です。";
  if (!gauge->IsMaxCurrentPotential()) return "";
  if (card.IsBreakLevelMax()) return "STAR LESSON済みです。";
  return "同種のカードはSTAR LESSON済みです。\n\nこのカードのLvを最大にすることで\nレアリティアイコンが変化します。";
}

static std::vector<std::shared_ptr<StarLessonCondition>> ConditionsOf(const Card::UserCard& card) {
  std::vector<std::shared_ptr<StarLessonCondition>> conditions;
  auto add = [&](std::string label, bool isAchieved, LessonType lesson) {
    auto& condition = conditions.emplace_back(std::make_shared<StarLessonCondition>());
    condition->Label = std::move(label);
    condition->IsAchieved = isAchieved;
    condition->LessonType = lesson;
  };
  // At the level that is open now, experience can't help, so sparkle is named to raise it. With 80
  // required, a card at 60 of 60 is sent to sparkle, one at 55 of 60 to the group lesson.
  add(Format("必要Lv{0}", card.CardMaster()->BreakMaxLevel), card.IsBreakLevelMax(),
    card.IsLevelMax() ? LessonType::Sparkle : LessonType::Group);
  for (auto gauge : card.PotentialModel().ItemProducePotentialList()) {
    auto label = gauge->GaugeType == PotentialGaugeType::BattleLeaderSkill ? "バトルリーダースキル開放"
      : gauge->GaugeType == PotentialGaugeType::SubType                    ? "サブタイプ開放"
                                                                           : "上位タイプ進化";
    add(label, gauge->IsMaxCurrentPotential(), LessonType::ItemProduce);
  }
  return conditions;
}

// Null if the gauge has no such cost; the caller then doesn't offer the lesson.
static const CardPotentialResourceMaster* CostOf(int64_t gaugeId, RewardType type, int64_t id) {
  for (auto row : CardPotentialResourceMaster::GetAllByGaugeId(gaugeId))
    if (row->ResourceType == static_cast<int32_t>(type) && row->ResourceId == id) return row;
  return nullptr;
}

void StarLessonModel::UpdateUserCard(const Record& record) {
  Base = std::make_shared<Card::UserCard>(record);
  ConditionList.clear();
  Resources = {};
  CautionMessage = CautionFor(*Base);
  // Past this point Gauge() can't be null. When it returns here, the conditions are empty and the
  // resources zero, which IsAllAchievedCondition and IsEnoughAll both take as fulfilled, so
  // IsViewable has to be asked first.
  if (!IsViewable()) return;
  ConditionList = ConditionsOf(*Base);
  auto card = Base->CardMaster();
  auto partner = CardStockMaster::GetStarLessonCard(card->Rarity(), card->CharacterId);
  auto money = CostOf(Gauge()->GaugeId, RewardType::Money, 0);
  auto item = CostOf(Gauge()->GaugeId, RewardType::Item, static_cast<int64_t>(ItemID::StarLessonTicket));
  auto stock = partner ? CardMaster::GetByPK(partner->CardId) : nullptr;
  // The caution turns IsViewable false, though the conditions stay listed.
  if (!stock || !money || !item) {
    CautionMessage = "STAR LESSON用のカードがありません";
    return;
  }
  auto& player = Player::Instance();
  Resources = {.StockCardMaster = stock,
    .NecessaryCardNum = partner->Required,
    .OwnCardNum = ovo::UserStockCardModelService::GetUserStockCardOwnedNum(stock->CardId),
    .NecessaryItemNum = item->ResourceNum,
    .OwnItemNum = player.GetItemNum(ItemID::StarLessonTicket),
    .NecessaryMoney = money->ResourceNum,
    .OwnMoney = player.UserStatus.money};
}

bool StarLessonModel::IsAllAchievedCondition() const { return std::ranges::all_of(ConditionList, &StarLessonCondition::IsAchieved); }

}
