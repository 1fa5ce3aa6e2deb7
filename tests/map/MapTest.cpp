// The ways that the squares of a map take, and what opens something that is locked.
#include "engine/Program.h"
#include "foundation/Hooks.h"
#include "map/release/ReleaseConditions.h"
#include "map/story/MapBoard.h"
#include "story/data/ScenarioMasters.h"
#include "story/data/ScenarioRepository.h"
#include <gtest/gtest.h>

using namespace Map;

TEST(MapWays, RunInPeriods) {
  struct Case {
    int32_t style;
    std::vector<int32_t> parameters;
    std::vector<Vec2> places;                  // of steps 0, 1, …
  };
  // In the first case a row has 5 places over a width of 400, so they lie 400 / 4 = 100 apart.
  // There and back takes 8 steps and leads 300 down, 37.5 a step: step 5 is on its way back at
  // 300, 187.5. The last parameter moves the beginning along the way; with 2 it starts at x = 200,
  // but still at height 0.
  const std::vector<Case> cases{
    {1, {300, 400, 5, 0}, {{0, 0}, {100, 37.5f}, {200, 75}, {300, 112.5f}, {400, 150}, {300, 187.5f}, {200, 225}, {100, 262.5f}, {0, 300}}},
    {1, {300, 400, 5, 2}, {{200, 0}, {300, 37.5f}, {400, 75}}},
    {2, {300, 400, 5, 0},
      {{0, 0}, {100, 75}, {200, 150}, {300, 225}, {400, 300}, {300, 300}, {200, 300}, {100, 300}, {0, 300}, {100, 375}}},
    {3, {300, 400, 5, 0}, {{0, 0}, {100, 50}, {200, 75}, {300, 100}, {400, 150}, {300, 200}, {200, 225}, {100, 250}, {0, 300}}},
    {4, {100, 200, 400, 3, 3, 0}, {{50, 50}, {100, 100}, {200, 100}, {300, 100}, {350, 150}, {400, 200}, {200, 200}, {0, 200}, {50, 250}}},
  };
  for (auto& [style, parameters, places] : cases) {
    // Get checks the parameters and returns a function from a step to its place, which also goes
    // on past the first period, as step 9 of style 2 shows.
    auto way = MapArrangement::Get(style, parameters);
    for (int step = 0; auto& place : places) {
      EXPECT_NEAR(way(step).x, place.x, 0.01f) << style << " at " << step;
      EXPECT_NEAR(way(step).y, place.y, 0.01f) << style << " at " << step;
      ++step;
    }
  }
  // Refused are the styles 0 and 5, which do not exist, a row with a single place, which leaves no
  // distance to divide the width by, too few parameters, and a negative beginning.
  for (auto& [style, parameters] : std::vector<std::pair<int32_t, std::vector<int32_t>>>{{0, {300, 400, 5, 0}}, {5, {300, 400, 5, 0}},
         {1, {300, 400, 1, 0}}, {2, {300, 400}}, {3, {300, 400, 5, -1}}, {4, {100, 200, 400, 1, 3, 0}}})
    EXPECT_THROW(MapArrangement::Get(style, parameters), std::invalid_argument) << style;
}

// The tables and the scenarios that were read are shared by the whole process, so each test clears
// them for the next. The program is still there meanwhile, as members are destroyed after the
// destructor's body.
struct MapRules : testing::Test {
  ~MapRules() override {
    MasterCache::Clear();
    ovo::ScenarioRepository::Instance().Clear();
  }
  Program program{{.headless = true}};
};

TEST_F(MapRules, SquaresWithoutARowArePlainAndMapsOpenOneAfterTheOther) {
  MapMaster::Provide({{.Id = 3, .GroupId = 1}, {.Id = 5, .GroupId = 2}});
  MapGroupMaster::Provide({{.Id = 1, .AreaId = 1}, {.Id = 2, .AreaId = 1}});
  // The rows come out of order and with gaps. Squares has to return one square for each step from
  // 0 to 10, eleven in all, with SquareId 0 where no row is.
  MapSquareMaster::Provide(
    {{.MapId = 3, .Step = 10, .SquareId = 7, .IsFinal = true}, {.MapId = 3, .Step = 3, .SquareId = 8}, {.MapId = 3, .Step = 0}});
  auto map = *CommonMapMaster::Find(MapKey(false, 3));
  auto squares = map.Squares();
  ASSERT_EQ(squares.size(), 11u);
  for (int32_t step = 0; auto& square : squares) {
    EXPECT_EQ(square.Step, step);
    EXPECT_EQ(square.SquareId, step == 10 ? 7 : step == 3 ? 8 : 0);
    ++step;
  }
  EXPECT_EQ(map.LastSquareStep(), 10);
  // Map 3 is the first and open from the start. Map 5 waits, as nothing of map 3 has been walked,
  // and map 4 has no row, so it is not found at all.
  EXPECT_TRUE(map.IsReleased());
  EXPECT_FALSE(CommonMapMaster::Find(MapKey(false, 5))->IsReleased());
  EXPECT_FALSE(CommonMapMaster::Find(MapKey(false, 4)));
}

// Where the player stands is not set anywhere here: it follows from the episodes she has read,
// which lie as rewards on the squares.
TEST_F(MapRules, ThePlayerWalksByReading) {
  constexpr int64_t open = 1, read = 3;
  constexpr auto episode = static_cast<int32_t>(RewardType::Episode), money = static_cast<int32_t>(RewardType::Money);
  MapMaster::Provide({{.Id = 4, .IsFinal = true}, {.Id = 2}});
  MapFreeMaster::Provide({{}});
  MapFreeSquareMaster::Provide({{.Step = 0}, {.Step = 2, .SquareId = 1, .IsFinal = true}});
  SquareMaster::Provide({{.Id = 1, .RewardType = money, .RewardNum = 10}, {.Id = 8, .RewardType = episode, .RewardId = 108},
    {.Id = 9, .RewardType = episode, .RewardId = 109}, {.Id = 10, .RewardType = episode, .RewardId = 110}});
  MapSquareMaster::Provide(
    {{.MapId = 2, .Step = 3, .SquareId = 8}, {.MapId = 2, .Step = 2, .SquareId = 1}, {.MapId = 2, .Step = 6, .SquareId = 9},
      {.MapId = 2, .Step = 7, .IsFinal = true}, {.MapId = 4, .Step = 5, .SquareId = 10, .IsFinal = true}});
  struct Case {
    int64_t scenario, status;
    MapKey current;
    int32_t step;                              // on map 2
  };
  auto first = MapKey(false, 2), last = MapKey(false, 4);
  // The cases build on each other, as nothing is cleared between them. On map 2 the episodes lie
  // at steps 3 and 6. Reading 108 leads to step 3; reading 109 leads past step 6 to the end at 7,
  // since no other episode is in the way. Map 4 is next, and reading 110 there opens the free map.
  for (auto& [scenario, status, current, step] :
    std::vector<Case>{{110, open, first, 0}, {108, read, first, 3}, {109, read, last, 7}, {110, read, MapKey::Free(), 7}}) {
    ovo::ScenarioRepository::Instance().Update({{scenario, static_cast<int32_t>(status)}});
    EXPECT_EQ(MapProgressRepository::CurrentMap(), current) << scenario;
    EXPECT_EQ(MapProgressRepository::Get(first).Step, step) << scenario;
    EXPECT_EQ(CommonMapMaster::Free().IsReleased(), current.IsFree) << scenario;
  }
  // Everything is still read, but the last free square has lost its reward, so the current map
  // falls back to the last ordinary one.
  MapFreeSquareMaster::Provide({{.Step = 0}, {.Step = 2, .IsFinal = true}});
  EXPECT_EQ(MapProgressRepository::CurrentMap(), last) << "nothing lies on the free one";
}

// One of the ways is enough, but all of its conditions.
TEST_F(MapRules, LockedThingsOpenByAnyOfTheirWays) {
  auto episode = [](int32_t id) {
    ScenarioMaster row;
    row.ScenarioId = id;
    return row;
  };
  ScenarioMaster::Provide({episode(1), episode(2), episode(3)});
  auto condition = [](int32_t id, int32_t group, int32_t read) {
    return ReleaseConditionMaster{.Id = id,
      .ReleaseType = ReleaseType::Scenario,
      .ReleaseId = 9,
      .GroupId = static_cast<uint64_t>(group),
      .ConditionType = ConditionType::Scenario,
      .ConditionId = read};
  };
  // Rows 1 and 3 form group 1, which needs episodes 1 and 2; row 2 alone is group 2 and needs
  // episode 3. The rows of a group do not lie side by side, so the groups cannot be read off their
  // order.
  ReleaseConditionMaster::Provide({condition(1, 1, 1), condition(2, 2, 3), condition(3, 1, 2)});
  using ovo::ReleaseConditionModelCreator::IsReleased;
  // Not the 3 of the test above: both have to count as read.
  constexpr int64_t read = 7;
  auto& scenarios = ovo::ScenarioRepository::Instance();
  struct Case {
    std::vector<int64_t> read;
    bool isOpen;
  };
  for (auto& [ids, isOpen] : std::vector<Case>{{{}, false}, {{1}, false}, {{2}, false}, {{1, 2}, true}, {{3}, true}}) {
    // Without this the third case, {2}, would still find episode 1 read from the second, and group
    // 1 would be complete.
    scenarios.Clear();
    for (auto id : ids) scenarios.Update({{id, read}});
    EXPECT_EQ(IsReleased(ReleaseType::Scenario, 9), isOpen) << testing::PrintToString(ids);
  }
  EXPECT_FALSE(IsReleased(ReleaseType::Scenario, 8)) << "nothing opens what has no conditions";
}
