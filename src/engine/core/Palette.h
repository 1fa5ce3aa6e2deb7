#pragma once
// Colours by role. Layouts write color="@main", or "@main/0.4" with an opacity; what that is depends on where it is drawn:
// a palette holds for everything below the part that brings it (see PaletteScope), the base palette for all else.
//
// Such a colour may be copied, faded and compared like any other. Only whoever reads r, g and b asks for Plain() first.
#include "Math.h"
#include <memory>
#include <vector>

namespace Engine {

class Palette;
using PaletteRef = std::shared_ptr<const Palette>;

class Palette {
public:
  // Every name that layouts may use. Declared once, before the first layout is read.
  static int Declare(std::string_view role);
  static int Find(std::string_view role);              // -1 when nobody declared it
  static std::string_view NameOf(int role);
  static Color Role(int role, float alpha = 1) { return {Color::firstRole - static_cast<float>(role), 0, 0, alpha}; }
  static Color Role(std::string_view role, float alpha = 1);     // throws for one that nobody declared

  void Set(int role, Color color) {
    if (role >= static_cast<int>(colors.size())) colors.resize(role + 1);
    colors[role] = color;
  }
  Color Get(int role) const { return role < static_cast<int>(colors.size()) ? colors[role] : Color{}; }

  static const PaletteRef& Base();
  static void SetBase(PaletteRef palette);
  static const PaletteRef& Current();                  // while a canvas is drawn, the one of that place; else the base
  // Holds until the end of the block.
  class Use {
  public:
    explicit Use(PaletteRef palette);
    ~Use();
    Use(const Use&) = delete;
  private:
    PaletteRef before;
  };

private:
  std::vector<Color> colors;
};

}
