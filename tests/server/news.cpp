// What a player finds at home when she comes back on another day.
#include "tests/support/NewPlayer.h"
#include "net/messages/Home.h"
#include "net/messages/Present.h"
#include "net/messages/Questionnaire.h"
#include "cards/CharacterMaster.h"
#include "net/messages/BadgeIconType.h"
#include "net/messages/Scenario.h"
#include "net/messages/Sync.h"
#include "server/Calendar.h"
#include "server/EventLives.h"
#include "server/Events.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Stories.h"
#include "server/WorldTable.h"
#include "story/data/ScenarioMasters.h"

using namespace NetworkModel;
using News = NewPlayer;

// Moves the server's clock through days, rounds, weeks and months and checks what a player is then
// offered at home, on the news page, in her list and in her present box. A test sets the shared
// `time`, sends messages through Ask, Refused, Post or OpenPage, and compares the replies with
// what the Server functions work out for the same moment. Some state is written straight into the
// stored player. Where the login bonus would be in the way, home is asked once before the request
// that counts.
TEST_F(News, TellOfTheWeeksEpisodesAndOfEachMonth) {
  // Gives the news of the second visit. A reply without forceInfo becomes an empty one, so the
  // checks can look at its fields without asking first whether it is there.
  auto come = [this] {
    Ask<ResHome>();                               // the login bonus leads away, and back
    return Ask<ResHome>().forceInfo.value_or(ForceInfoNetworkModel());
  };
  constexpr int64_t day = 86400;
  time = Server::StartOfDay(20'010) + 3600;       // the 14th of a month
  EXPECT_FALSE(come().scenarioInfo);              // everything is new
  time += day;
  auto news = come();
  EXPECT_FALSE(news.showWebview);
  ASSERT_TRUE(news.scenarioInfo);
  // The first row of the main category is where the story begins. The result of Find is used
  // unchecked, so the loaded tables must hold such a row.
  auto first = ScenarioMaster::Find([](auto& row) { return row.Category == EpisodeCategory::Main; })->ScenarioId;
  EXPECT_EQ(news.scenarioInfo->scenarioId, first);               // on the second day the main story, unless it has begun
  // Writes the status directly, without sending a result, so no reward or check for an open
  // episode gets between the visits.
  auto read = [this](int64_t episode) { server.players.Find(id)->Get<Server::Stories>().status[episode] = Server::Stories::Read; };
  read(first);
  // With the main story begun, the same day's offer moves on to the first episode of the week. The
  // scene is text made of the name, the number and a closing 0.
  EXPECT_EQ(come().scenarioInfo->toScene, "Episode," + std::to_string(Server::CampaignEpisodes(time)[0]) + ",0");
  for (auto episode : Server::CampaignEpisodes(time)) read(episode);
  EXPECT_FALSE(come().scenarioInfo);
  // The 15th plus twenty days falls on the 4th of the next month. The page of the month opens on
  // the first visit there and not on the second.
  time += 20 * day;
  EXPECT_TRUE(come().showWebview);
  EXPECT_FALSE(come().showWebview);

  // On her birthday an idol offers her story; the year begins with a film.
  using namespace std::chrono;
  // Turns a calendar date into seconds, one hour into that day. sys_days counts days from 1970,
  // which is what StartOfDay takes: 1 January 2027 is day 20819.
  auto on = [](year_month_day date) { return Server::StartOfDay(sys_days(date).time_since_epoch().count()) + 3600; };
  auto& idol = *CharacterMaster::GetByPK(12);
  time = on(2026y / idol.BirthMonth / idol.Birthday);
  news = come();
  EXPECT_EQ(ScenarioMaster::GetByPK(news.scenarioInfo->scenarioId)->MainCharacterIdsString, std::vector{12});
  EXPECT_EQ(news.scenarioInfo->popupKind, 1);
  read(news.scenarioInfo->scenarioId);
  // Once her story is read, there may be no offer or one of another kind. The stand-by value 2
  // lets the missing offer pass as well, since just kind 1 would be wrong.
  EXPECT_NE(come().scenarioInfo.value_or(ForceScenarioInfoNetworkModel{.popupKind = 2}).popupKind, 1);
  time = on(2027y / 1 / 1);
  EXPECT_FALSE(come().movie.empty());
  EXPECT_TRUE(come().movie.empty());
}

// The client shows what it is offered once, by its number.
TEST_F(News, OfAnIdolsWeekDoNotTakeHerBirthdaysPlace) {
  // A set drops repeats, so twelve weeks give twelve entries only if no number comes twice. The
  // empty first argument means that nothing has been read yet.
  std::set<int32_t> told;
  for (int week = 0; week < 12; ++week) told.insert(Server::EpisodeNewsFor({}, time + week * 7 * 86400)->scenarioId);
  EXPECT_EQ(told.size(), 12u);
  for (auto& idol : CharacterMaster::Load()) {
    // The anniversary comes as a day count. StartOfDay makes seconds of it, and 60 more lead
    // safely into the birthday. An idol for whom nothing is offered then is passed over.
    auto birthday = Server::NextAnniversary(idol.BirthMonth, idol.Birthday, time).time_since_epoch().count();
    if (auto offer = Server::BirthdayEpisodeFor({}, Server::StartOfDay(birthday) + 60)) EXPECT_FALSE(told.contains(offer->scenarioId));
  }
}

// The stars of ガラ・ナイト, whom the votes of others choose.
TEST_F(News, TellOfEachIdolAsAStarInLittleMoreThanAYear) {
  auto& gala = Server::EventOf(OpenEventType::Galalive);
  std::map<int32_t, int> led;
  // Each step goes to an hour after the next round begins. 29 rounds among 12 idols make about 2.4
  // turns each, so the limit of 5 leaves room for chance but not for a favourite.
  for (int round = 0; round < 29; ++round, time = Server::RoundAt(gala, time).next + 3600) {
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    ++led[Server::StarOfGala(call)];
  }
  EXPECT_EQ(led.size(), 12u);
  for (auto& [idol, times] : led) EXPECT_LE(times, 5) << idol;
}

// Friends write several times a day.
TEST_F(News, OfFreeDrawsRunPastBeforeGreetings) {
  // Looks at the raw reply, and just at the 200 bytes from the ticker's name on, so what counts is
  // what runs past first. Without a ticker the result is empty and contains nothing.
  auto passing = [this] {
    auto body = Post("home", {}).body;
    auto from = body.find("tickerInfoList");
    return from == body.npos ? std::string() : body.substr(from, 200);
  };
  for (int day = 0; day < 3; ++day, time += 86400) {
    Ask<ResHome>();                               // the login bonus leads away, and back
    EXPECT_TRUE(passing().contains("無料")) << day;
    EXPECT_FALSE(passing().contains("無料")) << day;
  }
}

TEST_F(News, OfFriendsChangeWithTheYear) {
  std::set<std::string> lines;
  for (int day = 0; day < 365; ++day, time += 86400) {
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    // The set keeps each different message once, so a year of repeating the same 18 lines would
    // fail.
    for (auto& line : Server::Friends::Of(call).Tell()) lines.insert(line.message);
  }
  EXPECT_GT(lines.size(), 18u);
}

TEST_F(News, TellWhatRunsNowUntilTheyAreRead) {
  auto isNew = [this] {
    Ask<ResHome>();
    return Ask<ResHome>().badgeIdAmountMap.contains(static_cast<int32_t>(BadgeIconType::News));
  };
  // Opening the page is also what marks the news as read, so the order of isNew and read matters
  // throughout this test.
  auto read = [this] { return OpenPage("webview/newsstatus"); };
  auto& jack = Server::EventOf(OpenEventType::Jack);
  time = Server::RoundAt(jack, time).next + 3600;
  EXPECT_TRUE(isNew());
  auto page = read();
  // Compares both ways: an event that is not over must be named, and one that is over must not be.
  for (auto& event : Server::TableOf<Server::Event>())
    EXPECT_EQ(page.find(event.name) != page.npos, !Server::IsOver(event, time)) << event.name;
  EXPECT_FALSE(isNew());
  time = Server::EndOf(Server::Period::Month, time) + 60;
  EXPECT_TRUE(isNew());
  // The month is written without a leading zero, as in 1月 or 10月.
  EXPECT_TRUE(read().contains(std::to_string(static_cast<unsigned>(Server::MonthOf(time).month())) + "月のポモロ"));
  time = Server::RoundAt(jack, time).start + 60;

  // The last day of a round is for spending what is left.
  auto& progress = server.players.Find(id)->Get<Server::Events>().progress[jack.Id()];
  // The purse counts for the round whose number is in nth, so both are set together. An hour after
  // that round's end, the 300 must appear on the page as what remains.
  progress = {.nth = Server::RoundAt(jack, time).nth, .purse = 300};
  time = Server::RoundAt(jack, time).end + 3600;
  EXPECT_TRUE(isNew());
  EXPECT_NE(read().find("残りの300pt"), std::string::npos);
  // Whoever doesn't sign for her neither reads of it nor reads for her.
  time += 7 * 86400;
  // With another secret the page must leave out her points and must not mark anything as read.
  // That is why isNew still holds once the right secret is back.
  secret = "another";
  EXPECT_EQ(read().find("残りの"), std::string::npos);
  secret = "secret";
  EXPECT_TRUE(isNew());
}

// Not whoever comes back after months.
TEST_F(News, WelcomeWhoIsNew) {
  auto isWelcomed = [this] {
    Ask<ResHome>();
    return OpenPage("webview/newsstatus").contains("ようこそ");
  };
  // The days add up from one entry to the next: 0, 3, 6, 7, 127 and 128. The welcome is there up
  // to day 6 and gone from day 7, and 120 days away do not bring it back.
  for (auto [later, is] : {std::pair{0, true}, {3, true}, {3, true}, {1, false}, {120, false}, {1, false}}) {
    time += later * 86400;
    EXPECT_EQ(isWelcomed(), is) << Server::DayOf(time);
  }
}

// A ticket is no news for as long as it is kept.
TEST_F(News, WhatTheirListHasShownIsMarkedWhenThereIsMoreOfIt) {
  auto isMarked = [this] { return Ask<ResHome>().badgeIdAmountMap.contains(static_cast<int32_t>(BadgeIconType::NewInfo)); };
  constexpr int32_t ticket = 53;
  auto& items = server.players.Find(id)->Get<Server::Items>();
  Ask<ResHome>();
  // Asking for the list is what records the amounts as shown. After that, the mark depends on
  // changes made since.
  Ask<ResHomeInformation>();
  EXPECT_FALSE(isMarked());
  items.Change(ticket, 2);
  EXPECT_TRUE(isMarked());
  Ask<ResHomeInformation>();
  EXPECT_FALSE(isMarked());
  items.Change(ticket, -1);
  EXPECT_FALSE(isMarked());
  // This brings the count back to 2, no more than the list last showed, and still it is marked.
  // The remembered amount therefore has to follow a loss down to 1.
  items.Change(ticket, 1);
  EXPECT_TRUE(isMarked());
}

TEST_F(News, WarnOfWhatIsAboutToBeLost) {
  // Sets the clock and looks for an entry of type 17. If there is one, its page must name seven of
  // something for her and not for another secret. The right secret is put back before returning,
  // because later requests need it.
  auto isWarned = [this](int64_t at) {
    time = at;
    auto news = Ask<ResHomeInformation>().informationList;
    auto warning = std::ranges::find(news, 17, &NewInformationNetworkModel::infoType);
    if (warning == news.end()) return false;
    // The "<" right after the 7 keeps a larger number such as 70 from matching.
    EXPECT_TRUE(OpenPage(warning->url).contains("×7<")) << at;           // its page names it
    secret = "another";
    EXPECT_FALSE(OpenPage(warning->url).contains("×7<"));
    secret = "secret";
    return true;
  };
  constexpr int64_t day = 86400, monthlyTicket = 68;
  const int64_t tenth = Server::StartOfDay(20'006), end = Server::EndOf(Server::Period::Month, tenth);
  InterimPresent gift;
  gift.presentNum = 7;
  // Ten days before the deadline is too early for a warning, two days before is not, and a day
  // after it there is nothing left to lose.
  gift.receiveDeadline = tenth + 10 * day;
  server.players.Find(id)->Get<Server::Presents>().waiting = {gift};
  EXPECT_FALSE(isWarned(tenth));
  EXPECT_TRUE(isWarned(tenth + 8 * day));
  EXPECT_FALSE(isWarned(tenth + 11 * day));
  // Again seven, so that the same page check fits. The gift has run out by now, so a warning can
  // come just from the tickets, which last until the month ends.
  server.players.Find(id)->Get<Server::Items>().Change(monthlyTicket, 7);
  EXPECT_FALSE(isWarned(end - 5 * day));
  EXPECT_TRUE(isWarned(end - day));
}

// There is one to take on each day, as its missions ask. Whoever leaves some there finds no more of them for that.
TEST_F(News, BringAPresentToAnEmptyBox) {
  auto come = [this] {
    time += 86400;
    Ask<ResHome>();
    std::vector<int64_t> ids;
    for (auto& present : Ask<ResPresentBox>().userPresentList) ids.push_back(present.userPresentId);
    return ids;
  };
  // Taking everything each day keeps the box empty, so whatever is found the next day must be new.
  for (int day = 0; day < 30; ++day) {
    auto presents = come();
    ASSERT_FALSE(presents.empty()) << day;
    Ask<ResPresentResult>({.userPresentId = presents});
  }
  // Now one day's presents stay in the box. Equal lists of ids on the next three days mean that
  // nothing was added or replaced.
  auto left = come();
  for (int day = 0; day < 3; ++day) EXPECT_EQ(come(), left) << day;
}

// Also across the Monday on which its week ends, or from a bookmark much later.
TEST_F(News, LetAnEpisodeOfTheWeekBeReadToItsEnd) {
  constexpr int64_t day = 86400;
  // One minute before the week ends, so an hour later it is 59 minutes into the next one.
  time = Server::EndOf(Server::Period::Week, time) - 60;
  auto all = Ask<ResSyncScenario>().userScenarios;
  auto ofWeek = Server::CampaignEpisodes(time);
  // Episodes with a status other than 0 are open anyway and would prove nothing. What remains can
  // be read just because of its week.
  std::erase_if(ofWeek, [&](auto episode) { return all.at(episode) != 0; });
  ASSERT_FALSE(ofWeek.empty());
  auto episode = ofWeek[0];
  auto bookmark = Ask<ResScenarioInterrupt>({.scenarioId = episode, .page = 3}).userBookmark;
  time += 3600;
  // The new week must not offer the same episode, or the next check would pass for the wrong
  // reason.
  ASSERT_FALSE(std::ranges::count(Server::CampaignEpisodes(time), episode));
  EXPECT_EQ(Ask<ResScenarioResult>({.scenarioId = episode}).status, Server::Stories::Read);
  time += 2 * day;
  EXPECT_EQ(Refused<ResScenarioResult>({.scenarioId = episode}), EpisodeIsLocked);
  // Two days later the episode is closed, but resuming from the bookmark lets it be read again,
  // even when it is interrupted and resumed once more on the way.
  Ask<ResScenarioResume>({.userBookmarkId = bookmark->userBookmarkId});
  bookmark = Ask<ResScenarioInterrupt>({.scenarioId = episode, .page = 8}).userBookmark;
  Ask<ResScenarioResume>({.userBookmarkId = bookmark->userBookmarkId});
  EXPECT_EQ(Ask<ResScenarioResult>({.scenarioId = episode}).status, Server::Stories::Read);
}

TEST_F(News, ThankForAPlaceOnceADay) {
  // Gives the code of the refusal, so 0 means that the visit was accepted.
  auto visit = [this](float latitude) { return Refused<ResGeolocationResult>({.latitude = latitude, .longitude = 139.7f}); };
  auto money = State<UserStatus>().money;
  for (int day = 1; day <= 2; ++day) {
    EXPECT_EQ(visit(35.68f), 0);
    EXPECT_NE(visit(35.68f), 0);
    EXPECT_EQ(visit(35.01f), 0);
    // Two accepted visits bring 1000 a day and the repeated one nothing: 1000 more after the first
    // day, 2000 after the second.
    EXPECT_EQ(State<UserStatus>().money, money + day * 1000);
    time += 86400;
  }
}

// The answer's reply brings nothing, so the thanks lie where the player finds them.
TEST_F(News, ThankOnceForAnAnsweredQuestionnaire) {
  auto before = Ask<ResPresentBox>().userPresentList.size();
  auto promised = Ask<ResQuestionnaire>({.id = 1}).rewards;
  ASSERT_EQ(promised.size(), 1u);
  // The second answer is accepted like the first, but the box must grow by one present, not two.
  for (int i = 0; i < 2; ++i) Ask<ResQuestionnaireAnswer>({.id = 1});
  EXPECT_EQ(Refused<ResQuestionnaireAnswer>({.id = 2}), QuestionnaireIsClosed);     // nobody asked
  auto presents = Ask<ResPresentBox>().userPresentList;
  ASSERT_EQ(presents.size(), before + 1);
  EXPECT_EQ(std::ranges::count_if(presents,
              [&](auto& present) { return present.presentType == promised[0].rewardType && present.presentNum == promised[0].rewardNum; }),
    1);
}
