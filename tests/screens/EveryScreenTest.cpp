// What holds for all screens, also those that are yet to come.
#include "tests/support/AtScreen.h"
#include "engine/Sight.h"
#include "engine/scene/graphics/Image.h"
#include "net/SceneRequest.h"
#include "net/messages/Present.h"
#include "storage/resources/ResourceManager.h"

struct EveryScreen : AtScreen, testing::WithParamInterface<std::string> {
  static std::vector<std::string> Names() {
    auto names = ScenesExceptIn({});
    std::erase(names, "Home");                     // no way leads back from there
    return names;
  }
  // What stands in for them has none of their clear parts.
  static void HideMissingPictures() {
    auto& dummy = ResourceManager::Instance().DummySprite()->texture;
    for (auto image : ObjectWorld::FindAll<RawImage>())
      if (image->GetTexture() == dummy) image->SetOpacity(0);
    for (auto image : ObjectWorld::FindAll<Image>())
      if (image->GetSprite() && image->GetSprite()->texture == dummy) image->SetOpacity(0);
  }
};

// However much she has, whatever her name, on a wide screen and a high one.
TEST_P(EveryScreen, OpensHidesNothingAndLeadsBack) {
  auto& player = *server.players.Find(id);
  auto& status = player.Get<NetworkModel::UserStatus>();
  status.userName = "春風こはるのプロデュ";
  status.level = 999;
  status.money = status.friendPoint = 9'999'999;
  status.coin = status.freeCoin = status.costumeTicket = 9'999'999;
  for (auto& item : player.Get<Server::Items>().items) item.itemNum = 99'999;
  auto scene = *ParseEnum<Scene>(GetParam());
  ASSERT_NO_FATAL_FAILURE(Open(scene));
  App::Play(1);
  if (ObjectWorld::FindObject("NewHonorPopup")) Tap("OK", 1);  // her first ones are told
  for (int height : {852, 640}) {
    program.GetWindow().SetSize(1136, height);
    App::Play(1);
    Shot(GetParam() + std::to_string(height));
    HideMissingPictures();
    EXPECT_EQ(FindCovered(), std::vector<std::string>()) << height;
  }
  Tap("Back", 3);
  EXPECT_FALSE(SceneManager::Instance().IsCurrentScene(scene));
}
INSTANTIATE_TEST_SUITE_P(, EveryScreen, testing::ValuesIn(EveryScreen::Names()), [](auto& test) { return test.param; });

// Whoever writes a screen sees it, with what the server says, before it has a name in Scene.h.
struct Draft : SceneBase {
  COMPONENT(Draft, SceneBase)
  RECORD_END
  Task<> LoadAsync() override { co_await Ask<NetworkModel::ResItemMain>(); }
};
struct DraftTest : AtScreen {};

TEST_F(DraftTest, IsOpenedForAPlayerWhoIsLoggedIn) {
  Layouts::AddFolder("tests/screens");
  Open("Draft");
}
