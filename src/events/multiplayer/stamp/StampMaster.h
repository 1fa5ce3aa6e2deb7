#pragma once
// The stamps that players in a room send each other: a picture and a voice.
#include "storage/MasterBase.h"

struct StampMaster : MasterBase<StampMaster> {
  RECORD(StampMaster, Engine::NoBase)
  FIELD(StampId, int32_t) = 0;
  FIELD(SortId, int32_t) = 0;
  FIELD(ImagePath, std::string);
  FIELD(Acb, std::string);                      // the cue sheet of its voice
  FIELD(Voice, std::string);
  FIELD(Category, int32_t) = 0;                 // the tab on which it stands, from 1
  RECORD_END

  static constexpr auto PrimaryKey = &StampMaster::StampId;
};
