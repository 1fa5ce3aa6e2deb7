#pragma once
// What idols say: lines by situation, and the one place that speaks them.
#include "Types.h"
#include "engine/core/Task.h"
#include "engine/sound/CueSheet.h"
#include "storage/MasterBase.h"

struct CharacterVoiceMaster : MasterBase<CharacterVoiceMaster> {
  RECORD(CharacterVoiceMaster, Engine::NoBase)
  FIELD(CharacterVoiceId, int32_t) = 0;
  FIELD(CharacterId, int32_t) = 0;
  FIELD(Type, int32_t) = 0;                     // one or more of CharacterVoiceType
  FIELD(Message, std::string);
  FIELD(CueSheetName, std::string);
  FIELD(FileName, std::string);                 // the cue
  FIELD(Rate, int32_t) = 0;                     // how often the home screen picks it
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  bool IsFor(CharacterVoiceType type) const { return Type & static_cast<int32_t>(type); }
  static constexpr auto PrimaryKey = &CharacterVoiceMaster::CharacterVoiceId;
  static std::vector<const CharacterVoiceMaster*> FindAll(int32_t characterId, CharacterVoiceType voiceType);
  static const CharacterVoiceMaster* FirstOrDefault(int32_t characterId, CharacterVoiceType voiceType);
};

namespace CharacterVoiceTypeExtension {
constexpr bool IsContain(int32_t typeFlags, CharacterVoiceType voiceType) { return typeFlags & static_cast<int32_t>(voiceType); }
}

// Without a line nothing is heard, and playing ends at once.
namespace CharacterVoiceUseCase {

using Line = const CharacterVoiceMaster*;
inline Line Find(int32_t characterId, CharacterVoiceType voiceType) { return CharacterVoiceMaster::FirstOrDefault(characterId, voiceType); }

inline bool IsExistsCueSheet(Line line) { return line && !line->CueSheetName.empty(); }
std::shared_ptr<const Engine::CueSheet> LoadCueSheet(Line line);       // to be kept as long as she may speak
void PlayVoice(Line line);                                     // nobody waits for it
Engine::Task<> PlayVoiceAsync(Line line);                      // until it has been spoken, or was interrupted
Engine::Task<> PlayVoiceWithLoadCueSheetAsync(Line line);
// The line with which a card's idol starts a live; touches wait for it. The player may have turned that off.
Engine::Task<> PlayLiveStartVoiceAsync(int64_t cardId);

}
