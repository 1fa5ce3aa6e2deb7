#include "Moments.h"

#include "Cards.h"
#include "Pieces.h"
#include "world/form/Person.h"
#include <array>

namespace World::Art {

namespace Views {

constexpr float W = cardWidth, H = cardHeight;

// What is out of focus need not be fine.
float dotsFor(float blur) { return std::clamp(1.5f / (0.6f + 0.45f * blur), 0.4f, 1.5f); }

void paintGround(Canvas& c, const Moment& m) {
  auto& f = m.framing;
  // Aslant more of it is needed.
  float a = std::abs(f.slant) * Engine::pi / 180, wide = W / 2 * std::cos(a) + H / 2 * std::sin(a),
        high = H / 2 * std::cos(a) + W / 2 * std::sin(a), zoom = std::max(f.ground.z, 2 * high / H), scale = H / sceneHeight * zoom;
  Canvas::Finer coarse(std::min(c.Dots() * scale, dotsFor(f.blur) * zoom));
  auto scene = PaintPlace(m.place, m.tint);
  if (f.blur > 0) scene.Blur(f.blur / scale);
  auto turned = c.Place({W / 2, H / 2}, 1, f.slant);
  float x = std::clamp(sceneWidth * scale * f.ground.x, wide, sceneWidth * scale - wide),
        y = std::clamp(sceneHeight * scale * f.ground.y, high, sceneHeight * scale - high);
  c.Draw(scene, {-x, -y}, scale);
}

void paintPieces(Canvas& c, const std::string& text, const Around& around) {
  Around next = around;
  for (auto& piece : ReadPieces(text)) {
    next.seed++;
    PaintPiece(c, piece, next);
  }
}

// Away from the lamp people fall back into the shade of the place, but for their faces.
void shadeFrom(Canvas& figure, Vec2 from, Vec2 face, Color shade) {
  float dots = figure.Dots();
  int across = static_cast<int>(std::lround(static_cast<float>(figure.Width()) * dots)),
      down = static_cast<int>(std::lround(static_cast<float>(figure.Height()) * dots));
  float length = std::max(0.2f, std::sqrt(from.x * from.x + from.y * from.y));
  Vec2 way = from * (-1 / length);
  uint32_t* dot = figure.Pixels();
  for (int y = 0; y < down; y++)
    for (int x = 0; x < across; x++, dot++) {
      if (!*dot) continue;
      float far = way.x * (static_cast<float>(x) / across - face.x) + way.y * (static_cast<float>(y) / down - face.y) - 0.09f;
      int share = static_cast<int>(std::clamp(far * 1.5f, 0.f, 1.f) * 256);
      uint32_t out = *dot & 0xFF000000;
      auto part = [&](int shift, float tone) {
        auto kept = static_cast<uint32_t>(256 - share + share * tone);
        out |= ((*dot >> shift & 255) * kept >> 8) << shift;
      };
      part(16, shade.r);
      part(8, shade.g);
      part(0, shade.b);
      *dot = out;
    }
}

Light lightOf(const Moment& m) {
  auto& f = m.framing;
  Light light = LightOf(m.place, m.tint);
  for (auto [mine, own] : {std::pair{&light.air, &f.air}, {&light.shade, &f.shade}, {&light.rim, &f.rim}, {&light.back, &f.back}})
    if (own->a > 0) *mine = *own;
  return light;
}

Form::Lamp lampOf(const Framing& f, const Light& light) {
  return {.from = f.lamp,
    .air = light.air,
    .shade = Lerp(Rgb(0xD2C2EC), light.shade, 0.38f),
    .rim = light.rim,
    .back = light.back.WithAlpha(0.6f)};
}

}

// Turns what hangs from her head around it, the more the longer it is.
void Blow(Form::Person& person, Vec2 wind) {
  Engine::Vec3 middle = person.bones.head.at;
  float radius = person.bones.head.right.Length() * 150;
  for (auto& body : person.hair)
    for (auto& point : body.mesh.points) {
      auto p = point.at - middle;
      float far = std::max(0.f, p.Length() / radius - 1);
      if (far <= 0 || p.y < -60) continue;
      float loose = 1 + 0.22f * std::sin(p.z * 0.05f + p.x * 0.03f) + 0.12f * std::sin(far * 7), side = std::clamp(p.x / 60, -1.f, 1.f);
      float a = -(wind.x + wind.y * side) * loose * std::min(1.f, far * 0.9f) * std::min(1.f, p.y / 120 + 0.5f) * Engine::pi / 180;
      point.at = middle + Engine::Vec3{p.x * std::cos(a) - p.y * std::sin(a), p.x * std::sin(a) + p.y * std::cos(a), p.z};
    }
}

namespace Views {

Canvas paintHer(const Look& look, const Moment& m, const Form::Lamp& lamp, Vec2 at, float size, int width, int height) {
  auto& f = m.framing;
  Pose pose = m.pose;
  pose.mirrored = f.mirrored;
  pose.head.turn = f.head.x;
  pose.head.nod = f.head.y;
  pose.head.tilt = f.head.z;
  pose.head.gaze = f.gaze;
  auto person = Form::MakePerson(look, pose);
  if (f.wind.x || f.wind.y) Blow(person, f.wind);
  Engine::Vec3 face = person.bones.head({0, 30, 0});
  return Form::Render(person.All(),
    {.target = face, .center = at, .scale = size, .distance = f.camera.z, .turn = f.camera.x, .nod = f.camera.y, .tilt = f.lean}, lamp,
    width, height);
}

// Light spreads around her; on the ground she throws a shadow.
void paintHalo(Canvas& c, const Canvas& figure, const Framing& f, const Light& light) {
  bool lies = f.ground.z == 0;
  Canvas::Finer coarse(0.4f);
  auto halo = figure.Scaled(cardWidth, cardHeight);
  halo.FillAll(lies ? Tone(light.shade, -0.35f) : light.rim, Blend::Inside);
  halo.Blur(lies ? 9 : 24);
  if (lies) c.Draw(halo, Vec2{f.lamp.x, f.lamp.y} * -20.f, 1, 0.8f, Blend::Multiply);
  else c.Draw(halo, {}, 1, f.halo, Blend::Screen);
}

// Out of focus, unless they lie on the same ground. Those who are larger than she are nearer too.
void paintFriends(Canvas& c, const Moment& m, const Form::Lamp& lamp, const Light& light, bool areNear) {
  bool lie = m.framing.ground.z == 0;
  Canvas::Finer coarse(lie ? c.Dots() : 0.6f);
  Canvas sheet(cardWidth, cardHeight);
  for (auto& one : ReadFriends(m.framing.friends)) {
    if ((one.size > m.framing.size) != areNear) continue;
    Pose pose = m.pose;
    pose.prop = Glyph::None;
    pose.stance = one.stance;
    pose.mirrored = one.turn < 0;
    pose.head = {.turn = std::abs(one.turn) < 90 ? one.turn * 0.8f : 0, .tilt = one.turn * 0.2f, .mood = one.mood};
    pose.lean = one.lean;
    sheet.Draw(Form::Paint(
      m.friends(one.idol), pose, {.center = one.face, .scale = one.size, .turn = one.turn, .tilt = one.lean}, lamp, cardWidth, cardHeight));
  }
  lie ? paintHalo(c, sheet, m.framing, light) : sheet.Blur(2.2f);
  c.Draw(sheet);
}

// How far soft light can take each tone down and up.
const std::array<std::array<float, 256>, 2>& softLight() {
  static const auto lifts = [] {
    std::array<std::array<float, 256>, 2> out;
    for (int i = 0; i < 256; i++) {
      float v = static_cast<float>(i) / 255;
      out[0][i] = 255 * v * (1 - v);
      out[1][i] = 255 * (std::sqrt(v) - v);
    }
    return out;
  }();
  return lifts;
}

// What is bright spreads a soft veil, and the edges fall back: all at once, since cards have many dots.
void develop(Canvas& c, Color shade, float bloom) {
  auto soft = [&] {
    Canvas::Finer coarse(0.5f);
    auto soft = c.Scaled(cardWidth, cardHeight);
    soft.Blur(14);
    return soft;
  }();
  auto& lifts = softLight();
  auto wide = [](const Canvas& picture) { return static_cast<int>(std::lround(static_cast<float>(picture.Width()) * picture.Dots())); };
  auto high = [](const Canvas& picture) { return static_cast<int>(std::lround(static_cast<float>(picture.Height()) * picture.Dots())); };
  int across = wide(c), down = high(c), few = wide(soft), rows = high(soft);
  float step = static_cast<float>(few) / static_cast<float>(across);
  const float fall[3]{(1 - shade.b) * 0.55f, (1 - shade.g) * 0.55f, (1 - shade.r) * 0.55f};
  std::vector<float> row(static_cast<size_t>(few + 1) * 3);
  uint32_t* dot = c.Pixels();
  const uint32_t* veil = soft.Pixels();
  for (int y = 0; y < down; y++) {
    float at = std::clamp((static_cast<float>(y) + 0.5f) * step - 0.5f, 0.f, static_cast<float>(rows) - 1.01f), low = at - std::floor(at);
    const uint32_t* above = veil + static_cast<size_t>(at) * few;
    for (int x = 0; x <= few; x++)
      for (int part = 0; part < 3; part++) {
        int i = std::min(x, few - 1), shift = part * 8;
        row[x * 3 + part] = Lerp(static_cast<float>(above[i] >> shift & 255), static_cast<float>(above[i + few] >> shift & 255), low) / 255;
      }
    float dy = static_cast<float>(y) / static_cast<float>(down) - 0.42f;
    for (int x = 0; x < across; x++, dot++) {
      float u = std::max(0.f, (static_cast<float>(x) + 0.5f) * step - 0.5f), right = u - std::floor(u),
            dx = static_cast<float>(x) / across - 0.5f;
      float edge = std::clamp((std::sqrt(dx * dx * 0.444f + dy * dy) / 0.78f - 0.6f) * 2.5f, 0.f, 1.f);
      const float* near = &row[static_cast<size_t>(u) * 3];
      uint32_t out = 0xFF000000;
      for (int part = 0; part < 3; part++) {
        float light = Lerp(near[part], near[part + 3], right),
              tone = static_cast<float>(*dot >> (part * 8) & 255) * (1 - fall[part] * edge);
        tone += bloom * 1.4f * (2 * light - 1) * lifts[light > 0.5f][static_cast<int>(tone)];
        tone += bloom * 0.16f * light * (255 - tone);
        out |= static_cast<uint32_t>(std::clamp(tone + 0.5f, 0.f, 255.f)) << (part * 8);
      }
      *dot = out;
    }
  }
}

}

Canvas PaintMoment(const Look& look, const Moment& m) {
  using namespace Views;
  auto& f = m.framing;
  auto light = lightOf(m);
  auto lamp = lampOf(f, light);
  Around around{m.seed, f.face, 105 * f.size, lamp};
  Canvas c(cardWidth, cardHeight);
  auto figure = paintHer(look, m, lamp, f.face, f.size, cardWidth, cardHeight);
  shadeFrom(figure, {f.lamp.x, f.lamp.y}, {f.face.x / cardWidth, f.face.y / cardHeight}, Lerp(Rgb(0xFFFFFF), light.shade, 0.42f));
  {
    // What is out of focus needs fewer dots.
    Canvas::Finer coarse(f.ground.z > 0 && f.blur >= 2 ? std::min(c.Dots(), 1.f) : c.Dots());
    Canvas behind(cardWidth, cardHeight);
    if (f.ground.z > 0) paintGround(behind, m);
    if (f.above.r + f.above.g + f.above.b + f.below.r + f.below.g + f.below.b < 6)
      behind.FillAll(Brush::Down(0, H, {{0, f.above}, {1, f.below}}), Blend::Multiply);
    paintPieces(behind, f.behind, around);
    if (!f.friends.empty()) paintFriends(behind, m, lamp, light, false);
    if (f.halo > 0) paintHalo(behind, figure, f, light);
    c.Draw(behind);
  }
  c.Draw(figure);
  around.seed += 100;
  paintPieces(c, f.before, around);
  if (!f.friends.empty()) paintFriends(c, m, lamp, light, true);
  if (!f.close.empty()) {
    Canvas::Finer coarse(0.5f);
    Canvas close(cardWidth, cardHeight);
    around.clear *= 1.25f;
    paintPieces(close, f.close, around);
    close.Blur(6);
    c.Draw(close);
  }
  develop(c, light.shade, f.bloom);
  return c;
}

Canvas PaintMomentFace(const Look& look, const Moment& m, int size) {
  // In a small picture her face is always bright.
  auto light = Views::lightOf(m);
  light.air = Rgb(0xFFFFFF);
  auto lamp = Views::lampOf(m.framing, light);
  lamp.from.z = std::max(lamp.from.z, 0.8f);
  return Views::paintHer(look, m, lamp, Vec2{0.5f, 0.61f} * static_cast<float>(size), 0.0037f * static_cast<float>(size), size, size);
}

}
