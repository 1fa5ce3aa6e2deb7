/*
 * Finds the combos among a unit's cards, shows their number, and on request lists them with the
 * cards of the picked one. `UpdateData` rebuilds the list data for a unit; showing and tapping
 * then only move the pick within it.
 */
#include "UnitCombos.h"
#include "ui/skin/Badge.h"

std::vector<UnitCombo> FindCombos(const UnitCards& cards) {
  std::vector<const CardMaster*> masters;
  // A free place stays as a null, so positions here still match the places that `Pickup` compares.
  for (auto& card : cards) masters.push_back(card ? card->CardMaster() : nullptr);
  return FindCombos(masters);
}

void ComboNode::UpdateData() {
  auto item = Data<ComboListData>();
  comboName->SetText(item->Combo.Master->ComboName);
  description->SetText(item->Combo.Master->Description);
  button->Select(item->IsPickuped);
}

void UnitEditComboManager::OnCreate() {
  showButton->Clicked().Subscribe(*this, [this] {
    // The list is made first, as `Pickup` ends by refreshing its nodes.
    list->MakeList(listData);
    Pickup(0);
    Show();
  });
  list->AddNodeTapEvent([this](int index) { Pickup(static_cast<size_t>(index)); });
}

void UnitEditComboManager::UpdateData(const UnitCards& unit) {
  for (size_t i = 0; i < cards.size(); ++i) Forget(cards[i]->SetDataAsync(i < unit.size() ? unit[i] : nullptr, true));
  listData.clear();
  for (auto& combo : FindCombos(unit)) listData.push_back(std::make_shared<ComboListData>(std::move(combo)));
  ShowInBadge(*number, std::ssize(listData));
  showButton->SetInteractable(!listData.empty());
}

// An index past the list picks nothing and hides every card.
void UnitEditComboManager::Pickup(size_t picked) {
  for (size_t i = 0; i < listData.size(); ++i) listData[i]->IsPickuped = i == picked;
  for (size_t i = 0; i < cards.size(); ++i)
    cards[i]->Host().SetActive(picked < listData.size() && std::ranges::count(listData[picked]->Combo.Places, i));
  list->UpdateAllNode();
}

DEFINE_COMPONENT(ComboNode)
DEFINE_COMPONENT(UnitEditComboManager)
