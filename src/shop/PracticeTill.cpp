/*
 * Sells articles through a sheet, signs receipts for them and keeps the unconfirmed orders in a
 * ledger on disk. A sale runs from InitiatePurchase through SellAsync, which asks the player, has
 * Write store the order and tells the listener through Deliver. The order stays open until
 * ConfirmPendingPurchase takes it out, and a subscription then moves to the passes. Initialize has
 * to come first, since without a listener nothing is told. Once Open has read the ledger, the one
 * in memory changes only after the file was saved.
 */
#include "PracticeTill.h"
#include "engine/anim/Tween.h"
#include "engine/crypt/Cipher.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"
#include "engine/scene/Layout.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/NumberExtension.h"

namespace PracticeStore {

using namespace OvoSystem::IAP;

// What the game gets to read: as the stores of phones write it.
struct SignedReceipt {
  RECORD(SignedReceipt, NoBase)
  FIELD(json, std::string);
  // Made over the exact text of json, which must therefore arrive character for character.
  FIELD(signature, std::string);
  RECORD_END
};
struct StoreReceipt {
  RECORD(StoreReceipt, NoBase)
  FIELD(Store, std::string);
  FIELD(TransactionID, std::string);
  // A SignedReceipt as text, whose json is again the text of a PracticeStore::Receipt: three
  // levels, each parsed on its own.
  FIELD(Payload, std::string);
  RECORD_END
};

static int64_t Now() { return Time::UtcMilliseconds() / 1000; }

constexpr std::string_view ledgerKey = "ledger";

void Till::Open(std::string file) {
  auto till = std::make_shared<Till>(std::move(file));
  till->ask = [](const Article& article) { return Sheet::AskAsync(article); };
  till->books.StartAnew();                      // what cannot be read is kept aside
  if (auto known = Json::ParseIfFits<Ledger>(till->books.Get(ledgerKey))) till->ledger = std::move(*known);
  // Set last, so that nobody meets a till without its ledger or its ask.
  instance = till;
}

// Writes first and takes over afterwards. When the file fails, books gets the old ledger back and
// the error goes on to the caller, so memory and books agree that nothing has happened.
void Till::Save(Ledger next) {
  books.Set(ledgerKey, Json::Stringify(next));
  try {
    books.Save();
  } catch (const FileError&) {
    books.Set(ledgerKey, Json::Stringify(ledger));
    throw;
  }
  ledger = std::move(next);
}

const Order* Till::OpenOrder(std::string_view productId) const {
  auto found = std::ranges::find(ledger.open, productId, &Order::productId);
  // Points into ledger.open, so it holds only until the next Save.
  return found == ledger.open.end() ? nullptr : &*found;
}

// ---- opening

void Till::Initialize(std::vector<ProductDefinition> wanted, std::weak_ptr<IStoreListener> newListener) {
  products = std::move(wanted);
  listener = std::move(newListener);
  // The number marks this call: after a second Initialize within the delay, the first wakes with 1
  // against 2 and ends without a word. shared_from_this needs a till that a shared_ptr owns, as in
  // Open.
  Forget(StartAsync(shared_from_this(), ++starts));
}

Task<> Till::StartAsync(std::shared_ptr<Till> till, int start) {
  co_await DelayUnscaled(0.1);
  auto told = till->listener.lock();
  if (!told || start != till->starts || till->isSilent) co_return;
  if (till->products.empty()) co_return told->OnInitializeFailed(InitializationFailureReason::NoProductsAvailable);
  if (till->isClosed) co_return told->OnInitializeFailed(*till->isClosed);
  told->OnInitialized();
  // A copy, because a listener that confirms while it is told replaces the ledger under the loop.
  auto open = till->ledger.open;
  // What is underway comes through DeliverLaterAsync. After a restart that set is empty, and the
  // order is told here.
  for (auto& order : open)
    if (!till->underway.contains(order.transactionId)) till->Deliver(order);
}

// What is not sold any more may still be open.
std::optional<Product> Till::FindProduct(std::string_view id) const {
  auto article = Find(id);
  if (!article) return std::nullopt;
  Product product{{std::string(id), article->isPass ? ProductType::Subscription : ProductType::Consumable}};
  product.StoreSpecificId = id;
  product.LocalizedTitle = article->name;
  product.IsoCurrencyCode = "JPY";
  product.LocalizedPrice = article->price;
  product.AvailableToPurchase = std::ranges::count(products, id, &ProductDefinition::Id) > 0;
  auto order = OpenOrder(id);
  auto pass = ledger.passes.find(product.Id);
  // The open order goes before the kept pass, since it is the one still to be confirmed.
  if (!order && pass != ledger.passes.end()) order = &pass->second;
  if (order) {
    product.Receipt = order->receipt;
    product.TransactionId = order->transactionId;
  }
  return product;
}

// ---- selling

void Till::InitiatePurchase(const std::string& productId) { Forget(SellAsync(shared_from_this(), productId)); }

// Both are taken by value, for the coroutine outlives the call that began it.
Task<> Till::SellAsync(std::shared_ptr<Till> till, std::string productId) {
  auto tell = [&](auto say) {
    // An id that no article has is answered too, with a product that holds nothing but the Id.
    if (auto told = till->listener.lock()) say(*told, till->FindProduct(productId).value_or(Product{{.Id = productId}}));
  };
  auto fail = [&](PurchaseFailureReason reason) { tell([&](auto& told, auto product) { told.OnPurchaseFailed(product, reason); }); };
  co_await NextFrame();
  auto article = Find(productId);
  if (!article) co_return fail(PurchaseFailureReason::ProductUnavailable);
  if (till->OpenOrder(productId)) co_return fail(PurchaseFailureReason::ExistingPurchasePending);
  auto deed = co_await till->ask(*article);
  if (deed == Deed::Cancel) co_return fail(PurchaseFailureReason::UserCancelled);
  if (deed == Deed::Decline) co_return fail(PurchaseFailureReason::PaymentDeclined);

  Order order;
  try {
    // Stored before anything is told. From here on the order outlasts a restart, also for PayLater
    // and BreakOff, until it is confirmed.
    order = till->Write(*article);
  } catch (const FileError& error) {
    LogError("{}", error.what());               // nothing is kept, so nothing is taken
    co_return fail(PurchaseFailureReason::Unknown);
  }
  switch (deed) {
    case Deed::PayLater:
      Forget(DeliverLaterAsync(till, order.transactionId));
      co_return tell([](auto& told, auto product) { told.OnDeferredPurchase(product); });
    case Deed::BreakOff: co_return fail(PurchaseFailureReason::Unknown);
    default: till->Deliver(order);
  }
  if (deed != Deed::PayTwice) co_return;
  co_await DelayUnscaled(1);
  // Comes even if the first telling was confirmed within the second, so a listener must bear the
  // same transaction twice.
  till->Deliver(order);
}

Task<> Till::DeliverLaterAsync(std::shared_ptr<Till> till, std::string transactionId) {
  till->underway.insert(transactionId);
  co_await DelayUnscaled(LaterSeconds);
  till->underway.erase(transactionId);
  // Searched anew after the wait, for the order may be confirmed and gone by then.
  auto order = std::ranges::find(till->ledger.open, transactionId, &Order::transactionId);
  if (order != till->ledger.open.end()) till->Deliver(*order);
}

Order Till::Write(const Article& article) {
  // One id serves the receipt, its wrapping and the order, so a confirmation finds its order by
  // it. 12 bytes make 24 hex digits.
  auto id = "POMORO-" + ToUpperHex(RandomBytes(12));
  auto text = Json::Stringify(PracticeStore::Receipt{.orderId = id, .productId = std::string(article.id), .purchaseTime = Now()});
  StoreReceipt receipt{"PracticeStore", id, Json::Stringify(SignedReceipt{text, Sign(text)})};
  Order order{std::string(article.id), id, Json::Stringify(receipt), Now()};
  auto next = ledger;
  next.open.push_back(order);
  Save(std::move(next));
  return order;
}

void Till::Deliver(const Order& order) {
  auto told = listener.lock();
  auto product = FindProduct(order.productId);
  if (!told || !product) return;
  // Replaces what FindProduct filled in: at the second telling of PayTwice the order may be
  // closed, and FindProduct would no longer know it.
  product->Receipt = order.receipt;
  product->TransactionId = order.transactionId;
  told->ProcessPurchase(*product);
}

void Till::ConfirmPendingPurchase(const Product& product) {
  auto next = ledger;
  auto order = std::ranges::find(next.open, product.TransactionId, &Order::transactionId);
  // A second confirmation of the same transaction ends here and changes nothing.
  if (order == next.open.end()) return;
  // Before the erase, which makes the iterator invalid. A renewed pass takes the place of the
  // older one.
  if (product.Type == ProductType::Subscription) next.passes[product.Id] = *order;
  next.open.erase(order);
  try {
    Save(std::move(next));
  } catch (const FileError& error) { LogError("a purchase comes again, since that it is done cannot be kept: {}", error.what()); }
}

bool Till::IsExpired(const Product& subscription) const {
  auto pass = ledger.passes.find(subscription.Id);
  // Without a pass it counts as expired. Paid at second 1000, a pass ends with second 2593000,
  // that is 1000 + 30 * 86400.
  return pass == ledger.passes.end() || pass->second.paidFrom + passSeconds <= Now();
}

// ---- the sheet

Task<Deed> Sheet::AskAsync(Article article) {
  Ref<Sheet> sheet = Layouts::Create<Sheet>("PracticeStore/Sheet");
  // A change of scene must not take the sheet away while the sale waits for its answer.
  sheet->Host().KeepAcrossScenes();
  // It belongs to the device: above everything of the game, also above what lets no touch through.
  sheet->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
  sheet->nameText->SetText(std::string(article.name));
  sheet->priceText->SetText("￥" + NumberExtension::ToCommaString(article.price));
  sheet->failures->SetActive(offersFailures);
  // Has to come before below is worked out, which uses the panel's height.
  if (!offersFailures) sheet->panel->SetHeight(sheet->panel->Size().y - sheet->failures->Size().y);
  auto answer = sheet->answer;
  // The index becomes the Deed: button 1 is Pay, button 4 Decline. A new Deed needs its button at
  // the same place.
  for (size_t i = 0; i < sheet->buttons.size(); ++i)
    sheet->buttons[i]->Clicked().Subscribe(*sheet, [answer, i]() mutable { answer.Set(static_cast<Deed>(i)); });
  auto rest = sheet->panel->AnchoredPosition();
  // A panel 600 high starts 640 under its place of rest.
  Vec2 below = rest - Vec2{0, sheet->panel->Size().y + 40};
  sheet->panel->SetAnchoredPosition(below);
  co_await Tween::Anchored(*sheet->panel, rest, 0.3f).SetEase(Ease::OutCubic).SetUnscaled();
  auto deed = co_await answer;
  co_await Tween::Anchored(*sheet->panel, below, 0.2f).SetEase(Ease::InCubic).SetUnscaled();
  sheet->Host().Destroy();
  co_return deed;
}

DEFINE_COMPONENT(Sheet)

}
