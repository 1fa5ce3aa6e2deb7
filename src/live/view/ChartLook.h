#pragma once
// The colours and signs by which difficulties, types and songs are known on every screen around a live.
#include "engine/core/Math.h"
#include "live/stage/Chart.h"

namespace ChartLook {
Engine::Color ColorOf(Difficulty difficulty);
Engine::Color ColorOf(MusicType type);
std::string_view IconOf(MusicType type);
std::string_view NameOf(MusicType type);
Engine::Color ColorOf(AchieveRank rank);
// Each song has the colour of one of those who sing it.
Engine::Color ColorOf(const LiveMusicMaster& song);
}
