#pragma once
// Sprites, meshes and trails in the scene itself, in the same space of sorting orders as the canvases of their camera.
#include "Canvas.h"

namespace Engine {

class SpriteRenderer : public Drawable {
  DECLARE_COMPONENT(SpriteRenderer, Drawable)
public:
  FIELD(sprite, SpriteRef);
  FIELD(color, Color);
  FIELD(material, MaterialRef);
  FIELD(flipX, bool) = false;
  FIELD(flipY, bool) = false;
  FIELD(additive, bool) = false;
  RECORD_END
  void Draw(DrawList& list) override;
};

// Quads that code writes, in the units of the object: ribbons, skeletons, effects.
class MeshRenderer : public Drawable {
  DECLARE_COMPONENT(MeshRenderer, Drawable)
public:
  FIELD(texture, TextureRef);
  FIELD(material, MaterialRef);
  FIELD(color, Color);
  FIELD(additive, bool) = false;
  RECORD_END
  struct Corner {
    Vec3 position;
    Vec2 coordinates;
    uint32_t color = 0xffffffff;
  };
  // Lower left, upper left, upper right, lower right; cleared by nobody but you. Keeps its memory.
  std::vector<Corner> corners;
  void AddQuad(const Corner (&quad)[4]) { corners.insert(corners.end(), quad, quad + 4); }
  void Draw(DrawList& list) override;
};

// A band that follows the object and fades behind it.
class TrailRenderer : public Drawable {
  DECLARE_COMPONENT(TrailRenderer, Drawable)
public:
  FIELD(seconds, float) = 0.4f;            // how long it stays
  FIELD(width, float) = 20;
  FIELD(endWidth, float) = 0;
  FIELD(color, Color);
  FIELD(endColor, Color) = { 1, 1, 1, 0 };
  FIELD(texture, TextureRef);
  FIELD(material, MaterialRef);
  FIELD(additive, bool) = false;
  FIELD(emitting, bool) = true;            // off: what is there still fades
  FIELD(minimumStep, float) = 4;           // between two points
  RECORD_END
  void Clear() { points.clear(); }
  void OnLateUpdate() override;
  void OnDisable() override;
  void Draw(DrawList& list) override;

private:
  struct Point {
    Vec3 position;
    float age;
  };
  std::vector<Point> points;               // oldest first
};

}
