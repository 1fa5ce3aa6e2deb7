#pragma once
// What a replay shows above the stage: where the fingers are, and a button that holds it without a question.
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "live/stage/Play.h"
#include "ui/skin/Icon.h"

namespace LiveStage::Main {

class ReplayPauseButton : public Component {
  DECLARE_COMPONENT(ReplayPauseButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(icon, Ref<Icon>);
  RECORD_END
public:
  void Initialize(Live::Play& play);             // gone in any other live
  void SetEnable(bool isEnable);
};

class ReplayView : public Component {
  DECLARE_COMPONENT(ReplayView, Component)
  FIELD(pointers, std::vector<Ref<CanvasGroup>>); // one for each finger
  FIELD(mark, Ref<Object>);
public:
  FIELD(pauseButton, Ref<ReplayPauseButton>);
  RECORD_END
  void Initialize(Live::Play& play);
  void OnLateUpdate() override;

private:
  const ReplayInputManager* input = nullptr;     // of the live that is on the stage
};

}
