#pragma once
// Fills with every draw; a full one lets the player choose an idol:
//
//   <use template="Gacha/DreamGauge" name="DreamGauge"/>       gauge->Render(gacha.DreamInfoModel, true);
#include "GachaModel.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"

namespace ovo::Gacha {

class DreamGaugeView : public Engine::Component {
  DECLARE_COMPONENT(DreamGaugeView, Engine::Component)
  FIELD(balloon, Ref<Object>);
  FIELD(balloonText, Ref<Text>);
  FIELD(balloonNormal, std::string);
  FIELD(balloonMax, std::string);
  FIELD(pickupPopupButton, Ref<Button>);        // shows whom it may bring
  FIELD(currentNumText, Ref<Text>);
  FIELD(maxNumText, Ref<Text>);
  FIELD(gaugeBar, Ref<Slider>);
  FIELD(maxGlow, Ref<Object>);                  // of a full one
  RECORD_END
public:
  void OnCreate() override;
  void Render(const std::optional<DreamInfoModel>& model, bool isShowBalloon);        // hidden without one

private:
  std::optional<DreamInfoModel> shown;
};

}
