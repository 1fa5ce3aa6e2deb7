// A profile as its owner and as others see it, and the titles that are worn on it.
#include "tests/support/AtScreen.h"
#include "cards/detail/CardDetailPopup.h"
#include "engine/scene/ui/Button.h"
#include "events/core/EventDataStore.h"
#include "foundation/Buttons.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "player/HonorIcon.h"
#include "player/Player.h"
#include "player/profile/PlayerInfoModel.h"
#include "server/People.h"

// Walks the profile and title screens of a running game, reading the widgets through Walks and
// checking some results against the server's answers. A test first opens a scene with Open, and
// only then can Visit send the game on to somebody else's profile. The people visited are picked
// from Server::Neighbours by how they behave, and their ids and names serve as the expected
// values. Visit asserts inside, which ends only Visit itself, so its callers wrap it in
// ASSERT_NO_FATAL_FAILURE.
struct ProfileTest : AtScreen {
  void Visit(int64_t userId) {
    ServerCallbackAnalyzer::Analyze("sceneto", "PlayerInfo," + std::to_string(userId));
    // Callers already stand on PlayerInfo, so the condition below could hold for the old page;
    // this gives the change of scene time to begin.
    App::Play(0.2);
    ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::PlayerInfo) && Startup::IsInputFree(); }, 10));
    App::Play(1);
  }
};

TEST_F(ProfileTest, SheLeafsThroughItAndChangesWhatIsHers) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::PlayerInfo));
  App::Play(1);
  Shot("profile");
  EXPECT_TRUE(Walks::Shows("プロフィール"));
  EXPECT_GT(Ask<NetworkModel::ResPlayerMain>({.userId = id}).userStatus->auraNextLvExp, 0);
  EXPECT_FALSE(Walks::Has("Panel/Left"));
  for (auto page : {"unit", "record", "achievements"}) {
    Tap("Panel/Right", 1);
    Shot(std::string("profile-") + page);
  }
  // Three taps lead from the first page, which has no Left, to the fourth, which has no Right.
  EXPECT_FALSE(Walks::Has("Panel/Right"));
  EXPECT_TRUE(Walks::Shows("出会ったカード"));

  Tap("Under/Hide", 1);
  Shot("profile-hide");
  Tap("PlayerInfoHideSettingPopup/2/\"非公開\"");
  Tap("PlayerInfoHideSettingPopup/8/\"非公開\"");
  Tap("PlayerInfoHideSettingPopup/OK", 1);
  // Row n is bit n - 1: row 2 gives 1 << 1 = 2 and row 8 gives 1 << 7 = 128, so the flag is 130.
  EXPECT_EQ(Ask<NetworkModel::ResPlayerMain>({.userId = id}).hideFlag, 2 + 128);
}

TEST_F(ProfileTest, OthersKeepTheirSecrets) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::PlayerInfo));
  auto& people = Server::Neighbours();
  // The first neighbour of either kind; both iterators are dereferenced unchecked, so the list has
  // to hold one of each.
  auto open = std::ranges::find(people, false, &Server::Neighbour::IsSecretive),
       secretive = std::ranges::find(people, true, &Server::Neighbour::IsSecretive);
  ASSERT_NO_FATAL_FAILURE(Visit(open->id));
  Shot("profile-other");
  EXPECT_TRUE(Walks::Shows(open->name));
  EXPECT_TRUE(Walks::Shows(open->comment));
  for (auto hers : {"Under/Hide", "EditName", "Speech/Edit", "Friends/Show"}) EXPECT_FALSE(Walks::Has(hers)) << hers;
  EXPECT_FALSE(Walks::Shows("非公開"));
  Tap("Favorite");                                // the first of them is a friend
  EXPECT_TRUE(Ask<NetworkModel::ResPlayerMain>({.userId = open->id}).userStatus->isFavorite);
  ASSERT_NO_FATAL_FAILURE(Visit(secretive->id));
  Tap("Panel/Right", 1);
  Tap("Panel/Right", 1);
  Shot("profile-secret");
  EXPECT_TRUE(Walks::Shows("非公開"));
  EXPECT_FALSE(Walks::Has("Rate/View"));
  auto color = [](std::string_view name) { return Walks::Find(name).Get<Text>()->GetColor(); };
  EXPECT_EQ(color("Easy/Clear"), color("Legend/Clear"));       // nor does it tell that she has them all
}

// Somebody who has no room for more friends, while a medley event runs.
TEST_F(ProfileTest, TheUnitsOfOthersAreLookedAt) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::PlayerInfo));
  // Put in before the visit, since the profile that is opened next has its Medley button tapped at
  // the end.
  EventDataStore::Instance().UpdateEventData(
    NetworkModel::EventInfo{.eventId = 5, .eventType = static_cast<int32_t>(OpenEventType::Medlive)}, {.forceUpdate = true});
  auto popular = std::ranges::find(Server::Neighbours(), Server::Manner::Popular, &Server::Neighbour::manner);
  ASSERT_NO_FATAL_FAILURE(Visit(popular->id));
  auto friends = Walks::Find("Friends/Value").Get<Text>();
  EXPECT_TRUE(friends->GetText().contains("/" + std::to_string(popular->At(Orrery::Common::Utility::GetUnixTime()).MaxFriends())));
  // A text with tags must be drawn as rich text, or the tags themselves would be read on the
  // screen.
  EXPECT_TRUE(friends->IsRich() || !friends->GetText().contains('<')) << friends->GetText();
  Tap("Panel/Right", 1);
  Shot("profile-other-unit");
  auto card = Walks::Find("Second/2").Get<LongTapController>();
  card->OnLongTap.Invoke();                       // held, it tells as much as tapped
  App::Play(1);
  EXPECT_TRUE(ObjectWorld::Find<Popup::CardDetailPopup>());
  Tap("CardDetailPopup/Close", 1);
  Tap("Medley", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::MedleyUnitEdit));
  Shot("profile-medley-unit");
}

TEST_F(ProfileTest, TitlesAreWornAndTheOthersShowTheWay) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Honor));
  App::Play(1);
  Shot("titles");
  Tap("OK");                                      // those that are new
  auto held = State<Server::Items>().honors;
  ASSERT_FALSE(held.empty());
  Tap("\"サブ\"");
  Shot("titles-sub");
  Tap("Filter/Event");
  EXPECT_TRUE(Walks::Shows("まだありません"));
  Tap("Filter/Mission");
  Tap("Honors/Honor#4");
  Tap("GoToMission", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Mission));
}

TEST_F(ProfileTest, AnEventsTitleIsNamedWithoutItsPlace) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Honor));
  // The place goes together with the space before it, and a space inside the name becomes a
  // no-break one. A title without a place yields an empty name, so 「」 is looked for. Only the
  // first pair spells out its type, from which the list takes that of the others.
  for (auto [title, name] :
    {std::pair("春の ライブ祭 12位", "春の\u00a0ライブ祭"), {"春のライブ祭　{1}位", "春のライブ祭"}, {"春のライブ祭", ""}}) {
    // The row has to be there under id 3 before the model below is made with that id.
    HonorMaster::Provide({{.HonorId = 3, .Category = 2, .HonorName = title}});
    auto reward = Layouts::Create<HonorReward>("Honor/Reward", &ObjectWorld::Find<SceneBase>()->Host());
    reward->SetData(HonorInfoModel(3, 12, 0));
    EXPECT_TRUE(Walks::Shows(fmt::format("「{}」", name))) << title;
    // Gone before the next round, which could otherwise find the text of this one.
    reward->Host().Destroy();
    App::Play(0.1);
  }
}
