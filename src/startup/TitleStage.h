#pragma once
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"
#include "ui/skin/Theme.h"

namespace TitleScene {

// The units, one after the other, as their posters show them: they come nearer out of the light, move to the beat of the title's
// music, and make room for the next four.
class TitleStage : public Component {
  DECLARE_COMPONENT(TitleStage, Component)
  FIELD(place, Ref<RawImage>);                 // where they are
  FIELD(people, Ref<RawImage>);
  FIELD(unitName, Ref<Text>);
  FIELD(unitPlate, Ref<Object>);
  FIELD(theme, Ref<Theme>);
  FIELD(unitNames, std::vector<std::string>);
  FIELD(unitColors, std::vector<Color>);
  FIELD(tempo, float) = 124;                   // beats per minute
  FIELD(beatsOfUnit, int) = 20;                // how long one stays
  RECORD_END
public:
  void OnStart() override { Forget(PerformAsync()); }
  void OnAnimate() override;

private:
  Task<> PerformAsync();
  float entered = 0;
};

}
