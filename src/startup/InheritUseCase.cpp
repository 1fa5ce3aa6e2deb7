/*
 * Moves an existing account onto this device by id and password. The player chooses a way and
 * types both, or a server command delivers them; either path ends in InheritAsync. That one
 * fetches the account in two requests, replaces the stored one, logs in, checks the terms and goes
 * to the download scene. Until the replacement, each failure leaves the stored account in use.
 */
#include "InheritUseCase.h"
#include "AccountFlow.h"
#include "EnterGame.h"
#include "LoginUseCase.h"
#include "StoredAccount.h"
#include "device/options/Option.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/text/StringExtension.h"
#include "net/ApiClient.h"
#include "storage/SaveData.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;

void InheritPopup::Initialize(const std::string& initialId, const std::string& initialPassword) {
  idInputField->Initialize(initialId);
  passwordInputField->Initialize(initialPassword);
  DisableBackgroundTap();
  auto update = [this](auto&&...) {
    using StringExtension::IsNullOrWhiteSpace;
    // Spaces alone don't count as input: both fields need at least one other character before OK
    // can be tapped.
    okButton->SetInteractable(!IsNullOrWhiteSpace(InputId()) && !IsNullOrWhiteSpace(InputPassword()));
  };
  // Run once by hand, so that the button also fits the initial values before anything is typed.
  update();
  idInputField->onValueChanged.Add(update);
  passwordInputField->onValueChanged.Add(update);
}

// Which way; none when the player thinks better of it.
static Task<DevuPopupButtonType> ChooseAsync() {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::InheritTitle);
  popup->AddText(MessageID::InheritDescription, DevuConfigPreset::CommonPopupNormalTextConfig);
  popup->AddText(MessageID::InheritWarning, DevuConfigPreset::CautionTextConfig);
  popup->AddDevuButton(
    MessageID::ButtonLabelSns, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = DevuPopupButtonType::Primary});
  popup->AddDevuButton(
    MessageID::ButtonLabelIdPassword, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = DevuPopupButtonType::Secondary});
  popup->AddCommonButton(DevuCommonButtonType::Cancel);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> InheritUseCase::InheritWithConfirmAsync(Self self, std::function<void()> onInputedIdAndPassword) {
  auto way = co_await ChooseAsync();
  // The web page is the whole of this way: the next line returns for Primary as it does for
  // Cancel.
  if (way == DevuPopupButtonType::Primary) co_await Hooks::openWebView("webview/inheriting/oauth/use");
  if (way != DevuPopupButtonType::Secondary) co_return;
  auto popup = co_await InheritPopup::CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType::Light);
  popup->Initialize(self->id, self->password);
  // Read while the popup is still there, whatever the answer.
  popup->OnClose.Add([self, popup] {
    self->id = popup->InputId();
    self->password = popup->InputPassword();
  });
  if (!co_await popup->ShowAsync({PopupButtonType::OK}, {PopupButtonType::Cancel})) co_return;
  // Called after OK and before the first request, so it says nothing about whether the transfer
  // will succeed.
  if (onInputedIdAndPassword) onInputedIdAndPassword();
  co_await InheritAsync(self->id, self->password);
}

// True when the received account has taken the place of the stored one. Until then that stays, and signs again.
static Task<bool> ConnectAsync(std::string id, std::string password) {
  // The destructor runs on every way out of this task. After an early return it signs with the
  // account still stored, after Replace with the new one.
  struct Back {
    ~Back() { StoredAccount::SignAgain(); }
  } back;
  // The first request must not be signed as the present player; the received UUID is set for the
  // second one.
  ApiClient::Instance().RemoveUUID();
  auto first =
    co_await ApiClient::Instance().MakeRequest<NetworkModel::ResFirstInheriting>({.id = id, .password = password})->ConnectAsync();
  if (!first.model) co_return false;
  auto account = *first.model;
  try {
    ApiClient::Instance().SetUUID(SaveData::DecryptUUID(account.eud, account.ivs));
  } catch (const std::invalid_argument& error) {
    LogError("the transferred account cannot be read: {}", error.what());
    // Not awaited, because the caller's input block lasts until this task has returned.
    Forget(DevuPopupCreator::OkPopupAsync(MessageID::ConnectionErrorCommonMessage));
    co_return false;
  }
  // Sent only once the UUID could be read, so an unreadable account is never confirmed to the
  // server. An error here still leaves the stored account untouched.
  auto complete = co_await ApiClient::Instance()
                    .MakeRequest<NetworkModel::ResInheritingComp>({.tpid = account.pid, .requestId = account.requestId})
                    ->ConnectAsync();
  if (complete.isError) co_return false;
  // What the device has unpacked need not come again.
  auto revision = SaveManager::GetInt(SaveKey::downloadrev, 0);
  auto archives = SaveManager::GetString(SaveKey::DownloadedZipFiles, "");
  StoredAccount::Replace(account.pid, account.eud, account.ivs);
  SaveManager::SetInt(SaveKey::downloadrev, revision);
  SaveManager::SetString(SaveKey::DownloadedZipFiles, archives);
  SaveManager::Save();
  co_return true;
}

Task<> InheritUseCase::InheritAsync(std::string id, std::string password) {
  AccountFlow flow;
  {
    // The block covers the two requests only. It has to be gone before the terms popup, while flow
    // lasts until the whole transfer is over.
    InputBlock block;
    if (!co_await ConnectAsync(std::move(id), std::move(password))) co_return;
  }
  Option::Current().ApplyImmediately();                // the received ones are told apart from these at the login
  auto reply = co_await LoginUseCase::LoginAsync(LoginType::InheritedUser);
  // Without a reply or without agreement the scene stays as it is, though the new account is
  // already stored by then.
  if (reply && co_await ConfirmTermsOfServiceUseCase::ShowTermPopupIfNeededAsync(reply->termInfo))
    SceneManager::Instance().LoadScene(Scene::Download);
}

// A linked account's page ends with the id and password of that account.
AT_START {
  ServerCallbackAnalyzer::RegisterCommand("inherit", [](const std::string& value) {
    // Only the first comma separates, so a password may contain more: "a1,b,c" gives the id "a1"
    // and the password "b,c".
    auto comma = value.find(',');
    Forget(InheritUseCase::InheritAsync(value.substr(0, comma), value.substr(comma + 1)));
  });
}

DEFINE_COMPONENT(InheritPopup)
