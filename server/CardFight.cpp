/*
 * Works out a whole card battle in advance, as a list of turns, and then hands out what it brings.
 * Fight turns each FightingUnit into a Side, which has its own copy of the cards, raised by type
 * and combo bonuses, and keeps what changes: HP, attacks made, skills used and skills that wait.
 * Attack plays one turn between two Sides, and the order of its steps decides the result. Skills
 * that do not act at once go to the opponent's awaited list, for its next attack. Reward needs an
 * answer whose battle already has a result, and TellRewards one that Reward has filled.
 */
#include "CardFight.h"
#include "Gachas.h"
#include "Presents.h"
#include "battle/scene/BattleRecord.h"
#include "cards/UserCard.h"
#include "engine/core/Random.h"
#include "events/board/RaidMasters.h"
#include "units/ComboMaster.h"
#include <numeric>
#include <set>

namespace Server {

using namespace NetworkModel;

// ---- the units

FightingUnit::FightingUnit() {
  for (int64_t number : {1, 2, 3}) teams.push_back({.no = number, .cardList = std::vector<BattleCardNetworkModel>(3)});
}

// A team or position outside 1 to 3 is ignored. The first card with a row in CardMaster also gives
// the unit its type, so the order of the calls matters.
void FightingUnit::Add(int64_t team, int64_t position, const BattleCardNetworkModel& card) {
  if (team < 1 || team > 3 || position < 1 || position > 3) return;
  teams[team - 1].cardList[position - 1] = card;
  if (cardTypeId == 0)
    if (auto row = CardMaster::GetByPK(card.cardId)) cardTypeId = row->CardTypeId;
}

// Works on each card by itself and drops fractions: 5 percent of 1010 HP adds 50. The cards keep
// the new figures, so a second call builds on the first.
void FightingUnit::Strengthen(int64_t hpPercent, int64_t atkPercent) {
  for (auto& team : teams)
    for (auto& card : team.cardList) {
      card.baseHp += card.baseHp * hpPercent / 100;
      card.baseAtk += card.baseAtk * atkPercent / 100;
    }
}

static int64_t Sum(const std::vector<TeamNetworkModel>& teams, int64_t BattleCardNetworkModel::* value) {
  int64_t sum = 0;
  for (auto& team : teams)
    for (auto& card : team.cardList) sum += card.*value;
  return sum;
}
int64_t FightingUnit::MaxHp() const { return Sum(teams, &BattleCardNetworkModel::baseHp); }

// As strong as the screens show it, out of what the server itself keeps: the client's own stores are empty in its process.
static BattleCardNetworkModel CardOf(Call& call, const UserCardNetworkModel& owned, const CardMaster& row, const Card::UserCard& card,
  const ovo::Event::StatusBonusModel& bonus) {
  auto& idols = call.State<Idols>().list;
  auto found = idols.find(row.CharacterId);
  auto idol = found == idols.end() ? CharacterNetworkModel() : found->second;
  // Level and ornaments are added up to one percentage, and the event's comes on top of that
  // result. 1000 with 10, 10 and an event bonus of 50 becomes 1200 and then 1800, not 1700.
  // Missing values count as 0.
  auto raised = [](int64_t value, std::optional<int32_t> level, std::optional<int32_t> ornaments, float event) {
    value = value * (100 + level.value_or(0) + ornaments.value_or(0)) / 100;
    return value + static_cast<int64_t>(static_cast<float>(value) * (event * 0.01f));
  };
  bool isStar = card.IsStarRarity();
  return {.cardId = owned.cardId,
    .surfaceCardId = owned.surfaceCardId.value_or(owned.cardId),
    .baseHp = raised(
      card.GetHP({.useAuraEffect = false}), idol.auraLevelBonusHp, idol.ornamentBonusHp, bonus.GetEventHpBonusPercentage(row, isStar)),
    .baseAtk = raised(
      card.GetAtk({.useAuraEffect = false}), idol.auraLevelBonusAtk, idol.ornamentBonusAtk, bonus.GetEventAtkBonusPercentage(row, isStar))};
}

FightingUnit BattleUnit(Call& call, const ovo::Event::StatusBonusModel& bonus) {
  auto& units = call.State<Units>().units;
  auto chosen = std::ranges::find_if(units, &UserUnitNetworkModel::IsBattle);
  FightingUnit fighting;
  if (chosen != units.end()) {
    auto& kept = call.State<Cards>();
    auto places = chosen->unitCardList;
    // Sorted in a copy, because the first place with a known card decides the type and the
    // leader's skill of the unit.
    std::ranges::sort(places, {}, [](auto& place) { return std::pair(place.group, place.position); });
    for (auto& place : places) {
      auto found = kept.Find(place.userCardId);
      auto row = found ? CardMaster::GetByPK(found->cardId) : nullptr;
      if (!row) continue;
      auto owned = *found;
      if (auto bond = std::ranges::find(kept.intimates, row->GroupId, &IntimateNetworkModel::cardGroupId); bond != kept.intimates.end())
        owned.intimate = *bond;
      auto potential = std::ranges::find(kept.potentials, row->GroupId, &PotentialNetworkModel::cardGroupId);
      if (potential != kept.potentials.end()) fighting.potentials.push_back(*potential);
      Card::UserCard card(owned, potential == kept.potentials.end() ? std::nullopt : std::optional(*potential), false);
      // Has to stand before Add, which sets cardTypeId: until then it is 0, and that marks the
      // first card. If her leader skill is not released, no later card steps in for her.
      if (fighting.cardTypeId == 0)
        if (card.SkillModel().UserCardBattleLeaderSkill.IsReleased) fighting.leaderSkillId = kept.Meet(owned.cardId).leaderSkillId;
      fighting.Add(place.group, place.position, CardOf(call, owned, *row, card, bonus));
    }
  }
  if (fighting.MaxHp() == 0) throw Refusal{UnitIsEmpty};
  return fighting;
}

FightingUnit BossUnit(const RaidBossPartyMaster& party) {
  FightingUnit unit;
  for (auto member : RaidBossPartyMemberMaster::AllBy<&RaidBossPartyMemberMaster::RaidBossPartyId>(party.RaidBossPartyId)) {
    unit.Add(member->UnitGroup, member->UnitPosition,
      {.cardId = member->CardId, .surfaceCardId = member->CardId, .baseHp = member->Hp, .baseAtk = member->Atk});
    if (member->UnitGroup == 1 && member->UnitPosition == 1) unit.leaderSkillId = member->LeaderSkillId;
  }
  // Add has taken the type from the first member. The party's own type replaces it, so this must
  // follow the loop.
  unit.cardTypeId = party.PartyType;
  return unit;
}

// ---- what makes a side stronger before the first turn

// Vocalists beat variety idols, these beat models, and so on around.
static int32_t ClassOf(int64_t cardTypeId) {
  // 0 means no class: an unknown type, or a class beyond those that take part in the circle. It
  // neither beats nor is beaten.
  auto type = CardTypeMaster::GetByPK(cardTypeId);
  return type && type->Class <= ovo::CardTypeUtility::TypeGroupNum ? type->Class : 0;
}
// Each class beats the next one, and the remainder leads from the last back to 1.
static bool Beats(int32_t one, int32_t other) { return one && other && one % ovo::CardTypeUtility::TypeGroupNum + 1 == other; }

static constexpr int64_t sameType = 1, advantage = 2;

// Positions count through the whole unit, three to a team.
template<class Visit> static void EachCard(std::vector<TeamNetworkModel>& teams, Visit visit) {
  for (auto& team : teams)
    for (size_t i = 0; i < team.cardList.size(); ++i) {
      // Empty places are visited too, so that positions stay fixed: the third card of team 2 is
      // always 6. Cards without a row come with class 0.
      auto row = CardMaster::GetByPK(team.cardList[i].cardId);
      visit(team.cardList[i], (team.no - 1) * 3 + static_cast<int64_t>(i) + 1, row ? ClassOf(row->CardTypeId) : 0);
    }
}

// One opponent during a battle. The constructor takes copies of the teams, so the FightingUnit
// stays as it was and can be shown or used again.
struct Side {
  std::vector<TeamNetworkModel> teams;          // with everything that makes them stronger
  std::vector<TypeEffect> effects;
  std::vector<Combo> combos;
  std::vector<const TeamNetworkModel*> standing;                 // those with somebody in them, who take turns
  int64_t leaderSkill, maxHp, hp, attacks = 0;
  std::vector<SkillActivated> awaited;          // skills of the opponent that wait for the next attack
  std::set<int64_t> used;                       // whose skill is over, by position

  Side(const FightingUnit& unit, const FightingUnit& opponent) : teams(unit.teams), leaderSkill(unit.leaderSkillId) {
    int32_t own = ClassOf(unit.cardTypeId), other = ClassOf(opponent.cardTypeId);
    int64_t alike = 0;
    // Counts cards of the unit's own class. Empty places have class 0, so without the check of own
    // below, a unit without a class would find them all alike.
    EachCard(teams, [&](auto&, int64_t, int32_t type) { alike += type == own; });
    if (own && alike >= 3) Apply(sameType, 5, 5, [=](int32_t type) { return type == own; });
    // Decided card by card: a card gains when her own class beats the class of the opposing unit,
    // whatever her own unit's type is. The bonuses build on each other: 1000 ATK becomes 1050 by
    // the same type and 1155 by the advantage, and combos start from there.
    Apply(advantage, 0, 10, [=](int32_t type) { return Beats(type, other); });
    Combine();
    // Only now are all HP bonuses in, so the sum has to wait until here. HP carried over from
    // before is cut to this maximum, and a negative value means full strength.
    maxHp = Sum(teams, &BattleCardNetworkModel::baseHp);
    hp = unit.hp < 0 ? maxHp : std::min(unit.hp, maxHp);
    for (auto& team : teams)
      if (std::ranges::any_of(team.cardList, &BattleCardNetworkModel::cardId)) standing.push_back(&team);
  }
  // standing points into this object's own teams; a copy would point into those of the original.
  Side(const Side&) = delete;

  // What an attack with that much ATK takes. Cards have three times as much ATK as HP: equals fight for about ten turns. Whoever has fewer
  // teams sends the same ones more often, and wins nothing by it.
  int64_t HitOf(int64_t atk) const {
    // With three teams a hit is a fifth of the ATK. Nine cards with 1000 HP and 3000 ATK each have
    // 9000 HP together, and a team of them takes 1800 a turn: five attacks, or ten turns as the
    // sides alternate. A single team only takes a fifteenth, but comes three times as often.
    constexpr int64_t wear = 5;
    return atk * std::ssize(standing) / (std::ssize(teams) * wear);
  }

private:
  // Raises the cards that the condition picks and notes for the screens who gained how much. An
  // effect that reaches nobody is not listed.
  template<class Condition> void Apply(int64_t kind, int64_t hpRate, int64_t atkRate, Condition isMeant) {
    TypeEffect effect{.effectType = kind};
    EachCard(teams, [&](BattleCardNetworkModel& card, int64_t position, int32_t type) {
      if (!isMeant(type)) return;
      auto [hpUp, atkUp] = Raise(card, hpRate, atkRate);
      effect.effectHp += hpUp;
      effect.positionList.push_back(position);
      effect.effectList.push_back({.position = position, .rate = atkRate, .hp = hpUp, .atk = atkUp});
    });
    if (!effect.positionList.empty()) effects.push_back(std::move(effect));
  }

  // Combos strengthen the whole unit.
  void Combine() {
    std::vector<const CardMaster*> cards;
    // Empty places go in as null pointers, so that an index in this list plus 1 is the position in
    // the unit.
    EachCard(teams, [&](BattleCardNetworkModel& card, int64_t, int32_t) { cards.push_back(CardMaster::GetByPK(card.cardId)); });
    for (auto& [master, places] : FindCombos(cards)) {
      Combo combo{.comboId = master->ComboId,
        .effectHpRate = static_cast<float>(master->EffectParam1),
        .effectAtkRate = static_cast<float>(master->EffectParam2)};
      for (auto place : places) combo.positionList.push_back(static_cast<int64_t>(place) + 1);
      // Every card gains, not just those that form the combo. Several combos build on each other
      // in the order in which they are found.
      EachCard(teams, [&](BattleCardNetworkModel& card, int64_t, int32_t) {
        auto [hpUp, atkUp] = Raise(card, master->EffectParam1, master->EffectParam2);
        combo.effectHp += hpUp;
        combo.effectAtk += atkUp;
      });
      combos.push_back(std::move(combo));
    }
  }

  // Returns the amounts really added, after rounding down, so that the totals told to the client
  // match the cards.
  static std::pair<int64_t, int64_t> Raise(BattleCardNetworkModel& card, int64_t hpRate, int64_t atkRate) {
    std::pair up{card.baseHp * hpRate / 100, card.baseAtk * atkRate / 100};
    card.baseHp += up.first;
    card.baseAtk += up.second;
    return up;
  }
};

// The unit can stand in as its own opponent, because the opponent's type only affects ATK and
// never HP.
int64_t FightingUnit::HpInBattle() const { return Side(*this, *this).maxHp; }

// ---- the turns

static int64_t AtkOf(const TeamNetworkModel& team) {
  return std::transform_reduce(
    team.cardList.begin(), team.cardList.end(), int64_t{0}, std::plus(), [](auto& card) { return card.baseAtk; });
}

// The leader's skill lasts for the whole battle.
static void Lead(Side& side, const TeamNetworkModel& team, Turn& turn) {
  auto skill = SkillLeaderMaster::GetByPK(side.leaderSkill);
  // Attack has already counted the current attack, so this lets the skill through in the side's
  // first one only. The raise goes into the cards themselves and therefore lasts.
  if (!skill || side.attacks > 1 || skill->Effect != static_cast<int32_t>(BattleSkillType::AtkUp)) return;
  SkillActivated done{.skillType = static_cast<int64_t>(SkillType::Leader), .skillId = side.leaderSkill, .effect = skill->Effect};
  done.position = std::ranges::find_if(team.cardList, &BattleCardNetworkModel::cardId) - team.cardList.begin() + 1;
  EachCard(side.teams, [&](BattleCardNetworkModel& card, int64_t, int32_t type) {
    // A range of 0 means all cards, any other value only those of that class.
    if (skill->EffectRange && skill->EffectRange != type) return;
    int64_t up = card.baseAtk * skill->EffectParam / 100;
    card.baseAtk += up;
    done.effectVolume += up;
  });
  if (done.effectVolume == 0) return;
  turn.skillEffectList.push_back({.skillType = done.skillType, .skillId = done.skillId, .position = done.position});
  turn.skillActivatedList.push_back(done);
}

// A member's skill acts once, when her team comes for the first time; what heals waits until somebody is hurt. What strengthens her alone
// adds up; of anything else only the strongest of a team counts.
struct DueSkill {
  const SkillMemberMaster* master;
  int64_t position, volume;  // in the unit's own figures; for what the opponent's next attack decides, percent
  BattleSkillType Effect() const { return static_cast<BattleSkillType>(master->Effect); }
  bool IsForHerself() const { return Effect() == BattleSkillType::AtkUp && !master->EffectRange; }
};
static std::vector<DueSkill> DueSkills(Side& side, const TeamNetworkModel& team) {
  std::vector<DueSkill> due;
  // A round is over when each standing team has attacked once: with three teams, attacks 1 to 3
  // are round 1 and 4 to 6 round 2. A skill can act from the round in its TriggerTurn on.
  auto round = (side.attacks - 1) / std::ssize(side.standing) + 1;
  for (int64_t position = 1; auto& card : team.cardList) {
    DueSkill skill{.position = position++};
    auto row = CardMaster::GetByPK(card.cardId);
    skill.master = row ? row->SkillMemberMaster() : nullptr;
    auto place = (team.no - 1) * 3 + skill.position;
    if (!skill.master || round < skill.master->TriggerTurn || side.used.contains(place)) continue;
    auto effect = skill.Effect();
    if (effect == BattleSkillType::HpUp && side.hp == side.maxHp) continue;
    // Marked only after the checks above, so a skill that is too early or has nobody to heal keeps
    // its chance.
    side.used.insert(place);
    // What the percentage is taken of. ATK skills use the card's or the team's ATK, healing and
    // hurting use one hit of the team: with 9000 ATK and three teams that is 1800, so 50 percent
    // gives 900. For all other effects 100 keeps the percentage as it is.
    int64_t whole = 100;
    if (effect == BattleSkillType::AtkUp) whole = skill.IsForHerself() ? card.baseAtk : AtkOf(team);
    if (effect == BattleSkillType::HpUp || effect == BattleSkillType::HpDown) whole = side.HitOf(AtkOf(team));
    skill.volume = whole * skill.master->EffectParam / 100;
    // A weaker skill of the same effect is replaced or left out, yet it is used up all the same.
    // At equal strength the first stays.
    auto same = std::ranges::find_if(due, [&](auto& other) { return other.Effect() == effect && !other.IsForHerself(); });
    if (same == due.end() || skill.IsForHerself()) due.push_back(skill);
    else if (same->volume < skill.volume) *same = skill;
  }
  return due;
}

// Returns what they add to the ATK.
static int64_t UseSkills(Side& side, Side& opponent, const std::vector<DueSkill>& due, Turn& turn, int64_t strength) {
  int64_t bonus = 0;
  for (auto& skill : due) {
    auto effect = skill.Effect();
    SkillActivated done{.skillType = static_cast<int64_t>(SkillType::Member),
      .skillId = skill.master->MemberSkillId,
      .position = skill.position,
      .effect = skill.master->Effect,
      .effectVolume = skill.volume * strength / 100};
    // Healing stops at the maximum, and the volume is cut with it, so that the turn tells what was
    // really healed.
    if (effect == BattleSkillType::HpUp) side.hp += done.effectVolume = std::min(done.effectVolume, side.maxHp - side.hp);
    if (effect == BattleSkillType::AtkUp) bonus += done.effectVolume;
    // The use of a skill is shown in this turn in either case. Its result is listed now only if it
    // acts now; otherwise it comes with the opponent's attack in which it takes effect.
    bool isAtOnce = effect == BattleSkillType::AtkUp || effect == BattleSkillType::HpUp;
    turn.skillEffectList.push_back({.skillType = done.skillType, .skillId = done.skillId, .position = done.position});
    (isAtOnce ? turn.skillActivatedList : opponent.awaited).push_back(done);
  }
  return bonus;
}

// Only attacks end a battle: whatever else hurts leaves a last point.
static int64_t Hurt(Side& side, int64_t volume) {
  // Needs at least 1 HP, or the bounds of the clamp would be crossed. Fight begins a turn only
  // when both sides have some left, and an attacker loses HP only through here. With 50 HP, a
  // volume of 80 takes 49.
  volume = std::clamp<int64_t>(volume, 0, side.hp - 1);
  side.hp -= volume;
  return volume;
}

static bool Does(const SkillActivated& skill, BattleSkillType effect) { return skill.effect == static_cast<int64_t>(effect); }

// What dulls skills waits for the next ones. Returns the percentage that is left of them.
static int64_t Dull(Side& attacker, std::vector<SkillActivated>& awaited, bool hasSkills) {
  int64_t left = 100;
  for (auto& skill : awaited)
    if (Does(skill, BattleSkillType::SkillDown)) {
      // The strongest one counts, they are not added up: 30 and 50 leave 50 percent. Without
      // skills to dull, they go back to the attacker's list for a later attack and out of this
      // turn's, so that they are not told yet.
      if (hasSkills) left = std::clamp<int64_t>(100 - skill.effectVolume, 0, left);
      else attacker.awaited.push_back(skill);
    }
  if (!hasSkills) std::erase_if(awaited, [](auto& skill) { return Does(skill, BattleSkillType::SkillDown); });
  return left;
}

static void Strike(Side& attacker, Side& defender, const TeamNetworkModel& team, int64_t bonus, int64_t shield, Turn& turn) {
  // Never 0, since only teams with somebody in them are in standing.
  int64_t count = std::ranges::count_if(team.cardList, &BattleCardNetworkModel::cardId);
  for (auto& card : team.cardList)
    if (card.cardId) {
      // The bonus is shared equally: 900 for three cards with 3000 ATK makes 3300 each, or 660 a
      // hit with three teams, before chance varies it. A hit is at least 1 before the shield,
      // which can still bring it down to 0.
      auto hit = attacker.HitOf(card.baseAtk + bonus / count) * Engine::Random::Shared().Range(int64_t{90}, int64_t{111}) / 100;
      turn.damage.push_back(std::max<int64_t>(hit, 1) * (100 - shield) / 100);
      turn.totalDamage += turn.damage.back();
    }
  defender.hp = std::max<int64_t>(defender.hp - turn.totalDamage, 0);
}

// Of the skills that have waited for this attack some hurt and weaken whoever attacks, and some are the other side's answer.
static Turn Attack(Side& attacker, Side& defender, int64_t number, int64_t side) {
  // Standing teams take turns in their order. The count goes up right here, and Lead and DueSkills
  // rely on finding 1 in the first attack.
  auto& team = *attacker.standing[attacker.attacks++ % attacker.standing.size()];
  Turn turn{.turnNum = number, .attacker = side, .team = team.no, .beforeHp = defender.hp};
  // Taken out of the side, so that each acts in this attack only, unless Dull puts it back.
  auto awaited = std::exchange(attacker.awaited, {});
  // Comes before the attacker's own skills, so that one that heals already sees this wound.
  for (auto& skill : awaited)
    if (Does(skill, BattleSkillType::HpDown)) skill.effectVolume = Hurt(attacker, skill.effectVolume);
  Lead(attacker, team, turn);
  auto due = DueSkills(attacker, team);
  auto bonus = UseSkills(attacker, defender, due, turn, Dull(attacker, awaited, !due.empty()));
  int64_t shield = 0;
  for (auto& skill : awaited) {
    // Percentages become points, which the screens are told. With 9000 ATK, a bonus of 1000 and 20
    // percent, 2000 are lost and the bonus ends at -1000.
    if (Does(skill, BattleSkillType::AtkDown)) bonus -= skill.effectVolume = (AtkOf(team) + bonus) * skill.effectVolume / 100;
    if (Does(skill, BattleSkillType::NoDamage)) shield = std::min<int64_t>(skill.effectVolume, 100);
  }
  Strike(attacker, defender, team, bonus, shield, turn);

  for (auto& skill : awaited) {  // whoever still stands answers
    // A share of the whole damage, even if it was more than the defender had left: 30 percent of
    // 1800 gives 540. A beaten defender gets 0, and the copy below then leaves the skill out.
    int64_t volume = defender.hp ? turn.totalDamage * skill.effectVolume / 100 : 0;
    if (Does(skill, BattleSkillType::Reflect)) skill.effectVolume = Hurt(attacker, volume);
    if (Does(skill, BattleSkillType::HpUpOnDamage)) defender.hp += skill.effectVolume = std::min(volume, defender.maxHp - defender.hp);
  }
  std::ranges::copy_if(awaited, std::back_inserter(turn.skillActivatedList), [](auto& skill) { return skill.effectVolume > 0; });
  // Taken after the answers, so healing can make it higher than beforeHp less the damage.
  turn.afterHp = defender.hp;
  return turn;
}

// Shows the cards as they were before type and combo bonuses, next to a maximum that includes
// them; the bonuses are listed separately in the result.
static UnitNetworkModel Show(const FightingUnit& unit, int64_t maxHp) {
  return {.baseHp = unit.MaxHp(),
    .maxHp = maxHp,
    .baseAtk = Sum(unit.teams, &BattleCardNetworkModel::baseAtk),
    .cardTypeId = unit.cardTypeId,
    .teamList = unit.teams,
    .userCardPotential = unit.potentials};
}

BattleResult Fight(const FightingUnit& player, const FightingUnit& enemy, std::string bossName, int64_t maxTurns) {
  Side own(player, enemy), other(enemy, player);
  BattleResult battle{.bossName = std::move(bossName),
    .playerUnit = Show(player, own.maxHp),
    .enemyUnit = Show(enemy, other.maxHp),
    .combo = ComboList{.playerComboList = own.combos, .enemyComboList = other.combos},
    .cardTypeEffect = CardTypeEffect{.playerTypeEffectList = own.effects, .enemyTypeEffectList = other.effects}};
  // The player has the odd turns and so the first one; 20 turns give each side ten attacks.
  for (int64_t number = 1; number <= maxTurns && own.hp > 0 && other.hp > 0; ++number)
    battle.turn.push_back(number % 2 ? Attack(own, other, number, 1) : Attack(other, own, number, 2));
  battle.result.emplace().winOrLose = other.hp <= 0 ? 1 : 2;
  return battle;
}

int64_t DamageBy(const BattleResult& battle, int64_t side) {
  BattleSide other(battle, side == BattleSide::Player ? BattleSide::Enemy : BattleSide::Player);
  // The difference between first and last HP, so what the other side healed is taken off. If it
  // ends with more than it began with, the result is 0.
  return std::max<int64_t>(other.FirstHp - std::max<int64_t>(other.LastHp, 0), 0);
}

void Reward(Call& call, ResCardBattleResult& answer, int64_t exp, int64_t money, std::vector<RewardItem> rewards) {
  // Adds to gains that the answer may already hold.
  auto& gains = answer.acquisition ? *answer.acquisition : answer.acquisition.emplace();
  auto give = [&](RewardType type, int64_t id, int64_t count) { GiveOrSend(call, type, id, count, gains, "バトルの報酬です。"); };
  if (money) give(RewardType::Money, 0, money);
  if (exp) GiveExperience(call, exp, gains);
  Proceeds proceeds;
  for (auto& reward : rewards) {
    auto type = static_cast<RewardType>(reward.rewardType);
    auto card = type == RewardType::Card ? CardMaster::GetByPK(reward.rewardId) : nullptr;
    // A negative result means that the card was not sold, and she is then given like any other
    // reward. The mark goes into this function's own copy of the list, which both parts of the
    // answer receive below.
    reward.isSell = card && SellAtOnce(call, *card, proceeds, gains) >= 0;
    if (!reward.isSell) give(type, reward.rewardId, reward.rewardNum);
  }
  // Sales are paid together after the loop, and Tell follows once the gains are complete. The
  // money reported below is only that of the battle, without these proceeds.
  PayOut(call, proceeds, gains);
  Tell(call, gains);
  answer.reward =
    BattleResultReward{.earnedExp = static_cast<int32_t>(exp), .earnedMoney = static_cast<int32_t>(money), .rewardList = rewards};
  auto& result = *answer.battle->result;
  result.reward = NetworkModel::Reward{.rewardExp = exp, .rewardMoney = money};
  result.rewardItemList = rewards;
  result.levelUpInfo = gains.levelUpInfo;
}

void TellRewards(ResCardBattleResult& answer, const std::vector<RewardItem>& rewards) {
  for (auto list : {&answer.reward->rewardList, &answer.battle->result->rewardItemList})
    list->insert(list->end(), rewards.begin(), rewards.end());
}

}
