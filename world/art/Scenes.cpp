/*
 * Paints the places and what floats in front of them. PaintBackground looks up an id in a table
 * and hands its place and tint to PaintPlace, which takes outdoor scenes from a fixed array of
 * slots and indoor ones from a list of limited length. Both stores are shared between threads,
 * paint a picture when it is first asked for and give out copies, so that callers may draw on
 * theirs. The other functions keep no state: they lay discs, petals, glints or beams over a
 * canvas, the scattered ones rolled from a seed, or finish a whole picture as cloth or backdrop.
 */
#include "Scenery.h"

#include "engine/core/Random.h"
#include <array>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>

namespace World::Art {

using Engine::Random;

namespace {

void paintOutdoors(Canvas& c, Place place, Color lamp) {
  using namespace Scenery;
  // These cases match the list in isOutdoors. A place listed there without a case here would leave
  // its new canvas unpainted.
  switch (place) {
    case Place::NightStreet: nightStreet(c); break;
    // Red alone decides: Lighthouse has 0xFF there, so a train waits, while Rgb(0) means no train.
    case Place::Station: station(c, lamp.r > 0); break;
    case Place::Sky: sky(c); break;
    case Place::Park:
    case Place::Autumn:
    case Place::WinterPark:
    case Place::Avenue: park(c, place); break;
    case Place::Seaside: seaside(c, false); break;
    case Place::RedSea: seaside(c, true); break;
    case Place::Festival: festival(c); break;
    case Place::Snow: snow(c); break;
    case Place::Rooftop: rooftop(c); break;
    case Place::Market: market(c); break;
    case Place::Cape: cape(c, lamp, true); break;
    case Place::Blackout: cape(c, lamp, false); break;
    case Place::Fog: fog(c, lamp); break;
    case Place::Town: town(c, lamp); break;
    case Place::TowerFoot: towerFoot(c); break;
    case Place::Cottage: cottage(c); break;
    default: break;
  }
}

// Decides which store PaintPlace asks. A place missing from this list is treated as a room, and
// without a case in paintIndoors it is painted as a hall.
bool isOutdoors(Place place) {
  using enum Place;
  return std::ranges::count(std::array{NightStreet, Station, Sky, Park, Autumn, Seaside, RedSea, Festival, Snow, Rooftop, Market, Cape, Fog,
                              Town, TowerFoot, WinterPark, Cottage, Blackout, Avenue},
           place) > 0;
}

// Out of doors everything stays where it is, so that each place is painted once.
const Canvas& outdoors(Place place, bool isLit) {
  struct Painted {
    std::once_flag once;
    std::optional<Canvas> picture;
  };
  // One slot for each place, dark and lit: 36 places make 72. Slots are not moved or dropped,
  // which a once_flag could not bear and which keeps the returned references valid.
  static std::array<std::array<Painted, 2>, PlaceCount> places;
  auto& painted = places[static_cast<size_t>(place)][isLit];
  // Threads asking for the same slot wait until the first has painted it. If painting throws, the
  // flag stays unset and the next caller begins again on a new canvas.
  std::call_once(painted.once, [&] {
    Canvas::Finer once(1);                     // finer cards see places out of focus
    painted.picture.emplace(sceneWidth, sceneHeight);
    paintOutdoors(*painted.picture, place, isLit ? Lighthouse : Rgb(0));
  });
  return *painted.picture;
}

void paintIndoors(Canvas& c, Place place, Color tint) {
  using namespace Scenery;
  switch (place) {
    case Place::Classroom: classroom(c); break;
    case Place::DressingRoom: dressingRoom(c, tint); break;
    case Place::Studio: studio(c, tint); break;
    case Place::Cafe: cafe(c, tint); break;
    case Place::Dream: dream(c, tint); break;
    case Place::LampRoom: lampRoom(c); break;
    case Place::Kitchen: kitchen(c); break;
    case Place::Corridor: corridor(c); break;
    case Place::Landing: landing(c); break;
    default: hall(c, place, tint);
  }
}

// Of a few colours that lamps come in the one that is most like `tint`.
Color lampLike(Color tint) {
  // Snapping to five colours keeps the number of different rooms small. The nearest by red, green
  // and blue wins: 0xFF8FB8 is 32 steps of green and 32 of blue away from 0xFF6F98, closer than to
  // the other four, and becomes that.
  static const std::array lamps{0xFF6F98, 0xFFAC44, 0x58C87A, 0x4F94F0, 0xA884F0};
  auto far = [&](int lamp) {
    Color c = Rgb(static_cast<uint32_t>(lamp));
    return Engine::Vec3{c.r - tint.r, c.g - tint.g, c.b - tint.b}.Length();
  };
  return Rgb(static_cast<uint32_t>(*std::ranges::min_element(lamps, {}, far)));
}

// Rooms take the colour of whoever is in them; the pictures of an idol follow one another.
std::shared_ptr<const Canvas> indoors(Place place, Color tint) {
  // Place and tint are the key and are set on creation; the picture follows later, under `once`.
  struct Room {
    Place place;
    Color tint;
    std::once_flag once;
    std::optional<Canvas> picture;
  };
  // Twelve tinted places in five colours and five untinted ones could make 65 rooms, so the limit
  // can be reached.
  constexpr size_t most = 48;
  static std::deque<std::shared_ptr<Room>> kept;
  static std::mutex mutex;
  static constexpr std::array untinted{Place::Classroom, Place::LampRoom, Place::Kitchen, Place::Corridor, Place::Landing};
  // Rooms that ignore the tint get one fixed key, or the same picture would be painted and kept
  // once per colour.
  tint = std::ranges::count(untinted, place) > 0 ? Color{} : lampLike(tint);
  std::shared_ptr<Room> room;
  {
    // The lock covers only the search and the entry in the list. Painting happens after it, so
    // that a slow room does not hold up requests for others.
    std::lock_guard lock(mutex);
    auto found = std::ranges::find_if(kept, [&](auto& one) { return one->place == place && one->tint == tint; });
    if (found != kept.end()) {
      room = *found;
    } else {
      kept.push_back(room = std::make_shared<Room>(place, tint));
      // The room added first goes, however recently it was used. Callers still holding it keep it
      // alive through their pointer; asked for again, it is painted anew.
      if (kept.size() > most) kept.pop_front();
    }
  }
  std::call_once(room->once, [&] {
    Canvas::Finer once(1);
    room->picture.emplace(sceneWidth, sceneHeight);
    paintIndoors(*room->picture, place, tint);
  });
  // The pointer leads to the picture but shares ownership of the whole room, so the picture
  // outlasts its removal from the list.
  return {room, &*room->picture};
}

}

// Outdoors the tint shrinks to lit or dark, and only for the five places that differ by it. The
// others count as dark whatever their tint, so they fill one slot instead of two.
Canvas PaintPlace(Place place, Color tint) {
  if (isOutdoors(place))
    return outdoors(
      place, tint.r > 0 && std::ranges::count(std::array{Place::Cape, Place::Blackout, Place::Fog, Place::Town, Place::Station}, place) > 0)
      .Copy();
  return indoors(place, tint)->Copy();
}

struct Ground {
  int id;
  Place place;
  uint32_t tint;
};
// Ids have gaps, 34 being followed by 44, so they are searched for and not used as an index. A
// place may appear twice with different tints: 5 is the station with a train, 31 without.
const std::vector<Ground> grounds{{1, Place::Stage, 0xFF7FB0}, {2, Place::Classroom, 0}, {3, Place::NightStreet, 0xFF7FB0},
  {4, Place::Studio, 0xFF8FB8}, {5, Place::Station, 0xFF7FA0}, {6, Place::DressingRoom, 0xFF8FB8}, {7, Place::Sky, 0}, {8, Place::Park, 0},
  {9, Place::Seaside, 0}, {10, Place::Cafe, 0xFF8FA8}, {11, Place::Festival, 0xB88CFF}, {12, Place::Snow, 0xFF8FB8},
  {13, Place::Dream, 0xFFA0C8}, {14, Place::Rooftop, 0}, {15, Place::Cape, 0}, {16, Place::Cape, 0xFFE7A0}, {17, Place::LampRoom, 0},
  {18, Place::Fog, 0}, {19, Place::Fog, 0xFFE7A0}, {20, Place::Town, 0}, {21, Place::Town, 0xFFE7A0}, {22, Place::Market, 0},
  {23, Place::Crowd, 0x5F8FF0}, {24, Place::RedSea, 0}, {25, Place::TowerFoot, 0}, {26, Place::WinterPark, 0}, {27, Place::Cottage, 0},
  {28, Place::Kitchen, 0}, {29, Place::Blackout, 0xFFE7A0}, {30, Place::Blackout, 0}, {31, Place::Station, 0}, {32, Place::Avenue, 0},
  {33, Place::Corridor, 0}, {34, Place::Landing, 0}, {44, Place::StarDome, 0xB48CF0}};

std::vector<int> Backgrounds() {
  std::vector<int> ids;
  for (auto& ground : grounds) ids.push_back(ground.id);
  return ids;
}

Canvas PaintBackground(int id) {
  for (auto& ground : grounds)
    if (ground.id == id) return PaintPlace(ground.place, Rgb(ground.tint));
  throw std::runtime_error("there is no background " + std::to_string(id));
}

void Bokeh(Canvas& c, uint64_t seed, int count, float smallest, float largest, const std::vector<Color>& colors, float alpha) {
  Random dice(seed);
  for (int i = 0; i < count; i++) {
    Vec2 p{dice.Range(0.f, (float)c.Width()), dice.Range(0.f, (float)c.Height())};
    // Squaring favours small discs: a roll of 0.5 between 14 and 90 gives 33, not 52. `colors`
    // must not be empty, as the index below is taken modulo its size.
    float r = Lerp(smallest, largest, std::pow(dice.Value(), 2.f));
    Color color = colors[(size_t)i % colors.size()];
    float a = alpha * dice.Range(0.4f, 1.f);
    c.Fill(Ellipse(p, r, r),
      Brush::Round(p, r,
        {{0, color.WithAlpha(a * 0.5f)}, {0.8f, color.WithAlpha(a * 0.7f)}, {0.93f, color.WithAlpha(a * 1.2f)}, {1, color.WithAlpha(0)}}),
      Blend::Screen);
  }
}

Color PetalsOf(Place place, Color tint) {
  switch (place) {
    case Place::Park: return Rgb(0xFFB3CC);
    case Place::Autumn: return Rgb(0xF29040);
    case Place::Avenue: return Rgb(0xC8EC84);
    case Place::Snow:
    case Place::WinterPark:
    case Place::Cottage: return Rgb(0xFFFFFF);
    default: return Tone(tint, 0.4f);
  }
}

void Petals(Canvas& c, uint64_t seed, int count, float size, Color color, Vec2 face, float clear) {
  Random dice(seed);
  for (int i = 0; i < count; i++) {
    Vec2 p{dice.Range(0.f, (float)c.Width()), dice.Range(0.f, (float)c.Height())};
    // Both rolls come before the test for the face, but the turn comes after it. Leaving out a
    // petal therefore changes the rolls of those that follow.
    float s = size * dice.Range(0.5f, 1.5f), flat = dice.Range(0.35f, 1.f);
    if ((p - face).Length() < clear) continue;
    auto petal =
      Closed({{0, 1, true}, {-0.62f * flat, 0.1f}, {-0.4f * flat, -0.8f}, {0, -0.66f, true}, {0.4f * flat, -0.8f}, {0.62f * flat, 0.1f}});
    auto area = Move(petal, p, s, dice.Range(0.f, 360.f));
    c.Fill(area, Brush::Round(p, s, {{0, Tone(color, 0.5f)}, {1, color}}));
  }
}

void Twinkle(Canvas& c, Vec2 at, float size, Color color) {
  c.Glow(at, size * 0.5f, size * 0.5f, color.WithAlpha(color.a * 0.6f), Blend::Screen);
  for (int i = 0; i < 4; i++) {
    // Even arms lie level and are shorter, odd ones stand upright at full `size`.
    float a = i * Engine::pi / 2, r = i % 2 ? size : size * 0.72f;
    Vec2 way{std::cos(a), std::sin(a)}, across{-way.y, way.x};
    c.Fill({at + way * r, at + across * (size * 0.055f), at - across * (size * 0.055f)}, color);
  }
}

void Sparkles(Canvas& c, uint64_t seed, int count, float size, Color color, Vec2 face, float clear) {
  Random dice(seed);
  for (int i = 0; i < count; i++) {
    Vec2 p{dice.Range(0.f, (float)c.Width()), dice.Range(0.f, (float)c.Height())};
    // The cube makes large glints rare: sizes run from 0.3 to 2 times `size`, and a roll of 0.5
    // gives about 0.51. All rolls are done before the test below, so skipping one glint leaves the
    // others in place.
    float s = size * (0.3f + 1.7f * std::pow(dice.Value(), 3.f));
    if ((p - face).Length() < clear) continue;
    if (i % 3 == 0) c.Glow(p, s * 0.5f, s * 0.5f, color, Blend::Screen);
    else Twinkle(c, p, s, color);
  }
}

// At 0 degrees the beam points straight down, at 90 to the left. `spread` is the angle to either
// side, so the beam opens by twice as much.
void Beam(Canvas& c, Vec2 from, float degrees, float length, float spread, Color color) {
  auto at = [&](float d) {
    float a = (degrees + d) * Engine::pi / 180;
    return from + Vec2{-std::sin(a), std::cos(a)} * -length * -1.f;
  };
  Vec2 middle = at(0);
  // Six wedges on top of each other make soft edges: the core gets all six layers, the outermost
  // rim only one.
  for (float k : {1.f, 0.86f, 0.72f, 0.58f, 0.44f, 0.3f}) {
    c.Fill({from, at(-spread * k), at(spread * k)},
      Brush::Line(from, middle, {{0, color.WithAlpha(color.a * 0.26f)}, {0.5f, color.WithAlpha(color.a * 0.1f)}, {1, color.WithAlpha(0)}}),
      Blend::Screen);
  }
}

// Light through thin cloth: wide folds, and discs out of focus.
Canvas PaintCloth(Color color) {
  Canvas c(1491, 852);
  c.FillAll(Brush::Line({0, 0}, {1491, 852}, {{0, Tone(color, 0.86f)}, {0.55f, Tone(color, 0.66f)}, {1, Tone(color, 0.4f)}}));
  // Each fold is a slanted strip whose top lies 320 further right than its foot. Its light starts
  // at the left edge, measured at half height, and fades across the width.
  for (auto [x, width, light] : {std::tuple{-160.f, 420.f, 0.5f}, {380.f, 180.f, 0.26f}, {700.f, 560.f, 0.4f}, {1330.f, 260.f, 0.3f}})
    c.Fill({{x + 320, 0}, {x + 320 + width, 0}, {x + width, 852}, {x, 852}},
      Brush::Line({x + 160, 426}, {x + 160 + width, 480}, {{0, Rgb(0xFFFFFF, light)}, {1, Rgb(0xFFFFFF, 0)}}));
  // Blurring comes before the discs and glints, so that it softens the folds alone.
  c.Blur(2);
  Bokeh(c, 6, 26, 14, 90, {Rgb(0xFFFFFF), Tone(color, 0.8f)}, 0.3f);
  Sparkles(c, 9, 18, 13, Rgb(0xFFFFFF));
  return c;
}

// As a place looks behind somebody near: soft in the distance, sharp where she stands, darker around her.
Canvas OutOfFocus(Canvas place) {
  constexpr int ground = 560;
  auto floor = place.Cut(0, ground, place.Width(), place.Height() - ground);
  // The floor is taken while still sharp, and its upper 150 rows are faded out. Laid back later,
  // it blends from soft to sharp between 560 and 710 instead of showing a seam.
  floor.FillAll(Brush::Down(0, 150, {{0, Rgb(0)}, {1, Rgb(0, 0)}}), Blend::Erase);
  {
    Canvas::Finer coarse(0.5f);
    auto soft = place.Cut(0, 0, place.Width(), place.Height());
    soft.Blur(2.5f);
    // Slightly enlarged, 1491 becomes about 1497, and the shift by 3 lets the soft copy reach past
    // both sides.
    place.Draw(soft, {-3, -2}, 1.004f, 0.7f);
  }
  place.Draw(floor, {0, ground});
  // The middle stays clear up to 0.45 of the radius, 387 from the centre, and darkens from there.
  place.FillAll(Brush::Round({745, 400}, 860, {{0.45f, Rgb(0x2A1650, 0)}, {1, Rgb(0x2A1650, 0.22f)}}));
  return place;
}

}
