#include "Posters.h"

#include "world/form/Person.h"
#include <iterator>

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
  static const Poster posters[]{{Place::Sky, Rgb(0xFFFDF6), Rgb(0xC3B4F2), Rgb(0xFFF3C4), Rgb(0x9FE4FF), {1180, 90},
                                  {{2, Stance::Captain, Mood::Smile, {404, 262}, -130, 12, -5, {10, 0, 7}},
                                    {4, Stance::Notes, Mood::Laugh, {1112, 258}, -130, -10, 5, {-10, 0, -6}},
                                    {3, Stance::Bashful, Mood::Wink, {884, 360}, 300, -12, 5, {-6, 0, -9}, true},
                                    {1, Stance::Peace, Mood::Sing, {634, 300}, 430, 4, -4, {4, 0, 6}}},
                                  Rgb(0xFFD45C)},
    {Place::Stage, Rgb(0xFFF4FA), Rgb(0x8A78E0), Rgb(0xFFE6C0), Rgb(0x6FB0FF), {980, 60},
      {{6, Stance::Pocket, Mood::Wink, {404, 262}, -130, 12, -4, {10, 0, 6}},
        {7, Stance::Fight, Mood::Laugh, {1082, 248}, -170, -10, 4, {-10, 0, -6}},
        {8, Stance::Listen, Mood::Smile, {892, 356}, 300, -12, 5, {-6, 0, -8}},
        {5, Stance::Heart, Mood::Sing, {634, 300}, 430, 4, -3, {4, 0, 6}}},
      Rgb(0x8FB4FF)},
    {Place::Dream, Rgb(0xFFFAFF), Rgb(0xD2B6F2), Rgb(0xFFFFFF), Rgb(0xFFC0E0), {1180, 90},
      {{10, Stance::Proud, Mood::Laugh, {404, 262}, -130, 12, -4, {10, 0, 6}},
        {12, Stance::Cheer, Mood::Smile, {1082, 248}, -170, -10, 4, {-10, 0, -6}},
        {11, Stance::Cheeks, Mood::Laugh, {892, 356}, 300, -12, 5, {-6, 0, -9}},
        {9, Stance::Reach, Mood::Sing, {634, 300}, 430, 4, -3, {4, 0, 6}, true}},
      Rgb(0xFFB4DC)}};
  return posters[(group.id - 1) % std::size(posters)];
}

constexpr Form::Camera camera{.target = {0, 0, 0}, .center = {745, 400}, .scale = 0.85f, .distance = 1900};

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
  for (int i = 0; i < 9; i++) Beam(c, poster.sun, 96 + i * 19.f, 1300, 3.f + i % 3 * 2.f, Rgb(0xFFFFFF, 0.16f));
  c.Glow({745, 400}, 640, 460, Rgb(0xFFFFFF, 0.42f), Blend::Screen);
  Bokeh(c, 5, 30, 10, 64, {Rgb(0xFFFFFF), poster.rim, poster.back}, 0.34f);
  return c;
}

Canvas PaintPosterPeople(const Cast& cast, const Group& group) {
  auto& poster = posterOf(group);
  std::vector<Form::Person> persons;
  for (auto& one : poster.people) {
    Pose pose{.stance = one.stance, .mirrored = one.mirrored};
    pose.head = {.turn = one.head.x, .nod = one.head.y, .tilt = one.head.z, .mood = one.mood};
    persons.push_back(Form::MakePerson(cast.Get(one.idol), pose));
    persons.back().MoveTo(standAt(one, persons.back()));
  }
  Form::Crowd crowd;
  for (auto& person : persons) std::ranges::copy(person.All(), std::back_inserter(crowd));
  auto c = Form::Render(crowd, camera,
    {.from = {0.55f, -0.75f, 0.8f},
      .air = poster.air,
      .shade = Lerp(Rgb(0xD2C2EC), poster.shade, 0.5f),
      .rim = poster.rim,
      .back = poster.back},
    sceneWidth, sceneHeight);
  // Sunlight from above, the colour of their group from below.
  c.FillAll(Brush::Round(poster.sun, 560, {{0, poster.rim.WithAlpha(0.26f)}, {1, poster.rim.WithAlpha(0)}}), Blend::Inside);
  c.FillAll(Brush::Down(520, 852, {{0, group.main.WithAlpha(0)}, {1, Tone(group.main, 0.1f).WithAlpha(0.32f)}}), Blend::Inside);
  Canvas::Finer coarse(0.5f);
  Canvas close(sceneWidth, sceneHeight);
  Petals(close, 11, 34, 27, poster.close, {745, 330}, 560);
  close.Blur(3);
  c.Draw(close, {}, 1, 0.85f);
  return c;
}

}
