#pragma once
// The parts of the events' result screens. Each comes in by itself; under a cancelled token it stands there at once.
#include "EventResultModels.h"
#include "LiveResultPhase.h"
#include "events/multiplayer/versus/VsliveMember.h"

class EarnedEventPointPanelView : public Component {
  DECLARE_COMPONENT(EarnedEventPointPanelView, Component)
  FIELD(frameTween, Ref<FrameTween>);
  FIELD(earnedEventPoint, Ref<Text>);
  FIELD(bonus, OptionalRef<Text>);              // of a full gauge; its parent is the plate
  FIELD(totalEventPoint, OptionalRef<Text>);    // where no track tells of it
  FIELD(partNames, std::vector<Ref<Text>>);     // what they are made of, in rows
  FIELD(partValues, std::vector<Ref<Text>>);
  RECORD_END
public:
  using Parts = std::vector<std::pair<std::string_view, std::string>>;
  static Parts PartsOf(const ovo::Event::EventPointModel& points);
  Task<> ShowAsync(ovo::Event::EventPointModel points, Parts parts, CancelToken token);
  void ShowBonus(float factor);                 // none at 1
};

// What a gala gives besides points.
class GalaEventEarnedResultPanel : public Component {
  DECLARE_COMPONENT(GalaEventEarnedResultPanel, Component)
  FIELD(panelFrameTween, Ref<FrameTween>);
  FIELD(macaronName, Ref<Text>);
  FIELD(macaronIcon, Ref<RawImage>);
  FIELD(earnedMacaron, Ref<Text>);
  FIELD(earnedMacaronRate, Ref<Text>);          // its parent is the plate
  FIELD(modeRate, Ref<Text>);
  FIELD(earnedModeRate, Ref<Text>);             // as well
  FIELD(modeGauge, Ref<Object>);
  FIELD(maxRateImage, Ref<Object>);
  RECORD_END
public:
  Task<> ShowAsync(GalaEventEarnedResultPanelModel model, CancelToken token);

private:
  void ShowGauge(const SynchroGaugeModel& gauge, int64_t current);
};

class HighScoreRankingPanelView : public Component {
  DECLARE_COMPONENT(HighScoreRankingPanelView, Component)
  FIELD(frameTween, Ref<FrameTween>);
  FIELD(earnedScore, Ref<Text>);
  FIELD(difficultyBonus, Ref<Text>);
  FIELD(rankingScore, Ref<Text>);
  FIELD(newRecord, Ref<Object>);
  RECORD_END
public:
  Task<> ShowAsync(std::optional<NetworkModel::EventScoreInfo> info, CancelToken token);       // none: it stays away
};

class RateRankingPanelView : public Component {
  DECLARE_COMPONENT(RateRankingPanelView, Component)
  FIELD(frameTween, Ref<FrameTween>);
  FIELD(resultRate, Ref<Text>);
  FIELD(bestRate, Ref<Text>);
  FIELD(bestCount, Ref<Text>);
  FIELD(newRecord, Ref<Object>);
  RECORD_END
public:
  Task<> ShowAsync(std::optional<NetworkModel::EventRating> record, CancelToken token);
};

// "+40" or "-10", each in its colour; beside another number in parentheses.
class LiveResultEarnedVoltageView : public Component {
  DECLARE_COMPONENT(LiveResultEarnedVoltageView, Component)
  FIELD(earnedVoltage, Ref<Text>);
  FIELD(increasedColor, Color);
  FIELD(decreasedColor, Color);
  RECORD_END
public:
  static std::string Signed(int64_t number);
  void Render(int32_t voltage, bool shouldParentheses);
};

class VsliveResultVoltagePanel : public Component {
  DECLARE_COMPONENT(VsliveResultVoltagePanel, Component)
  FIELD(frameTween, Ref<FrameTween>);
  FIELD(totalVoltage, Ref<Text>);
  FIELD(earnedVoltage, Ref<LiveResultEarnedVoltageView>);
  FIELD(voltageRankIcon, Ref<ovo::Event::Vslive::VoltageRankIcon>);
  RECORD_END
public:
  Task<> ShowAsync(LiveResultVoltageModel model, CancelToken token);
};

// The way from one rank to the next.
class VsliveBlitzVoltageGaugeView : public Component {
  DECLARE_COMPONENT(VsliveBlitzVoltageGaugeView, Component)
  FIELD(bottomRankIcon, Ref<ovo::Event::Vslive::VoltageRankIcon>);
  FIELD(bottomRankBorderText, Ref<Text>);
  FIELD(topRankIcon, Ref<ovo::Event::Vslive::VoltageRankIcon>);
  FIELD(topRankBorderText, Ref<Text>);
  FIELD(voltageGaugeObject, Ref<Object>);
  RECORD_END
public:
  static constexpr float VoltageGaugeAnimationDuration = 1.5f;
  void Render(const VoltageData& data);         // its ends; the fill stays as it is
  void SetVoltageGaugeScale(float rate);
  Task<> PlayAnimationVoltageGaugeScaleAsync(float endValue, CancelToken token);

private:
  float shown = 0;
};
