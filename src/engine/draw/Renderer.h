#pragma once
// Draws lists on the graphics device (OpenGL ES 3), and whatever else needs it: pictures through a material, reading back.
// Without a window the first use makes an invisible context of its own.
#include "Batcher.h"
#include <string_view>

namespace Engine {

class Renderer {
public:
  // The one renderer of the process. Throws std::runtime_error, in one sentence for the player, when there is no device.
  static Renderer& Get();
  ~Renderer();

  // Where the screen's cameras draw: a part of the window in pixels from the lower left, or a texture.
  struct Target {
    RenderTexture* texture = nullptr;
    int x = 0, y = 0, width = 0, height = 0;
  };
  void Draw(DrawList& list, const Target& target);
  // Into a texture, over black, so that nothing of it is clear. What lies beyond the texture's edges is left out.
  void DrawScreen(DrawList& list, const Target& target);
  // Clears the whole window, bars beside the picture included.
  void ClearWindow(int width, int height, Color color);

  // Makes the programs of all shaders whose names begin so: the first sight of one would hold up its frame.
  void Foresee(std::string_view names);
  // Brings a picture to the device, for the same reason.
  void Foresee(const Texture& picture) { Bind(&picture, 0); }

  // The whole source onto the whole target, replacing what was there; or only that part of both, in fractions.
  void Blit(const Texture& source, RenderTexture& target, const Material* material = nullptr, Rect part = {0, 0, 1, 1});
  // A texture onto the window, as the last step when the game renders at another size.
  void Show(const Texture& source, const Target& target);
  Picture Read(RenderTexture& texture);
  // What the list shows, at the given size.
  Picture Capture(DrawList& list, int width, int height);

  struct Figures {
    int batches = 0, quads = 0, uploads = 0;
  };
  const Figures& LastFrame() const { return figures; }
  std::string_view DeviceName() const;
  void SetCombine(bool combine) { batcher.combine = combine; }

  // Takes over names whose texture is gone; they are freed when the next frame is drawn.
  static void Discard(const DeviceTexture& names);

private:
  Renderer();
  struct Program;
  Program& GetProgram(const Shader* shader, int surface, bool masking, bool fading = false);
  static void ShowFade(const Program& program, const DrawBuffer::Window& window, const Matrix& projection, const Target& area);
  void Use(Program& program, const Matrix& projection);
  void ApplyMaterial(Program& program, const Material& material);
  struct KnownTexture;
  KnownTexture& Known(const Texture& texture);
  void Bind(const Texture* texture, int unit);
  void Upload(Texture& texture);
  void PrepareTarget(RenderTexture& texture, bool stencil);
  void UploadVertices(std::span<const Vertex> vertices);
  void ChooseCopy(const Texture& texture, float texelsPerPixel);
  void DrawBatch(const Batch& batch, const CameraView& camera, const Target& area);
  void FreeDiscarded();
  void Quad(const Texture& source, const Material* material);

  struct State;
  std::unique_ptr<State> state;
  Batcher batcher;
  Figures figures;
};

}
