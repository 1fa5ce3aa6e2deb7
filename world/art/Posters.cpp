/*
 * Paints the groups for the title and for the moment when they sing together. Ground and people
 * come as two canvases that read the same row of one fixed table, chosen by the group's id, so
 * that place, sun and rim light agree when one is laid over the other. The logo and the cut-in do
 * without the table, but both write the name through one helper that gives some groups a lettering
 * of their own.
 */
#include "Posters.h"

#include "Lettering.h"
#include "Marks.h"
#include "People.h"
#include "Pieces.h"
#include <iterator>

namespace World::Art {

namespace Posters {

// At the left the game shows its name, and below it asks to be touched: nobody comes there.
struct Poster {
  Place place;
  Color air, shade, rim, back;
  Vec2 sun;
  Company company;
  const char* near;                            // what stands before them all, too near to be sharp: as in a card at their place
  Color flies;
};

// Ids count from 1 and wrap round the three rows: 1, 2 and 3 take rows 0, 1 and 2, and 4 would
// take row 0 again. The table is static, so the reference stays good after the call.
const Poster& posterOf(const Group& group) {
  static const Poster posters[]{
    {Place::Sky, Rgb(0xFFFDF6), Rgb(0xBCA8EC), Rgb(0xFFF3C4), Rgb(0x9FE4FF), {760, 40},
      {1, Stance::Jump, Mood::Laugh,
        {.face = {745, 290},
          .size = 1.68f,
          .camera = {12, 12, 620},
          .lean = 12,
          .head = {-20, 0, 12},
          .arms = "Wave:480,425,60 -Point",
          .wind = {24, 6},
          .friends = "3 Heart Wink 560,190 1.0 14 -8 / 2 Heart Laugh 975,170 1.15 16 12 / 4 Clasp Smile 1010,405 1.25 -16 10"}},
      "Blossom -40,650 60 #FFFFFF / Blossom 60,640 70 #FFB0CC / Blossom 170,660 60 #FFD45C / Blossom 250,650 46 #FFFFFF / Blossom 350,660 70 "
      "#FFB0CC / Blossom 450,650 60 #FFFFFF / Blossom 540,640 80 #FFD45C / Blossom 640,630 70 #FFB0CC",
      Rgb(0xFFD45C)},
    {Place::Stage, Rgb(0xFFF4FA), Rgb(0x6A5CC8), Rgb(0xFFE6C0), Rgb(0x6FB0FF), {760, 20},
      {5, Stance::Sing, Mood::Sing,
        {.face = {735, 290},
          .size = 1.55f,
          .camera = {10, -10, 900},
          .lean = 8,
          .head = {-20, 0, 8},
          .arms = "Invite:560,500,230 .",
          .wind = {14, 6},
          .friends = "8 Clasp Smile 545,190 1.0 14 -8 / 6 Hush Wink 960,180 1.1 -12 12 / 7 Clasp Laugh 1010,405 1.2 -16 10"}},
      "Crowd 0,680 #6F8CFF", Rgb(0x8FB4FF)},
    {Place::StarDome, Rgb(0xFFFAFF), Rgb(0xA880D8), Rgb(0xFFFFFF), Rgb(0xFFC0E0), {760, 40},
      {9, Stance::Kindly, Mood::Smile,
        {.face = {735, 290},
          .size = 1.55f,
          .camera = {10, -10, 900},
          .lean = 8,
          .head = {-20, 0, 8},
          .wind = {14, 6},
          .friends = "11 Clasp Laugh 545,200 1.0 14 -8 / 10 Heart Laugh 945,165 1.1 -12 12 / 12 Dream Smile 1015,420 1.2 -16 10"}},
      "Rose -20,660 60 #C890F0 / Rose 110,670 50 #FFB0DC / Rose 420,670 60 #C890F0 / Rose 540,650 70 #FFB0DC / Rose 640,640 60 #FFFFFF",
      Rgb(0xFFB4DC)}};
  return posters[(group.id - 1) % std::size(posters)];
}

}

using namespace Posters;

Canvas PaintPosterGround(const Group& group) {
  auto& poster = posterOf(group);
  auto c = PaintPlace(poster.place, group.main);
  c.Blur(1);
  // The sun in the table is measured without the margin, so screenCorner is added here and again
  // for the people; both must do it, or the light on them would come from another spot than the
  // glow.
  Vec2 sun = poster.sun + screenCorner;
  c.Glow(sun, 620, 460, Tone(poster.rim, 0.2f).WithAlpha(0.2f), Blend::Screen);
  c.Glow(sun, 200, 200, Tone(poster.rim, 0.5f).WithAlpha(0.6f), Blend::Screen);
  return c;
}

Canvas PaintPosterPeople(const Cast& cast, const Group& group) {
  auto& poster = posterOf(group);
  auto c = PaintCompany(poster.company, cast, {},
    {.from = {0.6f, -0.7f, 0.35f}, .air = poster.air, .shade = poster.shade, .rim = poster.rim, .back = poster.back});
  AddRim(c, {0.4f, -0.9f}, Tone(poster.rim, 0.3f));
  // Sunlight from above, the colour of their group from below.
  c.FillAll(Brush::Round(poster.sun + screenCorner, 560, {{0, poster.rim.WithAlpha(0.1f)}, {1, poster.rim.WithAlpha(0)}}), Blend::Inside);
  // Both fills go on before the near things are drawn, so those keep their own colours.
  c.FillAll(Brush::Down(520, 852, {{0, group.main.WithAlpha(0)}, {1, Tone(group.main, 0.1f).WithAlpha(0.16f)}}), Blend::Inside);
  Canvas::Finer coarse(0.5f);
  Canvas close(sceneWidth, sceneHeight);
  {
    // The shift lasts as long as `placed` lives. The block ends it before the petals, whose middle
    // is given without it.
    auto placed = close.Place(screenCorner + Vec2{480, 0});
    PaintPieces(close, poster.near, {.seed = 0});
  }
  Petals(close, 11, 34, 27, poster.flies, {745, 330}, 560);
  close.Blur(3);
  c.Draw(close, {}, 1, 0.85f);
  return c;
}

// Starts from one style in the group's own colours and then changes single fields by id; an id
// outside 1 to 3 keeps the plain style. Group 2 gets its dark edge after the common one was set,
// so the order counts.
static void writeName(Canvas& c, const Group& group, Vec2 at, float size, float widest) {
  LetterStyle style{.top = Rgb(0xFFFFFF), .bottom = group.accent, .edge = group.main, .outer = Rgb(0xFFFFFF)};
  if (group.id == 1) style.bounce = 1;
  if (group.id == 2) {
    style.slant = 0.24f;
    style.edge = Rgb(0x1E2A66);
  }
  if (group.id == 3) {
    style.arc = 0.4f;
    style.edgeWidth = 0.07f;
  }
  PaintWord(c, group.name, at, size, style, widest);
}

Canvas PaintGroupLogo(const Group& group) {
  Canvas c(520, 190);
  writeName(c, group, {260, 116}, 92, 450);
  PaintWord(c, group.english, {260, 170}, 25, {.edge = group.main, .outer = Rgb(0xFFFFFF), .outerWidth = 0.24f, .font = bold}, 420);
  return c;
}

Canvas PaintGroupCutIn(const Cast& cast, const Group& group) {
  Canvas c = PaintSkillBase(1136, 280, group.main);
  // Hair that stands out to the sides goes behind the others' faces.
  std::vector<std::pair<const Idol*, float>> places;
  // Places are dealt out before the sort, 560, 718, 876 and so on, so a member keeps her spot
  // whenever her turn to be painted comes.
  for (float x = 560; auto* idol : cast.Members(group.id)) {
    places.emplace_back(idol, x);
    x += 158;
  }
  // False sorts before true, so whoever has a Tail is painted first and is covered by the rest;
  // ties go from left to right. With one tail, at 718, the order is 718, 560, 876, 1034.
  std::ranges::sort(places, {}, [](auto& place) {
    return std::pair(std::ranges::none_of(place.first->tresses, [](auto& tress) { return tress.kind == TressKind::Tail; }), place.second);
  });
  for (auto [idol, x] : places) {
    Pose pose;
    pose.stance = Stance::Still;               // no sleeve before a neighbour's eyes
    pose.head.mood = Mood::Smile;
    pose.head.tilt = 4;
    auto within = StandInBand(c);
    // The figure stands at x 250 of its own canvas, hence x - 250 to bring it to x.
    c.Draw(PaintFigure(500, 280, *idol, pose, {{250, 150}, 0.72f}), {x - 250, 0});
  }
  writeName(c, group, {270, 168}, 84, 430);
  return c;
}

}
