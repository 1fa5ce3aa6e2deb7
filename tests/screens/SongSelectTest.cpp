// The list of songs, as notices and missions lead to it.
#include "tests/support/Touchable.h"
#include "tests/units/Hands.h"
#include "engine/scene/graphics/Image.h"
#include "events/core/EventDataStore.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "live/select/SongSelectList.h"
#include "live/stage/MusicMasters.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "server/Events.h"
#include "server/Songs.h"

// Plays the song selection scene as a player would and reads back what it shows. Tests first
// change the server's player or replace master tables, then open the scene, since it loads with
// what it finds there. Touches, wheel turns and taps follow, with App::Play or App::Frame in
// between to let time pass, and the checks compare texts, positions and server state. The reel's
// motion is also tried alone, without a scene, and a second fixture fills the reel with as many
// songs as a test needs.
struct SongSelectTest : Hands {};

TEST_F(SongSelectTest, OpensWithTheSongsOfTheKindThatTheServerNames) {
  auto contents = LiveMusicContentsMaster::Load();
  // Takes out what the limited category had, so that song 3, added below, is the one song in it.
  std::erase_if(contents, [](auto& row) { return row.Category == static_cast<int>(ChartCategory::Limited); });
  contents.push_back({.Category = static_cast<int>(ChartCategory::Limited), .MusicId = 3, .Difficulty = 1});
  LiveMusicContentsMaster::Provide(contents);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  // Each pair is a command and whether song 1 may be seen after it. Song 3 is seen after both, so
  // the first command narrows the list and the second widens it again.
  for (auto [command, shows] : {std::pair("SongSelect,14", false), {"SongSelect", true}}) {
    ServerCallbackAnalyzer::LoadScene(command, {.forceReload = true});
    // In the second round the scene is already the current one, so the end of loading has to be
    // awaited too.
    ASSERT_TRUE(App::PlayUntil(
      [] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect) && !SceneManager::Instance().IsLoadingScene(); }));
    App::Play(1);
    EXPECT_EQ(Walks::Shows(LiveMusicMaster::GetByPK(1)->MusicName), shows) << command;
    EXPECT_TRUE(Walks::Shows(LiveMusicMaster::GetByPK(3)->MusicName));
  }
}

// However it is thrown, also against an end.
TEST(ReelMotionTest, NeverRunsPastTheSongOnWhichItStops) {
  // Pulls go both ways from row 9. With 11 as the last, a pull of three rows towards the end would
  // reach 12, which lies beyond it.
  for (double pulled : {-3., -0.4, 0.02, 0.4, 0.6, 1.9, 3.}) {
    SCOPED_TRACE(pulled);
    ReelMotion motion;
    motion.last = 11;
    motion.Put(9);
    motion.Hold();
    for (int frame = 0; frame < 3; ++frame) {
      // Spread over three frames, the pull also gives the reel a speed: 3 rows become one row per
      // thirtieth of a second.
      motion.Pull(pulled / 3);
      motion.Move(1 / 30.f);
    }
    motion.LetGo(1 / 30.f);
    // The sign tells on which side of its target the reel is let go. At -0.4, a later -0.1 gives
    // +0.04 and passes, while +0.1 gives -0.04 and fails.
    double side = motion.Position() - motion.Target();
    int frames = 0;
    // Move returns false once the reel rests, which ends the loop. The target is read anew after
    // each step, and the last step is checked by the equality below.
    for (; motion.Move(1 / 30.f); ++frames) EXPECT_GE((motion.Position() - motion.Target()) * side, 0);
    EXPECT_EQ(motion.Position(), motion.Target());
    // Sixty frames of a thirtieth are two seconds.
    EXPECT_LT(frames, 60);
  }
}

struct SongReelTest : AtScreen {
  // With so many songs, all of them open.
  void OpenReel(int count) {
    auto songs = LiveMusicMaster::Load();
    auto difficulties = LiveMusicDifficultyMaster::Load();
    auto contents = LiveMusicContentsMaster::Load();
    // Count is the whole number of songs, not how many are added. The ids go on from the size of
    // the table, so this counts on the songs there being numbered from 1 without gaps.
    for (int song = static_cast<int>(songs.size()) + 1; song <= count; ++song) {
      auto copy = songs.front();
      copy.MusicId = copy.Lineup = song;
      copy.MusicName = "曲" + std::to_string(song);
      songs.push_back(copy);
      // A made song gets a row in each of the three tables: the song, its one difficulty and its
      // place in a category.
      difficulties.push_back({.MusicId = song, .Difficulty = 1, .Level = 5, .Notes = 100});
      contents.push_back({.Category = static_cast<int>(ChartCategory::Normal), .MusicId = song, .Difficulty = 1});
    }
    LiveMusicMaster::Provide(songs);
    LiveMusicDifficultyMaster::Provide(difficulties);
    LiveMusicContentsMaster::Provide(contents);
    // Unlocked on the server before the scene opens, so that the scene loads them as open.
    server.players.Find(id)->Get<Server::Songs>().locked.clear();
    Open(Scene::SongSelect);
    App::Play(1);
  }
  // Once around, or to the end.
  void PassAll(int count, bool comesBack) {
    ASSERT_NO_FATAL_FAILURE(OpenReel(count));
    std::vector<std::string> passed;
    for (int i = 0; i < count; ++i) {
      passed.push_back(Chosen());
      // Half a notch must not change the choice yet; the second half completes the step to the
      // next song.
      Wheel(-0.5f, 0.5);
      EXPECT_EQ(Chosen(), passed.back());
      Wheel(-0.5f, 0.5);
    }
    // As many different titles as turns: no song was skipped and none came twice.
    EXPECT_EQ(std::set(passed.begin(), passed.end()).size(), count);
    // With 14 songs the fourteenth turn meets the end and the last song stays. With 15 the
    // fifteenth turn leads from the last song to the first.
    EXPECT_EQ(Chosen(), comesBack ? passed.front() : passed.back());
    EXPECT_EQ(InTheMiddle(), Chosen());
    Shot("reel-" + std::to_string(count));
  }

  // The song whose facts are shown. While the reel runs this can differ from the row in the
  // middle, so the tests ask for both.
  static std::string Chosen() { return Walks::Find("Facts/Title").Get<Text>()->GetText(); }
  static std::string InTheMiddle() {
    auto distance = [](auto* row) { return std::abs(row->Host().AnchoredPosition().y); };
    // The row whose y is nearest to 0, above or below, is the one in the middle. There has to be
    // at least one row.
    auto row = std::ranges::min(Walks::Find("Songs").GetAllBelow<SongReelRow>(), {}, distance);
    return row->Host().FindBelow("Title")->Get<Text>()->GetText();
  }
  // A negative turn goes on in the list, a positive one back. A short wait leaves the reel still
  // running for the next step.
  static void Wheel(float notches, double wait = 1) {
    Pointer::Turn(PixelAt(0), {0, notches});
    App::Play(wait);
  }
  // One frame passes after the touch, so that the reel has seen it before the test goes on.
  void Press(int64_t device = 1, float rows = 0) {
    program.GetWindow().Fingers().Down(device, PixelAt(rows));
    App::Frame(1 / 30.0);
  }
  void LetGo(float rows = 0) {
    // Lifts device 1, so a press by the mouse isn't ended here.
    program.GetWindow().Fingers().Up(1, PixelAt(rows));
    App::Frame(1 / 30.0);
  }
  // Two songs on.
  void Flick() {
    Press();
    // 0.2 rows in each thirtieth of a second make six rows a second. The finger itself covers just
    // 0.6 rows; the speed does the rest.
    for (float rows : {0.2f, 0.4f, 0.6f}) {
      program.GetWindow().Fingers().Move(1, PixelAt(rows));
      App::Frame(1 / 30.0);
    }
    LetGo(0.6f);
  }

  static constexpr int64_t mouse = -1;           // as Window calls it
  // So many rows above the middle.
  static Vec2 PixelAt(float rows) {
    auto& middle = Walks::Find("Songs/Middle");
    // A row is 88 units high. For 0 rows the point lies half the height of Middle below its
    // origin, and for 2 rows it lies 176 units higher.
    return Pointer::ToPixel(middle.ToWorld({0, 88 * rows - middle.Size().y / 2, 0}), &middle);
  }
};

TEST_F(SongReelTest, HasEndsUpTo14Songs) { PassAll(14, false); }
TEST_F(SongReelTest, HasNoneFrom15SongsOn) { PassAll(15, true); }

TEST_F(SongReelTest, ChoosesWhereItComesToRest) {
  ASSERT_NO_FATAL_FAILURE(OpenReel(12));
  std::vector<std::string> chosen{Chosen()};
  Flick();
  EXPECT_EQ(Chosen(), chosen[0]);
  for (int frame = 0; frame < 60; ++frame) {
    // Notes changes only. Were the song in between chosen in passing, there would be three entries
    // instead of two.
    if (Chosen() != chosen.back()) chosen.push_back(Chosen());
    App::Frame(1 / 30.0);
  }
  // An assertion, because the second entry is read from here on.
  ASSERT_EQ(chosen.size(), 2);
  EXPECT_EQ(InTheMiddle(), chosen[1]);
  auto first = "Songs/\"" + chosen[0] + "\"";
  // No time passes after the tap, so the choice is checked before the reel has run there.
  Tap(first, 0);
  EXPECT_EQ(Chosen(), chosen[0]);                // a tapped one is chosen at once
  App::Play(1);
  EXPECT_EQ(InTheMiddle(), chosen[0]);

  // Whoever doesn't wait means the song to which it runs.
  for (auto button : {"Hard", "Decide"}) {
    // Brings the reel back to the first song, so that each flick ends on the same one as above.
    Tap(first, 1);
    Flick();
    // Pressed while the reel still runs: it has to stand at its target at once, and the button
    // then means that song.
    Tap(button, 0);
    EXPECT_EQ(Chosen(), chosen[1]) << button;
    EXPECT_EQ(InTheMiddle(), chosen[1]) << button;
  }
}

// Also by one that comes and goes between two frames.
TEST_F(SongReelTest, RunsOnAfterAFlick) {
  ASSERT_NO_FATAL_FAILURE(OpenReel(15));
  auto before = Chosen();
  Press();
  // The finger goes up one row higher without a move before it, so the way has to be taken from
  // where it was lifted.
  LetGo(1);
  App::Play(1);
  Wheel(1);                                      // back by the song over which the finger went
  // Had the reel gone just the one song, the wheel would have brought it back to where it began.
  EXPECT_NE(Chosen(), before);
}

TEST_F(SongReelTest, CanBeReadUnderAFinger) {
  ASSERT_NO_FATAL_FAILURE(OpenReel(12));
  auto paper = [] {
    auto rows = Walks::Find("Songs").GetAllBelow<SongReelRow>();
    // One row must be selected, as the result is used without a look at whether it was found.
    auto chosen = std::ranges::find_if(rows, [](auto* row) { return row->template Get<Button>()->IsSelected(); });
    return (*chosen)->Host().FindBelow("Face")->template Get<Graphic>()->GetColor();
  };
  auto before = paper();
  Press();
  EXPECT_EQ(paper(), before);
}

// The mouse is let go over the other one, and comes back without a button pressed.
TEST_F(SongReelTest, IsLetGoForAnotherWindow) {
  ASSERT_NO_FATAL_FAILURE(OpenReel(12));
  Press(mouse);
  auto& window = program.GetWindow();
  window.Leave();
  App::Frame(1 / 30.0);
  EXPECT_TRUE(window.IsPlayerElsewhere());
  // The button's release was never told to this window. If the reel still took itself for held,
  // this move would drag it two rows away.
  window.Fingers().Move(mouse, PixelAt(2));
  App::Play(1);
  EXPECT_EQ(InTheMiddle(), Chosen());
}

TEST_F(SongReelTest, IsHeldByAFingerAndByTheTutorial) {
  ASSERT_NO_FATAL_FAILURE(OpenReel(12));
  Wheel(-9);
  // From the first song nine on to the tenth, then towards the twelfth, which is the last. After a
  // tenth of a second the reel is still running when the finger comes down.
  Wheel(-2, 0.1);
  Press();
  auto held = InTheMiddle();
  App::Play(1);
  EXPECT_EQ(InTheMiddle(), held);
  LetGo();
  // Checked right after the finger is lifted: the song that was held is the chosen one, not the
  // one the wheel was turning to.
  EXPECT_EQ(Chosen(), held);
  App::Play(1);

  // Caught anywhere, it stays with the song in the middle.
  Wheel(9);
  Flick();
  Press(1, -1);
  // Read after the touch has stopped the reel; the finger lies one row lower, on another song than
  // this.
  held = InTheMiddle();
  LetGo(-1);
  App::Play(1);
  EXPECT_EQ(InTheMiddle(), held);
  EXPECT_EQ(Chosen(), held);

  // During the tutorial neither the wheel nor a flick may move the reel.
  TutorialManager::Instance().UpdateState({.tutorialFlg = true});
  Wheel(1);
  EXPECT_EQ(InTheMiddle(), held);
  Flick();
  App::Play(1);
  EXPECT_EQ(InTheMiddle(), held);
  // The manager is shared by all, so the state is put back before the test ends.
  TutorialManager::Instance().UpdateState({});
}

// Also by whoever once came with a filter to a difficulty that it doesn't have.
TEST_F(SongSelectTest, NoFilterHidesTheFirstSong) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  server.players.Find(id)->Get<Server::Account>().tutorialStep = static_cast<int32_t>(TutorialId::SongSelect);
  // The difficulty with which she once came, kept for the tutorial's category.
  LiveStageSongSelectStatus::UpdateDifficulty(ChartCategory::Tutorial, Difficulty::Normal);
  auto open = [](bool inTutorial) {
    TutorialManager::Instance().UpdateState({.tutorialFlg = inTutorial});
    SceneManager::Instance().LoadScene(Scene::SongSelect, {}, {.forceReload = true});
    // Input must be free as well, or the taps that follow would come too early.
    EXPECT_TRUE(App::PlayUntil([] { return !SceneManager::Instance().IsLoadingScene() && Startup::IsInputFree(); }));
    App::Play(1);
  };
  open(true);
  EXPECT_TRUE(Walks::Shows("この曲で決定"));
  for (auto change : {"Window/\"ボーカリスト\"", "Window/\"お気に入りのみ\"", "Reset"}) {
    SCOPED_TRACE(change);
    Tap("Filter", 1);
    Tap(change, 0.1);
    Tap("OK", 1);
    // The list is made anew for another difficulty, and the filter must not take the song away
    // then either.
    Tap("Normal");
    EXPECT_TRUE(Walks::Shows("この曲で決定"));
    EXPECT_TRUE(Walks::Has("Songs/\"スタートライン・ラン！\""));
  }
  auto filter = [this] {
    Tap("Filter", 1);
    Tap("Window/\"お気に入りのみ\"", 0.1);
    Tap("OK", 1);
  };
  filter();
  // The server's step goes along with the flag on the device, so that both agree that the tutorial
  // is over.
  server.players.Find(id)->Get<Server::Account>().tutorialStep = 0;
  open(false);
  EXPECT_TRUE(Walks::Has("Songs/\"スタートライン・ラン！\"")) << "what was chosen in the tutorial is forgotten";
  filter();
  open(false);
  // The same steps outside the tutorial end the other way: this filter outlasts the reload and
  // hides a song that is no favourite.
  EXPECT_FALSE(Walks::Has("Songs/\"スタートライン・ラン！\""));
}

// Wherever another difficulty puts it.
TEST_F(SongSelectTest, TheChosenSongStaysInSight) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  App::Play(2);
  Tap("Sort", 1);
  // Sorted by difficulty, the songs change places whenever another one is tapped.
  Tap("\"難易度\"", 0.1);
  Tap("OK", 1);
  for (std::string song : {"スタートライン・ラン！", "からくりワルツ", "紅茶色のラストオーダー"}) {
    auto row = "Songs/\"" + song + "\"";
    Tap(row, 0.1);
    // Easy comes last, so the second and third song are looked for in its list again.
    for (auto difficulty : {"Normal", "Hard", "Expert", "Legend", "Another", "Variety", "Easy"}) {
      Tap(difficulty, 0.5);
      EXPECT_TRUE(Walks::Has(row)) << song << ", " << difficulty;
    }
  }
}

TEST_F(SongSelectTest, AKeyOpensASongForGood) {
  constexpr auto key = static_cast<int64_t>(ItemID::MusicKeyId);
  auto keys = State<Server::Items>().Count(key);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  App::Play(1);
  Tap("\"ブルーベリー・ナイト\"");
  Tap("\"開放条件を見る\"", 1.5);
  Tap("\"使う\"");
  // Whoever says no keeps her keys; the count on the server is compared before she says yes.
  Tap("\"いいえ\"");
  EXPECT_EQ(State<Server::Items>().Count(key), keys);
  Tap("\"使う\"");
  Tap("\"はい\"");
  EXPECT_TRUE(App::PlayUntil([] { return Walks::Shows("この曲で決定"); }, 10));
  EXPECT_EQ(State<Server::Items>().Count(key), keys - 1);
  // Of the locked songs, 8 alone is left.
  EXPECT_EQ(State<Server::Songs>().locked, std::vector{8});
  App::Play(1);                                 // it takes its place among the open ones, in sight
  EXPECT_TRUE(Walks::Has("Songs/\"ブルーベリー・ナイト\""));
  EXPECT_FALSE(Walks::Has("Songs/\"ラムネ色ダッシュ\""));
  for (auto [from, to] : {std::pair("からくりワルツ", "はがき一枚の空"), {"ひとつぶの星", "からくりワルツ"}}) {
    // Carry leaves the finger down, hence the LetGo. Two drags are needed to bring the song that
    // is still locked into sight.
    Carry("Songs/\"" + std::string(from) + "\"", "Songs/\"" + std::string(to) + "\"");
    LetGo();
  }
  Tap("Songs/\"ラムネ色ダッシュ\"");
  EXPECT_TRUE(Walks::Shows("開放条件を見る"));
}

// What a song waits for can also be done: then it only wants to be opened.
TEST_F(SongSelectTest, ASongThatIsEarnedIsCelebratedAtTheNextVisit) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  SceneManager::Instance().LoadScene(Scene::Home);
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home) && Startup::IsInputFree(); }));
  // Fulfils the condition between two visits, on the server alone; the device learns of it when
  // the scene loads again.
  server.players.Find(id)->Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)].clear = 3;
  SceneManager::Instance().LoadScene(Scene::SongSelect);
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect) && Startup::IsInputFree(); }));
  App::Play(1);
  Tap("\"この曲をひらく\"");
  EXPECT_TRUE(App::PlayUntil([] { return Walks::Shows("この曲で決定"); }, 10));
  auto shown = SaveManager::GetIntArray(SaveKey::LiveOpenedMusicIds);
  EXPECT_TRUE(std::ranges::count(shown, 8));
  // Song 7 is still locked and must not be noted as shown along with 8.
  EXPECT_FALSE(std::ranges::count(shown, 7));
}

TEST_F(SongSelectTest, ASkippedLiveTakesAndGivesWhatTheServerSays) {
  auto& me = *server.players.Find(id);
  me.Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)] = {.score = 400'000, .combo = 115, .clear = 1};
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  Tap("\"ライブスキップ\"", 1.5);
  Tap("Fix");
  EXPECT_TRUE(Walks::Shows("×5"));
  Tap("\"スキップする\"");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::LiveResult); }));
  App::Play(2);
  // The skipped live scores what her record says, not a new score.
  EXPECT_TRUE(Walks::Shows("400,000"));
  auto kept = State<NetworkModel::UserStatus>();
  auto& known = Player::Instance().UserStatus;
  EXPECT_EQ(kept.charisma, 50);
  // What the device knows is compared with what the server keeps, for what was paid and what was
  // gained.
  for (auto field : {&NetworkModel::UserStatus::charisma, &NetworkModel::UserStatus::money, &NetworkModel::UserStatus::exp})
    EXPECT_EQ(known.*field, kept.*field);
}

TEST_F(SongSelectTest, TheWayToTheLiveLightsUpUnderAFinger) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  App::Play(1);
  auto brightness = [] { return Walks::Find("Face/Light").Get<Image>()->GetMaterial()->GetFloat("_FlashCircleBrightness"); };
  EXPECT_EQ(brightness(), 0);
  // Carried onto itself, the finger just stays down on the button.
  Carry("Decide", "Decide");
  Shot("decide-light");
  EXPECT_GT(brightness(), 0);
  // The finger leaves for the corner of the window but isn't lifted; the light has to go out all
  // the same.
  program.GetWindow().Fingers().Move(1, {});
  App::Frame(0.02);
  EXPECT_EQ(brightness(), 0);
}

// A song to which the player is led is seen, whatever she had filtered; and the list stays so until she chooses anew.
TEST_F(SongSelectTest, AFilterGivesWayToASongThatIsWanted) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  App::Play(2);
  constexpr auto row = "Songs/\"スタートライン・ラン！\"";
  Tap("Filter", 1);
  Tap("\"お気に入りのみ\"", 0.1);
  Tap("OK", 1);
  EXPECT_FALSE(Walks::Has(row));
  // Called directly, as a lead to song 1 on Easy. The filter for favourites is still set and would
  // hide it.
  ObjectWorld::Find<SongSelectListPresenter>()->ScrollTo(
    ChartModel(1, Difficulty::Easy, ChartCategory::Normal, ChartOpenType::Released), false);
  App::Play(1);
  EXPECT_TRUE(Walks::Has(row));
  Tap("Filter", 1);
  // Cancelling must not bring the old filter back, and neither must another difficulty.
  Tap("Cancel", 1);
  Tap("Hard", 1);
  EXPECT_TRUE(Walks::Has(row));
}

// A second press while it still moves is none. So it stays, also when the game has been closed.
TEST_F(SongSelectTest, ItsMenuIsFoldedAway) {
  auto isOpen = [] {
    auto& menu = Walks::Find("Header/Menu");
    // Asks whether a finger could reach the button, not whether it exists, as a folded menu may
    // still have its buttons.
    auto canTap = [&](auto name) { return PlaceToTap(*menu.FindBelow(name)->template Get<Button>()).has_value(); };
    auto film = canTap("TutorialMovie");
    for (auto name : {"LiveLog", "Rewards"}) EXPECT_EQ(canTap(name), film) << name;
    return film;
  };
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  App::Play(1.5);
  EXPECT_TRUE(isOpen());
  Tap("Menu/Toggle", 0.1);
  // Comes a tenth of a second after the first press. If it counted, the menu would be open again.
  Tap("Menu/Toggle");
  EXPECT_FALSE(isOpen());
  for (bool wasOpen : {false, true}) {
    SaveManager::Save();
    // Saved and read again from the file, as after a restart. The first round finds the menu
    // folded and opens it, the second finds it open.
    SaveManager::Open(directory + "/settings");
    SceneManager::Instance().LoadScene(Scene::SongSelect, {}, {.forceReload = true});
    ASSERT_TRUE(App::PlayUntil([] { return !SceneManager::Instance().IsLoadingScene() && Startup::IsInputFree(); }));
    App::Play(1.5);
    EXPECT_EQ(isOpen(), wasOpen);
    Tap("Menu/Toggle");
    EXPECT_EQ(isOpen(), !wasOpen);
  }
}

// Each event brings tabs and buttons, and some weeks have one tab more.
TEST_F(SongSelectTest, ItsHeaderHasRoomForEveryEvent) {
  auto contents = LiveMusicContentsMaster::Load();
  contents.push_back({.Category = static_cast<int>(ChartCategory::Limited), .MusicId = 3, .Difficulty = 1});
  LiveMusicContentsMaster::Provide(contents);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  using enum OpenEventType;
  // How many tabs each event has, with the limited one that the row above brings.
  for (auto [event, tabs] : {std::pair(Galalive, 4), {Galamedley, 4}, {QstLive, 3}, {Medlive, 2}, {Eplive, 2}}) {
    server.players.Find(id)->Get<Server::Events>().shown = static_cast<int64_t>(event);
    // Forced, so that the event just set on the server is fetched although another is known
    // already.
    EventDataStore::Instance().UpdateEventData({}, {.forceUpdate = true});
    SceneManager::Instance().LoadScene(Scene::SongSelect, {}, {.forceReload = true});
    ASSERT_TRUE(App::PlayUntil([] { return !SceneManager::Instance().IsLoadingScene() && Startup::IsInputFree(); }));
    App::Play(1.5);
    for (int tab = 1; tab <= tabs; ++tab) {
      Tap("Category#" + std::to_string(tab));
      Shot(fmt::format("{}-{}", NameOf(event), tab));
      Vec3 categories[4], menu[4];
      Walks::Find("Categories").WorldCorners(categories);
      Walks::Find("Header/Menu").WorldCorners(menu);
      // The tabs must end to the left of where the menu begins.
      EXPECT_LT(categories[2].x, menu[0].x) << NameOf(event) << " " << tab;
    }
    // One tab more than expected must not be there, so the number is exact.
    EXPECT_FALSE(Walks::Has("Category#" + std::to_string(tabs + 1)));
  }
}
