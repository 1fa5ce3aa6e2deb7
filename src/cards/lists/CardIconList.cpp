/*
 * Wraps the player's cards in items and shows them as a grid of icons. One of the SetUp methods
 * comes first, then MakeList hands over the items; Display works out displayed from cards by
 * sorting and filtering. Taps, IndexOf and Say go by places in displayed, not in cards. Nodes read
 * their item in UpdateData, so a changed item is seen once its node is updated, as Reject does for
 * all of them after setting the reasons that Tap later looks at.
 */
#include "CardIconList.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"

// ---- items

CardIconListData::Items CardIconListData::Of(const std::vector<ovo::UserCardModelService::View>& cards) {
  Items items;
  items.reserve(cards.size());
  for (auto& card : cards) items.push_back(std::make_shared<CardIconListData>(ovo::Idol::IdolUserCardModel(card)));
  return items;
}
CardIconListData::Items CardIconListData::OfStockCards() {
  Items items;
  for (auto& record : ovo::UserStockCardModelService::GetUserStockCardModelList())
    items.push_back(std::make_shared<CardIconListData>(ovo::Idol::IdolUserCardModel(*record)));
  return items;
}

// ---- one of them

void CardIconNode::UpdateData() {
  auto item = Data<CardIconListData>();
  if (!item) return;
  auto& card = item->UserCardData;
  // exchange stores the new record and returns the old one, so the icon is set again only when the
  // node gets another record. Everything below can change on the same record and is refreshed each
  // time.
  if (auto& record = card.UserCard->SharedUserCardModel(); std::exchange(shown, record) != record) icon->SetData(card.UserCard);
  if (item->RejectReason) icon->SetGrayColor();
  else icon->SetDefaultColor();
  statusText->SetText(GetAbove<CardIconList>()->StatusText(*item));
  for (auto& cover : selectCovers) cover->SetActive(item->IsSelected);
  lockIcon->SetActive(card.UserCardModel().IsLocked);
  useUnitIcon->SetActive(card.IsUseUnit);
  useEventUnitIcon->SetActive(card.IsUseEventUnit);
}

// ---- the list

static const std::shared_ptr<Card::UserCard>& CardOf(const std::shared_ptr<CardIconListData>& item) { return item->UserCardData.UserCard; }

void CardIconList::SetUp(SortFilterSlotSaveKey slot, bool useAuraEffect) {
  // Makes Display and StatusText go by sortFilter; the other SetUp leaves it false and hides the
  // buttons.
  isSorted = true;
  sortFilter->Initialize(useAuraEffect, slot);
  sortFilter->OnFilterChanged().Subscribe(*this, [this] { Display(); });
  Listen();
}
void CardIconList::SetUp() {
  sortFilter->Host().SetActive(false);
  Listen();
}
void CardIconList::Listen() {
  AddNodeTapEvent([this](int index) { Tap(index); });
  // Long taps skip Tap, so they are published for rejected cards too.
  context().OnLongTapped.Add([this](int index) { onLongTapped.Publish(index); });
}

// The first argument is copied on purpose of safety for the second: the other overload moves its
// own items away before it reads all, which refers to the vector here.
void CardIconList::MakeList(CardIconListData::Items items) { MakeList(items, items); }
void CardIconList::MakeList(CardIconListData::Items items, const CardIconListData::Items& all) {
  cards = std::move(items);
  // A sorted list is not displayed directly but when sortFilter reports a change, which SetUp has
  // subscribed to.
  if (isSorted) sortFilter->UpdateDuplicateJudgmentList(std::views::transform(all, CardOf));
  else Display();
}

void CardIconList::Reject(const std::vector<std::shared_ptr<Card::UserCard>>& placed) {
  // id is a pointer to a member, so one search serves both for the very same card and for another
  // copy of it.
  auto isPlaced = [&](auto& item, auto id) {
    auto& record = item->UserCardData.UserCardModel();
    return std::ranges::any_of(placed, [&](auto& card) { return card->UserCardModel().*id == record.*id; });
  };
  for (auto& item : cards) {
    // Cleared first, so that calling this again with other cards frees those that no longer clash.
    item->RejectReason.reset();
    // The closer match is tested first, as a placed card also matches by CardId. If card 70 of
    // CardId 7 is placed, item 70 gets the first message and item 71, also of CardId 7, the
    // second.
    if (isPlaced(item, &UserCardModel::UserCardId)) item->RejectReason = MessageManager::GetMessage(MessageID::UnitEditErrorAlreadyExists);
    else if (isPlaced(item, &UserCardModel::CardId)) item->RejectReason = MessageManager::GetMessage(MessageID::UnitEditErrorDuplicate);
  }
  UpdateAllNode();
}

void CardIconList::UpdateUseAuraEffect(bool useAuraEffect) {
  sortFilter->UpdateUseAuraEffect(useAuraEffect);
  UpdateAllNode();
}

void CardIconList::Display() {
  // Only the first item is asked, so a list must hold stock cards throughout or none.
  bool isStock = !cards.empty() && cards.front()->UserCardData.UserCardModel().IsStockCard();
  if (isStock) {
    displayed = cards;
    SortByKey(displayed, true, [](auto& item) { return item->UserCardData.UserCardModel().CardId; });
  } else displayed = isSorted ? sortFilter->Apply(cards, CardOf) : cards;
  // The message about selectable idols appears only where a filter can be what emptied the list.
  SetNoElementsMessage(isStock || !isSorted || sortFilter->IsDefaultFilter() ? MessageID::NoCardWarning : MessageID::NoSelectableIdol);
  // Qualified, because the MakeList of this class would replace cards and start over.
  GridScrollList::MakeList(displayed);
}

void CardIconList::Tap(int index) {
  auto& item = *displayed[index];
  // An empty reason still blocks the choice, but the tap says nothing.
  if (!item.RejectReason) onTapped.Publish(&item);
  else if (!item.RejectReason->empty()) Say(*item.RejectReason, item);
}

int CardIconList::IndexOf(const CardIconListData& item) const {
  // An item that is filtered out gives displayed.size(), one past the last place, and not -1.
  return static_cast<int>(std::ranges::find(displayed, &item, &std::shared_ptr<CardIconListData>::get) - displayed.begin());
}

void CardIconList::Say(std::string text, const CardIconListData& item) {
  if (auto node = FindNode(IndexOf(item))) textAlert->Show(std::move(text), node->Host());
}

static constexpr auto LevelMaxColor = OvoColor::IntimateMax;                  // as of a full gauge

// For a stock card, 3 chosen of 5 reads "3/5" and none chosen "×5". Other cards depend on the sort
// order and on the two flags.
std::string CardIconList::StatusText(const CardIconListData& item) const {
  auto& card = item.UserCardData;
  if (card.UserCardModel().IsStockCard())
    return item.SelectNum > 0 ? std::to_string(item.SelectNum) + "/" + std::to_string(card.OwnedNum) : "×" + std::to_string(card.OwnedNum);
  using enum UserCardSortItem;
  // An unsorted list is treated as one that goes by level.
  auto order = isSorted ? sortFilter->SortModel().SelectedItem() : Lv;
  bool useAura = isSorted && sortFilter->SortModel().UseAuraEffect();
  bool isByStrength = order == Atk || order == Hp, isByGathered = order == Intimate || order == SparkleCount;
  // showsStrength decides alone when set; showsLimits counts only without it. Sorted by Lv, the
  // first gives ATK and HP, the second goes on to a level such as "60/80".
  if (showsStrength ? !isByGathered : showsLimits && isByStrength)
    return StringExtension::SetColor(
      Format("ATK {0}\nHP {1}", card.UserCard->GetAtk({.useAuraEffect = useAura}), card.UserCard->GetHP({.useAuraEffect = useAura})),
      OvoColor::CardDetailIncludeAuraBonus, useAura);
  auto text = ovo::UserCardUtility::GetSimpleStatusText(*card.UserCard, static_cast<int32_t>(order), useAura);
  if (!showsLimits) return text;
  // Only the gathered orders keep the simple text; any other is replaced by the level and its
  // current limit.
  if (!isByGathered)
    text = StringExtension::SetColor(std::to_string(card.UserCard->BasicStatusModel().Level), LevelMaxColor, card.UserCard->IsLevelMax()) +
      "/" + std::to_string(card.UserCard->CurrentMaxLevel());
  auto label = order == Intimate ? MessageID::CardListLabelIntimate
    : order == SparkleCount      ? MessageID::CardListLabelSparkle
                                 : MessageID::CardListLabelLvCp;
  return MessageManager::GetMessage(label) + "\n" + text;
}

void CardIconList::OnDestroy() {
  GridScrollList::OnDestroy();
  onTapped.Complete();
  onLongTapped.Complete();
}

DEFINE_COMPONENT(CardIconNode)
DEFINE_COMPONENT(CardIconList)
