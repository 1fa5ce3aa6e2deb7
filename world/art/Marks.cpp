/*
 * Draws the small signs and panels of the screens by code: card types and rarities, tabs, rate
 * plates, titles, skill strips, the home screen's frame. Each painter makes a new Canvas, lays
 * shapes on it from the back to the front and returns it, so the order of the fills is the order
 * of the layers. TypeColor and TypeGlyph feed the type icon, which the rarity badge draws in turn;
 * MetalOf and RatePlate give the rate pictures their common colours and outline. StandInBand
 * repeats the lower edge of PaintSkillBase, so those two have to change together. Nothing is kept
 * between calls.
 */
#include "Marks.h"

#include "Lettering.h"
#include "cards/CardTypeMaster.h"

namespace World::Art {

// The number is cast as it stands, so the colour of a type outside the enumeration is up to
// ColorOf.
Color TypeColor(int type) { return ovo::CardTypeUtility::ColorOf(static_cast<::CardType>(type)); }

// Types 1 to 5 and 6 to 10 share the same five glyphs: 7 gives (7 - 1) % 5 = 1, the smile, just as
// 2 does. Anything else, 11 included, gets the star.
Glyph TypeGlyph(int type) {
  if (type < 1 || type > 10) return Glyph::Star;
  const Glyph glyphs[] = {Glyph::Microphone, Glyph::Smile, Glyph::Dress, Glyph::Guitar, Glyph::Shoe};
  return glyphs[(type - 1) % 5];
}

Canvas PaintTypeIcon(int size, int type) {
  Canvas c(size, size);
  // From here on the unit is half the icon's size and the origin its middle, so the numbers below
  // are shares of the radius and hold for any size. The state is kept in a variable because it has
  // to last while the painting goes on.
  auto placed = c.Place({size / 2.f, size / 2.f}, size / 2.f);
  Color color = TypeColor(type);
  c.Fill(Ellipse({}, 0.97f, 0.97f), Rgb(0xFFFFFF));
  c.Fill(Ellipse({}, 0.87f, 0.87f), Brush::Down(-0.9f, 0.9f, {{0, Tone(color, 0.4f)}, {0.5f, color}, {1, Tone(color, -0.15f)}}));
  // Types 6 to 10 have the glyphs of 1 to 5 again; this golden ring and the golden glyph tell them
  // apart.
  if (type > 5 && type < 11) c.Outline(Ellipse({}, 0.78f, 0.78f), 0.07f, Rgb(0xFFE27A));
  auto inner = c.Place({}, 0.62f);
  PaintGlyph(c, TypeGlyph(type), type > 5 && type < 11 ? Rgb(0xFFE08A) : Tone(color, 0.9f));
  return c;
}

// Rarity is an index into the names, 0 to 12, and must lie in that range unless event is set, when
// no name is looked up. An event badge still takes its metal from the rarity, but shows type 11
// and a fixed word.
Canvas PaintTypeRarity(int type, int rarity, bool star, bool event) {
  constexpr int width = 150, height = 164;
  Canvas c(width, height);
  const char* names[] = {"", "B", "BS", "S", "SS", "G", "GS", "G+", "G+S", "P", "PS", "BD", "BDS"};
  std::vector<Brush::Stop> metal;
  if (rarity <= 2) metal = {{0, Rgb(0xFFE0C0)}, {0.5f, Rgb(0xC97F4C)}, {1, Rgb(0xF2BE94)}};
  else if (rarity <= 4) metal = {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0x9FB0CC)}, {1, Rgb(0xF0F5FF)}};
  else if (rarity <= 8) metal = {{0, Rgb(0xFFF8CC)}, {0.5f, Rgb(0xF0AC2C)}, {1, Rgb(0xFFE98A)}};
  else metal = {{0, Rgb(0xFF9EDC)}, {0.3f, Rgb(0xFFF09A)}, {0.55f, Rgb(0x8CF5CF)}, {0.8f, Rgb(0x8FC0FF)}, {1, Rgb(0xE0A0FF)}};
  auto brush = Brush::Line({10, 10}, {140, 150}, metal);
  Vec2 at{75, 64};
  // Four faint discs with radii 57.5, 59, 60.5 and 62 lie over one another, so the shadow is
  // densest near the badge and thins outwards without a blur.
  for (int i = 1; i <= 4; i++) c.Fill(Ellipse(at + Vec2{0, 3}, 56.f + i * 1.5f, 56.f + i * 1.5f), Rgb(0x3A2048, 0.07f));
  c.Fill(Ellipse(at, 56, 56), brush);
  bool plus = rarity % 2 == 0;      // the second step of each colour has a ring more
  if (plus) c.Outline(Ellipse(at, 50, 50), 2.5f, Rgb(0xFFFFFF, 0.9f));
  c.Draw(PaintTypeIcon(94, event ? 11 : type), at - Vec2{47, 47});
  std::string word = event ? "EVENT" : names[rarity];
  // The plate grows in three steps with the word: "B" gets 64 across, "BS" 88, and "G+S" or
  // "EVENT" 116.
  float half = word.size() > 2 ? 58 : word.size() > 1 ? 44 : 32;
  auto plate = Box(75 - half, 112, half * 2, 42, 21);
  c.Outline(plate, 6, Rgb(0xFFFFFF));
  // These bounds are those of the metal above; move one set and the plate no longer matches the
  // ring.
  Color deep = rarity > 8 ? Rgb(0x8A5CF0) : rarity > 4 ? Rgb(0xD08A10) : rarity > 2 ? Rgb(0x7486A8) : Rgb(0xA8653A);
  c.Fill(plate, Brush::Line({75 - half, 112}, {75 + half, 154}, {{0, Tone(deep, 0.2f)}, {1, deep}}));
  c.Text(word, {75, 145}, event ? 28 : 36, Rgb(0xFFFFFF));
  if (star) {
    auto shape = Star({120, 28}, 22, 11, 5, 12);
    // The broadest outline comes first, so that each narrower layer leaves a border of the one
    // beneath it.
    c.Outline(shape, 15, Rgb(0xFFFFFF));
    c.Outline(shape, 8, Rgb(0xE0812C));
    c.Fill(shape, Rgb(0xFFE45C));
  }
  return c;
}

Canvas PaintTab(int width, int height, const std::string& text, Color color, bool active) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  auto body = Box(3, 2, w - 6, h - 8, h * 0.4f);
  c.Fill(Move(body, {0, 3}), Rgb(0x5B2D6E, 0.12f));
  c.Fill(body, active ? Brush::Line({0, 0}, {w, h}, {{0, color}, {1, Lerp(color, Rgb(0xB040E0), 0.45f)}}) : Brush(Rgb(0xFFFFFF, 0.94f)));
  // Width at size 1 tells how many units a text needs, so dividing the room by it gives the
  // largest size that fits. In a tab of 200 by 60 the height allows 21, but a text 10 units wide
  // gets 168 / 10 = 16.8. The lower bound of 1 keeps an empty text from dividing by zero.
  float size = std::min(h * 0.35f, w * 0.84f / std::max(1.f, Canvas::TextWidth(text, 1, bold)));
  c.Text(text, {w / 2, h * 0.46f + size * 0.37f}, size, active ? Rgb(0xFFFFFF) : Rgb(0x4A3556), bold);
  return c;
}

// One of a column at the screen's left edge: a ribbon whose end leans, as the others there.
Canvas PaintSideTab(const std::string& text, Color color, bool active) {
  // The end leans by 64 * 0.36 = 23 from top to bottom. The stripe further down takes the same
  // lean to run parallel to it.
  constexpr float w = 216, h = 64, lean = h * 0.36f;
  Canvas c(w, h);
  Color from = active ? color : Rgb(0xFFFFFF), to = active ? Lerp(color, Rgb(0xB820C8), 0.45f) : Tone(color, 0.8f);
  c.Fill({{0, 0}, {w, 0}, {w - lean, h}, {0, h}}, Brush::Line({0, 0}, {w, h}, {{0.2f, from}, {1, to}}));
  c.Fill({{w - 10, 0}, {w - 7, 0}, {w - 7 - lean, h}, {w - 10 - lean, h}}, active ? Rgb(0xFFFFFF, 0.6f) : color.WithAlpha(0.55f));
  // What is left for the text is 216 - 23 - 12 - 40, about 141, so a text keeps the full size of
  // 17 up to some 8.3 units of width and shrinks beyond that.
  constexpr float left = 40, room = w - lean - 12 - left;
  float size = std::min(17.f, room / std::max(1.f, Canvas::TextWidth(text, 1, bold)));
  c.Text(text, {left + room / 2, h / 2 + size * 0.37f}, size, active ? Rgb(0xFFFFFF) : Rgb(0x4A3556), bold);
  return c;
}

// The tones of one rate design: light, main and dark make the rim and the edges, ground is what
// the inner plate is mixed from.
struct RateMetal {
  Color light, main, dark, ground;
};
// Designs count from 1; what lies outside 1 to 5 takes the nearest one, so 0 looks like 1.
static RateMetal MetalOf(int design) {
  const RateMetal metals[]{{Rgb(0xFBEBD2), Rgb(0xD3A678), Rgb(0x9A6A42), Rgb(0xF0CFA4)},
    {Rgb(0xFFD9B4), Rgb(0xD9904F), Rgb(0x9A5B2C), Rgb(0xF0B17C)}, {Rgb(0xFFFFFF), Rgb(0xB9C6DE), Rgb(0x6F7FA6), Rgb(0xA9B9DA)},
    {Rgb(0xFFF6C4), Rgb(0xF4B93A), Rgb(0xC77A16), Rgb(0xFFCF5C)}, {Rgb(0xFFE1F4), Rgb(0xFF7DBE), Rgb(0xA94BC8), Rgb(0xFF9BCB)}};
  return metals[std::clamp(design, 1, 5) - 1];
}
constexpr float rateWidth = 336, rateHeight = 208;
// Inset and corner radius add up to 60, so the corners of all plates turn around the same points
// and nested plates keep an even border. Insets have to stay below 60.
static Points RatePlate(float inset) { return Box(inset, inset, rateWidth - 2 * inset, rateHeight - 2 * inset, 60 - inset); }

Canvas PaintRateFrame(int design) {
  auto metal = MetalOf(design);
  Canvas c(rateWidth, rateHeight);
  c.Fill(RatePlate(8), Rgb(0x3A2048, 0.28f));
  // Blurs all that is on the canvas, so it must come while the shadow is the only thing there.
  c.Blur(5);
  auto rim = design == 5
    ? Brush::Line({0, 0}, {rateWidth, rateHeight},
        {{0, Rgb(0xFF8FC4)}, {0.25f, Rgb(0xFFD86E)}, {0.5f, Rgb(0x7FE3C0)}, {0.75f, Rgb(0x76BDFF)}, {1, Rgb(0xC08BFF)}})
    : Brush::Line({0, 0}, {rateWidth, rateHeight}, {{0, metal.light}, {0.35f, metal.main}, {0.6f, metal.light}, {1, metal.dark}});
  // Each plate covers all but the edge of the one before: 3 of dark from 8 to 11, 12 of rim up to
  // 23, then a thin line of 3 around the ground.
  c.Fill(RatePlate(8), metal.dark);
  c.Fill(RatePlate(11), rim);
  c.Fill(RatePlate(23), metal.dark.WithAlpha(0.75f));
  // A horizon is mirrored in it.
  auto pale = [&](float by) { return Lerp(metal.ground, Rgb(0xFFFFFF), by); };
  // Between 0.46 and 0.5, which is from about y 98 to 104, the white share drops from half to
  // 0.12. This short step makes the horizon; bring the stops apart and it becomes a plain
  // gradient.
  c.Fill(RatePlate(26), Brush::Down(26, rateHeight - 26, {{0, pale(0.85f)}, {0.46f, pale(0.5f)}, {0.5f, pale(0.12f)}, {1, pale(0.55f)}}));
  return c;
}
Canvas PaintRateFlash() {
  Canvas c(rateWidth, rateHeight);
  c.Outline(RatePlate(14), 12, Rgb(0xFFFFFF, 0.9f));
  // The glow is softened before the sparkles are drawn, which therefore keep sharp points.
  c.Blur(6);
  for (auto at : {Vec2{40, 36}, {300, 60}, {286, 176}, {60, 168}, {170, 14}}) c.Fill(Star(at, 20, 5, 4), Rgb(0xFFFFFF));
  return c;
}
Canvas PaintRateStar(int design) {
  auto metal = MetalOf(design);
  Canvas c(48, 48);
  auto star = Star({24, 25}, 21, 10.5f, 5);
  c.Outline(star, 7, metal.dark);
  c.Fill(star, Brush::Down(4, 46, {{0, Rgb(0xFFFBD8)}, {1, Rgb(0xFFC63A)}}));
  return c;
}
Canvas PaintRateStarBase(int design, int stars) {
  auto metal = MetalOf(design);
  Canvas c(240, 56);
  // Each star takes 48, the width of the picture from PaintRateStar, and 34 are left for the ends.
  // Three stars give 178, four give 226, which still lies within the canvas of 240.
  float width = 34.f + static_cast<float>(stars) * 48;
  auto ribbon = Box(120 - width / 2, 8, width, 40, 20);
  c.Fill(ribbon, metal.dark);
  c.Outline(ribbon, 3, metal.light);
  return c;
}
Canvas PaintRateInfo(int design) {
  auto metal = MetalOf(design);
  Canvas c(60, 60);
  c.Fill(Ellipse({30, 30}, 26, 26), Rgb(0xFFFFFF));
  c.Fill(Ellipse({30, 30}, 22, 22), metal.dark);
  c.Text("i", {30, 44}, 40, Rgb(0xFFFFFF));
  return c;
}

Canvas PaintHonor(const std::string& name, Color color, Glyph glyph, bool hasPlace) {
  constexpr float w = 360, h = 76;
  Canvas c(w, h);
  auto plate = Closed({{26, 8, true}, {w - 26, 8, true}, {w - 6, h / 2, true}, {w - 26, h - 8, true}, {26, h - 8, true}, {6, h / 2, true}});
  c.Outline(plate, 4, Brush::Line({0, 0}, {w, h}, {{0, Rgb(0xFFF2C0)}, {0.5f, Rgb(0xE8BC58)}, {1, Rgb(0xFFF2C0)}}));
  c.Fill(plate, Brush::Line({0, 0}, {w, h}, {{0, Tone(color, 0.08f)}, {1, Tone(Lerp(color, Rgb(0x8040D0), 0.3f), -0.08f)}}));
  c.Draw(PaintSmallGlyph(54, glyph, Tone(color, 0.35f)), {22, 11});
  LetterStyle style;
  style.edge = Tone(color, -0.5f);
  style.edgeWidth = 0.03f;
  style.bottom = Rgb(0xFFFFFF);
  // Both middles leave the word's left end at about 82, clear of the glyph: 178 - 97 = 81 and 207
  // - 125 = 82. With a place the word ends at 275 instead of 332.
  if (hasPlace) PaintWord(c, name, {178, 48.5f}, 30, style, 194);
  else PaintWord(c, name, {207, 48.5f}, 30, style, 250);
  return c;
}

Canvas PaintSkillStrip(int width, int height, const std::string& text, Color color, bool left) {
  Canvas c(width, height);
  // The sign of the lean mirrors the strip for the other side. At 26 it stays under the margin of
  // 30, so the corners keep 4 from the canvas edge. The colour fades out to the right on a left
  // strip and to the left on a right one.
  float w = (float)width, h = (float)height, lean = left ? 26.f : -26.f;
  Points band{{30 + lean, 6}, {w - 30 + lean, 6}, {w - 30 - lean, h - 6}, {30 - lean, h - 6}};
  c.Fill(band,
    Brush::Line({0, 0}, {w, 0},
      {{0, Tone(color, -0.35f).WithAlpha(left ? 0.95f : 0)}, {0.5f, Tone(color, -0.35f).WithAlpha(0.9f)},
        {1, Tone(color, -0.35f).WithAlpha(left ? 0 : 0.95f)}}));
  LetterStyle style;
  style.edge = style.outer = Tone(color, -0.8f);
  style.slant = 0.2f;
  style.bottom = Rgb(0xFFFFFF);
  PaintWord(c, text, {w / 2, h * 0.7f}, h * 0.58f, style, w * 0.86f);
  return c;
}

Canvas PaintSkillBase(int width, int height, Color color) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  Points band{{-10, h * 0.24f}, {w + 10, 4}, {w + 10, h * 0.76f}, {-10, h - 4}};
  c.Fill(band, Brush::Line({0, 0}, {w, h}, {{0, Tone(color, 0.35f)}, {0.5f, color}, {1, Tone(color, -0.2f)}}));
  // Holds until the function returns, so streaks, stars and the two edge lines all end at the
  // band.
  auto clip = c.Clip(band);
  for (int i = 0; i < 46; i++) {
    // Scattered without chance, so the base looks the same each time. 71 has no common factor with
    // 100, nor 47 with 90, so none of the 46 streaks shares its height or its place across with
    // another.
    float y = (i * 71 % 100) / 100.f * h, x = (i * 47 % 90) / 90.f * w;
    c.Ink({{x - 160, y + 9}, {x + 160, y - 9}}, 2.f + i % 5, Rgb(0xFFFFFF, 0.5f), 0, 0);
  }
  for (int i = 0; i < 14; i++)
    c.Fill(Star({(i * 83 % 100) / 100.f * w, (i * 57 % 100) / 100.f * h}, 8.f + i % 4 * 5, 4.f + i % 4 * 2.5f, 5, i * 31.f),
      Rgb(0xFFFFFF, 0.7f));
  c.Stroke({{-10, h * 0.24f + 7}, {w + 10, 11}}, 4, Rgb(0xFFFFFF, 0.9f));
  c.Stroke({{-10, h - 11}, {w + 10, h * 0.76f - 7}}, 4, Rgb(0xFFFFFF, 0.9f));
  return c;
}

// Cuts along the lower edge of the band in PaintSkillBase but leaves the top open. The edge is
// reckoned from the canvas, which must therefore be as large as the base, and the cut lasts as
// long as the caller keeps the returned state.
Canvas::State StandInBand(Canvas& c) {
  float w = (float)c.Width(), h = (float)c.Height();
  return c.Clip({{-10, -10}, {w + 10, -10}, {w + 10, h * 0.76f}, {-10, h - 4}});
}

Canvas PaintHomeFrame() {
  Canvas c(1136, 640);
  const Color paper = Rgb(0xFFFFFF, 0.95f), white = Rgb(0xFFFFFF), pink = Rgb(0xFC4B97), violet = Rgb(0xD632BF), ink = Rgb(0x4A3556);
  // A panel with its shadow 5 lower; sign and plus below take the middle of what they draw, while
  // this one takes the corner.
  auto plate = [&](float x, float y, float w, float h, float radius, const Brush& brush) {
    c.Fill(Box(x, y + 5, w, h, radius), Rgb(0x5B2D6E, 0.25f));
    c.Fill(Box(x, y, w, h, radius), brush);
  };
  auto sign = [&](Vec2 at, float size, Glyph glyph, Color color) {
    c.Draw(PaintSmallGlyph(static_cast<int>(size), glyph, color), at - Vec2{size / 2, size / 2});
  };
  auto plus = [&](Vec2 at) {
    c.Fill(Ellipse(at, 18, 18), Rgb(0xFFE3EF));
    c.Stroke({at - Vec2{7, 0}, at + Vec2{7, 0}}, 4, pink);
    c.Stroke({at - Vec2{0, 7}, at + Vec2{0, 7}}, 4, pink);
  };

  // The player, and what she has.
  for (auto [x, color] : {std::pair(348.f, pink), {338.f, white}, {333.f, pink}, {322.f, paper}})
    c.Fill({{0, 14}, {x, 14}, {x - 22, 76}, {0, 76}}, color);
  c.Fill(Ellipse({48, 44}, 36, 36), white);
  c.Fill(Ellipse({48, 44}, 33, 33), Brush::Line({20, 16}, {76, 72}, {{0, pink}, {1, violet}}));
  c.Text("LEVEL", {48, 34}, 14, white, bold);
  sign({48, 54}, 34, Glyph::Star, Rgb(0xFFD34A));
  c.Text("あなた", {98, 42}, 22, ink, bold, false);
  c.Text("EXP", {98, 64}, 15, pink, bold, false);
  c.Fill(Box(138, 54, 160, 9, 4.5f), Rgb(0xF3DCE8));
  // A bar drawn into the picture: 96 of 160, so it stands at 60 percent whatever the player has.
  c.Fill(Box(138, 54, 96, 9, 4.5f), pink);
  plate(356, 18, 236, 48, 24, paper);
  c.Fill(Ellipse({380, 42}, 17, 17), Rgb(0x1FB58A));
  sign({380, 42}, 28, Glyph::Bolt, white);
  c.Text("CP", {410, 45}, 21, ink, bold, false);
  c.Fill(Box(410, 51, 130, 6, 3), pink);
  plus({568, 42});
  plate(604, 18, 190, 48, 24, paper);
  sign({629, 42}, 40, Glyph::Gem, Rgb(0xFF6FA8));
  c.Text("コイン", {662, 50}, 20, ink, bold, false);
  plus({770, 42});

  // The round buttons.
  for (float x : {964.f, 1028.f, 1092.f}) plate(x - 28, 14, 56, 56, 28, paper);
  // The silhouette turns the many-coloured glyph into one flat pink, to match its neighbours. Its
  // corner at 946, 24 puts the middle at 964, 42, that of the first button.
  c.Draw(PaintSmallGlyph(36, Glyph::Dress, pink).Silhouette(pink), {946, 24});
  c.Fill(Ellipse({1028, 42}, 15, 9.5f), pink);
  c.Fill(Ellipse({1028, 42}, 6, 6), white);
  c.Fill(Ellipse({1028, 42}, 3, 3), pink);
  for (float y : {33.f, 42.f, 51.f}) c.Stroke({{1081, y}, {1103, y}}, 5, pink);
  struct Door {
    Glyph glyph;
    uint32_t color;
    const char* label;
  };
  float y = 124;
  for (auto& door :
    {Door{Glyph::Bell, 0xFFB938, "お知らせ"}, {Glyph::Gift, 0xFF7FA8, "プレゼント"}, {Glyph::Flag, 0xFF6A5C, "ミッション"}}) {
    plate(30, y - 28, 56, 56, 28, paper);
    sign({58, y}, 42, door.glyph, Rgb(door.color));
    c.Text(door.label, {58, y + 45}, 16, ink, bold, true, 5, paper);
    y += 84;
  }

  // The way to everything else.
  c.Fill({{0, 547}, {818, 547}, {784, 640}, {0, 640}}, pink);
  c.Fill({{0, 552}, {804, 552}, {772, 640}, {0, 640}}, white);
  // Four doors 186 apart stand at 103, 289, 475 and 661, short of the strip's slanted end.
  float x = 103;
  for (auto& door : {Door{Glyph::Heart, 0xFF6FA8, "アイドル"}, {Glyph::Book, 0x4FA8F5, "エピソード"}, {Glyph::Bag, 0xFF9440, "ショップ"},
         {Glyph::Star, 0xFFC93C, "ガチャ"}}) {
    sign({x, 572}, 70, door.glyph, Rgb(door.color));
    c.Text(door.label, {x, 626}, 21, ink, bold);
    x += 186;
  }
  c.Fill({{802, 500}, {1136, 500}, {1136, 640}, {752, 640}}, Brush::Line({752, 500}, {1136, 640}, {{0, pink}, {1, violet}}));
  c.Stroke({{812, 500}, {762, 640}}, 3, Rgb(0xFFFFFF, 0.7f));
  c.Fill(Ellipse({848, 574}, 42, 42), Rgb(0xFFFFFF, 0.28f));
  sign({848, 574}, 68, Glyph::Note, Rgb(0xFFD34A));
  c.Text("ライブ", {984, 582}, 46, white);
  c.Text("LET'S SING!", {984, 610}, 17, white, bold);
  return c;
}

Canvas PaintCombo(const std::string& name, int side) {
  Canvas c(480, 92);
  auto from = Rgb(side == 1 ? 0xFF4B96 : 0x5B46D8), to = Rgb(side == 1 ? 0xFF9A2E : 0xB04BE8);
  c.Fill({{34, 4}, {476, 4}, {446, 88}, {4, 88}}, Rgb(0xFFFFFF));
  c.Fill({{37, 9}, {469, 9}, {443, 83}, {11, 83}}, Brush::Line({0, 0}, {480, 92}, {{0.1f, from}, {1, to}}));
  c.Text("COMBO", {240, 28}, 15, Rgb(0xFFF2A8), bold);
  // Names up to about 11 units wide keep size 34; one of 19 units shrinks to 380 / 19 = 20.
  c.Text(name, {240, 67}, std::min(34.f, 380 / std::max(1.f, Canvas::TextWidth(name, 1, bold))), Rgb(0xFFFFFF), bold);
  return c;
}

}
