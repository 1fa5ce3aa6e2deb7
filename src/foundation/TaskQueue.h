#pragma once
// Steps that run one after another, each as long as it needs:
//
//   queue.EnqueueTask([this] { return LoadAsync(); });
//   queue.Enqueue([this] { Render(); queue.Next(); });      // a plain step calls Next when it is done
//   queue.Start();
//
// A step that fails ends the queue; the error goes to the log.
#include "Basics.h"
#include "TextureOptions.h"
#include "engine/draw/Texture.h"
#include <deque>

class TaskQueue {
public:
  TaskQueue();
  ~TaskQueue();
  TaskQueue(const TaskQueue&) : TaskQueue() {}
  TaskQueue& operator=(const TaskQueue&) { return *this; }

  void Enqueue(std::function<void()> step);
  void EnqueueTask(std::function<Task<>()> step);
  void EnqueueLoadText(std::string fileName, std::function<void(std::string)> callback);       // empty when missing
  void EnqueueLoadTexture(std::string fileName, std::function<void(TextureRef)> callback, TextureOptions options = {});
  template<class T> void EnqueueInstantiateTemplate(std::string templateName, std::function<void(T*)> callback) {
    Enqueue([this, templateName, callback] {
      auto object = MakeTemplate(templateName);
      callback(object ? object->template Get<T>() : nullptr);
      Next();
    });
  }
  void Start() { Next(); }
  void Next();
  void Clear();
  size_t Count() const;

private:
  // Steps may end the object that holds the queue.
  struct State {
    std::deque<std::function<void()>> steps;
  };
  static Task<> RunStep(std::function<Task<>()> step, std::weak_ptr<State> state);
  static void RunNext(State& state);
  static Object* MakeTemplate(const std::string& name);
  std::shared_ptr<State> state;
};
