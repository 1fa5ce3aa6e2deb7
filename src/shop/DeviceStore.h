#pragma once
// The app store of the device, as far as the game needs one. It takes the money; the game's server gives what was bought, once
// it has seen the receipt. What is paid stays open at the store until the game confirms it, and comes again with each start.
#include "engine/core/Enumeration.h"
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace OvoSystem::IAP {

// The numbers are the stores' own.
ENUMERATION(ProductType, int32_t, Consumable = 0, Subscription = 2)
ENUMERATION(PurchaseFailureReason, int32_t, PurchasingUnavailable = 0, ExistingPurchasePending = 1, ProductUnavailable = 2,
  SignatureInvalid = 3, UserCancelled = 4, PaymentDeclined = 5, DuplicateTransaction = 6, Unknown = 7)
ENUMERATION(InitializationFailureReason, int32_t, PurchasingUnavailable = 0, NoProductsAvailable = 1, AppNotKnown = 2)

struct ProductDefinition {
  std::string Id;
  ProductType Type = ProductType::Consumable;
};

struct Product : ProductDefinition {
  std::string StoreSpecificId, LocalizedTitle, IsoCurrencyCode;
  double LocalizedPrice = 0;
  bool AvailableToPurchase = false;
  std::string Receipt, TransactionId;           // empty while nothing is paid
};

// Told in the frame loop.
class IStoreListener {
public:
  virtual ~IStoreListener() = default;
  virtual void OnInitialized() = 0;
  virtual void OnInitializeFailed(InitializationFailureReason reason) = 0;
  virtual void ProcessPurchase(const Product& product) = 0;    // paid: just now, or at any time before
  virtual void OnPurchaseFailed(const Product& product, PurchaseFailureReason reason) = 0;
  virtual void OnDeferredPurchase(const Product& product) = 0;                   // paid later, or never
};

class DeviceStore {
public:
  virtual ~DeviceStore() = default;
  static inline std::shared_ptr<DeviceStore> instance;         // none: nothing can be bought here

  // Any number of times. Whoever listened before hears nothing more.
  virtual void Initialize(std::vector<ProductDefinition> products, std::weak_ptr<IStoreListener> listener) = 0;
  virtual std::optional<Product> FindProduct(std::string_view id) const = 0;
  virtual void InitiatePurchase(const std::string& productId) = 0;
  virtual void ConfirmPendingPurchase(const Product& product) = 0;
  virtual bool IsExpired(const Product& subscription) const = 0;
};

}
