#pragma once
#include "foundation/Basics.h"
#include "engine/anim/Tween.h"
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

// Figures stand back while there is nothing to tell, and can still be read.
inline void StandBack(Graphic& figure, bool isNothing) { figure.SetOpacity(isNothing ? 0.66f : 1); }

// "+15%"
class BonusText : public Component {
  DECLARE_COMPONENT(BonusText, Component)
  FIELD(signText, Ref<Text>);
  FIELD(valueText, Ref<Text>);
  RECORD_END
public:
  void Render(int value);
};

// A number that runs to its new value. Next to it may stand by how much it would change.
class RollingNumber : public Component {
  DECLARE_COMPONENT(RollingNumber, Component)
  FIELD(label, Ref<Text>);
  FIELD(difference, OptionalRef<Text>);
  FIELD(riseColor, Color) = Color::Hex(0x12A150);
  FIELD(fallColor, Color) = Color::Hex(0xE5484D);
  RECORD_END
public:
  void Show(int64_t value, std::optional<int64_t> before = {});
  void ShowNone(std::string_view words);
  void SetColor(Color color) { label->SetColor(color); }
  void OnDisable() override {
    if (run.IsPlaying()) Write(value);
  }

private:
  void Write(int64_t number);
  Tween run;
  int64_t value = 0, seen = 0;
};
