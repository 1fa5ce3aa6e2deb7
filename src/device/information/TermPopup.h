#pragma once
// The terms of use: the whole text on the first start, later what has changed. True when the player agrees.
#include "engine/scene/text/Text.h"
#include "net/messages/Sync.h"
#include "ui/popups/PopupCreator.h"

class TermPopupView : public Component {
  DECLARE_COMPONENT(TermPopupView, Component)
public:
  FIELD(urlButton, Ref<Button>);
  FIELD(agreeYesButton, Ref<Button>);
  FIELD(descriptionText, Ref<Text>);
  RECORD_END
};

class TermPopup : public ValuePopupBase<TermPopup, bool> {
  DECLARE_COMPONENT(TermPopup, ValuePopupBase<TermPopup, bool>)
  FIELD(popupView, Ref<TermPopupView>);
  RECORD_END
public:
  void Initialize(const NetworkModel::TermInfo& termInfo);
};
