#include "Easing.h"
#include <cmath>

namespace EasingTypeExtension {

namespace {
constexpr float pi = 3.1415927f;
constexpr float back = 1.70158f, back1 = back + 1, wideBack = 2.5949094f, wideBack1 = 3.5949094f;
constexpr float elastic = 2.0943952f, wideElastic = 1.3962635f;

float Bounce(float x) {
  constexpr float n = 7.5625f;
  if (x < 0.36363637f) return n * x * x;
  if (x < 0.72727275f) {
    x -= 0.54545456f;
    return n * x * x + 0.75f;
  }
  if (x < 0.90909094f) {
    x -= 0.8181818f;
    return n * x * x + 0.9375f;
  }
  x -= 0.95454544f;
  return n * x * x + 0.984375f;
}
}

float Calculate(EasingType type, float t) {
  float u = t - 1;                       // the distance to the end, below 0
  bool first = t < 0.5f;
  switch (type) {
    case EasingType::InQuad: return t * t;
    case EasingType::OutQuad: return (2 - t) * t;
    case EasingType::InOutQuad: return first ? 2 * t * t : (4 - 2 * t) * t - 1;
    case EasingType::InCubic: return t * t * t;
    case EasingType::OutCubic: return u * u * u + 1;
    case EasingType::InOutCubic: return first ? 4 * t * t * t : u * (2 * t - 2) * (2 * t - 2) + 1;
    case EasingType::InQuart: return t * t * t * t;
    case EasingType::OutQuart: return 1 - u * u * u * u;
    case EasingType::InOutQuart: return first ? 8 * t * t * t * t : 1 - 8 * u * u * u * u;
    case EasingType::InQuint: return t * t * t * t * t;
    case EasingType::OutQuint: return u * u * u * u * u + 1;
    case EasingType::InOutQuint: return first ? 16 * t * t * t * t * t : 16 * u * u * u * u * u + 1;
    case EasingType::InSine: return 1 - std::cos(pi * t * 0.5f);
    case EasingType::OutSine: return std::sin(pi * t * 0.5f);
    case EasingType::InOutSine: return (std::cos(pi * t) - 1) * -0.5f;
    case EasingType::InExpo: return t == 0 ? 0 : std::exp2(10 * t - 10);
    case EasingType::OutExpo: return t == 1 ? 1 : 1 - std::exp2(-10 * t);
    case EasingType::InOutExpo:
      if (t == 0 || t == 1) return t;
      return first ? std::exp2(20 * t - 10) * 0.5f : (2 - std::exp2(10 - 20 * t)) * 0.5f;
    case EasingType::InCirc: return 1 - std::sqrt(1 - t * t);
    case EasingType::OutCirc: return std::sqrt(1 - u * u);
    case EasingType::InOutCirc: {
      float side = first ? 2 * t : 2 - 2 * t, root = std::sqrt(1 - side * side);
      return (first ? 1 - root : root + 1) * 0.5f;
    }
    case EasingType::InBack: return back1 * t * t * t - back * t * t;
    case EasingType::OutBack: return back1 * u * u * u + 1 + back * u * u;
    case EasingType::InOutBack: {
      float w = 2 * t - 2;
      return first ? 4 * t * t * (2 * wideBack1 * t - wideBack) * 0.5f : (w * w * (wideBack1 * w + wideBack) + 2) * 0.5f;
    }
    case EasingType::InElastic: return t == 0 || t == 1 ? t : -(std::exp2(10 * t - 10) * std::sin((10 * t - 10.75f) * elastic));
    case EasingType::OutElastic: return t == 0 || t == 1 ? t : std::exp2(-10 * t) * std::sin((10 * t - 0.75f) * elastic) + 1;
    case EasingType::InOutElastic: {
      if (t == 0 || t == 1) return t;
      float swing = std::sin((20 * t - 11.125f) * wideElastic);
      return first ? std::exp2(20 * t - 10) * swing * -0.5f : std::exp2(10 - 20 * t) * swing * 0.5f + 1;
    }
    case EasingType::InBounce: return 1 - Bounce(1 - t);
    case EasingType::OutBounce: return Bounce(t);
    case EasingType::InOutBounce: return first ? (1 - Bounce(1 - 2 * t)) * 0.5f : (Bounce(2 * t - 1) + 1) * 0.5f;
    default: return t;
  }
}

EasingType GetReverse(EasingType type) {
  int number = static_cast<int>(type);
  if (number < 1 || number > 29) return type;
  switch (number % 3) {                  // In, Out, InOut, In, …
    case 1: return static_cast<EasingType>(number + 1);
    case 2: return static_cast<EasingType>(number - 1);
    default: return type;
  }
}

}
