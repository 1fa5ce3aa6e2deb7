// Between the count-in and the celebration no memory is asked for: whoever plays would feel the frame that waits for it.
#include "OneSong.h"
#include "engine/draw/Picture.h"
#include "engine/scene/graphics/Canvas.h"
#include "live/backdrop/LiveSdPositionMaster.h"
#include "live/backdrop/LiveStageSkeletonManager.h"
#include "live/scene/DirectLive.h"
#include "live/scene/LiveStageManager.h"
#include "live/stage/AutoPlayer.h"
#include <gtest/gtest.h>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#include <sanitizer/common_interface_defs.h>

namespace {

// Thread-local, so requests that other threads make while a frame runs are not counted: they find
// their own copy false.
thread_local bool isWatching = false;
int asked = 0;

// The sanitizer calls this on the thread that asks for memory. The exchange switches the watch off
// while a request is handled, because printing a stack may itself ask for memory and would come
// back in here. The first three requests are printed, later ones are only counted.
void OnAsked(const volatile void*, size_t) {
  if (!std::exchange(isWatching, false)) return;
  if (++asked <= 3) __sanitizer_print_stack_trace();          // here is who did it
  isWatching = true;
}

// Nine idols dance, flash up with every kind of skill, and talk.
struct MemoryTest : testing::Test, OneSong {
  // OneSong's constructor has already run, so the folder exists, and tables it left empty are
  // filled here. One id from 1 to 12 ties a skill, a card, a character and a voice together.
  MemoryTest() {
    WriteMusic();
    std::vector<LiveSkillMemberMaster> skills;
    std::vector<CardMaster> cards;
    std::vector<CharacterClientMaster> looks;
    std::vector<CharacterVoiceMaster> voices;
    constexpr int types[]{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
    for (int id : types) {
      std::vector<int32_t> params(8, 30);
      if (id == static_cast<int>(LiveSkillType::Multiple)) params = {2, 7};
      skills.push_back({.LiveMemberSkillId = id, .SkillName = "きらめきのハーモニー", .Type = id, .Params = params, .Time = 5});
      cards.push_back({.CardId = id, .LiveMemberSkillId = id, .CharacterId = id, .FacialImageId = id});
      looks.push_back({.CharacterId = id, .StageColor = "#ff88cc"});
      voices.push_back({.CharacterVoiceId = id,
        .CharacterId = id,
        .Type = static_cast<int32_t>(CharacterVoiceType::LiveSkill),
        .CueSheetName = "voices",
        .FileName = "word"});
    }
    LiveSkillMemberMaster::Provide(skills);
    CardMaster::Provide(cards);
    CharacterClientMaster::Provide(looks);
    CharacterVoiceMaster::Provide(voices);
    LiveDialogMaster::Provide({{.DialogId = 1, .CharacterVoiceIdString = "1,2,2,1"}});
    LiveSdPositionMaster::Provide({});
    WriteCueSheet({{"word", "world/sound/effects/appear.opus"}}, folder + "device/download/voices.acb");

    auto picture = EncodePng(Picture(16, 16));
    for (auto& skill : LiveSkillMemberMaster::Load())
      for (auto& name : {skill.GetCutinSkillNameFileName(true), skill.GetCutinSkillNameFileName(false), skill.GetSkillCutinBaseFileName()})
        Put(name, picture);
    Put("unit_cutin_30.png", picture);
    Put("M001_set.jpg", picture);
    // The names jump and idle must be among the animations of skeletonMotion_M001 below.
    Put("M001.json",
      AsBytes(
        R"({"Data":[{"Type":97,"Time":4},{"Time":12,"Name":"jump","Loop":true},{"Type":98,"Time":30},{"Time":40,"Name":"idle","Loop":true},{"Type":99,"Time":60}]})"));
    for (int id : types) {
      Put(fmt::format("leader_bonus_cutin_{:05}.png", id), picture);
      Put(fmt::format("card_chara_{:05}.png", id), picture);
      Put(fmt::format("livedialog_name_{:02}.png", id), picture);
      for (auto name : {fmt::format("skeleton_{:02}", id), fmt::format("skeleton_att_0000_{:02}", id)}) {
        Put(name + ".enc", picture);
        // The region "body" is the path that the skeleton's attachment asks for below, and the
        // page size is that of the 16 by 16 picture.
        Put(name + ".atlas.enc", AsBytes("\n" + name + ".png\nsize: 16,16\nbody\n  xy: 0,0\n  size: 16,16\n  orig: 16,16\n"));
        Put(name + ".json.enc",
          AsBytes(
            R"({"bones":[{"name":"root"}],"slots":[{"name":"body","bone":"root","attachment":"on"}],"skins":{"00":{"body":{"on":{"path":"body","width":100,"height":100}}}}})"));
      }
    }
    Put("skeletonMotion_M001.enc",
      AsBytes(R"({"idle":{},"live_start":{},"jump":{"bones":{"root":{"translate":[{"x":0,"y":100},{"time":1,"x":0,"y":0}]}}}})"));
  }
  // Runs before OneSong's destructor deletes the folder. The member is static and would otherwise
  // carry this live into the next test.
  ~MemoryTest() override { LiveStageManager::direct = {}; }

  void Put(std::string name, ByteView data) {                  // texts are packed, pictures are not
    if (!name.ends_with(".enc") || name.find('_') != name.npos) name = GameUtility::ConvertToNewEncFileName(name);
    // 0x89 is the first byte of a PNG. The content decides, not the name, since M001_set.jpg holds
    // a PNG too; data must therefore have at least one byte.
    Write(name, *Orrery::Crypt::Manager::Encrypt(data, data[0] != 0x89, Orrery::Crypt::EncVersion::Ver2));
  }
};

}

// Whether all is hit or much goes wrong.
TEST_F(MemoryTest, NobodyWaitsForItInALive) {
  // Static, because the hooks stay for the rest of the process and a repeated run must not add
  // them again.
  static bool isInstalled = __sanitizer_install_malloc_and_free_hooks(OnAsked, [](const volatile void*) {});
  ASSERT_TRUE(isInstalled);
  LiveMusicMaster::GetByPK(musicId)->UpdateLiveBackgroundMode(LiveBackgroundMode::SD);
  for (auto cue : {"Hold", "Empty", "FullPerfect"}) SoundManager::Instance().PlaySE(cue);       // missing here, which is told once
  for (float accuracy : {0.6f, 1.f}) {
    SCOPED_TRACE(accuracy);
    program.GetWindow().Fingers() = {};
    // In the second round the first live may still be current, so the wait below ends only when
    // another one has taken its place.
    auto before = Live::Play::Current();
    ASSERT_TRUE(DirectLive::Start(musicId, 3));
    ASSERT_TRUE(App::PlayUntil([&] {
      auto time = SoundManager::Instance().Time();                     // the song before may still be heard
      return Live::Play::Current() && Live::Play::Current() != before && time > 0 && time < 1;
    }));
    auto& play = *Live::Play::Current();
    ASSERT_EQ(ObjectWorld::Find<LiveStageSkeletonManager>()->CharaList().size(), 9u);
    auto cutins = ObjectWorld::Find<LiveStage::Main::LiveStageCutinManager>();
    Live::AutoPlayer player(play, accuracy);
    bool haveTalked = false;
    // Loading and starting may ask for memory; what counts begins with the loop.
    asked = 0;
    while (!play.IsOver()) {
      // Touches are made for the moment the coming frame reaches, 1/30 second ahead, and before
      // the watch is on, so that the player's own requests are not blamed on the frame.
      player.Play(program.GetWindow().Fingers(), play.Time() + 1 / 30.f);
      isWatching = true;
      App::Frame(1 / 30.);
      Drawing::Build().Finish();
      isWatching = false;
      if (play.Time() < 0.5) asked = 0;          // the song's file is looked over when it begins
      haveTalked |= cutins->IsPlayingDialog();
    }
    EXPECT_EQ(asked, 0);
    // A round that showed no dialog at full accuracy would have measured too little, so it fails
    // even when nothing was asked for.
    EXPECT_EQ(haveTalked, accuracy == 1);
    EXPECT_EQ(play.RootModel.ComboModel.IsFullPerfect(), accuracy == 1);
  }
}

#endif
