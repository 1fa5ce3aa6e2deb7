/*
 * Works out what a card's page shows and which card of the list it shows. Each OneCardModel
 * constructor settles whose card it is; UserParameter builds the figures when first asked and
 * keeps them until UpdateUserCard drops them. CardDetailPopupModel holds the list, and SetIndex
 * renews the listed card, its other face and the first panel whenever the place changes.
 */
#include "CardDetailModels.h"
#include "cards/CharacterMaster.h"
#include "foundation/SceneManager.h"
#include "player/Player.h"

namespace Popup::CardDetail {

using ovo::Idol::IdolSparkleModel;

// ---- what is told of a card

static std::string DialogOf(const CardMaster* card) {
  // An unknown card or one without messages gives an empty text; otherwise only the first message
  // counts.
  auto lines = card ? card->CardMessageMasterList() : std::vector<const CardMessageMaster*>();
  return lines.empty() ? "" : lines.front()->Message;
}

// The words follow the face that is shown, so CardImageModel has to stay declared before
// CardDialog, which reads it.
OneCardUserParameterModel::OneCardUserParameterModel(const Card::UserCard& card)
  : UserCardId(card.UserCardId()),
    Level(card.BasicStatusModel().Level),
    MaxLevel(card.CurrentMaxLevel()),
    ExpProgress(card.GetExpProgress()),
    CardTypeModel(card.CardTypeModel()),
    SkillModel(card.SkillModel()),
    CardImageModel(card.CardImageModel()),
    IntimateModel(card.IntimateModel()),
    SparkleModel(card.SparkleModel()),
    IsLocked(card.UserCardModel().IsLocked),
    IsStar(card.IsStarRarity()),
    AcquiredStateModel(card.UserCardModel().CardId),
    CardDialog(DialogOf(CardMaster::GetByPK(CardImageModel.SurfaceCardId()))),
    auraOffAtk(card.GetAtk({.useAuraEffect = false})),
    auraOnAtk(card.GetAtk()),
    auraOnHp(card.GetHP()),
    auraOffHp(card.GetHP({.useAuraEffect = false})) {}

// Fields are initialised in the order of their declaration: ExpProgress needs Level and MaxLevel,
// and the second of each aura pair copies the first. Such a card gains nothing from auras, so both
// figures are equal.
OneCardUserParameterModel::OneCardUserParameterModel(const CardMaster& card, int64_t level, const IdolSparkleModel& sparkle)
  : Level(level),
    MaxLevel(ovo::CardUtility::GetMaxLevel(card.CardId) + sparkle.CurrentSparkleCount()),
    ExpProgress(Level == MaxLevel ? 1.f : 0.f),
    CardTypeModel(card.CardId),
    SkillModel(&card, level, false, ovo::Idol::PotentialModel(&card, nullptr)),
    CardImageModel(&card, {}, {}, false),
    SparkleModel(sparkle),
    AcquiredStateModel(card.CardId),
    CardDialog(DialogOf(&card)),
    auraOffAtk(card.CalculateAtk(level)),
    auraOnAtk(auraOffAtk),
    auraOnHp(card.CalculateHp(level)),
    auraOffHp(auraOnHp) {}

// ---- sparkles of cards that nobody holds

// So many levels, gauge by gauge from the first.
static IdolSparkleModel SparkledTimes(const CardMaster& card, int32_t times) {
  auto levels = CardSparkleLevelMaster::FindAll([&](auto& row) { return row.RarityId == card.RarityId && row.Level > 0; });
  std::ranges::sort(levels, {}, [](auto* row) { return std::pair(row->SparkleGaugeId, row->Level); });
  IdolSparkleModel::ExpMap exps;
  // The rows hold running totals, so the highest one taken counts for each gauge, not their sum.
  // If gauge 1 has totals 100 and 300 and gauge 2 has 150, two times give {1: 300} and three give
  // {1: 300, 2: 150}. Zero or less gives an empty map.
  for (auto row : levels | std::views::take(std::max(times, 0))) {
    auto& exp = exps[static_cast<SparkleGaugeId>(row->SparkleGaugeId)];
    exp = std::max(exp, int64_t{row->AccumulateExp});
  }
  return {card.Rarity(), exps};
}

// ---- one card

OneCardModel::OneCardModel(std::shared_ptr<Card::UserCard> card, bool isNew)
  : CardMaster(card ? card->CardMaster() : nullptr),
    IsShowableLargeCard(card && card->IsMyUserCard()),
    IsNew(isNew),
    userCard(std::move(card)),
    whoseCard(IsShowableLargeCard ? WhoseCard::MyUserCard : WhoseCard::OthersCard) {}
OneCardModel::OneCardModel(const ::CardMaster& card, int32_t sparkleTime, int32_t level)
  : CardMaster(&card),
    IsShowableLargeCard(true),
    IsNew(false),
    whoseCard(WhoseCard::PresentCard),
    presentSparkleTime(sparkleTime),
    presentCardLevel(level) {}
OneCardModel::OneCardModel(const ::CardMaster& card, bool isShowableLargeCard, bool isNew)
  : CardMaster(&card), IsShowableLargeCard(isShowableLargeCard), IsNew(isNew), whoseCard(WhoseCard::RewardCard) {}

bool OneCardModel::IsSetProfileCard() const {
  auto profile = ::CardMaster::GetByPK(Player::Instance().UserStatus.profileCardId);
  auto shown = ::CardMaster::GetByPK(UserParameter().CardImageModel.SurfaceCardId());
  // Faces are compared, not card ids, so two cards that share a facial image both count as set.
  return profile && shown && profile->FacialImageId == shown->FacialImageId;
}

bool OneCardModel::IsShowTabs() const { return IsMyUserCard() && !IsStock() && !CardMaster->IsEventVuri(); }
bool OneCardModel::IsShowAuraTab() const {
  auto idol = CardMaster->CharacterMaster();
  return idol && idol->ExistsAuraIdol();
}

const OneCardUserParameterModel& OneCardModel::UserParameter() const {
  // The reference holds until UpdateUserCard drops the figures; ask again after a change instead
  // of keeping it.
  if (userParameter) return *userParameter;
  if (userCard) userParameter = std::make_shared<OneCardUserParameterModel>(*userCard);
  else if (IsRewardCard())
    userParameter = std::make_shared<OneCardUserParameterModel>(
      *CardMaster, ovo::CardUtility::GetMaxLevel(CardMaster->CardId), SparkledTimes(*CardMaster, 0));
  else
    userParameter =
      std::make_shared<OneCardUserParameterModel>(*CardMaster, presentCardLevel, SparkledTimes(*CardMaster, presentSparkleTime));
  return *userParameter;
}

void OneCardModel::UpdateUserCard(Card::UserCard::Record record) {
  // Other cards may have no userCard at all, so nothing below may run for them.
  if (!IsMyUserCard()) return;
  // Handing the card its own record again makes it renew what it derives from it.
  userCard->UpdateUserCardModel(record ? std::move(record) : userCard->SharedUserCardModel());
  userParameter = nullptr;
}

// ---- all of them

CardDetailPopupModel::CardDetailPopupModel(std::vector<OneCardModel> cards, int index, bool cannotMoveScene)
  : cardModelList(std::move(cards)) {
  // It must come first, because CurrentCard reads the index that is set here. The list may not be
  // empty.
  SetIndex(index);
  CanMoveScene = !cannotMoveScene && CurrentCard().IsMyUserCard() && SceneManager::Instance().LoadingScene() != Scene::LessonSelect;
}

void CardDetailPopupModel::AddIndex(int addValue) {
  auto count = static_cast<int>(cardModelList.size());
  // Adding the count keeps the remainder from going negative: of five cards, one step back from 0
  // gives (-1 + 0 + 5) % 5 = 4.
  SetIndex((addValue + currentListIndex + count) % count);
}

void CardDetailPopupModel::SetIndex(int index) {
  currentListIndex = index;
  Listed().UpdateUserCard();                    // another card's page may have changed what her idol wears
  showAnotherSurfaceCard = false;
  anotherSurfaceCard.reset();
  // Cards without a row must be gone by now; CardDetailPopup::ShowAndWaitHideAsync removes them
  // before the model is made.
  auto& card = *Listed().CardMaster;
  auto another = EvolutionMaster::GetAnotherSurfaceCardId(card.CardId);
  if (auto row = another ? ::CardMaster::GetByPK(*another) : nullptr) anotherSurfaceCard.emplace(*row);
  // Leafing away from the aura page therefore leads back to the status or stock panel, while the
  // aura bonus and the skill tab stay as chosen.
  CurrentPanelType = card.IsStock() ? PanelType::StockCard : PanelType::Status;
}

}
