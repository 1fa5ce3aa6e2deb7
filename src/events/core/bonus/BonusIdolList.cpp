/*
 * Prepares the texts and rows of the popup that lists an event's bonuses by idol, rarity and card,
 * and shows it. The model does all the wording in its constructor: it looks at which of the ATK
 * and HP bonuses exist and picks matching phrases and colours. Initialize then only copies texts
 * and hands the rows to three lists, whose nodes draw them. The popup is reached through a hook
 * that is set at the end, and each opening builds a new model from the event data store.
 */
#include "BonusIdolList.h"
#include "cards/CharacterMaster.h"
#include "cards/detail/CardDetailPopup.h"
#include "events/core/EventDataStore.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "units/edit/Hooks.h"

namespace ovo::Event {

// ---- the words

// What there is of the two.
struct BonusKinds {
  bool atk = false, hp = false;
  // With neither bonus it falls back to the ATK wording, so callers that must stay silent in that
  // case test the two flags first.
  const char* Choose(const char* onlyAtk, const char* onlyHp, const char* both) const { return atk && hp ? both : hp ? onlyHp : onlyAtk; }
};
static BonusKinds KindsOf(const BonusValues& values) { return {values.IsExistsAtkBonus(), values.IsExistsHpBonus()}; }
template<class Values> static BonusKinds KindsOfAll(const Values& all) {
  BonusKinds kinds;
  // Merges over all entries: one with only ATK and another with only HP give both. An empty range
  // gives neither.
  for (const BonusValues& values : all) kinds = {kinds.atk || values.IsExistsAtkBonus(), kinds.hp || values.IsExistsHpBonus()};
  return kinds;
}
static const char* WordFor(BonusKinds kinds) { return kinds.Choose("EventATKBonus", "EventHPBonus", "ATK/HP Bonus"); }

static std::string RowLabel(const BonusValues& values) {
  auto kinds = KindsOf(values);
  std::string label;
  if (kinds.atk) label = Format("<color=#FF4E00>ATK+{0:F1}%</color>", values.AtkBonus);
  // The line break stands only between two parts. ATK 12.5 and HP 5 give "ATK+12.5%" above
  // "HP+5.0%"; with one bonus the label stays a single line.
  if (kinds.atk && kinds.hp) label += "\n";
  if (kinds.hp) label += Format("<color=#009C33>HP+{0:F1}%</color>", values.HpBonus);
  return label;
}

static std::string CharacterLabel(const BonusValues& values) {
  auto kinds = KindsOf(values);
  // Needed because Choose would otherwise announce an ATK bonus that doesn't exist.
  if (!kinds.atk && !kinds.hp) return "";
  return "1人につき" +
    Format(kinds.Choose("<color=#FF4E00>EventATKBonus+{0}%</color>！", "<color=#009C33>EventHPBonus+{1}%</color>！",
             "<color=#FF4E00>ATKBonus+{0}%</color> / <color=#009C33>HPBonus+{1}%</color>！"),
      values.AtkBonus, values.HpBonus);
}

BonusIdolListPopupModel::BonusIdolListPopupModel(const StatusBonusModel& bonus)
  : SubTitleLabel(Format("ボーナスアイドルを編成して\n<size=24><color=#2457F6>{0}</color>を獲得しよう！</size>",
      WordFor({bonus.IsExistsAtkBonus(), bonus.IsExistsHpBonus()}))),
    CharacterBonusLabel(CharacterLabel(bonus.CharacterBonus)) {
  for (int32_t id : bonus.CharacterBonus.IdList) {
    auto idol = CharacterMaster::GetByPK(id);
    // The row is added before the idol is checked, so an id without a master entry still takes a
    // place in the list, with an empty image name.
    auto& row = BonusIdolDataList.emplace_back(std::make_shared<BonusIdolListData>());
    if (idol) row->IconImageName = idol->GetCharacterFaceWithNameFileName();
  }

  // Sorted as a copy, since the bonus model is const.
  auto rarities = bonus.RarityBonusList;
  // Descending by rarity, then star before plain: (4, star), (4, plain), (3, star).
  std::ranges::sort(rarities, std::greater(), [](auto& row) { return std::pair(row.Rarity, row.IsStar); });
  for (auto& rarity : rarities) {
    auto& row = BonusRarityDataList.emplace_back(std::make_shared<BonusRarityListData>());
    row->Rarity = rarity.Rarity;
    row->IsStar = rarity.IsStar;
    row->BonusLabel = RowLabel(rarity);
  }
  // Without rarity bonuses the label stays empty; WordFor alone would still name ATK.
  if (!rarities.empty())
    RarityBonusLabel = Format(
      "編成したカードの<color=#FF00F7>レアリティ</color>に応じて\n<color=#FF00F7>{0}</color>がさらにUP！", WordFor(KindsOfAll(rarities)));

  // The table holds pairs of id and values, so the values are gathered here for KindsOfAll.
  std::vector<BonusValues> cards;
  for (auto& [id, values] : bonus.CardBonusTable) {
    cards.push_back(values);
    auto& row = BonusCardDataList.emplace_back(std::make_shared<BonusCardListData>());
    // May be null for an unknown id; the tap handler in Initialize checks for that.
    row->CardMaster = CardMaster::GetByPK(id);
    row->BonusLabel = RowLabel(values);
  }
  // No cards, or cards without either bonus, leave the label empty.
  if (auto kinds = KindsOfAll(cards); kinds.atk || kinds.hp)
    CardBonusLabel = Format("さらに特定カードで{0}が上昇！",
      kinds.Choose("<color=#FF4E00>EventATKBonus</color>", "<color=#009C33>EventHPBonus</color>",
        "<color=#FF4E00>ATK Bonus</color> / <color=#009C33>HP Bonus</color>"));
}

// ---- the popup

void BonusIdolIconNode::UpdateData() {
  if (auto item = Data<BonusIdolListData>()) ResourceManager::Instance().LoadTexture(*iconImage, item->IconImageName);
}

void BonusRarityNode::UpdateData() {
  auto item = Data<BonusRarityListData>();
  if (!item) return;
  rarityIcon->SetRarity(item->Rarity, item->IsStar);
  bonusText->SetText(item->BonusLabel);
}

void BonusCardIconNode::UpdateData() {
  auto item = Data<BonusCardListData>();
  if (!item) return;
  cardIcon->SetData(item->CardMaster);
  bonusLabel->SetText(item->BonusLabel);
}

void BonusIdolListPopup::Initialize(const BonusIdolListPopupModel& model) {
  subTitleText->SetText(model.SubTitleLabel);
  characterBonusText->SetText(model.CharacterBonusLabel);
  rarityBonusText->SetText(model.RarityBonusLabel);
  cardBonusText->SetText(model.CardBonusLabel);
  bonusIdolList->MakeListLayoutGroup(model.BonusIdolDataList);
  bonusRarityList->MakeList(model.BonusRarityDataList);
  // Hides the whole card section, not just the list, when no card has a bonus.
  cardBonusListParent->SetActive(!model.BonusCardDataList.empty());
  // The handler holds its own copy of the row pointers. The model is a temporary in
  // ShowBonusIdolListAsync and is gone when that statement ends, long before a tap.
  bonusCardList->AddNodeTapEvent([cards = model.BonusCardDataList](int index) {
    if (auto card = cards[static_cast<size_t>(index)]->CardMaster) Popup::CardDetailPopup::Open({Popup::CardDetail::OneCardModel(*card)});
  });
  bonusCardList->MakeListLayoutGroup(model.BonusCardDataList);
}

Task<> ShowBonusIdolListUseCase::ShowBonusIdolListAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<BonusIdolListPopup>();
  // Read after the popup has been created, so the bonuses are those of the moment it is filled.
  popup->Initialize(BonusIdolListPopupModel(EventDataStore::Instance().StatusBonus()));
  co_await popup->ShowAndWaitHidePopupAsync();
}

// Lets code that knows only Hooks open this popup without depending on the event classes.
AT_START { Hooks::showBonusIdols = ShowBonusIdolListUseCase::ShowBonusIdolListAsync; }

}

DEFINE_COMPONENT(ovo::Event::BonusIdolIconNode)
DEFINE_COMPONENT(ovo::Event::BonusRarityNode)
DEFINE_COMPONENT(ovo::Event::BonusCardIconNode)
DEFINE_COMPONENT(ovo::Event::BonusIdolListPopup)
