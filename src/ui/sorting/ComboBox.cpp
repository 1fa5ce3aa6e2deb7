/*
 * Lets the player pick one of the offered orders. A tap opens a popup that makes a toggle for each
 * item, and its answer goes through SetItem, which tells the subscribers. Initialize comes first
 * and publishes nothing.
 */
#include "ComboBox.h"
#include "ui/popups/PopupCreator.h"

void ComboBox::OnCreate() {
  button->Clicked().Subscribe(*this, [this] { Forget(ChooseAsync()); });
}

void ComboBox::Initialize(std::vector<ComboBoxItem> offered, int32_t type) {
  items = std::move(offered);
  auto known = std::ranges::find(items, type, &ComboBoxItem::Type);
  // An unknown type falls back to the first item, so the list must not be empty.
  auto& chosen = known == items.end() ? items.front() : *known;
  item = chosen.Type;
  label->SetText(chosen.Text);
}

void ComboBox::SetItem(int32_t type) {
  auto chosen = std::ranges::find(items, type, &ComboBoxItem::Type);
  // An unknown type leaves the item untouched; the exchange stores a known one and yields the old,
  // so choosing the same again publishes nothing.
  if (chosen == items.end() || std::exchange(item, type) == type) return;
  label->SetText(chosen->Text);
  onItemChange.Publish(type);
}

Task<> ComboBox::ChooseAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<OldSortPopup>();
  popup->Initialize(item, items);
  if (auto type = co_await popup->ShowAndWaitHidePopupAsync(false)) SetItem(*type);
}

void OldSortPopup::Initialize(int32_t selectedType, const std::vector<ComboBoxItem>& items) {
  // This node is only the pattern: it stays hidden, and each clone is switched on by itself.
  nodeBase->Host().SetActive(false);
  for (auto& item : items) {
    auto option = nodeBase->Host().Clone(item.IsTop ? topList.Get() : mainList.Get())->Get<ovo::Component::IndexedToggle>();
    option->Host().SetActive(true);
    option->Render({item.Type, item.Text, item.Type == selectedType});
    option->toggle->onValueChanged.Add([this, type = item.Type](bool) { setResultValue(type); });
  }
  topList->SetActive(std::ranges::count(items, true, &ComboBoxItem::IsTop));
}

DEFINE_COMPONENT(ComboBox)
DEFINE_COMPONENT(OldSortPopup)
