#pragma once
// Which part of which page shows what: the text that lies beside packed pictures.
//
//                            an empty line, then a page
//   hinata.png
//   size: 512,512
//   head                     a region of it
//     xy: 2,2                from the upper left
//     size: 120,96
//     orig: 128,128          before its clear border was cut away
//     offset: 4,10           of what was left, from the lower left
#include "../draw/Texture.h"
#include <optional>
#include <vector>

namespace Engine {

struct AtlasPage {
  std::string name;
  int width = 0, height = 0;
  TextureRef texture;
};

struct AtlasRegion {
  std::string name;
  int page = 0;
  int pageWidth = 0, pageHeight = 0;
  int x = 0, y = 0, width = 0, height = 0;       // as the picture stands, also when it lies turned in the page
  bool rotated = false;                          // a quarter against the clock
  float u = 0, v = 0, u2 = 0, v2 = 0;            // 0 to 1 from the upper left
  std::vector<int> splits, pads;
  int originalWidth = 0, originalHeight = 0;
  float offsetX = 0, offsetY = 0;
  int index = -1;

  void UpdateCoordinates();                      // after x, y, width, height or rotated changed
  Vec2 Coordinates(Vec2 place) const;            // of a place in the picture, (0, 0) lower left to (1, 1), for drawing
};

struct Atlas {
  std::vector<AtlasPage> pages;
  std::vector<AtlasRegion> regions;
  AtlasRegion* Find(std::string_view name);      // the first of that name, or none
  const AtlasRegion* Find(std::string_view name) const { return const_cast<Atlas*>(this)->Find(name); }
  static std::optional<Atlas> Parse(std::string_view text);   // none when a region has no page or a number is broken
};

}
