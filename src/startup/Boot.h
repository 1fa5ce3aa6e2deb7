#pragma once
// From the start of the process to the title: texts, directories, the server's permission to start, the managers that live
// as long as the game. Once per process; coming back to the title does not repeat it.
#include "foundation/ScreenMask.h"

class BootCanvasAdjuster : public Component {
  DECLARE_COMPONENT(BootCanvasAdjuster, Component)
  FIELD(isAdjustSafeArea, bool) = true;
  RECORD_END
public:
  void Adjust();                               // as large as the screen
};

namespace CheckInspectionUseCase {
Task<> CheckInspectionUntilSuccess();          // asks the player before each further attempt
}

class Boot : public Component {
  DECLARE_COMPONENT(Boot, Component)
  FIELD(bootCanvasAdjusters, std::vector<Ref<BootCanvasAdjuster>>);
  RECORD_END
public:
  static constexpr int DefaultFps = 30;
  void OnStart() override { Forget(StartAsync()); }
  // Where the boot leads; the title when nobody says otherwise.
  static inline std::function<void()> next;

private:
  Task<> StartAsync();
  Task<> LoadAsync();
};
