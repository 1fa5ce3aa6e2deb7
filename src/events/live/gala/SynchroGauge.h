#pragma once
// The gauge of a gala. In both forms there is a small one for the screens on the way to a song and back:
//
//   <use template="Gala/SynchroGauge" name="Gauge"/>       of a gala live: how much more there is to win
//   <use template="Gala/BurstGauge" name="Gauge"/>         of a gala medley: when the guerrilla begins
//   <use template="Gala/SmallGauge" name="Gauge"/>          the small one of the gala that there is
#include "SynchroGaugeModel.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Graphic.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "foundation/text/MessageID.h"
#include "live/stage/LiveTypes.h"
#include "live/view/AlternateFade.h"
#include "net/messages/Medley.h"
#include "player/Types.h"
#include "ui/skin/Theme.h"

class SynchroGaugeBase : public Component {
  ABSTRACT_COMPONENT(SynchroGaugeBase, Component)
  FIELD(synchroExtendButton, Ref<Button>);
  FIELD(gaugeUnder, Ref<Panel>);                // the last full colour
  FIELD(gaugeOver, Ref<Panel>);                 // the next one, as far as it has come
  FIELD(phaseColors, std::vector<Color>);
  FIELD(maxColor, Color);
  FIELD(synchroGaugeRate, Ref<Text>);
  FIELD(rateBase, Ref<Object>);                 // until it is full
  FIELD(maxBase, Ref<Object>);                  // then
  FIELD(remainCountText, Ref<Text>);
  FIELD(getRateCanvasGroups, std::vector<Ref<CanvasGroup>>);   // two that take turns, where there is no room for both
  RECORD_END
public:
  static constexpr int64_t MaxSynchroPhaseRate = 100;
  static constexpr float MaxGaugeWidth = 239.3f;
  void Initialize(const NetworkModel::SynchroInfo& info);
  void SwitchAlternateFade(bool isPlaying);     // else the first one stays
  void OnStart() override;
  void OnDestroy() override;

  // Which colour is full, and how wide the next one lies over it.
  struct Bar {
    size_t Phase;
    float Width;
    static Bar Of(int64_t rate, size_t phaseCount);
  };

protected:
  virtual float FadeTime() const { return 0.2f; }
  virtual float WaitTime() const { return 1.6f; }
  virtual void ShowTexts(const SynchroGaugeModel& model) = 0;
  virtual MessageID MaxModeName() const = 0;
  virtual bool CanBeExtended(const SynchroGaugeModel& model) const = 0;
  virtual std::string WhyNotExtended(const SynchroGaugeModel& model) const = 0;
  virtual std::string ExtendQuestion(const SynchroGaugeModel& model) const;
  using Reply = std::optional<NetworkModel::ResGalaliveExtend>;
  virtual Task<Reply> ConnectExtendAsync() = 0;

private:
  void SetGauge(const SynchroGaugeModel& model);
  void ShowRemainCount();
  Task<> ExtendAsync();
  std::optional<SynchroGaugeModel> model;
  std::optional<ovo::AlternateFade> getRateFade;
};

class SynchroGauge : public SynchroGaugeBase {
  DECLARE_COMPONENT(SynchroGauge, SynchroGaugeBase)
  FIELD(eventPointGetRateText, Ref<Text>);
  FIELD(livePointGetRateText, Ref<Text>);
  RECORD_END
protected:
  void ShowTexts(const SynchroGaugeModel& model) override;
  MessageID MaxModeName() const override { return MessageID::PeakMode; }
  bool CanBeExtended(const SynchroGaugeModel& model) const override;
  std::string WhyNotExtended(const SynchroGaugeModel& model) const override;
  Task<Reply> ConnectExtendAsync() override;
};

class BurstGauge : public SynchroGaugeBase {
  DECLARE_COMPONENT(BurstGauge, SynchroGaugeBase)
  FIELD(outOfBurstModeText, Ref<Text>);
  RECORD_END
protected:
  float FadeTime() const override { return 0.5f; }
  float WaitTime() const override { return 0.5f; }
  void ShowTexts(const SynchroGaugeModel& model) override;
  MessageID MaxModeName() const override { return MessageID::GuerrillaBurstMode; }
  bool CanBeExtended(const SynchroGaugeModel& model) const override { return model.RemainExtendCount() >= 1; }
  std::string WhyNotExtended(const SynchroGaugeModel& model) const override;
  std::string ExtendQuestion(const SynchroGaugeModel& model) const override;
  Task<Reply> ConnectExtendAsync() override;
};

// On the way to a song and back.
class GalaGauge : public Component {
  DECLARE_COMPONENT(GalaGauge, Component)
  FIELD(synchroGauge, Ref<SynchroGauge>);
  FIELD(burstGauge, Ref<BurstGauge>);
  RECORD_END
public:
  void Initialize(OpenEventType event, const std::optional<NetworkModel::SynchroInfo>& info);
  void Show(ChartCategory category);            // nothing where such songs do not fill it, or there is no gala

private:
  Ref<SynchroGaugeBase> gauge;                  // of the gala that there is
};
