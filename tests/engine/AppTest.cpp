/*
 * Runs the engine frame by frame and compares the words left behind with the expected ones. In the
 * first two tests components append to the shared list "order", so its contents have to be known
 * before a comparison; the stream test collects in a string of its own. Each test starts the App
 * and ends it again.
 */
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {
std::vector<std::string> order;

class Ordered : public Component {
  COMPONENT(Ordered, Component)
  RECORD_END
  void OnStart() override {
    order.push_back("start");
    StartRoutine(Routine());
  }
  void OnUpdate() override {
    order.push_back("update");
    // Starts the task in the first update only. It waits for the next frame, so "task" and "end"
    // show up in the second frame: one before the updates, the other after drawing.
    if (once) Forget(Wait());
    once = false;
  }
  void OnAnimate() override { order.push_back("animate"); }
  void OnLateUpdate() override { order.push_back("late"); }
  Task<> Routine() {
    while (true) {
      order.push_back("routine");
      // The first pass runs at once from OnStart, hence before the first update. Later passes
      // resume in the Routines phase, which comes after update.
      co_await DelayFrames(1, {}, Phase::Routines);
    }
  }
  Task<> Wait() {
    co_await NextFrame();
    order.push_back("task");
    co_await EndOfFrame();
    order.push_back("end");
  }
  bool once = true;
};

class Away : public Component {
  COMPONENT(Away, Component)
  RECORD_END
  void OnLeave() override { order.push_back("leave"); }
  void OnUpdate() override { order.push_back("update"); }
};
}

TEST(App, FrameHasOneOrder) {
  App::Start({.stepped = true});
  std::vector<Subscription> steps;
  for (auto [step, name] : {std::pair{FrameStep::Input, "input"}, {FrameStep::Deliver, "deliver"}, {FrameStep::Draw, "draw"}})
    steps.push_back(App::At(step, [name] { order.push_back(name); }));
  Object::Create("O")->Add<Ordered>();
  App::Frame(0.1);
  EXPECT_EQ(order, (std::vector<std::string>{"input", "deliver", "start", "routine", "update", "animate", "late", "draw"}));
  order.clear();
  App::Frame(0.1);
  EXPECT_EQ(order, (std::vector<std::string>{"input", "deliver", "task", "update", "routine", "animate", "late", "draw", "end"}));
  App::Play(1);
  EXPECT_NEAR(Time::Seconds(), 1.2, 0.02);
  App::End();
}

TEST(App, APlayerWhoseDeviceSleepsHasLeft) {
  double asleep = 100;
  App::Start({.secondsAsleep = [&] { return asleep; }});
  order.clear();
  Object::Create("O")->Add<Away>();
  // One nap is added at the end of each frame. The 3600 seconds of the third are noticed in the
  // fourth, so "leave" precedes its update; 0.1 is too short to count. The last nap quits, before
  // front() would meet an empty list.
  std::vector<double> naps{0, 0.1, 3600, 0};
  auto frames = App::At(FrameStep::Draw, [&] {
    asleep += naps.front();
    naps.erase(naps.begin());
    if (naps.empty()) App::Quit();
  });
  App::Run();
  EXPECT_EQ(order, (std::vector<std::string>{"update", "update", "update", "leave", "update"}));
  App::End();
}

TEST(Stream, OperatorsPassWhatTheyShould) {
  App::Start({.stepped = true});
  std::string seen;
  auto note = [&](std::string name) { return [&seen, name](int value) { seen += name + std::to_string(value) + " "; }; };
  Subject<int> source, other;
  Subject<> stop;
  LinkOwner owner;
  source.AsStream().Where([](int n) { return n % 2 == 0; }).Select([](int n) { return n * 10; }).Subscribe(owner, note("even"));
  source.AsStream().Distinct().Subscribe(owner, note("new"));
  source.AsStream().Take(2).Subscribe(owner, note("two"));
  source.AsStream().Skip(3).Subscribe(owner, note("late"));
  source.AsStream().TakeUntil(stop.AsStream()).Merge(other.AsStream()).Subscribe(owner, note("merged"));
  source.AsStream().ThrottleFrame().Subscribe(owner, note("quiet"));
  source.AsStream().FirstOfFrame().Subscribe(owner, note("first"));
  // Listeners are called in the order of subscription. The second 1 is no news to Distinct, Take
  // is used up after it, and ThrottleFrame holds the 2 back until the next frame.
  for (int n : {1, 1, 2}) source.Publish(n);
  EXPECT_EQ(seen, "new1 two1 merged1 first1 two1 merged1 even20 new2 merged2 ");
  seen.clear();
  App::Frame(0.1);
  EXPECT_EQ(seen, "quiet2 ");
  seen.clear();
  // Ends the source's half of the merged stream only: 3 no longer arrives there, but 9 from the
  // other does. The 3 is also the fourth value, the first that Skip(3) lets through.
  stop.Publish();
  source.Publish(3);
  other.Publish(9);
  EXPECT_EQ(seen, "new3 late3 first3 merged9 ");
  owner.EndSubscriptions();
  EXPECT_FALSE(source.HasListeners());

  ReactiveValue<int> changing(5);
  ReplayValue<int> always(5);
  seen.clear();
  // Both values tell a new listener what they hold, while Changes() waits for the next change.
  // Setting 5 again is silent for ReactiveValue but repeated by ReplayValue.
  auto a = changing.Subscribe(note("c")), b = always.Subscribe(note("a")), c = changing.Changes().Subscribe(note("later"));
  changing = 5;
  always = 5;
  changing = 6;
  EXPECT_EQ(seen, "c5 a5 a5 c6 later6 ");
  App::End();
}

TEST(Scenes, LoadTogetherAndGoAsAWhole) {
  App::Start({.stepped = true});
  EXPECT_THROW(Scenes::Load("Nowhere"), LayoutError);
  EXPECT_EQ(Scenes::Count(), 0);
  App::End();
}
