// The server brings out new files while somebody plays: from everywhere the way leads through the download to the title,
// and from there into a game that knows everything anew.
#include "tests/support/AtScreen.h"
#include "tests/support/SmallWorld.h"
#include "device/information/HelpMasters.h"
#include "net/TutorialManager.h"
#include "net/messages/Home.h"
#include "storage/Revision.h"
#include "storage/download/DownloadProgressPresenter.h"
#include "storage/resources/MemoryManager.h"

struct Update : AtScreen {
  void Publish(std::string_view news) { world.Publish(news); }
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
  SmallWorld world{tables, directory + "/content/"};
};

TEST_F(Update, LeadsToANewLogin) {
  Publish("old");
  Open(Scene::Home);
  PutOnDevice();
  struct Place {
    Scene scene;
    std::vector<const char*> way;
    bool isTableLost = false;                // in place of new files
    int breaks = 0;                          // of the line, while they come
  };
  for (auto& place : std::vector<Place>{{Scene::Home, {}}, {.scene = Scene::Home, .breaks = 4},
         {Scene::Option, {"UpperMenu/Menu", "Option"}}, {Scene::LiveStageUnitSelect, {"Live", "Decide", "Guest#1"}, true},
         {Scene::LiveStage, {"Live", "Decide", "Guest#1", "Practice", "はい"}}}) {
    SCOPED_TRACE(NameOf(place.scene));
    for (auto name : place.way) Tap(name, 3);
    ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(place.scene)) << testing::PrintToString(Walks::Texts());
    if (place.isTableLost) {
      Files::Delete(directory + "/masterData/" + HelpClientMaster::fileName());
      EXPECT_EQ(HelpClientMaster::Count(), 0);
    } else Publish(fmt::format("{} {}", NameOf(place.scene), place.breaks));
    server.faults.Add("content/*main.zip", Server::Fault::Lost, place.breaks);
    Forget(Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHome>()->ConnectAsync());
    ExpectToReach(Scene::Title);
    Tap("Start");
    ExpectToReach(Scene::Home);
  }
  EXPECT_GT(HelpClientMaster::Count(), 0);
}

// The game was closed before all of it had come. What is new since then comes first, and then what is still missing.
TEST_F(Update, EndsNoFirstDownload) {
  Publish("old");
  Open(Scene::Home);
  for (auto step : {TutorialId::SongSelect, TutorialId::MainResourceDownload}) {
    SCOPED_TRACE(NameOf(step));
    PutOnDevice();
    auto rest = directory + "/download/rest.txt";
    Files::Delete(rest);
    SaveManager::SetBool(SaveKey::TutorialMainResourceDownloadCompleteFlag, false);
    Publish(NameOf(step));
    server.players.Find(id)->Get<Server::Account>().tutorialStep = static_cast<int32_t>(step);
    Orrery::Network::ApiClient::Instance().RemoveUUID();          // as after a restart
    TutorialManager::Instance().UpdateState({});
    SceneManager::Instance().LoadTitleScene();
    ExpectToReach(Scene::Title);
    EXPECT_EQ(Files::ReadText(directory + "/download/news.txt"), NameOf(step));
    EXPECT_FALSE(Files::Exists(rest));
    Tap("Start");
    ExpectToReach(step == TutorialId::SongSelect ? Scene::SongSelect : Scene::Home);
    EXPECT_TRUE(App::PlayUntil([&] { return Files::Exists(rest); }, 10));
  }
}

// The download goes on behind it, and what there is to say comes afterwards.
TEST_F(Update, NeverCoversASong) {
  Publish("old");
  Open(Scene::Home);
  PutOnDevice();
  for (auto name : {"Live", "Decide", "Guest#1", "Practice", "はい"}) Tap(name, 3);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::LiveStage)) << testing::PrintToString(Walks::Texts());
  bool isThere = false;
  auto fetch = [](bool* isThere) -> Task<> {
    DownloadProgressPresenter progress(DownloadModel({"news.txt"}, 3));
    *isThere = co_await progress.StartAsync();
  };
  auto isSaid = [] { return Walks::Shows("ファイルがありました") || Walks::Shows("空き容量"); };
  Files::Delete(directory + "/download/news.txt");
  server.faults.Add("content/*news.txt", Server::Fault::Lost, 2);
  auto running = fetch(&isThere);
  EXPECT_FALSE(App::PlayUntil([&] { return isSaid() || running.IsDone(); }, 19));        // it leaves the line some time
  EXPECT_TRUE(App::PlayUntil([&] { return running.IsDone(); }, 3));
  EXPECT_TRUE(isThere);

  auto free = std::exchange(MemoryManager::availableMegabytes, [] { return 0; });
  running = fetch(&isThere);
  EXPECT_FALSE(App::PlayUntil(isSaid, 2));
  SceneManager::Instance().LoadScene(Scene::Home);
  EXPECT_TRUE(App::PlayUntil(isSaid, 10));
  MemoryManager::availableMegabytes = free;
  App::Play(1);
  Tap("OK");
  EXPECT_TRUE(running.IsDone());
}
