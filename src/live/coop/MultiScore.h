/*
 * Splits the room's score into a presenter, which owns the model, and a view, which may be absent.
 * Points go in through AddMultiScore and come back as an announcement from the model, which the
 * presenter forwards to the view. Initialize has to run before points are added.
 */
#pragma once
// The points of the missions that the room has achieved together, and the rank that they reach.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"
#include "live/stage/LiveModels.h"
#include "live/stage/LiveStageOption.h"

class MultiScoreView : public Component {
  DECLARE_COMPONENT(MultiScoreView, Component)
  FIELD(gauge, Ref<Image>);
  FIELD(digits, Ref<Text>);
  FIELD(rankLetter, Ref<Text>);
  FIELD(rankUpAnimation, Ref<Object>);
  FIELD(rankBorders, std::vector<Ref<Object>>);          // marks on the gauge
  RECORD_END
public:
  void Initialize(std::span<const float> multiScoreRankRates);
  void UpdateMultiScore(int32_t score, ScoreRank rank, float multiScoreSRankBorder);

private:
  // Starting at D means that a first update with D plays no rank-up.
  ScoreRank prevMultiRank = ScoreRank::D;
};

class MultiScorePresenter : public Component {
  DECLARE_COMPONENT(MultiScorePresenter, Component)
  FIELD(multiScoreView, OptionalRef<MultiScoreView>);
  RECORD_END
public:
  void Initialize(const LiveStageOption& option);
  void AddMultiScore(int32_t diff) {
    // Points that arrive before Initialize are dropped, and MultiScore stays 0.
    if (multiScoreModel) multiScoreModel->AddScore(diff);
  }
  int32_t MultiScore() const { return multiScoreModel ? multiScoreModel->CurrentScore() : 0; }

private:
  std::array<float, 5> rankRates{};
  std::optional<LiveStage::ScoreModel> multiScoreModel;
};
