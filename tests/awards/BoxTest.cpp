// The box of an event: what can be drawn, what it costs, and what errors leave.
#include "tests/support/AtScreen.h"
#include "events/core/box/EventBox.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "server/Events.h"

namespace Boxes {

using Server::Fault;

// A test first calls OpenBox, then taps its way through the scenes and waits with Arrive after
// each change. The helpers use ASSERT, which leaves just the helper itself, so each call is
// wrapped in ASSERT_NO_FATAL_FAILURE to stop the test as well.
struct BoxTest : AtScreen {
  // The points are on the server before the box scene is loaded, so the screen opens with them.
  void OpenBox(int64_t points) {
    Progress().purse = points;
    ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
    ServerCallbackAnalyzer::LoadScene("EventBoxGacha,CoopLive,13");       // as banners do
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGacha));
  }
  // Being the current scene is not enough: a tap made while input is still locked would be lost.
  // On failure the message lists the texts on the screen.
  void Arrive(Scene scene) {
    ASSERT_TRUE(App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 10))
      << testing::PrintToString(Walks::Texts());
    App::Play(1);
  }
  // Returns a reference into the server's own state, so a write to purse takes effect there. Each
  // call also sets nth to the round that is on at the current time.
  Server::EventProgress& Progress() {
    auto& progress = server.players.Find(id)->Get<Server::Events>().progress[static_cast<int32_t>(OpenEventType::CoopLive)];
    progress.nth = Server::RoundAt(Server::EventOf(OpenEventType::CoopLive), time).nth;
    return progress;
  }
  // What stands in the way, until the screen is free.
  void CloseAll() {
    // Six passes, as closing one popup may bring up another. A pass that finds neither button does
    // nothing.
    for (int i = 0; i < 6; ++i)
      if (Walks::Has("OK")) Tap("OK", 1.2);
      else if (Walks::Has("Close")) Tap("Close", 1.2);           // a card's page
  }
};

TEST_F(BoxTest, TheWayToTheEventIsThereForLivesAndBosses) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  auto way = Layouts::Create("Box/EventTop", &ObjectWorld::Find<Canvas>()->Host())->Get<EventTopReturner>();
  // One object is initialized for all four types, so it has to switch itself on again at Raid
  // after Jack has switched it off.
  for (auto [type, isThere] :
    {std::pair(OpenEventType::Vslive, true), {OpenEventType::Jack, false}, {OpenEventType::Raid, true}, {OpenEventType::Eplive, false}}) {
    way->Initialize(1, type);
    EXPECT_EQ(way->Host().IsActiveSelf(), isThere) << NameOf(type);
  }
}

TEST_F(BoxTest, OneOfTenOrAllAreDrawnUntilItIsFullAgain) {
  ASSERT_NO_FATAL_FAILURE(OpenBox(11'250));
  Shot("box");
  EXPECT_TRUE(Walks::Shows("100/100"));
  Tap("Ten", 1);
  Shot("box-confirm");
  Tap("DevuPopup/\"はい\"", 0.5);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGachaResult));
  Shot("box-reveal");
  bool cameSoon = Walks::Has("New/Badge");       // the card that everybody hopes for
  CloseAll();
  Shot("box-ten");
  // Ten draws at 100 points each: 11250 - 1000.
  EXPECT_EQ(Progress().purse, 10'250);
  Tap("Again", 1);
  Shot("box-again");
  Tap("Hundred", 1);                             // of which there are ninety
  Tap("DevuPopup/\"はい\"", 2);
  // The ninety cards left cost 9000, not 10000: 10250 - 9000.
  EXPECT_EQ(Progress().purse, 1'250);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGachaResult));
  // The card with the badge is in the box once, so it comes either among the first ten or among
  // the other ninety.
  EXPECT_NE(Walks::Has("New/Badge"), cameSoon);
  CloseAll();
  Shot("box-all");
  Tap("Header/Plate/Back", 1);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGacha));
  EXPECT_TRUE(Walks::Shows("100/100"));
  // A full box has nothing to reset.
  EXPECT_FALSE(Walks::Find("Box/Reset").Get<Button>()->IsInteractable());
}

// Until when there is something to draw from, here and at an event that is over.
TEST_F(BoxTest, ATimeThatIsNotToldIsNotShown) {
  ASSERT_NO_FATAL_FAILURE(OpenBox(0));
  time = Server::RoundAt(Server::EventOf(OpenEventType::QstLive), time).end;
  for (bool isTold : {true, false}) {
    // The first pass sees the server's replies as they are; the hook is set in the second and
    // changes just the end times.
    if (!isTold)
      server.onReply = [](auto& request, Json& reply) {
        auto box = reply["eventBoxMain"], top = reply["eventTop"];
        if (request.path == "event/box/main") {
          // The changed detail goes back into the box and the box into the reply, so the rest of
          // the answer stays as the server gave it.
          auto detail = box["eventBoxDetail"];
          reply.Set("eventBoxMain", box.Set("eventBoxDetail", detail.Set("endTime", 0)));
        } else if (request.path == "event/top") reply.Set("eventTop", top.Set("termInfo", Json::Map{{"latestEndTime", 1}}));
      };
    // Loaded anew in each pass, because the visit made by OpenBox came before the clock was moved
    // and the hook was set.
    ServerCallbackAnalyzer::LoadScene("EventBoxGacha,CoopLive,13");
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGacha));
    EXPECT_EQ(Walks::Has("Until"), isTold);
    SceneManager::Instance().LoadScene(Scene::QstLiveTop);
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::QstLiveTop));
    EXPECT_EQ(Walks::Has("Until"), isTold) << testing::PrintToString(Walks::Texts());
  }
}

// A draw whose answer is lost has been paid for once, and is seen; one that is refused leaves all as it was.
TEST_F(BoxTest, ErrorsCostNothing) {
  ASSERT_NO_FATAL_FAILURE(OpenBox(500));
  server.faults.Add("event/box/result", Fault::Lost);
  Tap("One", 1);
  Tap("DevuPopup/\"はい\"", 2);
  // The popup about the lost answer can take a while, hence the long limit. Once CloseAll has
  // dismissed it, the result has to be shown after all.
  App::PlayUntil([] { return Walks::Has("DevuPopup"); }, 40);
  CloseAll();
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGachaResult));
  // One draw of 100 from 500. Had asking again been charged too, 300 would be left.
  EXPECT_EQ(Progress().purse, 400);
  CloseAll();
  Tap("Header/Plate/Back", 1);
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::EventBoxGacha));

  Progress().purse = 0;                          // spent elsewhere meanwhile
  Tap("One", 1);
  Tap("DevuPopup/\"はい\"", 2);
  EXPECT_TRUE(Walks::Shows("ポイントが足りません。"));
  CloseAll();
  // The refusal must leave nothing locked behind: same scene, input free, ticker running.
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::EventBoxGacha) && Startup::IsInputFree() && Ticker::IsEnabled());
}

TEST_F(BoxTest, NobodyDrawsMoreThanThereIsOrThanShePaysFor) {
  struct Case {
    int64_t requested, points, stock, price, drawn;
  };
  // The smallest of the wish, the stock and points / price wins: 2000 / 100 = 20 is cut to the
  // stock of 7, and 350 / 100 is rounded down to 3. A price of 0 gives 0 instead of a division by
  // zero.
  for (auto& wanted : {Case{100, 2000, 7, 100, 7}, {10, 350, 50, 100, 3}, {1, 100, 1, 100, 1}, {1, 99, 1, 100, 0}, {10, 500, 50, 0, 0},
         {1, 500, 0, 100, 0}}) {
    ovo::Event::EventBoxModel box{.ConsumableEventPoint = wanted.points};
    box.BoxDetail.unitPrice = wanted.price;
    box.BoxDetail.currentStock = wanted.stock;
    EXPECT_EQ(box.PlayTime(wanted.requested), wanted.drawn) << wanted.requested << " " << wanted.points;
  }
}

}
