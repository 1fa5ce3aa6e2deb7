#pragma once
// Texts for one purpose: cut titles that reveal themselves, digits in cells, countdowns.
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"
#include "foundation/Timers.h"

// Cut at a width while idle; active, it runs through and comes back from the right.
class EllipsisText : public Component {
  DECLARE_COMPONENT(EllipsisText, Component)
  FIELD(text, Ref<Text>);
  FIELD(maskTrans, Ref<Object>);
  FIELD(ellipsis, Ref<Object>);
  FIELD(maxSizeX, float) = 200;
  FIELD(animationSpeed, float) = 60;         // units a second
  FIELD(animationDelay, float) = 1;
  FIELD(defaultPosition, Vec2);
  RECORD_END
public:
  const std::string& GetText() const { return text->GetText(); }
  void SetText(std::string_view value) { text->SetText(value); }
  void SetActive(bool isActive) {
    if (isActive) Activate();
    else Deactivate();
  }
  void OnDestroy() override { move.Kill(); }

private:
  void Activate();
  void Deactivate();
  void Scroll();
  void Return();
  Tween move;
};

ENUMERATION(HorizontalAlignment, int32_t, Left = 0, Center = 1, Right = 2)

// Every character has a cell of the same width.
class MonospacedText : public Text {
  DECLARE_COMPONENT(MonospacedText, Text)
  FIELD(monospace, bool) = true;
  FIELD(monospaceAlignment, HorizontalAlignment) = HorizontalAlignment::Center;      // of the character in its cell
  FIELD(monospaceSpacing, float) = 14;
  RECORD_END
public:
  MonospacedText() { overflow = TextOverflow::Overflow; }

protected:
  void MoveGlyphs(std::span<PlacedGlyph> glyphs) override;
};

namespace ovo::Component {

// "62分5秒" until a moment.
class CountDownTimer : public Engine::Component {
  DECLARE_COMPONENT(CountDownTimer, Component)
  FIELD(remainTimeText, Ref<Text>);
  RECORD_END
public:
  void StartTimer(int64_t endTime);
  Task<> StartAndWaitCountDownAsync(int64_t endTime);
  Task<> WaitCountDownAsync();               // at once when nothing counts
  void SetText(std::string_view text) { remainTimeText->SetText(text); }
  void Dispose() { timer.reset(); }

private:
  void Render(int64_t seconds);
  std::shared_ptr<EndTimeTimer> timer;
};

}
