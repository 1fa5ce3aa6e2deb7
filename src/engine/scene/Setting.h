#pragma once
// Settings of other objects by name, as controls change them for their states:
//
//   "Face.color:@main; Face/Shadow.distance:0,-2; Mark.active:true"
//
// An object's path from the one that says it (nothing: itself), then a field of whatever component has it, or of the one
// that is named behind the last slash. `active`, `position`, `scale`, `rotation` and `size` are the object's own.
#include "Object.h"

namespace Engine {

class Settings {
public:
  struct Item {
    std::string place, value;
    bool operator==(const Item&) const = default;
  };
  std::vector<Item> items;
  bool Empty() const { return items.empty(); }
  bool Sets(std::string_view field) const;                 // one of that name, wherever
  // Writes them all, and gives back what was there before.
  Settings Apply(Object& from) const;
  void Restore(Object& from) const;                        // the way back

  static bool FromText(Settings& value, std::string_view text);
  std::string ToText() const;
};

}
