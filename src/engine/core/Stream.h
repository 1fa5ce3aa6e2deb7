/*
 * Passes values from publishers to listeners through chains of operators. Subscribing runs the
 * stream's source function, which subscribes to the stream before it, typically back to a Subject
 * or ObservedValue; values then travel the other way through each observer's next, and the end
 * through complete. Operators that count or remember keep that state per subscription, so one
 * stream can serve several listeners. The Subscription that comes back holds the listening:
 * dropping it ends it. Nothing here locks, so a subject and its listeners belong on one thread.
 */
#pragma once
// Streams: something that happens again and again, and whoever wants to know.
//
//   Subject<int> scored;
//   scored.Subscribe(*this, [this](int points) { … });      // until this component (or any LinkOwner) goes
//   button.Clicked().Where([this] { return open; }).Subscribe(*this, [this] { Close(); });
//
// Delivery is synchronous, in the order of subscription, and may subscribe, unsubscribe or publish again.
#include "List.h"
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <type_traits>
#include <vector>

namespace Engine {

struct Nothing {
  bool operator==(const Nothing&) const = default;
};

// One subscription. Destroying it ends it.
class [[nodiscard]] Subscription {
public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end) : end(std::make_unique<std::function<void()>>(std::move(end))) {}
  Subscription(Subscription&&) noexcept = default;
  // A defaulted move would destroy the old function without calling it, so what this one held is
  // ended explicitly before the new one moves in.
  Subscription& operator=(Subscription&& other) noexcept {
    End();
    end = std::move(other.end);
    return *this;
  }
  ~Subscription() { End(); }
  void End() {
    // Taken out before the call: an action that comes back to End finds nothing, so it runs once.
    if (auto ending = std::move(end)) (*ending)();
  }
  explicit operator bool() const { return end != nullptr; }

private:
  std::unique_ptr<std::function<void()>> end;
};

// Keeps subscriptions until it goes or clears them. Components are link owners.
class LinkOwner {
public:
  LinkOwner() = default;
  LinkOwner(const LinkOwner&) {}
  LinkOwner& operator=(const LinkOwner&) { return *this; }
  void Keep(Subscription subscription) { kept.push_back(std::move(subscription)); }
  void EndSubscriptions() {
    // Moved aside first, as an ending may call Keep again; what it adds lands in the emptied list
    // and stays.
    auto ending = std::move(kept);
    kept.clear();
  }

private:
  std::vector<Subscription> kept;
};

template<class T> struct Observer {
  std::function<void(const T&)> next;
  std::function<void()> complete;
};

namespace Detail {
// Lets a listener leave out the value: one that can be called with it gets it, one without
// parameters is called bare.
template<class T, class F> std::function<void(const T&)> Listener(F listen) {
  if constexpr (std::is_invocable_v<F&, const T&>) return [listen = std::move(listen)](const T& value) mutable { listen(value); };
  else return [listen = std::move(listen)](const T&) mutable { listen(); };
}
template<class T, class F> decltype(auto) Call(F& function, const T& value) {
  if constexpr (std::is_invocable_v<F&, const T&>) return function(value);
  else return function();
}
}

template<class T = Nothing> class Stream {
public:
  using Source = std::function<Subscription(Observer<T>)>;
  Stream() : source([](Observer<T>) { return Subscription(); }) {}
  explicit Stream(Source source) : source(std::move(source)) {}

  Subscription Observe(Observer<T> observer) const { return source(std::move(observer)); }
  template<class F> Subscription Subscribe(F listen) const { return source({Detail::Listener<T>(std::move(listen)), {}}); }
  template<class F> void Subscribe(LinkOwner& owner, F listen) const { owner.Keep(Subscribe(std::move(listen))); }

  template<class F> Stream Where(F test) const {
    return Pass([test](const T& value, Observer<T>& to) mutable {
      if (Detail::Call<T>(test, value)) to.next(value);
    });
  }
  template<class F> auto Select(F change) const {
    using Result = std::decay_t<decltype(Detail::Call<T>(change, std::declval<const T&>()))>;
    return Stream<Result>([source = source, change](Observer<Result> to) {
      // Copied before the lambda below moves `to` away; read afterwards it could be empty.
      auto complete = to.complete;
      return source({[to = std::move(to), change](const T& value) mutable { to.next(Detail::Call<T>(change, value)); }, complete});
    });
  }
  Stream Skip(int count) const {
    return Pass([count](const T& value, Observer<T>& to) mutable {
      if (count > 0) --count;
      else to.next(value);
    });
  }
  // Only what differs from the one before; the first always passes.
  Stream Distinct() const {
    return Pass([last = std::optional<T>()](const T& value, Observer<T>& to) mutable {
      if (last && *last == value) return;
      last = value;
      to.next(value);
    });
  }
  Stream Take(int count) const;                                       // then it ends
  template<class U> Stream TakeUntil(const Stream<U>& end) const;     // ends when the other one says something
  Stream Merge(const Stream& other) const;
  // Of a burst only the last, after a frame in which nothing came.
  Stream ThrottleFrame() const;
  // The first of each frame; the rest of that frame is dropped.
  Stream FirstOfFrame() const;

private:
  template<class> friend class Stream;
  template<class F> Stream Pass(F pass) const {
    return Stream([source = source, pass](Observer<T> to) {
      auto complete = to.complete;
      auto state = std::make_shared<F>(pass);       // one for this subscription, however often its observer is copied
      return source({[to = std::move(to), state](const T& value) mutable { (*state)(value, to); }, complete});
    });
  }
  Source source;
};

template<class T = Nothing> class Subject {
public:
  Subject() = default;
  Subject(const Subject&) {}                       // a copy starts without listeners
  Subject& operator=(const Subject&) { return *this; }
  ~Subject() = default;

  void Publish(const T& value = {}) {
    auto list = links;                             // a listener may destroy this subject
    auto count = list->size();
    // The link is copied out of the list: a listener that subscribes may make the vector move its
    // elements, and the copy keeps the running function alive meanwhile.
    for (size_t i = 0; i < count; ++i)
      if (auto link = (*list)[i]; !link->ended) link->observer.next(value);
    Sweep(*list);
  }
  // Ends every subscription; later values reach nobody, later subscribers are told at once that it is over.
  void Complete() {
    if (completed) return;
    completed = true;
    // The list leaves the subject first, so a listener may destroy the subject from here on. Each
    // link is marked as ended before its complete runs, so a nested ending does not call it twice.
    auto list = std::exchange(links, std::make_shared<Links>());
    for (size_t i = 0; i < list->size(); ++i) {
      auto link = (*list)[i];
      if (std::exchange(link->ended, true)) continue;
      if (link->observer.complete) link->observer.complete();
    }
  }
  bool HasListeners() const {
    for (auto& link : *links)
      if (!link->ended) return true;
    return false;
  }

  Subscription Observe(Observer<T> observer) {
    if (completed) {
      if (observer.complete) observer.complete();
      return {};
    }
    auto link = std::make_shared<Link>(Link{std::move(observer)});
    links->push_back(link);
    // Holds the link and not the subject, so it may end after the subject is gone. Ending only
    // sets the mark: Publish skips the link from then on, and it stays in the list until a sweep.
    return Subscription([link] { link->ended = true; });
  }
  template<class F> Subscription Subscribe(F listen) { return Observe({Detail::Listener<T>(std::move(listen)), {}}); }
  template<class F> void Subscribe(LinkOwner& owner, F listen) { owner.Keep(Subscribe(std::move(listen))); }
  // The stream looks at this subject, which must outlive its subscribing, not its subscriptions.
  Stream<T> AsStream() {
    return Stream<T>([this](Observer<T> observer) { return Observe(std::move(observer)); });
  }
  operator Stream<T>() { return AsStream(); }

private:
  struct Link {
    Observer<T> observer;
    bool ended = false;
  };
  using Links = std::vector<std::shared_ptr<Link>>;
  static void Sweep(Links& list) {
    if (list.size() > 4) std::erase_if(list, [](auto& link) { return link->ended && link.use_count() == 1; });
  }
  std::shared_ptr<Links> links = std::make_shared<Links>();
  bool completed = false;
};

// A value that tells its listeners: the current one at once, then every change (ReactiveValue) or every Set (ReplayValue).
template<class T, bool onlyChanges> class ObservedValue {
public:
  ObservedValue(T value = {}) : value(std::move(value)) {}
  const T& Value() const { return value; }
  operator const T&() const { return value; }
  void Set(T next) {
    if constexpr (onlyChanges)
      if (value == next) return;
    // Stored before publishing, so a listener that reads Value() finds the new one.
    value = std::move(next);
    subject.Publish(value);
  }
  ObservedValue& operator=(T next) {
    Set(std::move(next));
    return *this;
  }
  void Complete() { subject.Complete(); }
  Subscription Observe(Observer<T> observer) {
    auto current = value;
    // The first value goes through this copy, later ones through the original. Pass shares its
    // state between them: with Skip(1) on a value of 7, the 7 brings the count from 1 to 0 and the
    // next change passes.
    auto next = observer.next;
    // Listening starts before the current value goes out, so a Set made by the listener during
    // that first call reaches it too. `current` is a copy because such a Set replaces the value in
    // the middle of the call.
    auto subscription = subject.Observe(std::move(observer));
    next(current);
    return subscription;
  }
  template<class F> Subscription Subscribe(F listen) { return Observe({Detail::Listener<T>(std::move(listen)), {}}); }
  template<class F> void Subscribe(LinkOwner& owner, F listen) { owner.Keep(Subscribe(std::move(listen))); }
  Stream<T> AsStream() {
    return Stream<T>([this](Observer<T> observer) { return Observe(std::move(observer)); });
  }
  operator Stream<T>() { return AsStream(); }
  Stream<T> Changes() { return AsStream().Skip(1); }      // without the current value

private:
  T value;
  Subject<T> subject;
};
template<class T> using ReactiveValue = ObservedValue<T, true>;
template<class T> using ReplayValue = ObservedValue<T, false>;

// Once a frame, before the tasks of that frame.
Stream<> EveryFrame();
// Every so many seconds, on the unscaled clock unless told otherwise; the first after one period.
Stream<> Interval(double seconds, bool scaled = false);

namespace Detail {
int64_t CurrentFrame();
void PublishFrame();      // by whoever runs the frames
}

template<class T> Stream<T> Stream<T>::Take(int count) const {
  return Stream([source = source, count](Observer<T> to) {
    struct State {
      Observer<T> to;
      int left;
      Subscription subscription;
    };
    auto state = std::make_shared<State>(State{std::move(to), count, {}});
    // The callback sees the state only weakly. A strong reference would close a circle from the
    // state over its subscription and the observer back to the state, and none of them would ever
    // be freed.
    std::weak_ptr<State> weak = state;
    auto next = [weak](const T& value) {
      auto held = weak.lock();
      if (!held || held->left <= 0) return;
      // Counted before the call, so a listener that makes the source speak again cannot get more
      // than `count` values.
      --held->left;
      held->to.next(value);
      if (held->left > 0) return;
      held->subscription.End();
      if (held->to.complete) held->to.complete();
    };
    auto made = source({next, state->to.complete});
    // A source may speak while it is being subscribed. Take(1) on a ReactiveValue holding 7 gets
    // the 7 inside source(): left falls from 1 to 0, and End finds no subscription yet. `made` is
    // then not stored and ends with this block.
    if (state->left > 0) state->subscription = std::move(made);
    return Subscription([state] {
      state->left = 0;
      state->subscription.End();
    });
  });
}

template<class T> template<class U> Stream<T> Stream<T>::TakeUntil(const Stream<U>& end) const {
  return Stream([source = source, end](Observer<T> to) {
    struct State {
      Subscription own, other;
      bool over = false;
    };
    auto state = std::make_shared<State>();
    std::weak_ptr<State> weak = state;
    auto complete = to.complete;
    auto stop = [weak, complete](const U&) {
      auto held = weak.lock();
      if (!held || held->over) return;
      // Set first, so later values of either stream are dropped even where a subscription still
      // stands: `other` is not ended here but together with the state.
      held->over = true;
      held->own.End();
      if (complete) complete();
    };
    auto pass = [weak, next = std::move(to.next)](const T& value) {
      if (auto held = weak.lock(); held && !held->over) next(value);
    };
    // The ending stream is observed first. If it speaks at once, as a ReactiveValue does, `over`
    // is already set and the source is never subscribed.
    state->other = end.Observe({stop, {}});
    if (!state->over) state->own = source({pass, complete});
    return Subscription([state] {
      state->over = true;
      state->own.End();
      state->other.End();
    });
  });
}

template<class T> Stream<T> Stream<T>::Merge(const Stream& other) const {
  return Stream([a = source, b = other.source](Observer<T> to) {
    // Both sources share this count, which goes 2, 1, 0: the merged stream completes only when the
    // second of them does.
    auto open = std::make_shared<int>(2);
    auto complete = [open, done = to.complete] {
      if (--*open == 0 && done) done();
    };
    // Shared, since a Subscription cannot be copied and std::function accepts only what can.
    auto first = std::make_shared<Subscription>(a({to.next, complete}));
    auto second = std::make_shared<Subscription>(b({to.next, complete}));
    return Subscription([first, second] {
      first->End();
      second->End();
    });
  });
}

template<class T> Stream<T> Stream<T>::ThrottleFrame() const {
  return Stream([source = source](Observer<T> to) {
    struct State {
      std::optional<T> last;
      int64_t frame = 0;
      Subscription own, frames;
    };
    auto state = std::make_shared<State>();
    std::weak_ptr<State> weak = state;
    auto keep = [weak](const T& value) {
      auto held = weak.lock();
      if (!held) return;
      held->last = value;
      held->frame = Detail::CurrentFrame();
    };
    state->own = source({keep, to.complete});
    state->frames = EveryFrame().Subscribe([weak, next = std::move(to.next)] {
      auto held = weak.lock();
      // A value of frame 10 is held back in frame 10 and goes out in frame 11. If another comes in
      // 11 before this check, it replaces the first and the wait runs to 12.
      if (!held || !held->last || Detail::CurrentFrame() <= held->frame) return;
      auto value = std::move(*held->last);
      // Emptied before the call, so a value that the listener causes is kept for a later frame
      // instead of being wiped.
      held->last.reset();
      next(value);
    });
    return Subscription([state] {
      state->own.End();
      state->frames.End();
    });
  });
}

template<class T> Stream<T> Stream<T>::FirstOfFrame() const {
  // With frame numbers from 0 up, -1 matches none, so the first value passes.
  return Pass([last = int64_t{-1}](const T& value, Observer<T>& to) mutable {
    if (last == Detail::CurrentFrame()) return;
    last = Detail::CurrentFrame();
    to.next(value);
  });
}

}
