/*
 * Sorts and filters three songs and checks which are listed, and in what order. The fixture fills
 * the master tables and the record repository and makes one chart per song. Listed sends these
 * charts through a filter model, sorts the rest by the key of a sort model and joins the song ids
 * into a text such as 321. SaveManager outlives the models, so a new filter can start from what an
 * earlier one stored, and the order of the cases matters.
 */
#include "live/select/ChartSortFilter.h"
#include "live/stage/LiveArtistMaster.h"
#include "tests/support/CardTables.h"
#include <gtest/gtest.h>

using Sort = ChartSortRootModel::SortItem;
using Clear = ChartFilterRootModel::ClearStateFilterItem;
using Favorite = ChartFilterRootModel::FavoriteFilterItem;

// Song 1 is mastered, 2 was cleared once, 3 never; nobody knows who sings 3.
struct ChartSortFilterTest : testing::Test, CardTables {
  ChartSortFilterTest() {
    auto type = [](MusicType type) { return static_cast<int>(type); };
    // Lineup falls as the id rises, so the default order is 321. The names need katakana and
    // hiragana compared as one: by bare code points カ comes after が, which would give 312.
    LiveMusicMaster::Provide({{.MusicId = 1, .ReadName = "がらす", .ArtistId = 5, .Type = type(MusicType::Vocal), .Lineup = 30},
      {.MusicId = 2, .ReadName = "カモメ", .ArtistId = 6, .Type = type(MusicType::Dancer), .Lineup = 20},
      {.MusicId = 3, .ReadName = "あめ", .ArtistId = 77, .Type = type(MusicType::NoType), .Lineup = 10}});
    LiveArtistMaster::Provide({{.ArtistId = 5, .SortId = 2}, {.ArtistId = 6, .SortId = 1}});
    LiveMusicDifficultyMaster::Provide({{.MusicId = 1, .Difficulty = 1, .Level = 10, .Notes = 100},
      {.MusicId = 2, .Difficulty = 1, .Level = 12, .Notes = 300}, {.MusicId = 3, .Difficulty = 1, .Level = 4, .Notes = 200}});
    LiveRewardMaster::Provide({{.MusicId = 1, .Difficulty = 1, .AchieveType = 0, .Rank = 4, .Border = 800}});
    SystemConfigMaster::Provide({});
    auto& records = LiveRecordRepository::Instance();
    // The repository belongs to the whole process, so records of an earlier test have to go first.
    records.Clear();
    auto result = [](int64_t score, int64_t combo, int64_t clears, AchieveRank rank) {
      return UserAchieveList{{{AchieveType::Score, score, rank}, {AchieveType::Combo, combo, rank}, {AchieveType::Clear, clears, rank}}};
    };
    records.Update(1, 1, result(900, 100, 9, AchieveRank::S), 10);
    records.Update(2, 1, result(500, 200, 1, AchieveRank::C), 5);
    for (int song : {1, 2, 3}) charts.emplace_back(song, Difficulty::Easy, ChartCategory::Normal, ChartOpenType::Released);
    charts[0].UpdateFavorite(true);
  }
  std::string Listed(const ChartSortRootModel& sort, const ChartFilterRootModel& filter) {
    std::vector<ChartModel*> list;
    for (auto& chart : charts)
      if (filter.CanDisplay(chart)) list.push_back(&chart);
    // Only pointers are sorted, so the charts keep their places and the next call starts again
    // from 1, 2, 3.
    SortByKey(list, sort.IsAsc(), [&](auto* chart) { return sort.GetSortKey(*chart); });
    std::string text;
    for (auto* chart : list) text += std::to_string(chart->MusicInfo.MusicId);
    return text;
  }
  std::vector<ChartModel> charts;
};

TEST_F(ChartSortFilterTest, SongsStandInTheOrderOfTheChosenItem) {
  ChartSortFilterModel model;
  // Song 3 has no known artist, no record and no rating, and comes first where one of these is the
  // key. Levels 10, 12 and 4 give 312; note counts 100, 300 and 200 give 132.
  for (auto& [item, order] :
    {std::pair(Sort::Default, "321"), {Sort::MusicName, "321"}, {Sort::Artist, "321"}, {Sort::Level, "312"}, {Sort::HighScore, "321"},
      {Sort::ClearCount, "321"}, {Sort::Rating, "321"}, {Sort::EvaluationPrecision, "231"}, {Sort::TotalNoteCount, "132"}}) {
    model.SortModel.SortGroupModel.Update(item, true);
    EXPECT_EQ(Listed(model.SortModel, model.FilterModel), order) << model.SortModel.CurrentStateText();
  }
}

TEST_F(ChartSortFilterTest, SongsPassWhatIsChosen) {
  struct Case {
    std::string what;
    std::function<void(ChartFilterRootModel&)> choose;
    std::string shown;
  };
  auto favorite = [](Favorite item) { return [=](auto& filter) { filter.FavoriteFilterModel.Options.Update(item, true); }; };
  auto clear = [](Clear item) { return [=](auto& filter) { filter.ClearStateFilterModel.Options.Update(item, true); }; };
  ChartSortRootModel sort;
  // The choice of levels is stored, so it stands after the others, and the case behind it chooses
  // nothing yet lists 21 again. Song 3 has no type and an unknown artist, so switching those off
  // does not hide it.
  for (auto& [what, choose, shown] : {Case{"all", [](auto&) {}, "321"}, Case{"favorites", favorite(Favorite::On), "1"},
         Case{"others", favorite(Favorite::Off), "32"}, Case{"never cleared", clear(Clear::NotClear), "3"},
         Case{"below S", clear(Clear::NotScoreS), "32"}, Case{"not perfect", clear(Clear::NotFullPerfect), "32"},
         Case{"types; what is of none stays", [](auto& filter) { filter.TypeFilterModel.Options.UpdateAll(false); }, "3"},
         Case{"an artist", [](auto& filter) { filter.ArtistFilterModel.Options.Update(5, false); }, "32"},
         Case{"levels", [](auto& filter) { filter.LevelFilterModel.UpdateLowerRange(10); }, "21"},
         Case{"and these are remembered at once", [](auto&) {}, "21"}}) {
    ChartFilterRootModel filter;
    choose(filter);
    EXPECT_EQ(Listed(sort, filter), shown) << what;
  }
  // Only the lower end was set. 12 is the highest level in the table, and the 99 asked for below
  // is cut to it too.
  EXPECT_EQ(SaveManager::GetLongArray("Filter_LevelChartFilter"), (std::vector<int64_t>{10, 12}));
  ChartFilterRootModel filter;
  filter.LevelFilterModel.UpdateUpperRange(99);
  EXPECT_EQ(filter.LevelFilterModel.CurrentUpperRange(), 12);
  filter.Reset();
  EXPECT_TRUE(ChartFilterRootModel().IsDefault());
  // One number where a pair is stored otherwise: the model must fall back to its defaults.
  SaveManager::SetString("Filter_LevelChartFilter", "7");        // broken
  EXPECT_TRUE(ChartFilterRootModel().IsDefault());
}
