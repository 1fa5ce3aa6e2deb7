/*
 * Opens on a tapped place, shows its present card beside a candidate, and puts the candidate there
 * when decided. Control runs from `Open` through `ReloadList` to `Choose`, which list taps and the
 * remove button also call; only `Decide` gives the place another card. `after` holds the
 * candidate, so it is what `Decide` and `Changed` read.
 */
#include "UnitEditCardSelector.h"

void UnitEditCardSelector::OnCreate() {
  cardManager->OnTapped.Subscribe(*this, [this](auto& place) { Open(*place); });
  cardManager->OnAuraChanged.Subscribe(*this, [this](bool isAura) {
    before->SetAura(isAura);
    after->SetAura(isAura);
    cardList->UpdateUseAuraEffect(isAura);
  });
  before->SetAura(cardManager->IsAura());
  after->SetAura(cardManager->IsAura());
  cardList->SetUp(SortFilterSlotSaveKey::UnitEdit, cardManager->IsAura());
  cardList->OnTapped().Subscribe(*this, [this](auto item) { Choose(item->UserCardData.UserCard); });
  cardList->OnLongTapped().Subscribe(*this, [this](int index) {
    UnitCards cards;
    for (auto& item : cardList->Displayed()) cards.push_back(item->UserCardData.UserCard);
    Forget(ShowCardPagesAsync(std::move(cards), index, [this] { Changed(); }));
  });
  for (auto panel : {&before, &after}) (*panel)->OnSelectedCardStatusChanged().Subscribe(*this, [this] { Changed(); });
  removeButton->Clicked().Subscribe(*this, [this] { Choose(nullptr); });
  decideButton->Clicked().Subscribe(*this, [this] { Decide(); });
}

void UnitEditCardSelector::Open(UnitEditCard& place) {
  target = &place;
  before->SetData(place.UserCard);
  // `ReloadList` replaces the items, so the mark that `Choose` sets has to come after it.
  ReloadList();
  Choose(place.UserCard);
  Show();
}

void UnitEditCardSelector::ReloadList() {
  UnitCards others;
  // Cards in the other places are rejected; the target's own is not among them.
  for (auto& place : cardManager->Places())
    if (!(place == target) && place->UserCard) others.push_back(place->UserCard);
  all = CardIconListData::OfAllCards();
  cardList->MakeList(all);
  cardList->Reject(others);
}

void UnitEditCardSelector::Choose(std::shared_ptr<Card::UserCard> card) {
  // Cards are matched by id; null, as the remove button sends, unmarks them all.
  for (auto& item : all) item->IsSelected = card && item->UserCardData.UserCardModel().UserCardId == card->UserCardId();
  cardList->UpdateAllNode();
  after->SetData(std::move(card));
}

void UnitEditCardSelector::Decide() {
  // 0 stands for no card, so empty against empty counts as no change and asks for no saving.
  auto idOf = [](auto& card) { return card ? card->UserCardId() : 0; };
  if (idOf(after->UserCard) != idOf(target->UserCard)) {
    target->SetData(after->UserCard);
    cardManager->UpdateStatus(true);
  }
  Hide();
}

void UnitEditCardSelector::Changed() {
  ReloadList();
  for (auto panel : {before.Get(), after.Get()}) {
    if (panel->UserCard) panel->UserCard->FetchMyUserCardModel();
    panel->UpdateView();
  }
  Choose(after->UserCard);
  cardManager->FetchCardAndUpdateView();
}

DEFINE_COMPONENT(UnitEditCardSelector)
