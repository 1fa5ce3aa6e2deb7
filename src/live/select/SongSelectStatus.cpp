#include "SongSelectStatus.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"
#include "storage/SaveManager.h"

static std::optional<LiveStageSongSelectStatus>& Known() {
  static std::optional<LiveStageSongSelectStatus> status;
  return status;
}

static void Complete(LiveStageSongSelectStatus::ByCategory& list, int32_t value) {
  for (auto& [name, category] : Engine::EnumOf<ChartCategory>().Items())
    if (!list.contains(static_cast<int32_t>(category))) list[static_cast<int32_t>(category)] = value;
}

LiveStageSongSelectStatus& LiveStageSongSelectStatus::Load() {
  auto& known = Known();
  if (known) return *known;
  if (auto text = SaveManager::GetString(SaveKey::songSelectStatus, ""); !text.empty()) {
    try {
      known = Engine::Json::Parse<LiveStageSongSelectStatus>(text);
    } catch (const Engine::JsonError& error) { Engine::LogWarning("the choices in the song list are forgotten: {}", error.what()); }
  }
  if (!known) known.emplace();
  Complete(known->CategoryDifficultyList, static_cast<int32_t>(Difficulty::Easy));
  Complete(known->CategoryPickupMusicIdList, 0);
  Complete(known->CategoryRandomSelectStatusList, 0);
  known->Save();
  return *known;
}
void LiveStageSongSelectStatus::Forget() { Known().reset(); }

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
