#pragma once
// What can be pressed. `Selectable` keeps the state and shows it; buttons, toggles, sliders and text fields are made of it.
//
//   <Button pressed="Face.lip:2" selected="Label.color:@main" disabled="Face.color:@off; Label.color:@offText" sound="Cancel"/>
//
//   button->Clicked().Subscribe(*this, [this] { Close(); });
//
// What a state sets (see Setting.h) is taken back when it ends: colours, places, whole objects. Pictures have fields of their own.
// Buttons and toggles are heard by themselves: code never says which sound a tap makes.
#include "../../core/Enumeration.h"
#include "../graphics/Image.h"
#include "../Setting.h"
#include "EventList.h"

namespace Engine {

ENUMERATION(ControlState, int32_t, Normal, Highlighted, Pressed, Selected, Disabled)
ENUMERATION(ControlSound, int32_t, None, Tap, Cancel)

class Selectable : public Component, public IPointerDown, public IPointerUp, public IPointerExit, public IPointerEnter {
  ABSTRACT_COMPONENT(Selectable, Component)
  FIELD(interactable, bool) = true;
public:
  FIELD(pressedScale, float) = 0.96f;       // how far it gives way under a finger; 1: not at all
  FIELD(target, OptionalRef<Graphic>);      // what shows the state; none: the graphic of this object
  FIELD(highlightedSprite, SpriteRef);      // shown by the target in that state instead of its own
  FIELD(pressedSprite, SpriteRef);
  FIELD(selectedSprite, SpriteRef);
  FIELD(disabledSprite, SpriteRef);
  FIELD_AS(highlightedLook, "highlighted", Settings);
  FIELD_AS(pressedLook, "pressed", Settings);
  FIELD_AS(selectedLook, "selected", Settings);
  FIELD_AS(disabledLook, "disabled", Settings);
private:
  FIELD_HIDDEN(normalLook, Settings);       // what the present state has changed, as it was; a clone needs it too
public:
  RECORD_END

  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);
  ControlState State() const;
  void Select(bool selected);               // stays marked, as the chosen one of several
  Graphic* Target() const { return target ? target.Get() : Get<Graphic>(); }
  const SpriteRef& SpriteOf(ControlState state) const;
  bool IsSelected() const { return marked; }
  // a group above allows or forbids touching
  void GroupChanged() {
    if (IsActive()) Show(false);
  }

  void OnEnable() override { Show(true); }
  void OnDisable() override;
  void OnUpdate() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;

protected:
  // Every change of the look passes here, and each enabling.
  virtual void ShowState(ControlState state, bool instantly);
  void OnFieldsChanged() override {
    if (IsActive()) Show(true);
  }
  void Show(bool instantly);
  bool CanBeTouched() const;                // interactable, and so are the groups above

private:
  const Settings& LookOf(ControlState state) const;
  void StandStill();
  bool inside = false, held = false, marked = false;
  float give = 0, speed = 0;                // how far it is pressed in: 1 all the way, below 0 when it springs back
  Vec3 restScale{1, 1, 1};
};

// What answers a tap.
class Tappable : public Selectable, public IPointerClick {
  ABSTRACT_COMPONENT(Tappable, Selectable)
public:
  FIELD(sound, ControlSound) = ControlSound::Tap;
  RECORD_END
  static inline void (*PlaySound)(ControlSound) = nullptr;       // whoever knows what they sound like

protected:
  void Sound() const {
    if (PlaySound && sound != ControlSound::None) PlaySound(sound);
  }
};

class Button : public Tappable {
  DECLARE_COMPONENT(Button, Tappable)
  RECORD_END
public:
  Stream<> Clicked() { return clicked; }
  void Press();                             // by code: asks nobody whether it may be pressed
  void OnPointerClick(const PointerEvent& event) override;

private:
  Subject<> clicked;
};

class ToggleGroup;

class Toggle : public Tappable {
  DECLARE_COMPONENT(Toggle, Tappable)
  FIELD(isOn, bool) = false;
public:
  FIELD(mark, OptionalRef<Object>);         // shown while it is on
  FIELD(group, OptionalRef<ToggleGroup>);   // none: the nearest above it, if there is one
  RECORD_END
  EventList<bool> onValueChanged;           // by hand, by code and by its group, only when it really changes
  bool IsOn() const { return isOn; }
  void Set(bool on);
  void SetSilently(bool on);
  void OnEnable() override;
  void OnDestroy() override;
  void OnPointerClick(const PointerEvent& event) override;

private:
  friend class ToggleGroup;
  void Change(bool on, bool tell);
};

class ToggleGroup : public Component {
  DECLARE_COMPONENT(ToggleGroup, Component)
public:
  FIELD(allowAllOff, bool) = false;
  RECORD_END
  Toggle* Active() const;
  void AllOff();

private:
  friend class Toggle;
  std::vector<Ref<Toggle>> toggles;
};

// A value between two others, moved by its handle. In a window that scrolls the other way, a finger that goes that way scrolls.
ENUMERATION(SliderDirection, int32_t, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

class Slider : public Selectable, public IPointerClick, public IDragHandler {
  DECLARE_COMPONENT(Slider, Selectable)
  FIELD(value, float) = 0;
  FIELD(minimum, float) = 0;
  FIELD(maximum, float) = 1;
public:
  FIELD(wholeNumbers, bool) = false;
  FIELD(direction, SliderDirection) = SliderDirection::LeftToRight;
  FIELD(fill, OptionalRef<Object>);         // stretched between the start and the value
  FIELD(handle, OptionalRef<Object>);       // stands at the value, inside its parent
  RECORD_END
  EventList<float> onValueChanged;          // only when it really changes
  float Value() const { return value; }
  float Minimum() const { return minimum; }
  float Maximum() const { return maximum; }
  void Set(float value) { Change(value, true); }
  void SetSilently(float value) { Change(value, false); }
  void SetRange(float minimum, float maximum);
  float Normalized() const { return maximum > minimum ? (value - minimum) / (maximum - minimum) : 0; }
  void OnEnable() override;
  void OnPointerClick(const PointerEvent& event) override { Follow(event); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override { Follow(event); }

private:
  bool IsAcross() const { return direction == SliderDirection::LeftToRight || direction == SliderDirection::RightToLeft; }
  void Change(float value, bool tell);
  void Follow(const PointerEvent& event);
  void Place();
};

}
