// The news: what runs now. They are new until the player has read them.
#include "cards/CharacterMaster.h"
#include "events/core/EventDataStore.h"
#include "server/Campaigns.h"
#include "server/Events.h"
#include "server/Gachas.h"
#include "server/Growth.h"
#include "server/HomePlan.h"
#include "server/Missions.h"
#include "server/Novelties.h"
#include "server/Pages.h"
#include "server/Stories.h"
#include "server/WorldTable.h"
#include "story/data/ScenarioMasters.h"
#include "wardrobe/ShopDressMaster.h"
#include <fmt/format.h>

namespace Server {

// Builds the news pages and tells whether the player has something new to read. NewsFor lets each
// section write into one Paper, which gathers the HTML and keeps the latest time given with an
// entry. HasNews compares that time with NewsRead::at, and NewsPage moves at to the present when
// the player herself opens the page. So the time passed with an entry decides whether it makes the
// news unread: one given as known is shown, but does not count as new.
struct NewsRead {
  RECORD(NewsRead, Engine::NoBase)
  FIELD(at, int64_t) = 0;
  RECORD_END
};

namespace {

constexpr int64_t known = 0;                    // since when something is news: it never was, but belongs there

class Paper {
public:
  explicit Paper(std::string pictures) : pictures(std::move(pictures)) {}
  // A heading without entries is replaced by the next Begin or left out at the end, so a section
  // may begin before it knows whether it has anything to tell.
  void Begin(std::string_view title) { heading = fmt::format("<h2>{}</h2>", title); }     // seen when something follows
  void Write(int64_t since, std::string_view words) { Add(since, fmt::format("<p>{}</p>", words)); }
  void Lead(int64_t since, std::string_view way, std::string_view picture, std::string_view words) {
    Add(since, fmt::format("<a href='game:{}'><img src='{}{}'>{}</a>", way, pictures, picture, words));
  }
  const std::string& Text() const { return text; }
  int64_t Newest() const { return newest; }

private:
  void Add(int64_t since, std::string_view html) {
    // The exchange empties the heading, so it stands once, before the first entry of its section.
    text.append(std::exchange(heading, {})).append(html);
    newest = std::max(newest, since);
  }
  std::string pictures, heading, text;
  int64_t newest = known;
};

std::string DateText(std::chrono::sys_days date) {
  std::chrono::year_month_day day(date);
  return fmt::format("{}月{}日", static_cast<unsigned>(day.month()), static_cast<unsigned>(day.day()));
}
// An end is the first second that no longer belongs, so one second less gives the last day. An end
// at the very start of June 1 reads as May 31.
std::string Until(int64_t end) { return DateText(DateOf(end - 1)) + "まで"; }

void TellOfEvents(Call& call, bool isToPlayer, Paper& paper) {
  auto lead = [&](const Event& event, int64_t since, std::string_view words) {
    paper.Lead(since, fmt::format("sceneto:{},{}", NameOf(OpenEventTypeExtension::GetEventTopScene(event.type)), event.Id()),
      fmt::format("home_banner_event_{:03}.jpg", event.Id()), fmt::format("{}<br>{}", event.name, words));
  };
  paper.Begin("ポイントは、もうすぐ使えなくなります");
  for (auto& event : TableOf<Event>()) {
    // The points left over are the player's own, so this section stays empty for a request that
    // isn't hers, and for events in which she has no progress.
    if (!isToPlayer || !IsOver(event, call.Now()) || !call.State<Events>().progress.contains(event.Id())) continue;
    auto round = RoundAt(event, call.Now());
    auto& waiting = EventDetails::Of(event).waiting;
    // Points still waiting count as well, but a sum below the price of one box isn't worth
    // telling. It is news from the end of the round, while the date shown is that of round.next,
    // until which the points can be spent.
    if (auto left = CatchUp(call, event).purse + (waiting ? waiting(call) : 0); left >= boxPrice)
      lead(event, round.end, fmt::format("残りの{}ptは、{}", left, Until(round.next)));
  }
  paper.Begin("開催中のイベント");
  for (auto& event : TableOf<Event>())
    if (auto round = RoundAt(event, call.Now()); call.Now() < round.end) lead(event, round.start, Until(round.end));
}

void TellOfTheMonth(Call& call, Paper& paper) {
  auto now = call.Now(), first = StartOfDay(BeginOf(Period::Month, now));
  auto month = static_cast<int32_t>(static_cast<unsigned>(MonthOf(now).month()));
  auto until = Until(EndOf(Period::Month, now));
  paper.Begin(fmt::format("{}月のポモロ", month));
  for (auto& banner : HomePlan::Read(call.server.content).banners)
    if (banner.month == month) paper.Lead(first, "webviewto:" + banner.url, banner.image, "今月の一曲<br>" + until);
  // The start must be exactly that of the month's first day; a dress that starts later in the
  // month is not told here.
  for (auto& dress : ShopDressMaster::Load())
    if (dress.StartTime == first) paper.Write(first, fmt::format("衣装ショップの今月の一着は、<b>{}</b>です。<br>{}", dress.Name, until));
}

void TellOfTheWeek(int64_t now, Paper& paper) {
  auto monday = StartOfDay(BeginOf(Period::Week, now)), end = EndOf(Period::Week, now);
  paper.Begin("今週のポモロ");
  auto episodes = CampaignEpisodes(now);
  // Each step may find nothing: no free episode, no such scenario or no such idol. Then the lead
  // is left out and the rest of the week is still told.
  auto first = episodes.empty() ? nullptr : ScenarioMaster::GetByPK(episodes.front());
  if (auto idol = first ? CharacterMaster::GetByPK(first->MainCharacterIdsString.front()) : nullptr)
    paper.Lead(monday, fmt::format("sceneto:Episode,{},0", first->ScenarioId), first->ImgPath,
      fmt::format("{}のお話、だれでも読めます<br>{}", idol->FirstName, Until(end)));
  paper.Lead(monday, "challenge:2", "home_banner_007.jpg", "今週のチャレンジ<br>" + Until(end));
  // Campaigns and the chance time are written as known: they appear while they run without making
  // the news unread.
  for (auto& campaigns : {CampaignsOf(now), BattleCampaignsOf(now)})
    for (auto& campaign : campaigns) paper.Write(known, fmt::format("<b>{}</b><br>{}", campaign.name, campaign.description));
  if (ChanceEndAt(now))
    paper.Write(
      known, "<b>日曜は、チャンスタイム！</b><br>きらめきオーディションで、いちばんめずらしいアイドルに、2倍会いやすくなります。");
}

void TellOfBirthdays(int64_t now, Paper& paper) {
  constexpr std::chrono::days ahead{30};
  paper.Begin("お誕生日");
  // Ordered by date, so the nearest birthday comes first whatever the order of the idols.
  std::map<std::chrono::sys_days, const CharacterMaster*> next;
  for (auto& idol : CharacterMaster::Load()) {
    if (!IsResident(idol)) continue;
    // A running party leads to its audition and is news from its start. Otherwise the next
    // birthday is only mentioned if it is at most 30 days ahead: on May 1, that is up to and
    // including May 31.
    if (auto party = BirthdayPartyOf(idol, now))
      paper.Lead(party->start, fmt::format("sceneto:Gacha,{}", party->gacha), fmt::format("mail_icon_{:03}.png", idol.CharacterId),
        fmt::format("{}月{}日は、{}の誕生日！<br>オーディションは、{}", idol.BirthMonth, idol.Birthday, idol.FirstName, Until(party->end)));
    else if (auto day = NextAnniversary(idol.BirthMonth, idol.Birthday, now); day <= DateOf(now) + ahead) next[day] = &idol;
  }
  for (auto& [day, idol] : next) paper.Write(known, fmt::format("{}は、{}の誕生日です。", DateText(day), idol->CharacterName));
}

void Welcome(Paper& paper) {
  paper.Begin("ポモロへようこそ！");
  paper.Write(known, "歌って、踊って、アイドルたちと毎日をすごそう。<br>最初のライブは「EASY」からどうぞ。");
  paper.Lead(known, "sceneto:SongSelect", "help_line_04.jpg", "ライブへ行く");
  paper.Lead(known, "webviewto:webview/help/top", "help_line_01.jpg", "遊び方を見る");
}

Paper NewsFor(Call& call, bool isToPlayer) {
  constexpr int64_t firstDays = 7;
  auto& deeds = call.State<Deeds>();
  auto begun = deeds.daysBefore.empty() ? deeds.lastDay : deeds.daysBefore.front();
  Paper paper(DownloadFrom(call).baseUrl + "share/");
  // The welcome needs both few days played and a recent beginning. With a first day of 100 it
  // still shows on day 106, as 6 is below 7, but not on day 107. On the very first day daysBefore
  // is empty and the difference is 0.
  if (!isToPlayer || (deeds.days <= firstDays && deeds.lastDay - begun < firstDays)) Welcome(paper);
  TellOfTheMonth(call, paper);
  TellOfEvents(call, isToPlayer, paper);
  TellOfTheWeek(call.Now(), paper);
  TellOfBirthdays(call.Now(), paper);
  return paper;
}

std::string NewsPage(Call& call) {
  bool isToPlayer = IsFromPlayer(call, "");
  auto paper = NewsFor(call, isToPlayer);
  // Only a request signed for the player marks the news as read; the page opened in another way
  // leaves her mark alone.
  if (isToPlayer) call.State<NewsRead>().at = call.Now();
  return Html("お知らせ", paper.Text());
}

}

// Puts the whole news together to learn its newest time, so it sees the same entries as the page.
// The comparison is strict: an entry that began in the very second of reading counts as read.
bool HasNews(Call& call) { return NewsFor(call, true).Newest() > call.State<NewsRead>().at; }

PAGE(News, "webview/newsstatus") { return NewsPage(call); }
PAGE(AllNews, "webview/newsstatus/whatsnew") { return NewsPage(call); }

}
