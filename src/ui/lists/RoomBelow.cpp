#include "RoomBelow.h"

void RoomBelow::OnCreate() {
  for (auto part : {list->content.Get(), &list->Viewport()}) part->GetOrAdd<ResizeNotice>()->onResized.Add(*this, [this] { Fit(); });
  Fit();
}

void RoomBelow::Fit() {
  constexpr float emptyList = 60;
  float rows = list->content->Size().y, times = (list->Viewport().Size().y - rows) / Host().Size().y;
  Host().SetActive(rows > emptyList && times >= 1);
  Host().SetScale(std::clamp(times, 1.f, largest));
}

DEFINE_COMPONENT(RoomBelow)
