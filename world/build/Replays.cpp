// What the computer's players show to others: a song each, played by the rules of the game with their own cards, and kept as
// any player's replay is.
#include "Tables.h"
#include "engine/files/Files.h"
#include "live/log/ReplayManager.h"
#include "live/stage/AutoPlayer.h"
#include "server/People.h"
#include "units/Types.h"
#include "world/charts/Charts.h"
#include "world/charts/ChartWriter.h"

namespace World {

namespace {

constexpr int64_t begun = 1'735'700'400;        // the first noon of 2025

// The better she is, the harder what she likes to show.
const SongFacts::Difficulty& chartFor(const Server::Neighbour& person, const SongFacts& song) {
  // Every 18 levels lift the wish by one step, up to 4: level 50 wants 2, level 72 and above want
  // 4. A song with four charts then gives its last, index 3. It needs at least one chart, or the
  // subtraction below would wrap around.
  auto wanted = std::min<size_t>(static_cast<size_t>(person.level) / 18, 4);
  return song.charts[std::min(wanted, song.charts.size() - 1)];
}

Engine::Bytes playSong(const Server::Neighbour& person, const SongFacts& song) {
  auto& chart = chartFor(person, song);
  auto difficulty = static_cast<Difficulty>(chart.difficulty);
  auto status = LiveStagePlayStatus::Record(ChartUtility::CreateChartId(song.id, difficulty, ChartCategory::Normal), {}, 0,
    LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal);
  LiveStageCardModel::Cards cards;
  int64_t atk = 0, hp = 0;
  // The cards are taken as of a fixed moment and not of the time of the build.
  for (auto& card : person.Cards(begun)) {
    auto& mine = cards.emplace_back(std::make_shared<::Card::UserCard>(card));
    atk += mine->GetAtk({.useAuraEffect = false});
    hp += mine->GetHP({.useAuraEffect = false});
  }
  // Each full group of three adds its bonus to the attack. One or two cards left over at the end
  // add none.
  for (size_t leader = 0; leader + 3 <= cards.size(); leader += 3)
    atk += LiveStageAttackCalculator::BonusOf(
      std::span(cards).subspan(leader, 3), LiveStageAttackCalculator::TargetOf(status->Chart->Type()), false, {});
  status->SetCardModel({cards, {}});
  status->Mode = LiveBackgroundMode::SD;
  status->LineUpUnit();
  status->Atk = static_cast<int32_t>(atk);
  status->Tension = static_cast<int32_t>(TensionOf(hp, 0));
  // Spreads the starts over less than a thousand seconds: person 1234 begins 234 seconds after
  // noon.
  status->StartTime = begun + person.id % 1000;
  status->PlayId = person.id;

  Live::Play play({.Difficulty = difficulty,
    .Mode = status->Mode,
    .Chart = {WriteChart(chart.chart), song.id, song.song.tempo},
    .Unit = status->CardModel.UnitCardMasterList,
    .Atk = status->Atk,
    .Tension = status->Tension,
    .ScoreRankSBorder = static_cast<float>(status->Chart->GetScoreRankBorder(ScoreRank::S))});
  // The second argument rises with the level, from 0.86 to 0.93 at level 50 and 1.0 at level 100.
  Live::AutoPlayer player(play, 0.86f + 0.0014f * static_cast<float>(person.level), static_cast<uint64_t>(person.id));
  Engine::Touches fingers;
  constexpr float frame = 1 / 60.f;
  for (float time = 0; time < song.seconds && !play.IsOver(); time += frame) {
    // The fingers move first and the play then takes them in at the same moment, sixty times a
    // second, until the song has run its length or the play is over.
    player.Play(fingers, time);
    play.Update(time, fingers.NextFrame(frame));
  }
  auto file = ReplayManager::GetReplayData(*status, play);
  if (!file) throw std::runtime_error(std::string("the replay of ") + person.name + " is too large");
  return *file;
}

}

void BuildReplays(const Tables& tables, const std::filesystem::path& to) {
  std::filesystem::create_directories(to);
  auto songs = MakeCharts(tables.world);
  // Secretive neighbours get no file. The others are spread over the songs by id: with 12 songs,
  // person 7 plays song 35 % 12 = 11. There must be at least one song, and adding one changes who
  // plays what.
  for (auto& person : Server::Neighbours())
    if (!person.IsSecretive())
      Engine::Files::Write(
        (to / std::to_string(person.id)).string(), playSong(person, songs[static_cast<size_t>(person.id * 5) % songs.size()]));
}

}
