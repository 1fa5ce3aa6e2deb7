/*
 * Sets up a headless program with a fresh folder under /tmp as its device, fills the song tables
 * with one song, and writes that song's chart there encrypted. Tests derive from it, replace the
 * tables they need, and call the Write functions for music and sounds, which are not written by
 * default. The folder is deleted at the end.
 */
#pragma once
#include "device/options/Option.h"
#include "engine/Program.h"
#include "engine/files/Files.h"
#include "engine/sound/CueSheetWriter.h"
#include "live/cutins/LiveDialogMaster.h"
#include "live/stage/Chart.h"
#include "live/stage/ChartInformation.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/stage/MusicMasters.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "tests/support/CardTables.h"
#include "world/charts/ChartWriter.h"
#include "world/charts/Charts.h"

// A device that has one song and nothing else.
struct OneSong : CardTables {
  OneSong() : program({.headless = true, .layouts = {"src"}}) {
    // An array rather than a literal, because mkdtemp writes the unique name over the X's.
    char name[] = "/tmp/pomoro-stage-XXXXXX";
    folder = std::string(mkdtemp(name)) + "/";
    SaveManager::Open("");
    Option::Current() = {};
    // Initialize only begins the work; the loop finishes pool tasks until the paths are ready for
    // the writes below.
    auto ready = OvoSystem::Resource::LocalPath::Initialize(folder + "device", folder, "");
    while (!ready.IsDone()) Scheduler::FinishPool();
    auto songs = World::MakeCharts("world");
    auto& song = songs[0];
    LiveMusicMaster::Provide({{.MusicId = song.id, .MusicName = "ためし", .Bpm = song.song.tempo, .Acb = "song"}});
    LiveMusicDifficultyMaster::Provide({{.MusicId = song.id, .Difficulty = 3, .Level = 12, .IsAvailableReplay = true}});
    LiveMusicContentsMaster::Provide({});
    LiveRewardMaster::Provide({});
    LiveSkillMemberMaster::Provide({});
    LiveArtistMaster::Provide({});
    LiveDialogMaster::Provide({});
    musicId = song.id;
    auto file = ChartInformation::GetChartFileName(LiveMusicMaster::GetByPK(musicId)->MusicIdStr(), 3, ChartFileType::Normal);
    using namespace Orrery::Crypt;
    // Index 2 is the chart for difficulty 3, the one the table and the file name announce.
    Write(file, *Manager::Encrypt(World::WriteChart(song.charts[2].chart), false, EncVersion::Ver1));
  }
  ~OneSong() {
    OvoSystem::Resource::LocalPath::Reset();
    Files::DeleteDirectory(folder);
  }
  void Write(const std::string& name, ByteView bytes) { Files::Write(folder + "device/download/" + name, bytes); }
  void WriteMusic() { WriteCueSheet({{"song", "world/sound/songs/001.opus"}}, folder + "device/download/song.acb"); }
  void WriteTapSounds() {
    std::vector<CueSource> sounds;
    for (auto& type : EnumOf<NoteType>().Items()) sounds.push_back({std::string(type.name) + "Perfect", "world/sound/effects/tap.opus"});
    WriteCueSheet(sounds, folder + "device/download/LiveSE00.acb");
  }

  // Declared first, so it is destroyed last and still lives while the destructor resets the paths
  // and deletes the folder.
  Program program;
  std::string folder;
  int32_t musicId = 0;
};
