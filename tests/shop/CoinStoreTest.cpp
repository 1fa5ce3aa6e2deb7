// Coins for real money: whatever happens on the way, what is paid arrives, and arrives once.
#include "tests/support/AtScreen.h"
#include "foundation/SceneBase.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/text/NumberExtension.h"
#include "home/Hooks.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "server/Presents.h"
#include "shop/CoinPopups.h"
#include "shop/PracticeTill.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include <fmt/format.h>

namespace CoinStore {

using PracticeStore::Deed, PracticeStore::Till;
using Server::Fault;

static Task<Deed> Decide(Deed deed) {
  co_await NextFrame();
  co_return deed;
}

struct CoinStoreTest : AtScreen {
  static Till& Store() { return static_cast<Till&>(*OvoSystem::IAP::DeviceStore::instance); }
  static bool IsFree() { return !InputBlocker::Instance().IsBlocking(); }
  int64_t Coins() { return State<NetworkModel::UserStatus>().coin; }

  void OpenStore() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
    Forget(Hooks::showCoinStore([] {}));
    ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("持っているコイン") && IsFree(); }, 40)) << testing::PrintToString(Walks::Texts());
  }
  // As when the process is gone: what it had on the disk is all that is left.
  void Restart(int64_t milliseconds = 1000) {
    App::End();
    App::Start({.stepped = true, .startUtcMilliseconds = Time::UtcMilliseconds() + milliseconds});
    AnyHook::ResetAll();
    OpenStore();
  }
  void Buy(Deed deed, std::string_view button = "\"￥120\"") {              // 60 coins
    Store().ask = [deed](auto&) { return Decide(deed); };
    Walks::Tap(program, button);
  }
  static DevuPopup* Dialog() { return ObjectWorld::Find<DevuPopup>(); }
  // Closes every dialog, until none comes. Returns what they said.
  std::string CloseDialogs() {
    std::string read;
    while (App::PlayUntil([] { return IsFree() && Dialog(); }, 3)) {
      for (auto text : Dialog()->Host().GetAllBelow<Text>()) read += text->GetText();
      Tap("DevuPopup/\"OK\"", 0.7);
    }
    return read;
  }
  void Restore() {
    if (!Walks::Find("Restore").FindChild("Mark")->IsActive()) return;
    Tap("Restore");
    CloseDialogs();
  }
};

// Its pictures take a while.
TEST_F(CoinStoreTest, OneOpensHoweverOftenSheTaps) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  using namespace Orrery::Crypt;
  for (int tab = 1; tab <= 3; ++tab)
    for (auto state : {"", "_active"})
      Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() +
          Manager::ConvertToNewEncFileName(fmt::format("coin_menu_{:02}{}.png", tab, state)),
        *Manager::Encrypt(EncodePng(Picture(4, 4, 4)), false, EncVersion::Ver2));
  ASSERT_TRUE(App::PlayUntil([this] {
    bool isOpen = Walks::Has("CoinPurchasePopup");
    if (!isOpen && IsFree()) Walks::Tap(program, "Coins/Plus");
    return isOpen;
  }));
  EXPECT_EQ(ObjectWorld::FindAll<Popup::CoinPurchasePopup>(InactiveToo).size(), 1);
}

// How it went, what the player reads, and what she has then.
TEST_F(CoinStoreTest, WhatIsPaidArrivesOnceHoweverItGoes) {
  struct Case {
    Deed deed;
    Fault fault;                                // of the answer to the receipt
    MessageID told;
    int coins, later;                           // at once, and after a restart and a restore
  };
  using enum MessageID;
  ASSERT_NO_FATAL_FAILURE(OpenStore());
  Shot("coin-store");
  auto coins = Coins();
  for (auto& wanted :
    {Case{Deed::Pay, Fault::None, PurchaseComplete, 60, 60}, {Deed::Cancel, Fault::None, IapPurchaseFailedForUserCancelled, 0, 0},
      {Deed::Decline, Fault::None, IapPurchaseFailedForPaymentDeclined, 0, 0}, {Deed::PayTwice, Fault::None, PurchaseComplete, 60, 60},
      {Deed::PayLater, Fault::None, DeferredPurchaseMessage, 0, 60}, {Deed::BreakOff, Fault::None, IapPurchaseFailedForUnknown, 0, 60},
      {Deed::Pay, Fault::Lost, PurchaseComplete, 60, 60}, {Deed::Pay, Fault::Status, PurchaseComplete, 60, 60},
      {Deed::Pay, Fault::Signature, PurchaseComplete, 60, 60}}) {
    SCOPED_TRACE(testing::Message() << NameOf(wanted.deed) << ", fault " << static_cast<int>(wanted.fault));
    server.faults.Add("payment/result", wanted.fault);
    Buy(wanted.deed);
    auto read = CloseDialogs();
    server.faults.Clear();
    EXPECT_NE(read.find(MessageManager::GetRawMessage(wanted.told)), read.npos) << read;
    EXPECT_TRUE(IsFree());
    EXPECT_EQ(Coins() - coins, wanted.coins);
    EXPECT_EQ(Player::Instance().UserStatus.coin, Coins());
    App::Play(Till::LaterSeconds + 1, 0.5);
    ASSERT_NO_FATAL_FAILURE(Restart());
    Restore();
    EXPECT_EQ(Coins() - coins, wanted.later);
    EXPECT_EQ(Player::Instance().UserStatus.coin, Coins());
    EXPECT_TRUE(Store().Books().open.empty());
    EXPECT_TRUE(IsFree());
    coins = Coins();
  }
}

// The store keeps open what the server did not take.
TEST_F(CoinStoreTest, ARefusedReceiptIsShownAgain) {
  ASSERT_NO_FATAL_FAILURE(OpenStore());
  auto coins = Coins();
  server.faults.Add("payment/result", Fault::Closed);
  Buy(Deed::Pay);
  EXPECT_TRUE(App::PlayUntil([] { return IsFree() && Dialog(); }, 10));
  server.faults.Clear();
  EXPECT_EQ(Coins(), coins);
  EXPECT_FALSE(Store().Books().open.empty());
  ASSERT_NO_FATAL_FAILURE(Restart());
  Restore();
  EXPECT_EQ(Coins() - coins, 60);
}

// Killed between any two things that happen, and restored on this device or, when this one is lost, on another.
TEST_F(CoinStoreTest, AKilledPurchaseIsFinishedLater) {
  ASSERT_NO_FATAL_FAILURE(OpenStore());
  for (bool isAnotherDevice : {false, true})
    for (int frames = 1, isOver = 0; !isOver; ++frames) {
      SCOPED_TRACE(testing::Message() << frames << " frames, " << isAnotherDevice);
      auto coins = Coins();
      Buy(Deed::Pay);
      for (int i = 0; i < frames; ++i) App::Frame(0.02);
      isOver = Dialog() != nullptr;
      bool isPaid = !Store().Books().open.empty() || Coins() > coins;
      if (isAnotherDevice) Files::Delete(directory + "/settings");           // only the store knows
      ASSERT_NO_FATAL_FAILURE(Restart());
      Restore();
      EXPECT_EQ(Coins() - coins, isPaid ? 60 : 0);
      EXPECT_TRUE(Store().Books().open.empty());
    }
}

// Also when the game ends before it is paid, and the clock was set back since.
TEST_F(CoinStoreTest, WhatIsPaidLaterComesWithTheNextStart) {
  ASSERT_NO_FATAL_FAILURE(OpenStore());
  auto coins = Coins();
  Buy(Deed::PayLater);
  CloseDialogs();
  ASSERT_NO_FATAL_FAILURE(Restart(-3600'000));
  Restore();
  EXPECT_EQ(Coins() - coins, 60);
}

TEST_F(CoinStoreTest, AStoreThatDoesNotOpenSaysSo) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  using OvoSystem::IAP::InitializationFailureReason;
  Store().isClosed = InitializationFailureReason::AppNotKnown;
  Forget(Hooks::showCoinStore([] {}));
  EXPECT_NE(CloseDialogs().find(MessageManager::GetRawMessage(MessageID::IapInitializeFailedForAppNotKnown)), std::string::npos);
  Store().isSilent = true;
  Forget(Hooks::showCoinStore([] {}));
  App::Play(OvoSystem::IAP::StoreListener::LimitForInitialization, 0.5);
  EXPECT_NE(CloseDialogs().find(MessageManager::GetRawMessage(MessageID::IapIniaializeFailed)), std::string::npos);
  EXPECT_FALSE(Walks::Shows("持っているコイン"));
  EXPECT_TRUE(IsFree());
}

// A page leads to the store: what lies behind it shows what was bought.
TEST_F(CoinStoreTest, ThePageOfTheServerLeavesNoOldCoins) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  Ref<SceneBase> before = ObjectWorld::Find<SceneBase>();
  ServerCallbackAnalyzer::Analyze("coin", "");
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("持っているコイン") && IsFree(); }, 40));
  App::Play(1);
  Buy(Deed::Cancel);
  CloseDialogs();
  EXPECT_TRUE(before && Walks::Shows("持っているコイン"));
  Buy(Deed::Pay);
  CloseDialogs();
  EXPECT_FALSE(before || Walks::Shows("持っているコイン"));
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Item) && IsFree());
}

// A box may be bought again when its days are over, a pass while it is not held.
TEST_F(CoinStoreTest, ShowsWhatIsHeldAlready) {
  ASSERT_NO_FATAL_FAILURE(OpenStore());
  for (auto [tab, button, held] : {std::tuple("Boxes", "BoxProduct/Buy", "購入済み"), {"Passes", "PassProduct/Buy", "購読中"}}) {
    Tap(tab);
    Buy(Deed::Pay, button);
    CloseDialogs();
    EXPECT_TRUE(Walks::Find("CoinList").IsActive());            // it begins anew with the coins
    Tap(tab);
    Shot(tab);
    EXPECT_TRUE(Walks::Shows(held));
    EXPECT_FALSE(Walks::Find(button).Get<Button>()->IsInteractable());
  }
}

// What they bring lies among the presents, and home shows how many there are.
TEST_F(CoinStoreTest, HomeShowsWhereBoxesAndPassesAre) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  for (auto [tab, button] : {std::pair("Boxes", "BoxProduct/Buy"), {"Passes", "PassProduct/Buy"}}) {
    auto presents = State<Server::Presents>().box.size();
    Tap("Coins/Plus", 1.5);
    Buy(Deed::Pay);
    CloseDialogs();
    Tap(tab);                                   // after coins the store stays open
    Buy(Deed::Pay, button);
    CloseDialogs();
    Shot(fmt::format("home-after-{}", tab));
    EXPECT_FALSE(Walks::Has("CoinPurchasePopup"));
    EXPECT_GT(State<Server::Presents>().box.size(), presents);
    EXPECT_TRUE(Walks::Has(fmt::format("Present/\"{}\"", State<Server::Presents>().box.size())));
    EXPECT_TRUE(Walks::Has("Coins/\"" + NumberExtension::ToCommaString(Coins()) + "\""));
  }
}

// Too few coins: the store first, then a second yes.
TEST_F(CoinStoreTest, WhoHasTooLittleMayBuySomeFirst) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  auto price = static_cast<int32_t>(Coins()) + 50;
  std::optional<bool> answer;
  auto ask = [](int32_t price, std::optional<bool>* answer) -> Task<> { *answer = co_await Hooks::confirmCoin(price, "使いますか？"); };
  Forget(ask(price, &answer));
  App::Play(1);
  Shot("coin-use");
  Tap("Yes");
  Tap("DevuPopup/\"はい\"", 2);
  Buy(Deed::Pay);
  CloseDialogs();
  Tap("CoinPurchasePopup/CloseButton", 1);
  EXPECT_FALSE(answer);
  EXPECT_TRUE(Walks::Shows(NumberExtension::ToCommaString(10)));
  Tap("Yes", 1);
  EXPECT_EQ(answer, true);
}

}
