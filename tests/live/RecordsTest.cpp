/*
 * Checks what is kept and computed around a live: records and ratings, chart ids and borders, a
 * unit's attack, interrupted lives, chart rules, situations and calibration. Most tests start from
 * one small set of tables that the Songs fixture provides, and some replace a table midway to move
 * a limit. Records, the player's units, the kept live and the situation rules sit in shared
 * instances, so the order of calls within a test matters.
 */
#include "Stage.h"
#include "live/stage/Calibration.h"
#include "live/stage/ChartRegulationChecker.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/view/ChartLook.h"
#include "player/Player.h"
#include "storage/crypt/Manager.h"
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include <gmock/gmock.h>
#include <numeric>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Song 7 is the one with charts: difficulty 4 has 300 notes and full rewards, difficulty 5 has a
// level written as a star. Song 1234 has only its table row. The records are cleared because their
// repository outlives a single test.
struct Songs : testing::Test, CardTables {
  Songs() {
    // Ratings have two decimals; at most 3 above the level.
    SystemConfigMaster::Provide(
      {{.Type = 5, .Id = 1, .Value = "100"}, {.Type = 6, .Id = 11, .Value = "3"}, {.Type = 6, .Id = 10, .Value = "50"},
        {.Type = 6, .Id = 13, .Value = "100000,200000,300000"}, {.Type = 6, .Id = 14, .Value = "50,80,100"}});
    LiveMusicMaster::Provide({{.MusicId = 7,
                                .MusicName = "花の歌",
                                .ArtistId = 3,
                                .Type = 1,
                                .Length = 120,
                                .Bpm = 120,
                                .Acb = "song7",
                                .SdDefaultColor = -1,
                                .PreviewOffset = 64},
      {.MusicId = 1234, .ArtistName = "月", .MvSize = 5, .SdDefaultColor = 0}});
    LiveMusicDifficultyMaster::Provide(
      {{.MusicId = 7, .Difficulty = 4, .Level = 12, .Notes = 300}, {.MusicId = 7, .Difficulty = 5, .Level = 15, .LevelString = "★"}});
    LiveArtistMaster::Provide({{.ArtistId = 3, .ArtistName = "星組", .SortId = 8}});
    std::vector<LiveRewardMaster> rewards;
    // Ranks 1 to 4 are C, B, A and S. Score borders go from 100,000 to 400,000, combo borders are
    // 75, 150, 225 and 300, so the last one equals the number of notes.
    for (int rank = 1; rank <= 4; ++rank) {
      rewards.push_back({.MusicId = 7, .Difficulty = 4, .AchieveType = 0, .Rank = rank, .Border = rank * 100'000});
      rewards.push_back({.MusicId = 7, .Difficulty = 4, .AchieveType = 1, .Rank = rank, .Border = rank * 75});
    }
    LiveRewardMaster::Provide(rewards);
    LiveRecordRepository::Instance().Clear();
  }
  // Stores a record for song 7, difficulty 4, and then builds a new model, which shows the
  // repository as it is at that moment. The record stays for the calls that follow.
  LiveRecordModel After(int score, int combo, int clears, uint32_t rating) {
    LiveRecordRepository::Instance().Update(
      7, 4, NetworkModel::ChartBestRecordNetworkModel{score, combo, clears}, NetworkModel::ChartBestRewardNetworkModel{}, rating);
    return {7, 4, 12};
  }
};

}

TEST_F(Songs, RecordsAreRankedAndRated) {
  // Without a record the rating reads 0.00, while a record that was never cleared shows a dash, as
  // the next check tells.
  LiveRecordModel unplayed(7, 4, 12);
  EXPECT_THAT(unplayed.RatingText, HasSubstr("0.00"));
  EXPECT_EQ(After(50'000, 0, 0, 0).RatingText, "-");
  // 250,000 lies between the borders 200,000 and 300,000, hence B. A combo of 80 is short of the
  // 300 notes, so this is a plain clear; below, 300 makes it a full combo and 400,000 points a
  // full perfect.
  auto cleared = After(250'000, 80, 2, 1234);
  EXPECT_EQ(cleared.Of(AchieveType::Score).HighRank, AchieveRank::B);
  EXPECT_EQ(cleared.ClearState, ClearState::Clear);
  EXPECT_EQ(cleared.Rating(), 12.34f);
  EXPECT_EQ(After(250'000, 300, 2, 1234).ClearState, ClearState::FullCombo);
  EXPECT_EQ(After(400'000, 300, 2, 1500).ClearState, ClearState::FullPerfect);
  // Song 7 has 2 clears on difficulty 4 and gets 1 on difficulty 5, which makes the 3 below; the 9
  // of song 8 must stay out. After was given 2 three times, so clears are set and not added up.
  for (auto [song, difficulty, clears] : {std::tuple(7, 5, 1), {8, 4, 9}})
    LiveRecordRepository::Instance().Update(
      song, difficulty, NetworkModel::ChartBestRecordNetworkModel{.clear = clears}, NetworkModel::ChartBestRewardNetworkModel{}, 0);
  EXPECT_EQ(LiveRecordRepository::Instance().GetTotalClearCount(7), 3);          // in all of its charts
  // What a live reached never lowers the rating.
  LiveRecordRepository::Instance().Update(
    7, 4, UserAchieveList{{{AchieveType::Score, 9}, {AchieveType::Combo, 8}, {AchieveType::Clear, 3}}}, 1100);
  EXPECT_EQ(LiveRecordRepository::Instance().Get({7, 4})->BestRating, 1500u);

  // Goes through each hundredth from 0.00 to 20.00 and compares with whole-number arithmetic, so a
  // rounding slip in a single value shows. The angle brackets make sure that the number is the
  // entire text between two tags.
  for (int64_t rating = 0; rating <= 2000; ++rating)
    ASSERT_THAT(RatingNumber::GetText(rating, 12), HasSubstr(fmt::format(">{}.{:02}<", rating / 100, rating % 100)));
  struct {
    int rating;
    std::string_view color;
  } colors[]{{1199, "#4c4c4c"}, {1234, "#ff881f"}, {1500, "#ff00c0"}};
  // The colour depends on the level, here 12: 11.99 is below it, 12.34 above it, and 15.00 has
  // reached the most allowed, 3 above.
  for (auto& one : colors) EXPECT_THAT(RatingNumber::GetText(one.rating, 12), HasSubstr(one.color));
  EXPECT_EQ(NetworkModel::RatingInfo{.rating = 1234}.Rating(), 12.34f);
  EXPECT_EQ(NetworkModel::RatingInfo{}.Rating(), 0);
}

TEST_F(Songs, TheTotalRateIsTheMeanOfTheBest) {
  SystemConfigMaster::Provide({{.Type = 5, .Id = 1, .Value = "1000"}, {.Type = 6, .Id = 8, .Value = "2"}});
  struct {
    std::vector<int64_t> ratings;
    int64_t total;
  } cases[]{{{}, 0}, {{9}, 4}, {{1, 4}, 2}, {{3, 1, 4}, 4}, {{13'000, 12'000, 99}, 12'500}};
  for (auto& one : cases) EXPECT_EQ(TotalRatingNumber::MeanOfBest(one.ratings), one.total) << testing::PrintToString(one.ratings);
  // The third decimal is cut off, not rounded, and toward zero on both sides: 12.349 becomes
  // 12.34, and the negative one -12.34.
  EXPECT_EQ(TotalRatingNumber::GetText(12'349), "12.34");
  EXPECT_EQ(TotalRatingNumber::GetText(-12'349), "-12.34");
}

TEST_F(Songs, AChartKnowsItsSong) {
  // The id is built of decimal digits: 7 in the thousands for the song, 4 in the hundreds for the
  // difficulty, 99 at the end for the tutorial.
  auto id = ChartUtility::CreateChartId(7, Difficulty::Expert, ChartCategory::Tutorial);
  EXPECT_EQ(id, 7499);
  EXPECT_EQ(
    std::tuple(ChartUtility::GetMusicIdByChartId(id), ChartUtility::GetDifficultyByChartId(id), ChartUtility::GetCategoryByChartId(id)),
    std::tuple(7, 4, ChartCategory::Tutorial));

  ChartModel expert(7, Difficulty::Expert, ChartCategory::Normal, ChartOpenType::Lock),
    legend(7, Difficulty::Legend, ChartCategory::Normal, ChartOpenType::Released);
  // The legend chart shows its LevelString instead of the number 15. Song 7 has no artist name of
  // its own, so the name comes from the artist table through ArtistId 3.
  EXPECT_EQ(std::tuple(expert.DifficultyText, expert.LevelText, legend.LevelText, expert.ChartArtistName()),
    std::tuple("EXPERT", "12", "★", "星組"));
  EXPECT_FLOAT_EQ(expert.ChartBgmStartTime(), 31.8f);
  EXPECT_EQ(expert.LiveBackgroundMode(), LiveBackgroundMode::Light);
  EXPECT_TRUE(legend.IsNotClearLegendMission());
  legend.UpdateFavorite(true);                    // a song is liked, not one of its charts
  EXPECT_TRUE(expert.IsFavorite().Value());
  EXPECT_TRUE(SaveManager::GetBool("FavoriteChart7", false));

  auto chart = expert.ToChart();
  // 74 is one short of the lowest combo border, and 225 is exactly the border of A: reaching a
  // border is enough.
  EXPECT_EQ(std::tuple(chart.GetScoreRankBorder(ScoreRank::S), chart.GetComboRank(74), chart.GetComboRank(225)),
    std::tuple(400'000, AchieveRank::None, AchieveRank::A));
  auto medley = NetworkModel::Chart::CreateMedleyChart(
    {{.Level = 4}, {.Level = 5}, {.Level = 6}}, Difficulty::Hard, ChartCategory::NormalMedley, 0, MusicType::Vocal, "m");
  // A medley belongs to no single song, so its music id is 0, and its level is the sum 4 + 5 + 6 =
  // 15.
  EXPECT_EQ(std::tuple(medley.MusicId(), medley.Difficulty(), medley.LevelText(), medley.Name()),
    std::tuple(0, Difficulty::Hard, "15", "メドレー"));
  EXPECT_EQ(std::tuple(medley.GetComboRankBorder(AchieveRank::S), medley.GetComboRank(89), medley.GetComboRank(90)),
    std::tuple(300, AchieveRank::None, AchieveRank::C));
}

TEST_F(Songs, OnlyCardsThatFitASongLookLikeIt) {
  using namespace ovo::CardTypeUtility;
  for (auto song : {MusicType::Vocal, MusicType::Variety, MusicType::Model, MusicType::Player, MusicType::Dancer})
    for (auto& card : CardTypeMaster::Load()) {
      auto type = static_cast<CardType>(card.CardTypeId);
      // Both sides below are truth values, so the check works in two directions: a fitting card
      // must share the song's colour and sign, and one that does not fit must not.
      bool isFitting = IsSameClass(type, LiveCardTypeToCardType(LiveStageAttackCalculator::TargetOf(song)));
      EXPECT_EQ(ColorOf(type) == ChartLook::ColorOf(song), isFitting) << NameOf(song) << " " << NameOf(type);
      EXPECT_EQ(SignOf(type) == ChartLook::IconOf(song), isFitting) << NameOf(song) << " " << NameOf(type);
    }
}

TEST_F(Songs, TheAttackOfAUnit) {
  // A vocalist leads with 20 %; beside her another type.
  auto cards = CardMaster::Load();
  cards[0].LiveLeaderSkillId = 1;
  CardMaster::Provide(cards);
  LiveSkillLeaderMaster::Provide({{.LiveLeaderSkillId = 1, .Effect = 20}});
  ovo::UserCardModelService::BulkUpdateUserCardModelList({Owned(1, 101, 1), Owned(2, 103, 1)});
  NetworkModel::UserUnitNetworkModel unit;
  // A unit without cards has no attack at all, not even the 7 * 150 that is part of the base
  // below.
  EXPECT_EQ(LiveStageAttackCalculator::GetTotalAtk(unit, MusicType::Vocal), 0);
  unit.unitCardList = {{1, 1, 1}, {1, 2, 2}};
  auto data = LiveStageAttackCalculator::Calculate(unit, MusicType::Vocal);
  EXPECT_EQ(std::pair(data.Base, data.UnitBonus), std::pair(1000 + 1000 + 7 * 150, 920));
  // For a song without a type only the leader's skill is left: 20 % of the vocalist's 1000 is 200,
  // and the other card gets nothing.
  EXPECT_EQ(LiveStageAttackCalculator::Calculate(unit, MusicType::NoType).UnitBonus, 200);
  LiveGuest guest;
  guest.LeaderCardList = {ovo::UserCardModelService::GetUserCard(1)};
  // The guest's leader has the same skill and adds another 200. Once the guest is a friend, her
  // share grows to 220, which makes 420.
  EXPECT_EQ(LiveStageAttackCalculator::Calculate(unit, MusicType::NoType, &guest).UnitBonus, 400);
  guest.IsFriend = true;
  EXPECT_EQ(LiveStageAttackCalculator::Calculate(unit, MusicType::NoType, &guest).UnitBonus, 420);
  // Each of her leaders calls to the group that stands where her own does.
  unit.unitCardList = {{2, 1, 1}, {2, 2, 2}};
  // Both cards now stand in group 2, while the guest's leaders are counted from 0, so only index 1
  // meets them and brings 200 + 220. At the other indices the unit keeps its own leader's 200.
  for (size_t group = 0; group < 3; ++group) {
    guest.LeaderCardList.assign(3, nullptr);
    guest.LeaderCardList[group] = ovo::UserCardModelService::GetUserCard(1);
    EXPECT_EQ(LiveStageAttackCalculator::Calculate(unit, MusicType::NoType, &guest).UnitBonus, group == 1 ? 420 : 200) << group;
  }
}

// With one unit, the only one.
static LiveChoice ChooseSong() {
  NetworkModel::UserUnitNetworkModel unit;
  unit.userUnitId = 5;
  // A kept live stores only the unit's id, so the player must own unit 5 for the live to be
  // resumed.
  Player::Instance().UserUnitList = {unit};
  return {.Chart = NetworkModel::Chart::Create(7401), .Unit = unit};
}

// Cut off after a minute, with a finger on a hold: the live goes on where it was.
TEST_F(Songs, AnInterruptedLiveGoesOn) {
  auto choice = ChooseSong();
  // Practice costs nothing: the Charisma asked for here is replaced by None, which the kept text
  // shows as -1.
  auto status = LiveStagePlayStatus::Start(choice, LiveSituation::Normal, 77, ConsumeResourceType::Charisma, LivePlayMode::Practice);
  EXPECT_EQ(status->ConsumeSelectType, ConsumeResourceType::None);

  World::Chart chart;
  for (int i = 1; i < 100; ++i) chart.notes.push_back({i * beat, World::ChartNoteType::Tap, 3});
  chart.notes.push_back({100 * beat, World::ChartNoteType::LongStart, 3});
  chart.notes.push_back({120 * beat, World::ChartNoteType::LongEnd, 3});
  Stage stage({.Chart = Read(chart), .Atk = 1000, .Tension = 300});
  // The cut falls inside the hold. The 99 taps and the start of the hold make 100 hits; its end is
  // counted as the single miss, so the combo drops to 0 while the best stays 100.
  stage.PlayUntil(52);
  status->SaveAtInterruptLiveStage(stage.play, {});

  auto kept = SaveManager::GetString(SaveKey::liveStageStatus, "");
  // The exact text matters, since a kept live is read back from it later. A renamed field or
  // another order shows up here.
  EXPECT_THAT(kept, testing::StartsWith(R"({"FormatVersion":5,"SessionId":0,"Chart":{"chartId":7401,"userAchieveList":)"));
  EXPECT_THAT(
    kept, HasSubstr(R"("PlayId":77,"Guest":null,"UserUnitId":5,"Situation":1,"EventType":0,"ConsumeSelectType":-1,"PlayMode":2,)"));

  auto resumed = LiveStagePlayStatus::LoadInterrupted();
  ASSERT_TRUE(resumed);
  EXPECT_EQ(resumed, LiveStagePlayStatus::Instance());
  EXPECT_EQ(std::tuple(resumed->PlayId, resumed->NowCombo, resumed->MaxCombo, resumed->HP, resumed->Chart->MusicId(), resumed->PointName),
    std::tuple(77, 0, 100, 300, 7, "ポイント"));
  EXPECT_THAT(*resumed->Evaluations, ElementsAre(100, 0, 0, 0, 1));
  // The resumed live begins 3 seconds before the cut: 52 - 3 = 49.
  EXPECT_NEAR(resumed->GetStartTime(), 49, 0.05f);

  // Without its unit, or damaged, there is nothing to ask the player. The log tells of what was damaged.
  int warnings = 0;
  Engine::LogListener listener([&](auto& entry) { warnings += entry.level == Engine::LogLevel::Warning; });
  // The plus turns each lambda into a plain function pointer, so that both have one type and fit
  // in one list. The missing unit is dropped silently; only the damaged text logs a warning, hence
  // 1 at the end. In both cases the key is removed.
  for (auto spoil : {+[] { Player::Instance().UserUnitList.clear(); },
         +[] { SaveManager::SetString(SaveKey::liveStageStatus, "{\"FormatVersion\":5,"); }}) {
    // The round before may have cleared the units, so they are put back before saving again.
    Player::Instance().UserUnitList = {choice.Unit};
    resumed->Save();
    spoil();
    EXPECT_FALSE(LiveStagePlayStatus::LoadInterrupted());
    EXPECT_FALSE(SaveManager::HasKey(SaveKey::liveStageStatus));
  }
  EXPECT_EQ(warnings, 1);
}

// Wherever a live is cut, every note is judged once: also those that were hit before their time, or not yet after it.
TEST_F(Songs, AnInterruptionTakesNoNoteAndBringsNoneTwice) {
  auto choice = ChooseSong();
  World::Chart chart;
  // 40 notes a third of a beat apart, with every fourth a flick. Every third has a second note in
  // another lane, 13 of them, so the total is 53 and some cuts fall close to pairs.
  for (int i = 1; i <= 40; ++i) {
    chart.notes.push_back({i * beat / 3, i % 4 ? World::ChartNoteType::Tap : World::ChartNoteType::Flick, 1});
    if (i % 3 == 0) chart.notes.push_back({i * beat / 3, World::ChartNoteType::Tap, 5});
  }
  auto total = static_cast<int32_t>(chart.notes.size());
  int early = 0;
  for (int frame = 0; frame < 60; ++frame) {
    // Sixty cuts, a sixtieth of a second apart, move through the second from 3 to 4, so they meet
    // the notes at many different distances.
    float cut = 3 + static_cast<float>(frame) / 60;
    SCOPED_TRACE(cut);
    auto status = LiveStagePlayStatus::Start(choice, LiveSituation::Normal, 77, ConsumeResourceType::Charisma);
    Stage first({.Chart = Read(chart), .Atk = 1000, .Tension = 300}, 0.3f);
    first.PlayUntil(cut);
    status->SaveAtInterruptLiveStage(first.play, {});
    auto kept = LiveStagePlayStatus::LoadInterrupted();
    ASSERT_TRUE(kept);
    early += !kept->JudgedNotes.empty();
    // The second stage must know which notes were already judged and what they counted. Without
    // JudgedNotes an early hit would be judged again, and without the evaluations the sum would
    // lack the first part.
    Live::Setup setup{.Chart = Read(chart), .Atk = 1000, .Tension = 300, .SongTime = kept->SongTime, .JudgedNotes = kept->JudgedNotes};
    std::ranges::copy(*kept->Evaluations, setup.Combo.Evaluations.begin());
    Stage second(std::move(setup));
    second.time = kept->GetStartTime();
    second.PlayUntil(10);
    auto& counts = second.Counts();
    EXPECT_EQ(std::accumulate(counts.begin(), counts.end(), 0), total);
  }
  // Proves that at least one cut really left notes judged ahead of time; otherwise the test would
  // pass without touching that case.
  EXPECT_GT(early, 0);
}

// Charts as they lie on the device, looked over for their makers.
struct ChartFiles : Songs, Pictures {
  // Writes a chart of 300 notes to the device, over the one before, and has it checked. The first
  // notes are the skills, the rest taps. The whole-number division puts atOnce notes on the same
  // tick: with 2, notes 0 and 1 stand at 0, notes 2 and 3 at 12.
  ChartRegulationChecker::Report Check(int difficulty, int skills, int atOnce = 1) {
    World::Chart chart;
    for (int i = 0; i < 300; ++i)
      chart.notes.push_back({i / atOnce * 12, i < skills ? World::ChartNoteType::Skill : World::ChartNoteType::Tap, i % 7});
    auto name = ChartInformation::GetChartFileName("M007", difficulty, ChartFileType::Normal);
    Engine::Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() + name,
      Engine::AsText(*Orrery::Crypt::Manager::Encrypt(World::WriteChart(chart), false, Orrery::Crypt::EncVersion::Ver1)));
    return ChartRegulationChecker::OneChartRegulationCheck(7, difficulty);
  }
};

TEST_F(ChartFiles, KeepTheRules) {
  using enum ChartRegulationChecker::RegulationStatus;
  EXPECT_THAT(ChartRegulationChecker::OneChartRegulationCheck(7, 4).Errors, HasSubstr("M007_4.bin.enc"));      // not there
  EXPECT_EQ(ChartRegulationChecker::OneChartRegulationCheck(8, 4).Status, ERROR);
  // 300 notes agree with the highest combo border of difficulty 4, and 300 - 9 leaves 291 taps.
  auto good = Check(4, 9, 2);
  EXPECT_EQ(std::pair(good.Status, good.Errors), std::pair(OK, std::string()));
  EXPECT_THAT(good.NoteDetail, HasSubstr("総ノーツ数: 300, Tap: 291, Skill: 9, "));
  EXPECT_THAT(Check(4, 8).Errors, HasSubstr("スキルノーツが8個です。"));
  // Twelve ticks are a quarter of a beat, which at 120 beats a minute is 0.125 seconds, and a
  // sixteenth of a bar, 0.0625.
  EXPECT_THAT(Check(4, 9, 3).Errors, HasSubstr("0.125秒地点(0.0625小節目)に同時押しノーツが3つ"));
  // This replaces the whole reward table. Difficulty 8 gains the border it needs, so 8 skills are
  // only a warning there, and difficulty 4 loses its rewards, which the last check expects to be
  // reported. The checks of difficulty 4 above must therefore come first.
  LiveRewardMaster::Provide({{.MusicId = 7, .Difficulty = 8, .AchieveType = 1, .Rank = 4, .Border = 300}});
  EXPECT_EQ(Check(8, 8).Status, WARNING);
  EXPECT_THAT(Check(4, 9).Errors, HasSubstr("m_live_reward"));
}

TEST_F(ChartFiles, AnInterruptedLiveHasWhatItHad) {
  // Called for the chart file it leaves on the device, not for its report.
  Check(4, 9);
  auto status = LiveStagePlayStatus::Start(ChooseSong(), LiveSituation::Normal, 77, ConsumeResourceType::Charisma);
  status->IsInterruptSaved = true;
  status->Score = 1234;
  status->HP = 55;
  auto setup = status->MakeSetup({});
  EXPECT_EQ(setup.Score, 1234);
  EXPECT_EQ(setup.HP, 55);
}

TEST(LiveRules, OfEachSituation) {
  using enum LiveSituation;
  // Another situation is loaded first, so that Normal has to set back whatever it changed.
  LiveStageBehavior::LoadValues(CoopLive);
  auto& rules = LiveStageBehavior::LoadValues(Normal);
  EXPECT_TRUE(rules.CanPause && rules.CanSaveReplay && rules.CanResume && rules.IsMonitorLeft && rules.ExistsGameOver &&
    rules.CanPlayDialog && !rules.IsMedleyStyle);
  // The reference from the Normal call is read again without being assigned: LoadValues refills
  // one shared object, and rules now shows Pvp.
  LiveStageBehavior::LoadValues(Pvp);
  EXPECT_EQ(rules.MoveToScene, Scene::LiveResult);
  EXPECT_EQ(rules.GetBackScene().first, Scene::SongSelect);
  EXPECT_FALSE(LiveStageBehavior::Of(GalamedleyGuerrilla).ExistsGameOver);
  EXPECT_EQ(LiveStageBehavior::Instance().EventType, OpenEventType::None);       // a question changes nothing
  using LiveSituationExtension::ToConsumeSituation;
  // The inner parentheses keep the macro from splitting its argument at the commas in the braces.
  EXPECT_THAT((std::array{ToConsumeSituation(Advlive), ToConsumeSituation(GalamedleyGuerrilla), ToConsumeSituation(VsliveBlitz),
                ToConsumeSituation(None)}),
    ElementsAre(ConsumeSituation::LiveStage, ConsumeSituation::GalamedleyGuerrilla, ConsumeSituation::Vslive, ConsumeSituation::None));
}

TEST(Calibration, TapsAreAveraged) {
  CalibrationTaps taps;
  // Offsets are in sixtieths of a second: 1.25 is 0.25 after the beat at 1, which is 15, and 4.9
  // is 0.1 before the one at 5, which is -6.
  EXPECT_EQ(taps.Tap(1.25f), 15);
  EXPECT_EQ(taps.Tap(1.3f), std::nullopt);         // the same beat again
  EXPECT_EQ(taps.Tap(3.6f), std::nullopt);         // too late to be meant
  EXPECT_EQ(taps.Tap(4.9f), -6);
  // The mean is 12.5 and is saved as 13, so here a half goes up. For rendering the value is a
  // tenth of that: 34 becomes 3.4 and then 3. The model made from 1.25 is saved as 13 for the same
  // reason.
  EXPECT_EQ(CalibrationTaps::Average(std::vector{12, 13}).GetValueForSave(), 13);
  EXPECT_EQ(CalibrationTaps::Average(std::vector{34}).GetValueForRender(), 3);
  EXPECT_EQ(CalibrationExponentialModel(1.25f).GetValueForSave(), 13);
}
