#pragma once
#include "Hook.h"

namespace Hooks {

inline Hook<void()> leaveScene;                // the next scene is nearly ready; the present one is still to be seen

}
