/*
 * Gives controls their states, looks and springy press, and builds buttons, toggles and sliders on
 * them. Pointer events set held and inside, from which State() picks the one state that ShowState
 * puts on the object. The press itself is animated apart from that, in OnUpdate. Toggles of a
 * group switch each other off through Change(), and a slider turns its value into anchors and a
 * pointer's place back into a value.
 */
#include "Button.h"
#include "../../core/Clock.h"
#include "Groups.h"
#include "ScrollView.h"

namespace Engine {

// ---- Selectable

void Selectable::SetInteractable(bool value) {
  if (interactable == value) return;
  interactable = value;
  if (IsActive()) Show(false);
}

bool Selectable::CanBeTouched() const { return interactable && IsInteractableAbove(Host()); }

ControlState Selectable::State() const {
  // The order decides: disabled goes before pressed, pressed before selected, selected before
  // highlighted. Held with the finger moved off counts as not pressed.
  if (!CanBeTouched()) return ControlState::Disabled;
  if (held && inside) return ControlState::Pressed;
  if (marked) return ControlState::Selected;
  return inside ? ControlState::Highlighted : ControlState::Normal;
}

void Selectable::Select(bool value) {
  marked = value;
  if (IsActive()) Show(false);
}

void Selectable::Show(bool instantly) { ShowState(State(), instantly); }

const SpriteRef& Selectable::SpriteOf(ControlState state) const {
  static const SpriteRef none;
  switch (state) {
    case ControlState::Highlighted: return highlightedSprite;
    case ControlState::Pressed: return pressedSprite;
    case ControlState::Selected: return selectedSprite;
    case ControlState::Disabled: return disabledSprite;
    // No override, so the image falls back to its own sprite.
    default: return none;
  }
}

const Settings& Selectable::LookOf(ControlState state) const {
  static const Settings plain;
  switch (state) {
    case ControlState::Highlighted: return highlightedLook;
    case ControlState::Pressed: return pressedLook;
    case ControlState::Disabled: return disabledLook;
    // The selected look is missing here because ShowState puts it underneath the others itself.
    default: return plain;
  }
}

void Selectable::ShowState(ControlState state, bool instantly) {
  if (highlightedSprite || pressedSprite || selectedSprite || disabledSprite)
    if (auto image = dynamic_cast<Image*>(Target())) image->SetOverrideSprite(SpriteOf(state));
  // The old looks are taken off before new ones go on; otherwise normalLook would save a look's
  // values as the normal ones.
  if (!normalLook.Empty()) std::exchange(normalLook, {}).Restore(Host());
  // A chosen one stays recognisable while it is pressed or switched off.
  if (marked && !selectedLook.Empty()) normalLook = selectedLook.Apply(Host());
  if (auto& look = LookOf(state); !look.Empty()) {
    auto before = look.Apply(Host());
    // The values saved last go in front. If white became yellow by selection and then grey by
    // pressing, the list reads yellow, white, and going through it ends at white.
    normalLook.items.insert(normalLook.items.begin(), before.items.begin(), before.items.end());
  }
  if (instantly) StandStill();
}

void Selectable::StandStill() {
  // restScale holds a scale only once the spring has moved, so it is not used before.
  if (give != 0) Host().SetScale(restScale);
  give = speed = 0;
}

// Gives way under the finger without trembling, and springs back a little too far.
void Selectable::OnUpdate() {
  float target = held && inside && CanBeTouched() ? 1.f : 0.f;
  if ((give == target && speed == 0) || pressedScale == 1) return;
  // Read anew whenever the spring leaves its rest, so a scale set by others in the meantime is
  // kept.
  if (give == 0 && speed == 0) restScale = Host().Scale();
  // Damping of 98 is about twice the root of 2400, so pressing settles without swinging. On
  // release 26 is well below twice the root of 900, which is 60, hence the overshoot.
  float stiffness = target > 0 ? 2400.f : 900.f, damping = target > 0 ? 98.f : 26.f;
  for (float left = std::min(Time::UnscaledDelta(), 0.1f); left > 0;) {
    // Short steps keep this stiff spring stable at low frame rates: 0.01 seconds are done in three
    // steps, the last one shorter. Longer frames count as 0.1 seconds.
    float step = std::min(left, 1 / 240.f);
    speed += (stiffness * (target - give) - damping * speed) * step;
    give += speed * step;
    left -= step;
  }
  // Settles exactly on the target, so that the test at the top can end the work.
  if (std::abs(give - target) < 0.01f && std::abs(speed) < 0.3f) {
    give = target;
    speed = 0;
  }
  // With pressedScale 0.9 and give 0.5 the object stands at 0.95 of its resting scale.
  float scale = 1 + (pressedScale - 1) * give;
  Host().SetScale({restScale.x * scale, restScale.y * scale, restScale.z});
}

void Selectable::OnDisable() {
  StandStill();
  // The pointer's release may not arrive while disabled, and the control would come back pressed.
  inside = held = false;
}

void Selectable::OnPointerDown(const PointerEvent&) {
  // Sets inside too, so a press counts without an enter before it.
  held = inside = true;
  Show(false);
}
void Selectable::OnPointerUp(const PointerEvent&) {
  held = false;
  Show(false);
}
void Selectable::OnPointerExit(const PointerEvent&) {
  inside = false;
  Show(false);
}
void Selectable::OnPointerEnter(const PointerEvent&) {
  inside = true;
  Show(false);
}

void Button::Press() {
  if (clicked.HasListeners()) Sound();       // others only keep touches from what lies below
  clicked.Publish();
}
void Button::OnPointerClick(const PointerEvent&) {
  // Press() itself does not ask whether the button can be touched; code calling it directly gets
  // the click in any case.
  if (CanBeTouched()) Press();
}

// ---- Toggle

void Toggle::OnEnable() {
  Select(isOn);
  Selectable::OnEnable();
  if (mark) mark->SetActive(isOn);
  if (!group) group = GetAbove<ToggleGroup>();
  if (!group) return;
  auto& all = group->toggles;
  // Looked up first, since enabling happens repeatedly while a toggle leaves the list only when
  // destroyed.
  if (std::ranges::find(all, Ref<Toggle>(this)) == all.end()) all.push_back(this);
}

void Toggle::OnDestroy() {
  if (group) std::erase(group->toggles, Ref<Toggle>(this));
}
void Toggle::OnPointerClick(const PointerEvent&) {
  bool before = isOn;
  if (!CanBeTouched()) return;
  Set(!isOn);
  // The group may have refused to switch its last one off; then there is no sound.
  if (isOn != before) Sound();
}
void Toggle::Set(bool on) { Change(on, true); }
void Toggle::SetSilently(bool on) { Change(on, false); }

void Toggle::Change(bool on, bool tell) {
  if (isOn == on) return;
  // The last one of a group stays on, unless it may be without.
  if (!on && group && !group->allowAllOff && IsActive() &&
    std::ranges::none_of(group->toggles, [this](auto& other) { return other && other.Get() != this && other->isOn; }))
    return;
  // Set before the others are switched off, as they give way only if another one of the group is
  // on. When B replaces A, A finds B on, reports off, and then B reports on. The list is copied
  // because listeners may change it meanwhile.
  isOn = on;
  Select(on);
  if (mark) mark->SetActive(on);
  if (on && group)
    for (auto& other : std::vector(group->toggles))
      if (other && other.Get() != this && other->isOn) other->Change(false, tell);
  if (tell) onValueChanged.Invoke(on);
}

Toggle* ToggleGroup::Active() const {
  for (auto& toggle : toggles)
    if (toggle && toggle->isOn) return toggle.Get();
  return nullptr;
}

void ToggleGroup::AllOff() {
  // Without this the last toggle would refuse to go off.
  bool allowed = std::exchange(allowAllOff, true);
  for (auto& toggle : std::vector(toggles))
    if (toggle) toggle->Set(false);
  allowAllOff = allowed;
}

// ---- Slider

void Slider::OnEnable() {
  Selectable::OnEnable();
  SetSilently(value);
  // Needed as well, because Change() returns before placing anything when the value is already
  // valid.
  Place();
}

void Slider::SetRange(float low, float high) {
  minimum = low;
  maximum = high;
  Set(value);
  // The same value stands elsewhere in a new range: 5 is the middle of 0 to 10 but a quarter of 0
  // to 20.
  Place();
}

void Slider::Change(float next, bool tell) {
  // The inner max keeps the clamp valid when maximum lies below minimum.
  next = std::clamp(next, minimum, std::max(minimum, maximum));
  if (wholeNumbers) next = std::round(next);
  if (next == value) return;
  value = next;
  Place();
  if (tell) onValueChanged.Invoke(value);
}

void Slider::Place() {
  bool across = IsAcross();
  bool reversed = direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
  // Right to left, a part of 0.3 gives 0.7: the fill reaches from 0.7 to 1 and the handle stands
  // at 0.7. Anchors of the other axis stay untouched.
  float at = reversed ? 1 - Normalized() : Normalized();
  if (fill) {
    auto min = fill->AnchorMin(), max = fill->AnchorMax();
    (across ? min.x : min.y) = reversed ? at : 0;
    (across ? max.x : max.y) = reversed ? 1 : at;
    fill->SetAnchors(min, max);
  }
  if (handle) {
    auto min = handle->AnchorMin(), max = handle->AnchorMax();
    (across ? min.x : min.y) = (across ? max.x : max.y) = at;
    handle->SetAnchors(min, max);
  }
}

void Slider::OnDragBegin(const PointerEvent& event) {
  auto way = event.position - event.press;
  // A drag mostly along the slider is its own; one across it, or on a disabled slider, goes to the
  // scroll view around it, if there is one.
  bool isMeant = CanBeTouched() && (std::abs(way.x) >= std::abs(way.y)) == IsAcross();
  auto window = isMeant ? nullptr : GetAbove<ScrollView>();
  if (window) Pointer::ForwardDrag(event, window->Host());
}

void Slider::Follow(const PointerEvent& event) {
  if (!CanBeTouched()) return;
  // The handle's anchors refer to its parent, so the pointer is measured there too.
  auto track = handle && handle->Parent() ? handle->Parent() : &Host();
  auto bounds = track->Bounds();
  auto local = track->ToLocal(event.position);
  bool across = IsAcross();
  float length = across ? bounds.width : bounds.height;
  if (length <= 0) return;
  float part = std::clamp((across ? local.x - bounds.x : local.y - bounds.y) / length, 0.f, 1.f);
  // Turned round as in Place(): a quarter from the left becomes 0.75, or 7.5 in a range of 0 to
  // 10.
  if (direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom) part = 1 - part;
  Set(minimum + part * (maximum - minimum));
}

}

DEFINE_COMPONENT(Engine::Button)
DEFINE_COMPONENT(Engine::Toggle)
DEFINE_COMPONENT(Engine::ToggleGroup)
DEFINE_COMPONENT(Engine::Slider)
