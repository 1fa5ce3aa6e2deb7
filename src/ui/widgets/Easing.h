/*
 * Names the easing curves by number and offers them in two forms: Calculate takes the curve as a
 * value, for data that chooses it, and the functions in Easing fix it by name.
 */
#pragma once
// The curves of engine/anim/Ease.h as motions that count frames number them in authored data.
#include "engine/core/Enumeration.h"

// The order carries meaning: the value indexes the table in Calculate, and GetReverse relies on
// groups of In, Out, InOut after Linear. A new curve in between would shift the authored numbers.
ENUMERATION(EasingType, int32_t, Linear = 0, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
  InQuint, OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InBack, OutBack,
  InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce)

namespace EasingTypeExtension {
float Calculate(EasingType type, float t);         // some curves overshoot, both ways
EasingType GetReverse(EasingType type);            // for the same motion played backwards
}

namespace Easing {
using EasingTypeExtension::Calculate;
inline float Linear(float t) { return t; }
// EASE(Quad) makes EaseInQuad, EaseOutQuad and EaseInOutQuad.
#define EASE(Name)                                                                                                                         \
  inline float EaseIn##Name(float t) { return Calculate(EasingType::In##Name, t); }                                                        \
  inline float EaseOut##Name(float t) { return Calculate(EasingType::Out##Name, t); }                                                      \
  inline float EaseInOut##Name(float t) { return Calculate(EasingType::InOut##Name, t); }
EASE(Quad) EASE(Cubic) EASE(Quart) EASE(Quint) EASE(Sine) EASE(Expo) EASE(Circ) EASE(Back) EASE(Elastic) EASE(Bounce)
#undef EASE
}
