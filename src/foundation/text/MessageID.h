#pragma once
// The texts of the game by name. Messages.inc has them all: names, in the order of their numbers, and texts.
#include "engine/core/Enumeration.h"

enum class MessageID : int32_t {
#define MESSAGE(name, text) name,
#include "Messages.inc"
#undef MESSAGE
  None = 100000,          // no text at all
};
const Engine::EnumInfo& EnumInfoOf(MessageID*);
