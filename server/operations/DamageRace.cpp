// The damage race: whoever fells her rival within few turns wins. Now and then a rare guest steps in.
#include "server/CardFight.h"
#include "server/EventLives.h"
#include "server/EventRankings.h"
#include "server/Growth.h"
#include "server/WorldTable.h"
#include "cards/CardMaster.h"
#include "foundation/Sounds.h"
#include "net/messages/DamageRace.h"
#include "player/ItemMaster.h"
#include "storage/SystemConfigMaster.h"

namespace Server::RaceEvent {

using namespace NetworkModel;

// Runs a race of card battles against rivals from a table, with a rare guest after every third
// ordinary battle. DamageRace keeps the state of a round: the count of ordinary battles, the
// waiting guest, and the best damage done to each guest. RaceOf moves that state to the current
// round before it is used, and Next picks the opponent from it, so the screen before the battle
// and the battle itself agree. ResDmgraceResult then fights, gives points and rewards, and sends
// the guest away or brings one in. Songs can add points to the same event through SingInRace.
struct RaceTeam {
  RECORD(RaceTeam, Engine::NoBase)
  FIELD(name, std::string);
  FIELD(isRare, bool) = false;
  FIELD(level, int32_t) = 1;
  FIELD(type, CardType) = CardType::None;
  FIELD(hp, int64_t) = 100;                    // in percent of what such cards have at that level
  FIELD(firstHp, int64_t) = 0;                 // the same in the first rounds
  FIELD(atk, int64_t) = 100;
  FIELD(cards, std::vector<int64_t>);          // three teams; ids that this world lacks stay away
  RECORD_END
};
// The order of the table gives the guests their numbers, which are stored in beaten and damage.
// Moving a rare team within the table would hand its records to another guest.
static std::vector<const RaceTeam*> Teams(bool areRare) {
  std::vector<const RaceTeam*> teams;
  for (auto& team : TableOf<RaceTeam>())
    if (team.isRare == areRare) teams.push_back(&team);
  return teams;
}
// The idols have become stronger since then, and their guests with them; what was done in the rounds before keeps its place.
static constexpr int32_t strongerSince = 53;
static FightingUnit UnitOf(const RaceTeam& team, int32_t nth) {
  FightingUnit unit;
  // A firstHp of 0 means that the team has no different value for the earlier rounds, so hp is
  // used.
  auto hp = nth < strongerSince && team.firstHp ? team.firstHp : team.hp;
  // The place in the list decides the seat: the fifth card, at index 4, stands in team 2 at
  // position 2. An id without a card leaves its seat empty and the others stay where they are.
  for (size_t i = 0; i < team.cards.size(); ++i)
    if (auto card = CardMaster::GetByPK(team.cards[i]))
      unit.Add(static_cast<int64_t>(i / 3) + 1, static_cast<int64_t>(i % 3) + 1,
        {.cardId = card->CardId,
          .surfaceCardId = card->CardId,
          .baseHp = card->CalculateHp(team.level) * hp / 100,
          .baseAtk = card->CalculateAtk(team.level) * team.atk / 100});
  unit.cardTypeId = static_cast<int32_t>(team.type);
  return unit;
}
static constexpr int64_t maxTurns = 8;
static const char* const background = "bg_016.jpg";

struct DamageRace {
  RECORD(DamageRace, Engine::NoBase)
  FIELD(nth, int32_t) = 0;                     // the event's round
  FIELD(battles, int64_t) = 0;
  FIELD(guest, int32_t) = 0;                   // the rare one that waits, from 1; 0: none
  FIELD(beaten, std::vector<int32_t>);         // rare ones
  FIELD(damage, Engine::OrderedMap<int32_t, int64_t>);           // the most that was done to each rare one
  FIELD(damageTime, Engine::OrderedMap<int32_t, int64_t>);       // and when
  FIELD(before, std::vector<DamageRace>);
  RECORD_END

  std::optional<int64_t> BestAgainst(int32_t rare) const {
    // Looks up without making an entry, so a guest who has not been fought yet stays apart from
    // one with a recorded damage of 0. An ordinary rival, number 0, has no best.
    auto found = damage.find(rare);
    return rare && found != damage.end() ? std::optional(found->second) : std::nullopt;
  }
};

static const Event& TheRace() { return EventOf(OpenEventType::Dmgrace); }
static DamageRace& RaceOf(Call& call) {
  auto& race = call.State<DamageRace>();
  GoToRound(race, RoundAt(TheRace(), call.Now()).nth);
  return race;
}
static const RaceTeam& Next(const DamageRace& race) {
  auto teams = Teams(race.guest);
  // Guests count from 1, hence the step back. An ordinary rival stays for three battles: counts 0
  // to 2 give the first team and 3 to 5 the second, and after the last it starts again. The list
  // must not be empty.
  return *teams[(race.guest ? race.guest - 1 : race.battles / 3) % std::ssize(teams)];
}

static const EventDetails details(OpenEventType::Dmgrace,
  {.top =
      [](Call& call, ResEventTop& answer) {
        auto& best = answer.rankingInfo->damage;               // where the player stands best
        // Goes through the guests by number and keeps the lowest rank together with the damage
        // done there. Guests not yet fought are skipped, and on equal ranks the earlier one stays.
        for (int32_t guest = 1; guest <= std::ssize(Teams(true)); ++guest)
          if (auto done = RaceOf(call).BestAgainst(guest))
            if (auto rank = RankIn(call, TheRace(), Ranking::Damage, guest); !best || rank < best->rank)
              best = DamageRankingNetworkModel{.damage = *done, .rank = rank};
      },
    .status =
      [](Call& call, ResEventStatus& answer) {
        answer.rewardCategories.push_back(7);
        for (int32_t id = 0; auto* guest : Teams(true)) {
          auto image = CardMaster::GetOrDefault(guest->cards[0]);
          // The number is raised here and used again for the ranking entry below, so this must
          // come first. It matches the number stored in guest.
          RareBossInfoNetworkModel boss{
            .bossId = ++id, .bossName = guest->name, .bossImage = image ? image->GetStandUpIllustFileName() : ""};
          answer.rareBossInfo.push_back(boss);
          answer.damageRanking.push_back({.bossId = id,
            .bossName = boss.bossName,
            .bossImage = boss.bossImage,
            .maxDamage = RaceOf(call).BestAgainst(id).value_or(0),
            .rank = RankIn(call, TheRace(), Ranking::Damage, id)});
        }
      },
    .hasBeaten = [](Call& call, int64_t boss) { return std::ranges::count(RaceOf(call).beaten, boss) > 0; }});

OPERATION(ResDmgracePrebattle) {
  NeedOpen(call, TheRace());
  auto& race = RaceOf(call);
  auto& rival = Next(race);
  auto leader = CardMaster::GetOrDefault(rival.cards[0]);
  answer.isRareBoss = race.guest;
  answer.winRewards = {{.rewardType = static_cast<int64_t>(RewardType::Money), .rewardNum = rival.level * 50}};
  // The same test as in ResDmgraceResult, so coins are promised only as long as they would be
  // given: for the first win over this guest.
  if (race.guest && !std::ranges::count(race.beaten, race.guest))
    answer.winRewards.push_back({.rewardType = static_cast<int64_t>(RewardType::ZenithCoin), .rewardNum = rareBossCoins});
  answer.bgmFileName = BgmIDExtension::GetBgmName(race.guest ? BgmID::RareBoss : BgmID::UserBattle);
  answer.backgroundFileName = background;
  answer.enemyImage = leader ? leader->GetStandUpIllustFileName() : "";
  answer.enemyName = rival.name;
  answer.enemyLevel = rival.level;
  answer.enemyType = static_cast<int32_t>(rival.type);
  answer.maxTurn = maxTurns;
  if (auto best = race.BestAgainst(race.guest))
    answer.damageRank = DamageRankNetworkModel{.damage = static_cast<int32_t>(*best),
      .rank = static_cast<int32_t>(RankIn(call, TheRace(), Ranking::Damage, race.guest)),
      .rankinTime = static_cast<int32_t>(race.damageTime[race.guest])};
}

OPERATION(ResDmgraceEscape) {
  // Sets the guest to none and tells whether there was one. The count of battles stays, so it
  // takes three more ordinary ones until the next guest.
  if (!std::exchange(RaceOf(call).guest, 0)) throw Refusal{GuestHasLeft};
}

OPERATION(ResDmgraceResult) {
  NeedOpen(call, TheRace());
  auto& race = RaceOf(call);
  auto boost = asked.boost;
  // Against an ordinary rival only 0 is allowed, against a guest 0 or 1.
  if (boost < 0 || boost > (race.guest ? 1 : 0)) throw Refusal{CannotBoost};
  auto& gains = answer.acquisition.emplace();
  if (boost) Pay(call, RewardType::Item, static_cast<int64_t>(ItemID::DmgracePointBoost), boost, &gains);
  PayCharisma(call, GetValue(ConfigEvent::DmgraceConsumeCp));

  // Refers to the team in the table, so the level is still at hand for the reward after the guest
  // has been cleared or changed below.
  auto& rival = Next(race);
  auto enemy = UnitOf(rival, race.nth);
  if (enemy.MaxHp() == 0) throw Refusal{CannotFight};
  answer.battle = Fight(BattleUnit(call, StatusBonus(call)), enemy, rival.name, maxTurns);
  auto damage = DamageBy(*answer.battle, 1);
  bool isWon = IsWon(*answer.battle);

  answer.transition = {BattleResultUiType::DmgraceReward, BattleResultUiType::Reward};
  // The best is read before the new damage is stored, so the client can compare the two.
  answer.totalDamageInfo = TotalDamageInfoNetworkModel{.current = damage, .best = race.BestAgainst(race.guest)};
  // GivePoints adds to this info, so it has to be filled first. A damage of 12345 brings 50 + 123
  // = 173 basic points.
  answer.eventInfo = InfoOf(call, TheRace());
  // A boost item doubles what a rare guest brings.
  auto reached = GivePoints(call, TheRace(), {.basic = 50 + damage / 100, .boosts = boost}, *answer.eventInfo, gains);
  std::vector<RewardItem> rewards;
  if (race.guest) {
    // Only a higher damage replaces the best, so an equal one keeps the earlier time.
    if (auto& best = race.damage[race.guest]; damage > best) {
      best = damage;
      race.damageTime[race.guest] = call.Now();
    }
    KeepRecord(call, TheRace(), damage, race.guest);
    if (isWon && !std::ranges::count(race.beaten, race.guest)) {
      race.beaten.push_back(race.guest);
      rewards.push_back({.rewardType = static_cast<int64_t>(RewardType::ZenithCoin), .rewardNum = rareBossCoins});
    }
    // The guest leaves after one battle, won or lost.
    race.guest = 0;
  } else if (++race.battles % 3 == 0) {
    // The third battle brings guest 1 and the sixth guest 2. With two guests in the table the
    // ninth gives 2 % 2 + 1 = 1 again.
    race.guest = static_cast<int32_t>(race.battles / 3 - 1) % std::ssize(Teams(true)) + 1;
    // Next sees the number just set, so it returns the guest and not the next ordinary rival.
    auto& guest = Next(race);
    auto image = CardMaster::GetOrDefault(guest.cards[0]);
    answer.rareBossInfo = EncounterBossInfoNetworkModel{.score = damage, .bossImage = image ? image->GetStandUpIllustFileName() : ""};
  }
  GrowInBattle(call, answer);
  // A defeat still brings 5 and 50, where a win over a rival of level 30 brings 15 and 1500.
  Reward(call, answer, isWon ? 15 : 5, isWon ? rival.level * 50 : 50, rewards);
  TellRewards(answer, reached);
}

}

int64_t Server::HpOfGuest(int64_t guest, int32_t nth) {
  auto guests = RaceEvent::Teams(true);
  // A number outside the list falls to the first or the last guest.
  auto number = std::clamp<int64_t>(guest, 1, std::ssize(guests));
  return RaceEvent::UnitOf(*guests[static_cast<size_t>(number - 1)], nth).HpInBattle();
}

void Server::SingInRace(Call& call, int64_t rate, NetworkModel::ResLiveResult& answer) {
  auto& race = EventOf(OpenEventType::Dmgrace);
  // Only a player who already has points in the race gains from songs, and the song must have
  // started before the round's end.
  if (!CatchUp(call, race).points || call.State<Songs>().startedAt >= RoundAt(race, call.Now()).end) return;
  auto& info = answer.eventInfo.emplace();
  static_cast<NetworkModel::EventInfo&>(info) = InfoOf(call, race);
  // The caller must have filled answer.acquisition, which is used here without a test. At rate 3 a
  // song brings 60 points.
  GivePoints(call, race, {.basic = 20 * rate, .isTold = false}, info, *answer.acquisition);
  answer.transition.push_back(LiveResultTransitionId::DmgracePoint);
}
