#pragma once
// What the stage asks of the folders below it.
#include "foundation/Hook.h"
#include "live/stage/Play.h"

namespace Hooks {
// Before the rules of a live are made: the developers' tools may play it.
inline Hook<void(Live::Setup& setup)> changeLive;
}
