/*
 * Loads the player's items, sorts them into tabs and reacts to taps on them. LoadAsync stores the
 * server's list in Player, builds one model for each known item and opens the tab the load
 * parameter asks for. Activating a tab runs Show, which filters the models into the visible list.
 * A tap opens the details or, on the sale tab, a sale, after which the list is fetched and built
 * anew.
 */
#include "ItemScene.h"
#include "ItemSale.h"
#include "foundation/Hook.h"
#include "foundation/PutFirst.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/text/NumberExtension.h"
#include "home/Hooks.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "shop/PrizeshopItemMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Item {

using MessageManager::GetMessage;

// Num is a snapshot of the player's state at this moment, so Player has to be up to date before
// models are built. Sale is null for an item without a sale row.
ItemModel::ItemModel(const ItemMaster& master)
  : Master(master), Num(Player::Instance().GetItemNum(master.ItemId)), Sale(RewardSellMaster::GetRewardMasterBySellId(master.ItemId)) {}

// An item is in All and in exactly one of ProduceItem, Ticket and Other, where Other takes
// whatever the first two leave. Sell cuts across these kinds.
bool ItemModel::IsIn(ItemMenuCategory menu) const {
  auto category = Master.Category();
  switch (menu) {
    case ItemMenuCategory::All: return true;
    case ItemMenuCategory::ProduceItem: return category == ItemCategory::ProduceItem;
    case ItemMenuCategory::Ticket: return category == ItemCategory::Ticket;
    case ItemMenuCategory::Other: return category != ItemCategory::ProduceItem && category != ItemCategory::Ticket;
    case ItemMenuCategory::Sell: return CanSell();
  }
  return false;
}

// ---- a cell

void ItemView::UpdateData() {
  auto item = Data<ItemModel>();
  itemName->SetText(item->Master.ItemName);
  ownNum->SetText(GetMessage(MessageID::OwnNumWithNumber, item->Num));
  grayMask->SetActive(!item->HasItem());
  pricePlate->SetActive(item->ShowsPrice);
  Forget(icon->LoadingIconAsync(item->Master.GetItemFileName()));
  // Sale may be null from here on unless the price is shown: Show sets ShowsPrice only for items
  // that passed CanSell.
  if (!item->ShowsPrice) return;
  priceText->SetText(NumberExtension::ToCommaString(item->Sale->RewardNum));
  ResourceManager::Instance().LoadTexture(*priceIcon, RewardData(*item->Sale).MiniIconFileName());
}

// ---- the screen

struct ItemMenu : TabListMenuData {
  ItemMenu(ItemMenuCategory category, MessageID text) : Category(category) { description = GetMessage(text); }
  ItemMenuCategory Category;
};

// Arriving without a parameter counts as None and opens All, as does a category that has no tab.
static ItemMenuCategory FirstMenu(const std::shared_ptr<ItemLoadParameter>& parameter) {
  switch (parameter ? parameter->Category : ItemCategory::None) {
    case ItemCategory::ProduceItem: return ItemMenuCategory::ProduceItem;
    case ItemCategory::Ticket: return ItemMenuCategory::Ticket;
    case ItemCategory::Recovery:
    case ItemCategory::EventItem:
    case ItemCategory::Other: return ItemMenuCategory::Other;
    default: return ItemMenuCategory::All;
  }
}

Task<> ItemScene::LoadAsync() {
  auto reply = co_await Ask<NetworkModel::ResItemMain>();
  // Must come before SetItems, whose models take their numbers from Player and not from the reply.
  Player::Instance().UpdateItemAll(reply.userItemList);
  SetItems(reply.userItemList);
  // Remembered before Show can recolor the theme for a sale, so that leaving the sale tab can
  // restore it.
  browsingColor = theme->Main();
  list->AddNodeTapEvent([this](int index) { Forget(TapAsync(index)); });
  auto first = FirstMenu(SceneManager::Instance().LoadParameter<ItemLoadParameter>());
  Row menus;
  for (auto [category, text] : {std::pair(ItemMenuCategory::All, MessageID::ItemDescriptionAll),
         {ItemMenuCategory::ProduceItem, MessageID::ItemDescriptionProduce}, {ItemMenuCategory::Ticket, MessageID::ItemDescriptionTicket},
         {ItemMenuCategory::Other, MessageID::ItemDescriptionOther}, {ItemMenuCategory::Sell, MessageID::ItemDescriptionSell}})
    menus.push_back(std::make_shared<ItemMenu>(category, text));
  // The menu values start at 1 and the rows at 0: Ticket is 3 and opens row 2. This holds only
  // while the rows above stay in the order of the enumeration.
  co_await initialize(std::move(menus), static_cast<int>(first) - 1);
}

// What the player has comes first.
void ItemScene::SetItems(const std::vector<NetworkModel::UserItem>& userItems) {
  // Ids without a master row are left out, since a model needs a row to refer to.
  items.clear();
  for (auto& item : userItems)
    if (auto master = ItemMaster::GetByPK(item.itemId)) items.push_back(std::make_shared<ItemModel>(*master));
  PutFirst(items, [](auto& item) { return item->HasItem(); });
}

void ItemScene::Activate(TabListMenuNode& node) {
  TabListSceneBase::Activate(node);
  Show(node.DataAs<ItemMenu>()->Category);
}

void ItemScene::Show(ItemMenuCategory menu) {
  current = menu;
  bool isSale = menu == ItemMenuCategory::Sell;
  title->SetText(GetMessage(MessageID::ButtonLabelItemBox) + (isSale ? GetMessage(MessageID::PresentBoxSellModeTitle) : ""));
  theme->SetMain(isSale ? saleColor : browsingColor, 0.25f);
  saleSign->SetActive(isSale);
  shown.clear();
  for (auto& item : items)
    if (item->IsIn(menu)) {
      // The models are shared by all tabs, so the flag is written on each pass; otherwise prices
      // would linger after leaving the sale tab.
      item->ShowsPrice = isSale;
      shown.push_back(item);
    }
  list->MakeList(shown);
}

// From what pays for prizes a way leads to them.
class ItemExchangeButton : public Engine::Component {
  COMPONENT(ItemExchangeButton, Engine::Component)
  FIELD(beside, Ref<Object>);
  RECORD_END
public:
  void SetItem(int64_t item) {
    // Without a prize whose shop category is this item, the button is left as it was and its
    // neighbor is not moved.
    if (!PrizeshopItemMaster::Find([=](auto& prize) { return prize.ShopCategory == item; })) return;
    Host().SetActive(true);
    // Shifts from the present position, so a second call on the same popup would move it again.
    // ShowDetailAsync creates a popup for each tap.
    beside->SetAnchoredPosition(beside->AnchoredPosition() + Vec3{130, 0, 0});
    Get<Button>()->Clicked().Subscribe(
      *this, [item] { SceneManager::Instance().LoadScene(Scene::PrizeShop, Hooks::prizeShopParameter(item)); });
  }
};

static Task<> ShowDetailAsync(const ItemModel& item) {
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<ItemDetailPopup>();
  co_await popup->InitializeAsync({RewardType::Item, item.Master.ItemId, item.Num});
  // The search includes inactive objects because SetItem is what switches the button on.
  popup->GetBelow<ItemExchangeButton>(InactiveToo)->SetItem(item.Master.ItemId);
  co_await popup->ShowAsync();
}

Task<> ItemScene::TapAsync(int index) {
  // A copy of the pointer, not a reference into shown: it keeps the model alive while the popups
  // are open, even if the list is rebuilt meanwhile.
  auto item = shown.at(index);
  if (current != ItemMenuCategory::Sell) co_return co_await ShowDetailAsync(*item);
  if (!co_await ItemSellPopupUseCase::ShowAsync(item)) co_return;
  auto reply = co_await Network::ItemNetworkService::ConnectItemMainAsync();
  if (!reply) co_return;
  SetItems(reply->userItemList);
  // Filters again with the new models, so an item that is sold out drops from the sale tab.
  Show(current);
}

// The number in the callback is cast to a category unchecked; FirstMenu sends unknown values to
// All.
AT_START {
  ServerCallbackAnalyzer::RegisterScene(Scene::Item, 1,
    [](ServerCallbackParameter& pieces) { return std::make_shared<ItemLoadParameter>(static_cast<ItemCategory>(pieces.dequeueInt())); });
}

DEFINE_COMPONENT(ItemView)
DEFINE_COMPONENT(ItemScene)

}
