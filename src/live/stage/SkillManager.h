#pragma once
// The skills of a live: what they do and for how long. Their pictures are somebody else's matter: see OnSkillActivated.
#include "LiveModels.h"
#include "cards/CardMaster.h"
#include <array>

// One acting skill of one card; a card whose skill is made of several has one for each.
class LiveMemberSkillEffectModel {
public:
  using Unit = std::span<const CardMaster* const>;    // in the order of the unit, none where a place is empty
  LiveMemberSkillEffectModel(int32_t cardId, const LiveSkillMemberMaster& skill, Unit unit);
  // What some skills give is decided when they act.
  void UpdateEffect(LiveStage::HpModel& hpModel);

  LiveSkillType Type;
  float Time;
  int32_t Effect = 0;
  bool HasUnitBonus = false, HasLeaderBonus = false;

private:
  std::vector<int32_t> params;
  int32_t Param(size_t index) const { return index < params.size() ? params[index] : 0; }
};

struct LiveStageSkillEffect {
  LiveSkillType Type = LiveSkillType::None;
  int32_t effect = 0;                                 // of ComboContinue: the charges left
  int32_t maxNum = 0;                                 // and those given
  float finishTime = 0, remainingTime = 0;
  bool isPausing = false;
  // Charges act until they are used up, however long that takes.
  bool IsActivating() const { return Type == LiveSkillType::ComboContinue ? effect > 0 : remainingTime > 0; }
  int32_t Effect() const { return IsActivating() ? effect : 0; }
};

class SkillManager {
public:
  SkillManager(const LiveStage::Clock& clock, LiveStage::HpModel& hpModel);
  void Initialize(LiveMemberSkillEffectModel::Unit unit);

  void UpdateStatus();                                // ends what is over: before each touch, each missed note and each new frame
  void ActivateSkill(const CardMaster& card);
  void Activate(LiveSkillType type, int32_t effectValue, float effectTime);
  bool IsActivating(LiveSkillType type) const { return effects[static_cast<size_t>(type)].IsActivating(); }
  float GetEffect(LiveSkillType type) const { return static_cast<float>(effects[static_cast<size_t>(type)].Effect()); }
  const LiveStageSkillEffect& State(LiveSkillType type) const { return effects[static_cast<size_t>(type)]; }
  ScoreDeltaType GetScoreDeltaType(Evaluation evaluation) const;
  void DecrementContinueNum() { --effects[static_cast<size_t>(LiveSkillType::ComboContinue)].effect; }
  void PauseSkillEffect();                            // between the songs of a medley
  void ResumeSkillEffect(float startOffset);
  // None for a card without skill.
  std::span<const LiveMemberSkillEffectModel> SkillsOf(const CardMaster& card) const;

  struct Activation {
    LiveSkillType Type;
    int32_t Effect;
  };
  Engine::Subject<Activation> OnSkillActivated;
  Engine::Subject<const CardMaster*> OnCardActivated;      // its cut-in and the name of its skill

private:
  const LiveStage::Clock& clock;
  LiveStage::HpModel& hpModel;
  std::array<LiveStageSkillEffect, static_cast<size_t>(LiveSkillType::Max)> effects;
  std::vector<std::pair<const CardMaster*, std::vector<LiveMemberSkillEffectModel>>> skills;
};
