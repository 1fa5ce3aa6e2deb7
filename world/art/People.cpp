/*
 * Turns idols into finished pictures: cards, posters, stickers, fittings, standing figures and
 * groups. Most painters fill a Pose, work out the face's place and the scale from the picture's
 * size, and have PaintFigure make the figure, which is then laid over a ground. Where twins appear
 * together in such a picture, paintOneOrBoth or PaintStanding paints one over the other. Stickers
 * go on through cutOut for their paper rim. A standing figure and its separate face share head
 * pose, place and scale, so these must change together. Groups and companies are built as persons
 * in space and rendered in one go.
 */
#include "People.h"

#include "Album.h"
#include "Glyphs.h"
#include "Lettering.h"
#include "Moments.h"
#include "world/form/Person.h"
#include <iterator>
#include <span>

namespace World::Art {

namespace {

void ground(Canvas& c, const Idol& idol) {
  float w = (float)c.Width(), h = (float)c.Height();
  Color light = Lerp(idol.main, Rgb(0xFFFFFF), 0.45f);
  c.FillAll(Brush::Line({0, 0}, {w, h}, {{0, Tone(light, 0.55f)}, {1, light}}));
  float step = std::max(24.f, w * 0.2f);
  // Both loops run past the edge by up to a step, so that motifs cut by the right and lower edges
  // are painted too.
  for (int y = 0; y * step * 0.8f < h + step; y++) {
    for (int x = 0; x * step < w + step; x++) {
      Vec2 p{x * step + (y % 2 ? step / 2 : 0), y * step * 0.8f};
      Color white = Rgb(0xFFFFFF, 0.6f);
      float s = step * 0.24f;
      c.Fill(idol.group == 1 ? Star(p, s, s * 0.5f, 5) : idol.group == 2 ? Star(p, s, s * 0.25f, 4) : Heart(p, s * 0.8f), white);
    }
  }
}

}

namespace {

// Twins share the room of one: the first has the right half of it, and the other does the same the other way round.
Canvas paintOneOrBoth(int width, int height, const Idol& idol, const Pose& pose, Shot shot,
  const Light& light = Lamp(Rgb(0xFFFFFF), Rgb(0xC8B4F0)), Vec2 from = {-0.6f, -0.7f}) {
  // Twins are painted at 0.76 of the scale and 0.21 of the width to either side of the given
  // place: at a width of 400, the other one 84 to the left and the idol 84 to the right.
  if (!idol.twin) return PaintFigure(width, height, idol, pose, shot, light, from);
  constexpr float aside = 0.21f, smaller = 0.76f;
  Pose other = pose;
  other.mirrored = !pose.mirrored;
  other.head.turn = -pose.head.turn;
  other.head.tilt = -pose.head.tilt;
  Vec2 way{aside * static_cast<float>(width), 0};
  shot.scale *= smaller;
  // The exchange returns the old place while it moves the shot to the left, so `at` still holds
  // the middle when the right place is worked out from it.
  auto at = std::exchange(shot.at, shot.at - way);
  auto c = PaintFigure(width, height, *idol.twin, other, shot, light, from);
  shot.at = at + way;
  c.Draw(PaintFigure(width, height, idol, pose, shot, light, from));
  return c;
}

}

Canvas PaintFace(const Idol& idol, int width, int height, Mood mood, bool named) {
  // Painted at twice the size and scaled down at the end, which smooths the edges. The measures
  // below count in the doubled size.
  Canvas c(width * 2, height * 2);
  float w = width * 2.f, h = height * 2.f;
  ground(c, idol);
  Pose pose;
  pose.outfit = Outfit::Stage;
  pose.head.mood = mood;
  pose.head.turn = idol.id % 2 ? 14.f : -14.f;
  pose.head.tilt = idol.id % 2 ? 6.f : -6.f;
  // With a name the face moves up from 0.52 to 0.43 of the height, as the band takes the lowest
  // 0.23.
  auto figure = paintOneOrBoth(width * 2, height * 2, idol, pose, {{w / 2, h * (named ? 0.43f : 0.52f)}, w / 318});
  auto halo = figure.Silhouette(Rgb(0xFFFFFF));
  halo.Blur(w * 0.02f);
  c.Draw(halo);
  c.Draw(figure);
  if (named) {
    float band = h * 0.23f;
    c.Fill(Box(0, h - band, w, band), Brush::Line({0, h - band}, {w, h}, {{0, idol.main}, {1, Tone(idol.main, -0.12f)}}));
    c.Fill(Box(0, h - band, w, band * 0.07f), Rgb(0xFFFFFF, 0.9f));
    LetterStyle style;
    style.edge = Tone(idol.main, -0.35f);
    style.edgeWidth = 0.06f;
    style.bottom = Rgb(0xFFFFFF);
    PaintWord(c, idol.FirstName(), {w / 2, h - band * 0.24f}, band * 0.72f, style, w * 0.86f);
  }
  c.Outline(Box(0, 0, w, h), w * 0.045f, Rgb(0xFFFFFF));
  return c.Scaled(width, height);
}

Canvas PaintBanner(const Idol& idol, int width, int height) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  ground(c, idol);
  c.Fill(
    {{w * 0.38f, 0}, {w, 0}, {w, h}, {w * 0.2f, h}}, Brush::Line({w * 0.3f, 0}, {w, 0}, {{0, idol.main}, {1, Tone(idol.main, 0.35f)}}));
  Pose pose;
  pose.head.mood = Mood::Smile;
  pose.head.turn = -20;
  pose.head.tilt = -6;
  float scale = h / 182;
  auto figure =
    PaintFigure(width, height, idol, pose, {{w * 0.66f, h * 0.46f}, scale}, Lamp(Rgb(0xFFFFFF), Tone(idol.main, -0.2f)), {-0.7f, -0.7f});
  c.Draw(figure);
  return c;
}

Canvas PaintWallpaper(const Idol& idol, int width, int height) {
  constexpr int size = 128, step = 150;
  Canvas c(width, height), stamp(size, size);
  {
    auto face = PaintFace(idol, size, size, Mood::Laugh);
    face.FillAll(Tone(idol.main, 0.3f).WithAlpha(0.5f), Blend::Inside);
    // The clip ends with this block, so the ring below is drawn whole. With radius 58 and width 5
    // it covers the clip's edge at 56.
    auto clip = stamp.Clip(Ellipse({size / 2, size / 2}, 56, 56));
    stamp.Draw(face);
  }
  stamp.Stroke(Ellipse({size / 2, size / 2}, 58, 58), 5, Rgb(0xFFFFFF));
  for (int row = 0; row * step < height + step; row++)
    for (int i = 0; i * step < width + step; i++) {
      Vec2 at{static_cast<float>(i * step + row % 2 * step / 2), static_cast<float>(row * step) + 40};
      {
        // The tilt lasts until `placed` goes out of scope; the small shape between two stamps is
        // painted after that and stays upright.
        auto placed = c.Place(at, 1, row % 2 ? -12.f : 12.f);
        c.Draw(stamp, Vec2{-size / 2, -size / 2});
      }
      Vec2 between = at + Vec2{step / 2, 0};
      c.Fill(idol.group == 3 ? Heart(between, 12) : Star(between, 14, idol.group == 1 ? 7 : 4, idol.group == 1 ? 5 : 4), Rgb(0xFFFFFF));
    }
  return c;
}

Canvas PaintPoster(const Idol& idol, int width, int height) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  // The box is higher than the canvas, so its lower corners lie outside and only the upper ones
  // come out round. It has to live as long as the poster is being painted.
  auto sheet = c.Within(Box(0, 0, w, h * 1.2f, w * 0.115f));
  c.FillAll(Brush::Line({0, 0}, {w, h}, {{0, Tone(idol.main, 0.76f)}, {0.6f, Tone(idol.main, 0.42f)}, {1, Tone(idol.main, 0.12f)}}));
  // Stripes move left by 0.4 of the width on their way down, so some must start beyond the right
  // edge to fill the lower corner: i = 6 starts at 1.2 and ends at 0.8.
  for (int i = -2; i < 9; i++) {
    float x = i * w * 0.2f;
    c.Fill({{x, 0}, {x + w * 0.09f, 0}, {x - w * 0.31f, h}, {x - w * 0.4f, h}}, Rgb(0xFFFFFF, 0.13f));
  }
  for (int i = 0; i < 9; i++) {
    // The remainders scatter the motifs without dice, the same on each poster: i = 2 gives 74 and
    // 26, so 0.82 of the width and 0.31 of the height.
    Vec2 at{w * (0.08f + (i * 37 % 90) * 0.01f), h * (0.05f + (i * 53 % 80) * 0.01f)};
    float size = w * (0.02f + i % 3 * 0.014f);
    c.Fill(idol.group == 1 ? Star(at, size, size * 0.5f, 5, i * 20.f)
        : idol.group == 2  ? Star(at, size * 1.2f, size * 0.35f, 4)
                           : Heart(at, size),
      Rgb(0xFFFFFF, 0.8f));
  }
  Pose pose;
  pose.stance = idol.stand == Stance::Snack ? idol.greet : idol.stand;           // her name would hide what she eats
  pose.head.mood = idol.id % 3 ? Mood::Smile : Mood::Laugh;
  pose.head.turn = idol.headTurn;
  pose.head.tilt = idol.headTilt;
  // At 158 centimetres the face lies at 0.385 of the height; at 168 it lies 10 * 0.004 = 0.04
  // further up, at 0.345.
  auto figure = paintOneOrBoth(width, height, idol, pose, {{w * 0.5f, h * 0.385f + (158 - idol.centimetres) * h * 0.004f}, h / 412},
    Lamp(Rgb(0xFFFDF2), Tone(idol.main, 0.1f)), {-0.7f, -0.7f});
  auto halo = figure.Silhouette(Tone(idol.main, -0.35f));
  halo.Blur(w * 0.03f);
  c.Draw(halo, {w * 0.02f, h * 0.015f}, 1, 0.4f);
  c.Draw(figure);
  c.FillAll(Brush::Down(h * 0.64f, h * 0.86f, {{0, idol.main.WithAlpha(0)}, {1, Tone(idol.main, -0.14f).WithAlpha(0.8f)}}));
  // Without a space `find` gives npos, and `substr` then keeps the whole name.
  auto latin = Capitals(idol.english.substr(0, idol.english.find(' ')));
  // The width at size 1 tells how far a long name has to shrink to fit into 0.84 of the poster: a
  // width of 5.6 gives 0.15 of w, while names up to 3.36 keep 0.25.
  float size = std::min(w * 0.25f, w * 0.84f / Canvas::TextWidth(latin, 1));
  PaintWord(c, latin, {w / 2, h * 0.85f}, size,
    {.bottom = Tone(idol.main, 0.72f), .edge = Tone(idol.main, -0.42f), .edgeWidth = 0.09f, .slant = 0.14f});
  return c;
}

Canvas PaintName(const Idol& idol, int width, int height, Color edge, bool bright) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  LetterStyle style;
  style.edge = edge;
  style.outer = Rgb(0xFFFFFF, 0.95f);
  if (bright) {
    style.top = Rgb(0xFFF9D8);
    style.bottom = Rgb(0xFFD36A);
  }
  PaintWord(c, idol.name, {w / 2, h * 0.6f}, h * 0.5f, style, w * 0.86f);
  LetterStyle latin;
  // So small that only dark letters on white can be read.
  latin.top = latin.bottom = Tone(edge, -0.35f);
  latin.edge = Rgb(0xFFFFFF);
  latin.edgeWidth = 0.2f;
  latin.font = bold;
  PaintWord(c, Capitals(idol.english), {w / 2, h * 0.88f}, h * 0.19f, latin, w * 0.8f);
  return c;
}

Canvas PaintLittle(const Idol& idol, int width, int height, Stance stance, Mood mood, Outfit outfit) {
  Pose pose;
  pose.small = true;
  pose.stance = stance;
  pose.head.mood = mood;
  pose.outfit = outfit;
  // Twins are 0.76 as large, so their faces go lower to keep the feet level: with feet 0.58 of the
  // height below a single face, 0.33 + 0.58 and 0.47 + 0.76 * 0.58 both come to 0.91.
  float face = idol.twin ? 0.47f : 0.33f;                                        // on the same ground
  return paintOneOrBoth(width, height, idol, pose, {{width / 2.f, height * face}, height / 1130.f});
}

namespace {

// Each of a group stands in another way; the second group does so mirrored.
constexpr Stance fittingWays[]{Stance::Curtsy, Stance::Ease, Stance::Love, Stance::Still};
constexpr int waysToStand = std::size(fittingWays);

Canvas paintFitting(Look look, Pose pose) {
  // `look` is a copy, so the idol herself keeps her measures.
  look.tall = look.build = look.shoulders = look.hips = 1;          // the shop has one size
  return PaintFigure(fittingWidth, fittingHeight, look, pose, {{fittingWidth / 2.f, fittingHeight * 0.138f}, fittingHeight / 1270.f});
}

}

Canvas PaintFitting(const Idol& idol, Pose::Show show) {
  // Ids count from 1: 1 to 4 take the ways in turn, 5 to 8 take them mirrored, and 9 starts over.
  // Id 6 gives place 5, so way 1, mirrored.
  int place = idol.id - 1;
  return paintFitting(idol, {.stance = fittingWays[place % waysToStand], .show = show, .mirrored = place / waysToStand % 2 == 1});
}

Canvas PaintShopDress(const Look& dress, int coloring) {
  // One cell for each way to stand, side by side in the order of `fittingWays`.
  Canvas c(fittingWidth * waysToStand, fittingHeight);
  for (float x = 0; auto stance : fittingWays) {
    c.Draw(paintFitting(dress, {.stance = stance, .show = Pose::Show::Clothes, .dress = coloring}), {x, 0});
    x += fittingWidth;
  }
  return c;
}

namespace {

// How far each dot is from the next one that is `in`, measured along eight ways.
std::vector<float> distancesTo(const std::vector<char>& in, int width) {
  // `in` has to hold whole rows of `width` dots. If none of them is in, all distances stay at 1e6.
  int height = static_cast<int>(in.size()) / width;
  std::vector<float> far(in.size());
  for (size_t i = 0; i < in.size(); i++) far[i] = in[i] ? 0 : 1e6f;
  // Going forwards, a dot learns from its left neighbour and the three above; going backwards,
  // from the right one and the three below. Both passes are needed to reach all directions. A
  // straight step counts 1 and a slanting one 1.414, so 3 across and 2 down make 3.83, a little
  // more than the true 3.61.
  auto pass = [&](int from, int step) {
    int last = static_cast<int>(in.size()) - 1 - from;
    for (int i = from; i != last + step; i += step) {
      int x = i % width, y = i / width;
      for (auto [dx, dy] : {std::pair{-step, 0}, {-step, -step}, {0, -step}, {step, -step}})
        if (x + dx >= 0 && x + dx < width && y + dy >= 0 && y + dy < height)
          far[i] = std::min(far[i], far[i + dy * width + dx] + (dx && dy ? 1.414f : 1));
    }
  };
  pass(0, 1);
  pass(static_cast<int>(in.size()) - 1, -1);
  return far;
}

// What can be reached from the edge of the sheet over dots that are `free`.
std::vector<char> outside(const std::vector<char>& free, int width) {
  std::vector<char> out(free.size());
  // The search starts at dot 0 alone, so that dot has to be free or nothing is reached; the margin
  // in `cutOut` sees to it. A stack of its own spares a deep recursion on large sheets.
  std::vector<int> open{0};
  while (!open.empty()) {
    int i = open.back();
    open.pop_back();
    if (i < 0 || i >= std::ssize(free) || !free[i] || out[i]) continue;
    out[i] = true;
    // At the left and right edges -1 stands for no neighbour, otherwise the search would run on
    // into the next row. Above and below, the index itself leaves the range and is dropped when
    // taken out.
    for (int next : {i - width, i + width, i % width ? i - 1 : -1, (i + 1) % width ? i + 1 : -1}) open.push_back(next);
  }
  return out;
}

// With paper left around it, as scissors cut it: an even rim, no holes, and no slits where they don't fit in.
Canvas cutOut(const Canvas& figure, float rim) {
  const float scissors = 2 * rim;
  // Keeps the sheet's edge farther from the figure than rim and scissors together: a rim of 6
  // makes 18, and the margin is 20.
  int margin = static_cast<int>(rim + scissors) + 2;
  Canvas paper(figure.Width() + 2 * margin, figure.Height() + 2 * margin);
  paper.Draw(figure, {static_cast<float>(margin), static_cast<float>(margin)});
  auto dots = paper.Pixels();
  std::vector<char> shape(static_cast<size_t>(paper.Width()) * paper.Height());
  for (size_t i = 0; i < shape.size(); i++) shape[i] = dots[i] >> 24 > 100;
  auto toFigure = distancesTo(shape, paper.Width());
  // `shape` now marks where the middle of the scissors may go. Slits narrower than about twice
  // this distance have no such dots, and holes can't be reached from outside, so both end up as
  // paper.
  for (size_t i = 0; i < shape.size(); i++) shape[i] = toFigure[i] > rim + scissors;
  auto toOutside = distancesTo(outside(shape, paper.Width()), paper.Width());
  // What was reached grows back by `scissors`, which leaves about 18 - 12 = 6 of paper around the
  // figure at a rim of 6, with a soft edge two dots wide. One value goes into all four bytes, so
  // the white fades along with its alpha. This overwrites the figure, which is why it is drawn
  // again at the end.
  for (size_t i = 0; i < shape.size(); i++)
    dots[i] = 0x01010101u * static_cast<uint32_t>(255 * std::clamp((toOutside[i] - scissors) / 2, 0.f, 1.f));
  // Cut back to the figure's size, so a rim that reaches beyond its canvas is lost; the figure
  // needs some room around it.
  auto c = paper.Cut(margin, margin, figure.Width(), figure.Height());
  c.Draw(figure);
  return c;
}

}

Canvas PaintSticker(const Idol& idol, int width, int height) {
  constexpr Stance joys[]{Stance::Jump, Stance::Cheer, Stance::Skip, Stance::Peace};
  constexpr Mood moods[]{Mood::Smile, Mood::Smile, Mood::Wink, Mood::Smile, Mood::Laugh};
  // Stance and mood go by different remainders, so the pairs repeat after 20 ids: id 7 gets Peace
  // and a wink. A width of 400 gives a rim of 8.4.
  return cutOut(PaintLittle(idol, width, height, joys[idol.id % 4], moods[idol.id % 5], Outfit::Stage), static_cast<float>(width) * 0.021f);
}

Canvas PaintSadSticker(const Idol& idol, int width, int height) {
  return cutOut(PaintLittle(idol, width, height, Stance::Slouch, Mood::Sad, Outfit::Stage), static_cast<float>(width) * 0.021f);
}

Canvas PaintWriter(const Idol& idol) {
  Canvas c(600, 460);
  {
    // Keeps what is below the desk top from showing under it. The clip ends with the block, so the
    // desk itself is painted whole.
    auto above = c.Clip(Box(0, 0, 600, 380));
    // PaintLittle puts the faces of twins lower, at 263 instead of 185, so their picture is moved
    // up further; the faces then lie at 199 and 177.
    c.Draw(PaintLittle(idol, 420, 560, Stance::Write, Mood::Smile, Outfit::Casual), {90, idol.twin ? -64.f : -8.f});
  }
  const Color wood = Rgb(0xE3A46C);
  Points top{{76, 322}, {524, 322}, {572, 392}, {28, 392}};
  c.Fill(Box(44, 384, 512, 64, 14), Brush::Down(384, 448, {{0, Tone(wood, -0.3f)}, {1, Tone(wood, -0.12f)}}));
  c.Fill(top, Brush::Down(322, 392, {{0, Tone(wood, 0.3f)}, {1, wood}}));
  c.Fill(Box(28, 390, 544, 16, 8), Tone(wood, 0.45f));
  auto thing = [&](Glyph glyph, Vec2 at, float size, Color color, float degrees) {
    c.Glow(at + Vec2{4, size * 0.86f}, size, size * 0.22f, Rgb(0x7A3A1E, 0.5f));
    // Scales and turns the glyph until the lambda ends. The shadow is painted before, so it stays
    // flat on the desk.
    auto placed = c.Place(at, size, degrees);
    PaintGlyph(c, glyph, color);
  };
  thing(Glyph::Drink, {112, 318}, 42, idol.main, 0);
  thing(Glyph::Letter, {486, 322}, 44, Rgb(0xFF7FA8), 12);
  thing(Glyph::Letter, {462, 350}, 44, idol.main, -8);
  Points sheet{{232, 330}, {372, 330}, {394, 386}, {214, 386}};
  c.Fill(Move(sheet, {3, 5}), Rgb(0x7A3A1E, 0.35f));
  c.Fill(sheet, Rgb(0xFFFDF6));
  for (float y : {343.f, 354.f, 365.f}) c.Stroke({{246 - (y - 343) * 0.3f, y}, {356 + (y - 343) * 0.3f, y}}, 2.4f, Tone(idol.main, 0.25f));
  return cutOut(c, 6);
}

Canvas PaintPortrait(const Idol& idol, int width, int height, Outfit outfit, Stance stance, Mood mood, int dress) {
  Pose pose;
  pose.stance = stance;
  pose.head.mood = mood;
  pose.outfit = outfit;
  pose.dress = dress;
  // On gifts and help pages, what she is there for lies at the right.
  pose.head.turn = 17;
  pose.head.tilt = idol.id % 2 ? 7.f : -5.f;
  auto figure = PaintFigure(
    width, height, idol, pose, {{width / 2.f, height * 0.3f}, height / 740.f}, Lamp(Rgb(0xFFFDF0), Rgb(0xB7A4F0)), {-0.7f, -0.7f});
  return figure;
}

namespace {

// Used for the figure and for its separate face, which would not fit on it at another scale.
constexpr float standingScale = 1.14f;

constexpr float besideTwin = 108;              // from the middle between them

// Whoever is taller looks over the others' heads.
Vec2 standingHead(const Idol& idol) { return {414 + (idol.twin ? besideTwin : 0), 252 + std::round((158 - idol.centimetres) * 3.6f)}; }

// Replaces the head's direction and gaze but keeps mood, stance and clothes. A gaze has to be set
// after this call, as PaintStandingFace does.
Pose holdingHerHead(const Idol& idol, Pose pose) {
  // The head is the same however she stands, so that every face fits on it.
  pose.head.turn = idol.headTurn * 0.5f;         // the game turns it further, to either side
  pose.head.tilt = idol.headTilt;
  pose.head.nod = 0;
  pose.head.gaze = {};
  pose.isHeadSet = true;
  return pose;
}

}

Canvas PaintStanding(const Idol& idol, Pose pose) {
  // Holds `pose` by reference, so a change to `mirrored` below counts for the next call.
  auto paint = [&](const Idol& one, float aside) {
    return PaintFigure(standingWidth, standingHeight, one, holdingHerHead(one, pose), {standingHead(one) - Vec2{aside, 0}, standingScale});
  };
  if (!idol.twin) return paint(idol, 0);
  pose.mirrored = true;                          // what they do, they do outwards
  auto both = paint(*idol.twin, besideTwin);
  pose.mirrored = false;
  both.Draw(paint(idol, 0));
  return both;
}

// Looks up each acting's idol by id among idols and others; without a match no picture is added.
// The album gets functions that refer into `cast` and `acts`, so both have to live until Paint is
// done.
void PaintActing(const Cast& cast, const std::set<Acting>& acts, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted) {
  Album album;
  for (auto& acting : acts)
    for (auto people : {&cast.idols, &cast.others})
      for (auto& one : *people)
        if (one.id == acting.idol)
          album.Add(acting.PictureName() + ".png", [&] { return PaintStanding(one, {.stance = acting.stance, .outfit = acting.outfit}); });
  album.Paint(folder, only, onPainted);
}

// Whole dots around the head, which lies 88 from the left and 62 from the top: a single idol of
// 158 centimetres has it at {414, 252}, so her spot starts at {326, 190}.
Spot StandingFace(const Idol& idol) {
  Vec2 head = standingHead(idol);
  return {(int)head.x - 88, (int)head.y - 62, 176, 180};
}

Canvas PaintStandingFace(const Idol& idol, Mood mood, float glance) {
  auto spot = StandingFace(idol);
  Pose pose;
  pose.head.mood = mood;
  pose.show = Pose::Show::Face;
  // Taking the spot's corner off the same head place that PaintStanding uses makes the face fall
  // on the same dots as in the whole figure.
  Vec2 corner{(float)spot.x, (float)spot.y};
  pose = holdingHerHead(idol, pose);
  pose.head.gaze = {glance, 0};
  return PaintFigure(spot.width, spot.height, idol, pose, {standingHead(idol) - corner, standingScale});
}

// Friends get `wearing` and not the leader's `pose`, so her stance and mood stay her own. Their
// places and the camera go by persons[0], so she has to come first. `corner` moves the camera's
// centre, and with it the whole company in the picture.
Canvas PaintCompany(
  const Company& company, const Cast& cast, const Pose& wearing, const Form::Lamp& lamp, int width, int height, Vec2 corner) {
  auto& framing = company.framing;
  Pose pose = wearing;
  pose.stance = company.stance;
  pose.head.mood = company.mood;
  std::vector<Form::Person> persons{Framed(cast.Get(company.idol), pose, framing)};
  for (auto& one : ReadFriends(framing.friends)) persons.push_back(Beside(persons[0], framing, one, cast.Get(one.idol), wearing));
  auto camera = CameraOf(framing, persons[0]);
  camera.center += corner;
  return Form::Render(Form::Together(persons), camera, lamp, width, height);
}

namespace {

// Where the face of each of them is, as a share of the width and in heads above the line, and how large she is. The first one leads.
struct Seat {
  float aside, up, size;
};
// Takes one to five people: the index needs at least one, and four or five share the last table,
// which has five seats. The tables are static, so the spans stay valid after the return.
std::span<const Seat> seatsFor(size_t people) {
  static constexpr Seat one[]{{0, 0, 1}};
  static constexpr Seat two[]{{-0.17f, -0.1f, 1.25f}, {0.22f, 0.3f, 0.95f}};
  static constexpr Seat three[]{{-0.03f, -0.12f, 1.34f}, {0.31f, 0.36f, 0.94f}, {-0.35f, 0.14f, 1.02f}};
  static constexpr Seat more[]{
    {-0.08f, -0.16f, 1.34f}, {0.17f, 0.5f, 0.9f}, {-0.36f, 0.22f, 0.98f}, {0.41f, 0.02f, 1.1f}, {-0.22f, 0.66f, 0.82f}};
  const std::span<const Seat> all[]{one, two, three, more};
  return all[std::min(people, std::size(all)) - 1];
}

// Whoever is hidden behind the others steps outwards and up until her face is seen. The first one leads, and stays.
void stepAside(std::vector<Form::Person>& people, std::span<const Seat> seats, Form::Camera camera, float width, float height) {
  constexpr float hidden = 0.12f, step = 9, coarse = 100;
  constexpr int mostSteps = 14;
  // The test needs no more than a picture 100 dots wide, with centre and scale shrunk alike.
  // `camera` is a copy, so the real picture is not affected.
  float smaller = coarse / width;
  camera.center = camera.center * smaller;
  camera.scale *= smaller;
  for (int i = 0; i < mostSteps; i++) {
    // Gathered anew in each round, as the last steps may have changed who hides whom.
    std::vector<Form::Crowd> crowds;
    for (auto& person : people) crowds.push_back(person.All());
    auto shares = Form::HiddenFaces(crowds, camera, static_cast<int>(coarse), static_cast<int>(height * smaller));
    bool isAnyHidden = false;
    for (size_t who = 1; who < people.size(); who++) {
      // Up to 0.12 of a face may stay covered. After 14 rounds, or 126 outwards and up, it ends
      // even if someone is still hidden.
      if (shares[who] <= hidden) continue;
      isAnyHidden = true;
      people[who].MoveTo({.at = {seats[who].aside < 0 ? -step : step, -step, 0}});
    }
    if (!isAnyHidden) return;
  }
}

}

Canvas PaintGroup(int width, int height, const std::vector<const Idol*>& people, Place place, Color tint, float scale, float low,
  Outfit outfit, int dress, float spread) {
  auto scene = PaintPlace(place, tint);
  // The larger ratio makes the room cover the whole picture, and what is too much is cut off
  // evenly at both sides.
  float zoom = std::max((float)width / sceneWidth, (float)height / sceneHeight);
  Canvas c(width, height);
  c.Draw(scene, {(width - sceneWidth * zoom) / 2, (height - sceneHeight * zoom) / 2}, zoom);
  c.Blur(2);
  constexpr Mood moods[]{Mood::Smile, Mood::Laugh, Mood::Smile, Mood::Wink, Mood::Smile};
  constexpr float distance = 2600, headHeight = 190;
  std::vector<Form::Person> persons;
  auto seats = seatsFor(people.size());
  for (size_t i = 0; i < people.size(); i++) {
    auto& seat = seats[i];
    float side = seat.aside > 0 ? 1.f : -1.f;
    Pose pose;
    // A hand that points to the sky would grow out of the head before her, and hide whoever stands behind.
    bool isRaised = people[i]->greet == Stance::Point || (i == 0 && people[i]->greet == Stance::Twirl);
    pose.stance = people.size() > 3 && isRaised ? people[i]->glad : people[i]->greet;
    pose.head = {.turn = -side * 18, .tilt = -side * (i ? 8.f : 5.f), .mood = moods[i]};
    if (i % 2) pose.head.gaze = {-side * 0.7f, 0.1f};            // at her who leads
    pose.mirrored = side < 0;
    pose.outfit = outfit;
    pose.dress = dress;
    auto& person = persons.emplace_back(Form::MakePerson(*people[i], pose));
    // Perspective enlarges by distance / (distance - near), so this brings out just the seat's
    // size: 1.25 gives near = 520, and 2600 / 2080 = 1.25. Sizes below 1 come out negative and
    // stand further back.
    float near = distance * (1 - 1 / seat.size);
    // Dividing by scale and size undoes the enlarging, so `aside` stays a share of the width: 0.22
    // at a width of 1000 and a spread of 1 lands 220 from the middle.
    Engine::Vec3 head{seat.aside * static_cast<float>(width) * spread / (scale * seat.size),
      -headHeight * seat.up / seat.size - 300 * (people[i]->tall - 1), near};
    auto frame = Form::Frame::Turned(-side * (i ? 16.f : 8.f), 0, side * (i ? 5.f : -4.f));
    // Turning the body carries the head along, so its turned place is taken off; that way the head
    // ends up exactly at `head`.
    frame.at = head - frame.Turn(person.bones.head.at);
    person.MoveTo(frame);
  }
  const Form::Camera camera{
    .target = {}, .center = {static_cast<float>(width) / 2, static_cast<float>(height) * low}, .scale = scale, .distance = distance};
  // Needs everyone in place, and has to come before the rendering, as it moves the persons
  // themselves.
  stepAside(persons, seats, camera, static_cast<float>(width), static_cast<float>(height));
  Light light = LightOf(place, tint);
  auto figures = Form::Render(Form::Together(persons), camera,
    {.from = {light.from.x, light.from.y, 0.9f},
      .air = light.air,
      .shade = Lerp(Rgb(0xD2C2EC), light.shade, 0.3f),
      .rim = light.rim,
      .back = light.back.WithAlpha(0.6f)},
    width, height);
  auto halo = figures.Silhouette(Rgb(0xFFFFFF));
  halo.Blur(14);
  c.Draw(halo, {}, 1, 0.22f);
  c.Draw(figures);
  constexpr int roomForSparkles = 300;
  if (height > roomForSparkles) Sparkles(c, 8, 24, 14, Rgb(0xFFFFFF, 0.9f));
  Bloom(c, 16, 0.26f);
  return c;
}

}
