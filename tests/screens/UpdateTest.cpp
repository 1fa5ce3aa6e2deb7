// The server brings out new files while somebody plays: from everywhere the way leads through the download to the title,
// and from there into a game that knows everything anew.
#include "tests/support/AtScreen.h"
#include "device/information/HelpMasters.h"
#include "engine/sound/CueSheetWriter.h"
#include "live/stage/ChartInformation.h"
#include "net/messages/Home.h"
#include "server/ContentBuilder.h"
#include "storage/Revision.h"
#include "world/charts/ChartWriter.h"
#include "world/charts/Charts.h"

// The whole world's tables, and one song.
struct Update : AtScreen {
  Update() {
    auto song = World::MakeCharts("world").front();
    auto chart = Orrery::Crypt::Manager::Encrypt(World::WriteChart(song.charts[0].chart), false, Orrery::Crypt::EncVersion::Ver1);
    WriteCueSheet({{"song_001", "world/sound/songs/001.opus"}}, directory + "/song");
    files = {{ChartInformation::GetChartFileName("M001", 1, ChartFileType::Normal), chart.value()},
      {"song_001.acb", Files::Read(directory + "/song").value()}, {"M001.enc", {1}}, {"SE.acb", {1}}, {"bgm_005.acb", {1}}};
  }
  void Publish(std::string_view news) {
    Server::ContentBuilder builder(directory + "/content/");
    for (auto& [name, dump] : tables.dumps) builder.AddMasterDump(name, dump);
    for (auto& [name, file] : files) builder.Add(name, file);
    builder.Add("news.txt", AsBytes(news));
    builder.Write();
  }
  void PutOnDevice() {
    server.content = Server::Content(directory + "/content/");
    server.content.PutOnDevice(directory);
    auto& revision = OvoSystem::Resource::Revision::Instance();
    revision.SetResource(static_cast<int32_t>(server.content.Plan().revision));
    revision.SetMaster(static_cast<int32_t>(server.content.Plan().masterRevision));
  }
  // Says yes to everything on the way, but does not take up the live again that the update cut off.
  void ExpectToReach(Scene scene) {
    auto isThere = [&] {
      if (!Startup::IsInputFree()) return false;
      for (auto name : {"OK", "Yes"})
        if (ObjectWorld::FindObject(name)) Walks::Tap(program, name);
      if (Walks::Shows("いいえ")) Walks::Tap(program, "\"いいえ\"");
      return SceneManager::Instance().IsCurrentScene(scene);
    };
    ASSERT_TRUE(App::PlayUntil(isThere, 30)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
  }
  std::map<std::string, Bytes> files;
};

TEST_F(Update, LeadsToANewLogin) {
  Publish("old");
  Open(Scene::Home);
  PutOnDevice();
  struct Place {
    Scene scene;
    std::vector<const char*> way;
    bool isTableLost = false;                // in place of new files
  };
  for (auto& place : std::vector<Place>{{Scene::Home, {}}, {Scene::Option, {"UpperMenu/Menu", "Option"}},
         {Scene::LiveStageUnitSelect, {"Live", "Decide", "Guest#1"}, true},
         {Scene::LiveStage, {"Live", "Decide", "Guest#1", "Practice", "はい"}}}) {
    SCOPED_TRACE(NameOf(place.scene));
    for (auto name : place.way) Tap(name, 3);
    ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(place.scene)) << testing::PrintToString(Walks::Texts());
    if (place.isTableLost) {
      Files::Delete(directory + "/masterData/" + HelpClientMaster::fileName());
      EXPECT_EQ(HelpClientMaster::Count(), 0);
    } else Publish(NameOf(place.scene));
    Forget(Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHome>()->ConnectAsync());
    ExpectToReach(Scene::Title);
    Tap("Start");
    ExpectToReach(Scene::Home);
  }
  EXPECT_GT(HelpClientMaster::Count(), 0);
}
