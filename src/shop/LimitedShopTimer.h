#pragma once
// Counts down what is offered for a time. Whoever derives from it shows the seconds.
#include "engine/scene/text/Text.h"
#include "foundation/Timers.h"

class LimitedShopTimer : public Component {
  DECLARE_COMPONENT(LimitedShopTimer, Component)
protected:
  FIELD(number, Ref<Text>);
  FIELD(timeOver, Ref<Text>);                   // in its place when the time is up
  RECORD_END
  virtual void updateData(int64_t) {}

public:
  static constexpr std::string_view Colon = "<size=18>:</size>";
  void SetLimit(int64_t limitTime, std::function<void()> onFinish = {});
  void SetText(std::string_view text) { number->SetText(text); }
  void StopTime() { timer.reset(); }

private:
  std::shared_ptr<SimpleTimer> timer;
};
