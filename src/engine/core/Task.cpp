/*
 * Runs coroutine tasks in step with the frames and gives heavy work to a few threads. A wait puts
 * its Waiter into the list of a phase, and Scheduler::Run resumes those that are due. A finished
 * task hands control to whoever awaits it; one that is ended while it runs goes to the graveyard
 * until Reap. Pool jobs work on a thread, but deliver on the one that calls DeliverPool. Only the
 * pool locks.
 */
#include "Task.h"
#include "Clock.h"
#include "Log.h"
#include <algorithm>
#include <array>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <openssl/crypto.h>
#include <thread>
#include <unistd.h>

namespace Engine {

// ---- cancelling

std::shared_ptr<void> CancelToken::OnCancel(std::function<void()> action) const {
  if (!state) return nullptr;
  if (state->canceled) {
    action();
    return nullptr;
  }
  // Only the caller holds the action strongly, the state keeps a weak pointer. Dropping the
  // returned pointer withdraws the action, and the next line clears out such leftovers.
  auto kept = std::make_shared<std::function<void()>>(std::move(action));
  std::erase_if(state->actions, [](auto& old) { return old.expired(); });
  state->actions.push_back(kept);
  return kept;
}

void CancelSource::Link(const CancelToken& parent) {
  std::weak_ptr<CancelToken::State> own = token.state;
  // If the parent is already canceled, OnCancel runs this at once and the child starts out
  // canceled.
  links.push_back(parent.OnCancel([own] {
    if (auto state = own.lock()) {
      CancelSource source;
      source.token.state = state;
      source.Cancel();
    }
  }));
}

void CancelSource::Cancel() {
  auto state = token.state;
  if (state->canceled) return;
  // Set before the actions run: a nested Cancel returns at once, and an OnCancel called by an
  // action runs its own action immediately.
  state->canceled = true;
  auto actions = std::move(state->actions);
  for (auto& weak : actions)
    if (auto action = weak.lock()) (*action)();
}

// ---- tasks

static LinkedList<TaskPromise>& Graveyard() {
  static LinkedList<TaskPromise> list;
  return list;
}
static LinkedList<TaskPromise>& Unowned() {
  static LinkedList<TaskPromise> list;
  return list;
}

static void Report(const std::exception_ptr& error, const std::source_location& from) {
  auto origin = from.line() ? fmt::format("{}:{}", from.file_name(), from.line()) : std::string{};
  try {
    std::rethrow_exception(error);
  } catch (const QuietEnd&) {
  } catch (const std::exception& problem) {
    WriteLog(LogLevel::Error, fmt::format("a task failed: {}", problem.what()), origin);
  } catch (...) { WriteLog(LogLevel::Error, "a task failed", origin); }
}

// Returns the coroutine that goes on. An ended task is buried, an awaited one resumes its awaiter,
// a forgotten one reports its error and destroys itself, after which no member may be touched.
// Otherwise the frame stays, with its result or error, until its handle asks or goes.
std::coroutine_handle<> TaskPromise::Finish() noexcept {
  running = false;
  done = true;
  Unlink();
  if (ended) {
    Bury();
    return std::noop_coroutine();
  }
  if (auto next = awaiter) {
    awaiter = nullptr;
    next->Unlink();
    return next->waiting;
  }
  if (forgottenAt) {
    if (error) Report(error, *forgottenAt);
    self.destroy();
  }
  return std::noop_coroutine();
}

void TaskPromise::Bury() { Graveyard().PushBack(*this); }

void TaskPromise::End() {
  if (holder) {
    holder->promise = nullptr;
    holder->cut = true;
    holder = nullptr;
  }
  // Whoever awaits it goes on with Canceled in the next frame, unless it ends as well.
  if (auto left = std::exchange(awaiter, nullptr)) Scheduler::Wait(*left, Phase::Tasks);
  Unlink();
  // A running coroutine cannot lose its frame under its own feet, so it is only marked; Finish
  // then buries it.
  if (running) ended = true;
  else self.destroy();
}

TaskHandle& TaskHandle::operator=(TaskHandle&& other) noexcept {
  if (this == &other) return *this;
  Cancel();
  promise = std::exchange(other.promise, nullptr);
  cut = other.cut;
  if (promise) promise->holder = this;
  return *this;
}

void TaskHandle::Cancel() {
  if (!promise) return;
  if (promise->done) {
    auto finished = std::exchange(promise, nullptr);
    if (finished->error) Report(finished->error, std::source_location{});   // nobody asked for its result
    finished->self.destroy();
    return;
  }
  promise->End();
}

void Forget(TaskHandle task, std::source_location from) {
  auto promise = task.promise;
  if (!promise) return;
  if (promise->done) {
    if (promise->error) Report(std::exchange(promise->error, nullptr), from);
    return;
  }
  task.promise = nullptr;
  Scheduler::Forget(promise->self, *promise, from);
}

void Scheduler::Forget(std::coroutine_handle<>, TaskPromise& promise, std::source_location from) {
  promise.holder = nullptr;
  promise.forgottenAt = from;
  if (!promise.IsLinked()) Unowned().PushBack(promise);
}

// Ending one task may end or start others, so the front is asked for anew each time instead of
// walking the list.
void TaskOwner::EndTasks() {
  while (!tasks.Empty()) tasks.Front().End();
}

TaskWait::~TaskWait() {
  // When the awaiting side goes first, the task must forget it, or Finish would resume a frame
  // that no longer exists.
  if (task.promise && task.promise->awaiter == this) task.promise->awaiter = nullptr;
}

void TaskWait::await_suspend(std::coroutine_handle<> handle) {
  waiting = handle;
  task.promise->awaiter = this;
}

bool TaskWait::Check() const {
  if (task.cut) throw Canceled{};
  if (!task.promise) return false;
  if (task.promise->error) std::rethrow_exception(std::exchange(task.promise->error, nullptr));
  return true;
}

// ---- waits

Delay::Delay(double seconds, CancelToken token, Phase phase) : Delay(Time::ScaledSeconds() + seconds, true, std::move(token), phase) {}
DelayUnscaled::DelayUnscaled(double seconds, CancelToken token, Phase phase)
  : Delay(Time::Seconds() + seconds, false, std::move(token), phase) {}
// A canceled token counts as due, so the waiter wakes at the next check instead of sleeping on.
// Delay(0.5) begun at 10.0 ends at 10.5 and is due from 10.499999.
bool Delay::IsDue() {
  constexpr double rounding = 1e-6;    // frames add up to a hair less than the seconds they stand for
  return token.IsCanceled() || (scaled ? Time::ScaledSeconds() : Time::Seconds()) >= end - rounding;
}
bool WaitUntil::IsDue() {
  // Run calls this with the rest of the round in a local list, so an exception must not get out.
  // It is kept in `error`, and the waiter counts as due.
  try {
    return token.IsCanceled() || condition();
  } catch (...) {
    error = std::current_exception();
    return true;
  }
}
DelayFrames::DelayFrames(int frames, CancelToken token, Phase phase) : FrameWait(phase, std::move(token)), end(Time::Frame() + frames) {}
bool DelayFrames::IsDue() { return token.IsCanceled() || Time::Frame() >= end; }

// ---- the frame loop's lists and the worker threads

namespace {
std::array<LinkedList<Waiter>, static_cast<size_t>(Phase::Count)>& Waiting() {
  static std::array<LinkedList<Waiter>, static_cast<size_t>(Phase::Count)> lists;
  return lists;
}

class Pool {
public:
  explicit Pool(Pool* original) {
    if (original) finished = std::move(original->finished);
  }
  ~Pool() {
    {
      std::lock_guard lock(guard);
      closing = true;
    }
    wake.notify_all();
    for (auto& thread : threads) thread.join();
  }
  void Add(std::function<void()> work, std::function<void()> deliver) {
    std::lock_guard lock(guard);
    if (threads.empty())
      for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 4u); ++i) threads.emplace_back([this] { Work(); });
    ++open;
    jobs.push_back({std::move(work), std::move(deliver), ++asked});
    wake.notify_one();
  }
  void Deliver() {
    std::vector<Job> ready;
    {
      std::lock_guard lock(guard);
      ready.swap(finished);
    }
    // In the order of asking: a stepped run is twice the same, whichever thread was faster.
    std::ranges::sort(ready, {}, &Job::number);
    for (auto& job : ready) job.deliver();
  }
  void Finish() {
    std::unique_lock lock(guard);
    idle.wait(lock, [this] { return open == 0; });
  }
  void Drop() {
    std::unique_lock lock(guard);
    // Jobs not yet begun are no longer waited for. With 5 open and 3 of them queued, 2 remain, and
    // `finished` is cleared only after these have put themselves there.
    open -= static_cast<int>(jobs.size());
    jobs.clear();
    idle.wait(lock, [this] { return open == 0; });
    finished.clear();
  }

private:
  struct Job {
    std::function<void()> work, deliver;
    int64_t number;
  };
  void Work() {
    std::unique_lock lock(guard);
    while (true) {
      wake.wait(lock, [this] { return closing || !jobs.empty(); });
      if (closing) return;
      Job job = std::move(jobs.front());
      jobs.erase(jobs.begin());
      lock.unlock();
      // Runs without the lock, so other threads can take jobs meanwhile. The work must keep its
      // exceptions to itself: one that left this thread would terminate the process.
      job.work();
      job.work = nullptr;
      lock.lock();
      finished.push_back(std::move(job));
      // Counted down only once the job is in `finished`, so a Deliver right after Finish misses
      // none.
      if (--open == 0) idle.notify_all();
    }
  }
  std::mutex guard;
  std::condition_variable wake, idle;
  std::vector<Job> jobs;
  std::vector<Job> finished;
  std::vector<std::thread> threads;
  int64_t asked = 0;
  int open = 0;
  bool closing = false;
};
// A copy of the process has none of its threads: it begins with its own, and with what the others had finished.
Pool& Workers() {
  // Begun first, the cipher library cleans up last: what it keeps for each thread goes with the thread.
  [[maybe_unused]] static const int ciphers = OPENSSL_init_crypto(OPENSSL_INIT_LOAD_CONFIG, nullptr);
  static std::unique_ptr<Pool> pool;
  static pid_t process = 0;
  // Runs just before the process is copied: with all jobs finished, none is lost halfway in a
  // thread that the copy does not have.
  [[maybe_unused]] static const int copying = pthread_atfork([] { Workers().Finish(); }, nullptr, nullptr);
  if (process != getpid()) {
    process = getpid();
    // Released and not destroyed, because the old pool's destructor would join threads that do not
    // exist in this process.
    pool = std::make_unique<Pool>(pool.release());
  }
  return *pool;
}
}

namespace Scheduler {

void Wait(Waiter& waiter, Phase phase) { Waiting()[static_cast<size_t>(phase)].PushBack(waiter); }

void Run(Phase phase) {
  auto& waiting = Waiting()[static_cast<size_t>(phase)];
  LinkedList<Waiter> round;
  // The round takes the whole list first. A waiter that is not due, or a task that waits again,
  // goes into `waiting` and is looked at in the next Run, so this loop comes to an end.
  round.Splice(waiting);
  while (!round.Empty()) {
    Waiter& waiter = round.Front();
    waiter.Unlink();
    if (waiter.IsDue()) waiter.waiting.resume();   // the waiter may be gone after this
    else waiting.PushBack(waiter);
  }
}

void Reap() {
  while (!Graveyard().Empty()) {
    auto& promise = Graveyard().Front();
    promise.Unlink();
    promise.self.destroy();
  }
}

void OnPool(std::function<void()> work, std::function<void()> deliver) { Workers().Add(std::move(work), std::move(deliver)); }
void DeliverPool() { Workers().Deliver(); }
void FinishPool() {
  Workers().Finish();
  Workers().Deliver();
}

void Reset() {
  while (!Unowned().Empty()) Unowned().Front().End();
  // After the tasks have ended, so that no result is delivered to one of them; Reap comes last,
  // for those that were buried on the way.
  Workers().Drop();
  Reap();
}

}

}
