/*
 * Shows a help button where help is set and no tutorial runs, which is decided once, on creation.
 * If both kinds are set, the pictures win over the web page.
 */
#include "HelpOpener.h"
#include "device/pages/WebView.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Hooks.h"

bool HelpOpener::isShowHelpButton() const { return !Hooks::inTutorial() && (hasHelpWebView() || hasHelpPopup()); }

void HelpOpener::OnCreate() {
  Host().SetActive(isShowHelpButton());
  GetBelow<Button>(InactiveToo)->Clicked().Subscribe(*this, [this] { Open(); });
}

void HelpOpener::Open() {
  if (hasHelpPopup()) Hooks::showHelpPopup(helpPopupId, 0);
  else if (hasHelpWebView()) WebViewOpener::OpenHelp(helpClientLocationId);
}

DEFINE_COMPONENT(HelpOpener)
