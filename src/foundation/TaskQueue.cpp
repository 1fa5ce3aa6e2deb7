/*
 * Runs queued steps from the front of a deque, one per call of RunNext. A plain step has to call
 * Next itself, while a task step moves the queue on when its coroutine finishes. The deque sits in
 * a shared State that waiting tasks hold only weakly, so once the queue is gone a finishing task
 * starts nothing more.
 */
#include "TaskQueue.h"
#include "Hooks.h"
#include "engine/scene/Layout.h"

TaskQueue::TaskQueue() : state(std::make_shared<State>()) {}
TaskQueue::~TaskQueue() = default;
void TaskQueue::Enqueue(std::function<void()> step) { state->steps.push_back(std::move(step)); }
void TaskQueue::Clear() { state->steps.clear(); }
size_t TaskQueue::Count() const { return state->steps.size(); }

void TaskQueue::RunNext(State& state) {
  if (state.steps.empty()) return;
  // The step leaves the deque before it runs, so it may clear the queue, add to it or call Next
  // without destroying itself.
  auto step = std::move(state.steps.front());
  state.steps.pop_front();
  step();
}

void TaskQueue::Next() {
  // Holds the state for the length of the call, as the step may destroy the queue.
  auto kept = state;
  RunNext(*kept);
}

Task<> TaskQueue::RunStep(std::function<Task<>()> step, std::weak_ptr<State> state) {
  co_await step();
  if (auto kept = state.lock()) RunNext(*kept);
}

void TaskQueue::EnqueueTask(std::function<Task<>()> step) {
  std::weak_ptr<State> weak = state;
  Enqueue([step = std::move(step), weak] { Forget(RunStep(step, weak)); });
}

static Task<> LoadText(std::string fileName, std::function<void(std::string)> callback) {
  callback((co_await Hooks::loadText(fileName)).value_or(""));
}

static Task<> LoadTexture(std::string fileName, std::function<void(TextureRef)> callback, TextureOptions options) {
  callback(co_await Hooks::loadTexture(fileName, options));
}

void TaskQueue::EnqueueLoadText(std::string fileName, std::function<void(std::string)> callback) {
  EnqueueTask([=] { return LoadText(fileName, callback); });
}
void TaskQueue::EnqueueLoadTexture(std::string fileName, std::function<void(TextureRef)> callback, TextureOptions options) {
  EnqueueTask([=] { return LoadTexture(fileName, callback, options); });
}

Object* TaskQueue::MakeTemplate(const std::string& name) { return Layouts::Has(name) ? Layouts::Create(name) : nullptr; }
