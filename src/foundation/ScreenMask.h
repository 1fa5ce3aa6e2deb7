#pragma once
// Covers what lies beyond the widest and the squarest screen that the game is made for.
#include "SingletonComponent.h"
#include "engine/scene/graphics/Image.h"

ENUMERATION(MaskColor, int32_t, White = 0, Black = 1)       // the player's choice

class ScreenMask : public Orrery::Common::SingletonComponent<ScreenMask> {
  DECLARE_COMPONENT(ScreenMask, Component)
  FIELD(backgroundSprites, std::vector<SpriteRef>);          // by colour; none: plain
  FIELD(maskColors, std::vector<Color>);                     // by colour
  FIELD(maskImages, std::vector<Ref<Image>>);
  FIELD(borderColors, std::vector<Color>);                   // by colour
  FIELD(borderLineImages, std::vector<Ref<Image>>);
  RECORD_END
public:
  void Render(MaskColor maskOption);
};
