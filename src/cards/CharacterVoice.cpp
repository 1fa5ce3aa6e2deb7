/*
 * Finds an idol's lines for a situation and has the sound manager speak them. Playing with a
 * loaded sheet builds on the plain awaitable form, and the live start voice builds on that. A null
 * line passes through each step without sound.
 */
#include "CharacterVoice.h"
#include "CardMaster.h"
#include "Hooks.h"
#include "device/sound/SoundManager.h"
#include "foundation/InputBlocker.h"

std::vector<const CharacterVoiceMaster*> CharacterVoiceMaster::FindAll(int32_t characterId, CharacterVoiceType voiceType) {
  std::vector<const CharacterVoiceMaster*> lines;
  // Type is a set of flags, so one line can serve several situations: 6 matches both 2 and 4.
  for (auto line : AllBy<&CharacterVoiceMaster::CharacterId>(characterId))
    if (line->IsFor(voiceType)) lines.push_back(line);
  return lines;
}

const CharacterVoiceMaster* CharacterVoiceMaster::FirstOrDefault(int32_t characterId, CharacterVoiceType voiceType) {
  auto lines = AllBy<&CharacterVoiceMaster::CharacterId>(characterId);
  auto found = std::ranges::find_if(lines, [=](auto* line) { return line->IsFor(voiceType); });
  return found == lines.end() ? nullptr : *found;
}

namespace CharacterVoiceUseCase {

SoundManager::Sheet LoadCueSheet(Line line) { return line ? SoundManager::Instance().LoadCueSheet(line->CueSheetName) : nullptr; }

void PlayVoice(Line line) {
  if (line) SoundManager::Instance().PlayVoice(line->FileName, 0, {});
}

Task<> PlayVoiceAsync(Line line) {
  if (!line) co_return;
  TaskSource<> spoken;
  // The callback completes the task that the next statement awaits.
  SoundManager::Instance().PlayVoice(line->FileName, 0, [spoken]() mutable { spoken.Set(); });
  co_await spoken;
}

Task<> PlayVoiceWithLoadCueSheetAsync(Line line) {
  // Looks unused, but holding the sheet keeps it alive until the line has ended.
  auto sheet = LoadCueSheet(line);
  co_await PlayVoiceAsync(line);
}

Task<> PlayLiveStartVoiceAsync(int64_t cardId) {
  if (!Hooks::isLiveStartVoiceOn()) co_return;
  // Taken after the switch is checked, so touches aren't held up when the voice is off; released
  // when the coroutine ends.
  InputBlock block;
  if (auto card = CardMaster::GetByPK(cardId))
    co_await PlayVoiceWithLoadCueSheetAsync(Find(card->CharacterId, CharacterVoiceType::LiveStart));
}

}
