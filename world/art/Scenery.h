#pragma once
// What the painters of places share. Outdoors and rooms are drawn 1491 × 852, on a canvas of their own.
#include "Scenes.h"

namespace World::Art::Scenery {

using Engine::Random;

constexpr float W = sceneWidth, H = sceneHeight;

inline Points quad(Vec2 a, Vec2 b, Vec2 c, Vec2 d) { return {a, b, c, d}; }

// The sky above `horizon`, its tones from above down; thin clouds high up in `wisps`, and the sun or what is left of it.
void heaven(Canvas& c, float horizon, const std::vector<Color>& tones, Color wisps, Vec2 sun, Color glow, uint64_t seed);
struct Waters {
  Color far, near;                             // where nothing is mirrored
  Color glint;
  float sun;                                   // below it the water glitters
  float mirror = 0.75f, rough = 1;
};
// Mirrors all that has been painted above `horizon`.
void sea(Canvas& c, float horizon, float shore, const Waters& waters);
void daySky(Canvas& c, uint64_t seed, float horizon, Color top = Rgb(0x3D8FE8), Color low = Rgb(0xD6F3FF));
void foliage(Canvas& c, Random& dice, Vec2 at, float rx, float ry, Color color, int leaves = 260);
void tree(Canvas& c, Random& dice, Vec2 foot, float height, Color leaves);
void waves(Canvas& c, Random& dice, float horizon, float shore, Color light, float strength);

// Light in the air, painted coarsely and laid over the place as one soft sheet.
class Air {
public:
  Air() : sheet(sceneWidth / 4, sceneHeight / 4) {}
  void Beam(Vec2 from, Vec2 to, float narrow, float wide, Color color);
  void Glow(Vec2 at, float rx, float ry, Color color);
  void Lay(Canvas& c);

private:
  Canvas sheet;
};
void lamp(Canvas& c, Air& air, Vec2 at, float size, Color color);

// Outdoors.cpp
void nightStreet(Canvas& c, Color tint, uint64_t seed);
void station(Canvas& c, Color tint, uint64_t seed);
void sky(Canvas& c, uint64_t seed);
void park(Canvas& c, uint64_t seed, bool isAutumn);
void seaside(Canvas& c, uint64_t seed);
void festival(Canvas& c, Color tint, uint64_t seed);
void snow(Canvas& c, Color tint, uint64_t seed);
void rooftop(Canvas& c, uint64_t seed);
void cape(Canvas& c, Color lamp, uint64_t seed);
void fog(Canvas& c, Color lamp, uint64_t seed);

// Halls.cpp
void hall(Canvas& c, Place place, Color tint, uint64_t seed);

// Rooms.cpp
void classroom(Canvas& c, uint64_t seed);
void dressingRoom(Canvas& c, Color tint, uint64_t seed);
void studio(Canvas& c, Color tint, uint64_t seed);
void cafe(Canvas& c, Color tint, uint64_t seed);
void dream(Canvas& c, Color tint, uint64_t seed);
void lampRoom(Canvas& c, uint64_t seed);

}
