/*
 * Maps the authored curve numbers to the engine's curves and finds the mirrored curve.
 */
#include "Easing.h"
#include "engine/anim/Ease.h"

namespace EasingTypeExtension {

float Calculate(EasingType type, float t) {
  using enum Engine::Ease;
  // In the order of EasingType, whose value is the index; a number outside the table falls back to
  // linear.
  static constexpr Engine::Ease curves[] = {Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart,
    InOutQuart, InQuint, OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InBack,
    OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce};
  auto index = static_cast<size_t>(type);
  return index < std::size(curves) ? Engine::Evaluate(curves[index], t) : t;
}

EasingType GetReverse(EasingType type) {
  int number = static_cast<int>(type);
  if (number < 1 || number > 29) return type;
  // InQuad, 1, becomes 2, OutQuad; OutBounce, 29, becomes 28. InOut curves are their own mirror.
  switch (number % 3) {                  // In, Out, InOut, In, …
    case 1: return static_cast<EasingType>(number + 1);
    case 2: return static_cast<EasingType>(number - 1);
    default: return type;
  }
}

}
