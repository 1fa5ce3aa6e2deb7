/*
 * Takes a purchase from the store's payment through the server's check to the confirmation at the
 * store. StoreListener turns the store's callbacks into awaitable results: initialized for the
 * start, paid for the running purchase. What is delivered outside a purchase is kept for a
 * restore. ReceiptVerifier asks the server, and only a settled verdict leads to Confirm, since a
 * confirmed purchase is not delivered again. The creator and PurchaseProcessor wrap these steps,
 * block input meanwhile and turn failures into messages.
 */
#include "PurchaseProcessor.h"
#include "device/analytics/Analytics.h"
#include "engine/core/OrderedMap.h"
#include "engine/crypt/Encoding.h"
#include "foundation/ConnectingManager.h"
#include "foundation/InputBlocker.h"
#include "foundation/Utility.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"

namespace OvoSystem::IAP {

PurchaseFailureException::PurchaseFailureException(const OvoSystem::IAP::Product& product, PurchaseFailureReason reason)
  : std::runtime_error("ProductId: " + product.Id + " Reason: " + std::string(NameOf(reason))), Product(product), Reason(reason) {}

// The messages stand in the order of the reasons.
static MessageID MessageOf(MessageID first, int reason, int known, MessageID otherwise) {
  // Counts on from the first message: reason 2 gives first + 2. A reason outside 0 to known - 1
  // gets the general message, so new reasons need their text in the same place of the order and a
  // higher known.
  return reason >= 0 && reason < known ? static_cast<MessageID>(static_cast<int>(first) + reason) : otherwise;
}
MessageID PurchaseFailureReasonExtension::ToMessageID(PurchaseFailureReason reason) {
  return MessageOf(
    MessageID::IapPurchaseFailedForPurchasingUnavailable, static_cast<int>(reason), 6, MessageID::IapPurchaseFailedForUnknown);
}
MessageID InitializationFailureReasonExtension::ToMessageID(InitializationFailureReason reason) {
  return MessageOf(MessageID::IapInitializeFailedForPurchasingUnavailable, static_cast<int>(reason), 3, MessageID::IapIniaializeFailed);
}

bool SubscriptionUseCase::IsSubscribe(std::optional<int64_t> expireTime) {
  // No time means not subscribed; the second of expiry itself still counts as held.
  return expireTime && *expireTime >= Orrery::Common::Utility::GetUnixTime({.useRealTime = true});
}

// ---- the server looks at the receipt

struct Receipt {
  RECORD(Receipt, NoBase)
  FIELD(Store, std::string);
  FIELD(TransactionID, std::string);
  // JSON inside a string, which is why VerifyAsync parses twice.
  FIELD(Payload, std::string);
  RECORD_END
};
// The signature covers the exact characters of json, so that text has to be sent on as it came,
// not parsed and written anew.
struct GooglePayload {
  RECORD(GooglePayload, NoBase)
  FIELD(json, std::string);
  FIELD(signature, std::string);
  RECORD_END
};

// A signature is Base64: these are all that a form would escape in it, and the request escapes them once more.
static std::string EscapeSignature(std::string_view signature) {
  // "a+b/c=" becomes "a%2bb%2fc%3d".
  std::string escaped;
  for (char letter : signature)
    if (letter == '+') escaped += "%2b";
    else if (letter == '/') escaped += "%2f";
    else if (letter == '=') escaped += "%3d";
    else escaped += letter;
  return escaped;
}

Task<Verdict> ReceiptVerifier::VerifyAsync(Product product) {
  auto receipt = Json::ParseIfFits<Receipt>(product.Receipt);
  auto payload = receipt ? Json::ParseIfFits<GooglePayload>(receipt->Payload) : std::nullopt;
  // Thrown before anything is sent, when either of the two layers does not parse.
  if (!payload) throw UnreadableReceiptException("the receipt of " + product.TransactionId + " cannot be read");
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResVerifyReceiptResult>(
    {.receipt = ToBase64(AsBytes(payload->json)), .receiptSignature = EscapeSignature(payload->signature)});
  // Shared with the refusal handler, so that its write has a valid target however long the request
  // keeps the handler. Still empty after the answer, it means that no refusal was reported.
  auto error = std::make_shared<std::optional<Orrery::Network::Error>>();
  request->OnRefusal([error](const Orrery::Network::Error& told) { *error = told; });
  auto answer = co_await request->ConnectAsync();
  if (!answer.isError && answer.model) {
    // The new status is taken over before the verdict returns, so callers already see the coins
    // just bought.
    if (answer.model->userStatus) Player::Instance().CopyUserStatus(*answer.model->userStatus);
    co_return Verdict::Credited;
  }
  if (!*error) co_return Verdict::Refused;      // the player has been told already
  // Settled as well: the server gave the goods earlier, perhaps without the store being told.
  // Treated as a refusal, the purchase would stay open for good.
  if ((*error)->errorCode == NetworkModel::AlreadyPurchasedErrorCode) co_return Verdict::AlreadyCredited;
  if ((*error)->errorCode == NetworkModel::CanceledPurchaseErrorCode) co_return Verdict::Cancelled;
  LogWarning("{} was refused by the server: {}", product.TransactionId, (*error)->errorCode);
  request->ShowError(**error);
  co_return Verdict::Refused;
}

// ---- one start of the store

Task<> StoreListener::ReadyAsync(TaskSource<> initialized) {
  co_await DelayFrames(WaitFrameForInitialization);              // what is open is delivered meanwhile
  initialized.Set();
}
// Runs on unawaited. ReadyAsync is static and has its own copy of the source, so it does not need
// the listener to live on.
void StoreListener::OnInitialized() { Forget(ReadyAsync(initialized)); }
void StoreListener::OnInitializeFailed(InitializationFailureReason reason) {
  initialized.Fail(std::make_exception_ptr(InitializationFailureException(reason)));
}

Task<> StoreListener::InitializeAsync(std::vector<std::string> excludeRestoreProductIds) {
  excluded = std::move(excludeRestoreProductIds);
  // The source is a parameter, not a capture: it is copied into the coroutine's frame, while the
  // lambda object is gone after this statement.
  auto limit = [](TaskSource<> late) -> Task<> {
    co_await DelayUnscaled(LimitForInitialization);
    late.Fail(std::make_exception_ptr(std::runtime_error("the store does not answer")));
  }(initialized);
  // Ends with whichever comes first: ReadyAsync, OnInitializeFailed or the time limit. The latter
  // two throw here.
  co_await initialized;
}

// Gives copies, so RestoreAsync can walk through them while Confirm erases from the map. Entries
// without a receipt or transaction id are left out, as there is nothing to verify.
std::vector<Product> StoreListener::RestorableProducts() const {
  std::vector<Product> products;
  for (auto& [id, product] : requireRestoreProducts)
    if (!std::ranges::count(excluded, id) && !product.Receipt.empty() && !product.TransactionId.empty()) products.push_back(product);
  return products;
}

// What it throws ends in PurchaseProcessor as a general failure message; the texts here go to the
// log.
Product StoreListener::GetValidProduct(const std::string& productId) const {
  auto product = DeviceStore::instance->FindProduct(productId);
  if (!product) throw std::runtime_error(productId + "の商品情報をstoreControllerから取得することに失敗しました。");
  if (!product->AvailableToPurchase) throw std::runtime_error(productId + "は現在購入できない商品です。");
  if (product->Type == ProductType::Subscription && !product->Receipt.empty() && !DeviceStore::instance->IsExpired(*product))
    throw std::runtime_error(product->LocalizedTitle + "は、有効期限内のサブスクです。");
  return *product;
}

Task<Verdict> StoreListener::PurchaseAsync(std::string productId) {
  // One purchase waits at a time: the former wait is cancelled, and the local copy keeps this call
  // on its own source even when a later call replaces paid.
  paid.Cancel();
  auto purchase = paid = {};
  co_await initialized;
  // Must be set before the store is asked, because ProcessPurchase knows the running purchase by
  // this id. GetValidProduct comes first, so a product that cannot be bought leaves the id
  // untouched.
  purchasingProduct = GetValidProduct(productId).Id;
  DeviceStore::instance->InitiatePurchase(productId);
  auto product = co_await purchase;
  auto verdict = co_await ReceiptVerifier::VerifyAsync(product);
  if (IsSettled(verdict)) Confirm(product, verdict != Verdict::Cancelled);
  co_return verdict;
}

// To be called only after a settled verdict, since the store then regards the purchase as done.
// isSale keeps cancelled purchases out of the sales count.
void StoreListener::Confirm(const Product& product, bool isSale) {
  DeviceStore::instance->ConfirmPendingPurchase(product);
  if (purchasingProduct == product.Id) purchasingProduct.clear();
  requireRestoreProducts.erase(product.Id);
  if (isSale) EventTracker::Purchase({product.StoreSpecificId, product.IsoCurrencyCode, product.LocalizedPrice});
}

void StoreListener::ProcessPurchase(const Product& product) {
  // Only the product being bought goes to the waiting PurchaseAsync. Open purchases delivered at
  // the start find no such id and are kept for a restore, one for each product id.
  if (product.Id == purchasingProduct) {
    paid.Set(product);
    return;
  }
  requireRestoreProducts[product.Id] = product;
  OnRestorable.Publish();
}

void StoreListener::OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) {
  if (product.Id != purchasingProduct) return;
  // Cleared before the wait fails, so that a later delivery of this product is kept for a restore
  // and not handed to a wait that has ended.
  purchasingProduct.clear();
  paid.Fail(std::make_exception_ptr(PurchaseFailureException(product, reason)));
}

void StoreListener::OnDeferredPurchase(const Product& product) {
  // When the payment arrives after all, ProcessPurchase no longer finds the id and keeps the
  // product for a restore.
  purchasingProduct.clear();
  paid.Fail(std::make_exception_ptr(DeferredPurchaseSelectedException(product)));
}

Task<StoreListenerRef> StoreListenerCreator::CreateInstanceAsync(NetworkModel::ResZenithCoinMain res) {
  std::vector<ProductDefinition> products;
  std::vector<std::string> held;
  for (auto& coin : res.saleCoinList) products.push_back({coin.productId});
  for (auto& box : res.saleBoxList) products.push_back({box.productId});
  for (auto& pass : res.salePassList) {
    products.push_back({pass.productId, ProductType::Subscription});
    // Passes held now are bought already; InitializeAsync keeps them from being offered for a
    // restore.
    if (SubscriptionUseCase::IsSubscribe(pass.expireTime)) held.push_back(pass.productId);
  }
  // Stays for failures that bring no reason of their own, such as the time limit.
  auto problem = MessageID::IapIniaializeFailed;
  {
    // These live only in this block, so waiting sign and input block are gone before the popup
    // needs a tap. The popup also cannot be awaited inside a catch, where C++ forbids co_await.
    Connecting connecting;
    InputBlock block;
    auto listener = std::make_shared<StoreListener>();
    try {
      if (!DeviceStore::instance) throw InitializationFailureException(InitializationFailureReason::PurchasingUnavailable);
      DeviceStore::instance->Initialize(std::move(products), listener);
      co_await listener->InitializeAsync(std::move(held));
      co_return listener;
    } catch (const InitializationFailureException& failure) {
      problem = InitializationFailureReasonExtension::ToMessageID(failure.Reason);
    } catch (const std::exception& error) { LogWarning("the store cannot be opened: {}", error.what()); }
  }
  co_await DevuPopupCreator::OkPopupAsync(problem);
  co_return nullptr;
}

// ---- the whole way

Task<bool> PurchaseProcessor::PurchaseAsync(StoreListenerRef store, std::string productId) {
  std::optional<MessageID> problem;
  {
    InputBlock block;
    Connecting connecting;
    try {
      auto verdict = co_await store->PurchaseAsync(productId);
      // Refused returns false without a popup, because VerifyAsync leaves nothing more to tell.
      // Credited and AlreadyCredited both count as bought.
      if (verdict != Verdict::Cancelled) co_return IsSettled(verdict);
      problem = MessageID::IapPurchaseFailedForUserCancelled;
    } catch (const PurchaseFailureException& failure) {
      problem = PurchaseFailureReasonExtension::ToMessageID(failure.Reason);
    } catch (const DeferredPurchaseSelectedException&) {
      problem = MessageID::DeferredPurchaseMessage;
    } catch (const std::exception& error) {
      LogWarning("{} could not be bought: {}", productId, error.what());
      problem = MessageID::PurchaseFailed;
    }
  }
  // Every way to this line has set problem; the others have returned from inside the block.
  co_await DevuPopupCreator::OkPopupAsync(*problem);
  co_return false;
}

// One after the other: each answer brings the coins held then, and the last one counts.
Task<PurchaseProcessor::RestoreResult> PurchaseProcessor::RestoreAsync(StoreListenerRef store) {
  auto products = store->RestorableProducts();
  if (products.empty()) {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::NoResumePurchaseMessage);
    co_return RestoreResult{};
  }
  int credited = 0, cancelled = 0;
  bool isUnreadable = false;
  for (auto& product : products) {
    // The try stands inside the loop, so one unreadable receipt does not keep the others from
    // being restored.
    try {
      auto verdict = co_await ReceiptVerifier::VerifyAsync(product);
      // A refused purchase stays open and is counted nowhere, which later keeps IsComplete false.
      if (!IsSettled(verdict)) continue;
      store->Confirm(product, verdict != Verdict::Cancelled);
      ++(verdict == Verdict::Cancelled ? cancelled : credited);
    } catch (const UnreadableReceiptException& error) {
      LogError("{}", error.what());
      isUnreadable = true;
    }
  }
  auto count = std::ssize(products);
  if (isUnreadable) co_await DevuPopupCreator::OkPopupAsync("PurchaseNotResumed"_text);
  else if (cancelled == count) co_await DevuPopupCreator::OkPopupAsync(MessageID::NoResumePurchaseMessage);
  // Of 3 open purchases, 2 credited and 1 cancelled are complete; 2 credited and 1 refused have
  // changed something but are not complete. With all 3 cancelled, HasChanged is true and
  // IsComplete false, as nothing was credited.
  co_return RestoreResult{.IsComplete = credited > 0 && credited + cancelled == count, .HasChanged = credited + cancelled > 0};
}

}
