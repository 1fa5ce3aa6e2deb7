#pragma once
// One side of a battle as it is seen: the team that fights, its HP, and the numbers that fly up. It decides nothing.
#include "BattleRecord.h"
#include "cards/CardTypeIcon.h"
#include "device/characters/StandingIdol.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/text/Text.h"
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

// Rises around a team or falls on it: what a skill does.
class BattleEffects : public Component {
  DECLARE_COMPONENT(BattleEffects, Component)
  FIELD(kinds, std::vector<Ref<ParticleSystem>>);              // by BattleSkillType; 0: skills are weaker now
  FIELD(audience, Ref<ParticleSystem>);
  RECORD_END
public:
  static constexpr int64_t Weaker = 0;
  Task<> PlayAsync(int64_t kind);
  void Cheer() { audience->Restart(); }
};

class Battler : public Component {
  DECLARE_COMPONENT(Battler, Component)
  FIELD(type, int64_t) = BattleSide::Player;
  FIELD(opponent, Ref<Battler>);
  FIELD(leader, Ref<StandingIdol>);             // alone, while she has the word
  FIELD(lineUp, Ref<Object>);                   // all three teams
  FIELD(lineUpFigures, std::vector<Ref<StandingIdol>>);
  FIELD(comboTitle, Ref<RawImage>);
  FIELD(team, Ref<Object>);                     // the one that fights
  FIELD(figures, std::vector<Ref<StandingIdol>>);
  FIELD(hpFrame, Ref<Object>);
  FIELD(unitNames, std::vector<Ref<Text>>);
  FIELD(unitTypes, std::vector<Ref<CardTypeMark>>);
  FIELD(hpText, Ref<Text>);
  FIELD(gauge, Ref<Slider>);
  FIELD(teamNo, Ref<Text>);
  FIELD(damageNumber, Ref<BattleNumber>);
  FIELD(hpUpNumber, Ref<BattleNumber>);
  FIELD(hpDownNumber, Ref<BattleNumber>);
  FIELD(skillCutin, Ref<BattleSkillCutin>);
  FIELD(effects, Ref<BattleEffects>);
  FIELD(burst, Ref<Object>);                    // behind a side that is below half of its HP
  RECORD_END
public:
  void Initialize(const NetworkModel::BattleResult& battle, std::string_view name);
  const BattleSide& Side() const { return *side; }
  void ShowLeader(bool isShown) { leader->Host().SetActive(isShown); }
  void LineUp() { lineUp->SetActive(true); }
  Task<> ShowCombosAsync();                     // whoever takes part steps forward
  void TakePlaces();                            // the first team; the others leave
  // `onSkill` hears what each skill is about, and an empty text before the next one flashes up.
  Task<> PlayTurnAsync(const NetworkModel::Turn& turn, std::function<void(std::string_view description)> onSkill);
  Task<> ChangeTeamAsync(int64_t turnNum);
  void ToLastState();                           // as the record ends, whatever was shown last
  void Feel(IdolFeeling feeling);
  // Whoever of both sides is hidden steps aside.
  static void ArrangeLineUps(const Battler& behind, const Battler& before) { ShowFaces({behind.lineUp.Get(), before.lineUp.Get()}); }

private:
  void ShowTeam(int64_t turnNum);
  static void ShowFaces(std::initializer_list<Object*> groups);  // of everybody below them, in the order in which they are drawn
  void RaiseLineUp();
  void Light(const std::vector<int64_t>& positions);            // of the line-up, from 1; none: everybody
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
  std::vector<Vec2> places;                     // of the three who fight, within their team
};
