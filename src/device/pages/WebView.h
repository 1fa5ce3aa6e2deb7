#pragma once
// The server's own pages, over the game:
//
//   WebViewOpener::Open(WebViewID::News);
//   WebViewOpener::OpenHelp(HelpClientLocationId::Shop);
//   co_await WebViewOpener::OpenAndWaitHideAsync(WebViewID::News);
//
// Game time stands still while a page is open, unless something below it holds the touches until it has ended. What a page asks of the game is carried out for the game server's pages only.
#include "PageView.h"
#include "device/information/HelpMasters.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

ENUMERATION(WebViewID, int32_t, None = 100000, Inherit = 100001, InheritUse = 100002, Invite = 100003, News = 100004,
  NewInformation = 100005, Ranking = 100006, TemporaryPresent = 100007, Contact = 100008, Comic = 100009, Help = 100010,
  MusicIntroduction = 100011, GachaDescription = 100012)
ENUMERATION(ExternalUrl, int32_t, OfficialWebsite = 0, OfficialTwitter = 1, OrreryService = 2)

// The whole address of a page: signed anew each time.
class WebViewModel {
public:
  explicit WebViewModel(WebViewID webViewId, std::optional<int32_t> subId = {});
  WebViewModel(std::string_view webViewUrl, std::string_view appendParam);
  const std::string& Url() const { return url; }

private:
  std::string url;  // empty for a page that needs a number and has none
};

// Game time stands still as long as somebody holds one of these.
class GameTimeStop {
public:
  GameTimeStop() {
    if (holders++ == 0) Time::SetScale(0);
  }
  ~GameTimeStop() {
    if (--holders == 0 && Time::Scale() == 0) Time::SetScale(1);
  }
  GameTimeStop(const GameTimeStop&) = delete;

private:
  static inline int holders = 0;
};

namespace Orrery {

// One page view and what the game adds to it: the loading icon, a page of its own for failures, the messages.
class WebView : public Component {
  DECLARE_COMPONENT(WebView, Component)
  FIELD(area, Ref<Object>);
  RECORD_END
public:
  // With the page that sent it.
  EventList<const std::string&, const std::string&, const std::string&> callback;  // page, key, value
  void Initialize(std::function<void(const std::string& url)> onLoaded = {});
  void Open(const std::string& url);
  void Close();
  void GoBack() {
    if (view) view->GoBack();
  }
  bool CanGoBack(std::string_view url) const;
  void OnDestroy() override { Close(); }

private:
  void Receive(const std::string& page, std::string_view message);
  void ShowError();
  std::unique_ptr<PageView> view;
  std::string lastUrl;
};

}

class FullSizeWebViewPopup : public Component {
  DECLARE_COMPONENT(FullSizeWebViewPopup, Component)
  FIELD(closeButton, Ref<Button>);
  FIELD(backButton, Ref<Button>);
  FIELD(androidBackButton, Ref<Button>);
  FIELD(webView, Ref<Orrery::WebView>);
  RECORD_END
public:
  void Initialize();
  void Show(const std::string& path) { webView->Open(path); }
  void Hide();
  Task<> WaitHidePopupAsync() { co_await source; }
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void onRecieved(const std::string& page, const std::string& key, const std::string& value);
  TaskSource<> source;
  std::optional<GameTimeStop> timeStop;
};

namespace WebViewOpener {
void Open(std::string_view url, std::string_view appendParam);  // a page by its path on the server
void Open(WebViewID id);
Task<> OpenAndWaitHideAsync(WebViewID id);
Task<> OpenAndWaitHideAsync(std::string url, std::string appendParam);
Task<> CheckAndOpenAsync(WebViewID id, bool isShow);
void OpenHelp(HelpClientLocationId id);
void OpenMusicIntroduction(int32_t musicId);
}

namespace ExternalUrlOpener {
void OpenExternalUrl(ExternalUrl url);
}
