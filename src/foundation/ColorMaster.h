#pragma once
// Colours that the server's data decides, by name.
#include "storage/MasterBase.h"

struct ColorMaster : MasterBase<ColorMaster> {
  RECORD(ColorMaster, Engine::NoBase)
  FIELD(Key, std::string);
  FIELD(MainColor, std::string);             // "#ff0066"
  FIELD(SubColor, std::string);              // of outlines
  RECORD_END
  static const ColorMaster* GetByPK(std::string_view key) { return Find([key](auto& row) { return row.Key == key; }); }
};
