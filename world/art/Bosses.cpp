/*
 * Paints loudspeakers with a face, either shouting or calm. One painter builds the whole figure
 * from back to front on a square canvas, with colours and sign from a small table, and the helpers
 * for limbs, eyes, mouth and noise draw in that canvas's coordinates around a middle at x = 210.
 * The other two pictures start from the finished figure: one shrinks a calm speaker onto a dune,
 * one cuts out the face of a shouting one. Moving the body therefore means moving the helpers'
 * numbers and the cut too.
 */
#include "Bosses.h"
#include "Glyphs.h"
#include "engine/core/Random.h"

namespace World::Art {

namespace {

struct Speaker {
  uint32_t body, ring, cone;
  Glyph sign;                                  // tells where it comes from
};
// In the order of the numbers, which start at 1. A new speaker needs SpeakerCount raised as well,
// or the list does not fit.
constexpr Speaker speakers[SpeakerCount]{{0xF0553C, 0xFFD23C, 0x8A1F3C, Glyph::Megaphone}, {0x22A6D8, 0xFFFFFF, 0x0E4C8A, Glyph::Ice},
  {0x5A4CD8, 0x9FE8FF, 0x2A1C78, Glyph::Star}, {0xF0B02C, 0xFFF6B0, 0xA0560E, Glyph::Crown}, {0x8C8FB8, 0xE8D8FF, 0x3C2A78, Glyph::Clock},
  {0xE8489C, 0xFFE6F6, 0x7A1850, Glyph::Microphone}};
const Color line = Rgb(0x2E1438);

// A calm one lets its arms hang.
void paintLimbs(Canvas& c, Color body, bool isCalm) {
  for (float side : {-1.f, 1.f}) {
    // Measures outwards from the middle, so one set of numbers serves both sides: 118 lands at 92
    // and at 328.
    auto at = [=](float x, float y) { return Knot{210 + side * x, y}; };
    float hand = isCalm ? 318 : 140;
    // The arm ends 10 short of the hand's centre, so the hand painted afterwards hides its end.
    // Outlines here are the same shape in the dark colour, painted first and larger: 26 under 14
    // leaves a rim of 6.
    auto arm = Curve({at(118, 236), at(172, isCalm ? 244 : 214), at(168, isCalm ? 308 : 150)});
    c.Stroke(arm, 26, line);
    c.Stroke(arm, 14, Tone(body, -0.25f));
    c.Fill(Ellipse({210 + side * 168, hand}, 30, 28), line);
    c.Fill(Ellipse({210 + side * 168, hand}, 23, 21), Rgb(0xFFFFFF));
    c.Fill(Ellipse({210 + side * 66, 380}, 46, 24), line);
    c.Fill(Ellipse({210 + side * 66, 377}, 39, 17), Tone(body, -0.3f));
  }
}

void paintEye(Canvas& c, float side, Color ring, bool isCalm) {
  Vec2 at{210 + side * 56, 156};
  c.Fill(Ellipse(at, 42, 42), line);
  c.Fill(Ellipse(at, 35, 35), ring);
  c.Fill(Ellipse(at, 28, 28), Rgb(0xFFFFFF));
  // The pupil moves towards the middle on both sides, but the glint below is always shifted to the
  // left, as from one light.
  c.Fill(Ellipse(at + Vec2{-side * 6, 4}, 16, 19), line);
  c.Fill(Ellipse(at + Vec2{-side * 6 - 5, -4}, 6, 6), Rgb(0xFFFFFF));
  // From the inner end to the outer one. Shouting, the inner end lies lower, at -18 against -46,
  // which looks angry; calm, it is the higher one, which looks worried.
  c.Stroke({at + Vec2{-side * 40, isCalm ? -56.f : -18.f}, at + Vec2{side * 34, isCalm ? -40.f : -46.f}}, 15, line);
}

// The woofer shouts, or hardly dares to.
void paintMouth(Canvas& c, const Speaker& speaker, bool isCalm) {
  Vec2 at{210, 276};
  // Largest first, since each disc covers the middle of the one before and leaves only a ring of
  // it.
  for (auto [radius, color] : {std::pair{80.f, line}, {73.f, Rgb(speaker.ring)}, {62.f, line}, {57.f, Rgb(speaker.cone)}})
    c.Fill(Ellipse(at, radius, radius), color);
  c.Fill(Ellipse(at, 57, 57), Brush::Round(at, 57, {{0, Rgb(0x1C0820, 0.75f)}, {1, Rgb(speaker.cone, 0)}}));
  for (int i = 0; i < 8; ++i) {
    // Eight screws an eighth of a circle apart, begun half a step round so that none sits straight
    // above or beside. 67.5 is the middle of the coloured ring between 62 and 73.
    float turn = static_cast<float>(i) * 0.7854f + 0.39f;
    c.Fill(Ellipse(at + Vec2{std::cos(turn), std::sin(turn)} * 67.5f, 4, 4), line);
  }
  if (isCalm) {
    c.Stroke(Curve({{186, 274}, {198, 284}, {210, 275}, {222, 284}, {234, 274}}), 9, Rgb(0xFFFFFF));
    for (float side : {-1.f, 1.f}) c.Glow({210 + side * 96, 216}, 32, 20, Rgb(0xFF7F9C, 0.95f));
    return;
  }
  c.Fill(Ellipse(at + Vec2{0, 18}, 27, 19), Rgb(0xFF6F8E));
  c.Fill(Ellipse(at + Vec2{0, 13}, 18, 7), Rgb(0xFFA8B8));
}

void paintNoise(Canvas& c, Color color) {
  for (float side : {-1.f, 1.f})
    for (float far : {0.f, 22.f}) {
      // The second arc lies 22 further out and reaches about 7 further up and down, so the noise
      // seems to spread.
      auto at = [=](float x, float y) { return Knot{210 + side * (x + far), y}; };
      c.Stroke(Curve({at(142, 258 - far / 3), at(156, 292), at(142, 326 + far / 3)}), 9, color);
    }
}

}

Canvas PaintSpeaker(int number, bool isCalm) {
  // Numbers past the last begin again: 7 gives the first speaker.
  auto& speaker = speakers[static_cast<size_t>(number - 1) % SpeakerCount];
  auto body = Rgb(speaker.body);
  Canvas c(420, 420);
  c.Glow({210, 390}, 170, 24, Rgb(0x1C0830, 0.5f));
  if (!isCalm) paintNoise(c, Rgb(speaker.ring));
  // Noise and limbs come before the box, which hides the inner ends of the arms and the upper part
  // of the feet.
  paintLimbs(c, body, isCalm);
  c.Fill(Box(80, 78, 260, 300, 54), line);
  c.Fill(Box(89, 87, 242, 282, 46), Brush::Line({90, 90}, {330, 370}, {{0, Tone(body, 0.3f)}, {0.5f, body}, {1, Tone(body, -0.3f)}}));
  c.Fill(Box(104, 98, 212, 14, 7), Rgb(0xFFFFFF, 0.45f));
  for (float side : {-1.f, 1.f}) paintEye(c, side, Rgb(speaker.ring), isCalm);
  paintMouth(c, speaker, isCalm);
  c.Draw(PaintSmallGlyph(100, speaker.sign, Rgb(speaker.ring)), {160, 4}, 1, 1, Blend::Over, number % 2 ? 8.f : -8.f);
  return c;
}

Canvas PaintSpeakerOnSand(int number) {
  // The dune reaches down to where the screen ends.
  Canvas c(900, 780);
  Color sand = Rgb(0xF6DDAE);
  auto heap =
    Curve({{-10, 790, true}, {90, 700}, {250, 604}, {390, 570}, {456, 565}, {530, 571}, {660, 606}, {810, 700}, {910, 790, true}});
  c.Fill(heap, Brush::Down(563, 780, {{0, Tone(sand, 0.4f)}, {0.3f, Tone(sand, -0.04f)}, {1, Tone(sand, -0.2f)}}));
  Engine::Random dice(2);
  for (int i = 0; i < 420; ++i) {
    // The highest place for a grain falls away from the crest as the dune does: 582 at x = 456,
    // about 703 at x = 780. Without that, grains would float in the air beside it.
    float x = dice.Range(120.f, 780.f);
    c.Fill(
      Ellipse({x, dice.Range(582.f + std::pow(std::abs(x - 456) / 360, 2.f) * 150, 780.f)}, 1.6f, 1.2f), Tone(sand, i % 2 ? 0.6f : -0.25f));
  }
  // At this size the feet end near 583, a little below the crest at 565, so the speaker stands in
  // the sand and not on its edge.
  c.Draw(PaintSpeaker(number, true).Scaled(150, 150), {378, 439});
  return c;
}

// The cut leaves 14 on either side of the box, and most of the hands and feet fall away.
Canvas PaintSpeakerFace(int number) { return PaintSpeaker(number).Cut(66, 70, 288, 288).Scaled(160, 160); }

}
