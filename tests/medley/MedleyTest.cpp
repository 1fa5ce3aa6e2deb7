// The medley event as a player takes part in it.
#include "tests/support/AtScreen.h"
#include "tests/support/SongNotes.h"
#include "cards/Character.h"
#include "cards/CharacterMaster.h"
#include "events/live/medley/MedleySongs.h"
#include "events/live/medley/MedleyUnitEditScene.h"
#include "live/backdrop/SdStage.h"
#include "player/Player.h"
#include "server/Events.h"
#include "server/People.h"
#include "server/Songs.h"
#include "storage/SaveManager.h"

using namespace NetworkModel;

// Walks through the medley screens by tapping, against a server in the same process, and compares
// what is shown with what the server has stored. The constructor gives the player the event, one
// of each item and 5000 money before SetUp opens the top scene, so the scene finds them there. The
// helpers each start from a certain scene: MakeUnit and GoToSongs from the top, PlayWithoutVideos
// from the songs. A tap that changes the scene is followed by Arrive before the next one.
struct MedleyTest : AtScreen {
  MedleyTest() {
    auto& me = *server.players.Find(id);
    me.Get<Server::Events>().shown = static_cast<int64_t>(OpenEventType::Medlive);
    for (auto item : {ItemID::MedleySongSelect, ItemID::MedleyPointBoost}) me.Get<Server::Items>().Change(static_cast<int64_t>(item), 1);
    me.Get<UserStatus>().money = 5000;
  }
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::MedleyTop));
    App::Play(1.5);
  }
  // The scene alone is not enough: taps count only once input is free as well. A failed assertion
  // leaves just this helper, not the test that called it.
  static void Arrive(Scene scene) {
    ASSERT_TRUE(App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 10))
      << testing::PrintToString(Walks::Texts());
    App::Play(1.5);
  }
  void MakeUnit() {
    Tap("Side/Unit");
    Arrive(Scene::MedleyUnitEdit);
    Tap("Auto");
    Tap("Row/Atk");
    Tap("Save");
    Arrive(Scene::MedleyTop);
  }
  void GoToSongs() {
    Tap("Play");
    Arrive(Scene::MedleySongConfirm);
  }
  void PlayWithoutVideos() {
    Tap("Play");
    Tap("\"いいえ\"");                       // they would have to be fetched first
    Tap("Play");
  }
  // Asks for the songs as they stand. Asking with 0 chooses nothing, so it can be repeated without
  // changing the draw.
  ResMedleyLottery Draw() { return Ask<ResMedleyLottery>({.musicIds = {0}}); }
};

TEST_F(MedleyTest, ThreeTeamsSingFourSongs) {
  MakeUnit();
  auto kept = State<Server::Units>().medley;
  ASSERT_TRUE(kept && kept->front().CanLiveStart());
  GoToSongs();
  Tap("Normal");
  PlayWithoutVideos();
  Arrive(Scene::MedleyUnitConfirm);
  // The notes must be there before Start is tapped, and for the difficulty chosen above.
  WriteNotes(Difficulty::Normal);
  Tap("Start");
  Tap("Item/Fix");
  Tap("LiveStart", 2);                          // the music is missing, too: it will not go on for long
  auto songs = State<Server::Songs>();
  EXPECT_GT(songs.playing, 0);
  EXPECT_EQ(songs.event, static_cast<int32_t>(OpenEventType::Medlive));
  EXPECT_EQ(songs.boost, 1);
  EXPECT_EQ(ChartUtility::GetDifficultyByChartId(songs.chart), static_cast<int32_t>(Difficulty::Normal));
  // The player had one of these; the boost of this play has used it up.
  EXPECT_EQ(Player::Instance().GetItemNum(ItemID::MedleyPointBoost), 0);
  EXPECT_TRUE(ObjectWorld::Find<LiveStageSDModeManager>());              // somebody is seen to sing them
}

TEST_F(MedleyTest, WithoutAWholeUnitTheWayLeadsToTheEditor) {
  GoToSongs();
  PlayWithoutVideos();
  Arrive(Scene::MedleyUnitConfirm);
  Tap("Start");
  EXPECT_TRUE(Walks::Shows("アイドルがいないチームがあります。"));
  Tap("ユニット編成");
  Arrive(Scene::MedleyUnitEdit);
  // One of the teams is not enough either, and nothing is lost by the attempt.
  Tap("ByHand");
  Tap("Leader#1");
  Tap("Cards/Card#1");
  Tap("Decide");
  Tap("Save");
  EXPECT_TRUE(Walks::Shows("すべてのチームに編成してください。"));
  // The unit was refused as a whole, so the server has none, while the card put in by hand still
  // stands in the editor.
  EXPECT_FALSE(State<Server::Units>().medley);
  EXPECT_TRUE(ObjectWorld::Find<MedleyUnitEditCardManager>()->Cards().front());
}

// Whatever the viewer's own idols add to their cards.
TEST_F(MedleyTest, SomebodyElsesUnitCountsAsItIs) {
  std::vector<CharacterNetworkModel> idols;
  for (auto& idol : CharacterMaster::Load())
    idols.push_back({.characterId = idol.CharacterId, .auraLevelBonusHp = 50, .auraLevelBonusAtk = 50});
  Character::CharacterRepository::Instance().Update(idols);
  std::set<std::string> figures;
  for (bool counts : {false, true}) {
    SaveManager::SetBool(SaveKey::UnitEditIsAura, counts);
    MedleyUnitEditLoadParameter::Open(false, Server::Neighbours().front().id);
    Arrive(Scene::MedleyUnitEdit);
    // The same unit is read once with the viewer's bonuses switched on and once without. If they
    // were added to a stranger's cards, the set would hold two figures.
    figures.insert(Walks::Find("Atk/Head/Value").Get<Text>()->GetText());
    Tap("Back");
    Arrive(Scene::MedleyTop);
  }
  EXPECT_EQ(figures.size(), 1) << testing::PrintToString(figures);
}

TEST_F(MedleyTest, OtherSongsCostMoneyOrAnItem) {
  GoToSongs();
  auto first = Draw();
  server.faults.Add("medley/lottery", Server::Fault::Status, 9);
  Tap("Shuffle");
  Tap("はい", 3);
  // Nine failures were ordered, more than the shuffle needs. The rest must go, or the retry below
  // would fail too.
  server.faults.Clear();
  EXPECT_EQ(Draw().musicIds, first.musicIds);
  EXPECT_EQ(Player::Instance().UserStatus.money, 5000);
  Tap("OK", 2);                                  // what costs something is asked for until the answer comes
  EXPECT_NE(Draw().musicIds, first.musicIds);
  EXPECT_EQ(Player::Instance().UserStatus.money, 4000);
  // The first shuffle took 1000 of the 5000; afterwards a higher amount is shown.
  EXPECT_TRUE(Walks::Shows("2,000"));

  Tap("Select");
  for (auto song : {"PoolSong#3", "PoolSong#1", "PoolSong#2", "PoolSong#4"}) Tap(song, 0.2);
  Tap("Decide");
  Tap("はい", 2);
  EXPECT_TRUE(Walks::Shows("メドレーの曲が決まりました！"));
  Tap("OK", 2);
  // Drawing again after the decision gives back the chosen songs and does not replace them.
  auto chosen = Draw();
  EXPECT_TRUE(chosen.isMusicSelected);
  EXPECT_EQ(Player::Instance().GetItemNum(ItemID::MedleySongSelect), 0);
  EXPECT_FALSE(Walks::Find("Shuffle").Get<Button>()->IsInteractable());

  // They are still the same when she has been at the top again.
  Tap("Back");
  Arrive(Scene::MedleyTop);
  GoToSongs();
  EXPECT_EQ(Draw().musicIds, chosen.musicIds);
  EXPECT_FALSE(Walks::Find("Shuffle").Get<Button>()->IsInteractable());
}

TEST_F(MedleyTest, ADrawThatFailsLeavesThePlayerAtTheTop) {
  server.faults.Add("medley/lottery", Server::Fault::Status, 9);
  // Five seconds are enough for a change of scene to show, if the failed draw had let one begin.
  Tap("Play", 5);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::MedleyTop));
}
