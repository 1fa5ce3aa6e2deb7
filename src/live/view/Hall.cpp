#include "Hall.h"

using namespace Engine;

void Hall::Draw(DrawList& list) {
  static const PropertyId beatId("_Beat"), energyId("_Energy"), pictureId("_Picture"), colorId("_Color"), color2Id("_Color2");
  look->SetFloat(beatId, beat);
  look->SetFloat(energyId, energy);
  look->SetFloat(pictureId, picture ? 1 : 0);
  look->SetColor(colorId, color);
  look->SetColor(color2Id, otherColor);
  // The picture covers the screen and keeps its shape.
  Vec2 screen = ObjectWorld::ScreenSize();
  Rect part{0, 0, 1, 1};
  if (picture) {
    float shape = static_cast<float>(picture->Width()) / static_cast<float>(picture->Height()), wanted = screen.x / screen.y;
    if (shape > wanted) part = {0.5f - wanted / shape / 2, 0, wanted / shape, 1};
    else part = {0, 0.5f - shape / wanted / 2, 1, shape / wanted};
  }
  Rect all{-screen.x / 2, -screen.y / 2, screen.x, screen.y};
  list.At(sortingOrder).AddPicture(Host().World(), all, part, {}, {picture.get(), look.get()});
}

DEFINE_COMPONENT(Hall)
