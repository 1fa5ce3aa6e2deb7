/*
 * Puts a figure together from four lists of bodies, skin, clothes, head and hair, all built on one
 * set of bones, and turns it into pictures. The bones come first because they are handed to each
 * builder. A Crowd holds only pointers into those lists, so it is taken after the last change to
 * them, and the people must outlive it.
 */
#include "Person.h"
#include "HeadFeatures.h"
#include <algorithm>
#include <iterator>

namespace World::Form {

// Shade and line are given because Render works out its own where their alpha is 0.
Material SkinOf(const Art::Look& look) {
  return {.stuff = Stuff::Skin,
    .color = look.skin,
    .shade = Lerp(Art::SkinShade(look.skin), Art::Rgb(0xE8A6A4), 0.32f),           // a breath of rose, never grey
    .line = Lerp(Art::Tone(look.skin, -0.5f), Art::Rgb(0xA84A40), 0.85f)};
}

Crowd Person::All() const {
  Crowd all;
  for (auto* part : {&skin, &clothes, &head, &hair})
    for (auto& body : *part) all.push_back(&body);
  return all;
}

Crowd Together(const std::vector<Person>& people) {
  Crowd crowd;
  for (auto& person : people) std::ranges::copy(person.All(), std::back_inserter(crowd));
  return crowd;
}

void Person::MoveTo(const Frame& place) {
  for (auto* part : {&skin, &clothes, &head, &hair})
    for (auto& body : *part) {
      body.mesh = body.mesh.Placed(place);
      // The mesh is already turned, so its painter needs view * place. The old painter is captured
      // by value: after moves by A, then B, it gets view * B * A.
      if (auto& painter = body.material.painter)
        painter = [painter, place](float dots, const Frame& view) { return painter(dots, view * place); };
    }
}

Person MakePerson(const Art::Look& look, const Art::Pose& pose) { return MakePerson(look, pose, Stand(look, pose)); }

Person MakePerson(const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  Person person{.bones = bones};
  AddSkin(person.skin, look, pose, person.bones);
  AddClothes(person.clothes, look, pose, person.bones);
  AddHead(person.head, look, pose, person.bones);
  AddHair(person.hair, look, pose, person.bones);
  return person;
}

namespace Layers {

// Hair that falls behind the body. Locks of both sides may be one mesh, so its parts are told apart one by one.
bool liesBehind(const Body& body, const Bones& bones) {
  Vec3 middle;
  for (auto& point : body.mesh.points) middle += point.at;
  // Measured along her gaze: with near.z 1, hair at a mean z 30 behind the head gives −30 and
  // counts; with near.z −1 the same z gives 30 and does not.
  return bones.head.near.z * (middle.z / std::max<size_t>(1, body.mesh.points.size()) - bones.head.at.z) < -20;
}

// Without alpha, bodies get neither colour nor line in Render but still fill its depths, so they
// go on covering the cloth behind them.
Bodies hidden(Bodies bodies) {
  for (auto& body : bodies) body.material.color.a = 0;
  return bodies;
}

}

Art::Canvas CutFeatures(const Art::Canvas& picture, const Art::Pose& pose, const Camera& camera) {
  // Within her cheeks and jaw: beside and below them there may be hair or her neck.
  auto area =
    Art::Closed({{-84, -54, true}, {84, -54, true}, {84, 30, true}, {75, 50, true}, {60, 70, true}, {48, 82, true}, {31, 95, true},
      {13, 107, true}, {-13, 107, true}, {-31, 95, true}, {-48, 82, true}, {-60, 70, true}, {-75, 50, true}, {-84, 30, true}});
  // Moved before scaling, so the shift is in units of the head.
  if (pose.small) area = Art::Move(area, {0, Features::lower});
  Art::Canvas face(picture.Width(), picture.Height());
  // The picture must have the middle of the head at camera.center. At a joint scale of 2,
  // untilted, the edge at 107 lies 214 below it.
  auto window = face.Within(Art::Move(area, camera.center, camera.scale * Art::HeadScale(pose), pose.head.tilt + camera.tilt));
  face.Draw(picture);
  return face;
}

Art::Canvas Paint(const Art::Look& look, const Art::Pose& pose, const Camera& given, const Lamp& lamp, int width, int height) {
  using Show = Art::Pose::Show;
  Camera camera = given;
  Person person;
  person.bones = Stand(look, pose);
  camera.target = person.bones.head.at;
  if (pose.small) camera.ink = littleInk;
  bool hasBody = pose.show != Show::Head && pose.show != Show::Face, hasHead = pose.show != Show::Clothes;
  if (hasBody) {
    AddSkin(person.skin, look, pose, person.bones);
    AddClothes(person.clothes, look, pose, person.bones);
  }
  if (hasHead) {
    AddHead(person.head, look, pose, person.bones);
    // Show::Face needs hair too: it may cover and shade the face before that is cut out.
    AddHair(person.hair, look, pose, person.bones);
  }
  if (pose.show == Show::Clothes) {
    // On a hanger there are no legs before its train; who tries it on has it behind hers.
    if (!pose.small && pose.stance == Art::Stance::Puppet)
      std::erase_if(
        person.skin, [&](auto& body) { return !body.mesh.points.empty() && body.mesh.points.back().at.y > person.bones.hips.at.y + 100; });
    person.skin = Layers::hidden(std::move(person.skin));
  }
  if (pose.show == Show::Head) std::erase_if(person.hair, [&](auto& body) { return Layers::liesBehind(body, person.bones); });
  // Pointers are taken only now, as erasing moves bodies within their lists.
  auto picture = Render(person.All(), camera, lamp, width, height);
  return pose.show == Show::Face ? CutFeatures(picture, pose, camera) : std::move(picture);
}

void PaintSheet(const Art::Look& look, const Art::Pose& pose, const std::string& file) {
  auto person = MakePerson(look, pose);
  auto bodies = person.All();
  Vec2 head = Art::HeadAt(pose);
  Art::Canvas sheet(1960, 1500);
  sheet.FillAll(Art::Rgb(0xCFD8E8));
  int at = 0;
  // Four views 480 wide at steps of 490 end at 1950 of 1960.
  for (float turn : {0.f, 35.f, 90.f, 180.f})
    sheet.Draw(
      Render(bodies, {.target = {0, 360, 0}, .center = {240, 400}, .scale = 0.62f, .turn = turn}, {}, 480, 800), {at++ * 490.f, 0});
  at = 0;
  for (auto [turn, nod] : {std::pair{0.f, 0.f}, {-30.f, 0.f}, {14.f, 12.f}})
    sheet.Draw(Render(bodies, {.target = {head.x, head.y, 0}, .center = {320, 340}, .scale = 2.6f, .turn = turn, .nod = nod}, {}, 640, 690),
      {at++ * 653.f, 805});
  sheet.Save(file);
}

}
