#pragma once
// The first thing that a new player is told: an idol greets her.
#include "foundation/SceneBase.h"

class TutorialScene : public SceneBase {
  DECLARE_COMPONENT(TutorialScene, SceneBase)
  RECORD_END
protected:
  void OnCreate() override;
  void OnEntered() override { Forget(SetActionAsync()); }
  bool isAnimationScene() const override { return true; }
  BgmID bgm() const override { return BgmID::None; }
  BackgroundId backgroundId() const override { return BackgroundId::WhiteOnly; }

private:
  Task<> SetActionAsync();
  Task<> PlayPrologueAsync();
  Task<bool> RegisterNameAsync();
};
