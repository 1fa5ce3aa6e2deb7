#pragma once
// Short exchanges between two idols on the stage.
#include "cards/CardMaster.h"
#include "cards/CharacterVoice.h"

struct LiveDialogMaster : MasterBase<LiveDialogMaster> {
  RECORD(LiveDialogMaster, Engine::NoBase)
  FIELD(DialogId, int32_t) = 0;
  FIELD(CharacterVoiceIdString, std::string);    // the lines in their order: "61,62"
  FIELD(ConditionType, int32_t) = 0;
  FIELD(ConditionParam, std::string);
  RECORD_END
  using Unit = std::span<const CardMaster* const>;

  static constexpr auto PrimaryKey = &LiveDialogMaster::DialogId;
  std::vector<const CharacterVoiceMaster*> Lines() const;        // none for an id that leads nowhere
  std::string CueSheetName() const;              // of all its lines
  bool IsSatisfy(Unit unit) const;               // everybody who speaks is there
};
