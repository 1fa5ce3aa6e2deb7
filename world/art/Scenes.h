#pragma once
// Places: each is painted 1491 × 852, the size of a full background.
#include "Canvas.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Random.h"

namespace World::Art {

ENUMERATION(Place, int32_t, Stage, Classroom, NightStreet, Station, DressingRoom, Sky, Park, Studio, Seaside, Cafe, Festival, Snow, Dream,
  Rooftop, Cape, LampRoom, Fog, Autumn, Town, Market, RedSea, TowerFoot, WinterPark, Cottage, Kitchen, Blackout, Avenue, Corridor, Landing,
  Crowd, Theatre, Cellar, SeaStage, GlassHall, StarDome, SweetStage)
constexpr size_t PlaceCount = static_cast<size_t>(Place::SweetStage) + 1;
// Where somebody sings before others. `Stage` is the arena; in `Crowd` one looks from its stage into the stands.
inline bool IsHall(Place place) { return place == Place::Stage || place >= Place::Crowd; }

constexpr int sceneWidth = 1491, sceneHeight = 852;

// `tint` colours what may take the colour of an idol or a group: lights, ribbons, screens. Out of doors it only tells whether the
// lighthouse shines, which is black when it is out; by its light one sees the town at night, without it by day. At the
// station it tells whether a train waits.
inline const Color Lighthouse = Rgb(0xFFE7A0);
Canvas PaintPlace(Place place, Color tint = Rgb(0xFF8FB8));
// The game's backgrounds, bg_001 and so on.
std::vector<int> Backgrounds();
Canvas PaintBackground(int id);

// As it looks behind somebody near: soft in the distance, sharp where she stands, darker around her.
Canvas OutOfFocus(Canvas place);
Canvas PaintCloth(Color color);                              // with light through it, for screens that are no place

// A hedge in bloom and a lamp, to stand before all else.
Canvas PaintVerge();
// The slope above the town with a hedge on its left, as often above itself as it takes.
Canvas PaintSlope();
Canvas PaintOpenStage();
// The train of the station, larger than the screen is wide.
Canvas PaintPassingTrain();

// Parts of places, for pictures of nearly that width.
namespace Scenery {
// Stands on `at`; `tall` is the share of its width that its towers rise.
void Cloud(Canvas& c, Engine::Random& dice, Vec2 at, float width, Color light, Color shade, float tall = 0.4f, Vec2 from = {-0.5f, -0.85f});
void Stars(Canvas& c, Engine::Random& dice, int count, float low);
void Skyline(Canvas& c, Engine::Random& dice, float ground, float tallest, Color color, bool night);
}

// Light and things in the air, for any picture.
Color PetalsOf(Place place, Color tint);  // petals, leaves, flakes
void Bokeh(Canvas& c, uint64_t seed, int count, float smallest, float largest, const std::vector<Color>& colors, float alpha = 0.35f);
// None falls within `clear` of `face`.
void Petals(Canvas& c, uint64_t seed, int count, float size, Color color, Vec2 face = {}, float clear = 0);
void Sparkles(Canvas& c, uint64_t seed, int count, float size, Color color, Vec2 face = {}, float clear = 0);
void Beam(Canvas& c, Vec2 from, float degrees, float length, float spread, Color color);
void Twinkle(Canvas& c, Vec2 at, float size, Color color);

}
