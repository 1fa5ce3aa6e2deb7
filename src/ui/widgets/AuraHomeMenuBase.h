#pragma once
// A menu that slides in over the screen; a tap beside it closes it again.
//
//   <object name="Log" anchor="stretch" active="false"> … <LogMenu outside="Dark" panel="Panel"/></object>
#include "engine/anim/Tween.h"
#include "engine/scene/ui/Button.h"
#include "foundation/InputBlocker.h"

class AuraHomeMenuBase : public Component {
  ABSTRACT_COMPONENT(AuraHomeMenuBase, Component)
protected:
  FIELD(outside, Ref<Button>);                   // with the graphic that darkens the screen
  FIELD(panel, Ref<Object>);
  FIELD(hiddenOffset, Vec2) = { 640, 0 };          // from the panel's place to where nobody sees it
  FIELD(fadeAlpha, float) = 0.6f;
  RECORD_END
public:
  static constexpr float FadeTime = 0.3f;
  EventList<> OnShow, OnHide;
  void Show();
  void Hide();

private:
  void Move(float alpha, bool isShown, std::function<void()> then);
  std::optional<Vec2> place;                     // of the panel
  bool isShown = false;
};
