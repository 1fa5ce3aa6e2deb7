#pragma once
// Colours that the server's data decides, by name.
#include "MasterBase.h"
#include "foundation/ImageExtensions.h"

struct ColorMaster : MasterBase<ColorMaster> {
  RECORD(ColorMaster, Engine::NoBase)
  FIELD(Key, std::string);
  FIELD(MainColor, std::string);             // "#ff0066"
  FIELD(SubColor, std::string);              // of outlines
  RECORD_END
  static const ColorMaster* GetByPK(std::string_view key) {
    return Find([key](auto& row) { return row.Key == key; });
  }
};

namespace GraphicExtension {
// A text's outlines take the second colour. Nothing changes where there is no such key.
void SetColor(Graphic& graphic, std::string_view key);
template<IsNamedEnum Key> void SetColor(Graphic& graphic, Key key) { SetColor(graphic, NameOf(key)); }
}
