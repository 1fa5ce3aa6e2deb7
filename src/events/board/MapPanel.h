#pragma once
// A city that is larger than the screen, moved by hand. What stands on it moves along.
//
//   <object name="City" size="1500,1000"> … <MapPanel backgroundImage="." blurBackgroundImage="Around"/></object>
//
//   co_await panel->InitializeAsync("bg_020.jpg");
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Pointer.h"
#include "foundation/Basics.h"

class MapPanel : public Component, public IDragHandler {
  DECLARE_COMPONENT(MapPanel, Component)
  FIELD(backgroundImage, Ref<RawImage>);
  FIELD(blurBackgroundImage, OptionalRef<RawImage>);             // fills what a notch leaves free at the sides
  RECORD_END
public:
  Task<> InitializeAsync(std::string fileName);
  void UpdateFocus(Vec2 place);                 // a place on it comes into the middle, as far as the city reaches
  void OnDrag(const PointerEvent& event) override;

private:
  void Move(Vec2 position);
};
