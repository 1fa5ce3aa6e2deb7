#pragma once
// The back key of the device presses the button that was registered last and is still there.
#include "SingletonComponent.h"
#include "engine/scene/ui/Button.h"

class AndroidBackButton : public Orrery::Common::SingletonComponent<AndroidBackButton> {
  DECLARE_COMPONENT(AndroidBackButton, Component)
  RECORD_END
public:
  std::vector<Ref<Button>> ButtonList;       // the oldest first
  void Enable() { acts = true; }
  void Disable() { acts = false; }
  void OnUpdate() override;

private:
  bool acts = true;
};

namespace ButtonExtensionForAndroidBackButton {
void SetAndroidBackButton(Button& button);
void UnsetAndroidBackButton(Button& button);
}
