/*
 * Drives the item shop screen: it draws the current shop and tab from the model and sends taps on
 * to the actions. LoadAsync asks for the shops and connects the widgets once; ApplyAsync then runs
 * for that answer and again for the answer to a purchase, shuffle or closing, replacing both top
 * and own. Drawing goes from ShowShop to ShowTab and on to tabs, resource and bottom panel.
 * Handlers therefore read top and own at the time of the tap and must not keep pointers into an
 * older model.
 */
#include "ShopScene.h"
#include "CoinPopups.h"
#include "foundation/SceneManager.h"
#include "foundation/TimeUtility.h"
#include "foundation/Utility.h"
#include "foundation/text/NumberExtension.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Shop {

using MessageManager::GetMessage;

// ---- what stands there

void ShopTabNode::UpdateData() {
  auto tab = Data<ShopTabData>();
  label->SetText(tab->Name);
  newObj->SetActive(tab->IsNew);
  selectedFrame->SetActive(tab->IsSelected);
  // The selected tab can't be tapped again, which would only redraw it.
  button->SetInteractable(!tab->IsSelected);
}

void ShopProductNode::UpdateData() {
  auto& product = *Data<ShopProductModel>();
  nameText->SetText(product.Name());
  remainStockObj->SetActive(product.Info.remain.has_value());
  remainNumText->SetText(std::to_string(product.Info.remain.value_or(0)));
  // An end time goes before the reset timing; with neither, the text is empty and its object is
  // hidden.
  auto time = product.Info.endTime ? "あと" + product.RemainingTime() : product.ResetTiming();
  timeObj->SetActive(!time.empty());
  timeText->SetText(time);
  newObj->SetActive(product.IsNew);
  paidCoinLabelObj->SetActive(product.Price.Type == RewardType::PaidCoin);
  priceText->SetText(NumberExtension::ToCommaString(product.Price.Num));
  purchaseButton->SetInteractable(!product.IsSoldOut());
  invalidPanel->SetActive(product.IsSoldOut());
  ResourceManager::Instance().LoadTexture(*resourceIcon, product.Price.MiniIconFileName());
}

void ShopNormalProductNode::UpdateData() {
  ShopProductNode::UpdateData();
  auto& product = *Data<ShopProductModel>();
  if (product.Items.empty()) return;
  auto& item = product.Items[0];
  itemIcon->SetData(item);
  itemAmountObj->SetActive(item.Num > 1);
  itemAmountText->SetText(std::to_string(item.Num));
  ownNumText->SetText(GetMessage("OwnNumShort"_text, product.GetNormalProductOwnNumString()));
}

void ShopPackProductNode::onCreate() {
  // Reads data() at the time of the tap, so the handlers connected once here show whatever product
  // the node holds by then. The shared pointer keeps that product alive while its popup is open.
  auto show = [this] {
    Forget(ShopPackProductInfoPopup::ShowAsync(std::static_pointer_cast<ShopProductModel>(data()->shared_from_this())));
  };
  infoButton->Clicked().Subscribe(*this, show);
  // A sold out pack is covered by the panel, so the panel opens the contents too.
  invalidPanelButton->Clicked().Subscribe(*this, show);
  Context->OnLongTapped.Add([this, show](int index) {
    // The long tap arrives with an index through the Context; just the node that shows this index
    // may answer.
    if (index == DataId) show();
  });
}

void ShopPackProductNode::UpdateData() {
  ShopProductNode::UpdateData();
  // packInfo must be there. ShowTab uses the pack list only when each product of the tab is a
  // pack.
  ResourceManager::Instance().LoadTexture(*productImage, Data<ShopProductModel>()->Info.packInfo->background);
}

// ---- the screen

Task<> ShopScene::LoadAsync() {
  auto reply = co_await Ask<NetworkModel::ResShopMain>();
  auto parameter = SceneManager::Instance().LoadParameter<ShopLoadParameter>();
  // The handlers are connected here and not in ApplyAsync, which runs once per answer and would
  // connect them again each time.
  bannerCarousel->OnPickup().Subscribe(*this, [this](auto& banner) {
    // Picking up the banner of the open shop changes nothing; without this test it would be drawn
    // again from the start.
    if (banner->Id == top->CurrentShop()->ShopId) return;
    top->ChangeSelect(banner->Id);
    ShowShop();
  });
  bannerCarousel->OnElapsedTerm().Subscribe(*this, [this] { Forget(ReloadAsync()); });
  tabList->AddNodeTapEvent([this](int index) {
    top->CurrentShop()->ChangeSelect(top->CurrentShop()->Tabs[index].TabId);
    ShowTab();
  });
  for (auto& list : {normalList, packList})
    list->AddNodeTapEvent([this](int index) { Forget(BuyAsync(top->CurrentTab()->Products[index], index)); });
  resource->OnUpdateCoinNum().Subscribe(*this, [this](auto& coin) { own->UpdateCoinResource(coin); });
  shuffleButton->Clicked().Subscribe(*this, [this] { Forget(ShuffleAsync()); });
  closeButton->Clicked().Subscribe(*this, [this] { Forget(CloseAsync()); });
  co_await ApplyAsync(reply, parameter.get(), {});
}

Task<> ShopScene::ApplyAsync(
  const NetworkModel::IShopResponse& response, const ShopLoadParameter* parameter, std::optional<int64_t> tabId, int listIndex) {
  // Held until the coroutine ends, across its wait for the banners. ReloadAsync waits for the same
  // blocking to end.
  InputBlock block;                             // a second purchase waits until this screen is one again
  // Destroys the former shops, so pointers to a shop or tab from before this line are invalid
  // afterwards. A product held by its shared pointer lives on.
  top = std::make_unique<ShopTopModel>(response, parameter, tabId);
  std::vector<ovo::Component::OwnResourceModel> resources;
  for (auto& held : response.ownResources)
    resources.push_back({static_cast<RewardType>(held.type), held.id, held.amount.value_or(0), true, false});
  own = std::make_shared<OwnResourcesModel>(std::move(resources));
  // own is new with each answer, so its subscription has to be made anew as well.
  own->OnUpdateCoinResource.Subscribe(*this, [this] { ShowResource(); });
  // Of what a shuffle costs nothing else tells.
  if (own->GetResource(RewardType::ZenithCoin, {}) && own->GetResource(RewardType::PaidCoin, {})) {
    auto& status = Player::Instance().UserStatus;
    status.coin = own->GetResourceNum(RewardType::ZenithCoin, {}, true),
    status.freeCoin = own->GetResourceNum(RewardType::ZenithCoin, {}, false);
  }

  emptyText->SetActive(top->Shops.empty());
  std::vector<BannerCarouselModelRef> banners;
  for (auto& shop : top->Shops) banners.push_back(shop.BannerModel);
  ShowShop(listIndex);
  if (auto shop = top->CurrentShop()) co_await bannerCarousel->InitializeAsync(std::move(banners), shop->ShopId);
  // Kept but not awaited, so the screen doesn't wait for these pictures.
  preparing = PreparePicturesAsync();
}

void ShopScene::ShowShop(int listIndex) {
  if (auto shop = top->CurrentShop()) Forget(background->RenderAsync(shop->BackgroundImageName));
  // Goes over all banners, because a switch has changed the mark of the shop that was left, not
  // just of the one now open.
  for (auto& shop : top->Shops) bannerCarousel->UpdateBannerView(*shop.BannerModel);
  ShowTab(listIndex);
}

void ShopScene::ShowTab(int listIndex) {
  auto tab = top->CurrentTab();
  std::vector<ShopProductModelRef> products;
  if (tab) products = tab->Products;
  // all_of is true for an empty list, hence the first test: an empty tab uses the normal list, and
  // so does one that mixes packs and single items.
  bool isPacks = !products.empty() && std::ranges::all_of(products, &ShopProductModel::IsPack);
  packList->ScrollRect().Host().SetActive(isPacks);
  normalList->ScrollRect().Host().SetActive(!isPacks);
  (isPacks ? packList : normalList)->MakeList(std::move(products), listIndex);
  ShowTabs();
  ShowResource();
  ShowBottomPanel();
  // Must come last: it clears IsNew, which ShowTabs has just read for the tab marks.
  top->SaveAndUpdateLastDisplayedTimes();       // the marks of what is new have been drawn
}

// Only where there is a choice.
void ShopScene::ShowTabs() {
  std::vector<std::shared_ptr<ShopTabData>> tabs;
  if (auto shop = top->CurrentShop(); shop && shop->Tabs.size() > 1)
    for (auto& tab : shop->Tabs) {
      auto& shown = tabs.emplace_back(std::make_shared<ShopTabData>());
      shown->Name = tab.Name;
      shown->IsNew = tab.IsNew();
      // Compares addresses, so the loop has to go over the tabs by reference; a copy would never
      // be the current one.
      shown->IsSelected = &tab == shop->CurrentTab();
    }
  tabList->ScrollRect().Host().SetActive(!tabs.empty());
  // Keeps the scroll position when the tabs are made again, so a tap on a tab far along doesn't
  // jump back to the start.
  if (!tabs.empty()) tabList->MakeList(std::move(tabs), 0, tabList->ListData().IsEmpty() ? 0 : tabList->RectPosition());
}

void ShopScene::ShowResource() {
  auto tab = top->CurrentTab();
  ovo::Component::OwnResourceViewModel shown(*own, tab ? tab->UseResources : decltype(tab->UseResources){});
  resource->Host().SetActive(shown.MainResourceModel.has_value());
  if (shown.MainResourceModel) resource->Render(*shown.MainResourceModel, shown.PaidCoinOwnNum);
}

void ShopScene::ShowBottomPanel() {
  auto shop = top->CurrentShop();
  auto tab = top->CurrentTab();
  bool canShuffle = tab && tab->ShuffleResource, canClose = shop && shop->CanCloseManually;
  bottomPanel->SetActive(canShuffle || canClose);
  shuffleButton->Host().SetActive(canShuffle);
  closeButton->Host().SetActive(canClose);
  // The time is shown only when the next change is less than a day (86400 seconds) away: with 3600
  // left it appears, with 90000 it doesn't. No shuffle or no time gives exactly 86400 and hides
  // it, so the access to ShuffleTime below always has a value.
  auto left = canShuffle && tab->ShuffleTime ? *tab->ShuffleTime - Orrery::Common::Utility::GetUnixTime() : 86400;
  shuffleScheduleText->Host().SetActive(left < 86400);
  if (left < 86400)
    shuffleScheduleText->SetText(
      GetMessage(MessageID::UpdateLineup, TimeUtility::UnixTimeToDateString(*tab->ShuffleTime, DateFormatType::OnlyHoursAndMinutes)));
  if (canShuffle) {
    ResourceManager::Instance().LoadTexture(*shuffleIcon, tab->ShuffleResource->MiniIconFileName());
    shufflePriceText->SetText(std::to_string(tab->ShuffleResource->Num) + "で更新");
  }
  remainLimitText->Host().SetActive(canClose && shop->Appearance);
  if (canClose && shop->Appearance) {
    // The text takes the used count and then the limit: a limit of 3 with 1 remaining gives 2 and
    // 3.
    auto [most, remaining] = *shop->Appearance;
    remainLimitText->SetText(GetMessage(MessageID::TodaysAppearCount, most - remaining, most));
  }
}

// What is seen first in the other tabs is there when they are opened.
Task<> ShopScene::PreparePicturesAsync() {
  // Counted per tab: of 40 products the first 12 are loaded, of 5 all of them.
  constexpr size_t atOnce = 12;
  std::vector<std::string> names;
  for (auto& shop : top->Shops) {
    names.push_back(shop.BackgroundImageName);
    for (auto& tab : shop.Tabs)
      for (size_t i = 0; i < std::min(atOnce, tab.Products.size()); ++i) {
        auto& product = *tab.Products[i];
        if (product.IsPack()) names.push_back(product.Info.packInfo->background);
        else if (!product.Items.empty()) names.push_back(product.Items[0].IconFileName());
      }
  }
  // This is no coroutine: the names are collected before it returns, so replacing top later
  // doesn't disturb the loading.
  return ResourceManager::Instance().CacheTexturesAsync(std::move(names));
}

// ---- what the player does

Task<> ShopScene::BuyAsync(ShopProductModelRef product, int listIndex) {
  auto amount = co_await BuyShopItemUseCase::SelectAmountAsync(product, own);
  // Coins are checked before the request is sent. After a shortage the purchase ends here even if
  // coins were bought, and the player has to start it again.
  if (!amount || co_await OfferCoinsAsync(product->Price, *amount)) co_return;
  if (auto answer = co_await BuyShopItemUseCase::CheckAndBuyAsync(product, *amount))
    co_await ApplyAsync(*answer, nullptr, top->GetTabId(product->Info.id), listIndex);
}

// True when there are too few: then nothing is bought but coins.
Task<bool> ShopScene::OfferCoinsAsync(RewardData price, int64_t amount) {
  if (!RewardTypeExtension::IsZenithCoin(price.Type)) co_return false;
  // The whole amount is checked: 2 at 300 each need 600. For a price in paid coins only those
  // count.
  auto [isShort, store] = co_await CheckEnoughZenithCoinUseCase::ShowCoinPurchasePopupIfShortageAsync(
    price.Num * amount, {.isPaidOnly = price.Type == RewardType::PaidCoin, .showConfirmPopup = false});
  // Updating own also redraws the resource display through the subscription made in ApplyAsync.
  if (store) store->OnUpdateCoinNum().Subscribe(*store, [own = own](auto& coin) { own->UpdateCoinResource(coin); });
  co_return isShort;
}

Task<> ShopScene::ShuffleAsync() {
  // Copied before the wait, to reopen the same tab from the new answer. ShuffleResource must be
  // set, which holds while the shuffle button is shown.
  auto id = top->CurrentTab()->TabId;
  if (auto answer = co_await ShuffleShopLineupUseCase::ConfirmAndShuffleAsync(id, *top->CurrentTab()->ShuffleResource, own))
    co_await ApplyAsync(*answer, nullptr, id);
}

Task<> ShopScene::CloseAsync() {
  auto shop = top->CurrentShop();
  // The closed shop can't be returned to by its tab, so none is passed and the first shop opens.
  if (auto answer = co_await CloseShopUseCase::ConfirmAndCloseAsync(shop->ShopId, shop->EndTime)) co_await ApplyAsync(*answer, nullptr, {});
}

// A shop has closed while the player was here. What she is just paying for is finished first.
Task<> ShopScene::ReloadAsync() {
  co_await WaitUntil([] { return !InputBlocker::Instance().IsBlocking(); });
  co_await DevuPopupCreator::OkPopupAsync(MessageID::ShopExpire);
  // This scene is already open, so the load has to be forced to ask for the shops again.
  SceneManager::Instance().LoadScene(Scene::Shop, {}, {.forceReload = true});
}

DEFINE_COMPONENT(ShopTabNode)
DEFINE_COMPONENT(ShopNormalProductNode)
DEFINE_COMPONENT(ShopPackProductNode)
DEFINE_COMPONENT(ShopScene)

}
