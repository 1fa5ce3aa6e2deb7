/*
 * Gathers the final figures of a live for the result screen, either read from the score and combo
 * models when play ends, or built from the server's skip message.
 */
#pragma once
// What a live came to, for the result screen.
#include "LiveModels.h"
#include "TapTimingModel.h"
#include "net/messages/LiveResult.h"

struct LiveStagePlayResultModel {
  LiveStagePlayResultModel(const LiveStage::ScoreModel& score, const LiveStage::ComboModel& combo, std::span<const float> gapList)
    : Score(score.CurrentScore()),
      Combo(combo.CurrentCombo()),
      MaxCombo(combo.MaxCombo()),
      Evaluations(combo.Evaluations()),
      TapTiming(gapList),
      Rank(score.CurrentRank()),
      IsFullCombo(combo.IsFullCombo()),
      IsFullPerfect(combo.IsFullPerfect()) {}
  // Of a live that was skipped: everything was perfect.
  explicit LiveStagePlayResultModel(const NetworkModel::LiveResultSkipInfoNetworkModel& skip)
    : Score(skip.score),
      Combo(skip.combo),
      MaxCombo(skip.combo),
      Evaluations{skip.combo},
      TapTiming(LiveStage::TapTimingModel::FullPerfect()),
      Rank(static_cast<ScoreRank>(std::clamp(skip.rank, 0, static_cast<int32_t>(ScoreRank::S)))),
      IsFullCombo(true),
      IsFullPerfect(true) {}

  int32_t Score, Combo, MaxCombo;
  // A skipped live fills only the first count: a combo of 500 gives 500, 0, 0, 0, 0.
  std::array<int32_t, 5> Evaluations;           // Perfect to Miss
  LiveStage::TapTimingModel TapTiming;
  // For a skipped live the number sent is clamped to D..S before the cast, so 7 becomes S and -1
  // becomes D.
  ScoreRank Rank;
  bool IsFullCombo, IsFullPerfect;
};
