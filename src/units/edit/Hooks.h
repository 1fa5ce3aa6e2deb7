#pragma once
// Where the unit editor leads, as far as other screens have to answer.
#include "foundation/Hook.h"

namespace Hooks {

inline Hook<Engine::Task<>()> showBonusIdols = SayNotOpenYet;              // whom the current event makes stronger
inline Hook<Engine::Task<>(int64_t teamId)> showJackTeam = SayNotOpenYet;  // whom one fights for in the media jack
inline Hook<void()> editMedleyUnit;                                        // its three teams, for medleys

}
