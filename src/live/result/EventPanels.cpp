/*
 * Fills and animates the result panels for event points, the gala gauge, rankings and voltage.
 * Their ShowAsync methods set the starting values first and then await the panel's entrance, so it
 * does not come in with old content. Where a number or gauge grows, the counting starts after
 * that; the ranking panels have nothing to count and end with the entrance.
 */
#include "EventPanels.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "live/rating/TotalRateMasters.h"
#include "live/stage/ConsumeResource.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/AnimationUtility.h"

using ResultParts::PlayInAsync, ResultParts::CountUpAsync;

// ---- points

EarnedEventPointPanelView::Parts EarnedEventPointPanelView::PartsOf(const ovo::Event::EventPointModel& points) {
  // The basic points come first, and the others join only if their flag is set. A buff of 300 at
  // 25 percent reads "+300 (25%)".
  Parts parts{{"基本", Format("{0:#,0}", points.Basic)}};
  if (points.HasBuff) parts.emplace_back("ボーナスカード", Format("+{0:#,0} ({1}%)", points.Buff, points.BuffRate));
  if (points.HasBoost) parts.emplace_back("ブースト", Format("+{0:#,0} ({1}%)", points.Boost, points.BoostRate));
  return parts;
}

Task<> EarnedEventPointPanelView::ShowAsync(ovo::Event::EventPointModel points, Parts parts, CancelToken token) {
  // Rows without a part are hidden, so a reused panel keeps nothing of an earlier call. partValues
  // needs an entry for each of partNames.
  for (size_t i = 0; i < partNames.size(); ++i) {
    partNames[i]->Host().Parent()->SetActive(i < parts.size());
    if (i >= parts.size()) continue;
    partNames[i]->SetText(parts[i].first);
    partValues[i]->SetText(parts[i].second);
  }
  earnedEventPoint->SetText("0");
  if (totalEventPoint) RichTextExtension::SetText(*totalEventPoint, int64_t{points.PreviousTotal()}, {.hasComma = true});
  co_await PlayInAsync(frameTween, token);
  // The total counts up alongside; only the count of the earned points is waited for.
  if (totalEventPoint) Forget(CountUpAsync(totalEventPoint.Get(), points.PreviousTotal(), points.Total, token));
  co_await CountUpAsync(earnedEventPoint, 0, points.Earned, token);
}

void EarnedEventPointPanelView::ShowBonus(float factor) {
  // A factor of 1 adds nothing, so the whole line is hidden.
  bonus->Host().Parent()->SetActive(factor > 1);
  bonus->SetText(Format("×{0:F1}", factor));
}

// ---- the gala's gauge

void GalaEventEarnedResultPanel::ShowGauge(const SynchroGaugeModel& gauge, int64_t current) {
  RichTextExtension::SetText(*modeRate, current);
  // A threshold of 0 gives an empty gauge instead of a division by zero. 150 of 200 fills 0.75;
  // beyond the threshold the bar stays at 1 while the number goes on.
  float rate = gauge.Threshold > 0 ? std::clamp(static_cast<float>(current) / static_cast<float>(gauge.Threshold), 0.f, 1.f) : 0;
  modeGauge->SetAnchors({0, 0}, {rate, 1});
  maxRateImage->SetActive(rate >= 1);
}

Task<> GalaEventEarnedResultPanel::ShowAsync(GalaEventEarnedResultPanelModel model, CancelToken token) {
  auto& gauge = model.Gauge;
  ResourceManager::Instance().LoadTexture(*macaronIcon, ConsumeResourceTypeExtension::GetIconFileName(ConsumeResourceType::LivePoint));
  macaronName->SetText(MessageManager::GetMessage(MessageID::GetItem, model.MacaronName));
  earnedMacaronRate->Host().Parent()->SetActive(model.MacaronBonus > 1);
  earnedMacaronRate->SetText(Format("×{0:F1}", model.MacaronBonus));
  earnedModeRate->Host().Parent()->SetActive(gauge.Changed > 0);
  earnedModeRate->SetText(Format("+{0}%", gauge.Changed));
  earnedMacaron->SetText("0");
  ShowGauge(gauge, gauge.BeforeSynchro());
  co_await PlayInAsync(panelFrameTween, token);
  Forget(CountUpAsync(earnedMacaron, 0, model.EarnedMacaron, token));
  // From 40 with a change of 25, half the way shows 52, because the cast drops the fraction. The
  // gauge is captured by value, so each step starts from the same numbers.
  auto show = [this, gauge](
                float part) { ShowGauge(gauge, gauge.BeforeSynchro() + static_cast<int64_t>(part * static_cast<float>(gauge.Changed))); };
  co_await ResultParts::SweepAsync(show, 0.7f, token);
}

// ---- records

Task<> HighScoreRankingPanelView::ShowAsync(std::optional<NetworkModel::EventScoreInfo> info, CancelToken token) {
  // Also switches the panel back on when a later call brings a record.
  Host().SetActive(info.has_value());
  if (!info) co_return;
  HighScoreRankingPanelModel model(*info);
  RichTextExtension::SetText(*earnedScore, model.EarnedScore, {.hasComma = true});
  difficultyBonus->SetText(Format("×{0:F1}", model.DifficultyScale));
  RichTextExtension::SetText(*rankingScore, model.RankingScore, {.hasComma = true});
  newRecord->SetActive(model.IsNewRecord);
  co_await PlayInAsync(frameTween, token);
}

Task<> RateRankingPanelView::ShowAsync(std::optional<NetworkModel::EventRating> record, CancelToken token) {
  Host().SetActive(record.has_value());
  if (!record) co_return;
  RateRankingPanelModel model(*record);
  resultRate->SetText(TotalRatingNumber::GetText(model.ResultRate));
  bestRate->SetText(TotalRatingNumber::GetText(model.BestRate));
  RichTextExtension::SetText(*bestCount, model.BestCount);
  newRecord->SetActive(model.IsNewRecord);
  co_await PlayInAsync(frameTween, token);
}

// ---- against others

std::string LiveResultEarnedVoltageView::Signed(int64_t number) { return Format(number < 0 ? "{0}" : "+{0}", number); }
void LiveResultEarnedVoltageView::Render(int32_t voltage, bool shouldParentheses) {
  // Zero counts as a gain and reads "+0". A loss brings its own minus sign, so -120 in parentheses
  // reads "(-120)".
  earnedVoltage->SetColor(voltage < 0 ? decreasedColor : increasedColor);
  earnedVoltage->SetText(shouldParentheses ? "(" + Signed(voltage) + ")" : Signed(voltage));
}

Task<> VsliveResultVoltagePanel::ShowAsync(LiveResultVoltageModel model, CancelToken token) {
  voltageRankIcon->Render(model.Before.VoltageRank);
  RichTextExtension::SetText(*totalVoltage, int64_t{model.Before.Voltage});
  earnedVoltage->Render(model.DiffVoltage, true);
  co_await PlayInAsync(frameTween, token);
  co_await CountUpAsync(totalVoltage, model.Before.Voltage, model.Current.Voltage, token);
  // The new rank waits for the count to end, while the difference is on view from the start.
  voltageRankIcon->Render(model.Current.VoltageRank);
}

void VsliveBlitzVoltageGaugeView::Render(const VoltageData& data) {
  // A border that is not there leaves its text empty, so it cannot be taken for 0.
  auto border = [](std::optional<int32_t> value) { return value ? Format("{0:#,0}", *value) : std::string(); };
  bottomRankIcon->Render(data.VoltageRankBottom);
  bottomRankBorderText->SetText(border(data.VoltageBottom));
  topRankIcon->Render(data.VoltageRankTop);
  topRankBorderText->SetText(border(data.VoltageTop));
}
void VsliveBlitzVoltageGaugeView::SetVoltageGaugeScale(float rate) {
  // Remembered so that the next animation starts where the bar stands.
  shown = rate;
  voltageGaugeObject->SetAnchors({0, 0}, {rate, 1});
}
Task<> VsliveBlitzVoltageGaugeView::PlayAnimationVoltageGaugeScaleAsync(float endValue, CancelToken token) {
  // The start is copied once, because each step of the sweep overwrites shown. From 0.2 to 0.8,
  // half the way gives 0.5.
  return ResultParts::SweepAsync([this, from = shown, endValue](float part) { SetVoltageGaugeScale(std::lerp(from, endValue, part)); },
    VoltageGaugeAnimationDuration, token);
}

DEFINE_COMPONENT(EarnedEventPointPanelView)
DEFINE_COMPONENT(GalaEventEarnedResultPanel)
DEFINE_COMPONENT(HighScoreRankingPanelView)
DEFINE_COMPONENT(RateRankingPanelView)
DEFINE_COMPONENT(LiveResultEarnedVoltageView)
DEFINE_COMPONENT(VsliveResultVoltagePanel)
DEFINE_COMPONENT(VsliveBlitzVoltageGaugeView)
