#pragma once
// The room that the player lives in.
#include "foundation/SceneBase.h"

class HomeScene : public SceneBase {
  DECLARE_COMPONENT(HomeScene, SceneBase)
  RECORD_END
public:
  void OnStart() override { startTask(); }
};
