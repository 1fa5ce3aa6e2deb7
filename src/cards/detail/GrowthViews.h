#pragma once
// How far a card has grown: its sparkle gauges, and those of its potential.
//
//   <use template="Card/Sparkles" name="Sparkles"/>          sparkles->Initialize(card->SparkleModel());
//   <use template="Card/Potential" name="Potential"/>        potential->Initialize(gaugeModel, cardLevel);
#include "cards/CardTypeIcon.h"
#include "cards/Sparkle.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "ui/widgets/Gauge.h"

namespace ovo::Idol {

class SparkleGaugeView : public Engine::Component {
  DECLARE_COMPONENT(SparkleGaugeView, Component)
  FIELD(gauge, Ref<ovo::Component::Gauge>);
  FIELD(levelText, Ref<Text>);
  FIELD(maxLevelText, Ref<Text>);
  FIELD(levelObject, Ref<Object>);
  FIELD(emptyObject, OptionalRef<Object>);      // in its place while there is no card
  FIELD(levelUpColor, Color) = Color::Hex(0x12A150);           // of a level that a lesson would bring
  FIELD(levelDownColor, Color) = Color::Hex(0xC8244E);
  RECORD_END
public:
  void Initialize(const IdolSparkleLevelModel& level);
  void Show(const IdolSparkleLevelModel& level, bool isLevelUp);             // with what a lesson would add
  void ShowEmpty();
  void ShowMaxLevelChange(int32_t change);      // since the card was another one

private:
  void ShowLevel(const IdolSparkleLevelModel* level, bool isLevelUp = false);
  std::optional<Color> levelColor;
};

// Those that cards of its rarity have.
class SparkleInfoView : public Engine::Component {
  DECLARE_COMPONENT(SparkleInfoView, Component)
  FIELD(gauges, std::vector<Ref<SparkleGaugeView>>);           // bronze, silver, gold, platinum
  RECORD_END
public:
  void Initialize(const IdolSparkleModel& sparkle);
  void Show(const IdolSparkleModel& sparkle, const std::vector<SparkleGaugeId>& levelUpGaugeIds);
  void ShowEmpty();
  void ShowMaxLevelChange(const IdolSparkleModel& before, const IdolSparkleModel& now);
};

// What a gauge gives, locked until it counts.
class PotentialIcon : public Engine::Component {
  DECLARE_COMPONENT(PotentialIcon, Component)
  FIELD(type, Ref<CardTypeMark>);
  FIELD(battleLeaderIcon, Ref<Object>);
  FIELD(lockOnNotMaxObjs, std::vector<Ref<Object>>);
  RECORD_END
public:
  void Initialize(const PotentialGaugeModel& model, int64_t cardLevel);
};

class PotentialGaugeView : public Engine::Component {
  DECLARE_COMPONENT(PotentialGaugeView, Component)
  FIELD(icon, Ref<PotentialIcon>);
  FIELD(gaugeNameText, OptionalRef<Text>);
  FIELD(gaugeFrame, Ref<Panel>);
  FIELD(gauge, Ref<ovo::Component::Gauge>);
  FIELD(currentNumText, OptionalRef<Text>);
  FIELD(increasedNumText, OptionalRef<Text>);
  FIELD(maxNumText, Ref<Text>);
  FIELD(defaultCurrentNumColor, Color);
  FIELD(maxCurrentNumColor, Color);
public:
  FIELD(detailButton, OptionalRef<Button>);     // its owner knows what to tell
  RECORD_END
  void Initialize(const PotentialGaugeModel& model, int64_t cardLevel);
  void UpdateGauge(const PotentialGaugeModel& model);          // with what a lesson would add
  void BlinkIncreasedNum(bool isBlinking);

private:
  void ShowIncreased(const PotentialGaugeModel& model);
  Color NumberColor(bool isMax) const { return isMax ? maxCurrentNumColor : defaultCurrentNumColor; }
};

}
