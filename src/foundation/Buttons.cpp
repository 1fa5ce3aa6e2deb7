/*
 * Implements small touch helpers that work independently of one another: a row with one chosen
 * button, a button that keeps its press position, a relay for drags and a detector for held
 * presses.
 */
#include "Buttons.h"
#include "ScreenUtility.h"
#include "engine/scene/ui/Input.h"

void ButtonSwitcher::Initialize(std::function<void()> callback, int firstSelectIndex) {
  for (int i = 0; i < static_cast<int>(switchButtons.size()); ++i)
    if (auto& button = switchButtons[i].Button) button->Clicked().Subscribe(*this, [this, i] { Switch(i); });
  // The callback is added after the first Switch, which already invokes onSwitch; the other way
  // round it would hear the initial choice too.
  Switch(firstSelectIndex);
  if (callback) onSwitch.Add(std::move(callback));
}

void ButtonSwitcher::Switch(int selectIndex) {
  for (int i = 0; i < static_cast<int>(switchButtons.size()); ++i) {
    auto& [button, texts, icons] = switchButtons[i];
    if (!button) continue;
    button->SetInteractable(i != selectIndex);
    auto color = i == selectIndex ? activeColor : deactiveColor;
    for (auto& text : texts) text->SetColor(color);
    for (auto& icon : icons) icon->SetColor(color);
  }
  CurrentIndex = selectIndex;
  onSwitch.Invoke();
}

void ButtonWithEvent::OnPointerClick(const PointerEvent& event) {
  // Set before Press, so that handlers of the click read the position of this tap.
  PressedPosition = Vec3(event.press);
  Press();
}

void DragReceiver::Pass(void (IDragHandler::*what)(const PointerEvent&), const PointerEvent& event) {
  for (auto& target : targets)
    if (auto handler = target ? target->Get<IDragHandler>() : nullptr) (handler->*what)(event);
}

Text* ToggleGroupExtension::GetActiveText(const ToggleGroup& group) {
  auto toggle = group.Active();
  auto label = toggle ? toggle->Host().FindBelow("Label") : nullptr;
  return label ? label->Get<Text>() : nullptr;
}

void LongTapController::OnPointerDown(const PointerEvent& event) {
  pressedPos = event.pixel;
  IsInvoked = false;
  pressed = true;
  wait = WaitAsync();
}

Task<> LongTapController::WaitAsync() {
  co_await Delay(waitTime);
  auto moved = Input::PointerPixel() - pressedPos;
  // During the wait the finger may have lifted or the component been switched off, so both are
  // checked only now.
  if (!IsActive() || !pressed || moved.x * moved.x + moved.y * moved.y >= ScreenUtility::GetCanvasScale() * TapDetectBorder) co_return;
  // Set before the listeners run, so they already see it as true.
  IsInvoked = true;
  OnLongTap.Invoke();
}

DEFINE_COMPONENT(ButtonSwitcher)
DEFINE_COMPONENT(ButtonWithEvent)
DEFINE_COMPONENT(DragReceiver)
DEFINE_COMPONENT(LongTapController)
