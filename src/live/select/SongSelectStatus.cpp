/*
 * Keeps the player's song list choices as one JSON text in the save data, with a single instance
 * in memory that Load hands out by reference. The first Load after a start or a Forget parses the
 * text, gives missing categories a default and writes the result back; later calls return the
 * instance as it stands. Changes made through that reference reach the storage only with Save.
 */
#include "SongSelectStatus.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"
#include "foundation/Hooks.h"
#include "storage/SaveManager.h"

static bool isRead = false;

static void Complete(LiveStageSongSelectStatus::ByCategory& list, int32_t value) {
  for (auto& [name, category] : Engine::EnumOf<ChartCategory>().Items())
    if (!list.contains(static_cast<int32_t>(category))) list[static_cast<int32_t>(category)] = value;
}

LiveStageSongSelectStatus& LiveStageSongSelectStatus::Load() {
  static LiveStageSongSelectStatus status;
  // The flag is set before reading, so the text is parsed once until Forget clears it.
  if (std::exchange(isRead, true)) return status;
  // Forget leaves the old values in memory; without this reset they would survive an empty or
  // unreadable text.
  status = {};
  if (auto text = SaveManager::GetString(SaveKey::songSelectStatus, ""); !text.empty()) {
    try {
      status = Engine::Json::Parse<LiveStageSongSelectStatus>(text).value_or(status);
    } catch (const Engine::JsonError& error) { Engine::LogWarning("the choices in the song list are forgotten: {}", error.what()); }
  }
  Complete(status.CategoryDifficultyList, static_cast<int32_t>(Difficulty::Easy));
  Complete(status.CategoryPickupMusicIdList, 0);
  Complete(status.CategoryRandomSelectStatusList, 0);
  status.Save();
  return status;
}
// It stays as it is until then: an open song list still saves it when it closes.
void LiveStageSongSelectStatus::Forget() { isRead = false; }
AT_START { Hooks::clearCache[GameCache::SongChoices] = LiveStageSongSelectStatus::Forget; }

void LiveStageSongSelectStatus::Save() const {
  SaveManager::SetString(SaveKey::songSelectStatus, Engine::Json::Stringify(*this));
  SaveManager::Save();
}
void LiveStageSongSelectStatus::UpdateCategory(ChartCategory category) {
  Load().Category = static_cast<int32_t>(category);
  Load().Save();
}
void LiveStageSongSelectStatus::UpdateDifficulty(ChartCategory category, Difficulty difficulty) {
  Load().CategoryDifficultyList[static_cast<int32_t>(category)] = static_cast<int32_t>(difficulty);
  Load().Save();
}
