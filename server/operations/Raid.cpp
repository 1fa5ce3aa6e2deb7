// The raid: boards that are walked for charisma, and the bosses that wait there. Others lend a hand when they are asked,
// and ask for one themselves.
#include "server/Campaigns.h"
#include "server/CardFight.h"
#include "server/Events.h"
#include "server/Growth.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Stories.h"
#include "engine/core/Random.h"
#include "battle/scene/BattleRecord.h"
#include "events/board/RaidMasters.h"
#include "foundation/Scene.h"
#include "foundation/Sounds.h"
#include "net/messages/Raid.h"
#include "storage/SystemConfigMaster.h"

namespace Server::RaidEvent {

using namespace NetworkModel;
using Kind = RaidSquareMaster::Kind;

// Keeps one player's raid for the current round of the event and answers the client's requests
// about its map, its bosses and the points won from them. Nothing runs in the background:
// operations go first through CatchUpInRaid, directly or by way of BossOf, which works out from
// the clock what helpers have done and whether somebody else calls. Walking a board lets bosses
// appear, battles and helpers wear them down, and Beaten turns a victory into a waiting reward
// that ResRaidPointGet later pays into the purse. References to a boss point into the stored
// vector, so they hold only until it grows or shrinks.
struct RaidHelper {
  RECORD(RaidHelper, Engine::NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(damage, int64_t) = 0;
  RECORD_END
};
// Whether she is open, won or lost is not stored but read from hp and endTime: hp of 0 means
// beaten, by whomever, and hp left at endTime means that she got away. Whoever changes hp must
// keep 0 for a real defeat.
struct RaidBoss {
  RECORD(RaidBoss, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(party, int32_t) = 0;
  FIELD(hp, int64_t) = 0;
  FIELD(maxHp, int64_t) = 0;
  FIELD(endTime, int64_t) = 0;                 // of the fight: she leaves then, or was beaten
  FIELD(finder, int64_t) = 0;                  // who met it first
  FIELD(damage, int64_t) = 0;                  // done by the player
  // Decides whether she takes up one of the maxFights places, and whether the player shares in a
  // victory that helpers bring about.
  FIELD(hasFought, bool) = false;
  FIELD(asked, int64_t) = 0;                   // bits: friends, everybody
  // Set by the first request alone. The minutes of the helpers are counted from here, so a second
  // request does not start them again.
  FIELD(askedAt, int64_t) = 0;
  FIELD(helpers, std::vector<RaidHelper>);
  RECORD_END
  bool IsOpen(int64_t now) const { return hp > 0 && now < endTime; }
};
// The square on which the player stands, from 1 on, and how often she reached the goal. Pages and
// rare boards open by clears, not by square.
struct RaidBoardState {
  RECORD(RaidBoardState, Engine::NoBase)
  FIELD(square, int64_t) = 1;
  FIELD(clears, int64_t) = 0;
  RECORD_END
};
struct Raid {
  RECORD(Raid, Engine::NoBase)
  FIELD(nth, int32_t) = 0;                     // the event's round
  FIELD(boards, Engine::OrderedMap<int32_t, RaidBoardState>);
  FIELD(bosses, std::vector<RaidBoss>);
  FIELD(lastBoss, int64_t) = 0;
  FIELD(wins, int64_t) = 0;
  FIELD(lastCall, int64_t) = 0;                // when others asked for help
  FIELD(waiting, std::vector<RaidPointReward>);              // points that wait to be collected
  FIELD(before, std::vector<Raid>);
  RECORD_END
};

static constexpr int64_t maxDiscovered = 5, maxFights = 5, history = 20;
// In seconds, but for the last: so many helpers come for one kind of request, and twice as many,
// six, when both friends and everybody were asked.
static constexpr int64_t bossTime = 2 * 3600, callInterval = 1800, helpInterval = 60, helpers = 3;
static constexpr int64_t friends = 1, everybody = 2;
static const char* const background = "bg_004.jpg";

static const Event& TheRaid() { return EventOf(OpenEventType::Raid); }

// ---- bosses

// She lasts for several battles, the stronger the longer.
static FightingUnit UnitOf(const RaidBossPartyMaster& party) {
  auto unit = BossUnit(party);
  // Level 10 gives 195 + 30 = 225. Appear takes the stored hp from this unit and
  // ResRaidBattleResult fights against the same one, so both have to build it here, or the stored
  // hp would belong to another scale.
  unit.Strengthen(195 + party.BossLevel * 3, 0);
  return unit;
}

// Stronger ones come with the wins. Then one in eight is rare, and at weekends as many come that are there only then. `name`: that one,
// whoever else would come.
static RaidBoss* Appear(Raid& raid, int64_t finder, int64_t now, std::string_view name = "") {
  auto& chance = Engine::Random::Shared();
  using enum RaidBossPartyMaster::RaidBossType;
  constexpr int64_t firstWins = 2;
  // With fewer than two wins luck is -1, which matches neither 0 nor 1 below and so leaves the
  // type at Normal. On weekdays a 1 falls back to Normal too.
  auto luck = raid.wins < firstWins ? -1 : chance.Range(int64_t{0}, int64_t{8});
  auto type = static_cast<int32_t>(luck == 0 ? Rare : luck == 1 && IsWeekend(now) ? Limited : Normal);
  auto parties = RaidBossPartyMaster::FindAll([=](auto& party) { return name.empty() ? party.BossType == type : party.PartyName == name; });
  // No party of the wanted type or name: any will do, so that a gap in the master data does not
  // leave the square empty. Only a master without parties yields nullptr.
  if (parties.empty()) parties = RaidBossPartyMaster::FindAll([](auto&) { return true; });
  if (parties.empty()) return nullptr;
  std::ranges::sort(parties, {}, &RaidBossPartyMaster::BossLevel);
  // Sorted by level, so one step up for two wins: 7 wins take index 3. The last one stays once the
  // list is used up; of three parties, 7 wins take index 2.
  auto party = parties[std::min<int64_t>(raid.wins / 2, std::ssize(parties) - 1)];
  auto hp = UnitOf(*party).HpInBattle();
  raid.bosses.push_back({.id = ++raid.lastBoss,
    .party = party->RaidBossPartyId,
    .hp = hp,
    .maxHp = hp,
    .endTime = std::min(now + bossTime, RoundAt(TheRaid(), now).end),
    .finder = finder});
  // Points into the vector, so the caller must be done with it before another boss is added or an
  // old one is erased.
  return &raid.bosses.back();
}

// Counts the win and queues the points. Finding a boss of level 5 and doing the most damage gives
// 100 + 150 + 50 = 300. It must run once for a boss, after the last damage was added to her,
// because the comparison with the helpers reads boss.damage. The higher count of wins also makes
// later bosses stronger.
static RaidPointReward Beaten(Call& call, Raid& raid, const RaidBoss& boss) {
  ++raid.wins;
  auto party = RaidBossPartyMaster::GetByPK(boss.party);
  RaidPointReward reward{
    .discoveryPoint = boss.finder == call.Me().id ? 100 : 0, .participantPoint = 100 + 10 * (party ? party->BossLevel : 1)};
  // A tie goes to the player, and without helpers the condition holds by itself, so whoever wins
  // alone gets these points too.
  if (std::ranges::all_of(boss.helpers, [&](auto& helper) { return helper.damage <= boss.damage; })) reward.mvpPoint = 50;
  reward.totalRaidPoint = reward.discoveryPoint + reward.participantPoint + reward.mvpPoint;
  raid.waiting.push_back(reward);
  return reward;
}

// One comes each minute after the player has asked, as long as there is something left to fight.
static void BringHelpers(Call& call, Raid& raid, RaidBoss& boss) {
  // A beaten boss ends here, which keeps Beaten from paying for her again at the next request.
  if (!boss.asked || boss.hp == 0) return;
  // Whole minutes since the request, at most 3 or 6: 150 seconds after asking gives 2. Time after
  // endTime does not count, so looking in late brings nobody who would have come after she had
  // left.
  auto arrived =
    std::min((std::min(call.Now(), boss.endTime) - boss.askedAt) / helpInterval, helpers * (boss.asked == (friends | everybody) ? 2 : 1));
  while (std::ssize(boss.helpers) < arrived && boss.hp > 0) {
    // Chosen by the boss's number and the place in the list, not by chance, so the outcome does
    // not depend on how often the player looks in between.
    auto& who = Neighbours()[(boss.id * 5 + std::ssize(boss.helpers)) % Neighbours().size()];
    // A twelfth of her full strength, but not more than is left, so hp stops at exactly 0.
    auto damage = std::min(boss.hp, boss.maxHp / 12);
    boss.hp -= damage;
    // The fight ended when this helper came, not when the player looks. With two helpers before
    // her, that is 3 * 60 seconds after the request. It is worked out before the push below, hence
    // the + 1.
    if (boss.hp == 0) boss.endTime = boss.askedAt + (std::ssize(boss.helpers) + 1) * helpInterval;
    boss.helpers.push_back({.userId = who.id, .damage = damage});
  }
  // Victories of the helpers alone bring no points: the player must have fought at least once.
  if (boss.hp == 0 && boss.hasFought) Beaten(call, raid, boss);
}

// Now and then somebody else asks for help, with a boss that she has begun to fight.
static void LetSomebodyAsk(Call& call, Raid& raid) {
  bool isAsked =
    std::ranges::any_of(raid.bosses, [&](auto& boss) { return boss.finder != call.Me().id && !boss.hasFought && boss.IsOpen(call.Now()); });
  // One unanswered call at a time, and half an hour between two. The distance is taken without its
  // sign, so a lastCall far in the future, after the clock was set back, does not silence the
  // others until then.
  if (isAsked || IsOver(TheRaid(), call.Now()) || std::abs(call.Now() - raid.lastCall) < callInterval) return;
  auto& who = Neighbours()[raid.lastBoss % Neighbours().size()];
  if (auto boss = Appear(raid, who.id, call.Now())) {
    // She arrives with a quarter already gone: of 1200 hp 900 are left, and the 300 are credited
    // to the one who asked. Those count when the best fighter is sought.
    boss->hp -= boss->maxHp / 4;
    boss->helpers.push_back({.userId = who.id, .damage = boss->maxHp / 4});
  }
  // Also set when no boss could be made, so the next attempt waits its half hour as well.
  raid.lastCall = call.Now();
}

// New bosses are appended, so the first closed one found is the oldest. Open ones stay even if
// that leaves more than 20 in the list.
static void ForgetOldBosses(Raid& raid, int64_t now) {
  while (std::ssize(raid.bosses) > history) {
    auto over = std::ranges::find_if(raid.bosses, [=](auto& boss) { return !boss.IsOpen(now); });
    if (over == raid.bosses.end()) break;
    raid.bosses.erase(over);
  }
}

// Lets happen what has happened since the player looked last: helpers fight and win points for her, others ask her for help.
static Raid& CatchUpInRaid(Call& call) {
  auto& raid = call.State<Raid>();
  // Kept across the change of round and put back below if the counter came out lower, so that an
  // id which the client still holds from an earlier round does not name another boss.
  auto lastBoss = raid.lastBoss;
  GoToRound(raid, RoundAt(TheRaid(), call.Now()).nth);
  raid.lastBoss = std::max(raid.lastBoss, lastBoss);           // each has a number of her own
  for (auto& board : RaidBoardMaster::Load()) raid.boards[board.BoardId];     // all of them: a new one would move the others
  // Before old bosses are forgotten, since a boss that helpers have beaten in the meantime has to
  // pay her points first.
  for (auto& boss : raid.bosses) BringHelpers(call, raid, boss);
  LetSomebodyAsk(call, raid);
  ForgetOldBosses(raid, call.Now());
  return raid;
}

// The order matters: these numbers go to the client as the category of a tab in ResRaidList.
enum Category { Discovery, Help, Battle, Win, Lose };
static Category CategoryOf(Call& call, const RaidBoss& boss) {
  // Asked before IsOpen, which is false for a beaten boss as well and would make her a lost one.
  if (boss.hp == 0) return Win;
  if (!boss.IsOpen(call.Now())) return Lose;
  return boss.hasFought ? Battle : boss.finder == call.Me().id ? Discovery : Help;
}
static int64_t Count(Call& call, const Raid& raid, Category category) {
  return std::ranges::count_if(raid.bosses, [&](auto& boss) { return CategoryOf(call, boss) == category; });
}

// Finds a boss by the client's number after catching up, so helpers may have finished her in this
// very request. With mustBeOpen false, closed ones are returned too. The reference lies in
// State<Raid>, and callers can read the rest of the raid from there without catching up again.
static RaidBoss& BossOf(Call& call, int64_t id, bool mustBeOpen) {
  auto& bosses = CatchUpInRaid(call).bosses;
  auto boss = std::ranges::find(bosses, id, &RaidBoss::id);
  if (boss == bosses.end()) throw Refusal{BossIsUnknown};
  if (!mustBeOpen || boss->IsOpen(call.Now())) return *boss;
  // Hit points left mean that her time ran out. Otherwise she was beaten, and hasFought tells
  // whether the player had a part in it.
  Refusal isOver{boss->hp > 0 ? BossHasLeft : boss->hasFought ? BossIsBeaten : BossIsBeatenByOthers};
  isOver.toScene = NameOf(Scene::RaidBossList);
  throw isOver;
}

static bool HasFriend(Call& call) { return !Friends::Of(call).friends.empty(); }
// The first battle against a boss that the player found herself costs no charisma. Later ones do,
// and so does helping others.
static bool IsFree(Call& call, const RaidBoss& boss) { return !boss.hasFought && boss.finder == call.Me().id; }

}

bool Server::IsHelpWantedInRaid(Call& call, bool byFriendsOnly) {
  using namespace RaidEvent;
  // Comes before CatchUpInRaid, which would otherwise start a raid and let somebody ask for help
  // on behalf of a player who has no progress in the event.
  if (!call.State<Events>().progress.contains(TheRaid().Id())) return false;
  return std::ranges::any_of(CatchUpInRaid(call).bosses, [&](auto& boss) {
    return CategoryOf(call, boss) == Help && (!byFriendsOnly || Friends::Of(call).RelationTo(boss.finder) == RelationType::Friend);
  });
}

namespace Server::RaidEvent {

static const EventDetails details(OpenEventType::Raid,
  {.top =
      [](Call& call, ResEventTop& answer) {
        auto& raid = CatchUpInRaid(call);
        answer.eventTopBgm = BgmIDExtension::GetBgmName(BgmID::Raid);
        answer.raidInfo = RaidInfoNetworkModel{.discoveryCount = Count(call, raid, Discovery),
          .maxDiscoveryCount = maxDiscovered,
          .battleCount = Count(call, raid, Battle),
          .maxBattleCount = maxFights,
          .helpCount = Count(call, raid, Help),
          .canGetPoint = !raid.waiting.empty()};
        constexpr int32_t story = 9101;
        answer.episodeInfo = EpisodeInfoNetworkModel{.scenarioId = story, .canRead = !call.State<Stories>().HasRead(story)};
        answer.parallelEventInfo = Beside(OpenEventType::Dmgrace, false);      // whoever likes to fight is wanted there as well
      },
    .waiting =
      [](Call& call) {
        int64_t points = 0;
        for (auto& reward : CatchUpInRaid(call).waiting) points += reward.totalRaidPoint;
        return points;
      }});

// ---- the map and its boards

// A page is done, and the next one opens, when all its boards have been walked; the rare ones do not count.
static bool IsPageDone(Raid& raid, int64_t pageId) {
  // Reads the boards through operator[], which adds missing ones. CatchUpInRaid has entered them
  // beforehand, so here nothing moves while a caller holds a reference to a state.
  return std::ranges::all_of(RaidBoardMaster::AllBy<&RaidBoardMaster::PageId>(pageId),
    [&](auto board) { return board->RareFlg || raid.boards[board->BoardId].clears > 0; });
}
static bool IsPageOpen(Raid& raid, const RaidPageMaster& page) {
  // Goes back page by page until a number has no page before it; that page is open from the start.
  // Page 3 thus needs 1 and 2 done, even if its direct forerunner is complete.
  auto before = RaidPageMaster::Find([&](auto& other) { return other.PageNo == page.PageNo - 1; });
  return !before || (IsPageOpen(raid, *before) && IsPageDone(raid, before->PageId));
}

// A rare board opens after every third one that was walked to its end, and closes again behind the player.
static bool IsBoardOpen(Raid& raid, const RaidBoardMaster& board) {
  auto page = RaidPageMaster::GetByPK(board.PageId);
  if (!page || !IsPageOpen(raid, *page)) return false;
  if (!board.RareFlg) return true;
  int64_t clears = 0;
  for (auto other : RaidBoardMaster::AllBy<&RaidBoardMaster::PageId>(board.PageId))
    if (!other->RareFlg) clears += raid.boards[other->BoardId].clears;
  // Whole thirds against the walks of the rare board: 7 clears give 2, which opens it if it was
  // walked once. Walking it again makes that 2 > 2 and shuts it.
  return clears / 3 > raid.boards[board.BoardId].clears;
}

OPERATION(ResRaidMap) {
  auto& raid = CatchUpInRaid(call);
  for (auto& board : RaidBoardMaster::Load()) {
    bool isOpen = IsBoardOpen(raid, board);
    auto& state = raid.boards[board.BoardId];
    // The map shows how many of the board's squares lie behind the player; a rare board begins anew each time.
    bool isDone = state.clears > 0 && !board.RareFlg;
    // Standing on square 4 of 10 shows 3. On the last square of an unfinished count, or of a rare
    // board, it falls back to 0.
    answer.scoutMapBoards.push_back({.canSelect = isOpen,
      .boardId = board.BoardId,
      .isNew = isOpen && state.clears == 0,
      .clearCount = isDone               ? board.SquareNum
        : state.square < board.SquareNum ? state.square - 1
                                         : 0});
  }
  for (auto& version : RaidVersionMaster::Load()) {
    auto& shown = answer.versions.emplace_back();
    shown.versionId = version.VersionId;
    for (auto page : RaidPageMaster::AllBy<&RaidPageMaster::VersionId>(version.VersionId))
      shown.pages.push_back({.pageId = page->PageId, .isLock = !IsPageOpen(raid, *page)});
    enum { Locked = 1, New = 2, Cleared = 3 };
    // Locked must be asked first. A version without pages also counts as locked, because the
    // condition holds for an empty list.
    shown.status = std::ranges::all_of(shown.pages, &StoryPage::isLock)                             ? Locked
      : std::ranges::all_of(shown.pages, [&](auto& page) { return IsPageDone(raid, page.pageId); }) ? Cleared
                                                                                                    : New;
  }
  answer.hasRaidRequest = Count(call, raid, Help) > 0;
}

// Checked anew at each use, because a screen may still show a rare board that has closed since.
// The reference is to master data and is not affected by changes to the raid.
static const RaidBoardMaster& BoardOf(Call& call, Raid& raid, int64_t id) {
  NeedOpen(call, TheRaid());
  auto board = RaidBoardMaster::GetByPK(id);
  if (!board || !IsBoardOpen(raid, *board)) throw Refusal{NotPlayAreaErrorCode};
  return *board;
}

OPERATION(ResRaidBoard) {
  auto& raid = CatchUpInRaid(call);
  auto& board = BoardOf(call, raid, asked.boardId);
  auto& state = raid.boards[board.BoardId];
  // Leaving the goal happens here, on entering the board, not when the goal is reached; until then
  // the state stays on the last square. A square that the master does not have leads back to the
  // start as well.
  if (auto square = RaidSquareMaster::GetByPK(board.BoardId, state.square); !square || square->GoalFlg) state.square = 1;  // once more
  // Before the status is copied, so the answer shows the charisma regained up to now.
  Recover(call.State<UserStatus>(), call.Now());
  answer.userStatus = call.State<UserStatus>();
  answer.userBoard = UserBoard{.userSquareId = state.square, .canGoNext = true};
  answer.nowDiscoverCount = Count(call, raid, Discovery);
  answer.maxDiscoverCount = maxDiscovered;
  answer.nowBattleCount = Count(call, raid, Battle);
  answer.maxBattleCount = maxFights;
  answer.isBossLimit = answer.nowDiscoverCount >= maxDiscovered;
  answer.hasRequest = Count(call, raid, Help) > 0;
}

OPERATION(ResRaidBoardNextStep) {
  auto& raid = CatchUpInRaid(call);
  auto& board = BoardOf(call, raid, asked.boardId);
  auto& state = raid.boards[board.BoardId];
  auto square = RaidSquareMaster::GetByPK(board.BoardId, state.square + 1);
  // A step from somewhere else is an old screen's: it is told so and pays nothing.
  answer.isIllegal = !square || asked.userSquareId != state.square;
  if (!answer.isIllegal) {
    // Paid before the player is moved and before anything is found, so a refusal raised while
    // paying comes ahead of the gains.
    PayCharisma(call, board.UseCharisma);
    // Read before clears goes up further down, so on the very first walk it is still false at the
    // goal.
    answer.canSkipEpisode = state.clears > 0;
    state.square = square->SquareNo;
    // This answer cannot tell of gains.
    if (square->SquareType == static_cast<int32_t>(Kind::Item))
      SendPresent(call, static_cast<RewardType>(square->SquareParam1), square->SquareParam2, square->SquareParam3,
        board.BoardName + "で見つけました。");
    // With five discoveries open the square stays empty; it is walked and paid for all the same.
    if (square->SquareType == static_cast<int32_t>(Kind::RaidBattle) && Count(call, raid, Discovery) < maxDiscovered)
      if (auto boss = Appear(raid, call.Me().id, call.Now(), board.RareFlg ? board.CharaName : ""))
        answer.appearBossInfo = AppearBossInfo{.raidBossBattleId = boss->id, .raidBossPartyId = boss->party};
    if (square->GoalFlg) {
      auto openBoards = [&] {
        std::vector<const RaidBoardMaster*> open;
        for (auto& other : RaidBoardMaster::Load())
          if (IsBoardOpen(raid, other)) open.push_back(&other);
        return open;
      };
      // Compares what is open before and after the clear, since one walk can finish a page, open a
      // rare board, or both. With the third clear 2 / 3 = 0 becomes 3 / 3 = 1, and the rare board
      // is new in the second list. The pointers can be compared because both lists point into the
      // same master table.
      auto before = openBoards();
      ++state.clears;
      for (auto other : openBoards())
        if (std::ranges::find(before, other) == before.end()) {
          if (other->RareFlg) answer.openRareArea = true;
          else answer.newOpenBoards.push_back({.mapType = 4, .boardId = other->BoardId});
        }
    }
  }
  Engine::CopyFields(answer.userStatus.emplace(), call.State<UserStatus>());
  // isIllegal has to be asked first: square may be null then.
  answer.userBoard = UserBoard{.userSquareId = state.square, .canGoNext = answer.isIllegal || !square->GoalFlg};
  answer.nowDiscoverCount = Count(call, raid, Discovery);
  answer.nowBattleCount = Count(call, raid, Battle);
  answer.isBossLimit = answer.nowDiscoverCount >= maxDiscovered;
  answer.hasRequest = Count(call, raid, Help) > 0;
}

// ---- battles

OPERATION(ResRaidList) {
  auto& raid = CatchUpInRaid(call);
  answer.backgroundName = background;
  for (auto category : {Discovery, Help, Battle, Win, Lose}) {
    auto& tab = answer.tabCategoryList.emplace_back();
    tab.category = category;
    tab.maxRaidBossInfoNum = category == Discovery ? maxDiscovered : category == Battle ? maxFights : 0;
    for (auto& boss : raid.bosses) {
      bool isHers = boss.hasFought || boss.finder == call.Me().id;
      // Victories of others stay visible, but a boss that left is shown only to whoever found or
      // fought her.
      if (CategoryOf(call, boss) != category || (category == Lose && !isHers)) continue;             // a call that stayed unanswered
      auto& shown = tab.raidBossInfoList.emplace_back();
      shown.raidBossBattleId = boss.id;
      shown.raidBossPartyId = boss.party;
      shown.maxHp = boss.maxHp;
      shown.nowHp = boss.hp;
      shown.endTime = boss.endTime;
      auto finder = FindNeighbour(boss.finder);
      // No neighbour has this id when the finder is the player herself, so her own name is shown.
      shown.discoveryUserName = finder ? finder->name : call.State<UserStatus>().userName;
      shown.isFriend = finder && Friends::Of(call).RelationTo(finder->id) == RelationType::Friend;
    }
  }
}

OPERATION(ResRaidBattleDetail) {
  auto& boss = BossOf(call, asked.raidBossBattleId, false);
  answer.backgroundName = background;
  auto& shown = answer.raidBossInfo.emplace();
  shown.raidBossBattleId = boss.id;
  shown.raidBossPartyId = boss.party;
  shown.maxHp = boss.maxHp;
  shown.nowHp = boss.hp;
  shown.endTime = boss.endTime;
  shown.winCount = call.State<Raid>().wins;
  answer.discoveryUserId = boss.finder;
  // The finder is listed even before her first battle, with a damage of 0.
  if (boss.hasFought || boss.finder == call.Me().id) {
    auto& me = answer.raidBattleParticipantInfoList.emplace_back();
    IntroduceMe(me, call);
    me.relationType = static_cast<int64_t>(RelationType::Myself);
    me.givenTotalDamage = boss.damage;
  }
  for (auto& helper : boss.helpers)
    if (auto who = FindNeighbour(helper.userId)) {
      auto& participant = answer.raidBattleParticipantInfoList.emplace_back();
      who->Introduce(participant, call.Now());
      participant.relationType = static_cast<int64_t>(Friends::Of(call).RelationTo(who->id));
      participant.givenTotalDamage = helper.damage;
    }
}

OPERATION(ResRaidBattlePreparation) {
  auto& boss = BossOf(call, asked.raidBossBattleId, true);
  answer.raidBossPartyId = boss.party;
  answer.nowHp = boss.hp;
  answer.maxHp = boss.maxHp;
  answer.limitTime = boss.endTime;
  answer.isFree = IsFree(call, boss);
  answer.requestedType = boss.asked;
  answer.canRequest = boss.asked != (friends | everybody);
  answer.hasFriend = HasFriend(call);
  answer.win = call.State<Raid>().wins;
  answer.battleUserCount = std::ssize(boss.helpers) + boss.hasFought;
}

OPERATION(ResRaidBattleRequest) {
  auto& boss = BossOf(call, asked.raidBossBattleId, true);
  auto type = asked.type;
  // Valid are 1, 2 and 3. A kind that was already asked is refused even in a pair: after 1, a
  // request for 3 fails and only 2 is left.
  if (type <= 0 || type > (friends | everybody) || (type & boss.asked)) throw Refusal{HelpIsComing};
  if ((type & friends) && !HasFriend(call)) throw Refusal{NoFriendsToHelp};
  // Must stand before the bits are set, as they tell whether this is the first request. If
  // everybody is asked ten minutes after the friends, those minutes count already and the three
  // extra helpers are there at the next look.
  if (!boss.asked) boss.askedAt = call.Now();
  boss.asked |= type;
}

OPERATION(ResRaidBattleEscape) {
  // The number is copied out, because erasing moves the elements and a reference to the boss would
  // then show another one or none.
  auto id = BossOf(call, asked.raidBossBattleId, false).id;
  std::erase_if(call.State<Raid>().bosses, [=](auto& boss) { return boss.id == id; });
}

OPERATION(ResRaidBattleResult) {
  auto& boss = BossOf(call, asked.raidBossBattleId, true);
  auto& raid = call.State<Raid>();
  // Only a new fight needs a free place; one that has begun may be continued with all five taken.
  if (!boss.hasFought && Count(call, raid, Battle) >= maxFights) throw Refusal{TooManyBosses};
  bool usesItem = asked.useRaidBattleItem == 1;
  auto player = BattleUnit(call, StatusBonus(call));
  // The item replaces the charisma, and is used up even where the battle would have been free.
  if (usesItem) {
    Pay(call, RewardType::Item, static_cast<int64_t>(ItemID::RaidBoostItem), 1);
    player.Strengthen(0, 100);
  } else if (!IsFree(call, boss)) PayCharisma(call, GetValue(ConfigEvent::RaidComsumeCp));

  auto party = RaidBossPartyMaster::GetByPK(boss.party);
  auto enemy = party ? UnitOf(*party) : FightingUnit();
  if (enemy.MaxHp() == 0) throw Refusal{BossIsUnknown};
  // The unit comes at full strength, so what earlier battles and helpers left of her is put in
  // here.
  enemy.hp = boss.hp;
  answer.battle = Fight(player, enemy, party->PartyName);
  bool isWon = IsWon(*answer.battle);
  auto damage = DamageBy(*answer.battle, 1);
  boss.hasFought = true;
  boss.damage += damage;
  // After a battle that was not won at least 1 remains, because 0 would count as beaten without
  // Beaten having paid anything.
  boss.hp = isWon ? 0 : std::clamp<int64_t>(BattleSide(*answer.battle, BattleSide::Enemy).LastHp, 1, boss.maxHp);
  if (isWon) boss.endTime = call.Now();

  answer.transition = {BattleResultUiType::RaidPoint};
  answer.eventInfo = InfoOf(call, TheRaid());
  auto& result = answer.eventInfo->raidResultInfo.emplace();
  result.requestedType = boss.asked;
  result.canRequest = !isWon && boss.asked != (friends | everybody);
  result.hasFriend = HasFriend(call);
  result.canContinue = !isWon;
  // After boss.damage and hp were updated, so this battle counts for the best fighter, and before
  // winCount is read below, which should include this win.
  if (isWon) result.raidPointReward = Beaten(call, raid, boss);
  auto& points = result.eventPointReward.emplace();
  points.discoveryPoint = isWon && boss.finder == call.Me().id ? 50 : 0;
  points.finalBlowPoint = isWon ? 50 : 0;
  points.winCount = raid.wins;
  // A quarter of her strength, 300 of 1200, gives 20 + 50 = 70. Doing half of it with the last
  // blow on a boss of one's own gives 20 + 100 + 50 + 50 = 220. These are the event's points,
  // apart from those that wait in raid.waiting.
  points.getEventPoint = 20 + damage * 200 / boss.maxHp + points.discoveryPoint + points.finalBlowPoint;
  auto& gains = answer.acquisition.emplace();
  points.rewardItemList = GivePoints(call, TheRaid(), {.basic = points.getEventPoint}, *answer.eventInfo, gains);
  points.totalEventPoint = answer.eventInfo->eventPointInfo->total;
  GrowInBattle(call, answer);
  Reward(call, answer, isWon ? party->Exp : party->Exp / 5, isWon ? party->Money : party->Money / 5);
}

OPERATION(ResRaidPointGet) {
  auto& raid = CatchUpInRaid(call);
  auto& progress = CatchUp(call, TheRaid());
  // One reward per request, the oldest first; canGetNextPoint tells the client to ask again. With
  // none waiting, the purse is reported unchanged.
  if (!raid.waiting.empty()) {
    auto& points = raid.waiting.front();
    progress.purse += points.totalRaidPoint;
    answer.newRaidPointInfo = NewRaidPointInfo{.getPoint = points.totalRaidPoint,
      .discoveryPoint = points.discoveryPoint,
      .participantPoint = points.participantPoint,
      .mvpPoint = points.mvpPoint};
    // Last, since points refers to the element that goes.
    raid.waiting.erase(raid.waiting.begin());
  }
  answer.totalRaidPoint = progress.purse;
  answer.canGetNextPoint = !raid.waiting.empty();
  answer.isGachaReady = progress.purse >= boxPrice;
}

}
