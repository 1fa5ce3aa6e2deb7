// The tree in which episodes are found, and what the server tells of them.
#include "engine/Program.h"
#include "foundation/Hooks.h"
#include "foundation/Utility.h"
#include "story/browser/EpisodeTopModel.h"
#include "story/data/LayerModels.h"
#include <gtest/gtest.h>

namespace ovo::Episode {

// The program is a member and so runs before the constructor fills the tables. The tables and
// repositories are shared by the whole process, so the destructor empties them for the next test.
struct StoryLayers : testing::Test {
  StoryLayers() {
    auto layer = [](EpisodeCategory category, int32_t id, int32_t parent, const char* title, int32_t priority) {
      ScenarioLayerMaster row;
      row.Category = category;
      row.LayerId = id;
      row.ParentId = parent;
      row.Title = title;
      row.Priority = priority;
      return row;
    };
    auto scenario = [](int32_t id, EpisodeCategory category, int32_t parent, std::vector<int32_t> main, std::vector<int32_t> sub) {
      ScenarioMaster row;
      row.ScenarioId = id;
      row.Category = category;
      row.ParentLayerId = parent;
      row.Title = std::to_string(id);
      row.MainCharacterIdsString = std::move(main);
      row.SubCharacterIdsString = std::move(sub);
      return row;
    };
    using enum EpisodeCategory;
    // Layer numbers are unique only within a category: Main and Sub both have a 1. The two Event
    // layers name each other as parent, so that walking up would never reach a root.
    ScenarioLayerMaster::Provide(
      {layer(Main, 1, 0, "A", 1), layer(Main, 2, 0, "B", 5), layer(Main, 3, 0, "C", 1), layer(Main, 4, 1, "A~\nB", 0),
        layer(Main, 5, 1, "later", 9), layer(Sub, 1, 0, "other", 0), layer(Event, 7, 8, "ring", 0), layer(Event, 8, 7, "ring", 0)});
    ScenarioMaster::Provide({scenario(10, Main, 1, {1}, {2}), scenario(11, Main, 4, {2}, {1, 2}), scenario(12, Main, 5, {1}, {}),
      scenario(13, Sub, 1, {}, {1}), scenario(14, Event, 7, {}, {})});
    ScenarioContentsMaster future, now;
    future.ScenarioId = 12;
    // Lies in the future, so episode 12 is not out yet.
    future.StartTime = INT32_MAX;
    now.ScenarioId = 11;
    // Starts in the current second, which already counts as out. Episodes without a row here are
    // out as well.
    now.StartTime = static_cast<int32_t>(Orrery::Common::Utility::GetUnixTime());
    ScenarioContentsMaster::Provide({future, now});
  }
  ~StoryLayers() override {
    MasterCache::Clear();
    UserScenarioLayerModelService::ClearCache();
    ScenarioRepository::Instance().Clear();
    BookmarkRepository::Instance().Clear();
  }
  template<class Models> static std::string Titles(const Models& models) {
    std::string titles;
    for (auto& model : models) titles += model->LayerTitle() + " ";
    return titles;
  }
  Program program{{.headless = true}};
};

TEST_F(StoryLayers, StandInTheirOrder) {
  auto top = ScenarioLayerUtility::CreateFirstLayerModels(EpisodeCategory::Main);
  // Higher priority comes first, and equal ones follow their number: B has 5, A and C have 1.
  EXPECT_EQ(Titles(top), "B A C ");
  // Layers come before episodes. The title loses its line break, and its tilde becomes a wave
  // dash.
  EXPECT_EQ(Titles(top[1]->ChildLayerModelList()), "later A〜B 10 ");
  // The episodes of the layers below come before the layer's own, so 11 precedes 10.
  EXPECT_EQ(top[1]->AllChildScenarioIdList(), (std::vector<int64_t>{11, 10})) << "one is not out yet";
  auto episode = top[1]->ChildLayerModelList()[1]->ChildLayerModelList()[0];
  // The list starts with the episode itself and climbs to the root.
  EXPECT_EQ(Titles(ILayerModelExtension::GetParentScenarioLayerModelList(episode)), "11 A〜B A ");
  // 0 and anything below it mean the layer that holds the episode, 1 the one above. Climbing stops
  // at the root, so 5 still gives A.
  for (auto& [up, title] : std::vector<std::pair<int, const char*>>{{-1, "A〜B"}, {0, "A〜B"}, {1, "A"}, {5, "A"}})
    EXPECT_EQ(ScenarioLayerUtility::GetScenarioLayerModel(11, up)->LayerTitle(), title);
  EXPECT_FALSE(ScenarioLayerUtility::GetScenarioLayerModel(99, 1));
  // A thousand steps through the ring must come to an end, as must the two walks below.
  auto ring = ScenarioLayerUtility::GetScenarioLayerModel(14, 1000);
  EXPECT_TRUE(ring->AllChildScenarioIdList().empty());
  EXPECT_LE(ILayerModelExtension::GetParentScenarioLayerModelList(ring).size(), 2u);

  // The first part holds the episodes in which she is a main character, the second those in which
  // she is a minor one.
  auto parts = CharacterLayerModel(1).ChildLayerModelList();
  EXPECT_EQ(Titles(parts[0]->ChildLayerModelList()) + "| " + Titles(parts[1]->ChildLayerModelList()), "10 12 | 11 13 ");
  EXPECT_EQ(Titles(CharacterLayerModel(2, false).ChildLayerModelList()), "10 ") << "11 is about her";
}

TEST_F(StoryLayers, FollowTheServer) {
  auto layer = ScenarioLayerUtility::GetScenarioLayerModel(13, 0);
  // A layer of which the server has said nothing counts as open.
  EXPECT_TRUE(UserScenarioLayerModelService::IsOpened(*layer));
  UserScenarioLayerModelService::UpdateRepositoryModels({{101, false}, {1201, true}});
  EXPECT_FALSE(UserScenarioLayerModelService::IsOpened(*layer));
  // The server packs both numbers into one: 1201 splits into 12 and 01, and 101 above into 1 and
  // 01.
  EXPECT_TRUE(UserScenarioLayerModelService::GetModel(1, 12)->IsOpened);

  auto& scenarios = ScenarioRepository::Instance();
  ScenarioStatusDiffHolder diff;
  // The status is a set of bits: 1 open, 2 read, 4 reward received. The 64 has to be ignored.
  scenarios.Update({{1, 0}, {2, 7}, {3, 6 + 64}});
  diff.SetScenarioBeforeParams();
  scenarios.Update({{1, 5}, {2, 7}, {4, 4}});
  diff.SetScenarioAfterParams();
  std::string now;
  for (int id = 1; id <= 4; ++id) now += diff.IsNowRewardReceived(id) ? '+' : '-';
  // Only a reward bit that is new counts: 1 went from 0 to 5 and 4 appeared with it, while 2 had
  // it before.
  EXPECT_EQ(now, "+--+");
  // The second update did not mention 3, so its former status remains.
  auto third = scenarios.GetByScenarioId(3);
  EXPECT_TRUE(!third->IsOpening && third->HasRead && third->HasRewardReceived);
  EXPECT_EQ(scenarios.GetByScenarioIds({4, 9, 1}).size(), 2u);

  auto& bookmarks = BookmarkRepository::Instance();
  bookmarks.Refresh({{.userBookmarkId = 1, .scenarioId = 99, .page = 3}, {.userBookmarkId = 2, .scenarioId = 10, .page = 4, .date = 5}});
  ASSERT_EQ(BookmarkLayerModel::CreateAll().size(), 1u) << "one episode is gone";
  EXPECT_EQ(BookmarkLayerModel::CreateAll()[0]->BookmarkRepositoryModel->Page, 4);
  bookmarks.Update({.userBookmarkId = 2, .scenarioId = 10, .page = 6});
  EXPECT_EQ(bookmarks.Find(10)->Page, 6);
}

TEST_F(StoryLayers, CategoriesCountWhatIsReadAndWhatIsNew) {
  // Gives the episodes read, those that are out, and those open but unread.
  auto tell = [](EpisodeCategory category) {
    EpisodeCategoryModel model(category);
    return std::vector{model.EpisodesReadNum, model.EpisodesTotalNum, model.EpisodesUnreadNum};
  };
  using enum EpisodeCategory;
  EXPECT_EQ(tell(Main), (std::vector{0, 2, 0})) << "what is locked is not new";
  ScenarioRepository::Instance().Update({{10, 7}, {11, 1}, {13, 6}});
  // 10 is read, 11 is open and unread, and 12 is not counted because it is not out.
  EXPECT_EQ(tell(Main), (std::vector{1, 2, 1}));
  EXPECT_EQ(tell(Sub), (std::vector{1, 1, 0})) << "read in its week, and closed again";
}

}
