#pragma once
// Coroutines that live with the frame loop.
//
//   Task<int> HomeView::CountAsync(Ref<Text> label) {       // takes its arguments by value
//     co_await Delay(0.5f);
//     label->SetText("…");
//     co_return 3;
//   }
//
// A task starts at once and runs to its first real wait. Whoever awaits it owns it; any other is handed over with
// Forget(). A member coroutine of a component (or of any TaskOwner) ends where it waits when its object goes; a free
// one holds Refs by value and ends quietly when it uses one whose object is gone. So everything that must be given
// back is an object with a destructor. A capturing lambda must not be a coroutine.
#include "Handle.h"
#include "List.h"
#include <cassert>
#include <coroutine>
#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <variant>
#include <vector>

namespace Engine {

// When in a frame a wait goes on. See App.h for the order of a frame.
enum class Phase { Tasks, Routines, EndOfFrame, Count };

struct Canceled : QuietEnd {
  const char* what() const noexcept override { return "cancelled"; }
};

// ---- cancelling

class CancelToken {
public:
  CancelToken() = default;
  bool IsCanceled() const { return state && state->canceled; }
  void ThrowIfCanceled() const {
    if (IsCanceled()) throw Canceled{};
  }
  // Runs once, inside the call that cancels; at once when that has been already. It goes with the returned holder.
  [[nodiscard]] std::shared_ptr<void> OnCancel(std::function<void()> action) const;

private:
  friend class CancelSource;
  struct State {
    bool canceled = false;
    std::vector<std::weak_ptr<std::function<void()>>> actions;
  };
  std::shared_ptr<State> state;
};

class CancelSource {
public:
  CancelSource() { token.state = std::make_shared<CancelToken::State>(); }
  explicit CancelSource(const CancelToken& parent) : CancelSource() { Link(parent); }
  void Link(const CancelToken& parent);        // cancelled together with it
  void Cancel();
  void Renew() { *this = CancelSource(); }     // for the next piece of work; does not cancel the last one
  bool IsCanceled() const { return token.IsCanceled(); }
  const CancelToken& Token() const { return token; }
  operator const CancelToken&() const { return token; }

private:
  CancelToken token;
  std::vector<std::shared_ptr<void>> links;
};

// ---- the machinery behind a task

class TaskPromise;

// Whose member coroutines end with it. Components are task owners.
class TaskOwner {
public:
  TaskOwner() = default;
  TaskOwner(const TaskOwner&) {}
  TaskOwner& operator=(const TaskOwner&) { return *this; }
  virtual ~TaskOwner() { EndTasks(); }
  void EndTasks();

private:
  friend class TaskPromise;
  LinkedList<TaskPromise> tasks;
};

// Something a coroutine waits for in the frame loop: asked once a frame whether it is due.
class Waiter : public ListLink {
public:
  virtual ~Waiter() = default;
  virtual bool IsDue() = 0;
  std::coroutine_handle<> waiting;
};

namespace Scheduler {
void Wait(Waiter& waiter, Phase phase);
void Run(Phase phase);                    // resumes what is due; what starts to wait meanwhile has its turn next frame
void Reap();                              // frees coroutines that were ended while they ran
void FinishPool();                        // waits for the worker threads and hands their results over (stepped runs)
void DeliverPool();                       // hands over what the worker threads have finished
void Reset();                             // drops everything that waits or runs unowned
void OnPool(std::function<void()> work, std::function<void()> deliver);
void Forget(std::coroutine_handle<> handle, TaskPromise& promise, std::source_location from);
}

class TaskHandle;
class TaskWait;
void Forget(TaskHandle task, std::source_location from);

class TaskPromise : public ListLink {
public:
  template<class... Args> TaskPromise(Args&... args) {
    if constexpr (sizeof...(args) > 0) Adopt(args...);
  }
  TaskPromise(const TaskPromise&) = delete;

  std::suspend_never initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept { return promise.Finish(); }
    void await_resume() noexcept {}
    TaskPromise& promise;
  };
  Final final_suspend() noexcept { return {*this}; }
  void unhandled_exception() noexcept { error = std::current_exception(); }

  // Every wait passes through here, so that a coroutine ended while it ran stops at its next wait.
  template<class Inner> struct Guarded {
    Inner inner;
    TaskPromise& promise;
    bool await_ready() { return !promise.ended && inner.await_ready(); }
    auto await_suspend(std::coroutine_handle<> handle) -> std::coroutine_handle<> {
      promise.running = false;
      if (promise.ended) {
        promise.Bury();
        return std::noop_coroutine();
      }
      if constexpr (std::is_same_v<decltype(inner.await_suspend(handle)), bool>) {
        if (inner.await_suspend(handle)) return std::noop_coroutine();
        promise.running = true;
        return handle;
      } else {
        inner.await_suspend(handle);
        return std::noop_coroutine();
      }
    }
    decltype(auto) await_resume() {
      promise.running = true;
      return inner.await_resume();
    }
  };
  template<class Awaited> auto await_transform(Awaited&& awaited) {
    if constexpr (requires { std::forward<Awaited>(awaited).operator co_await(); })
      return Guarded<decltype(std::forward<Awaited>(awaited).operator co_await())>{
        std::forward<Awaited>(awaited).operator co_await(), *this};
    else return Guarded<Awaited>{std::forward<Awaited>(awaited), *this};
  }

  std::coroutine_handle<> self;
  std::exception_ptr error;

private:
  friend class TaskHandle;
  friend class TaskWait;
  friend class TaskOwner;
  friend void Forget(TaskHandle, std::source_location);
  friend void Scheduler::Forget(std::coroutine_handle<>, TaskPromise&, std::source_location);
  friend void Scheduler::Reap();
  friend void Scheduler::Reset();
  template<class First, class... Rest> void Adopt(First& first, Rest&...) {
    if constexpr (std::is_base_of_v<TaskOwner, First>) static_cast<TaskOwner&>(first).tasks.PushBack(*this);
  }
  std::coroutine_handle<> Finish() noexcept;   // what runs next when this one is done
  void End();                                  // frees the coroutine, or as soon as it stops running
  void Bury();

  TaskHandle* holder = nullptr;
  Waiter* awaiter = nullptr;         // of the coroutine that awaits this one
  std::optional<std::source_location> forgottenAt;
  bool running = true;
  bool done = false;
  bool ended = false;
};

// Owns a coroutine. Destroying it ends the task.
class [[nodiscard]] TaskHandle {
public:
  TaskHandle() = default;
  explicit TaskHandle(TaskPromise& made) : promise(&made) { made.holder = this; }
  TaskHandle(TaskHandle&& other) noexcept { *this = std::move(other); }
  TaskHandle& operator=(TaskHandle&& other) noexcept;
  ~TaskHandle() { Cancel(); }
  bool IsDone() const { return !promise || promise->done; }     // also when it was ended from outside
  bool IsRunning() const { return promise && !promise->done; }
  void Cancel();

protected:
  friend class TaskPromise;
  friend class TaskOwner;
  friend class TaskWait;
  friend void Forget(TaskHandle task, std::source_location from);
  TaskPromise* promise = nullptr;
  bool cut = false;                  // the coroutine was ended while this held it
};

// Lets a task run by itself until it ends or its owner goes. Its errors go to the log with the place of this call.
void Forget(TaskHandle task, std::source_location from = std::source_location::current());

template<class T> struct TaskValue : TaskPromise {
  using TaskPromise::TaskPromise;
  std::optional<T> value;
  template<class U> void return_value(U&& given) { value.emplace(std::forward<U>(given)); }
  T Take() { return std::move(*value); }
};
template<> struct TaskValue<void> : TaskPromise {
  using TaskPromise::TaskPromise;
  void return_void() {}
  void Take() {}
};

class TaskWait : public Waiter {
public:
  explicit TaskWait(TaskHandle& task) : task(task) {}
  TaskWait(const TaskWait& other) : Waiter(), task(other.task) {}
  ~TaskWait();
  bool await_ready() const { return task.IsDone(); }
  void await_suspend(std::coroutine_handle<> handle);
  bool IsDue() override { return true; }

protected:
  // Throws what the task threw, or Canceled when it was ended. False for a task that never was.
  bool Check() const;
  TaskPromise* Promise() const { return task.promise; }
  TaskHandle& task;
};

template<class T = void> class [[nodiscard]] Task : public TaskHandle {
public:
  struct promise_type : TaskValue<T> {
    using TaskValue<T>::TaskValue;
    Task get_return_object() {
      this->self = std::coroutine_handle<promise_type>::from_promise(*this);
      return Task(*this);
    }
  };
  Task() = default;
  using Value = T;

  class Wait : public TaskWait {
  public:
    using TaskWait::TaskWait;
    T await_resume() {
      if constexpr (std::is_void_v<T>) Check();
      else {
        if (!Check()) throw Canceled{};
        return static_cast<promise_type*>(Promise())->Take();
      }
    }
  };
  Wait operator co_await() { return Wait(*this); }

private:
  friend struct promise_type;
  explicit Task(TaskPromise& made) : TaskHandle(made) {}
};

// ---- waits of the frame loop

class FrameWait : public Waiter {
public:
  FrameWait(Phase phase, CancelToken token) : phase(phase), token(std::move(token)) {}
  FrameWait(const FrameWait& other) : Waiter(), phase(other.phase), token(other.token) {}
  bool await_ready() const { return token.IsCanceled(); }
  void await_suspend(std::coroutine_handle<> handle) {
    waiting = handle;
    Scheduler::Wait(*this, phase);
  }
  void await_resume() const { token.ThrowIfCanceled(); }
  bool IsDue() override { return true; }

protected:
  Phase phase;
  CancelToken token;
};

inline FrameWait NextFrame(CancelToken token = {}) { return {Phase::Tasks, std::move(token)}; }
inline FrameWait EndOfFrame(CancelToken token = {}) { return {Phase::EndOfFrame, std::move(token)}; }

class Delay : public FrameWait {            // scaled seconds; 0 lasts until the next frame
public:
  explicit Delay(double seconds, CancelToken token = {}, Phase phase = Phase::Tasks);
  bool IsDue() override;

protected:
  Delay(double end, bool scaled, CancelToken token, Phase phase) : FrameWait(phase, std::move(token)), end(end), scaled(scaled) {}
  double end;
  bool scaled;
};
class DelayUnscaled : public Delay {
public:
  explicit DelayUnscaled(double seconds, CancelToken token = {}, Phase phase = Phase::Tasks);
};
class DelayFrames : public FrameWait {
public:
  explicit DelayFrames(int frames, CancelToken token = {}, Phase phase = Phase::Tasks);
  bool IsDue() override;

private:
  int64_t end;
};
class WaitUntil : public FrameWait {        // looks at once, then once a frame
public:
  explicit WaitUntil(std::function<bool()> condition, CancelToken token = {}, Phase phase = Phase::Tasks)
    : FrameWait(phase, std::move(token)), condition(std::move(condition)) {}
  WaitUntil(const WaitUntil& other) : FrameWait(other), condition(other.condition) {}
  bool await_ready() { return FrameWait::await_ready() || condition(); }
  bool IsDue() override;
  void await_resume() const {
    if (error) std::rethrow_exception(error);
    FrameWait::await_resume();
  }

private:
  std::function<bool()> condition;
  std::exception_ptr error;
};

// ---- a value that somebody else will give

template<class T = std::monostate> class TaskSource {
  struct State {
    std::optional<T> value;
    std::exception_ptr error;
    LinkedList<Waiter> waiters;
  };

public:
  TaskSource() : state(std::make_shared<State>()) {}
  // The first answer wins; later ones return false. Waiting coroutines go on inside the call.
  bool Set(T value = {}) {
    if (state->value || state->error) return false;
    state->value = std::move(value);
    Wake();
    return true;
  }
  bool Fail(std::exception_ptr error) {
    if (state->value || state->error) return false;
    state->error = std::move(error);
    Wake();
    return true;
  }
  bool Cancel() { return Fail(std::make_exception_ptr(Canceled{})); }
  bool IsSet() const { return state->value || state->error; }

  class Wait : public Waiter {
  public:
    explicit Wait(std::shared_ptr<State> state) : state(std::move(state)) {}
    Wait(const Wait& other) : Waiter(), state(other.state) {}
    bool await_ready() const { return state->value || state->error; }
    void await_suspend(std::coroutine_handle<> handle) {
      waiting = handle;
      state->waiters.PushBack(*this);
    }
    T await_resume() const {
      if (state->error) std::rethrow_exception(state->error);
      return *state->value;
    }
    bool IsDue() override { return await_ready(); }

  private:
    std::shared_ptr<State> state;
  };
  Wait operator co_await() const { return Wait(state); }

private:
  void Wake() {
    auto kept = state;          // a waiter may destroy this source
    while (!kept->waiters.Empty()) {
      Waiter& waiter = kept->waiters.Front();
      waiter.Unlink();
      waiter.waiting.resume();
    }
  }
  std::shared_ptr<State> state;
};

// ---- together and apart

// Ends when all have ended. When one fails, the others are ended and the failure goes on.
inline Task<> WhenAll(std::vector<Task<>> tasks) {
  TaskSource<> failed;
  size_t open = tasks.size();
  auto run = [](Task<> task, TaskSource<> end, size_t* left) -> Task<> {
    try {
      co_await task;
    } catch (...) {
      end.Fail(std::current_exception());
      co_return;
    }
    if (--*left == 0) end.Set();
  };
  std::vector<Task<>> running;
  for (auto& task : tasks) running.push_back(run(std::move(task), failed, &open));
  if (open > 0) co_await failed;
}
template<class... Tasks> Task<> WhenAll(Task<> first, Tasks... others) {
  std::vector<Task<>> tasks;
  tasks.push_back(std::move(first));
  (tasks.push_back(std::move(others)), ...);
  return WhenAll(std::move(tasks));
}

// The number of the first to end; the others are ended. A failure of the first one goes on.
inline Task<int> WhenAny(std::vector<Task<>> tasks) {
  TaskSource<int> first;
  auto run = [](Task<> task, TaskSource<int> end, int index) -> Task<> {
    try {
      co_await task;
    } catch (...) {
      end.Fail(std::current_exception());
      co_return;
    }
    end.Set(index);
  };
  std::vector<Task<>> running;
  for (size_t i = 0; i < tasks.size(); ++i) running.push_back(run(std::move(tasks[i]), first, static_cast<int>(i)));
  co_return co_await first;
}
template<class... Tasks> Task<int> WhenAny(Task<> first, Tasks... others) {
  std::vector<Task<>> tasks;
  tasks.push_back(std::move(first));
  (tasks.push_back(std::move(others)), ...);
  return WhenAny(std::move(tasks));
}

// ---- work on another thread: it must touch nothing of the game. Goes on in the frame loop with the result.

template<class Work> auto OnPool(Work work) -> Task<std::invoke_result_t<Work&>> {
  using Result = std::invoke_result_t<Work&>;
  using Held = std::conditional_t<std::is_void_v<Result>, std::monostate, Result>;
  struct Job {
    Work work;
    std::optional<Held> result;
    std::exception_ptr error;
  };
  auto job = std::make_shared<Job>(Job{std::move(work), {}, {}});
  TaskSource<> done;
  Scheduler::OnPool(
    [job] {
      try {
        if constexpr (std::is_void_v<Result>) {
          job->work();
          job->result.emplace();
        } else job->result.emplace(job->work());
      } catch (...) { job->error = std::current_exception(); }
    },
    [done]() mutable { done.Set(); });
  co_await done;
  if (job->error) std::rethrow_exception(job->error);
  if constexpr (!std::is_void_v<Result>) co_return std::move(*job->result);
}

}
