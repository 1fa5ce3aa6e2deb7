/*
 * Tweens move values over time: each reads its start through a getter and then writes blended
 * numbers through a setter. One Runner holds those started and advances them at the Animate step,
 * turning elapsed time into a pass and a moment within it, which Seek and Place show. A sequence
 * has no value of its own; it takes its inner tweens over from the Runner and places them along
 * its own moment. Handles share one counted State. Callbacks may stop or rewind the very tween
 * that calls them, so epoch is compared after they return.
 */
#include "Tween.h"
#include "../App.h"
#include "../core/Log.h"
#include "../draw/Material.h"
#include "../scene/graphics/Graphic.h"
#include <limits>

namespace Engine {

namespace {
constexpr double rounding = 1e-6;          // frames add up to a hair less than the seconds they stand for
using Blend = void (*)(float* out, const float* from, const float* to, float progress);

const Object* ObjectOf(const Mortal* mortal) { return mortal ? FindComponentOf<Object>(const_cast<Mortal*>(mortal)) : nullptr; }

// Reads degrees back from the axes, which must have length 1. The clamp keeps a rounding error
// from driving the arc sine out of its range, where it gives NaN.
Vec3 EulerOf(const Placement& p) {
  return Vec3(std::asin(std::clamp(-p.z.y, -1.f, 1.f)), std::atan2(p.z.x, p.z.z), std::atan2(p.x.y, p.y.y)) * (180 / pi);
}

// Here `to` is a turn to be added, not a goal: progress 0.5 of 90 degrees adds 45 to the start.
template<bool local> void AddTurn(float* out, const float* from, const float* to, float progress) {
  Vec3 start(from[0], from[1], from[2]), step = Vec3(to[0], to[1], to[2]) * progress, end = start + step;
  // A turn about z alone is simply added, so the angle can count on: 170 plus 30 gives 200, where
  // EulerOf would say -160.
  if (start.x != 0 || start.y != 0 || step.x != 0 || step.y != 0) {
    auto before = Placement::Make({}, start, {1, 1, 1}), turn = Placement::Make({}, step, {1, 1, 1});
    end = EulerOf(local ? before * turn : turn * before);
  }
  out[0] = end.x;
  out[1] = end.y;
  out[2] = end.z;
}
}

Color Tween::PlainAt(const Object& object, ::Engine::Color color) {
  Palette::Use palette(PaletteScope::Of(object));
  return color.Plain();
}

// What all handles of one tween share. A paused tween still counts as running and stays listed;
// killed is final, since nothing clears it.
struct Tween::State {
  static constexpr size_t usual = 128;     // so many move at once on a lively screen
  // Counts the handle in the Runner's list too. It is a plain number, so handles must stay on one
  // thread.
  int holders = 0;
  uint32_t epoch = 0;                      // counts up when somebody takes the tween in hand; what runs then gives way
  bool isSequence = false;
  bool listed = false, running = false, paused = false, backwards = false, complete = false, killed = false;
  bool captured = false, relative = false, bySpeed = false, unscaled = false;
  bool begun = false, passed = false;      // of a tween inside a sequence: where the sequence stands
  Ease ease = Ease::Unset;
  LoopKind loopKind = LoopKind::Restart;
  int loops = 1;
  int pass = 0;                            // the loop it is in; `loops` once it is over
  float duration = 0, delay = 0, speed = 0;
  double elapsed = 0;                      // delay included
  double inner = 0;                        // of a sequence: the moment that its tweens show
  int64_t born = 0;                        // the frame of its start, in which no time passes for it
  float from[4] = {}, to[4] = {};
  Blend blend = nullptr;
  bool shortWay = false;
  std::function<void(float*)> get;
  std::function<void(const float*)> set;
  Ref<Mortal> target;
  const Object* object = nullptr;          // compared, never used
  std::unique_ptr<AnimationCurve> curve;
  std::function<void()> onComplete, onStep, onUpdate;
  uint8_t replaced = 0;                    // which callbacks were set while they ran
  LinkedList<Waiter> waiters;
  State* parent = nullptr;
  struct Item {
    float at;
    Tween tween;
    std::function<void()> action;
    bool passed;
  };
  std::vector<std::unique_ptr<Item>> items;
  float lastStart = 0;

  // Half a second in 3 loops makes 1.5. An endless tween never reaches its total, so playing
  // forwards does not finish it.
  double Total() const { return loops < 0 ? std::numeric_limits<double>::infinity() : double(duration) * loops; }
  // A tween that was never given a target is never gone.
  bool Gone() const { return target.WasSet() && !target; }

  // They come and go in every frame: their memory is kept for the next ones.
  static void* operator new(size_t size) {
    if (Spare().empty()) return ::operator new(size);
    auto memory = Spare().back();
    Spare().pop_back();
    return memory;
  }
  static void operator delete(void* memory) { Spare().push_back(memory); }
  static std::vector<void*>& Spare() {
    // Made with new and never destroyed, so tweens released while static objects are taken down
    // still find it.
    static auto list = [] {
      auto made = new std::vector<void*>;
      made->reserve(usual * 4);
      for (size_t i = 0; i < usual; ++i) made->push_back(::operator new(sizeof(State)));
      return made;
    }();
    return *list;
  }
  // Other handles may keep inner tweens alive longer than the sequence; their parent would then
  // point to freed memory.
  ~State() {
    for (auto& item : items)
      if (item->tween.state) item->tween.state->parent = nullptr;
  }
};

Tween::Tween(State* state) : state(state) {
  if (state) ++state->holders;
}
Tween::Tween(const Tween& other) : Tween(other.state) {}
Tween::~Tween() {
  if (state && --state->holders == 0) delete state;
}

// ---- running them

struct Tween::Runner {
  // The handles in here keep a tween going that nobody else holds on to.
  std::vector<Tween> list;
  Subscription step, end;

  static Runner& Get() {
    static auto runner = [] {
      auto made = new Runner;
      made->MakeRoom();
      made->step = App::At(FrameStep::Animate, [made] { made->Advance(); });
      made->end = App::AtEnd([made] {
        for (auto& tween : std::exchange(made->list, {})) Stop(*tween.state);
        made->MakeRoom();
      });
      return made;
    }();
    return *runner;
  }

  void MakeRoom() { list.reserve(State::usual * 4); }

  void Start(State& s) {
    s.running = true;
    s.complete = false;
    s.born = Time::Frame();
    // listed stays set until the sweep at the end of Advance, so a tween stopped and started again
    // before that is not entered twice.
    if (!std::exchange(s.listed, true)) list.push_back(Tween(&s));
  }

  void Advance() {
    auto count = list.size();              // what is made meanwhile has its turn in the next frame
    for (size_t i = 0; i < count; ++i) {
      // The copy survives a list that grows during callbacks and keeps the state alive. It is also
      // why the check for abandoned tweens counts 2 holders: the list and this one.
      Tween tween = list[i];
      auto& s = *tween.state;
      if (!s.running) continue;
      // nobody could ever go on with it
      if (s.Gone() || (s.paused && s.holders == 2)) {
        Stop(s);
        continue;
      }
      if (s.paused) continue;
      try {
        Advance(s);
      } catch (const QuietEnd&) {
      } catch (const std::exception& error) {
        auto object = tween.state->Gone() ? nullptr : tween.state->object;
        WriteLog(LogLevel::Error, fmt::format("a tween failed: {}", error.what()), object ? object->Path() : "");
        // Ended, so that it does not fail anew in every frame. A QuietEnd does not kill the tween.
        tween.Kill();
      }
    }
    // Swept only after the walk, so that its indices stay valid.
    std::erase_if(list, [](auto& tween) {
      if (tween.state->running) return false;
      tween.state->listed = false;
      return true;
    });
  }

  static void Advance(State& s) {
    double step = s.born == Time::Frame() ? 0 : s.unscaled ? Time::UnscaledDelta() : Time::Delta();
    s.elapsed += s.backwards ? -step : step;
    double time = s.elapsed - s.delay, total = s.Total();
    // Nothing is read during the delay, so the start is the value found when the delay is over.
    if (!s.backwards && time < -rounding) return;
    // only now is the length of a tween by speed known
    if (!s.captured) {
      Capture(s);
      total = s.Total();
    }
    bool end = s.backwards ? time <= rounding : time >= total - rounding;
    // Brought to the exact end, so that going back starts from there: with delay 0.2 and length
    // 0.5, an elapsed 0.72 becomes 0.7.
    if (end) s.elapsed = s.delay + (s.backwards ? 0 : total);
    auto epoch = s.epoch;
    if (!Seek(s, time, !s.backwards)) return;
    if (s.onUpdate) Call(s, &State::onUpdate, 4);
    // A callback that rewound, killed or completed the tween has raised epoch; finishing now would
    // override it.
    if (end && s.epoch == epoch) Finish(s);
  }

  static void Finish(State& s) {
    // Cleared first, because Play and Restart enter a tween into the Runner only when it is not
    // running.
    s.running = false;
    Arrive(s, true);
  }

  // The callback may start it again or end it; whoever waited for this arrival goes on all the same.
  static void Arrive(State& s, bool tell) {
    s.complete = true;
    // Moved to a list of their own: one that resumes may wait for the restarted tween again, and
    // must not be resumed for this arrival twice.
    LinkedList<Waiter> waiting;
    waiting.Splice(s.waiters);
    // An error in onComplete is held back until the waiters have gone on, so none of them is left
    // hanging.
    std::exception_ptr error;
    if (tell) try {
        Call(s, &State::onComplete, 1);
      } catch (...) { error = std::current_exception(); }
    while (!waiting.Empty()) {
      auto& waiter = waiting.Front();
      // Unlinked before it resumes, since the coroutine may destroy the waiter as it goes on.
      waiter.Unlink();
      waiter.waiting.resume();
    }
    if (error) std::rethrow_exception(error);
  }

  // Ends a tween where it stands, without onComplete. Raising epoch makes a Seek under way give
  // up.
  static void Stop(State& s) {
    ++s.epoch;
    s.running = false;
    s.killed = true;
    while (!s.waiters.Empty()) {           // they learn of it in the next frame
      auto& waiter = s.waiters.Front();
      waiter.Unlink();
      static_cast<Waiting&>(waiter).killed = true;
      Scheduler::Wait(waiter, Phase::Tasks);
    }
  }

  // A callback may set another one in its place, and keeps its own when it does not.
  static void Call(State& s, std::function<void()> State::* which, uint8_t bit) {
    if (!(s.*which)) return;
    // Moved out while it runs, since setting another one would destroy the function being
    // executed. The setters mark their bit in replaced: 1 for onComplete, 2 for onStep, 4 for
    // onUpdate. Back restores the old one even after an exception.
    auto running = std::move(s.*which);
    s.*which = nullptr;
    s.replaced &= ~bit;
    struct Back {
      State& s;
      std::function<void()> State::* which;
      uint8_t bit;
      std::function<void()>& running;
      ~Back() {
        if (!(s.replaced & bit)) s.*which = std::move(running);
      }
    } back{s, which, bit, running};
    running();
  }

  static void Capture(State& s) {
    // Done once in the life of a tween: restarts and further loops use the same start again.
    s.captured = true;
    if (s.isSequence) return;
    s.get(s.from);
    // A relative 5 from a start of 10 becomes the goal 15.
    if (s.relative && !s.blend)
      for (int i = 0; i < 4; ++i) s.to[i] += s.from[i];
    // From 350 to 10 the remainder is 20, so the goal becomes 370 and the turn goes forwards
    // through 360.
    if (s.shortWay)
      for (int i = 0; i < 3; ++i) s.to[i] = s.from[i] + std::remainder(s.to[i] - s.from[i], 360.f);
    if (!s.bySpeed) return;
    float way = 0;
    // A way of (3, 4) has length 5 and takes 0.5 seconds at speed 10. With a blend, `to` is itself
    // the way.
    for (int i = 0; i < 4; ++i) {
      float d = s.blend ? s.to[i] : s.to[i] - s.from[i];
      way += d * d;
    }
    s.duration = s.speed > 0 ? std::sqrt(way) / s.speed : 0;
  }

  static float Eased(const State& s, float progress) {
    // A curve goes before an ease. Without either, tweens move by OutQuad, except sequences and
    // tweens whose sequence is eased, which stay even so that easing is not applied twice.
    if (s.curve) return s.curve->Evaluate(progress);
    if (s.ease != Ease::Unset) return Evaluate(s.ease, progress);
    if (s.isSequence || (s.parent && (s.parent->ease != Ease::Unset || s.parent->curve))) return progress;
    return Evaluate(Ease::OutQuad, progress);
  }

  // Shows the moment `time` after the delay. False when a callback took the tween in hand.
  static bool Seek(State& s, double time, bool tell) {
    // With length 0.5 and 3 loops, the time 1.2 is pass 2 with 0.2 within. From 1.5 on the pass is
    // 3 and within stays at the full 0.5.
    double total = s.Total();
    int pass;
    double within;
    if (time >= total - rounding) {
      pass = s.loops;
      within = s.duration;
    } else if (time <= 0) {
      pass = 0;
      within = 0;
    }
    // endless without length: one a frame
    else if (s.duration <= 0) {
      pass = s.pass + 1;
      within = 0;
    } else {
      pass = static_cast<int>((time + rounding) / s.duration);
      // 0.9999999 already counts as pass 2 of a length 0.5; the lower bound keeps within from
      // falling below 0 there.
      within = std::max(time - double(pass) * s.duration, 0.);
    }
    return Place(s, pass, within, tell);
  }

  static bool Place(State& s, int pass, double within, bool tell) {
    if (!s.captured) Capture(s);
    auto epoch = s.epoch;
    // Once over, the last pass is shown. Of 2 yoyo loops that is pass 1, which runs back, so the
    // tween ends at its start value.
    int shown = pass == s.loops ? std::max(s.loops - 1, 0) : pass;
    if (s.isSequence) {
      if (!PlaceInner(s, shown, within, tell)) return false;
    } else {
      double part = s.duration > 0 ? within / s.duration : 1;
      if (s.loopKind == LoopKind::Yoyo && shown % 2) part = 1 - part;
      float progress = Eased(s, static_cast<float>(std::min(part, 1.)));
      // The third pass of an incremental 0 to 10 ends with progress 3, which is 30.
      if (s.loopKind == LoopKind::Incremental) progress += static_cast<float>(shown);
      // At progress 1 the goal is taken as it is, because start plus difference can miss it by a
      // rounding error.
      float value[4];
      if (s.blend) s.blend(value, s.from, s.to, progress);
      else
        for (int i = 0; i < 4; ++i) value[i] = progress == 1 ? s.to[i] : s.from[i] + (s.to[i] - s.from[i]) * progress;
      s.set(value);
      if (s.epoch != epoch) return false;
    }
    // At most 100 steps are told at once. Going backwards the difference is negative, so none are.
    int steps = tell ? std::min(pass - s.pass, 100) : 0;
    // Noted before the callbacks, so that a Rewind from one of them is not overwritten.
    s.pass = pass;
    for (; steps > 0 && s.onStep; --steps) {
      Call(s, &State::onStep, 2);
      if (s.epoch != epoch) return false;
    }
    return true;
  }

  // A sequence goes through everything between the moment it shows and the new one, pass by pass.
  static bool PlaceInner(State& s, int pass, double within, bool tell) {
    bool yoyo = s.loopKind == LoopKind::Yoyo;
    // Where the inner tweens stand for a pass and a time within it: with length 2, pass 1 of a
    // yoyo at 0.5 is the moment 1.5. Eases that overshoot are held between the ends.
    auto moment = [&](int p, double w) {
      double part = s.duration > 0 ? w / s.duration : 1;
      if (yoyo && p % 2) part = 1 - part;
      if (s.ease != Ease::Unset || s.curve) part = std::clamp(Eased(s, static_cast<float>(part)), 0.f, 1.f);
      return part * s.duration;
    };
    // After the end pass equals loops, one more than the last pass that can be shown.
    int at = s.loops > 0 ? std::min(s.pass, s.loops - 1) : s.pass;
    // Over more than 100 passes the walk is cut short. The remainder keeps odd and even apart, so
    // a yoyo still runs the right way: 205 passes become 1.
    if (std::abs(pass - at) > 100) at = pass - (pass - at) % 2;
    while (at != pass) {
      bool forwards = at < pass;
      if (!Run(s, moment(at, forwards ? s.duration : 0), tell && forwards)) return false;
      at += forwards ? 1 : -1;
      s.pass = at;
      if (tell && forwards) {
        auto epoch = s.epoch;
        Call(s, &State::onStep, 2);
        if (s.epoch != epoch) return false;
      }
      // A yoyo's next pass begins where this one ended; the other kinds are first set back to the
      // opposite end without telling anybody.
      if (yoyo) continue;
      if (!Run(s, forwards ? 0 : s.duration, false)) return false;
      if (s.loopKind == LoopKind::Incremental) Shift(s, forwards ? 1 : -1);
    }
    return Run(s, moment(pass, within), tell);
  }

  // Moves captured starts and goals on by whole passes: 0 to 10 becomes 10 to 20, and a pass of -1
  // takes it back. Added turns have no goal to move.
  static void Shift(State& s, float passes) {
    for (auto& item : s.items)
      if (auto inner = item->tween.state) {
        if (inner->isSequence) {
          Shift(*inner, passes);
          continue;
        }
        if (inner->captured)
          for (int i = 0; i < 4; ++i) {
            float step = (inner->blend ? 0 : inner->to[i] - inner->from[i]) * passes;
            inner->from[i] += step;
            inner->to[i] += step;
          }
      }
  }

  static bool Run(State& s, double to, bool tell) {
    auto epoch = s.epoch;
    double from = s.inner;
    s.inner = to;
    if (to >= from) {
      // Walked by index, since an action may insert further items; each item is allocated on its
      // own, so the reference stays good.
      for (size_t i = 0; i < s.items.size() && s.items[i]->at <= to + rounding; ++i) {
        auto& item = *s.items[i];
        if (item.passed) continue;
        auto inner = item.tween.state;
        if (!inner) {
          // Marked before the action runs, and also when nothing is told: an action skipped in
          // silence is not made up for later.
          item.passed = true;
          if (tell) item.action();
        } else {
          if (inner->killed || inner->Gone()) continue;
          double local = to - item.at - inner->delay, total = inner->Total();
          if (local < -rounding) continue;
          inner->begun = true;
          // Decided before Seek, whose callbacks may kill the inner tween. That alone does not
          // stop the sequence; only a change of its own epoch does.
          item.passed = local >= total - rounding;
          if (!Seek(*inner, std::min(local, total), tell)) {
            if (s.epoch != epoch) return false;
            continue;
          }
          if (tell && inner->onUpdate) Call(*inner, &State::onUpdate, 4);
          if (item.passed) Arrive(*inner, tell);
        }
        if (s.epoch != epoch) return false;
      }
      return true;
    }
    // Backwards the later items go first, so where several move one value, the earliest has the
    // last word.
    for (size_t i = s.items.size(); i-- > 0;) {
      auto& item = *s.items[i];
      auto inner = item.tween.state;
      if (!inner) {
        // An action can run again once the moment lies before it, and at moment 0 all can, even
        // those placed at 0.
        item.passed &= item.at <= to && to > 0;
        continue;
      }
      if (!inner->begun || inner->killed || inner->Gone()) continue;
      double local = to - item.at - inner->delay;
      if (local >= inner->Total()) continue;
      item.passed = inner->complete = false;
      // Back at its start the inner tween counts as not begun, so further steps back leave its
      // value alone.
      inner->begun = local > 0;
      Seek(*inner, std::max(local, 0.), false);
      if (s.epoch != epoch) return false;
    }
    return true;
  }

  static void Insert(State& s, std::unique_ptr<State::Item> item, float length) {
    s.lastStart = item->at;
    s.duration = std::max(s.duration, item->at + length);
    // Items with the same start keep the order in which they were inserted.
    auto place = std::ranges::upper_bound(s.items, item->at, {}, [](auto& other) { return other->at; });
    s.items.insert(place, std::move(item));
  }
};

// ---- making

Tween Tween::Make(
  const Mortal* target, std::function<void(float*)> get, std::function<void(const float*)> set, const float* to, float seconds) {
  // get is not called here but in Capture, so settings that bear on start and goal must be made
  // before the tween first moves. `to` must hold four numbers.
  Tween tween(new State);
  auto& s = *tween.state;
  s.get = std::move(get);
  s.set = std::move(set);
  std::copy(to, to + 4, s.to);
  s.duration = std::max(seconds, 0.f);
  if (target) tween.SetTarget(*target);
  Runner::Get().Start(s);
  return tween;
}

Tween& Tween::SetTarget(const Mortal& target) {
  if (!state) return *this;
  state->target = const_cast<Mortal*>(&target);
  // Kept beside the target because KillAll, CompleteAll and IsRunning compare objects: two targets
  // belonging to one object count as the same.
  state->object = ObjectOf(&target);
  return *this;
}

Tween Tween::Position(Object& object, Vec3 to, float seconds) {
  return Property<Vec3>(
    &object, [&object] { return object.LocalPosition(); }, [&object](Vec3 value) { object.SetLocalPosition(value); }, to, seconds);
}
Tween Tween::Anchored(Object& object, Vec2 to, float seconds) {
  return Property<Vec2>(
    &object, [&object] { return Vec2(object.AnchoredPosition()); }, [&object](Vec2 value) { object.SetAnchoredPosition(value); }, to,
    seconds);
}
Tween Tween::Rotation(Object& object, Vec3 degrees, float seconds, RotateMode mode) {
  auto tween = Property<Vec3>(
    &object, [&object] { return object.Rotation(); }, [&object](Vec3 value) { object.SetRotation(value); }, degrees, seconds);
  // Any other mode moves the three angles as plain numbers, so 0 to 720 turns twice. With the two
  // adding modes the degrees are the turn to add.
  if (mode == RotateMode::Fast) tween.state->shortWay = true;
  else if (mode == RotateMode::WorldAxisAdd) tween.state->blend = AddTurn<false>;
  else if (mode == RotateMode::LocalAxisAdd) tween.state->blend = AddTurn<true>;
  return tween;
}
Tween Tween::Scale(Object& object, Vec3 to, float seconds) {
  return Property<Vec3>(&object, [&object] { return object.Scale(); }, [&object](Vec3 value) { object.SetScale(value); }, to, seconds);
}
Tween Tween::Size(Object& object, Vec2 to, float seconds) {
  return Property<Vec2>(
    &object, [&object] { return object.SizeDelta(); }, [&object](Vec2 value) { object.SetSizeDelta(value); }, to, seconds);
}
Tween Tween::MaterialFloat(const MaterialRef& material, std::string_view property, float to, float seconds) {
  PropertyId id(property);
  // There is no target, so this tween never counts as gone; the functions carry their own copy of
  // the reference.
  return Property<float>(
    nullptr, [material, id] { return material->GetFloat(id); }, [material, id](float value) { material->SetFloat(id, value); }, to,
    seconds);
}
Tween Tween::Value(float from, float to, float seconds, std::function<void(float)> set, const Mortal* target) {
  // The getter gives back `from`, so the tween starts there whatever the value is at present.
  return Property<float>(target, [from] { return from; }, std::move(set), to, seconds);
}

// ---- sequences

Tween Tween::Sequence() {
  // While empty its length is 0 and it would finish the first time it is advanced, so it should be
  // filled right away.
  Tween tween(new State);
  tween.state->isSequence = true;
  Runner::Get().Start(*tween.state);
  return tween;
}

Tween& Tween::Append(Tween next) { return Insert(Duration(), std::move(next)); }
// Starts together with whatever was put in last: after pieces of 0.5 and 0.3 seconds that is 0.5,
// after a Wait the beginning of the wait.
Tween& Tween::Join(Tween other) { return Insert(state ? state->lastStart : 0, std::move(other)); }

Tween& Tween::Insert(float seconds, Tween other) {
  if (!state || !other.state || !state->isSequence) return *this;
  auto& inner = *other.state;
  if (inner.parent || &inner == state) throw std::logic_error("a tween belongs to one sequence at most");
  inner.parent = state;
  // The Runner drops it from its list at the next sweep; until then it is passed over.
  inner.running = false;                   // the sequence moves it
  // An endless tween would give the sequence an infinite length, so it plays once.
  if (inner.loops < 0) inner.loops = 1;
  state->unscaled |= inner.unscaled;
  // Its length is needed now, so a tween by speed reads its start here instead of when its turn
  // comes.
  if (inner.bySpeed && !inner.captured) Runner::Capture(inner);
  // Measured once: a delay or loops set on the inner tween afterwards no longer lengthen the
  // sequence. Delay 0.2 and two loops of 0.5 make 1.2.
  float length = inner.delay + static_cast<float>(inner.Total());
  Runner::Insert(*state, std::make_unique<State::Item>(std::max(seconds, 0.f), std::move(other)), length);
  return *this;
}

Tween& Tween::Wait(float seconds) {
  if (!state) return *this;
  state->lastStart = state->duration;
  state->duration += std::max(seconds, 0.f);
  return *this;
}

Tween& Tween::Append(std::function<void()> action) { return Insert(Duration(), std::move(action)); }
Tween& Tween::Insert(float seconds, std::function<void()> action) {
  // The empty Tween is how Run tells an action from an inner tween.
  if (state && state->isSequence)
    Runner::Insert(*state, std::make_unique<State::Item>(std::max(seconds, 0.f), Tween(), std::move(action)), 0);
  return *this;
}

// ---- settings

Tween& Tween::SetEase(Ease ease) {
  if (state) {
    state->ease = ease;
    state->curve.reset();
  }
  return *this;
}
Tween& Tween::SetEase(AnimationCurve curve) {
  // An empty curve only removes the old one; an ease set earlier then applies again.
  if (state) state->curve = curve.Empty() ? nullptr : std::make_unique<AnimationCurve>(std::move(curve));
  return *this;
}
Tween& Tween::SetDelay(float seconds) {
  if (state) state->delay = std::max(seconds, 0.f);
  return *this;
}
Tween& Tween::SetLoops(int count, LoopKind kind) {
  if (state) {
    state->loops = count < 0 ? -1 : std::max(count, 1);
    state->loopKind = kind;
  }
  return *this;
}
Tween& Tween::SetUnscaled(bool unscaled) {
  if (state) state->unscaled = unscaled;
  return *this;
}
Tween& Tween::SetRelative() {
  if (state) state->relative = true;
  return *this;
}
Tween& Tween::SetBySpeed() {
  // What was given as seconds is now units per second: 300 covers a way of 600 in 2 seconds. A
  // second call must not overwrite the speed.
  if (state && !state->isSequence && !std::exchange(state->bySpeed, true)) state->speed = state->duration;
  return *this;
}
Tween& Tween::OnComplete(std::function<void()> action) {
  if (state) {
    state->onComplete = std::move(action);
    // Tells Call, if it is running the old callback right now, not to put that one back.
    state->replaced |= 1;
  }
  return *this;
}
Tween& Tween::OnStep(std::function<void()> action) {
  if (state) {
    state->onStep = std::move(action);
    state->replaced |= 2;
  }
  return *this;
}
Tween& Tween::OnUpdate(std::function<void()> action) {
  if (state) {
    state->onUpdate = std::move(action);
    state->replaced |= 4;
  }
  return *this;
}

// ---- running it

void Tween::Play() {
  if (!state || state->killed || state->parent) return;
  state->paused = state->backwards = false;
  // One that arrived at its end is left there, and Restart plays it anew. After playing backwards
  // to the start, elapsed equals the delay, so it can play again.
  bool over = state->complete && state->elapsed > state->delay;
  if (!state->running && !over) Runner::Get().Start(*state);
}

void Tween::PlayBackwards() {
  if (!state || state->killed || state->parent) return;
  // Makes a step under way give up, so that it cannot finish the tween in the old direction.
  ++state->epoch;
  state->paused = false;
  state->backwards = true;
  if (!state->running) Runner::Get().Start(*state);
  state->elapsed = std::min(state->elapsed, state->delay + state->Total());
}

void Tween::Pause() {
  // epoch stays, so a step under way still runs to its end. Somebody must keep a handle: Advance
  // stops paused tweens that only its list holds.
  if (state) state->paused = true;
}

void Tween::Rewind() {
  if (!state || state->killed || state->parent) return;
  // The setter may drop the handle this was called through; the copy keeps the state alive until
  // the end.
  Tween held = *this;
  auto epoch = ++held.state->epoch;
  if (held.state->Gone()) return Runner::Stop(*held.state);
  // One that has not captured its start has shown nothing yet, so there is nothing to put back.
  if (held.state->captured && !Runner::Place(*held.state, 0, 0, false)) return;
  if (held.state->epoch != epoch) return;
  held.state->elapsed = 0;
  held.state->pass = 0;
  held.state->backwards = false;
  held.state->paused = true;
  // Start also clears complete, so a finished tween can be waited for once more.
  if (!held.state->running) Runner::Get().Start(*held.state);
}

void Tween::Restart() {
  if (!state || state->killed || state->parent) return;
  Tween held = *this;
  held.Rewind();
  if (held.state->killed) return;
  held.state->paused = false;
  // The present frame does not count, and the delay is waited for again from here.
  held.state->born = Time::Frame();
}

void Tween::Complete() {
  if (!state || state->killed || state->complete || state->parent) return;
  Tween held = *this;
  auto& s = *held.state;
  ++s.epoch;
  if (s.Gone()) return Runner::Stop(s);
  s.running = false;
  if (!s.captured) Runner::Capture(s);
  // An endless one ends with the pass it is in.
  int last = s.loops < 0 ? s.pass : s.loops;
  // Placed in silence: no onStep, and in a sequence neither its actions nor the callbacks of inner
  // tweens. Its own onComplete follows in Finish.
  if (!Runner::Place(s, last, s.duration, false)) return;
  s.elapsed = s.delay + double(s.duration) * std::max(last, 1);
  Runner::Finish(s);
}

void Tween::Kill() {
  if (state && !state->killed) Runner::Stop(*Tween(*this).state);
}

bool Tween::IsPlaying() const {
  if (!state || state->killed) return false;
  // An inner tween counts as playing along with its sequence, even before its own start.
  if (state->parent) return !state->complete && Tween(state->parent).IsPlaying();
  return state->running && !state->paused;
}
bool Tween::IsComplete() const { return state && state->complete; }
float Tween::Duration() const { return state ? state->duration : 0; }

bool Tween::Waiting::await_ready() {
  // One that arrived and was killed afterwards counts as arrived, not as killed.
  killed = tween.state && tween.state->killed && !tween.state->complete;
  return !tween.state || tween.state->complete || killed;
}
void Tween::Waiting::await_suspend(std::coroutine_handle<> handle) {
  waiting = handle;
  // The waiter itself is linked in, not a copy; it stays in the suspended coroutine until Arrive
  // or Stop unlinks it.
  tween.state->waiters.PushBack(*this);
}

// ---- by target

template<class Visit> static void Each(std::vector<Tween>& list, const Mortal& target, Visit visit) {
  auto object = ObjectOf(&target);
  // Callbacks may change the list meanwhile, hence the handle copied by value and both bounds;
  // tweens started during the walk are not visited.
  for (size_t i = 0, count = list.size(); i < count && i < list.size(); ++i) {
    Tween tween = list[i];
    if (!visit(tween, object)) return;
  }
}

// Paused tweens count as well. Those inside a sequence do not run by themselves, so for them the
// sequence's own target decides.
bool Tween::IsRunning(const Mortal& target) {
  bool found = false;
  Each(Runner::Get().list, target,
    [&](Tween& tween, auto object) { return !(found = tween.state->running && tween.state->object == object && !tween.state->Gone()); });
  return found;
}
void Tween::KillAll(const Mortal& target) {
  Each(Runner::Get().list, target, [](Tween& tween, auto object) {
    if (tween.state->running && tween.state->object == object) tween.Kill();
    return true;
  });
}
void Tween::CompleteAll(const Mortal& target) {
  Each(Runner::Get().list, target, [](Tween& tween, auto object) {
    if (tween.state->running && tween.state->object == object) tween.Complete();
    return true;
  });
}
int Tween::RunningCount() {
  // Stopped tweens can still be listed until the next sweep, so the list's size would be too high.
  return static_cast<int>(std::ranges::count_if(Runner::Get().list, [](auto& tween) { return tween.state->running; }));
}

}
