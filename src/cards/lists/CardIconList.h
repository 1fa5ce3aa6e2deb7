#pragma once
// The player's cards as a grid of icons, sorted and filtered by the buttons above it. Each icon tells what the list is sorted by.
//
//   <use template="Card/List" name="Cards" anchor="stretch"/> <MyScreen cards="Cards/Grid"/>
//
//   cards->SetUp(SortFilterSlotSaveKey::IdolSell);
//   cards->MakeList(CardIconListData::OfAllCards());
//   cards->OnTapped().Subscribe(*this, [this](CardIconListData* item) { item->IsSelected ^= true; cards->UpdateAllNode(); });
//
// A screen that knows more of its cards derives its items.
#include "cards/CardIcon.h"
#include "cards/sorting/UserCardSortFilterStatus.h"
#include "foundation/Buttons.h"
#include "player/IdolUserCardModel.h"
#include "ui/lists/GridScrollList.h"
#include "ui/widgets/ClearMessage.h"

struct CardIconListData : IListData {
  explicit CardIconListData(ovo::Idol::IdolUserCardModel card) : UserCardData(std::move(card)) {}
  ovo::Idol::IdolUserCardModel UserCardData;
  std::optional<std::string> RejectReason;      // why it can't be chosen, as a tap on it says; none: it can
  int64_t SelectNum = 0;                        // of a stock card: how many are chosen
  using Items = std::vector<std::shared_ptr<CardIconListData>>;
  static Items Of(const std::vector<ovo::UserCardModelService::View>& cards);
  static Items OfAllCards() { return Of(ovo::UserCardModelService::GetUserCardModelList()); }
  static Items OfStockCards();
};

class CardIconNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(CardIconNode, ScrollListNodeBase)
  FIELD(icon, Ref<CardIcon>);
  FIELD(statusText, Ref<Text>);
  FIELD(selectCovers, std::vector<Ref<Object>>);
  FIELD(lockIcon, Ref<Object>);
  FIELD(useUnitIcon, Ref<Object>);
  FIELD(useEventUnitIcon, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;

private:
  Card::UserCard::Record shown;
};

class CardIconList : public GridScrollList {
  DECLARE_COMPONENT(CardIconList, GridScrollList)
public:
  FIELD(sortFilter, Ref<UserCardSortFilterStatus>);
  FIELD(showsStrength, bool) = false;           // HP and ATK below each card, unless the list goes by what she has gathered
  FIELD(showsLimits, bool) = false;             // how far a level or a gauge can go; HP and ATK where the list goes by either
private:
  FIELD(textAlert, Ref<TextAlert>);
  RECORD_END
public:
  void SetUp(SortFilterSlotSaveKey slot, bool useAuraEffect = false);
  void SetUp();                                 // as they are given, with their levels: nothing to sort or to filter
  void MakeList(CardIconListData::Items cards); // stock cards go by their ids and are not filtered
  // Only some of them, while the filter for doubles still counts all.
  void MakeList(CardIconListData::Items cards, const CardIconListData::Items& all);
  void Say(std::string text, const CardIconListData& item);      // beside it, while it is in sight
  // For a unit in which these stand already: neither they nor other copies of them can be chosen.
  void Reject(const std::vector<std::shared_ptr<Card::UserCard>>& placed);
  void UpdateUseAuraEffect(bool useAuraEffect);
  // What is seen, in its order.
  const CardIconListData::Items& Displayed() const { return displayed; }
  int IndexOf(const CardIconListData& item) const;               // among them
  Stream<CardIconListData*> OnTapped() { return onTapped.AsStream(); }         // one that can be chosen
  Stream<int> OnLongTapped() { return onLongTapped.AsStream(); }               // any, by its place among those displayed
  std::string StatusText(const CardIconListData& item) const;
  void OnDestroy() override;

private:
  void Display();
  void Listen();
  void Tap(int index);
  bool isSorted = false;
  CardIconListData::Items cards, displayed;
  Subject<CardIconListData*> onTapped;
  Subject<int> onLongTapped;
};
