#pragma once
// Something that is shown while anybody holds it, by count: the touch blocker, the connecting indicator.
//
// Whoever holds it through an object gives it back on every way out:
//
//   Task<> BuyAsync() {
//     InputBlock block;               // until the end, an error, or the end of the task's owner
//     co_await …
//   }
//
// A forced release takes all holds away. Objects of before then give back nothing, unless their holds were restored.
#include "Basics.h"

class Holds : public Component {
  ABSTRACT_COMPONENT(Holds, Component)
  RECORD_END
protected:
  // the holds between two forced releases
  struct Round {
    int count = 0;
    bool counts = true;
  };
public:
  // What a forced release took away, to be given to Restore.
  class Released {
  public:
    int Count() const {
      int sum = 0;
      for (auto& round : rounds) sum += round->count;
      return sum;
    }
    operator int() const { return Count(); }

  private:
    friend class Holds;
    std::vector<std::shared_ptr<Round>> rounds;
  };
  int Count() const;

protected:
  std::shared_ptr<Round> Add(int count);
  void Remove();                                      // one hold of nobody in particular
  Released RemoveAll();
  void Restore(const Released& released);
  virtual void OnHoldsChanged(bool fewer) = 0;

  template<class T> friend class Hold;
  void GiveBack(Round& round);
  std::vector<std::shared_ptr<Round>> rounds;
};

template<class T> class Hold {
public:
  Hold() : owner(&T::Instance()), round(owner->Add(1)) {}
  explicit Hold(std::nullptr_t) {}
  Hold(Hold&& other) noexcept : owner(std::move(other.owner)), round(std::move(other.round)) {}
  Hold& operator=(Hold&& other) noexcept {
    End();
    owner = std::move(other.owner);
    round = std::move(other.round);
    return *this;
  }
  ~Hold() { End(); }
  void End() {
    if (auto held = std::exchange(round, nullptr))
      if (owner) owner->GiveBack(*held);
  }

private:
  Ref<T> owner;
  std::shared_ptr<Holds::Round> round;
};
