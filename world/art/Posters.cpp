#include "Posters.h"

#include "Moments.h"
#include "Pieces.h"
#include "world/form/Person.h"
#include <iterator>

namespace World::Art {

namespace Posters {

// Places are those of the screen, 1136 × 640, whose middle is that of the picture. At its left the game shows its name, and
// below it asks to be touched: nobody comes there.
constexpr Vec2 corner{(sceneWidth - 1136) / 2.f, (sceneHeight - 640) / 2.f};

struct Poster {
  Place place;
  Color air, shade, rim, back;
  Vec2 sun;
  struct {
    int idol;
    Stance stance;
    Mood mood;
    Vec2 face;
    float size;
    Engine::Vec3 camera, head;                 // as in Framing
    float lean;
    Vec2 wind;
    const char* arms;
  } leads;
  const char* friends;                         // as in Framing; those behind are much smaller than she
  const char* near;                            // what stands before them all, too near to be sharp: as in a card at their place
  Color flies;
};

const Poster& posterOf(const Group& group) {
  static const Poster posters[]{
    {Place::Sky, Rgb(0xFFFDF6), Rgb(0x9C94E0), Rgb(0xFFF3C4), Rgb(0x9FE4FF), {760, 40},
      {1, Stance::Jump, Mood::Laugh, {735, 290}, 1.55f, {10, -10, 900}, {4, 2, 8}, 10, {24, 6}, "Point:530,90,30 -Point"},
      "3 Heart Wink 500,425 1.3 12 -12 / 2 Cheer Laugh 925,175 1.15 -12 12 / 4 Clasp Smile 1000,400 1.3 -16 10",
      "Blossom -40,650 60 #FFFFFF / Blossom 60,640 70 #FFB0CC / Blossom 170,660 60 #FFD45C / Blossom 250,650 46 #FFFFFF / Blossom 350,660 70 "
      "#FFB0CC / Blossom 450,650 60 #FFFFFF / Blossom 540,640 80 #FFD45C / Blossom 640,630 70 #FFB0CC",
      Rgb(0xFFD45C)},
    {Place::Stage, Rgb(0xFFF4FA), Rgb(0x6A5CC8), Rgb(0xFFE6C0), Rgb(0x6FB0FF), {760, 20},
      {5, Stance::Sing, Mood::Sing, {735, 290}, 1.55f, {10, -10, 900}, {4, 2, 8}, 8, {14, 6}, "Spread:530,170,30 ."},
      "8 Listen Smile 505,425 1.3 12 -12 / 6 Hush Wink 925,175 1.15 -12 12 / 7 Fight Laugh 1000,400 1.3 -16 10", "Crowd 0,680 #6F8CFF",
      Rgb(0x8FB4FF)},
    {Place::StarDome, Rgb(0xFFFAFF), Rgb(0xA880D8), Rgb(0xFFFFFF), Rgb(0xFFC0E0), {760, 40},
      {9, Stance::Kindly, Mood::Smile, {735, 290}, 1.55f, {10, -10, 900}, {4, 2, 8}, 8, {14, 6}, ""},
      "11 Snack Laugh 500,425 1.3 12 -12 / 10 Twirl Laugh 925,175 1.15 -12 12 / 12 Dream Smile 1000,410 1.3 -16 10",
      "Rose -20,660 60 #C890F0 / Rose 110,670 50 #FFB0DC / Rose 420,670 60 #C890F0 / Rose 540,650 70 #FFB0DC / Rose 640,640 60 #FFFFFF",
      Rgb(0xFFB4DC)}};
  return posters[(group.id - 1) % std::size(posters)];
}

Framing framingOf(const Poster& p) {
  Framing f;
  f.face = p.leads.face + corner;
  f.size = p.leads.size;
  f.camera = p.leads.camera;
  f.head = p.leads.head;
  f.lean = p.leads.lean;
  f.wind = p.leads.wind;
  f.arms = p.leads.arms;
  return f;
}

}

using namespace Posters;

Canvas PaintPosterGround(const Group& group) {
  auto& poster = posterOf(group);
  auto c = PaintPlace(poster.place, group.main);
  c.Blur(2);
  Vec2 sun = poster.sun + corner;
  c.Glow(sun, 700, 520, Tone(poster.rim, 0.2f).WithAlpha(0.5f), Blend::Screen);
  c.Glow(sun, 260, 260, Tone(poster.rim, 0.5f).WithAlpha(0.8f), Blend::Screen);
  return c;
}

Canvas PaintPosterPeople(const Cast& cast, const Group& group) {
  auto& poster = posterOf(group);
  auto framing = framingOf(poster);
  auto& leads = poster.leads;
  auto her = Framed(cast.Get(leads.idol), {.head = {.mood = leads.mood}, .stance = leads.stance}, framing);
  std::vector<Form::Person> persons;
  for (auto& one : ReadFriends(poster.friends)) {
    one.face += corner;
    persons.push_back(Beside(her, framing, one, cast.Get(one.idol), {}));
  }
  auto crowd = her.All();
  for (auto& person : persons) std::ranges::copy(person.All(), std::back_inserter(crowd));
  auto c = Form::Render(crowd, CameraOf(framing, her),
    {.from = {0.5f, -0.8f, 0.3f}, .air = poster.air, .shade = poster.shade, .rim = poster.rim, .back = poster.back}, sceneWidth,
    sceneHeight);
  AddRim(c, {0.4f, -0.9f}, Tone(poster.rim, 0.3f));
  // Sunlight from above, the colour of their group from below.
  c.FillAll(Brush::Round(poster.sun + corner, 560, {{0, poster.rim.WithAlpha(0.18f)}, {1, poster.rim.WithAlpha(0)}}), Blend::Inside);
  c.FillAll(Brush::Down(520, 852, {{0, group.main.WithAlpha(0)}, {1, Tone(group.main, 0.1f).WithAlpha(0.32f)}}), Blend::Inside);
  Canvas::Finer coarse(0.5f);
  Canvas close(sceneWidth, sceneHeight);
  {
    auto placed = close.Place(corner + Vec2{480, 0});
    for (uint64_t seed = 0; auto& piece : ReadPieces(poster.near)) PaintPiece(close, piece, {.seed = ++seed});
  }
  Petals(close, 11, 34, 27, poster.flies, {745, 330}, 560);
  close.Blur(3);
  c.Draw(close, {}, 1, 0.85f);
  return c;
}

}
