#pragma once
// A help button: opens the pictures that explain a screen, or the right place of the server's help.
#include "HelpMasters.h"
#include "foundation/Basics.h"

class HelpOpener : public Component {
  DECLARE_COMPONENT(HelpOpener, Component)
  FIELD(helpClientLocationId, HelpClientLocationId) = HelpClientLocationId::None;
  FIELD(helpPopupId, HelpPopupId) = HelpPopupId::None;
  RECORD_END
public:
  void OnCreate() override;
  void Open();

private:
  bool hasHelpWebView() const { return helpClientLocationId != HelpClientLocationId::None; }
  bool hasHelpPopup() const { return helpPopupId != HelpPopupId::None; }
  bool isShowHelpButton() const;
};
