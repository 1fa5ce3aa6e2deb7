/*
 * Keeps a picture's pixels in main memory together with the rectangle still to be uploaded, which
 * is empty when the device is up to date. Writers widen it, and names on the device are handed to
 * the renderer for freeing.
 */
#include "Texture.h"
#include "Renderer.h"

namespace Engine {

Texture::Texture(Picture made, std::string name)
  : name(std::move(name)),
    width(made.width),
    height(made.height),
    channels(made.channels),
    picture(std::move(made)),
    changed{0, 0, width, height} {
  if (channels == 1) mipmaps = false;
}

Texture::~Texture() { Renderer::Discard(device); }

TextureRef Texture::Decode(std::span<const uint8_t> file, std::string name) {
  auto picture = DecodePicture(file);
  if (!picture) return {};
  return std::make_shared<Texture>(std::move(*picture), std::move(name));
}

TextureRef Texture::White() {
  static TextureRef white = [] {
    Picture picture(1, 1);
    std::ranges::fill(picture.pixels, 255);
    auto made = std::make_shared<Texture>(std::move(picture), "white");
    made->mipmaps = false;
    return made;
  }();
  return white;
}

void Texture::Changed(int x, int y, int changedWidth, int changedHeight) {
  // Only the width tells whether it is empty. Otherwise both areas merge: 0 to 4 and 10 to 12
  // become 0 to 12.
  if (changed.right == changed.left) changed = {x, y, x + changedWidth, y + changedHeight};
  else
    changed = {std::min(changed.left, x), std::min(changed.bottom, y), std::max(changed.right, x + changedWidth),
      std::max(changed.top, y + changedHeight)};
}

void Texture::DropPixels() {
  dropWhenUploaded = true;
  // With changes still waiting, the pixels must stay until they are uploaded.
  if (device.texture && changed.right == changed.left) picture = {};
}

void Texture::Resize(float scale) {
  if (!Readable() || scale == 1) return;
  picture = Engine::Resize(picture, static_cast<int>(width * scale), static_cast<int>(height * scale));
  width = picture.width;
  height = picture.height;
  changed = {0, 0, width, height};
  Renderer::Discard(device);
  // Cleared so that the destructor doesn't discard the same names again.
  device = {};
}

}
