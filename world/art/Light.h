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

// A thin hard edge of light on the side of the lamp, inside the line around a figure: in the colour of what it falls on, fainter on skin.
void AddRim(Canvas& figure, Vec2 lamp, Color rim, float width = 3);

// A soft veil of its own light over the finished picture.
void Bloom(Canvas& picture, float radius, float strength);

}
