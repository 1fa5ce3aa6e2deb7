#pragma once
// What Icon draws: paths on a square of 24 units, y down. Closed curves are filled, open ones are lines; both are `swell`
// wider all round, which also rounds their corners. Layers without a colour take that of the icon.
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

struct IconLayer {
  std::string_view path;
  float swell = 1;
  uint32_t color = 0;
};
struct IconSource {
  std::string_view name;
  std::vector<IconLayer> layers;
};
const std::vector<IconSource>& Icons();
