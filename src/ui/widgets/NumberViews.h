#pragma once
#include "foundation/Basics.h"
#include "engine/scene/text/Text.h"

// A duration as "02:05:09", or only some of its parts. Hidden seconds round the minutes up.
class TimeView : public Component {
  DECLARE_COMPONENT(TimeView, Component)
  FIELD(timeText, Ref<Text>);
  FIELD(showHours, bool) = true;
  FIELD(showMinutes, bool) = true;
  FIELD(showSeconds, bool) = true;
  RECORD_END
public:
  void Render(int64_t seconds, Color color = {0, 0, 0, 0});    // all clear: the text's own colour

private:
  std::optional<Color> defaultTimeColor;
};

// "+15%"
class BonusText : public Component {
  DECLARE_COMPONENT(BonusText, Component)
  FIELD(signText, Ref<Text>);
  FIELD(valueText, Ref<Text>);
  RECORD_END
public:
  void Render(int value);
};
