/*
 * Reads PNG and JPEG into pictures, writes PNG, and scales, cuts and packs pictures. DecodePicture
 * chooses the decoder by the first bytes of the data; both decoders store RGBA with the lowest row
 * first, and EncodePng turns the rows round again. Broken or oversized input gives no picture at
 * all rather than a part of one. Packing goes in two steps: PackRects finds places from the sizes
 * alone, then PackPictures copies the rows there.
 */
#include "Picture.h"
#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fcntl.h>
#include <numeric>
#include <png.h>
#include <unistd.h>
// After stdio, which it needs.
#include <jpeglib.h>
#include <jerror.h>

namespace Engine {

// At four bytes a texel, 8192 by 8192 takes 256 MiB. Both decoders compare the size in the header
// with this before they make room for the pixels.
static constexpr int largestSide = 8192;

static std::optional<Picture> DecodePng(std::span<const uint8_t> file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return std::nullopt;
  if (image.width == 0 || image.height == 0 || image.width > largestSide || image.height > largestSide) {
    // Needed on this way out only: libpng frees the image itself when a call fails or the reading
    // is finished.
    png_image_free(&image);
    return std::nullopt;
  }
  image.format = PNG_FORMAT_RGBA;
  Picture picture(static_cast<int>(image.width), static_cast<int>(image.height));
  // A negative stride makes the lowest row the first one.
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), -picture.width * 4, nullptr)) return std::nullopt;
  return picture;
}

namespace {
struct JpegFailure {
  // Must stay the first member: libjpeg hands back a pointer to the base, and Leave casts it to
  // the whole struct.
  jpeg_error_mgr base;
  std::jmp_buf back;
  static void Leave(j_common_ptr info) { std::longjmp(reinterpret_cast<JpegFailure*>(info->err)->back, 1); }
};
}

// Nothing in here may need a destructor: a broken file leaves by longjmp.
static bool ReadJpeg(
  jpeg_decompress_struct& jpeg, JpegFailure& failure, std::span<const uint8_t> file, Picture& picture, std::vector<uint8_t>& row) {
  // Gives 0 when set and 1 when Leave jumps back. Picture and row belong to the caller, so their
  // memory is released in the usual way after a jump.
  if (setjmp(failure.back)) return false;
  jpeg_create_decompress(&jpeg);
  jpeg_mem_src(&jpeg, file.data(), file.size());
  jpeg_read_header(&jpeg, TRUE);
  if (jpeg.image_width > largestSide || jpeg.image_height > largestSide) return false;
  jpeg.out_color_space = JCS_RGB;
  jpeg_start_decompress(&jpeg);
  picture = Picture(static_cast<int>(jpeg.output_width), static_cast<int>(jpeg.output_height));
  row.resize(size_t(jpeg.output_width) * 3);
  while (jpeg.output_scanline < jpeg.output_height) {
    uint8_t* line = row.data();
    uint8_t* to = picture.At(0, picture.height - 1 - static_cast<int>(jpeg.output_scanline));
    jpeg_read_scanlines(&jpeg, &line, 1);
    for (int x = 0; x < picture.width; ++x, to += 4, line += 3) {
      to[0] = line[0];
      to[1] = line[1];
      to[2] = line[2];
      to[3] = 255;
    }
  }
  jpeg_finish_decompress(&jpeg);
  return true;
}

static std::optional<Picture> DecodeJpeg(std::span<const uint8_t> file) {
  jpeg_decompress_struct jpeg{};
  JpegFailure failure{};
  jpeg.err = jpeg_std_error(&failure.base);
  failure.base.error_exit = JpegFailure::Leave;
  // Lost or wrong data would be shown as grey or coloured bars. Other oddities do no harm.
  failure.base.emit_message = [](j_common_ptr info, int) {
    if (auto code = info->err->msg_code; code == JWRN_HIT_MARKER || code == JWRN_HUFF_BAD_CODE || code == JWRN_JPEG_EOF)
      JpegFailure::Leave(info);
  };
  Picture picture;
  std::vector<uint8_t> row;
  bool sound = ReadJpeg(jpeg, failure, file, picture, row);
  // Reached after success, a jump and an oversized header alike, so ReadJpeg can return early
  // without cleaning up.
  jpeg_destroy_decompress(&jpeg);
  if (!sound) return std::nullopt;
  return picture;
}

std::optional<Picture> DecodePicture(std::span<const uint8_t> file) {
  static constexpr uint8_t pngMark[] = {0x89, 'P', 'N', 'G'}, jpegMark[] = {0xff, 0xd8, 0xff};
  auto startsWith = [&](std::span<const uint8_t> mark) {
    // The length is tested first, so data shorter than the mark is never compared past its end.
    return file.size() > mark.size() && std::equal(mark.begin(), mark.end(), file.begin());
  };
  if (startsWith(pngMark)) return DecodePng(file);
  if (startsWith(jpegMark)) return DecodeJpeg(file);
  return std::nullopt;
}

std::vector<uint8_t> EncodePng(const Picture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = picture.width;
  image.height = picture.height;
  image.format = picture.channels == 1 ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  // An upper bound, so one call is enough. The call sets size to the bytes really written, and the
  // surplus is cut off below.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::vector<uint8_t> file(size);
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.pixels.data(), -picture.width * picture.channels, nullptr))
    return {};
  file.resize(size);
  return file;
}

bool WritePng(const Picture& picture, const std::string& path) {
  auto file = EncodePng(picture);
  if (file.empty()) return false;
  // The data goes to a file beside the target and is renamed over it only when complete, so a
  // failed write leaves the old picture in place.
  auto temporary = path + ".new";
  int descriptor = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (descriptor < 0) return false;
  std::span<const uint8_t> rest = file;
  while (!rest.empty()) {
    auto written = write(descriptor, rest.data(), rest.size());
    if (written <= 0) break;
    // A write may take fewer bytes than it was offered; the loop goes on with what is left.
    rest = rest.subspan(written);
  }
  // Synced before the rename, or after a power cut the new name could stand for content that never
  // reached the disk.
  bool whole = rest.empty() && fsync(descriptor) == 0;
  // The close stands first in the expression so that it also happens when whole is already false.
  whole = close(descriptor) == 0 && whole;
  std::error_code error;
  if (whole) std::filesystem::rename(temporary, path, error);
  if (whole && !error) return true;
  std::filesystem::remove(temporary, error);
  return false;
}

Picture Resize(const Picture& from, int width, int height) {
  Picture to(std::max(width, 1), std::max(height, 1), from.channels);
  if (from.Empty()) return to;
  struct Tap {
    int first, second;
    float part;
  };
  auto taps = [](int fromSize, int toSize) {
    std::vector<Tap> result(toSize);
    for (int i = 0; i < toSize; ++i) {
      // Matches texel centres and stays inside the source. From 4 to 2, target 0 lies at 0.5, an
      // even mix of texels 0 and 1. From 2 to 4, target 0 would lie at -0.25 and is held at 0.
      float at = std::clamp((i + 0.5f) * fromSize / toSize - 0.5f, 0.f, fromSize - 1.f);
      int first = static_cast<int>(at);
      result[i] = {first, std::min(first + 1, fromSize - 1), at - first};
    }
    return result;
  };
  auto columns = taps(from.width, to.width), rows = taps(from.height, to.height);
  int n = from.channels;
  for (int y = 0; y < to.height; ++y) {
    const uint8_t* low = from.At(0, rows[y].first);
    const uint8_t* high = from.At(0, rows[y].second);
    uint8_t* out = to.At(0, y);
    for (int x = 0; x < to.width; ++x, out += n) {
      auto [a, b, part] = columns[x];
      float weights[4] = {(1 - part) * (1 - rows[y].part), part * (1 - rows[y].part), (1 - part) * rows[y].part, part * rows[y].part};
      const uint8_t* texels[4] = {low + a * n, low + b * n, high + a * n, high + b * n};
      if (n == 4) {
        // Colour counts as much as it covers, or clear neighbours would darken the edges.
        float sum[4] = {};
        for (int i = 0; i < 4; ++i) {
          float cover = weights[i] * texels[i][3];
          for (int c = 0; c < 3; ++c) sum[c] += cover * texels[i][c];
          sum[3] += cover;
        }
        // An opaque red texel mixed evenly with a clear black one keeps red 255 and gets alpha
        // 128. Where all four are clear there is nothing to divide by, so the first one's colour
        // is taken.
        for (int c = 0; c < 3; ++c) out[c] = sum[3] > 0 ? static_cast<uint8_t>(sum[c] / sum[3] + 0.5f) : texels[0][c];
        out[3] = static_cast<uint8_t>(sum[3] + 0.5f);
      } else {
        for (int c = 0; c < n; ++c) {
          float sum = 0;
          for (int i = 0; i < 4; ++i) sum += weights[i] * texels[i][c];
          out[c] = static_cast<uint8_t>(sum + 0.5f);
        }
      }
    }
  }
  return to;
}

Picture Crop(const Picture& from, int x, int y, int width, int height) {
  Picture to(width, height, from.channels);
  // The wanted area may reach beyond the source; only the overlap is copied, shifted to its place.
  // With x -2, width 10 and a source 5 wide, columns 0 to 4 land in columns 2 to 6.
  int left = std::max(x, 0), right = std::min(x + width, from.width);
  if (left < right)
    for (int row = std::max(y, 0); row < std::min(y + height, from.height); ++row)
      std::memcpy(to.At(left - x, row - y), from.At(left, row), size_t(right - left) * from.channels);
  return to;
}

std::optional<std::vector<PackedRect>> PackRects(std::span<const std::pair<int, int>> sizes, int side) {
  std::vector<PackedRect> places(sizes.size());
  std::vector<size_t> order(sizes.size());
  std::iota(order.begin(), order.end(), 0);
  auto longer = [&](size_t i) { return std::max(sizes[i].first, sizes[i].second); };
  // Longest side first, as large rectangles are the hardest to place late. Equal ones go by index,
  // which makes the result repeatable.
  std::sort(order.begin(), order.end(), [&](size_t a, size_t b) { return std::pair(-longer(a), a) < std::pair(-longer(b), b); });
  // The skyline: what is free above each stretch of the width.
  struct Stretch {
    int x, y, width;
  };
  // The stretches lie from left to right without gaps and together always cover the whole side;
  // the search below relies on it.
  std::vector<Stretch> line{{0, 0, side}};
  for (auto index : order) {
    auto [width, height] = sizes[index];
    int bestTop = side + 1, best = -1, bestY = 0;
    for (int i = 0; i < static_cast<int>(line.size()); ++i) {
      // Later stretches begin further right and would stick out too. This also keeps the inner
      // loop from running past the last stretch.
      if (line[i].x + width > side) break;
      int y = 0;
      // A rectangle over several stretches rests on the highest of them; the space left below it
      // is given up.
      for (int j = i, covered = 0; covered < width; covered = line[j].x + line[j].width - line[i].x, ++j) y = std::max(y, line[j].y);
      // The lowest upper edge wins, and on a tie the leftmost place.
      if (y + height < bestTop) {
        bestTop = y + height;
        best = i;
        bestY = y;
      }
    }
    if (best < 0 || bestTop > side) return std::nullopt;
    int x = line[best].x, right = x + width;
    places[index] = {x, bestY, width, height};
    // It covers nothing, and a stretch without width has no use in the line.
    if (width == 0) continue;
    line.insert(line.begin() + best, {x, bestTop, width});
    // Removes or shortens the stretches now covered. With side 10, a 6 by 4 rectangle leaves {0,
    // 4, 6} and {6, 0, 4}; a 4 by 3 one then goes to x 6, y 0, where its top is 3 instead of 7.
    for (auto next = line.begin() + best + 1; next != line.end() && next->x < right;) {
      int end = next->x + next->width;
      if (end <= right) next = line.erase(next);
      else {
        *next = {right, next->y, end - right};
        break;
      }
    }
  }
  return places;
}

// PackRects answers in the order of its input, so places[i] belongs to pictures[i]. When they do
// not fit, places stays untouched. Rectangles may touch, so a margin has to be part of the
// pictures themselves.
std::optional<Picture> PackPictures(std::span<const Picture* const> pictures, int side, std::vector<PackedRect>& places) {
  std::vector<std::pair<int, int>> sizes;
  for (auto* picture : pictures) sizes.emplace_back(picture->width, picture->height);
  auto packed = PackRects(sizes, side);
  if (!packed) return std::nullopt;
  places = std::move(*packed);
  Picture whole(side, side);
  for (size_t i = 0; i < pictures.size(); ++i)
    for (int y = 0; y < pictures[i]->height; ++y)
      if (pictures[i]->channels == 4)
        std::memcpy(whole.At(places[i].x, places[i].y + y), pictures[i]->At(0, y), size_t(pictures[i]->width) * 4);
  return whole;
}

}
