#pragma once
// The timeline that belongs to a song: who moves how from which beat, and when the lights change.
#include "engine/core/Record.h"

struct SDConfigData {
  static constexpr int32_t CharaAppear = 97, SabiStart = 98, SabiEnd = 99, FirstFormation = 100, FirstLight = 200;
  RECORD(SDConfigData, Engine::NoBase)
  FIELD(Type, int32_t) = 0;                      // 1 to 96: for those who play that instrument
  FIELD(Time, float) = 0;                        // beats from the start of the song
  FIELD(Name, std::string);                      // the motion
  FIELD(Loop, bool) = false;
  FIELD(Positions, std::optional<std::vector<int32_t>>);      // 503: the third of five; none: everybody
  RECORD_END
  bool IsInstrument() const { return Type >= 1 && Type <= 96; }
  bool IsFormation() const { return Type >= FirstFormation && Type < FirstLight; }           // its motion takes them there
  bool IsLight() const { return Type >= FirstLight; }
};
struct SDConfig {
  RECORD(SDConfig, Engine::NoBase)
  FIELD(Data, std::vector<SDConfigData>);
  RECORD_END
};
