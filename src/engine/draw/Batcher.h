#pragma once
// Turns the entries of a camera into as few draw calls as the picture allows. Pure arithmetic: no call to the device.
#include "DrawList.h"
#include <functional>

namespace Engine {

struct Batch {
  static constexpr int maxTextures = 8;
  const Material* material = nullptr;
  const Texture* textures[maxTextures] = {};
  int textureCount = 0;
  bool clipped = false;
  DrawBuffer::Window window{};
  uint8_t mask = 0;
  DrawBuffer::Stencil stencil{};
  Surface surface{};                  // when all are of one kind
  bool covers = false;                // hides everything below it
  float texels = 0;                   // of the picture for each unit, at most; 0: unknown
  uint32_t firstVertex = 0, vertexCount = 0;
  // While it is put together:
  DrawBuffer::Clip bounds{};
  uint32_t firstPiece = 0, lastPiece = 0;
};

class Batcher {
public:
  // Whether surfaces of all kinds and several textures may share a draw call. A software renderer pays for every
  // branch of a shader at each pixel and prefers more, simpler calls.
  bool combine = true;
  // Given, batches tell what they hide. Shaders that make nothing clear have a value "_Covers".
  std::function<bool(const Texture&)> isOpaque;

  Batcher();
  void Clear();
  // Appends the camera's batches; their number.
  size_t Add(const DrawList::CameraEntries& camera);
  bool FillsPicture() const { return fills; }          // the camera that was added last hides all that was drawn before it

  std::span<const Batch> Batches() const { return {batches.data(), batches.size()}; }
  std::span<const Vertex> Vertices() const { return {vertices.data(), used}; }

private:
  struct Piece {
    const Vertex* vertices;
    uint32_t count, next;
    uint8_t unit;
  };
  bool Covers(const DrawBuffer::Item& item, const Vertex* vertices, const DrawBuffer::Clip& bounds) const;
  void Place(const DrawBuffer& buffer, const DrawBuffer::Item& item, bool flat, const DrawBuffer::Clip& seen, size_t firstBatch);
  int Join(const Batch& batch, const DrawBuffer::Item& item, bool covers, bool clipped, const DrawBuffer::Window& window) const;

  std::vector<Batch> batches;
  std::vector<Piece> pieces;
  std::vector<Vertex> vertices;
  size_t used = 0;
  bool fills = false;
};

}
