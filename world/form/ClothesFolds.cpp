#include "ClothesKit.h"

// Where cloth is pulled or gathered an illustrator sets a few sure shapes: crisp along the crease, fading to the other side.
namespace World::Form::Tailor {

namespace {

class Folds {
public:
  Folds(Canvas& p, Color cloth)
    : p(p), line(LineOn(cloth)), dark(Lerp(Rgb(0xA08CCB), Rgb(0xC9BCEA), 0.3f * cloth.r + 0.6f * cloth.g + 0.1f * cloth.b)) {}

  // From where it is pulled to where it runs out; its shade lies to the left of that way, or to the right when `width` is below 0.
  void Crease(const Art::Knots& knots, float width, float strength = 1) {
    auto way = Art::Curve(knots);
    Art::Points area = way;
    for (int i = 16; i >= 0; i--) {
      float t = i / 16.f, wide = std::pow(t, 0.6f) * (1 - t) * 1.9f;
      area.push_back(Art::At(way, t) + Art::Normal(way, t) * (width * wide));
    }
    Vec2 from = Art::At(way, 0.4f), over = Art::Normal(way, 0.4f) * width;
    p.Fill(area, Brush::Line(from, from + over, {{0, shade(strength)}, {0.6f, shade(strength * 0.9f)}, {1, shade(strength * 0.2f)}}),
      Art::Blend::Multiply);
    p.Ink(Art::Part(way, 0, 0.8f), 1.3f, line.WithAlpha(0.6f * strength), 0.7f, 0);
  }
  // A soft broad one without a line.
  void Hollow(Vec2 at, float wide, float high, float strength, float degrees = 0) {
    p.Glow(at, wide, high, shade(1).WithAlpha(strength), Art::Blend::Multiply, degrees);
  }

private:
  Canvas& p;
  Color line, dark;                            // the shade of pale cloth is light
  Color shade(float strength) const { return Lerp(Color{1, 1, 1, 1}, dark, strength); }
};

}

void PaintTrunkFolds(Canvas& p, Color cloth, bool isLoose) {
  Folds folds(p, cloth);
  for (float s : {-1.f, 1.f}) {
    float uneven = s > 0 ? 0 : 5;              // nobody's two sides are alike
    folds.Hollow({s * 28, 128}, 42, 19, 0.8f, s * -8);
    folds.Crease({{s * 74, 66}, {s * 56, 80 + uneven * 0.6f}, {s * 30, 80 + uneven}}, s * -10);
    folds.Crease({{s * 78, 86}, {s * 64, 100}, {s * 50 - uneven, 124}}, s * -9);
    folds.Crease({{s * 96, 168 - uneven}, {s * 66, 174}, {s * 28, 164 + uneven}}, s * -10);
    folds.Crease({{s * 92, 190}, {s * 70, 194 - uneven}, {s * 44, 188 - uneven}}, s * -8, 0.8f);
    // Behind: from the armpit and into the waist.
    folds.Crease({{s * 104, 66}, {s * 118, 86}, {s * 122, 118}}, s * 9);
    folds.Crease({{s * 108, 190}, {s * 128, 176}, {s * 152, 178}}, s * -10);
    if (!isLoose) continue;
    folds.Crease({{s * 42, 116}, {s * 36 + uneven, 156}, {s * 42 + uneven, 214}}, s * -11, 0.8f);
  }
}

void Dresser::AddSleeve(const Mesh& made, float from, float end, Color color, const std::string& name, const Painter& painter) {
  constexpr int width = 96, height = 230;
  constexpr float top = -0.06f, bottom = 1.09f;
  auto at = [=](float around, float along) { return Art::Knot{around * width, (along - top) / (bottom - top) * height}; };
  auto print = Printed("sleeve" + name + NameOf({color, colors.main}), width, height, 2, [&](Canvas& p) {
    p.FillAll(color);
    if (painter) painter(p, width, height);
    Folds folds(p, color);
    // From the armhole down, around the inner side of the elbow, and along the forearm into the cuff.
    folds.Crease({at(0.3f, 0.0f), at(0.36f, 0.1f), at(0.34f, 0.24f)}, -9);
    folds.Crease({at(0.7f, 0.02f), at(0.63f, 0.14f), at(0.66f, 0.3f)}, 9);
    folds.Crease({at(0.56f, 0.47f), at(0.4f, 0.44f), at(0.22f, 0.36f)}, 9);
    folds.Crease({at(0.46f, 0.49f), at(0.64f, 0.47f), at(0.82f, 0.4f)}, -8);
    folds.Crease({at(0.54f, 0.53f), at(0.36f, 0.56f), at(0.2f, 0.66f)}, -9);
    folds.Crease({at(0.48f, 0.55f), at(0.64f, 0.6f), at(0.74f, 0.74f)}, 8);
    folds.Crease({at(0.4f, 0.92f), at(0.36f, 0.84f), at(0.42f, 0.72f)}, 7, 0.8f);
    folds.Crease({at(0.8f, 0.92f), at(0.84f, 0.84f), at(0.8f, 0.76f)}, -7, 0.8f);
  });
  Mesh mesh = made;
  for (auto& point : mesh.points) point.paint.y = (Lerp(from, end, point.paint.y) - top) / (bottom - top);
  Add(mesh, color, print);
}

}
