#include "Cards.h"

#include "engine/core/Random.h"

namespace World::Art {

namespace {

constexpr float W = cardWidth, H = cardHeight;

// A place behind a person: out of focus, cut to the card's shape around `centre`.
Canvas backdrop(Place place, Color tint, uint64_t seed, float centre, float blur) {
  auto scene = PaintPlace(place, tint, seed);
  int width = sceneHeight * cardWidth / cardHeight;
  auto cut = scene.Cut(std::clamp((int)(sceneWidth * centre) - width / 2, 0, sceneWidth - width), 0, width, sceneHeight).Scaled(cardWidth, cardHeight);
  if (blur > 0) cut.Blur(blur);
  return cut;
}

Color ambientOf(Place place) {
  switch (place) {
    case Place::Stage: return Rgb(0x7A5CD8);
    case Place::NightStreet: case Place::Festival: return Rgb(0x5B3FB0);
    case Place::Station: case Place::Rooftop: return Rgb(0xFF9A7A);
    case Place::Snow: return Rgb(0x5C7FE0);
    case Place::Cafe: return Rgb(0xD98A5A);
    default: return Rgb(0xA9C8FF);
  }
}

Color rimOf(Place place, Color tint) {
  switch (place) {
    case Place::Stage: return Tone(tint, 0.75f);
    case Place::NightStreet: return Rgb(0xFFB8F0);
    case Place::Festival: return Rgb(0xFFC98A);
    case Place::Station: case Place::Rooftop: return Rgb(0xFFE2A0);
    case Place::Snow: return Rgb(0xDDF0FF);
    default: return Rgb(0xFFFDEB);
  }
}

void frame(Canvas& c, Rarity rarity, Color tint) {
  std::vector<Brush::Stop> metal;
  switch (rarity) {
    case Rarity::Bronze: metal = {{0, Rgb(0xF2C9A0)}, {0.5f, Rgb(0xC98A5A)}, {1, Rgb(0xF2C9A0)}}; break;
    case Rarity::Silver: metal = {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xAEBBD2)}, {1, Rgb(0xF4F8FF)}}; break;
    case Rarity::Gold: case Rarity::GoldPlus: metal = {{0, Rgb(0xFFF6C4)}, {0.35f, Rgb(0xF0B83A)}, {0.65f, Rgb(0xFFF2B0)}, {1, Rgb(0xE09A28)}}; break;
    default: metal = {{0, Rgb(0xFFD1EC)}, {0.25f, Rgb(0xFFF6C8)}, {0.5f, Rgb(0xC9FFE9)}, {0.75f, Rgb(0xC4DCFF)}, {1, Rgb(0xF0C8FF)}}; break;
  }
  auto brush = Brush::Line({0, 0}, {W, H}, metal);
  auto shade = Rgb(0x3A2048, 0.28f);
  auto edge = Box(9, 9, W - 18, H - 18, 20);
  c.Outline(Move(edge, {1, 2}), 7, shade);
  c.Outline(edge, 5.5f, brush);
  if (rarity < Rarity::Silver) return;
  c.Outline(Box(18, 18, W - 36, H - 36, 13), 1.8f, brush);
  if (rarity < Rarity::Gold) return;
  for (int k = 0; k < 4; k++) {
    bool right = k % 2, low = k / 2;
    auto placed = c.Place({right ? W - 9 : 9, low ? H - 9 : 9}, 1, right ? (low ? 180.f : 90.f) : (low ? 270.f : 0.f));
    auto leaf = Closed({{-4, -4, true}, {66, -2, true}, {44, 10}, {30, 30}, {10, 44}, {-2, 66, true}});
    c.Fill(leaf, Brush::Line({0, 0}, {50, 50}, metal));
    c.Outline(leaf, 1.5f, shade);
    auto gem = Star({17, 17}, 11, 5.5f, 4, 45);
    c.Fill(gem, Rgb(0xFFFFFF));
    c.Fill(Ellipse({17, 17}, 5, 5), tint);
  }
}

// Flat and merry: a pattern in her colour with a great dot behind her.
void pattern(Canvas& c, const Idol& idol, int kind) {
  Color light = Lerp(idol.main, Rgb(0xFFFFFF), 0.62f), lighter = Lerp(idol.main, Rgb(0xFFFFFF), 0.76f);
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, lighter}, {1, light}}));
  if (kind == 0) {
    for (int y = -1; y < 17; y++) for (int x = -1; x < 12; x++) c.Fill(Ellipse({x * 64.f + (y % 2 ? 32 : 0), y * 62.f}, 13, 13), Rgb(0xFFFFFF, 0.7f));
  } else if (kind == 1) {
    for (int i = -12; i < 14; i++) c.Fill({{i * 90.f, 0}, {i * 90.f + 42, 0}, {i * 90.f + 42 + 480, H}, {i * 90.f + 480, H}}, Rgb(0xFFFFFF, 0.45f));
  } else {
    for (int i = 0; i < 14; i++) c.Fill(Box(i * 80.f, 0, 36, H), Rgb(0xFFFFFF, 0.32f)), c.Fill(Box(0, i * 80.f, W, 36), Rgb(0xFFFFFF, 0.32f));
  }
  c.Fill(Ellipse({W / 2, 430}, 306, 306), idol.main);
  c.Fill(Ellipse({W / 2, 430}, 284, 284), Lerp(idol.main, Rgb(0xFFFFFF), 0.25f));
  c.Outline(Ellipse({W / 2, 430}, 262, 262), 4, Rgb(0xFFFFFF, 0.8f));
  Engine::Random dice(idol.id * 7 + 1);
  for (int i = 0; i < 22; i++) {
    Vec2 p{dice.Range(20.f, W - 20), dice.Range(30.f, H - 40)};
    float s = dice.Range(10.f, 27.f), a = dice.Range(-30.f, 30.f);
    Color color = i % 2 ? Rgb(0xFFFFFF) : Lerp(idol.accent, idol.main, 0.15f);
    c.Fill(idol.group == 1 ? Star(p, s, s * 0.5f, 5, a) : idol.group == 2 ? Star(p, s, s * 0.25f, 4, a) : Heart(p, s * 0.8f, a), color.WithAlpha(0.9f));
  }
}

void ribbons(Canvas& c, uint64_t seed, Color color, bool front) {
  Engine::Random dice(seed);
  for (int i = 0; i < (front ? 2 : 4); i++) {
    float y = front ? H - dice.Range(60.f, 230.f) : dice.Range(120.f, H - 120), swing = dice.Range(60.f, 150.f);
    auto line = Curve({{-60, y}, {W * 0.25f, y - swing}, {W * 0.55f, y + swing * 0.6f}, {W * 0.8f, y - swing * 0.5f}, {W + 60, y + swing * 0.4f}});
    float half = front ? 15 : 10;
    auto band = Ribbon(line, [=](float t) { return half * (0.35f + 0.65f * std::abs(std::sin(t * 7 + i))); });
    c.Fill(Move(band, {4, 9}), Rgb(0x2D1040, 0.22f));
    c.Fill(band, Brush::Line({0, 0}, {W, 0}, {{0, Tone(color, 0.5f)}, {0.25f, color}, {0.45f, Tone(color, 0.6f)}, {0.7f, Tone(color, -0.15f)}, {1, Tone(color, 0.45f)}}));
  }
}

void confetti(Canvas& c, uint64_t seed, int count, Color tint) {
  Engine::Random dice(seed);
  for (int i = 0; i < count; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float s = dice.Range(5.f, 15.f);
    c.Fill(Move(Box(-s, -s * 0.4f, s * 2, s * 0.8f, 2), p, 1, dice.Range(0.f, 180.f)), Turn(Tone(tint, 0.15f), (i % 6) * 60.f).WithAlpha(0.92f));
  }
}

void balloons(Canvas& c, Color tint) {
  struct Ball {
    float x, y, r;
  };
  int i = 0;
  for (auto b : {Ball{78, 190, 62}, {166, 110, 50}, {566, 150, 66}, {480, 84, 46}, {52, 360, 44}, {604, 330, 46}}) {
    Color color = Turn(tint, (i++ % 5) * 55.f);
    c.Stroke(Curve({{b.x, b.y + b.r}, {b.x + 14, b.y + b.r + 90}, {b.x - 6, b.y + b.r + 210}}), 2, Rgb(0xFFFFFF, 0.9f));
    auto ball = Closed({{b.x, b.y - b.r * 1.12f}, {b.x + b.r, b.y - b.r * 0.1f}, {b.x + b.r * 0.45f, b.y + b.r * 0.85f}, {b.x, b.y + b.r * 1.1f}, {b.x - b.r * 0.45f, b.y + b.r * 0.85f}, {b.x - b.r, b.y - b.r * 0.1f}});
    c.Fill(ball, Brush::Round({b.x - b.r * 0.3f, b.y - b.r * 0.4f}, b.r * 1.7f, {{0, Tone(color, 0.7f)}, {0.4f, color}, {1, Tone(color, -0.25f)}}));
    c.Fill(Ellipse({b.x - b.r * 0.4f, b.y - b.r * 0.5f}, b.r * 0.16f, b.r * 0.27f, 28), Rgb(0xFFFFFF, 0.9f));
  }
}

}

Canvas PaintFigure(int width, int height, const Look& look, const Pose& pose, Shot shot) {
  Canvas c(width, height);
  c.LineScale(std::pow(shot.scale, -0.55f));
  auto placed = c.Place({shot.at.x - headAt.x * shot.scale, shot.at.y - headAt.y * shot.scale}, shot.scale);
  Figure(c, look, pose).Paint();
  return c;
}

void Relight(Canvas& figure, Vec2 from, Color rim, Color ambient, float strength) {
  int w = figure.Width(), h = figure.Height();
  float far = 5.5f;
  auto edge = figure.Silhouette(rim);
  auto body = figure.Silhouette(Rgb(0x000000));
  body.Blur(3.5f);
  edge.Draw(body, from * -far, 1, 1, Blend::Erase);
  figure.FillAll(Brush::Line({w * (0.5f + from.x * 0.5f), h * (0.5f + from.y * 0.5f)}, {w * (0.5f - from.x * 0.5f), h * (0.5f - from.y * 0.5f)},
    {{0, ambient.WithAlpha(0)}, {0.45f, ambient.WithAlpha(0)}, {1, ambient.WithAlpha(0.3f * strength)}}), Blend::Inside);
  // Twice, so that the very edge burns out while its falloff stays soft.
  for (int i = 0; i < 2; i++) figure.Draw(edge, {}, 1, 0.85f * strength, Blend::Inside);
}

void Bloom(Canvas& picture, float radius, float strength) {
  auto soft = picture.Copy();
  soft.Blur(radius);
  picture.Draw(soft, {}, 1, strength, Blend::SoftLight);
  picture.Draw(soft, {}, 1, strength * 0.45f, Blend::Screen);
}

namespace {

uint64_t seedOf(const Card& card) { return (uint64_t)card.id * 31 + 7; }

// The same pose in every picture of one card.
Pose poseOf(const Card& card) {
  Engine::Random dice(seedOf(card));
  Pose pose;
  pose.mirrored = dice.Value() < 0.5f;
  pose.outfit = card.outfit, pose.stance = card.stance;
  pose.swing = dice.Value() < 0.5f ? 1.f : -1.f;
  pose.head.mood = card.mood;
  pose.head.turn = dice.Range(-13.f, 13.f), pose.head.tilt = dice.Range(-9.f, 9.f), pose.head.nod = dice.Range(-4.f, 5.f);
  pose.head.gaze = {-pose.head.turn * 0.03f, 0};
  return pose;
}

}

Canvas PaintStandUp(const Card& card, const Idol& idol) {
  Pose pose = poseOf(card);
  auto figure = PaintFigure(828, 852, idol, pose, {{414, 252}, 1.04f});
  Relight(figure, {-0.7f, -0.7f}, Rgb(0xFFFDF0), Rgb(0xB7A4F0), 0.6f);
  return figure;
}

Canvas PaintCardFace(const Card& card, const Idol& idol) {
  constexpr int size = 192;
  Canvas c(size, size);
  if (card.rarity == Rarity::Bronze || card.rarity >= Rarity::Birthday) {
    Color light = Lerp(idol.main, Rgb(0xFFFFFF), 0.55f);
    c.FillAll(Brush::Line({0, 0}, {size, size}, {{0, Tone(light, 0.5f)}, {1, light}}));
    for (int i = 0; i < 9; i++) c.Fill(Star({i % 3 * 80.f + 16, i / 3 * 80.f + 16}, 16, 8, 5, i * 20.f), Rgb(0xFFFFFF, 0.6f));
  } else {
    auto scene = PaintPlace(card.place, idol.main, seedOf(card));
    auto cut = scene.Cut((sceneWidth - 640) / 2, 60, 640, 640).Scaled(size, size);
    cut.Blur(4);
    c.Draw(cut);
    c.FillAll(Tone(idol.main, 0.5f).WithAlpha(0.25f));
  }
  Pose pose = poseOf(card);
  pose.stance = Stance::Stand;
  auto figure = PaintFigure(size * 2, size * 2, idol, pose, {{size, 206}, 1.3f});
  Relight(figure, {-0.7f, -0.7f}, Rgb(0xFFFFFF), Rgb(0xB7A4F0), 0.5f);
  auto small = figure.Scaled(size, size);
  auto halo = small.Silhouette(Rgb(0xFFFFFF));
  halo.Blur(5);
  c.Draw(halo, {}, 1, 0.9f);
  c.Draw(small);
  return c;
}

Canvas PaintCard(const Card& card, const Idol& idol) {
  Canvas c(cardWidth, cardHeight);
  uint64_t seed = seedOf(card);
  Pose pose = poseOf(card);
  float s = pose.mirrored ? -1.f : 1.f;
  Color tint = idol.main;
  auto put = [&](Canvas figure, float glow) {
    auto halo = figure.Silhouette(Rgb(0xFFFFFF));
    halo.Blur(22);
    c.Draw(halo, {}, 1, glow);
    c.Draw(figure, {});
  };
  auto person = [&](Shot shot, Color rim, Color ambient, float strength = 1) {
    auto figure = PaintFigure(cardWidth, cardHeight, idol, pose, shot);
    Relight(figure, {s * -0.7f, -0.7f}, rim, ambient, strength);
    return figure;
  };
  switch (card.rarity) {
    case Rarity::Bronze: {
      pattern(c, idol, idol.id % 3);
      auto figure = person({{W / 2, 410}, 1.72f}, Rgb(0xFFFFFF), Tone(tint, -0.2f), 0.7f);
      // Cut out like a sticker.
      auto paper = figure.Silhouette(Rgb(0xFFFFFF));
      for (int i = 0; i < 16; i++) c.Draw(paper, Vec2{std::cos(i * Engine::pi / 8), std::sin(i * Engine::pi / 8)} * 8.f);
      c.Draw(figure);
      break;
    }
    case Rarity::Silver: {
      c.Draw(backdrop(card.place, tint, seed, 0.5f + s * 0.16f, 5));
      Bokeh(c, seed, 16, 14, 60, {Rgb(0xFFFFFF), Tone(tint, 0.4f)}, 0.3f);
      pose.lean = s * 2;
      put(person({{W / 2, 350}, 1.5f}, rimOf(card.place, tint), ambientOf(card.place)), 0.5f);
      Bloom(c, 14, 0.28f);
      break;
    }
    case Rarity::Gold: {
      c.Draw(backdrop(card.place, tint, seed, 0.5f, 4));
      for (int i = -2; i <= 2; i++) Beam(c, {W / 2 + i * 150.f, -40}, i * 7.f, 1000, 8, Tone(tint, 0.5f).WithAlpha(0.5f));
      Bokeh(c, seed, 22, 12, 66, {Rgb(0xFFE9A0), Tone(tint, 0.4f), Rgb(0xFFFFFF)}, 0.45f);
      pose.lean = s * 4;
      put(person({{W / 2 + s * 14, 296}, 1.24f}, rimOf(card.place, tint), ambientOf(card.place)), 0.65f);
      Sparkles(c, seed + 1, 26, 16, Rgb(0xFFF6CC, 0.95f));
      Bloom(c, 16, 0.36f);
      break;
    }
    case Rarity::GoldPlus: {
      c.Draw(backdrop(card.place, tint, seed, 0.5f - s * 0.14f, 2.5f));
      pose.lean = s * -7;
      put(person({{W / 2 - s * 22, 372}, 1.62f}, rimOf(card.place, tint), ambientOf(card.place)), 0.5f);
      if (card.place == Place::Park) Petals(c, seed, 36, 15, Rgb(0xFFB3CC));
      if (card.place == Place::Snow) Bokeh(c, seed + 3, 70, 4, 18, {Rgb(0xFFFFFF)}, 1.2f);
      Bokeh(c, seed, 16, 16, 80, {rimOf(card.place, tint), Tone(tint, 0.5f)}, 0.34f);
      Sparkles(c, seed + 1, 16, 13, Rgb(0xFFFFFF, 0.9f));
      Bloom(c, 16, 0.34f);
      break;
    }
    case Rarity::Platinum: {
      c.Draw(backdrop(card.place, tint, seed, 0.5f, 2));
      c.Glow({W / 2, 400}, 460, 560, Tone(tint, 0.6f).WithAlpha(0.55f), Blend::Screen);
      for (int i = 0; i < 12; i++) Beam(c, {W / 2, 380}, i * 30.f + 8, 900, 5, Rgb(0xFFFFFF, 0.34f));
      ribbons(c, seed, tint, false);
      pose.lean = s * 5;
      put(person({{W / 2 + s * 10, 232}, 0.92f}, Rgb(0xFFFBE8), ambientOf(card.place)), 0.9f);
      ribbons(c, seed + 9, Tone(idol.accent, -0.05f), true);
      Petals(c, seed + 2, 24, 17, Tone(tint, 0.25f));
      Sparkles(c, seed + 1, 44, 20, Rgb(0xFFFFFF, 0.95f));
      Bloom(c, 18, 0.4f);
      break;
    }
    case Rarity::PlatinumS: {
      // A face large and far behind, she herself in front of it.
      c.Draw(backdrop(card.place, tint, seed, 0.5f, 6));
      Pose far = pose;
      far.head.mood = card.mood == Mood::Sing ? Mood::Smile : Mood::Calm, far.stance = Stance::Stand, far.head.turn = s * -10, far.head.tilt = s * 8, far.head.gaze = {};
      auto ghost = PaintFigure(cardWidth, cardHeight, idol, far, {{W / 2 - s * 70, 330}, 2.35f});
      ghost.FillAll(Brush::Down(380, 760, {{0, Rgb(0x000000, 0)}, {1, Rgb(0x000000, 1)}}), Blend::Erase);
      c.Draw(ghost, {}, 1, 0.72f);
      c.FillAll(Brush::Down(300, H, {{0, Tone(tint, 0.5f).WithAlpha(0)}, {1, Tone(tint, 0.35f).WithAlpha(0.75f)}}));
      ribbons(c, seed, tint, false);
      pose.lean = s * 6;
      put(person({{W / 2 + s * 92, 470}, 0.78f}, Rgb(0xFFFBE8), ambientOf(card.place)), 0.95f);
      Petals(c, seed + 2, 34, 18, Tone(tint, 0.35f));
      Sparkles(c, seed + 1, 60, 22, Rgb(0xFFFFFF, 0.95f));
      Bloom(c, 18, 0.42f);
      break;
    }
    default: {
      c.Draw(backdrop(Place::Dream, tint, seed, 0.5f, 2));
      balloons(c, tint);
      pose.lean = s * 3;
      put(person({{W / 2, 330}, 1.36f}, Rgb(0xFFFFFF), Rgb(0xFFB8D8)), 0.9f);
      confetti(c, seed, 90, tint);
      c.Text("HAPPY BIRTHDAY", {W / 2, H - 62}, 54, Rgb(0xFFFFFF), heavy, true, 8, Tone(tint, -0.1f), 1);
      Sparkles(c, seed + 1, 34, 17, Rgb(0xFFFFFF, 0.95f));
      Bloom(c, 16, 0.3f);
      break;
    }
  }
  frame(c, card.rarity, tint);
  return c;
}

Canvas PaintCardBack() {
  Canvas c(cardWidth, cardHeight);
  c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xFF9EC6)}, {0.5f, Rgb(0xFFB98F)}, {1, Rgb(0x8FB8FF)}}));
  for (int i = 0; i < 24; i += 2) Beam(c, {W / 2, H / 2}, i * 15.f, 700, 7.5f, Rgb(0xFFFFFF, 0.4f));
  c.Fill(Ellipse({W / 2, H / 2}, 190, 190), Rgb(0xFFFFFF, 0.9f));
  c.Fill(Heart({W / 2, H / 2 + 6}, 110), Rgb(0xFF7FA8));
  Sparkles(c, 4, 50, 18, Rgb(0xFFFFFF));
  frame(c, Rarity::Platinum, Rgb(0xFF7FA8));
  return c;
}

}
