#pragma once
// What the player chose in the song list, from one visit to the next and across restarts.
#include "live/stage/LiveTypes.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Record.h"

class LiveStageSongSelectStatus {
public:
  using ByCategory = Engine::OrderedMap<int32_t, int32_t>;
  RECORD(LiveStageSongSelectStatus, Engine::NoBase)
  FIELD(Category, int32_t) = static_cast<int32_t>(ChartCategory::Normal);
  FIELD(CategoryDifficultyList, ByCategory);
  FIELD(CategoryPickupMusicIdList, ByCategory);
  FIELD(CategoryRandomSelectStatusList, ByCategory);
  RECORD_END

  static LiveStageSongSelectStatus& Load();
  static void Forget();                         // the next use reads it again
  void Save() const;
  static void UpdateCategory(ChartCategory category);
  static void UpdateDifficulty(ChartCategory category, Difficulty difficulty);

  // In memory, until the next Save.
  void UpdatePickupMusicId(ChartCategory category, int32_t musicId) { CategoryPickupMusicIdList[static_cast<int32_t>(category)] = musicId; }
  int32_t GetPickupMusicId(ChartCategory category) { return CategoryPickupMusicIdList[static_cast<int32_t>(category)]; }
  Difficulty GetDifficulty(ChartCategory category) {
    return static_cast<Difficulty>(CategoryDifficultyList[static_cast<int32_t>(category)]);
  }
};
