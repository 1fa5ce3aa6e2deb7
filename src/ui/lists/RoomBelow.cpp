/*
 * Scales its host to the height that a list's rows leave free, again whenever rows or viewport
 * change size.
 */
#include "RoomBelow.h"

void RoomBelow::OnCreate() {
  for (auto part : {list->content.Get(), &list->Viewport()}) part->GetOrAdd<ResizeNotice>()->onResized.Add(*this, [this] { Fit(); });
  Fit();
}

void RoomBelow::Fit() {
  constexpr float emptyList = 60, smallest = 0.65f;
  // A view of 700 with rows of 400 leaves 300, which for a host 400 high makes 0.75.
  float rows = list->content->Size().y, times = (list->Viewport().Size().y - rows) / Host().Size().y;
  Host().SetActive(rows > emptyList && times >= smallest);
  Host().SetScale(std::clamp(times, smallest, largest));
}

DEFINE_COMPONENT(RoomBelow)
