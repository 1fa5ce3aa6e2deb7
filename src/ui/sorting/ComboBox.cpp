#include "ComboBox.h"
#include "ui/popups/PopupCreator.h"

std::vector<ComboBoxItem> ComboBoxItem::Of(ComboCategory category) {
  using enum ComboType;
  constexpr ComboBoxItem byRarity{RarityDesc, "レア度高い順", false}, byRarityAsc{RarityAsc, "レア度低い順", false};
  switch (category) {
    case ComboCategory::OrnamentOrder:
      return {{GetDateDesc, "最近入手順", true}, byRarity, byRarityAsc, {OrnamentAtkDesc, "ATKアップ高い順", false},
        {OrnamentAtkAsc, "ATKアップ低い順", false}, {OrnamentHpDesc, "HPアップ高い順", false}, {OrnamentHpAsc, "HPアップ低い順", false}};
    case ComboCategory::DressOrder:
      return {byRarity, byRarityAsc, {DressReleaseDateDesc, "販売開始日新しい順", false}, {DressReleaseDateAsc, "販売開始日古い順", false},
        {DressShopNameDesc, "コスチューム名降順", false}, {DressShopNameAsc, "コスチューム名昇順", false},
        {DressOwnNumDesc, "所持数多い順", false}, {DressOwnNumAsc, "所持数少ない順", false}, {DressPriceDesc, "価格高い順", false},
        {DressPriceAsc, "価格低い順", false}};
    case ComboCategory::FriendOrder:
      return {{FriendLastLogin, "最終ログイン順", true}, {FriendNameDesc, "フレンド名順", false}, {FriendNameAsc, "フレンド名逆順", false},
        {FriendLevelDesc, "レベル高い順", false}, {FriendLevelAsc, "レベル低い順", false}, {FriendFavorite, "お気に入り優先", true}};
  }
  return {};
}

void ComboBox::OnCreate() {
  button->Clicked().Subscribe(*this, [this] { Forget(ChooseAsync()); });
}

void ComboBox::Initialize(ComboCategory category, int64_t type) {
  items = ComboBoxItem::Of(category);
  auto known = std::ranges::find(items, type, [](auto& one) { return static_cast<int64_t>(one.Type); });
  auto& chosen = known == items.end() ? items.front() : *known;
  item = chosen.Type;
  label->SetText(chosen.Text);
}

void ComboBox::SetItem(ComboType type) {
  auto chosen = std::ranges::find(items, type, &ComboBoxItem::Type);
  if (chosen == items.end() || std::exchange(item, type) == type) return;
  label->SetText(chosen->Text);
  onItemChange.Publish(type);
}

Task<> ComboBox::ChooseAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<OldSortPopup>();
  popup->Initialize(item, items);
  if (auto type = co_await popup->ShowAndWaitHidePopupAsync(false)) SetItem(*type);
}

void OldSortPopup::Initialize(ComboType selectedType, const std::vector<ComboBoxItem>& items) {
  nodeBase->Host().SetActive(false);
  for (auto& item : items) {
    auto option = nodeBase->Host().Clone(item.IsTop ? topList.Get() : mainList.Get())->Get<ovo::Component::IndexedToggle>();
    option->Host().SetActive(true);
    option->Render({item.Type, std::string(item.Text), item.Type == selectedType});
    option->toggle->onValueChanged.Add([this, type = item.Type](bool) { setResultValue(type); });
  }
  topList->SetActive(std::ranges::count(items, true, &ComboBoxItem::IsTop));
}

DEFINE_COMPONENT(ComboBox)
DEFINE_COMPONENT(OldSortPopup)
