#pragma once
// Stands in for the device's store where there is none: asks the player on a sheet of its own, writes receipts that the local
// server believes, and keeps what is open over a restart. The sheet also offers what goes wrong at real stores.
#include "DeviceStore.h"
#include "PracticeStore.h"
#include "engine/core/OrderedMap.h"
#include "engine/files/Preferences.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include <set>

namespace PracticeStore {

ENUMERATION(Deed, int32_t,
  Cancel,       // the player thinks better of it
  Pay,
  PayLater,     // at a shop around the corner: comes half a minute later, or with the next start
  PayTwice,     // told of twice
  Decline,      // the card is refused
  BreakOff)     // paid, but the store's connection breaks before it can say so

struct Order {
  RECORD(Order, NoBase)
  FIELD(productId, std::string);
  FIELD(transactionId, std::string);
  FIELD(receipt, std::string);
  FIELD(paidFrom, int64_t) = 0;                 // Unix seconds
  RECORD_END
};

struct Ledger {
  RECORD(Ledger, NoBase)
  using Passes = OrderedMap<std::string, Order>;
  FIELD(open, std::vector<Order>);              // until the game confirms them
  FIELD(passes, Passes);                        // the last one of each
  RECORD_END
};

class Till : public OvoSystem::IAP::DeviceStore, public std::enable_shared_from_this<Till> {
public:
  static constexpr double LaterSeconds = 30;
  explicit Till(std::string file = {}) : books(std::move(file)) {}
  static void Open(std::string file);           // takes the place of the device's store

  // How the next purchase goes; the sheet asks the player.
  std::function<Task<Deed>(const Article& article)> ask;
  std::optional<OvoSystem::IAP::InitializationFailureReason> isClosed;
  bool isSilent = false;                        // does not even say that it is closed
  const Ledger& Books() const { return ledger; }

  void Initialize(std::vector<OvoSystem::IAP::ProductDefinition> products, std::weak_ptr<OvoSystem::IAP::IStoreListener> listener) override;
  std::optional<OvoSystem::IAP::Product> FindProduct(std::string_view id) const override;
  void InitiatePurchase(const std::string& productId) override;
  void ConfirmPendingPurchase(const OvoSystem::IAP::Product& product) override;
  bool IsExpired(const OvoSystem::IAP::Product& subscription) const override;

private:
  static Task<> StartAsync(std::shared_ptr<Till> till, int start);
  static Task<> SellAsync(std::shared_ptr<Till> till, std::string productId);
  static Task<> DeliverLaterAsync(std::shared_ptr<Till> till, std::string transactionId);
  Order Write(const Article& article);
  void Deliver(const Order& order);
  const Order* OpenOrder(std::string_view productId) const;
  void Save(Ledger next);

  Preferences books;
  Ledger ledger;                                // as it stands there
  std::set<std::string> underway;               // transactions that are paid later in this run
  std::vector<OvoSystem::IAP::ProductDefinition> products;
  std::weak_ptr<OvoSystem::IAP::IStoreListener> listener;
  int starts = 0;
};

// What the store asks before it takes the money.
class Sheet : public Component {
  DECLARE_COMPONENT(Sheet, Component)
  FIELD(panel, Ref<Object>);
  FIELD(nameText, Ref<Text>);
  FIELD(priceText, Ref<Text>);
  FIELD(buttons, std::vector<Ref<Button>>);     // in the order of Deed
  FIELD(failures, Ref<Object>);
  RECORD_END
public:
  inline static bool offersFailures = false;    // to whoever tries how the game gets along with them
  static Task<Deed> AskAsync(Article article);

private:
  TaskSource<Deed> answer;
};

}
