/*
 * Makes the addresses of the game's web pages and shows them in a popup. A WebViewModel turns an
 * id or a path into an address, and the opener functions create the popup, show that address and
 * return a task for its closing. WebView owns the PageView, puts up its own text when a load fails
 * and hands messages on to its callback. The popup lets ServerCallbackAnalyzer decide whether a
 * message closes it. The start block connects all this to the hooks and chooses between the
 * browser program and the built-in reader.
 */
#include "WebView.h"
#include "BrowserView.h"
#include "PageReader.h"
#include "device/Device.h"
#include "engine/Program.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Hooks.h"
#include "net/ApiClient.h"
#include "net/ErrorLogGenerator.h"
#include "storage/Hooks.h"
#include "storage/resources/LoadingIcon.h"

// ---- addresses

static std::string createUrl(std::string_view path, std::string_view appendParam = {}) {
  // The parameters made in this code begin with "&", so they count on MakeUrl having begun a
  // query.
  return Orrery::Network::ApiClient::Instance().MakeUrl(path).append(appendParam);
}

static std::string_view PathOf(WebViewID id) {
  switch (id) {
    case WebViewID::Inherit: return "webview/inheriting/oauth/set";
    case WebViewID::InheritUse: return "webview/inheriting/oauth/use";
    case WebViewID::Invite: return "webview/invite/main";
    case WebViewID::News: return "webview/newsstatus";
    case WebViewID::NewInformation: return "webview/newsstatus/whatsnew";
    case WebViewID::Ranking: return "webview/ranking";
    case WebViewID::TemporaryPresent: return "webview/interim";
    case WebViewID::Contact: return "webview/faq";
    case WebViewID::Comic: return "webview/comic/backnumber";
    case WebViewID::Help: return "webview/help";
    case WebViewID::MusicIntroduction: return "webview/music/introduction";
    case WebViewID::GachaDescription: return "webview/gacha/info";
    case WebViewID::None: break;
  }
  return {};
}

WebViewModel::WebViewModel(std::string_view webViewUrl, std::string_view appendParam) : url(createUrl(webViewUrl, appendParam)) {}

// Help without a subId, or with one that has no row, leads to the top page. The music and gacha
// pages need a subId: 12 gives "webview/music/introduction/12", and without one the address stays
// empty, which WebView::Open answers with the error text.
WebViewModel::WebViewModel(WebViewID id, std::optional<int32_t> subId) {
  std::string path(PathOf(id));
  if (id == WebViewID::Help) {
    auto row = subId ? HelpClientMaster::GetByPK(*subId) : nullptr;
    url = row ? createUrl(path, fmt::format("&viewId={}&viewSubId={}", row->CategoryId, row->SubId)) : createUrl(path + "/top");
  } else if (id == WebViewID::MusicIntroduction) {
    if (subId) url = createUrl(fmt::format("{}/{}", path, *subId));
  } else if (id == WebViewID::GachaDescription) {
    if (subId) url = createUrl(path, fmt::format("&viewGacha={}", *subId));
  } else if (!path.empty()) url = createUrl(path);
}

// ---- the view

namespace Orrery {

// Must run before Open, which does nothing without a view. The loading icon shown here goes away
// when a page is loaded, when one fails or on Close.
void WebView::Initialize(std::function<void(const std::string& url)> onLoaded) {
  LoadingIcon::Show();
  view = PageView::Create(*area,
    {.onMessage = [this](const std::string& page, const std::string& message) { Receive(page, message); },
      .onError =
        [this](const std::string& url, const std::string& error) {
          LogInfo("a page could not be loaded: {}", error);
          // The failed address may come from a link in the page and differ from the one given to
          // Open. The error text's link tries this one again.
          lastUrl = url;
          ShowError();
        },
      .onLoaded =
        [onLoaded](const std::string& url) {
          LoadingIcon::Hide();
          // Once the result page of the contact form has loaded, the error log follows.
          if (url.find("contact/result") != url.npos) ErrorLogGenerator::Instance().SendErrorLog();
          if (onLoaded) onLoaded(url);
        }});
}

void WebView::Open(const std::string& url) {
  if (!view) return;
  lastUrl = url;
  view->SetVisible(true);
  // Pages that have no address end up here with an empty one.
  if (url.empty()) ShowError();
  else view->Load(url);
}

void WebView::Close() {
  LoadingIcon::Hide();
  view.reset();
}

// On the news list there is no way back, even if pages came before it: "webview/newsstatus" gives
// false, while for "webview/newsstatus/whatsnew" the view decides.
bool WebView::CanGoBack(std::string_view url) const {
  bool isNewsList = url.find("newsstatus") != url.npos && url.find("whatsnew") == url.npos;
  return view && !isNewsList && view->CanGoBack();
}

// Needs a view: Open has tested for it, and an error comes from the view itself. The colon at the
// end of "game:reload:" is needed, because Receive drops a message without one.
void WebView::ShowError() {
  LoadingIcon::Hide();
  view->LoadText(
    "<h1>ページを表示できませんでした</h1><p>通信の状態をたしかめて、もう一度ためしてください。</p><a href=\"game:reload:\">もう一度</a>");
}

// Only the first colon divides: "sceneto:Gacha" gives "sceneto" and "Gacha", and further colons
// stay in the value.
void WebView::Receive(const std::string& page, std::string_view message) {
  auto colon = message.find(':');
  if (colon == message.npos) return;
  auto key = std::string(message.substr(0, colon)), value = std::string(message.substr(colon + 1));
  if (key == "reload") Open(lastUrl);
  else callback.Invoke(page, key, value);
}

}

// ---- the popup

void FullSizeWebViewPopup::Initialize() {
  closeButton->Clicked().Subscribe(*this, [this] { Hide(); });
  backButton->Clicked().Subscribe(*this, [this] { webView->GoBack(); });
  // The device's back button leads back through the pages while that is possible and closes the
  // popup otherwise.
  androidBackButton->Clicked().Subscribe(*this, [this] { (backButton->IsInteractable() ? backButton : closeButton)->Press(); });
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*androidBackButton);
  // Off until the first page has loaded; from then on every load decides anew. The error text in
  // the built-in reader counts as a load too, with an empty address.
  backButton->SetInteractable(false);
  webView->Initialize([this](const std::string& url) { backButton->SetInteractable(webView->CanGoBack(url)); });
  webView->callback.Add([this](auto& page, auto& key, auto& value) { onRecieved(page, key, value); }, this);
}

void FullSizeWebViewPopup::Hide() { Host().Destroy(); }

// timeStop is held only while input is free. It is let go while the blocker works and taken again
// at the first update afterwards; the test keeps it from being taken anew on each frame.
void FullSizeWebViewPopup::OnUpdate() {
  if (InputBlocker::Instance().IsBlocking()) timeStop.reset();
  else if (!timeStop) timeStop.emplace();
}

void FullSizeWebViewPopup::OnDestroy() {
  timeStop.reset();
  // Set here and not in Hide, so that it also happens when the object is destroyed in another way.
  source.Set();
}

void FullSizeWebViewPopup::onRecieved(const std::string& page, const std::string& key, const std::string& value) {
  if (ServerCallbackAnalyzer::AnalyzeFromPage(page, key, value)) Hide();
}

// ---- the ways there

static Task<> showAndWaitHideFullSizeWebViewPopupAsync(WebViewModel model) {
  // Not a coroutine: the popup is created and shown before this returns, and the task covers only
  // the wait for its end.
  auto popup = Layouts::Create<FullSizeWebViewPopup>("Popup/FullSizeWebViewPopup");
  popup->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());     // over the menu that it was opened from
  popup->Initialize();
  popup->Show(model.Url());
  return popup->WaitHidePopupAsync();
}

namespace WebViewOpener {

void Open(std::string_view url, std::string_view appendParam) {
  Forget(showAndWaitHideFullSizeWebViewPopupAsync(WebViewModel(url, appendParam)));
}
void Open(WebViewID id) { Forget(OpenAndWaitHideAsync(id)); }
Task<> OpenAndWaitHideAsync(WebViewID id) { return showAndWaitHideFullSizeWebViewPopupAsync(WebViewModel(id)); }
Task<> OpenAndWaitHideAsync(std::string url, std::string appendParam) {
  return showAndWaitHideFullSizeWebViewPopupAsync(WebViewModel(url, appendParam));
}
Task<> CheckAndOpenAsync(WebViewID id, bool isShow) { return isShow ? OpenAndWaitHideAsync(id) : Task<>(); }
void OpenHelp(HelpClientLocationId id) {
  // The location's number serves as the key of the help table; one without a row opens the top
  // page.
  Forget(showAndWaitHideFullSizeWebViewPopupAsync(WebViewModel(WebViewID::Help, static_cast<int32_t>(id))));
}
void OpenMusicIntroduction(int32_t musicId) {
  Forget(showAndWaitHideFullSizeWebViewPopupAsync(WebViewModel(WebViewID::MusicIntroduction, musicId)));
}

}

void ExternalUrlOpener::OpenExternalUrl(ExternalUrl url) {
  auto& server = Orrery::Network::ApiClient::Instance().BaseUrl();
  // The enum's value is the index, so the order must match it. Nothing is put between the base
  // address and the path, so the base has to end with a slash.
  constexpr std::string_view pages[] = {"site", "site/account", "webview/contact"};
  Hooks::openBrowser(server + std::string(pages[static_cast<size_t>(url)]));
}

// A PageView::Create that is already set stays in place; the hooks below are set in any case.
AT_START {
  if (!PageView::Create)
    PageView::Create = [](Object& area, PageEvents events) {
      // The events are copied here and not moved, because the reader needs them when there is no
      // browser.
      auto browser = BrowserView::Create(area, events);
      return browser ? std::move(browser) : PageReader::Create(area, std::move(events));
    };
  Hooks::openBrowser = [](const std::string& url) {
    auto program = Program::Current();
    // The log gets the address without its query, which may hold the player's data.
    if (!program || !program->GetWindow().OpenAddress(url)) LogWarning("no browser opened {}", url.substr(0, url.find('?')));
  };
  Hooks::openWebView = [](std::string page) { return WebViewOpener::OpenAndWaitHideAsync(std::move(page), ""); };
  Hooks::openInformationPage = [](Hooks::InformationPage page) {
    WebViewOpener::Open(page == Hooks::InformationPage::News ? WebViewID::News : WebViewID::Comic);
  };
  ServerCallbackAnalyzer::RegisterCommand("webviewto", [](const std::string& value) { WebViewOpener::Open(value, ""); });
  ServerCallbackAnalyzer::RegisterCommand("errorlog", [](const std::string&) { ErrorLogGenerator::Instance().SendErrorLog(); });
}

DEFINE_COMPONENT(Orrery::WebView)
DEFINE_COMPONENT(FullSizeWebViewPopup)
