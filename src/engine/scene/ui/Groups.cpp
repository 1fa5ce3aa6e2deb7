/*
 * Computes where the children of a layout object stand and how large they are, and fits an
 * object's own size to its contents or to a fixed shape. Measuring and arranging both start from
 * the children that Arranged picks, so hidden or ignoring ones neither take up room nor get moved.
 * Lines and grids reckon inside the padding, from the upper left corner with y growing downwards.
 * Put is the one place that turns this into anchors and upward y, so their results must pass
 * through it.
 */
#include "Groups.h"

namespace Engine {

// Starts at the object itself and climbs to the root; the first enabled group that refuses
// decides. A disabled group component has no say.
bool IsInteractableAbove(const Object& object) {
  for (auto at = &object; at; at = at->Parent())
    for (auto component : at->Components())
      if (auto group = dynamic_cast<IInteractionGroup*>(component); group && component->IsEnabled() && !group->AllowsInteraction())
        return false;
  return true;
}

std::vector<Object*> LayoutGroup::Arranged() const {
  std::vector<Object*> list;
  for (auto child : Host().Children())
    if (child->IsActiveSelf() && !MeasureLayout(*child).ignored) list.push_back(child);
  return list;
}

// With both anchors on the parent's upper left corner, the size delta is the size itself and the
// position is that of the pivot. Width 100, pivot 0.5, scale 1 at place.x 20 gives x = 70; height
// 40 at place.y 10 gives y = -30. An axis that is not resized keeps the child's own size.
void LayoutGroup::Put(Object& child, Vec2 place, Vec2 size, bool resizeX, bool resizeY) {
  child.SetAnchors({0, 1}, {0, 1});
  auto delta = child.SizeDelta();
  if (resizeX) delta.x = size.x;
  if (resizeY) delta.y = size.y;
  child.SetSizeDelta(delta);
  auto scale = child.Scale();
  auto pivot = child.Pivot();
  child.SetAnchoredPosition(Vec2{place.x + pivot.x * delta.x * scale.x, -place.y - (1 - pivot.y) * delta.y * scale.y});
}

// Relies on the order of LayoutAlignment, three columns to a row: MiddleRight is 5, so 5 % 3 = 2
// gives 1 and 5 / 3 = 1 gives 0.5.
Vec2 LayoutGroup::AlignmentParts() const {
  int index = static_cast<int>(alignment);
  return {(index % 3) / 2.f, (index / 3) / 2.f};
}

// ---- lines

static float& Along(Vec2& v, bool vertical) { return vertical ? v.y : v.x; }
static float Along(const Vec2& v, bool vertical) { return vertical ? v.y : v.x; }

// Sums the children along the line and takes the largest across it. Three children 50 long with
// spacing 10 make 170, before padding.
Vec2 LineLayout::Measure(bool minimum) {
  bool vertical = IsVertical();
  Vec2 total;
  int count = 0;
  for (auto child : Arranged()) {
    auto sizes = MeasureLayout(*child);
    auto wanted = minimum ? sizes.minimum : sizes.preferred, own = child->SizeDelta();
    Vec2 size{controlWidth ? wanted.x : own.x, controlHeight ? wanted.y : own.y};
    Along(total, vertical) += Along(size, vertical) + (count++ ? spacing : 0);
    Along(total, !vertical) = std::max(Along(total, !vertical), Along(size, !vertical));
  }
  return total + Vec2{padding.left + padding.right, padding.top + padding.bottom};
}

void LineLayout::Arrange() {
  bool vertical = IsVertical();
  auto children = Arranged();
  if (children.empty()) return;
  if (reversed) std::ranges::reverse(children);
  auto room = Host().Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
  // Indexed by a bool: [vertical] is the setting along the line, [!vertical] the one across it.
  bool control[2] = {controlWidth, controlHeight}, expand[2] = {expandWidth, expandHeight};
  std::vector<Vec2> sizes;
  std::vector<float> shares;
  // The early return for no children matters here: size() - 1 is unsigned and would wrap.
  float used = spacing * (children.size() - 1), minimal = used, allShares = 0;
  for (auto child : children) {
    auto measured = MeasureLayout(*child);
    auto size = child->SizeDelta();
    if (controlWidth) size.x = measured.preferred.x;
    if (controlHeight) size.y = measured.preferred.y;
    sizes.push_back(size);
    float share = Along(measured.flexible, vertical);
    // Expanding gives everyone at least one share, so children without a flexible size divide the
    // spare room equally.
    if (expand[vertical]) share = std::max(share, 1.f);
    shares.push_back(share);
    allShares += share;
    used += Along(size, vertical);
    minimal += control[vertical] ? Along(measured.minimum, vertical) : Along(size, vertical);
  }
  float spare = Along(room, vertical) - used;
  // Too little room: from the preferred sizes towards the smallest ones.
  if (spare < 0 && control[vertical] && used > minimal) {
    // Room 200, preferred 300 and smallest 100 give 0.5: each child ends halfway between its two
    // sizes. Below the smallest total the part stays 0 and the line runs over its end.
    float part = std::clamp((Along(room, vertical) - minimal) / (used - minimal), 0.f, 1.f);
    for (size_t i = 0; i < children.size(); ++i) {
      float least = Along(MeasureLayout(*children[i]).minimum, vertical);
      Along(sizes[i], vertical) = Lerp(least, Along(sizes[i], vertical), part);
    }
    spare = 0;
  }
  auto align = AlignmentParts();
  // When shares will use up the spare room, the line begins at the padding. Otherwise alignment
  // places it, also when spare is negative: -40 centred begins 20 before the padding.
  float at = (vertical ? padding.top : padding.left) + (allShares > 0 && spare > 0 ? 0 : spare * Along(align, vertical));
  for (size_t i = 0; i < children.size(); ++i) {
    float slot = Along(sizes[i], vertical);
    // Spare 90 with shares 1 and 2 adds 30 and 60. A child whose size is not controlled keeps it
    // and is aligned within its slot.
    if (allShares > 0 && spare > 0) slot += spare * shares[i] / allShares;
    if (control[vertical]) Along(sizes[i], vertical) = slot;
    float& across = Along(sizes[i], !vertical);
    if (control[!vertical] && (expand[!vertical] || across > Along(room, !vertical))) across = Along(room, !vertical);
    Vec2 place;
    Along(place, vertical) = at + (slot - Along(sizes[i], vertical)) * Along(align, vertical);
    Along(place, !vertical) = (vertical ? padding.left : padding.top) + (Along(room, !vertical) - across) * Along(align, !vertical);
    Put(*children[i], place, sizes[i], controlWidth, controlHeight);
    at += slot + spacing;
  }
}

// ---- grids

void GridLayout::CountCells(int children, float width, float height, int& columns, int& rows) const {
  // n cells have only n - 1 gaps, so one gap is added to the room: 320 with cells of 100 and gaps
  // of 10 gives 330 / 110 = 3. The small constants absorb rounding and prevent division by zero.
  auto fitting = [](float room, float cell, float gap) {
    return std::max(1, static_cast<int>((room + gap + 0.001f) / std::max(cell + gap, 0.001f)));
  };
  int fixed = std::max(1, constraintCount);
  if (constraint == GridConstraint::FixedColumns) {
    columns = fixed;
    // Rounds up: 7 children in 3 columns need 3 rows.
    rows = (children + fixed - 1) / fixed;
  } else if (constraint == GridConstraint::FixedRows) {
    rows = fixed;
    columns = (children + fixed - 1) / fixed;
  } else if (startAxis == GridAxis::Horizontal) {
    // No more columns than children, so that alignment moves the cells really used; the inner max
    // keeps the bounds valid for none.
    columns = std::clamp(fitting(width, cellSize.x, spacing.x), 1, std::max(1, children));
    rows = (children + columns - 1) / columns;
  } else {
    rows = std::clamp(fitting(height, cellSize.y, spacing.y), 1, std::max(1, children));
    columns = (children + rows - 1) / rows;
  }
}

void GridLayout::Arrange() {
  auto children = Arranged();
  if (children.empty()) return;
  auto room = Host().Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
  int columns, rows, count = static_cast<int>(children.size());
  CountCells(count, room.x, room.y, columns, rows);
  Vec2 needed{columns * cellSize.x + (columns - 1) * spacing.x, rows * cellSize.y + (rows - 1) * spacing.y};
  auto start = Vec2{padding.left, padding.top} + (room - needed) * AlignmentParts();
  for (int i = 0; i < count; ++i) {
    int column = startAxis == GridAxis::Horizontal ? i % columns : i / rows;
    int row = startAxis == GridAxis::Horizontal ? i / columns : i % rows;
    Put(*children[i], start + Vec2{column * (cellSize.x + spacing.x), row * (cellSize.y + spacing.y)}, cellSize, true, true);
  }
}

// A flexible grid counts its cells from the present size, so along rows a narrower object prefers
// to be taller.
Vec2 GridLayout::PreferredSize() {
  int count = static_cast<int>(Arranged().size()), columns, rows;
  auto room = Host().Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
  CountCells(count, room.x, room.y, columns, rows);
  return {padding.left + padding.right + columns * (cellSize.x + spacing.x) - spacing.x,
    padding.top + padding.bottom + rows * (cellSize.y + spacing.y) - spacing.y};
}

// ---- sizes of their own

void FitSize::Arrange() {
  auto preferred = MeasureLayout(Host()).preferred;
  auto size = Host().Size();
  if (width) size.x = widest > 0 ? std::min(preferred.x, widest) : preferred.x;
  if (height) size.y = preferred.y;
  if (size != Host().Size()) Host().SetSize(size);
}

// Runs at every late update, so the size is written only when it differs. A parent of 1000 by 500
// with ratio 1 is the wider one: fitting gives 500 by 500, covering 1000 by 1000.
void KeepAspect::Apply() {
  if (ratio <= 0) return;
  auto size = Host().Size();
  auto outer = Host().Parent() ? Host().Parent()->Size() : ObjectWorld::CanvasSize();
  bool outerIsWider = outer.y > 0 && outer.x / outer.y > ratio;
  switch (mode) {
    case AspectMode::HeightFromWidth: size.y = size.x / ratio; break;
    case AspectMode::WidthFromHeight: size.x = size.y * ratio; break;
    case AspectMode::FitInParent: size = outerIsWider ? Vec2{outer.y * ratio, outer.y} : Vec2{outer.x, outer.x / ratio}; break;
    case AspectMode::CoverParent: size = outerIsWider ? Vec2{outer.x, outer.x / ratio} : Vec2{outer.y * ratio, outer.y}; break;
  }
  if (size != Host().Size()) Host().SetSize(size);
}

}

DEFINE_COMPONENT(Engine::LayoutElement)
DEFINE_COMPONENT(Engine::VerticalLayout)
DEFINE_COMPONENT(Engine::HorizontalLayout)
DEFINE_COMPONENT(Engine::GridLayout)
DEFINE_COMPONENT(Engine::FitSize)
DEFINE_COMPONENT(Engine::KeepAspect)
