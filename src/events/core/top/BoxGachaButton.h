#pragma once
#include "EventTopModels.h"
#include "engine/scene/text/Text.h"

// On the button that leads to the event's box, with how many draws the player has for it.
class BoxGachaButton : public Component {
  DECLARE_COMPONENT(BoxGachaButton, Component)
  FIELD(count, Ref<Text>);                      // its parent is the badge
  RECORD_END
public:
  void Initialize(const ovo::Event::EventTopEventModel& event);
};
