/*
 * Builds the world's cue sheets once into a temporary directory, then loads them back through the
 * engine. Cues are looked up by name, first in sheets loaded from one file, then in one loaded
 * with a separate .awb. Last, the samples around both loop points of two songs are decoded and
 * compared: the closer the two stretches are in shape, the less the jump is heard.
 */
#include "engine/sound/CueSheet.h"
#include "world/music/Music.h"
#include "world/music/Sheets.h"
#include "world/voices/Voices.h"
#include <cmath>
#include <gtest/gtest.h>

namespace {

using namespace World;

std::vector<int16_t> Decode(const std::shared_ptr<const Engine::CueSheet>& sheet, const Engine::Cue& cue, int64_t start, size_t count) {
  std::vector<int16_t> samples(count * 2);
  // Read's result counts frames of two samples, so a short read leaves a shorter vector and no
  // trailing zeros.
  samples.resize(Engine::OpenCue(sheet, cue, start)->Read(samples.data(), count) * 2);
  return samples;
}

// What the game asks for by name is there, and music that goes round does so without a seam.
TEST(Sound, SheetsHoldWhatTheGameAsksFor) {
  auto to = testing::TempDir() + "sheets/";
  BuildSheets("world", to);
  for (auto [name, cue] :
    {std::pair("SE", "se_001"), {"SE", "SongSelectDecide"}, {"LiveSE", "Miss"}, {"LiveSE00", "TapPerfect"}, {"LiveSE03", "SkyLongEndGood"},
      {"LiveSEAdvlive", "SeType2SkyLongEdge"}, {"LiveBattle", "gear_battle_se_34"}, {"bgm_005", "bgm_005"},
      {"mypage_004", "vo_mypage_004_000_002"}, {"livevoice_004", "vo_liveskill_004_000_001"}, {"song_001", "song_001"}}) {
    auto sheet = Engine::CueSheet::Load(to + name + ".acb");
    ASSERT_TRUE(sheet) << name;
    EXPECT_TRUE(sheet->Find(cue)) << name << " " << cue;
  }
  auto builtIn = Engine::CueSheet::Load(to + "BuiltIn.acb", to + "BuiltIn.awb");
  ASSERT_TRUE(builtIn);
  for (auto* cue : {"bgm_title_default", "vo_mt_001", "vo_mt_019", "se_001", "vo_download_012"}) EXPECT_TRUE(builtIn->Find(cue)) << cue;

  for (auto* name : {"bgm_003", "bgm_012"}) {
    auto sheet = Engine::CueSheet::Load(to + name + ".acb");
    ASSERT_TRUE(sheet && sheet->Cues()[0].Loops()) << name;
    auto& cue = sheet->Cues()[0];
    // Each stretch is 1920 frames, 960 on either side of its loop point.
    auto start = Decode(sheet, cue, cue.loopStart - 960, 1920), end = Decode(sheet, cue, cue.loopEnd - 960, 1920);
    ASSERT_EQ(start.size(), end.size());
    // A normalised correlation: near 1 for the same shape, however loud. Starting a and b at 1
    // keeps silence from dividing by zero.
    double same = 0, a = 1, b = 1;
    for (size_t i = 0; i < start.size(); ++i) {
      same += start[i] * double(end[i]);
      a += start[i] * double(start[i]);
      b += end[i] * double(end[i]);
    }
    EXPECT_GT(same / std::sqrt(a * b), 0.9) << name;
  }
}

}
