#pragma once
// Who stands where: rows, columns, grids, and what objects say of their own size.
#include "../../core/Enumeration.h"
#include "../Object.h"

namespace Engine {

// Whether no group above the object switches its controls off. Canvas groups answer through this.
struct IInteractionGroup {
  virtual ~IInteractionGroup() = default;
  virtual bool AllowsInteraction() const = 0;
};
bool IsInteractableAbove(const Object& object);

ENUMERATION(
  LayoutAlignment, int32_t, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight)

// Says how large the object wants to be; a value below 0 leaves it to the others.
class LayoutElement : public Component, public ILayoutElement {
  DECLARE_COMPONENT(LayoutElement, Component)
public:
  FIELD(minimum, Vec2) = { -1, -1 };
  FIELD(preferred, Vec2) = { -1, -1 };
  FIELD(flexible, Vec2) = { -1, -1 };
  FIELD(ignore, bool) = false;
  FIELD(priority, int) = 1;
  RECORD_END
  void Set(Vec2& setting, Vec2 value) {
    setting = value;
    Host().MarkLayout();
  }
  Vec2 MinimumSize() override { return minimum; }
  Vec2 PreferredSize() override { return preferred; }
  Vec2 FlexibleSize() override { return flexible; }
  int LayoutPriority() override { return priority; }
  bool IgnoresLayout() override { return ignore; }
  void OnEnable() override { Host().MarkLayout(); }
  void OnDisable() override { Host().MarkLayout(); }
};

class LayoutGroup : public Component, public ILayoutGroup, public ILayoutElement {
  ABSTRACT_COMPONENT(LayoutGroup, Component)
public:
  FIELD(padding, Edges);
  FIELD(alignment, LayoutAlignment) = LayoutAlignment::UpperLeft;
  RECORD_END
  void Refresh() { Host().MarkLayout(); }    // after changing a setting
  void OnEnable() override { Host().MarkLayout(); }
  void OnDisable() override { Host().MarkLayout(); }

protected:
  std::vector<Object*> Arranged() const;     // active children that take part
  // Puts a child's rectangle at a distance from the upper left corner.
  static void Put(Object& child, Vec2 place, Vec2 size, bool resizeX, bool resizeY);
  Vec2 AlignmentParts() const;               // 0 left/top, 0.5 middle, 1 right/bottom
};

class LineLayout : public LayoutGroup {
  ABSTRACT_COMPONENT(LineLayout, LayoutGroup)
public:
  FIELD(spacing, float) = 0;
  FIELD(controlWidth, bool) = false;         // children get their preferred size; otherwise they keep theirs
  FIELD(controlHeight, bool) = false;
  FIELD(expandWidth, bool) = false;          // what is left over is shared among them
  FIELD(expandHeight, bool) = false;
  FIELD(reversed, bool) = false;
  RECORD_END
  void Arrange() override;
  Vec2 MinimumSize() override { return Measure(true); }
  Vec2 PreferredSize() override { return Measure(false); }

protected:
  virtual bool IsVertical() const = 0;

private:
  Vec2 Measure(bool minimum);
};
class VerticalLayout : public LineLayout {
  DECLARE_COMPONENT(VerticalLayout, LineLayout)
  RECORD_END
  bool IsVertical() const override { return true; }
};
class HorizontalLayout : public LineLayout {
  DECLARE_COMPONENT(HorizontalLayout, LineLayout)
  RECORD_END
  bool IsVertical() const override { return false; }
};

ENUMERATION(GridConstraint, int32_t, Flexible, FixedColumns, FixedRows)
ENUMERATION(GridAxis, int32_t, Horizontal, Vertical)

class GridLayout : public LayoutGroup {
  DECLARE_COMPONENT(GridLayout, LayoutGroup)
public:
  FIELD(cellSize, Vec2) = { 100, 100 };
  FIELD(spacing, Vec2);
  FIELD(constraint, GridConstraint) = GridConstraint::Flexible;
  FIELD(constraintCount, int) = 2;
  FIELD(startAxis, GridAxis) = GridAxis::Horizontal;     // along rows first, or down columns
  RECORD_END
  void Arrange() override;
  Vec2 PreferredSize() override;

private:
  void CountCells(int children, float width, float height, int& columns, int& rows) const;
};

// Gives its own object the size that its contents prefer.
class FitSize : public Component, public ILayoutGroup {
  DECLARE_COMPONENT(FitSize, Component)
public:
  FIELD(width, bool) = false;
  FIELD(height, bool) = true;
  FIELD(widest, float) = 0;                  // above 0: no wider than this
  RECORD_END
  void Arrange() override;
  void OnEnable() override { Host().MarkLayout(); }
};

// Keeps the shape of its object: the height follows the width, or the whole fits into the parent or covers it.
ENUMERATION(AspectMode, int32_t, HeightFromWidth, WidthFromHeight, FitInParent, CoverParent)
class KeepAspect : public Component {
  DECLARE_COMPONENT(KeepAspect, Component)
public:
  FIELD(mode, AspectMode) = AspectMode::HeightFromWidth;
  FIELD(ratio, float) = 1;                   // width over height
  RECORD_END
  void Apply();
  void OnEnable() override { Apply(); }
  void OnLateUpdate() override { Apply(); }
};

}
