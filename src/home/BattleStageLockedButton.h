#pragma once
// Lies over a way to the battles for as long as they are closed, and tells what opens them.
#include "ui/widgets/LockedButton.h"

class BattleStageLockedButton : public Component {
  DECLARE_COMPONENT(BattleStageLockedButton, Component)
  FIELD(lockedButton, Ref<LockedButton>);
  RECORD_END
public:
  Task<bool> InitializeAsync();                  // false: nothing could be learned about the battles
  Task<> PlayIfCanAsync(bool canSkip) { return lockedButton->PlayIfCanAsync(canSkip); }
};
