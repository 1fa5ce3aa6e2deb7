#pragma once
// Cameras and canvases: who is seen, where, and in which order. Cameras draw one after the other; each has one space of
// sorting orders for canvases, sprites, meshes, particles and skeletons. Without a camera in the scene everything is seen
// as the screen's rectangle lies.
#include "../../draw/DrawList.h"
#include "Graphic.h"

namespace Engine {

class Window;

ENUMERATION(CameraClear, int32_t, None, Color)

class Camera : public Component {
  DECLARE_COMPONENT(Camera, Component)
public:
  FIELD(order, int) = 0;                   // place in the stack: higher ones draw later
  FIELD(orthographic, bool) = true;
  FIELD(size, float) = 0;                  // half the height that is seen; 0: the screen's rectangle
  FIELD(fieldOfView, float) = 60;          // of a perspective camera, in degrees from bottom to top
  FIELD(nearPlane, float) = 0.3f;
  FIELD(clear, CameraClear) = CameraClear::None;
  FIELD(background, Color) = { 0, 0, 0, 1 };
  FIELD(layers, std::vector<int>) = { 0 };   // of the sprites and meshes it shows; canvases name their camera
  RECORD_END
  RenderTextureRef target;                 // none: the screen

  static Camera* Main();                   // the lowest that draws to the screen; none when there is none
  static const std::vector<Camera*>& All();  // active ones in drawing order
  CameraView View() const;
  Vec3 ToWorld(Vec2 pixel, float planeZ = 0) const;      // where the view through the pixel meets the plane
  Vec2 ToPixel(Vec3 world) const;

  void OnEnable() override;
  void OnDisable() override;
};

class Canvas : public CanvasPart, public IHitLayer {
  DECLARE_COMPONENT(Canvas, CanvasPart)
  FIELD(sortingOrder, int) = 0;
  FIELD(overrideSorting, bool) = false;    // inside another canvas: its own order instead of its place there
  FIELD(camera, OptionalRef<Camera>);      // none: that of the canvas around it, or the main camera
  RECORD_END
public:
  int SortingOrder() const;                // the one that counts
  void SetSortingOrder(int order) {
    sortingOrder = order;
    Changed();
  }
  void SetOverrideSorting(bool value);
  Camera* GetCamera() const;
  void SetCamera(Camera* value);
  // Drawn by itself, not as a part of the canvas around it.
  bool IsSeparate() const;

  Role GetRole() const final { return Role::Canvas; }
  void OnEnable() override { ++ObjectWorld::canvasVersion; }
  void OnDisable() override { ++ObjectWorld::canvasVersion; }
  int64_t HitOrder() const override;
  Vec2 PixelToWorld(Vec2 pixel) const override;

private:
  Canvas* Outer() const { return Host().Parent() ? Host().Parent()->GetAbove<Canvas>() : nullptr; }
};

// Something in the scene that is no part of a canvas. Whoever overrides OnEnable or OnDisable calls these too.
class Drawable : public Component {
  ABSTRACT_COMPONENT(Drawable, Component)
public:
  FIELD(sortingOrder, int) = 0;
  RECORD_END
  // Writes to list.At(sortingOrder, depth), each frame anew.
  virtual void Draw(DrawList& list) = 0;
  void OnEnable() override;
  void OnDisable() override;
};

namespace Drawing {
// The commands of the present frame. Costs little where nothing changed.
DrawList& Build();
// The present frame in the window. Rendered at a smaller size when the game asked for that.
void Show(Window& window);
// The present frame as a picture, whether or not there is a window.
Picture Capture(int width, int height);
// For measurements and tests: how many canvases were built anew by the last Build.
int RebuiltCanvases();
}

}
