/*
 * Plays a live with an automatic player, packs it into replay data and plays that back, expecting
 * the same judgements and gauges. The fixture provides the cards and skills, Begin makes the
 * status of a live, and Run steps a play to its end, either with a player's fingers or with none,
 * when the touches come from the loaded status. Two more tests write bodies of each version byte
 * by byte and watch which files stay in the folder. Master data, player and options are global, so
 * a test builds on what was set before it.
 */
#include "OneSong.h"
#include "device/options/Option.h"
#include "live/log/ReplayManager.h"
#include "live/stage/AutoPlayer.h"
#include "player/Player.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// All that a live comes to: the notes as they were judged, in their order, and the three gauges.
struct Outcome {
  std::vector<std::pair<float, Evaluation>> notes;
  int32_t score = 0, combo = 0, tension = 0;
  bool operator==(const Outcome&) const = default;
};

struct ReplayTest : testing::Test, OneSong {
  // Skills that are paid for, run out and are used up: whatever depends on the moment shows.
  ReplayTest() {
    std::vector<LiveSkillMemberMaster> skills;
    // The place in this list gives the ids: ScoreFrenzy becomes skill 1 on card 1, TensionUp skill
    // 6 on card 6. ScoreFrenzy takes 20 tension while there is at least 250, so from 300 it could
    // be paid at 300, 280 and 260; at 240 it falls back to its weak effect of 5.
    std::vector<std::pair<LiveSkillType, std::vector<int32_t>>> kinds{{LiveSkillType::ScoreFrenzy, {250, 80, 5, 20}},
      {LiveSkillType::DamageGuard, {}}, {LiveSkillType::ComboContinue, {3}}, {LiveSkillType::EvaluationExpand, {}},
      {LiveSkillType::ScoreUpPerfect, {60}}, {LiveSkillType::TensionUp, {40}}};
    std::vector<CardMaster> cards;
    for (int id = 1; auto& [type, params] : kinds) {
      // 4.321 seconds are no whole number of frames at 30, 60 or 144 a second, so a skill runs out
      // between two frames. A playback that went by its own frames could then judge a note
      // differently.
      skills.push_back({.LiveMemberSkillId = id, .Type = static_cast<int32_t>(type), .Params = params, .Time = 4.321f});
      cards.push_back({.CardId = id, .LiveMemberSkillId = id, .CharacterId = 10 + id});
      ++id;
    }
    CardMaster::Provide(cards);
    LiveSkillMemberMaster::Provide(skills);
    Player::Instance().UserStatus.userId = 77;
  }

  std::shared_ptr<LiveStagePlayStatus> Begin(int64_t startTime = 1'700'000'000, int64_t playId = 5) {
    auto status = LiveStagePlayStatus::Record(ChartUtility::CreateChartId(musicId, Difficulty::Hard, ChartCategory::Normal), {}, 0,
      LivePlayMode::Normal, ConsumeResourceType::None, LiveSituation::Normal);
    std::vector<const CardMaster*> unit(9);
    // The index i + i / 2 puts cards 1 to 6 at the places 0, 1, 3, 4, 6 and 7. The places 2, 5 and
    // 8 stay null, so a unit with gaps has to survive the file too.
    for (size_t i = 0; i < 6; ++i) unit[i + i / 2] = CardMaster::GetByPK(static_cast<int64_t>(i) + 1);
    status->SetCardModel({unit, {{1, 2}, {2, 2}}});
    status->Tension = 300;
    status->Atk = 20'000;
    status->StartTime = startTime;
    status->PlayId = playId;
    status->StartedFromBeginning = true;
    return status;
  }

  // Without a player the fingers stay empty, and what is judged can come only from the play
  // itself. The limit of 200 seconds ends a run whose play is never over.
  static Outcome Run(Live::Play& play, int framesPerSecond, Live::AutoPlayer* player) {
    Outcome outcome;
    auto judged =
      play.OnJudged.Subscribe([&](const Live::Play::Judged& one) { outcome.notes.emplace_back(one.Note.Time, one.Evaluation); });
    Touches fingers;
    double step = 1.0 / framesPerSecond, time = 0;
    for (int frame = 1; !play.IsOver() && time < 200; ++frame) {
      // At 60 frames a second each fiftieth frame lasts 7/60, about 0.117 seconds, so that several
      // events fall into one step.
      time += frame % 50 ? step : step * 7;                                   // it stumbles, too
      // The player moves the fingers before the update, so that a touch meant for this moment is
      // in the frame that the play gets for it.
      if (player) player->Play(fingers, static_cast<float>(time));
      if (player && frame % 40 == 0) fingers.Down(7, {0, 5}, 0);              // a thumb beside the lanes
      if (player && frame % 40 == 9) fingers.Up(7, {0, 5}, 0);
      if (player && frame % 190 == 0) {                                       // held, with whatever is on the lanes
        play.Pause(fingers.NextFrame(static_cast<float>(step)));
        if (frame % 380 == 0) fingers.CancelAll();
        // The fingers go on by a frame whose touches are thrown away: the play doesn't learn what
        // happened to them in the pause. At frame 380 and its multiples they have all been
        // cancelled by then. The time stands still meanwhile, since the update below still uses
        // the value from before the pause.
        fingers.NextFrame(static_cast<float>(step));
        play.Resume();
      }
      play.Update(static_cast<float>(time), fingers.NextFrame(static_cast<float>(step)));
    }
    auto& root = play.RootModel;
    outcome.score = root.ScoreModel.CurrentScore();
    outcome.combo = root.ComboModel.MaxCombo();
    outcome.tension = root.HpModel.CurrentHp();
    return outcome;
  }
};

}

// At another speed of the screen, with other settings and the lanes the other way round it is the same live.
TEST_F(ReplayTest, PlaysBackExactly) {
  auto& watching = Option::Current().LiveStageReplay;
  for (bool isMirrored : {false, true}) {
    auto status = Begin();
    LiveStageOption option{.Mirror = isMirrored};
    Live::Play live(status->MakeSetup(option));
    // An accuracy of 0.6 makes a player who errs; the check below wants more than five of each of
    // the five judgements, or the comparison would prove little.
    Live::AutoPlayer player(live, 0.6f, 3);
    auto played = Run(live, 60, &player);
    auto& counts = live.RootModel.ComboModel.Evaluations();
    ASSERT_THAT(counts, testing::Each(testing::Gt(5)));
    auto file = ReplayManager::GetReplayData(*status, live);
    ASSERT_TRUE(file);
    auto body = ReplayManager::StripHeader(*file);
    ASSERT_TRUE(body);
    auto about = ReplayManager::LoadReplayInformation(*body);
    ASSERT_TRUE(about);
    EXPECT_EQ(std::tuple(about->playId, about->musicId, about->difficulty, about->score, about->combo, about->startTime),
      std::tuple(5, musicId, 3, played.score, played.combo, 1'700'000'000));

    // Together with the outer loop this covers playback in the same lanes and in mirrored ones,
    // for both kinds of recording.
    for (auto [isMirror, speed, rate] : {std::tuple(false, 10, 60), {true, 45, 30}, {true, 1, 144}}) {
      SCOPED_TRACE(testing::Message() << isMirrored << isMirror << " at " << rate);
      watching.Mirror = isMirror;
      watching.Speed = speed;
      auto replay = std::make_shared<LiveStagePlayStatus>();
      replay->Situation = LiveSituation::Replay;
      ASSERT_TRUE(ReplayManager::LoadReplay(*body, *replay));
      EXPECT_EQ(replay->LeaderCardId, 2);
      Live::Play again(replay->MakeSetup(watching));
      auto seen = Run(again, rate, nullptr);
      EXPECT_EQ(seen.notes, played.notes);
      EXPECT_EQ(std::tuple(seen.score, seen.combo, seen.tension), std::tuple(played.score, played.combo, played.tension));
    }
  }
}

// Bodies of every version, and those that are cut short.
TEST_F(ReplayTest, ReadsOldAndRefusesDamagedBodies) {
  auto body = [&](uint64_t version) {
    ByteWriter writer;
    // The top bit marks a body that begins with its version. Version 1 has no such word and begins
    // with the play id, whose top bit is clear for a positive id like 5.
    if (version > 1) writer.Write(uint64_t{1} << 63 | version);
    writer.Write(int64_t{5});
    writer.Write(1000);
    writer.Write(20);
    writer.Write(uint8_t{3 << 3 | 2});
    writer.Write(int64_t{1'700'000'000});
    if (version == 1)
      writer.Write(static_cast<int32_t>(ChartUtility::CreateChartId(musicId, Difficulty::Hard, ChartCategory::GalaliveNewSong)));
    else {
      writer.Write(musicId);
      writer.Write(uint8_t{3});
      writer.Write(true);
    }
    writer.Write(uint8_t{1});
    writer.Write(uint8_t{1});
    writer.Write(uint8_t{12 << 2 | 1});
    writer.Write(uint16_t{900});
    // Versions 1 and 2 hold nine card ids, 1 to 9. Version 3 adds nine more, all 6 here, which is
    // why its leader is expected to be card 6 and that of the older ones card 1.
    for (int i = 0; i < (version > 2 ? 18 : 9); ++i) writer.Write(static_cast<uint16_t>(i < 9 ? i + 1 : 6));
    writer.Write(uint16_t{300});
    writer.Write(2000);
    writer.Write(1.5f);
    writer.Write(uint8_t{1});
    // The finger id sits above the four low bits: 12 << 4 | 1 is 193, and 12 is read back.
    writer.Write(uint8_t{12 << 4 | 1});
    writer.Write(2.f);
    writer.Write(-0.25f);
    writer.Write(uint32_t{0});
    writer.Write(uint16_t{0});
    return writer.data;
  };
  for (uint64_t version : {1, 2, 3}) {
    SCOPED_TRACE(version);
    auto data = body(version);
    LiveStagePlayStatus status;
    ASSERT_TRUE(ReplayManager::LoadReplay(data, status));
    EXPECT_EQ(ReplayManager::LoadReplayInformation(data)->musicId, musicId);
    EXPECT_EQ(status.LeaderCardId, version > 2 ? 6 : 1);
    EXPECT_EQ(status.CardModel.UnitCardMasterList[6], nullptr);               // there is no such card any more
    EXPECT_EQ(status.CharacterDressList.at(0).characterSubId, 1);
    ASSERT_EQ(status.Frames.size(), 1u);
    auto touch = status.Frames[0].Touches[0];
    // Version 1 keeps x as it was written, while the later ones store it with the opposite sign: 2
    // is read as -2.
    EXPECT_EQ(std::tuple(touch.fingerId, touch.position.x, touch.position.y), std::tuple(12, version > 1 ? -2.f : 2.f, -0.25f));
    for (size_t size = 0; size + 1 < data.size(); ++size)
      ASSERT_FALSE(ReplayManager::LoadReplay(ByteView(data).first(size), status)) << size;
  }
  LiveStagePlayStatus status;
  EXPECT_FALSE(ReplayManager::LoadReplay(body(4), status));
  EXPECT_FALSE(ReplayManager::LoadReplayInformation(body(4)));
}

// The newest ones stay, with the favourite; those of another account go; old names become new ones.
TEST_F(ReplayTest, KeepsTheFolderInOrder) {
  auto directory = ReplayManager::GetReplayFileDir();
  auto names = [&] { return Files::List(directory); };
  auto save = [&](int64_t startTime, int64_t playId) {
    auto status = Begin(startTime, playId);
    Live::Play play(status->MakeSetup({}));
    ReplayManager::SaveReplay(*status, play);
  };
  SystemConfigMaster::Provide(
    {{.Type = static_cast<int32_t>(ConfigType::Definition), .Id = static_cast<int32_t>(ConfigDefinition::MaxReplayNum), .Value = "2"}});
  Player::Instance().UserStatus.favoriteReplayStartTime = 900;
  // The newest are found by start time and not by the order of saving: 1100 comes last and still
  // has to go, because 1200 and 1300 are newer. The favourite 900 stays in addition to the two
  // allowed.
  for (int64_t time : {900, 1200, 1000, 1300, 1100}) save(time, time / 100);
  // The names are sorted as text, so 900 comes after 1300.
  EXPECT_THAT(names(), ElementsAre("1200-12.enc", "1300-13.enc", "900-9.enc"));

  Files::Move(directory + "1200-12.enc", directory + "12.enc");
  // Nothing can be read from this one, so it gets no new name, and it also outlasts the change of
  // account below.
  Files::Write(directory + "8.enc", "damaged");
  ReplayManager::RenameOldFiles();
  EXPECT_THAT(names(), ElementsAre("1200-12.enc", "1300-13.enc", "8.enc", "900-9.enc"));

  Player::Instance().UserStatus.userId = 78;
  EXPECT_THAT(ReplayManager::GetReplayFilePathList(), IsEmpty());
  EXPECT_THAT(names(), ElementsAre("8.enc"));

  // What doesn't fit into a file is not written at all.
  auto status = Begin();
  // The tension is stored in 16 bits, which end at 65535.
  status->Tension = 70'000;
  Live::Play play(status->MakeSetup({}));
  EXPECT_FALSE(ReplayManager::GetReplayData(*status, play));
}
