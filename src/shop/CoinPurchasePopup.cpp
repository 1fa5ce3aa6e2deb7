/*
 * Runs the coin store: loads what is sold, fills three tabs and carries purchases and restores
 * through. OpenAsync creates the popup, and InitializeAsync makes a new store listener, takes over
 * the balance from the server and rebuilds the lists. BuyAsync and RestoreAsync leave the payment
 * to PurchaseProcessor and come back to InitializeAsync when things have to be fresh. A loaded
 * balance goes out through onUpdateCoinNum, from which the other popups, the hook and the page
 * command learn of a change. The product nodes draw one sale each and report taps through their
 * list.
 */
#include "CoinPurchasePopup.h"
#include "device/pages/WebView.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/NumberExtension.h"
#include "home/Hooks.h"
#include "net/ApiClient.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace Popup {

using namespace OvoSystem::IAP;
using NetworkModel::SaleBoxNetworkModel, NetworkModel::SaleCoinNetworkModel, NetworkModel::SalePassNetworkModel;

void CoinView::Render(const CoinResourceModel& coin) {
  sumText->SetText(NumberExtension::ToCommaString(coin.Merged()));
  paidText->SetText(NumberExtension::ToCommaString(coin.Paid));
  freeText->SetText(NumberExtension::ToCommaString(coin.Free));
}

// ---- the popup

Task<Ref<CoinPurchasePopup>> CoinPurchasePopup::OpenAsync(Listener onUpdate) {
  auto popup = co_await PopupCreator::CreatePopupAsync<CoinPurchasePopup>();
  if (!co_await popup->InitializeAsync()) {
    co_await popup->HideAsync();
    co_return nullptr;
  }
  // Subscribed after loading, so the listener doesn't get the balance from the opening, only later
  // ones. Callers that need the first one read it from Player.
  if (onUpdate) popup->OnUpdateCoinNum().Subscribe(*popup, std::move(onUpdate));
  co_await popup->ShowAsync();
  co_return popup;
}

void CoinPurchasePopup::OnStart() {
  for (size_t i = 0; i < tabs.size(); ++i)
    tabs[i]->onValueChanged.Add([this, i](bool isOn) {
      // Choosing another tab also turns the old one off, and that event is ignored.
      if (isOn) Choose(i);
    });
  // Lists count from 0 and categories from 1, hence i + 1. BuyAsync takes the product id by value,
  // as the lists are rebuilt before it ends.
  for (size_t i = 0; i < productLists.size(); ++i)
    productLists[i]->AddNodeTapEvent([this, i](int index) {
      auto& product = static_cast<IBillingProductListData&>(productLists[i]->ListData()[index]);
      Forget(BuyAsync(this, static_cast<CoinProductCategory>(i + 1), product.IAPProductId));
    });
  restoreButton->Clicked().Subscribe(*this, [this] { Forget(RestoreAsync(this)); });
  tokushoButton->Clicked().Subscribe(*this, [this] { Hooks::openBrowser(policiesUrl); });
}

// Runs at opening and again after purchases. False means that the reply or the store is missing,
// and then the balance and the lists are left as they were.
Task<bool> CoinPurchasePopup::InitializeAsync() {
  store.reset();                                // it does not know what was paid and refused: only a new start brings that again
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResZenithCoinMain>();
  request->DoRetry = true;
  auto [isError, reply] = co_await request->ConnectAsync();
  if (isError || !reply) co_return false;
  store = co_await StoreListenerCreator::CreateInstanceAsync(*reply);
  if (!store) co_return false;
  InputBlock block;                             // not before the store has said why it does not open
  restorable = store->OnRestorable.Subscribe([this] { ShowRestoreMark(); });
  // Products may have been waiting before the subscription was made, so the mark is also set once
  // directly.
  ShowRestoreMark();

  CoinResourceModel coin;
  if (reply->ownCoin) coin = {reply->ownCoin->paid, reply->ownCoin->free};
  auto& player = Player::Instance();            // bought on another device, or credited before the answer was lost
  // `coin` is paid and free together. Player is written before publishing, because some listeners
  // get no value and have to look there.
  player.UserStatus.coin = coin.Merged();
  player.UserStatus.freeCoin = coin.Free;
  ownCoin->Render(coin);
  onUpdateCoinNum.Publish(coin);

  policiesUrl = reply->policiesUrl;
  Fill(CoinProductCategory::Coin, reply->saleCoinList);
  Fill(CoinProductCategory::Box, reply->saleBoxList);
  Fill(CoinProductCategory::Pass, reply->salePassList);
  for (size_t i = 0; i < tabs.size(); ++i) {
    auto category = static_cast<CoinProductCategory>(i + 1);
    tabs[i]->SetSilently(category == CoinProductCategory::Coin);
    co_await ShowTabAsync(category, reply->banners[static_cast<int32_t>(category)]);
  }
  // The toggles were set silently, so the first list is brought up here and not by their handler.
  Choose(0);
  co_return true;
}

// Box, with the value 2, goes to index 1. A category without sales loses its tab, and the products
// keep their own copies of the sales, independent of the reply.
template<class Sale> void CoinPurchasePopup::Fill(CoinProductCategory category, const std::vector<Sale>& sales) {
  auto index = static_cast<size_t>(category) - 1;
  std::vector<std::shared_ptr<BillingProduct<Sale>>> products;
  for (auto& sale : sales) products.push_back(std::make_shared<BillingProduct<Sale>>(sale));
  tabs[index]->Host().SetActive(!products.empty());
  productLists[index]->MakeList(std::move(products));
}

// A tab is its two pictures: that of the chosen one lies in its mark.
Task<> CoinPurchasePopup::ShowTabAsync(CoinProductCategory category, NetworkModel::CoinBannersNetworkModel banners) {
  auto& tab = *tabs[static_cast<size_t>(category) - 1];
  // Without a picture for the chosen state, both pictures stay as they are.
  if (banners.activeBanner.empty()) co_return;
  auto& resources = ResourceManager::Instance();
  // The mark of a tab that isn't chosen may be inactive, so the search has to include inactive
  // objects.
  tab.mark->GetBelow<RawImage>(InactiveToo)->SetTexture(co_await resources.LoadTextureAsync(banners.activeBanner));
  tab.Get<RawImage>()->SetTexture(co_await resources.LoadTextureAsync(banners.deactiveBanner));
}

void CoinPurchasePopup::Choose(size_t index) {
  // The hidden lists stay filled; switching just changes which one is visible.
  for (size_t i = 0; i < productLists.size(); ++i) productLists[i]->ScrollRect().Host().SetActive(i == index);
}

// Off while there is no store, as after a failed start.
void CoinPurchasePopup::ShowRestoreMark() { restoreMark->SetActive(store && !store->RestorableProducts().empty()); }

static Task<> CloseAndReloadAsync(Ref<CoinPurchasePopup> store) {
  // The popup is gone before the scene is made anew.
  co_await store->HideAsync();
  SceneManager::Instance().Reload();
}

Task<> CoinPurchasePopup::BuyAsync(Ref<CoinPurchasePopup> popup, CoinProductCategory category, std::string productId) {
  if (popup->store && co_await PurchaseProcessor::PurchaseAsync(popup->store, std::move(productId))) {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::PurchaseComplete);
    // Boxes and passes bring presents: home, made anew, shows where they are.
    if (category != CoinProductCategory::Coin && SceneManager::Instance().IsCurrentScene(Scene::Home))
      co_return co_await CloseAndReloadAsync(popup);
  }
  // Reached after coins, after a box or pass bought outside home, and also when the purchase
  // failed, because the store must start again before it offers what was paid but not finished.
  co_await popup->InitializeAsync();
}

Task<> CoinPurchasePopup::RestoreAsync(Ref<CoinPurchasePopup> popup) {
  // A store that did not start gets another try first; if that fails too, there is nothing to
  // restore with.
  if (!popup->store && !co_await popup->InitializeAsync()) co_return;
  co_await DevuPopupCreator::OkPopupAsync(MessageID::ResumePurchaseConfirm);
  auto result = co_await PurchaseProcessor::RestoreAsync(popup->store);
  if (result.IsComplete) co_await DevuPopupCreator::OkPopupAsync(MessageID::ResumePurchaseComplete);
  // Asked apart from completion: something may have been restored even if the whole was not, and
  // then balance and lists are out of date.
  if (result.HasChanged) co_await popup->InitializeAsync();
}

// ---- what is sold

void BillingProductNode::onCreate() {
  // DataId is read at the tap, so a node that has since been given another product reports the
  // right one.
  purchaseButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
  if (infoButton) infoButton->Clicked().Subscribe(*this, [this] { WebViewOpener::Open(Url(), {}); });
}
void BillingProductNode::ShowPrice(int64_t price) { priceText->SetText("￥" + NumberExtension::ToCommaString(price)); }

static void ShowIf(Object& parent, Text& text, bool isShown, const std::string& words) {
  parent.SetActive(isShown);
  text.SetText(words);
}
static void ShowEnd(Object& parent, Text& text, std::optional<int64_t> time, bool isShown) {
  // Without a time nothing is shown, and the time below is not touched.
  isShown &= time.has_value();
  ShowIf(parent, text, isShown,
    isShown ? TimeUtility::UnixTimeToDateString(*time, DateFormatType::WithoutYearAndSeconds, {.isLimit = true}) : "");
}
// A missing count reads as 0, but both callers hide the text in that case.
static std::string Times(std::optional<int64_t> count) { return std::to_string(count.value_or(0)) + "回"; }

void BillingProductListCoinNode::UpdateData() {
  auto product = Data<BillingProduct<SaleCoinNetworkModel>>();
  if (!product) return;
  auto& sale = product->sale;
  int64_t borders[]{0, 100, 400, 1000, 3000};
  // Counts the borders reached, less one, as the index of the heap: 450 coins reach 0, 100 and
  // 400, so heap 2 is seen. From 3000 on it is heap 4.
  auto heap = std::ranges::count_if(borders, [&](auto border) { return sale.saleCoinNum >= border; }) - 1;
  for (size_t i = 0; i < heaps.size(); ++i) heaps[i]->SetActive(static_cast<int64_t>(i) == heap);
  productNameText->SetText(sale.saleCoinName);
  productDescriptionText->SetText(sale.description);
  productDescriptionText->SetTextColor(sale.isSale ? descriptionSaleColor : descriptionNormalColor);
  ShowEnd(*endTimeParentObj, *endTimeText, sale.limitTime, sale.isSale);
  // A remainder of 0 is still shown here; the box node hides it.
  ShowIf(*remainStockParentObj, *remainStockText, sale.remainNum.has_value(), Times(sale.remainNum));
  saleObj->SetActive(sale.isSale);
  ShowPrice(sale.price);
}

void BillingProductListBoxNode::UpdateData() {
  auto product = Data<BillingProduct<SaleBoxNetworkModel>>();
  if (!product) return;
  auto& sale = product->sale;
  productNameText->SetText(sale.saleBoxName);
  ResourceManager::Instance().LoadTexture(*productImage, sale.bannerPath);
  purchaseButton->SetInteractable(sale.canBuy);
  // A box that can't be bought says so in place of its price, and its received view takes over
  // from the end time.
  if (sale.canBuy) ShowPrice(sale.price);
  else priceText->SetText(MessageManager::GetMessage(MessageID::Purchased));
  ShowIf(*remainStockParentObj, *remainStockText, sale.remainNum.value_or(0) > 0, Times(sale.remainNum));
  ShowEnd(*endTimeParentObj, *endTimeText, sale.endTime, sale.canBuy);
  boxReceivedViewParentObj->SetActive(!sale.canBuy);
  receivedDaysDescriptionText->SetText(sale.receivedDaysDescription);
  remainingDaysDescriptionText->SetText(sale.remainingDaysDescription);
}
// Needs the data to be set, unlike UpdateData, which returns without it.
std::string BillingProductListBoxNode::Url() const { return Data<BillingProduct<SaleBoxNetworkModel>>()->sale.url; }

void BillingProductListPassNode::UpdateData() {
  auto product = Data<BillingProduct<SalePassNetworkModel>>();
  if (!product) return;
  auto& sale = product->sale;
  // Whoever holds the pass can't buy it again. A held pass must have an expireTime, since the line
  // for the footer reads it unchecked.
  bool isHeld = SubscriptionUseCase::IsSubscribe(sale.expireTime);
  productNameText->SetText(sale.name);
  ResourceManager::Instance().LoadTexture(*productImage, sale.bannerPath);
  purchaseButton->SetInteractable(!isHeld);
  if (isHeld) priceText->SetText("購読中");
  else ShowPrice(sale.price);
  auto attention = isHeld ? TimeUtility::UnixTimeToDateString(*sale.expireTime) + "まで有効" : "";
  // A message from the server takes the place of the validity date; one made of blanks alone
  // counts as none.
  if (sale.error.find_first_not_of(" \t\r\n") != sale.error.npos) attention = sale.error;
  ShowIf(*footerRoot, *attentionText, !attention.empty(), attention);
}
std::string BillingProductListPassNode::Url() const { return Data<BillingProduct<SalePassNetworkModel>>()->sale.url; }

// ---- the ways in

static Task<> ShowStoreAsync(std::function<void()> onChange) {
  // The listener is not called for the balance from the opening itself.
  auto store = co_await CoinPurchasePopup::OpenAsync([onChange](auto&) { onChange(); });
  onChange();                                   // what it has learned of the coins held
  if (store) co_await store->WaitHidePopupAsync();
}

// A page knows nothing of the scene behind it: with other coins, that is made anew.
static Task<> OpenFromPageAsync() {
  auto store = co_await CoinPurchasePopup::OpenAsync();
  if (!store) co_return;
  // `held` is the balance right after opening. From 500, a purchase that brings 600 closes the
  // store and reloads the scene; a failed one publishes 500 again and changes nothing.
  store->OnUpdateCoinNum().Subscribe(*store, [store, held = Player::Instance().UserStatus.coin](const CoinResourceModel& coin) {
    if (coin.Merged() != held) Forget(CloseAndReloadAsync(store));
  });
}

AT_START {
  Hooks::showCoinStore = ShowStoreAsync;
  ServerCallbackAnalyzer::RegisterCommand("coin", [](auto&) {
    // A second command while a store is already up opens no other.
    if (!ObjectWorld::Find<CoinPurchasePopup>()) Forget(OpenFromPageAsync());
  });
}

DEFINE_COMPONENT(CoinView)
DEFINE_COMPONENT(CoinPurchasePopup)
DEFINE_COMPONENT(BillingProductListCoinNode)
DEFINE_COMPONENT(BillingProductListBoxNode)
DEFINE_COMPONENT(BillingProductListPassNode)

}
