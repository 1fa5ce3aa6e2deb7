#pragma once
// One side of a battle as it is seen: the team that fights, its HP, and the numbers that fly up. It decides nothing.
#include "BattleRecord.h"
#include "cards/CardTypeIcon.h"
#include "device/characters/StandingIdol.h"
#include "engine/scene/ui/Button.h"

// A number that rises and fades.
class BattleNumber : public Component {
  DECLARE_COMPONENT(BattleNumber, Component)
  FIELD(text, Ref<Text>);
  FIELD(prefix, std::string);
  RECORD_END
public:
  Task<> PlayAsync(int64_t volume);
};

// Flashes up with whoever uses a skill.
class BattleSkillCutin : public Component {
  DECLARE_COMPONENT(BattleSkillCutin, Component)
  FIELD(idol, Ref<StandingIdol>);
  FIELD(label, Ref<Text>);
  FIELD(skillName, Ref<Text>);
  RECORD_END
public:
  Task<> PlayAsync(int64_t surfaceCardId, bool isLeader, std::string_view name);
  void Hide() { Host().SetActive(false); }
};

class Battler : public Component {
  DECLARE_COMPONENT(Battler, Component)
  FIELD(type, int64_t) = BattleSide::Player;
  FIELD(opponent, Ref<Battler>);
  FIELD(team, Ref<Object>);
  FIELD(figures, std::vector<Ref<StandingIdol>>);
  FIELD(hpFrame, Ref<Object>);
  FIELD(unitName, Ref<Text>);
  FIELD(unitType, Ref<CardTypeMark>);
  FIELD(hpText, Ref<Text>);
  FIELD(gauge, Ref<Slider>);
  FIELD(teamNo, Ref<Text>);
  FIELD(damageNumber, Ref<BattleNumber>);
  FIELD(hpUpNumber, Ref<BattleNumber>);
  FIELD(hpDownNumber, Ref<BattleNumber>);
  FIELD(skillCutin, Ref<BattleSkillCutin>);
  RECORD_END
public:
  void Initialize(const NetworkModel::BattleResult& battle, std::string_view name);
  const BattleSide& Side() const { return *side; }
  void ShowTeam(int64_t turnNum);
  void ShowHpBar();
  // `onSkill` hears what each skill is about.
  Task<> PlayTurnAsync(const NetworkModel::Turn& turn, std::function<void(std::string_view description)> onSkill);
  Task<> ChangeTeamAsync(int64_t turnNum);
  void ToLastState();                           // as the record ends, whatever was shown last

private:
  using Volume = std::vector<int64_t>;
  static Volume VolumesOf(const NetworkModel::Turn& turn, BattleSkillType type);
  Task<> UseSkillAsync(const NetworkModel::Turn& turn, const NetworkModel::SkillEffect& skill);
  Task<> AttackAsync(const NetworkModel::Turn& turn);
  Task<> DamageAsync(int64_t afterHp, int64_t totalDamage);
  void UpdateHp(int64_t newHp, float seconds = 0.33f);
  void ShowHp(double shownHp);
  float Forward() const { return type == BattleSide::Player ? 1.f : -1.f; }

  std::optional<BattleSide> side;
  int64_t hp = 0;
  double shown = 0;
  Vec2 home;
};
