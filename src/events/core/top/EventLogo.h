/*
 * The presenter sets the logo and passes the number and the end time on to the two smaller
 * components. Preparing and starting the countdown are separate steps: InitializeAsync makes the
 * timer, so StartEventDeadlineTimer has an effect only after that.
 */
#pragma once
// What an event is called, and how long it goes on: <use template="Event/Logo" name="Logo"/>
#include "EventTopModels.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "foundation/Timers.h"

// "第3回"
class EventOrdinalNumber : public Component {
  DECLARE_COMPONENT(EventOrdinalNumber, Component)
  FIELD(ordinalNumbers, std::vector<Ref<Text>>);
  // Needs {0} where the number goes, or it is ignored.
  FIELD(stringFormat, std::string);
  RECORD_END
public:
  void Render(std::optional<int32_t> ordinalNumber);
};

namespace ovo::Event {

class EventDeadlineTimer : public Engine::Component {
  DECLARE_COMPONENT(EventDeadlineTimer, Engine::Component)
  FIELD(timeObject, Ref<Object>);
  FIELD(endObject, Ref<Object>);
  FIELD(dayText, Ref<Text>);
  FIELD(hourText, Ref<Text>);
  FIELD(minuteText, Ref<Text>);
  RECORD_END
public:
  void Initialize(int64_t eventEndTime);
  void StartTimer() {
    // There is no timer before Initialize, nor for an event that it found finished.
    if (timer) timer->StartTimer();
  }
  // Tells what Initialize found; the countdown does not change it.
  bool IsFinished() const { return isFinished; }

private:
  void RenderTime(int64_t remainingSeconds);
  std::unique_ptr<SimpleTimer> timer;
  bool isFinished = false;
};

}

class EventTopLogoPresenter : public Component {
  DECLARE_COMPONENT(EventTopLogoPresenter, Component)
  FIELD(eventLogoImage, Ref<RawImage>);
  FIELD(eventOrdinalNumber, Ref<EventOrdinalNumber>);
  FIELD(eventEndTimeText, OptionalRef<Text>);
  // Looked at only when eventEndTimeText is there too.
  FIELD(eventEndTimeObj, OptionalRef<Object>);
  FIELD(eventDeadlineTimer, OptionalRef<ovo::Event::EventDeadlineTimer>);
  RECORD_END
public:
  Task<> InitializeAsync(ovo::Event::EventTopEventModel model);
  void StartEventDeadlineTimer() {
    if (eventDeadlineTimer) eventDeadlineTimer->StartTimer();
  }
};
