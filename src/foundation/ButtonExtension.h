#pragma once
// Everything that can be tapped is heard. A control has each of the two sounds at most once, however often it is added:
//
//   ButtonExtension::OnClickAsObservableWithTapSE(*button).Subscribe(*this, [this] { Open(); });
//   ButtonExtension::OnLongTapAsObservable(*button, 500).Subscribe(*this, [this] { ShowDetail(); });
#include "Sounds.h"
#include "engine/scene/ui/Button.h"

namespace Engine {
class Text;
}

namespace EventCallbackExtension {
inline constexpr char playTapSE = 0, playCancelSE = 0;            // what the two listeners are known by

template<class... A> void AddTapSE(EventList<A...>& event) {
  event.Add([](A...) { PlaySE(SE::ButtonTap); }, &playTapSE);
}
template<class... A> void RemoveTapSE(EventList<A...>& event) { event.Remove(&playTapSE); }
template<class... A, class F> void AddListenerWithTapSE(EventList<A...>& event, F call) {
  AddTapSE(event);
  event.Add(std::move(call));
}
template<class... A> void AddCancelSE(EventList<A...>& event) {
  event.Add([](A...) { PlaySE(SE::ButtonCancel); }, &playCancelSE);
}
template<class... A> void RemoveCancelSE(EventList<A...>& event) { event.Remove(&playCancelSE); }
template<class... A, class F> void AddListenerWithCancelSE(EventList<A...>& event, F call) {
  AddCancelSE(event);
  event.Add(std::move(call));
}
}

namespace EventCallbackExtensions {
template<class... A> void AddListener(EventList<A...>& event, std::function<void()> callback) {
  event.Add([callback = std::move(callback)](A...) { callback(); });
}
}

namespace ButtonExtension {
inline void AddTapSE(Button& button) { EventCallbackExtension::AddTapSE(button.onClick); }
inline void RemoveTapSE(Button& button) { EventCallbackExtension::RemoveTapSE(button.onClick); }
inline void AddCancelSE(Button& button) { EventCallbackExtension::AddCancelSE(button.onClick); }
inline void RemoveCancelSE(Button& button) { EventCallbackExtension::RemoveCancelSE(button.onClick); }
inline Stream<> OnClickAsObservableWithTapSE(Button& button) {
  AddTapSE(button);
  return button.Clicked();
}
inline Stream<> OnClickAsObservableWithCancelSE(Button& button) {
  AddCancelSE(button);
  return button.Clicked();
}

// Each second click that follows its first one in time.
Stream<> OnDoubleClickAsObservable(Button& button, float doubleClickTimeLimit);
// 1, 2, 3 … while the button is held, the first after longTapTimeMs and one span.
Stream<int> OnLongTapRepeatAsObservable(Button& button, int longTapTimeMs, int timeSpanMs);
Stream<> OnLongTapAsObservable(Button& button, int longTapTimeMs);       // once for each press

// The pictures of its states; an empty one leaves what is there.
void ChangeSpriteState(Selectable& button, SpriteRef pressedSprite = {}, SpriteRef disabledSprite = {}, SpriteRef highlightedSprite = {});
}

namespace ToggleExtension {
inline void AddTapSE(Toggle& toggle) { EventCallbackExtension::AddTapSE(toggle.onValueChanged); }
inline void RemoveTapSE(Toggle& toggle) { EventCallbackExtension::RemoveTapSE(toggle.onValueChanged); }
inline void AddCancelSE(Toggle& toggle) { EventCallbackExtension::AddCancelSE(toggle.onValueChanged); }
inline void RemoveCancelSE(Toggle& toggle) { EventCallbackExtension::RemoveCancelSE(toggle.onValueChanged); }
// The present value at once, then every new one.
Stream<bool> OnValueChangedAsObservable(Toggle& toggle);
inline Stream<bool> OnValueChangedAsObservableWithTapSE(Toggle& toggle) {
  AddTapSE(toggle);
  return OnValueChangedAsObservable(toggle);
}
inline Stream<bool> OnValueChangedAsObservableWithCancelSE(Toggle& toggle) {
  AddCancelSE(toggle);
  return OnValueChangedAsObservable(toggle);
}
}

namespace ToggleGroupExtension {
inline Toggle* GetActive(const ToggleGroup& group) { return group.Active(); }
Engine::Text* GetActiveText(const ToggleGroup& group);           // its child named "Label"
}
