/*
 * Keeps score, combo and tension up to date as notes are judged. ComboModel counts the
 * evaluations, ScorePresenter turns one into points with the skills active at that moment, and
 * HpPresenter turns one into a change of tension. What an evaluation is worth before skills is
 * worked out once, in the constructors.
 */
#include "LiveModels.h"
#include "SkillManager.h"

namespace LiveStage {

void ScoreModel::AddScore(int32_t diff) { SetScore(AddWithin(CurrentScore(), diff)); }
void ScoreModel::SetScore(int32_t score) {
  currentScoreRate = static_cast<float>(score) / rankSBorder;
  currentRank = ScoreRank::D;
  // Goes from the last border down and stops at the first one reached, so rankRates has to rise
  // with the rank. Where none is reached, D stays.
  for (size_t rank = rankRates.size(); rank--;)
    if (currentScoreRate >= rankRates[rank]) {
      currentRank = static_cast<ScoreRank>(rank);
      break;
    }
  // Set last, so that listeners already find the new rank and rate.
  OnCurrentScoreUpdated.Set(score);
}

ComboModel::ComboModel(const Start& start, int32_t totalCombo)
  : OnCurrentComboUpdated(start.NowCombo), maxCombo(start.MaxCombo), totalCombo(totalCombo), evaluations(start.Evaluations) {
  // A live may start with notes already judged, so their number and the status are derived from
  // the counts handed in.
  for (auto count : evaluations) evaluatedNoteNum += count;
  UpdateStatus();
}
void ComboModel::AddEvaluation(Evaluation evaluation) {
  int32_t combo = EvaluationExtension::IsConnected(evaluation) ? CurrentCombo() + 1 : 0;
  maxCombo = std::max(maxCombo, combo);
  ++evaluations[static_cast<size_t>(evaluation)];
  ++evaluatedNoteNum;
  UpdateStatus();
  OnCurrentComboUpdated.Set(combo);
}
// The status can only fall. maxCombo equals the number of judged notes just as long as no combo
// broke: ten notes with a best run of six give Normal.
void ComboModel::UpdateStatus() {
  if (status == ComboStatus::Normal) return;
  if (maxCombo != evaluatedNoteNum) status = ComboStatus::Normal;
  else if (evaluations[0] != evaluatedNoteNum) status = ComboStatus::FullCombo;
}

namespace Main {

using enum LiveSkillType;

ScorePresenter::ScorePresenter(ScoreModel& model, const SkillManager& skillManager, int32_t totalAtk, int32_t totalCombo)
  : model(model), skillManager(skillManager) {
  // Adds up the combo of every note, each cut at the limit: with a limit of 2, three notes give 1
  // + 2 + 2 = 5. Divided by this, totalAtk is shared out so that an unbroken run at evaluation
  // rate 1 adds up to it, before skills, magnification and rounding.
  int32_t sum = 0;
  for (int32_t combo = 1; combo <= totalCombo; ++combo) sum += std::min(combo, LiveStageConfig::ComboRateLimit);
  float base = static_cast<float>(totalAtk) / (LiveStageConfig::ComboRate * static_cast<float>(sum) + static_cast<float>(totalCombo));
  for (size_t i = 0; i < tapScores.size(); ++i) tapScores[i] = base * LiveStageConfig::EvaluationScoreRates[i];
}

// The order of these sums is part of the rules: scores are compared to the last digit.
int32_t ScorePresenter::calculateDelta(Evaluation evaluation, int32_t nowCombo) const {
  auto effect = [this](LiveSkillType type) { return skillManager.GetEffect(type); };
  // Effects are percentages that are added before they multiply: 30 and 20 make a factor of 1.5,
  // not 1.56.
  float sum = effect(ScoreUp) + (evaluation == Evaluation::Perfect ? effect(ScoreUpPerfect) : 0) + effect(ScoreUpWithUnitBonus) +
    effect(ScoreUpWithLeaderBonus) + effect(ScoreHarmony) + effect(ScoreFrenzy);
  float skillFactor = sum / 100 + 1;
  auto combo = static_cast<float>(std::min(nowCombo, LiveStageConfig::ComboRateLimit));
  float comboFactor = (effect(ComboBonusUp) / 100 + 1) * (LiveStageConfig::ComboRate * combo) + 1;
  float delta = skillFactor * (comboFactor * tapScores[static_cast<size_t>(evaluation)]) * LiveStageConfig::ScoreMagnification;
  return LiveStageConfig::Round(delta);
}

void ScorePresenter::AddEvaluation(Evaluation evaluation, int32_t nowCombo) {
  if (!EvaluationExtension::IsConnected(evaluation)) return;
  int32_t delta = calculateDelta(evaluation, nowCombo);
  // Published before the model changes: a listener that reads the score here still sees the old
  // one.
  OnScoreAdded.Publish({delta, skillManager.GetScoreDeltaType(evaluation)});
  model.AddScore(delta);
}

HpPresenter::HpPresenter(HpModel& model, const SkillManager& skillManager, Difficulty chartDifficulty)
  : model(model), skillManager(skillManager) {
  float rate = LiveStageConfig::ByDifficulty(LiveStageConfig::DamageRates, chartDifficulty);
  for (size_t i = 0; i < fluctuations.size(); ++i)
    fluctuations[i] = LiveStageConfig::Round(rate * static_cast<float>(LiveStageConfig::Damages[i]));
}

void HpPresenter::UpdateHp(Evaluation evaluation, LiveSituation situation) {
  if (situation == LiveSituation::Test || skillManager.IsActivating(DamageGuard)) return;
  // While ScoreUpPerfect is active, anything short of Perfect costs as much as a Miss and sets off
  // the special damage event.
  if (evaluation != Evaluation::Perfect && skillManager.IsActivating(ScoreUpPerfect))
    model.Damage(fluctuations[static_cast<size_t>(Evaluation::Miss)], true);
  else model.Damage(fluctuations[static_cast<size_t>(evaluation)], false);
}

}
}
