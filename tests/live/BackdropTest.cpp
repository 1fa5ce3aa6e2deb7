/*
 * Builds the stages behind a live from their layouts, moves the engine's clock by hand and checks
 * what is then lit, drawn or standing. The tests on the fixture share a stepped engine and a
 * temporary folder in the place of the device's storage, and they drive asynchronous work by
 * playing frames until its task is done. The plain tests need neither: they ask the spectrum's
 * arithmetic, a whole played Stage or the dialog's master data directly. Master data has to be
 * provided before a stage that reads it is built.
 */
#include "Stage.h"
#include "engine/App.h"
#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "live/backdrop/LiveSdPositionMaster.h"
#include "live/backdrop/LiveStageLightManager.h"
#include "live/backdrop/PictureModes.h"
#include "live/backdrop/SdStage.h"
#include "live/cutins/LiveStageCutinDialog.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include <gmock/gmock.h>

using namespace LiveStage::Main;
using testing::ElementsAre;

namespace {

// A test gets a folder of its own, so files written by one are not found by the next. The
// destructor takes things down in the reverse order: the paths first, then the files under them,
// and the engine last.
struct BackdropTest : testing::Test {
  BackdropTest() {
    App::Start({.stepped = true});
    Layouts::AddFolder("src");
    // mkdtemp writes the name it chose over the six X, so this has to be a writable array and not
    // a pointer to a literal. The slash added behind it lets the paths below be joined by plain
    // concatenation.
    char name[] = "/tmp/pomoro-backdrop-XXXXXX";
    folder = std::string(mkdtemp(name)) + "/";
    // The constructor returns only when the paths stand, since the tests write below them at once.
    // No frame is played for it: the loop finishes the pool's work until the task is done.
    auto ready = OvoSystem::Resource::LocalPath::Initialize(folder + "device", folder, "");
    while (!ready.IsDone()) Scheduler::FinishPool();
  }
  ~BackdropTest() override {
    OvoSystem::Resource::LocalPath::Reset();
    Files::DeleteDirectory(folder);
    App::End();
  }
  // ASSERT_TRUE leaves only this function. A task that does not end marks the test as failed, but
  // the caller goes on with the line after Finish.
  static void Finish(Task<>& task) {
    ASSERT_TRUE(App::PlayUntil([&] { return task.IsDone(); }));
  }
  std::string folder;
};

}

TEST(Spectrum, FansOutToBothSides) {
  std::vector<int> places;
  // Odd numbers go to the right and even ones to the left: 3 gives 2, 4 gives -2, 5 gives 3.
  // Neighbours in the spectrum therefore lie on opposite sides of the middle.
  for (int i = 0; i < 6; ++i) places.push_back(LiveStageSpectrum::AlternatingIndex(i));
  EXPECT_THAT(places, ElementsAre(0, 1, -1, 2, -2, 3));
  // A very quiet band falls below zero, so whoever draws it has to expect a negative part.
  EXPECT_LT(LiveStageSpectrum::PartOf(0.03f, false), 0);
  EXPECT_NEAR(LiveStageSpectrum::PartOf(1, false), 1 / 3.f, 1e-5f);
  EXPECT_LT(LiveStageSpectrum::PartOf(1, true), LiveStageSpectrum::PartOf(1, false));           // the chorus cuts more sharply
  // At 1 the chorus lies lower than the verse and at 1000 higher, so the two curves cross
  // somewhere between.
  EXPECT_GT(LiveStageSpectrum::PartOf(1000, true), LiveStageSpectrum::PartOf(1000, false));
}

// Pair after pair comes on, the right side as the left one's mirror image. The end leaves them as they are, the stars' fall dark.
TEST_F(BackdropTest, LightsComeOnInPairs) {
  auto stage = Layouts::Create("Live/Mode/CoopLive");
  stage->FindBelow("Team")->SetActive(false);    // it comes later
  auto lights = stage->GetBelow<LiveStageLightManager>();
  lights->Initialize();
  auto& group = lights->LightGroups()[0];
  // Counts the burning lamps of each side, the left one first. {1, 1} is one pair, and unequal
  // numbers would mean that the sides have come apart.
  auto lit = [&] {
    std::vector<size_t> counts;
    for (auto& side : group.Lights)
      counts.push_back(static_cast<size_t>(std::ranges::count_if(side, [](auto& light) { return light->Host().IsActive(); })));
    return counts;
  };
  ASSERT_EQ(group.Lights[1].size(), static_cast<size_t>(group.lightNum));
  EXPECT_THAT(lit(), ElementsAre(0, 0));
  lights->Play();
  EXPECT_THAT(lit(), ElementsAre(1, 1));
  // The first pair comes with Play and the second after one interval. One and a half lies midway
  // between the second and the third, so a small error in the clock cannot change the count.
  App::Play(group.interval * 1.5);
  EXPECT_THAT(lit(), ElementsAre(2, 2));
  // Takes a point 100 up each lamp's own axis in place of its origin, so a lamp that stands in the
  // right spot but leans the wrong way is noticed too.
  auto left = group.Lights[0][0]->Host().ToWorld({0, 100, 0}), right = group.Lights[1][0]->Host().ToWorld({0, 100, 0});
  EXPECT_NEAR(left.x, -right.x, 0.1f);
  EXPECT_NEAR(left.y, right.y, 0.1f);
  lights->Stop(false);
  // Two more intervals would bring further pairs if the sequence still ran after Stop.
  App::Play(group.interval * 2);
  EXPECT_THAT(lit(), ElementsAre(2, 2));
  EXPECT_FALSE(group.Lights[0][0]->IsPlaying());
  lights->Stop(true);
  EXPECT_THAT(lit(), ElementsAre(0, 0));
  EXPECT_FALSE(group.flare->IsActive());
}

// The glow belongs to the chorus that runs, and a pause changes nothing.
TEST_F(BackdropTest, TheChorusShinesAndFades) {
  LiveStage::PauseModel pause;
  auto stage = Layouts::Create("Live/Mode/SD");
  // The mode's own manager is switched off, so that the chorus follows the calls below and nothing
  // else.
  stage->Get<LiveStageSDModeManager>()->SetEnabled(false);
  auto chorus = stage->GetBelow<LiveStageSabiManager>();
  auto glow = stage->FindChild("Sabi/Glow")->Get<LightPlate>();
  auto grid = stage->FindChild("Dark/Grid")->Get<LightPlate>();
  stage->FindChild("Dark")->SetActive(true);
  // Read before Initialize and the fades touch the grid: the last line compares with what the
  // layout gave it.
  float gridAlpha = grid->color.a;
  LiveStageModeModel model{.PauseModel = &pause, .LiveColor = LiveColor::Black, .MusicIdStr = "M007"};

  model.Option.Effects = 0;                      // the player does not want it
  chorus->Initialize(model, *stage, *grid);
  chorus->StartSabi();
  EXPECT_FALSE(chorus->IsSabi());

  // The same manager is initialized a second time, now with the effect wanted. It must take the
  // new options and not keep the refusal from before.
  model.Option.Effects = static_cast<int32_t>(LiveStageOption::Effect::Live);
  chorus->Initialize(model, *stage, *grid);
  chorus->StartSabi();
  App::Play(0.5);
  EXPECT_TRUE(glow->IsActive());
  EXPECT_FALSE(grid->IsActive());
  EXPECT_GT(glow->color.a, 0);
  chorus->StopSabi();
  // Half a second is only part of the fade, so the pause falls into the middle of it. The alpha is
  // then compared exactly, because nothing may move it while the pause lasts.
  App::Play(0.5);
  pause.SetPause(true);
  float standing = glow->color.a;
  App::Play(3);
  EXPECT_EQ(glow->color.a, standing);
  pause.SetPause(false);
  // A chorus that starts during the fade has to cancel it. Otherwise the end of the old fade would
  // switch off the glow and bring back the grid while the new chorus runs.
  chorus->StartSabi();
  App::Play(3);                                  // longer than the fade would have lasted
  EXPECT_TRUE(glow->IsActive());
  EXPECT_FALSE(grid->IsActive());
  chorus->StopSabi();
  App::Play(3);
  EXPECT_FALSE(glow->IsActive());
  EXPECT_NEAR(grid->color.a, gridAlpha, 1e-4f);
}

// Notes set something off on the dancers' stage, and nowhere else.
TEST(TriggerEffects, BelongToTheDancersStage) {
  // With 192 ticks a measure at tempo 120 a beat lasts half a second, so the note is due at second
  // 2 and has been judged when PlayUntil(3) returns, although no finger touches it.
  World::Chart chart{192, {{.tick = 4 * beat, .trigger = 7}}};
  for (auto mode : {LiveBackgroundMode::SD, LiveBackgroundMode::Light}) {
    Stage stage({.Mode = mode, .Chart = Read(chart), .Atk = 1, .Tension = 1});
    // Tells "nothing was judged" from the 0 that a note carries where its effect is left out.
    int32_t heard = -1;
    auto link = stage.play.OnJudged.Subscribe([&](auto& judged) { heard = judged.Note.TriggerEffectId; });
    stage.PlayUntil(3);
    EXPECT_EQ(heard, mode == LiveBackgroundMode::SD ? 7 : 0);
    // The list of the effects keeps the 7 in both modes; only the judged note loses its number on
    // the stage of lights.
    EXPECT_THAT(stage.play.Notes.TriggerEffectIds(), ElementsAre(7));
  }
}

// Missing files leave a stage without somebody, or a still image: never a live that does not begin.
TEST_F(BackdropTest, EveryModeBeginsWithoutItsFiles) {
  LiveStage::PauseModel pause;
  LiveMusicMaster::Provide({{.MusicId = 7, .Bpm = 120}});
  CharacterClientMaster::Provide({{.CharacterId = 1}});
  LiveSdPositionMaster::Provide({});
  auto status = LiveStagePlayStatus::Record(ChartUtility::CreateChartId(7, Difficulty::Easy, ChartCategory::Normal), {}, 0,
    LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal);
  // Character 2 is not in the master data above, and the table of positions is empty for both. The
  // modes have to cope with a dancer nobody knows as well as with missing files.
  for (int id : {1, 2}) status->CharacterDressList.emplace_back().SetData(id, 0, id, 0);
  auto parent = Object::Create("Backdrop");
  for (auto mode : {LiveBackgroundMode::MV, LiveBackgroundMode::SD, LiveBackgroundMode::Light}) {
    auto& manager = LiveStageModeBase::Create(mode, *parent);
    auto ready = manager.InitializeAsync({.PauseModel = &pause, .MusicIdStr = "M007"}, {});
    Finish(ready);
    manager.Play();
    manager.SetMusic(1, 1);
    // Some frames are played after Play and SetMusic, as a missing part may be touched only when
    // the stage is updated.
    App::Play(0.1);
    // Without its video the mode must have put a hall in its place, which is where the still
    // picture is shown.
    if (auto video = dynamic_cast<LiveStageMVModeManager*>(&manager)) EXPECT_TRUE(video->GetBelow<Hall>());
  }
  // Builds the dancers once more without the mode around them. The task has to end with an empty
  // list, not wait for models that do not come.
  auto dancers = Layouts::Create("Live/Mode/SD", parent)->GetBelow<LiveStageSkeletonManager>();
  auto building = dancers->InitializeAsync("M007", LiveColor::Black, {}, false);
  Finish(building);
  EXPECT_TRUE(dancers->CharaList().empty());
}

// Places 1 and 2, 3 and 4 and so on lie opposite each other; of an odd number the last one leads, of an even one the first.
TEST_F(BackdropTest, TwinsStandOppositeEachOther) {
  // This character takes two places: a unit of nobody else already fills two.
  constexpr int twins = 48;
  // Twins count as two bodies: {1, twins, 2, 3} makes five, so the leader 1 goes to the last place
  // and the twins get the pair 1 and 2. A member named twice stands once: {1, 1, twins, twins}
  // gives three bodies. The last unit would make thirteen, of whom twelve stand: 11 drops out, and
  // the twins move up to the pair 3 and 4.
  for (auto& [members, places] : std::vector<std::pair<std::vector<int>, std::vector<int>>>{{{1, 2, 3}, {2, 3, 1}}, {{1, 2}, {1, 2}},
         {{twins}, {twins, twins}}, {{twins, 1}, {twins, twins, 1}}, {{1, twins, 2, 3}, {twins, twins, 2, 3, 1}},
         {{1, 2, twins}, {1, 2, twins, twins}}, {{1, 1, twins, twins}, {twins, twins, 1}},
         {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, twins}, {1, 2, twins, twins, 3, 4, 5, 6, 7, 8, 9, 10}}}) {
    std::vector<CardMaster> cards;
    for (int member : members) cards.push_back({.CharacterId = member});
    LiveStagePlayStatus status;
    // The unit points into cards, so the addresses are taken only when the vector has stopped
    // growing. A later push_back could move the cards and leave the pointers dangling.
    for (auto& card : cards) status.CardModel.UnitCardMasterList.push_back(&card);
    status.LineUpUnit();
    std::vector<int> standing, second;
    for (auto& dress : status.CharacterDressList) {
      // Places are numbered from 1 without a gap, in the order of the list.
      EXPECT_EQ(dress.position, std::ssize(standing) + 1);
      standing.push_back(static_cast<int>(dress.characterId));
      // A sub id other than zero marks the second body of the twins, so it should turn up once
      // where there are twins and otherwise not at all.
      if (dress.characterSubId) second.push_back(static_cast<int>(dress.characterId));
    }
    EXPECT_EQ(standing, places);
    // The parentheses matter: they give a length and a value, so the comparison yields one entry
    // or none. Braces would make a list of two numbers.
    EXPECT_EQ(second, std::vector<int>(std::ranges::count(members, twins) > 0, twins));
  }
}

// A story sings where it plays: there are neither lamps nor a crowd.
TEST_F(BackdropTest, NobodyWavesInAStory) {
  LiveStage::PauseModel pause;
  // Builds a hall for the situation, draws it into a list of its own and counts the vertices on
  // the hall's sorting order. What is left out shows as a smaller count, with no look at pixels.
  auto drawn = [&](LiveSituation situation) {
    auto& manager = LiveStageModeBase::Create(LiveBackgroundMode::Light, *Object::Create("Backdrop"));
    auto ready = manager.InitializeAsync({.PauseModel = &pause, .Situation = situation, .MusicIdStr = "M007"}, {});
    Finish(ready);
    auto hall = manager.GetBelow<Hall>();
    DrawList list;
    list.SetCamera({});
    hall->Draw(list);
    return list.At(hall->sortingOrder).VertexCount();
  };
  EXPECT_EQ(drawn(LiveSituation::Advlive), 8u);  // the picture, and the shade in its corners
  EXPECT_GT(drawn(LiveSituation::Normal), 100u);
}

// Each song of a medley brings its own picture.
TEST_F(BackdropTest, AMedleyChangesItsPicture) {
  using namespace Orrery::Crypt;
  // The width tells the songs apart: 16 for the first picture, 32 for the second. Names and
  // contents are encrypted like downloaded files, so loading takes its usual way. The data is PNG
  // under a name in jpg, so the content must decide how it is read.
  for (int song : {1, 2})
    for (auto kind : {"", "_set"}) {
      auto name = Manager::ConvertToNewEncFileName(fmt::format("M{:03}{}.jpg", song, kind));
      Files::Write(folder + "device/download/" + name, *Manager::Encrypt(EncodePng(Picture(16 * song, 16)), false, EncVersion::Ver2));
    }
  LiveStage::PauseModel pause;
  using enum LiveBackgroundMode;
  for (auto mode : {Light, MV, SD}) {            // the video is missing: its picture stands for it
    auto& manager = LiveStageModeBase::Create(mode, *Object::Create("Backdrop"));
    auto first = manager.InitializeAsync({.PauseModel = &pause, .MusicIdStr = "M001", .IsMedley = true}, {});
    Finish(first);
    // A reference to the stage's own pointer: after the change of songs it reads the picture held
    // then. The hall is looked for among inactive objects too, since a mode may have it switched
    // off.
    auto& picture = mode == SD ? manager.GetBelow<StageGround>()->Picture() : manager.GetBelow<Hall>(InactiveToo)->Picture();
    EXPECT_EQ(picture->Width(), 16);
    // Cast to a reference, so a mode that cannot play medleys throws std::bad_cast here.
    auto next = dynamic_cast<IMedleyMode&>(manager).PrepareForNextMedleyMusicAsync("M002", 30, {});
    Finish(next);
    EXPECT_EQ(picture->Width(), 32);
  }
}

// Plays a dialog of three lines, the second speaker having two in a row, and looks at the
// right-hand figure by the clock. Its upper background is on while it speaks and off while it
// listens.
TEST_F(BackdropTest, TwoTalkAcrossTheLane) {
  auto dialog = Layouts::Create<LiveStageCutinDialog>("Live/Dialog");
  auto line = [](int32_t id, float seconds) {
    return DialogCharaData{.CharacterId = id, .voiceLength = seconds, .Rarity = Rarity::Birthday};
  };
  DialogData data{.CharaDatas = {line(1, 2), line(2, 3), line(2, 2.5f)}};
  data.LongSlideDuration = LiveStageCutinDialog::DurationOf(data.CharaDatas);
  // The voices last 2 + 3 + 2.5 = 7.5 seconds; the other 3.1 go to what surrounds them.
  EXPECT_NEAR(data.LongSlideDuration, 10.6f, 1e-4f);

  auto right = dialog->Host().FindChild("Right")->Get<DialogChara>();
  dialog->Play(data, {});
  // The first voice lasts 2 seconds, yet at 2.4 the other figure still listens, because the slide
  // does not begin with the voice. At 3.4 the second line is running.
  App::Play(2.4);
  EXPECT_FALSE(right->UpperBackground->IsActive());              // she listens
  App::Play(1);
  EXPECT_TRUE(right->UpperBackground->IsActive());
  EXPECT_NEAR(right->CharaParent->Scale().x, 0.9f, 0.01f);

  // Stopped, it leaves at once and for good.
  dialog->Stop();
  // Stopped at 3.4 of 10.6 seconds, most of the sequence was still to come. The extra second would
  // show a leftover step switching the dialog on again.
  App::Play(1);
  EXPECT_FALSE(dialog->IsPlaying());
  EXPECT_FALSE(dialog->Host().IsActive());
}

// A dialog fits a unit when each of its voices exists and the character of each is in the unit.
// Voice 5 belongs to character 1 and voice 6 to character 2. A voice may come twice, and an empty
// place in the unit is passed over.
TEST(LiveDialog, WantsEverybodyWhoSpeaks) {
  CharacterVoiceMaster::Provide(
    {{.CharacterVoiceId = 5, .CharacterId = 1, .CueSheetName = "talk"}, {.CharacterVoiceId = 6, .CharacterId = 2}});
  CardMaster first{.CardId = 1, .CharacterId = 1}, second{.CardId = 2, .CharacterId = 2};
  auto has = [&](std::string lines, std::vector<const CardMaster*> unit) {
    return LiveDialogMaster{.CharacterVoiceIdString = std::move(lines)}.IsSatisfy(unit);
  };
  EXPECT_TRUE(has("5,6,5", {&first, nullptr, &second}));
  EXPECT_FALSE(has("5,6", {&first}));
  EXPECT_FALSE(has("5,7", {&first, &second}));             // a line that there is not
  // Only voice 5 names a cue sheet, so the empty one of voice 6 must not take its place.
  EXPECT_EQ((LiveDialogMaster{.CharacterVoiceIdString = "5,6"}.CueSheetName()), "talk");
}
