#pragma once
// What a folder asks of one further down in the map is a hook. It stands in the Hooks.h of the folder that asks, with what
// happens when nobody answers: nothing, a value, or a word to the player.
//
//   inline Hook<void(std::string_view cue)> playSE;
//   inline Hook<int()> autoLockBorder = [] { return 4; };
//   inline Hook<Task<>(int32_t campaignId)> showCampaign = SayNotOpenYet;
//
// It is called like a function, and filled in beside the screen that answers:
//
//   AT_START { Hooks::showCampaign = CampaignPopup::ShowAndWaitHideAsync; }
#include "engine/core/Task.h"
#include <functional>
#include <map>
#include <type_traits>
#include <vector>

class AnyHook {
public:
  static void ResetAll() {                      // as if nobody had answered yet: between tests
    for (auto hook : All()) hook->Reset();
  }

protected:
  AnyHook() { All().push_back(this); }
  AnyHook(const AnyHook&) = delete;
  virtual void Reset() = 0;

private:
  static std::vector<AnyHook*>& All() {
    static std::vector<AnyHook*> hooks;
    return hooks;
  }
};

template<class Signature> class Hook;
template<class Result, class... Arguments> class Hook<Result(Arguments...)> : AnyHook {
public:
  Hook() : untilThen([](Arguments...) { return Nothing(); }) {}
  Hook(void (*say)())
    : untilThen([say](Arguments...) {
        say();
        return Nothing();
      }) {}
  template<class Function>
    requires std::is_invocable_r_v<Result, Function&, Arguments...>
  Hook(Function untilThen) : untilThen(std::move(untilThen)) {}

  template<class Function> Hook& operator=(Function function) {
    answer = std::move(function);
    return *this;
  }
  explicit operator bool() const { return answer != nullptr; }           // whether somebody has filled it in
  Result operator()(Arguments... arguments) const { return (answer ? answer : untilThen)(std::forward<Arguments>(arguments)...); }

private:
  static Result Nothing() {
    if constexpr (std::is_base_of_v<Engine::TaskHandle, Result>) return Ended(Result());
    else return Result();
  }
  static Engine::Task<> Ended(Engine::Task<>) { return {}; }
  template<class Value> static Engine::Task<Value> Ended(Engine::Task<Value>) { co_return Value(); }

  void Reset() override { answer = nullptr; }
  std::function<Result(Arguments...)> untilThen, answer;
};

namespace Hooks {
inline Hook<void()> sayNotOpenYet;
}
// To the player, of a way that leads nowhere yet.
inline void SayNotOpenYet() { Hooks::sayNotOpenYet(); }

// Where several answer, each for a kind of its own: Hooks::showRewardDetail[RewardType::Dress] = …
template<class Kind, class Signature> class HookFor : AnyHook {
public:
  std::function<Signature>& operator[](Kind kind) { return answers[kind]; }
  auto begin() const { return answers.begin(); }
  auto end() const { return answers.end(); }

private:
  void Reset() override { answers.clear(); }
  std::map<Kind, std::function<Signature>> answers;
};

// Runs when the game starts: the settings can be read, and no scene is there yet.
class AtStart {
public:
  explicit AtStart(void (*run)()) { All().push_back(run); }
  static void Run() {
    for (auto run : All()) run();
  }

private:
  static std::vector<void (*)()>& All() {
    static std::vector<void (*)()> all;
    return all;
  }
};
#define AT_START AT_START_NUMBERED(__COUNTER__)
#define AT_START_NUMBERED(number) AT_START_NAMED(number)
#define AT_START_NAMED(number)                                                                                                             \
  static void RunAtStart##number();                                                                                                        \
  static const AtStart atStart##number(RunAtStart##number);                                                                                \
  static void RunAtStart##number()
