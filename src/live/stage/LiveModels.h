/*
 * Each model keeps its main number inside the stream that announces it, so there is no second copy
 * to keep in step. The presenters hold no state of the live themselves: they read SkillManager and
 * write to a model, both by reference, so both have to outlive them.
 */
#pragma once
// What a live has reached: score, combo, tension. The displays listen to these.
#include "LiveStageConfig.h"
#include "engine/core/Stream.h"
#include <limits>
#include <span>

class SkillManager;

namespace LiveStage {

// The music as it is heard, in seconds: one value for a whole frame.
struct Clock {
  float Time = 0;
};

// Stays between 0 and what 32 bits hold.
inline int32_t AddWithin(int32_t value, int32_t diff) {
  // Added in 64 bits, so the sum cannot overflow before it is cut: 2147483000 + 1000 gives
  // 2147483647, and 5 - 8 gives 0.
  return static_cast<int32_t>(std::clamp<int64_t>(int64_t{value} + diff, 0, std::numeric_limits<int32_t>::max()));
}

class ScoreModel {
public:
  ScoreModel(int32_t initialScore, float rankSBorder, std::span<const float, 5> rankRates = LiveStageConfig::RankRates)
    : OnCurrentScoreUpdated(initialScore), rankSBorder(rankSBorder), rankRates(rankRates) {
    // The stream already holds the score; this call derives rank and rate from it.
    SetScore(initialScore);
  }
  int32_t CurrentScore() const { return OnCurrentScoreUpdated.Value(); }
  ScoreRank CurrentRank() const { return currentRank; }
  float CurrentScoreRate() const { return currentScoreRate; }        // 1: the border of rank S
  void AddScore(int32_t diff);
  void SetScore(int32_t score);
  // Change it through SetScore or AddScore: set directly, it would leave rank and rate behind.
  Engine::ReplayValue<int32_t> OnCurrentScoreUpdated;

private:
  float rankSBorder;
  // Only a view: the rates handed in must live as long as the model.
  std::span<const float, 5> rankRates;
  ScoreRank currentRank = ScoreRank::D;
  float currentScoreRate = 0;
};

class ComboModel {
public:
  // Where counting begins: all zero for a new live, or what was reached so far.
  struct Start {
    int32_t NowCombo = 0, MaxCombo = 0;
    std::array<int32_t, 5> Evaluations{};
  };
  ComboModel(const Start& start, int32_t totalCombo);
  int32_t CurrentCombo() const { return OnCurrentComboUpdated.Value(); }
  int32_t MaxCombo() const { return maxCombo; }
  int32_t TotalCombo() const { return totalCombo; }
  const std::array<int32_t, 5>& Evaluations() const { return evaluations; }
  ComboStatus CurrentComboStatus() const { return status; }          // what the live can still become
  // Compared with the whole chart, so it becomes true only at the end, while the status speaks of
  // the notes judged so far.
  bool IsFullCombo() const { return maxCombo == totalCombo; }
  bool IsFullPerfect() const { return evaluations[0] == totalCombo; }
  void AddEvaluation(Evaluation evaluation);
  Engine::ReplayValue<int32_t> OnCurrentComboUpdated;

private:
  void UpdateStatus();
  int32_t maxCombo, totalCombo, evaluatedNoteNum = 0;
  // Indexed by Evaluation; entry 0 is the one a full perfect is measured by.
  std::array<int32_t, 5> evaluations;
  ComboStatus status = ComboStatus::FullPerfect;
};

// The tension. Skills may raise it above its maximum.
class HpModel {
public:
  static constexpr int32_t MinHp = 0;
  HpModel(int32_t currentHp, int32_t maxHp) : OnCurrentHpUpdated(currentHp), maxHp(maxHp) {}
  int32_t MaxHp() const { return maxHp; }
  int32_t CurrentHp() const { return OnCurrentHpUpdated.Value(); }
  bool IsZero() const { return CurrentHp() == MinHp; }
  // Cut at 0 and at the 32-bit limit, not at maxHp. SetHp cuts nothing.
  void AddHp(int32_t diff) { SetHp(AddWithin(CurrentHp(), diff)); }
  void SetHp(int32_t hp) { OnCurrentHpUpdated.Set(hp); }
  // The number is added as it is, so a loss has to be negative. The event follows the change, so
  // its listeners read the new tension.
  void Damage(int32_t damage, bool isEnableDamageEffect) {
    AddHp(damage);
    if (isEnableDamageEffect) OnSpecialDamaged.Publish();
  }
  Engine::ReactiveValue<int32_t> OnCurrentHpUpdated;
  Engine::Subject<> OnSpecialDamaged;

private:
  int32_t maxHp;
};

class PauseModel {
public:
  Engine::ReactiveValue<bool> IsPausing = false;
  void SetPause(bool value) { IsPausing.Set(value); }
  void TogglePause() { IsPausing.Set(!IsPausing.Value()); }
};

namespace Main {

// What a hit is worth.
class ScorePresenter {
public:
  ScorePresenter(ScoreModel& model, const SkillManager& skillManager, int32_t totalAtk, int32_t totalCombo);
  // Works out the points without adding them; AddEvaluation does that.
  int32_t calculateDelta(Evaluation evaluation, int32_t nowCombo) const;
  void AddEvaluation(Evaluation evaluation, int32_t nowCombo);
  struct Delta {
    int32_t Score;
    ScoreDeltaType Type;
  };
  Engine::Subject<Delta> OnScoreAdded;

private:
  ScoreModel& model;
  const SkillManager& skillManager;
  // Points of one note by Evaluation, before combo, skills and magnification.
  std::array<float, 5> tapScores;
};

// What a miss costs.
class HpPresenter {
public:
  HpPresenter(HpModel& model, const SkillManager& skillManager, Difficulty chartDifficulty);
  void UpdateHp(Evaluation evaluation, LiveSituation situation);

private:
  HpModel& model;
  const SkillManager& skillManager;
  // Change of tension by Evaluation, already scaled for the difficulty and rounded.
  std::array<int32_t, 5> fluctuations;
};

}
}
