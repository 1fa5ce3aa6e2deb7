#pragma once
// Tweens take a value from where it is to where it should be.
//
//   Tween::Anchored(*panel, {0, 40}, 0.3f).SetEase(Ease::OutBack).OnComplete([this] { Open(); });
//   co_await Tween::Alpha(*group, 0, 0.2f).SetUnscaled();
//   Tween::Sequence().Append(Tween::Scale(*star, 1.4f, 0.1f)).Append(Tween::Scale(*star, 1, 0.2f)).Wait(0.5f).SetLoops(-1);
//
// A tween starts by itself, in the Animate step of the frame that made it, and advances from the next one on. It ends with
// its target, and goes on while that is hidden. It needs no holder; whoever keeps one can play it again when it is over.
// Give all settings before the next frame, and before the tween joins a sequence. Inside one it is the sequence that runs:
// on unscaled time as soon as one of its tweens does.
#include "Ease.h"
#include "../core/Task.h"
#include "../scene/Object.h"

namespace Engine {

class Material;
template<class T> class AssetRef;

ENUMERATION(LoopKind, int32_t, Restart = 0, Yoyo = 1, Incremental = 2)
// Fast turns the short way round; FastBeyond360 takes the angles as they are; the others add them about the axes of the
// parent or of the object itself.
ENUMERATION(RotateMode, int32_t, Fast = 0, FastBeyond360 = 1, WorldAxisAdd = 2, LocalAxisAdd = 3)

class Tween {
public:
  // ---- one value
  static Tween Position(Object& object, Vec3 to, float seconds);                    // local
  static Tween Anchored(Object& object, Vec2 to, float seconds);
  static Tween Rotation(Object& object, Vec3 degrees, float seconds, RotateMode mode = RotateMode::Fast);
  static Tween Scale(Object& object, Vec3 to, float seconds);
  static Tween Scale(Object& object, float to, float seconds) { return Scale(object, {to, to, to}, seconds); }
  static Tween Size(Object& object, Vec2 to, float seconds);                        // the size delta
  static Tween MaterialFloat(const AssetRef<Material>& material, std::string_view property, float to, float seconds);
  // Of whatever has one: graphics, shadows, canvas groups, sprites.
  template<class T> static Tween Color(T& part, ::Engine::Color to, float seconds) {
    return Property<::Engine::Color>(
      &part, [&part] { return ColorOf(part); }, [&part](::Engine::Color value) { SetColorOf(part, value); }, PlainOf(part, to), seconds);
  }
  template<class T> static Tween Alpha(T& part, float to, float seconds) {
    return Property<float>(&part, [&part] { return AlphaOf(part); }, [&part](float value) { SetAlphaOf(part, value); }, to, seconds);
  }
  // From one given value to another. It ends with the target, if there is one.
  static Tween Value(float from, float to, float seconds, std::function<void(float)> set, const Mortal* target = nullptr);
  // Anything else: float, Vec2, Vec3, Color.
  template<class T, class Get, class Set>
  static Tween Property(const Mortal* target, Get get, Set set, T to, float seconds) {
    float numbers[4] = {};
    Pack(to, numbers);
    return Make(target, [get](float* n) { Pack(get(), n); }, [set](const float* n) { set(Unpack<T>(n)); }, numbers, seconds);
  }

  // ---- several
  static Tween Sequence();
  Tween& Append(Tween next);                          // when all before it is over
  Tween& Join(Tween other);                           // together with the one added last
  Tween& Insert(float seconds, Tween other);
  Tween& Wait(float seconds);
  Tween& Append(std::function<void()> action);        // run whenever the sequence passes this moment forwards
  Tween& Insert(float seconds, std::function<void()> action);

  // ---- settings
  Tween& SetEase(Ease ease);                          // of a sequence: over the whole, whose tweens then run evenly
  Tween& SetEase(AnimationCurve curve);
  Tween& SetDelay(float seconds);                     // once; inside a sequence it is part of each pass
  Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);    // -1: without end
  Tween& SetUnscaled(bool unscaled = true);
  Tween& SetRelative();                               // the end is added to where the target stands
  Tween& SetBySpeed();                                // the seconds given are units per second instead
  Tween& SetTarget(const Mortal& target);             // what a sequence is found by and ends with
  Tween& OnComplete(std::function<void()> action);    // replaces the one before, also while that runs
  Tween& OnStep(std::function<void()> action);        // after each loop, the last included; replaces as well
  Tween& OnUpdate(std::function<void()> action);      // after every change of the value

  // ---- running it
  void Play();                                        // on from where it is
  void PlayBackwards();                               // to the start; arriving there completes it
  void Pause();
  void Restart();                                     // from the start value, delay included
  void Rewind();                                      // back to the start value, and waits there
  void Complete();                                    // at its end at once; of the callbacks only OnComplete runs
  void Kill();                                        // stops where it is, for good; whoever awaits it ends quietly
  bool IsPlaying() const;                             // neither paused nor over
  bool IsComplete() const;
  float Duration() const;                             // of one pass, without the delay
  explicit operator bool() const { return state; }
  bool operator==(const Tween& other) const { return state == other.state; }

  // Goes on when the tween completes, after its callback.
  class Waiting;
  Waiting operator co_await() const;

  // ---- by target: tweens of an object and of its components
  static bool IsRunning(const Mortal& target);
  static void KillAll(const Mortal& target);
  static void CompleteAll(const Mortal& target);
  static int RunningCount();

  Tween() = default;                                  // none: nothing happens
  Tween(const Tween& other);
  Tween(Tween&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
  Tween& operator=(Tween other) noexcept {
    std::swap(state, other.state);
    return *this;
  }
  ~Tween();

private:
  struct State;
  struct Runner;
  explicit Tween(State* state);
  static Tween Make(
    const Mortal* target, std::function<void(float*)> get, std::function<void(const float*)> set, const float* to, float seconds);

  static void Pack(float value, float* n) { n[0] = value; }
  static void Pack(Vec2 value, float* n) {
    n[0] = value.x;
    n[1] = value.y;
  }
  static void Pack(Vec3 value, float* n) {
    n[0] = value.x;
    n[1] = value.y;
    n[2] = value.z;
  }
  static void Pack(::Engine::Color value, float* n) {
    n[0] = value.r;
    n[1] = value.g;
    n[2] = value.b;
    n[3] = value.a;
  }
  template<class T> static T Unpack(const float* n) {
    if constexpr (std::is_same_v<T, float>) return n[0];
    else if constexpr (std::is_same_v<T, Vec2>) return {n[0], n[1]};
    else if constexpr (std::is_same_v<T, Vec3>) return {n[0], n[1], n[2]};
    else return {n[0], n[1], n[2], n[3]};
  }
  template<class T> static ::Engine::Color ColorOf(const T& part) {
    ::Engine::Color color;
    if constexpr (requires { part.GetColor(); }) color = part.GetColor();
    else color = part.color;
    return PlainOf(part, color);
  }
  template<class T> static ::Engine::Color PlainOf(const T& part, ::Engine::Color color) {
    if constexpr (requires { part.Host(); }) return color.IsRole() ? PlainAt(part.Host(), color) : color;
    else return color.Plain();
  }
  static ::Engine::Color PlainAt(const Object& object, ::Engine::Color color);     // a colour by role, as it is there
  template<class T> static void SetColorOf(T& part, ::Engine::Color value) {
    if constexpr (requires { part.SetColor(value); }) part.SetColor(value);
    else part.color = value;
  }
  template<class T> static float AlphaOf(const T& part) {
    if constexpr (requires { part.Alpha(); }) return part.Alpha();
    else return ColorOf(part).a;
  }
  template<class T> static void SetAlphaOf(T& part, float value) {
    if constexpr (requires { part.SetAlpha(value); }) part.SetAlpha(value);
    else SetColorOf(part, ColorOf(part).WithAlpha(value));
  }

  State* state = nullptr;
};

class Tween::Waiting : public Waiter {
public:
  explicit Waiting(const Tween& tween) : tween(tween) {}
  Waiting(const Waiting& other) : Waiter(), tween(other.tween) {}
  bool await_ready();
  void await_suspend(std::coroutine_handle<> handle);
  void await_resume() const {
    if (killed) throw Canceled{};
  }
  bool IsDue() override { return true; }

private:
  friend class Tween;
  const Tween tween;
  bool killed = false;
};
inline Tween::Waiting Tween::operator co_await() const { return Waiting(*this); }

}
