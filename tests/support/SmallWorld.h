#pragma once
// The whole world's tables and one song: what the game needs to be played, and downloaded in a moment.
#include "engine/files/Files.h"
#include "engine/sound/CueSheetWriter.h"
#include "live/stage/ChartInformation.h"
#include "net/messages/TutorialId.h"
#include "server/ContentBuilder.h"
#include "world/build/Stories.h"
#include "world/build/Tables.h"
#include "world/charts/ChartWriter.h"
#include "world/charts/Charts.h"

struct SmallWorld {
  // `directory` ends in "/".
  SmallWorld(World::Tables& tables, std::string directory) : tables(tables), directory(std::move(directory)) {
    tables.AddEmptyOnes();                      // or the game would fetch them again
    using namespace Orrery::Crypt;
    auto song = World::MakeCharts("world").front();
    auto chart = Manager::Encrypt(World::WriteChart(song.charts[0].chart), false, EncVersion::Ver1);
    Engine::Files::MakeDirectory(this->directory);
    Engine::WriteCueSheet({{"song_001", "world/sound/songs/001.opus"}}, this->directory + "song");
    files = {{ChartInformation::GetChartFileName("M001", 1, ChartFileType::Normal), chart.value()},
      {"song_001.acb", Engine::Files::Read(this->directory + "song").value()}, {"M001.enc", {1}}, {"SE.acb", {1}}, {"bgm_005.acb", {1}}};
  }
  // With the first minutes of a new player, and what is said in them.
  void AddTutorial() {
    tutorialStart = static_cast<int32_t>(TutorialId::TutorialResourceDownload);
    for (auto name : {"prologue_001", "tutorial_012", "tutorial_015"}) {
      auto story = World::ReadStory("world", tables.cast, fmt::format("world/stories/{}.txt", name));
      auto script = Engine::Json::Stringify(story.script);
      scripts[std::string(name) + ".json"] = Engine::CopyBytes(Engine::AsBytes(script));
    }
  }
  // Other news, another revision.
  void Publish(std::string_view news) {
    Server::ContentBuilder builder(directory);
    for (auto& [name, dump] : tables.dumps) builder.AddMasterDump(name, dump);
    for (auto& [name, file] : files) builder.Add(name, file);
    builder.Add("news.txt", Engine::AsBytes(news));
    builder.Add("rest.txt", {}, "rest");        // not needed for a new player's first steps
    for (auto& [name, script] : scripts) builder.AddEnciphered(name, script, Orrery::Crypt::EncVersion::Ver2, true);
    builder.tutorialStart = tutorialStart;
    builder.tutorialArchives = {"main"};
    builder.newPlayer = World::MakeNewPlayer(tables);
    builder.Write();
  }

  const World::Tables& tables;
  std::string directory;
  std::map<std::string, Engine::Bytes> files, scripts;
  int32_t tutorialStart = 0;
};
