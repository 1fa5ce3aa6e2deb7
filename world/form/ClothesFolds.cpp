#include "ClothesKit.h"

// Where cloth is pulled or gathered an illustrator sets a few sure shapes: crisp along the crease, fading to the other side.
namespace World::Form::Tailor {

namespace {

class Folds {
public:
  Folds(Canvas& p, Color cloth) : p(p), line(LineOn(cloth)), light(Tone(cloth, 0.35f)), dark(ShadeOn(cloth)) {
    float pale = 0.3f * cloth.r + 0.6f * cloth.g + 0.1f * cloth.b;
    light.a = 0.7f * Smooth(0.6f, 0.2f, pale);
  }

  // From where it is pulled to where it runs out; its shade lies to the left of that way, or to the right when `width` is below 0.
  void Crease(const Art::Knots& knots, float width, float strength = 1) {
    auto way = Art::Curve(knots);
    Art::Points area = way;
    for (int i = 16; i >= 0; i--) {
      float t = i / 16.f, wide = std::pow(t, 0.6f) * (1 - t) * 2.2f;
      area.push_back(Art::At(way, t) + Art::Normal(way, t) * (width * wide));
    }
    p.Fill(area, Lerp(Color{1, 1, 1, 1}, dark, strength), Art::Blend::Multiply);
    if (light.a > 0)
      p.Ink(Art::Move(way, Art::Normal(way, 0.4f) * (width > 0 ? -1.7f : 1.7f)), 2, light.WithAlpha(light.a * strength), 0, 0);
    p.Ink(Art::Part(way, 0, 0.7f), 1.5f, line.WithAlpha(0.75f * strength), 0.8f, 0);
  }
  // What lies in the shade of something above it.
  void Shade(const Art::Knots& upper, const Art::Knots& lower) {
    Art::Points area = Art::Curve(upper), back = Art::Curve(lower);
    area.insert(area.end(), back.rbegin(), back.rend());
    p.Fill(area, dark, Art::Blend::Multiply);
  }

private:
  Canvas& p;
  Color line, light, dark;                     // on dark cloth the ridge is seen, on pale cloth the valley
};

}

void PaintTrunkFolds(Canvas& p, Color cloth, bool isLoose) {
  Folds folds(p, cloth);
  // Beneath the bust, most on the side away from the light.
  folds.Shade({{18, 128}, {44, 129}, {70, 117}, {88, 94}}, {{18, 128}, {46, 140}, {72, 130}, {88, 94}});
  folds.Shade({{-52, 122}, {-34, 127}, {-14, 124}}, {{-52, 122}, {-34, 132}, {-14, 124}});
  // Few and long, from the armpits and the waist; nobody's two sides are alike.
  folds.Crease({{88, 60}, {66, 82}, {40, 88}}, -9);
  folds.Crease({{-86, 62}, {-70, 84}, {-60, 116}}, 7);
  folds.Crease({{118, 160}, {76, 184}, {22, 176}}, -13);
  folds.Crease({{-114, 178}, {-76, 194}, {-30, 188}}, 10);
  for (float s : {-1.f, 1.f}) {                // behind
    folds.Crease({{s * 104, 66}, {s * 118, 90}, {s * 122, 126}}, s * 9);
    folds.Crease({{s * 122, 184}, {s * 146, 172}, {s * 172, 176}}, s * -10);
  }
  if (!isLoose) return;
  // Below the waist it falls out again, to one side more than to the other.
  folds.Crease({{-30, 222}, {-42, 204}, {-38, 180}}, 9);
  folds.Crease({{66, 224}, {76, 204}, {70, 184}}, -8);
}

void PaintBibFolds(Canvas& p, Color cloth) {
  Folds folds(p, cloth);
  // Where she bends, it gives way to one side more than to the other.
  folds.Crease({{92, 74}, {74, 88}, {40, 87}}, -9);
  folds.Crease({{92, 94}, {80, 99}, {62, 98}}, -6, 0.8f);
  folds.Crease({{-2, 97}, {10, 101}, {26, 99}}, 6, 0.8f);
}

void PaintLegFolds(Canvas& p, Color cloth, float knee) {
  Folds folds(p, cloth);
  for (float x : {0.f, -120.f}) {              // the middle of her front is where both ends meet
    folds.Crease({{x + 148, 38}, {x + 136, 47}, {x + 122, 50}}, -5);
    if (knee > 170) continue;
    // Long legs are painted four times as short as they are: what wraps the knee is flat there.
    auto wrap = [&](float from, float to, float y, float thick) {
      folds.Shade({{x + from, y}, {x + Lerp(from, to, 0.4f), y + 0.8f}, {x + to, y + 0.2f}},
        {{x + from, y + thick}, {x + Lerp(from, to, 0.4f), y + 0.8f + thick * 0.7f}, {x + to, y + 0.2f}});
    };
    wrap(148, 122, knee - 5, 2.2f);
    wrap(94, 116, knee - 2, 2);
    wrap(150, 126, knee + 3.4f, 2.4f);
    wrap(92, 112, knee + 6, 1.8f);
  }
}

void Dresser::AddSleeve(
  const Mesh& made, float from, float end, Color color, const std::string& name, const Painter& painter, Stuff stuff) {
  constexpr int width = 96, height = 230;
  constexpr float top = -0.06f, bottom = 1.09f;
  auto at = [=](float around, float along) { return Art::Knot{around * width, (along - top) / (bottom - top) * height}; };
  auto print = Printed("sleeve" + name + NameOf({color, colors.main}), width, height, 2, [&](Canvas& p) {
    p.FillAll(color);
    if (painter) painter(p, width, height);
    Folds folds(p, color);
    // From the armpit down; on both sides of the bend one that wraps the elbow, above it one that runs along the arm.
    for (float s : {-1.f, 1.f}) {
      auto fold = [&](Vec2 a, Vec2 b, Vec2 c, float width) {
        folds.Crease({at(0.5f + s * a.x, a.y), at(0.5f + s * b.x, b.y), at(0.5f + s * c.x, c.y)}, s * width);
      };
      fold({0.26f, 0.04f}, {0.2f, 0.14f}, {0.06f, 0.24f}, 8);
      fold({-0.03f, 0.485f}, {0.16f, 0.458f}, {0.42f, 0.41f}, -10);
      fold({0.02f, 0.45f}, {0.15f, 0.38f}, {0.24f, 0.24f}, -6);
      fold({-0.03f, 0.52f}, {0.17f, 0.55f}, {0.42f, 0.61f}, 10);
    }
    folds.Crease({at(0.1f, 0.9f), at(0.2f, 0.855f), at(0.4f, 0.85f)}, 7);
  });
  Mesh mesh = made;
  for (auto& point : mesh.points) point.paint.y = (Lerp(from, end, point.paint.y) - top) / (bottom - top);
  Add(mesh, color, print, stuff);
}

}
