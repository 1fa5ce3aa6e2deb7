#pragma once
// Everything that one frame shows: cameras in their order, and for each camera entries in one space of sorting orders.
// Within an order the farther entry comes first, at the same depth the one that was added first.
#include "DrawBuffer.h"

namespace Engine {

struct Matrix {
  float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};    // columns
  static Matrix Orthographic(float halfWidth, float halfHeight);       // all depths are seen
  static Matrix Perspective(float verticalDegrees, float aspect, float near);
  // From the world to the camera that stands there and looks along its z.
  static Matrix View(const Placement& camera);
  Matrix operator*(const Matrix& o) const;
  Vec4 Apply(Vec3 p) const;
};

struct CameraView {
  Matrix projection;                   // from the world to the picture, -1 to 1
  bool flat = true;                    // orthographic, not turned: clips are exact and far apart quads may be joined
  bool clear = false;
  Color clearColor{0, 0, 0, 1};
  Rect area{0, 0, 1, 1};               // of the target, in fractions
  RenderTexture* target = nullptr;     // none: the screen
  // Depth of a point for sorting: distance along the view.
  Vec3 eye, forward{0, 0, 1};
  float Depth(Vec3 p) const { return (p.x - eye.x) * forward.x + (p.y - eye.y) * forward.y + (p.z - eye.z) * forward.z; }
};

class DrawList {
public:
  void Clear();
  // What is added from now on is seen by this camera. Cameras draw in the order in which they were first given.
  void SetCamera(const CameraView& view);
  const CameraView& Camera() const { return cameras[current].view; }

  // A place for quads that are written anew each frame; valid until the next call.
  DrawBuffer& At(int order, float depth = 0);
  // Items of a buffer that is kept elsewhere and stays unchanged until the frame is drawn.
  void Add(int order, float depth, const DrawBuffer& buffer) { Add(order, depth, buffer, 0, static_cast<uint32_t>(buffer.Items().size())); }
  void Add(int order, float depth, const DrawBuffer& buffer, uint32_t firstItem, uint32_t lastItem);

  struct Entry {
    uint64_t key;
    const DrawBuffer* buffer;
    uint32_t first, last;              // items
  };
  struct CameraEntries {
    CameraView view;
    std::vector<Entry> entries;
  };
  // Sorted, ready to draw.
  std::span<CameraEntries> Finish();

private:
  void Close();
  uint64_t Key(int order, float depth);

  std::vector<CameraEntries> cameras;  // kept for their memory
  size_t used = 0, current = 0;
  DrawBuffer loose;
  bool open = false;
  uint32_t sequence = 0;
};

}
