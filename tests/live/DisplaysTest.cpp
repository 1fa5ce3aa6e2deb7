/*
 * Puts single displays of the live on the screen, gives them values and looks at the result after
 * some time. Each test builds its display from a layout on a stepped engine that the fixture
 * starts and ends. Most run through a table of cases, often on the same object, so the order of
 * the rows matters: a row also checks that nothing of the one before is left.
 */
#include "engine/App.h"
#include "engine/Walk.h"
#include "engine/scene/Layout.h"
#include "foundation/Utility.h"
#include "live/coop/MultiPlayWaitingMeter.h"
#include "live/coop/PvpTimer.h"
#include "live/view/Hud.h"
#include "live/view/LaneView.h"
#include <gmock/gmock.h>

using namespace LiveStage::Main;
using testing::ElementsAre;

struct Displays : testing::Test {
  Displays() {
    Engine::App::Start({.stepped = true});
    Layouts::AddFolder("src");
  }
  ~Displays() override { Engine::App::End(); }
};

TEST_F(Displays, WarnBeforeTheTensionIsGone) {
  auto tension = Layouts::Create<HpView>("Live/Tension");
  auto part = [&](const char* name) { return tension->Host().FindBelow(name); };
  tension->UpdateView(100, 100);
  tension->StartAnimations();
  // The colour at full tension is the measure: danger is recognized by any other colour, whichever
  // the layout uses.
  auto usual = part("Fill")->Get<Image>()->GetColor();
  // Danger begins at 20 of 100 inclusive, 21 is still harmless. More than the full amount runs
  // over into a second bar: 130 fills the first and 0.3 of the other.
  struct {
    int hp;
    bool isDanger, isEmpty;
    float fill, over;
  } cases[]{{130, false, false, 1, 0.3f}, {21, false, false, 0.21f, 0}, {20, true, false, 0.2f, 0}, {0, true, true, 0, 0}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.hp);
    tension->UpdateView(one.hp, 100);
    Engine::App::Play(2);
    EXPECT_EQ(part("Fill")->Get<Image>()->GetColor() != usual, one.isDanger);
    EXPECT_EQ(part("Empty")->IsActive(), one.isEmpty);
    EXPECT_NEAR(part("Fill")->Get<Image>()->FillAmount(), one.fill, 0.01f);
    EXPECT_NEAR(part("Over")->Get<Image>()->FillAmount(), one.over, 0.01f);
  }
}

// Every fiftieth is celebrated; a lost combo is soon gone.
TEST_F(Displays, CheerEveryFiftiethCombo) {
  auto combo = Layouts::Create<ComboView>("Live/Combo");
  auto pop = combo->Host().FindBelow("Pop");
  // The very first note is celebrated like the fiftieth. The 100 comes after the 0 on purpose: a
  // view that hid itself has to appear again.
  struct {
    int combo;
    bool isCelebrated, isSeen;
  } cases[]{{1, true, true}, {49, false, true}, {50, true, true}, {51, false, true}, {0, false, false}, {100, true, true}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.combo);
    // Switched off by hand, since the pop of an earlier row could still be on and pass for a new
    // one.
    pop->SetActive(false);
    combo->UpdateNumber(one.combo, ComboStatus::Normal);
    Engine::App::Play(1);
    EXPECT_EQ(combo->Host().IsActiveSelf(), one.isSeen);
    EXPECT_EQ(pop->IsActiveSelf(), one.isCelebrated);
  }
}

// Below its place it is hidden; on its way back it does not forget where that was.
TEST_F(Displays, BringTheLaneUpToItsPlace) {
  // The place is written in the layout, so the view has to remember it before it is moved for the
  // first time.
  auto host = Layouts::CreateFromText("<template name=\"Lane\" position=\"30,122\"><LaneView/></template>");
  auto lane = host->Get<LaneView>();
  Engine::App::Play(0.1);
  EXPECT_EQ(host->LocalPosition().y, 122);
  lane->SetHidden(true);
  Engine::App::Play(0.1);
  // Hiding moves the lane far down instead of switching it off. Only y changes; x is compared at
  // the end.
  EXPECT_LT(host->LocalPosition().y, -500);
  lane->Rise(0);
  Engine::App::Play(2);
  EXPECT_EQ(host->LocalPosition().y, 122);
  EXPECT_EQ(host->LocalPosition().x, 30);
}

// A room says for whom or for what it waits.
TEST_F(Displays, CountTheRoom) {
  using enum MultiPlayWaitingMeter::Mode;
  // Only waiting for members counts. The other two get the same numbers and must not show them.
  struct {
    MultiPlayWaitingMeter::Mode mode;
    bool isCounting;
    const char* text;
  } cases[]{{WaitingMember, true, "メンバーの準備を待っています…"}, {Connecting, false, "通信しています…"},
    {Aggregating, false, "結果を集計しています…"}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.text);
    auto meter = Layouts::Create<MultiPlayWaitingMeter>("MultiPlayWaiting");
    meter->Initialize(one.mode);
    meter->UpdateCounter(7, 12);
    // The number present is filled up to two digits, 7 as 07. Comparing pairs demands that both
    // parts are shown or neither.
    EXPECT_EQ(std::pair(Engine::Walks::Shows("07"), Engine::Walks::Shows("/12")), std::pair(one.isCounting, one.isCounting));
    EXPECT_TRUE(Engine::Walks::Shows(one.text));
    meter->ChangeDisplay();
    EXPECT_EQ(Engine::Walks::Shows("全員そろいました！"), one.mode == WaitingMember);
    // Shows looks through the whole scene, so the old meter has to be gone before the next row
    // asks for its texts.
    meter->Host().DestroyNow();
  }
}

TEST_F(Displays, CountDownToZeroAndBeyond) {
  auto timer = Layouts::Create("Live/Coop")->FindBelow("Timer")->Get<PvpTimer>();
  // An object is only active when everything above it is, and the layout may keep parts of the
  // room's displays switched off. Hence the walk up to the root.
  for (auto object = &timer->Host(); object; object = object->Parent()) object->SetActive(true);
  std::vector<int64_t> seen;
  timer->Initialize({.useRealTime = true});
  using Orrery::Common::Utility::GetUnixTime;
  Engine::App::PlayUntil([second = GetUnixTime()] { return GetUnixTime() != second; });     // it counts by the clock's seconds
  // The end is noted as -1, which the countdown itself does not report, so one list shows the
  // order of both callbacks.
  timer->StartTimer(3, [&] { seen.push_back(-1); }, [&](int64_t remaining) { seen.push_back(remaining); });
  Engine::App::Play(3.5);
  // Started at the turn of a second, it reports 3, 2, 1 and 0 at seconds 0 to 3. At 3.5 the end is
  // still to come: zero lasts a full second too, and the end follows at 4.
  EXPECT_THAT(seen, ElementsAre(3, 2, 1, 0));
  Engine::App::Play(1);
  EXPECT_THAT(seen, ElementsAre(3, 2, 1, 0, -1));
}
