/*
 * Draws a figure from a Look and a Pose. The body supplies bones, joints and arm poses, and the
 * methods here put flesh, clothes and things on them. Paint goes from back to front, and pose.show
 * picks which layers it draws; PaintLimb draws one part at a time. An arm is painted first as a
 * whole and then its forearm once more, so that it can pass in front of the trunk or the head.
 * Placing, bending and clipping hold until the object that the canvas returned for them goes out
 * of scope.
 */
#include "Figure.h"

#include "Head.h"
#include "Trinkets.h"

namespace World::Art {

Figure::Figure(Canvas& canvas, const Look& look, const Pose& pose)
  : c(canvas),
    look(look),
    pose(pose),
    body(look, pose),
    lineScale(c.LineScale()),
    skin(look.skin),
    skinLine(SkinLine(skin)),
    skinShade(SkinShade(skin)),
    main(look.main),
    accent(look.accent),
    pale(Rgb(0xFFFDFB)),
    dark(Lerp(Tone(look.main, -0.6f), Rgb(0x2C2C4E), 0.74f)) {
  // Clothes alone are painted with the skin at alpha 0, so the same methods run for them. Faint
  // lines in a skin colour set an alpha of their own and therefore multiply it by skin.a.
  if (pose.show == Pose::Show::Clothes) skin.a = skinLine.a = skinShade.a = 0;
  // this-> is needed: pose alone means the caller's constant pose, while the member is a copy that
  // may change.
  if (pose.small) this->pose.head.fall = 0.62f;
  if (!pose.isHeadSet) this->pose.head.tilt += body.posture.headTilt;
  choose();
}

void Figure::paintHead(Limb limb) {
  auto up = c.Place(HeadAt(pose), HeadScale(pose));
  Head head(c, look, pose.head);
  if (limb == Limb::Face) {
    // All that a mood changes lies within this.
    auto features = Closed({{-86, -54, true}, {86, -54, true}, {86, 66, true}, {56, 84, true}, {38, 98, true}, {20, 115, true},
      {-20, 115, true}, {-38, 98, true}, {-56, 84, true}, {-86, 66, true}});
    // The window turns with the head's tilt, as it is laid out for an upright face. The whole
    // front of the head is painted, but only this patch of the canvas changes.
    auto window = c.Within(Move(features, {}, 1, pose.head.tilt));
    return head.PaintFront();
  }
  limb == Limb::HairBehind ? head.PaintBehind() : head.PaintFront();
}

void Figure::Paint() {
  // Leans the whole figure, as it stays in force to the end of the method. PaintLimb does not
  // lean.
  auto placed = c.Place({}, 1, pose.lean);
  if (pose.show == Pose::Show::Face) return paintHead(Limb::Face);
  bool all = pose.show == Pose::Show::All;
  if (pose.stance == Stance::Umbrella) paintUmbrella();
  if (all || pose.show == Pose::Show::Behind) paintHead(Limb::HairBehind);
  auto onTrunk = [this](Vec2 p) { return body.OnTrunk(p); };
  if (pose.show != Pose::Show::Head) {
    paintLegs();
    paintBottom();
    // Whole arms lie behind the trunk at first. Forearms are painted again below, and those with
    // isFront wait until the head is done.
    for (int side : {-1, 1}) paintArm(side);
    {
      auto bent = c.Bend(onTrunk);
      paintNeck();
      paintTop();
      if (all) c.Glow({6, -6}, 70, 34, Rgb(0xC85050, 0.2f), Blend::Inside);  // the head's shadow
    }
    paintProp();
    for (int side : {-1, 1}) {
      if (!body.arm(side).isFront) paintForearm(side);
      paintShoulder(side);
    }
  }
  if (all || pose.show == Pose::Show::Head) paintHead(Limb::Head);
  if (pose.show == Pose::Show::Head) return;
  for (int side : {-1, 1})
    if (body.arm(side).isFront) {
      paintForearm(side);
      paintShoulder(side);
    }
}

// side is -1 or 1; legs also take 0 for both, as paintLegs skips a side only when the value is not
// 0.
void Figure::PaintLimb(Limb limb, int side) {
  auto onTrunk = [this](Vec2 p) { return body.OnTrunk(p); };
  switch (limb) {
    case Limb::Leg: paintLegs(side); break;
    case Limb::Skirt: paintBottom(); break;
    case Limb::Trunk: {
      auto bent = c.Bend(onTrunk);
      paintNeck();
      paintTop();
      break;
    }
    case Limb::Arm: paintArm(side); break;
    case Limb::Shoulder: paintShoulder(side); break;
    default: paintHead(limb);
  }
}

// ---- skin

void Figure::paintNeck() {
  auto left = Curve({{-19, -60}, {-19, -34}, {-20, -14}, {-32, 4}, {-60, 18}, {-80, 34}, {-84, 60}});
  auto area = Join(left, Mirror(left));
  c.Fill(area, skin);
  {
    auto clip = c.Clip(area);
    c.Fill(Closed({{-40, -70}, {40, -70}, {30, -20}, {8, -4}, {-10, -8}, {-28, -30}}), skinShade);
    for (int s : {-1, 1}) c.Ink(Curve({{s * 54.f, 22}, {s * 28.f, 23}, {s * 8.f, 31}}), 2.2f, skinLine.WithAlpha(0.45f * skin.a));
    c.Ink(Curve({{-13, -18}, {-8, 8}, {-5, 24}}), 1.8f, skinLine.WithAlpha(0.3f * skin.a));
  }
  c.Ink(left, 2.8f, skinLine, 0.5f, 0.5f);
  c.Ink(Mirror(left), 2.8f, skinLine, 0.5f, 0.5f);
}

// Outline first, then the area: where a bent limb overlaps itself no line is left inside. The side away from the light is shaded.
void Figure::limb(const Points& area, Color color) {
  bool isSkin = color == skin;
  Color line = isSkin ? skinLine : lineOf(color), shade = isSkin ? skinShade : Tone(color, -0.2f);
  c.Outline(area, 5, line);
  c.Fill(area, color);
  auto clip = c.Clip(area);
  // The first and last points lie on both sides of the root, so half their distance is the half
  // width there. The shade is the area itself moved by it: with 40 it goes 44 right and 16 down,
  // and the clip keeps what still falls on the limb.
  float half = area.empty() ? 0 : (area.front() - area.back()).Length() / 2;
  c.Fill(Move(area, {half * 1.1f, half * 0.4f}), shade);
}

namespace {

// Half widths of a limb on both sides of its bone, at even steps from its root.
Points fleshOn(const Points& bone, const std::vector<float>& left, const std::vector<float>& right, float slim) {
  auto at = [slim](const std::vector<float>& widths, float t) {
    // With 12 widths, t 0.5 gives x 5.5, halfway between entries 5 and 6. At t 1 the cap on i
    // keeps i + 1 inside the list. The list needs two entries or more, as size() - 2 is unsigned.
    float x = t * (widths.size() - 1);
    size_t i = std::min((size_t)x, widths.size() - 2);
    float u = x - i;
    return slim * Lerp(widths[i], widths[i + 1], u * u * (3 - 2 * u));
  };
  Points out, back;
  for (int i = 0; i <= 40; i++) {
    float t = i / 40.f;
    Vec2 p = At(bone, t), normal = Normal(bone, t);
    out.push_back(p + normal * at(left, t));
    back.push_back(p - normal * at(right, t));
  }
  return Join(out, Points(back.rbegin(), back.rend()));
}

// Twelve entries each, from the hip to the ankle. The sock pieces in paintLegs count on this
// number with their fixed 11 steps.
const std::vector<float> outerLeg{40, 39.5f, 36, 30, 24.5f, 21, 21.5f, 25, 24, 18, 13, 12},
  innerLeg{38, 34, 29.5f, 25, 22, 20.5f, 20, 22, 23.5f, 18, 13, 12};
const std::vector<float> armWidths{16.5f, 16, 14.4f, 12.6f, 11.2f, 12.3f, 11.6f, 9.6f, 8};

}

void Figure::paintLegs(int only) {
  bool stage = pose.outfit == Outfit::Stage, uniform = pose.outfit == Outfit::Uniform;
  bool isDark = look.cut == 1 || look.cut == 8;
  Color sock = stage ? (isDark ? dark : pale) : uniform ? Rgb(0x3A3F63) : pale;
  Color shoe = stage ? (isDark ? dark : main) : uniform ? Rgb(0x6B3F33) : Tone(main, -0.1f);
  // Where the sock begins, as a share of the leg.
  const float tops[] = {0.9f, 0.56f, 0.3f, 0, 2, 2};
  // A share of 0 covers the whole leg, 0.9 just the ankle, and 2 means no sock, since nothing is
  // drawn from 1 upwards.
  float sockTop = stage             ? tops[(int)legwear]
    : uniform                       ? (look.cut == 2 ? 0.9f : 0.6f)
    : pose.outfit == Outfit::Lesson ? 0.88f
    : look.cut == 1                 ? 0.02f
                                    : 0.84f;
  // The one that is bent backwards lies behind.
  bool leftIsBack = std::abs(body.leg(-1).foot) > 90;
  for (int side : {leftIsBack ? -1 : 1, leftIsBack ? 1 : -1}) {
    if (only && side != only) continue;
    if (worn() == Bottom::Trousers) {
      paintShoe(side, shoe, 0);
      continue;
    }
    auto bone = body.LegBone(side);
    auto outer = outerLeg, inner = innerLeg;
    // The knees of somebody who sits are nearest to the viewer.
    if (body.posture.isSeated)
      for (auto* widths : {&outer, &inner}) *widths = {34, 37, 37, 33, 28, 25, 24, 24, 22, 17, 13, 12};
    // fleshOn takes the widths left and right of the bone, so the two lists change places between
    // the legs to keep the inner sides facing each other.
    auto leg = side < 0 ? fleshOn(bone, inner, outer, body.Slim()) : fleshOn(bone, outer, inner, body.Slim());
    limb(leg, skin);
    Vec2 knee = body.Knee(side);
    c.Ink(Curve({{knee.x - 9, knee.y + 9}, {knee.x, knee.y + 14}, {knee.x + 8, knee.y + 9}}), 2.2f, skinLine.WithAlpha(0.5f * skin.a));
    if (sockTop < 1) {
      // Cuts a piece out of the leg with the widths it has there. From 0.6 the first step falls on
      // 6.6, between entries 6 and 7; k stops at 10 so that k + 1 is still the last entry. more
      // makes the cloth thicker than the leg.
      auto part = [&](float from, float to, float more) {
        auto some = Part(bone, from, to);
        auto of = [&](const std::vector<float>& all) {
          std::vector<float> widths;
          for (int i = 0; i <= 11; i++) {
            float x = Lerp(from, to, i / 11.f) * 11;
            size_t k = std::min((size_t)x, size_t(10));
            widths.push_back(Lerp(all[k], all[k + 1], x - k) + more);
          }
          return widths;
        };
        return side < 0 ? fleshOn(some, of(innerLeg), of(outerLeg), body.Slim()) : fleshOn(some, of(outerLeg), of(innerLeg), body.Slim());
      };
      bool isSheer = stage && legwear == Legwear::Tights;
      if (isSheer) {
        c.Fill(leg, sock.WithAlpha(0.78f));
      } else {
        auto area = part(sockTop, 1, 1.2f);
        limb(area, sock);
        c.Fill(part(sockTop, std::min(1.f, sockTop + 0.025f), 2.4f), stage ? (look.cut == 1 ? accent : main) : Tone(sock, -0.12f));
      }
    }
    paintShoe(side, shoe, !stage ? 0 : legwear == Legwear::Boots ? 0.52f : look.cut == 1 ? 0.74f : 0);
  }
}

void Figure::paintShoe(int side, Color color, float shaft) {
  auto bone = body.LegBone(side);
  float turn = body.leg(side).foot;
  Vec2 a = body.Ankle(side), way = a - body.Knee(side);
  // Turn of the shin away from straight down: a vertical one has 90 degrees in atan2 and gives 0.
  float down = std::atan2(way.y, way.x) * 180 / Engine::pi - 90;
  if (shaft > 0) {
    auto part = Part(bone, shaft, 1);
    auto area = Ribbon(part, [&](float t) { return Lerp(shaft < 0.6f ? 25.f : 22.f, 15.f, std::pow(t, 0.7f)); });
    limb(area, color);
    Vec2 rim = part.front(), across = Normal(part, 0) * (shaft < 0.6f ? 26.f : 23.f);
    c.Stroke(Curve({{rim.x - across.x, rim.y - across.y}, {rim.x, rim.y + 5}, {rim.x + across.x, rim.y + across.y}}), 7, accent);
  }
  auto placed = c.Place(a, pose.small ? 0.86f : 1, down);
  if (std::abs(turn) > 90) {                   // bent backwards: the sole is seen
    auto sole = Closed({{-14, -8}, {14, -8}, {17, 18}, {13, 38}, {0, 44}, {-13, 38}, {-17, 18}});
    cloth(sole, Tone(color, -0.25f));
    c.Fill(Closed({{-9, 14}, {9, 14}, {9, 32}, {0, 37}, {-9, 32}}), Tone(color, -0.5f));
    return;
  }
  // With turn 0 the foot has lean 0 and length 60. Turned by 90 degrees it leans 34 to the side
  // and shortens to about 50.
  float lean = std::sin(turn * Engine::pi / 180) * 34, length = 60 - std::abs(lean) * 0.3f;
  auto foot = Closed({{-15, -8}, {15, -8}, {18 + lean * 0.2f, 16}, {20 + lean * 0.7f, length * 0.66f}, {11 + lean, length},
    {-11 + lean, length}, {-19 + lean * 0.7f, length * 0.66f}, {-18 + lean * 0.2f, 16}});
  cloth(foot, color);
  if (shaft <= 0 && !look.cut) {
    c.Fill(Closed({{-11, -6}, {11, -6}, {12 + lean * 0.3f, 18}, {lean * 0.35f, 24}, {-12 + lean * 0.3f, 18}}),
      skin.a > 0 ? Lerp(skin, pale, 0.6f) : pale);
  }
  c.Ink(Curve({{-14 + lean * 0.3f, 20}, {lean * 0.4f, 26}, {14 + lean * 0.3f, 20}}), 5, shaft > 0 ? lineOf(color) : accent, 1, 1);
  c.Ink(Curve({{-18 + lean * 0.75f, length * 0.7f}, {lean * 0.85f, length * 0.84f}, {18 + lean * 0.75f, length * 0.7f}}), 2,
    lineOf(color).WithAlpha(0.6f));
  c.Fill(Ellipse({-6 + lean * 0.75f, length * 0.55f}, 4, 7, -lean), Rgb(0xFFFFFF, 0.55f));
}

void Figure::paintArm(int side) {
  auto& arm = body.arm(side);
  auto bone = body.ArmBone(side);
  std::vector<float> widths = armWidths;
  // near scales the arm towards the hand: with 1.2 the shoulder keeps its width, the middle gets
  // 1.1 and the wrist 1.2 times its own.
  for (size_t i = 0; i < widths.size(); i++) widths[i] *= Lerp(1.f, arm.near, (float)i / (widths.size() - 1));
  auto area = fleshOn(bone, widths, widths, body.Slim());
  Vec2 shoulder = bone.front(), wrist = bone.back();
  auto cap = Ellipse(shoulder, 17 * body.Slim(), 17 * body.Slim());
  // The round of the shoulder is outlined before the arm and filled after it, so no line is left
  // where the two meet.
  c.Outline(cap, 5, skinLine);
  if (arm.hand == Hand::Grip || arm.hand == Hand::Pinch) paintHeld(arm);
  limb(area, skin);
  c.Fill(cap, skin);
  {
    auto hand = c.Place(wrist, 1.06f * arm.near, arm.degrees, arm.thumbLeft);
    PaintHand(c, arm.hand, skin);
  }
  // The wrist runs into the hand without a line.
  Vec2 way = wrist - body.Elbow(side);
  way = way / std::max(way.Length(), 1.f);
  if (arm.hand != Hand::Hidden) c.Fill(Ribbon({wrist - way * 12, wrist, wrist + way * 7}, [&](float) { return 7.4f * arm.near; }), skin);
  paintSleeve(side);
}

void Figure::paintForearm(int side) {
  if (pose.stance == Stance::Write && body.arm(side).hand == Hand::Pinch) paintQuill(side);
  auto bone = body.ArmBone(side);
  Vec2 way = bone.back() - body.Elbow(side);
  // What she holds rises from her hand, wherever the arm comes from.
  if (pose.stance == Stance::Hold && body.arm(side).hand == Hand::Grip) {
    float angle = body.arm(side).degrees * Engine::pi / 180;
    way = {std::sin(angle), -std::cos(angle)};
  }
  Points line{At(bone, 0.36f), At(bone, 0.44f), body.Elbow(side), bone.back(), bone.back() + way / std::max(way.Length(), 1.f) * 130};
  // Paints the whole arm again, but shows it only inside a ribbon from the upper arm to 130 beyond
  // the wrist. It is narrow at the start, to leave the trunk over the upper arm, and wide at the
  // hand, to take in what she holds.
  auto sheet = c.Within(Ribbon(line, [](float t) { return Lerp(32.f, 78.f, std::clamp((t - 0.35f) / 0.3f, 0.f, 1.f)); }));
  paintArm(side);
}

// ---- things in her hands

void Figure::paintHeld(const ArmPose& arm) {
  // The side is found by address, so arm has to be the body's own entry; a copy would always count
  // as side -1.
  int side = &arm == &body.arm(1) ? 1 : -1;
  auto held = c.Place(body.Wrist(side), 1.06f, arm.degrees, arm.thumbLeft);
  if (pose.stance == Stance::Sing) return paintMicrophone();
  if (pose.stance == Stance::Umbrella) {
    c.Stroke({{0, 30}, {0, -420}}, 7, lineOf(pale));
    return c.Stroke({{0, 30}, {0, -420}}, 4, Rgb(0xE8ECF8));
  }
  if (pose.stance != Stance::Hold || pose.prop == Glyph::None) return;
  // The glyph is enlarged 50 times here, so the lines are scaled down, and set back afterwards for
  // whatever is drawn next.
  c.LineScale(0.55f);
  {
    auto thing = c.Place({0, -74}, 50, 0, arm.thumbLeft);
    PaintGlyph(c, pose.prop, pose.propColor);
  }
  c.LineScale(lineScale);
}

void Figure::paintMicrophone() {
  auto stick = Closed({{-6, 28, true}, {6, 28, true}, {8, -58, true}, {-8, -58, true}});
  c.Fill(stick, Brush::Line({-8, 0}, {8, 0}, {{0, Tone(main, 0.5f)}, {0.5f, main}, {1, Tone(main, -0.3f)}}));
  c.Contour(stick, 2.6f, lineOf(main));
  auto ball = Ellipse({0, -70}, 14.5f, 15.5f);
  c.Fill(ball, Brush::Round({-5, -76}, 24, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xC9CCE0)}, {1, Rgb(0x7F83A6)}}));
  {
    auto clip = c.Clip(ball);
    for (int i = -3; i <= 3; i++) {
      c.Stroke({{i * 6.f - 14, -92}, {i * 6.f + 14, -50}}, 1, Rgb(0x5C5E80, 0.5f));
      c.Stroke({{i * 6.f + 14, -92}, {i * 6.f - 14, -50}}, 1, Rgb(0x5C5E80, 0.5f));
    }
  }
  c.Contour(ball, 2.6f, Rgb(0x3C3A5C));
  c.Stroke({{-11, -59}, {11, -59}}, 5, accent);
}

void Figure::paintQuill(int side) {
  auto held = c.Place(body.Wrist(side) + Vec2{-42, 10}, 1, 16);
  auto spine = Curve({{-4, 44}, {0, -40}, {14, -120}, {52, -214}});
  auto vane = Leaf(Part(spine, 0.36f, 1), 62, 0.3f, 0.45f);
  cloth(vane, pale, 2.6f);
  for (float at : {0.48f, 0.6f, 0.72f, 0.84f}) {
    Vec2 from = At(spine, at), way = Normal(spine, at);
    for (float side : {-1.f, 1.f}) c.Ink({from, from + way * (side * 24) + Vec2{6, -16}}, 2, Tone(main, 0.4f), 0.6f, 0.1f);
  }
  c.Ink(spine, 6, accent, 0.5f, 0.4f);
}

// From below, with the light of the sky shining through it.
void Figure::paintUmbrella() {
  auto placed = c.Place({34, -236}, 1, -6);
  Color color = Lerp(main, pale, 0.25f);
  Points rim;
  constexpr int panels = 8;
  for (int i = 0; i <= panels * 8; i++) {
    // sag is 0 at the ribs and 1 in mid panel, where the edge is 26 higher. With 8 steps to a
    // panel, rim[i * 8] is the foot of rib i. At both ends the cosine is 0 and y is 96, which
    // meets the dome.
    float u = (float)i / (panels * 8) * 2 - 1, sag = std::abs(std::sin((u + 1) / 2 * panels * Engine::pi));
    rim.push_back({u * 350, 96 - 26 * sag - 34 * std::cos(u * Engine::pi / 2)});
  }
  auto dome = Join(Curve({{350, 96, true}, {312, -30}, {190, -150}, {0, -196}, {-190, -150}, {-312, -30}, {-350, 96, true}}), rim);
  c.Fill(dome, Brush::Round({0, -60}, 400, {{0, Tone(color, 0.5f)}, {0.6f, color}, {1, Tone(color, -0.3f)}}));
  {
    auto clip = c.Clip(dome);
    for (int i = 1; i < panels; i++) {
      Vec2 end = rim[i * 8];
      auto rib = Curve({{0, -192}, {end.x * 0.62f, -120}, {end.x * 0.94f, Lerp(-120.f, end.y, 0.5f)}, {end.x, end.y}});
      c.Fill(Ribbon(Move(rib, {7, 3}), [](float t) { return 3 + 9 * t; }), Tone(color, -0.2f).WithAlpha(0.5f));
      c.Ink(rib, 3, lineOf(color), 1, 1);
    }
  }
  c.Contour(dome, 4, lineOf(color));
}

// What is held before the body.
void Figure::paintProp() {
  auto bent = c.Bend([this](Vec2 p) { return body.OnTrunk(p); });
  // Someone whose own stand is Notes has a book without being told to, but only as a whole
  // standing figure that is not small.
  Glyph prop = pose.stance == Stance::Stand && pose.show == Pose::Show::All && look.stand == Stance::Notes && !pose.small ? Glyph::Book
    : pose.stance == Stance::Carry                                                                                        ? pose.prop
                                                                                                                          : Glyph::None;
  if (prop != Glyph::None) {
    shadow(Ellipse({0, 128}, 50, 46), 12);
    auto thing = c.Place({0, 122}, 62);
    c.LineScale(0.5f);
    PaintGlyph(c, prop, prop == pose.prop ? pose.propColor : main);
    c.LineScale(lineScale);
  }
  if (pose.stance != Stance::Guitar) return;
  // The strap, then an electric guitar in her colour.
  auto strap = Curve({{-60, 26}, {0, 90}, {76, 196}});
  c.Stroke(strap, 11, lineOf(dark));
  c.Stroke(strap, 7, accent);
  auto placed = c.Place({44, 178}, 0.96f, -44);
  Color wood = Rgb(0xE8C08A);
  auto neck = Box(-10, -262, 20, 240, 4), head = Closed({{-12, -256, true}, {-18, -300}, {-6, -322}, {20, -308}, {12, -256, true}});
  auto wing = Closed(
    {{-14, -70}, {-58, -104}, {-66, -60}, {-50, -14}, {-76, 46}, {-34, 92}, {30, 94}, {78, 54}, {54, -6}, {70, -58}, {46, -92}, {14, -60}});
  shadow(wing, 14);
  // The neck reaches down to -22, so the body has to come after it and hide its lower end.
  cloth(neck, wood, 2.6f);
  cloth(head, dark, 2.6f);
  cloth(wing, main);
  cloth(Closed({{-30, -34}, {30, -40}, {36, 20}, {50, 60}, {-6, 58}, {-24, 14}}), pale, 2);
  for (float y : {-18.f, 8.f, 34.f}) c.Fill(Box(-19, y, 38, 10, 4), dark);
  for (int i = 0; i < 10; i++) c.Stroke({{-9, -244.f + i * 19}, {9, -244.f + i * 19}}, 1.6f, Rgb(0x9A7448));
  // The strings come after head, neck and body, as they cross all three.
  for (float x : {-6.f, -2.f, 2.f, 6.f}) c.Stroke({{x, -300}, {x, 52}}, 1.1f, Rgb(0xF4F6FF));
  c.Fill(Star({-40, -62}, 13, 6, 5), accent);
}

}
