/*
 * Checks the pages the game shows from its server: how their addresses are formed, how HTML is
 * read into blocks, and how the popups that show them behave. A WebViewID or path becomes a signed
 * address, a PageView loads it, and links come back as messages that may close the popup or ask
 * for more. Such a message counts only if its page came from the game's server. Most tests let the
 * local server answer; two put their own page view or network in its place to control what
 * arrives.
 */
#include "tests/support/AtClient.h"
#include "device/pages/PageText.h"
#include "device/pages/WebView.h"
#include "engine/scene/text/TextField.h"

struct Pages : AtClient {
  Pages() {
    Orrery::Network::ApiClient::Instance().SetBaseUrl("http://localhost/");
    // One help entry is enough to tell an id that is known, 5, from one that isn't, 6.
    HelpClientMaster::Provide({{.Id = 5, .CategoryId = 2, .SubId = 3}});
  }
  // Long enough for a popup to open and its page to be loaded and laid out before a test looks at
  // it.
  void Settle() { App::Play(0.8); }
  static size_t Open() { return ObjectWorld::FindAll<FullSizeWebViewPopup>().size(); }
  bool WasAsked(std::string_view path) {
    return std::ranges::any_of(requests, [&](auto& request) { return request.path == path; });
  }
};

TEST_F(Pages, AddressesAreSigned) {
  // Passes its arguments on as they are, so an id, an id with a number, and a path with a query
  // all go through the same check.
  auto url = [](auto... page) { return WebViewModel(page...).Url(); };
  struct Case {
    std::string url;
    const char *start, *end;
  };
  // Help 5 is found in the master and becomes its CategoryId and SubId, 2 and 3. Help 6 is not
  // there and falls back to the top page instead of an address that leads nowhere. What a page
  // asks for by number stands at the end, except for music, where the 12 is part of the path.
  for (auto& [found, start, end] : std::vector<Case>{{url(WebViewID::News), "http://localhost/webview/newsstatus?", ""},
         {url(WebViewID::Help), "http://localhost/webview/help/top?", ""},
         {url(WebViewID::Help, 5), "http://localhost/webview/help?", "&viewId=2&viewSubId=3"},
         {url(WebViewID::Help, 6), "http://localhost/webview/help/top?", ""},
         {url(WebViewID::MusicIntroduction, 12), "http://localhost/webview/music/introduction/12?", ""},
         {url(WebViewID::GachaDescription, 7), "http://localhost/webview/gacha/info?", "&viewGacha=7"},
         {url("webview/x", "&a=1"), "http://localhost/webview/x?", "&a=1"}}) {
    EXPECT_TRUE(found.starts_with(start) && found.ends_with(end)) << found;
    EXPECT_NE(found.find("sig="), found.npos);
  }
  // These have no address without a number, and the empty text says so.
  for (auto id : {WebViewID::None, WebViewID::MusicIntroduction, WebViewID::GachaDescription}) EXPECT_EQ(url(id), "");
}

TEST_F(Pages, WhatCanBeReadOfThem) {
  using enum PageBlockKind;
  // Titles, styles, scripts and comments leave no block. Spaces run together, and only br breaks a
  // line. An image inside a list item belongs to that item, while one outside is a block of its
  // own. An li that isn't closed ends where the next one begins. Fields and buttons carry the
  // action of their form, since a block is all that is left of it later. An entity that isn't
  // known, like &bad;, stays as written.
  EXPECT_EQ(
    ReadPage(
      "<title>no</title><style>p{}</style><h1>A &amp; B</h1>\n <p>one<br>two  <b>three</b></p><img src=a.png><ul><li><img src='/b.png'><span>x</span><li>y</ul><a href='game:close:'>go</a>"
      "<hr><form action=game:inherit><input name=id value=\"1\"><button>send</button></form>&#x3042;&bad;<!-- no --><script>a<b</script>end<"),
    (std::vector<PageBlock>{{Title, "A & B", ""}, {Text, "one\ntwo three", ""}, {Picture, "", "", "", "a.png"},
      {Item, "x", "", "", "/b.png"}, {Item, "y", ""}, {Link, "go", "game:close:"}, {Line, "", ""}, {Field, "1", "game:inherit", "id"},
      {Send, "send", "game:inherit"}, {Text, "あ&bad;", ""}, {Text, "end", ""}}));
  // The base has a slash in its query, which must not be taken for a folder: "b" replaces the "d"
  // and gives /c/b. A bare query keeps the whole path, and // keeps nothing but the scheme. An
  // address with a scheme of its own, game: included, is left alone.
  for (auto [link, url] : {std::pair("b", "https://a.b/c/b"), {"/b?x", "https://a.b/b?x"}, {"?y", "https://a.b/c/d?y"},
         {"//e/f", "https://e/f"}, {"http://g/", "http://g/"}, {"game:close:", "game:close:"}})
    EXPECT_EQ(ResolveLink("https://a.b/c/d?q=/1", link), url);
  // A base without a path still needs the slash between host and page.
  EXPECT_EQ(ResolveLink("https://a.b", "c"), "https://a.b/c");
  // Both spellings of a message end up as name, colon and values. From a query the names are
  // dropped and each value is decoded: id=12&password=a+b%2C gives "12,a b,", where the last comma
  // belongs to the password. A question mark after the colon is part of the value, so the page
  // behind webviewto keeps its query.
  for (auto [address, message] : {std::pair("sceneto:Gacha", "sceneto:Gacha"), {"share:%E3%81%82,", "share:あ,"},
         {"webviewto:webview/x?a=1&b=2", "webviewto:webview/x?a=1&b=2"}, {"inherit?id=12&password=a+b%2C", "inherit:12,a b,"},
         {"close?", "close:"}, {"", ""}})
    EXPECT_EQ(ReadMessage(address), message);
}

TEST_F(Pages, StandOverEachOtherAndStopTheGame) {
  WebViewOpener::Open(WebViewID::News);
  Settle();
  Shot("page-news");
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(Walks::Shows("ポモロへようこそ"));
  // The first page of a popup has nothing to go back to.
  EXPECT_FALSE(ObjectWorld::FindObject("Back")->Get<Button>()->IsInteractable());
  // A page may open another one above it.
  for (auto link : ObjectWorld::Find<FullSizeWebViewPopup>()->GetAllBelow<Button>())
    if (auto text = link->GetBelow<Text>(); text && text->GetText() == "遊び方を見る") link->Press();
  Settle();
  EXPECT_EQ(Open(), 2u);
  EXPECT_TRUE(WasAsked("webview/help/top"));
  Shot("page-help");
  // Escape concerns the topmost page alone. It takes a few frames until the popup is gone.
  program.GetWindow().Press(Key::Escape);
  App::Frame(0.03);
  App::Frame(0.03);
  EXPECT_EQ(Open(), 1u);
  App::Frame(0.03);
  // The game stands still as long as one page is left; closing the upper one must not set it going
  // beneath the lower.
  EXPECT_EQ(Time::Scale(), 0);
  ObjectWorld::Find<FullSizeWebViewPopup>()->Hide();
  App::Frame(0.03);
  App::Frame(0.03);
  // With the last page gone the time runs again, and no input blocker may be left behind, or the
  // game could not be touched any more.
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
}

TEST_F(Pages, FromOneThatCannotBeLoadedTheWayLeadsBackToTheLink) {
  WebViewOpener::Open(WebViewID::Help);
  Settle();
  // The failure is set for the linked page only, after the first one has settled, so there is a
  // good page to return to.
  server.faults.Add("webview/faq", Server::Fault::Status);
  Tap("\"お問い合わせ\"");
  Settle();
  EXPECT_TRUE(Walks::Shows("ページを表示できませんでした"));
  Tap("Back");
  Settle();
  EXPECT_TRUE(Walks::Shows("公式サイト"));
  // The failed page must leave no entry behind: after one step back the player is at the beginning
  // again.
  EXPECT_FALSE(ObjectWorld::FindObject("Back")->Get<Button>()->IsInteractable());
}

TEST_F(Pages, AFormThatAnswersItselfStaysOnePage) {
  WebViewOpener::Open("webview/inheriting/oauth/set", "");
  // The first password is refused and the form is shown again, so the second round types into the
  // page that came as an answer. Were an answer taken for a step forward, Back would lead to a
  // form already sent.
  for (auto [password, answer] : {std::pair("kurz", "短すぎます"), {"lang genug", "引き継ぎの準備ができました"}}) {
    Settle();
    ObjectWorld::Find<TextField>()->SetText(password);
    Tap("\"決める\"");
    Settle();
    EXPECT_TRUE(Walks::Shows(answer));
    EXPECT_FALSE(ObjectWorld::FindObject("Back")->Get<Button>()->IsInteractable());
  }
}

// A page view that a test speaks for.
struct ScriptedPage : PageView {
  // Addresses and texts go into one list, so its last entry is what the page shows now, whichever
  // way it came.
  void Load(const std::string& url) override { loaded.push_back(url); }
  void LoadText(const std::string& html) override { loaded.push_back(html); }
  void SetVisible(bool) override {}
  bool CanGoBack() const override { return true; }
  void GoBack() override {}
  // Static because the popup makes and owns the view; the test never holds one.
  static inline std::vector<std::string> loaded;
};

TEST_F(Pages, OnlyTheGamesServerMayAskForSomething) {
  PageEvents events;
  // The factory hands over the events of each new popup, and through them the test speaks as the
  // page. The former one is kept because it is shared by all tests and has to be put back at the
  // end.
  auto reader = std::exchange(PageView::Create, [&](Object&, PageEvents given) {
    events = std::move(given);
    return std::make_unique<ScriptedPage>();
  });
  Hooks::serverUrl = [] { return std::string("https://game.example/api/"); };
  struct Case {
    const char *page, *message;
    bool closes;
  };
  // Scheme, host and path must all match the server's address. The last host but one merely begins
  // like the game's and doesn't count, nor does a page without an address. A message also needs
  // its colon, so "close" does nothing, and an unknown one is ignored.
  for (auto [page, message, closes] :
    {Case{"https://game.example/api/webview/newsstatus", "close:", true}, {"https://game.example/api/x", "close", false},
      {"https://game.example/api/x", "unknown:1:2", false}, {"https://other.example/api/x", "close:", false},
      {"http://game.example/api/x", "close:", false}, {"https://game.example.evil.example/api/", "close:", false}, {"", "close:", false}}) {
    SCOPED_TRACE(fmt::format("{} {}", page, message));
    WebViewOpener::Open(WebViewID::News);
    App::Frame(0.03);
    events.onMessage(page, message);
    App::Frame(0.03);
    EXPECT_EQ(Open(), closes ? 0u : 1u);
    // Popups that refused to close are hidden here, so that the next case starts from none.
    if (!closes) ObjectWorld::Find<FullSizeWebViewPopup>()->Hide();
    App::Frame(0.03);
  }
  // A page that cannot be loaded offers to try again: the one that a link led to, not the first.
  WebViewOpener::Open(WebViewID::News);
  events.onError("http://localhost/webview/newsstatus/whatsnew?a=1", "no connection");
  EXPECT_NE(ScriptedPage::loaded.back().find("表示できません"), std::string::npos);
  // The notice of the failure is text without an address, so its reload comes from "". It has to
  // work all the same, unlike the close: above, and loads the address that failed.
  events.onMessage("", "reload:");
  EXPECT_EQ(ScriptedPage::loaded.back(), "http://localhost/webview/newsstatus/whatsnew?a=1");
  PageView::Create = reader;
}

// The game server's address led elsewhere.
class Misled : public Server::LocalNetwork {
public:
  using LocalNetwork::LocalNetwork;
  // Answers whatever is asked with a page that tries to close the popup. The address is changed
  // before the answer begins, as it would be after a redirect.
  void Start(std::shared_ptr<HttpTransfer> transfer) override {
    transfer->SetAddress("http://elsewhere/webview/newsstatus");
    transfer->Begin(200, {});
    transfer->Receive(AsBytes("<a href='game:close:'>おわる</a>"));
    transfer->End(HttpOutcome::Done);
  }
};

TEST_F(Pages, AreJudgedByWhereTheyCameFrom) {
  Network::Use(std::make_shared<Misled>(server));
  WebViewOpener::Open(WebViewID::News);
  Settle();
  Tap("\"おわる\"");
  Settle();
  // The address asked for was the game's own, but the page came from elsewhere, so its close: has
  // no effect and the popup still stands.
  EXPECT_EQ(Open(), 1u);
}

TEST_F(Pages, TheTransferIsPreparedByItsOwnerOnly) {
  WebViewOpener::Open(WebViewID::Inherit);
  Settle();
  auto field = ObjectWorld::Find<TextField>();
  // The rest needs the field; if it is missing, the texts on the screen tell which page came
  // instead.
  ASSERT_TRUE(field) << testing::PrintToString(Walks::Texts());
  Shot("page-inherit");
  field->SetText("secret word");
  // The label is looked for below the button's parent, because here it stands beside the button
  // and not beneath it.
  for (auto button : ObjectWorld::Find<FullSizeWebViewPopup>()->GetAllBelow<Button>())
    if (auto text = button->Host().Parent()->GetBelow<Text>(); text && text->GetText() == "決める") button->Press();
  Settle();
  EXPECT_TRUE(Walks::Shows("引き継ぎの準備ができました"));
  EXPECT_TRUE(Walks::Shows("パスワード：secret word"));
  EXPECT_TRUE(account->Get<Server::Account>().IsTransferPassword("secret word"));
  // The request just accepted is sent once more with another password and one bit of its signature
  // flipped, which turns a '4' into a '5', for example. It goes straight to the server, and the
  // password set by the player must remain.
  auto forged = requests.back();
  for (auto& each : forged.fields)
    if (each.name == "password") each.value = "another one";
    else if (each.name == "sig") each.value[0] ^= 1;
  server.Handle(forged);
  EXPECT_TRUE(account->Get<Server::Account>().IsTransferPassword("secret word"));
}
