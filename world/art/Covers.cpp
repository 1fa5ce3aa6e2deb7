/*
 * Paints the pictures of episodes, either from a still with its own framing and light, or from a
 * place with a group of people before it. Those with a title become buttons: they are painted at
 * twice their size, get a title at the left and rounded corners, and are halved at the end. Both
 * ways paint from back to front, with the figures on a sheet of their own so that their silhouette
 * can serve as a halo. The pictures and a fixed badge go into one album, which paints them by
 * name.
 */
#include "Covers.h"

#include "Album.h"
#include "Lettering.h"
#include "Moments.h"
#include "Pieces.h"
#include "world/form/Person.h"
#include <iterator>

namespace World::Art {

namespace {

// How each of them is found in her own story.
struct CoverMoment {
  Stance stance;
  Mood mood;
};
// The order matters: idol 1 takes the first entry, idol 12 the last, and idol 13 would begin
// again.
constexpr CoverMoment moments[]{{Stance::Run, Mood::Laugh}, {Stance::Captain, Mood::Surprised}, {Stance::Cheeks, Mood::Wink},
  {Stance::Notes, Mood::Smile}, {Stance::Think, Mood::Shy}, {Stance::Offer, Mood::Wink}, {Stance::Guitar, Mood::Calm},
  {Stance::Listen, Mood::Smile}, {Stance::Clasp, Mood::Calm}, {Stance::Proud, Mood::Laugh}, {Stance::Snack, Mood::Laugh},
  {Stance::Drowsy, Mood::Blink}};

// Whoever says most is nearest to us, a little aside; the others' heads rise behind her, each at another height.
Canvas paintPeople(const Cast& cast, const Cover& cover, int width, int height, Vec2 middle, float scale) {
  // Among others she keeps her arms to herself.
  constexpr Stance leading[]{Stance::Peace, Stance::Heart, Stance::Clasp, Stance::Cheeks}, listening[]{Stance::Clasp, Stance::Heart};
  constexpr Mood replies[]{Mood::Laugh, Mood::Smile};
  auto& first = cast.Get(cover.people[0]);
  // More than three people on a picture without a title are drawn smaller, and the leader moves
  // further aside, by 92 instead of 30.
  bool isAlone = cover.people.size() == 1, isFull = cover.people.size() > 3 && !cover.IsButton();
  if (isFull) scale *= 0.82f;
  auto& moment = moments[static_cast<size_t>(first.id - 1) % std::size(moments)];
  // A tail that hangs at the left of the picture is only seen when she turns to the right.
  bool hasTailAtLeft =
    std::ranges::any_of(first.tresses, [](auto& tress) { return tress.kind == TressKind::Tail && tress.ways[0].back().x < 0; });
  // Odd ids face one way and even ones the other, unless a tail at the left decides it. The place
  // of the leader, her lean, her head and the camera take their direction from this sign.
  float side = first.id % 2 || hasTailAtLeft ? 1.f : -1.f, near = isAlone ? 1 : 1.2f;
  Framing framing{.face = middle + Vec2{isAlone ? 0 : side * (isFull ? -92 : -30), 24} * scale,
    .size = scale * near,
    .camera = {side * 16, isAlone ? -6.f : 6.f, 900},
    .lean = side * 9,
    .head = {side * 20, 0, side * 8},
    .wind = {isAlone ? side * -16 : 0, 6}};
  Pose wearing{.outfit = cover.IsButton() ? Outfit::Stage : Outfit::Casual}, pose = wearing;
  pose.stance = isAlone ? moment.stance : leading[first.id % 4];
  pose.head.mood = isAlone ? moment.mood : Mood::Smile;
  std::vector<Form::Person> persons{Framed(first, pose, framing)};
  for (size_t i = 1; i < cover.people.size(); i++) {
    // The others go alternately to both sides: the first two take step 1, the next two step 2.
    // That puts them 186 and then 336 aside, before scaling, at 0.97 and 0.89 of the size.
    float way = i % 2 ? side : -side, step = static_cast<float>((i + 1) / 2);
    Friend one{.idol = cover.people[i],
      .stance = listening[i % 2],
      .mood = replies[i % 2],
      .face = framing.face + Vec2{way * (36 + 150 * step), i % 2 ? (cover.IsButton() ? -58.f : -74.f) : -30.f} * scale,
      .size = scale * (1.05f - 0.08f * step),
      .turn = way * -14,
      .lean = way * 9};
    persons.push_back(Beside(persons[0], framing, one, cast.Get(one.idol), wearing));
  }
  // The whole group is rendered together, seen by the leader's camera.
  return Form::Render(Form::Together(persons), CameraOf(framing, persons[0]),
    {.from = {-0.6f, -0.7f, 0.6f}, .shade = Rgb(0xB4A0E0), .rim = Rgb(0xFFF6D8), .back = Rgb(0xA8D0FF, 0.8f)}, width, height);
}

// At the left of a button, on light of its own.
void paintTitle(Canvas& c, const Cover& cover, Color tint) {
  float w = static_cast<float>(c.Width()), h = static_cast<float>(c.Height()), size = h * 0.38f, widest = w * 0.4f;
  Vec2 middle{w * 0.26f, h * 0.52f};
  LightTitle(c, middle, h * 0.9f, Tone(tint, 0.2f));
  // From here positions count from the middle of the title and lean by 3 degrees. The light behind
  // it is painted before, so it stays upright.
  auto placed = c.Place(middle, 1, -3);
  // Fitted first, because the foot of the row and the place of the ribbon depend on the size the
  // title really gets.
  auto fitted = FitTitle(cover.title, size, widest);
  float foot = fitted.height * 0.5f - h * 0.04f;
  PaintTitleRow(c, cover.title, {0, foot}, size, widest,
    {.color = Tone(tint, -0.1f), .second = Rgb(0xFFE07A), .arc = 0.08f, .hop = 0.3f, .isPale = true});
  PaintRibbon(c, cover.subtitle, {0, foot + fitted.size * 0.3f + 34}, std::min(32.f, h * 0.09f), Tone(tint, -0.3f));
  auto mark = PaintSmallGlyph(static_cast<int>(h * 0.28f), cover.mark, tint);
  c.Draw(mark, {w * 0.16f, -h * 0.46f}, 1, 1, Blend::Over, 8);
}

constexpr int pictureWidth = 576, pictureHeight = 324;         // as it is shared: lists show it smaller

Canvas paintStill(const Cast& cast, const Still& still) {
  constexpr int w = pictureWidth, h = pictureHeight;
  auto light = LightIn(still, still.place, still.tint);
  Around around{.face = still.face, .clear = 110 * still.size, .lamp = LampFor(still, light)};
  Canvas c(w, h);
  // A ground.z of 1 makes the place as wide as the picture. The x and y of the ground share out
  // what is left over: 0 aligns the left or upper edges, 1 the right or lower ones, 0.5 centres.
  float zoom = static_cast<float>(w) / sceneWidth * still.ground.z;
  c.Draw(PaintPlace(still.place, still.tint), {(w - sceneWidth * zoom) * still.ground.x, (h - sceneHeight * zoom) * still.ground.y}, zoom);
  if (still.blur > 0) c.Blur(still.blur * 0.5f);
  c.FillAll(Brush::Down(0, h, {{0, still.above}, {1, still.below}}), Blend::Multiply);
  PaintPieces(c, still.behind, around);
  auto people =
    PaintCompany({still.idol, still.stance, still.mood, still}, cast, {.outfit = still.outfit, .prop = still.prop}, around.lamp, w, h, {});
  StandIn(people, c, still.lamp, still.face, light, ReadFriends(still.friends));
  // The halo takes the colour of the rim light and is screened on, so it can only brighten what
  // lies behind.
  auto halo = people.Silhouette(light.rim);
  halo.Blur(10);
  c.Draw(halo, {}, 1, 0.35f, Blend::Screen);
  c.Draw(people);
  PaintPieces(c, still.before, around);
  Bloom(c, 12, 0.2f);
  return c;
}

Canvas paint(const Cast& cast, const Cover& cover) {
  if (cover.still) return paintStill(cast, *cover.still);
  // The height of a button is given as it is shown: 200 is painted as 1560 × 400 and handed out as
  // 780 × 200.
  float w = cover.IsButton() ? 1560 : pictureWidth, h = cover.IsButton() ? cover.height * 2 : pictureHeight;
  Canvas c((int)w, (int)h);
  float zoom = w / sceneWidth * 1.25f;
  // What stands at the right of a place is seen beside the people of a button.
  Vec2 share = cover.IsButton() ? Vec2{0, 0.27f} : Vec2{0.5f, 0.62f};
  // The place must begin with a number, as in "008", or std::stoi throws. It is a quarter wider
  // than the picture, and the share says which part of it is cut off.
  c.Draw(PaintBackground(std::stoi(cover.place)), {(w - sceneWidth * zoom) * share.x, (h - sceneHeight * zoom) * share.y}, zoom);
  c.Blur(cover.IsButton() ? 3 : 2);
  Color tint = cover.people.empty() ? Rgb(0x7C94D8) : cast.Get(cover.people[0]).main;
  if (cover.IsButton()) {
    // Dark at the left, where the title goes, and clear from about two thirds of the width on,
    // where the people stand.
    c.Fill(Box(0, 0, w, h),
      Brush::Line({0, 0}, {w * 0.66f, h * 0.4f},
        {{0, Tone(tint, -0.45f).WithAlpha(0.95f)}, {0.5f, Tone(tint, -0.2f).WithAlpha(0.72f)}, {1, tint.WithAlpha(0)}}));
    for (int i = 0; i < 7; i++) Beam(c, {w * 0.72f, -60}, 60 + i * 20.f, 1400, 3, Rgb(0xFFFFFF, 0.13f));
  }
  Vec2 middle = cover.IsButton() ? Vec2{w * 0.73f, 104 + h * 0.19f} : Vec2{w / 2, h * 0.47f};
  // On a button the people grow with its height: a painted height of 400 gives 0.56 + 0.48 = 1.04.
  auto figures = paintPeople(cast, cover, (int)w, (int)h, middle,
    cover.IsButton()             ? 0.56f + h * 0.0012f
      : cover.people.size() == 1 ? 1.2f
                                 : 1.f);
  auto halo = figures.Silhouette(Rgb(0xFFFFFF));
  halo.Blur(22);
  c.Draw(halo, {}, 1, 0.55f);
  c.Draw(figures);
  Sparkles(c, static_cast<uint64_t>(w), 16, 13, Rgb(0xFFFFFF, 0.9f), middle, h * 0.5f);
  Bloom(c, 12, 0.2f);
  if (!cover.IsButton()) return c;
  // After the bloom, so that the lettering keeps its crisp edges.
  paintTitle(c, cover, tint);
  Canvas button((int)w, (int)h);
  {
    // Clips to the rounded sheet until the block ends. The radius of 48 becomes 24 when the button
    // is halved.
    auto sheet = button.Within(Box(0, 0, w, h, 48));
    button.Draw(c);
  }
  return button.Scaled((int)w / 2, (int)h / 2);
}

// Beside the way to the stories, when this week's idol has one that is not read.
Canvas badge() {
  // Painted at twice its size too, for smoother edges.
  Canvas c(220, 92);
  c.Fill(Box(22, 22, 176, 48, 24), Rgb(0xF2495C));
  c.Text("今週の子", {110, 56}, 27, Rgb(0xFFFFFF), heavy);
  return c.Scaled(110, 46);
}

}

void PaintCovers(const Cast& cast, const std::vector<Cover>& covers, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted) {
  Album album;
  // The tasks refer to the covers and the cast instead of copying them; they are painted below,
  // while both are still there.
  for (auto& cover : covers) album.Add(cover.name, [&] { return paint(cast, cover); });
  album.Add("episode_badge_001.png", badge);
  album.Paint(folder, only, onPainted);
}

}
