#pragma once
// An event's own stamina, which counts up by itself while it comes back: <use template="Event/CpGauge" name="Cp"/>
#include "events/core/EventModel.h"
#include "foundation/Timers.h"
#include "player/StatusViews.h"

namespace ovo::Component {

class EventCpGauge : public Engine::Component {
  DECLARE_COMPONENT(EventCpGauge, Engine::Component)
  FIELD(view, Ref<CharismaGaugeView>);
  FIELD(eventCpIcon, Ref<RawImage>);
  RECORD_END
public:
  EventList<> OnRecovered;                      // by an item
  void Initialize(OpenEventType type);          // from the store, also after it has changed
  // True when an item was used. Throws std::invalid_argument for an event without such items.
  Task<bool> ShowRecoveryItemSelectPopupAsync();
  void OnStart() override;

private:
  OpenEventType eventType = OpenEventType::None;
  std::optional<StaminaGaugeModel> model;
  std::unique_ptr<SimpleTimer> timer;
};

}
