#pragma once
// Buttons and touch helpers with something special.
#include "Basics.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/text/Text.h"

struct SwitchButton {
  RECORD(SwitchButton, NoBase)
  FIELD(Button, OptionalRef<Engine::Button>);
  FIELD(Texts, std::vector<Ref<Text>>);
  FIELD(Icons, std::vector<Ref<Image>>);
  RECORD_END
};

// Older; new screens take Skin/Tabs. Of its buttons one is chosen: it cannot be tapped and has the active colour.
class ButtonSwitcher : public Component {
  DECLARE_COMPONENT(ButtonSwitcher, Component)
  FIELD(switchButtons, std::vector<SwitchButton>);
  FIELD(activeColor, Color);
  FIELD(deactiveColor, Color);
  RECORD_END
public:
  int CurrentIndex = 0;
  // onSwitch is called for every later choice.
  virtual void Initialize(std::function<void()> onSwitch, int firstSelectIndex = 0);
  virtual void Switch(int selectIndex);

private:
  EventList<> onSwitch;
};

// Tells where it was tapped, and answers while it is disabled too.
class ButtonWithEvent : public Button {
  DECLARE_COMPONENT(ButtonWithEvent, Button)
  RECORD_END
public:
  Vec3 PressedPosition;                      // in the world
  void OnPointerClick(const PointerEvent& event) override;
};

// A finger that drags it drags all its targets.
class DragReceiver : public Component, public IDragHandler {
  DECLARE_COMPONENT(DragReceiver, Component)
  FIELD(targets, std::vector<Ref<Object>>);
  RECORD_END
public:
  void OnDragBegin(const PointerEvent& event) override { Pass(&IDragHandler::OnDragBegin, event); }
  void OnDrag(const PointerEvent& event) override { Pass(&IDragHandler::OnDrag, event); }
  void OnDragEnd(const PointerEvent& event) override { Pass(&IDragHandler::OnDragEnd, event); }

private:
  void Pass(void (IDragHandler::*what)(const PointerEvent&), const PointerEvent& event);
};

namespace ToggleGroupExtension {
// What is written on the one that is on, in its child "Label"; none: all are off.
Text* GetActiveText(const ToggleGroup& group);
}

// Held still for a while.
class LongTapController : public Component, public IPointerDown, public IPointerUp {
  DECLARE_COMPONENT(LongTapController, Component)
  FIELD(waitTime, float) = 0.5f;
  RECORD_END
public:
  static constexpr float TapDetectBorder = 0.0005f;
  EventList<> OnLongTap;
  bool IsInvoked = false;                    // by the present press
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent&) override { pressed = false; }

private:
  Task<> WaitAsync();
  Task<> wait;
  Vec2 pressedPos;
  bool pressed = false;
};
