// The media jack: teams of idols take over a city, site by site. Whoever is the most popular at a site when the map
// is drawn anew holds it. The other teams never sleep.
#include "battle/CardBattleMasters.h"
#include "cards/CardMaster.h"
#include "events/board/JackMasters.h"
#include "events/board/RaidMasters.h"
#include "foundation/Sounds.h"
#include "net/messages/Jack.h"
#include "server/CardFight.h"
#include "server/EventRankings.h"
#include "server/HelpPlan.h"
#include "server/Luck.h"
#include "server/MediaJack.h"
#include "server/Pages.h"
#include "server/People.h"
#include "storage/SystemConfigMaster.h"

namespace Server::JackEvent {

using namespace NetworkModel;
using Site = JackSiteMaster::Kind;

static constexpr int64_t day = 86400, periodTime = 3600, changePrice = 1000, drinksOfDay = 3;
static constexpr int64_t userCost = 10, bossCost = 10, roundPoints = 100;      // charisma; guerrilla points; for each site held

static const Event& TheJack() { return EventOf(OpenEventType::Jack); }

// ---- time: a round is a day, the map is drawn anew every hour. In the first hours teams are joined; the event's last day is for its
// results.

struct Moment {
  // round and period count from 1; the other fields are absolute times in seconds, on the same
  // clock as call.Now().
  int64_t round, period, roundEnd, mapTime, bossStart, bossEnd;
};
// RoundAt gives a run of the whole event, while round here is a day inside that run. Days and
// hours are counted from event.start, not from midnight. 90000 seconds after the start, (now -
// start) / day is 1 and 3600 seconds are left, so this is round 2, period 2, and the next map
// comes 7200 seconds into that round.
static Moment At(int64_t now) {
  auto event = RoundAt(TheJack(), now);
  int64_t round = (now - event.start) / day, start = event.start + round * day, period = (now - start) / periodTime;
  // The bosses are in town in the evening.
  return {round + 1, period + 1, start + day, start + (period + 1) * periodTime, start + 18 * 3600, start + 23 * 3600};
}
// Entry takes up periods 1 to 10, so the first battles fall into period 11 of round 1. Popularity
// starts its sum for round 1 at the same place, and the two have to stay together.
static constexpr int64_t entryPeriods = 10;
static int64_t StartOfBattles(int64_t now) { return RoundAt(TheJack(), now).start + entryPeriods * periodTime; }

// ---- who holds what

static int64_t TeamOf(const MediaJack& jack) {
  // 0 stands for no team, both before an idol is chosen and when the stored one is not in the
  // table. Callers test for it.
  auto character = JackCharacterMaster::GetByPK(jack.character);
  return character ? character->TeamId : 0;
}

// Nothing is stored for the other teams: the same arguments give the same value again, so past
// maps can be worked out at any time. Changing this formula would also change rounds that are
// already over. beforePeriod itself is not counted.
static int64_t Popularity(const MediaJack& jack, int64_t site, int64_t team, int64_t round, int64_t beforePeriod) {
  auto mix = static_cast<uint64_t>(site * 131 + team * 31 + round * 17 + jack.nth * 7) * 2654435761u;
  int64_t value = 0;
  // A finished hour adds 0 to 98: up to 39 that stay the same for the team at this site all round,
  // and up to 59 that change by the hour. A full round sums periods 1 to 24, the first one just 11
  // to 24.
  for (int64_t period = round == 1 ? entryPeriods + 1 : 1; period < beforePeriod; ++period)
    value += static_cast<int64_t>((mix >> 7) % 40 + (mix + static_cast<uint64_t>(period) * 977) % 60);
  // The player's own battles come on top, for her team alone. A deed of period 12 is left out
  // while beforePeriod is 12 and counts from 13 on.
  if (team == TeamOf(jack))
    for (auto& deed : jack.deeds)
      if (deed.site == site && deed.round == round && deed.period < beforePeriod) value += deed.points;
  return value;
}

// The homes belong to the teams in their order; in the first hour of a round nobody holds anything else.
static int64_t HolderOf(const MediaJack& jack, const JackSiteMaster& site, int64_t round, int64_t period) {
  // A home's place among the homes, by SiteId, is taken as the id of its team. The third home
  // belongs to team 3, whatever the round; a home beyond the last team has holder 0.
  if (site.Type == static_cast<int32_t>(Site::Home)) {
    int64_t number = 1;
    for (auto& other : JackSiteMaster::Load())
      if (other.Type == site.Type && other.SiteId < site.SiteId) ++number;
    return JackTeamMaster::GetByPK(number) ? number : 0;
  }
  // A team needs more than 0 to hold a site, so nobody does while no hour is finished: in period
  // 1, and in round 1 up to period 11. On a tie the team that comes first in the table keeps it.
  int64_t holder = 0, most = 0;
  for (auto& team : JackTeamMaster::Load())
    if (auto value = Popularity(jack, site.SiteId, team.TeamId, round, period); value > most) {
      holder = team.TeamId;
      most = value;
    }
  return holder;
}

// Homes are counted too, so a team with a home has at least that one. The whole map is worked out
// again for one call.
static int64_t SitesOf(const MediaJack& jack, int64_t team, int64_t round, int64_t period) {
  return JackSiteMaster::Count([&](auto& site) { return HolderOf(jack, site, round, period) == team; });
}

// ---- the end of a round

static constexpr int64_t lastPeriod = day / periodTime + 1;

// All that a team held at the ends of the rounds before this one.
static int64_t SitesBefore(const MediaJack& jack, int64_t team, int64_t round) {
  // lastPeriod is 25, one past the 24 hours of a day, because Popularity stops before the period
  // it is given. With 24 the last hour of the round would be missing. For round 1 the sum is 0.
  int64_t sum = 0;
  while (--round > 0) sum += SitesOf(jack, team, round, lastPeriod);
  return sum;
}

// What the player's team holds then is worth points, if she has fought for it. With a clock that is set back a round ends again.
static int64_t TakeRewardOfRound(MediaJack& jack) {
  auto team = TeamOf(jack);
  // One deed in the round is enough, even one that earned 0 points.
  if (!team || !std::ranges::count(jack.deeds, jack.round, &JackDeed::round)) return 0;
  // Pays the difference to what was paid for this round before and notes the new sum. With 4 sites
  // the first call gives 400 and a second one 0; if the round ends again with 5 sites, 100 more
  // are due.
  auto points = SitesOf(jack, team, jack.round, lastPeriod) * roundPoints;
  return points - std::exchange(jack.rewarded[jack.round], points);
}

static MediaJack& JackOf(Call& call) {
  // When GoToRound reports a new run, the round is set to the current day at once. Otherwise
  // BeginRound would take the number left from the earlier run for a round that has just ended.
  auto& jack = call.State<MediaJack>();
  if (GoToRound(jack, RoundAt(TheJack(), call.Now()).nth)) jack.round = At(call.Now()).round;
  return jack;
}

// Of a round that is over the player learns how it has ended, and is paid for it.
static MediaJack& BeginRound(Call& call, JackBaseResponse& news) {
  // jack.round is the round the player was last seen in, and it must keep its old value until the
  // standings and the reward are worked out. Whoever was last here in round 2 and comes back in
  // round 5 is shown the end of round 2.
  auto& jack = JackOf(call);
  auto round = At(call.Now()).round;
  if (jack.round == round) return jack;
  if (TeamOf(jack)) {
    auto& shown = news.roundEndAnimation.emplace();
    shown.roundId = jack.round;
    // prevScore is the sum of the rounds before the one that ended, nowScore adds that round, so
    // the client can count up from one to the other.
    for (auto& team : JackTeamMaster::Load()) {
      auto before = SitesBefore(jack, team.TeamId, jack.round);
      shown.teamInfoList.push_back(
        {.teamId = team.TeamId, .prevScore = before, .nowScore = before + SitesOf(jack, team.TeamId, jack.round, lastPeriod)});
    }
    if (auto points = TakeRewardOfRound(jack)) {
      // Both are here because GivePoints wants somewhere to write, and are dropped afterwards. The
      // player reads of the points in eventPointRewardList.
      EventInfo info;
      Acquisition gains;
      GivePoints(call, TheJack(), {.basic = points, .bonus = 0, .isTold = false}, info, gains);
      news.eventPointRewardList.push_back(
        {.title = "ラウンド報酬", .description = "あなたのチームがおさえたサイトの数だけ、ポイントが贈られます。", .num = points});
    }
  }
  // Moving on comes last: from now on further calls in this round return early, and the end is not
  // told twice.
  jack.round = round;
  return jack;
}

// Gives back a team that is not 0, so callers can use it without a test. The start of battles is
// counted from the start of the event, so the second check holds nobody back in later rounds.
static int64_t NeedTeam(Call& call, const MediaJack& jack) {
  auto team = TeamOf(jack);
  if (!team) throw Refusal{NoTeamIsChosen};
  if (call.Now() < StartOfBattles(call.Now())) throw Refusal{BattlesHaveNotBegun};
  return team;
}

// From S to F, by the place among everybody.
static int64_t ClassOf(int64_t rank) { return rank ? std::min<int64_t>((rank + 1) / 2, 7) : 7; }

// status looks at the current run through JackOf. owed and idol are asked about a run by its
// number, go through FindRound, and answer 0 if there is no record of it.
static const EventDetails details(OpenEventType::Jack,
  {.status =
      [](Call& call, ResEventStatus& answer) {
        auto& jack = JackOf(call);
        answer.maxWinningStreak = jack.bestStreak;
        answer.currentWinningStreak = jack.streak;
        if (!jack.character) return;
        answer.rankingCategories.push_back(3);  // among those who stand for the same idol
        // The inner assignment sets selectedCharacterId, and the same value becomes the one entry
        // of the list.
        answer.chairmanshipIds = {answer.selectedCharacterId = jack.character};
        answer.eachIdolTotalPointRank = RankAmongFans(call, TheJack(), jack.character);
        // totalPointRank is read here but not set, so it has to be filled in before this handler
        // runs. Places 1 and 2 give class 1, 3 and 4 class 2, from 13 on it is 7; place 0, no
        // rank, gives 7 as well.
        answer.eachIdolClass = ClassOf(answer.totalPointRank);
      },
    .owed =
      [](Call& call, int32_t nth) {
        auto jack = FindRound(call.State<MediaJack>(), nth);
        // Asking also marks the reward as paid, so the caller has to hand the points out: the next
        // call returns 0.
        return jack ? TakeRewardOfRound(*jack) : 0;
      },
    .idol =
      [](Call& call, int32_t nth) {
        auto jack = FindRound(call.State<MediaJack>(), nth);
        return jack ? int64_t{jack->character} : 0;
      }});

std::optional<ForcePopupInfoNetworkModel> AnnounceResults(Call& call) {
  // Reads the state directly, because JackOf could move it on to another run. The popup is due
  // while jack.round lags behind the current day; once BeginRound has caught up, it stays away.
  auto& jack = call.State<MediaJack>();
  if (!IsOver(TheJack(), call.Now()) || jack.nth != RoundAt(TheJack(), call.Now()).nth || !TeamOf(jack) ||
    jack.round == At(call.Now()).round)
    return std::nullopt;
  // Adding nth gives the popup of each run an id of its own. In sceneName, LoadParamJson is a
  // string that holds JSON itself, so its inner quotes must stay escaped.
  return ForcePopupInfoNetworkModel{.id = 7000 + jack.nth,
    .title = "街じゅうジャック！結果発表",
    .description = "街をいちばんわかせたのは、どのチームでしょう？",
    .sceneName = R"({"SceneName":"JackTop","LoadParamType":"JackTopLoadParameter","LoadParamJson":"{\"ForPlayEndAnimation\":true}"})",
    .label = "結果を見る"};
}

// The page is registered under this path and the event menu links to it, so both use the one
// constant.
static constexpr const char* storyPage = "webview/event/jack";

PAGE(JackStory, storyPage) {
  return Html("街じゅうジャック！ものがたり",
    "<h2>はじまり</h2><p>ある朝、商店街の拡声器がいっせいに鳴りました。「本日より、街じゅうのスピーカーと看板を、アイドルにお貸しします」。"
    "いちばん人気のチームが、そこで歌っていいというのです。</p>"
    "<h2>シュワシュワ組</h2><p>こはる、なぎさ、ちより。サイダーの屋台を引いて、駅前から走りだしました。</p>"
    "<h2>ほうき星組</h2><p>れいか、あかね、しおん。日が暮れるのを待って、時計塔の明かりをひとつ消しました。</p>"
    "<h2>お茶会組</h2><p>すみれ、もか、ねね。公園にテーブルを出したら、もう人が並んでいました。</p>"
    "<h2>そして</h2><p>地図は一時間ごとに塗りかわります。司会のわかなとソフィは、放送室で紅茶をさまして待っています。"
    "十三日目の夜、街はだれの歌をおぼえているでしょう。</p>"
    "<a href='game:adv:jack_event_start.json'>はじまりのお話を見る</a><a href='game:close:'>ゲームに戻る</a>");
}

OPERATION(ResJackTop) {
  // Comes first, so that the end of the last round is told and paid before the standings and
  // points below are read.
  auto& jack = BeginRound(call, answer);
  auto event = RoundAt(TheJack(), call.Now());
  call.State<Events>().shown = TheJack().Id();
  bool isOver = call.Now() >= event.end;
  enum { Closed = 0, EntryTime = 1, Open = 3 };  // one more with a team
  answer.battleStartTime = StartOfBattles(call.Now());
  // The team adds 1 inside the second branch alone: entry time is 1 or 2, open is 3 or 4, and
  // closed stays 0 with or without a team.
  answer.eventStatus = isOver ? Closed : (call.Now() < answer.battleStartTime ? EntryTime : Open) + (TeamOf(jack) != 0);
  answer.backgroundName = "jack_map_blur.jpg";
  answer.endTime = event.end;
  answer.eventTopBgm = BgmIDExtension::GetBgmName(BgmID::MyPage);
  answer.eventCommonMenu =
    EventCommonMenu{.storyUrl = storyPage, .numRule = HelpPlan::Read(call.server.content).rulePages[0], .isPrizeShopReady = true};
  // Takes turns by the run of the event, with team ids counted from 1: with 3 teams, run 4 gives 4
  // % 3 + 1 = 2. The max keeps an empty table from dividing by zero.
  answer.pickupTeamId = event.nth % std::max(JackTeamMaster::Count(), 1) + 1;
  auto team = TeamOf(jack);
  if (isOver && team) {
    auto& end = answer.eventEndAnimation.emplace();
    end.ranking = RankIn(call, TheJack(), Ranking::Points);
    end.classNum = ClassOf(end.ranking);
    // The final score leaves out the current day, as SitesBefore stops at the round before it.
    for (auto& other : JackTeamMaster::Load())
      end.teamInfoList.push_back({.teamId = other.TeamId, .totalScore = SitesBefore(jack, other.TeamId, At(call.Now()).round)});
  }
  if (team)
    answer.jackUserStatus = JackUserStatus{
      .teamInfo = JackTopTeamInfo{.teamId = team, .characterId = jack.character}, .numEventPoint = CatchUp(call, TheJack()).points};
}

OPERATION(ResJackCharacterSelect) {
  auto& jack = JackOf(call);
  auto character = JackCharacterMaster::GetByPK(asked.selectCharacterId);
  if (!character || character->TeamId == JackTeamMaster::UnassignedTeamID) throw Refusal{IdolHasNoTeam};
  // The choice is final once it has led to a team. Testing TeamOf instead of jack.character lets a
  // player choose again if her stored idol is not in the table.
  if (TeamOf(jack)) throw Refusal{TeamStays};
  jack.character = character->CharacterId;
}

// ---- the map

static std::vector<JackPopular> PopularList(const MediaJack& jack, int64_t site, const Moment& now) {
  // Counts the running hour as well, hence period + 1, while HolderOf leaves it out. In period 12
  // the list includes deeds of period 12 and the map shows the state after 11, so a team can lead
  // here before it holds the site.
  std::vector<JackPopular> list;
  for (auto& team : JackTeamMaster::Load())
    list.push_back({.teamId = team.TeamId, .value = Popularity(jack, site, team.TeamId, now.round, now.period + 1)});
  return list;
}

OPERATION(ResJackMap) {
  NeedOpen(call, TheJack());
  auto& jack = BeginRound(call, answer);
  auto now = At(call.Now());
  answer.teamId = NeedTeam(call, jack);
  for (auto& site : JackSiteMaster::Load()) {
    auto& shown = answer.siteInfoList.emplace_back();
    shown.siteId = site.SiteId;
    shown.nowTeam = HolderOf(jack, site, now.round, now.period);
    // In the first hour of a round there is no earlier map, so it is compared with itself and
    // nothing appears to change hands.
    shown.prevTeam = HolderOf(jack, site, now.round, std::max<int64_t>(now.period - 1, 1));
    shown.popularList = PopularList(jack, site.SiteId, now);
  }
  for (auto& team : JackTeamMaster::Load()) {
    auto& shown = answer.teamInfoList.emplace_back();
    shown.teamId = team.TeamId;
    // Counts in the list built above, so the sites must be complete before the teams are gone
    // through.
    shown.siteNum = std::ranges::count(answer.siteInfoList, team.TeamId, &SiteInfo::nowTeam);
    for (auto& site : answer.siteInfoList)
      if (site.nowTeam == team.TeamId && JackSiteMaster::GetByPK(site.siteId)->Type == static_cast<int32_t>(Site::Boss)) ++shown.bossPoint;
  }
  answer.eventInfo = InfoOf(call, TheJack());
  answer.guerrillaPoint = jack.guerrilla;
  auto& info = answer.jackEventInfo.emplace();
  auto event = RoundAt(TheJack(), call.Now());
  info.roundId = now.round;
  info.period = now.period;
  info.maxRoundId = (event.end - event.start) / day;
  info.bossStartTime = now.bossStart;
  info.bossEndTime = call.Now() < now.bossEnd ? now.bossEnd : 0;  // 0: over for today
  info.mapUpdateTime = now.mapTime;
  info.roundEndTime = now.roundEnd;
  if (auto host = CardMaster::GetOrDefault(0))
    info.messageInfo =
      MessageInfo{.fileName = host->GetCardFaceFileName(), .text = "街のみんなが、あなたのチームを待っています！", .time = now.mapTime};
}

// One for each difficulty. What idols learn from comes with the money.
static std::vector<JackBossInfo> Bosses(int64_t rate = 1) {
  constexpr int64_t notebook = 9021;
  std::vector<JackBossInfo> bosses;
  static constexpr const char* names[]{"初級", "中級", "上級"};
  for (auto& party : RaidBossPartyMaster::Load()) {
    // Special bosses are left out, and there are no more bosses than names for their difficulty:
    // the first three in the table's order.
    if (party.IsSpecialBoss() || bosses.size() == std::size(names)) continue;
    // The name is picked before the boss is added, so the first one gets names[0].
    auto& boss = bosses.emplace_back(JackBossInfo{.bossPartyId = party.RaidBossPartyId, .difficulty = names[bosses.size()]});
    // Money has to stay the first reward: Battle skips the first entry and pays the money
    // separately.
    boss.rewardList.push_back({.rewardType = static_cast<int64_t>(RewardType::Money), .rewardNum = party.Money * rate});
    // Here the boss is already in the list, so ssize gives 1, 2 and 3. At rate 2 the third boss
    // brings 3 * 2 = 6 of them. Without the card in the table there is just the money.
    if (CardMaster::GetByPK(notebook))
      boss.rewardList.push_back(
        {.rewardType = static_cast<int64_t>(RewardType::Card), .rewardId = notebook, .rewardNum = std::ssize(bosses) * rate});
  }
  return bosses;
}
// An empty list also tells the callers that this is a site for battles against other players. The
// end itself no longer belongs to the bosses' time.
static std::vector<JackBossInfo> BossesAt(const JackSiteMaster& site, const Moment& now, int64_t time) {
  bool areHere = site.Type == static_cast<int32_t>(Site::Boss) && time >= now.bossStart && time < now.bossEnd;
  return areHere ? Bosses() : std::vector<JackBossInfo>();
}

static const JackSiteMaster& SiteOf(int64_t siteId) {
  if (auto site = JackSiteMaster::GetByPK(siteId)) return *site;
  throw Refusal{SiteIsUnknown};
}

// There is at most one challenge of either kind: Prepare adds one if none is found, and Battle
// removes it. The pointer is good until the list changes.
static JackChallenge* FindChallenge(MediaJack& jack, bool isBoss) {
  auto found = std::ranges::find(jack.challenges, isBoss, &JackChallenge::isBoss);
  return found == jack.challenges.end() ? nullptr : &*found;
}

OPERATION(ResJackMapDetail) {
  // JackOf and not BeginRound: this answer has no place for the end of a round, which the top
  // screen and the map tell.
  auto& jack = JackOf(call);
  auto& site = SiteOf(asked.siteId);
  auto now = At(call.Now());
  answer.teamId = NeedTeam(call, jack);
  answer.popularList = PopularList(jack, site.SiteId, now);
  answer.battleList = BossesAt(site, now, call.Now());
  answer.eventInfo.emplace().roundId = now.round;
  answer.eventInfo->period = now.period;
  answer.useResourceNum = answer.battleList.empty() ? userCost : bossCost;
  // The rate already paid for in a battle that was prepared but not fought; Prepare charges what
  // goes beyond it.
  if (auto paid = FindChallenge(jack, !answer.battleList.empty())) answer.paidRate = paid->rate;
  answer.guerrillaPoint = jack.guerrilla;
}

// ---- battles

// As the client judges it: a site that stands alone with all its neighbours in one hand is out of reach.
static bool CanAttack(const MediaJack& jack, const JackSiteMaster& site, const Moment& now) {
  // linkedSites keeps pointers to entries of this map. A std::map leaves its entries where they
  // are when others are added; a vector could move them and leave the pointers dangling.
  std::map<int64_t, SiteInfo> around;
  auto add = [&](int64_t id) -> SiteInfo* {
    auto master = JackSiteMaster::GetByPK(id);
    if (!master) return nullptr;
    auto& info = around[id];
    info.siteId = id;
    info.nowTeam = HolderOf(jack, *master, now.round, now.period);
    return &info;
  };
  auto self = add(site.SiteId);
  // A line has no direction, so the site may be at either end. Ends that are not in the table are
  // skipped.
  for (auto& line : JackLineMaster::Load()) {
    if (line.SiteId1 != site.SiteId && line.SiteId2 != site.SiteId) continue;
    if (auto other = add(line.SiteId1 == site.SiteId ? line.SiteId2 : line.SiteId1)) self->linkedSites.push_back(other);
  }
  return self->CanAttack(TeamOf(jack));
}

static FightingUnit UnitOf(const Neighbour& other, int64_t now) {
  FightingUnit unit;
  int64_t place = 0;
  for (auto& card : other.Cards(now)) {
    auto row = CardMaster::GetByPK(card.cardId);
    // Three cards to a team, both numbers from 1: the fifth card has place 4 and goes to team 2,
    // position 2.
    unit.Add(place / 3 + 1, place % 3 + 1,
      {.cardId = card.cardId,
        .surfaceCardId = card.cardId,
        .baseHp = row->CalculateHp(card.level),
        .baseAtk = row->CalculateAtk(card.level)});
    ++place;
  }
  return unit;
}
static FightingUnit UnitOf(const RaidBossPartyMaster& party) {
  auto unit = BossUnit(party);
  // Bosses have 10 percent less HP here than BossUnit gives them; their attack stays.
  unit.Strengthen(-10, 0);
  return unit;
}

// The first card of the first team stands for the whole unit, so the unit must not be empty.
static JackUnitInfo Describe(const FightingUnit& unit, std::string name, int64_t team) {
  JackUnitInfo info{.hp = unit.MaxHp(), .name = std::move(name), .cardId = unit.teams[0].cardList[0].cardId, .teamId = team};
  for (auto& team : unit.teams)
    for (auto& card : team.cardList) info.atk += card.baseAtk;
  return info;
}

static FightingUnit OpponentOf(const JackChallenge& challenge, int64_t now) {
  // The screen before the battle and the battle itself both get the opponent from here, so they
  // agree. A handicap above 0 weakens her, one below 0 makes her stronger.
  auto unit = UnitOf(*FindNeighbour(challenge.opponent), now);
  unit.Strengthen(-challenge.handicap, -challenge.handicap);
  return unit;
}

// Somebody of another team.
static JackEnemyInfo DescribeOpponent(Call& call, const MediaJack& jack, const JackChallenge& challenge) {
  auto& other = *FindNeighbour(challenge.opponent);
  // The sum below steps past the player's own team. With 3 teams and her own being 2, a neighbour
  // with id 10 gets (2 + 0) % 3 + 1 = 3 and id 11 gets (2 + 1) % 3 + 1 = 1. At least 2 teams are
  // assumed, or the inner modulo would divide by zero.
  auto teams = std::max<int64_t>(JackTeamMaster::Count(), 2);
  JackEnemyInfo enemy{
    .enemyUnitInfo = Describe(OpponentOf(challenge, call.Now()), other.name, (TeamOf(jack) + other.id % (teams - 1)) % teams + 1)};
  enemy.userInfo = JackUserInfo{.winCount = other.level * 3, .loseCount = other.level};
  if (challenge.changes > 0) enemy.userInfo->changeCondition = ChangeCondition{.needMoney = changePrice, .remainNum = challenge.changes};
  return enemy;
}
// Who has more of it wins: how long one lasts, and how soon the other one has fallen.
static int64_t StrengthOf(const FightingUnit& unit) {
  auto info = Describe(unit, "", 0);
  // With the root, a change of both values by some percent changes the strength by the same
  // percent, which Match relies on. HP 9000 and attack 4000 give 6000.
  return static_cast<int64_t>(std::sqrt(static_cast<double>(info.hp) * static_cast<double>(info.atk)));
}
// The screen before the battle shows both as they fight.
static void Match(Call& call, JackChallenge& challenge) {
  // Drawn once and kept, so that leaving and coming back does not change the odds; 0 means not
  // drawn yet.
  if (!challenge.match) challenge.match = Luck().Range(int64_t{80}, int64_t{106});
  // The strength she should have, and the handicap that leads there. A player of 5000 and a match
  // of 90 want 4500: an opponent of 6000 gets 100 - 75 = 25, one of 4000 gets 100 - 112 = -12 and
  // grows stronger.
  auto wanted = StrengthOf(BattleUnit(call)) * challenge.match / 100;
  challenge.handicap = 100 - wanted * 100 / std::max<int64_t>(StrengthOf(UnitOf(*FindNeighbour(challenge.opponent), call.Now())), 1);
}
// Somebody about as strong as the player, sometimes a little stronger; after her the next one.
static void FindOpponent(Call& call, JackChallenge& challenge, int64_t seed) {
  constexpr int64_t choice = 5;
  struct Rival {
    int64_t distance, id;
  };
  auto own = StrengthOf(BattleUnit(call));
  std::vector<Rival> rivals;
  for (auto& other : Neighbours()) rivals.push_back({std::abs(StrengthOf(UnitOf(other, call.Now())) - own), other.id});
  // The id settles equal distances, so the order is the same each time as long as the strengths
  // are.
  std::ranges::sort(rivals, {}, [](auto& rival) { return std::pair(rival.distance, rival.id); });
  auto last = std::ranges::find(rivals, challenge.opponent, &Rival::id);
  // A new challenge starts at the seed, a change goes on to the next place. Among five or more
  // rivals, after place 4 comes 5 % 5 = 0, the closest one again.
  auto next = last == rivals.end() ? seed : last - rivals.begin() + 1;
  challenge.opponent = rivals.at(static_cast<size_t>(next % std::min(choice, std::ssize(rivals)))).id;
  // A new opponent gets a new draw; without the reset Match would keep the old percentage.
  challenge.match = 0;
  Match(call, challenge);
}

static void Prepare(Call& call, const ReqJackBattlePreparation& asked, ResJackBattleUserPreparation& answer, bool isBoss) {
  auto& jack = JackOf(call);
  auto& site = SiteOf(asked.siteId);
  auto now = At(call.Now());
  answer.teamId = NeedTeam(call, jack);
  NeedOpen(call, TheJack());
  auto bosses = BossesAt(site, now, call.Now());
  auto rate = asked.resourceConsumeRate;
  // The two kinds of battle have limits of their own. A limit below 1 still allows the plain rate
  // of 1.
  auto most = GetValue(isBoss ? ConfigEvent::MaxGuerrillaPointCoefficient : ConfigEvent::MaxCharismaCoefficientForJack);
  if (rate < 1 || rate > std::max(most, 1)) throw Refusal{CannotBoost};
  // The first test refuses both mismatches: a boss battle where no boss is, and a battle against a
  // player while the bosses are there.
  if (isBoss == bosses.empty() || !CanAttack(jack, site, now)) throw Refusal{SiteIsClosed};
  // Whoever turned back before the battle has paid for it, and meets the same opponent.
  auto challenge = FindChallenge(jack, isBoss);
  if (!challenge) {
    // Rate 0 means nothing is paid yet, so the full rate is charged below.
    challenge = &jack.challenges.emplace_back(JackChallenge{.rate = 0, .isBoss = isBoss});
    if (!isBoss) FindOpponent(call, *challenge, now.period + site.SiteId);
  } else if (!isBoss) Match(call, *challenge);   // her unit may be another one now
  // What was paid is not bound to a site: the challenge moves to the one asked for now, and Battle
  // credits its points there.
  challenge->site = site.SiteId;
  // Only the difference is charged. With 2 paid and 3 asked, 1 more is due; with 3 paid and 1
  // asked nothing is, and the battle stays at 3.
  if (auto more = rate - challenge->rate; more > 0) {
    if (isBoss && jack.guerrilla < bossCost * more) throw Refusal{NotEnoughGuerrillaPoints};
    if (isBoss) jack.guerrilla -= bossCost * more;
    else PayCharisma(call, userCost * more);
    challenge->rate = rate;
  }
  if (!isBoss) answer.enemyInfoList.push_back(DescribeOpponent(call, jack, *challenge));
  if (isBoss)
    for (auto& boss : Bosses(challenge->rate)) {
      auto& party = *RaidBossPartyMaster::GetByPK(boss.bossPartyId);
      answer.enemyInfoList.push_back({.enemyUnitInfo = Describe(UnitOf(party), party.PartyName, 0), .bossInfo = boss});
    }
  answer.eventInfo = InfoOf(call, TheJack());
  // Comes after the payment and before the copy, so the client sees what is left now.
  Recover(call.State<UserStatus>(), call.Now());
  Engine::CopyFields(answer.userStatus.emplace(), call.State<UserStatus>());
}
OPERATION(ResJackBattleUserPreparation) { Prepare(call, asked, answer, false); }
OPERATION(ResJackBattleBossPreparation) { Prepare(call, asked, answer, true); }

static JackChallenge& ChallengeOf(MediaJack& jack, bool isBoss) {
  // A result needs a prepared challenge. As Battle removes it, the same battle cannot be reported
  // twice.
  if (auto challenge = FindChallenge(jack, isBoss)) return *challenge;
  throw Refusal{BattleIsOver};
}

OPERATION(ResJackBattleUserChange) {
  auto& jack = JackOf(call);
  auto& challenge = ChallengeOf(jack, false);
  if (challenge.changes <= 0) throw Refusal{OpponentStays};
  // The payment comes before the count goes down and the opponent changes, so a refusal there uses
  // up no change.
  Pay(call, RewardType::Money, 0, changePrice);
  --challenge.changes;
  FindOpponent(call, challenge, 0);
  answer.enemyInfo = DescribeOpponent(call, jack, challenge);
  answer.userStatus = UserStatusForJackUserChange{.money = call.State<UserStatus>().money};
}

// An item for this battle alone: what it adds, in percent.
static int64_t BuyGimmick(Call& call, int64_t id, JackBattleGimmickMaster::Kind kind) {
  // 0 means that no item was chosen. Otherwise it must be of the kind its slot asks for, or an
  // attack item could be counted as HP.
  if (id == 0) return 0;
  auto gimmick = JackBattleGimmickMaster::GetByPK(id);
  if (!gimmick || gimmick->EffectType != static_cast<int32_t>(kind)) throw Refusal{CannotUseGimmick};
  Pay(call, RewardType::Money, 0, gimmick->UseMoney);
  return gimmick->EffectValue;
}

// Now and then the idol for whom the player fights comes along; the stronger the boss, the sooner.
static std::optional<RewardItem> CardOfIdol(Call& call, const MediaJack& jack, int64_t difficulty) {
  auto card = CardMaster::GetByPK(jack.character * 100 + 3);
  // difficulty counts from 0. The easiest boss needs a draw of 0, the third one is content with 0,
  // 1 or 2.
  if (!card || Luck().Range(int64_t{0}, int64_t{10}) > difficulty) return std::nullopt;
  // Has to be asked before the card is handed out, or it would no longer be new.
  return RewardItem{.rewardType = static_cast<int64_t>(RewardType::Card),
    .rewardId = card->CardId,
    .rewardNum = 1,
    .newFlg = !call.State<Cards>().acquired.contains(card->CardId)};
}

// Those who fight for their own team bring more points each, in percent: the unit editor marks them.
static constexpr int64_t pointsUp = 5;
static int64_t MembersOf(const FightingUnit& unit, int64_t jackTeam) {
  int64_t members = 0;
  for (auto& team : unit.teams)
    for (auto& card : team.cardList) {
      auto row = CardMaster::GetByPK(card.cardId);
      auto idol = row ? JackCharacterMaster::GetByPK(row->CharacterId) : nullptr;
      // Cards whose idol has no entry in the jack's table simply don't count.
      members += idol && idol->TeamId == jackTeam;
    }
  return members;
}

static void Battle(Call& call, const ReqJackBattleResult& asked, ResJackBattleUserResult& answer, bool isBoss) {
  auto& jack = JackOf(call);
  // A copy on purpose: the challenge is erased from the list further down, while its site and rate
  // are still needed after that.
  auto challenge = ChallengeOf(jack, isBoss);
  auto now = At(call.Now());
  auto player = BattleUnit(call);
  player.Strengthen(BuyGimmick(call, asked.hpItemId, JackBattleGimmickMaster::Kind::Hp),
    BuyGimmick(call, asked.atkItemId, JackBattleGimmickMaster::Kind::Atk));
  bool isBoosted = asked.useBoost == 1;
  if (isBoosted) PayStamina(call, TheJack(), 1);

  // Built with the paid rate, so the rewards are already multiplied. boss points into this list,
  // which must live as long as it is used.
  auto bosses = Bosses(challenge.rate);
  auto boss = std::ranges::find(bosses, asked.bossPartyId, &JackBossInfo::bossPartyId);
  if (isBoss && boss == bosses.end()) throw Refusal{BossIsUnknown};
  auto party = isBoss ? RaidBossPartyMaster::GetByPK(boss->bossPartyId) : nullptr;
  auto other = FindNeighbour(challenge.opponent);
  answer.battle = Fight(player, isBoss ? UnitOf(*party) : OpponentOf(challenge, call.Now()), isBoss ? party->PartyName : other->name);
  bool isWon = IsWon(*answer.battle);
  answer.battle->result->boostCoefficient = challenge.rate;
  // Bosses and players share one streak, and a defeat by either ends it.
  jack.streak = isWon ? jack.streak + 1 : 0;
  jack.bestStreak = std::max(jack.bestStreak, jack.streak);

  // Popularity counts from the next map on. A battle paid for before the end is fought after it, and changes nothing any more.
  auto earned = (isWon ? 100 : 20) * challenge.rate * (isBoosted ? 3 : 1) * (isBoss ? 2 : 1);
  // A win over a player at rate 2 with boost is 100 * 2 * 3 = 600; four members of the player's
  // team make it 600 * 120 / 100 = 720.
  earned = IsOver(TheJack(), call.Now()) ? 0 : earned * (100 + pointsUp * MembersOf(player, TeamOf(jack))) / 100;
  jack.deeds.push_back({.site = challenge.site, .round = now.round, .period = now.period, .points = earned});
  // Battles against players earn what boss battles cost: two wins at rate 1 bring the 10 points
  // for one boss at rate 1.
  answer.getGuerrillaPoint = isBoss ? 0 : (isWon ? 5 : 1) * challenge.rate;
  jack.guerrilla += answer.getGuerrillaPoint;
  std::erase_if(jack.challenges, [=](auto& one) { return one.isBoss == isBoss; });

  answer.transition = {BattleResultUiType::Reward};
  answer.siteId = challenge.site;
  answer.teamId = TeamOf(jack);
  answer.straightWins = jack.streak;
  answer.numGuerrillaPoint = jack.guerrilla;
  answer.eventInfo = InfoOf(call, TheJack());
  auto& gains = answer.acquisition.emplace();
  answer.getEventPoint = earned;
  // Must come before CatchUp is asked for the total, so that the new points are in it.
  auto reached = GivePoints(call, TheJack(), {.basic = earned}, *answer.eventInfo, gains);
  answer.numEventPoint = CatchUp(call, TheJack()).points;
  std::vector<RewardItem> rewards;
  if (isWon && isBoss) {
    rewards.assign(boss->rewardList.begin() + 1, boss->rewardList.end());          // the money comes by itself
    // The place in the list serves as the difficulty, from 0.
    if (auto card = CardOfIdol(call, jack, boss - bosses.begin())) rewards.push_back(*card);
  } else if (isWon && jack.streak % 3 == 0 && jack.drinks.In(Period::Day, call.Now()) < drinksOfDay) {
    // Every third win in a row, if it is over a player, brings a drink, up to three a day. The
    // day's count is tested before this one is added.
    jack.drinks.Add(Period::Day, call.Now());
    rewards.push_back(
      {.rewardType = static_cast<int64_t>(RewardType::Item), .rewardId = static_cast<int64_t>(ItemID::CharismaRefillHalf), .rewardNum = 1});
  }
  // The money is the boss's own for a boss, 300 for a win over a player and 50 for a defeat, each
  // times the rate.
  Reward(call, answer, (isWon ? 10 : 3) * challenge.rate, (isWon ? isBoss ? party->Money : 300 : 50) * challenge.rate, rewards);
  TellRewards(answer, reached);
}
OPERATION(ResJackBattleUserResult) { Battle(call, asked, answer, false); }
OPERATION(ResJackBattleBossResult) { Battle(call, asked, answer, true); }

OPERATION(ResJackUseItem) { RefillStamina(call, TheJack(), ItemEffectType::MediaJack, asked, answer); }

OPERATION(ResEventRankingJackteam) {
  auto& jack = JackOf(call);
  auto now = At(call.Now());
  auto& ranking = answer.jackTeamRanking.emplace();
  ranking.roundId = now.round;
  for (auto& team : JackTeamMaster::Load()) {
    auto area = SitesOf(jack, team.TeamId, now.round, now.period);
    ranking.jackTeamRanking.push_back({.teamId = team.TeamId,
      .teamName = team.Name,
      .totalArea = area,
      .prevArea = SitesOf(jack, team.TeamId, now.round, std::max<int64_t>(now.period - 1, 1)),
      .roundArea = area});
  }
  // Most sites first, hence the minus; among equals the lower team id. Ranks follow the places, so
  // equal teams still get different ones.
  std::ranges::sort(ranking.jackTeamRanking, {}, [](auto& team) { return std::pair(-team.totalArea, team.teamId); });
  for (size_t i = 0; i < ranking.jackTeamRanking.size(); ++i) ranking.jackTeamRanking[i].rank = static_cast<int64_t>(i) + 1;
}

}
