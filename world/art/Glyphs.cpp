#include "Glyphs.h"

#include "Scenes.h"

namespace World::Art {

namespace {

class Pen {
public:
  Pen(Canvas& c, Color color) : c(c), color(color), dark(Lerp(Tone(color, -0.7f), Rgb(0x4A2746), 0.5f)) {}
  // A plump part: outline, body with light and shade, a gleam.
  void Part(const Points& area, Color tone, bool gleam = true) {
    c.Outline(area, 0.13f, dark);
    float top = 9, bottom = -9, left = 9, right = -9;
    for (auto p : area) {
      top = std::min(top, p.y);
      bottom = std::max(bottom, p.y);
      left = std::min(left, p.x);
      right = std::max(right, p.x);
    }
    c.Fill(area, Brush::Line({left, top}, {right, bottom}, {{0, Tone(tone, 0.35f)}, {0.45f, tone}, {1, Tone(tone, -0.22f)}}));
    if (!gleam) return;
    auto clip = c.Clip(area);
    c.Glow({Lerp(left, right, 0.28f), Lerp(top, bottom, 0.2f)}, (right - left) * 0.3f, (bottom - top) * 0.2f, Rgb(0xFFFFFF, 0.75f),
      Blend::Over, -20);
  }
  void Part(const Points& area) { Part(area, color); }
  void Line(const Points& line, float width, Color tone) { c.Stroke(line, width, tone); }
  Canvas& c;
  Color color, dark;
};

const Color white = Rgb(0xFFFDF8), gold = Rgb(0xFFC94A), brown = Rgb(0xC98A54);

}

void PaintGlyph(Canvas& c, Glyph glyph, Color color) {
  Pen p(c, color);
  switch (glyph) {
    case Glyph::None: break;
    case Glyph::Coin:
      p.Part(Ellipse({0.08f, 0.06f}, 0.8f, 0.8f), Tone(color, -0.25f), false);
      p.Part(Ellipse({-0.04f, -0.04f}, 0.78f, 0.78f));
      c.Outline(Ellipse({-0.04f, -0.04f}, 0.58f, 0.58f), 0.05f, Tone(color, -0.35f));
      c.Fill(Star({-0.04f, -0.02f}, 0.42f, 0.2f, 5), Tone(color, 0.75f));
      break;
    case Glyph::Gem: {                            // the premium coin: a jewel set into it
      p.Part(Ellipse({0.08f, 0.06f}, 0.84f, 0.84f), Tone(color, -0.25f), false);
      p.Part(Ellipse({-0.04f, -0.04f}, 0.82f, 0.82f));
      c.Fill(Ellipse({-0.04f, -0.04f}, 0.64f, 0.64f), Tone(color, -0.3f));
      auto placed = c.Place({-0.04f, 0}, 0.58f);
      p.Part({{-0.48f, -0.62f}, {0.48f, -0.62f}, {0.86f, -0.16f}, {0, 0.82f}, {-0.86f, -0.16f}});
      c.Fill({{-0.48f, -0.62f}, {-0.28f, -0.16f}, {-0.86f, -0.16f}}, Tone(color, 0.7f).WithAlpha(0.8f));
      c.Fill({{-0.28f, -0.16f}, {0.28f, -0.16f}, {0, 0.82f}}, Tone(color, 0.5f).WithAlpha(0.7f));
      c.Fill({{-0.48f, -0.62f}, {0.48f, -0.62f}, {0.28f, -0.16f}, {-0.28f, -0.16f}}, Tone(color, 0.85f).WithAlpha(0.8f));
      Twinkle(c, {-0.5f, -0.5f}, 0.42f, white);
      break;
    }
    case Glyph::Heart: p.Part(Heart({0, 0.06f}, 0.92f)); break;
    case Glyph::Star: {
      auto star = Star({0, 0.06f}, 0.86f, 0.42f, 5);
      c.Outline(star, 0.34f, p.dark);
      c.Outline(star, 0.2f, color);
      c.Fill(star, Brush::Down(-0.9f, 0.8f, {{0, Tone(color, 0.55f)}, {0.5f, color}, {1, Tone(color, -0.1f)}}));
      c.Glow({-0.2f, -0.28f}, 0.24f, 0.16f, Rgb(0xFFFFFF, 0.9f));
      break;
    }
    case Glyph::Note: {
      Points stem = Box(-0.42f, -0.72f, 0.16f, 1.2f), other = Box(0.52f, -0.86f, 0.16f, 1.2f);
      Points beam{{-0.42f, -0.72f}, {0.68f, -0.9f}, {0.68f, -0.54f}, {-0.42f, -0.36f}};
      for (auto* part : {&stem, &other, &beam}) c.Outline(*part, 0.13f, p.dark);
      p.Part(Ellipse({-0.54f, 0.52f}, 0.32f, 0.24f, -18));
      p.Part(Ellipse({0.4f, 0.38f}, 0.32f, 0.24f, -18));
      for (auto* part : {&stem, &other, &beam}) c.Fill(*part, color);
      break;
    }
    case Glyph::Ticket: {
      auto placed = c.Place({}, 1, -14);
      p.Part(Closed({{-0.9f, -0.48f, true}, {0.9f, -0.48f, true}, {0.9f, -0.16f, true}, {0.74f, 0}, {0.9f, 0.16f, true},
        {0.9f, 0.48f, true}, {-0.9f, 0.48f, true}, {-0.9f, 0.16f, true}, {-0.74f, 0}, {-0.9f, -0.16f, true}}));
      for (int i = 0; i < 5; i++) c.Stroke({{0.42f, -0.38f + i * 0.19f}, {0.42f, -0.3f + i * 0.19f}}, 0.05f, white);
      c.Fill(Star({-0.2f, 0.02f}, 0.34f, 0.16f, 5), white);
      break;
    }
    case Glyph::Drink:
      p.Line({{0.12f, -0.4f}, {0.34f, -0.95f}}, 0.12f, white);
      p.Part(Closed({{-0.52f, -0.5f, true}, {0.52f, -0.5f, true}, {0.4f, 0.82f}, {0, 0.88f}, {-0.4f, 0.82f}}));
      p.Part(Box(-0.6f, -0.62f, 1.2f, 0.22f, 0.1f), white, false);
      c.Fill(Heart({0, 0.2f}, 0.3f), white);
      break;
    case Glyph::Cookie:
      p.Part(Ellipse({0, 0}, 0.82f, 0.8f), Rgb(0xE8B070));
      for (Vec2 d : {Vec2{-0.36f, -0.3f}, {0.3f, -0.38f}, {0.02f, 0.06f}, {0.42f, 0.26f}, {-0.3f, 0.42f}, {-0.56f, 0.06f}})
        c.Fill(Ellipse(d, 0.13f, 0.11f), Tone(color, -0.2f));
      break;
    case Glyph::Cake:
      p.Part(Closed({{-0.8f, 0.02f, true}, {0.8f, -0.2f, true}, {0.8f, 0.46f, true}, {-0.8f, 0.72f, true}}), Rgb(0xFFE3A8), false);
      c.Fill({{-0.8f, 0.3f}, {0.8f, 0.08f}, {0.8f, 0.2f}, {-0.8f, 0.42f}}, color);
      p.Part(Closed({{-0.84f, 0.04f, true}, {0.2f, -0.52f}, {0.84f, -0.2f, true}}), white, false);
      p.Part(Ellipse({0.12f, -0.5f}, 0.24f, 0.26f), Rgb(0xFF5A6E));
      break;
    case Glyph::Candy:
      p.Part({{-0.4f, 0}, {-0.94f, -0.4f}, {-0.82f, 0}, {-0.94f, 0.4f}}, Tone(color, 0.3f), false);
      p.Part({{0.4f, 0}, {0.94f, -0.4f}, {0.82f, 0}, {0.94f, 0.4f}}, Tone(color, 0.3f), false);
      p.Part(Ellipse({}, 0.54f, 0.52f));
      c.Stroke(Curve({{-0.3f, 0.26f}, {0.06f, 0.1f}, {0.24f, -0.34f}}), 0.14f, white);
      break;
    case Glyph::Gum:
      for (int i = 0; i < 3; i++) {
        auto placed = c.Place({i * 0.36f - 0.36f, i * 0.12f - 0.1f}, 1, -24.f + i * 16);
        p.Part(Box(-0.2f, -0.74f, 0.4f, 1.4f, 0.08f), Tone(color, i * 0.2f));
        c.Fill(Box(-0.2f, -0.2f, 0.4f, 0.3f), white);
      }
      break;
    case Glyph::Ice:
      p.Part({{-0.4f, 0.02f}, {0.4f, 0.02f}, {0, 0.94f}}, Rgb(0xF0B46E), false);
      for (float k : {-0.2f, 0.05f}) c.Stroke({{k, 0.1f}, {k + 0.2f, 0.44f}}, 0.05f, Rgb(0xB97838));
      p.Part(Ellipse({-0.26f, -0.14f}, 0.36f, 0.34f), white);
      p.Part(Ellipse({0.26f, -0.14f}, 0.36f, 0.34f), Tone(color, 0.3f));
      p.Part(Ellipse({0, -0.52f}, 0.36f, 0.34f));
      break;
    case Glyph::Key: {
      auto placed = c.Place({}, 1, -38);
      Points bar = Box(-0.1f, -0.12f, 0.98f, 0.22f), tooth = Box(0.5f, 0.05f, 0.14f, 0.28f), tooth2 = Box(0.74f, 0.05f, 0.14f, 0.34f);
      for (auto* part : {&bar, &tooth, &tooth2}) c.Outline(*part, 0.14f, p.dark);
      for (auto* part : {&bar, &tooth, &tooth2}) c.Fill(*part, color);
      p.Part(Heart({-0.44f, 0}, 0.46f, 90));
      c.Fill(Heart({-0.46f, 0}, 0.18f, 90), p.dark);
      break;
    }
    case Glyph::Book:
      p.Part({{-0.86f, -0.56f}, {0, -0.4f}, {0.86f, -0.56f}, {0.86f, 0.56f}, {0, 0.74f}, {-0.86f, 0.56f}}, color, false);
      for (int s : {-1, 1}) {
        c.Fill(Closed({{0, -0.34f, true}, {s * 0.4f, -0.54f}, {s * 0.74f, -0.52f, true}, {s * 0.74f, 0.42f, true}, {s * 0.4f, 0.4f},
                 {0, 0.6f, true}}),
          white);
        for (int i = 0; i < 3; i++) c.Stroke({{s * 0.16f, -0.14f + i * 0.2f}, {s * 0.6f, -0.24f + i * 0.2f}}, 0.05f, Tone(color, 0.4f));
      }
      c.Stroke({{0, -0.36f}, {0, 0.62f}}, 0.05f, p.dark);
      break;
    case Glyph::Medal:
      p.Part({{-0.46f, -0.95f}, {0.02f, -0.95f}, {0.24f, -0.1f}, {-0.1f, 0}}, Rgb(0xFF6F8E), false);
      p.Part({{0.46f, -0.95f}, {0.04f, -0.95f}, {-0.24f, -0.1f}, {0.1f, 0}}, Rgb(0x6FA8FF), false);
      p.Part(Ellipse({0, 0.32f}, 0.56f, 0.56f));
      c.Fill(Star({0, 0.34f}, 0.34f, 0.16f, 5), Tone(color, 0.8f));
      break;
    case Glyph::Bag:
      c.Outline(Ellipse({0, -0.42f}, 0.32f, 0.38f), 0.26f, p.dark);
      c.Outline(Ellipse({0, -0.42f}, 0.32f, 0.38f), 0.12f, Tone(color, -0.2f));
      p.Part(Closed({{-0.7f, -0.36f, true}, {0.7f, -0.36f, true}, {0.84f, 0.78f}, {0, 0.84f}, {-0.84f, 0.78f}}));
      c.Fill(Star({0, 0.24f}, 0.3f, 0.14f, 5), white);
      break;
    case Glyph::Letter:
      p.Part(Box(-0.88f, -0.6f, 1.76f, 1.22f, 0.12f), white, false);
      c.Stroke({{-0.82f, 0.54f}, {-0.22f, 0.02f}}, 0.06f, Tone(color, 0.3f));
      c.Stroke({{0.82f, 0.54f}, {0.22f, 0.02f}}, 0.06f, Tone(color, 0.3f));
      p.Part({{-0.84f, -0.56f}, {0.84f, -0.56f}, {0, 0.22f}}, Tone(color, 0.55f), false);
      p.Part(Heart({0, 0.06f}, 0.26f));
      break;
    case Glyph::Ribbon:
      for (int s : {-1, 1}) {
        p.Part(Closed({{0, 0, true}, {s * 0.56f, 0.86f, true}, {s * 0.3f, 0.7f}, {s * 0.08f, 0.9f, true}}), Tone(color, -0.15f), false);
        p.Part(Closed({{0, -0.16f, true}, {s * 0.62f, -0.66f}, {s * 0.94f, -0.3f}, {s * 0.84f, 0.24f}, {0, 0.04f, true}}));
      }
      p.Part(Ellipse({0, -0.06f}, 0.2f, 0.22f));
      break;
    case Glyph::Picture:
      p.Part(Box(-0.86f, -0.7f, 1.72f, 1.4f, 0.14f), white, false);
      {
        auto clip = c.Clip(Box(-0.7f, -0.54f, 1.4f, 1.08f, 0.06f));
        c.Fill(Box(-0.7f, -0.54f, 1.4f, 1.08f), Brush::Down(-0.5f, 0.5f, {{0, Tone(color, 0.1f)}, {1, Tone(color, 0.7f)}}));
        c.Fill(Ellipse({0.36f, -0.24f}, 0.17f, 0.17f), Rgb(0xFFF2A8));
        c.Fill({{-0.8f, 0.6f}, {-0.2f, -0.14f}, {0.4f, 0.6f}}, Rgb(0x5BB86A));
        c.Fill({{0, 0.6f}, {0.44f, 0.08f}, {0.9f, 0.6f}}, Rgb(0x7FD07A));
      }
      break;
    case Glyph::Flame:
      p.Part(Closed(
        {{0.06f, -0.95f, true}, {0.34f, -0.36f}, {0.62f, -0.42f, true}, {0.72f, 0.3f}, {0, 0.88f}, {-0.72f, 0.3f}, {-0.44f, -0.3f}}));
      c.Fill(Closed({{0, -0.2f, true}, {0.34f, 0.4f}, {0, 0.74f}, {-0.34f, 0.4f}}), Tone(color, 0.75f));
      break;
    case Glyph::Microphone: {
      auto placed = c.Place({}, 1, 32);
      p.Part({{-0.17f, -0.1f}, {0.17f, -0.1f}, {0.11f, 0.95f}, {-0.11f, 0.95f}});
      p.Part(Ellipse({0, -0.46f}, 0.42f, 0.44f), Rgb(0xE4E8F6));
      for (float y : {-0.6f, -0.42f}) c.Stroke(Curve({{-0.36f, y}, {0, y + 0.06f}, {0.36f, y}}), 0.04f, Rgb(0x9AA2C4));
      p.Part(Box(-0.26f, -0.16f, 0.52f, 0.18f, 0.07f), gold, false);
      break;
    }
    case Glyph::Crown:
      p.Part({{-0.8f, -0.42f}, {-0.42f, 0}, {0, -0.72f}, {0.42f, 0}, {0.8f, -0.42f}, {0.64f, 0.62f}, {-0.64f, 0.62f}});
      for (Vec2 d : {Vec2{-0.8f, -0.46f}, {0, -0.76f}, {0.8f, -0.46f}}) p.Part(Ellipse(d, 0.13f, 0.13f), white, false);
      for (int i = -1; i <= 1; i++) c.Fill(Ellipse({i * 0.34f, 0.38f}, 0.1f, 0.1f), i ? Rgb(0x7FD8FF) : Rgb(0xFF6F9E));
      break;
    case Glyph::Guitar: {
      auto placed = c.Place({}, 1, 40);
      p.Part(Box(-0.09f, -0.95f, 0.18f, 1.1f, 0.04f), brown, false);
      p.Part(Box(-0.15f, -1.04f, 0.3f, 0.26f, 0.06f), Tone(brown, -0.3f), false);
      p.Part(Closed(
        {{0, -0.02f}, {0.36f, -0.08f}, {0.34f, 0.28f}, {0.52f, 0.66f}, {0, 0.98f}, {-0.52f, 0.66f}, {-0.34f, 0.28f}, {-0.36f, -0.08f}}));
      c.Fill(Ellipse({0, 0.4f}, 0.15f, 0.15f), p.dark);
      for (float x : {-0.04f, 0.04f}) c.Stroke({{x, -0.8f}, {x, 0.72f}}, 0.025f, white);
      break;
    }
    case Glyph::Shoe:
      p.Part(Closed({{-0.78f, -0.62f, true}, {-0.3f, -0.56f, true}, {-0.16f, -0.12f}, {0.4f, 0.02f}, {0.86f, 0.22f}, {0.88f, 0.48f, true},
        {-0.8f, 0.48f, true}}));
      p.Part(Box(-0.88f, 0.42f, 1.8f, 0.24f, 0.1f), white, false);
      for (int i = 0; i < 3; i++) c.Stroke({{-0.16f + i * 0.17f, -0.1f + i * 0.05f}, {-0.3f + i * 0.17f, 0.12f + i * 0.05f}}, 0.07f, white);
      c.Fill(Star({-0.5f, 0.1f}, 0.2f, 0.09f, 5), white);
      break;
    case Glyph::Slipper:
      p.Part(Closed(
        {{-0.96f, 0.56f, true}, {-0.74f, 0.22f}, {-0.3f, 0.1f, true}, {0.12f, 0.22f}, {0.5f, -0.16f}, {0.8f, -0.66f, true}, {0.92f, -0.3f},
          {0.86f, 0.1f}, {0.84f, 0.78f, true}, {0.7f, 0.78f, true}, {0.58f, 0.3f}, {0.2f, 0.46f}, {-0.2f, 0.72f}, {-0.8f, 0.74f}}));
      c.Stroke(Curve({{-0.84f, 0.46f}, {-0.6f, 0.3f}, {-0.36f, 0.26f}}), 0.07f, white);
      c.Fill(Star({-0.3f, 0.14f}, 0.24f, 0.11f, 5), white);
      break;
    case Glyph::Smile:
      p.Part(Ellipse({}, 0.82f, 0.82f));
      for (int s : {-1, 1}) {
        c.Stroke(Curve({{s * 0.2f, -0.12f}, {s * 0.36f, -0.28f}, {s * 0.52f, -0.12f}}), 0.1f, p.dark);
        c.Glow({s * 0.54f, 0.12f}, 0.17f, 0.11f, Rgb(0xFF5A7A, 0.6f));
      }
      c.Fill(Closed({{-0.38f, 0.12f, true}, {0, 0.18f}, {0.38f, 0.12f, true}, {0.24f, 0.48f}, {0, 0.58f}, {-0.24f, 0.48f}}), p.dark);
      c.Fill(Ellipse({0, 0.44f}, 0.17f, 0.1f), Rgb(0xFF8A9A));
      break;
    case Glyph::Clock:
      p.Part(Ellipse({}, 0.84f, 0.84f));
      c.Fill(Ellipse({}, 0.62f, 0.62f), white);
      c.Stroke({{0, 0}, {0, -0.42f}}, 0.1f, p.dark);
      c.Stroke({{0, 0}, {0.3f, 0.14f}}, 0.1f, p.dark);
      break;
    case Glyph::Trophy:
      for (int s : {-1, 1}) {
        c.Outline(Ellipse({s * 0.56f, -0.36f}, 0.24f, 0.28f), 0.24f, p.dark);
        c.Outline(Ellipse({s * 0.56f, -0.36f}, 0.24f, 0.28f), 0.11f, color);
      }
      p.Part(Box(-0.12f, 0.1f, 0.24f, 0.5f), color, false);
      p.Part(Box(-0.44f, 0.54f, 0.88f, 0.28f, 0.08f), Tone(brown, -0.2f), false);
      p.Part(Closed({{-0.58f, -0.8f, true}, {0.58f, -0.8f, true}, {0.5f, -0.1f}, {0, 0.28f}, {-0.5f, -0.1f}}));
      c.Fill(Star({0, -0.36f}, 0.27f, 0.13f, 5), white);
      break;
    case Glyph::Macaron:
      p.Part(Closed({{-0.8f, 0.2f}, {0, 0.14f}, {0.8f, 0.2f}, {0.72f, 0.58f}, {0, 0.7f}, {-0.72f, 0.58f}}));
      p.Part(Box(-0.76f, -0.06f, 1.52f, 0.28f, 0.13f), white, false);
      p.Part(Closed({{-0.8f, -0.02f}, {-0.66f, -0.52f}, {0, -0.7f}, {0.66f, -0.52f}, {0.8f, -0.02f}, {0, 0.06f}}));
      break;
    case Glyph::LightStick: {
      auto placed = c.Place({}, 1, 30);
      c.Glow({0, -0.35f}, 0.75f, 0.95f, color.WithAlpha(0.55f));
      p.Part(Box(-0.17f, -0.94f, 0.34f, 1.2f, 0.17f), Tone(color, 0.4f));
      p.Part(Box(-0.15f, 0.24f, 0.3f, 0.7f, 0.08f), white, false);
      break;
    }
    case Glyph::Dress:
      p.Part(Closed({{-0.3f, -0.86f, true}, {-0.12f, -0.62f}, {0.12f, -0.62f}, {0.3f, -0.86f, true}, {0.36f, -0.4f}, {0.22f, -0.08f},
        {0.84f, 0.72f, true}, {0, 0.88f}, {-0.84f, 0.72f, true}, {-0.22f, -0.08f}, {-0.36f, -0.4f}}));
      c.Stroke({{-0.24f, -0.06f}, {0.24f, -0.06f}}, 0.12f, white);
      c.Stroke(Curve({{-0.76f, 0.6f}, {0, 0.74f}, {0.76f, 0.6f}}), 0.09f, white);
      break;
    case Glyph::Speech:
      p.Part(Closed({{0, -0.74f}, {0.8f, -0.48f}, {0.84f, 0.14f}, {0.3f, 0.42f}, {-0.1f, 0.44f, true}, {-0.5f, 0.84f, true},
        {-0.42f, 0.38f, true}, {-0.84f, 0.12f}, {-0.8f, -0.48f}}));
      for (int i = -1; i <= 1; i++) c.Fill(Ellipse({i * 0.34f, -0.14f}, 0.11f, 0.11f), white);
      break;
    case Glyph::Gift:
      p.Part(Box(-0.7f, -0.12f, 1.4f, 0.96f, 0.08f));
      c.Fill(Box(-0.13f, -0.12f, 0.26f, 0.96f), white);
      p.Part(Box(-0.82f, -0.36f, 1.64f, 0.32f, 0.08f), Tone(color, 0.2f), false);
      c.Fill(Box(-0.13f, -0.36f, 0.26f, 0.32f), white);
      for (int s : {-1, 1}) p.Part(Closed({{0, -0.38f, true}, {s * 0.26f, -0.86f}, {s * 0.6f, -0.72f}, {s * 0.46f, -0.42f}}), white, false);
      break;
    case Glyph::Bolt: p.Part({{0.22f, -0.95f}, {-0.62f, 0.14f}, {-0.1f, 0.14f}, {-0.24f, 0.95f}, {0.62f, -0.22f}, {0.1f, -0.22f}}); break;
    case Glyph::Flag:
      p.Part(Box(-0.68f, -0.9f, 0.16f, 1.8f, 0.07f), white, false);
      p.Part(Closed({{-0.5f, -0.82f, true}, {-0.1f, -0.92f}, {0.3f, -0.72f}, {0.82f, -0.8f, true}, {0.7f, -0.36f}, {0.82f, 0.12f, true},
        {0.3f, 0.2f}, {-0.1f, 0}, {-0.5f, 0.1f, true}}));
      break;
    case Glyph::Dumplings:
      c.Stroke({{0, -0.95f}, {0, 0.98f}}, 0.13f, p.dark);
      c.Stroke({{0, -0.93f}, {0, 0.96f}}, 0.06f, Rgb(0xF0D2A0));
      for (int i = 2; i >= 0; i--) {
        p.Part(Ellipse({0, -0.62f + i * 0.46f}, 0.36f, 0.31f), Rgb(0xD98F4A));
        c.Ink(Curve({{-0.24f, -0.7f + i * 0.46f}, {0, -0.62f + i * 0.46f}, {0.2f, -0.72f + i * 0.46f}}), 0.12f, Rgb(0x7A3A1E), 0.5f, 0.5f);
        c.Fill(Ellipse({0.1f, -0.62f + i * 0.46f}, 0.06f, 0.03f), Rgb(0x5FB84A));
      }
      break;
    case Glyph::Crepe:
      for (int i = -1; i <= 1; i++) p.Part(Ellipse({i * 0.34f, -0.42f - (i == 0) * 0.14f}, 0.3f, 0.28f), i ? white : Rgb(0xFF6A7E));
      p.Part({{-0.78f, -0.36f}, {0.78f, -0.36f}, {0.06f, 0.96f}, {-0.06f, 0.96f}}, Rgb(0xF5CF8C));
      p.Part({{-0.46f, 0.18f}, {0.46f, 0.18f}, {0.06f, 0.96f}, {-0.06f, 0.96f}}, color, false);
      break;
    case Glyph::Lock:
      c.Outline(Closed({{-0.36f, -0.04f}, {-0.36f, -0.52f}, {0, -0.84f}, {0.36f, -0.52f}, {0.36f, -0.04f}}), 0.3f, p.dark);
      c.Outline(Closed({{-0.36f, -0.04f}, {-0.36f, -0.52f}, {0, -0.84f}, {0.36f, -0.52f}, {0.36f, -0.04f}}), 0.15f, Rgb(0xDDE3F2));
      p.Part(Box(-0.66f, -0.14f, 1.32f, 1.02f, 0.18f));
      c.Fill(Heart({0, 0.36f}, 0.24f), white);
      break;
  }
}

Canvas PaintTileGround(int size, Color ground) {
  Canvas c(size, size);
  float s = (float)size;
  c.FillAll(Brush::Line({0, 0}, {s, s}, {{0, Tone(ground, 0.6f)}, {0.6f, ground}, {1, Tone(ground, -0.08f)}}));
  for (int i = 0; i < 12; i += 2) Beam(c, {s / 2, s / 2}, i * 30.f, s, 15, Rgb(0xFFFFFF, 0.35f));
  c.Glow({s / 2, s / 2}, s * 0.5f, s * 0.5f, Rgb(0xFFFFFF, 0.7f));
  c.Outline(Box(s * 0.025f, s * 0.025f, s * 0.95f, s * 0.95f, s * 0.12f), s * 0.035f, Rgb(0xFFFFFF, 0.9f));
  return c;
}

Canvas PaintTile(int size, Glyph glyph, Color color, Color ground) {
  Canvas c = PaintTileGround(size, ground);
  float s = (float)size;
  {
    auto shadow = c.Place({s * 0.52f, s * 0.545f}, s * 0.37f);
    c.Glow({0, 0.72f}, 0.85f, 0.24f, Rgb(0x5B2D6E, 0.35f));
  }
  auto placed = c.Place({s / 2, s / 2}, s * 0.36f);
  PaintGlyph(c, glyph, color);
  return c;
}

Canvas PaintSmallGlyph(int size, Glyph glyph, Color color) {
  Canvas c(size, size);
  auto placed = c.Place({size / 2.f, size / 2.f}, size * 0.44f);
  PaintGlyph(c, glyph, color);
  return c;
}

}
