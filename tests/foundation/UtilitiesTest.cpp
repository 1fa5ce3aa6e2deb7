/*
 * Checks the helpers for clock, timers, tasks, effects, chance, sequences, conversions and queues.
 * The fixture starts a stepped App for each test, and the tests move time and waiting tasks on by
 * playing frames, so that logs of callbacks can be compared exactly. The server time and the fed
 * input are shared state: the fixture resets the first before and after each test, and tests that
 * tap feed an empty input afterwards.
 */
#include "foundation/Containers.h"
#include "foundation/GameUtility.h"
#include "foundation/SequenceExtension.h"
#include "foundation/TaskExtensions.h"
#include "foundation/TaskQueue.h"
#include "foundation/Timers.h"
#include "foundation/Utility.h"
#include "engine/App.h"
#include "engine/core/Log.h"
#include "engine/scene/ui/Input.h"
#include <gtest/gtest.h>

namespace Utility = Orrery::Common::Utility;

namespace {
class Utilities : public testing::Test {
protected:
  void SetUp() override {
    // The clock begins half a second past a whole one, so small rounding errors in summed frame
    // times do not tip GetUnixTime into a neighbouring second.
    App::Start({.stepped = true, .startUtcMilliseconds = 1'000'000'000'500});
    // Zero takes back a server time set earlier; GetUnixTime then follows the App's own clock.
    Utility::SetUnixTime(0, 0);
  }
  void TearDown() override {
    App::End();
    Utility::SetUnixTime(0, 0);
  }
  // Presses one finger and does not lift it. Callers feed an empty input afterwards, or the press
  // would still be there for the next step.
  static void Tap() {
    FrameInput input;
    Touches touches;
    touches.Down(0, {10, 10});
    auto list = touches.NextFrame(0.03f);
    input.touches = list;
    Input::Feed(input, {1136, 640});
  }
};
}

TEST_F(Utilities, TheClockFollowsTheServer) {
  EXPECT_EQ(Utility::GetUnixTime(), 1'000'000'000);
  Utility::SetUnixTime(1'000'000, 0);
  App::Play(10, 0.1);
  EXPECT_EQ(Utility::GetUnixTime(), 1'000'010);
  // The real time ignores the server's and has merely moved on by the ten seconds played.
  EXPECT_EQ(Utility::GetUnixTime({.useRealTime = true}), 1'000'000'010);
  Time::SetZone("Asia/Tokyo");
  Utility::SetUnixTime(1'700'000'000 - 7 * 3600, 0);             // 00:13 in Japan, the day before in UTC
  // Midnight of the local day; the closing 3 is Wednesday, counted from Sunday as 0.
  EXPECT_EQ(Utility::GetDateTimeToday(), (DateTime{2023, 11, 15, 0, 0, 0, 3}));
}

TEST_F(Utilities, TimersTellEachSecondOnce) {
  std::string log;
  auto tell = [&](int64_t remaining) { log += std::to_string(remaining) + " "; };
  Utility::SetUnixTime(100, 100);
  SimpleTimer timer(3, tell);
  for (int round = 0; round < 2; ++round) {                      // the second time from the start again
    log.clear();
    auto wait = timer.StartAndWaitAsync();
    EXPECT_TRUE(App::PlayUntil([&] { return wait.IsDone(); }, 5, 0.25));
    // Four frames fall into each second, yet a second is told once. Only the final 0 comes twice.
    EXPECT_EQ(log, "3 2 1 0 0 ");
    EXPECT_TRUE(timer.IsFinished());
  }
  log.clear();
  // The end, 50, is already behind the clock at 100, so the remaining time is held at 0 and does
  // not go negative.
  EndTimeTimer over(50, tell);
  over.StartTimer();
  App::Frame(0.03);
  App::Frame(0.03);
  EXPECT_EQ(log, "0 0 ");

  // Stopping must release whoever waits, without counting as having finished.
  auto stopped = timer.StartAndWaitAsync();
  timer.Stop();
  App::Frame(0.03);
  EXPECT_TRUE(stopped.IsDone());
  EXPECT_FALSE(timer.IsFinished());

  log.clear();
  auto countdown = GameUtility::UpdateTimer(1, tell, [&] { log += "end"; });
  App::PlayUntil([&] { return countdown.IsDone(); }, 5, 0.2);
  // Only both ends of the log are fixed: the number of calls in between is left open, but the end
  // callback must follow the last 0.
  EXPECT_TRUE(log.starts_with("1 1 ") && log.ends_with("0 end")) << log;

  log.clear();                                   // the computer has slept through the rest
  auto late = GameUtility::UpdateTimer(100, tell, {});
  App::Frame(0.03);
  // The clock leaps past the end at 100 seconds, so the next call tells 0 directly, with no
  // numbers in between.
  Utility::SetUnixTime(Utility::GetUnixTime() + 1000, 100);
  App::Play(0.5);
  EXPECT_EQ(log, "100 0 ");
}

static Task<int> Number(CancelToken token, int value, bool obeys) {
  // With obeys false the delay gets a fresh token, so canceling the caller's source does not reach
  // it.
  co_await Delay(1, obeys ? token : CancelToken());
  co_return value;
}
static Task<> Wait(std::string* log) {
  // Its destructor writes when the coroutine's frame goes away, even if the coroutine never
  // resumes; "whole " needs the delay to run out.
  struct End {
    std::string* log;
    ~End() { *log += "end "; }
  } end{log};
  co_await Delay(1);
  *log += "whole ";
}

TEST_F(Utilities, ATapCutsTasksShort) {
  std::string log;
  for (bool tap : {false, true}) {
    log.clear();
    CancelSource skip;
    auto plain = TaskExtensions::ToCanForceCompleteByTap(Wait(&log), skip, [&] { log += "forced "; });
    App::Play(0.5);
    if (tap) Tap();
    App::Frame(0.03);
    EXPECT_EQ(plain.IsDone(), tap);
    EXPECT_EQ(skip.IsCanceled(), tap);
    App::Play(1);
    // Wait was never given the skip token, so forcing completes only the wrapper: the task inside
    // still runs to its end after "forced ".
    EXPECT_EQ(log, tap ? "forced whole end " : "whole end ");
    Input::Feed({}, {1136, 640});
  }
  CancelSource source;
  // Both wrappers must finish, whether or not the task inside heeds the cancel.
  auto stubborn = TaskExtensions::ToCanForceComplete(Number(source, 7, false), [] { return true; }, source);
  auto obedient = TaskExtensions::ToCanForceComplete(Number(source, 7, true), [] { return true; }, source);
  EXPECT_TRUE(App::PlayUntil([&] { return stubborn.IsDone() && obedient.IsDone(); }, 2));

  auto pause = [](float seconds) -> Task<> { co_await WaitForInputOrSeconds(seconds); };
  // Two waits at once: the second must neither shorten nor prolong the first.
  auto first = pause(2), second = pause(2);
  double start = Time::Seconds();
  App::PlayUntil([&] { return first.IsDone(); }, 3);
  EXPECT_NEAR(Time::Seconds() - start, 2, 0.05);
  auto third = pause(2);
  Tap();
  App::Frame(0.03);
  EXPECT_TRUE(third.IsDone());
  Input::Feed({}, {1136, 640});
}

TEST_F(Utilities, EffectsRunTheirWholeWay) {
  std::vector<float> values;
  auto easing = GameUtility::Easing(1, [&](float value) { values.push_back(value); });
  App::Play(1.2, 0.25);
  // The curve is 1 - (1 - t)²: at t = 0.25 that is 1 - 0.5625 = 0.4375. Quarters are exact in
  // binary, so floats may be compared for equality. The 0 comes before the first frame, and 1
  // comes once although 1.2 seconds are played.
  EXPECT_EQ(values, (std::vector<float>{0, 0.4375f, 0.75f, 0.9375f, 1}));
  CancelSource stop;
  bool reached = false;
  auto cut = GameUtility::EasingAsync(1, [&](float value) { reached |= value == 1; }, stop);
  App::Frame(0.3);
  stop.Cancel();
  App::Frame(0.3);
  // A canceled easing ends where it is and does not jump to 1.
  EXPECT_TRUE(cut.IsDone() && !reached);

  auto card = Object::Create("Card");
  for (bool canceled : {false, true}) {
    CancelSource source;
    int switched = 0;
    // The callback comes at the moment the card has no width, when a change of its face cannot be
    // seen. Canceled before that, the turn skips the callback but still restores the scale.
    auto turn = GameUtility::RotateTransformAsync(
      card, false, 0.2f,
      [&] {
        ++switched;
        EXPECT_EQ(card->Scale().x, 0);
      },
      source);
    App::Frame(0.05);
    if (canceled) source.Cancel();
    EXPECT_TRUE(App::PlayUntil([&] { return turn.IsDone(); }, 1, 0.05));
    EXPECT_EQ(card->Scale(), Vec3(1, 1, 1));
    EXPECT_EQ(switched, canceled ? 0 : 1);
  }
  int called = 0;
  // Zero frames means at once, within the call itself; 2 means during the second frame from now.
  Forget(GameUtility::WaitFrame([&] { ++called; }, 0));
  EXPECT_EQ(called, 1);
  Forget(GameUtility::WaitFrame([&] { ++called; }, 2));
  App::Frame(0.03);
  EXPECT_EQ(called, 1);
  App::Frame(0.03);
  EXPECT_EQ(called, 2);
}

TEST_F(Utilities, ChanceKeepsItsRules) {
  std::set<int> picked;
  // An index of weight 0 must never come up. With equal weights, 100 draws miss 1 or 3 with a
  // chance of 2 in 2^100.
  for (int i = 0; i < 100; ++i) picked.insert(GameUtility::WeightRandomPickup({0, 5, 0, 5}));
  EXPECT_EQ(picked, (std::set<int>{1, 3}));
  EXPECT_THROW(GameUtility::WeightRandomPickup({0}), std::out_of_range);
  // Gives 10, 11 and 12 in some order without repeats, then begins a new round.
  Orrery::Common::OnceChoiceRandom once(10, 3);
  for (int round = 0; round < 3; ++round)
    EXPECT_EQ((std::set<int>{once.Choice(), once.Choice(), once.Choice()}), (std::set<int>{10, 11, 12}));
  EXPECT_EQ(Orrery::Common::OnceChoiceRandom(10, 0).Choice(), 0);
  // Negative values wrap too: -1 becomes 4, where the plain % operator would give -1.
  for (auto [value, max, wrapped] : {std::tuple{-1, 5, 4}, {7, 5, 2}, {5, 5, 0}}) EXPECT_EQ(GameUtility::RepeatValue(value, max), wrapped);
  EXPECT_EQ(GameUtility::GetColor("#ff0000"), (Color{1, 0, 0, 1}));
  EXPECT_EQ(GameUtility::GetColor("red"), (Color{0, 0, 0, 0}));
}

TEST_F(Utilities, SequencesAreSearchedSortedAndSplit) {
  using namespace SequenceExtension;
  std::vector<int> numbers{5, 7, 5}, none;
  auto isFive = [](int n) { return n == 5; };
  EXPECT_EQ(FirstIndexOf(numbers, isFive), 0);
  EXPECT_EQ(LastIndexOf(numbers, isFive), 2);
  EXPECT_EQ(LastIndexOf(none, isFive), -1);
  EXPECT_EQ(MaxIndex(std::vector{3, 9, 9, 1}, [](int n) { return n; }), 1);
  EXPECT_EQ(Next(std::vector{1, 2, 3}, 3), 0);
  EXPECT_EQ(Next(std::vector{1, 2, 3}, 9), 1);
  int x = 0;
  std::vector<int*> pointers{&x, nullptr};
  // A null at the end is handed back but stays in the list, hence the size of 2.
  EXPECT_EQ(Pop(pointers), nullptr);
  EXPECT_EQ(pointers.size(), 2u);
  EXPECT_EQ(Dequeue(pointers), &x);
  EXPECT_THROW(Pop(none), std::out_of_range);
  std::vector<int> many(23);
  auto pieces = Buffer(many, 11);
  EXPECT_EQ(pieces.size(), 3u);
  EXPECT_EQ(pieces.back().size(), 1u);
  using Card = std::pair<int, char>;
  std::vector<Card> cards{{1, 'a'}, {2, 'b'}, {1, 'c'}, {2, 'd'}};
  // Sorting is stable in both directions: with equal keys b stays before d, and a before c.
  EXPECT_EQ(OrderBy(cards, &Card::first, false), (std::vector<Card>{{2, 'b'}, {2, 'd'}, {1, 'a'}, {1, 'c'}}));
  // ThenBy sorts only inside groups of equal first keys and leaves the order of the groups alone.
  EXPECT_EQ(ThenBy(OrderBy(cards, &Card::first), &Card::second, false), (std::vector<Card>{{1, 'c'}, {1, 'a'}, {2, 'd'}, {2, 'b'}}));
  EXPECT_EQ(Distinct(cards, &Card::first), (std::vector<Card>{{1, 'a'}, {2, 'b'}}));
}

TEST_F(Utilities, ValuesTravelAsBytesAndText) {
  EXPECT_EQ(Utility::ConvertByte(int32_t{1}), (Bytes{1, 0, 0, 0}));
  EXPECT_EQ(Utility::ConvertHexStringToByte("0aFF"), (Bytes{10, 255}));
  EXPECT_THROW(Utility::ConvertHexStringToByte("0aF"), std::invalid_argument);
  auto encoded = Utility::ToBase64Json(std::vector<std::string>{"桜"});
  EXPECT_EQ(encoded, "WyJcdTY4NWMiXQ==");
  EXPECT_EQ(Utility::FromBase64<std::vector<std::string>>(encoded), (std::vector<std::string>{"桜"}));
  EXPECT_THROW(Utility::FromBase64<int>("?"), std::invalid_argument);
  Scene scene = Scene::Home;
  // A failed parse overwrites the target with None; it starts as Home so that this shows.
  EXPECT_FALSE(Utility::TryParseEnum("gacha", scene) || Utility::TryParseEnum("49", scene));
  EXPECT_EQ(scene, Scene::None);
}

static Task<> Step(std::string* log, const char* name, bool fails = false) {
  // Waiting a frame first keeps the step from finishing inside the call that started it.
  co_await NextFrame();
  *log += name;
  if (fails) throw std::runtime_error("a step that fails");
}

TEST_F(Utilities, StepsRunOneAfterTheOther) {
  std::string log;
  TaskQueue queue;
  // Starting an empty queue leaves nothing running: what is added later waits for another Start.
  queue.Start();
  // A plain action must call Next itself to let the queue go on; tasks and text loads do so on
  // their own. The action added from inside goes to the end, behind 2 and 3, and so writes 4. The
  // missing text arrives as an empty string.
  queue.Enqueue([&] {
    log += "1";
    queue.Enqueue([&] {
      log += "4";
      queue.Next();
    });
    queue.Next();
  });
  queue.EnqueueTask([&] { return Step(&log, "2"); });
  queue.EnqueueLoadText("missing", [&](std::string text) { log += "3" + text; });
  EXPECT_EQ(log, "");
  queue.Start();
  EXPECT_EQ(log, "1");
  App::Play(0.1);
  EXPECT_EQ(log, "1234");

  int errors = 0;
  LogListener listener([&](const LogEntry& entry) { errors += entry.level == LogLevel::Error; });
  log.clear();
  // A step that throws is logged as one error and halts the queue, so the action behind it stays
  // and Count is 1.
  queue.EnqueueTask([&] { return Step(&log, "5", true); });
  queue.Enqueue([&] { log += "never"; });
  queue.Start();
  auto left = std::make_unique<TaskQueue>();
  left->EnqueueTask([&] { return Step(&log, "6"); });
  left->Enqueue([&] { log += "never"; });
  left->Start();
  // The step under way still finishes and writes 6, but it must not touch the destroyed queue or
  // start its next action.
  left.reset();                                  // whoever held it is gone
  App::Play(0.1);
  EXPECT_EQ(log, "56");
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(queue.Count(), 1u);
}
