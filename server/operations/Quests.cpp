// The missions of the quest lives: four kinds, in steps, from easy to master; others that change; and a few for good players.
#include "server/EventLives.h"
#include "engine/core/Random.h"
#include "foundation/text/NumberExtension.h"
#include "server/Events.h"
#include "server/Presents.h"
#include "server/WorldTable.h"
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// Levels 1 to 3 are climbed in the main missions; level 4 is reached when all of those are done.
static constexpr int64_t steps = 3, chanceLevel = 3, masterLevel = 4;
// The numbers are the hundreds digit of a slot and so part of mission ids and saved progress.
enum Category { Main = 1, Challenge = 2, Chance = 3, Master = 4 };
enum State { Open = 0, Achieved = 1, JustNow = 2 };

// The target of a mission is unit times hardness; it fills the gap in the text, and value reads
// the figure to compare with it.
struct Genre {
  const char *name, *text;
  int64_t unit;
  int64_t (*value)(const LiveOutcome&);
};
// The place in this array, counted from 1, is the genre number in slots. Changing the order would
// hand saved progress to another kind.
static constexpr Genre genres[]{{"スコア", "1回のライブで、スコア{}以上", 50'000, [](auto& live) { return live.score; }},
  {"テンション", "テンションを{}以上のこしてクリア", 60, [](auto& live) { return live.tension; }},
  {"コンボ", "1回のライブで、{}コンボ以上", 50, [](auto& live) { return live.combo; }},
  {"判定", "1回のライブで、PERFECTを{}回以上", 40, [](auto& live) { return live.notes[0]; }}};

struct QuestTrial {
  RECORD(QuestTrial, Engine::NoBase)
  FIELD(id, std::string);
  FIELD(worst, Evaluation) = Evaluation::None;  // nothing below this judgement
  FIELD(coins, int64_t) = 0;
  FIELD(text, std::string);
  RECORD_END
};

struct Quests {
  // One player's progress in a round. Levels and completeness are worked out from the steps done
  // and not stored, so they cannot disagree with them.
  RECORD(Quests, Engine::NoBase)
  FIELD(nth, int32_t) = 0;
  FIELD(done, Engine::OrderedMap<int32_t, int64_t>);             // steps, by SlotOf
  FIELD(fresh, std::vector<int32_t>);           // slots whose last step the player has not seen achieved yet
  // One number for each genre, at genre - 1.
  FIELD(chances, std::vector<int64_t>);         // how hard the changing ones are, and those of the next set
  FIELD(nextChances, std::vector<int64_t>);
  FIELD(trials, std::vector<std::string>);
  FIELD(freshTrials, std::vector<std::string>);
  FIELD(laps, int64_t) = 0;
  FIELD(changes, Tally);
  FIELD(rating, int64_t) = 0;                   // when the event began
  FIELD(knowsChances, bool) = false;
  FIELD(knowsMaster, bool) = false;
  FIELD(before, std::vector<Quests>);
  RECORD_END

  static int32_t SlotOf(int64_t category, int64_t level, int64_t genre) {
    // One decimal digit each for level and genre, so both must stay below 10. Main, level 2, genre
    // 3 is 123; the code below takes it apart again by division.
    return static_cast<int32_t>(category * 100 + level * 10 + genre);
  }
  int64_t Done(int32_t slot) const {
    auto found = done.find(slot);
    return found == done.end() ? 0 : found->second;
  }
  // Every genre must have all 3 steps, or the single one of a changing mission.
  bool IsComplete(int64_t category, int64_t level) const {
    for (int64_t genre = 1; genre <= std::ssize(genres); ++genre)
      if (Done(SlotOf(category, level, genre)) < (category == Chance ? 1 : steps)) return false;
    return true;
  }
  int64_t Level() const {
    int64_t level = 1;
    while (level < masterLevel && IsComplete(Main, level)) ++level;
    return level;
  }
  bool HasChances() const { return Level() >= chanceLevel; }
  // Rises with each change on the same day: 1000, then 2000, then 3000.
  int64_t ChangeCost(int64_t now) const { return 1000 * (changes.In(Period::Day, now) + 1); }
};

static std::vector<int64_t> DrawChances() {
  std::vector<int64_t> chances;
  for (size_t i = 0; i < std::size(genres); ++i) chances.push_back(Engine::Random::Shared().Range(int64_t{1}, int64_t{10}));
  return chances;
}
// Takes the chances by value, because HaveSeen passes nextChances, which is overwritten here. The
// new set starts with nothing achieved and nothing fresh.
static void DealChances(Quests& quests, std::vector<int64_t> chances) {
  quests.chances = std::move(chances);
  quests.nextChances = DrawChances();
  std::erase_if(quests.fresh, [](int32_t slot) { return slot / 100 == Chance; });
  for (int64_t genre = 1; genre <= std::ssize(genres); ++genre) quests.done[Quests::SlotOf(Chance, 0, genre)] = 0;
}

// The one way to the player's Quests. A new round gets its rating and chances here, before
// anything indexes the chances.
static Quests& QuestsOf(Call& call) {
  auto& quests = call.State<Quests>();
  if (GoToRound(quests, RoundAt(EventOf(OpenEventType::QstLive), call.Now()).nth)) {
    quests.rating = call.State<Songs>().TotalRating();
    DealChances(quests, DrawChances());
  }
  return quests;
}

static const EventDetails questEvent(OpenEventType::QstLive, {.top = [](Call& call, ResEventTop& answer) {
  QuestsOf(call);                               // with her rate from before her first song
  answer.parallelEventInfo = Beside(OpenEventType::Vslive, false);
}});

// ---- one mission. Its id is that of its slot, then its step; for those that change, the number of the set.

static int64_t HardnessOf(const Quests& quests, int32_t slot, int64_t step) {
  // For changing missions the step does not mean progress: 1 is the current set, 2 the one to
  // follow.
  if (slot / 100 == Chance) return (step == 1 ? quests.chances : quests.nextChances)[slot % 10 - 1];
  // Counts on across levels: level 2, step 1 is 4 and level 4, step 3 is 12. For the score this
  // means 200,000 and 600,000.
  return (slot / 10 % 10 - 1) * steps + step;
}
static RewardItem Prize(RewardType type, int64_t count) { return {.rewardType = static_cast<int64_t>(type), .rewardNum = count}; }
static const RewardItem allTrials = Prize(RewardType::ZenithCoin, 50);
static RewardItem PrizeOf(const Quests& quests, int32_t slot, int64_t step) {
  return Prize(RewardType::Money, 500 * HardnessOf(quests, slot, step));
}
// For completing a whole level or set. Changing missions come first, since their level is 0;
// levels 2, 3 and 4 bring 40, 60 and 80 coins.
static RewardItem PrizeFor(int64_t category, int64_t level) {
  if (category == Chance) return Prize(RewardType::EventPoint, 300);
  if (level == 1)
    return {
      .rewardType = static_cast<int64_t>(RewardType::Item), .rewardId = static_cast<int64_t>(ItemID::QstLivePointBoost), .rewardNum = 3};
  return Prize(RewardType::ZenithCoin, 20 * level);
}
// Slot 123 at step 2 is 1232. For changing missions the last digit runs from 1 to 9 and round
// again with the laps, so that the current set and the next one never share an id: after 8 laps
// they end in 9 and 1.
static std::string IdOf(const Quests& quests, int32_t slot, int64_t step) {
  return std::to_string(slot * 10 + (slot / 100 == Chance ? (quests.laps + step - 1) % 9 + 1 : step));
}

// Event points go to the event; anything else goes through GiveOrSend, so that a prize without
// room ends up as a present instead of being lost.
static void GivePrize(Call& call, const RewardItem& prize, Acquisition& gains) {
  EventInfo info;
  auto type = static_cast<RewardType>(prize.rewardType);
  if (type == RewardType::EventPoint)
    GivePoints(call, EventOf(OpenEventType::QstLive), {.basic = prize.rewardNum, .bonus = 0, .isTold = false}, info, gains);
  else GiveOrSend(call, type, prize.rewardId, prize.rewardNum, gains, "ミッションの報酬です。");
}

// Takes the slot on, with everything that this brings.
static void Achieve(Call& call, Quests& quests, int32_t slot, int64_t count, Acquisition& gains) {
  auto& done = quests.done[slot];
  // Each step pays its own prize, so skipping three at once brings the same money as playing them.
  for (; count > 0; --count) GivePrize(call, PrizeOf(quests, slot, ++done), gains);
  if (std::ranges::find(quests.fresh, slot) == quests.fresh.end()) quests.fresh.push_back(slot);
  int64_t category = slot / 100, level = slot / 10 % 10;
  // Callers come only with a slot that still has steps open and a count of at least 1. This keeps
  // the prize for the level from being paid twice.
  if (quests.IsComplete(category, level)) GivePrize(call, PrizeFor(category, level), gains);
}

// ---- what the player sees

using ShownMissions = Engine::OrderedMap<std::string, ResQstliveMission>;

// Files the mission under its id, which is how the statuses refer to it. Every id in a status
// needs a call of this.
static void Show(const Quests& quests, int32_t slot, int64_t step, ShownMissions& missions) {
  int64_t genre = slot % 10;
  auto& kind = genres[genre - 1];
  auto& mission = missions[IdOf(quests, slot, step)];
  mission = {.genreId = genre,
    .reward = PrizeOf(quests, slot, step),
    .details = {{.title = kind.name,
      .description = fmt::format(fmt::runtime(kind.text), NumberExtension::ToCommaString(kind.unit * HardnessOf(quests, slot, step)))}}};
  if (slot / 100 != Chance) {
    mission.step = step;
    mission.maxStep = steps;
  }
}

static ResQstliveMissionStatus StatusOf(const Quests& quests, int32_t slot, ShownMissions& missions) {
  int64_t all = slot / 100 == Chance ? 1 : steps, done = quests.Done(slot);
  bool isFresh = std::ranges::find(quests.fresh, slot) != quests.fresh.end();
  // A fresh step stays current, so that the player sees it achieved, with the following one as
  // next. With 1 step done, current is 1 while fresh and 2 afterwards.
  int64_t current = isFresh || done == all ? done : done + 1;
  ResQstliveMissionStatus status{.currentId = IdOf(quests, slot, current), .status = isFresh ? JustNow : done == all ? Achieved : Open};
  Show(quests, slot, current, missions);
  // The next set of changing missions is shown only when all of the current set are done, since
  // only then does HaveSeen bring it in.
  if (current < all || (slot / 100 == Chance && quests.IsComplete(Chance, 0))) {
    status.nextId = IdOf(quests, slot, current + 1);
    Show(quests, slot, current + 1, missions);
  }
  return status;
}

// Counts steps, not missions: 4 genres of 3 steps make 12 a level.
static ResQstliveMainMissionInfo Ladder(const Quests& quests, int64_t category, int64_t first, int64_t last) {
  ResQstliveMainMissionInfo info;
  for (int64_t level = first; level <= last; ++level) {
    auto& status = info.statuses[level];
    for (int64_t genre = 1; genre <= std::ssize(genres); ++genre) {
      auto slot = Quests::SlotOf(category, level, genre);
      status.statuses[genre] = StatusOf(quests, slot, info.missions);
      status.achievedCount += quests.Done(slot);
      status.missionCount += steps;
    }
    status.reward = PrizeFor(category, level);
  }
  return info;
}

// A template because the list and the shuffle answer with different types that share these fields.
template<class T> static void ShowChances(Call& call, const Quests& quests, T& answer) {
  for (int64_t genre = 1; genre <= std::ssize(genres); ++genre)
    answer.statuses[genre] = StatusOf(quests, Quests::SlotOf(Chance, 0, genre), answer.missions);
  answer.reward = PrizeFor(Chance, 0);
  answer.completeCount = quests.laps;
  answer.costForShuffle = quests.ChangeCost(call.Now());
}

static void ShowAll(Call& call, Quests& quests, ResQstliveList& answer) {
  answer.main = Ladder(quests, Main, 1, masterLevel - 1);
  ShowChances(call, quests, answer.random.emplace());
  // The exchange makes this true once only. Showing therefore changes the state, and its answer
  // must reach the player.
  if (quests.HasChances()) answer.randomNewlyReleased = !std::exchange(quests.knowsChances, true);
  if (quests.Level() == masterLevel) {
    answer.master = Ladder(quests, Master, masterLevel, masterLevel);
    answer.masterNewlyReleased = !std::exchange(quests.knowsMaster, true);
  }
  auto& info = answer.challenge.emplace();
  for (auto& trial : TableOf<QuestTrial>()) {
    info.missions[trial.id] = {
      .genreId = 4, .reward = Prize(RewardType::ZenithCoin, trial.coins), .details = {{.title = "チャレンジ", .description = trial.text}}};
    info.order.push_back(trial.id);
  }
  info.rewards = {allTrials};
  info.initialRating = quests.rating;
  info.achievedIds = quests.trials;
  info.newlyAchievedIds = quests.freshTrials;
}

// Achievements are new once. A set of changing missions that is complete makes room for the next one.
static void HaveSeen(Quests& quests) {
  quests.fresh.clear();
  quests.freshTrials.clear();
  if (!quests.IsComplete(Chance, 0)) return;
  ++quests.laps;
  // The set already shown as next becomes the current one, so what the player was promised does
  // not change.
  DealChances(quests, quests.nextChances);
}

OPERATION(ResQstliveList) {
  auto& quests = QuestsOf(call);
  ShowAll(call, quests, answer);
  // Only after showing: this clears the fresh marks and may replace the set that the answer
  // describes.
  HaveSeen(quests);
}

OPERATION(ResQstliveShuffle) {
  NeedOpen(call, EventOf(OpenEventType::QstLive));
  auto& quests = QuestsOf(call);
  // Paid before the change is counted, as counting it raises the price.
  Pay(call, RewardType::Money, 0, quests.ChangeCost(call.Now()));
  quests.changes.Add(Period::Day, call.Now());
  // Draws the current and the next set anew. The laps stay, and with them the mission ids.
  DealChances(quests, DrawChances());
  ShowChances(call, quests, answer);
  answer.userStatus = UserStatusForQstLiveShuffle{.money = call.State<UserStatus>().money};
}

OPERATION(ResQstliveSkip) {
  NeedOpen(call, EventOf(OpenEventType::QstLive));
  auto& quests = QuestsOf(call);
  int64_t id = 0, category = asked.category;
  Engine::ReadText(Engine::TypeOf<int64_t>(), &id, asked.missionId);
  // Clamped so that any number from the client fits a slot; whatever matches no open mission is
  // refused below.
  auto slot = static_cast<int32_t>(std::clamp<int64_t>(id / 10, 0, 999));
  int64_t level = slot / 10 % 10, genre = slot % 10, step = id % 10, all = category == Chance ? 1 : steps;
  // The last digit is the number of the set here, not a step. An id from any other set gives step
  // 0, which never equals done + 1.
  if (category == Chance) step = asked.missionId == IdOf(quests, slot, 1);
  // Only the player's present main level can be skipped, and never the master level.
  bool isOpen = category == Chance ? level == 0 && quests.HasChances() : category == Main && level == quests.Level() && level < masterLevel;
  if (slot / 100 != category || !isOpen || genre < 1 || genre > std::ssize(genres) || step != quests.Done(slot) + 1 || step > all)
    throw Refusal{QuestCannotBeSkipped};
  // With skipAll from step 2 of 3, the count is 2, and as many tickets are due.
  int64_t count = asked.skipAll ? all - step + 1 : 1;
  auto& gains = answer.acquisition.emplace();
  auto free = static_cast<int64_t>(ItemID::FreeAutoTicket), paid = static_cast<int64_t>(ItemID::PaidAutoTicket);
  // Free tickets go first, paid ones cover the rest: 1 free ticket and a count of 3 cost 1 free
  // and 2 paid.
  auto freeCount = std::min(Owned(call, RewardType::Item, free), count);
  if (freeCount) Pay(call, RewardType::Item, free, freeCount, &gains);
  if (freeCount < count) Pay(call, RewardType::Item, paid, count - freeCount, &gains);
  Achieve(call, quests, slot, count, gains);
  ShowAll(call, quests, answer);
  if (category == Main)
    for (; step <= all && asked.skipAll; ++step) Show(quests, slot, step, answer.main->missions);
  HaveSeen(quests);
}

OPERATION(ResQstliveItem) { RefillStamina(call, EventOf(OpenEventType::QstLive), ItemEffectType::MelodicEnergy, asked, answer); }

// One live takes each kind one step on.
void EndQuestLive(Call& call, const LiveOutcome& outcome, ResLiveResult& answer) {
  // The caller must have filled answer.acquisition and answer.eventInfo, as both are dereferenced
  // here.
  auto& quests = QuestsOf(call);
  auto& gains = *answer.acquisition;
  // Fixed before anything is achieved, like the range of categories in the loop below. A live that
  // completes a level does not count for what it opens.
  auto level = quests.Level();
  for (auto [category, all] : {std::pair(level == masterLevel ? Master : Main, steps), {Chance, quests.HasChances() ? 1 : 0}})
    for (int64_t genre = 1; genre <= std::ssize(genres); ++genre) {
      auto slot = Quests::SlotOf(category, category == Chance ? 0 : level, genre);
      auto& kind = genres[genre - 1];
      // The check of done comes first: for a finished changing mission, done + 1 would read the
      // hardness of the next set.
      if (auto done = quests.Done(slot); done < all && kind.value(outcome) >= kind.unit * HardnessOf(quests, slot, done + 1))
        Achieve(call, quests, slot, 1, gains);
    }
  for (auto& trial : TableOf<QuestTrial>()) {
    int64_t played = 0, worse = 0;
    // Notes are counted by judgement, with later places worse. If worst stands at 1, counts of 90,
    // 10, 0 and 0 pass, and a single note in the third place fails.
    for (size_t i = 0; i < outcome.notes.size(); ++i) (i > static_cast<size_t>(trial.worst) ? worse : played) += outcome.notes[i];
    // A live without any counted note achieves nothing, and a trial pays only once.
    if (worse || !played || std::ranges::find(quests.trials, trial.id) != quests.trials.end()) continue;
    quests.trials.push_back(trial.id);
    quests.freshTrials.push_back(trial.id);
    Give(call, RewardType::ZenithCoin, 0, trial.coins, gains);
    // Reached only right after a new trial was added, so the prize for all of them comes with the
    // last one.
    if (quests.trials.size() == TableOf<QuestTrial>().size()) GivePrize(call, allTrials, gains);
  }
  ShowAll(call, quests, answer.eventInfo->qstliveInfo.emplace());
  HaveSeen(quests);
}

}
