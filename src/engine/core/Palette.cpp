/*
 * Keeps the role names, the base palette and the one in use, and turns role colours into plain
 * ones. A role's number is its place in the list of names, so names are only ever appended. Use
 * swaps a palette in and puts the former one back when it goes, so nested ones must end in reverse
 * order.
 */
#include "Palette.h"
#include <stdexcept>
#include <utility>

namespace Engine {

static std::vector<std::string>& Names() {
  static auto& names = *new std::vector<std::string>;
  return names;
}
static PaletteRef& BaseRef() {
  static auto& base = *new PaletteRef(std::make_shared<Palette>());
  return base;
}
static PaletteRef& CurrentRef() {
  static auto& current = *new PaletteRef;
  return current;
}

int Palette::Declare(std::string_view role) {
  if (int known = Find(role); known >= 0) return known;
  Names().emplace_back(role);
  return static_cast<int>(Names().size()) - 1;
}

int Palette::Find(std::string_view role) {
  auto& names = Names();
  for (size_t i = 0; i < names.size(); ++i)
    if (names[i] == role) return static_cast<int>(i);
  return -1;
}

std::string_view Palette::NameOf(int role) { return Names().at(role); }

Color Palette::Role(std::string_view role, float alpha) {
  int found = Find(role);
  if (found < 0) throw std::invalid_argument("no palette has a role " + std::string(role));
  return Role(found, alpha);
}

const PaletteRef& Palette::Base() { return BaseRef(); }
void Palette::SetBase(PaletteRef palette) { BaseRef() = std::move(palette); }
const PaletteRef& Palette::Current() { return CurrentRef() ? CurrentRef() : BaseRef(); }

Palette::Use::Use(PaletteRef palette) : before(std::exchange(CurrentRef(), std::move(palette))) {}
Palette::Use::~Use() { CurrentRef() = std::move(before); }

Color Color::OfRole() const {
  // Undoes Role: role 3 is stored in r as firstRole - 3, which gives 3 again. Opacities multiply:
  // 0.5 in the palette with 0.4 here gives 0.2.
  auto color = Palette::Current()->Get(static_cast<int>(firstRole - r));
  return color.WithAlpha(color.a * a);
}

}
