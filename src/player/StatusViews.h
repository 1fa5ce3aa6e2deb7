#pragma once
// The player's stamina and experience, as the home screen and the screens before a live show them.
#include "Gauges.h"
#include "UserLevel.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/text/Text.h"
#include "foundation/Timers.h"

namespace ovo::Component {

class CharismaGaugeView : public Engine::Component {
  DECLARE_COMPONENT(CharismaGaugeView, Engine::Component)
  FIELD(nameText, Engine::OptionalRef<Engine::Text>);
  FIELD(currentText, Engine::Ref<Engine::Text>);
  FIELD(maxText, Engine::Ref<Engine::Text>);
  FIELD(remainingText, Engine::OptionalRef<Engine::Text>);
  FIELD(remaining, Engine::OptionalRef<Engine::Object>);       // hidden while the gauge is full
  FIELD(bar, Engine::Ref<Engine::Slider>);
  FIELD(plusButton, Engine::OptionalRef<Engine::Button>);
  FIELD(defaultColor, Engine::Color);
  FIELD(overflowColor, Engine::Color);
  RECORD_END
public:
  void Render(const StaminaGaugeModel& model);
  Engine::Stream<> OnTapPlusButton() const;
  void SetCanRecover(bool can);
};

// Counts up by itself while stamina comes back.
class StaminaGauge : public Engine::Component {
  ABSTRACT_COMPONENT(StaminaGauge, Engine::Component)
protected:
  FIELD(view, Engine::Ref<CharismaGaugeView>);
  RECORD_END
public:
  void RenderViewByStaminaConsumption(int64_t cost);           // a live takes it before the server has said so
  const StaminaGaugeModel* Model() const { return model ? &*model : nullptr; }

protected:
  void Show(StaminaGaugeModel newModel);

private:
  std::optional<StaminaGaugeModel> model;
  std::unique_ptr<SimpleTimer> timer;
};

class CharismaGauge : public StaminaGauge {
  DECLARE_COMPONENT(CharismaGauge, StaminaGauge)
  RECORD_END
public:
  void Initialize();                            // from the player's status, also after it has changed
  void OnStart() override;
};

}

class PlayerExpView : public Engine::Component {
  DECLARE_COMPONENT(PlayerExpView, Component)
  FIELD(text, Engine::OptionalRef<Engine::Text>);
  FIELD(bar, Engine::Ref<Engine::Slider>);
  RECORD_END
public:
  void Render(const PlayerExpModel& model);
};
