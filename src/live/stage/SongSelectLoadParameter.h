#pragma once
// What the list of songs is opened with.
#include "Chart.h"
#include "foundation/Scene.h"

struct SongSelectLoadParameter : RetryableSceneLoadParameter {
  LOAD_PARAMETER(SongSelectLoadParameter, RetryableSceneLoadParameter)
  FIELD(Category, ChartCategory) = ChartCategory::None;          // None: as the last time
  FIELD(Difficulty, ::Difficulty) = ::Difficulty::None;
  FIELD(MusicId, std::optional<int64_t>);
  RECORD_END
  using RetryableSceneLoadParameter::RetryableSceneLoadParameter;
  SongSelectLoadParameter() = default;
  explicit SongSelectLoadParameter(ChartCategory category, std::optional<int64_t> musicId = {}) : Category(category), MusicId(musicId) {}
};
