/*
 * Reads the text of an atlas line by line into pages and regions, then works out where each region
 * lies as fractions of its page. Page sizes and coordinates are filled in after the last line, so
 * Find and Coordinates have finished regions to work on. A region without a page or a broken
 * number gives no Atlas at all.
 */
#include "Atlas.h"
#include "../core/TypeInfo.h"
#include "../text/Utf8.h"

namespace Engine {

void AtlasRegion::UpdateCoordinates() {
  // A page without a size counts as 1 by 1, which keeps the division from zero. In a page of 512,
  // a region at 2,2 of 120 by 96 has u2 = 122/512; turned, it is 96 across, so u2 = 98/512.
  float across = static_cast<float>(std::max(pageWidth, 1)), down = static_cast<float>(std::max(pageHeight, 1));
  u = static_cast<float>(x) / across;
  v = static_cast<float>(y) / down;
  u2 = static_cast<float>(x + (rotated ? height : width)) / across;
  v2 = static_cast<float>(y + (rotated ? width : height)) / down;
}

Vec2 AtlasRegion::Coordinates(Vec2 place) const {
  // Drawing counts v from below, hence the 1 minus. Turned, the picture's x runs along v and its y
  // backwards along u: (0, 0) gives (u2, 1 - v2).
  if (rotated) return {Lerp(u2, u, place.y), 1 - Lerp(v2, v, place.x)};
  return {Lerp(u, u2, place.x), 1 - Lerp(v2, v, place.y)};
}

AtlasRegion* Atlas::Find(std::string_view name) {
  auto found = std::ranges::find(regions, name, &AtlasRegion::name);
  return found == regions.end() ? nullptr : &*found;
}

std::optional<Atlas> Atlas::Parse(std::string_view text) {
  Atlas atlas;
  bool pageNext = true;
  bool inPage = false;
  while (!text.empty()) {
    auto end = std::min(text.find('\n'), text.size());
    auto line = Trim(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.empty()) {
      pageNext = true;
      continue;
    }
    auto colon = line.find(':');
    if (colon == line.npos) {
      // A line without a colon names a page at the start and after an empty line, else a region.
      // inPage tells whose keys follow.
      inPage = std::exchange(pageNext, false);
      if (inPage) atlas.pages.push_back({std::string(line)});
      else {
        if (atlas.pages.empty()) return {};
        auto& region = atlas.regions.emplace_back();
        region.name = line;
        region.page = static_cast<int>(atlas.pages.size()) - 1;
      }
      continue;
    }
    if (atlas.pages.empty()) return {};
    auto key = Trim(line.substr(0, colon)), value = Trim(line.substr(colon + 1));
    std::vector<int> numbers;
    // May fail, as for "true"; only keys that need numbers mind.
    bool numeric = ReadText(TypeOf<std::vector<int>>(), &numbers, value);
    auto pair = [&](auto& a, auto& b) {
      if (!numeric || numbers.size() != 2) return false;
      a = numbers[0];
      b = numbers[1];
      return true;
    };
    bool good = true;
    if (inPage) {
      if (key == "size" && !pair(atlas.pages.back().width, atlas.pages.back().height)) return {};
      continue;
    }
    auto& region = atlas.regions.back();
    if (key == "rotate") region.rotated = value == "true" || value == "90";
    else if (key == "xy") good = pair(region.x, region.y);
    else if (key == "size") good = pair(region.width, region.height);
    else if (key == "orig") good = pair(region.originalWidth, region.originalHeight);
    else if (key == "offset") good = pair(region.offsetX, region.offsetY);
    else if (key == "split") {
      region.splits = numbers;
      good = numeric;
    } else if (key == "pad") {
      region.pads = numbers;
      good = numeric;
    } else if (key == "index") {
      good = numeric && numbers.size() == 1;
      if (good) region.index = numbers[0];
    }
    if (!good) return {};
  }
  for (auto& region : atlas.regions) {
    region.pageWidth = atlas.pages[region.page].width;
    region.pageHeight = atlas.pages[region.page].height;
    // Without an orig line nothing counts as cut away.
    if (region.originalWidth == 0) {
      region.originalWidth = region.width;
      region.originalHeight = region.height;
    }
    region.UpdateCoordinates();
  }
  return atlas;
}

}
