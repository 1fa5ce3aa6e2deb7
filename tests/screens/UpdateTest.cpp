// The server brings out new files while somebody plays: from everywhere the way leads through the download to the title,
// and from there into a game that knows everything anew.
#include "tests/support/AtScreen.h"
#include "tests/support/SmallWorld.h"
#include "net/messages/Home.h"
#include "player/HonorMaster.h"
#include "storage/Revision.h"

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
  };
  for (auto& place : std::vector<Place>{{Scene::Home, {}}, {Scene::Option, {"UpperMenu/Menu", "Option"}},
         {Scene::LiveStageUnitSelect, {"Live", "Decide", "Guest#1"}, true},
         {Scene::LiveStage, {"Live", "Decide", "Guest#1", "Practice", "はい"}}}) {
    SCOPED_TRACE(NameOf(place.scene));
    for (auto name : place.way) Tap(name, 3);
    ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(place.scene)) << testing::PrintToString(Walks::Texts());
    if (place.isTableLost) {
      Files::Delete(directory + "/masterData/" + HonorDecoMaster::fileName());
      EXPECT_EQ(HonorDecoMaster::Count(), 0);
    } else Publish(NameOf(place.scene));
    Forget(Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHome>()->ConnectAsync());
    ExpectToReach(Scene::Title);
    Tap("Start");
    ExpectToReach(Scene::Home);
  }
  EXPECT_GT(HonorDecoMaster::Count(), 0);
}
