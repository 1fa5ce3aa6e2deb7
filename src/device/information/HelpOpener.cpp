#include "HelpOpener.h"
#include "device/pages/WebView.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Services.h"

bool HelpOpener::isShowHelpButton() const { return !Services::Get().inTutorial() && (hasHelpWebView() || hasHelpPopup()); }

void HelpOpener::OnCreate() {
  Host().SetActive(isShowHelpButton());
  if (auto button = Get<Button>()) button->Clicked().Subscribe(*this, [this] { Open(); });
}

void HelpOpener::Open() {
  if (hasHelpPopup()) Services::Get().showHelpPopup(helpPopupId, 0);
  else if (hasHelpWebView()) WebViewOpener::OpenHelp(helpClientLocationId);
}

DEFINE_COMPONENT(HelpOpener)
