#pragma once
#include "foundation/text/RichTextExtension.h"

// The number in a Skin/Badge, which grows with it. Where there is nothing to count, there is no badge.
inline void ShowInBadge(Engine::Text& label, int64_t number) {
  auto badge = label.Host().Parent();
  badge->SetActive(number > 0);
  RichTextExtension::SetText(label, number);
  constexpr float edges = 14;
  badge->SetWidth(std::max(badge->Size().y, label.PreferredWidth() + edges));
}
