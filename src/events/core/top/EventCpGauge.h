#pragma once
// An event's own stamina, which counts up by itself while it comes back: <use template="Event/CpGauge" name="Cp"/>
#include "events/core/EventModel.h"
#include "player/StatusViews.h"

namespace ovo::Component {

class EventCpGauge : public StaminaGauge {
  DECLARE_COMPONENT(EventCpGauge, StaminaGauge)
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
};

}
