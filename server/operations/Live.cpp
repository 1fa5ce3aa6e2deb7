// The way into a live and what comes of it.
#include "cards/CardMaster.h"
#include "live/rating/TotalRateMasters.h"
#include "live/stage/Chart.h"
#include "map/ReleaseConditionMaster.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Sync.h"
#include "player/UserLevel.h"
#include "server/Campaigns.h"
#include "server/EventLives.h"
#include "server/Events.h"
#include "server/Growth.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Rooms.h"
#include "server/Shops.h"
#include "server/Stories.h"
#include "storage/SystemConfigMaster.h"
#include "units/Types.h"
#include <algorithm>

namespace Server {

using namespace NetworkModel;

// Both the guest list and the earnings after the live use this, so the number promised is the
// number paid.
static int32_t FriendPointsOf(bool isFriend) { return isFriend ? 20 : 10; }

// Clears the daily counters when a new day has begun. It has to run before AutoLeft or LegendLeft
// is read, or yesterday's plays would still count.
void Songs::BeginDay(int64_t now) {
  if (Server::BeginDay(DayOf(now), day, daysBefore)) autoLives = legendLives = skips = 0;
}
// The counter holds what was used. With a limit of 5 and 7 used this gives 0, not -2.
int64_t Songs::AutoLeft() const { return std::max<int64_t>(GetValue(ConfigLiveStage::AutoCountLimitADay) - autoLives, 0); }
int64_t Songs::LegendLeft() const { return std::max<int64_t>(GetValue(ConfigLiveStage::MaxLegendPlayableCountADay) - legendLives, 0); }

int64_t Songs::TotalRating() const {
  std::vector<int64_t> ratings;
  // A key is the music id times ten plus the difficulty: 1234 is song 123 at difficulty 4. Records
  // without a master row, or of charts that do not count, are left out.
  for (auto& [key, record] : records)
    if (auto chart = LiveMusicDifficultyMaster::GetByPK(key / 10, key % 10); chart && chart->IsTotalRateTarget)
      ratings.push_back(record.rating);
  return TotalRatingNumber::MeanOfBest(std::move(ratings));
}

static UserStatusForPointChange PointsOf(const UserStatus& status) {
  UserStatusForPointChange points;
  Engine::CopyFields(points, status);
  return points;
}

// A time of 0 means no limit on that side. The start belongs to the span and the end does not:
// from 100 to 200, it is offered at 100 but no longer at 200.
bool IsOffered(const LiveMusicContentsMaster& row, int64_t now) {
  return (!row.StartTime || now >= row.StartTime) && (!row.EndTime || now < row.EndTime);
}
bool IsOffered(int64_t chartId, int64_t now) {
  // The category is part of the chart id, so the same song and difficulty may be offered in one
  // category and not in another.
  return LiveMusicContentsMaster::Find([&](auto& row) {
    return ChartUtility::CreateChartId(row.MusicId, static_cast<Difficulty>(row.Difficulty), static_cast<ChartCategory>(row.Category)) ==
      chartId &&
      IsOffered(row, now);
  });
}

// Keeps a number sent by the client within 0 and the largest int32_t, so that the narrowing casts
// in KeepBest lose nothing.
int64_t Reached(int64_t told) { return std::clamp<int64_t>(told, 0, std::numeric_limits<int32_t>::max()); }

std::array<int64_t, 5> Reached(const JoinedNumbers& told) {
  constexpr int64_t most = 100'000;
  std::array<int64_t, 5> notes{};
  // Missing numbers stay 0 and those past the fifth are ignored. The limit also keeps the sum of
  // the notes small.
  for (size_t i = 0; i < std::min(told.size(), notes.size()); ++i) notes[i] = std::clamp<int64_t>(told[i], 0, most);
  return notes;
}

// Every chart that is offered now, with what the player has reached in it. A new player has a list of her own.
static auto Charts(Call& call, bool isForBeginners = false) {
  auto& songs = call.State<Songs>();
  decltype(ResLiveStageMain::music) charts;
  for (auto& row : LiveMusicContentsMaster::Load()) {
    if (!IsOffered(row, call.Now()) || (row.Category == static_cast<int32_t>(ChartCategory::Tutorial)) != isForBeginners) continue;
    // Rows that differ only in category share one entry. The record is filled in with the first of
    // them, and each row then adds its category.
    auto& info = charts[row.MusicId][row.Difficulty];
    if (!info.record) {
      // Searched with find, since the index operator would create an empty record for every chart
      // that is merely listed.
      auto known = songs.records.find(Songs::KeyOf(row.MusicId, row.Difficulty));
      auto record = known == songs.records.end() ? SongRecord() : known->second;
      info.record = record.Best();
      info.reward = record.Rewards();
      info.rating = static_cast<uint32_t>(record.rating);
    }
    info.categories.push_back(row.Category);
  }
  return charts;
}

// ---- songs that wait

static bool IsMet(Call& call, const ReleaseConditionMaster& condition) {
  // Stories and clears can be met by themselves. All other kinds, items among them, count as
  // unmet, which is how WayTo can find an item as the price.
  if (condition.ConditionType == ConditionType::Scenario) return call.State<Stories>().HasRead(condition.ConditionId);
  if (condition.ConditionType != ConditionType::Music) return false;
  // Clears are added up over all difficulties: 2 on one and 3 on another meet a condition of 5.
  int32_t clears = 0;
  for (auto& [key, record] : call.State<Songs>().records)
    if (key / 10 == condition.ConditionId) clears += record.clear;
  return clears >= condition.ConditionNum;
}

// It opens by itself when all conditions of a group are met, or for the items that alone are left of one.
struct Way {
  bool isOpen = false;
  // Points at the master row, and stays null when items alone cannot open the way.
  const ReleaseConditionMaster* price = nullptr;
};
// Groups are alternatives, while the conditions within a group are all needed. If a group asks for
// a story and 10 items, the items become the price once the story has been read. The lowest group
// number that offers a price wins, and without any groups the way stays closed.
static Way WayTo(Call& call, ReleaseType type, int32_t id) {
  std::map<uint64_t, std::vector<const ReleaseConditionMaster*>> groups;
  for (auto condition : ReleaseConditionMaster::GetByReleaseTypeAndReleaseId(type, id)) groups[condition->GroupId].push_back(condition);
  Way way;
  for (auto& [number, group] : groups) {
    std::erase_if(group, [&](auto condition) { return IsMet(call, *condition); });
    if (group.empty()) way.isOpen = true;
    else if (group.size() == 1 && group[0]->ConditionType == ConditionType::Item && !way.price) way.price = group[0];
  }
  return way;
}

// Only takes songs off the locked list. A song whose remaining condition is an item stays there
// until ResLiveStageRelease.
void OpenSongs(Call& call) {
  std::erase_if(call.State<Songs>().locked, [&](int32_t music) { return WayTo(call, ReleaseType::Music, music).isOpen; });
}
// Not stored but worked out each time, which lets GiveRewards compare the state before and after a
// live.
bool HasBattleStage(Call& call) { return WayTo(call, ReleaseType::Function, ReleaseConditionMaster::BattleStageReleaseId).isOpen; }

// What the steps of all charts still have to give: for score, for combo and for clears.
static std::vector<std::vector<RewardItem>> RewardsLeft(const Songs& songs) {
  std::vector<std::vector<RewardItem>> lists(3);
  for (auto& step : LiveRewardMaster::Load()) {
    auto known = songs.records.find(Songs::KeyOf(step.MusicId, step.Difficulty));
    auto given = known == songs.records.end() ? ChartBestRewardNetworkModel() : known->second.Rewards();
    // Must come before AchieveType is used as an index, since there are only three lists.
    if (step.RewardNum <= 0 || step.AchieveType < 0 || step.AchieveType > 2) continue;
    // Ranks up to the given one have been paid. If rank 2 was given for score, the sums begin with
    // rank 3.
    if (step.Rank <= std::array{given.score, given.combo, given.clear}[step.AchieveType]) continue;
    auto& list = lists[step.AchieveType];
    // Rewards of one type are joined: steps of 50 and 100 appear as a single 150.
    auto same = std::ranges::find(list, step.RewardType, &RewardItem::rewardType);
    auto& reward = same == list.end() ? list.emplace_back(RewardItem{.rewardType = step.RewardType}) : *same;
    reward.rewardNum += step.RewardNum;
  }
  return lists;
}

OPERATION(ResSyncMusic) { answer.music = Charts(call); }

OPERATION(ResLiveStageMain) {
  auto& status = call.State<UserStatus>();
  auto& songs = call.State<Songs>();
  // Stamina and the daily counters are brought up to date first, because the answer copies them
  // right after.
  Recover(status, call.Now());
  songs.BeginDay(call.Now());
  answer.userStatus = PointsOf(status);
  answer.totalRating = songs.TotalRating();
  answer.legendPlayableCount = songs.LegendLeft();
  answer.trainingCampaignList = CampaignsOf(call.Now());
  // Until the tutorial has ended the player sees only the tutorial charts, and their price is
  // added separately since the loop below covers ordinary categories.
  bool isFirst = StepOf(call) != TutorialId::TutorialEnd;
  answer.music = Charts(call, isFirst);
  if (isFirst)
    answer.liveResourceInfoList[static_cast<int32_t>(ChartCategory::Tutorial)] = {
      .type = static_cast<int32_t>(LiveResourceType::NormalCp), .unit = 0, .rate = 1};
  // Runs before the opened list is made, so that songs whose conditions have just been met are
  // already in it.
  OpenSongs(call);
  answer.rewards = RewardsLeft(songs);
  for (auto& [music, charts] : answer.music)
    if (std::ranges::count(songs.locked, music) == 0) answer.opened.push_back(music);
  for (auto& row : LiveMusicContentsMaster::Load())
    if (auto category = static_cast<ChartCategory>(row.Category); IsOrdinary(category) && IsOffered(row, call.Now()))
      answer.liveResourceInfoList[row.Category] = Told(PriceOfLive(OpenEventType::None, category));
  ShowEventSongs(call, answer);
}

OPERATION(ResLiveStageRelease) {
  auto& locked = call.State<Songs>().locked;
  auto found = std::ranges::find(locked, asked.musicId);
  if (found == locked.end()) throw Refusal{SongIsOpen};
  // Worked out from the conditions as they stand now. A song with more than one item condition
  // left, or with a story unread, has no price.
  auto price = WayTo(call, ReleaseType::Music, *found).price;
  if (!price) throw Refusal{SongCannotBeOpened};
  locked.erase(found);
  Pay(call, RewardType::Item, price->ConditionId, price->ConditionNum);
  // Counted after the payment, so the client is told what remains.
  answer.userItem = {.itemId = price->ConditionId, .itemNum = Owned(call, RewardType::Item, price->ConditionId)};
}

OPERATION(ResLiveStageGuest) {
  NeedEventOfChoice(call);
  answer.message = "いっしょにステージに立つゲストを選ぼう！光っているリーダーは、この曲が大とくい。";
  auto& friends = Friends::Of(call);
  std::vector<const Neighbour*> strangers;
  auto come = [&](const Neighbour& person, bool isFriend) {
    auto& guest = answer.guestList.emplace_back();
    person.Introduce(guest, call.Now());
    guest.unitName = person.unit;
    guest.guestType = isFriend;
    guest.friendPoint = FriendPointsOf(isFriend);
    auto cards = person.Cards(call.Now());
    auto grown = person.At(call.Now());
    // Cards come in groups of three with the leader first: of nine cards those at 0, 3 and 6 are
    // shown.
    for (size_t leader = 0; leader < cards.size(); leader += 3)
      guest.groupLeaderList.push_back({.userCard = cards[leader], .userCardPotential = grown.PotentialOf(cards[leader])});
  };
  for (auto& person : Neighbours())
    if (friends.RelationTo(person.id) == RelationType::Friend) come(person, true);
    else strangers.push_back(&person);
  // Of the others those who have just been here.
  std::ranges::sort(strangers, std::greater(), [&](auto* person) { return person->LastVisit(call.Now()); });
  // The list is sorted with the latest visit first, so the cut keeps the most recent twelve.
  // Without the min, a shorter list would be filled up with null pointers.
  strangers.resize(std::min<size_t>(strangers.size(), 12));
  for (auto* person : strangers) come(*person, false);
}

OPERATION(ResLiveStageUnit) {
  NeedEventOfChoice(call);
  auto& songs = call.State<Songs>();
  songs.BeginDay(call.Now());
  answer.remainingAutoCount = songs.AutoLeft();
  answer.eventInfo = LivesOf(call, EventAround(call));
}

// ---- playing

static bool UsesLegendPlay(const Songs& songs, int64_t chartId) {
  // Tells whether the chart uses one of the daily legend plays. Only legend charts do, and only
  // while the player's rating is below the mark for the chart's level; a chart without a record
  // counts as below it.
  if (!ChartUtility::IsLegendMissionTarget(
        static_cast<Difficulty>(ChartUtility::GetDifficultyByChartId(chartId)), ChartUtility::GetCategoryByChartId(chartId)))
    return false;
  auto master =
    LiveMusicDifficultyMaster::GetByPK(ChartUtility::GetMusicIdByChartId(chartId), ChartUtility::GetDifficultyByChartId(chartId));
  auto found = songs.records.find(Songs::KeyOf(ChartUtility::GetMusicIdByChartId(chartId), ChartUtility::GetDifficultyByChartId(chartId)));
  return master && (found == songs.records.end() || found->second.rating < ChartUtility::OverRateForUnlimitedLegendPlay(master->Level));
}

static void NeedUnit(Call& call, std::optional<int64_t> unitId, ChartCategory category) {
  auto& all = call.State<Units>();
  // A request without a unit looks for id 0.
  bool isReady = std::ranges::find(all.units, unitId.value_or(0), &UserUnitNetworkModel::userUnitId) != all.units.end();
  // A medley may come without a unit. Then the saved medley line-up is used, which needs exactly
  // three teams, none of them empty.
  if (category == ChartCategory::NormalMedley && !unitId)
    isReady = all.medley && !all.medley->empty() && all.medley->front().teamList.size() == 3 &&
      std::ranges::none_of(all.medley->front().teamList, [](auto& team) { return team.second.ActiveList().empty(); });
  if (!isReady) throw Refusal{UnitIsUnknown};
}

// Of an event's resource: what there is of it. `count` below 0 comes back.
static void PayForLive(Call& call, const Songs& live, const LivePrice& price, int64_t count) {
  // An event's own resource is handled elsewhere; the rest of this function deals with stamina.
  if (price.with != LiveResourceType::NormalCp) return PayForEventLive(call, live, count);
  auto& status = call.State<UserStatus>();
  if (status.charisma < count) throw Refusal{NotEnoughCharisma};
  // The recovery clock starts when stamina leaves its maximum. Below that it is already running,
  // and resetting it would lose the time gathered so far.
  if (status.charisma >= status.maxCharisma) status.charismaRecoveryTime = call.Now();
  status.charisma -= count;
}

// Settles which event and chart are meant, keeps the choice in Songs, and then takes what the live
// costs. Settle and GiveBack later work from the stored values, so whatever they need has to be
// written here.
void StartLive(Call& call, OpenEventType event, const ReqLiveStageStart& asked, ResLiveStageStart& answer) {
  auto& status = call.State<UserStatus>();
  auto& songs = call.State<Songs>();
  bool isMedley = !asked.chartId;
  // A request without a chart id means a medley, whose chart follows from the event and the
  // difficulty.
  auto chart = isMedley ? MedleyChart(call, event, asked.difficulty.value_or(0)) : *asked.chartId, rate = asked.cpConsumeRate;
  auto mode = static_cast<LivePlayMode>(asked.livePlayMode);
  auto musicId = ChartUtility::GetMusicIdByChartId(chart);
  auto category = ChartUtility::GetCategoryByChartId(chart);
  // When the event is over, a medley or an event song goes to NeedOpen, while any other song goes
  // on as an ordinary live without the event.
  if (event != OpenEventType::None && IsOver(EventOf(event), call.Now())) {
    if (isMedley || EventOfSongs(category) != OpenEventType::None) NeedOpen(call, EventOf(event));
    NeedEventOfChoice(call);
    event = OpenEventType::None;                // other songs can be sung all the same
  }
  // Single songs sung during a medley event are ordinary lives and are priced as such.
  if (event == OpenEventType::Medlive && !isMedley) event = OpenEventType::None;
  if (!isMedley && !LiveMusicDifficultyMaster::GetByPK(musicId, ChartUtility::GetDifficultyByChartId(chart)))
    throw Refusal{SongIsNotOffered};
  if (category == ChartCategory::Tutorial && StepOf(call) == TutorialId::TutorialEnd) throw Refusal{SongIsNotOffered};
  // The lock applies to the normal category alone; other categories of the same song pass this
  // line.
  if (category == ChartCategory::Normal && std::ranges::count(songs.locked, musicId)) throw Refusal{SongIsLocked};
  // A song that belongs to an event can be started only under that same event. All others must be
  // on offer now.
  if (auto owner = EventOfSongs(category); owner != OpenEventType::None) {
    if (owner != event) throw Refusal{SongIsForEvent};
  } else if (!isMedley && (category == ChartCategory::CoopLive || category == ChartCategory::Vslive || !IsOffered(chart, call.Now()))) {
    throw Refusal{SongIsNotOffered};
  }
  NeedUnit(call, asked.unitId, category);
  // Has to precede the payment, which compares the current stamina with the price.
  Recover(status, call.Now());
  songs.BeginDay(call.Now());
  songs.event = static_cast<int32_t>(event);
  // Cleared because GiveBack returns whatever stands here. A ticket left from an earlier live
  // would otherwise be given back for this one.
  songs.boost = songs.ticket = 0;
  songs.chart = chart;
  songs.mode = static_cast<int64_t>(mode);
  songs.rate = rate;
  songs.guest = asked.guestUserId.value_or(0);
  songs.unit = asked.unitId.value_or(0);
  // Practice skips this whole block: it takes no stamina, ticket, legend play or boost.
  if (mode != LivePlayMode::Practice) {
    auto price = PriceOfLive(event, category);
    if (rate < 1 || rate > price.maxRate) throw Refusal{CannotBoost};
    if (mode == LivePlayMode::Auto) {
      // A live plays by itself only if the chart was cleared before and needs no legend play. A
      // medley counts as cleared.
      bool isCleared = isMedley || songs.records[Songs::KeyOf(musicId, ChartUtility::GetDifficultyByChartId(chart))].clear > 0;
      if (!isCleared || UsesLegendPlay(songs, chart)) throw Refusal{CannotSingByItself};
      auto& items = call.State<Items>();
      // Free tickets go first. The kind used is remembered so that GiveBack can return the same
      // one.
      songs.ticket =
        static_cast<int64_t>(items.Count(static_cast<int64_t>(ItemID::FreeAutoTicket)) ? ItemID::FreeAutoTicket : ItemID::PaidAutoTicket);
      if (songs.AutoLeft() == 0 || items.Count(songs.ticket) == 0) throw Refusal{NoAutoLivesLeft};
      answer.userItems[static_cast<int32_t>(songs.ticket)] = static_cast<int32_t>(items.Change(songs.ticket, -1).itemNum);
      ++songs.autoLives;
    }
    if (UsesLegendPlay(songs, chart)) {
      if (songs.LegendLeft() == 0) throw Refusal{NoLegendLivesLeft};
      ++songs.legendLives;
    }
    // The price grows with the rate: a unit of 10 at rate 3 takes 30.
    PayForLive(call, songs, price, price.unit * rate);
    songs.boost = UseBoost(call, event, asked.boost.value_or(0), answer.userItems);
  }
  // Counts up before it is used, so the number differs from the last one. ResLiveResult accepts a
  // result only for the number kept in playing.
  songs.playing = answer.playId = ++songs.lastPlay;
  songs.startedAt = call.Now();
  answer.userStatus = PointsOf(status);
  answer.eventInfo = LivesOf(call, event);
}

OPERATION(ResLiveStageStart) { StartLive(call, static_cast<OpenEventType>(asked.eventType), asked, answer); }

// The rewards of the steps that were reached for the first time.
static void GiveSteps(
  Call& call, const LiveRewardMaster::List& steps, int64_t value, int32_t& given, std::vector<RewardItem>& list, Acquisition& gains) {
  // given refers to the record itself and rises with each step paid, so no step is paid twice.
  // With borders 100, 200 and 300, a value of 250 and rank 1 given, only rank 2 is paid. Steps
  // must come in rising rank, or a higher one would shut out those below it.
  for (auto* step : steps)
    if (step->Rank > given && value >= step->Border) {
      given = step->Rank;
      GiveOrSend(call, static_cast<RewardType>(step->RewardType), 0, step->RewardNum, gains, "ライブの報酬です。");
      auto& reward = list.emplace_back();
      reward.rewardType = step->RewardType;
      reward.rewardNum = step->RewardNum;
    }
}

// Each step of the total rate once.
static void GiveRateSteps(Call& call, Songs& songs, int64_t before, int64_t total, Acquisition& gains) {
  // Steps at or below the total before the live count as done, even if rewardedRating is lower.
  // With 120 before and 210 after, borders 150 and 200 are paid and 120 is not.
  auto given = std::max(songs.rewardedRating, before);
  for (auto& step : TotalRateRewardMaster::Load())
    if (step.Border > given && step.Border <= total)
      GiveOrSend(call, static_cast<RewardType>(step.RewardType), step.RewardId, step.RewardNum, gains, "レートの報酬です。");
  // Kept as a maximum, so a total that falls and rises again does not pay the same steps twice.
  songs.rewardedRating = std::max(given, total);
}

// All that the start of the live has taken.
static void GiveBack(Call& call, Songs& songs, Acquisition& gains) {
  auto price = PriceOfLive(static_cast<OpenEventType>(songs.event), ChartUtility::GetCategoryByChartId(songs.chart));
  // A negative count turns the payment into a return, by the same price and rate as at the start.
  PayForLive(call, songs, price, -price.unit * songs.rate);
  if (songs.ticket) {
    Give(call, RewardType::Item, songs.ticket, 1, gains);
    // A new day may have set the counter to 0 in the meantime, hence the lower bound.
    songs.autoLives = std::max<int64_t>(songs.autoLives - 1, 0);
  }
  if (songs.boost) Give(call, RewardType::Item, BoostItemOf(static_cast<OpenEventType>(songs.event)), songs.boost, gains);
  // A live that was given up has changed no rating, so this gives the same answer as when the play
  // was counted.
  if (UsesLegendPlay(songs, songs.chart)) songs.legendLives = std::max<int64_t>(songs.legendLives - 1, 0);
  Tell(call, gains);
}

// The live that is over, as it was begun.
struct SungLive {
  explicit SungLive(const Songs& songs)
    : musicId(ChartUtility::GetMusicIdByChartId(songs.chart)),
      difficulty(ChartUtility::GetDifficultyByChartId(songs.chart)),
      category(ChartUtility::GetCategoryByChartId(songs.chart)),
      mode(static_cast<LivePlayMode>(songs.mode)),
      chart(LiveMusicDifficultyMaster::GetByPK(musicId, difficulty)),
      isMedley(ChartUtility::IsMedley(category)),
      level(chart ? chart->Level : difficulty * 5) {}
  // Members are initialised in this order whatever the constructor lists: chart needs musicId and
  // difficulty, and level needs chart. Moving them would read values that are not set yet.
  int32_t musicId, difficulty;
  ChartCategory category;
  LivePlayMode mode;
  const LiveMusicDifficultyMaster* chart;       // a medley has none
  bool isMedley;
  // Without a chart it is five times the difficulty: difficulty 4 counts as level 20.
  int32_t level;
};

// Every note perfect is worth more than the chart's level, by MaxOverRating; two in a hundred missed, the level itself.
static int64_t RatingOf(const SungLive& live, const LiveOutcome& outcome) {
  // Measured against all notes of the chart, so those that were not reached count as missed. A
  // medley has only the notes that were told.
  auto total = live.chart ? live.chart->Notes : outcome.NoteCount();
  if (total <= 0) return 0;
  auto& notes = outcome.notes;
  // The first three kinds of notes count 1, 0.8 and 0.5, the rest nothing. The share is held at 1,
  // since the counts told may exceed the chart's.
  double one = RatingNumber::Magnification(),
         reached = std::min((static_cast<double>(notes[0]) + 0.8 * static_cast<double>(notes[1]) + 0.5 * static_cast<double>(notes[2])) /
             static_cast<double>(total),
           1.0);
  // At level 20 a share of 0.49 gives 10, 0.98 gives 20, and 0.99 gives 20 plus half of
  // MaxOverRating.
  double rating =
    reached < 0.98 ? live.level * reached / 0.98 : live.level + (reached - 0.98) / 0.02 * GetValue(ConfigLiveStage::MaxOverRating);
  return static_cast<int64_t>(rating * one);
}

static void KeepBest(const SungLive& live, const LiveOutcome& outcome, int64_t rating, SongRecord& record) {
  // Clears count in every mode that gets here, including automatic and skipped lives, while the
  // best values below need a live played normally.
  ++record.clear;
  if (live.mode == LivePlayMode::Normal && live.chart) {
    record.score = std::max(record.score, static_cast<int32_t>(outcome.score));
    record.combo = std::max(record.combo, static_cast<int32_t>(outcome.combo));
    record.rating = std::max(record.rating, rating);
  }
  // This record is the temporary one from Settle; it only carries the rating on to TellScore.
  if (live.isMedley && live.mode != LivePlayMode::Auto) record.rating = rating;
}

static void GiveChartSteps(Call& call, const SungLive& live, SongRecord& record, LiveResultRewardNetworkModel& reward, Acquisition& gains) {
  if (!live.chart) return;
  auto steps = LiveRewardMaster::GetRewardListDictionary(live.musicId, live.difficulty);
  // Reads the record after KeepBest has updated it. The lists are in the order score, combo,
  // clears.
  GiveSteps(call, steps[0], record.score, record.scoreRank, reward.scoreRewardList, gains);
  GiveSteps(call, steps[1], record.combo, record.comboRank, reward.comboRewardList, gains);
  GiveSteps(call, steps[2], record.clear, record.clearRank, reward.clearRewardList, gains);
}

// What every live brings: experience and money, and friend points from the guest.
static void GiveEarnings(
  Call& call, const Songs& songs, int32_t level, RelationType guest, LiveResultRewardNetworkModel& reward, Acquisition& gains) {
  // At level 20 and rate 2 this is 60 experience, and 1400 money before WithWeekend.
  reward.earnedExp = static_cast<int32_t>((10 + level) * songs.rate);
  reward.earnedMoney = WithWeekend(static_cast<int32_t>((300 + level * 20) * songs.rate), call.Now());
  // The rate does not multiply friend points, and a guest who is not a known neighbour brings
  // none.
  reward.earnedFriendPoint = FindNeighbour(songs.guest) ? FriendPointsOf(guest == RelationType::Friend) : 0;
  for (auto [type, earned] : {std::pair{RewardType::Money, reward.earnedMoney}, {RewardType::FriendPoint, reward.earnedFriendPoint}})
    if (earned) GiveOrSend(call, type, 0, earned, gains, "ライブの報酬です。");
  GiveExperience(call, reward.earnedExp, gains);
}

// All that a cleared live brings: for its chart, to the player, to her idols and to the event.
static void GiveRewards(
  Call& call, const SungLive& live, const LiveOutcome& outcome, RelationType guest, SongRecord& record, ResLiveResult& answer) {
  auto& songs = call.State<Songs>();
  // This and the battle stage are read before KeepBest changes the records; later there would be
  // no difference left to reward or to announce.
  auto totalBefore = songs.TotalRating();
  bool hadBattleStage = HasBattleStage(call);
  answer.transition.push_back(LiveResultTransitionId::Reward);
  auto& gains = answer.acquisition.emplace();
  auto& reward = answer.reward.emplace();
  songs.medleys += live.isMedley;
  auto rating = RatingOf(live, outcome);
  KeepBest(live, outcome, rating, record);
  GiveChartSteps(call, live, record, reward, gains);
  GiveEarnings(call, songs, live.level, guest, reward, gains);
  // The new total is taken after KeepBest, so the live just sung is in it.
  GiveRateSteps(call, songs, totalBefore, songs.TotalRating(), gains);
  GrowInLive(call, songs.unit, songs.rate, answer);
  // Announced only by the live that opened it, as the condition already holds before later ones.
  if (!hadBattleStage && HasBattleStage(call))
    answer.featureReleases.push_back(
      {.type = static_cast<int64_t>(ReleaseType::Function), .id = ReleaseConditionMaster::BattleStageReleaseId});
  // What nobody has sung is no record, and fulfils no mission.
  EndEventLive(call, songs, live.mode == LivePlayMode::Auto ? LiveOutcome{.isCleared = true} : outcome, live.level, rating, answer);
  // Comes after EndEventLive, because it applies only if that has left the event part of the
  // answer empty.
  if (!answer.eventInfo && IsOrdinary(live.category)) SingInRace(call, songs.rate, answer);
}

// How the player stands before the live, and after it.
struct SongStanding {
  SongStanding(const Songs& songs, const SongRecord& record)
    : record(record), total(songs.TotalRating()), isLimited(UsesLegendPlay(songs, songs.chart)) {}
  // A copy, not a reference: the standing before the live must survive the changes made to the
  // record.
  SongRecord record;
  int64_t total;
  bool isLimited;                               // the chart can be sung a few times a day
};
static LiveResultScoreNetworkModel TellScore(const Songs& songs, bool isMedley, const SongStanding& before, const SongStanding& after) {
  LiveResultScoreNetworkModel score{.legendPlayableCount = static_cast<int32_t>(songs.LegendLeft()),
    .legendNewlyReleased = before.isLimited && !after.isLimited,
    .liveRecordDiff = LiveResultLiveRecordDiffNetworkModel{.before = before.record.ForResult(), .after = after.record.ForResult()}};
  auto rating = after.record.rating;
  // A medley is outside the total rating, so those fields stay empty, and a rating of 0 is sent as
  // no rating.
  if (isMedley) score.ratingInfo = RatingInfo{.rating = rating ? std::optional(rating) : std::nullopt, .ratingDiff = 0};
  else
    score.ratingInfo = RatingInfo{.rating = rating,
      .ratingDiff = rating - before.record.rating,
      .totalRating = after.total,
      .totalRatingDiff = after.total - before.total};
  return score;
}

// What a live that is over brings, and the whole answer about it.
static void Settle(Call& call, const LiveOutcome& outcome, ResLiveResult& answer) {
  auto& songs = call.State<Songs>();
  SungLive live(songs);
  bool isPractice = live.mode == LivePlayMode::Practice;
  auto guest = Friends::Of(call).RelationTo(songs.guest);
  SongRecord none;                              // a medley has no record
  // The index operator creates the record if the chart is sung for the first time.
  auto& record = live.isMedley ? none : songs.records[Songs::KeyOf(live.musicId, live.difficulty)];
  // Has to be taken before GiveRewards; the second standing, made for TellScore, shows the
  // difference.
  SongStanding before(songs, record);
  answer.transition = {LiveResultTransitionId::Score};
  // Practice, failure, and a chart without a master row that is no medley bring nothing here, yet
  // the rest of the answer is still filled in.
  if (outcome.isCleared && !isPractice && (live.chart || live.isMedley)) GiveRewards(call, live, outcome, guest, record, answer);
  // Given up before the first note, as when a chart cannot be played here: it costs nothing.
  if (outcome.isGivenUp && !isPractice && outcome.notes == std::array<int64_t, 5>{}) GiveBack(call, songs, answer.acquisition.emplace());
  // Also whoever has lost may try again, and reads what she has for it.
  auto event = static_cast<OpenEventType>(songs.event);
  // Filled in only if the rewards have not already set it, so an event's own result is not
  // overwritten.
  if (!answer.eventInfo)
    if (auto lives = LivesOf(call, event)) static_cast<EventInfo&>(answer.eventInfo.emplace()) = std::move(*lives);
  answer.score = TellScore(songs, live.isMedley, before, SongStanding(songs, record));
  answer.remainingAutoCount = songs.AutoLeft();
  answer.relationType = static_cast<int64_t>(guest);
  answer.liveResourceInfo = Told(PriceOfLive(event, live.category));
}

OPERATION(ResLiveResult) {
  auto& songs = call.State<Songs>();
  if (asked.play == -1) {                       // only tried: nothing is kept
    answer.transition = {LiveResultTransitionId::Score};
    answer.score.emplace().liveRecordDiff =
      LiveResultLiveRecordDiffNetworkModel{.before = SongRecord().ForResult(), .after = SongRecord().ForResult()};
    return;
  }
  // The number must be that of the live now running. 0 means none is, and is refused even if the
  // request also says 0.
  if (songs.playing == 0 || asked.play != songs.playing) throw Refusal{LiveIsOver};
  // Cleared before anything is given, so the same result sent again is refused. The old number is
  // still needed to recognise the room.
  auto playId = std::exchange(songs.playing, 0);
  auto& rooms = call.State<Rooms>();
  bool isTogether = playId == rooms.together.playId, isAgainst = playId == rooms.against.playId;
  Recover(call.State<UserStatus>(), call.Now());
  auto result = static_cast<LiveResultType>(asked.result);
  // Stopping in a room does not count as giving up, so nothing is returned for it.
  LiveOutcome outcome{.isCleared = result == LiveResultType::Success,
    .isGivenUp = result == LiveResultType::Stop && !isTogether && !isAgainst,
    .score = Reached(asked.score),
    .combo = Reached(asked.combo),
    .tension = Reached(asked.tension),
    .notes = Reached(asked.notes)};
  // In a room nobody loses, but whoever has only stood there has not cleared the song: she has what the room brings to all, no more.
  bool wasIdle = (isTogether || isAgainst) && outcome.IsUntouched();
  // Must precede Settle, which gives the rewards of a cleared live by this flag.
  if (wasIdle) outcome.isCleared = false;
  Settle(call, outcome, answer);
  // Settle has not created an acquisition in this case, so this gives the answer an empty one
  // without overwriting anything.
  if (wasIdle) answer.acquisition.emplace();
  if (ChartUtility::GetCategoryByChartId(songs.chart) == ChartCategory::Tutorial) {
    // A cleared tutorial song moves the player on; after a failed one the step stays, and the song
    // can be started again.
    if (outcome.isCleared) GoTo(call, TutorialId::MainResourceDownload);
    return;
  }
  if (isTogether) TellTogether(call, asked, answer);
  else if (isAgainst) TellAgainst(call, asked, answer);
  else if (outcome.isCleared && songs.mode != static_cast<int64_t>(LivePlayMode::Practice)) answer.limitedShop = BringLimitedShop(call);
}

// With whom a live is skipped: her appeal unit, or the first that has a leader.
static int64_t UsualUnit(Call& call) {
  const UserUnitNetworkModel* usual = nullptr;
  // The first unit with a leader is taken, and a later appeal unit with a leader replaces it. With
  // no such unit the result is 0.
  for (auto& unit : call.State<Units>().units)
    if (unit.GetLeader(UnitGroupId::First) && (!usual || unit.IsAppeal())) usual = &unit;
  return usual ? usual->userUnitId : 0;
}

// The best song once more, without playing it.
OPERATION(ResLiveSkip) {
  auto& songs = call.State<Songs>();
  Recover(call.State<UserStatus>(), call.Now());
  songs.BeginDay(call.Now());
  auto best = songs.records.end();
  // The highest score among cleared charts. Of equal scores the first one found stays, as the
  // comparison is strict.
  for (auto it = songs.records.begin(); it != songs.records.end(); ++it)
    if (it->second.clear > 0 && (best == songs.records.end() || it->second.score > best->second.score)) best = it;
  if (best == songs.records.end()) throw Refusal{NotClearedYet};
  if (songs.SkipsLeft() <= 0) throw Refusal{NoSkipsLeft};
  auto rate = asked.cpConsumeRate;
  if (rate < 1 || rate > maxSkipRate) throw Refusal{CannotBoost};
  ++songs.skips;

  // Takes the key apart again: 1234 becomes song 123 and difficulty 4.
  auto musicId = static_cast<int32_t>(best->first / 10), difficulty = static_cast<int32_t>(best->first % 10);
  // A live begun earlier and not yet reported can no longer be finished after this.
  songs.playing = 0;
  songs.startedAt = call.Now();
  songs.event = static_cast<int32_t>(EventAtHome(call));
  call.State<Events>().shown = songs.event;        // the songs chosen after it are the event's too
  // A skip takes no boost, ticket or guest, so what an earlier live left in these fields must go
  // before Settle reads them.
  songs.boost = songs.ticket = 0;
  songs.guest = 0;
  songs.rate = rate;
  songs.unit = UsualUnit(call);
  // With this mode KeepBest counts one more clear but leaves score, combo and rating alone.
  songs.mode = static_cast<int64_t>(LivePlayMode::Skip);
  songs.chart = ChartUtility::CreateChartId(musicId, static_cast<Difficulty>(difficulty), ChartCategory::Normal);
  PayForLive(call, songs, {LiveResourceType::NormalCp, liveCost, rate}, liveCost * rate);
  auto& record = best->second;
  // The record's own best values stand in for a played result, so the rewards take the same path
  // as after a cleared live.
  Settle(call, {.isCleared = true, .score = record.score, .combo = record.combo}, answer);
  // Built after Settle, so it includes the new clear and any step just reached.
  answer.skipInfo = LiveResultSkipInfoNetworkModel{.score = record.score,
    .combo = record.combo,
    .rank = record.scoreRank,
    .musicId = musicId,
    .difficulty = difficulty,
    .category = static_cast<int32_t>(ChartCategory::Normal),
    .record = record.Best(),
    .reward = record.Rewards(),
    .rating = static_cast<uint32_t>(record.rating)};
}

}
