/*
 * Draws the surroundings of a live in units of a screen 640 high, on top of a shared LightShow
 * that makes beams, crowd and stage edge. Hall lays down the wall, then lights and crowd unless it
 * is lonely, then the vignette. Audience adds lights, stage edges and a crowd, and sinks slowly
 * once SeeWhole was called. Beat, energy and colours must be set from outside, since the drawing
 * only reads them.
 */
#include "Hall.h"
#include "engine/core/Clock.h"

using namespace Engine;

void Hall::Draw(DrawList& list) {
  static const PropertyId pictureId("_Picture"), colorId("_Color");
  wall->SetFloat(pictureId, picture ? 1 : 0);
  wall->SetColor(colorId, show.color);
  // Everything is measured for a screen 640 high.
  Vec2 screen = ObjectWorld::ScreenSize();
  float scale = screen.y / 640;
  Placement at = Host().World() * Placement::Make({}, {}, {scale, scale, 1});
  // From here on sizes are in these units: a screen of 1920 by 1080 has scale 1.6875 and becomes
  // about 1138 by 640.
  screen = screen / scale;
  Rect all{-screen.x / 2, -screen.y / 2, screen.x, screen.y};

  // The picture covers the screen and keeps its shape. Its lower part stays hidden behind the crowd.
  Rect part{0, 0, 1, 1};
  if (picture) {
    // Whichever side is too long is cut equally at both ends: a square picture on a screen twice
    // as wide as high shows the middle half of its height, from 0.25 to 0.75.
    float shape = static_cast<float>(picture->Width()) / static_cast<float>(picture->Height()), wanted = screen.x / screen.y;
    if (shape > wanted) part = {0.5f - wanted / shape / 2, 0, wanted / shape, 1};
    else part = {0, 0.5f - shape / wanted / 2, 1, shape / wanted};
  }
  // The share of the screen height below the crowd line, 0 in a lonely place. The same share is
  // cut from the picture, so that it isn't squeezed into the smaller area.
  float low = isLonely ? all.y : LightShow::CrowdLine, hidden = (low - all.y) / all.height;
  auto& buffer = list.At(sortingOrder);
  uint32_t first = buffer.VertexCount();
  buffer.AddPicture(at, {all.x, low, all.width, all.Top() - low},
    {part.x, part.y + part.height * hidden, part.width, part.height * (1 - hidden)}, {},
    {picture.get(), isLonely && picture ? nullptr : wall.get()});
  // The quad starts at the crowd line, but its local height must still count from the bottom of
  // the screen: with a quarter hidden, 0 becomes 0.25 and 1 stays 1.
  for (auto& vertex : buffer.VerticesFrom(first)) vertex.local.y = Lerp(hidden, 1.f, vertex.local.y);

  if (!isLonely) DrawShow(buffer, at, screen);
  buffer.AddPicture(at, all, {0, 0, 1, 1}, {}, {nullptr, vignette.get()});
}

void Hall::DrawShow(DrawBuffer& buffer, const Placement& at, Vec2 screen) {
  // Wrapping each hour keeps the float fine enough for smooth movement. Lights never drop below
  // 0.45 of their strength, even in a quiet passage.
  float time = static_cast<float>(std::fmod(Time::ScaledSeconds(), 3600)), energy = 0.45f + 0.55f * show.energy;
  for (int i = 0; i < 6; ++i) {
    float side = i < 3 ? -1 : 1, n = static_cast<float>(i % 3);
    float swing = 0.30f * std::sin(time * (0.55f + 0.13f * n) + n * 2.1f + (side > 0 ? 0 : pi)) - 0.10f - 0.14f * n;
    // Neighbouring beams differ in colour and swap every four beats.
    bool isOther = (i + static_cast<int>(show.beat / 4)) % 2;
    show.AddBeam(buffer, at, {{side * (205 + 160 * n), 346}, side * swing, 512, LightShow::CrowdLine - 40},
      isOther ? show.otherColor : show.color, (0.42f + 0.45f * show.Pulse()) * energy);
  }
  DrawFarLights(buffer, at, screen);
  show.AddCrowd(buffer, at, screen);
}

// Soft discs that rise slowly, one in every third place of a grid.
void Hall::DrawFarLights(DrawBuffer& buffer, const Placement& at, Vec2 screen) {
  constexpr float cell = 91;
  float time = static_cast<float>(std::fmod(Time::ScaledSeconds(), 3600)), rise = time * 0.08f;
  // The lowest row number falls as the grid rises, so six rows always span the screen. At a rise
  // of 2.3 it is -4, drawn at -1.7 cells. Chance is keyed by row number, so a disc keeps its look
  // while it climbs.
  int columns = static_cast<int>(screen.x / cell) / 2 + 1, lowest = static_cast<int>(std::floor(-1.5f - rise));
  for (int row = lowest; row < lowest + 6; ++row)
    for (int column = -columns; column <= columns; ++column) {
      float kind = LightShow::Chance(column, row, 0);
      if (kind < 0.62f) continue;
      float x = (static_cast<float>(column) + (LightShow::Chance(column, row, 1) - 0.5f) / 2) * cell,
            y = (static_cast<float>(row) + rise + (LightShow::Chance(column, row, 2) - 0.5f) / 2) * cell;
      // Light grows from none at -160 to full at 64. A new row enters below -160 and so can't pop
      // into view.
      float radius = (0.08f + 0.16f * LightShow::Chance(column, row, 3)) * cell, high = std::clamp((y + 160) / 224, 0.f, 1.f);
      float light = (0.10f + 0.10f * std::sin(time * (0.6f + kind) + kind * 40)) * high * high * (3 - 2 * high);
      PanelStyle disc{.radius = radius,
        .color = Lerp(show.color, show.otherColor, LightShow::Chance(column, row, 4)).WithAlpha(light),
        .borderColor = {0, 0, 0, 0}};
      disc.endColor = disc.color;
      buffer.AddPanel(at, {x - radius, y - radius, radius * 2, radius * 2}, disc, {});
    }
}

void Audience::OnUpdate() {
  constexpr float perSecond = 2.6f;
  // The exponential makes the speed independent of the frame rate; about 93 percent of the way is
  // done after one second.
  whole = Lerp(whole, isWhole ? 1.f : 0.f, 1 - std::exp(-perSecond * Time::Delta()));
  show.chorus = whole;
}

void Audience::Draw(DrawList& list) {
  constexpr float lower = 90, away = 40, rig = 194;
  const Color dark = Color::Hex(0x8b4dff);
  Vec2 screen = ObjectWorld::ScreenSize();
  // The crowd sits 90 units down at first and 130 when it has fully given way.
  float scale = screen.y / 640, low = lower + away * whole;
  Placement at = Host().World() * Placement::Make({0, -low * scale}, {}, {scale, scale, 1});
  auto& buffer = list.At(sortingOrder);
  // The added low cancels the downward shift of the placement, so the beams keep their source 400
  // units up while the crowd sinks.
  DrawLights(buffer, at, {screen.x / scale, 400 + low});
  show.AddFront(buffer, at, screen / scale, dark);
  // Lamps hang above it, too.
  show.AddFront(buffer, Host().World() * Placement::Make({0, rig * scale}, {}, {scale, -scale, 1}), screen / scale, dark);
  show.AddCrowd(buffer, at, screen / scale);
}

// Beams from both sides, more of them in the last picture, and the lamps at the edge of the stage shine up.
void Audience::DrawLights(DrawBuffer& buffer, const Placement& at, Vec2 lamps) {
  constexpr float high = 96;
  for (float side : {-1.f, 1.f})
    for (int i = 0; i < 2; ++i) {
      float n = static_cast<float>(i), angle = side * (0.42f + 0.2f * n + 0.12f * std::sin(show.beat * pi / 4 + n * 2));
      show.AddBeam(buffer, at, {{side * (lamps.x / 2 - 8 - 90 * n), lamps.y}, -angle, 300, LightShow::FrontLine},
        i ? show.otherColor : show.color, 0.06f + 0.30f * whole + 0.10f * show.Pulse() * show.energy);
    }
  uint32_t first = buffer.VertexCount();
  buffer.AddPicture(at, {-lamps.x / 2, LightShow::FrontLine, lamps.x, high}, {0, 0, 1, 1},
    show.color.WithAlpha(0.34f + 0.14f * show.Pulse()), {nullptr, nullptr, true});
  for (auto& vertex : buffer.VerticesFrom(first))
    if (vertex.texture.y > 0.5f) vertex.color = 0;
}

DEFINE_COMPONENT(Hall)
DEFINE_COMPONENT(Audience)
