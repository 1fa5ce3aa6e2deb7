/*
 * Keeps every invitation as a record of colours, place, people and lettering, and turns these
 * records into named pictures for the album. The fixed records and one birthday record for each
 * idol are joined once, in auditions(), and a record's position there decides its file number.
 * visual() paints a record's scene once and keeps it, so the full picture, the banners and the
 * step pictures all show the same painting, while paintTitle letters the words separately. The
 * painting itself sits in callables handed to the album, and these hold references or pointers
 * into the cast, so the cast must outlive them.
 */
#include "Auditions.h"

#include "Lettering.h"
#include "Moments.h"
#include "People.h"
#include "Pieces.h"
#include <fmt/format.h>
#include <mutex>
#include <optional>

namespace World::Art {

namespace Auditions {

// The first three go unchanged to PaintTitleRow. arc also lifts the ribbon in paintTitle, and mark
// appears only around titles of size 80 and up.
struct Lettering {
  float slant, arc, hop;
  Glyph mark;
};

// The tables below fill this by position, so a new field belongs at the end with a default, as
// held has it. In the middle it would shift every value after it.
struct Audition {
  // small goes on the ribbon above the row of large. Both may be empty where only the scene is
  // painted, as in winterTitle.
  std::string small, large;
  uint32_t color, second;                      // of the title and the light
  Place place;
  // Multiplied over the blurred place as a gradient from top to bottom, so white, which Market has
  // for both, leaves the place's colours as they are.
  uint32_t above, below;                       // through which the place is seen
  Lettering lettering;
  const char *behind, *air, *close;            // pieces: in their places; all over the picture; too near to be sharp
  Outfit outfit;
  int dress;
  Company company;
  Glyph held = Glyph::None;                    // by whoever leads
};

// The order is part of the file names: the first record becomes number 001, the second 002.
// addSteps also takes its pictures from the record at index 1, so new records go at the end. There
// must stay fewer than a hundred, since addVisuals takes numbers above 100 for birthdays.
const std::vector<Audition> always{
  {"きらめき", "オーディション", 0xFF4F93, 0xFFB648, Place::Stage, 0xE08AD0, 0xFFB0B8, {0, 0.1f, 0, Glyph::Star},
    "Spot 180,-60 900 -24 #FF9AD0 / Spot 960,-60 900 24 #FFB0E0 / Rays 560,-120 1100 0 #FFFFFF", "Petals 26,10 #FFA8CC / Twinkles 9,13",
    "Petals 4,40 #FF9CC8", Outfit::Stage, 1,
    {1, Stance::Sing, Mood::Laugh,
      {.face = {705, 276},
        .size = 1.7f,
        .camera = {12, 14, 640},
        .lean = -8,
        .head = {20, 0, -8},
        .arms = "-Point Sing:884,356,110",
        .wind = {-22, 10},
        .friends = "9 Kindly Smile 425,205 1.2 14 -12 / 5 Heart Smile 1010,215 1.25 -14 14"}}},
  {"ステップアップ", "オーディション", 0x4F6BFF, 0x39D8FF, Place::Crowd, 0x6A70F0, 0xC080F0, {0.2f, 0, 0, Glyph::Bolt},
    "Comet 300,90 760 68 #7FC8FF / Comet 700,40 560 68 #C0A0FF / Rays 560,-120 1100 0 #A0C8FF", "Sparks 20,8 #8FE0FF / Twinkles 9,14",
    "Sparks 5,26 #7FD0FF", Outfit::Stage, 2,
    {7, Stance::Fight, Mood::Laugh,
      {.face = {715, 255},
        .size = 1.65f,
        .camera = {-10, 2, 800},
        .lean = -8,
        .head = {20, -4, -8},
        .arms = "-Point Eager:905,400,100",
        .wind = {-20, 0},
        .friends = "6 Hush Wink 455,290 1.3 12 -10 / 8 Heart Smile 1052,222 1.25 -14 12"}}},
  {"えらべる", "オーディション", 0xE04FC0, 0xFF9AD0, Place::Dream, 0xFFC8EC, 0xFFE4F8, {0, 0.06f, 0.6f, Glyph::Heart},
    "Rays 560,-120 1100 0 #FFFFFF", "Hearts 9,12 #FF8CC8 / Petals 14,10 #FFC0E0 / Twinkles 8,12", "Hearts 4,40 #FF9AD0", Outfit::Stage, 0,
    {10, Stance::Peace, Mood::Laugh,
      {.face = {700, 268},
        .size = 1.7f,
        .camera = {10, 6, 800},
        .lean = 9,
        .head = {-20, 0, 8},
        .arms = "-Point Heart",
        .friends = "3 Love Wink 425,200 1.05 12 -10 / 12 Dream Smile 985,290 1.4 -14 12"}}},
  {"くるくるルーレット", "オーディション", 0xFF7A1C, 0xFFD23C, Place::Festival, 0xB07AD8, 0xFFC0A0, {0, 0, 1, Glyph::Star},
    "Firework 560,40 260 #FFB040 / Firework 980,60 200 #FF6FA8 / Firework 220,60 190 #7FD8FF", "Confetti 34,7 #FF7AA0 / Twinkles 8,12",
    "Confetti 5,26 #FFB040", Outfit::Festival, 0,
    {11, Stance::Peace, Mood::Smile,
      {.face = {900, 272},
        .size = 1.75f,
        .camera = {-10, 8, 700},
        .lean = -8,
        .head = {-20, 0, -8},
        .arms = "-Point -Point",
        .wind = {10, 12},
        .friends = "2 Still Laugh 600,225 1.25 12 -8 / 7 Clasp Laugh 395,190 0.95 14 -6"}}},
  {"フレンドポイントで", "ごきんじょスカウト", 0x2FA060, 0xB8E04C, Place::Market, 0xFFFFFF, 0xFFFFFF, {0, 0, 0.6f, Glyph::Flag},
    "Rays 560,-120 1100 0 #FFF8D0", "Leaves 12,11 #8FD060 / Twinkles 7,12", "Leaves 4,40 #8FD060", Outfit::Casual, 0,
    {2, Stance::Peace, Mood::Laugh,
      {.face = {715, 255},
        .size = 1.65f,
        .camera = {10, 6, 800},
        .lean = -9,
        .head = {22, 0, -8},
        .arms = "-Point Peace:893,352,80",
        .friends = "4 Think Smile 405,275 1.3 12 -10 / 9 Still Smile 975,210 1.25 -14 12"}}},
  {"一日一回無料", "まいにちオーディション", 0x1E9AE0, 0x7FE0FF, Place::Sky, 0xD8ECFF, 0xFFFFFF, {0.1f, 0.08f, 0, Glyph::Note},
    "Rays 560,-120 1100 0 #FFFFFF", "Feathers 9,16 #E0F4FF / Notes 6,14 #FFFFFF / Twinkles 9,14", "Feathers 4,44 #FFFFFF", Outfit::Stage, 1,
    {12, Stance::Spread, Mood::Smile,
      {.face = {585, 285},
        .size = 1.7f,
        .camera = {10, 6, 800},
        .lean = -9,
        .head = {20, 2, -8},
        .arms = "Clasp Clasp",
        .friends = "8 Listen Smile 880,225 1.25 -12 8 / 5 Heart Smile 1060,195 0.95 -14 8"}}}};

// The title of the last days of the year.
const Audition winterTitle{"", "", 0x5A8CFF, 0xFFD890, Place::Snow, 0xDCE4FF, 0xFFF0F4, {}, "", "Flakes 26,9 #FFFFFF / Twinkles 8,12",
  "Flakes 5,30 #FFFFFF", Outfit::Winter, 0,
  {12, Stance::Peace, Mood::Laugh,
    {.face = {815, 262},
      .size = 1.65f,
      .camera = {-10, 6, 800},
      .lean = -6,
      .head = {-16, 0, -6},
      .arms = "-Point -Point",
      .wind = {-4, 2},
      .friends = "1 Still Laugh 520,290 1.25 12 -8 / 8 Clasp Smile 1075,235 1.2 -14 8"}}};

// Packs a colour as 0xRRGGBB for the records, without its alpha. Clamping comes first because a
// part above 1 would spill into its neighbour: 1.02 would give 260, which no longer fits into
// eight bits. Rounding makes 0.5 into 128.
uint32_t hexOf(Color color) {
  auto part = [](float value) { return static_cast<uint32_t>(std::lround(std::clamp(value, 0.f, 1.f) * 255)); };
  return part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}

// Everybody has one of her own around her birthday: two of her group are the first to come.
Audition birthdayOf(const Idol& idol, const Cast& cast) {
  // The search starts right after her and wraps around, which counts on ids beginning at 1 and
  // following the order of cast.idols. In a cast of twelve, idol 12 looks at index 12 % 12 = 0
  // first, and the eleven steps meet everybody but herself. Fewer than two others in her group
  // make friends.at() below throw.
  std::vector<int> friends;
  for (int i = 1; i < 12; ++i)
    if (auto& other = cast.idols[static_cast<size_t>(idol.id - 1 + i) % cast.idols.size()]; other.group == idol.group)
      friends.push_back(other.id);
  // Behind a tail of hair nobody would see their faces.
  int left = 430, right = 1000;
  // left and right are the x of the two friends' faces, and every tail moves them further out. A
  // single tail gives 366 and 1064, a twin one 302 and 1064, and several tails add up.
  for (auto& tress : idol.tresses) {
    if (tress.kind != TressKind::Tail) continue;
    left -= tress.twin ? 128 : 64;
    right += 64;
  }
  // Her main colour gives both the title's colour and, much lighter, the upper tint of the place.
  // The friends are written in the same text form as in the fixed records, so ReadFriends in
  // paintPeople can take them apart likewise.
  return {idol.FirstName() + "のお誕生日", "オーディション", hexOf(Tone(idol.main, -0.05f)), 0xFFC84A, Place::Dream,
    hexOf(Tone(idol.main, 0.55f)), 0xFFF4E8, {0, 0.08f, 0.4f, Glyph::Cake},
    "Rays 560,-120 1100 0 #FFFFFF / Balloon 150,150 70 #FF8FB8 / Balloon 262,76 56 #7FD0FF", "Confetti 34,7 #FF9AB8 / Twinkles 9,13",
    "Confetti 5,28 #FFC04A", Outfit::Stage, 0,
    {idol.id, Stance::Carry, Mood::Laugh,
      {.face = {715, 245},
        .size = 1.6f,
        .camera = {8, 8, 760},
        .lean = -5,
        .head = {14, 2, -7},
        .friends =
          fmt::format("{} Clasp Laugh {},215 1.15 12 -8 / {} Cheer Laugh {},215 1.1 -14 10", friends.at(0), left, friends.at(1), right)}},
    Glyph::Cake};
}
// Built on the first call from the cast given then; a later call with another cast still gets the
// first list. It never changes afterwards, so references to its elements stay valid, and visual()
// and the album's callables rely on that.
const std::vector<Audition>& auditions(const Cast& cast) {
  static const auto all = [&] {
    auto all = always;
    for (auto& idol : cast.idols) all.push_back(birthdayOf(idol, cast));
    return all;
  }();
  return all;
}

// ---- the picture over the whole screen

// What fills the air is made for cards: three of them side by side cover the picture.
void paintAir(Canvas& c, const char* pieces, uint64_t seed, Vec2 face, float clear) {
  // The step places the last card flush with the right edge: twice the step plus one card's scaled
  // width is exactly sceneWidth.
  constexpr float scale = static_cast<float>(sceneHeight) / cardHeight, step = (sceneWidth - cardWidth * scale) / 2;
  for (int i = 0; i < 3; i++) {
    auto placed = c.Place({i * step, 0}, scale);
    // The seed grows with every piece on every card, so the three cards don't repeat one another.
    // face and clear are converted into the card's own measure: with a step of 400 and a scale of
    // 2, a face at x 700 is at 150 on the second card, and a clear of 300 becomes 150.
    for (auto& piece : ReadPieces(pieces)) PaintPiece(c, piece, {++seed, (face - Vec2{i * step, 0}) / scale, clear / scale, {}});
  }
}

// The place is blurred before anything else is laid on it, so the pieces, the glow and the bokeh
// stay out of that blur. The title's colour doubles as the seed, so the scattering is repeatable,
// but a new colour may rearrange it too.
void paintGround(Canvas& c, const Audition& a) {
  c.Draw(PaintPlace(a.place, Rgb(a.color)), {-60, -40}, 1.08f);
  c.Blur(2.5f);
  c.FillAll(Brush::Down(0, sceneHeight, {{0, Rgb(a.above)}, {1, Rgb(a.below)}}), Blend::Multiply);
  {
    // The coordinates of the pieces count from screenCorner, not from the corner of the larger
    // scene. The braces end this placement before the glow, which adds screenCorner by itself.
    auto placed = c.Place(screenCorner);
    PaintPieces(c, a.behind, {.seed = a.color});
  }
  c.Glow(screenCorner + Vec2{450, 290}, 460, 420, Tone(Rgb(a.second), 0.5f).WithAlpha(0.7f), Blend::Screen);
  Bokeh(c, a.color, 14, 10, 40, {Rgb(0xFFFFFF), Tone(Rgb(a.color), 0.5f), Tone(Rgb(a.second), 0.5f)}, 0.22f);
}

// Lights the company by its place and sets it into the scene. Positions in the framing count from
// screenCorner, so the leader's face and those of her friends are shifted by it before StandIn
// gets them.
void paintPeople(Canvas& c, const Audition& a, const Cast& cast) {
  auto light = LightOf(a.place, Rgb(a.color));
  // The place's air is taken more than halfway to white and its shade halfway to a pale violet, so
  // that a strongly coloured place tints the people without drowning their own colours.
  Form::Lamp lamp{.from = {light.from.x, light.from.y, 0.4f},
    .air = Lerp(light.air, Rgb(0xFFFFFF), 0.6f),
    .shade = Lerp(Rgb(0xC8B8EC), light.shade, 0.5f),
    .rim = light.rim,
    .back = light.back.WithAlpha(0.7f)};
  auto people = PaintCompany(a.company, cast, {.outfit = a.outfit, .prop = a.held, .dress = a.dress}, lamp);
  auto friends = ReadFriends(a.company.framing.friends);
  for (auto& one : friends) one.face += screenCorner;
  StandIn(people, c, lamp.from, a.company.framing.face + screenCorner, light, friends);
  {
    // A copy of the people, filled with the colour of the light and blurred, becomes a glow around
    // them. It has to be drawn before the people, or it would lie over their faces.
    Canvas::Finer coarse(0.4f);
    auto halo = people.Scaled(sceneWidth, sceneHeight);
    halo.FillAll(Tone(Rgb(a.second), 0.5f), Blend::Inside);
    halo.Blur(22);
    c.Draw(halo, {}, 1, 0.5f, Blend::Screen);
  }
  c.Draw(people);
}

// Paints from back to front: ground and air, people, things close to the eye, and last a soft veil
// over it all. Each Finer lasts until its closing brace; ground and close things are soft anyway
// and get a smaller one than the people.
Canvas paintVisual(const Audition& a, const Cast& cast) {
  Canvas::Finer finer(1.1f);
  Canvas c(sceneWidth, sceneHeight);
  {
    Canvas::Finer coarse(0.8f);
    Canvas ground(sceneWidth, sceneHeight);
    paintGround(ground, a);
    paintAir(ground, a.air, 5, {}, 0);
    c.Draw(ground);
  }
  paintPeople(c, a, cast);
  Vec2 face = a.company.framing.face + screenCorner;
  {
    Canvas::Finer coarse(0.5f);
    Canvas close(sceneWidth, sceneHeight);
    // Here the leader's face and a distance of 300 go along, whereas the air behind the people is
    // painted with neither.
    paintAir(close, a.close, 9, face, 300);
    close.Blur(5);
    c.Draw(close);
  }
  // The veil is a blurred copy of the finished picture, so it must come after everything else.
  // Overlay deepens the contrast softly, and the faint Screen lets bright parts bleed a little.
  Canvas::Finer coarse(0.5f);
  auto soft = c.Scaled(sceneWidth, sceneHeight);
  soft.Blur(16);
  c.Draw(soft, {}, 1, 0.2f, Blend::Overlay);
  c.Draw(soft, {}, 1, 0.04f, Blend::Screen);
  return c;
}

// The banner is cut out of it.
const Canvas& visual(const Audition& a, const Cast& cast) {
  // once_flag can be neither copied nor moved, so the vector gets its full size at once and must
  // never grow.
  struct Kept {
    std::once_flag once;
    std::optional<Canvas> picture;
  };
  static std::vector<Kept> all(auditions(cast).size());
  // The index comes from the address, so a must be an element of auditions(cast) itself. A copy of
  // a record, or winterTitle, would give a meaningless index.
  auto& kept = all[static_cast<size_t>(&a - auditions(cast).data())];
  // Callers from several threads may ask for the same picture: one paints and the others wait for
  // it. Should the painting throw, the flag stays unset and the next caller tries again.
  std::call_once(kept.once, [&] { kept.picture = paintVisual(a, cast); });
  return *kept.picture;
}

// ---- its title

void paintTitle(Canvas& c, const Audition& a, Vec2 at, float size, float widest) {
  // at is the middle of the title's foot, and all else is measured by the height the row really
  // got. For a height of 100 and an arc of 0.1 the ribbon is 46 high and placed 56 - 37.72 = 18.28
  // above the row's top, so a stronger arc pushes it up.
  auto& l = a.lettering;
  Color color = Rgb(a.color), second = Rgb(a.second);
  auto [high, top] = PaintTitleRow(c, a.large, at, size, widest, {color, second, l.slant, l.arc, l.hop});
  float small = high * 0.46f;
  PaintRibbon(c, a.small, {at.x, at.y - top - high * (0.46f + l.arc) + small * 0.82f}, small, color);
  constexpr float roomForMarks = 80;
  // The logo's 112 gets its marks, while the banners' 42 goes without, as they would be mere
  // specks there.
  if (size < roomForMarks) return;
  for (auto [x, up, grown] : {std::tuple{-0.49f, 1.3f, 0.34f}, {0.49f, 1.24f, 0.26f}, {0.52f, 0.02f, 0.2f}}) {
    auto mark = PaintSmallGlyph(64, a.lettering.mark, Tone(second, 0.2f));
    // x and up give the middle of each mark, and grown is half its width, both in terms of the
    // title. At a height of 100, grown 0.34 makes the 64 wide glyph 68 wide, so it starts 34 left
    // of its middle.
    c.Draw(mark, Vec2{at.x + x * std::min(widest, size * 9) - high * grown, at.y - high * (up + grown)}, high * grown * 2 / 64);
  }
}

void addVisuals(Album& album, const Cast& cast) {
  for (auto& a : auditions(cast)) {
    auto place = static_cast<size_t>(&a - auditions(cast).data());
    // The fixed records count from 1, the birthdays from 100 plus the idol's id: the first record
    // is 001 and the birthday of idol 7 is 107.
    auto number = place < always.size() ? place + 1 : 100 + static_cast<size_t>(a.company.idol);
    // The kept painting is shared with the banners and steps, so the album gets a copy of its own.
    album.Add(fmt::format("gacha_visual_{:03}.jpg", number), [&] { return visual(a, cast).Copy(); });
    album.Add(fmt::format("gacha_logo_{:03}.png", number), [&] {
      Canvas c(640, 252);
      paintTitle(c, a, {320, 214}, 112, 584);
      return c;
    });
    auto paintBanner = [&](float height) {
      constexpr float scale = 0.46f;            // as much as shows whole heads above its title
      Canvas c(600, static_cast<int>(height));
      // The point 8,30 past screenCorner lands in the banner's upper left corner. At 0.46 the 600
      // pixels show about 1304 of the scene's width, and the lowest 120 are darkened so that the
      // title can be read.
      c.Draw(visual(a, cast), (screenCorner + Vec2{8, 30}) * -scale, scale);
      c.FillAll(
        Brush::Down(height - 120, height, {{0, Tone(Rgb(a.color), -0.4f).WithAlpha(0)}, {1, Tone(Rgb(a.color), -0.4f).WithAlpha(0.7f)}}));
      paintTitle(c, a, {300, height - 24}, 42, 340);
      return c;
    };
    album.Add(fmt::format("gacha_banner_{:03}.jpg", number), [=] { return paintBanner(270); });
    // The closure is copied together with its references, which point to the cast and to a kept
    // record instead of to locals of this loop.
    if (number > 100) album.Add(fmt::format("home_banner_gacha_{}.jpg", number), [=] { return paintBanner(240); });      // birthdays
  }
}

// What the steps of the second one bring.
void addSteps(Album& album, const Cast& cast) {
  struct Step {
    Vec2 from;                                 // what is seen of its picture
    float scale;
    const char *name, *text, *price;
    uint32_t color;
  };
  int number = 0;
  for (auto& s : {Step{{850, 40}, 0.86f, "Step1", "5人と出会う", "はじめはおためし価格！", 0xFF8A3C},
         {{520, 78}, 0.86f, "Step2", "11人と出会う", "ひとりはゴールド以上！", 0xF0508C},
         {{300, 30}, 0.58f, "Step3", "11人と出会う", "ひとりはかならずプラチナ！", 0x7A5CF0},
         {{130, 150}, 0.95f, "StepEx", "ひとりと出会う", "プラチナが、もうひとり！", 0x1FA98C}}) {
    ++number;
    // The step is copied because the list it comes from ends with the loop. The number is already
    // in the name by then, so the order of the steps decides it.
    album.Add(fmt::format("gacha_step_002_{}.png", number), [&cast, s] {
      Color color = Rgb(s.color);
      Canvas c(860, 224), group(400, 224);
      c.FillAll(Brush::Line({0, 0}, {860, 224}, {{0, Tone(color, 0.25f)}, {1, color}}));
      for (int i = -3; i < 18; i++)
        c.Fill({{i * 50.f, 0}, {i * 50.f + 24, 0}, {i * 50.f - 70, 224}, {i * 50.f - 94, 224}}, Rgb(0xFFFFFF, 0.12f));
      // from counts from screenCorner like the faces of the company. The first step thus shows 465
      // by 260 of the scene from 850,40, and the friend at 1052,222 appears at about 174,157.
      group.Draw(visual(auditions(cast)[1], cast), (screenCorner + s.from) * -s.scale, s.scale);
      // Erases the left 70 pixels, fully at the edge and fading to nothing, so that the group
      // melts into the stripes. That needs a canvas of its own, as on c it would erase the ground
      // as well.
      group.FillAll(Brush::Line({0, 0}, {70, 0}, {{0, Rgb(0x000000, 1)}, {1, Rgb(0x000000, 0)}}), Blend::Erase);
      c.Draw(group, {460, 0});
      LetterStyle style{.edge = Tone(color, -0.35f), .outer = Rgb(0xFFFFFF)};
      PaintWord(c, s.name, {126, 92}, 62, style, 196);
      PaintWord(c, s.text, {330, 90}, 34, style, 200);
      PaintWord(c, s.price, {238, 176}, 40, style, 420);
      return c;
    });
  }
}

// Among whom the third one lets choose.
void addGuests(Album& album, const Cast& cast) {
  album.Add("gacha_guests_003.png", [&] {
    Canvas c(952, 168);
    c.Fill(Box(0, 0, 952, 168, 44), Rgb(0xFFFFFF, 0.94f));
    // A margin of 20 on both sides leaves 912 to share. Twelve idols get 76 each, so their discs
    // of 78 just overlap.
    float step = 912.f / static_cast<float>(cast.idols.size()), x = 20;
    for (auto& idol : cast.idols) {
      auto face = PaintFace(idol, 72, 72, idol.id % 3 ? Mood::Smile : Mood::Laugh);
      Vec2 middle{x + step / 2, 114};
      c.Fill(Ellipse(middle, 39, 39), idol.main);
      // The face is cut to a radius of 35 on a disc of 39, which leaves a ring of 4 in her colour.
      // The clip ends with each turn of the loop, so the next disc is whole again.
      auto clip = c.Clip(Ellipse(middle, 35, 35));
      c.Draw(face, middle - Vec2{36, 36});
      x += step;
    }
    c.Text("このなかから、ひとり！", {476, 52}, 36, Rgb(0xB03A90));
    return c;
  });
}

// What a button of theirs promises, in a bubble over it.
void addPromises(Album& album) {
  struct Promise {
    const char *name, *text;
    uint32_t color;
  };
  for (auto& p : {Promise{"gold", "ゴールド以上！", 0xF0A020}, {"platinum", "プラチナ確定！", 0x6A7CF0}, {"free", "無料！", 0x2FB070},
         {"chosen", "えらべる！", 0xE05CB8}, {"paid_coin_limited", "有償限定", 0x5A4A78}})
    album.Add(fmt::format("gacha_balloon_{}.png", p.name), [=] {
      Canvas c(148, 46);
      Color color = Rgb(p.color);
      // The tail begins at 31, one above the bubble's foot at 32, so the two join without a seam.
      Points bubble = Box(10, 6, 128, 26, 13), tail{{68, 31}, {80, 31}, {74, 39}};
      for (auto& part : {bubble, tail}) c.Fill(part, Tone(color, -0.12f));
      PaintWord(c, p.text, {74, 25}, 16, {.edge = Tone(color, -0.12f)}, 122);
      return c;
    });
}

// How the show announces her: in the metal of her card, edged with her own colour.
Canvas paintName(const Idol& idol, Color metal) {
  Canvas c(600, 180);
  constexpr float size = 92, left = 18, foot = 106;
  auto letters = Canvas::Letters(idol.name, size, heavy, 2);
  std::vector<Points> lines;
  // Only shrinks: a name 700 wide is scaled by 0.8 to 560, while a shorter one keeps its size. The
  // rest of the width is room for the outlines.
  float fit = std::min(1.f, 560 / Canvas::TextWidth(idol.name, size, heavy, 2));
  for (auto& letter : letters)
    for (auto& line : letter) lines.push_back(Move(line, {left, foot}, fit));
  auto lower = lines;
  for (auto& line : lower) line = Move(line, {0, 6});
  Color deep = Tone(idol.main, -0.5f);
  // The order matters: first the shadow, 6 lower, then the wide white edge, the narrower dark one
  // and the letters. Each covers the middle of the one before and leaves its rim.
  c.Outline(lower, 22, Rgb(0x140626, 0.34f));
  c.Outline(lines, 20, Rgb(0xFFFFFF));
  c.Outline(lines, 11, deep);
  // The sudden drop in lightness between 0.44 and 0.5 is what makes the letters look like polished
  // metal.
  auto face = Brush::Down(foot - size * 0.86f, foot + 8,
    {{0, Rgb(0xFFFFFF)}, {0.44f, Tone(metal, 0.72f)}, {0.5f, Tone(metal, 0.3f)}, {0.8f, Tone(metal, 0.66f)}, {1, Rgb(0xFFFFFF)}});
  c.Fill(lines, face);
  c.Text(Capitals(idol.english), {left, 158}, 27, Rgb(0xFFFFFF), bold, false, 7, deep, 5);
  return c;
}

// Four names for each singer, one per metal. The callable keeps only the pointer to her.
void addNames(Album& album, const Cast& cast) {
  for (auto* singer : cast.Singers())
    for (auto [letter, metal] : {std::pair{'B', 0xC47A42u}, {'S', 0xB4AECBu}, {'G', 0xF0A21Cu}, {'P', 0xA860F8u}})
      album.Add(
        fmt::format("Gacha_CharaName_{}_{:03}.png", letter, singer->id), [singer, metal] { return paintName(*singer, Rgb(metal)); });
}

}

void AddAuditions(Album& album, const Cast& cast) {
  // Painted directly and not through visual(), because winterTitle is no element of auditions().
  // It has no words, so no title is lettered for it either.
  album.Add("title_winter.jpg", [&] { return Auditions::paintVisual(Auditions::winterTitle, cast); });
  Auditions::addVisuals(album, cast);
  Auditions::addSteps(album, cast);
  Auditions::addGuests(album, cast);
  Auditions::addPromises(album);
  Auditions::addNames(album, cast);
}

}
