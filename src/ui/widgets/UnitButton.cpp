/*
 * Passes the button's clicks on to Invoke, and lets one message id decide a canvas button's text,
 * its sound and its mark.
 */
#include "UnitButton.h"
#include "foundation/text/MessageManager.h"

void UnitButton::OnCreate() {
  button = Get<Button>();
  button->Clicked().Subscribe(*this, [this] { Invoke(); });
}

void CanvasButton::SetType(MessageID buttonType) {
  SetLabel(MessageManager::GetMessage(buttonType));
  if (std::ranges::find(cancelSETypes, buttonType) != cancelSETypes.end()) button->sound = ControlSound::Cancel;
  // The picture is optional, and it is seen with this one label alone.
  if (auto mark = GetBelow<RawImage>()) mark->SetEnabled(buttonType == MessageID::ButtonLabelZenithCoinBuy);
}

DEFINE_COMPONENT(UnitButton)
DEFINE_COMPONENT(CanvasButton)
