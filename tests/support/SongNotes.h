/*
 * Writes the encrypted chart files of one difficulty for the songs of "world" into the resource
 * folder, under the names ChartInformation gives them.
 */
#pragma once
// The sample world of tests has no files: whoever is to sing there needs the notes.
#include "engine/files/Files.h"
#include "live/stage/Chart.h"
#include "live/stage/ChartInformation.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "world/charts/ChartWriter.h"
#include "world/charts/Charts.h"

// Call it once the music table is filled: a file's name is made from the song's row there, found
// by its id.
inline void WriteNotes(Difficulty difficulty) {
  auto folder = OvoSystem::Resource::LocalPath::Instance().ResourceDir();
  Engine::Files::MakeDirectory(folder);
  for (auto& song : World::MakeCharts("world"))
    for (auto& chart : song.charts)
      if (static_cast<int>(chart.difficulty) == static_cast<int>(difficulty))
        Engine::Files::Write(folder +
            ChartInformation::GetChartFileName(
              LiveMusicMaster::GetByPK(song.id)->MusicIdStr(), static_cast<int>(difficulty), ChartFileType::Normal),
          *Orrery::Crypt::Manager::Encrypt(World::WriteChart(chart.chart), false, Orrery::Crypt::EncVersion::Ver1));
}
