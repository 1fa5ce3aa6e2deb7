#pragma once
// What the home screen and the news show: people before a place, and what is new.
#include "Album.h"
#include "Scenes.h"

namespace World::Art {

struct Banner {
  std::vector<int> people;
  Place place;
  const char* small;
  std::vector<const char*> rows;
  uint32_t ground, color, second;              // below the title, and its own two
  Glyph mark;
};
Canvas PaintBanner(const Cast& cast, const Banner& b);
void PaintBannerTitle(Canvas& c, const Banner& b);

void AddBanners(Album& album, const Cast& cast);             // of the home screen

}
