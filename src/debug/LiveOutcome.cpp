/*
 * Brings a running live to a wanted result: the score is set outright, the combo by judging the
 * notes that are left.
 */
#include "LiveOutcome.h"
#include <numeric>

void LiveOutcome::SetScore(Live::Play& play, const NetworkModel::Chart& chart, FinishScoreType wanted, int32_t optional) {
  // In the order of FinishScoreType from S on, so `wanted` - 1 is the place: B is 3 and takes
  // ranks[2].
  constexpr ScoreRank ranks[]{ScoreRank::S, ScoreRank::A, ScoreRank::B, ScoreRank::C, ScoreRank::D};
  auto& score = play.RootModel.ScoreModel;
  if (wanted == FinishScoreType::Optional) score.SetScore(optional);
  else if (wanted != FinishScoreType::CurrentScore) score.SetScore(chart.GetScoreRankBorder(ranks[static_cast<size_t>(wanted) - 1]));
}

void LiveOutcome::SetCombo(Live::Play& play, const NetworkModel::Chart& chart, FinishComboType wanted) {
  using enum FinishComboType;
  if (wanted == CurrentCombo) return;
  auto& combo = play.RootModel.ComboModel;
  auto& counts = combo.Evaluations();
  int32_t left = combo.TotalCombo() - std::accumulate(counts.begin(), counts.end(), 0), border = combo.TotalCombo();
  if (wanted >= A) {
    constexpr AchieveRank ranks[]{AchieveRank::A, AchieveRank::B, AchieveRank::C, AchieveRank::None};
    auto rank = ranks[static_cast<size_t>(wanted) - static_cast<size_t>(A)];
    border = rank == AchieveRank::None ? 0 : chart.GetComboRankBorder(rank);
  }
  // A single Great makes it a full combo that isn't all Perfect.
  if (wanted == FC && left > 0) {
    combo.AddEvaluation(Evaluation::Great);
    --left;
  }
  // A combo at the border gets a Miss, so it never grows past it; for D the border is 0 and all
  // are missed.
  for (; left > 0; --left) combo.AddEvaluation(combo.CurrentCombo() < border ? Evaluation::Perfect : Evaluation::Miss);
}
