#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Pointer.h"
#include "foundation/Basics.h"

// Takes touches without being seen.
class RaycastDetector : public Graphic {
  COMPONENT(RaycastDetector, Graphic)
  RECORD_END
public:
  void Draw(DrawBuffer&, const Placement&, float) override {}
};

// Lets touches through to what lies beneath.
class GraphicIgnoreRaycast : public Component, public IHitFilter {
  COMPONENT(GraphicIgnoreRaycast, Component)
  RECORD_END
public:
  bool LetsThrough(Vec2) const override { return false; }
};
