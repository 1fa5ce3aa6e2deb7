/*
 * Draws the stage around the dancers and works out the colours that light them. SetLight only
 * chooses a target; OnUpdate moves light towards it, and both the drawing and OnDancers read that
 * moving value. Draw fills one buffer in a fixed order: the set, or wall and floor, then the
 * front, the beams, the lasers of a chorus and the crowd last. Beat, energy and chorus reach it
 * from outside through show.
 */
#include "StageGround.h"
#include "engine/core/Clock.h"

using namespace Engine;

namespace {
constexpr float wall = 96, edge = LightShow::FrontLine;          // where the floor begins and, in the middle, ends

// The order is fixed by its users: a timeline type of 203 picks index 3, OnCreate begins with
// index 1, and the finale asks for 0 or 3.
constexpr StageLight lights[]{{0.56f, 0.78f, 0.30f, 0.00f, 0.08f, 0}, {0.76f, 0.92f, 0.52f, 0.04f, 0.20f, 0},
  {0.84f, 0.95f, 0.66f, 0.22f, 0.12f, 0.3f}, {1.03f, 1, 0.95f, 0.14f, 0.38f, 0}, {0.80f, 0.96f, 0.92f, 0.28f, 0.30f, 0.85f}};

// Pale colours would make the dark grey, and beams white.
Color Deepened(Color color) {
  // Takes away most of the grey and stretches the rest until the strongest part is 1: (1, 0.8,
  // 0.6) becomes about (1, 0.66, 0.31). The floor of 0.1 keeps black from dividing by zero.
  float grey = 0.7f * std::min({color.r, color.g, color.b}), full = std::max({color.r, color.g, color.b, 0.1f}) - grey;
  return {(color.r - grey) / full, (color.g - grey) / full, (color.b - grey) / full};
}
}

void StageGround::OnCreate() {
  show.isBright = isBright;
  show.crowdLow = 24;
  auto make = [this](const char* name) {
    auto look = std::make_shared<Material>(name);
    look->SetFloat("_White", isBright);
    return look;
  };
  light = nextLight = lights[1];
  setLook = make("Live/Stage/Set");
  wallLook = make("Live/Stage/Wall");
  floorLook = make(isOpen ? "Live/Stage/Deck" : "Live/Stage/Floor");
  laserLook = make("Live/Beam");
}

void StageGround::SetLight(int32_t number) {
  // Numbers past the end take the last row, and so does a negative one, since the cast makes it
  // huge.
  nextLight = lights[std::clamp<size_t>(static_cast<size_t>(number), 0, std::size(lights) - 1)];
}

void StageGround::OnUpdate() {
  constexpr float perSecond = 3;
  float part = 1 - std::exp(-perSecond * Time::Delta());
  // Has to name every field of StageLight: one left out would stay at the value OnCreate gave it.
  // A change is about 95 percent done after a second.
  for (auto value :
    {&StageLight::set, &StageLight::dancers, &StageLight::beams, &StageLight::spread, &StageLight::swing, &StageLight::flicker})
    light.*value = Lerp(light.*value, nextLight.*value, part);
}

// The dark is blue.
Color StageGround::OnDancers() const {
  // Green loses most and blue least: dancers at 0.78 give (0.78, 0.758, 0.868), and at 1 they keep
  // their full colours.
  float dim = (1 - light.dancers) * (isBright ? 0.5f : 1);
  return {1 - dim, 1 - dim * 1.1f, 1 - dim * 0.6f};
}

Color StageGround::FromBelow() const {
  return Lerp(isBright ? Color{0.94f, 0.88f, 0.96f} : Color{0.58f, 0.46f, 0.78f}, Deepened(show.color), 0.26f);
}

Color StageGround::FromBehind() const {
  float strength = isBright ? 0.5f : 0.85f + 0.25f * show.chorus;
  // This light is a local colour and hides the member of the same name.
  auto light = Lerp(Lerp(show.color, show.otherColor, 0.5f), {}, 0.2f);
  return {light.r * strength, light.g * strength, light.b * strength};
}

void StageGround::Draw(DrawList& list) {
  static const PropertyId beatId("_Beat"), chorusId("_Chorus"), colorId("_Color"), otherColorId("_Color2"), songId("_Song");
  auto song = Deepened(isOpen ? Color::Hex(0x5a4dff) : songColor);
  for (auto* look : {setLook.get(), wallLook.get(), floorLook.get()}) {
    look->SetFloat(beatId, show.beat);
    look->SetFloat(chorusId, show.chorus);
    look->SetColor(colorId, show.color);
    look->SetColor(otherColorId, show.otherColor);
    look->SetColor(songId, song);
  }
  Vec2 screen = ObjectWorld::ScreenSize();
  auto& at = Host().World();
  auto& buffer = list.At(sortingOrder);
  // An open stage passes over its picture too and draws only the floor here, without wall or
  // beams.
  if (picture && !isOpen) DrawSet(buffer, screen);
  else {
    if (!isOpen) DrawWall(buffer, screen);
    Rect area{-screen.x / 2, edge, screen.x, wall - edge};
    buffer.AddPicture(at, area, area, {}, {nullptr, floorLook.get()});
  }
  show.AddFront(buffer, at, screen, song);
  if (!isOpen) DrawBeams(buffer);
  if (show.chorus > 0) DrawLasers(buffer);
  show.AddCrowd(buffer, at, screen);
}

// The picture covers the width and keeps its shape; its floor begins where the stage's does.
void StageGround::DrawSet(DrawBuffer& buffer, Vec2 screen) {
  static const PropertyId lightId("_Light"), pulseId("_Pulse");
  constexpr float floorPart = 194.f / 422;
  setLook->SetFloat(lightId, isBright ? std::min(0.78f + 0.22f * light.set, 1.f) : light.set);
  setLook->SetFloat(pulseId, show.Pulse() * (0.4f + 0.6f * show.energy));
  // The zoom never goes below 1, so a wide picture loses its sides instead of shrinking. At 1000
  // by 422 on a screen 1500 wide it is 1.5: the floor part is 291 high, and bottom lies at 96 -
  // 291 = -195, which puts the floor's beginning at wall.
  float width = static_cast<float>(picture->Width()), height = static_cast<float>(picture->Height()),
        zoom = std::max(1.f, screen.x / width), bottom = wall - height * floorPart * zoom, top = screen.y / 2;
  Vec2 whole{width * zoom, height * zoom};
  buffer.AddPicture(Host().World(), {-screen.x / 2, edge, screen.x, top - edge},
    {0.5f - screen.x / 2 / whole.x, (edge - bottom) / whole.y, screen.x / whole.x, (top - edge) / whole.y}, {},
    {picture.get(), setLook.get()});
}

// They move with the beat; before a chorus they open, and in a break they take turns.
void StageGround::DrawBeams(DrawBuffer& buffer) {
  constexpr float bridge = 264, lamps = 63.8f;   // how high they hang, and how far from one another
  for (int i = 0; i < 6; ++i) {
    float side = i < 3 ? -1 : 1, n = static_cast<float>(i % 3);
    // Spread turns the inner and outer lamps of a side in opposite directions and leaves the
    // middle one; n also shifts the phase, so they do not move as one. A full swing takes 16
    // beats.
    float swing = light.swing * std::sin(show.beat * pi / 8 + n * 0.9f) + light.spread * (n - 1) - 0.10f;
    // Neighbours change places every half beat. With a flicker of 0.85 the middle lamp is at 0.15
    // on beat 0 while the other two are full.
    float turn = static_cast<int>(show.beat * 2 + n) % 2 ? 1 - light.flicker : 1;
    auto color = i % 2 ? show.otherColor : show.color;
    show.AddBeam(buffer, Host().World(), {{side * (2 + 3 * n) * lamps, bridge}, side * swing, 400, edge},
      isBright ? Lerp(color, Color{}, 0.5f) : Deepened(color),
      (isBright ? 0.7f : 1) * light.beams * turn * (0.7f + 0.5f * show.Pulse() * show.energy));
  }
}

// In a chorus fans of thin light rise from behind the dancers, and open and close with the bars.
void StageGround::DrawLasers(DrawBuffer& buffer) {
  constexpr int rays = 7;
  constexpr float length = 520, thin = 1.3f, seen = 2.3f;
  // The angle between rays goes from 0.10 to 0.20 radians and back within 8 beats.
  float opened = 0.10f + 0.10f * (0.5f - 0.5f * std::cos(show.beat * pi / 4)),
        strength = (isBright ? 0.4f : 0.6f) * show.chorus * (0.6f + 0.4f * show.Pulse());
  for (float side : {-1.f, 1.f})
    for (int source = 0; source < 2; ++source)
      for (int i = 0; i < rays; ++i) {
        // Measured from the upright: the inner source leans outwards by 0.34, the outer one
        // inwards by 0.16, with the rays spread evenly about that.
        float angle = side * (0.34f - 0.5f * static_cast<float>(source)) + (static_cast<float>(i) - (rays - 1) / 2.f) * opened;
        Vec2 from{side * (225 + 290 * static_cast<float>(source)), wall - 4}, way{std::sin(angle), std::cos(angle)}, aside{way.y, -way.x};
        auto color = Lerp((i + source) % 2 ? show.otherColor : show.color, Color{}, 0.25f);
        auto v = buffer.Quads({nullptr, laserLook.get(), true}, Surface::Picture, 1);
        for (int corner = 0; corner < 4; ++corner) {
          bool isEnd = corner == 1 || corner == 2;
          // Corners 1 and 2 are the far end, three times as wide and with no alpha, so a ray
          // widens and fades out. The quad reaches past the half width, which goes along in the
          // vertex.
          float wide = isEnd ? thin * 3 : thin, across = (corner < 2 ? -seen : seen) * wide;
          v[corner] = {Host().World().Apply(from + way * (isEnd ? length : 0) + aside * across), {across, 0},
            color.WithAlpha(isEnd ? 0 : strength).Packed(), {wide, 0}, {}, Surface::Picture, 1, 0, 0};
        }
      }
}

void StageGround::DrawWall(DrawBuffer& buffer, Vec2 screen) {
  constexpr float width = 46;
  int last = static_cast<int>(std::ceil(screen.x / 2 / width));
  for (int panel = -last; panel < last; ++panel) {
    // A wave starts in the middle every two beats and comes 0.18 beats later with each panel
    // outwards, falling from 1 to about 0.05 before the next.
    float passed = show.beat / 2 - std::abs(static_cast<float>(panel)) * 0.09f, wave = std::exp(-3 * (passed - std::floor(passed)));
    Rect area{static_cast<float>(panel) * width, wall, width, screen.y / 2 - wall};
    uint32_t first = buffer.VertexCount();
    buffer.AddPicture(Host().World(), area, area, {}, {nullptr, wallLook.get()});
    float high = 0.10f + 0.30f * LightShow::Chance(panel, 3, 0) + 0.35f * wave * show.energy;
    // The panels share one material, so what differs between them travels in the normals. The bit
    // test gives 1 for odd panels left of the middle too, where a remainder would give -1.
    for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal({high, 0.16f + 0.22f * wave, static_cast<float>(panel & 1)});
  }
}

DEFINE_COMPONENT(StageGround)
