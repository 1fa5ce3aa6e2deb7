#include "Person.h"

#include "world/art/Figure.h"

namespace World::Form {

Material SkinOf(const Art::Look& look) {
  return {.stuff = Stuff::Skin, .color = look.skin, .shade = Art::SkinShade(look.skin), .line = Art::SkinLine(look.skin)};
}

Bodies MakePerson(const Art::Look& look, const Art::Pose& pose) {
  Bodies bodies;
  auto bones = Stand(look, pose);
  AddSkin(bodies, look, pose, bones);
  AddClothes(bodies, look, pose, bones);
  AddHead(bodies, look, pose, bones);
  AddHair(bodies, look, pose, bones);
  return bodies;
}

void PaintSheet(const Art::Look& look, const Art::Pose& pose, const std::string& file) {
  auto bodies = MakePerson(look, pose);
  Vec2 head = Art::HeadAt(pose);
  Art::Canvas sheet(1960, 1500);
  sheet.FillAll(Art::Rgb(0xCFD8E8));
  int at = 0;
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
