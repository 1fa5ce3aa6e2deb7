#pragma once
// What a canvas draws. A graphic fills its object's rectangle; later children lie above earlier ones, and children above
// their parent. Nothing is built anew while nothing changes, so whoever changes how a graphic looks calls Changed().
//
//   class Dot : public Graphic {
//     COMPONENT(Dot, Graphic)
//     RECORD_END
//     void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override {
//       buffer.AddPicture(at, Host().Bounds(), {0, 0, 1, 1}, Tint(opacity), Look());
//     }
//   };
#include "../../core/Palette.h"
#include "../../draw/DrawBuffer.h"
#include "../Object.h"
#include "../ui/Groups.h"
#include "../ui/Pointer.h"

namespace Engine {

// Takes part when a canvas is drawn.
class CanvasPart : public Component {
  ABSTRACT_COMPONENT(CanvasPart, Component)
  RECORD_END
public:
  enum class Role { Canvas, Group, Clip, Mask, Graphic, Effect, Palette };
  virtual Role GetRole() const = 0;
  void Changed() const {
    if (drawnIn) *drawnIn |= 1;
  }
  CanvasPart* AsCanvasPart() final { return this; }

protected:
  void OnFieldsChanged() override { Changed(); }

private:
  friend class CanvasDrawer;
  uint8_t* drawnIn = nullptr;              // the state of the canvas that holds this part
};

class Graphic : public CanvasPart, public IHitTarget {
  ABSTRACT_COMPONENT(Graphic, CanvasPart)
  FIELD(color, Color);
  FIELD(material, MaterialRef);            // none: the ordinary look
  FIELD(raycastTarget, bool) = true;       // stops touches
  RECORD_END
public:
  Color GetColor() const { return color; }
  void SetColor(Color value) { Set(color, value); }
  float GetAlpha() const { return color.a; }
  void SetAlpha(float alpha) { SetColor(color.WithAlpha(alpha)); }
  const MaterialRef& GetMaterial() const { return material; }
  void SetMaterial(MaterialRef value) { Set(material, std::move(value)); }
  // A copy that belongs to this graphic alone, made on first use.
  Material& OwnMaterial(std::string_view shader);
  // Opacity of what is drawn, apart from the colour.
  float Opacity() const { return opacity; }
  void SetOpacity(float value) { Set(opacity, value); }
  bool IsRaycastTarget() const { return raycastTarget; }
  void SetRaycastTarget(bool value) { raycastTarget = value; }

  // Writes what it shows, in the units of its object.
  virtual void Draw(DrawBuffer& buffer, const Placement& at, float opacity) = 0;
  // Everything that Draw may touch; what lies outside the clip is left out.
  virtual Rect DrawnBounds() const { return Host().Bounds(); }
  // Texts draw outline and shadow in their own way.
  virtual bool DrawsOwnEffects() const { return false; }

  Role GetRole() const final { return Role::Graphic; }
  bool IsHit(Vec2 world) const override { return raycastTarget && Host().Bounds().Contains(Host().ToLocal(world)); }

protected:
  template<class T> void Set(T& field, T value) {
    if (!(field == value)) {
      field = std::move(value);
      Changed();
    }
  }
  Color Tint(float drawnOpacity) const { return color.WithAlpha(color.a * drawnOpacity); }
  QuadLook Look(const Texture* texture = nullptr) const { return {texture, material.get()}; }

private:
  float opacity = 1;
  bool ownsMaterial = false;
};

// Changes the vertices of the graphics on its object before they are placed: four for each quad, in the object's units.
class VertexEffect : public CanvasPart {
  ABSTRACT_COMPONENT(VertexEffect, CanvasPart)
  RECORD_END
public:
  virtual void Modify(std::span<Vertex> vertices, Graphic& graphic) = 0;
  Role GetRole() const final { return Role::Effect; }
};

// The graphic once more below itself, in another colour.
class Shadow : public CanvasPart {
  DECLARE_COMPONENT(Shadow, CanvasPart)
  FIELD(color, Color) = { 0, 0, 0, 0.5f };
  FIELD(distance, Vec2) = { 1, -1 };
  RECORD_END
public:
  Color GetColor() const { return color; }
  void SetColor(Color value) {
    color = value;
    Changed();
  }
  Vec2 Distance() const { return distance; }
  Role GetRole() const final { return Role::Effect; }
};

// The same on all sides.
class Outline : public Shadow {
  DECLARE_COMPONENT(Outline, Shadow)
  RECORD_END
};

// Opacity and touchability of everything below.
class CanvasGroup : public CanvasPart, public IInteractionGroup, public IHitFilter {
  DECLARE_COMPONENT(CanvasGroup, CanvasPart)
  FIELD(alpha, float) = 1;
  FIELD(interactable, bool) = true;
public:
  FIELD(blocksRaycasts, bool) = true;
  RECORD_END
  float Alpha() const { return alpha; }
  void SetAlpha(float value);
  bool IsInteractable() const { return interactable; }
  void SetInteractable(bool value);        // the controls below show it
  Role GetRole() const final { return Role::Group; }
  bool AllowsInteraction() const override { return interactable; }
  bool LetsThrough(Vec2) const override { return blocksRaycasts; }
};

// Brings the palette for everything on its object and below. Whoever has another one calls Changed().
class PaletteScope : public CanvasPart {
  ABSTRACT_COMPONENT(PaletteScope, CanvasPart)
  RECORD_END
public:
  virtual const PaletteRef& GetPalette() const = 0;
  Role GetRole() const final { return Role::Palette; }
  static const PaletteRef& Of(const Object& object);       // the one that holds there
};

// Shows its children only inside its rectangle.
class RectMask : public CanvasPart, public IHitFilter {
  DECLARE_COMPONENT(RectMask, CanvasPart)
  FIELD(padding, Edges);                   // makes the visible part smaller
  RECORD_END
  Edges fade;
public:
  // Towards these sides the children fade away, so many units long.
  const Edges& Fade() const { return fade; }
  void SetFade(Edges value) {
    if (value == fade) return;
    fade = value;
    Changed();
  }
  Rect Visible() const;
  Role GetRole() const final { return Role::Clip; }
  bool LetsThrough(Vec2 world) const override { return !IsActive() || Visible().Contains(Host().ToLocal(world)); }
};

// Shows its children only where the graphic on its own object covers.
class Mask : public CanvasPart, public IHitFilter {
  DECLARE_COMPONENT(Mask, CanvasPart)
  FIELD(showGraphic, bool) = true;
  RECORD_END
public:
  bool ShowsGraphic() const { return showGraphic; }
  Role GetRole() const final { return Role::Mask; }
  bool LetsThrough(Vec2 world) const override { return !IsActive() || Host().Bounds().Contains(Host().ToLocal(world)); }
};

}
