/*
 * Registers the mission, challenge and title replies and builds the image name of a mission menu.
 */
#include "Mission.h"
#include <fmt/format.h>

DEFINE_MESSAGE(ResMissionMain)
DEFINE_MESSAGE(ResMissionResult)
DEFINE_MESSAGE(ResMissionBeginnerResult)
DEFINE_MESSAGE(ResChallenge)
DEFINE_MESSAGE(ResChallengeReceive)
DEFINE_MESSAGE(ResHonorMain)
DEFINE_MESSAGE(ResHonorSet)

namespace NetworkModel {

// Pads to two digits: category 3 gives mission_menu_03.png.
std::string Mission::MenuPath() const { return fmt::format("mission_menu_{:02}.png", static_cast<int32_t>(category)); }

}
