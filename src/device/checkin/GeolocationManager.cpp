/*
 * Runs a check-in from the first question to the rewards. BeginAsync asks the player, then sees to
 * the permission, then looks whether location is switched on, and only then starts checkInAsync.
 * There a waiting popup and the search run side by side until one of them ends. A place that was
 * found goes to the server, and the rewards of the answer show themselves while the flow returns
 * its result. The error popups are not waited for either, so a failure is returned without a tap
 * on them.
 */
#include "GeolocationManager.h"
#include "device/Sharing.h"
#include "device/pages/WebView.h"
#include "foundation/ConnectingManager.h"
#include "net/ApiClient.h"
#include "net/messages/Questionnaire.h"
#include "player/RewardPopups.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;
using NetworkModel::ResGeolocationResult;
using Place = Hooks::Place;

static Task<> showErrorPopupAsync(MessageID text, bool withHelpButton) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->AddText(text);
  // Help opens without closing this popup, so the error is still there when the player comes back
  // from it.
  if (withHelpButton)
    popup->AddDevuButton(MessageID::ButtonLabelHelp, {.onTapWithoutHide = [] { WebViewOpener::OpenHelp(HelpClientLocationId::CheckIn); }});
  popup->AddDevuButton(MessageID::ButtonLabelClose);
  co_await popup->ShowAndWaitHidePopupAsync();
}

// Only Yes carries Primary; whatever else the popup ends with counts as a no.
static Task<bool> showConfirmPopupAsync() {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelConfirm);
  popup->AddText(MessageID::GeolocationConfirm);
  popup->AddCommonButton(DevuCommonButtonType::Yes, {}, DevuPopup::ButtonType::Primary);
  popup->AddCommonButton(DevuCommonButtonType::No);
  co_return co_await popup->ShowAndWaitHidePopupAsync() == DevuPopup::ButtonType::Primary;
}

// A permission that was given before asks nothing. Otherwise the answer picks the text: Denied has
// its own, and anything else that is not Permitted gets the one for never.
static Task<bool> checkPermissionAsync() {
  if (Hooks::isLocationPermitted()) co_return true;
  auto answer = co_await Hooks::requestLocationPermission();
  if (answer == LocationPermission::Permitted) co_return true;
  Forget(showErrorPopupAsync(
    answer == LocationPermission::Denied ? MessageID::GeolocationNotPermitError : MessageID::GeolocationNeverPermition, false));
  co_return false;
}

// What came at the last moment counts: the state is looked at before the time.
static Task<bool> waitInitializationAsync(int seconds, CancelToken token) {
  {
    // Bound to the inner block, so the indicator is gone before an error popup comes up, and also
    // when the wait is broken off.
    struct Indicator {
      Indicator() { ConnectingManager::Instance().Activate(); }
      ~Indicator() { ConnectingManager::Instance().Deactivate(); }
    } indicator;
    // Waits in steps of one unscaled second, so a slowed or halted game clock does not stretch the
    // time limit. With seconds at 10 it gives up after ten steps.
    for (; Hooks::locationStatus() == LocationStatus::Initializing && seconds > 0; --seconds) co_await DelayUnscaled(1, token);
  }
  auto status = Hooks::locationStatus();
  if (status == LocationStatus::Running) co_return true;
  Forget(showErrorPopupAsync(
    status == LocationStatus::Initializing ? MessageID::GeolocationTimeOutError : MessageID::GeolocationFailedError, true));
  co_return false;
}

static Task<std::optional<Place>> getLocationDataAsync(int seconds, CancelToken token) {
  // Locating lasts as long as this coroutine: the destructor stops it after a success, a timeout
  // or a cancelled search. The result is read before the locals are destroyed, so lastPlace is
  // asked while locating is still on.
  struct Search {
    Search() { Hooks::startLocating(); }
    ~Search() { Hooks::stopLocating(); }
  } search;
  if (!co_await waitInitializationAsync(seconds, token)) co_return std::nullopt;
  co_return Hooks::lastPlace();
}

// None means an error. An answer without a model becomes an empty result instead, so the caller
// still counts it as accepted and simply has no rewards to show.
static Task<std::optional<ResGeolocationResult>> ConnectAsync(Place place) {
  auto request = ApiClient::Instance().MakeRequest<ResGeolocationResult>({.latitude = place.latitude, .longitude = place.longitude});
  auto answer = co_await request->ConnectAsync();
  if (answer.isError) co_return std::nullopt;
  if (answer.model && answer.model->acquisition) answer.model->acquisition->ReceiveData();
  co_return answer.model.value_or(ResGeolocationResult());
}

// Takes the list by value, since checkInAsync does not wait for this task and its own result may
// be gone before the last popup is closed. The popups come one after another.
static Task<> showRewardPopupsAsync(std::vector<NetworkModel::RewardPopupData> popups) {
  for (auto& popup : popups) {
    std::vector<RewardData> rewards(popup.rewardList.begin(), popup.rewardList.end());
    std::function<void()> share;
    if (popup.shareInfo)
      share = [info = ShareInfoModel(popup.shareInfo->message, popup.shareInfo->imageUrl)] { Forget(SNSManager::ShareAsync(info)); };
    co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(std::move(rewards), popup.title, popup.description, share);
  }
}

// Writes into a variable of the caller, which must outlive the task: checkInAsync declares place
// before search, so search is destroyed first.
static Task<> findAsync(std::optional<Place>* found, CancelToken token) {
  *found = co_await getLocationDataAsync(GeolocationManager::TimeoutSecond, token);
}
static Task<> waitCancelAsync(Ref<DevuPopup> popup) { co_await popup->ShowAndWaitHidePopupAsync(); }

static Task<bool> checkInAsync() {
  CancelSource cancel;
  std::optional<Place> place;
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->AddText(MessageID::GeolocationWaiting);
  popup->AddCommonButton(DevuCommonButtonType::Cancel);
  auto closed = waitCancelAsync(popup);
  auto search = findAsync(&place, cancel);
  // Neither task is awaited alone, as either may end first. If both end in the same frame the
  // search wins, because only its state is asked next.
  co_await WaitUntil([&] { return closed.IsDone() || search.IsDone(); });
  if (!search.IsDone()) co_return false;                 // the player thinks better of it: the search ends with this flow
  std::optional<ResGeolocationResult> result;
  // From here on Cancel stops nothing: the request goes out and its result is returned even if the
  // player closes the popup meanwhile.
  if (place) result = co_await ConnectAsync(*place);
  if (result) Forget(showRewardPopupsAsync(result->rewardPopupList));
  // The place may be found while the popup is still opening, so a single Hide could come too
  // early. Waiting for closed also keeps the popup's task alive until it has ended.
  for (; !closed.IsDone(); co_await NextFrame())
    if (popup) popup->Hide();      // it takes an answer once it stands
  co_return result.has_value();
}

// The order matters: after a no in the confirmation the system's permission question does not
// appear.
Task<bool> GeolocationManager::BeginAsync() {
  if (!co_await showConfirmPopupAsync() || !co_await checkPermissionAsync()) co_return false;
  if (!Hooks::isLocationEnabled()) {
    Forget(showErrorPopupAsync(MessageID::GeolocationDisableError, true));
    co_return false;
  }
  co_return co_await checkInAsync();
}
