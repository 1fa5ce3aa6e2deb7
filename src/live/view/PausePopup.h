#pragma once
// The menu of a live that stands still.
#include "live/stage/LiveStagePlayStatus.h"

enum class PauseAnswer { Resume, Cancel, Skip };

namespace PausePopup {
// Until the player has decided: to give up a live needs a second yes.
Engine::Task<PauseAnswer> ShowAsync(const LiveStagePlayStatus& status);
}
