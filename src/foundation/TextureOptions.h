#pragma once
// How a picture is loaded (storage/resources/ResourceManager.h).

struct TextureOptions {
  float scale = 1;
  bool makeNoLongerReadable = true;      // its pixels go once they are on the graphics device
  bool useDummy = true;                  // in place of a missing one; else there is none
};
