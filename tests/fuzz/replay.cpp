// Replays of other players, read and then played.
#include "Fuzz.h"
#include "live/log/ReplayManager.h"
#include "live/stage/LiveArtistMaster.h"
#include "world/charts/ChartWriter.h"

void Try(ByteView data) {
  // The comma expression fills the master tables once, before the first replay is read; the empty
  // card and artist tables are provided as well.
  static const bool isReady = (LiveMusicMaster::Provide({{.MusicId = 1, .Bpm = 120}}),
    LiveMusicDifficultyMaster::Provide({{.MusicId = 1, .Difficulty = 3}}), CardMaster::Provide({}), LiveArtistMaster::Provide({}), true);
  static_cast<void>(isReady);
  // Runs on every input, even on those that LoadReplay refuses below.
  ReplayManager::LoadReplayInformation(data);
  LiveStagePlayStatus status;
  if (!ReplayManager::LoadReplay(data, status)) return;
  static const auto chart = World::WriteChart(
    {192, {{48, World::ChartNoteType::Tap, 3}, {96, World::ChartNoteType::LongStart, 2}, {144, World::ChartNoteType::LongEnd, 4}}});
  // MakeInput holds status by reference, which works because status is declared earlier and so
  // outlives play.
  Live::Play play({.Situation = LiveSituation::Replay,
    .Chart = {chart, 1, 120},
    .Unit = status.CardModel.UnitCardMasterList,
    .Atk = status.Atk,
    .Tension = status.Tension,
    .MakeInput = [&](auto& stage) { return std::make_unique<LiveStage::Main::ReplayInputManager>(stage, status.Frames); }});
  // Sixty frames without touches: the input comes from the recorded frames.
  for (float time = 0; time < 3; time += 0.05f) play.Update(time, {});
}

std::vector<Bytes> Seeds() {
  std::vector<Bytes> seeds;
  for (uint64_t version : {1, 2, 3}) {
    ByteWriter body;
    // Versions after the first open with a number whose top bit is set, so version 2 writes
    // 0x8000000000000002. Version 1 has no such mark.
    if (version > 1) body.Write(uint64_t{1} << 63 | version);
    body.Append(Bytes(25));
    if (version == 1) body.Write(1301);
    else {
      body.Write(1);
      body.Write(uint8_t{3});
      body.Write(true);
    }
    body.Append(Bytes{1, 1, 49, 7, 0});
    body.Append(Bytes(version > 2 ? 36 : 18));
    body.Append(Bytes{200, 0, 0, 10, 0, 0});
    // Touches at 0.5, 1 and 1.5 seconds, all inside the three seconds that Try plays.
    for (auto [time, phase] : {std::pair(0.5f, 0), {1.f, 0}, {1.5f, 3}}) {
      body.Write(time);
      body.Write(uint8_t{1});
      body.Write(static_cast<uint8_t>(phase));
      body.Write(0.f);
      body.Write(-0.3f);
    }
    body.Append(Bytes(6));
    seeds.push_back(body.data);
  }
  return seeds;
}
