#pragma once
// How a place lights whoever stands in it, read out of its own picture.
#include "engine/draw/Texture.h"
#include "foundation/Basics.h"

struct PlaceLight {
  Vec2 source{0.5f, 1};                          // where it comes from, from the lower left corner of the picture
  Color key, air, ground;                        // of that light, of everything around, of what lies below; none is darkened
  float brightness = 1;                          // 0: night
  static PlaceLight Of(const TextureRef& place, Color tint);
};
