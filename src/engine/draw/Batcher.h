#pragma once
// Turns the entries of a camera into as few draw calls as the picture allows. Pure arithmetic: no call to the device.
#include "DrawList.h"

namespace Engine {

struct Batch {
  static constexpr int maxTextures = 8;
  const Material* material = nullptr;
  const Texture* textures[maxTextures] = {};
  int textureCount = 0;
  bool clipped = false;
  DrawBuffer::Clip clip{};
  uint8_t mask = 0;
  DrawBuffer::Stencil stencil{};
  Surface surface{};                  // when all are of one kind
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

  void Clear();
  // Appends the camera's batches; their number.
  size_t Add(const DrawList::CameraEntries& camera);

  std::span<const Batch> Batches() const { return {batches.data(), batches.size()}; }
  std::span<const Vertex> Vertices() const { return {vertices.data(), used}; }

private:
  struct Piece { const Vertex* vertices; uint32_t count, next; uint8_t unit; };
  void Place(const DrawBuffer& buffer, const DrawBuffer::Item& item, bool flat, const DrawBuffer::Clip& seen, size_t firstBatch);
  int Join(const Batch& batch, const DrawBuffer::Item& item, bool clipped, const DrawBuffer::Clip& clip) const;

  std::vector<Batch> batches;
  std::vector<Piece> pieces;
  std::vector<Vertex> vertices;
  size_t used = 0;
};

}
