/*
 * Paints backdrops straight onto a canvas: sky, clouds, stars, leaves, rows of buildings and
 * water. The sky and the water work out a colour for each dot through Repaint, while stars, leaves
 * and buildings are filled shapes scattered by dice. A cloud is first built as a coarse heap of
 * balls, then frayed and coloured on a sheet of its own, which is drawn in one go. The dice are
 * passed by reference, so one more or one fewer draw changes whatever is drawn after it. The water
 * mirrors what stands above the horizon, so paint that first.
 */
#include "Scenery.h"

#include "Brushwork.h"

namespace World::Art::Scenery {

// ---- sky

namespace {

// A heap of balls, each with smaller ones growing out of it, and how bright each dot of them is.
struct Heap {
  int across, down;
  // Both are row by row, across * down long. Cover starts at 0, which means no cloud there; light
  // starts at 0.75 and counts only where there is cover.
  std::vector<float> light, cover;
  // Points towards the light, with y downwards: slopes that face along it come out brighter.
  Vec2 from;

  Heap(int across, int down, Vec2 from) : across(across), down(down), light(across * down, 0.75f), cover(across * down), from(from) {}
  // `lean` is the way the greater ball beneath looks here.
  void Add(Vec2 at, float r, Vec2 lean) {
    // Cut to the grid, so a ball may hang over an edge or lie wholly outside, where the loops
    // simply don't run.
    int left = std::max(0, (int)(at.x - r)), right = std::min(across - 1, (int)(at.x + r));
    int top = std::max(0, (int)(at.y - r)), bottom = std::min(down - 1, (int)(at.y + r));
    for (int y = top; y <= bottom; y++) {
      for (int x = left; x <= right; x++) {
        float u = (x - at.x) / r, v = (y - at.y) / r, d = u * u + v * v;
        if (d >= 1) continue;
        // Cover grows with the radius as well as towards the centre. A ball of radius 10 is solid
        // until d passes about 0.55, while one of radius 3 reaches only 0.66 at its middle, so
        // small balls stay wispy.
        float there = std::min(1.f, (1 - d) * r * 0.22f),
              bright = 0.5f + 0.3f * (u * from.x + v * from.y) + 0.36f * (lean.x * from.x + lean.y * from.y);
        int i = y * across + x;
        light[i] += (bright - light[i]) * std::min(there, (1 - d) * 1.2f);       // they melt into one another
        // Light is blended, so later balls show over earlier ones, but cover keeps the greatest
        // value, so a thin rim never eats a hole into a solid ball.
        cover[i] = std::max(cover[i], there);
      }
    }
  }
  float At(const std::vector<float>& sheet, float x, float y) const {
    // Blending needs the neighbours to the right and below, so the last column and row count as
    // outside and give 0.
    if (x < 0 || y < 0 || x >= across - 1 || y >= down - 1) return 0;
    int i = (int)y * across + (int)x;
    float u = x - (int)x, v = y - (int)y;
    return Lerp(Lerp(sheet[i], sheet[i + 1], u), Lerp(sheet[i + across], sheet[i + across + 1], u), v);
  }
};

}

// `at` is the middle of the cloud's flat base, not its centre. The alpha of `light` is the opacity
// of the whole cloud; the alpha of `shade` has no effect.
void Cloud(Canvas& c, Random& dice, Vec2 at, float width, Color light, Color shade, float tall, Vec2 from) {
  constexpr float fine = 2;                    // dots of the picture to one of the heap
  float w = width / fine, h = w * (tall * 1.1f + 0.22f), ground = h - w * 0.07f;
  Heap heap((int)w, (int)h, from);
  float peak = dice.Range(-0.3f, 0.3f), second = peak + (peak > 0 ? -0.42f : 0.42f);
  // Outline of the cloud from above, u running from -1 to 1: a main hill, a lower one 0.42 to its
  // side across the middle, and a broad low base that joins them.
  auto reach = [&](float u) {
    auto hill = [&](float at, float wide) { return std::max(0.f, 1 - (u - at) * (u - at) / (wide * wide)); };
    return std::max({hill(peak, 0.42f), 0.66f * hill(second, 0.4f), 0.3f * hill(0, 0.92f)});
  };
  int balls = std::clamp((int)(w * 0.8f), 110, 420);
  // Fewer balls are made larger so that together they cover about the same share. With w = 200
  // there are 160 balls and size is 1; with w = 100 the count is held at 110 and size is about
  // 1.2.
  float size = std::sqrt(160.f / balls);
  for (int i = 0; i < balls; i++) {
    float u = dice.Range(-0.92f, 0.92f), high = reach(u), up = dice.Value();
    // Thins out the low parts: where high is 0.4 half the balls are dropped, and from 0.8 up none
    // are.
    if (high < 0.8f * dice.Value()) continue;
    up *= high;
    float r = w * size * (0.03f + 0.075f * high) * dice.Range(0.7f, 1.3f);
    // Keeps the centre at least 0.35 r above the ground line, so no more than 0.65 r dips below
    // it.
    Vec2 p{w * (0.5f + u * 0.44f), std::min(ground - r * 0.35f, ground - up * w * tall * 0.86f)};
    // Runs from 0.55, facing down, at the bottom to about -0.55, facing up, at the top. The 0.01
    // guards against dividing by a height of zero.
    Vec2 lean{u - peak, 0.55f - 1.1f * up / (high + 0.01f)};
    heap.Add(p, r, lean);
    for (int k = 0; k < 9; k++) {
      // Angles from -pi to 0 lie on the upper side, as y grows downwards, so the small balls bud
      // from the top and sides.
      float a = dice.Range(-Engine::pi, 0.f), far = dice.Range(0.55f, 0.95f);
      Vec2 out{std::cos(a) * far, std::sin(a) * far};
      heap.Add(p + out * r, r * dice.Range(0.22f, 0.5f), Lerp(lean, out, 0.6f));
    }
  }
  Canvas sheet((int)width, (int)(h * fine));
  float dots = sheet.Dots();
  int across = (int)std::lround(sheet.Width() * dots), down = (int)std::lround(sheet.Height() * dots);
  auto* pixels = sheet.Pixels();
  std::vector<Color> tones{shade, Lerp(shade, light, 0.3f), Lerp(shade, light, 0.78f), light, Lerp(light, Rgb(0xFFFFFF), 0.6f)};
  // The wind frays it.
  float drift = dice.Range(0.f, 90.f), wisps = 9 / w;
  // The noise is worked out once per heap dot and blended by At later, which takes far fewer Noise
  // calls than one per pixel of the sheet.
  std::vector<float> fray(heap.light.size()), fray2(heap.light.size());
  for (int y = 0; y < heap.down; y++) {
    for (int x = 0; x < heap.across; x++) {
      fray[y * heap.across + x] = Noise(x * wisps + drift, y * wisps, 4) - 0.5f;
      fray2[y * heap.across + x] = Noise(x * wisps - 31, y * wisps + drift, 4) - 0.5f;
    }
  }
  for (int y = 0; y < down; y++) {
    for (int x = 0; x < across; x++) {
      float u = x / dots / fine, v = y / dots / fine;
      float aside = heap.At(fray, u, v), up = heap.At(fray2, u, v), su = u + aside * w * 0.05f, sv = v + up * w * 0.05f;
      float there = heap.At(heap.cover, su, sv);
      if (there <= 0) continue;
      // Height above the ground line as a share of w * tall, negative below it. It darkens the
      // underside and, in alpha, fades out the base.
      float low = (ground - v) / (w * tall), bright = heap.At(heap.light, su, sv) + aside * 0.22f + 0.16f * Rise(0, 0.8f, low) - 0.1f;
      float alpha = there * Rise(-0.1f, 0.14f, low + aside * 0.3f);
      Color tone = Among(tones, Rise(0.1f, 0.86f, bright));
      // Colours are multiplied by alpha before packing. Each value must stay within 0 to 1, or it
      // would spill into the neighbouring channel's bits.
      auto part = [&](float value) { return (uint32_t)std::lround(value * alpha * 255); };
      pixels[(size_t)y * across + x] = part(1) << 24 | part(tone.r) << 16 | part(tone.g) << 8 | part(tone.b);
    }
  }
  c.Draw(sheet, {at.x - width / 2, at.y - ground * fine}, 1, light.a);
}

void heaven(Canvas& c, float horizon, const std::vector<Color>& tones, Color wisps, Vec2 sun, Color glow, uint64_t seed) {
  // Only the seed's remainder by 97 counts: seeds 3 and 100 both give a drift of 9.3 and so the
  // same wisps.
  float drift = seed % 97 * 3.1f, reach = 1 / (horizon * 0.9f);
  Repaint(c, 0, horizon + 2, [&](float x, float y, Color) {
    Color p = Among(tones, y / horizon);
    // Noise changes about five times faster down than across, which draws the wisps out into long,
    // slightly slanted streaks.
    float high = Noise(x * 0.0022f + y * 0.0016f + drift, y * 0.011f - x * 0.0012f, 5);
    p = Lerp(p, wisps, wisps.a * Rise(0.5f, 0.82f, high) * Rise(1, 0.3f, y / horizon)).WithAlpha(1);
    float far = Vec2{(x - sun.x) * reach, (y - sun.y) * reach}.Length(), near = glow.a / (1 + far * far * 14);
    // The glow fills part of what each channel lacks to 1, so it brightens without overshooting.
    // At a distance of 0.9 * horizon from the sun its strength is a fifteenth of glow.a.
    return Color{p.r + (1 - p.r) * glow.r * near, p.g + (1 - p.g) * glow.g * near, p.b + (1 - p.b) * glow.b * near, 1};
  });
}

void Stars(Canvas& c, Random& dice, int count, float low) {
  for (int i = 0; i < count; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, low)};
    float r = dice.Range(0.6f, 2.2f);
    c.Fill(Ellipse(p, r, r), Rgb(0xFFFFFF, dice.Range(0.3f, 1.f)));
    if (dice.Value() < 0.06f) Twinkle(c, p, r * 8, Rgb(0xFFFFFF, 0.9f));
  }
}

// ---- green

void foliage(Canvas& c, Random& dice, Vec2 at, float rx, float ry, Color color, int leaves) {
  // Dark leaves go down first and fill the whole ellipse. The cut-off then falls from 0.35 for the
  // middle layer to -0.2 for the lightest, give or take 0.35, so light gathers at the upper left.
  for (int layer = 0; layer < 3; layer++) {
    Color tone = layer == 0 ? Tone(color, -0.34f) : layer == 1 ? color : Tone(color, 0.38f);
    for (int i = 0; i < leaves; i++) {
      // The square root spreads leaves evenly over the area; without it they would crowd at the
      // middle.
      float a = dice.Range(0.f, 2 * Engine::pi), r = std::sqrt(dice.Value());
      Vec2 p = at + Vec2{std::cos(a) * rx * r, std::sin(a) * ry * r};
      // Each lighter layer leaves out the lower right.
      if (layer && (p.x - at.x) / rx + (p.y - at.y) / ry > 0.9f - layer * 0.55f + dice.Range(-0.35f, 0.35f)) continue;
      float size = rx * dice.Range(0.035f, 0.085f) + 3;
      c.Fill(Ellipse(p, size, size * 0.62f, dice.Range(0.f, 180.f)), tone.WithAlpha(0.9f));
    }
  }
}

// ---- town

void windows(
  Canvas& c, Random& dice, float x, float y, float w, float h, int columns, int rows, const std::vector<Color>& lit, float share) {
  // With no columns or rows nothing is drawn, and the divisions by them are never reached.
  for (int r = 0; r < rows; r++) {
    for (int k = 0; k < columns; k++) {
      if (dice.Value() > share) continue;
      float cw = w / columns, ch = h / rows;
      // `lit` must hold at least one colour, and the index relies on the whole-number Range
      // leaving out its upper end.
      c.Fill(Box(x + k * cw + cw * 0.2f, y + r * ch + ch * 0.2f, cw * 0.6f, ch * 0.6f),
        lit[(size_t)dice.Range((int64_t)0, (int64_t)lit.size())].WithAlpha(dice.Range(0.5f, 1.f)));
    }
  }
}

void Skyline(Canvas& c, Random& dice, float ground, float tallest, Color color, bool night) {
  // Two rows: what lies further back is paler.
  for (int row = 0; row < 2; row++) {
    Color wall = row ? color : Lerp(color, Rgb(0xFFFFFF), 0.14f);
    for (float x = -20; x < W;) {
      // The back row goes down first and is mostly taller, so it shows over the front one. Boxes
      // run 4 past the ground to leave no gap there.
      float w = tallest * dice.Range(0.16f, 0.42f) + 6, h = tallest * (row ? dice.Range(0.25f, 0.72f) : dice.Range(0.45f, 1.f)),
            top = ground - h;
      c.Fill(Box(x, top, w, h + 4), Brush::Down(top, ground, {{0, wall}, {1, Tone(wall, 0.22f)}}));
      c.Fill(Box(x, top, w * 0.16f, h + 4), Rgb(0xFFFFFF, 0.1f));
      if (dice.Value() < 0.4f) c.Fill(Box(x + w * 0.3f, top - h * 0.06f, w * 0.36f, h * 0.06f + 1), wall);
      if (dice.Value() < 0.2f) c.Stroke({{x + w * 0.5f, top}, {x + w * 0.5f, top - h * 0.2f}}, 1.4f, wall);
      // With tallest 200 a pane is 12, so a wall 44 wide and 120 high gets 3 columns and 8 rows.
      float pane = std::max(7.f, tallest * 0.06f);
      if (night)
        windows(c, dice, x + 3, top + 5, w - 6, h - 6, (int)(w / pane), (int)(h / pane / 1.2f),
          {Rgb(0xFFE3A0), Rgb(0xFFF6DA), Rgb(0xA8E4FF)}, 0.35f);
      else windows(c, dice, x + 3, top + 5, w - 6, h - 6, (int)(w / pane), (int)(h / pane / 1.2f), {Rgb(0xFFFFFF, 0.5f)}, 0.5f);
      x += w + dice.Range(-6.f, 8.f);
    }
  }
}

// ---- water

void sea(Canvas& c, float horizon, float shore, const Waters& w) {
  float middle = c.Width() / 2.f;
  Glance above(c, horizon - 1);
  Repaint(c, horizon, shore, [&](float x, float y, Color) {
    // `near` goes from 0 at the horizon to 1 at the shore. Dividing by it widens the waves about
    // 21 times on the way, and the logarithm packs them towards the horizon; the small additions
    // keep both finite at 0.
    float near = (y - horizon) / (shore - horizon), u = (x - middle) * 0.011f / (near + 0.05f), v = 13 * std::log(near + 0.03f);
    float swell = Noise(u, v * 1.4f, 3) - 0.5f, ripple = Noise(u * 2.7f + 9, v * 4.1f, 2) - 0.5f, rough = (0.04f + near) * w.rough;
    // Higher up than the picture reaches there is only sky.
    float up = horizon - (y - horizon) * 0.8f - (swell * 190 + ripple * 90 + 30) * rough, known = Rise(-30, 50, up);
    Color mirror = above.At(x + (swell + ripple) * 70 * rough, up);
    Color p = Lerp(w.far, w.near, std::sqrt(near) + swell * 0.3f);
    p = Lerp(p, mirror, std::clamp(w.mirror * (1 - 0.62f * near) + swell * 0.7f, 0.f, 1.f) * known);
    float crest = Rise(0.1f, 0.34f, swell + ripple * 0.7f) * 0.3f;
    // Distance from the sun's column in half-widths of its path: with rough 0 these grow from 24
    // at the horizon to 234 at the shore.
    float road = std::abs(x - w.sun) / (24 + 210 * near + 60 * w.rough),
          glint = w.glint.a * Rise(1.5f, 0, road) * Rise(0.02f, 0.2f, ripple + swell * 0.6f);
    return Lerp(Lerp(p, w.glint, crest * 0.6f * w.glint.a), w.glint, glint);
  });
}

}
