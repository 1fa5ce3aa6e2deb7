#pragma once
// How a value gets from its start to its end. The numbers are stored in authored data.
#include "../core/Enumeration.h"
#include "../core/Math.h"
#include <memory>
#include <vector>

namespace Engine {

ENUMERATION(Ease, int32_t, Unset = 0, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
  InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InElastic,
  OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash)

// Progress from 0 to 1, eased; some kinds overshoot. The flashes go there and back a few times before they arrive.
float Evaluate(Ease ease, float progress);

// Authored data counts in frames, and there are always thirty to the second, whatever the display does.
constexpr float framesPerSecond = 30;
constexpr float Frames(float count) { return count / framesPerSecond; }

// A curve through points. As text: "0,0 0.4,1.2 1,1", each point with its slopes where they matter: "0,0,2,2".
class AnimationCurve {
public:
  // slopes before and after
  struct Point {
    float time, value, in, out;
    bool operator==(const Point&) const = default;
  };
  AnimationCurve() = default;
  explicit AnimationCurve(std::vector<Point> points) : points(std::move(points)) {}
  float Evaluate(float time) const;              // the first or last value outside
  const std::vector<Point>& Points() const { return points; }
  bool Empty() const { return points.empty(); }
  bool operator==(const AnimationCurve&) const = default;
  static bool FromText(AnimationCurve& value, std::string_view text);
  std::string ToText() const;

private:
  std::vector<Point> points;
};

}
