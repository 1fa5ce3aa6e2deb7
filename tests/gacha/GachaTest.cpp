// The gacha screen as a player uses it: she chooses, is asked, pays once whatever happens, and reads true figures.
#include "cards/UserCard.h"
#include "gacha/AutoSell.h"
#include "gacha/GachaDrawModel.h"
#include "foundation/text/NumberExtension.h"
#include "net/messages/TutorialId.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "tests/support/AtScreen.h"
#include "ui/widgets/Ticker.h"

struct GachaTest : AtScreen {
  void OpenGacha() {
    server.onRequest = [this](auto& request) { draws += request.path == "gacha/lottery"; };
    ASSERT_NO_FATAL_FAILURE(Open(Scene::Gacha));
    App::Play(1);
  }
  static bool IsAt(Scene scene) { return SceneManager::Instance().IsCurrentScene(scene); }
  // True figures, and everything can be touched.
  void ExpectScreen(int64_t coins) {
    ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::Gacha) && Startup::IsInputFree(); }, 20));
    App::Play(1);
    EXPECT_TRUE(Ticker::IsEnabled());
    EXPECT_EQ(Status().coin, coins);
    EXPECT_EQ(::Player::Instance().UserStatus.coin, coins);
    EXPECT_TRUE(Walks::Shows(NumberExtension::ToCommaString(coins)));
  }
  void DrawEleven(Server::Fault fault) {
    ASSERT_NO_FATAL_FAILURE(OpenGacha());
    auto coins = Status().coin, cards = Cards();
    bool isSound = fault == Server::Fault::None;
    if (!isSound) server.faults.Add("gacha/lottery", fault);
    Tap("\"11回ガチャ\"");
    auto ok = ObjectWorld::FindObject("GachaConfirmPopup")->FindBelow("OK")->Get<Button>();
    ok->Press();                                // two fingers at once
    ok->Press();
    App::Play(2);
    if (!isSound) Tap("DevuPopup/OK", 1);       // the connection failed: once more
    ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::ZenithAudition); }, 20));
    EXPECT_FALSE(Ticker::IsEnabled());
    EXPECT_EQ(draws, isSound ? 1 : 2);
    // Whatever becomes of the show, they are hers.
    EXPECT_EQ(Status().coin, coins - 2500);
    EXPECT_EQ(::Player::Instance().UserStatus.coin, coins - 2500);
    EXPECT_GT(Cards(), cards);
    EXPECT_EQ(Cards(), ovo::UserCardUtility::GetUserCardNum());
  }
  NetworkModel::UserStatus Status() { return State<NetworkModel::UserStatus>(); }
  int64_t Cards() { return std::ssize(State<Server::Cards>().owned); }
  int draws = 0;
};

TEST_F(GachaTest, ADrawIsPaidOnce) { DrawEleven(Server::Fault::None); }
TEST_F(GachaTest, ADrawWhoseAnswerIsLostIsPaidOnce) { DrawEleven(Server::Fault::Lost); }
TEST_F(GachaTest, ADrawWhoseAnswerIsForgedIsPaidOnce) { DrawEleven(Server::Fault::Signature); }

// The game may end while the cards come in. The first draw is no matter: it can be repeated.
TEST_F(GachaTest, ADrawIsKeptUntilItHasBeenSeen) {
  auto isKept = [] {
    SaveManager::ReadAgain();                   // as after a restart
    return SaveManager::HasKey(SaveKey::UnseenDraw);
  };
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  for (bool isFirst : {true, false}) {
    SCOPED_TRACE(isFirst);
    server.players.Find(id)->Get<Server::Account>().tutorialStep = isFirst ? static_cast<int32_t>(TutorialId::Gacha) : 0;
    SceneManager::Instance().LoadScene(Scene::Gacha, {}, {.forceReload = true});
    ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::Gacha) && Startup::IsInputFree(); }, 20));
    App::Play(1);
    using namespace ovo::Gacha;
    NetworkModel::GachaProductNetworkModel product{.productId = isFirst ? 701 : 101, .draws = 1};
    GachaModel gacha({.gachaId = isFirst ? 7 : 1, .normal = NetworkModel::NormalGachaInfoNetworkModel{.button = {product}}}, {});
    Forget(DrawGachaUseCase::StartGachaAsync({gacha, gacha.GetGachaProductModels(false)[0], 1}));
    ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::ZenithAudition); }, 20)) << testing::PrintToString(Walks::Texts());
    EXPECT_EQ(isKept(), !isFirst);
  }
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Has("Skip") && Startup::IsInputFree(); }, 20));
  Tap("Skip", 0);
  ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::GachaResult); }, 20));
  EXPECT_TRUE(isKept());
  ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 10));
  EXPECT_FALSE(isKept());
}

TEST_F(GachaTest, ARefusalLeavesAWorkingScreen) {
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  auto coins = Status().coin;
  server.players.Find(id)->Get<NetworkModel::UserStatus>().maxCardNum = 1;     // no room, as the server sees it
  Tap("\"11回ガチャ\"");
  Tap("GachaConfirmPopup/OK", 2);
  EXPECT_EQ(draws, 1);
  Tap("\"いいえ\"", 1);                          // not to where room is made
  ASSERT_NO_FATAL_FAILURE(ExpectScreen(coins));

  // Wherever the server would send her, she stays and can draw something else.
  static std::string opened;
  opened.clear();
  Hooks::openBrowser = [](const std::string& address) { opened = address; };
  server.onReply = [](auto& request, Json& reply) {
    Json error(Json::Map{{"errorCode", 5}, {"errorMessage", "引けませんでした"}, {"toUrl", "https://news.example/"}});
    if (request.path == "gacha/lottery") reply.Set("gachaLottery", Json::Map{{"normalError", error}});
  };
  Tap("\"11回ガチャ\"");
  Tap("GachaConfirmPopup/OK", 2);
  EXPECT_TRUE(Walks::Shows("引けませんでした"));
  Tap("DevuPopup/OK", 1);
  EXPECT_EQ(opened, "");
  server.onReply = {};
  ASSERT_NO_FATAL_FAILURE(ExpectScreen(coins));

  // A gacha that is over: the screen comes anew.
  Tap("Window/Face#2", 1);
  using namespace ovo::Gacha;
  GachaModel gone({.gachaId = 99, .normal = NetworkModel::NormalGachaInfoNetworkModel{.button = {{.productId = 1, .draws = 1}}}}, {});
  Forget(DrawGachaUseCase::StartGachaAsync({gone, gone.GetGachaProductModels(false)[0], 1}));
  App::Play(2);
  EXPECT_TRUE(Walks::Shows("このオーディションは終了しました。"));
  EXPECT_FALSE(Walks::Shows("ドリームゲージ"));
  Tap("DevuPopup/OK", 1);
  ASSERT_NO_FATAL_FAILURE(ExpectScreen(coins));
  EXPECT_TRUE(Walks::Shows("ドリームゲージ"));                    // the first one
}

// Here no picture is there: one stands in for a logo, none for a guest.
TEST_F(GachaTest, WhoIsMissingLeavesHerPlaceEmpty) {
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  Tap("Window/Face#3", 1);
  auto info = ObjectWorld::FindObject("Info");
  EXPECT_TRUE(info->FindBelow("Logo")->IsActiveSelf());
  EXPECT_FALSE(info->FindBelow("SubInfo")->IsActiveSelf());
}

// With too few coins she may buy some; tickets that she has not cannot be used at all.
TEST_F(GachaTest, WhoIsShortIsToldBefore) {
  server.players.Find(id)->Get<NetworkModel::UserStatus>().coin = server.players.Find(id)->Get<NetworkModel::UserStatus>().freeCoin = 100;
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  Tap("\"1回ガチャ\"");
  EXPECT_TRUE(Walks::Shows("-150"));
  EXPECT_TRUE(Walks::Shows("ゼニスコインが足りません。"));
  Tap("GachaConfirmPopup/OK", 1.5);
  EXPECT_TRUE(Walks::Shows("購入しますか？"));
  Tap("DevuPopup/\"いいえ\"", 1);
  Tap("\"チケットで引く\"", 1);
  Tap("GachaTicketPopup/Node");
  EXPECT_FALSE(ObjectWorld::FindObject("Decide")->Get<Button>()->IsInteractable());
  Tap("GachaTicketPopup/CloseButton", 1);
  EXPECT_EQ(draws, 0);
  ASSERT_NO_FATAL_FAILURE(ExpectScreen(100));
}

// Banners roll on behind the tickets: they are spent where they were offered.
TEST_F(GachaTest, TicketsAreSpentWhereTheyWereOffered) {
  constexpr int32_t ticket = 63;
  server.players.Find(id)->Get<Server::Items>().Change(ticket, 3);
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  std::string gacha, amount;
  server.onRequest = [&](auto& request) {
    if (request.path != "gacha/lottery") return;
    gacha = request.Text("gacha");
    amount = request.Text("amount");
  };
  Tap("\"チケットで引く\"", 0.2);
  ObjectWorld::Find<BannerCarousel>()->MovePickupAt(1);
  App::Play(1);
  Tap("GachaTicketPopup/Node");
  Tap("GachaTicketPopup/Plus");
  Tap("GachaTicketPopup/Decide", 1);
  Tap("GachaConfirmPopup/OK", 2);
  EXPECT_EQ(gacha + " " + amount, "1 2");
  EXPECT_EQ(server.players.Find(id)->Get<Server::Items>().Count(ticket), 1);
  EXPECT_EQ(::Player::Instance().GetItemNum(ticket), 1);
}

TEST_F(GachaTest, ItsTimeEndsWhenNobodyReadsAndNobodyDraws) {
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  Tap("Window/Face#2", 1);                       // of a birthday
  SceneManager::Instance().LoadScene(Scene::Item);
  ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::Item); }, 20));
  App::Play(1);
  SceneManager::Instance().Back();
  ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::Gacha) && Startup::IsInputFree(); }, 20));
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("前後三日のあいだだけ"));             // where she was

  Tap("Detail", 1.5);
  time += 86400 * 40;
  Orrery::Common::Utility::SetUnixTime(time, time);
  App::Play(3);
  EXPECT_FALSE(Walks::Shows("このガチャは終了しました。"));
  Tap("GachaDetailPopup/CloseButton", 2);
  EXPECT_TRUE(Walks::Shows("このガチャは終了しました。"));
  Tap("DevuPopup/OK", 2);
  ASSERT_TRUE(App::PlayUntil([] { return IsAt(Scene::Gacha) && Startup::IsInputFree(); }, 20));
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("ドリームゲージ"));
}

// On the screens before battles. What the server has not taken is not the player's setting.
TEST_F(GachaTest, WhatIsSoldAtOnceIsChosenOnTheWay) {
  ASSERT_NO_FATAL_FAILURE(OpenGacha());
  auto button = Layouts::Create<AutoSellButton>("AutoSell/Button", ObjectWorld::FindObject("Info"));
  button->Initialize(true);
  App::Play(0.2);
  EXPECT_TRUE(Walks::Shows("おすすめ"));
  auto choose = [&] {
    Tap("\"自動売却\"", 1);
    Tap("AutoSellSettingPopup/\"シルバー以下\"");
    Tap("AutoSellSettingPopup/OK", 1.5);
  };
  server.faults.Add("option/result", Server::Fault::Status);
  choose();
  EXPECT_EQ(Option::Current().Game.AutoSell, 3);
  Tap("DevuPopup/OK", 1);
  choose();
  EXPECT_EQ(Option::Current().Game.AutoSell, 2);
  EXPECT_TRUE(Walks::Shows("シルバー以下"));
  Tap("\"1回ガチャ\"", 1);
  EXPECT_TRUE(Walks::Shows("自動売却：育成専用以外のシルバー以下"));
}
