// The stage of a unit: who dances there, and in what.
#include "tests/units/Hands.h"
#include "engine/Sight.h"
#include "player/Player.h"
#include "units/stage/StageUnitScene.h"

using namespace NetworkModel;

// Opens the unit editor and goes on to the stage from there, so Back has a scene to return to. The
// player owns one copy of one dress, which makes two idols compete for it.
struct StageUnitTest : Hands {
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::UnitEdit));
    Player::Instance().UserDressList = {{.dressId = dress, .num = 1}};
    Tap("Actions/Stage");
    ASSERT_TRUE(
      App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::LiveStageUnitEdit) && Startup::IsInputFree(); }, 10));
    App::Play(1);
  }
  static LiveStageUnitEditCharacter& Idol(std::string_view path) { return *Walks::Find(path).Get<LiveStageUnitEditCharacter>(); }
  // Whoever is invited leaves the row, so inviting Row/Idol#1 twice brings two different idols.
  void Invite(std::string_view who) {
    Carry(who, "Header/Plate/Tag");
    LetGo();
  }
  // A first icon without a count is her own clothes, which moves the owned dress to the second
  // place; otherwise the dress is the first icon.
  void Dress(std::string_view who) {
    Tap(who);
    bool isFirst = Walks::Find("DressMenu/List/Icon").FindChild("Count")->IsActive();      // her own has none
    Tap(isFirst ? "DressMenu/List/Icon#1" : "DressMenu/List/Icon#2", 1);
    Tap("DressMenu/OK");
  }
  // Pairs of character and dress from the server's first unit, in the order stored there; 0 stands
  // for no dress.
  std::vector<std::pair<int64_t, int64_t>> AtTheServer() {
    std::vector<std::pair<int64_t, int64_t>> dancers;
    for (auto& dancer : State<Server::Units>().units.front().characterDressList) dancers.emplace_back(dancer.characterId, dancer.dressId);
    return dancers;
  }
  static constexpr int64_t dress = 1;
};

TEST_F(StageUnitTest, ADressIsWornByAsManyAsThereAreCopiesOfIt) {
  Invite("Row/Idol#1");
  Invite("Row/Idol#1");
  auto &first = Idol("Stage/Idol#1"), &second = Idol("Stage/Idol#2");
  Dress("Stage/Idol#1");
  EXPECT_EQ(first.DressId, dress);
  Dress("Stage/Idol#2");
  EXPECT_EQ(second.DressId, 0);                  // asked first who gives it up
  // Yes stays shut until a wearer is chosen; then the dress goes from one idol to the other.
  EXPECT_FALSE(Walks::Find("DetachMenu/Yes").Get<Button>()->IsInteractable());
  Shot("StageUnit-detach");
  Tap("DetachMenu/Wearer");
  Tap("DetachMenu/Yes");
  EXPECT_EQ(first.DressId, 0);
  EXPECT_EQ(second.DressId, dress);
  Shot("StageUnit-dressed");
}

TEST_F(StageUnitTest, OnlyWhatIsDecidedDances) {
  Tap("Back", 1);                                // nothing has changed: nothing is asked
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::UnitEdit));
  Tap("Actions/Stage", 3);
  Invite("Row/Idol#1");
  Invite("Row/Idol#1");
  auto &first = Idol("Stage/Idol#1"), &second = Idol("Stage/Idol#2");
  std::vector<std::pair<int64_t, int64_t>> lineUp{{first.CharacterId, 0}, {second.CharacterId, 0}};
  // The server list is expected by position: if first stands at 2 and second at 1, the pairs
  // change places. The ids are copied here, before the third idol comes and goes.
  if (first.Position > second.Position) std::swap(lineUp[0], lineUp[1]);
  Tap("Back");
  Tap("\"キャンセル\"");
  EXPECT_TRUE(AtTheServer().empty());

  // Whoever is sent away waits in the row again, behind the others.
  Invite("Row/Idol#1");
  Carry("Stage/Idol#3", "Waiting/Label");
  Shot("StageUnit-carried");
  LetGo();
  auto& row = *ObjectWorld::FindObject("Row");
  auto &last = *row.Children().back(), &former = *row.Children().at(row.Children().size() - 2);
  EXPECT_NEAR(last.WorldPosition().x - former.WorldPosition().x, last.Size().x + 2, 0.1f);
  EXPECT_EQ(last.WorldPosition().y, former.WorldPosition().y);
  Tap("Actions/Decide", 3);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::UnitEdit));
  EXPECT_EQ(AtTheServer(), lineUp);
}

// Nor does the title lie over her, or a name under the row of those who wait.
TEST_F(StageUnitTest, EveryFaceAndNameIsSeenHoweverManyDance) {
  Tap("Back", 1);
  auto& lineUp = Player::Instance().UserUnitList.front().characterDressList;
  // Fills the stage to its limit in the player's own data, which the scene reads when it opens
  // after this.
  for (int64_t idol = 1; idol <= StageFormation::LimitNum; ++idol) lineUp.push_back({.characterId = idol, .position = idol});
  Tap("Actions/Stage", 3);
  auto& scene = *ObjectWorld::FindObject("LiveStageUnitEdit")->Get<LiveStageUnitEditScene>();
  // Tests two points of the face, 18 to either side of its middle line and 60 up, against the
  // cover's rectangle in world space. One point inside is enough.
  auto isUnder = [](Object& face, std::string_view name) {
    auto& cover = Walks::Find(name);
    auto bounds = cover.Bounds();
    auto from = cover.ToWorld({bounds.x, bounds.y, 0}), to = cover.ToWorld({bounds.Right(), bounds.Top(), 0});
    return std::ranges::any_of(std::array{-18.f, 18.f}, [&](float side) {
      auto at = face.ToWorld({side, 60, 0});
      return at.x > from.x && at.x < to.x && at.y > from.y && at.y < to.y;
    });
  };
  // Goes from a full stage down to an empty one and checks each size it meets. OnStage is asked
  // again every round, because the last idol is removed after the checks and the rest are aligned
  // anew.
  for (auto standing = scene.Formation.OnStage(); !standing.empty(); standing = scene.Formation.OnStage()) {
    SCOPED_TRACE(standing.size());
    App::Play(0.5);
    for (auto place : standing)
      for (auto cover : {"Header/Plate", "Hall/Formation"})
        EXPECT_FALSE(isUnder(static_cast<LiveStageUnitEditCharacter*>(place)->Host(), cover)) << cover;
    for (auto& covered : FindCovered()) EXPECT_TRUE(covered.ends_with("under LiveStageUnitEdit/Stage/Idol")) << covered;  // but by a friend
    auto& number = *Walks::Find("Formation/Number").Get<Text>();
    EXPECT_LE(number.PreferredSize().x, number.Host().Size().x);
    scene.Formation.Remove(*standing.back());
    scene.AlignAll();
  }
}
