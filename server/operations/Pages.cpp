// What the game shows of the server's own pages. Links and forms to "game:" are what a page asks of the game.
#include "engine/crypt/Encoding.h"
#include "engine/text/Utf8.h"
#include "foundation/BuildSettings.h"
#include "foundation/text/StringExtension.h"
#include "server/GameServer.h"
#include "server/HelpPlan.h"
#include "server/Pages.h"
#include "server/Signature.h"
#include "server/State.h"
#include <fmt/format.h>

namespace Server {

// Makes the HTML pages that the game opens, from help and campaigns to the password for a new
// device and letters to the server's keeper. Html puts title and body in as they are, so whatever
// the player wrote must go through Escape first. Pages that act for the player check the request
// with IsFromPlayer, and their forms hand the signed fields on with SignedFields. The field that a
// form adds is left out in both, because the signature was made without it. Braces in the style
// are doubled for fmt.
std::string Html(std::string_view title, std::string_view body) {
  return fmt::format(
    "<!doctype html><html lang=ja><meta charset=utf-8><meta name=viewport content='width=device-width'><title>{0}</title>"
    "<style>body{{font:1.1em/1.8 sans-serif;color:#4a3556;margin:2em 3em}}h1{{color:#c2307c}}h2{{border-left:.4em solid #ff5a9d;padding-left:.6em}}"
    "a{{display:block;margin:.6em 0;padding:.8em 1.2em;border-radius:1em;background:#f6f2fa;color:#c2307c;text-decoration:none}}"
    "button{{font:inherit;padding:.6em 2em;border:0;border-radius:2em;background:#ff5a9d;color:#fff}}"
    "a:has(img){{display:flex;align-items:center;gap:1.4em}}"
    "li:has(img){{display:flex;align-items:center;gap:1.4em;margin:.8em 0;padding:.7em;border-radius:1.4em;background:#f6f2fa}}"
    "img{{width:11em;border-radius:1em}}body>img{{width:100%}}</style><h1>{0}</h1>{1}</html>",
    title, body);
}

PAGE(Maintenance, "webview/maintenance") {
  return Html("メンテナンスのお知らせ",
    "<p>ただいま、ゲームのメンテナンスをしています。<br>アイドルたちも、いまはひと休み。終わるまで、もうしばらくお待ちください。</p>"
    "<h2>ライブの途中だったときは</h2><p>終わったら、タイトル画面からはじめてください。<br>歌いおわったライブの結果は、そのときに届きます。</p>"
    "<a href='game:close:'>ゲームに戻る</a>");
}

PAGE(ForRookies, "webview/campaign/rookie") {
  return Html("いっせーの！応援隊",
    "<p>はじめてのあなたを、12人みんなで応援します。</p><h2>はじめの一歩</h2><p>歌って、出会って、手紙を読む。小さな目標をひとつずつ。"
    "<br>達成したら「受け取る」を押してね。</p><h2>もっと高く</h2><p>「はじめの一歩」の報酬をぜんぶ受け取ると、次の目標が開きます。</p>"
    "<a href='game:close:'>ゲームに戻る</a>");
}

PAGE(ForTheGala, "webview/campaign/gala") {
  return Html("ガラ・ナイト応援キャンペーン",
    "<p>ガラの曲をうたうと、いつもの3倍、マカロンでうたう新曲なら6倍のイベントptがもらえます。</p><h2>マカロンを集めよう</h2><p>ガラの「通常」の曲をうたうと、マカロンがたまります。"
    "<br>ガラの新曲は、マカロンでうたえます。</p><h2>ゲージがいっぱいになったら</h2><p>しばらくのあいだ、ポイントもマカロンも2倍です。</p>"
    "<a href='game:close:'>ゲームに戻る</a>");
}

// A topic's first title is that of its page.
static std::string HelpTop(Call& call, const HelpPlan& plan, std::string_view pictures) {
  std::string links;
  std::string_view last;
  // Only the change of topic is noticed, so the lines of one topic must stand together in the
  // plan. Topics 1, 1, 2 give two links; 1, 2, 1 would give three.
  for (auto& line : plan.lines)
    if (std::exchange(last, line.topic) != line.topic)
      links += fmt::format("<a href='/webview/help?viewId={}'><img src='{}{}'>{}</a>", line.topic, pictures, line.picture, line.title);
  // Cuts off the scheme and its colon, as game:webto: is followed by the rest. Without a colon,
  // npos + 1 is 0 and the address stays whole.
  std::string_view address = call.request.address;
  return Html("ヘルプ",
    links +
      fmt::format("<hr><a href='/webview/faq?{}'>お問い合わせ</a><a href='game:webto:{}site'>公式サイト</a>", SignedFields(call, ""),
        address.substr(address.find(':') + 1)));
}
PAGE(HelpTopPage, "webview/help/top") { return HelpTop(call, HelpPlan::Read(call.server.content), DownloadFrom(call).baseUrl); }
// What a topic leads to.
static std::string_view LinkOf(std::string_view topic) {
  if (topic == "1") return "<hr><a href='game:movie:live_tutorial.mp4'>お手本のムービーを見る</a>";
  if (topic == "10") return "<hr><a href='game:coin:'>ゼニスコインを買う</a>";
  if (topic == "13") return "<hr><a href='game:challenge:2'>今週のチャレンジを見る</a>";
  return "";
}
PAGE(HelpPage, "webview/help") {
  auto plan = HelpPlan::Read(call.server.content);
  std::string title, body, pictures = DownloadFrom(call).baseUrl;
  for (auto& line : plan.lines) {
    if (line.topic != call.request.Text("viewId")) continue;
    // The first title of the topic names the page, and later ones become headings between the
    // entries. A line without a title just adds its entry.
    if (title.empty()) title = line.title;
    else if (!line.title.empty()) body += fmt::format("<h2>{}</h2>", line.title);
    body += fmt::format("<li><img src='{}{}'><span>{}</span>", pictures, line.picture, line.text);
  }
  // An unknown or missing viewId matches no line, so the title stays empty and the list of topics
  // is shown instead.
  return title.empty() ? HelpTop(call, plan, pictures) : Html(title, body.append(LinkOf(call.request.Text("viewId"))));
}

// Brings a copy of the request back to what was signed, then checks it with a key made of the
// signing key and the account's uuid. The request itself stays as it came. Callers name the one
// field that their form added, and a path if the signed fields came from a page with another one.
bool IsFromPlayer(Call& call, std::string_view added, std::string_view path) {
  auto request = call.request;
  // The signature is checked for a path, so fields carried over from another page only match with
  // the path of that page.
  if (!path.empty()) request.path = path;
  std::erase_if(request.fields, [&](auto& field) { return field.name == added; });
  for (auto& field : request.fields)
    if (field.name == "sig") field.value = Engine::EscapeUrl(field.value);      // a form escapes it once more
  // IsKnown comes first, so the account is only looked at for a player who is known.
  return call.IsKnown() && IsSigned(request, Orrery::BuildSettings::Get().signingKey + "&" + call.State<Account>().uuid);
}
// Writes the fields of the request as a query for an HTML attribute, hence the escaped ampersand
// between them. The signature goes along with the others, which lets the next page check it again.
std::string SignedFields(const Call& call, std::string_view added) {
  std::string text;
  for (auto& field : call.request.fields)
    if (field.name != added)
      text += fmt::format("{}{}={}", text.empty() ? "" : "&amp;", Engine::EscapeUrl(field.name), Engine::EscapeUrl(field.value));
  return text;
}

// As the value of a field.
static std::string Escape(std::string_view text) {
  std::string escaped;
  // The five letters that could end an attribute or begin markup become numbers: an apostrophe
  // turns into &#39;. Bytes of Japanese text match none of them and pass unchanged.
  for (char letter : text)
    if (std::string_view("&<>'\"").contains(letter)) escaped += fmt::format("&#{};", static_cast<int>(letter));
    else escaped += letter;
  return escaped;
}

// The player chooses a password here, and gives it with the id on the other device.
PAGE(InheritSet, "webview/inheriting/oauth/set") {
  // One page both shows the form and takes it. The first visit has no password yet and falls
  // through to the form, a short one comes back with the form, and one long enough is set.
  if (!IsFromPlayer(call, "password")) return Html("引き継ぎ", "<p>ゲームのメニューから、もう一度ひらいてください。</p>");
  auto password = call.request.Text("password");
  constexpr size_t shortest = 8;
  // Counted in characters, not bytes: three Japanese letters take nine bytes in UTF-8 but are
  // still too short. The form's minlength is only a help for the browser, so the length is checked
  // here too.
  if (Engine::CountCharacters(password) >= shortest) {
    call.State<Account>().SetTransferPassword(password);
    return Html("引き継ぎの準備ができました",
      fmt::format("<p>新しい端末のタイトル画面で、このIDとパスワードを入れてください。</p><h2>ID：{}</h2><h2>パスワード：{}</h2>",
        call.Me().id, Escape(password)));
  }
  return Html("引き継ぎ",
    fmt::format(
      "<p>{}<br>新しい端末で、IDといっしょに入れると、続きから遊べます。</p><form action='/webview/inheriting/oauth/set?{}'><input name=password minlength={} required value='{}'><button>決める</button></form>",
      password.empty() ? "8文字以上のパスワードを決めてください。" : "そのパスワードは短すぎます。8文字以上にしてください。",
      SignedFields(call, "password"), shortest, Escape(password)));
}
PAGE(InheritUse, "webview/inheriting/oauth/use") {
  return Html("引き継ぎ",
    "<p>このゲームは、SNSと連携していません。<br>「ID・パスワード」を選んで、前の端末で決めたものを入れてください。</p><a href='game:close:'>タイトルに戻る</a>");
}

// ---- letters to whoever runs the server

static bool IsContactFromPlayer(Call& call) {
  // The contact form is reached from the game itself or through the link on the top page of the
  // help. That link carries fields signed for the help's path, so either path may be the right
  // one. Both have to be named, since the form is then sent to a third.
  return IsFromPlayer(call, "text", "webview/faq") || IsFromPlayer(call, "text", "webview/help/top");
}
constexpr size_t longestLetter = 1000;

// What was written stays until it has been taken.
static std::string ContactForm(Call& call, std::string_view words) {
  if (!IsContactFromPlayer(call)) return Html("お問い合わせ", "<p>お問い合わせは、ゲームのメニューから送れます。</p>");
  return Html("お問い合わせ",
    fmt::format("<p>{}</p><form action='/webview/contact/result?{}'><input name=text maxlength={} value='{}'><button>送る</button></form>",
      words, SignedFields(call, "text"), longestLetter, Escape(call.request.Text("text"))));
}
PAGE(Contact, "webview/faq") {
  return ContactForm(call, "こまったことや、気づいたことを教えてください。<br>このサーバーを動かしている人に届きます。");
}
PAGE(ContactOfNobody, "webview/contact") {
  return Html("お問い合わせ",
    "<p>ゲームが始まらないときは、アプリを終わらせて、端末を再起動してください。<br>電波のよい場所で試すと、うまくいくことがあります。</p>");
}
PAGE(ContactResult, "webview/contact/result") {
  // The text is judged before the signature, but nothing is kept until all three checks have
  // passed. ContactForm makes the signature check again, so a stranger sees its hint about the
  // menu whichever check fails.
  auto text = call.request.Text("text");
  if (StringExtension::IsNullOrWhiteSpace(text))
    return ContactForm(call, "何も書かずには送れません。伝えたいことを書いてから、送ってください。");
  // Exactly 1000 characters are accepted, 1001 are not. The form then comes back with the text
  // still in it.
  if (Engine::CountCharacters(text) > longestLetter)
    return ContactForm(call, fmt::format("長すぎて送れませんでした。{}文字以内で書いてください。", longestLetter));
  if (!IsContactFromPlayer(call)) return ContactForm(call, "");
  call.server.letters.Put(call.Now(), call.Me().id, text);
  return Html("ありがとうございました", "<p>お問い合わせを受けつけました。</p><a href='game:close:'>ゲームに戻る</a>");
}

PAGE(Invite, "webview/invite/main") {
  return Html("友だちをさそう", "<p>いっしょに遊ぶと、もっと楽しい！</p><a href='game:share:ポモロで遊ぼう！,'>シェアする</a>");
}
PAGE(Ranking, "webview/ranking") { return Html("ランキング", "<p>いまは開催していません。</p>"); }
PAGE(Comic, "webview/comic/backnumber") {
  std::string strips;
  // The number goes along with the titles and names both the heading and the pictures: three
  // strips of four pictures, from comic_1_1 to comic_3_4. A new title needs its four pictures.
  for (int number = 1; auto title : {"近道", "いい音", "あと五分"}) {
    strips += fmt::format("<h2>第{}話　{}</h2>", number, title);
    for (int picture = 1; picture <= 4; ++picture)
      strips += fmt::format("<img src='{}share/comic_{}_{}.jpg'>", DownloadFrom(call).baseUrl, number, picture);
    ++number;
  }
  return Html("ポモロ四コマ劇場", strips + "<p>次のお話も、おたのしみに。</p>");
}
PAGE(Website, "site") { return Html("ポモロ", "<p>歌とアイドルのゲーム、ポモロの公式サイトです。</p>"); }
PAGE(SocialAccount, "site/account") { return Html("ポモロ公式", "<p>最新のお知らせをお届けします。</p>"); }

}
