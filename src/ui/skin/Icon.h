#pragma once
// The small signs of the game, drawn from paths: crisp at every size, in any colour.
//
//   <Icon name="heart" color="@main"/>
//
// All of them stand in Icons.cpp. Some ("coin", "jewel" …) bring their own colours.
#include "engine/scene/graphics/Graphic.h"
#include "engine/scene/Object.h"

struct IconName {
  std::string name;
  static bool FromText(IconName& value, std::string_view text);      // false for one that nobody drew
  const std::string& ToText() const { return name; }
  bool operator==(const IconName&) const = default;
};

class Icon : public Engine::Graphic, public Engine::ILayoutElement {
  DECLARE_COMPONENT(Icon, Graphic)
  FIELD(name, IconName);
  FIELD(outline, float) = 0;
  FIELD(outlineColor, Engine::Color);
  FIELD(shadowColor, Engine::Color) = { 0, 0, 0, 0 };
  FIELD(shadowOffset, Engine::Vec2) = { 0, -2 };
  FIELD(shadowBlur, float) = 0;
  RECORD_END
public:
  Icon() { SetRaycastTarget(false); }
  const std::string& Name() const { return name.name; }
  void SetName(std::string_view value);
  static std::vector<std::string_view> Names();

  void Draw(Engine::DrawBuffer& buffer, const Engine::Placement& at, float opacity) override;
  Engine::Rect DrawnBounds() const override;
  bool DrawsOwnEffects() const override { return true; }
  // In a row it keeps its size, and takes no room while there is nothing to show.
  Engine::Vec2 MinimumSize() override { return Host().SizeDelta(); }
  Engine::Vec2 PreferredSize() override { return Host().SizeDelta(); }
  bool IgnoresLayout() override { return name.name.empty(); }
};
