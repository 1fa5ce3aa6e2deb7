#include "Posters.h"

#include "world/form/Person.h"
#include <iterator>
#include <span>

namespace World::Art {

namespace Posters {

// Where her face stands in the picture, how near she is, and how she holds herself.
struct Figure {
  int idol;
  Stance stance;
  Mood mood;
  Vec2 face;
  float near, turn, lean;
  Engine::Vec3 head;                           // turn, nod, tilt
  bool mirrored = false;
};
struct Poster {
  Place place;
  Color air, shade, rim, back;
  Vec2 sun;
  std::vector<Figure> people;                  // those behind first
  Color close;                                 // what flies too near to be sharp
};

const Poster& posterOf(const Group& group) {
  static const Poster posters[]{{Place::Sky, Rgb(0xFFFDF6), Rgb(0xC3B4F2), Rgb(0xFFF3C4), Rgb(0x9FE4FF), {985, 170},
                                  {{4, Stance::Think, Mood::Smile, {1160, 226}, 120, -18, 10, {-8, 0, -10}},
                                    {2, Stance::Point, Mood::Laugh, {462, 280}, 60, 16, -14, {8, 0, 9}, true},
                                    {3, Stance::Love, Mood::Wink, {952, 424}, 340, -14, 10, {-6, 0, -9}},
                                    {1, Stance::Peace, Mood::Laugh, {728, 316}, 580, -6, 9, {4, 0, 8}, true}},
                                  Rgb(0xFFD45C)},
    {Place::Stage, Rgb(0xFFF4FA), Rgb(0x8A78E0), Rgb(0xFFE6C0), Rgb(0x6FB0FF), {980, 60},
      {{6, Stance::Hush, Mood::Wink, {512, 262}, 60, 16, -12, {8, 0, 8}},
        {7, Stance::Guitar, Mood::Laugh, {1128, 272}, 60, -16, 12, {-8, 0, -8}},
        {8, Stance::Listen, Mood::Smile, {952, 424}, 340, -14, 10, {-6, 0, -9}},
        {5, Stance::Sing, Mood::Sing, {728, 312}, 580, 6, 8, {4, 0, 7}}},
      Rgb(0x8FB4FF)},
    {Place::StarDome, Rgb(0xFFFAFF), Rgb(0xD2B6F2), Rgb(0xFFFFFF), Rgb(0xFFC0E0), {985, 170},
      {{10, Stance::Twirl, Mood::Laugh, {505, 278}, 60, 16, -12, {8, 0, 9}, true},
        {12, Stance::Dream, Mood::Smile, {1128, 268}, 60, -18, 12, {-8, 0, -10}},
        {11, Stance::Snack, Mood::Smile, {952, 424}, 340, -14, 10, {-6, 0, -9}},
        {9, Stance::Kindly, Mood::Smile, {728, 312}, 560, -6, 8, {4, 0, 8}, true}},
      Rgb(0xFFB4DC)}};
  return posters[(group.id - 1) % std::size(posters)];
}

constexpr Form::Camera camera{.target = {0, 0, 0}, .center = {745, 400}, .scale = 0.85f, .distance = 1500};

// So that her face stands there, whatever the rest of her does.
Form::Frame standAt(const Figure& f, const Form::Person& person) {
  float far = (camera.distance - f.near) / camera.distance / camera.scale;
  Engine::Vec3 face{(f.face.x - camera.center.x) * far, (f.face.y - camera.center.y) * far, f.near};
  auto frame = Form::Frame::Turned(f.turn, 0, f.lean);
  frame.at = face - frame.Turn(person.bones.head.at);
  return frame;
}

}

using namespace Posters;

Canvas PaintPosterGround(const Group& group) {
  auto& poster = posterOf(group);
  auto c = PaintPlace(poster.place, group.main);
  c.Blur(2);
  c.Glow(poster.sun, 900, 620, Tone(poster.rim, 0.2f).WithAlpha(0.6f), Blend::Screen);
  c.Glow(poster.sun, 330, 330, Tone(poster.rim, 0.5f).WithAlpha(0.9f), Blend::Screen);
  c.Glow(poster.sun, 130, 130, Rgb(0xFFFFFF), Blend::Screen);
  Bokeh(c, 5, 30, 10, 64, {Rgb(0xFFFFFF), poster.rim, poster.back}, 0.34f);
  return c;
}

namespace Posters {

// So soft that half the dots do.
Canvas softened(const Canvas& figures, Color color, float radius) {
  Canvas::Finer coarse(0.5f);
  Canvas c(sceneWidth, sceneHeight);
  c.Draw(figures);
  c.FillAll(color, Blend::Inside);
  c.Blur(radius);
  return c;
}

// The two behind, or the two before them.
Canvas paintRow(const Cast& cast, const Poster& poster, size_t first) {
  std::vector<Form::Person> persons;
  for (auto& one : std::span(poster.people).subspan(first, 2)) {
    Pose pose{.stance = one.stance, .mirrored = one.mirrored};
    pose.head = {.turn = one.head.x, .nod = one.head.y, .tilt = one.head.z, .mood = one.mood};
    persons.push_back(Form::MakePerson(cast.Get(one.idol), pose));
    persons.back().MoveTo(standAt(one, persons.back()));
  }
  Form::Crowd crowd;
  for (auto& person : persons) std::ranges::copy(person.All(), std::back_inserter(crowd));
  auto row = Form::Render(crowd, camera,
    {.from = {0.55f, -0.75f, 0.8f},
      .air = poster.air,
      .shade = Lerp(Rgb(0xD2C2EC), poster.shade, 0.7f),
      .rim = poster.rim,
      .back = poster.back},
    sceneWidth, sceneHeight);
  // The sun stands behind them: it runs along whatever is turned to it.
  AddRim(row, {0.7f, -0.7f}, Tone(poster.rim, 0.3f));
  return row;
}

}

Canvas PaintPosterPeople(const Cast& cast, const Group& group) {
  auto& poster = posterOf(group);
  auto c = paintRow(cast, poster, 0), front = paintRow(cast, poster, 2);
  // Air lies between the rows, and the shadow of the first on the second.
  c.FillAll(Lerp(poster.back, Rgb(0xFFFFFF), 0.5f).WithAlpha(0.16f), Blend::Inside);
  c.Draw(softened(front, Tone(poster.shade, -0.45f), 16), {-16, 14}, 1, 0.55f, Blend::Inside);
  c.Draw(front);
  // Sunlight from above, the colour of their group from below.
  c.FillAll(Brush::Round(poster.sun, 560, {{0, poster.rim.WithAlpha(0.18f)}, {1, poster.rim.WithAlpha(0)}}), Blend::Inside);
  c.FillAll(Brush::Down(520, 852, {{0, group.main.WithAlpha(0)}, {1, Tone(group.main, 0.1f).WithAlpha(0.32f)}}), Blend::Inside);
  Canvas::Finer coarse(0.5f);
  Canvas close(sceneWidth, sceneHeight);
  Petals(close, 11, 34, 27, poster.close, {745, 330}, 560);
  close.Blur(3);
  c.Draw(close, {}, 1, 0.85f);
  return c;
}

}
