#pragma once
// Pixels in main memory: rows from the bottom up, 8 bits a channel, colour not multiplied with opacity.
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace Engine {

struct Picture {
  int width = 0, height = 0;
  int channels = 4;                // 4: red, green, blue, opacity; 1: coverage
  std::vector<uint8_t> pixels;

  Picture() = default;
  Picture(int width, int height, int channels = 4)
    : width(width), height(height), channels(channels), pixels(size_t(width) * height * channels) {}
  bool Empty() const { return pixels.empty(); }
  uint8_t* At(int x, int y) { return &pixels[(size_t(y) * width + x) * channels]; }
  const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * width + x) * channels]; }
};

// PNG or JPEG, told apart by content. None when the bytes are not a sound picture of at most 8192 by 8192 pixels.
std::optional<Picture> DecodePicture(std::span<const uint8_t> file);
std::vector<uint8_t> EncodePng(const Picture& picture);
// Complete or not at all: written beside the target, then renamed.
bool WritePng(const Picture& picture, const std::string& path);

Picture Resize(const Picture& picture, int width, int height);   // bilinear

Picture Crop(const Picture& picture, int x, int y, int width, int height);   // what lies outside stays clear

// Packs rectangles into a square of the given side without gaps, largest first; none when they don't fit.
struct PackedRect {
  int x, y, width, height;
};
std::optional<std::vector<PackedRect>> PackRects(std::span<const std::pair<int, int>> sizes, int side);
// Several pictures in one; `places` gets where each went.
std::optional<Picture> PackPictures(std::span<const Picture* const> pictures, int side, std::vector<PackedRect>& places);

}
