// The list of songs, as notices and missions lead to it.
#include "tests/support/AtScreen.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "live/stage/MusicMasters.h"

struct SongSelectTest : AtScreen {};

TEST_F(SongSelectTest, OpensWithTheSongsOfTheKindThatTheServerNames) {
  auto contents = LiveMusicContentsMaster::Load();
  std::erase_if(contents, [](auto& row) { return row.Category == static_cast<int>(ChartCategory::Limited); });
  contents.push_back({.Category = static_cast<int>(ChartCategory::Limited), .MusicId = 3, .Difficulty = 1});
  LiveMusicContentsMaster::Provide(contents);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  for (auto [command, shows] : {std::pair("SongSelect,14", false), {"SongSelect", true}}) {
    ServerCallbackAnalyzer::LoadScene(command, true);
    ASSERT_TRUE(App::PlayUntil(
      [] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect) && !SceneManager::Instance().IsLoadingScene(); }));
    App::Play(1);
    EXPECT_EQ(Walks::Shows(LiveMusicMaster::GetByPK(1)->MusicName), shows) << command;
    EXPECT_TRUE(Walks::Shows(LiveMusicMaster::GetByPK(3)->MusicName));
  }
}
