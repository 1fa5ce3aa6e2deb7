#pragma once
// Whether at least half of an item can be seen. A node alone does not say so: there is always one more behind the last.
#include "VirtualList.h"

inline bool IsSeen(VirtualList& list, int dataId) {
  auto node = list.FindNode(dataId);
  if (!node) return false;
  auto& view = list.ScrollRect().Viewport();
  return view.Bounds().Contains(view.ToLocal(Vec2(node->Host().ToWorld(Vec3(node->Host().Bounds().Center())))));
}
