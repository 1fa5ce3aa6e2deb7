/*
 * Declares the title's menu as two parts: a popup that holds the buttons and offers their clicks
 * as streams, and a presenter that creates it on demand and decides what a click does. The popup
 * knows nothing of the flows. The presenter keeps the popup and the inherit flow's state between
 * showings.
 */
#pragma once
// Behind the title's menu button: what concerns accounts and maintenance.
#include "InheritUseCase.h"
#include "ui/popups/PopupCreator.h"

namespace TitleScene {

class TitleMenuPopup : public PopupBase<TitleMenuPopup> {
  DECLARE_COMPONENT(TitleMenuPopup, PopupBase<TitleMenuPopup>)
  FIELD(inheritButton, Ref<Button>);
  // This button and the next three are enabled together, by isExistUserData.
  FIELD(newButton, Ref<Button>);
  FIELD(repairResourceButton, Ref<Button>);
  FIELD(clearCacheButton, Ref<Button>);
  FIELD(deleteAccountButton, Ref<Button>);
  FIELD(creditButton, Ref<Button>);
  FIELD(playOpeningMovieButton, Ref<Button>);
  FIELD(contactButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(bool isExistUserData, bool canPlayCredit, bool canPlayOpeningMovie);
  Stream<> OnClickInheritButton() { return inheritButton->Clicked(); }
  Stream<> OnClickNewButton() { return newButton->Clicked(); }
  Stream<> OnClickRepairResourceButton() { return repairResourceButton->Clicked(); }
  Stream<> OnClickClearCacheButton() { return clearCacheButton->Clicked(); }
  Stream<> OnClickDeleteAccountButton() { return deleteAccountButton->Clicked(); }
  Stream<> OnClickCreditButton() { return creditButton->Clicked(); }
  Stream<> OnClickPlayOpeningMovieButton() { return playOpeningMovieButton->Clicked(); }
  Stream<> OnClickContactButton() { return contactButton->Clicked(); }

protected:
  PopupBaseModel createPopupBaseModel() const override { return {.OrderInLayer = OrderInLayer::UnderAdv}; }
};

class TitleMenuPresenter : public Component {
  DECLARE_COMPONENT(TitleMenuPresenter, Component)
  RECORD_END
public:
  // The credit button can be pressed only if this file is found when the popup is created.
  static constexpr const char* CreditFileName = "credit.txt";
  // Has to run before the menu is used: until then inheritUseCase is null, and the inherit button
  // passes it on.
  void Initialize() { inheritUseCase = std::make_shared<InheritUseCase>(); }
  Task<> ShowMenuPopupAsync();
  void HideMenuPopup();
  void ClearCache();

private:
  Task<> createAndInitializePopupAsync();
  void OpenContactPage();
  Task<> PlayOpeningMovieAsync();
  Task<> deleteAccountAsync();
  // Empty until the first ShowMenuPopupAsync.
  Ref<TitleMenuPopup> popup;
  // Shared, because the running flow takes its own reference and may outlast this presenter.
  std::shared_ptr<InheritUseCase> inheritUseCase;      // remembers what was typed
};

}
