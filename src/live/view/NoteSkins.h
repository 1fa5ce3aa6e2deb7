#pragma once
// The looks that notes can have: numbers of the shader that draws them, and small pictures for the option screen.
#include "device/options/Hooks.h"
#include "engine/draw/DrawBuffer.h"
#include "live/stage/LiveTypes.h"

namespace NoteSkins {
inline constexpr int32_t glass = 0, flat = 1, neon = 2, candy = 3, count = 4;
// Like pages of a book: lives within stories ask for a look that is in no list.
inline constexpr int32_t paper = count;
inline int32_t Find(int32_t noteType) { return noteType >= 0 && noteType < count ? noteType : paper; }
std::vector<Hooks::NoteSkin> ForOptions();
// `look` is a material of the shader Live/Note. lit: 1 shines, -1 is grey.
void AddNote(Engine::DrawBuffer& buffer, const Engine::Placement& at, const Engine::Material& look, NoteType type, Engine::Vec2 middle,
  float halfWidth, float halfHeight, float lit, float alpha);
}
