#pragma once
// A picture that can be drawn. The pixels live in main memory and reach the graphics device when they are first drawn.
// Texture coordinates run from (0, 0) at the lower left to (1, 1).
#include "Asset.h"
#include "Picture.h"
#include "../core/Math.h"

namespace Engine {

// The names by which the graphics device knows a texture, 0 while it has not been needed there.
struct DeviceTexture {
  uint32_t texture = 0, frameBuffer = 0, stencil = 0;
};

class Texture;
using TextureRef = AssetRef<Texture>;

class Texture {
public:
  explicit Texture(Picture picture, std::string name = {});
  virtual ~Texture();
  Texture(const Texture&) = delete;
  // A decoded PNG or JPEG; none when the bytes are no sound picture.
  static TextureRef Decode(std::span<const uint8_t> file, std::string name = {});
  static TextureRef White();     // one white pixel

  std::string name;
  int Width() const { return width; }
  int Height() const { return height; }
  int Channels() const { return channels; }

  // The pixels, none once they were dropped. Say what changed after writing to them.
  Picture* Pixels() { return picture.Empty() ? nullptr : &picture; }
  const Picture* Pixels() const { return picture.Empty() ? nullptr : &picture; }
  void Changed() { Changed(0, 0, width, height); }
  void Changed(int x, int y, int changedWidth, int changedHeight);
  // Frees the copy in main memory as soon as the device has it; pixels can't be read or resized from then on.
  void DropPixels();
  bool Readable() const { return !picture.Empty() && !dropWhenUploaded; }
  void Resize(float scale);      // bilinear; the new size is truncated. Nothing happens when the pixels are gone.

  bool smooth = true;            // bilinear, else nearest
  bool repeat = false;           // else clamped at the edge
  bool mipmaps = true;           // smaller copies, so that a picture shown small stays calm

  // The picture is about to be drawn: one that moves by itself writes its present pixels now.
  virtual void BeforeDraw() {}

protected:
  Texture(int width, int height) : width(width), height(height) {}
  int width = 0, height = 0, channels = 4;

private:
  friend class Renderer;
  Picture picture;
  bool dropWhenUploaded = false;
  struct Area {
    int left, bottom, right, top;
  } changed{};
  DeviceTexture device;
};

// A picture that is drawn into: by a camera, or from another picture through a material (Renderer::Blit).
class RenderTexture : public Texture {
public:
  RenderTexture(int width, int height) : Texture(width, height) { mipmaps = false; }
};
using RenderTextureRef = AssetRef<RenderTexture>;

}
