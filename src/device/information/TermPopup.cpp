/*
 * Shows the terms of use and records the revision: as confirmed when the player opens the full
 * text, as agreed when the player consents, which also sets the result to true.
 */
#include "TermPopup.h"
#include "foundation/Hooks.h"
#include "storage/SaveManager.h"

void TermPopup::Initialize(const NetworkModel::TermInfo& termInfo) {
  // Any earlier agreement, whatever its revision, selects the text about the changes.
  bool isKnown = SaveManager::HasKey(SaveKey::TermsAgreedRevision);
  popupView->descriptionText->SetText(isKnown ? termInfo.revisionDescription : termInfo.description);
  auto remember = [revision = termInfo.revision](SaveKey key) {
    SaveManager::SetInt(key, revision);
    SaveManager::Save();
  };
  popupView->urlButton->Clicked().Subscribe(*this, [remember, url = termInfo.url] {
    remember(SaveKey::TermsConfirmedRevision);
    Hooks::openBrowser(url);
  });
  popupView->agreeYesButton->Clicked().Subscribe(*this, [this, remember] {
    remember(SaveKey::TermsAgreedRevision);
    setResultValue(true);
  });
}

DEFINE_COMPONENT(TermPopupView)
DEFINE_COMPONENT(TermPopup)
