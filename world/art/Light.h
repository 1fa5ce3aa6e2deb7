#pragma once
// Light on figures and pictures. `from` says where in the picture it comes from: −1 left and above, 1 right and below.
#include "Scenes.h"

namespace World::Art {

struct Light {
  Color air;                                   // on all of her
  Color shade;                                 // on the side away from the light
  Color rim, back;                             // along the edges: from the light, and thrown back by the surroundings
  Vec2 from{-0.6f, -0.8f};
};
Light LightOf(Place place, Color tint);
inline Light Lamp(Color rim, Color shade) { return {Rgb(0xFFFFFF), shade, rim, Tone(shade, 0.35f)}; }

// A soft veil of its own light over the finished picture.
void Bloom(Canvas& picture, float radius, float strength);

}
