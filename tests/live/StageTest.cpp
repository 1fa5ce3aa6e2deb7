/*
 * Runs whole lives through the program: a scene is loaded, the automatic player uses the window's
 * fingers, and sound time, popups and saved state show whether pausing, going on and leaving work.
 * The fixture's Enter puts its own callback in the place of the result; this fills counts and
 * notes, and PlayToTheEnd waits for them. Most steps need some time to pass before the next one,
 * since popups, scenes and the count-in run on the stepped clock. The last tests try the skill
 * display, the lane keys and the alternating fade on their own.
 */
#include "OneSong.h"
#include "Stage.h"
#include "cards/CharacterVoice.h"
#include "device/options/OptionManager.h"
#include "engine/Walk.h"
#include "engine/scene/ui/Input.h"
#include "foundation/SceneManager.h"
#include "foundation/ScreenUtility.h"
#include "foundation/Hook.h"
#include "live/scene/DirectLive.h"
#include "live/scene/LiveStageManager.h"
#include "live/stage/AutoPlayer.h"
#include "live/stage/LaneKeys.h"
#include "live/view/AlternateFade.h"
#include "player/Player.h"
#include "ui/popups/DevuPopup.h"
#include "ui/widgets/TouchSwipeEffect.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

struct StageTest : testing::Test, OneSong {
  StageTest() { Input::SetMultiTouch(true); }   // as nobody has left it otherwise
  ~StageTest() override {
    // The callback holds the this of the fixture, so it must be gone before the fixture is.
    LiveStageManager::direct = {};
    AnyHook::ResetAll();
  }
  // A live of the player's only unit. Its result is shown for so long.
  void Enter(std::shared_ptr<LiveStagePlayStatus> status, double resultSeconds = 0) {
    NetworkModel::UserUnitNetworkModel unit;
    // The status and the player's list have to name the same unit, so both get the id 5 in one go.
    unit.userUnitId = status->UserUnitId = 5;
    Player::Instance().UserUnitList = {unit};
    Player::Instance().UserMedleyUnitList.resize(1);
    status->Atk = 20'000;
    status->Tension = 600;
    status->PlayId = 3;
    // PlayToTheEnd takes notes above zero as the sign that the result has come. With the count of
    // an earlier live still in it, it would return at once.
    notes = 0;
    LiveStageManager::direct = {[this, resultSeconds](auto&, const Live::Play& play) -> Task<> {
                                  // Both values are taken before the wait, so a test can see that
                                  // the live is over while its result is still pending.
                                  counts = play.RootModel.ComboModel.Evaluations();
                                  notes = play.Notes.TotalCombo();
                                  co_await Delay(resultSeconds);
                                },
      [] {}};
    // The reload is forced because a test may enter a stage while another one is still the current
    // scene.
    SceneManager::Instance().LoadScene(Scene::LiveStage, {}, {.forceReload = true, .includeBack = false});
  }
  void PlayToTheEnd() {
    Live::Perform(program.GetWindow().Fingers(), 1);
    EXPECT_TRUE(App::PlayUntil([&] { return notes > 0; }));
    // The counts must add up to all notes of the live. After a restored live this also shows that
    // no note was lost or judged twice.
    EXPECT_THAT(counts, ElementsAre(notes, 0, 0, 0, 0));
  }
  std::array<int32_t, 5> counts{};
  int32_t notes = 0;
};

TEST_F(StageTest, ASongFromTheCountInToItsResult) {
  WriteMusic();
  WriteTapSounds();
  int32_t heard = 0;
  // Counts the sounds whose name ends in Perfect and that are audible; at the end there has to be
  // one for each note.
  SoundDevice::Current().onStart = [&](const Cue* cue, float volume) { heard += volume > 0 && cue->name.ends_with("Perfect"); };
  auto effect = Layouts::Create<TouchSwipeEffect>("TouchSwipeEffect");
  effect->Host().KeepAcrossScenes();
  effect->Show();                                // outside of lives only one finger counts
  ASSERT_TRUE(DirectLive::Start(musicId, 3));
  // Only showResult is replaced, and only after Start, so the way back that Start has set stays in
  // force.
  LiveStageManager::direct.showResult = [&](auto&, const Live::Play& play) {
    counts = play.RootModel.ComboModel.Evaluations();
    notes = play.Notes.TotalCombo();
    return Task<>();
  };
  auto& sound = SoundManager::Instance();
  ASSERT_TRUE(App::PlayUntil([&] { return sound.Time() > 0.6f; }));

  // In the pause everything stands still, until it has been counted in again.
  Walks::Tap(program, "Pause");
  float time = sound.Time();
  App::Play(5);
  EXPECT_EQ(sound.Time(), time);
  auto& fingers = program.GetWindow().Fingers();
  // A tap outside the menu must not close it: the question is still there a second later.
  fingers.Down(1, {40, 40});                     // beside the menu
  App::Play(0.1);
  fingers.Up(1, {40, 40});
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("ライブを再開しますか？"));
  App::SetPaused(true);
  // Going into the background stores the player's own lives, but a direct one leaves no trace.
  EXPECT_FALSE(SaveManager::HasKey(SaveKey::liveStageStatus));       // no live of the player's
  App::SetPaused(false);
  App::Play(1);
  Walks::Tap(program, "再開");
  App::Play(2);
  // After 2 seconds the count-in is still running, and after 2 more the song has gone on: it lasts
  // between 2 and 4 seconds.
  EXPECT_EQ(sound.Time(), time);
  App::Play(2);
  EXPECT_GT(sound.Time(), time);

  // The back key leads into the pause, and on from there.
  program.GetWindow().Press(Key::Escape);
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("ライブを再開しますか？"));
  time = sound.Time();
  program.GetWindow().Press(Key::Escape);
  // The second press has to lead through the count-in too, so the wait allows up to 10 seconds.
  EXPECT_TRUE(App::PlayUntil([&] { return sound.Time() > time; }, 10));

  PlayToTheEnd();
  EXPECT_EQ(heard, notes);
  // Whatever the pauses did to the time scale, it has to be 1 again after the live.
  EXPECT_EQ(Time::Scale(), 1);
}

// Begun from the options, whose own screen closes only after the stage has come.
TEST_F(StageTest, ATestLiveSoundsAsLivesDoAndStoresNothing) {
  WriteMusic();
  WriteTapSounds();
  AtStart::Run();
  CharacterVoiceMaster::Provide({});
  NetworkModel::UserUnitNetworkModel unit;
  unit.unitFlg = static_cast<int64_t>(NetworkModel::UnitFlag::Appeal);
  Player::Instance().UserUnitList = {unit};
  auto& option = Option::Current();
  // The two volumes differ so that the one heard tells which setting was used: 0.8 belongs to
  // lives, 0.2 to the rest of the program.
  option.Sound.SEVolume = 0.2f;
  option.LiveStage.SEVolume = 0.8f;
  SceneManager::Instance().LoadScene(
    Scene::Option, std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage), {.forceReload = true});
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Option); }));
  App::Play(1);
  Walks::Tap(program, "TestLive");
  App::Play(1);
  Walks::Tap(program, "1301");
  ASSERT_TRUE(App::PlayUntil([] { return SoundManager::Instance().Time() > 0.5f; }));
  float heard = 0;
  SoundDevice::Current().SetVolume(1);
  SoundDevice::Current().onStart = [&](const Cue*, float volume) { heard = volume; };
  SoundManager::Instance().PlaySE("TapPerfect");
  EXPECT_EQ(heard, 0.8f);

  for (auto name : {"Pause", "背景設定", "Black"}) {
    Walks::Tap(program, name);
    App::Play(1);
  }
  EXPECT_TRUE(Walks::Shows("このライブのあいだだけ"));
  Walks::Tap(program, "OK");
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("テストライブを再開しますか？"));
  // Black was chosen for this live, but the stored option keeps its 0.
  EXPECT_EQ(option.LiveStage.BGColor, 0);
  Walks::Tap(program, "再開");
  App::Play(4);
  // The option is a reference to the global one, so the volumes set above would otherwise remain
  // for later tests.
  option = {};
}

// Killed in the background and begun again: what was reached counts, and every other note comes exactly once.
TEST_F(StageTest, ALiveThatWasCutOffGoesOn) {
  WriteMusic();
  auto cut = [&](float from, float to) {
    return MedleyElementModel{.MusicId = musicId, .BgmName = "song", .MusicLength = 90, .MusicStartTime = from, .MusicEndTime = to};
  };
  // The medley has 8 seconds of the first cut and 12 of the second. It is left at 45 in song time,
  // inside the second cut from 40 to 52, so the index has to be restored as well as the time.
  auto medley = NetworkModel::Chart::CreateMedleyChart(
    {cut(10, 18), cut(40, 52)}, Difficulty::Hard, ChartCategory::NormalMedley, 0, MusicType::All, "song");
  auto song = NetworkModel::Chart::Create(ChartUtility::CreateChartId(musicId, Difficulty::Hard, ChartCategory::Normal));
  struct {
    const NetworkModel::Chart& chart;
    LiveSituation situation;
    int32_t songIndex;
    float time;
  } cases[]{{song, LiveSituation::Normal, 0, 30}, {medley, LiveSituation::Medlive, 1, 45}};
  for (auto& [chart, situation, songIndex, time] : cases) {
    SCOPED_TRACE(NameOf(situation));
    auto first = LiveStagePlayStatus::Record(chart.chartId, {}, 0, LivePlayMode::Normal, ConsumeResourceType::None, situation);
    first->Chart = chart;
    Enter(first);
    // The song index is compared too, because the time alone could already match in another part
    // of a medley.
    auto isAt = [&](float wanted) {
      return Live::Play::Current() && Live::Play::Current()->Notes.SongIndex() == songIndex && Live::Play::Current()->Time() >= wanted;
    };
    ASSERT_TRUE(App::PlayUntil([] { return Live::Play::Current() && SoundManager::Instance().IsPlayingBgm(); }));
    Live::AutoPlayer player(*Live::Play::Current());
    for (int frame = 0; frame < 8000 && !isAt(time); ++frame) {
      // The frame that follows moves the time on by 1/60, so the player is asked for the fingers
      // of that later moment. The loop ends after 8000 frames, about 133 seconds, even if the time
      // wanted isn't reached.
      player.Play(program.GetWindow().Fingers(), Live::Play::Current()->Time() + 1 / 60.f);
      App::Frame(1 / 60.);
    }
    ASSERT_TRUE(isAt(time));
    int32_t score = Live::Play::Current()->RootModel.ScoreModel.CurrentScore();
    // This is read before the program goes into the background, so it is what the live stored
    // while it was being played: at most 5 seconds old and with more than 80 percent of the score.
    auto onTheWay = Json::Parse<LiveStagePlayStatus>(SaveManager::GetString(SaveKey::liveStageStatus, ""));
    ASSERT_TRUE(onTheWay);                       // killed here, it would have lost no more than moments
    EXPECT_GT(onTheWay->SongTime, time - 5);
    EXPECT_GT(onTheWay->Score, score * 0.8);
    App::SetPaused(true);
    // Going into the background stores the exact state, with the full score. It is read here,
    // before the program comes back and the stage could write anything else.
    auto kept = SaveManager::GetString(SaveKey::liveStageStatus, "");
    App::SetPaused(false);
    // Nobody's fingers are on the screen when a program begins, so those of the first player are
    // dropped.
    program.GetWindow().Fingers() = {};

    // The old stage is still there, so what a new start would find is set by hand: a normal time
    // scale and the state as it was when the program was left.
    Time::SetScale(1);
    SaveManager::SetString(SaveKey::liveStageStatus, kept);
    auto status = LiveStagePlayStatus::LoadInterrupted();
    ASSERT_TRUE(status);
    EXPECT_EQ(std::tuple(status->Score, status->MedleyIndex), std::tuple(score, songIndex));
    // The play of the first stage stays current until the new one comes. Without comparing them
    // the wait would end on the old one.
    auto before = Live::Play::Current();
    Enter(status);
    ASSERT_TRUE(
      App::PlayUntil([&] { return Live::Play::Current() && Live::Play::Current() != before && SoundManager::Instance().Time() > 0; }));
    // The song goes on 3 seconds before the cut, at 27 for the song and 42 for the medley, while
    // notes judged before the cut must not count again.
    EXPECT_NEAR(SoundManager::Instance().Time(), time - 3, 0.1f);
    PlayToTheEnd();
    App::Play(2);
  }
}

// To another window, while the stage loaded or still before.
TEST_F(StageTest, WhoHasLeftFindsTheSongPaused) {
  WriteMusic();
  for (bool isLoading : {true, false}) {
    SCOPED_TRACE(isLoading);
    // In the second round the window is left before the stage is even asked for, so no event
    // reaches the stage later; it has to find out for itself.
    if (!isLoading) program.GetWindow().Leave();
    App::Frame(1 / 60.);
    Enter(LiveStagePlayStatus::Record(ChartUtility::CreateChartId(musicId, Difficulty::Hard, ChartCategory::Normal), {}, 0,
      LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal));
    ASSERT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<LiveStageManager>() != nullptr; }));
    if (isLoading) program.GetWindow().Leave();
    ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("ライブを再開しますか？"); }, 30));
    float time = SoundManager::Instance().Time();
    // Nobody has tapped Pause: the stage has stopped by itself, with the song hardly begun.
    EXPECT_LT(time, 0.5f);
    App::Play(1);
    // And again while it is counted in: the whole count comes anew.
    Walks::Tap(program, "再開");
    App::Play(1.5);
    EXPECT_FALSE(Walks::Shows("ライブを再開しますか？"));
    program.GetWindow().Leave();
    ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("ライブを再開しますか？"); }, 5));
    App::Play(1);
    Walks::Tap(program, "再開");
    // The first count had run for 1.5 seconds. Had it merely gone on, 2.5 more would make 4,
    // enough for the song to move; the time standing still shows that the count began anew.
    App::Play(2.5);
    EXPECT_EQ(SoundManager::Instance().Time(), time);
    PlayToTheEnd();
    App::Play(2);
  }
}

TEST_F(StageTest, TheBackKeyLeavesTheBackgroundSettingForThePause) {
  WriteMusic();
  auto status = LiveStagePlayStatus::Record(ChartUtility::CreateChartId(musicId, Difficulty::Hard, ChartCategory::Normal), {}, 0,
    LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal);
  status->Mode = LiveBackgroundMode::Light;
  Enter(status);
  ASSERT_TRUE(App::PlayUntil([] { return SoundManager::Instance().Time() > 0.6f; }));
  Walks::Tap(program, "Pause");
  App::Play(1);
  Walks::Tap(program, "背景設定");
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("背景の濃さ"));
  // One press closes just the setting. The song must not go on from here, so the question of the
  // pause has to show again.
  program.GetWindow().Press(Key::Escape);
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("ライブを再開しますか？"));
  Walks::Tap(program, "再開");
  PlayToTheEnd();
}

// From the start, so that a crash costs nothing; then the window is closed while the result is still on its way.
TEST_F(StageTest, ALiveIsKeptUntilItsResultIsKnown) {
  WriteMusic();
  constexpr double longTime = 60;
  auto begun = LiveStagePlayStatus::Record(ChartUtility::CreateChartId(musicId, Difficulty::Hard, ChartCategory::Normal), {}, 0,
    LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal);
  // The result is held back for 60 seconds, which leaves time to close the window between the last
  // note and the result.
  Enter(begun, longTime);
  begun->Save();
  ASSERT_TRUE(App::PlayUntil([] { return SoundManager::Instance().Time() > 1; }));
  EXPECT_TRUE(SaveManager::HasKey(SaveKey::liveStageStatus));
  PlayToTheEnd();
  program.GetWindow().Quit();
  App::Frame(1 / 60.);
  // The stored live must still be there, although all of its notes have been played, because its
  // result never arrived.
  auto status = LiveStagePlayStatus::LoadInterrupted();
  ASSERT_TRUE(status);
  App::SetPaused(false);
  auto before = Live::Play::Current();
  // This time the result comes without a wait. The notes are counted from the restored state, so
  // the total is again the whole song.
  Enter(status);
  ASSERT_TRUE(App::PlayUntil([&] { return Live::Play::Current() && Live::Play::Current() != before; }));
  PlayToTheEnd();
}

// Nobody stays in a stage without music, and nothing of the stage stays behind.
TEST_F(StageTest, AMissingSongLeadsAway) {
  // No music is written in this test, so the stage can't begin. The resolution is kept to see that
  // it is set back on the way out, like the frame rate of 30.
  auto resolution = ScreenUtility::GetCurrentResolution();
  ASSERT_TRUE(DirectLive::Start(musicId, 3));
  ASSERT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<DevuPopup>() && !InputBlocker::Instance().IsBlocking(); }));
  ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
  // The way back is emptied once the stage has been left by it.
  EXPECT_TRUE(App::PlayUntil([] { return !LiveStageManager::direct.back; }));
  App::Play(2);
  EXPECT_EQ(App::TargetFrameRate(), 30);
  EXPECT_EQ(ScreenUtility::GetCurrentResolution().x, resolution.x);
  // An unknown song is refused before any scene is loaded.
  EXPECT_FALSE(DirectLive::Start(99, 1));
}

// Badges follow the skills that act, as far as the player wants to see the display that they work on.
TEST(SkillEffects, AreSeenWhileTheyAct) {
  using Option = LiveStageOption::Display;
  for (auto displays : {Option::All, Option::Tension}) {
    App::Start({.stepped = true});
    Layouts::AddFolder("src");
    auto root = Layouts::CreateFromText(R"(<template name="T"><object name="L" active="false"/><object name="R" active="false"/>
      <use template="Live/SkillEffects" name="Skills"><LiveStageSkillEffects badge="Badge" scoreLight="/L" tensionLight="/R"/></use></template>)");
    auto effects = root->GetBelow<LiveStageSkillEffects>();
    {
      World::Chart chart;
      chart.notes.push_back({});
      Live::Setup setup{.Chart = Read(chart), .Atk = 1, .Tension = 1};
      setup.Option.Displays = static_cast<int32_t>(displays);
      Live::Play play(std::move(setup));
      effects->Initialize(play);
      App::Frame(0.1);
      auto badges = [&] { return effects->GetAllBelow<SkillBadge>().size(); };
      auto light = [&](const char* name) { return root->FindChild(name)->IsActive(); };
      EXPECT_EQ(badges(), 0);
      // The numbers are effect and seconds: ScoreUp lasts until 5, DamageGuard until 3, and
      // ComboContinue has two charges and 3 seconds. With the tension display alone, DamageGuard
      // is the one that shows.
      play.Skills.Activate(LiveSkillType::ScoreUp, 10, 5);
      play.Skills.Activate(LiveSkillType::DamageGuard, 0, 3);
      play.Skills.Activate(LiveSkillType::ComboContinue, 2, 3);
      App::Frame(0.1);
      bool isAll = displays == Option::All;
      EXPECT_EQ(badges(), isAll ? 3 : 1);
      EXPECT_EQ(std::pair(light("L"), light("R")), std::pair(isAll, true));
      // At 4 seconds DamageGuard has ended and ScoreUp has not. ComboContinue is past its 3
      // seconds, but its unused charges keep its badge.
      play.Update(4, {});
      App::Frame(0.1);
      EXPECT_EQ(badges(), isAll ? 2 : 0);          // charges outlast their time
      EXPECT_EQ(std::pair(light("L"), light("R")), std::pair(isAll, false));
      // The effects were initialized with this play, so they are destroyed before it goes out of
      // scope.
      root->DestroyNow();
    }
    App::End();
  }
}

TEST(LaneKeys, PlayEveryKindOfNote) {
  using enum TouchPhase;
  LiveStage::Main::TouchScreen screen{{1136, 640}};
  LiveStage::Main::LaneKeys keys;
  // Reduces each touch to its lane from -3 to 3, its phase and the sign of its vertical movement,
  // so the test doesn't depend on pixels. S and L are the outer lanes, and Q gives no touch.
  auto frame = [&](std::vector<KeyEvent> events) {
    std::vector<std::tuple<int, TouchPhase, int>> seen;
    for (auto& touch : keys.AddTo({}, events, screen, 1 / 60.f))
      seen.emplace_back(std::lround(screen.ToLane(touch.position).x), touch.phase, touch.delta.y > 0 ? 1 : touch.delta.y < 0 ? -1 : 0);
    return seen;
  };
  EXPECT_THAT(
    frame({{.place = Key::S}, {.place = Key::L}, {.place = Key::Q}}), ElementsAre(std::tuple(-3, Began, 0), std::tuple(3, Began, 0)));
  EXPECT_THAT(frame({{.down = false, .place = Key::L}}), ElementsAre(std::tuple(-3, Moved, 1), std::tuple(3, Moved, 1)));  // flicks up
  // A repeated key starts no second touch. L was let go a frame ago, but its touch first moves
  // down and ends in the frame after, so that a downward flick is seen before the end.
  EXPECT_THAT(frame({{.repeated = true, .place = Key::S}}),
    ElementsAre(std::tuple(-3, Stationary, 0), std::tuple(3, Moved, -1)));  // and down when it is let go
  EXPECT_THAT(frame({}), ElementsAre(std::tuple(-3, Stationary, 0), std::tuple(3, Ended, 0)));
  EXPECT_THAT(frame({}), ElementsAre(std::tuple(-3, Stationary, 0)));
}

TEST(AlternateFade, GivesEachTwoSecondsOfSix) {
  App::Start({.stepped = true});
  auto make = [] { return Object::Create("Group")->Add<CanvasGroup>(); };
  auto first = make(), second = make();
  ovo::AlternateFade fade(*first, *second, 0.5f, 2);
  std::vector<std::pair<int, int>> seen;
  // Two seconds of standing and a fade of half a second on either side make turns of 3 seconds.
  // The samples after 2, 5, 8 and 11 seconds are 3 apart too, so they find the two groups in turn.
  for (int i = 0; i < 12; ++i) {
    App::Play(1);
    if (i % 3 == 1) seen.emplace_back(std::lround(first->Alpha()), std::lround(second->Alpha()));
  }
  EXPECT_THAT(seen, ElementsAre(std::pair(0, 1), std::pair(1, 0), std::pair(0, 1), std::pair(1, 0)));
  App::End();
}
