/*
 * Turns the rank borders of the missions into fractions of the highest one, and shows score and
 * rank against them. The presenter loads the borders and builds the model; the view places the
 * marks once and is then updated on each score the model announces. The highest border is taken as
 * that of S.
 */
#include "MultiScore.h"
#include "engine/anim/Tween.h"
#include "events/multiplayer/coop/CoopliveMissionMaster.h"

void MultiScoreView::Initialize(std::span<const float> rates) {
  for (size_t i = 0; i < rankBorders.size(); ++i) {
    bool exists = i < rates.size() && rates[i] <= 1;
    // A rate of 1 is the end of the gauge and needs no mark.
    rankBorders[i]->SetActive(exists && rates[i] > 0 && rates[i] < 1);
    if (exists) rankBorders[i]->SetAnchors({rates[i], 0.5f}, {rates[i], 0.5f});
  }
}

void MultiScoreView::UpdateMultiScore(int32_t score, ScoreRank rank, float sRankBorder) {
  gauge->SetFillAmount(sRankBorder > 0 ? static_cast<float>(score) / sRankBorder : 0);
  if (score > 0) digits->SetText(std::to_string(score));
  if (prevMultiRank == rank) return;
  prevMultiRank = rank;
  rankLetter->SetText(std::string(NameOf(rank)));
  // Switched off first, so that a further change of rank starts it anew.
  rankUpAnimation->SetActive(false);
  rankUpAnimation->SetActive(true);
  rankLetter->Host().SetScale(1.8f);
  Tween::Scale(rankLetter->Host(), 1, 0.45f).SetEase(Ease::OutBack);
}

void MultiScorePresenter::Initialize(const LiveStageOption& option) {
  std::vector<float> borders;
  for (auto& row : CoopliveMissionRankMaster::Load()) borders.push_back(static_cast<float>(row.Border));
  std::ranges::sort(borders);
  float sRankBorder = borders.empty() ? 0 : borders.back();
  rankRates.fill(std::numeric_limits<float>::max());
  // Borders 1000, 2000 and 4000 become 0.25, 0.5 and 1; slots without a row keep the huge value,
  // which gets no mark.
  for (size_t i = 0; i < std::min(borders.size(), rankRates.size()); ++i) rankRates[i] = sRankBorder > 0 ? borders[i] / sRankBorder : 0;
  // Built even if the score is not displayed, so that points still add up.
  multiScoreModel.emplace(0, std::max(sRankBorder, 1.f), rankRates);
  if (!option.ContainsDisplay(LiveStageOption::Display::Score) && multiScoreView) {
    multiScoreView->Host().SetActive(false);
    multiScoreView = {};
  }
  if (!multiScoreView) return;
  multiScoreView->Initialize(rankRates);
  multiScoreModel->OnCurrentScoreUpdated.Subscribe(
    *this, [this, sRankBorder](int32_t score) { multiScoreView->UpdateMultiScore(score, multiScoreModel->CurrentRank(), sRankBorder); });
}

DEFINE_COMPONENT(MultiScoreView)
DEFINE_COMPONENT(MultiScorePresenter)
