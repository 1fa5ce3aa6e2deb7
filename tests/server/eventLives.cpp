// Lives and what the events make of them.
#include "tests/support/AtServer.h"
#include "events/live/medley/MedleyMasters.h"
#include "live/stage/Chart.h"
#include "map/ReleaseConditionMaster.h"
#include "net/messages/EventBox.h"
#include "net/messages/Home.h"
#include "net/messages/Medley.h"
#include "net/messages/Mission.h"
#include "net/messages/QuestLive.h"
#include "net/messages/Scenario.h"
#include "story/data/ScenarioMasters.h"
#include "player/ItemMaster.h"
#include "presents/MissionMaster.h"
#include "player/UserLevel.h"
#include "server/EventRankings.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Songs.h"
#include "server/Stories.h"

using namespace NetworkModel;

// Sings lives, medleys and event songs against the server, and checks what they cost, bring,
// record and unlock. The fixture provides small master tables with six songs and gives the player
// just enough money, coins and items for the tests to run out of them. A live takes two messages:
// a start, which answers with a play id, and a result that carries this id; Play joins them, and a
// test that needs something to happen in between sends them itself. What a live leaves behind is
// read from later answers or straight from the player's state. Costs and counts add up within a
// test, so the order of its steps matters, and `time` is moved on to reach another day or round.
struct LivesTest : AtServer {
  LivesTest() {
    std::vector<LiveMusicMaster> songs;
    std::vector<LiveMusicDifficultyMaster> charts;
    std::vector<LiveMusicContentsMaster> offered;
    std::vector<MedleyLotteryMaster> drawn;
    for (int song = 1; song <= 6; ++song) {
      // Songs 3 to 6 have a video, which are just the four that a medley is drawn from.
      songs.push_back({.MusicId = song, .Acb = "song_00" + std::to_string(song), .MvSize = song > 2});
      charts.push_back({.MusicId = song, .Difficulty = 4, .Level = 20, .Notes = 100});
      offered.push_back({.Category = 1, .MusicId = song, .Difficulty = 4});
      drawn.push_back({.MusicId = song});
    }
    LiveMusicMaster::Provide(songs);
    LiveMusicDifficultyMaster::Provide(charts);
    LiveMusicContentsMaster::Provide(offered);
    MedleyLotteryMaster::Provide(drawn);
    UserLevelMaster::Provide({{.Level = 1, .NecessaryExp = 10'000, .MaxFriendNum = 5}});
    ItemMaster::Provide(
      {{.ItemId = 50, .ItemCategory = 5, .EffectType = 6, .EffectKind = 1, .Effect = 50}, {.ItemId = 3}, {.ItemId = 4}, {.ItemId = 54},
        {.ItemId = 92}, {.ItemId = 68, .ItemName = "券"}, {.ItemId = 69, .ItemName = "券"}, {.ItemId = 72, .ItemName = "ブースト"},
        {.ItemId = 2143, .ItemName = "ブースト"}, {.ItemId = 73, .ItemName = "選曲券"}, {.ItemId = 75, .ItemName = "鍵"}});
    SystemConfigMaster::Provide({{.Type = 6, .Id = 4, .Value = "9"}, {.Type = 6, .Id = 10, .Value = "100"},
      {.Type = 6, .Id = 8, .Value = "10"}, {.Type = 7, .Id = 1, .Value = "999"}});
    auto& me = *server.players.Find(id);
    // 120 coins are enough for two extensions of the peak at 50 each, and not for a third.
    me.Get<UserStatus>().money = 100'000, me.Get<UserStatus>().coin = me.Get<UserStatus>().freeCoin = 120;
    // Three of item 69, as its tickets are counted down in several tests; one of each other item,
    // so that a second use is refused.
    for (int item : {50, 69, 72, 73, 75}) me.Get<Server::Items>().Change(item, item == 69 ? 3 : 1);
    auto& units = me.Get<Server::Units>();
    units.units.emplace_back().userUnitId = 1;
    auto& medley = units.medley.emplace().emplace_back();
    for (int team : {1, 2, 3}) medley.teamList[team].unitCardList = {{.group = 1, .position = 1, .userCardId = team}};
    // Song 6 is locked for her, and the condition below opens it for one of item 75, the one she
    // holds.
    me.Get<Server::Songs>().locked = {6};
    ReleaseConditionMaster::Provide(
      {{.ReleaseType = ReleaseType::Music, .ReleaseId = 6, .ConditionType = ConditionType::Item, .ConditionId = 75, .ConditionNum = 1}});
  }
  // The category becomes part of the chart id, while the event is sent beside it: an ordinary
  // chart can be sung for an event, and an event's chart without one. Each unit of `rate` costs 10
  // charisma, so 3 costs 30.
  static ReqLiveStageStart Song(
    int song, OpenEventType event = OpenEventType::None, ChartCategory category = ChartCategory::Normal, int rate = 1) {
    return {.chartId = ChartUtility::CreateChartId(song, Difficulty::Expert, category),
      .guestUserId = Server::Neighbours()[0].id,
      .unitId = 1,
      .cpConsumeRate = rate,
      .eventType = static_cast<int>(event)};
  }
  // No songs are named here; they come from the lottery that was asked before, or from the server.
  static ReqLiveStageStart Medley(int boost = 0) {
    return {.cpConsumeRate = 1, .difficulty = 4, .eventType = static_cast<int>(OpenEventType::Medlive), .boost = boost};
  }
  // The notes run from perfect ones to missed ones, and the default 60 + 40 makes up the 100 of
  // the chart. A result of 1 is a live sung to its end, 2 is one that was lost, and 3 one given
  // up.
  static ReqLiveResult Outcome(int64_t play, JoinedNumbers notes = {60, 40, 0, 0, 0}, int result = 1) {
    return {.play = play, .result = result, .score = 60'000, .combo = 100, .notes = std::move(notes), .totalNotes = 100};
  }
  // The start message is a parameter because the events have their own, while they share one
  // result message.
  template<class Start> ResLiveResult Play(const ReqLiveStageStart& start) { return Ask<ResLiveResult>(Outcome(Ask<Start>(start).playId)); }
  int64_t Charisma() { return State<UserStatus>().charisma; }
};

TEST_F(LivesTest, SongsAreUnlockedPlayedAndSkipped) {
  auto skip = [](int rate) { return ReqLiveSkip{.cpConsumeRate = rate}; };
  Ask<ResLiveResult>(Outcome(-1));               // a trial is no live
  // No live has been started yet, so there is none that this result could end.
  EXPECT_EQ(Refused<ResLiveResult>(Outcome(0)), LiveIsOver);
  EXPECT_EQ(Refused<ResLiveSkip>(skip(1)), NotClearedYet);
  EXPECT_EQ(Ask<ResLiveStageMain>().opened.size(), 5u);
  EXPECT_EQ(Refused<ResLiveStageStart>(Song(6)), SongIsLocked);
  // The only key is spent, and the answer shows the 0 that is left.
  EXPECT_EQ(Ask<ResLiveStageRelease>({.musicId = 6}).userItem->itemNum, 0);
  EXPECT_EQ(Refused<ResLiveStageRelease>({.musicId = 6}), SongIsOpen);
  EXPECT_EQ(Ask<ResLiveStageMain>().opened.size(), 6u);

  // Four at once is too much for a live that is sung, though a skip below is allowed it.
  EXPECT_EQ(Refused<ResLiveStageStart>(Song(6, {}, ChartCategory::Normal, 4)), CannotBoost);
  for (auto elsewhere : {ChartCategory::CoopLive, ChartCategory::Limited})
    EXPECT_EQ(Refused<ResLiveStageStart>(Song(1, {}, elsewhere)), SongIsNotOffered);
  auto played = Play<ResLiveStageStart>(Song(6));
  EXPECT_EQ(played.relationType, static_cast<int64_t>(RelationType::Friend));
  EXPECT_EQ(played.reward->earnedFriendPoint, 20);
  EXPECT_FALSE(played.eventInfo);
  EXPECT_EQ(Charisma(), 90);

  EXPECT_EQ(Refused<ResLiveSkip>(skip(6)), CannotBoost);
  auto skipped = Ask<ResLiveSkip>(skip(4));
  EXPECT_EQ(skipped.skipInfo->musicId, 6);
  EXPECT_EQ(skipped.skipInfo->score, 60'000);
  // A skip at rate 4 pays four times the money and costs 40 charisma, but it is a single clear: 1
  // from the live and 1 from the skip.
  EXPECT_EQ(skipped.skipInfo->record->clear, 2);
  EXPECT_EQ(skipped.reward->earnedMoney, played.reward->earnedMoney * 4);
  EXPECT_EQ(Charisma(), 50);
  // These four take 40 of the 50 charisma. The 10 left would pay for one more, so the refusal that
  // follows is about the number of skips in a day.
  for (int i = 0; i < 4; ++i) Ask<ResLiveSkip>(skip(1));
  EXPECT_EQ(Refused<ResLiveSkip>(skip(1)), NoSkipsLeft);
  time += 86400;
  Ask<ResLiveSkip>(skip(1));
}

// A worse live takes nothing away, and no step is rewarded twice. What is skipped is the best one, whichever came first.
TEST_F(LivesTest, TheBestLiveStays) {
  // Both 60,000 and 55,000 pass this border, so the second live would be paid again if the step
  // were not remembered.
  LiveRewardMaster::Provide({{.MusicId = 2, .Difficulty = 4, .Rank = 1, .Border = 50'000, .RewardType = 3, .RewardNum = 700}});
  // The perfect notes come first without a break, so their number is the combo too, and the rest
  // of the 100 are missed.
  auto sing = [&](int song, int64_t score, int perfect) {
    auto outcome = Outcome(Ask<ResLiveStageStart>(Song(song)).playId, {perfect, 0, 0, 0, 100 - perfect});
    outcome.score = score;
    outcome.combo = perfect;
    return Ask<ResLiveResult>(outcome);
  };
  // Poor lives of other songs come before and after the best one, so that a skip which took the
  // first or the latest song would be noticed.
  sing(1, 900, 5);
  // The two are sung from left to right, as declarators are evaluated in order: the best first,
  // then the worse.
  auto best = sing(2, 60'000, 100), worse = sing(2, 55'000, 60);
  EXPECT_EQ(best.reward->scoreRewardList.size(), 1u);
  EXPECT_TRUE(worse.reward->scoreRewardList.empty());
  // What the worse live reports as the state after it is still the best record, with its score,
  // combo and rating.
  auto& kept = *worse.score->liveRecordDiff->after;
  EXPECT_EQ(
    std::tuple(kept.record->score, kept.record->combo, kept.rating), std::tuple(60'000, 100, best.score->liveRecordDiff->after->rating));
  EXPECT_EQ(worse.score->ratingInfo->ratingDiff, 0);
  sing(3, 900, 5);
  EXPECT_EQ(Ask<ResLiveSkip>({.cpConsumeRate = 1}).skipInfo->musicId, 2);
}

TEST_F(LivesTest, AGalaNightHasItsOwnPurse) {
  using enum OpenEventType;
  auto own = Song(1, Galalive, ChartCategory::GalaliveEventSong);
  auto first = Play<ResGalaliveStart>(own);
  ASSERT_TRUE(first.eventInfo);
  // One of the five event points for starting a live is gone, while charisma stays at 100: the
  // gala is paid from its own purse.
  EXPECT_EQ(first.eventInfo->cpInfo->current, 4);
  EXPECT_EQ(first.eventInfo->synchroInfo->current, 20);
  EXPECT_EQ(first.eventInfo->synchroInfo->changed, 20);
  EXPECT_EQ(first.transition.back(), LiveResultTransitionId::GalaLiveScore);
  EXPECT_EQ(Charisma(), 100);
  auto points = first.eventInfo->eventPointInfo->earned;
  EXPECT_GT(points, 0);
  // Together with the first these make five lives. They empty the purse, and five times 20 brings
  // the synchro to its peak of 100.
  for (int i = 0; i < 4; ++i) Play<ResGalaliveStart>(own);
  EXPECT_EQ(Refused<ResGalaliveStart>(own), NotEnoughEventCp);
  EXPECT_EQ(Ask<ResGalaliveItem>({.itemId = 50, .itemNum = 1}).eventInfo->cpInfo->current, 2);       // half of five

  // Lost: no points, but the answer tells what another try can be paid with.
  auto lost = Ask<ResLiveResult>(Outcome(Ask<ResGalaliveStart>(own).playId, {9, 0, 0, 0, 91}, 2));
  EXPECT_EQ(lost.transition, std::vector{LiveResultTransitionId::Score});
  EXPECT_EQ(std::pair(lost.eventInfo->eventType, lost.eventInfo->cpInfo->current), std::pair(static_cast<int32_t>(Galalive), int64_t{1}));
  EXPECT_EQ(lost.eventInfo->eventPointInfo->earned, 0);
  // Given up before it began: what it cost comes back, and pays for the next one.
  auto play = Ask<ResGalaliveStart>(own).playId;
  EXPECT_EQ(Ask<ResLiveResult>(Outcome(play, {0, 0, 0, 0, 0}, 3)).eventInfo->cpInfo->current, 1);
  // The first live at the peak: the same song brings twice the points that it brought at 20.
  auto atPeak = Play<ResGalaliveStart>(own);
  EXPECT_EQ(atPeak.eventInfo->eventPointInfo->earned, points * 2);
  EXPECT_TRUE(atPeak.eventInfo->synchroInfo->bonusInfo->macaron);
  // A song that macarons pay for brings none, and so no more of them either.
  EXPECT_FALSE(Play<ResLiveStageStart>(Song(3, Galalive, ChartCategory::GalaliveNewSong)).eventInfo->synchroInfo->bonusInfo->macaron);
  // Ordinary songs neither gain by the peak nor use it up; the last of the event's own shows how it ends.
  auto beside = *Play<ResLiveStageStart>(Song(1, Galalive)).eventInfo;
  EXPECT_EQ(std::tuple(beside.synchroInfo->current, beside.synchroInfo->remains, beside.macaronInfo->earned), std::tuple(100, 1, 10));
  EXPECT_FALSE(beside.synchroInfo->bonusInfo);
  // The third one uses up the peak: the synchro falls from 100 to 0, and the answer shows it as a
  // change of -100.
  auto last = *Play<ResLiveStageStart>(Song(3, Galalive, ChartCategory::GalaliveNewSong)).eventInfo->synchroInfo;
  EXPECT_EQ(std::pair(last.current, last.changed), std::pair(int64_t{0}, std::optional(-100)));

  // Ordinary songs bring macarons.
  EXPECT_EQ(Refused<ResLiveStageStart>(Song(1, None, ChartCategory::GalaliveEventSong)), SongIsForEvent);
  EXPECT_EQ(Refused<ResLiveStageStart>(Song(1, Galamedley, ChartCategory::GalamedleyEventSong)), NotEnoughMacarons);
  time += 60;
  // A rate of 3 brings three times 10 macarons, which is what the event's own song below costs.
  auto earned = Play<ResLiveStageStart>(Song(1, Galamedley, ChartCategory::Normal, 3));
  EXPECT_EQ(earned.eventInfo->macaronInfo->current, 30);
  EXPECT_EQ(Play<ResLiveStageStart>(Song(1, Galamedley, ChartCategory::GalamedleyEventSong)).eventInfo->macaronInfo->current, 0);

  // Those from home as well, once she has been there.
  auto macarons = [&] { return Ask<ResEventTop>({.eventId = 12}).eventInfo->macaronInfo->current; };
  auto held = macarons();
  Ask<ResHome>();
  // The list of songs tells which event an ordinary song counts for, and the start has to name
  // that one.
  auto event = static_cast<OpenEventType>(Ask<ResLiveStageMain>().eventInfo->eventType);
  EXPECT_EQ(event, Galamedley);                 // which she has sung for last
  EXPECT_EQ(Play<ResLiveStageStart>(Song(1, event)).eventInfo->macaronInfo->earned, 10);
  EXPECT_EQ(macarons(), held + 10);

  // Two more lives at the peak, then the coins are gone.
  auto extended = Ask<ResGalamedleyExtend>();
  EXPECT_EQ(extended.userStatus->coin, 70);
  EXPECT_EQ(extended.eventInfo->synchroInfo->remains, 4);
  EXPECT_EQ(extended.eventInfo->synchroInfo->extendInfo->extendedCount, 1);
  // Each extension costs 50 coins: 70 are left after the first and 20 after this one, too few for
  // another in either gala.
  Ask<ResGalamedleyExtend>();
  EXPECT_NE(Refused<ResGalamedleyExtend>(), 0);
  EXPECT_EQ(Refused<ResGalaliveExtend>(), NotEnough);
}

// A ticket sings what has been sung before, and medleys; it brings points, and neither records nor missions.
TEST_F(LivesTest, ALiveThatPlaysItselfIsNoRecord) {
  using enum OpenEventType;
  // Takes a copy, so the same request can be sent again as a live that she sings herself.
  auto byItself = [](ReqLiveStageStart start) {
    start.livePlayMode = static_cast<int>(LivePlayMode::Auto);
    return start;
  };
  auto quest = Song(1, QstLive, ChartCategory::QstLive);
  auto medley = Medley();
  medley.eventType = static_cast<int>(Galamedley);
  EXPECT_EQ(Refused<ResLiveStageStart>(byItself(quest)), CannotSingByItself);
  // The refusal came before anything was paid, so the three tickets are still there.
  EXPECT_EQ(State<Server::Items>().Count(69), 3);
  // None of the songs has been sung before, and yet it is allowed, because it is a medley.
  auto sung = Play<ResGalamedleyStart>(byItself(medley));
  EXPECT_GT(sung.eventInfo->eventPointInfo->earned, 0);
  EXPECT_FALSE(sung.eventInfo->scoreInfo || sung.eventInfo->eventRating || sung.score->ratingInfo->rating);
  EXPECT_EQ(Ask<ResEventTop>({.eventId = static_cast<int64_t>(Galamedley)}).rankingInfo->rating->rank, 0);
  auto known = [&] { return Ask<ResEventTop>({.eventId = static_cast<int64_t>(Galamedley)}).eventInfo->medleyInfo->eventRating; };
  EXPECT_FALSE(known());
  EXPECT_EQ(Play<ResGalamedleyStart>(medley).eventInfo->eventRating->rating, known()->rating);

  // One clear, written straight into her records, is enough for the song that was refused above.
  // No live has to be sung for it, which would have achieved quests already.
  server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(1, 4)].clear = 1;
  auto again = Play<ResLiveStageStart>(byItself(quest));
  EXPECT_FALSE(again.eventInfo->scoreInfo || again.eventInfo->eventRating);
  EXPECT_TRUE(again.eventInfo->qstliveInfo->challenge->achievedIds.empty());
}

TEST_F(LivesTest, QuestsKnowTheRateFromBeforeTheFirstSong) {
  // Replaces the charts of the fixture, as only a chart marked this way is sure to raise the total
  // rate here.
  LiveMusicDifficultyMaster::Provide({{.MusicId = 1, .Difficulty = 4, .Level = 20, .Notes = 100, .IsTotalRateTarget = true}});
  // The event is opened while the total rate is still 0, and this is the rate the quests have to
  // remember, not the higher one after the live.
  Ask<ResEventTop>({.eventId = static_cast<int64_t>(OpenEventType::QstLive)});
  auto played = Play<ResLiveStageStart>(Song(1, OpenEventType::QstLive, ChartCategory::QstLive));
  EXPECT_GT(played.score->ratingInfo->totalRating, 0);
  EXPECT_EQ(played.eventInfo->qstliveInfo->challenge->initialRating, 0);
}

// What is shown as the sum of its rows is paid: all bonuses count from the basic points.
TEST_F(LivesTest, BonusesAddUp) {
  auto& me = *server.players.Find(id);
  // The card gives the event bonus, and the item below pays for the boost.
  me.Get<Server::Cards>().Add(103, time);
  me.Get<Server::Items>().Change(2143, 1);
  auto song = Song(1, OpenEventType::QstLive, ChartCategory::QstLive, 2);
  song.boost = 1;
  auto top = Ask<ResEventTop>({.eventId = 14});
  ASSERT_GT(top.eventInfo->buffInfo->total, 0);
  auto points = *Play<ResLiveStageStart>(song).eventInfo->eventPointInfo;
  EXPECT_EQ(points.buff->rate, top.eventInfo->buffInfo->total);
  EXPECT_EQ(points.boost->rate, 100);
  EXPECT_EQ(points.boost->point, points.basic);
  EXPECT_EQ(points.earned, points.basic + points.buff->point + points.boost->point);
  // Boost and buff are added, not multiplied. With 1,000 basic points and a buff of 10 percent,
  // 1,000 + 1,000 + 100 makes 2,100, where doubling after the buff would make 2,200.
  EXPECT_EQ(points.earned, points.basic * (200 + points.buff->rate) / 100);

  auto& owned = me.Get<Server::Cards>();
  // Her cards are copied before 36 more are added, three for each of twelve idols, which bring the
  // rate to 50. The copy is put back afterwards, because the checks that follow compare with the
  // bonus of the first live.
  auto mine = owned.owned;
  for (int idol = 1; idol <= 12; ++idol)
    for (int number : {3, 4, 5}) owned.Add(idol * 100 + number, time);
  EXPECT_EQ(Play<ResLiveStageStart>(Song(1, OpenEventType::QstLive, ChartCategory::QstLive)).eventInfo->eventPointInfo->buff->rate, 50);
  owned.owned = mine;

  // Her card counts after its special lesson too, and in a dormitory.
  EvolutionMaster::Provide({{.EvolutionId = 1, .BaseCardId = 103, .EvolutionCardId = 106}});
  auto& cards = me.Get<Server::Cards>().owned;
  // This relies on card 103 being the last in the list, where it was added before the copy was
  // made.
  cards.back().cardId = 106;
  EXPECT_EQ(Ask<ResEventTop>({.eventId = 14}).eventInfo->buffInfo->total, points.buff->rate);
  // All her cards move into the dormitory and her own list is left empty, so the bonus can only be
  // found there.
  me.Get<Server::Dormitories>().list.emplace_back().cards = std::exchange(cards, {});
  EXPECT_EQ(Ask<ResEventTop>({.eventId = 14}).eventInfo->buffInfo->total, points.buff->rate);
}

// A song that has begun counts; after that there is only the box, the exchange and the awards, until the next round.
TEST_F(LivesTest, AnEventEndsADayBeforeTheNextOne) {
  using enum OpenEventType;
  auto& quests = Server::EventOf(QstLive);
  auto round = Server::RoundAt(quests, time);
  auto song = Song(1, QstLive, ChartCategory::QstLive);
  // The live starts a minute before the end and its result arrives a minute after it, so the start
  // decides whether the points count.
  time = round.end - 60;
  auto play = Ask<ResLiveStageStart>(song).playId;
  EXPECT_EQ(Ask<ResHome>().eventInfo->eventId, quests.Id());                   // its stamina fills up
  time = round.end + 60;
  auto points = Ask<ResLiveResult>(Outcome(play)).eventInfo->eventPointInfo->earned;
  EXPECT_GT(points, 0);
  EXPECT_EQ(Refused<ResLiveStageStart>(song), EventIsOver);
  EXPECT_EQ(Refused<ResQstliveShuffle>({.eventId = 14}), EventIsOver);
  // The request names the event, but the chart is an ordinary one: it is sung as usual, and the
  // answer has no event in it.
  EXPECT_FALSE(Play<ResLiveStageStart>(Song(1, QstLive)).eventInfo);           // everybody's songs go on

  auto top = Ask<ResEventTop>({.eventId = 14});
  EXPECT_LE(top.eventInfo->endTime, time);
  // The points of the late live can still be spent in the box, which is opened twice below after
  // the event has ended.
  EXPECT_EQ(top.eventGachaInfo->gachaPoint, points);
  Ask<ResEventBoxMain>({.eventId = 14});
  Ask<ResEventBoxResult>({.eventId = 14, .continueNum = 1});
  auto home = Ask<ResHome>();
  EXPECT_FALSE(home.eventInfo);
  // Events that are still running come first among the banners, and those that have ended last.
  auto& banners = home.eventBannerList;
  EXPECT_GT(banners.front().endTime, time);
  EXPECT_LE(banners.back().endTime, time);

  // Between the end and this moment lies the pause. Now the number of the round goes up by one,
  // and what was left for the box starts from 0 again.
  time = round.next;
  top = Ask<ResEventTop>({.eventId = 14});
  EXPECT_EQ(top.eventInfo->nth, round.nth + 1);
  EXPECT_EQ(top.eventGachaInfo->gachaPoint, 0);
  Play<ResLiveStageStart>(song);
}

// What was promised for it would not come. Songs that are chosen after the end are everybody's.
TEST_F(LivesTest, ASongChosenForAnEventIsNotPaidAfterItsEnd) {
  auto song = Song(1, OpenEventType::Eplive);
  time = Server::RoundAt(Server::EventOf(OpenEventType::Eplive), time).end - 60;
  Ask<ResEpliveTop>();
  // Asking for the list of songs is what chooses them for the event, and this choice outlasts the
  // end of the round.
  Ask<ResLiveStageMain>();
  EXPECT_TRUE(Play<ResLiveStageStart>(song).eventInfo);
  // From a minute before the end to a minute after it, with the old list still open: guest, unit
  // and start are each refused.
  time += 120;
  EXPECT_EQ(Refused<ResLiveStageGuest>(), EventIsOver);
  EXPECT_EQ(Refused<ResLiveStageUnit>(), EventIsOver);
  EXPECT_EQ(Refused<ResLiveStageStart>(song), EventIsOver);
  // A new list chooses again, now for nobody's event. The very same request is then accepted,
  // without event points.
  Ask<ResLiveStageMain>();
  EXPECT_FALSE(Play<ResLiveStageStart>(song).eventInfo);
}

TEST_F(LivesTest, PlacesAreToldAndRewardedTogether) {
  auto name = Server::EventOf(OpenEventType::QstLive).name;
  Play<ResLiveStageStart>(Song(1, OpenEventType::QstLive, ChartCategory::QstLive));
  // The place is settled once the round is over, so the clock goes to the start of the next one
  // before the event is opened.
  time = Server::RoundAt(Server::EventOf(OpenEventType::QstLive), time).next;
  Ask<ResEventTop>({.eventId = 14});
  // A copy, so that the presents can be sifted without taking them from her. What stays are those
  // that name both the event and a place, and one live may bring one of them.
  auto presents = State<Server::Presents>().waiting;
  std::erase_if(presents, [=](auto& present) { return !present.message.contains(name) || !present.message.contains("位"); });
  ASSERT_EQ(presents.size(), 1u);
  EXPECT_TRUE(presents[0].message.contains("イベントpt"));
  // Looks for the title in the raw answer of the home screen.
  auto isTold = [&] {
    return Post(ResHome::ApiName, Orrery::Network::ParamsOf(ResHome::Takes())).body.contains(std::string("イベントの結果"));
  };
  EXPECT_TRUE(isTold());
  // The news of a result grows old: after eight days it is no longer told, though she has not
  // opened the event since.
  time += 8 * 86400;
  EXPECT_FALSE(isTold());
  // Three results are listed by name, and the fourth is counted as one more.
  server.players.Find(id)->Get<Server::Events>().results = {"一", "二", "三", "四"};           // after a long time
  EXPECT_TRUE(Post(ResHome::ApiName, {}).body.contains("ほか1件"));
}

TEST_F(LivesTest, AnotherIdolLeadsEachGala) {
  std::vector<CharacterMaster> idols;
  for (int idol = 1; idol <= 12; ++idol)
    idols.push_back({.CharacterId = idol, .CharacterName = "アイドル", .SegmentId = static_cast<int>(CharacterMaster::Segment::Rival)});
  CharacterMaster::Provide(idols);
  // The comma asks for the event first and then reads the state, since the star is chosen for the
  // round when the event is opened.
  auto star = [&] { return Ask<ResEventTop>({.eventId = 6}), State<Server::Events>().progress.at(6).star; };
  // Each step is one round of 14 days. Neighbouring rounds must differ, but a star may return
  // later; 0 is no idol, so the first one passes.
  for (int round = 0, last = 0; round < 6; ++round, time += 14 * 86400) {
    auto now = star();
    EXPECT_NE(now, last);
    last = now;
  }
}

TEST_F(LivesTest, ADayOfEpisodesGoesOnWithEveryLive) {
  auto scene = [](int64_t episode) { return ReqScenarioResult{.scenarioId = episode}; };
  int64_t locked = 9002;
  // Both episodes ask for the same 500 points, which lets the test tell the points apart from the
  // order of reading.
  ScenarioMaster::Provide({{.ScenarioId = 9002}, {.ScenarioId = 9003}});
  std::vector<ReleaseConditionMaster> conditions;
  for (int episode : {9002, 9003})
    conditions.push_back(
      {.ReleaseType = ReleaseType::Scenario, .ReleaseId = episode, .ConditionType = ConditionType::Eplive, .ConditionNum = 500});
  ReleaseConditionMaster::Provide(conditions);
  EXPECT_EQ(Refused<ResScenarioResult>(scene(locked)), EpisodeIsLocked);
  EXPECT_EQ(Refused<ResScenarioRelease>({.scenarioId = locked}), EpisodeIsLocked);                // keys do not open it
  // A single live stays below 500 points, and the tripled one after it goes beyond.
  EXPECT_FALSE(Play<ResEpliveStart>(Song(1)).acquisition->userScenarios.contains(locked));
  auto opening = Play<ResEpliveStart>(Song(1, {}, ChartCategory::Normal, 3));
  EXPECT_TRUE(opening.acquisition->userScenarios.contains(locked));
  EXPECT_EQ(opening.featureReleases.at(0).id, locked);                     // it is offered at once
  auto read = Ask<ResScenarioResult>(scene(locked));
  EXPECT_EQ(read.status, 7);
  // No live lies between reading the first episode and the offer of the second: reading has to
  // check the conditions again, and may offer it just once.
  EXPECT_EQ(std::ranges::count(read.featureReleases, 9003, &FeatureReleaseNetworkModel::id), 1) << "the points were there already";
  auto top = Ask<ResEpliveTop>();
  EXPECT_EQ(top.eventInfo->eventType, static_cast<int>(OpenEventType::Eplive));
  EXPECT_EQ(top.eventInfo->cpInfo->current, 1);
  EXPECT_EQ(top.userEventStatus->readScenarioIds, std::vector{locked});
}

// Songs bring less to some events: others have less there, too.
TEST_F(LivesTest, FiveSongsADayBringAPlaceInTheUpperHalf) {
  for (auto [type, songs] : {std::pair(OpenEventType::Eplive, ChartCategory::Normal), {OpenEventType::QstLive, ChartCategory::QstLive}}) {
    auto& event = Server::EventOf(type);
    // An hour into the next round, so that she starts without points. The clock goes on from the
    // first event to the second and is not set back.
    time = Server::RoundAt(event, time).next + 3600;
    for (auto end = Server::RoundAt(event, time).end; time < end; time += 86400)
      for (int song = 0; song < 5; ++song) Play<ResLiveStageStart>(Song(1, type, songs));
    // The loop stops at or after the end of the round. A step back leads into its last day, where
    // the places are still those of this round.
    time -= 86400;
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    auto place = Server::RankIn(call, event, Server::Ranking::Points);
    // A rank of 0 is no place at all, and would pass the check for the upper half.
    EXPECT_GT(place, 0) << event.name;
    EXPECT_LE(place, 20) << event.name;
  }
}

TEST_F(LivesTest, MedleysAreDrawnAndPicked) {
  auto lottery = [&](bool pays, std::vector<int> songs) { return ReqMedleyLottery{.isConsumeMoney = pays, .musicIds = std::move(songs)}; };
  // A single 0 asks for a draw instead of naming songs. The order is left to chance, and song 6
  // can be drawn although it is still locked.
  auto first = Ask<ResMedleyLottery>(lottery(false, {0}));
  EXPECT_TRUE(std::ranges::is_permutation(first.musicIds, std::vector{3, 4, 5, 6})) << "which have videos";
  EXPECT_EQ(Ask<ResMedleyLottery>(lottery(false, {0})).musicIds, first.musicIds);
  // There are just four songs with videos, so a new draw can differ in nothing but their order.
  // Its price is the one that the answer before has announced, and the next is higher.
  auto next = Ask<ResMedleyLottery>(lottery(true, {0}));
  EXPECT_NE(next.musicIds, first.musicIds);
  EXPECT_EQ(next.userStatus->money, 100'000 - first.nextConsumeMoney);
  EXPECT_GT(next.nextConsumeMoney, first.nextConsumeMoney);

  // Too few songs, the same song twice, and a song that does not exist.
  for (auto wrong : {std::vector{1, 2, 3}, {1, 1, 2, 3}, {1, 2, 3, 77}})
    EXPECT_EQ(Refused<ResMedleyLottery>(lottery(false, wrong)), MedleyIsImpossible);
  // Songs 1 and 2 have no video: whoever picks a medley with the ticket may take them too, and the
  // order is kept as it was sent.
  auto picked = Ask<ResMedleyLottery>(lottery(false, {4, 3, 2, 1}));
  EXPECT_EQ(picked.musicIds, (std::vector{4, 3, 2, 1}));
  EXPECT_TRUE(picked.isMusicSelected);
  EXPECT_EQ(State<Server::Items>().Count(73), 0);
  // Paying for a draw would throw away the medley that the ticket has paid for, so it is refused
  // until that one is sung.
  EXPECT_EQ(Refused<ResMedleyLottery>(lottery(true, {0})), PickedMedleyIsWaiting);

  EXPECT_EQ(Refused<ResMedleyStart>(Medley(2)), CannotBoost);
  auto started = Ask<ResMedleyStart>(Medley(1));
  EXPECT_EQ(started.userItems.at(72), 0);
  auto charisma = Charisma();
  // The charisma was read after the start, so its 10 come on top of that number, and the boost
  // item returns as well.
  Ask<ResLiveResult>(Outcome(started.playId, {0, 0, 0, 0, 0}, 3));    // never begun: all of it comes back
  EXPECT_EQ(Charisma(), charisma + 10);
  EXPECT_EQ(State<Server::Items>().Count(72), 1);
  started = Ask<ResMedleyStart>(Medley(1));
  auto result = Ask<ResLiveResult>(Outcome(started.playId));
  EXPECT_EQ(result.eventInfo->eventPointInfo->earned, result.eventInfo->eventPointInfo->basic * 2);
  EXPECT_TRUE(State<Server::Songs>().records.empty());

  charisma = Charisma();
  // At a rate of 3 the whole 30 has to come back, not the 10 of a single live.
  auto tripled = Ask<ResLiveStageStart>(Song(1, OpenEventType::None, ChartCategory::Normal, 3)).playId;
  EXPECT_EQ(Charisma(), charisma - 30);
  Ask<ResLiveResult>(Outcome(tripled, {0, 0, 0, 0, 0}, 3));
  EXPECT_EQ(Charisma(), charisma);
  EXPECT_FALSE(Ask<ResMedleyLottery>(lottery(false, {0})).isMusicSelected);
  MissionMaster::Provide({{.Category = static_cast<int32_t>(MissionCategory::Normal), .MissionId = 1, .MissionType = 1, .TargetNum = 3}});
  // Two lives were given up and one medley was sung to its end, and only the latter counts.
  EXPECT_EQ(Ask<ResMissionMain>().missionList.at(0).userMissionList.at(0).achievedNum, 1);          // a live more

  Ask<ResEventTop>({.eventId = static_cast<int64_t>(OpenEventType::Medlive)});
  EXPECT_FALSE(Ask<ResLiveStageMain>().eventInfo);
  // An ordinary song brings nothing to the event for medleys, even if the request names it, and is
  // sung as everybody's.
  EXPECT_FALSE(Play<ResLiveStageStart>(Song(1, OpenEventType::Medlive)).eventInfo) << "no medley";

  auto gala = Ask<ResGalamedleyLottery>();
  EXPECT_EQ(gala.medleyInfo->musics.size(), 4u);
  EXPECT_EQ(gala.userStatus->money, State<UserStatus>().money);
}

TEST_F(LivesTest, QuestsAreAchievedInSteps) {
  auto slot = [](const ResQstliveList& all, int level, int genre) { return all.main->statuses.at(level).statuses.at(genre); };
  auto& quests = Server::EventOf(OpenEventType::QstLive);
  // A score is ranked for certain songs and one difficulty in each round. The clock goes on by
  // whole rounds until song 1 on Expert is among them, or the answer would have no score to check.
  auto isRanked = [&](int32_t nth) {
    return Server::RankedDifficulty(nth) == Difficulty::Expert && Server::RankedSongs(quests, nth).front() == 1;
  };
  while (!isRanked(Server::RoundAt(quests, time).nth)) time += 14 * 86400;
  auto fresh = Ask<ResQstliveList>();
  EXPECT_EQ(fresh.main->statuses.size(), 3u);
  EXPECT_FALSE(fresh.master);
  // The client looks up the current and the next quest of each slot by id, so both have to be in
  // the table that is sent along.
  for (auto& [level, status] : fresh.main->statuses)
    for (auto& [genre, mission] : status.statuses)
      EXPECT_TRUE(fresh.main->missions.contains(mission.currentId) && fresh.main->missions.contains(mission.nextId));

  // Enough of score, combo and perfect ones; no tension left.
  auto played = Play<ResLiveStageStart>(Song(1, OpenEventType::QstLive, ChartCategory::QstLive));
  EXPECT_EQ(played.transition.back(), LiveResultTransitionId::QstLiveScore);
  // The event counts 30 percent more than was sung: 60,000 + 18,000 = 78,000, and the ranking
  // below holds this higher score.
  EXPECT_EQ(std::pair(played.eventInfo->scoreInfo->baseScore, played.eventInfo->scoreInfo->eventScore),
    std::pair(int64_t{60'000}, int64_t{78'000}));
  EXPECT_TRUE(played.eventInfo->scoreInfo->isHighScore);
  auto ranks = *Ask<ResEventTop>({.eventId = static_cast<int64_t>(OpenEventType::QstLive)}).rankingInfo;
  EXPECT_EQ(ranks.highscore->highscore, 78'000);
  EXPECT_GT(ranks.highscore->rank, 0);
  EXPECT_EQ(Ask<ResEventStatus>({.eventId = 14}).highScoreRanking.at(0).difficulty, static_cast<int64_t>(Difficulty::Expert));
  EXPECT_EQ(ranks.rating->rating, played.eventInfo->eventRating->rating);
  EXPECT_GT(ranks.rating->rank, 0);
  EXPECT_EQ(played.eventInfo->qstliveInfo->challenge->achievedIds, (std::vector<std::string>{"201", "202"}));
  // The first look is at the answer of the live itself, the second at a new list, where the slot
  // has moved on but the count of 3 remains.
  for (int look = 0; look < 2; ++look) {
    auto all = look == 0 ? *played.eventInfo->qstliveInfo : Ask<ResQstliveList>();
    EXPECT_EQ(slot(all, 1, 1).status, look == 0 ? 2 : 0);       // new once, then the next one
    EXPECT_EQ(slot(all, 1, 2).status, 0);
    EXPECT_EQ(all.main->statuses.at(1).achievedCount, 3);
  }

  auto skip = [&](std::string id, int all, int category = 1) {
    return ReqQstliveSkip{.category = category, .missionId = std::move(id), .eventId = 14, .skipAll = all};
  };
  auto open = slot(Ask<ResQstliveList>(), 1, 2).currentId;
  EXPECT_EQ(Refused<ResQstliveSkip>(skip(open, 0, 3)), QuestCannotBeSkipped);
  EXPECT_EQ(Refused<ResQstliveSkip>(skip("1213", 0)), QuestCannotBeSkipped);
  EXPECT_EQ(Refused<ResQstliveSkip>(skip("", 0)), QuestCannotBeSkipped);
  auto money = State<UserStatus>().money;
  // Skipping all the steps that are left takes the three tickets at once, so the single skip tried
  // later cannot be paid.
  auto skipped = Ask<ResQstliveSkip>(skip(open, 1));
  EXPECT_EQ(slot(skipped, 1, 2).status, 2);
  EXPECT_EQ(State<Server::Items>().Count(69), 0);
  // The steps of one quest share the first three characters of their ids, as 1211 and 1213 would.
  // The rewards shown for steps from 1 on have to add up to just the money she gained.
  int64_t shown = 0;                            // what the client tells the player
  for (auto& [id, mission] : skipped.main->missions)
    if (id.starts_with(open.substr(0, 3)) && mission.step >= 1) shown += mission.reward->rewardNum;
  EXPECT_EQ(State<UserStatus>().money, money + shown);
  EXPECT_EQ(Refused<ResQstliveSkip>(skip(slot(Ask<ResQstliveList>(), 1, 1).currentId, 0)), NotEnough);

  // A worse live leaves the best rate as it is, and tells its own. A skipped one brings points, and has none.
  auto worse =
    Ask<ResLiveResult>(Outcome(Ask<ResLiveStageStart>(Song(1, OpenEventType::QstLive, ChartCategory::QstLive)).playId, {60, 0, 0, 0, 40}));
  // The rate kept for the event is the best one, while the rate of this live, with 40 notes
  // missed, is told beside it.
  EXPECT_EQ(worse.eventInfo->eventRating->rating, ranks.rating->rating);
  EXPECT_LT(worse.eventInfo->eventRating->liveRating, ranks.rating->rating);
  EXPECT_EQ(Ask<ResHome>().liveSkipInfo->eventType, static_cast<int32_t>(OpenEventType::QstLive));
  auto again = Ask<ResLiveSkip>({.cpConsumeRate = 1});
  EXPECT_GT(again.eventInfo->eventPointInfo->earned, 0);
  EXPECT_FALSE(again.eventInfo->eventRating);
  // Three songs have a ranking, the others no record to break. A challenge is rewarded once.
  auto coins = State<UserStatus>().coin;
  auto fourth = Song(4, OpenEventType::QstLive, ChartCategory::QstLive);
  auto unranked =
    Ask<ResLiveResult>(Outcome(Ask<ResLiveStageStart>(fourth).playId, {60, 0, 0, 0, 1}));  // what follows a missed note isn't judged
  EXPECT_FALSE(unranked.eventInfo->scoreInfo);
  EXPECT_EQ(unranked.eventInfo->eventRating->liveRating, unranked.score->ratingInfo->rating);
  EXPECT_EQ(State<UserStatus>().coin, coins);

  money = State<UserStatus>().money;
  // The price shown in the list is the one that is taken, and the answer already names a higher
  // one for the next time.
  auto cost = Ask<ResQstliveList>().random->costForShuffle;
  auto shuffled = Ask<ResQstliveShuffle>({.eventId = 14});
  EXPECT_EQ(shuffled.userStatus->money, money - cost);
  EXPECT_GT(shuffled.costForShuffle, cost);
}
