/*
 * Carries a request from sending to a checked answer, and decides what the player sees when that
 * fails. SendAsync prepares, posts, parses and checks in a loop, with RetryAsync deciding whether
 * there is another round. CheckAsync takes in what came along with the reply, then the errors,
 * then the signature. CompleteException stops the waiting caller once the outcome has been dealt
 * with elsewhere, by a notice, a change of scene or OnError. A kept request is saved before it
 * goes out and forgotten once it is answered, so UnheardParam can rebuild it in a later run.
 */
#include "Request.h"
#include "Hooks.h"
#include "Notices.h"
#include "TutorialManager.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "net/messages/Refusals.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace Orrery::Network {

namespace {

constexpr float timeout = 30;

struct Notice {
  std::string text, title;
  std::optional<MessageID> button;              // the common OK when there is none
  DevuTextConfigModel look;
};

// Taken by value, like the errors and reasons below: these coroutines run on after the handler
// that started them has returned.
Task<> ShowAsync(Notice notice) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  if (!notice.title.empty()) popup->UpdateTitle(notice.title);
  popup->AddScrollText(notice.text, notice.look);
  if (notice.button) popup->AddDevuButton(*notice.button);
  else popup->AddCommonButton(DevuCommonButtonType::OkOnly);
  co_await popup->ShowAndWaitHidePopupAsync(true);
}

// The text of the update notice is long: small, framed, aligned to the left.
DevuTextConfigModel VersionUpTextConfig() {
  DevuTextConfigModel look;
  look.FontSize = 20;
  look.AlignmentOptions = TextAlignment::MiddleLeft;
  look.HasFrame = true;
  look.HeightMargin = 15;
  return look;
}

// Room is made only where the idols are.
Task<> LeadToIdolsAsync(std::string reason) {
  if (co_await DevuPopupCreator::YesNoPopupAsync(reason + "\n\n" + MessageManager::GetMessage("GoToMakeRoom"_text)))
    SceneManager::Instance().LoadScene(Scene::IdolAdmin);
}

Task<> ShowErrorAsync(Error error, bool toTitle) {
  // A full roster replaces the plain message by a question, and any target the error names is not
  // followed.
  if (error.errorCode == NetworkModel::RosterIsFull) co_return co_await LeadToIdolsAsync(error.errorMessage);
  co_await ShowAsync({.text = error.errorMessage});
  // The first target that is set wins: scene, web view, browser. The title comes only when there
  // is none.
  if (!error.toScene.empty()) ServerCallbackAnalyzer::LoadScene(error.toScene, {.forceReload = true});
  else if (!error.toWebView.empty()) co_await Hooks::openWebView(error.toWebView);
  else if (!error.toUrl.empty()) Hooks::openBrowser(error.toUrl);
  else if (toTitle) SceneManager::Instance().LoadTitleScene();
}

Task<> JumpAsync(Error error) {
  ConnectingManager::Instance().ForceDeactivate();
  co_await DevuPopupCreator::OkPopupAsync(error.errorMessage);
  SceneManager::Instance().AbortLoadScene();
  ServerCallbackAnalyzer::LoadScene(error.toScene, {.forceReload = true});
}

// The server does not know the account. Only the player gives it up.
Task<> OfferNewGameAsync(std::string reason) {
  co_await ShowAsync({.text = std::move(reason)});
  // Both answers end at the title; only a yes prepares the new game first.
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage("StartNewGameHere"_text))) GameUtility::PrepareForNewGame();
  SceneManager::Instance().LoadScene(Scene::Title, {}, {.forceReload = true});
}

// names[i] belongs to values[i]. Two lists keep the order of the fields and repeated names such as
// ids[], which a map would lose.
struct Unheard {
  RECORD(Unheard, Engine::NoBase)
  FIELD(url, std::string);
  FIELD(names, std::vector<std::string>);
  FIELD(values, std::vector<std::string>);
  RECORD_END
};
// There is one place only: keeping another request replaces the one before.
constexpr const char* unheardKey = "unheardRequest";

// A stage or a room waits for the answer that did not come, and has no button that leads out. Unless something else does.
Task<> LeaveDeadEndAsync() {
  auto& scenes = SceneManager::Instance();
  auto here = scenes.CurrentScene();
  if (here == Scene::None || here == Scene::Title) co_return;
  // Where the player can go back she finds her own way out, but not during the tutorial.
  if (SceneExtension::CanBack(here) && !TutorialManager::Instance().InTutorial()) co_return;
  constexpr int othersTurn = 3;
  // The frames before the wait let a message that is about to open be seen; those after it let
  // whoever waited for its closing start a scene change, which the last check then respects.
  co_await DelayFrames(othersTurn);
  co_await WaitUntil([] { return !Hooks::isMessageShown(); });
  co_await DelayFrames(othersTurn);
  if (scenes.IsCurrentScene(here) && !scenes.IsLoadingScene()) scenes.LoadTitleScene();
}

Task<> TellVersionUpAsync(Error error) {
  co_await ShowAsync(
    {.text = error.errorMessage, .title = MessageManager::GetMessage(MessageID::ForceUpdateTitle), .look = VersionUpTextConfig()});
  Hooks::openBrowser(error.toUrl);
  co_await LeaveDeadEndAsync();
}

Task<> TellMaintenanceAsync(Error error) {
  co_await ShowAsync({.text = error.errorMessage, .button = MessageID::ButtonLabelMaintenance});
  if (!error.toWebView.empty()) co_await Hooks::openWebView(error.toWebView);
  co_await LeaveDeadEndAsync();
}

Task<> TellReLoginAsync(Error error) {
  co_await ShowAsync({.text = error.errorMessage});
  SceneManager::Instance().LoadTitleScene();
}

}

static ErrorCode CodeOf(const ResponseEnvelope& envelope) {
  return envelope.error ? static_cast<ErrorCode>(envelope.error->errorCode) : ErrorCode{};
}

// The server has not saved it. Whoever goes to the title sends it with the next login.
static Task<bool> AskToSendAgainAsync() {
  // Gives true or throws, never false. The request stays kept meanwhile, because SendAsync skips
  // CheckAsync, which would forget it.
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage("NotSavedSendAgain"_text))) co_return true;
  SceneManager::Instance().LoadTitleScene();
  throw CompleteException{};
}

std::optional<DefaultParam> UnheardParam(std::string_view apiName) {
  auto kept = Json::ParseIfFits<Unheard>(SaveManager::GetString(unheardKey, ""));
  // The slash keeps a longer name with the same ending from matching: Top does not fit an address
  // that ends in /EventTop.
  if (!kept || !kept->url.ends_with("/" + std::string(apiName)) || kept->names.size() != kept->values.size()) return std::nullopt;
  DefaultParam param;
  // The fields return as they were kept and are not signed anew. A list comes back as single
  // parameters named like ids[], which FormFields writes just as before.
  for (size_t i = 0; i < kept->names.size(); ++i) param.AddParam(StringParam(kept->names[i], kept->values[i]));
  return param;
}

// Before it is sent: from then on it may have been done.
void RequestBase::Keep() const {
  Unheard kept{.url = url};
  for (auto& [name, value] : param.FormFields()) {
    kept.names.push_back(name);
    kept.values.push_back(value);
  }
  SaveManager::SetString(unheardKey, Json::Stringify(kept));
  SaveManager::Save();
}

RequestBase::RequestBase(std::string url, DefaultParam param, std::string signatureKey, bool isDeed)
  : param(std::move(param)), signatureKey(std::move(signatureKey)), url(std::move(url)), isDeed(isDeed) {
  // Read through this->, as the arguments of the same names have been moved from.
  if (Hooks::watchRequest) Hooks::watchRequest(this->url + "?" + this->param.Param());
  OnError.Add([](const Error&) { ConnectingManager::Instance().ForceDeactivate(); });
  OnError.Add([this](const Error& error) { ShowError(error); }, DefaultError);
}

// Forget lets the popup run on, since an event handler cannot await it. The title follows only for
// a request that may be retried and is not a deed.
void RequestBase::ShowError(const Error& error) { Forget(ShowErrorAsync(error, DoRetry && !isDeed)); }

void RequestBase::onConnectError(MessageID problem) { OnError.Invoke(Error(-1, MessageManager::GetMessage(problem))); }

// Nobody is kept here by a server that does not come back: the next login tells what has been done.
Task<bool> RequestBase::RetryAsync() {
  // With neither flag set there is no second try, and SendAsync reports the problem through
  // OnError.
  if (!DoRetry && !isDeed) co_return false;
  ConnectingManager::Instance().ForceDeactivate();
  constexpr int patience = 3;
  // Failures 1 and 2 show a popup with OK alone. From the third on the player may choose the title
  // instead, and the exception then ends the request.
  if (++failures < patience) co_await DevuPopupCreator::OkPopupAsync(MessageID::ConnectionRetry);
  else if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage("ConnectionRetryOrTitle"_text))) {
    SceneManager::Instance().LoadTitleScene();
    throw CompleteException{};
  }
  co_return true;
}

Task<> RequestBase::SendAsync(ConnectOptions options) {
  // Once, ahead of the loop: later rounds send what is already kept.
  if (IsKept) Keep();
  while (true) {
    // Must come before the form is built: a polling request makes its parameters anew here, with a
    // fresh time and signature.
    Prepare();
    // Both belong to a single round, so the next one starts with its own icon and block.
    std::optional<Connecting> connecting;
    std::optional<InputBlock> block;
    if (options.isShowConnectingIcon) connecting.emplace();
    if (options.isInputBlock) block.emplace();
    HttpRequest http{.url = url, .form = std::vector<HttpField>{}, .file = file, .timeout = timeout};
    for (auto& [name, value] : param.FormFields()) http.form->push_back({name, value});
    auto reply = co_await Http::Send(std::move(http));
    // A failed connection and an unreadable reply share this message. It changes to the
    // signature's message once an envelope could be read.
    auto problem = MessageID::ConnectionErrorCommonMessage;
    bool isNotSaved = false;
    if (reply.IsOk()) {
      Hooks::watchReply(reply.body);
      ResponseEnvelope* envelope = nullptr;
      try {
        envelope = Parse(std::move(reply.body));
      } catch (const JsonError& error) { LogWarning("a reply could not be read: {}", error.what()); }
      connecting.reset();
      isNotSaved = envelope && CodeOf(*envelope) == NotSaved;
      // What a room is asked every second is just asked again.
      if (isNotSaved && !IsKept && !DoRetry && !isDeed && co_await RetryAsync()) continue;
      // Only a kept request asks the player whether to send it again. For others CheckAsync treats
      // this code like any other error.
      isNotSaved &= IsKept;
      if (envelope && !isNotSaved && co_await CheckAsync(*envelope)) co_return;       // the block goes when all is done
      if (envelope) problem = MessageID::JsonSignatureError;
    }
    // The popups that follow need the player's taps, so the block has to go first. The icon is
    // still there only when no good reply came.
    InputBlocker::Instance().ForceRelease();
    connecting.reset();
    if (isNotSaved ? co_await AskToSendAgainAsync() : co_await RetryAsync()) continue;
    onConnectError(problem);
    throw CompleteException{};
  }
}

// Makes the same check as SendAsync for an envelope already at hand, but sends nothing again and
// answers false where that one throws. A null envelope counts as passed. Icon and block are only
// taken down here, so with their options set the caller must have put them up.
Task<bool> RequestBase::TakeAsync(ResponseEnvelope* envelope, ConnectOptions options) {
  if (options.isShowConnectingIcon) ConnectingManager::Instance().Deactivate();
  try {
    if (envelope && !co_await CheckAsync(*envelope)) {
      InputBlocker::Instance().ForceRelease();
      onConnectError(MessageID::JsonSignatureError);
      co_return false;
    }
  } catch (const CompleteException&) {
    co_return false;                            // every block is gone already
  }
  if (options.isInputBlock) InputBlocker::Instance().Release();
  co_return true;
}

Task<bool> RequestBase::CheckAsync(ResponseEnvelope& envelope) {
  // Comes before the question about the tutorial below, so the state this very reply brings
  // decides whether revisions are checked.
  if (envelope.tutorial) TutorialManager::Instance().UpdateState(*envelope.tutorial);
  Ticker::ShowMessage(envelope.tickerInfoList);
  if (envelope.forcePopupList) Hooks::keepForcedPopups(*envelope.forcePopupList);
  // Throws when there are newer files. The rest of the reply is then not taken in, and a kept
  // request stays kept for the next login.
  if (!TutorialManager::Instance().InTutorial()) co_await CheckRevisionAsync(envelope);
  // A server that is closed, or too new for this game, has not looked at what it was asked.
  auto code = CodeOf(envelope);
  bool isClosed = code == ErrorCode::Maintenance || code == ErrorCode::VersionUp;
  if (IsKept && !isClosed && IsValid(signatureKey)) {
    SaveManager::DeleteKey(unheardKey);                        // saved together with what the answer brings
    // A good answer is saved by whoever takes it in. An error brings nothing to save, so the
    // deletion has to be written here.
    if (envelope.error || ModelError()) SaveManager::Save();
  }

  auto& blocker = InputBlocker::Instance();
  if (envelope.error) {
    blocker.ForceRelease();
    HandleGeneralError(*envelope.error);
    throw CompleteException{};
  }
  if (auto error = ModelError()) {
    blocker.ForceRelease();
    // An error that names a scene goes straight there, past the handlers of OnError.
    if (error->toScene.empty()) OnError.Invoke(*error);
    else Forget(JumpAsync(*error));
    throw CompleteException{};
  }
  co_return IsValid(signatureKey);
}

// The server has newer files than this device: fetch them, from the title on.
Task<> RequestBase::CheckRevisionAsync(const ResponseEnvelope& envelope) {
  auto& revision = OvoSystem::Resource::Revision::Instance();
  // One newer number is enough: with 12 and 40 on the device, a reply of 12 and 41 counts as
  // newer. Missing, equal or lower numbers do not.
  bool isNewer = (envelope.rev && *envelope.rev > revision.Resource()) || (envelope.masterRev && *envelope.masterRev > revision.Master());
  if (!isNewer) co_return;
  auto& scenes = SceneManager::Instance();
  // While the title is loading, the download can start from here. Anywhere else the player is told
  // first and led to the title.
  if (scenes.LoadingScene() == Scene::Title) {
    OnGotoDownload.Invoke();
    scenes.SetIsLoadingFalse();
    // Not back to where the player was: nothing of that is known any more, and the next login brings what is new. Anew after a
    // download that has just broken off.
    scenes.ClearStackToBackScene(Scene::Title);
    scenes.LoadScene(Scene::Download, {}, {.forceReload = true, .includeBack = false});
  } else {
    InputBlocker::Instance().ForceRelease();
    ConnectingManager::Instance().ForceDeactivate();
    co_await DevuPopupCreator::OkPopupAsync(MessageID::RevisionErrorTitleBack);
    scenes.LoadTitleScene();
  }
  throw CompleteException{};
}

// Stands for the latest notice only; each new one puts a fresh source in its place.
static TaskSource<> lastNotice;
Task<> NoticeReadAsync() { co_await lastNotice; }

// Holds its own source, so a notice closed late marks itself as read and not the one that came
// after it.
static Task<> TellAsync(Task<> notice, TaskSource<> isRead) {
  co_await notice;
  isRead.Set();
}

void RequestBase::HandleGeneralError(const Error& error) {
  ConnectingManager::Instance().ForceDeactivate();
  auto tell = [](Task<> notice) { Forget(TellAsync(std::move(notice), lastNotice = {})); };
  // These four codes have notices of their own and do not reach OnError; every other code does.
  switch (static_cast<ErrorCode>(error.errorCode)) {
    case ErrorCode::VersionUp: return tell(TellVersionUpAsync(error));
    case ErrorCode::Maintenance: return tell(TellMaintenanceAsync(error));
    case ErrorCode::InvalidAccount: return tell(OfferNewGameAsync(error.errorMessage));
    case ErrorCode::ForceReLogin: return tell(TellReLoginAsync(error));
  }
  OnError.Invoke(error);
}

}
