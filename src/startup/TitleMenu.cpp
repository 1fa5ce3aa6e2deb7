/*
 * Builds the title's menu and connects its buttons with the flows behind them. The popup is made
 * at the first showing and kept; later calls only show or hide it. Most flows are started
 * detached, and those that may lead away from the title get a way to close the menu when the
 * player has agreed.
 */
#include "TitleMenu.h"
#include "ClearCacheUseCase.h"
#include "DeleteAccountUseCase.h"
#include "PlayNewlyUseCase.h"
#include "device/pages/WebView.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneManager.h"
#include "storage/SaveData.h"
#include "storage/crypt/Manager.h"
#include "storage/download/ResourceCheck.h"
#include "storage/resources/ResourceManager.h"
#include "story/player/AdvUseCase.h"

namespace TitleScene {

void TitleMenuPopup::Initialize(bool isExistUserData, bool canPlayCredit, bool canPlayOpeningMovie) {
  // Without a stored account there is nothing to replace, repair, clear or delete. The inherit and
  // contact buttons are not touched here, so they do not depend on an account.
  for (auto button : {&newButton, &repairResourceButton, &clearCacheButton, &deleteAccountButton})
    (*button)->SetInteractable(isExistUserData);
  creditButton->SetInteractable(canPlayCredit);
  playOpeningMovieButton->SetInteractable(canPlayOpeningMovie);
}

Task<> TitleMenuPresenter::createAndInitializePopupAsync() {
  auto& resources = ResourceManager::Instance();
  popup = co_await PopupCreator::CreatePopupAsync<TitleMenuPopup>();
  // The movie is looked up under its encrypted file name, not under the script name itself.
  popup->Initialize(SaveData().IsExistUserData(), resources.FileExists(CreditFileName),
    resources.FileExists(
      Orrery::Crypt::Manager::ConvertToNewEncFileName(SystemAdvIdExtension::GetScriptName(SystemAdvId::OpeningMovie, true))));

  // The flows go on when the title does not.
  auto hide = [menu = Ref<TitleMenuPresenter>(this)] {
    // A Ref instead of a bare this: when the presenter is gone by the time a flow calls hide,
    // nothing happens.
    if (menu) menu->HideMenuPopup();
  };
  // Handing over hide, and not hiding here, leaves the menu open when the player says no to either
  // question.
  popup->OnClickNewButton().Subscribe(*this, [hide] { Forget(PlayNewlyUseCase::PlayNewlyWithConfirmAsync(hide)); });
  popup->OnClickInheritButton().Subscribe(*this, [this, hide] { Forget(InheritUseCase::InheritWithConfirmAsync(inheritUseCase, hide)); });
  popup->OnClickRepairResourceButton().Subscribe(*this, [] { Forget(RepairResourceUseCase::RepairResourceWithConfirmAsync()); });
  popup->OnClickClearCacheButton().Subscribe(*this, [this] { ClearCache(); });
  popup->OnClickDeleteAccountButton().Subscribe(*this, [this] { Forget(deleteAccountAsync()); });
  popup->OnClickCreditButton().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::Credit); });
  popup->OnClickPlayOpeningMovieButton().Subscribe(*this, [this] { Forget(PlayOpeningMovieAsync()); });
  popup->OnClickContactButton().Subscribe(*this, [this] { OpenContactPage(); });
}

Task<> TitleMenuPresenter::ShowMenuPopupAsync() {
  if (!popup) co_await createAndInitializePopupAsync();
  co_await popup->ShowAsync();
}

void TitleMenuPresenter::HideMenuPopup() {
  // Does nothing before the menu was first shown, so the start button may call it without asking.
  if (popup) Forget(popup->HideAsync());
}

void TitleMenuPresenter::ClearCache() { Forget(ClearCacheUseCase::ClearCacheWithConfirmAsync()); }

Task<> TitleMenuPresenter::deleteAccountAsync() {
  // A deletion that returns false leaves the menu open.
  if (co_await DeleteAccountUseCase::DeleteAccountAsync()) HideMenuPopup();
}

void TitleMenuPresenter::OpenContactPage() {
  // The web page is opened for a stored account; without one the contact leads to an external
  // page.
  if (SaveData().IsExistUserData()) WebViewOpener::Open(WebViewID::Contact);
  else ExternalUrlOpener::OpenExternalUrl(ExternalUrl::OrreryService);
}

Task<> TitleMenuPresenter::PlayOpeningMovieAsync() {
  {
    // Covers the hiding and the short wait, then ends with the braces, so this block is not held
    // during the movie.
    InputBlock block;
    HideMenuPopup();
    co_await Delay(1);
  }
  co_await ovo::Adv::AdvUseCase::PlaySystemAdvAsync(SystemAdvId::OpeningMovie);
  // Keeps input away until the menu is back, so that no tap reaches the title in between.
  InputBlock block;
  co_await ShowMenuPopupAsync();
}

DEFINE_COMPONENT(TitleMenuPopup)
DEFINE_COMPONENT(TitleMenuPresenter)

}
