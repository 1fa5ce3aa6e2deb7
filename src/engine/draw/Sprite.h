#pragma once
// A region of a texture as it is placed in the scene: border for stretching, pivot, 100 pixels to the unit.
#include "Texture.h"

namespace Engine {

struct Sprite;
using SpriteRef = AssetRef<Sprite>;

struct Sprite {
  std::string name;
  TextureRef texture;
  Rect region;                       // pixels from the lower left
  Edges border;                      // pixels that keep their size when the sprite is stretched
  Vec2 pivot{0.5f, 0.5f};            // fractions of the region
  float pixelsPerUnit = 100;

  static SpriteRef Make(TextureRef texture, Vec2 pivot = {0.5f, 0.5f}) {
    if (!texture) return {};
    Sprite sprite{texture->name, texture, {0, 0, float(texture->Width()), float(texture->Height())}, {}, pivot};
    return std::make_shared<Sprite>(std::move(sprite));
  }
  // The region in texture coordinates.
  Rect Coordinates() const {
    float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    return {region.x / width, region.y / height, region.width / width, region.height / height};
  }
};

}
