/*
 * Turns progress from 0 to 1 into an eased value, and reads, samples and writes curves through
 * points. The free Evaluate picks a formula by kind and shares the small helpers above it; kinds
 * without a case, Linear and Unset among them, give the progress back unchanged. A curve keeps its
 * points in order of time, and both the search and the division in its own Evaluate need that
 * order. FromText refuses text that breaks it and works out the slopes that were left out.
 */
#include "Ease.h"
#include "../core/TypeInfo.h"
#include <fmt/format.h>

namespace Engine {

namespace {

// The larger the factor, the further the swing: with back, InBack dips to about -0.1 near t =
// 0.42. InOutBack halves the height of each part, so it needs the larger number to dip as far.
constexpr float back = 1.70158f, backInOut = 2.5949094f;

// Four arcs of equal steepness that meet at 1. At t = 0.3636 the first gives 7.5625 * 0.1322 = 1,
// and the second, shifted to -0.1818, gives 0.25 + 0.75 = 1. Changing one number alone tears the
// curve.
float Bounce(float t) {
  constexpr float n = 7.5625f;
  if (t < 0.36363637f) return n * t * t;
  if (t < 0.72727275f) {
    t -= 0.54545456f;
    return n * t * t + 0.75f;
  }
  if (t < 0.90909094f) {
    t -= 0.8181818f;
    return n * t * t + 0.9375f;
  }
  t -= 0.95454544f;
  return n * t * t + 0.984375f;
}

// Up and down and up …: five ways of the same length, the last one arrives.
float Flicker(float t) {
  float way = t * 5;
  // At t = 0.3 way is 1.5 and index 1, an odd way that leads down, so the result is 0.5. At t = 1
  // the clamp keeps the fifth way, with part at 1.
  int index = std::clamp(static_cast<int>(way), 0, 4);
  float part = way - static_cast<float>(index);
  return index % 2 ? 1 - part : part;
}

float Square(float t) { return t * t; }
// An odd n keeps the sign of t, an even one loses it. That is why OutCubic adds 1 to the power and
// OutQuart takes the power from 1.
float Power(float t, int n) {
  float r = t;
  while (--n > 0) r *= t;
  return r;
}

}

// Expects t within 0 to 1 and doesn't clamp it: above 1, InCirc would take the root of a negative
// number.
float Evaluate(Ease ease, float t) {
  switch (ease) {
    case Ease::InSine: return 1 - std::cos(pi * t * 0.5f);
    case Ease::OutSine: return std::sin(pi * t * 0.5f);
    case Ease::InOutSine: return (std::cos(pi * t) - 1) * -0.5f;
    case Ease::InQuad: return t * t;
    case Ease::OutQuad: return (2 - t) * t;
    case Ease::InOutQuad: return t < 0.5f ? 2 * t * t : (4 - 2 * t) * t - 1;
    case Ease::InCubic: return Power(t, 3);
    case Ease::OutCubic: return Power(t - 1, 3) + 1;
    case Ease::InOutCubic: return t < 0.5f ? 4 * Power(t, 3) : (t - 1) * Square(2 * t - 2) + 1;
    case Ease::InQuart: return Power(t, 4);
    case Ease::OutQuart: return 1 - Power(t - 1, 4);
    case Ease::InOutQuart: return t < 0.5f ? 8 * Power(t, 4) : 1 - 8 * Power(t - 1, 4);
    case Ease::InQuint: return Power(t, 5);
    case Ease::OutQuint: return Power(t - 1, 5) + 1;
    case Ease::InOutQuint: return t < 0.5f ? 16 * Power(t, 5) : 16 * Power(t - 1, 5) + 1;
    // The power alone doesn't reach 0: at t = 0 it is still 2^-10, about 0.001, so the end is set
    // by hand.
    case Ease::InExpo: return t == 0 ? 0 : std::exp2(10 * t - 10);
    case Ease::OutExpo: return t == 1 ? 1 : 1 - std::exp2(-10 * t);
    case Ease::InOutExpo:
      if (t == 0 || t == 1) return t;
      return t < 0.5f ? std::exp2(20 * t - 10) * 0.5f : (2 - std::exp2(10 - 20 * t)) * 0.5f;
    case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
    case Ease::OutCirc: return std::sqrt(1 - Square(t - 1));
    case Ease::InOutCirc: return t < 0.5f ? (1 - std::sqrt(1 - Square(2 * t))) * 0.5f : (std::sqrt(1 - Square(2 - 2 * t)) + 1) * 0.5f;
    // The sine swings once in 0.3 of the progress, while the power lets the swings grow towards
    // the end.
    case Ease::InElastic: return t == 0 || t == 1 ? t : -(std::exp2(10 * t - 10) * std::sin((10 * t - 10.75f) * 2.0943952f));
    case Ease::OutElastic: return t == 0 || t == 1 ? t : std::exp2(-10 * t) * std::sin((10 * t - 0.75f) * 2.0943952f) + 1;
    case Ease::InOutElastic:
      if (t == 0 || t == 1) return t;
      return t < 0.5f ? std::exp2(20 * t - 10) * std::sin((20 * t - 11.125f) * 1.3962635f) * -0.5f
                      : std::exp2(10 - 20 * t) * std::sin((20 * t - 11.125f) * 1.3962635f) * 0.5f + 1;
    case Ease::InBack: return (back + 1) * Power(t, 3) - back * t * t;
    case Ease::OutBack: return (back + 1) * Power(t - 1, 3) + 1 + back * Square(t - 1);
    case Ease::InOutBack:
      return t < 0.5f ? Square(2 * t) * (2 * (backInOut + 1) * t - backInOut) * 0.5f
                      : (Square(2 * t - 2) * ((backInOut + 1) * (2 * t - 2) + backInOut) + 2) * 0.5f;
    case Ease::InBounce: return 1 - Bounce(1 - t);
    case Ease::OutBounce: return Bounce(t);
    case Ease::InOutBounce: return t < 0.5f ? (1 - Bounce(1 - 2 * t)) * 0.5f : (Bounce(2 * t - 1) + 1) * 0.5f;
    case Ease::Flash: return Flicker(t);
    // Swings between 0 and t, so the peaks grow; OutFlash swings between t and 1, so the dips
    // shrink.
    case Ease::InFlash: return Flicker(t) * t;
    case Ease::OutFlash: return 1 - (1 - Flicker(t)) * (1 - t);
    case Ease::InOutFlash: return t < 0.5f ? Flicker(t) * 2 * t : 1 - (1 - Flicker(t)) * (2 - 2 * t);
    default: return t;
  }
}

float AnimationCurve::Evaluate(float time) const {
  if (points.empty()) return time;
  if (time <= points.front().time) return points.front().value;
  if (time >= points.back().time) return points.back().value;
  // The two returns above leave a time strictly inside the curve, so next has a point before it
  // and is not the end.
  auto next = std::ranges::upper_bound(points, time, {}, &Point::time);
  auto& a = *(next - 1);
  auto& b = *next;
  float span = b.time - a.time, t = (time - a.time) / span;
  float t2 = t * t, t3 = t2 * t;
  // Slopes are per unit of time, hence the factor span. From 0 at time 0 to 4 at time 2, flat at
  // both ends, time 1 gives 2; an out slope of 2 adds 0.125 * 2 * 2 = 0.5.
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.in;
}

bool AnimationCurve::FromText(AnimationCurve& value, std::string_view text) {
  // Collected apart and moved over at the end, so a text that fails leaves value as it was. An
  // empty text gives an empty curve.
  std::vector<Point> points;
  std::vector<bool> sloped;
  for (size_t start = text.find_first_not_of(' '); start != text.npos; start = text.find_first_not_of(' ', start)) {
    auto end = std::min(text.find(' ', start), text.size());
    std::vector<float> numbers;
    if (!ReadText(TypeOf<std::vector<float>>(), &numbers, text.substr(start, end - start))) return false;
    if (numbers.size() != 2 && numbers.size() != 4) return false;
    if (!points.empty() && numbers[0] <= points.back().time) return false;
    // Noted before the resize, which fills missing slopes with zeros that would look like given
    // ones.
    sloped.push_back(numbers.size() == 4);
    numbers.resize(4);
    points.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
    start = end;
  }
  // Where no slope is given the curve runs smoothly through its neighbours.
  for (size_t i = 0; i < points.size(); ++i) {
    if (sloped[i]) continue;
    // At either end the point stands in for its missing neighbour. "0,0 0.4,1.2 1,1" gets the
    // slopes 3, 1 and about -0.33.
    auto& before = points[i > 0 ? i - 1 : 0];
    auto& after = points[std::min(i + 1, points.size() - 1)];
    // A single point is its own neighbour on both sides; the test avoids dividing by zero and
    // leaves its slopes at 0.
    if (after.time > before.time) points[i].in = points[i].out = (after.value - before.value) / (after.time - before.time);
  }
  value.points = std::move(points);
  return true;
}

std::string AnimationCurve::ToText() const {
  std::string text;
  for (auto& point : points) text += fmt::format("{}{},{},{},{}", text.empty() ? "" : " ", point.time, point.value, point.in, point.out);
  return text;
}

}
