#pragma once
// Bars beyond the plain Skin/Gauge.
//
//   <use template="Bars/Gauge" name="Points"/>               what there is, and behind it what there will be
//   points->Initialize(0.3f);  points->UpdateProgress(0.8f, false);
#include "AnimationUtility.h"
#include "engine/scene/graphics/Image.h"

namespace ovo::Component {

class Gauge : public Engine::Component {
  DECLARE_COMPONENT(Gauge, Engine::Component)
  FIELD(beforeBar, Ref<Object>);
  FIELD(afterBar, Ref<Object>);
  RECORD_END
public:
  void Initialize(float progress);
  // One that runs over begins anew: only what is new is seen.
  void UpdateProgress(float progress, bool isGaugeOverFlow);
  void SetColor(Color bar);
  Object& Growth() const { return *afterBar; }
};

}
