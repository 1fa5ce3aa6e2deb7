/*
 * Dresses somebody for an ordinary day by building cloth meshes around her upright trunk and along
 * her arms and handing each one, with its colour and print, to a Dresser. AddDaily picks school,
 * lesson or leisure clothes from the pose, and leisure splits further by her look. Each outfit is
 * a recipe that calls shared builders for shirts, coats, sleeves, collars, bibs and skirts, mostly
 * from the inside out. The order of these calls matters, because the builders share one running
 * height above the skin: shirts and coats change it, sleeves and shirt collars read it.
 */
#include "ClothesKit.h"

namespace World::Form::Tailor {

namespace {

using Art::Bottom, Art::Casual, Art::Outfit;

// These stay the same whoever wears them. What should follow her own colours is mixed from `c`
// instead.
const Color denim = Rgb(0x6F8FC4), wood = Rgb(0x8A5F48), cream = Rgb(0xFFF4E2), night = Rgb(0x3A3F63);

// Loose cloth falls in at the waist, by that share.
float atWaist(float y, float share) { return 1 - share * std::exp(-(y - 176) * (y - 176) / 1300); }

// Height of a neckline at an angle in degrees, 0 before her. The cube keeps the dip narrow and the
// clamp keeps sides and back level: with `deep` 34 it lies at 33 in front, at about 3 at 60
// degrees and at −1 from 90 degrees on.
float crew(float angle, float deep = 34) { return -1 + deep * std::pow(std::max(0.f, Cos(angle)), 3.f); }

// The edges of an open coat hang straight down from her shoulders: so far from the middle of her front they are.
float edgeAt(float y) { return std::asin(27 / OnBody(0.25f, std::max(y, 24.f)).x) * 180 / Engine::pi; }

// A band along them.
void paintEdge(Canvas& p, float width, Color color) {
  // Prints measure degrees around her across, so the angle from edgeAt serves as x directly.
  Art::Points band;
  // Down one side and then up the other, so that the points make one closed outline. It starts two
  // degrees beyond the edge, so that no strip of the cloth's own colour is left there.
  for (float y = -30; y <= 240; y += 10) band.push_back({edgeAt(y) - 2, y});
  for (float y = 240; y >= -30; y -= 10) band.push_back({edgeAt(y) + width, y});
  p.Fill(band, color);
}

// Clothes of every day: loose around the waist, with folds where they hang.
class Wardrobe {
public:
  // `d` is held by reference and must outlive the wardrobe. Make a new one for each person, since
  // the height that the garments share starts at bare skin and is not set back.
  explicit Wardrobe(Dresser& d) : d(d), c(d.colors) {}

  using Painter = std::function<void(Canvas&)>;
  // `hem` is the height where it ends, `loose` how far it stands off towards the hem, `deep` the
  // dip of the neckline. Without a painter it is plain.
  void Shirt(const std::string& name, Color color, float hem, float loose, float deep, const Painter& painter = nullptr) {
    // The capture itself raises `above`, once for each call, and keeps the new value: a first
    // shirt lies 3 above the skin, a second one 5.6 and so over the first. The looseness sets in
    // gradually down the shirt, and only a quarter of it is left at the waist.
    auto ease = [=, over = above += 2.6f](float a, float v) {
      return over + loose * Smooth(0.25f, 0.8f, v) * atWaist(v * hem, 0.75f) +
        loose * 0.24f * Smooth(0.4f, 1, v) * Gather(a / 360 * 7 + 0.2f);
    };
    // Takes the same folds at the same phase as `ease`, so that the waves of the hem line up with
    // those of the cloth.
    auto edge = [=, this](float a) { return hem - loose * (0.16f * Gather(a / 360 * 7 + 0.2f) + pulled(a)); };
    d.Add(d.Around([=](float a) { return crew(a, deep); }, edge, ease, 16, 44, Dresser::paintTop, Dresser::paintEnd), color,
      cloth(name, color, painter));
  }
  // Sleeves down to that share of the arm.
  void Sleeves(Color color, float end, float wide, Color cuff, float cuffLength = 0.05f, const std::string& name = "",
    const Dresser::Painter& painter = nullptr) {
    // The elbow is at 0.5. Sleeves that end beyond 0.6 get elbow folds and are gathered at the
    // cuff; shorter ones stay open and so need a lining.
    bool isLong = end > 0.6f;
    // Taken at the time of the call: the sleeves belong to the shirt or coat that was put on last,
    // and have to be added before the next one.
    float shoulder = above;
    for (int side : {-1, 1}) {
      // Wide ones lie on the arm and hang below it.
      auto looksDown = [&](float around, float t) { return (d.bones.OnArm(side, around, t, 1) - d.bones.OnArm(side, around, t)).y; };
      // `looksDown` tells how far a step of 1 away from the arm leads downwards, from −1 to 1. Two
      // directions a quarter turn apart are enough, as cosine and sine give those between; upper
      // and lower arm are measured apart because a bent elbow turns them differently.
      Vec2 upper{looksDown(0, 0.25f), looksDown(0.25f, 0.25f)}, lower{looksDown(0, 0.8f), looksDown(0.25f, 0.8f)};
      auto room = [=](float a, float t) {
        Vec2 way = Lerp(upper, lower, Smooth(0.42f, 0.58f, t));
        float low = way.x * Cos(a) + way.y * Sin(a);
        // With `wide` 16, cloth under a level arm hangs 20.8 away and cloth on top of it lies at
        // 6.4.
        return wide * (1 + low * (low > 0 ? 0.3f : 0.6f));
      };
      auto more = [=](float a, float v) {
        // `v` runs along the sleeve, `t` along the arm. At the shoulder the sleeve lies as high as
        // the garment it belongs to, so that the two meet; from 0.16 of the arm on its base is
        // 3.2. The width starts from nothing there, too.
        float t = Lerp(Dresser::setIn, end, v), full = room(a, t) * Smooth(0, 0.7f, v), tight = Lerp(3.2f, shoulder, Smooth(0.16f, 0, t));
        if (!isLong) return tight + full;
        // Gathered into its cuff.
        full *= Smooth(1.02f, 0.9f, v) * (1 + 0.12f * std::sin(t * 24 + 1.7f * Sin(a)) - ElbowDent(a, t));
        // Small puckers shortly before the cuff. They fade out again towards the end, so that the
        // cloth goes smoothly under the band.
        return tight + full + ElbowFolds(a, t) + 1.2f * std::sin(v * 34) * Smooth(0.75f, 0.92f, v) * Smooth(1, 0.95f, v);
      };
      // A long sleeve is built in 28 steps instead of 8, or its folds and puckers would be lost
      // between the points.
      auto sleeve = d.SetIn(side, end, more, isLong ? 28 : 8, 18);
      // One looks into the open end of a short sleeve, so its inside gets a darker cloth without
      // outlines.
      if (!isLong) d.Add(Lining(sleeve), Material{.color = Tone(color, -0.2f), .lineWidth = 0});
      d.AddSleeve(sleeve, Dresser::setIn, end, color, name, painter);
      // Zero or less leaves the sleeve without a cuff.
      if (cuffLength <= 0) continue;
      // The band starts before the sleeve ends, so that no gap shows between them: for an end of
      // 0.93 and a length of 0.05 it runs from 0.91 to 0.98. On short sleeves it follows the
      // hanging shape and lies a little farther out; on long ones it is evenly tight.
      auto band = d.Sleeve(
        side, end - cuffLength * 0.4f, end + cuffLength,
        [=](float a, float) { return 4.4f + (isLong ? wide * 0.12f : room(a, end) * 1.06f); }, 3, 24);
      if (!isLong) d.Add(Lining(band, 2.6f), Material{.color = Tone(cuff, -0.2f), .lineWidth = 0});
      d.Add(band, cuff);
    }
  }
  // It lies around her neck between its fold and its edge, both from the front of one side to the middle behind, so far above the skin there.
  void Collar(std::vector<Vec3> fold, std::vector<Vec3> edge, float before, float behind, Color color, Paint paint = nullptr) {
    // Adds the other side as a mirror image, from behind to the front. The last point is left out
    // because it lies in the middle and would come twice: five points become nine. Neither line
    // may be empty.
    for (auto* line : {&fold, &edge}) {
      for (size_t i = line->size() - 1; i-- > 0;) line->push_back({-(*line)[i].x, (*line)[i].y, (*line)[i].z});
      *line = Curve(*line, 64);
    }
    auto mesh = Cloth(
      64, 5,
      [&](float u, float v) {
        // `u` runs around the neck and `v` from fold to edge. Near both front ends the collar
        // keeps `before`, and from 0.22 of its length inwards `behind`, where the edge settles 2
        // lower than the fold.
        return over(Mix(At(fold, u), At(edge, u), v), Lerp(before, behind - 2 * v, Smooth(0.04f, 0.22f, std::min(u, 1 - u))));
      },
      false);
    d.Add(Lining(mesh), Material{.color = Tone(color, -0.2f), .lineWidth = 0});
    d.Add(mesh, color, std::move(paint));
  }
  // A shirt's collar with two points, whose tips hang down to `length` + 8. Call it after the
  // shirt it belongs to and before a coat, as it lies 4 above whatever was put on last.
  void Points(Color color, float length = 44) {
    Collar({{3, 34, 20}, {14, 12, 16}, {20, -8, 6}, {17, -17, -10}, {0, -20, -22}},
      {{18, length + 8, 24}, {33, length * 0.7f, 22}, {35, 5, 4}, {22, 2, -22}, {0, 4, -30}}, above + 4, 5, color);
  }
  // An open coat; `button` is the height at which it closes, if it does.
  void Coat(const std::string& name, Color color, float hem, float button, float loose, const Painter& painter = nullptr, float top = -2) {
    // Half the opening in degrees. A coat that closes narrows from 40 at height 10 to 1 at the
    // button, and spreads again from 20 below it: the blazer, with its button at 132 and its hem
    // at 238, opens to nearly 15 at the hem. With `button` 0 the edges hang straight.
    auto open = [=](float y) {
      return button > 0 ? Lerp(40.f, 1.f, std::clamp((y - 10) / (button - 10), 0.f, 1.f)) + std::max(0.f, y - button - 20) * 0.16f
                        : edgeAt(y);
    };
    // Set and not added, whatever lies below, and the same 7 with which `ease` starts. Two shirts
    // reach 5.6 at the shoulders, so the coat clears them there, and sleeves added next fit the
    // coat.
    above = 7;
    auto ease = [=](float a, float v) {
      return 7 + loose * Smooth(0.3f, 1, v) * atWaist(v * hem, 0.6f) + loose * 0.15f * v * Gather(a / 360 * 7);
    };
    // The top edge dips by 9 in front. A larger `top` leaves room for a collar or a frill at the
    // neck.
    auto mesh = d.Coat([=](float a) { return top + 9 * std::max(0.f, Cos(a)); }, [=](float) { return hem; }, open, ease, 22, 64);
    d.Add(Lining(mesh), Material{.color = Tone(color, -0.25f), .lineWidth = 0});
    d.Add(mesh, color, cloth(name, color, painter));
  }
  // Meant for a coat that closes at 132: the same number stands in Blazer, and both have to change
  // together, or the lapels no longer meet at the button.
  void Lapels(Color color, Color piping) {
    constexpr float button = 132;
    // The name carries both colours, so that lapels in other colours get a print of another name.
    auto shaded = Printed("lapel" + NameOf({color, piping}), 30, 130, 3, [&](Canvas& p) {
      p.FillAll(Brush::Down(0, 130, {{0, Tone(color, -0.1f)}, {0.2f, color}, {1, Tone(color, 0.08f)}}));
      p.Fill(Art::Box(25, 0, 2.6f, 130), piping);
    });
    for (float s : {-1.f, 1.f}) {
      std::vector<Vec3> inner = Curve({{s * 24, 22, 0}, {s * 19.5f, 40, 0}, {s * 12, button * 0.6f, 0}, {s * 1, button, 0}}),
                        outer = Curve({{s * 51, 37, 0}, {s * 46, 52, 0}, {s * 30, button * 0.66f, 0}, {s * 3, button + 2, 0}});
      // The edge farther left in the picture comes first on both sides, so that both lapels are
      // built in the same sense and face outwards.
      auto mesh = s < 0 ? d.Laid(outer, inner, 13, 6, 44) : d.Laid(inner, outer, 13, 6, 44);
      // On her other side the outer edge is now at 0. Turning the paint round brings the piping,
      // at 25 of 30, back to the outer edge.
      if (s < 0)
        for (auto& point : mesh.points) point.paint.x = 1 - point.paint.x;
      d.Add(mesh, color, shaded);
    }
    auto edged = Printed("lapel collar" + NameOf({color, piping}), 20, 30, 3, [&](Canvas& p) {
      p.FillAll(color);
      p.Fill(Art::Box(0, 24, 20, 2.6f), piping);
    });
    // Higher than the lapels, which lie at 13, so that it covers their upper ends; behind, 10 is
    // enough to clear the coat.
    Collar({{19, 32, 20}, {22, 12, 16}, {26, -5, 4}, {21, -11, -14}, {0, -14, -26}},
      {{41, 38, 22}, {42, 23, 12}, {39, 11, -4}, {25, 14, -28}, {0, 20, -32}}, 16.5f, 10, color, edged);
  }
  // A hood that lies on her back: it reaches down to 76 behind her and to 52 in front. Its roll
  // starts and ends 7 above the skin and is thickest a little before the middle, about 25 behind
  // and 19 in front.
  void Hood(Color color, Color inside) {
    auto mesh = d.Around([](float a) { return -16 + 40 * std::pow(std::max(0.f, Cos(a)), 2.f); },
      [](float a) { return 30 + 22 * std::pow(std::max(0.f, Cos(a)), 2.f) + 46 * Smooth(0.2f, 1, -Cos(a)); },
      [](float a, float v) { return 7 + 15 * std::sin(std::pow(v, 0.8f) * Engine::pi) * (0.8f + 0.4f * std::max(0.f, -Cos(a))); }, 10, 56,
      0, 0);
    d.Add(Lining(mesh), Material{.color = inside, .lineWidth = 0});
    d.Add(mesh, color);
    // Places on the upright body have to go through OnTrunk here, so that the cords follow when
    // she bends.
    for (float s : {-1.f, 1.f})
      d.Cord({d.bones.OnTrunk(d.Front({s * 12, 46}, 16)), d.bones.OnTrunk(d.Front({s * 15, 76}, 14)),
               d.bones.OnTrunk(d.Front({s * 13, 104}, 10))},
        1.8f, c.pale);
  }
  // Both straps of whatever has a bib.
  void Bib(const std::string& name, Color color, float top, float half, const std::function<void(Canvas&)>& painter) {
    auto stitched = Printed("waistband" + NameOf({color}), 10, 10, 3, [&](Canvas& p) {
      p.FillAll(color);
      for (float at : {1.4f, 8.6f}) p.Fill(Art::Box(0, at - 0.4f, 10, 0.8f), Lerp(color, c.pale, 0.6f));
    });
    // It widens a little downwards and ends at 224, under the waistband from 212 to 225, which
    // hides its lower edge.
    std::vector<Vec3> left{{-half, top, 0}, {-half - 4, 224, 0}}, right{{half, top, 0}, {half + 4, 224, 0}};
    // Painters draw on 90 by 110, with the middle at 45. The stitched frame is taller than that on
    // purpose of its shape: its lower line falls off the canvas, so the stitching runs on under
    // the waistband.
    d.Add(d.Laid(left, right, 12, 12, 12), color, Printed(name + NameOf({color, c.main}), 90, 110, 2, [&](Canvas& p) {
      p.FillAll(color);
      p.Outline(Art::Box(4, 4, 82, 120), 1.2f, Lerp(color, c.pale, 0.6f));
      painter(p);
      PaintBibFolds(p, color);
    }));
    // Its waistband lies over the bib, and close to her beside it.
    d.Add(d.Around([](float) { return 212; }, [](float) { return 225; },
            [](float a, float v) { return Lerp(13.f, 7.5f, Smooth(40, 80, std::abs(a))) - 2 * v; }, 3, 48, 0, 0),
      color, stitched);
    for (float s : {-1.f, 1.f}) {
      // From the bib's upper corner over the shoulder and down the back, given for one side and
      // mirrored by `s`. The way may be rough, since `over` moves each point to its exact height
      // above the skin.
      auto way = Curve({{half - 4, top + 8, 40}, {half - 3, 46, 28}, {31, 16, 14}, {30, 3, -4}, {29, 14, -24}, {24, 70, -36}}, 32);
      d.Add(Cloth(
              3, 32,
              [&](float u, float v) {
                Vec3 p = At(way, v);
                return over({s * p.x + (0.5f - u) * 10, p.y, p.z}, Lerp(13.f, 9.f, Smooth(0.2f, 0.5f, v)));
              },
              false),
        color);
      // Sits at the same distance from the middle as the start of the strap, and so on top of it.
      d.Button(d.Pin(0, top, 0) * Frame{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {s * (half - 4), 8, 16}}, 4.2f, gold);
    }
  }
  // The petticoat goes on first, under the cloth. Pressed skirts keep one curve; for the others it
  // falls from 0.78 for hems down to 440 to 0.52 for hems from 620 on. The painter gets the size
  // of the print, so trims can be measured from the hem.
  void Skirt(const std::string& name, float hem, float flare, int folds, bool isPressed, Color color,
    const std::function<void(Canvas&, float, float)>& painter) {
    AddPetticoat(d);
    AddPlainSkirt(d, {.hem = hem, .flare = flare, .curve = isPressed ? 0.9f : Lerp(0.78f, 0.52f, Smooth(440, 620, hem))},
      {.to = hem, .out = 2, .end = 5, .folds = folds, .depth = isPressed ? 10.f : 13.f, .isPressed = isPressed}, color, name, painter);
  }
  // Pressed folds with a woven check. The trim is drawn after the dark lines, so that it runs
  // across them.
  void Plaid(const std::string& name, float hem, float flare, Color ground, Color broad, Color fine) {
    Skirt(name, hem, flare, 22, true, ground, [&](Canvas& p, float w, float h) {
      Check(p, w, h, ground, broad, fine, 24);
      for (float x : {0.f, w / 2, w}) p.Fill(Art::Box(x - 0.8f, 0, 1.6f, h), LineOn(ground).WithAlpha(0.6f));
      p.Fill(Art::Box(0, h - 10, w, 3), fine);
    });
  }
  void Plain(const std::string& name, float hem, float flare, int folds, Color color, Color edge) {
    Skirt(name, hem, flare, folds, false, color, [&](Canvas& p, float w, float h) {
      p.FillAll(Brush::Down(0, h, {{0, Tone(color, -0.08f)}, {1, color}}));
      p.Fill(Art::Box(0, h - 12, w, 3), edge);
    });
  }

  void Uniform();
  void Blazer(Color coat, Color lapel, Color piping);
  void Lesson();
  void AtLeisure();

private:
  void Overalls();
  void Jersey();
  void Cardigan();
  void Vest();
  void Blouse();
  void Bomber();
  void Band();
  void Parka();
  void Lace();
  void Tweed();
  void Jumper();
  void Pyjamas();
  void Shawl();
  void Sailor();

  // Declared before the mixed colours below, which need `c`: members are initialised in the order
  // of their declaration.
  Dresser& d;
  const Colors& c;
  Color light = Lerp(c.main, c.pale, 0.45f), pastel = Lerp(c.main, c.pale, 0.72f);
  // Shirt adds 2.6, Coat sets 7, and Sleeves and Points read it. Bibs, hoods and lapels have fixed
  // heights of their own and leave it alone.
  float above = 0.4f;  // the skin is what she wears on her shoulders

  // A hem rises on the side of a raised arm, as a share of how loose it is.
  float pulled(float angle) const {
    // By how much the elbow lies below the shoulder, as y grows downwards: at 120 or more the arm
    // counts as hanging, and with the elbow 40 above the shoulder as fully raised.
    float raised[2];
    for (int i : {0, 1}) raised[i] = Smooth(120, -40, d.bones.arms[i].elbow.y - d.bones.arms[i].shoulder.y);
    // Positive angles are at the right of the picture, like arms[1]. Straight before and behind
    // her the sine is 0 and nothing is pulled; at the side of a fully raised arm a shirt with
    // `loose` 9 rises by 9.9.
    return 1.1f * raised[angle > 0] * std::pow(std::abs(Sin(angle)), 1.5f);
  }
  // The nearest place so far above the skin.
  Vec3 over(Vec3 p, float far) const {
    // Feels in which direction the distance to the skin grows, by steps of 1 along each axis, and
    // moves by what is missing. One step is not exact where the body curves, so it is repeated.
    for (int i = 0; i < 5; i++) {
      float here = AboveBody(p);
      Vec3 away{AboveBody(p + Vec3{1, 0, 0}) - here, AboveBody(p + Vec3{0, 1, 0}) - here, AboveBody(p + Vec3{0, 0, 1}) - here};
      p += Unit(away) * (far - here);
    }
    // The search runs on the upright body; only the result is bent into her posture.
    return d.bones.OnTrunk(p);
  }
  // The canvas is filled first, so painters need to add only what differs. It runs from −180 to
  // 180 across and from −30 to 220 down whatever the hem: trims along the hem end at 220 in the
  // tweed coat, which ends at 206, as in the pyjamas, which end at 256.
  Paint cloth(const std::string& name, Color color, const Painter& painter) const {
    return d.Print(
      name + NameOf({color}),
      [&](Canvas& p) {
        p.Fill(Art::Box(-180, -30, 360, 250), color);
        if (painter) painter(p);
      },
      color);
  }
};

// Seams and pockets of a blazer, and the shadow that its lapels throw.
void paintBlazer(Canvas& p, Color coat, Color piping) {
  // Follows the outer edge of the lapels and shows a little beyond it. If Lapels changes its
  // shape, this has to follow, but here x is in degrees and there it is a length. Like the other
  // coats' painters, this one draws only from 0 to 180.
  p.Fill(Art::Closed({{30, 30}, {50, 36}, {53, 53}, {39, 92}, {9, 140}, {0, 146}, {0, 100}}), ShadeOn(coat), Art::Blend::Multiply);
  p.Ink(Art::Curve({{56, 96}, {47, 132}, {46, 170}, {52, 220}}), 1.6f, LineOn(coat).WithAlpha(0.7f), 0.4f, 1);
  p.Stroke({{3, 140}, {4, 154}, {14, 220}}, 2.4f, piping);
  Art::Points flap{{32, 186}, {74, 181}, {75, 196}, {70, 199}, {36, 203}, {32, 200}};
  // Shadow, outline and flap in this order: the flap covers most of the shadow and the inner half
  // of its outline.
  p.Fill(Art::Move(flap, {1, 5}), ShadeOn(coat), Art::Blend::Multiply);
  p.Outline(flap, 2.4f, LineOn(coat));
  p.Fill(flap, Tone(coat, 0.1f));
}

// The coat has to come before the sleeves, which take their height at the shoulder from it.
void Wardrobe::Blazer(Color coat, Color lapel, Color piping) {
  Coat("blazer", coat, 238, 132, 13, [&](Canvas& p) { paintBlazer(p, coat, piping); }, 1);
  Lapels(lapel, piping);
  // Her school's arms, below the pocket's edge.
  d.Add(d.Laid({{33, 86, 0}, {33.5f, 93, 0}}, {{56, 84, 0}, {56, 91, 0}}, 13, 6, 2), Tone(coat, 0.2f));
  // The lower corners nearly meet, at 44.5 and 45.5, which gives the shield its point.
  d.Add(d.Laid({{36, 96, 0}, {36.5f, 107, 0}, {44.5f, 117, 0}}, {{53, 95, 0}, {53, 106, 0}, {45.5f, 117, 0}}, 13, 5, 8), c.main,
    Printed("crest" + NameOf({c.main}), 20, 22, 3, [&](Canvas& p) {
      p.FillAll(c.main);
      p.Outline(Art::Box(1, 1, 18, 24, 2), 2, gold);
      p.Fill(Art::Star({10, 9}, 6, 2.6f, 5), gold);
    }));
  for (int i = 0; i < 2; i++) d.Button(d.Pin(-6, 146 + i * 32, 12), 5.6f, gold);
  // Loose sleeves reach past the wrist, at 1, and are three times as wide.
  float end = d.look.sleeves == Art::Sleeves::Loose ? 1.02f : 0.93f;
  Sleeves(coat, end, end > 1 ? 9 : 3, lapel, 0.05f, "blazer",
    [&](Canvas& p, float w, float) { p.Fill(Art::Box(0, (end - 0.02f) * 200, w, 3), piping); });
}

void Wardrobe::Uniform() {
  // Cuts 1 and 2 have colours of their own and any other takes the last one. Some choices below
  // ask for cut 0 instead, so a new cut has to be looked at in each of them.
  Color coat = d.look.cut == 1 ? Rgb(0x3C4470) : d.look.cut == 2 ? Rgb(0xF6F2FC) : Rgb(0x5C7FB8);
  Color ground = d.look.cut == 1 ? Rgb(0x4A5080) : d.look.cut == 2 ? Rgb(0x9A7A88) : Rgb(0xE9DCC6);
  Color lapel = d.look.cut == 2 ? Rgb(0xD5C6EE) : Tone(coat, 0.14f);
  if (d.look.bottom == Bottom::Trousers) AddLegs(d, 0.97f, 5, 11, ground, Tone(ground, -0.15f));
  else
    Plaid("school", d.look.bottom == Bottom::Long ? 500 : 476, 124, ground, d.look.cut == 0 ? c.main : Tone(ground, -0.5f),
      d.look.cut == 0 ? c.pale : Lerp(c.main, c.pale, 0.4f));
  // First the blouse, then its collar, then the blazer: the collar takes its height from the
  // blouse and would stand too far off once the coat is on.
  Shirt("blouse", c.pale, 214, 4, 20, [&](Canvas& p) { p.Stroke({{0, 20}, {0, 220}}, 1.2f, LineOn(c.pale).WithAlpha(0.5f)); });
  Points(c.pale, 30);
  Blazer(coat, lapel, d.look.cut == 0 ? cream : d.look.cut == 1 ? silver : Rgb(0x9A7A88));
  if (d.look.cut == 1) {
    // Lies at 7, over the blouse and under the lapels at 13, and ends at 124, just before the coat
    // closes at 132. The knot below covers its upper end.
    d.Add(d.Laid({{-5, 40, 0}, {-9, 104, 0}, {-1, 124, 0}}, {{5, 40, 0}, {9, 104, 0}, {1, 124, 0}}, 7, 4, 12), c.main,
      Printed("tie" + NameOf({c.main}), 20, 80, 2,
        [&](Canvas& p) {
          p.FillAll(c.main);
          for (int i = 0; i < 5; i++) p.Stroke({{-2, 18.f + i * 15}, {22, 8.f + i * 15}}, 2.6f, Lerp(c.main, c.pale, 0.6f));
        }),
      Stuff::Silk);
    d.Button(d.Pin(0, 36, 10), 7, Tone(c.main, 0.1f));
  } else d.Bow(d.Pin(0, 46, 14), 28, c.main, d.look.cut == 2 ? 1.9f : 1.1f, c.pale);
}

void Wardrobe::Lesson() {
  Color dark = Rgb(0x4A4E74);
  bool isLong = d.look.bottom == Bottom::Trousers || d.look.bottom == Bottom::Tail || d.look.bottom == Bottom::Long;
  if (isLong) AddLegs(d, 0.96f, 5, 9, dark, c.main);
  else AddLegs(d, 0.27f, 5, 12, d.look.cut == 2 ? c.main : dark, c.pale);
  // Its word is short enough to be read between long hair.
  Shirt("tee", c.pale, 222, 9, 36, [&](Canvas& p) {
    for (float s : {-1.f, 1.f}) {  // its sleeves run up to the collar
      auto seam =
        Art::Curve({{s * 14, 10}, {s * 32, 30}, {s * 47, 52}, {s * 70, 78}, {s * 92, 92}, {s * 118, 74}, {s * 140, 30}, {s * 150, -30}});
      p.Fill(seam, c.main);
      p.Ink(seam, 1.1f, LineOn(c.main).WithAlpha(0.7f));
    }
    p.Fill(Art::Box(-180, 204, 360, 2), ShadeOn(c.pale));
    p.Text("POMORO", {0, 96}, 17, c.main, Art::heavy, true, 0, Color{}, 0.6f);
  });
  // From behind to the front, where no seam may show.
  Collar({{0, -4, -25}, {-15, -6, -17}, {-23, -3, -2}, {-26, 5, 10}, {-27, 20, 18}, {-16, 32, 22}, {0, 35, 23}},
    {{0, 5, -28}, {-20, 5, -20}, {-33, 6, -2}, {-36, 13, 12}, {-34, 26, 20}, {-19, 38, 24}, {0, 41, 25}}, 6, 6, c.main);
  Sleeves(c.main, 0.32f, 5.4f, c.pale, 0.025f);
  // One wristband: at the left of the picture for cut 1, at the right for the others.
  for (int side : {-1, 1})
    if ((side > 0) == (d.look.cut != 1)) d.Add(d.Sleeve(side, 0.88f, 0.96f, [](float, float) { return 3.6f; }, 3), c.main);
  if (d.look.cut == 1) {  // a jacket around the hips
    AddPlainSkirt(d, {.hem = 360, .flare = 104, .curve = 0.7f},
      {.from = 214, .to = 330, .out = 9, .end = 14, .folds = 10, .depth = 14, .open = 30}, c.main, "tied",
      [&](Canvas& p, float w, float h) {
        p.FillAll(c.main);
        p.Fill(Art::Box(0, h - 14, w, 4), c.pale);
      });
    // The two hanging ends of the knot. Each needs its left edge first, hence the choices by side;
    // they cross between −6 and 4 at the top, where the round knot then hides them.
    for (float s : {-1.f, 1.f})
      d.Add(d.Laid({{s > 0 ? -6.f : -16.f, 226, 0}, {s > 0 ? 8.f : -30.f, 300, 0}},
              {{s > 0 ? 8.f : 4.f, 226, 0}, {s > 0 ? 30.f : -8.f, 300, 0}}, 18, 4, 8),
        Tone(c.main, 0.08f));
    d.Button(d.Pin(0, 222, 22), 9, Tone(c.main, 0.12f));
  }
}

// Straight from the bakery.
void Wardrobe::Overalls() {
  AddLegs(d, 0.27f, 5, 14, denim, cream);
  // The stripes start at 22 and leave the neck plain. The last one, at 217, is cut off by the end
  // of the print.
  Shirt("stripes", cream, 214, 5, 30, [&](Canvas& p) {
    for (int i = 0; i < 14; i++) p.Fill(Art::Box(-180, 22.f + i * 15, 360, 6), c.main);
  });
  Sleeves(cream, 0.36f, 7, c.main, 0.03f, "stripes", [&](Canvas& p, float w, float h) {
    for (float y = 4; y < h; y += 15) p.Fill(Art::Box(0, y, w, 6), c.main);
  });
  // In the same denim as the shorts, so that both look like one piece. The loaf is painted after
  // the pocket and looks out over its upper edge.
  Bib("bread", denim, 92, 36, [&](Canvas& p) {
    p.Fill(Art::Box(25, 44, 40, 36, 8), Tone(denim, 0.2f));
    p.Outline(Art::Box(25, 44, 40, 36, 8), 1.4f, LineOn(denim).WithAlpha(0.6f));
    p.Fill(Art::Ellipse({45, 46}, 15, 10), Rgb(0xF0B060));
    p.Outline(Art::Ellipse({45, 46}, 15, 10), 1.4f, wood);
    for (float x : {38.f, 45.f, 52.f}) p.Stroke({{x - 2, 41}, {x + 2, 50}}, 1.6f, cream);
  });
}

// Back from the early run along the sea.
void Wardrobe::Jersey() {
  AddLegs(d, 0.27f, 4, 12, night, c.main);
  // The waves stay within 40 degrees of the middle, where the open jacket lets them be seen.
  Shirt("tank", c.pale, 232, 6, 12, [&](Canvas& p) {
    for (int i = 0; i < 3; i++)
      p.Ink(Art::Curve({{-40, 112.f + i * 11}, {-14, 104.f + i * 11}, {12, 114.f + i * 11}, {40, 106.f + i * 11}}), 4,
        i ? Lerp(c.main, c.pale, 0.4f) : c.main, 1, 1);
  });
  Coat("track", c.main, 232, 0, 9, [&](Canvas& p) {
    paintEdge(p, 3, c.pale);
    p.Fill({{110, 40}, {180, 40}, {180, 70}, {110, 70}}, c.pale);
    p.Fill({{110, 74}, {180, 74}, {180, 80}, {110, 80}}, c.accent);
  });
  // A collar that stands up around the neck. Its lower edge lies 8 above the skin behind and 14 in
  // front, so it covers the top of the jacket, at 7.
  d.Add(d.Around([](float a) { return -18 + 16 * std::max(0.f, Cos(a)); }, [](float a) { return 6 + 10 * std::max(0.f, Cos(a)); },
          [](float a, float v) { return 10 - 2 * v + 6 * std::max(0.f, Cos(a)); }, 4, 40, 0, 0),
    c.main);
  // Only the stripes at 2 and at w − 5 fall on the canvas, one on each side of the place where its
  // edges meet.
  Sleeves(c.main, 0.94f, 5, c.pale, 0.05f, "track", [&](Canvas& p, float w, float h) {
    for (float x : {-5.f, 2.f, w - 5, w + 2}) p.Fill(Art::Box(x, 0, 3, h), c.pale);
  });
}

// Strawberry milk.
void Wardrobe::Cardigan() {
  Plain("milk", 470, 136, 14, pastel, c.main);
  Shirt("berry", c.pale, 212, 4, 22, [&](Canvas& p) {
    for (int i = 0; i < 24; i++) {
      // Spreads the berries from −178 to 178 across and from 52 to 212 down; the minus before 52
      // turns the subtraction into a shift downwards.
      Vec2 at = Scattered(i) * Vec2{356, 160} - Vec2{178, -52};
      p.Fill(Art::Heart(at, 5), c.main);
      p.Fill(Art::Star(at - Vec2{0, 4.6f}, 3.4f, 1.2f, 5), Rgb(0x6FBF6A));
    }
  });
  // A frill with twenty waves to the turn, and 120 steps around give each of them six. More waves
  // need more steps. It swells to about 14, so it comes out over the cardigan, which lies at 7.
  d.Add(d.Around([](float a) { return crew(a, 22) - 2; }, [](float a) { return crew(a, 22) + 17 - 3 * Gather(a / 18); },
          [](float a, float v) { return 5 + 9 * Smooth(0, 0.4f, v) + v * (3 + 3 * Gather(a / 18)); }, 5, 120, 0, 0),
    c.pale);
  Coat(
    "wool", light, 222, 0, 12,
    [&](Canvas& p) {
      for (float x = 30; x < 180; x += 7) p.Stroke({{x, 0}, {x, 220}}, 0.9f, Tone(light, -0.12f));
      p.Fill(Art::Box(0, 206, 180, 14), Tone(light, 0.2f));
    },
    7);
  Sleeves(light, 1.03f, 13, Tone(light, 0.15f));
  d.Bow(d.Pin(0, 42, 13), 24, c.main, 1.6f, c.pale);
}

// With a notebook in a quiet café.
void Wardrobe::Vest() {
  Color knit = Lerp(c.main, Rgb(0x6E8A52), 0.45f), linen = Rgb(0xFBFBF4);
  Skirt("cord", 520, 118, 12, false, wood, [&](Canvas& p, float w, float h) {
    p.FillAll(wood);
    for (float x = 0; x < w; x += 5) p.Fill(Art::Box(x, 0, 1.2f, h), Tone(wood, -0.18f));
    p.Fill(Art::Box(0, h - 12, w, 2), cream);
  });
  Shirt("gingham", linen, 212, 4, 20);
  // Between the two shirts on purpose of the order: these sleeves fit the linen at 3 and come out
  // from under the knit, which lies at 5.6.
  Sleeves(linen, 0.92f, 7, linen);
  Shirt("argyle", knit, 222, 17, 62, [&](Canvas& p) {
    for (int row = 0; row < 4; row++)
      for (int i = -5; i <= 5; i++) {
        // Every other row is shifted by half of the 34 between two diamonds, so that they fit into
        // the gaps of the row above.
        Vec2 at{i * 34.f + row % 2 * 17, 88 + row * 32.f};
        p.Fill({at - Vec2{0, 16}, at + Vec2{12, 0}, at + Vec2{0, 16}, at - Vec2{12, 0}},
          (i + row) & 1 ? cream.WithAlpha(0.85f) : Tone(knit, -0.3f));
      }
    p.Fill(Art::Box(-180, 206, 360, 14), Tone(knit, -0.2f));
  });
  Points(linen, 34);
  d.Bow(d.Pin(0, 40, 12), 17, wood, 1.4f);
}

// For the concert hall, if she finds it.
void Wardrobe::Blouse() {
  Color ice = Lerp(c.pale, c.main, 0.2f);  // white would pass for skin at sunset
  Skirt("hall", 620, 104, 10, false, night,
    [&](Canvas& p, float w, float h) { p.FillAll(Brush::Down(0, h, {{0, night}, {1, Lerp(night, c.main, 0.4f)}})); });
  Shirt("silk", ice, 212, 5, 12, [&](Canvas& p) {
    for (int i = -16; i <= 16; i++) p.Stroke({{i * 9.f, 0}, {i * 8.f, 220}}, 2, c.main.WithAlpha(0.3f));
    p.Fill(Art::Box(-13, 10, 26, 210), c.pale);
    for (float s : {-13.f, 13.f}) p.Stroke({{s, 10}, {s, 220}}, 1.2f, c.main.WithAlpha(0.6f));
    for (int i = 0; i < 4; i++) p.Fill(Art::Ellipse({0, 84 + i * 30.f}, 3, 3), c.main);
  });
  Points(c.pale, 30);
  // These sleeves swell towards the wrist, which Sleeves can't do, so they are built here. They
  // start at 4, just over the blouse at 3, and draw in at the end to fit under the tight cuff.
  for (int side : {-1, 1}) {
    d.AddSleeve(d.SetIn(
                  side, 0.88f,
                  [](float a, float v) {
                    return 4 + 13 * std::pow(v, 1.6f) * Smooth(1.02f, 0.88f, v) + ElbowFolds(a, v * 0.88f) + v * Gather(a / 36);
                  },
                  26, 40),
      Dresser::setIn, 0.88f, ice, "", nullptr, Stuff::Silk);
    d.Add(d.Sleeve(side, 0.87f, 0.98f, [](float, float) { return 4.4f; }, 3), c.pale);
    // The button's frame is taken from the posed arm: one direction along it, one out of the skin.
    // At 6 it sits on the cuff, which lies at 4.4.
    d.Button(Frame::Along(d.bones.OnArm(side, 0, 0.92f, 6), d.bones.OnArm(side, 0, 0.95f) - d.bones.OnArm(side, 0, 0.9f),
               d.bones.OnArm(side, 0, 0.92f, 9) - d.bones.OnArm(side, 0, 0.92f)),
      3, c.main);
  }
  d.Bow(d.Pin(0, 34, 13), 34, c.main, 2.6f);
  // Reaches to 214 and so covers the blouse's hem at 212.
  d.Belt(192, 214, 6, Tone(night, -0.3f), nullptr, Stuff::Silk);
  d.Button(d.Pin(0, 203, 9), 7, gold);
}

// On the way to the night radio.
void Wardrobe::Bomber() {
  AddLegs(d, 0.94f, 9, 15, Rgb(0x55577A), Rgb(0x44466A));
  Shirt("radio", c.pale, 244, 9, 12, [&](Canvas& p) {
    // The game shows her turned round too: what stands on shirts reads both ways.
    p.Fill(Art::Ellipse({0, 128}, 5, 5), c.main);
    // Three arcs to each side of the dot, drawn as mirror images for the reason above.
    for (float s : {-1.f, 1.f})
      for (float r : {10.f, 17.f, 24.f})
        p.Stroke(Art::Curve({{s * r * 0.7f, 128 - r * 0.6f}, {s * r, 128}, {s * r * 0.7f, 128 + r * 0.6f}}), 4, c.main);
    // The remainder gives uneven bars that still match on both sides, since in C++ it keeps the
    // sign of i * 5: bars 3 and −3 are both 8.2 high, bars 7 and −7 both 19.4.
    for (int i = -7; i <= 7; i++)
      p.Fill(Art::Box(i * 5.f - 1, 160 - std::abs(i * 5 % 12) * 0.9f, 2.4f, 4 + std::abs(i * 5 % 12) * 1.4f), c.main);
  });
  Coat("bomber", Rgb(0x3B3656), 226, 0, 15, [&](Canvas& p) {
    paintEdge(p, 3, silver);
    p.Fill(Art::Box(0, 200, 180, 20), c.main);
    p.Fill(Art::Box(0, 206, 180, 3), c.pale);
    p.Stroke({{56, 156}, {76, 142}}, 3, c.main);
    p.Fill(Art::Star({150, 92}, 24, 10, 5), c.main);
  });
  d.Add(d.Around([](float a) { return -10 + 12 * std::max(0.f, Cos(a)); }, [](float a) { return 10 + 12 * std::max(0.f, Cos(a)); },
          [](float a, float v) { return 9 - 1 * v + 5 * std::max(0.f, Cos(a)); }, 4, 40, 0, 0),
    c.main);
  Sleeves(Rgb(0x3B3656), 0.95f, 12, c.main);
}

// Her own first concert.
void Wardrobe::Band() {
  AddLegs(d, 0.27f, 4, 10, Rgb(0x4C4A66), Rgb(0x8A88A8));
  Shirt("concert", Rgb(0x3A3240), 226, 8, 40, [&](Canvas& p) {
    p.Fill({{-6, 70}, {18, 70}, {6, 100}, {24, 100}, {-14, 152}, {-4, 114}, {-20, 114}}, c.main);
    p.Text("WOW", {0, 178}, 24, c.accent, Art::heavy);
  });
  Sleeves(Rgb(0x3A3240), 0.3f, 8, c.main, 0.02f);
  AddPlainSkirt(d, {.hem = 380, .flare = 110, .curve = 0.7f},
    {.from = 206, .to = 344, .out = 8, .end = 14, .folds = 12, .depth = 15, .open = 34}, c.main, "flannel",
    [&](Canvas& p, float w, float h) { Check(p, w, h, c.main, Rgb(0x3A2030), cream, 15); });
  // Tied as in Lesson, but 12 higher.
  for (float s : {-1.f, 1.f})
    d.Add(d.Laid({{s > 0 ? -6.f : -16.f, 214, 0}, {s > 0 ? 8.f : -30.f, 290, 0}},
            {{s > 0 ? 8.f : 4.f, 214, 0}, {s > 0 ? 30.f : -8.f, 290, 0}}, 17, 4, 8),
      Tone(c.main, -0.1f));
  d.Button(d.Pin(0, 212, 20), 9, c.main);
  // Negative heights lie above the pit of the neck: this one goes around her throat.
  d.Belt(-30, -22, 3, Rgb(0x3A3240));
  for (int side : {-1, 1}) d.Add(d.Sleeve(side, 0.86f, 0.94f, [](float, float) { return 3.4f; }, 3), Rgb(0x3A3240), nullptr, Stuff::Silk);
}

// Listening to the snow.
void Wardrobe::Parka() {
  Plain("frost", 470, 118, 12, Rgb(0xB9C6E4), c.pale);
  Shirt("parka", c.pale, 268, 22, 26, [&](Canvas& p) {
    p.Fill(Art::Box(-180, 150, 360, 70), Lerp(c.main, c.pale, 0.55f));
    // From −180 to 180 in steps of 20. The first and the last flake are each cut in half at the
    // back, where the halves meet. Three strokes through the middle make six arms.
    for (int i = -9; i <= 9; i++) {
      Vec2 at{i * 20.f, 136};
      for (int k = 0; k < 3; k++)
        p.Stroke({at - Vec2{Sin(k * 60) * 6, Cos(k * 60) * 6}, at + Vec2{Sin(k * 60) * 6, Cos(k * 60) * 6}}, 1.6f, c.main);
    }
    p.Stroke(Art::Curve({{-44, 176}, {-30, 196}, {30, 196}, {44, 176}}), 2, LineOn(c.main).WithAlpha(0.6f));
  });
  Hood(c.pale, Lerp(c.main, c.pale, 0.4f));
  // With its cuff this sleeve reaches to 1.1, over the back of the hand.
  Sleeves(c.pale, 1.05f, 16, Lerp(c.main, c.pale, 0.4f));
}

// Reading in the garden.
void Wardrobe::Lace() {
  Skirt("garden", 690, 142, 12, false, pastel, [&](Canvas& p, float w, float h) {
    p.FillAll(Brush::Down(0, h, {{0, pastel}, {1, light}}));
    for (int i = 0; i < 40; i++) {
      // Keeping 24 away from the lower edge leaves the flowers, which reach about 5 from their
      // middle, clear of the band of 12.
      Vec2 at = Scattered(i) * Vec2{w, h - 24};
      for (int k = 0; k < 5; k++) p.Fill(Art::Ellipse(at + Vec2{Sin(k * 72), Cos(k * 72)} * 2.6f, 2.3f, 2.3f), i % 2 ? c.pale : c.main);
      p.Fill(Art::Ellipse(at, 1.4f, 1.4f), gold);
    }
    p.Fill(Art::Box(0, h - 12, w, 12), c.pale);
  });
  Shirt("tucks", pastel, 208, 2, 24, [&](Canvas& p) {
    for (int i = -4; i <= 4; i++) p.Stroke({{i * 8.f, 20}, {i * 6.f, 220}}, 1, c.pale);
  });
  // Twenty-four waves to the turn with 144 steps, again six for each.
  d.Add(d.Around([](float a) { return crew(a, 24) - 2; }, [](float a) { return crew(a, 24) + 30 - 3 * Gather(a / 15); },
          [](float a, float v) { return 4 + v * (8 + 4 * Gather(a / 15)); }, 4, 144, 0, 0),
    c.pale);
  Sleeves(pastel, 0.42f, 12, c.pale, 0.03f);
  d.Belt(192, 208, 5, c.main, nullptr, Stuff::Silk);
  d.Bow(d.Pin(24, 202, 10), 26, c.main, 2.4f);
  d.Button(d.Pin(0, 34, 12), 7, gold);
}

// Shopping, as is proper.
void Wardrobe::Tweed() {
  Color tweed = Lerp(c.main, cream, 0.62f);
  auto weave = [&](Canvas& p, float w, float h) { Check(p, w, h, tweed, c.main, c.pale, 12); };
  Skirt("box", 470, 108, 10, false, tweed, weave);
  Shirt("satin", Rgb(0xE0E9FC), 210, 4, 14);  // white would pass for skin at sunset
  // A coat's painter is not told the size, so the check is drawn by hand here, with the same
  // spacing of 12 as in `weave`.
  Coat("tweed", tweed, 206, 0, 9, [&](Canvas& p) {
    for (float x = 0; x < 180; x += 12) p.Fill(Art::Box(x, -30, 4.6f, 250), c.main.WithAlpha(0.4f));
    for (float y = -30; y < 220; y += 12) p.Fill(Art::Box(0, y, 180, 4.6f), c.main.WithAlpha(0.4f));
    paintEdge(p, 5, c.pale);
    p.Fill(Art::Box(30, 210, 150, 10), c.pale);
    for (float y : {110.f, 168.f}) p.Fill(Art::Box(46, y, 28, 5), c.pale);
  });
  // At 62, 104 and 146. The edge is asked for at each height, because its angle changes with the
  // breadth of the trunk.
  for (int i = 0; i < 3; i++)
    for (float s : {-1.f, 1.f}) d.Button(d.Pin(s * (edgeAt(62 + i * 42) + 9), 62 + i * 42, 14), 4.4f, gold);
  Sleeves(tweed, 0.9f, 4, c.pale, 0.05f, "tweed", weave);
  d.Bow(d.Pin(0, 32, 14), 32, night, 1.9f);
}

// Chestnut season.
void Wardrobe::Jumper() {
  Color knit = Rgb(0xF2C27A);
  Skirt("chestnut", 470, 128, 14, false, wood,
    [&](Canvas& p, float w, float h) { Check(p, w, h, Lerp(wood, c.main, 0.35f), wood, cream, 20); });
  Shirt("rib", knit, 212, 4, 12, [&](Canvas& p) {
    for (float x = -176; x < 180; x += 8) p.Stroke({{x, 0}, {x, 220}}, 1, Tone(knit, -0.16f));
  });
  // A rolled collar: 5 above the skin at both ends and 10 halfway, so that it looks turned over.
  d.Add(d.Around([](float a) { return -24 + 4 * std::max(0.f, Cos(a)); }, [](float a) { return 6 + 10 * std::max(0.f, Cos(a)); },
          [](float, float v) { return 5 + 5 * std::sin(v * Engine::pi); }, 6, 40, 0, 0),
    knit);
  Sleeves(knit, 0.96f, 11, Tone(knit, -0.08f));
  // The colour is the ground of the skirt's check; change both together, or bib and skirt no
  // longer look like one dress.
  Bib("bib", Lerp(wood, c.main, 0.35f), 104, 32, [&](Canvas& p) {
    p.Fill(Art::Ellipse({45, 62}, 15, 13), Rgb(0x7A4A30));
    p.Fill(Art::Ellipse({45, 69}, 13, 6), Rgb(0xD9A66C));
    p.Fill({{40, 52}, {45, 44}, {50, 52}}, Rgb(0x7A4A30));
  });
}

// Five more minutes.
void Wardrobe::Pyjamas() {
  AddLegs(d, 0.27f, 8, 15, light, c.pale);
  Shirt("dream", pastel, 256, 18, 30, [&](Canvas& p) {
    for (int i = 0; i < 40; i++) {
      Vec2 at = Scattered(i) * Vec2{356, 160} - Vec2{178, -40};
      // Two of three are stars, the rest dots. Odd ones are pale and even ones have her colour,
      // except 0, 10, 20 and 30, which are mostly gold.
      p.Fill(i % 3 ? Art::Star(at, 6, 2.6f, 5) : Art::Ellipse(at, 3, 3), i % 2 ? c.pale : Lerp(c.main, gold, i % 5 ? 0.f : 0.8f));
    }
    p.Fill(Art::Box(-180, 204, 360, 16), c.pale);
  });
  Hood(pastel, c.pale);
  Sleeves(pastel, 1.04f, 16, c.pale);
}

// The lighthouse is draughty.
void Wardrobe::Shawl() {
  Plain("keeper", 760, 120, 10, wood, cream);
  Shirt("linen", cream, 212, 5, 14);
  Sleeves(Tone(wood, 0.35f), 0.94f, 6, wood);
  Coat("woollen", Tone(wood, 0.35f), 236, 0, 10, [&](Canvas& p) {
    for (float x = 30; x < 180; x += 8) p.Stroke({{x, 0}, {x, 220}}, 1, wood);
  });
  // The shawl reaches down to 140 in front and to 96 behind. It starts at 10, over the coat at 7,
  // and stands farther off towards its hem.
  auto hem = [](float a) { return 118 + 22 * Cos(a); };
  d.Add(
    d.Around([](float a) { return crew(a, 30); }, hem, [](float a, float v) { return 10 + 14 * v + 2 * v * Gather(a / 40); }, 8, 72, 0, 0),
    c.main, Printed("shawl" + NameOf({c.main}), 120, 60, 2, [&](Canvas& p) { Check(p, 120, 60, c.main, Tone(c.main, -0.4f), cream, 14); }));
  d.Button(d.Pin(0, 48, 22), 7, gold);
}

// Nobody knows of which school.
void Wardrobe::Sailor() {
  Plain("tide", 470, 118, 12, c.main, c.pale);
  Shirt("tide", c.pale, 218, 5, 40);
  Sleeves(c.pale, 0.34f, 7, c.main, 0.03f);
  auto collar = Printed("tide collar" + NameOf({c.main}), 40, 60, 2, [&](Canvas& p) {
    p.FillAll(c.main);
    p.Fill(Art::Box(0, 46, 40, 3), c.pale);
    p.Fill(Art::Box(0, 52, 40, 2), c.pale);
  });
  d.Add(d.Around([](float a) { return crew(a, 40) - 3; },
          [](float a) {
            // Two shapes that meet at 34 at the sides. In front the edge falls to about 78;
            // starting the curve at −10 instead of 0 makes that a point and not a round. Behind,
            // it drops to 84 between 106 and 124 degrees, which gives the square flap on her back.
            return std::abs(a) < 90 ? Lerp(80.f, 34.f, Smooth(-10, 80, std::abs(a))) : Lerp(34.f, 84.f, Smooth(106, 124, std::abs(a)));
          },
          [](float, float v) { return 5 + 3 * v; }, 5, 72, 0, 0),
    c.main, collar);
  // Over the point in which the collar ends.
  d.Bow(d.Pin(0, 84, 14), 26, Tone(c.main, -0.2f), 1.9f);
}

// There is no default: a value without a case would add no clothes here.
void Wardrobe::AtLeisure() {
  switch (d.look.casual) {
    case Casual::Overalls: return Overalls();
    case Casual::Jersey: return Jersey();
    case Casual::Cardigan: return Cardigan();
    case Casual::Vest: return Vest();
    case Casual::Blouse: return Blouse();
    case Casual::Bomber: return Bomber();
    case Casual::Band: return Band();
    case Casual::Parka: return Parka();
    case Casual::Lace: return Lace();
    case Casual::Tweed: return Tweed();
    case Casual::Jumper: return Jumper();
    case Casual::Pyjamas: return Pyjamas();
    case Casual::Shawl: return Shawl();
    case Casual::Sailor: return Sailor();
  }
}

}

// Outfits other than these two end up with her leisure clothes.
void AddDaily(Dresser& d) {
  Wardrobe wardrobe(d);
  if (d.pose.outfit == Outfit::Uniform) wardrobe.Uniform();
  else if (d.pose.outfit == Outfit::Lesson) wardrobe.Lesson();
  else wardrobe.AtLeisure();
}

}
