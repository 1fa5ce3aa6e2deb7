#pragma once
// What a finger can reach on the screen.
#include "engine/scene/ui/Button.h"
#include "engine/scene/ui/Input.h"
#include "engine/scene/ui/Pointer.h"
#include <optional>

// In pixels; none when something lies over it, or it is off.
inline std::optional<Engine::Vec2> PlaceToTap(const Engine::Button& button) {
  using namespace Engine;
  Vec3 corners[4];
  button.Host().WorldCorners(corners);
  auto pixel = Pointer::ToPixel(Vec2(corners[0] + corners[2]) / 2, &button.Host());
  auto screen = Input::ScreenPixels();
  bool isSeen = pixel.x > 0 && pixel.y > 0 && pixel.x < screen.x && pixel.y < screen.y;
  auto touched = isSeen ? Pointer::HitTest(pixel) : nullptr;
  if (button.IsInteractable() && touched && touched->GetAbove<Button>() == &button) return pixel;
  return std::nullopt;
}
