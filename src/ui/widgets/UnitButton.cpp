#include "UnitButton.h"
#include "foundation/text/MessageManager.h"

void UnitButton::OnCreate() {
  button = Get<Button>();
  button->onClick.Add([this] { OnClick(); }, this);
}

void CanvasButton::SetType(MessageID buttonType) {
  SetLabel(MessageManager::GetMessage(buttonType));
  if (std::ranges::find(cancelSETypes, buttonType) != cancelSETypes.end()) tapSe = SE::ButtonCancel;
  if (auto mark = GetBelow<RawImage>()) mark->SetEnabled(buttonType == MessageID::ButtonLabelZenithCoinBuy);
}

DEFINE_COMPONENT(UnitButton)
DEFINE_COMPONENT(CanvasButton)
