#include "CardFight.h"
#include "Gachas.h"
#include "Presents.h"
#include "battle/scene/BattleRecord.h"
#include "cards/UserCard.h"
#include "engine/core/Random.h"
#include "units/ComboMaster.h"
#include <numeric>

namespace Server {

using namespace NetworkModel;

// ---- the units

FightingUnit::FightingUnit() {
  for (int64_t number : {1, 2, 3}) teams.push_back({.no = number, .cardList = std::vector<BattleCardNetworkModel>(3)});
}

void FightingUnit::Add(int64_t team, int64_t position, const BattleCardNetworkModel& card) {
  if (team < 1 || team > 3 || position < 1 || position > 3) return;
  teams[team - 1].cardList[position - 1] = card;
  if (cardTypeId == 0)
    if (auto row = CardMaster::GetByPK(card.cardId)) cardTypeId = row->CardTypeId;
}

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

FightingUnit BattleUnit(Call& call, const ovo::Event::StatusBonusModel& bonus) {
  auto& units = call.State<Units>().units;
  auto chosen = std::ranges::find_if(units, &UserUnitNetworkModel::IsBattle);
  FightingUnit fighting;
  if (chosen != units.end()) {
    auto places = chosen->unitCardList;
    std::ranges::sort(places, {}, [](auto& place) { return std::pair(place.group, place.position); });
    for (auto& place : places) {
      auto owned = call.State<Cards>().Find(place.userCardId);
      auto row = owned ? CardMaster::GetByPK(owned->cardId) : nullptr;
      if (!row) continue;
      auto& all = call.State<Cards>().potentials;
      auto potential = std::ranges::find(all, row->GroupId, &PotentialNetworkModel::cardGroupId);
      if (potential != all.end()) fighting.potentials.push_back(*potential);
      Card::UserCard card(*owned, potential == all.end() ? std::nullopt : std::optional(*potential), false);
      if (fighting.cardTypeId == 0)
        if (card.SkillModel().UserCardBattleLeaderSkill.IsReleased)
          fighting.leaderSkillId = call.State<Cards>().Meet(owned->cardId).leaderSkillId;
      auto raised = [](int64_t value, float percent) { return value + static_cast<int64_t>(static_cast<float>(value) * percent * 0.01f); };
      fighting.Add(place.group, place.position,
        {.cardId = owned->cardId,
          .surfaceCardId = owned->surfaceCardId.value_or(owned->cardId),
          .baseHp = raised(
            card.GetHP({.useAuraEffect = false, .useIntimateEffect = false}), bonus.GetEventHpBonusPercentage(*row, card.IsStarRarity())),
          .baseAtk = raised(card.GetAtk({.useAuraEffect = false, .useIntimateEffect = false}),
            bonus.GetEventAtkBonusPercentage(*row, card.IsStarRarity()))});
    }
  }
  if (fighting.MaxHp() == 0) throw Refusal{UnitIsEmpty};
  return fighting;
}

// ---- what makes a side stronger before the first turn

// Vocalists beat variety idols, these beat models, and so on around.
static int32_t ClassOf(int64_t cardTypeId) {
  auto type = CardTypeMaster::GetByPK(cardTypeId);
  return type && type->Class <= ovo::CardTypeUtility::TypeGroupNum ? type->Class : 0;
}
static bool Beats(int32_t one, int32_t other) { return one && other && one % ovo::CardTypeUtility::TypeGroupNum + 1 == other; }

static constexpr int64_t sameType = 1, advantage = 2;

// Positions count through the whole unit, three to a team.
template<class Visit> static void EachCard(std::vector<TeamNetworkModel>& teams, Visit visit) {
  for (auto& team : teams)
    for (size_t i = 0; i < team.cardList.size(); ++i) {
      auto row = CardMaster::GetByPK(team.cardList[i].cardId);
      visit(team.cardList[i], (team.no - 1) * 3 + static_cast<int64_t>(i) + 1, row ? ClassOf(row->CardTypeId) : 0);
    }
}

struct Side {
  std::vector<TeamNetworkModel> teams;          // with everything that makes them stronger
  std::vector<TypeEffect> effects;
  std::vector<Combo> combos;
  int64_t leaderSkill, maxHp, hp, attacks = 0;
  std::vector<SkillActivated> awaited;          // skills of the opponent that wait for its next attack

  Side(const FightingUnit& unit, const FightingUnit& opponent) : teams(unit.teams), leaderSkill(unit.leaderSkillId) {
    int32_t own = ClassOf(unit.cardTypeId), other = ClassOf(opponent.cardTypeId);
    int64_t alike = 0;
    EachCard(teams, [&](auto&, int64_t, int32_t type) { alike += type == own; });
    if (own && alike >= 3) Apply(sameType, 5, 5, [=](int32_t type) { return type == own; });
    Apply(advantage, 0, 10, [=](int32_t type) { return Beats(type, other); });
    Combine();
    maxHp = Sum(teams, &BattleCardNetworkModel::baseHp);
    hp = unit.hp < 0 ? maxHp : std::min(unit.hp, maxHp);
  }

private:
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
    EachCard(teams, [&](BattleCardNetworkModel& card, int64_t, int32_t) { cards.push_back(CardMaster::GetByPK(card.cardId)); });
    for (auto& [master, places] : FindCombos(cards)) {
      Combo combo{.comboId = master->ComboId,
        .effectHpRate = static_cast<float>(master->EffectParam1),
        .effectAtkRate = static_cast<float>(master->EffectParam2)};
      for (auto place : places) combo.positionList.push_back(static_cast<int64_t>(place) + 1);
      EachCard(teams, [&](BattleCardNetworkModel& card, int64_t, int32_t) {
        auto [hpUp, atkUp] = Raise(card, master->EffectParam1, master->EffectParam2);
        combo.effectHp += hpUp;
        combo.effectAtk += atkUp;
      });
      combos.push_back(std::move(combo));
    }
  }

  static std::pair<int64_t, int64_t> Raise(BattleCardNetworkModel& card, int64_t hpRate, int64_t atkRate) {
    std::pair up{card.baseHp * hpRate / 100, card.baseAtk * atkRate / 100};
    card.baseHp += up.first;
    card.baseAtk += up.second;
    return up;
  }
};

// ---- the turns

static constexpr int64_t wear = 5;                   // cards have three times as much ATK as HP: equals fight for about ten turns

// The others happen at once.
static bool WaitsForTheOpponent(BattleSkillType effect) { return effect != BattleSkillType::AtkUp && effect != BattleSkillType::HpUp; }

static int64_t AtkOf(const TeamNetworkModel& team) {
  return std::transform_reduce(
    team.cardList.begin(), team.cardList.end(), int64_t{0}, std::plus(), [](auto& card) { return card.baseAtk; });
}

// The leader's skill lasts for the whole battle, a member's for the turn in which its time has come. Returns what they add to the ATK.
static int64_t UseSkills(Side& side, Side& opponent, const TeamNetworkModel& team, Turn& turn, int64_t strength) {
  auto use = [&](SkillType type, int64_t id, int64_t position, BattleSkillType effect, int64_t volume, bool waits = false) {
    if (volume <= 0) return;
    turn.skillEffectList.push_back({.skillType = static_cast<int64_t>(type), .skillId = id, .position = position});
    (waits ? opponent.awaited : turn.skillActivatedList)
      .push_back({.skillType = static_cast<int64_t>(type),
        .skillId = id,
        .position = position,
        .effect = static_cast<int64_t>(effect),
        .effectVolume = volume});
  };
  int64_t attack = AtkOf(team), bonus = 0;
  if (auto skill = SkillLeaderMaster::GetByPK(side.leaderSkill);
    skill && side.attacks == 1 && skill->Effect == static_cast<int32_t>(BattleSkillType::AtkUp)) {
    int64_t volume = 0;
    EachCard(side.teams, [&](BattleCardNetworkModel& card, int64_t, int32_t type) {
      if (skill->EffectRange && skill->EffectRange != type) return;
      int64_t up = card.baseAtk * skill->EffectParam / 100;
      card.baseAtk += up;
      volume += up;
    });
    use(SkillType::Leader, side.leaderSkill, 1, BattleSkillType::AtkUp, volume);
  }
  for (size_t i = 0; i < team.cardList.size(); ++i) {
    auto row = CardMaster::GetByPK(team.cardList[i].cardId);
    auto skill = row ? row->SkillMemberMaster() : nullptr;
    if (!skill || skill->TriggerTurn != side.attacks) continue;
    auto effect = static_cast<BattleSkillType>(skill->Effect);
    // Of what its percentage is meant; what answers an attack or dulls skills keeps it until then.
    int64_t whole = 100;
    if (effect == BattleSkillType::AtkUp) whole = skill->EffectRange ? attack : team.cardList[i].baseAtk;
    else if (effect == BattleSkillType::AtkDown) whole = attack;
    else if (effect == BattleSkillType::HpUp) whole = side.maxHp;
    else if (effect == BattleSkillType::HpDown) whole = attack / wear;
    int64_t volume = whole * skill->EffectParam / 100 * strength / 100;
    if (effect == BattleSkillType::AtkUp) bonus += volume;
    if (effect == BattleSkillType::HpUp) side.hp += volume = std::min(volume, side.maxHp - side.hp);
    use(SkillType::Member, skill->MemberSkillId, static_cast<int64_t>(i) + 1, effect, volume, WaitsForTheOpponent(effect));
  }
  return bonus;
}

// Only attacks end a battle: whatever else hurts leaves a last point.
static int64_t Hurt(Side& side, int64_t volume) {
  volume = std::clamp<int64_t>(volume, 0, side.hp - 1);
  side.hp -= volume;
  return volume;
}

static Turn Attack(Side& attacker, Side& defender, int64_t number, int64_t side) {
  std::vector<TeamNetworkModel*> valid;
  for (auto& team : attacker.teams)
    if (std::ranges::count(team.cardList, 0, &BattleCardNetworkModel::cardId) < 3) valid.push_back(&team);
  auto& team = *valid[((number - 1) / 2) % valid.size()];
  Turn turn{.turnNum = number, .attacker = side, .team = team.no, .beforeHp = defender.hp};
  ++attacker.attacks;

  auto awaited = std::exchange(attacker.awaited, {});
  int64_t strength = 100, bonus = 0;
  bool isBlocked = false;
  for (auto& skill : awaited) {
    auto effect = static_cast<BattleSkillType>(skill.effect);
    if (effect == BattleSkillType::SkillDown) strength = std::max<int64_t>(strength - skill.effectVolume, 0);
    if (effect == BattleSkillType::AtkDown) bonus -= skill.effectVolume;
    if (effect == BattleSkillType::HpDown) skill.effectVolume = Hurt(attacker, skill.effectVolume);
    if (effect == BattleSkillType::NoDamage) isBlocked = true;
  }
  bonus += UseSkills(attacker, defender, team, turn, strength);

  int64_t count = 3 - std::ranges::count(team.cardList, 0, &BattleCardNetworkModel::cardId);
  for (auto& card : team.cardList)
    if (card.cardId) {
      int64_t hit =
        std::max<int64_t>((card.baseAtk + bonus / count) * Engine::Random::Shared().Range(int64_t{90}, int64_t{111}) / (100 * wear), 1);
      turn.damage.push_back(isBlocked ? 0 : hit);
      turn.totalDamage += turn.damage.back();
    }
  defender.hp = std::max<int64_t>(defender.hp - turn.totalDamage, 0);

  // Whoever still stands answers.
  for (auto& skill : awaited) {
    auto effect = static_cast<BattleSkillType>(skill.effect);
    if (effect != BattleSkillType::HpUpOnDamage && effect != BattleSkillType::Reflect) continue;
    int64_t volume = defender.hp ? turn.totalDamage * skill.effectVolume / 100 : 0;
    if (effect == BattleSkillType::Reflect) skill.effectVolume = Hurt(attacker, volume);
    else defender.hp += skill.effectVolume = std::min(volume, defender.maxHp - defender.hp);
  }
  std::ranges::copy_if(awaited, std::back_inserter(turn.skillActivatedList), [](auto& skill) { return skill.effectVolume > 0; });
  turn.afterHp = defender.hp;
  return turn;
}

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
  for (int64_t number = 1; number <= maxTurns && own.hp > 0 && other.hp > 0; ++number)
    battle.turn.push_back(number % 2 ? Attack(own, other, number, 1) : Attack(other, own, number, 2));
  battle.result.emplace().winOrLose = other.hp <= 0 ? 1 : 2;
  return battle;
}

int64_t DamageBy(const BattleResult& battle, int64_t side) {
  int64_t damage = 0;
  for (auto& turn : battle.turn)
    if (turn.attacker == side) damage += std::min(turn.totalDamage, turn.beforeHp);
  return damage;
}

void Reward(Call& call, ResCardBattleResult& answer, int64_t exp, int64_t money, std::vector<RewardItem> rewards) {
  auto& gains = answer.acquisition ? *answer.acquisition : answer.acquisition.emplace();
  auto give = [&](RewardType type, int64_t id, int64_t count) { GiveOrSend(call, type, id, count, gains, "バトルの報酬です。"); };
  if (money) give(RewardType::Money, 0, money);
  if (exp) GiveExperience(call, exp, gains);
  Proceeds proceeds;
  for (auto& reward : rewards) {
    auto type = static_cast<RewardType>(reward.rewardType);
    auto card = type == RewardType::Card ? CardMaster::GetByPK(reward.rewardId) : nullptr;
    reward.isSell = card && SellAtOnce(call, *card, proceeds, gains) >= 0;
    if (!reward.isSell) give(type, reward.rewardId, reward.rewardNum);
  }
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
