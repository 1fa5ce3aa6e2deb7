#pragma once
// Where the unit editor leads, as far as other screens have to answer.
#include "cards/UserCard.h"
#include "foundation/Hook.h"

namespace Hooks {

// The pages of these cards, from that one on. `onChange`: one of them was changed there.
inline Hook<Engine::Task<>(std::vector<std::shared_ptr<Card::UserCard>> cards, int first, std::function<void()> onChange)> showCardPages =
  SayNotOpenYet;
inline Hook<Engine::Task<>()> showBonusIdols = SayNotOpenYet;              // whom the current event makes stronger
inline Hook<Engine::Task<>(int64_t teamId)> showJackTeam = SayNotOpenYet;  // whom one fights for in the media jack

}
