// The master tables: no id leads nowhere, no file is missing, and a new player can start with what is given.
#include "world/build/Tables.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "events/multiplayer/coop/CoopliveMissionMaster.h"
#include "live/stage/MedleyChart.h"
#include "live/stage/MusicMasters.h"
#include "net/messages/UserStatus.h"
#include "server/State.h"
#include "storage/SystemConfigMaster.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "world/art/Art.h"
#include "world/build/Episodes.h"
#include "world/build/Stories.h"
#include "world/build/World.h"
#include "world/charts/ChartMaker.h"
#include "world/charts/Charts.h"
#include "world/music/Sheets.h"
#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <numeric>

using namespace World;
using Orrery::Crypt::EncVersion;
namespace Crypt = Orrery::Crypt::Manager;

// The tables are made once for the whole suite and shared by its tests, which must leave them as
// they found them. The masters are read from a cache that outlives the suite, so it is cleared at
// the end.
struct TablesTest : testing::Test {
  static void SetUpTestSuite() {
    tables = new Tables("world");
    AddAll(*tables);
  }
  static void TearDownTestSuite() {
    delete tables;
    MasterCache::Clear();
  }
  static inline Tables* tables;
};

// Collects the names of all that the world makes, then lets FindFaults ask for what the tables
// need. The faults are joined to one text so that a failure shows every one of them at once.
TEST_F(TablesTest, NothingIsMissing) {
  std::set<std::string> files;
  for (auto& name : PictureNames("world")) files.insert(name);
  for (auto& name : SkillPictureNames()) files.insert(name);
  for (auto& cover : Covers(*tables)) files.insert(cover.name);
  for (auto& story : ReadStories("world", tables->cast)) {
    for (auto& acting : story.acts) files.insert(acting.PictureName() + ".png");
    if (story.isLettered) files.insert({story.TitlePicture("number"), story.TitlePicture("name")});
  }
  // The sheets are really built and their names read from the directory, which has to happen
  // before it is removed.
  auto sheets = std::filesystem::temp_directory_path() / "pomoro-sheets";
  BuildSheets("world", sheets);
  BuildStories("world", tables->cast, sheets);
  files.insert(ResourceManager::GetHashedMp4FileName("opening", false));
  for (auto& entry : std::filesystem::directory_iterator(sheets)) files.insert(entry.path().filename().string());
  std::filesystem::remove_all(sheets);
  // As they are renamed when they are packed.
  for (auto& song : LiveMusicMaster::Load()) {
    // Song 1 gives skeletonMotion_M001 and, for a difficulty of value 2, M001_2.bin.
    files.insert(fmt::format("skeletonMotion_M{:03}", song.MusicId));
    for (auto difficulty : chartDifficulties) files.insert(fmt::format("M{:03}_{}.bin", song.MusicId, static_cast<int>(difficulty)));
  }
  for (auto& film : std::filesystem::directory_iterator("world/movies")) files.insert(film.path().stem().string());
  for (int instrument : {1, 3, 4, 5}) files.insert(fmt::format("spineMotion_inst_{}_0", instrument));
  // A name may be asked for in an encrypted form; it is turned into the plain one, which the set
  // holds.
  auto exists = [&](const std::string& name) {
    return files.contains(Crypt::ConvertFileName(name, Crypt::IdentifyEncVersion(name), EncVersion::NoEnc));
  };
  EXPECT_EQ(fmt::format("{}", fmt::join(FindFaults(*tables, exists), "\n")), "");

  // The search itself: one picture, one episode's voices and one row less, and it tells all three.
  files.erase("card_m_00101.jpg");
  files.erase("koharu_003.acb");
  auto rows = CharacterMaster::Load();
  auto idol = std::ranges::find(rows, 12, &CharacterMaster::CharacterId);
  rows.erase(idol);
  // Loaded a second time to be put back right after the search: the masters are shared, and the
  // tests that follow need idol 12.
  auto whole = CharacterMaster::Load();
  CharacterMaster::Provide(rows);
  auto faults = FindFaults(*tables, exists);
  CharacterMaster::Provide(whole);
  EXPECT_TRUE(std::ranges::count(faults, "CardMaster of 101: card_m_00101.jpg is missing"));
  EXPECT_TRUE(std::ranges::count(
    faults, "koharu_003: nobody speaks; give it a line in voices/stories.txt, then pomoro-world --music voices/vo_story"));
  EXPECT_TRUE(std::ranges::count(faults, "CardMaster of 1201: there is no idol 12"));
}

// A room has time to fill its gauge in every song, and time for what it has earned.
TEST_F(TablesTest, EverySongCanBePlayedTogether) {
  // The border of the highest rank: the missions of each song have to offer at least as many
  // points together.
  int best = std::ranges::max(CoopliveMissionRankMaster::Load(), {}, &CoopliveMissionRankMaster::Border).Border;
  for (auto& song : LiveMusicMaster::Load()) {
    SCOPED_TRACE(song.MusicName);
    auto zone = CoopliveSynchroZoneMaster::GetByPK(song.MusicId);
    ASSERT_TRUE(zone);
    EXPECT_GE(zone->ZoneEndTime - zone->ZoneStartTime, 7);
    EXPECT_GE(zone->MeteorsTimeStartTime, zone->ZoneEndTime);
    EXPECT_GE(static_cast<float>(song.Length) - zone->MeteorsTimeStartTime, 10);
    int points = 0, judged = 0;                 // the most notes that a mission wants
    for (auto* mission : CoopliveMissionMaster::FindAll([&](auto& row) { return row.MusicId == song.MusicId; })) {
      points += mission->Point;
      if (mission->Category == static_cast<int>(CoopliveMissionMaster::MeteorsMissionCategory::EvaluationNum))
        judged = std::max(judged, mission->Param2);
    }
    EXPECT_GE(points, best);
    auto notesOf = [&](Difficulty difficulty) {
      return LiveMusicDifficultyMaster::GetByPK(song.MusicId, static_cast<int>(difficulty))->Notes;
    };
    constexpr int players = 6;
    // The mission has to be out of reach for six players on Normal, and within it for six on
    // Expert with less than nine tenths of their notes. With 300 and 800 notes it must want more
    // than 1800 and fewer than 4320.
    EXPECT_GT(judged, players * notesOf(Difficulty::Normal));
    EXPECT_LT(judged, players * notesOf(Difficulty::Expert) * 9 / 10);
  }
}

// Whoever misses nothing has the best combo, whichever songs were drawn: a gala sings only their refrains.
TEST_F(TablesTest, EveryMedleyHasNotesForItsBestRank) {
  auto bases = ConfigLiveStageExtension::GetIntArray(ConfigLiveStage::MedleyComboRankBaseNum);
  for (auto difficulty : {ChartDifficulty::Easy, ChartDifficulty::Normal, ChartDifficulty::Hard, ChartDifficulty::Expert}) {
    std::vector<int> notes;
    for (auto& facts : MakeCharts("world")) {
      auto* cut = MedleyCuttingMaster::GetByPK(facts.id, static_cast<int>(MedleyCuttingType::Sabi));
      // The chart is looked up by its difficulty and not by its place in the list.
      auto& chart = std::ranges::find(facts.charts, difficulty, &SongFacts::Difficulty::difficulty)->chart;
      notes.push_back(static_cast<int>(std::ranges::count_if(chart.notes, [&](auto& note) {
        double time = facts.song.Seconds(note.tick);
        // The start belongs to the cut and the end doesn't, so a note right at the end isn't
        // counted.
        return time >= cut->StartTime && time < cut->EndTime;
      })));
    }
    std::ranges::sort(notes);
    // The four songs with the fewest notes are the worst draw, so whatever holds for them holds
    // for any four different songs. The sum needs at least four songs in the world.
    int songs = 4, lightest = std::accumulate(notes.begin(), notes.begin() + songs, 0);
    // The base number is for one song. With 40, 50, 55 and 60 notes the sum is 205, so a base of
    // 51 passes with 204 and one of 52 fails with 208. The list starts with the difficulty of
    // value 1, hence the index.
    EXPECT_LE(songs * bases.at(static_cast<size_t>(difficulty) - 1), lightest) << static_cast<int>(difficulty);
  }
}

TEST_F(TablesTest, TheFirstDayIsPlayable) {
  Server::Player player(1, MakeNewPlayer(*tables));
  auto& cards = player.Get<Server::Cards>();
  auto& status = player.Get<NetworkModel::UserStatus>();
  EXPECT_TRUE(CardMaster::GetByPK(status.profileCardId));
  // Strictly less, so that there is room for at least one card more.
  EXPECT_LT(cards.owned.size(), static_cast<size_t>(status.maxCardNum));
  for (auto& card : cards.owned) EXPECT_TRUE(CardMaster::GetByPK(card.cardId)) << card.cardId;
  for (auto& unit : player.Get<Server::Units>().units) {
    std::set<int> idols;
    // A place in a unit names the player's own card, that one names the card in the master, and
    // only the master knows the idol. Nine different ones mean that nobody stands in a unit twice.
    for (auto& place : unit.unitCardList) idols.insert(CardMaster::GetByPK(cards.Find(place.userCardId)->cardId)->CharacterId);
    EXPECT_EQ(idols.size(), 9u) << unit.unitName;
  }
}
