#pragma once
// Older; new lists take SortFilterButtons. A button that says how its list is ordered, and opens a popup with the other orders:
//
//   <use template="Sorting/ComboBox" name="Order"/>
//
//   order->Initialize(ComboCategory::OrnamentOrder, SaveManager::GetInt(SaveKey::OrnamentSelectFilter));
//   order->OnItemChange().Subscribe(*this, [this](ComboType type) { … });
//
// The list itself knows what each order compares.
#include "ToggleGroupView.h"
#include "ui/popups/PopupBase.h"

// These numbers are stored. Missing ones belonged to lists that are sorted otherwise now.
ENUMERATION(ComboType, int32_t, GetDateDesc = 0, RarityDesc = 1, RarityAsc = 2, OrnamentAtkDesc = 68, OrnamentAtkAsc = 69,
  OrnamentHpDesc = 70, OrnamentHpAsc = 71, DressReleaseDateDesc = 72, DressReleaseDateAsc = 73, DressShopNameDesc = 74,
  DressShopNameAsc = 75, DressOwnNumDesc = 76, DressOwnNumAsc = 77, DressPriceDesc = 78, DressPriceAsc = 79, FriendLastLogin = 80,
  FriendNameDesc = 81, FriendNameAsc = 82, FriendLevelDesc = 83, FriendLevelAsc = 84, FriendFavorite = 85)
enum class ComboCategory { OrnamentOrder, DressOrder, FriendOrder };

struct ComboBoxItem {
  ComboType Type;
  std::string_view Text;
  bool IsTop;                                    // stands above the others
  static std::vector<ComboBoxItem> Of(ComboCategory category);
};

class ComboBox : public Component {
  DECLARE_COMPONENT(ComboBox, Component)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  void Initialize(ComboCategory category, int64_t type);         // one that the list does not offer: its first
  ComboType Item() const { return item; }
  void SetItem(ComboType type);
  Stream<ComboType> OnItemChange() { return onItemChange.AsStream(); }
  void OnCreate() override;
  void OnDestroy() override { onItemChange.Complete(); }

private:
  Task<> ChooseAsync();
  std::vector<ComboBoxItem> items;
  ComboType item{};
  Subject<ComboType> onItemChange;
};

class OldSortPopup : public ValuePopupBase<OldSortPopup, std::optional<ComboType>> {
  DECLARE_COMPONENT(OldSortPopup, ValuePopupBase<OldSortPopup, std::optional<ComboType>>)
  FIELD(topList, Ref<Object>);
  FIELD(mainList, Ref<Object>);
  FIELD(nodeBase, Ref<ovo::Component::IndexedToggle>);
  RECORD_END
public:
  void Initialize(ComboType selectedType, const std::vector<ComboBoxItem>& items);
};
