#pragma once
// What the frame of a card is made of, by which its rarity is seen from afar.
#include "CardRarityMaster.h"
#include "engine/draw/Material.h"

struct CardMetal {
  Engine::Color light, dark;
  float width;
  std::optional<Engine::Color> glow;            // around what is precious
  Engine::MaterialRef foil;                     // how it gleams, from gold upwards
  static CardMetal Of(Rarity rarity);
};
