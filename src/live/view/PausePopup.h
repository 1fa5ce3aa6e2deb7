#pragma once
// The menu of a live that stands still.
#include "BackgroundSettingPopup.h"
#include "live/stage/LiveStagePlayStatus.h"

enum class PauseAnswer { Resume, Cancel, Skip };

namespace PausePopup {
// Until the player has decided: to give up a live needs a second yes. Without a setting the menu doesn't offer it.
Engine::Task<PauseAnswer> ShowAsync(std::shared_ptr<LiveStagePlayStatus> status, Engine::Ref<BackgroundSettingPopup> setting);
}
