/*
 * Checks coroutine tasks: when they run, end, fail and get cancelled. Frames moves the clock and
 * runs the scheduler's phases by hand, so a test decides how many frames pass. The coroutines say
 * words into a trace, and Told returns and clears them. Guards held as locals add a word when
 * their coroutine's frame is destroyed, which makes the end of a task visible in the same order as
 * everything else.
 */
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Trace {
  std::vector<std::string> lines;
  ~Trace() = default;
};
// Global, so that free coroutines and Guard destructors reach the trace of the running test. SetUp
// must point it at the fixture before anything is said.
Trace* trace;
void Say(std::string line) { trace->lines.push_back(std::move(line)); }
struct Guard {
  std::string name;
  explicit Guard(std::string name) : name(std::move(name)) {}
  ~Guard() { Say("~" + name); }
};

class TaskTest : public testing::Test {
protected:
  void SetUp() override {
    Time::Reset(0);
    trace = &lines;
  }
  // Runs while lines still exists, so a Guard destroyed by the reset can still write its word.
  void TearDown() override { Scheduler::Reset(); }
  // Pool work is finished before the tasks phase, so results don't depend on the speed of a
  // thread. Reaping comes after both phases.
  void Frames(int count, double seconds = 1 / 30.0) {
    for (int i = 0; i < count; ++i) {
      Time::Advance(seconds, 0);
      Scheduler::FinishPool();
      Scheduler::Run(Phase::Tasks);
      Scheduler::Run(Phase::EndOfFrame);
      Scheduler::Reap();
    }
  }
  std::string Told() {
    std::string all;
    for (auto& line : lines.lines) all += line + " ";
    lines.lines.clear();
    return all;
  }
  Trace lines;
};

struct Owner : TaskOwner, Mortal {
  std::function<void()> onGone;
  Task<int> Count(std::string name) {
    Guard guard(name);
    co_await NextFrame();
    Say(name + "1");
    co_await NextFrame();
    Say(name + "2");
    co_return 2;
  }
  // After the reset no member may be touched. Say is a free function, and the guard and the
  // parameter live in the coroutine's frame, so they are still valid.
  Task<> EndSelf(std::unique_ptr<Owner>* self) {
    Guard guard("self");
    co_await NextFrame();
    self->reset();
    Say("after");            // its own object is gone, the frame of the coroutine is not
    co_await NextFrame();
    Say("never");
  }
  // The condition is never true, so only cancellation ends this task, and the guard's word shows
  // it.
  Task<> Forever(std::string name) {
    Guard guard(name);
    co_await WaitUntil([] { return false; });
  }
};

Task<> Await(Owner& owner, std::string name) {
  Guard guard("outer");
  Say(std::to_string(co_await owner.Count(name)));
}
// A free function, so the owner's end doesn't end it directly. It only learns of it through the
// inner task it awaits.
Task<> AwaitFree(Ref<Owner> owner) {
  Guard guard("free");
  co_await NextFrame();
  co_await owner->Forever("inner");
  Say("never");
}
Task<> Throw(bool wait) {
  if (wait) co_await NextFrame();
  throw std::runtime_error("broken");
}

}

TEST_F(TaskTest, RunsToItsFirstWaitAndReturnsItsValue) {
  Owner owner;
  Forget(Await(owner, "a"));
  EXPECT_EQ(Told(), "");
  Frames(2);
  // The guard of Count goes before the awaiting task gets the value, hence "~a" before "2".
  EXPECT_EQ(Told(), "a1 a2 ~a 2 ~outer ");
}

TEST_F(TaskTest, EndsWhereItWaitsWhenItsOwnerGoes) {
  auto owner = std::make_unique<Owner>();
  Forget(AwaitFree(owner.get()));
  // Brings the outer task past its first wait and into Forever, which belongs to the owner.
  Frames(1);
  owner.reset();
  EXPECT_EQ(Told(), "~inner ");
  Frames(1);                       // whoever awaited it goes on as cancelled
  EXPECT_EQ(Told(), "~free ");

  Forget(AwaitFree(nullptr));      // never set: an error, not a quiet end
  int errors = 0;
  LogListener listener([&](auto& entry) { errors += entry.level == LogLevel::Error; });
  Frames(1);
  EXPECT_EQ(errors, 1);
}

TEST_F(TaskTest, MayDestroyItsOwnObject) {
  auto owner = std::make_unique<Owner>();
  Forget(owner->EndSelf(&owner));
  Frames(1);
  // The coroutine runs on to its next wait before it is ended, so "after" precedes "~self" and
  // "never" is not reached.
  EXPECT_EQ(Told(), "after ~self ");
  Frames(2);
  EXPECT_EQ(Told(), "");
}

TEST_F(TaskTest, DroppedTaskEndsAndErrorsAreReportedOnce) {
  std::vector<std::string> errors;
  LogListener listener([&](auto& entry) {
    if (entry.level == LogLevel::Error) errors.push_back(entry.message);
  });
  Owner owner;
  {
    // The handle keeps the task alive. Leaving the block destroys it and ends the coroutine at its
    // wait.
    auto dropped = owner.Forever("dropped");
    Frames(1);
  }
  EXPECT_EQ(Told(), "~dropped ");
  Forget(Throw(false));
  Forget(Throw(true));
  { auto finished = Throw(false); }
  Frames(1);
  // One error each from the task that throws at once, the one that throws after a frame, and the
  // one dropped after it had failed. An error caught by an awaiting task, as below, adds none.
  EXPECT_EQ(errors.size(), 3u);
  auto catching = []() -> Task<> {
    try {
      co_await Throw(true);
    } catch (std::runtime_error&) { Say("caught"); }
  };
  Forget(catching());
  Frames(1);
  EXPECT_EQ(Told(), "caught ");
  EXPECT_EQ(errors.size(), 3u);
}

TEST_F(TaskTest, WaitsFollowTheirClocksAndTokens) {
  // The child is linked to the source's token, so cancelling the source ends waits on the child.
  CancelSource source, child(source.Token());
  auto wait = [](auto wait, std::string name) -> Task<> {
    try {
      co_await wait;
      Say(name);
    } catch (Canceled&) { Say(name + "!"); }
  };
  Time::SetScale(0);
  Frames(1);
  Forget(wait(Delay(0), "zero"));
  Forget(wait(Delay(0.1), "scaled"));
  Forget(wait(DelayUnscaled(0.1), "unscaled"));
  Forget(wait(DelayFrames(2), "frames"));
  Forget(wait(DelayUnscaled(9, child), "cancelled"));
  Frames(1);
  // Scaled time stands still, but a delay of zero needs none to pass.
  EXPECT_EQ(Told(), "zero ");
  source.Cancel();
  Frames(1);
  EXPECT_EQ(Told(), "frames cancelled! ");
  Frames(1);
  // This is the third frame of 1/30 second, which makes up the 0.1. The scaled wait has not moved
  // yet.
  EXPECT_EQ(Told(), "unscaled ");
  Time::SetScale(1);
  Frames(4);
  EXPECT_EQ(Told(), "scaled ");
}

TEST_F(TaskTest, TogetherFirstAndPool) {
  Owner owner;
  auto all = [](Owner* owner) -> Task<> {
    try {
      co_await WhenAll(owner->Forever("a"), Throw(true));
    } catch (std::runtime_error&) { Say("failed"); }
    // WhenAny returns the index of the first task to finish, here 1, and ends the other, so "~b"
    // comes before it. The lambda is a temporary that captures nothing; captures would be gone
    // when the coroutine resumes.
    Say(std::to_string(co_await WhenAny(owner->Forever("b"), [](int) -> Task<> { co_await NextFrame(); }(0))));
    Say(std::to_string(co_await OnPool([] { return 42; })));
  };
  Forget(all(&owner));
  Frames(4);
  EXPECT_EQ(Told(), "~a failed ~b 1 42 ");
}

TEST_F(TaskTest, SourceAnswersOnceAndWakesInsideTheCall) {
  TaskSource<int> source;
  // The source is passed by value, and both copies share one answer.
  auto ask = [](TaskSource<int> source) -> Task<> { Say(std::to_string(co_await source)); };
  Forget(ask(source));
  Forget(ask(source));
  // Set resumes the waiting tasks before it returns, so no frame is needed before the check. The
  // second Set returns false and wakes nobody.
  EXPECT_TRUE(source.Set(7));
  EXPECT_FALSE(source.Set(8));
  EXPECT_EQ(Told(), "7 7 ");
}
