// Missions and campaigns. Their table says what is counted; what has been done is read off the player's own state.
#include "server/Events.h"
#include "server/Growth.h"
#include "server/Missions.h"
#include "net/messages/Mission.h"
#include "server/Presents.h"
#include "server/Rooms.h"
#include "server/Songs.h"
#include "server/Stories.h"
#include "server/WorldTable.h"
#include "events/core/EventDataStore.h"
#include "player/ItemMaster.h"
#include "player/RewardData.h"
#include "presents/MissionMaster.h"
#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace Server {

using namespace NetworkModel;

namespace {

// MissionType
ENUMERATION(Measure, int32_t, Lives = 1, Level, Cards, Draws, Purchases, Letters, Days, Songs, Rewards, Gifts, UnitChanges, Presents,
  EventPoints, LivesTogether, FullCombos,
  IdolLevel = 100,                              // and the number of the idol
  Episode = 1000)                               // from here on that of an episode
constexpr Measure counted[]{Measure::Lives, Measure::Draws, Measure::Purchases, Measure::Letters, Measure::Days, Measure::Gifts,
  Measure::UnitChanges, Measure::Presents, Measure::EventPoints, Measure::LivesTogether};            // that a day can begin anew

using Values = Engine::OrderedMap<int32_t, int64_t>;
// What Turn stores for a week that is over: the totals that stood there at its beginning, and the
// keys of the campaign goals taken in it.
struct MissionWeek {
  RECORD(MissionWeek, Engine::NoBase)
  FIELD(onMonday, Values);
  FIELD(weekly, std::vector<std::string>);
  RECORD_END
};
// Totals of what was done are not kept here. Value reads them off other state as running sums, and
// atDawn and onMonday hold what they were when the period began, so that the difference is what
// the day or week has brought. Both are keyed by the number of the Measure.
struct Missions {
  RECORD(Missions, Engine::NoBase)
  using Tallies = Engine::OrderedMap<int64_t, Tally>;
  using Weeks = Engine::OrderedMap<int64_t, MissionWeek>;
  using Periods = Engine::OrderedMap<int64_t, Values>;
  // The day to which atDawn belongs; 0 until the calendar has been turned once.
  FIELD(day, int64_t) = 0;
  FIELD(daysBefore, std::vector<int64_t>);
  FIELD(atDawn, Values);                        // what stood there when it began
  FIELD(onMonday, Values);
  FIELD(taken, Tallies);                        // rewards, by IdOf
  FIELD(campaign, std::vector<std::string>);    // "menu_group_mission" of those that have been taken
  FIELD(weekly, std::vector<std::string>);      // the same of this week's
  FIELD(week, int64_t) = 0;                     // its Monday
  FIELD(dawnsBefore, Periods);                  // by their first days: a clock that is set right brings them again
  FIELD(weeksBefore, Weeks);
  FIELD(monthsBefore, Periods);                 // the items that have gone with them
  RECORD_END
};

// The total so far, with no regard to periods: Progress and Reached take off what stood there when
// the period began.
int64_t Value(Call& call, Measure what) {
  auto& deeds = call.State<Deeds>();
  switch (what) {
    case Measure::Level: return call.State<UserStatus>().level;
    case Measure::Cards: return CountKinds(call.State<Cards>());
    case Measure::Draws: return deeds.draws;
    case Measure::Purchases: return deeds.purchases;
    // Letters count once they are read: the projection picks those whose unread is false.
    case Measure::Letters: return std::ranges::count(call.State<Idols>().mails, false, &MailNetworkModel::unread);
    case Measure::Days: return deeds.days;
    case Measure::Gifts: return deeds.gifts;
    case Measure::UnitChanges: return deeds.unitChanges;
    case Measure::Presents: return deeds.presents;
    case Measure::EventPoints: return deeds.eventPoints;
    case Measure::LivesTogether: return deeds.livesTogether;
    case Measure::Lives: {
      int64_t lives = call.State<Songs>().medleys;
      for (auto& [key, record] : call.State<Songs>().records) lives += record.clear;
      return lives;
    }
    case Measure::Songs: {
      // A song can have several records whose keys differ in the last digit, and the set counts it
      // once: keys 1231 and 1234 both become 123.
      std::set<int64_t> songs;
      for (auto& [key, record] : call.State<Songs>().records)
        if (record.clear) songs.insert(key / 10);
      return std::ssize(songs);
    }
    case Measure::FullCombos: {
      std::set<int64_t> songs;
      for (auto& [key, record] : call.State<Songs>().records)
        if (record.comboRank >= static_cast<int32_t>(AchieveRank::S)) songs.insert(key / 10);
      return std::ssize(songs);
    }
    // These depend on a row of the master table, not on the measure alone, so Progress works them
    // out before it would come here. Asked for directly, they give 0.
    case Measure::IdolLevel:
    case Measure::Episode:
    case Measure::Rewards: break;
  }
  return 0;
}

// Category and number side by side; of a number beyond 999 the rest goes before them.
int64_t IdOf(const MissionMaster& mission) {
  // Category 3 and number 45 give 3045; number 2045 of the same category gives 2003045. This holds
  // as long as categories stay below 1000. The results are keys in the saved tallies and go to the
  // client as userMissionId, so another formula would lose what has been taken.
  return mission.MissionId / 1000 * int64_t{1'000'000} + mission.Category * 1000 + mission.MissionId % 1000;
}
// The reverse of IdOf: 2003045 gives category 3045 / 1000 = 3 and number 2 * 1000 + 45 = 2045. Ids
// come from requests too, so callers have to expect null.
const MissionMaster* FindMission(int64_t id) {
  return MissionMaster::GetByPK(static_cast<MissionCategory>(id % 1'000'000 / 1000), id / 1'000'000 * 1000 + id % 1000);
}
// Decides two things that must agree: which starting totals Progress subtracts, and over which
// span a reward counts as taken. A category that is not named here can be taken once for good.
Period PeriodOf(const MissionMaster& mission) {
  switch (static_cast<MissionCategory>(mission.Category)) {
    case MissionCategory::Daily:
    case MissionCategory::EventDaily:
    case MissionCategory::CoopLive: return Period::Day;
    case MissionCategory::Weekly: return Period::Week;
    default: return Period::Ever;
  }
}
// The tally is asked about the current period only, so the entry of a daily mission may stay in
// the map when the day is over. It is looked up with find, as asking should not add an entry.
bool IsTaken(Call& call, const MissionMaster& mission) {
  auto& taken = call.State<Missions>().taken;
  auto found = taken.find(IdOf(mission));
  return found != taken.end() && found->second.In(PeriodOf(mission), call.Now()) > 0;
}

// Rewards counts the missions of the same category that are taken in their current period. The
// ranges are tested from the top, since an episode's number, 1000 or more, is also above
// IdolLevel: type 107 is idol 7, type 1007 an episode.
int64_t Progress(Call& call, const MissionMaster& mission) {
  auto& missions = call.State<Missions>();
  auto what = static_cast<Measure>(mission.MissionType);
  int64_t value = 0;
  if (what == Measure::Rewards)
    value = MissionMaster::Count([&](auto& other) { return other.Category == mission.Category && IsTaken(call, other); });
  else if (what == Measure::EventPoints && mission.EventType) value = call.State<Deeds>().pointsOf[mission.EventType];
  else if (what >= Measure::Episode) value = call.State<Stories>().HasRead(mission.MissionType);
  else if (what > Measure::IdolLevel) {
    auto& idols = call.State<Idols>().list;
    // An idol that she does not have, or one without an aura level, stands at level 1.
    auto idol = idols.find(mission.MissionType - static_cast<int32_t>(Measure::IdolLevel));
    value = idol == idols.end() ? 1 : idol->second.auraLevel.value_or(1);
  } else value = Value(call, what);
  auto period = PeriodOf(mission);
  // With 12 lives at dawn and 14 now, a daily mission for 3 lives shows 2. CountsOf fills these
  // starting totals only for the measures in counted. Rewards needs none, because IsTaken already
  // looks at the period.
  if (period == Period::Day) value -= missions.atDawn[mission.MissionType];
  if (period == Period::Week) value -= missions.onMonday[mission.MissionType];
  // A total below its starting value shows as 0, and more than was asked shows as the target.
  // TargetNum must not be negative: std::clamp is undefined when its bounds are the wrong way
  // round.
  return std::clamp<int64_t>(value, 0, mission.TargetNum);
}
bool CanTake(Call& call, const MissionMaster& mission) { return Progress(call, mission) >= mission.TargetNum && !IsTaken(call, mission); }

// Between two rounds nothing can be done for an event's own missions, nor while it brings no points.
bool IsClosed(Call& call, Measure what, int32_t event = 0) {
  // Lives together belong to the CoopLive event whatever event the caller names. With event 0 the
  // last line gives false, so what is bound to no event is not closed.
  if (what == Measure::LivesTogether) event = static_cast<int32_t>(OpenEventType::CoopLive);
  if (event == static_cast<int32_t>(OpenEventType::Vslive) && !HasPointsAgainst(call.Now())) return true;
  return event && IsOver(FindEvent(event), call.Now());
}
// A mission that is finished or rewarded stays in sight after its event has closed, so that its
// reward can still be fetched.
bool IsClosed(Call& call, const MissionMaster& mission) {
  return IsClosed(call, static_cast<Measure>(mission.MissionType), mission.EventType) && !IsTaken(call, mission) && !CanTake(call, mission);
}

// To the top of an event that can be played, the last one of them that she has.
std::string WayToEvents(Call& call) {
  auto& progress = call.State<Events>().progress;
  auto playedAt = [&](const Event& event) {
    auto known = progress.find(event.Id());
    return known == progress.end() ? 0 : known->second.pointsAt;
  };
  // An event without progress counts as played at 0. The first open one is taken in any case and
  // replaced only by one played strictly later, so between equals the earlier row of the table
  // stays. The result is the scene and the event's id with a comma between them, or an empty
  // string when no event is open.
  const Event* last = nullptr;
  for (auto& event : TableOf<Event>())
    if (!IsOver(event, call.Now()) && (!last || playedAt(event) > playedAt(*last))) last = &event;
  return last ? fmt::format("{},{}", NameOf(OpenEventTypeExtension::GetEventTopScene(last->type)), last->Id()) : "";
}

std::string WayTo(Call& call, const MissionMaster& mission) {
  auto what = static_cast<Measure>(mission.MissionType);
  if (what == Measure::EventPoints && !mission.EventType) return WayToEvents(call);
  auto hall = what == Measure::Gifts ? HallForGifts(call) : std::nullopt;
  if (!hall) return mission.TargetScene;
  // LoadParamJson is a string that itself holds JSON, so its inner quotes keep their backslashes
  // in the raw literal. Doubled braces are how fmt writes a single one: hall 5 ends up as
  // {\"HallId\":5} inside that string.
  return fmt::format(
    R"({{"SceneName":"GiftHall","LoadParamType":"ovo.GiftHallSceneLoadParameter","LoadParamJson":"{{\"HallId\":{}}}"}})", *hall);
}

// False: it waits in the present box.
bool TakeReward(Call& call, const MissionMaster& mission, Acquisition& gains) {
  // Nothing is checked here: callers ask CanTake first. The entry in the tally is what makes
  // IsTaken true, and so keeps the same reward from being taken twice in its period.
  call.State<Missions>().taken[IdOf(mission)].Add(PeriodOf(mission), call.Now());
  return GiveOrSend(call, static_cast<RewardType>(mission.RewardType), mission.RewardId, mission.RewardNum, gains,
    "ミッション「" + mission.Description + "」のごほうびです。");
}

}

// Puts away what belongs to the last period, and goes on with that of this one when it has been already. True when it begins.
template<class T> static bool Turn(Engine::OrderedMap<int64_t, T>& before, int64_t last, int64_t now, T& current) {
  // Within the same period nothing moves and current stays as it is; TurnMonth and TurnWeek rely
  // on that.
  if (last == now) return false;
  // Going from day 10 to day 11 stores current under 10 and leaves it empty; 11 is unknown, so the
  // result is true and the caller has to fill current. If the clock then goes back to 10, current
  // is stored under 11, that of 10 is fetched, and the result is false.
  before[last] = std::exchange(current, {});
  auto known = before.find(now);
  bool isNew = known == before.end();
  if (!isNew) {
    current = std::move(known->second);
    before.erase(now);
  }
  // A call adds at most one entry, so dropping one from the front is enough to keep to the limit.
  if (before.size() > rememberedPeriods) before.erase(before.begin()->first);
  return isNew;
}

// Some items are good until the end of the month.
static void TurnMonth(Call& call, Missions& missions, int64_t last) {
  // All expiring items are taken out first and whatever Turn leaves in the map is put back. In the
  // same month that is the same items: 5 come off and 5 go on again. In a new month they stay
  // behind under the old one and the map comes back empty. In a month that was seen before, it
  // holds what was put away then.
  Values expiring;
  for (auto& item : call.State<Items>().items)
    if (auto row = ItemMaster::GetByPK(item.itemId); row && row->ExpirationFlg && item.itemNum)
      expiring[static_cast<int32_t>(item.itemId)] = std::exchange(item.itemNum, 0);
  Turn(missions.monthsBefore, BeginOf(Period::Month, last), BeginOf(Period::Month, call.Now()), expiring);
  for (auto& [id, count] : expiring) call.State<Items>().Change(id, count);
}

// A snapshot of the measures in counted. One that is missing from that list has no starting total,
// neither for a day nor for a week.
static Values CountsOf(Call& call) {
  Values counts;
  for (auto what : counted) counts[static_cast<int32_t>(what)] = Value(call, what);
  return counts;
}
static void TurnWeek(Call& call, Missions& missions, int64_t last) {
  auto lastMonday = BeginOf(Period::Week, last), monday = BeginOf(Period::Week, call.Now());
  // Keys that do not belong to the week being closed must not be stored under it. Taken moves
  // missions.week as well, so it need not match the last day seen.
  if (std::exchange(missions.week, monday) != lastMonday) missions.weekly.clear();
  // Works on a copy: if the week is still the same, Turn leaves it alone and the two moves below
  // put back what was there.
  MissionWeek week{missions.onMonday, missions.weekly};
  if (Turn(missions.weeksBefore, lastMonday, monday, week)) week.onMonday = CountsOf(call);
  missions.onMonday = std::move(week.onMonday);
  missions.weekly = std::move(week.weekly);
}

// Has to run before progress is read on a new day, or the starting totals are still those of the
// last day seen. After an absence they are what stands at the first call in the new period:
// someone last seen on Sunday who returns on Tuesday has Tuesday's totals as onMonday.
void TurnCalendar(Call& call) {
  auto& missions = call.State<Missions>();
  auto today = DayOf(call.Now()), before = missions.day;
  if (today == before) return;
  // Read before BeginDay is handed missions.day. On the very first call last is now, so each Turn
  // returns at once and the starting totals stay empty.
  auto last = before ? StartOfDay(before) : call.Now();
  TurnMonth(call, missions, last);
  TurnWeek(call, missions, last);
  if (Turn(missions.dawnsBefore, DayOf(last), today, missions.atDawn)) missions.atDawn = CountsOf(call);
  if (!BeginDay(today, missions.day, missions.daysBefore))
    call.State<UserStatus>().charismaRecoveryTime = call.Now();  // what comes back with time has come already
}

// Missions for beginners are left out because they have their own way to a reward, through
// NextBeginnerMission and ResMissionBeginnerResult.
int32_t MissionsToTake(Call& call) {
  return MissionMaster::Count(
    [&](auto& mission) { return mission.Category != static_cast<int32_t>(MissionCategory::Beginner) && CanTake(call, mission); });
}

bool HasMissionToTake(Call& call, MissionCategory category) {
  return MissionMaster::Find([&](auto& mission) { return mission.Category == static_cast<int32_t>(category) && CanTake(call, mission); }) !=
    nullptr;
}

// Gives the titles of missions already taken once more. The gains are dropped at the end, so no
// answer mentions them.
void GiveMissionTitles(Call& call) {
  Acquisition gains;
  for (auto& mission : MissionMaster::Load())
    if (mission.RewardType == static_cast<int32_t>(RewardType::Honor) && IsTaken(call, mission))
      Give(call, RewardType::Honor, mission.RewardId, 1, gains);
}

// ---- the missions' screen

struct Tab {
  MissionCategory category;
  const char* description;
};
// The order here is the order on the screen. A category without a tab is not listed, which is how
// those for beginners stay away.
static constexpr Tab tabs[]{{MissionCategory::Daily, "日本時間の毎朝4時に新しくなるミッションです。"},
  {MissionCategory::Weekly, "日本時間の月曜日の朝4時に新しくなるミッションです。"},
  {MissionCategory::Normal, "いつまでも挑戦できるミッションです。"}, {MissionCategory::Honor, "達成すると、称号がもらえます。"},
  {MissionCategory::EventDaily, "イベントのミッションです。日本時間の毎朝4時に新しくなります。"},
  {MissionCategory::CoopLive, "みんなでうたうミッションです。日本時間の毎朝4時に新しくなります。"}};

static std::vector<Mission> ListMissions(Call& call) {
  std::vector<Mission> list;
  for (auto& tab : tabs) {
    Mission shown{.description = tab.description, .category = static_cast<int64_t>(tab.category)};
    for (auto& row : MissionMaster::Load())
      if (row.Category == shown.category && !IsClosed(call, row)) {
        auto& mission = shown.userMissionList.emplace_back();
        mission.missionId = row.MissionId;
        // Comes back as asked.userMissionId in ResMissionResult, where FindMission resolves it.
        mission.userMissionId = IdOf(row);
        mission.description = row.Description;
        mission.achievedNum = Progress(call, row);
        mission.targetNum = row.TargetNum;
        mission.rewardReceived = IsTaken(call, row);
        // A reward that was received settles it, even if the progress read now is below the
        // target.
        mission.achieved = mission.rewardReceived || mission.achievedNum >= row.TargetNum;
        mission.rewardType = row.RewardType;
        mission.rewardId = row.RewardId;
        mission.rewardNum = row.RewardNum;
        mission.sceneName = WayTo(call, row);
        if (auto period = PeriodOf(row); period != Period::Ever) mission.endTime = EndOf(period, call.Now());
      }
    // A tab whose missions are all closed is left out instead of being shown empty.
    if (!shown.userMissionList.empty()) list.push_back(std::move(shown));
  }
  return list;
}

OPERATION(ResMissionMain) { answer.missionList = ListMissions(call); }

// Whether the player has just been rewarded for the last one that a day brings.
static bool IsLastOfToday(Call& call, const std::vector<int64_t>& taken) {
  constexpr auto daily = static_cast<int32_t>(MissionCategory::Daily);
  // One of the ids just taken must be a daily one; otherwise the popup would come again with each
  // weekly reward fetched after the day was complete. FindMission is not tested for null here:
  // ResMissionResult has refused unknown ids before it asks.
  return std::ranges::any_of(taken, [](int64_t id) { return FindMission(id)->Category == daily; }) &&
    !MissionMaster::Find([&](auto& mission) { return mission.Category == daily && !IsTaken(call, mission); });
}

// Ids are handled in turn, each seeing what the ones before it changed. An id sent twice is
// therefore refused the second time, while a mission that counts rewards may follow the ones that
// complete it.
OPERATION(ResMissionResult) {
  auto& gains = answer.acquisition.emplace();
  answer.message = "おつかれさま！この調子でいこう！";
  for (auto id : asked.userMissionId) {
    auto mission = FindMission(id);
    if (!mission || mission->Category == static_cast<int32_t>(MissionCategory::Beginner) || !CanTake(call, *mission))
      // A page that was left open until the next day still offers yesterday's: it is shown anew.
      throw Refusal{MissionsAreNew};
    // One reward sent to the box is enough to change the message, and later ones do not change it
    // back.
    if (!TakeReward(call, *mission, gains)) answer.message = "持ちきれないごほうびは、プレゼントBOXに送りました。";
  }
  Tell(call, gains);
  // Listed after the loop, so that the page shows the new rewards as received.
  answer.missionList = ListMissions(call);
  if (IsLastOfToday(call, asked.userMissionId))
    answer.forcePopup = ForcePopup{.title = "デイリーコンプリート！",
      .description = "きょうのミッションを、ぜんぶ達成しました。\nまた、あした会おうね！",
      .sceneName = "SongSelect",
      .label = "もっとうたう"};
}

// ---- beginners have one at a time

static const MissionMaster* NextForBeginners(Call& call) {
  return MissionMaster::Find([&](auto& row) {
    return row.Category == static_cast<int32_t>(MissionCategory::Beginner) && !IsTaken(call, row) && !IsClosed(call, row);
  });
}

// Whatever is done already is rewarded through the present box: the home screen only shows the way to the next one.
std::optional<BeginnerMissionNetworkModel> NextBeginnerMission(Call& call) {
  // Each round either returns or marks one mission as taken, so the search moves on and the loop
  // ends, at the latest when no mission is left.
  for (auto next = NextForBeginners(call); next; next = NextForBeginners(call)) {
    if (!CanTake(call, *next))
      return BeginnerMissionNetworkModel{.missionId = next->MissionId, .achievedNum = static_cast<int32_t>(Progress(call, *next))};
    // Must be recorded before the next search, which would otherwise find the same mission again.
    // Period::Ever is also what PeriodOf gives for beginners, so IsTaken will see it.
    call.State<Missions>().taken[IdOf(*next)].Add(Period::Ever, call.Now());
    SendPresent(
      call, static_cast<RewardType>(next->RewardType), next->RewardId, next->RewardNum, "「" + next->Description + "」を達成しました！");
  }
  return std::nullopt;
}

OPERATION(ResMissionBeginnerResult) {
  auto mission = NextForBeginners(call);
  if (!mission || !CanTake(call, *mission)) throw Refusal{MissionHasNoReward};
  TakeReward(call, *mission, answer.acquisition.emplace());
  // Only after TakeReward: before it, the mission would still count as open and its reward would
  // go to the present box. Missions that are done already are sent there now, and the answer names
  // the first that is not.
  answer.beginnerMission = NextBeginnerMission(call);
}

// ---- campaigns: menus of groups of missions. One is for whoever has just begun, its second menu after the first; the other begins
// anew each Monday, and counts from there.

namespace Campaign {

constexpr int64_t forBeginners = 1, ofTheWeek = 2;
ENUMERATION(Kind, int64_t, Normal = 1, Bonus = 2, Entire = 3)  // as the client marks them
struct CampaignGoal {
  // Campaign, menu, group and id together name a goal; the id alone is looked up only within its
  // group.
  RECORD(CampaignGoal, Engine::NoBase)
  FIELD(campaign, int64_t) = 0;
  FIELD(menu, int64_t) = 0;
  FIELD(group, int64_t) = 0;
  FIELD(id, int64_t) = 0;
  FIELD(what, Measure) = Measure::Lives;
  // Also what is shown as reached once the reward has been taken.
  FIELD(needs, int64_t) = 0;
  FIELD(reward, Thing);
  FIELD(kind, Kind) = Kind::Normal;
  FIELD(days, int64_t) = 0;                     // of the week, for those that end before it: what was reached by then can still be taken
  FIELD(after, int64_t) = 0;                    // the one of its group whose reward opens it; 0: it is open
  FIELD(link, std::string);
  FIELD(description, std::string);
  RECORD_END
};
// One table for menus and groups alike: the row with group 0 has the words of the menu, the others
// those of its groups.
struct CampaignMenu {
  RECORD(CampaignMenu, Engine::NoBase)
  FIELD(campaign, int64_t) = 0;
  FIELD(menu, int64_t) = 0;
  FIELD(group, int64_t) = 0;                    // 0: the menu itself
  FIELD(kind, int64_t) = 1;                     // 2: a special menu
  FIELD(name, std::string);
  FIELD(description, std::string);              // told where a menu has one group
  RECORD_END
};
// Returns a reference to a row, so the table needs one for each menu with group 0 and one for each
// group that has goals.
const CampaignMenu& WordsOf(const CampaignGoal& goal, int64_t group) {
  return RowWhere<CampaignMenu>([&](auto& one) { return one.campaign == goal.campaign && one.menu == goal.menu && one.group == group; });
}

// The number of a day, not a time: days are added to it before StartOfDay makes a time of it.
int64_t Monday(Call& call) { return BeginOf(Period::Week, call.Now()); }
// Those that have been taken.
std::vector<std::string>& Taken(Call& call, const CampaignGoal& goal) {
  auto& missions = call.State<Missions>();
  if (goal.campaign == forBeginners) return missions.campaign;
  // The first call in a new week empties the list, even if the calendar has not been turned yet.
  // The reference returned is the saved list itself, and ResChallengeReceive appends to it.
  if (std::exchange(missions.week, Monday(call)) != Monday(call)) missions.weekly.clear();
  return missions.weekly;
}
// The campaign is not part of the key because each has its own list. Keys are saved and compared
// as text, so a change of format would make taken goals look open.
std::string KeyOf(const CampaignGoal& goal) { return fmt::format("{}_{}_{}", goal.menu, goal.group, goal.id); }
bool IsTaken(Call& call, const CampaignGoal& goal) { return std::ranges::count(Taken(call, goal), KeyOf(goal)) > 0; }

// A menu opens when the rewards of all goals in all lower menus have been taken; reaching them is
// not enough. The weekly campaign has no such order.
bool IsMenuLocked(Call& call, const CampaignGoal& goal) {
  return goal.campaign == forBeginners && std::ranges::any_of(TableOf<CampaignGoal>(), [&](auto& other) {
    return other.campaign == goal.campaign && other.menu < goal.menu && !IsTaken(call, other);
  });
}
// Days after Monday: the second group is locked on the first three days of the week.
constexpr int64_t thursday = 3;
bool IsGroupLocked(Call& call, const CampaignGoal& goal) {
  return goal.campaign == ofTheWeek && goal.group == 2 && DayOf(call.Now()) < Monday(call) + thursday;
}
// Looks for the goal named by after within the same group. If the table has no such goal, none
// matches and this one stays locked.
bool IsLocked(Call& call, const CampaignGoal& goal) {
  return goal.after && std::ranges::none_of(TableOf<CampaignGoal>(), [&](auto& other) {
    return std::tuple(other.campaign, other.menu, other.group, other.id) == std::tuple(goal.campaign, goal.menu, goal.group, goal.after) &&
      IsTaken(call, other);
  });
}
// With 3 days the end is the start of Thursday; with 0 the goal has no end of its own.
std::optional<int64_t> EndOf(Call& call, const CampaignGoal& goal) {
  return goal.days ? std::optional(StartOfDay(Monday(call) + goal.days)) : std::nullopt;
}

// What she had done by the end of a goal: it stood there at the first dawn that she has seen since.
int64_t ValueBy(Call& call, const CampaignGoal& goal) {
  // With Monday as day 100 and 3 days, the end is 103. On day 102 the live total counts. On day
  // 105, with dawns kept for 101, 103 and 104, that of 103 is used; with none kept from 103 on,
  // today's atDawn. This needs a calendar that has been turned today, and a measure that is in
  // counted.
  auto end = Monday(call) + goal.days;
  if (!goal.days || DayOf(call.Now()) < end) return Value(call, goal.what);
  auto& missions = call.State<Missions>();
  auto first = missions.day;
  auto* dawn = &missions.atDawn;
  for (auto& [day, values] : missions.dawnsBefore)
    if (day >= end && day < first) {
      first = day;
      dawn = &values;
    }
  return (*dawn)[static_cast<int32_t>(goal.what)];
}

// What waits behind a lock counts when it opens.
int64_t Reached(Call& call, const CampaignGoal& goal) {
  if (IsMenuLocked(call, goal) || IsGroupLocked(call, goal) || IsLocked(call, goal)) return 0;
  if (IsTaken(call, goal)) return goal.needs;
  auto value = ValueBy(call, goal);
  // The weekly campaign counts from Monday: 40 lives then and 47 now are 7, shown as 5 if 5 are
  // needed. The one for beginners counts from the very start.
  if (goal.campaign == ofTheWeek) value -= call.State<Missions>().onMonday[static_cast<int32_t>(goal.what)];
  return std::clamp<int64_t>(value, 0, goal.needs);
}
bool CanTake(Call& call, const CampaignGoal& goal) { return !IsTaken(call, goal) && Reached(call, goal) >= goal.needs; }
// A goal that was reached stays in sight when its event closes, and so does a taken one, since
// Reached then gives all that it needs.
bool IsClosed(Call& call, const CampaignGoal& goal) { return Server::IsClosed(call, goal.what) && Reached(call, goal) < goal.needs; }

void NeedRunning(int64_t campaign) {
  if (campaign != forBeginners && campaign != ofTheWeek) throw Refusal{CampaignIsOver};
}

OPERATION(ResChallenge) {
  NeedRunning(asked.campaign);
  answer.id = asked.campaign;
  answer.header = answer.id == forBeginners ? "home_banner_004.jpg" : "home_banner_007.jpg";
  if (answer.id == forBeginners) answer.specialPage = "webviewto:webview/campaign/rookie";
  answer.endTime = EndOfCampaign(answer.id, call.Now());
  // Makes a tree of the flat table: indexing creates a menu or a group at its first goal, and
  // later goals write the same words again. Closed goals are skipped before that, so a menu or
  // group with nothing else in it does not appear.
  for (auto& goal : TableOf<CampaignGoal>()) {
    if (goal.campaign != answer.id || IsClosed(call, goal)) continue;
    auto& menu = answer.menus[goal.menu];
    menu.name = WordsOf(goal, 0).name;
    menu.description = WordsOf(goal, 0).description;
    menu.menuType = WordsOf(goal, 0).kind;
    // Negative, so that the lower number has the greater order: menu 1 gets -1, menu 2 gets -2.
    // Groups and missions do the same.
    menu.order = -goal.menu;
    if (IsMenuLocked(call, goal))
      menu.locked = ResLockedDetail{
        .popUp = "ひとつ前のミッションの報酬をぜんぶ受け取って、\nもう一度ひらくと、挑戦できます。", .description = "まだ挑戦できません。"};
    auto& group = menu.groups[goal.group];
    group.name = WordsOf(goal, goal.group).name;
    group.order = -goal.group;
    if (IsGroupLocked(call, goal))
      group.locked = ResLockedDetail{.releaseTime = StartOfDay(Monday(call) + thursday),
        .popUp = "日本時間の木曜の朝4時から、挑戦できます。",
        .description = "木曜の朝4時（日本時間）にはじまります。"};
    auto& mission = group.missions[goal.id];
    if (IsLocked(call, goal))
      mission.locked = ResLockedDetail{.popUp = "ひとつ前のミッションの報酬を受け取って、\nもう一度ひらくと、わかります。"};
    mission.type = static_cast<int64_t>(goal.kind);
    mission.order = -goal.id;
    mission.endTime = EndOf(call, goal);
    mission.received = IsTaken(call, goal);
    mission.needs = goal.needs;
    mission.achieved = Reached(call, goal);
    mission.description = goal.description;
    // Worked out for each request, as the open events change; the table's own link is not used for
    // event points.
    mission.link = goal.what == Measure::EventPoints ? "sceneto:" + WayToEvents(call) : goal.link;
    mission.rewards.push_back(
      {.rewardType = static_cast<int64_t>(goal.reward.type), .rewardId = goal.reward.id, .rewardNum = goal.reward.count});
  }
}

// Without a mission: all that can be received.
OPERATION(ResChallengeReceive) {
  NeedRunning(asked.campaign);
  auto& gains = answer.acquisition.emplace();
  std::vector<CampaignGoal> reached;                      // what opens by this is for the next time
  std::ranges::copy_if(TableOf<CampaignGoal>(), std::back_inserter(reached),
    [&](auto& goal) { return goal.campaign == asked.campaign && CanTake(call, goal); });
  for (auto& goal : reached) {
    // Mission 0 stands for all, and menu and group are then ignored.
    if (asked.mission && std::tuple(asked.menu, asked.group, asked.mission) != std::tuple(goal.menu, goal.group, goal.id)) continue;
    // When all are asked for, a reward that does not fit is passed over and can be taken later.
    // Room is measured anew each time, after the rewards before it have been given. For a single
    // mission this is left to GiveWithRoom.
    if (!asked.mission && RoomFor(call, goal.reward.type, goal.reward.id) < goal.reward.count) continue;
    GiveWithRoom(call, goal.reward.type, goal.reward.id, goal.reward.count, gains);
    answer.received.push_back(KeyOf(goal));
    Taken(call, goal).push_back(KeyOf(goal));
  }
  if (!answer.received.empty()) return;
  // Nothing was given. Either no goal could be taken, or the one asked for was not among them;
  // otherwise all were passed over for want of room, and the refusal names the first of their
  // rewards.
  if (reached.empty() || asked.mission) throw Refusal{NoRewardIsWaiting};
  auto& reward = reached.front().reward;
  throw Refusal{CannotHoldMore, RewardData(reward.type, reward.id, reward.count).Name()};
}

}

// The weekly campaign takes over once every reward of the one for beginners has been taken. The
// badge is the number of rewards that can be fetched now.
NetworkModel::ResChallengeCampaignInfo RunningCampaign(Call& call) {
  using namespace Campaign;
  auto id = IsCampaignDone(call, forBeginners) ? ofTheWeek : forBeginners;
  return {.id = id,
    .badge = std::ranges::count_if(TableOf<CampaignGoal>(), [&](auto& goal) { return goal.campaign == id && CanTake(call, goal); })};
}
// Never true for the weekly campaign, which begins anew.
bool IsCampaignDone(Call& call, int64_t campaign) {
  using namespace Campaign;
  return campaign == forBeginners &&
    std::ranges::all_of(TableOf<CampaignGoal>(), [&](auto& goal) { return goal.campaign != campaign || IsTaken(call, goal); });
}
std::optional<int64_t> EndOfCampaign(int64_t campaign, int64_t now) {
  return campaign == Campaign::ofTheWeek ? std::optional(EndOf(Period::Week, now)) : std::nullopt;
}

}
