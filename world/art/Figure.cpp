#include "Figure.h"

#include "Head.h"

namespace World::Art {

Figure::Figure(Canvas& canvas, const Look& look, const Pose& pose) : c(canvas), look(look), pose(pose) {
  skinLine = Lerp(Tone(look.skin, -0.8f), Rgb(0x8A3B33), 0.65f);
  skinShade = Lerp(Tone(look.skin, -0.13f), Rgb(0xF2A99C), 0.4f);
  main = look.main, accent = look.accent, pale = Rgb(0xFFFDFB), dark = Lerp(Tone(look.main, -0.6f), Rgb(0x2C2C4E), 0.74f);
  skin = look.skin, lineScale = c.LineScale();
  if (pose.show == Pose::Show::Clothes) skin.a = skinLine.a = skinShade.a = 0;
  chooseCloth();
  setArms();
}

void Figure::chooseCloth() {
  Color gold = Rgb(0xFFCF5C), light = Lerp(main, pale, 0.42f), lighter = Lerp(main, pale, 0.72f);
  bodice = main, panel = pale, over = main, middle = light, under = pale, trim = accent, knot = Tone(main, 0.12f);
  if (look.cut == 1) bodice = dark, panel = main, under = dark;
  if (look.cut == 2) bodice = Lerp(main, pale, 0.3f), under = lighter;
  if (pose.dress == 1) {
    bodice = pale, panel = look.cut == 1 ? main : Lerp(main, pale, 0.25f), over = Lerp(main, pale, 0.92f), middle = light, under = main,
    trim = gold, knot = main;
    if (look.cut == 1) over = main, under = lighter;
  } else if (pose.dress == 2) {
    Color night = Lerp(Tone(main, -0.75f), Rgb(0x23214A), 0.62f);
    bodice = night, panel = look.cut == 0 ? light : main, over = night, middle = main, under = light, trim = gold, knot = main;
    if (look.cut == 1) bodice = Tone(main, -0.25f), panel = night, under = main;
  }
}

// Nobody stands like a post: the hips swing out to one side and the shoulders lean against them.
Vec2 Figure::sway(Vec2 p) const {
  if (pose.small) {
    p.x *= 1.12f;
    if (p.y > 440) p.y = 440 + (p.y - 440) * 0.46f;
  }
  float t = std::clamp(p.y / 960, 0.f, 1.f), start = std::clamp(p.y / 160, 0.f, 1.f);
  float hips = std::sin(Engine::pi * std::pow(t, 0.53f)) * start * start * (3 - 2 * start);
  float slim = 1 - 0.08f * std::exp(-std::pow((p.y - 60) / 150, 4.f));
  float shoulders = std::exp(-std::pow((p.y - 50) / 130, 2.f));
  return {p.x * slim + pose.swing * 26 * hips, p.y + p.x * pose.swing * (0.07f * shoulders - 0.06f * hips)};
}

void Figure::setArms() {
  Arm left{{-80, 43}, {-106, 152}, {-92, 262}, Hand::Relaxed, 176, false, false};
  Arm right{{80, 43}, {106, 152}, {92, 262}, Hand::Relaxed, 184, false, true};
  switch (pose.stance) {
    case Stance::Stand: right.elbow = {142, 136}, right.wrist = {84, 214}, right.hand = Hand::Flat, right.handDegrees = 232; break;
    case Stance::Wave:
      right.elbow = {142, 128}, right.wrist = {158, 8}, right.hand = Hand::Open, right.handDegrees = 12, right.beforeHead = true;
      break;
    case Stance::Sing:
      right.elbow = {122, 148}, right.wrist = {48, 52}, right.hand = Hand::Grip, right.handDegrees = -24, right.beforeHead = true;
      left.elbow = {-158, 118}, left.wrist = {-222, 22}, left.hand = Hand::Open, left.handDegrees = -36, left.thumbLeft = false;
      break;
    case Stance::Heart:
      right.elbow = {124, 156}, right.wrist = {46, 118}, right.hand = Hand::Flat, right.handDegrees = -64, right.beforeHead = true,
      right.thumbLeft = false;
      break;
    case Stance::Point:
      right.elbow = {152, -50}, right.wrist = {172, -168}, right.hand = Hand::Point, right.handDegrees = 6, right.beforeHead = true;
      left.elbow = {-142, 136}, left.wrist = {-84, 214}, left.hand = Hand::Flat, left.handDegrees = 128;
      break;
    case Stance::Peace:
      right.elbow = {140, 132}, right.wrist = {128, 14}, right.hand = Hand::Peace, right.handDegrees = 8, right.beforeHead = true;
      left.elbow = {-142, 136}, left.wrist = {-84, 214}, left.hand = Hand::Flat, left.handDegrees = 128;
      break;
    case Stance::Sit:
      left.elbow = {-114, 150}, left.wrist = {-66, 250}, left.handDegrees = 150;
      right.elbow = {114, 150}, right.wrist = {66, 250}, right.handDegrees = 210;
      break;
    case Stance::Puppet:
      left.elbow = {-92, 152}, left.wrist = {-104, 258};
      right.elbow = {92, 152}, right.wrist = {104, 258};
      break;
    case Stance::Hold:
      right.elbow = {126, 150}, right.wrist = {72, 86}, right.hand = Hand::Grip, right.handDegrees = -14, right.beforeHead = true;
      left.elbow = {-142, 136}, left.wrist = {-84, 214}, left.hand = Hand::Flat, left.handDegrees = 128;
      break;
    case Stance::Carry:
      left.elbow = {-118, 160}, left.wrist = {-62, 168}, left.hand = Hand::Flat, left.handDegrees = 48, left.thumbLeft = false;
      right.elbow = {118, 160}, right.wrist = {62, 168}, right.hand = Hand::Flat, right.handDegrees = -48, right.thumbLeft = true;
      break;
    case Stance::Guitar:
      left.elbow = {-142, 128}, left.wrist = {-126, 22}, left.hand = Hand::Grip, left.handDegrees = 62, left.beforeHead = true;
      right.elbow = {136, 146}, right.wrist = {52, 176}, right.hand = Hand::Relaxed, right.handDegrees = -78, right.thumbLeft = false;
      break;
    case Stance::Cheeks:
      left.elbow = {-120, 132}, left.wrist = {-76, 6}, left.hand = Hand::Flat, left.handDegrees = 4, left.beforeHead = true;
      right.elbow = {120, 132}, right.wrist = {76, 6}, right.hand = Hand::Flat, right.handDegrees = -4, right.thumbLeft = true,
      right.beforeHead = true;
      break;
    case Stance::Cheer:
      left.elbow = {-154, -16}, left.wrist = {-168, -138}, left.hand = Hand::Open, left.handDegrees = -10, left.beforeHead = true;
      right.elbow = {154, -16}, right.wrist = {168, -138}, right.hand = Hand::Open, right.handDegrees = 10, right.thumbLeft = true,
      right.beforeHead = true;
      break;
    case Stance::Hair:
      right.elbow = {164, 48}, right.wrist = {124, -72}, right.hand = Hand::Flat, right.handDegrees = -32, right.thumbLeft = true,
      right.beforeHead = true;
      left.elbow = {-142, 136}, left.wrist = {-84, 214}, left.hand = Hand::Flat, left.handDegrees = 128;
      break;
  }
  arms[0] = left, arms[1] = right;
}

void Figure::Paint() {
  auto placed = c.Place({}, 1, pose.lean, pose.mirrored);
  Head head(c, look, pose.head);
  bool all = pose.show == Pose::Show::All;
  if (all || pose.show == Pose::Show::Behind) {
    auto up = c.Place(HeadAt(pose), HeadScale(pose));
    head.PaintBehind();
  }
  auto bodySways = [this](Vec2 p) { return sway(p); };
  if (pose.show != Pose::Show::Head) {
    auto bent = c.Bend(bodySways);
    paintLegs();
    paintSkirt();
    for (auto& arm : arms) paintArm(arm);
    paintNeck();
    paintTop();
    if (pose.show == Pose::Show::All) c.Glow({8, 4}, 92, 56, Rgb(0xB0505C, 0.2f), Blend::Inside);
    paintProp();
    for (auto& arm : arms)
      if (!arm.beforeHead) paintForearm(arm);
    for (int i : {0, 1}) paintShoulder(arms[i], i ? 1 : -1);
  }
  if (all || pose.show == Pose::Show::Head) {
    auto up = c.Place(HeadAt(pose), HeadScale(pose));
    head.PaintFront();
  }
  if (pose.show == Pose::Show::Head) return;
  auto bent = c.Bend(bodySways);
  for (int i : {0, 1}) {
    if (!arms[i].beforeHead) continue;
    paintForearm(arms[i]);
    paintShoulder(arms[i], i ? 1 : -1);
  }
}

void Figure::PaintLimb(Limb limb, int side) {
  if (limb == Limb::HairBehind || limb == Limb::Head) {
    auto up = c.Place(HeadAt(pose), HeadScale(pose));
    Head head(c, look, pose.head);
    limb == Limb::Head ? head.PaintFront() : head.PaintBehind();
    return;
  }
  auto bent = c.Bend([this](Vec2 p) { return sway(p); });
  auto& arm = arms[side > 0];
  switch (limb) {
    case Limb::Leg: paintLegs(side); break;
    case Limb::Skirt: paintSkirt(); break;
    case Limb::Trunk: paintNeck(), paintTop(); break;
    case Limb::Arm: paintArm(arm); break;
    default: paintShoulder(arm, side);
  }
}

Vec2 Figure::Place(Joint joint, int side) const {
  auto& arm = arms[side > 0];
  switch (joint) {
    case Joint::Neck: return sway({0, -14});
    case Joint::Waist: return sway({0, 208});
    case Joint::Shoulder: return sway(arm.shoulder);
    case Joint::Elbow: return sway(arm.elbow);
    case Joint::Wrist: return sway(arm.wrist);
    case Joint::Hip: return sway({side * 43.f, 296});
    case Joint::Knee: return sway({side * 36.f, 606});
  }
  return {};
}

Color Figure::lineOf(Color color) const { return Lerp(Tone(color, -0.66f), Rgb(0x553048), 0.5f); }

// What lies on cloth throws a small shadow to the lower right.
void Figure::shadow(const Points& area, float far) { c.Fill(Move(area, {far * 0.5f, far}), Rgb(0x5B2D6E, 0.2f)); }

void Figure::cloth(const Points& area, Color color, float width) {
  width *= 0.85f;
  float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
  for (auto p : area) left = std::min(left, p.x), right = std::max(right, p.x), top = std::min(top, p.y), bottom = std::max(bottom, p.y);
  c.Fill(area, Brush::Line({left, top}, {right, bottom}, {{0, Tone(color, 0.22f)}, {0.4f, color}, {1, Tone(color, -0.16f)}}));
  c.Outline(area, width, lineOf(color));
}

// ---- body

void Figure::paintNeck() {
  auto left = Curve({{-21, -62}, {-21, -32}, {-24, -10}, {-42, 8}, {-78, 20}, {-97, 40}, {-96, 70}});
  auto area = Join(left, Mirror(left));
  c.Fill(area, skin);
  {
    auto clip = c.Clip(area);
    // Shadow of the chin.
    c.Fill(Closed({{-40, -70}, {40, -70}, {34, -22}, {10, -6}, {-12, -12}, {-34, -34}}), skinShade);
    c.Ink(Curve({{-52, 20}, {-28, 22}, {-8, 30}}), 2, skinLine.WithAlpha(0.45f));
    c.Ink(Curve({{52, 20}, {28, 22}, {8, 30}}), 2, skinLine.WithAlpha(0.45f));
  }
  c.Ink(left, 3, skinLine, 0.6f, 0.6f);
  c.Ink(Mirror(left), 3, skinLine, 0.6f, 0.6f);
}

void Figure::paintLegs(int only) {
  bool stage = pose.outfit == Outfit::Stage, uniform = pose.outfit == Outfit::Uniform;
  Color sock = stage ? (look.cut == 1 ? dark : pale) : uniform ? Rgb(0x3A3F63) : pale;
  Color shoe = stage ? (look.cut == 1 ? dark : main) : uniform ? Rgb(0x6B3F33) : Tone(main, -0.1f);
  float sockTop = stage ? (look.cut == 2 ? 380 : 560) : uniform ? 690 : 820;
  for (int side : {1, -1}) {
    if (only && side != only) continue;
    float s = (float)side;
    // The free leg bends its knee inwards and stands on its toes.
    bool free = side * pose.swing < 0;
    Vec2 hip{s * 43, 290}, knee{s * (free ? 26.f : 36.f), free ? 598.f : 606.f}, ankle{s * (free ? 50.f : 30.f), free ? 872.f : 890.f};
    auto bone = Curve({{hip.x, hip.y}, {Lerp(hip.x, knee.x, 0.5f) + s * 3, 450}, {knee.x, knee.y},
      {Lerp(knee.x, ankle.x, 0.45f) + s * 3, 730}, {ankle.x, ankle.y}});
    auto half = [](float t) {
      if (t < 0.52f) return Lerp(41.f, 22.f, std::pow(t / 0.52f, 0.9f));
      float u = (t - 0.52f) / 0.48f;
      return 22 + 3.5f * std::sin(Engine::pi * std::min(1.f, u * 1.6f)) - 10 * u * u;
    };
    auto leg = Ribbon(bone, half);
    auto shareAt = [&](float y) { return (y - hip.y) / (ankle.y - hip.y); };
    c.Fill(leg, skin);
    {
      auto clip = c.Clip(leg);
      c.Fill(Move(leg, {24, 0}), skinShade);
      c.Fill(Box(-130, 280, 260, 200), skinShade);   // under the skirt
    }
    c.Outline(leg, 3, skinLine);
    if (sockTop < 860) {
      auto sockArea = Ribbon(Part(bone, shareAt(sockTop), 1), [&](float t) { return half(Lerp(shareAt(sockTop), 1.f, t)) + 1.5f; });
      c.Fill(sockArea, sock);
      {
        auto clip = c.Clip(sockArea);
        c.Fill(Move(sockArea, {22, 0}), Tone(sock, -0.2f));
        if (stage && look.cut != 2) {
          Vec2 p = At(bone, shareAt(sockTop + 14));
          c.Stroke(Curve({{p.x - 50, p.y - 4}, {p.x, p.y + 3}, {p.x + 50, p.y - 4}}), 7, look.cut == 1 ? accent : main);
        }
      }
      c.Outline(sockArea, 3, lineOf(sock));
    }
    float boot = stage ? (look.cut == 1 ? 690 : 806) : uniform ? 874 : 850;
    auto shaft = Ribbon(Part(bone, shareAt(boot), 1), [&](float t) { return half(Lerp(shareAt(boot), 1.f, t)) + 5; });
    Vec2 a = ankle;
    auto foot = free ? Closed({{a.x - 16, a.y - 8}, {a.x + 16, a.y - 8}, {a.x + 20 + s * 3, a.y + 30}, {a.x + 16 + s * 6, a.y + 66},
                         {a.x + s * 6, a.y + 74}, {a.x - 16 + s * 6, a.y + 66}, {a.x - 20 + s * 3, a.y + 30}})
                     : Closed({{a.x - 17, a.y - 8}, {a.x + 17, a.y - 8}, {a.x + 20 + s * 4, a.y + 26}, {a.x + 20 + s * 14, a.y + 56},
                         {a.x + s * 12, a.y + 66}, {a.x - 20 + s * 8, a.y + 60}, {a.x - 19, a.y + 26}});
    if (boot < 860) c.Outline(shaft, 6, lineOf(shoe));
    cloth(foot, shoe);
    if (boot < 860) {
      c.Fill(shaft, shoe);
      auto clip = c.Clip(shaft);
      c.Fill(Move(shaft, {24, 0}), Tone(shoe, -0.2f));
      Vec2 p = At(bone, shareAt(boot + 6));
      if (stage) c.Stroke(Curve({{p.x - 44, p.y - 3}, {p.x, p.y + 4}, {p.x + 44, p.y - 3}}), 8, accent);
    } else {
      c.Ink(Curve({{a.x - 18, a.y + 12}, {a.x, a.y + 20}, {a.x + 18, a.y + 12}}), 4, lineOf(shoe), 1, 1);
    }
  }
}

Points Figure::boneOf(const Arm& arm) const {
  Vec2 s = arm.shoulder, e = arm.elbow, w = arm.wrist, a = s + (e - s) * 0.86f, b = e + (w - e) * 0.14f;
  return Curve({{s.x, s.y}, {a.x, a.y}, {b.x, b.y}, {w.x, w.y}});
}

// Outline first, then the area: where a bent arm overlaps itself no line is left inside.
void Figure::limb(const Points& area, Color color, Color line, Color shade) {
  c.Outline(area, 5.2f, line);
  c.Fill(area, color);
  auto clip = c.Clip(area);
  float half = area.empty() ? 0 : (area.front() - area.back()).Length() / 2;
  c.Fill(Move(area, {half * 1.05f, half * 0.45f}), shade);
}

void Figure::paintArm(const Arm& arm) {
  auto bone = boneOf(arm);
  auto area =
    Join(Ribbon(bone,
           [](float t) {
             return t < 0.5f ? Lerp(19.f, 14.5f, t * 2) : Lerp(14.5f, 10.f, t * 2 - 1) + 1.6f * std::sin((t - 0.5f) * 2 * Engine::pi);
           }),
      {});
  c.Outline(Ellipse(arm.shoulder, 18, 18), 5.2f, skinLine);
  if (arm.hand == Hand::Grip) {
    c.Outline(area, 5.2f, skinLine);
    if (pose.stance == Stance::Sing) paintMicrophone(arm);
    if (pose.stance == Stance::Hold && pose.prop != Glyph::None) {
      auto held = c.Place(arm.wrist, 1, arm.handDegrees, arm.thumbLeft);
      c.LineScale(0.55f);
      auto thing = c.Place({0, -78}, 50, 0, arm.thumbLeft);
      PaintGlyph(c, pose.prop, pose.propColor);
      c.LineScale(lineScale);
    }
  }
  limb(area, skin, skinLine, skinShade);
  c.Fill(Ellipse(arm.shoulder, 18, 18), skin);
  paintHand(arm);
  // The wrist runs into the hand without a line.
  Vec2 way = arm.wrist - arm.elbow;
  way = way / std::max(way.Length(), 1.f);
  c.Fill(Ribbon({arm.wrist - way * 14, arm.wrist, arm.wrist + way * 8}, [](float) { return 8.6f; }), skin);
  paintSleeve(arm);
}

// The upper arm comes from behind the bodice, the rest lies in front of it.
void Figure::paintForearm(const Arm& arm) {
  auto bone = boneOf(arm);
  Vec2 start = At(bone, 0.36f), way = arm.wrist - arm.elbow;
  Points line{start, At(bone, 0.44f), arm.elbow, arm.wrist, arm.wrist + way / std::max(way.Length(), 1.f) * 130};
  auto sheet = c.Within(Ribbon(line, [](float t) { return Lerp(32.f, 72.f, std::clamp((t - 0.35f) / 0.3f, 0.f, 1.f)); }));
  paintArm(arm);
}

void Figure::paintHand(const Arm& arm) {
  auto placed = c.Place(arm.wrist, 1.12f, arm.handDegrees, arm.thumbLeft);
  struct Finger {
    Vec2 from, bend, to;
    float width;
  };
  std::vector<Finger> fingers;
  Points palm = Closed({{-9, 6}, {-13, -12}, {-15, -30}, {-8, -37}, {8, -37}, {14, -28}, {12, -10}, {9, 6}});
  auto straight = [&](float x, float degrees, float length, float width = 8.4f) {
    float a = degrees * Engine::pi / 180;
    Vec2 from{x, -31}, to = from + Vec2{std::sin(a), -std::cos(a)} * length;
    fingers.push_back({from, (from + to) * 0.5f, to, width});
  };
  auto folded = [&](float x) { fingers.push_back({{x, -34}, {x, -37}, {x + 1, -27}, 9}); };
  switch (arm.hand) {
    case Hand::Open:
      straight(-11, -20, 23), straight(-4, -7, 29), straight(4, 4, 30), straight(11, 16, 27);
      fingers.push_back({{9, -10}, {20, -20}, {27, -32}, 9});
      break;
    case Hand::Flat:
      straight(-10, -6, 21), straight(-3.5f, -2, 27), straight(3.5f, 2, 28), straight(10, 6, 24);
      fingers.push_back({{9, -8}, {17, -20}, {18, -32}, 8.6f});
      break;
    case Hand::Relaxed:
      fingers.push_back({{-8, -30}, {-11, -42}, {-7, -52}, 8});
      fingers.push_back({{-2, -32}, {-4, -46}, {0, -58}, 8.4f});
      fingers.push_back({{5, -32}, {4, -47}, {7, -58}, 8.4f});
      fingers.push_back({{9, -10}, {15, -24}, {13, -37}, 8.6f});
      break;
    case Hand::Point:
      folded(-11), folded(-3.5f), folded(4);
      straight(11, 2, 31);
      fingers.push_back({{11, -10}, {15, -22}, {4, -27}, 9});
      break;
    case Hand::Peace:
      folded(-11), folded(-4);
      straight(3, -10, 31), straight(10, 14, 29);
      fingers.push_back({{11, -10}, {12, -22}, {-1, -25}, 9});
      break;
    case Hand::Grip:
      palm = Closed({{-9, 6}, {-15, -10}, {-17, -28}, {-8, -37}, {10, -36}, {16, -24}, {12, -8}, {9, 6}});
      for (int i = 0; i < 4; i++) fingers.push_back({{14, -34.f + i * 8.2f}, {2, -36.f + i * 8.2f}, {-12, -33.f + i * 8.2f}, 9.4f});
      break;
  }
  auto lineOfFinger = [](const Finger& f) { return Curve({{f.from.x, f.from.y}, {f.bend.x, f.bend.y}, {f.to.x, f.to.y}}); };
  c.Outline(palm, 5, skinLine);
  for (auto& f : fingers) c.Stroke(lineOfFinger(f), f.width + 5, skinLine);
  c.Fill(palm, skin);
  for (auto& f : fingers) {
    c.Stroke(lineOfFinger(f), f.width, skin);
    // A thin line keeps neighbours apart.
    auto side = Ribbon(lineOfFinger(f), [&](float) { return f.width / 2; });
    c.Ink(Points(side.begin(), side.begin() + side.size() / 2), 1.5f, skinLine.WithAlpha(0.6f), 0.3f, 0.6f);
  }
}

void Figure::paintMicrophone(const Arm& arm) {
  auto placed = c.Place(arm.wrist, 1.12f, arm.handDegrees, arm.thumbLeft);
  auto stick = Closed({{-6, 26, true}, {6, 26, true}, {8, -62, true}, {-8, -62, true}});
  c.Fill(stick, Brush::Line({-8, 0}, {8, 0}, {{0, Tone(main, 0.5f)}, {0.5f, main}, {1, Tone(main, -0.3f)}}));
  c.Outline(stick, 2.6f, lineOf(main));
  auto ball = Ellipse({0, -74}, 15, 16);
  c.Fill(ball, Brush::Round({-5, -80}, 24, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xC9CCE0)}, {1, Rgb(0x7F83A6)}}));
  c.Outline(ball, 2.6f, Rgb(0x3C3A5C));
  c.Stroke({{-12, -63}, {12, -63}}, 5, accent);
}

// What is held before the body.
void Figure::paintProp() {
  if (pose.stance == Stance::Carry && pose.prop != Glyph::None) {
    shadow(Ellipse({0, 124}, 54, 50), 12);
    auto thing = c.Place({0, 118}, 64);
    c.LineScale(0.5f);
    PaintGlyph(c, pose.prop, pose.propColor);
    c.LineScale(lineScale);
  }
  if (pose.stance != Stance::Guitar) return;
  // The strap, then an electric guitar in her colour.
  c.Stroke(Curve({{-66, 26}, {0, 90}, {84, 196}}), 11, lineOf(dark)), c.Stroke(Curve({{-66, 26}, {0, 90}, {84, 196}}), 7, accent);
  auto placed = c.Place({44, 178}, 1, -44);
  Color wood = Rgb(0xE8C08A);
  auto neck = Box(-10, -262, 20, 240, 4), head = Closed({{-12, -256, true}, {-18, -300}, {-6, -322}, {20, -308}, {12, -256, true}});
  auto body = Closed(
    {{-14, -70}, {-58, -104}, {-66, -60}, {-50, -14}, {-76, 46}, {-34, 92}, {30, 94}, {78, 54}, {54, -6}, {70, -58}, {46, -92}, {14, -60}});
  shadow(body, 14);
  cloth(neck, wood, 2.6f), cloth(head, dark, 2.6f), cloth(body, main);
  auto plate = Closed({{-30, -34}, {30, -40}, {36, 20}, {50, 60}, {-6, 58}, {-24, 14}});
  cloth(plate, pale, 2);
  for (float y : {-18.f, 8.f, 34.f}) c.Fill(Box(-19, y, 38, 10, 4), dark);
  for (int i = 0; i < 10; i++) c.Stroke({{-9, -244.f + i * 19}, {9, -244.f + i * 19}}, 1.6f, Rgb(0x9A7448));
  for (float x : {-6.f, -2.f, 2.f, 6.f}) c.Stroke({{x, -300}, {x, 52}}, 1.1f, Rgb(0xF4F6FF));
  c.Fill(Star({-40, -62}, 13, 6, 5), accent);
}

// ---- dresses

// A strip of gathered cloth along a line, hanging to its right.
void Figure::frill(const Points& along, float depth, int folds, Color color) {
  Points lower;
  int n = folds * 8;
  for (int i = 0; i <= n; i++) {
    float t = (float)i / n;
    lower.push_back(At(along, t) - Normal(along, t) * (depth * (0.82f + 0.18f * std::abs(std::sin(t * folds * Engine::pi)))));
  }
  auto area = Join(along, Points(lower.rbegin(), lower.rend()));
  shadow(area, 7);
  c.Fill(area, color);
  Color line = lineOf(color);
  for (int i = 0; i < folds; i++) {
    float t = (i + 1.f) / folds, u = (i + 0.5f) / folds;
    auto fold = Points{At(lower, t), At(along, t) * 0.7f + At(lower, t) * 0.3f};
    c.Fill({At(along, u), At(along, t), At(lower, t), At(lower, (u + t) / 2)}, Tone(color, -0.13f));
    if (i + 1 < folds) c.Ink(fold, 2, line, 1, 0);
  }
  c.Outline(area, 2.4f, line);
}

void Figure::skirt(
  float top, float topHalf, float hem, float hemHalf, int folds, Color color, Color trim, float trimHeight, float sway, bool starry) {
  auto hemAt = [&](float u, float lift = 0) {
    float share = 1 - lift / (hem - top);
    float wave = std::cos(u * folds * Engine::pi);
    return Vec2{(topHalf + (hemHalf - topHalf) * std::pow(share, 0.8f)) * std::sin(u * Engine::pi / 2) + wave * 3 * u + sway * share,
      hem - lift + 20 * std::cos(u * Engine::pi / 2) + wave * 6};
  };
  auto waistAt = [&](float u) { return Vec2{topHalf * std::sin(u * Engine::pi / 2), top + 8 * std::cos(u * Engine::pi / 2)}; };
  auto fall = [&](float u, float to = 1) {
    Vec2 a = waistAt(u), b = hemAt(u);
    Vec2 m{Lerp(a.x, b.x, 0.6f), Lerp(a.y, b.y, 0.42f)};
    return Part(Curve({{a.x, a.y}, {m.x, m.y}, {b.x, b.y}}), 0, to);
  };
  Points area = fall(-1), edge;
  for (int i = 0; i <= 80; i++) edge.push_back(hemAt(-1 + i / 40.f));
  area = Join(area, edge);
  auto right = fall(1);
  area = Join(area, Points(right.rbegin(), right.rend()));
  c.Fill(area, Brush::Down(top, hem, {{0, Tone(color, -0.1f)}, {0.5f, color}, {1, Tone(color, 0.12f)}}));
  {
    auto clip = c.Clip(area);
    for (int i = -folds; i < folds; i++) {
      // Valleys lie where the hem is highest.
      float u = (i + (folds % 2 ? 0.f : 0.f)) / (float)folds + 1.f / folds * (i % 2 ? 0 : 1);
      if (i % 2) continue;
      auto a = fall(std::clamp(u, -1.f, 1.f)), b = fall(std::clamp(u + 0.62f / folds, -1.f, 1.f));
      c.Fill(Join(a, Points(b.rbegin(), b.rend())), Tone(color, -0.22f).WithAlpha(0.75f));
      c.Ink(Points(a.rbegin(), a.rend()), 2.6f, lineOf(color), 1, 0);
    }
    // Light from the left and above; the waist lies in the shadow of the bodice.
    c.Glow({-hemHalf * 0.55f, hem - 60}, hemHalf * 0.8f, (hem - top) * 0.7f, Tone(color, 0.7f).WithAlpha(0.3f));
    c.Fill(Box(-hemHalf * 1.2f, top - 10, hemHalf * 2.4f, 46),
      Brush::Down(top + 6, top + 36, {{0, Rgb(0x5B2D6E, 0.26f)}, {1, Rgb(0x5B2D6E, 0)}}));
    if (starry) {
      for (int i = 0; i < 40; i++) {
        Vec2 p = At(fall(-0.95f + (i * 37 % 40) / 21.f), 0.18f + (i * 23 % 40) / 52.f);
        float size = 2.4f + (i * 7 % 5) * 1.1f;
        c.Fill(i % 3 ? Ellipse(p, size * 0.6f, size * 0.6f) : Star(p, size * 1.7f, size * 0.5f, 4), Rgb(0xFFF3C0, 0.95f));
      }
    }
    if (trimHeight > 0) {
      Points low, high;
      for (int i = 0; i <= 80; i++)
        low.push_back(hemAt(-1 + i / 40.f, trimHeight * 0.4f)), high.push_back(hemAt(-1 + i / 40.f, trimHeight * 1.4f));
      c.Fill(Join(low, Points(high.rbegin(), high.rend())), trim);
    }
  }
  c.Outline(area, 3, lineOf(color));
}

void Figure::paintSkirt() {
  if (pose.outfit == Outfit::Uniform) {
    skirt(205, 60, 455, 128, 9, Rgb(0x5A628F), Rgb(0xDCE3FF), 9);
    return;
  }
  if (pose.outfit == Outfit::Lesson) {
    skirt(205, 60, 360, 96, 5, Rgb(0x4A4E74), main, 8);
    return;
  }
  if (pose.outfit == Outfit::Casual) {
    skirt(205, 60, look.cut == 2 ? 600 : 440, look.cut == 2 ? 150 : 122, 5,
      look.cut == 1     ? Rgb(0x55577A)
        : look.cut == 2 ? Lerp(main, pale, 0.2f)
                        : Rgb(0x8FA9D8),
      pale, look.cut == 1 ? 0 : 8);
    return;
  }
  switch (look.cut) {
    case 0:
      skirt(205, 58, 468, 176, 9, under, pose.dress ? trim : main, 7);
      skirt(205, 58, 425, 166, 7, middle, pale, 9);
      skirt(200, 58, 370, 148, 7, over, trim, 11, 0, pose.dress == 2);
      break;
    case 1:
      skirt(205, 60, 470, 152, 11, under, trim, 8);
      skirt(200, 60, 400, 138, 5, over, trim, 10, -10, pose.dress == 2);
      break;
    default:
      skirt(205, 56, 640, 196, 7, under, pose.dress ? trim : pale, 12);
      skirt(205, 56, 540, 186, 5, middle, pale, 8);
      skirt(200, 56, 420, 160, 5, over, trim, 8, 0, pose.dress == 2);
      break;
  }
}

void Figure::bow(Vec2 center, float size, Color color, float degrees) {
  shadow(Closed({{center.x - size, center.y - size * 0.5f}, {center.x + size, center.y - size * 0.5f},
           {center.x + size, center.y + size * 0.5f}, {center.x, center.y + size * 0.6f}, {center.x - size, center.y + size * 0.5f}}),
    9);
  PaintBow(c, center, size, color, degrees);
}

void Figure::paintTop() {
  // The trunk from the neckline down to the waist.
  auto trunk = [&](float neckY, float neckX, float waist = 214, float waistHalf = 56) {
    auto left = Curve({{0, neckY + 34, true}, {-neckX * 0.6f, neckY + 22}, {-neckX, neckY, true}, {-92, 30}, {-97, 62}, {-80, 92},
      {-76, 124}, {-62, 176}, {-waistHalf, waist, true}, {0, waist + 10}});
    auto right = Mirror(left);
    return Join(left, right);
  };
  // Everyday clothes hang loosely from the shoulders.
  auto loose = [&](float neckY, float neckX, float hem, float hemHalf) {
    auto left = Curve({{0, neckY + 34, true}, {-neckX * 0.6f, neckY + 22}, {-neckX, neckY, true}, {-90, 28}, {-94, 62}, {-82, 104},
      {-78, 160}, {-hemHalf, hem, true}, {0, hem + 10}});
    return Join(left, Mirror(left));
  };
  auto folds = [&](Color color) {
    for (int s : {-1, 1}) {
      c.Ink(Curve({{s * 76.f, 100}, {s * 58.f, 112}, {s * 42.f, 114}}), 2.4f, lineOf(color), 1, 0);
      c.Ink(Curve({{s * 58.f, 196}, {s * 44.f, 186}, {s * 36.f, 170}}), 2.2f, lineOf(color), 1, 0);
    }
  };
  if (pose.outfit == Outfit::Uniform) {
    cloth(trunk(6, 36), pale);
    Color coat = look.cut == 1 ? Rgb(0x3F466F) : look.cut == 2 ? Rgb(0xE8D8BE) : Rgb(0xF0C9A8);
    for (int s : {-1, 1}) {
      auto half = Curve(
        {{-34, 6, true}, {-90, 28}, {-94, 62}, {-82, 104}, {-77, 160}, {-74, 236, true}, {-8, 244, true}, {-10, 170}, {-34, 6, true}});
      cloth(s < 0 ? half : Mirror(half), coat);
    }
    for (int s : {-1, 1}) {
      auto collar = Closed({{s * 8.f, 34, true}, {s * 34.f, 4, true}, {s * 52.f, 22, true}, {s * 24.f, 62, true}});
      shadow(collar, 6);
      cloth(collar, pale, 2.4f);
    }
    bow({0, 52}, 30, main);
    for (int i = 0; i < 2; i++) c.Fill(Ellipse({-14, 190.f + i * 26}, 4.5f, 4.5f), accent);
    return;
  }
  if (pose.outfit == Outfit::Lesson) {
    auto shirt = loose(10, 40, 230, 74);
    cloth(shirt, pale);
    {
      auto clip = c.Clip(shirt);
      c.Stroke(Curve({{-100, 116}, {0, 126}, {100, 116}}), 15, main);
      c.Stroke(Curve({{-100, 134}, {0, 144}, {100, 134}}), 5, accent);
    }
    c.Ink(Curve({{-40, 10}, {-20, 34}, {0, 44}, {20, 34}, {40, 10}}), 7, main, 1, 1);
    return;
  }
  if (pose.outfit == Outfit::Casual) {
    Color knit = look.cut == 0 ? Lerp(main, pale, 0.12f) : look.cut == 1 ? Lerp(main, pale, 0.2f) : Lerp(main, pale, 0.55f);
    auto body = loose(8, 40, 236, 74);
    cloth(body, knit);
    if (look.cut == 0) {
      // A college hoodie with sleeves and hood in her colour.
      {
        auto clip = c.Clip(body);
        for (int i = 0; i < 2; i++)
          c.Stroke(Curve({{-90, 176.f + i * 16}, {0, 186.f + i * 16}, {90, 176.f + i * 16}}), 6, i ? accent : pale);
      }
      for (int s : {-1, 1}) {
        auto hood = Closed({{s * 6.f, 40, true}, {s * 40.f, 2}, {s * 66.f, 4}, {s * 60.f, 34}, {s * 26.f, 58}});
        shadow(hood, 7);
        cloth(hood, pale, 2.6f);
        c.Ink(Curve({{s * 12.f, 48}, {s * 15.f, 80}, {s * 13.f, 104}}), 3.4f, pale, 1, 1);
      }
      auto star = Star({0, 138}, 27, 13, 5);
      c.Fill(star, accent);
      c.Outline(star, 2.4f, lineOf(main));
    } else if (look.cut == 1) {
      {
        auto clip = c.Clip(body);
        for (int i = -1; i <= 1; i++) c.Ink(Curve({{8, 136.f + i * 7}, {-14, 146.f + i * 8}, {-40, 164.f + i * 9}}), 5, pale, 1, 0);
        c.Fill(Star({14, 132}, 19, 9, 5), pale);
      }
      c.Ink(Curve({{-26, 26}, {0, 62}, {26, 26}}), 1.8f, Rgb(0xB98A3A), 1, 1);
      c.Fill(Star({0, 62}, 7, 3.2f, 5), Rgb(0xFFCF5C));
      for (int s : {-1, 1}) {
        auto half = Curve(
          {{-38, 4, true}, {-91, 28}, {-95, 62}, {-84, 104}, {-81, 160}, {-78, 226, true}, {-36, 232, true}, {-30, 120}, {-38, 4, true}});
        auto area = s < 0 ? half : Mirror(half);
        shadow(area, 6);
        cloth(area, dark);
        auto lapel = Closed({{s * 38.f, 2, true}, {s * 66.f, 16, true}, {s * 62.f, 74, true}, {s * 32.f, 104, true}});
        cloth(lapel, Tone(dark, 0.14f), 2.4f);
        c.Ink(Curve({{s * 33.f, 110}, {s * 32.f, 170}, {s * 36.f, 226}}), 3, Rgb(0xDDE3F4), 1, 1);
      }
    } else {
      {
        auto clip = c.Clip(body);
        for (int i = -6; i <= 6; i++)
          c.Ink(Curve({{i * 14.f, 62}, {i * 12.f, 170}, {i * 12.f, 236}}), 1.6f, Tone(knit, -0.25f).WithAlpha(0.6f), 1, 1);
      }
      frill(Curve({{-62, 16}, {-30, 40}, {0, 50}, {30, 40}, {62, 16}}), 22, 9, pale);
      bow({0, 64}, 30, main);
    }
    return;
  }
  switch (look.cut) {
    case 0: {
      auto body = trunk(16, 52);
      cloth(body, bodice);
      {
        auto clip = c.Clip(body);
        auto front = Closed({{-30, 20, true}, {30, 20, true}, {20, 230, true}, {-20, 230, true}});
        c.Fill(front, panel);
        c.Outline(front, 2.4f, lineOf(bodice));
        for (int i = 0; i < 3; i++) {
          c.Ink(Curve({{-23, 120.f + i * 28}, {0, 130.f + i * 28}, {23, 120.f + i * 28}}), 3.6f, trim, 1, 1);
          c.Fill(Ellipse({0, 128.f + i * 28}, 5, 5), knot);
        }
      }
      folds(bodice);
      for (int s : {-1, 1}) {
        auto collar =
          Closed({{s * 2.f, 62, true}, {s * 36.f, 8}, {s * 48.f, 4, true}, {s * 90.f, 30, true}, {s * 70.f, 66}, {s * 34.f, 84, true}});
        shadow(collar, 9);
        cloth(collar, pale, 2.8f);
        c.Ink(Curve({{s * 10.f, 64}, {s * 34.f, 74}, {s * 62.f, 60}, {s * 78.f, 32}}), 4, pose.dress ? trim : main, 1, 1);
      }
      bow({0, 74}, 46, knot);
      auto gem = Star({0, 74}, 13, 6.5f, 5);
      c.Fill(gem, Rgb(0xFFE27A));
      c.Outline(gem, 2, Rgb(0xA8641A));
      auto sash = Closed({{-58, 200, true}, {0, 210}, {58, 200, true}, {59, 222, true}, {0, 233}, {-59, 222, true}});
      cloth(sash, trim, 2.6f);
      bow({-50, 216}, 30, trim, -14);
      break;
    }
    case 1: {
      cloth(trunk(4, 34), bodice);
      auto shirt = Closed({{-16, 8, true}, {16, 8, true}, {10, 120}, {0, 150, true}, {-10, 120}});
      cloth(shirt, pale, 2.4f);
      c.Fill(Closed({{-6, 32, true}, {6, 32, true}, {9, 96, true}, {0, 112, true}, {-9, 96, true}}), knot);
      for (int s : {-1, 1}) {
        auto lapel = Closed(
          {{s * 16.f, 4, true}, {s * 40.f, 2, true}, {s * 50.f, 60, true}, {s * 36.f, 66, true}, {s * 6.f, 152, true}, {s * 10.f, 90}});
        shadow(lapel, 7);
        cloth(lapel, panel, 2.6f);
        for (int i = 0; i < 3; i++) {
          c.Fill(Ellipse({s * (30.f - i * 2), 126.f + i * 24}, 5.5f, 5.5f), Rgb(0xFFD76A));
          c.Outline(Ellipse({s * (30.f - i * 2), 126.f + i * 24}, 5.5f, 5.5f), 1.6f, Rgb(0x8A5A1E));
        }
      }
      folds(bodice);
      c.Ink(Curve({{38, 70}, {66, 92}, {86, 66}}), 4, Rgb(0xFFD76A), 1, 1);
      c.Ink(Curve({{38, 70}, {62, 108}, {88, 70}}), 3, Rgb(0xFFD76A), 1, 1);
      auto belt = Closed({{-60, 198, true}, {0, 208}, {60, 198, true}, {60, 218, true}, {0, 229}, {-60, 218, true}});
      cloth(belt, trim, 2.6f);
      auto buckle = Box(-13, 204, 26, 24, 5);
      c.Outline(buckle, 7, Rgb(0x8A5A1E));
      c.Outline(buckle, 4, Rgb(0xFFD76A));
      break;
    }
    default: {
      auto body = trunk(12, 44);
      cloth(body, bodice);
      {
        auto clip = c.Clip(body);
        for (int i = -2; i <= 2; i++) c.Ink(Curve({{i * 20.f, 110}, {i * 15.f, 160}, {i * 13.f, 216}}), 2, pale, 1, 1);
      }
      folds(bodice);
      frill(Curve({{-97, 34}, {-62, 74}, {0, 92}, {62, 74}, {97, 34}}), 24, 13, pose.dress ? middle : Lerp(main, pale, 0.7f));
      frill(Curve({{-86, 18}, {-48, 50}, {0, 62}, {48, 50}, {86, 18}}), 24, 11, pale);
      auto choker = Closed({{-21, -22, true}, {0, -16}, {21, -22, true}, {21, -10, true}, {0, -4}, {-21, -10, true}});
      cloth(choker, main, 2.2f);
      for (int i = -2; i <= 2; i++) {
        Vec2 p{i * 22.f, 216.f - std::abs(i) * 3};
        for (int k = 0; k < 5; k++) {
          float a = k * 2 * Engine::pi / 5;
          c.Fill(Ellipse(p + Vec2{std::cos(a), std::sin(a)} * 7.f, 6.4f, 6.4f), i % 2 ? accent : Tone(main, 0.3f));
        }
        c.Outline(Ellipse(p, 12, 12), 1.6f, lineOf(main).WithAlpha(0.4f));
        c.Fill(Ellipse(p, 3.6f, 3.6f), Rgb(0xFFD75E));
      }
      bow({0, 70}, 22, pose.dress ? knot : accent);
      break;
    }
  }
}

void Figure::paintSleeve(const Arm& arm) {
  Vec2 up = arm.elbow - arm.shoulder, down = arm.wrist - arm.elbow;
  auto along = [&](float t) { return t < 1 ? arm.shoulder + up * t : arm.elbow + down * (t - 1); };
  auto bone = boneOf(arm);
  // A sleeve from one share of the arm to another, 2 being the wrist.
  auto tube = [&](float from, float to, float wide, float narrow, Color color) {
    auto part = Part(bone, from / 2, to / 2);
    auto area = Ribbon(part, [=](float t) { return Lerp(wide, narrow, t); });
    auto cap = Ellipse(arm.shoulder, wide, wide * 0.96f);
    Color line = lineOf(color), shade = Tone(color, -0.18f);
    if (from <= 0) c.Outline(cap, 5.2f, line);
    limb(area, color, line, shade);
    if (from <= 0) c.Fill(cap, color);
    // Folds gather at the elbow.
    if (to < 1.2f) return;
    Vec2 bend = At(bone, 0.5f), normal = Normal(bone, 0.5f);
    if ((down.x * up.y - down.y * up.x) < 0) normal = -normal;
    float width = Lerp(wide, narrow, 1 / to);
    for (float k : {-0.5f, 0.3f}) {
      Vec2 start = At(bone, 0.5f + k * 0.09f) + normal * width, end = bend + normal * (width * 0.1f) + Vec2{k * 9, k * 7};
      c.Ink({start, (start + end) * 0.5f + Vec2{2, 2}, end}, 2.4f, line, 1, 0);
    }
  };
  auto cuff = [&](float t, float half, float height, Color color) {
    Vec2 p = along(t), way = t < 1 ? up : down;
    float degrees = std::atan2(way.y, way.x) * 180 / Engine::pi - 90;
    auto band = Move(Closed({{-half, -height / 2, true}, {0, -height / 2 + 3}, {half, -height / 2, true}, {half + 1, height / 2, true},
                       {0, height / 2 + 4}, {-half - 1, height / 2, true}}),
      p, 1, degrees);
    cloth(band, color, 2.6f);
  };
  if (pose.outfit == Outfit::Uniform) {
    Color coat = look.cut == 1 ? Rgb(0x3F466F) : look.cut == 2 ? Rgb(0xE8D8BE) : Rgb(0xF0C9A8);
    tube(0, 1.86f, 23, 17, coat);
    cuff(1.9f, 15, 12, pale);
  } else if (pose.outfit == Outfit::Lesson) {
    tube(0, 0.78f, 22, 22, pale);
    cuff(0.74f, 22, 9, main);
    cuff(1.88f, 13, 14, main);
  } else if (pose.outfit == Outfit::Casual) {
    Color knit = look.cut == 0 ? Lerp(pale, main, 0.1f) : look.cut == 1 ? dark : Lerp(main, pale, 0.55f);
    tube(0, 1.9f, 24, 22, knit);
    cuff(1.93f, 17, 16, look.cut == 0 ? main : Tone(knit, -0.12f));
  } else if (look.cut == 0) {
    cuff(1.84f, 15, 20, pale);
    cuff(1.84f, 15, 6, pose.dress ? trim : main);
  } else if (look.cut == 1) {
    tube(0, 1.8f, 23, 18, bodice);
    cuff(1.76f, 19, 22, panel);
    cuff(1.7f, 18.5f, 5, Rgb(0xFFD76A));
  } else {
    Color veil = pose.dress == 2 ? Lerp(bodice, main, 0.45f) : Lerp(main, pale, pose.dress ? 0.85f : 0.6f);
    tube(0, 1.56f, 23, 37, veil);
    // The wide mouth of the sleeve with its frill.
    Vec2 end = At(bone, 0.78f), across = Normal(bone, 0.78f);
    float degrees = std::atan2(across.y, across.x) * 180 / Engine::pi;
    c.Fill(Ellipse(end, 37, 10, degrees), Tone(veil, -0.3f));
    c.Outline(Ellipse(end, 37, 10, degrees), 2.4f, lineOf(veil));
    Vec2 wrist = At(bone, 0.86f);
    c.Fill(Ribbon({end, (end + wrist) * 0.5f, wrist}, [](float) { return 11.f; }), skin);
    frill({end - across * 38, end + (end - wrist) * 0.2f, end + across * 38}, -15, 6, pale);
    cuff(1.9f, 12, 9, accent);
  }
}

void Figure::paintShoulder(const Arm& arm, int side) {
  if (pose.outfit != Outfit::Stage) return;
  if (look.cut == 0) {
    Vec2 up = arm.elbow - arm.shoulder;
    Color color = Tone(bodice, 0.08f);
    Vec2 p = arm.shoulder + up * 0.12f + Vec2{side * -3.f, -4};
    float degrees = std::atan2(up.y, up.x) * 180 / Engine::pi - 90;
    auto placed = c.Place(p, 1, degrees);
    auto ball = Closed({{-22, -26}, {0, -34}, {24, -26}, {35, 2}, {26, 32}, {0, 37}, {-26, 32}, {-35, 2}});
    cloth(ball, color);
    for (float x : {-13.f, 2.f, 16.f}) {
      c.Ink(Curve({{x, 34}, {x * 1.25f, 18}, {x * 1.1f, 4}}), 2.4f, lineOf(color), 1, 0);
      c.Ink(Curve({{x * 0.8f, -30}, {x * 1.1f, -20}, {x * 1.15f, -10}}), 2, lineOf(color), 1, 0);
    }
    frill({{26, 33}, {0, 39}, {-26, 33}}, -15, 5, pale);
  } else if (look.cut == 1) {
    auto placed = c.Place(arm.shoulder + Vec2{side * 3.f, -14}, 1, side * 16);
    auto plate = Closed({{-27, 7}, {0, -8}, {27, 7}, {0, 14}});
    for (int i = -3; i <= 3; i++) c.Ink({{i * 7.f, 6}, {i * 7.6f, 27}}, 4.6f, Rgb(0xFFD76A), 1, 0.6f);
    cloth(plate, Rgb(0xFFD76A), 2.6f);
  }
}

void PaintBow(Canvas& c, Vec2 center, float size, Color color, float degrees) {
  auto placed = c.Place(center, size, degrees);
  Color line = Tone(color, -0.75f), shade = Tone(color, -0.22f);
  for (int side : {-1, 1}) {
    float s = (float)side;
    auto end = Closed({{0, 0, true}, {s * 0.36f, 0.3f}, {s * 0.62f, 0.95f, true}, {s * 0.36f, 0.84f}, {s * 0.16f, 1, true}});
    c.Fill(end, shade);
    c.Outline(end, 0.05f, line);
    auto wing = Closed(
      {{0, -0.08f, true}, {s * 0.5f, -0.62f}, {s * 0.98f, -0.5f}, {s * 1.02f, 0.1f}, {s * 0.9f, 0.5f}, {s * 0.4f, 0.3f}, {0, 0.1f, true}});
    c.Fill(wing, Brush::Down(-0.6f, 0.5f, {{0, Tone(color, 0.25f)}, {0.5f, color}, {1, shade}}));
    c.Outline(wing, 0.05f, line);
    c.Ink(Curve({{s * 0.16f, -0.04f}, {s * 0.45f, -0.16f}, {s * 0.7f, -0.2f}}), 0.05f, line, 1, 0);
    c.Ink(Curve({{s * 0.16f, 0.04f}, {s * 0.4f, 0.12f}, {s * 0.6f, 0.2f}}), 0.05f, line, 1, 0);
  }
  auto knot = Box(-0.17f, -0.2f, 0.34f, 0.4f, 0.12f);
  c.Fill(knot, color);
  c.Outline(knot, 0.05f, line);
}

}
