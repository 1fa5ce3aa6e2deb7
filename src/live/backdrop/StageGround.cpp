#include "StageGround.h"
#include "engine/core/Clock.h"

using namespace Engine;

namespace {
constexpr float wall = 96, edge = -66, bend = 0.00006f;          // where the floor begins and, in the middle, ends
}

void StageGround::OnCreate() {
  show.isBright = isBright;
  auto make = [this](const char* name) {
    auto look = std::make_shared<Material>(name);
    look->SetFloat("_White", isBright);
    return look;
  };
  wallLook = make("Live/Stage/Wall");
  floorLook = make("Live/Stage/Floor");
  frontLook = make("Live/Stage/Front");
}

void StageGround::Draw(DrawList& list) {
  static const PropertyId beatId("_Beat"), chorusId("_Chorus"), colorId("_Color"), otherColorId("_Color2"), songId("_Song");
  // Pale colours would make the dark grey.
  float grey = 0.7f * std::min({songColor.r, songColor.g, songColor.b}),
        full = std::max({songColor.r, songColor.g, songColor.b, 0.1f}) - grey;
  Color song{(songColor.r - grey) / full, (songColor.g - grey) / full, (songColor.b - grey) / full};
  for (auto* look : {wallLook.get(), floorLook.get(), frontLook.get()}) {
    look->SetFloat(beatId, show.beat);
    look->SetFloat(chorusId, show.chorus);
    look->SetColor(colorId, show.color);
    look->SetColor(otherColorId, show.otherColor);
    look->SetColor(songId, song);
  }
  Vec2 screen = ObjectWorld::ScreenSize();
  float left = -screen.x / 2, time = static_cast<float>(std::fmod(Time::ScaledSeconds(), 3600));
  auto& at = Host().World();
  auto& buffer = list.At(sortingOrder);
  auto add = [&](float bottom, float top, const MaterialRef& look) {
    Rect area{left, bottom, screen.x, top - bottom};
    buffer.AddPicture(at, area, area, {}, {nullptr, look.get()});
  };
  DrawWall(buffer, screen);
  add(edge, wall, floorLook);
  add(LightShow::CrowdLine, edge + left * left * bend + 1, frontLook);
  for (int i = 0; i < 6; ++i) {
    float side = i < 3 ? -1 : 1, n = static_cast<float>(i % 3);
    float swing = 0.26f * std::sin(time * (0.45f + 0.11f * n) + n * 2.1f + (side > 0 ? 0 : pi)) - 0.08f - 0.10f * n;
    auto color = i % 2 ? show.otherColor : show.color;
    show.AddBeam(buffer, at, {{side * (150 + 165 * n), screen.y / 2 + 22}, side * swing, 420, edge},
      isBright ? Lerp(color, Color{}, 0.7f) : color, 0.22f + 0.14f * show.Pulse() * show.energy + 0.30f * show.chorus);
  }
  show.AddCrowd(buffer, at, screen);
}

void StageGround::DrawWall(DrawBuffer& buffer, Vec2 screen) {
  constexpr float width = 46;
  int last = static_cast<int>(std::ceil(screen.x / 2 / width));
  for (int panel = -last; panel < last; ++panel) {
    float passed = show.beat / 2 - std::abs(static_cast<float>(panel)) * 0.09f, wave = std::exp(-3 * (passed - std::floor(passed)));
    Rect area{static_cast<float>(panel) * width, wall, width, screen.y / 2 - wall};
    uint32_t first = buffer.VertexCount();
    buffer.AddPicture(Host().World(), area, area, {}, {nullptr, wallLook.get()});
    float high = 0.10f + 0.30f * LightShow::Chance(panel, 3, 0) + 0.35f * wave * show.energy;
    for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal({high, 0.16f + 0.22f * wave, static_cast<float>(panel & 1)});
  }
}

DEFINE_COMPONENT(StageGround)
