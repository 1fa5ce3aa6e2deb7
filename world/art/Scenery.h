#pragma once
// What the painters of places share. Outdoors and rooms are drawn 1491 × 852, on a canvas of their own.
#include "Scenes.h"

namespace World::Art::Scenery {

using Engine::Random;

constexpr float W = sceneWidth, H = sceneHeight;

inline Points quad(Vec2 a, Vec2 b, Vec2 c, Vec2 d) { return {a, b, c, d}; }

// The sky above `horizon`, its tones from above down; thin clouds high up in `wisps`, and the sun or what is left of it.
void heaven(Canvas& c, float horizon, const std::vector<Color>& tones, Color wisps, Vec2 sun, Color glow, uint64_t seed);
// What the night has above a dark sea.
void starryHeaven(Canvas& c, Random& dice, float horizon);
struct Waters {
  Color far, near;                             // where nothing is mirrored
  Color glint;
  float sun;                                   // below it the water glitters
  float mirror = 0.75f, rough = 1;
};
// Mirrors all that has been painted above `horizon`.
void sea(Canvas& c, float horizon, float shore, const Waters& waters);
void foliage(Canvas& c, Random& dice, Vec2 at, float rx, float ry, Color color, int leaves = 260);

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

// Wooded land on the horizon; `air` lies before it. Tells how high it is at an x.
std::function<float(float)> headland(
  Canvas& c, Random& dice, Vec2 left, float width, float tall, const std::vector<Color>& tones, Color air);
// The light of the cape: tower, gallery and lantern, standing on `foot`; black when it is out.
void lighthouse(Canvas& c, Vec2 foot, float height, Color lamp, Color stone);

// Outdoors.cpp, Shore.cpp, Town.cpp
void nightStreet(Canvas& c);
void station(Canvas& c, bool hasTrain);
void sky(Canvas& c);
void park(Canvas& c, Place season);          // Park, Autumn, WinterPark or Avenue
void seaside(Canvas& c, bool isRed);         // when the sun rises or goes down
void festival(Canvas& c);
void snow(Canvas& c);
void rooftop(Canvas& c);
void market(Canvas& c);
// With a lamp the lighthouse shines; without one it is black.
void cape(Canvas& c, Color lamp, bool isTownLit);
void fog(Canvas& c, Color lamp);
void town(Canvas& c, Color lamp);            // by day without one
void slope(Canvas& c);                       // above the town
void openStage(Canvas& c, Vec2 at, float width);

// Hideaways.cpp
void towerFoot(Canvas& c);
void cottage(Canvas& c);
void kitchen(Canvas& c);
void landing(Canvas& c);                     // before the door of a flat; whoever lives there has opened

// Halls.cpp
void hall(Canvas& c, Place place, Color tint);

// Rooms.cpp
void classroom(Canvas& c);
void corridor(Canvas& c);                    // outside of it
void dressingRoom(Canvas& c, Color tint);
void studio(Canvas& c, Color tint);
void cafe(Canvas& c, Color tint);
void dream(Canvas& c, Color tint);
void lampRoom(Canvas& c);

}
