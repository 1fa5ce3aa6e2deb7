/*
 * Wraps a Button so that screens listen to ButtonTapped instead: OnCreate leads the clicks to
 * Invoke, which code may also call itself to the same effect.
 */
#pragma once
// Older; new screens take Button alone. The second one's sound follows what is written on it.
#include "foundation/Buttons.h"
#include "foundation/text/MessageID.h"

class UnitButton : public Component {
  DECLARE_COMPONENT(UnitButton, Component)
  RECORD_END
public:
  EventList<> ButtonTapped;
  bool IsEnabled() const { return button->IsInteractable(); }
  void SetIsEnabled(bool value) { button->SetInteractable(value); }
  void Show() { Host().SetActive(true); }
  void Hide() { Host().SetActive(false); }
  void Enable() { SetIsEnabled(true); }
  void Disable() { SetIsEnabled(false); }
  void Invoke() { ButtonTapped.Invoke(); }            // without a sound
  void ClearCallback() { ButtonTapped.Clear(); }
  void OnCreate() override;

protected:
  // Found in OnCreate; IsEnabled and SetIsEnabled go through it, so they can't be used earlier.
  Ref<Button> button;
};

class CanvasButton : public UnitButton {
  DECLARE_COMPONENT(CanvasButton, UnitButton)
  FIELD(cancelSETypes, std::vector<MessageID>) = { MessageID::ButtonLabelNo, MessageID::ButtonLabelBack, MessageID::ButtonLabelCancel };
  // Its text alone changes with SetLabel, while SetType sets sound and mark as well.
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  void SetType(MessageID buttonType);
  void SetLabel(std::string_view text) { label->SetText(text); }
};
