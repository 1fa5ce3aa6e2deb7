#pragma once
// The way from one scene to the next: flowers open all over the old picture, and the new one is behind them.
#include "engine/scene/graphics/Image.h"
#include "foundation/SingletonComponent.h"

class SceneChange : public Orrery::Common::SingletonComponent<SceneChange> {
  DECLARE_COMPONENT(SceneChange, Component)
  FIELD(old, Engine::Ref<Engine::RawImage>);
  FIELD(seconds, float) = 0.6f;
  RECORD_END
public:
  void OnCreate() override;
  void Begin();                                  // while the old scene is still to be seen
  void OnAnimate() override;

private:
  Engine::MaterialRef look;
  float passed = 0;
};
