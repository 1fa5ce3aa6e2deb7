#pragma once
// A button that says how its list is ordered, and opens a popup with the few other orders. Lists with more take SortFilterButtons.
//
//   <use template="Sorting/ComboBox" name="Order"/>
//
//   order->Initialize({{Order::Newest, "新しい順", true}, {Order::Name, "名前順"}}, SaveManager::GetInt(SaveKey::…, 0));
//   order->OnItemChange().Subscribe(*this, [this](int32_t order) { … });
#include "ToggleGroupView.h"
#include "ui/popups/PopupBase.h"

struct ComboBoxItem {
  template<OptionId T> ComboBoxItem(T type, std::string text, bool isTop = false)
    : Type(static_cast<int32_t>(type)), Text(std::move(text)), IsTop(isTop) {}
  int32_t Type;
  std::string Text;
  bool IsTop;                                    // stands above the others
};

class ComboBox : public Component {
  DECLARE_COMPONENT(ComboBox, Component)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  void Initialize(std::vector<ComboBoxItem> offered, int32_t type);            // one that is not offered: the first
  int32_t Item() const { return item; }
  void SetItem(int32_t type);
  Stream<int32_t> OnItemChange() { return onItemChange.AsStream(); }
  void OnCreate() override;
  void OnDestroy() override { onItemChange.Complete(); }

private:
  Task<> ChooseAsync();
  std::vector<ComboBoxItem> items;
  int32_t item = 0;
  Subject<int32_t> onItemChange;
};

class OldSortPopup : public ValuePopupBase<OldSortPopup, std::optional<int32_t>> {
  DECLARE_COMPONENT(OldSortPopup, ValuePopupBase<OldSortPopup, std::optional<int32_t>>)
  FIELD(topList, Ref<Object>);
  FIELD(mainList, Ref<Object>);
  FIELD(nodeBase, Ref<ovo::Component::IndexedToggle>);
  RECORD_END
public:
  void Initialize(int32_t selectedType, const std::vector<ComboBoxItem>& items);
};
