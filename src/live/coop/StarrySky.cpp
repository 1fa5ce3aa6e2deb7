/*
 * Paints the night scene anew on each Draw from beat, energy, colours and the amount of meteors.
 * It works from back to front: sky, aurora, meteors, hills, ground, sea of lights, flash and
 * vignette. No meteor or light is stored; each is worked out from time, beat and Chance, which
 * must give the same number for the same arguments or the scene would flicker. Extra values for
 * the materials travel in the vertex normals.
 */
#include "StarrySky.h"
#include "live/view/LightShow.h"

namespace {

float Chance(int who, int row, int what) { return LightShow::Chance(who, row, what); }
float Smooth(float t) { return t * t * (3 - 2 * t); }
// Gives 1 on the beat, about 0.2 halfway and 0.04 just before the next.
float Pulse(float beat) { return std::exp(-3.2f * (beat - std::floor(beat))); }

// A value that changes softly with x and time.
float Noise(float x, float time, int row) {
  // At x 2.5 and time 7.25 this mixes columns 2 and 3 evenly, then moments 7 and 8 with a weight
  // of 0.16 for the later.
  float column = std::floor(x), moment = std::floor(time), part = Smooth(x - column);
  auto at = [&](int later) {
    int what = static_cast<int>(moment) + later, who = static_cast<int>(column);
    return Lerp(Chance(who, row, what), Chance(who + 1, row, what), part);
  };
  return Lerp(at(0), at(1), Smooth(time - moment));
}

// Whole turns lead back to the same colour, and each channel stays between 0.24 and 1.
Color Hue(float turn) {
  auto part = [turn](float by) { return 0.62f + 0.38f * std::cos(2 * pi * (turn + by)); };
  return {part(0), part(0.35f), part(0.66f)};
}

}

void StarrySky::OnCreate() {
  auto make = [](const char* name) { return std::make_shared<Material>(name); };
  skyLook = make("Live/StarrySky");
  auroraLook = make("Live/Aurora");
  meteorLook = make("Live/Meteor");
  hillsLook = make("Live/Hills");
  seaLook = make("Live/SeaLight");
  vignette = make("Live/Vignette");
}

void StarrySky::Draw(DrawList& list) {
  static const PropertyId beatId("_Beat"), meteorsId("_Meteors"), colorId("_Color");
  skyLook->SetFloat(beatId, beat);
  skyLook->SetFloat(meteorsId, meteors);
  hillsLook->SetFloat(beatId, beat);
  hillsLook->SetColor(colorId, Lerp(color, otherColor, 0.5f));
  // Folded into an hour so that a float still resolves fractions of a millisecond.
  time = static_cast<float>(std::fmod(Time::Seconds(), 3600));

  Vec2 screen = ObjectWorld::ScreenSize();
  // The origin is the middle of the lower edge and one unit is the screen's height: at 1920 by
  // 1080, x runs from about -0.89 to 0.89.
  Placement at = Host().World() * Placement::Make({0, -screen.y / 2}, {}, {screen.y, screen.y, 1});
  float width = screen.x / screen.y;
  auto& buffer = list.At(sortingOrder);
  auto add = [&](float low, float high, Color tint, const MaterialRef& look) {
    Rect area{-width / 2, low, width, high - low};
    buffer.AddPicture(at, area, area, tint, {nullptr, look.get()});
  };
  constexpr float valley = 0.24f, horizon = 0.33f, peak = 0.46f;
  add(horizon, 1, {}, skyLook);
  DrawAurora(buffer, at, width);
  DrawMeteors(buffer, at, width);

  auto ground = Lerp(Color{0.045f, 0.03f, 0.15f}, {0.14f, 0.05f, 0.22f}, meteors * 0.7f),
       far = Lerp(Color{0.13f, 0.10f, 0.32f}, {0.42f, 0.20f, 0.46f}, meteors * 0.8f);
  // Taken before add, so that only the vertices of the hills get the far colour; their tint
  // already holds the ground colour.
  uint32_t first = buffer.VertexCount();
  add(valley, peak, ground, hillsLook);
  for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal({far.r, far.g, far.b});
  add(0, valley, ground, {});
  DrawSea(buffer, at, width);
  add(0, 1, {1, 0.97f, 0.90f, flash}, {});
  buffer.AddPicture(at, {-width / 2, 0, width, 1}, {0, 0, 1, 1}, {1, 1, 1, 0.75f}, {nullptr, vignette.get()});
}

void StarrySky::DrawAurora(DrawBuffer& buffer, const Placement& at, float width) {
  constexpr int columns = 96;
  constexpr float below = 0.015f;
  // With energy 1 this is 0.40 on the beat, and 0.26 when meteors is 1.
  float strength = (0.20f + 0.10f * Pulse(beat) + 0.10f * energy) * (1 - 0.35f * meteors);
  for (int curtain = 0; curtain < 3; ++curtain) {
    float n = static_cast<float>(curtain);
    Vertex* v = buffer.Quads({nullptr, auroraLook.get(), true}, Surface::Picture, columns);
    Vertex low{}, high{};
    for (int i = 0; i <= columns; ++i) {
      float place = width * (static_cast<float>(i) / columns - 0.5f), x = place * (1.5f + 0.4f * n) + n * 2.3f + time * (0.05f + 0.03f * n);
      float foot = 0.55f + 0.09f * n + 0.05f * std::sin(x * 2.1f) + 0.035f * std::sin(x * 4.7f + time * 0.3f);
      float rays = 0.55f + 0.45f * Noise(x * 9, time * 0.25f, 10 + curtain);
      auto light = Lerp(color, otherColor, std::clamp(n * 0.5f + 0.18f * std::sin(x), 0.f, 1.f)).WithAlpha(strength * rays).Packed();
      Vertex nextLow{at.Apply({place, foot - below}), {0, -below}, light, {}, {}, Surface::Picture, 1, 0, 0}, nextHigh = nextLow;
      nextHigh.position = at.Apply({place, 1});
      nextHigh.texture.y = 1 - foot;
      nextLow.SetNormal({9 - 2 * n, 0, 0});
      nextHigh.SetNormal({9 - 2 * n, 0, 0});
      // The first edge only opens the curtain: 97 edges fill exactly the 96 quads requested, and
      // neighbours share an edge, so no gap opens.
      if (i) {
        *v++ = low;
        *v++ = high;
        *v++ = nextHigh;
        *v++ = nextLow;
      }
      low = nextLow;
      high = nextHigh;
    }
  }
}

// One now and then; in their own time all of them.
void StarrySky::DrawMeteors(DrawBuffer& buffer, const Placement& at, float width) {
  constexpr Vec2 way{-0.82f, -0.57f}, aside{0.57f, -0.82f};
  for (int i = 0; i < (meteors > 0 ? 14 : 1); ++i) {
    float when = time / (1.7f + 1.6f * Chance(i, 20, 0)) + Chance(i, 20, 1), part = when - std::floor(when);
    // The whole part picks the path of this fall, the fraction tells how far it has come.
    int turn = static_cast<int>(when);
    // The first meteor can fall at full strength outside the meteors' time, but only on turns that
    // draw more than 0.72.
    float there = i == 0 && Chance(turn, 21, 0) > 0.72f ? 1 : meteors, depth = 0.45f + 0.55f * Chance(turn, 22 + i, 0);
    if (there <= 0) continue;
    Vec2 head = Vec2{(Chance(turn, 22 + i, 1) * 1.7f - 0.35f) * width * 0.62f, 1.06f + 0.1f * Chance(turn, 22 + i, 2)} +
      way * (part * 1.3f * (0.6f + depth * 0.6f));
    float length = 0.34f * depth, reach = 0.05f, bright = std::min(part / 0.06f, 1.f) * there * depth;
    uint32_t first = buffer.VertexCount();
    Rect area{-reach, -reach, length + reach, reach * 2};
    buffer.AddPicture(at, area, area, Lerp(Color{1, 0.93f, 0.72f}, Hue(Chance(turn, 22 + i, 3)), 0.45f), {nullptr, meteorLook.get(), true});
    for (auto& vertex : buffer.VerticesFrom(first)) {
      // Turns the level picture into the path: texture.x runs from the head at 0 back along the
      // tail, texture.y across it.
      vertex.position = at.Apply(head - way * vertex.texture.x + aside * vertex.texture.y);
      vertex.SetNormal({length, depth, bright});
    }
  }
}

// Each light in the colour of its owner; gold when the stars fall.
void StarrySky::DrawSea(DrawBuffer& buffer, const Placement& at, float width) {
  constexpr int rows = 7;
  for (int row = 0; row < rows; ++row) {
    // Rows go from far to near, so nearer lights are drawn later; the middle row has size 0.0315
    // and base 0.19.
    float r = static_cast<float>(row), near = r / (rows - 1), size = Lerp(0.018f, 0.072f, near * near),
          base = Lerp(0.345f, -0.03f, std::pow(near, 1.25f));
    // The jump peaks once a beat while the lean takes two beats for a full swing; the offset by
    // row keeps the rows from moving as one.
    float jump = 0.22f * size * std::abs(std::sin(beat * pi + r * 0.3f)), bright = Lerp(0.45f, 0.95f, near) * (0.7f + 0.3f * energy);
    int last = static_cast<int>(width / size / 2) + 1;
    for (int who = -last; who <= last; ++who) {
      if (Chance(who, row, 0) < 0.18f) continue;
      float x = static_cast<float>(who) * size, y = base + jump + size * 0.5f * (Chance(who, row, 1) - 0.5f);
      float lean = 0.42f * std::sin(beat * pi + x * 1.4f + r * 0.4f) + 0.12f * (Chance(who, row, 2) - 0.5f), cosine = std::cos(lean),
            sine = std::sin(lean);
      auto own = Hue(std::floor(Chance(who, row, 3) * 8) / 8), gold = Lerp(Color{1, 0.80f, 0.35f}, {1, 0.95f, 0.85f}, Chance(who, row, 4));
      uint32_t first = buffer.VertexCount();
      buffer.AddPicture(at, {x - size / 2, y - size * 0.5f, size, size * 1.85f}, {-0.5f, -0.5f, 1, 1.85f}, Lerp(own, gold, meteors * 0.85f),
        {nullptr, seaLook.get(), true});
      for (auto& vertex : buffer.VerticesFrom(first)) {
        Vec2 p = vertex.texture;
        // The quad stays upright; turning its texture coordinates about the point x, y tilts the
        // light inside it.
        vertex.texture = {p.x * cosine - p.y * sine, p.x * sine + p.y * cosine};
        vertex.SetNormal({bright, 0, 0});
      }
    }
  }
}

DEFINE_COMPONENT(StarrySky)
