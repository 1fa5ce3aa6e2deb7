#pragma once
// Buying with real money. The store takes the payment, the server gives what was paid for, and only then the store is told that
// the purchase is done. Whatever comes between, it stays open at the store, comes again with its next start, and is finished by
// a restore:
//
//   auto listener = co_await StoreListenerCreator::CreateInstanceAsync(reply);        // none: the player has been told why
//   if (co_await PurchaseProcessor::PurchaseAsync(listener, "pomoro.coin.60")) …
//
// These flows end also when the screen that began them has gone.
#include "DeviceStore.h"
#include "foundation/Basics.h"
#include "foundation/text/MessageID.h"
#include "net/messages/Shop.h"

namespace OvoSystem::IAP {

struct PurchaseFailureException : std::runtime_error {
  PurchaseFailureException(const OvoSystem::IAP::Product& product, PurchaseFailureReason reason);
  OvoSystem::IAP::Product Product;
  PurchaseFailureReason Reason;
};
struct DeferredPurchaseSelectedException : std::runtime_error {
  explicit DeferredPurchaseSelectedException(const OvoSystem::IAP::Product& product)
    : std::runtime_error(product.Id + " is paid later"), Product(product) {}
  OvoSystem::IAP::Product Product;
};
struct InitializationFailureException : std::runtime_error {
  explicit InitializationFailureException(InitializationFailureReason reason)
    : std::runtime_error(std::string(NameOf(reason))), Reason(reason) {}
  InitializationFailureReason Reason;
};
struct UnreadableReceiptException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace PurchaseFailureReasonExtension {
MessageID ToMessageID(PurchaseFailureReason reason);
}
namespace InitializationFailureReasonExtension {
MessageID ToMessageID(InitializationFailureReason reason);
}
namespace SubscriptionUseCase {
bool IsSubscribe(std::optional<int64_t> expireTime);            // held now
}

// What the server says to a receipt. Refused ones stay open at the store.
enum class Verdict { Credited, AlreadyCredited, Cancelled, Refused };
constexpr bool IsSettled(Verdict verdict) { return verdict != Verdict::Refused; }
namespace ReceiptVerifier {
Task<Verdict> VerifyAsync(Product product);                    // an UnreadableReceiptException when it is none
}

// One start of the store.
class StoreListener : public IStoreListener {
public:
  static constexpr int WaitFrameForInitialization = 2;
  static constexpr double LimitForInitialization = 30;         // seconds

  Task<> InitializeAsync(std::vector<std::string> excludeRestoreProductIds);
  Task<Verdict> PurchaseAsync(std::string productId);
  // Paid once and never finished, without passes that are held now.
  std::vector<Product> RestorableProducts() const;
  Subject<> OnRestorable;                       // there is one more
  void Confirm(const Product& product, bool isSale);

  void OnInitialized() override;
  void OnInitializeFailed(InitializationFailureReason reason) override;
  void ProcessPurchase(const Product& product) override;
  void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) override;
  void OnDeferredPurchase(const Product& product) override;

private:
  Product GetValidProduct(const std::string& productId) const;
  static Task<> ReadyAsync(TaskSource<> initialized);
  TaskSource<> initialized;
  TaskSource<Product> paid;                     // the purchase in progress
  std::string purchasingProduct;                // its id
  OrderedMap<std::string, Product> requireRestoreProducts;     // by id
  std::vector<std::string> excluded;
};
using StoreListenerRef = std::shared_ptr<StoreListener>;

namespace StoreListenerCreator {
Task<StoreListenerRef> CreateInstanceAsync(NetworkModel::ResZenithCoinMain res);
}

namespace PurchaseProcessor {
Task<bool> PurchaseAsync(StoreListenerRef store, std::string productId);         // true: bought now. Else the player has been told
struct RestoreResult {
  bool IsComplete = false;                      // everything that was open has been credited
  bool HasChanged = false;                      // some of it
};
Task<RestoreResult> RestoreAsync(StoreListenerRef store);
}

}
