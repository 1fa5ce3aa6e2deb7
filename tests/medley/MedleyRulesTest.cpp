// Who sings in which team of a medley unit, which songs make up a medley, and where one that was cut off goes on.
#include "tests/support/CardTables.h"
#include "events/live/medley/MedleyMasters.h"
#include "events/live/medley/MedleySongs.h"
#include "events/live/medley/MedleyTeams.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/stage/MusicMasters.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include <gtest/gtest.h>

using namespace ovo::Event::Medley;

// Checks the medley rules on the models alone, with neither a scene nor a server. Most tests first
// put their own rows into the static master tables through Provide, directly or by way of Own, and
// then ask a model. Own has to run before Teams, since it fills the card master and returns the
// cards the editor picks from. Tables, session and card models are shared by all tests, so a test
// sets up what it relies on.
struct MedleyRulesTest : testing::Test, CardTables {
  // Each is better than the next one; card 1 in attack, the last one in HP.
  UnitCards Own(int count, int copies = 1) {
    std::vector<CardMaster> rows;
    for (int id = 1; id <= count; ++id) {
      auto row = MakeCard(id, id, 5, 1, 12);
      // Attack falls by 10 from card to card while HP rises by 10: card 1 has 4990 and 1010, card
      // 50 has 4500 and 1500. The ids in a team therefore show which value it was sorted by.
      row.DefaultAttack = row.MaxAttack = 5000 - 10 * id;
      row.DefaultHp = row.MaxHp = 1000 + 10 * id;
      row.LiveMemberSkillId = 1;
      rows.push_back(row);
    }
    CardMaster::Provide(rows);
    // Models are cached, so those of an earlier set of cards have to go before new ones come in.
    ovo::UserCardModelService::ClearCache();
    std::vector<NetworkModel::UserCardNetworkModel> owned;
    // Copies share the card id but not the id of the owned card: with 13 cards, card 1 is owned as
    // 1 and as 14.
    for (int copy = 0; copy < copies; ++copy)
      for (int id = 1; id <= count; ++id) owned.push_back(Owned(copy * count + id, id, 1));
    ovo::UserCardModelService::BulkUpdateUserCardModelList(owned);
    return ovo::UserCardModelService::GetUserCards();
  }
  // A unit is one flat list of 36 places, twelve to a team, so place 23 is still in team 1 and
  // place 24 in team 2. Empty places are null and are left out.
  static std::array<std::vector<int64_t>, 3> Teams(const UnitCards& owned, MedleyAutoEditType type) {
    auto unit = MedleyUnitAutoEditModel(MedleyUnitAutoEditSelectorModel(MusicType::NoType), owned).AutoEdit(type);
    EXPECT_EQ(unit.size(), 36u);
    std::array<std::vector<int64_t>, 3> teams;
    for (size_t i = 0; i < unit.size(); ++i)
      if (unit[i]) teams[i / 12].push_back(unit[i]->CardMaster()->CardId);
    return teams;
  }
};

// The chosen team is filled first, but one card is held back for each other team if there are
// enough. 13 cards with Tension leave 13 - 2 = 11 for it; 24 with Atk give 12 to the first team,
// and the other 12 become 11 and 1.
TEST_F(MedleyRulesTest, NobodyStaysWithoutATeam) {
  using enum MedleyAutoEditType;
  struct {
    int cards;
    MedleyAutoEditType type;
    std::array<size_t, 3> sizes;
  } table[]{{0, Atk, {0, 0, 0}}, {2, Atk, {1, 1, 0}}, {3, Atk, {1, 1, 1}}, {13, Tension, {1, 11, 1}}, {24, Atk, {12, 11, 1}},
    {50, Skill, {12, 12, 12}}, {50, None, {0, 0, 0}}};
  for (auto& row : table) {
    auto teams = Teams(Own(row.cards, 2), row.type);
    std::set<int64_t> all;
    for (size_t i = 0; i < 3; ++i) {
      EXPECT_EQ(teams[i].size(), row.sizes[i]) << row.cards << " cards, team " << i;
      all.insert(teams[i].begin(), teams[i].end());
    }
    // A set keeps an id once, so if both copies of a card had been placed it would be smaller than
    // the sum.
    EXPECT_EQ(all.size(), row.sizes[0] + row.sizes[1] + row.sizes[2]) << "a second copy was taken";
  }
}

TEST_F(MedleyRulesTest, TheTeamOfFirstChoiceHasTheBestForIt) {
  auto owned = Own(14);
  auto [atk, tension, skill] = Teams(owned, MedleyAutoEditType::Atk);
  EXPECT_EQ(std::set(atk.begin(), atk.end()), (std::set<int64_t>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}));
  // Attack has taken 1 to 12. Of the two cards left, tension gets 14, which has more HP, and skill
  // the other.
  EXPECT_EQ(tension, (std::vector<int64_t>{14}));
  EXPECT_EQ(skill, (std::vector<int64_t>{13}));
  std::tie(atk, tension, skill) = std::tuple_cat(Teams(owned, MedleyAutoEditType::Tension));
  EXPECT_EQ(tension, (std::vector<int64_t>{14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3}));
}

TEST_F(MedleyRulesTest, SkillsAreWorthWhatTheyBring) {
  using enum LiveSkillType;
  struct {
    LiveSkillType type;
    float time;
    std::vector<int32_t> params;
    int32_t worth;
  } table[]{{ScoreUp, 7.5f, {20}, 26250}, {TensionUp, 1, {10}, 5000}, {ComboBonusUp, 10, {30}, 21000},
    {ScoreFrenzy, 5, {0, 30, 0, 4}, 24250}, {ComboContinue, 5, {1}, 0}, {Multiple, 1, {2, 3, 99}, 5000}, {Multiple, 1, {1, 2}, 5000},
    {ScoreUp, 5, {}, 0}};
  auto card = Own(1).front();
  for (auto& row : table) {
    // Skill 1 is the row under test; 2 and 3 serve the rows of type Multiple, whose parameters are
    // skill ids. {2, 3, 99} is worth 5000 + 0 and nothing for the unknown 99. In {1, 2} its own id
    // adds nothing; following it would never end.
    LiveSkillMemberMaster::Provide(
      {{.LiveMemberSkillId = 1, .Type = static_cast<int32_t>(row.type), .Params = row.params, .Time = row.time},
        {.LiveMemberSkillId = 2, .Type = static_cast<int32_t>(TensionUp), .Params = {10}, .Time = 1},
        {.LiveMemberSkillId = 3, .Type = static_cast<int32_t>(ComboContinue), .Params = {1}, .Time = 5}});
    EXPECT_EQ(MedleyUnitAutoEditSelectorModel(MusicType::NoType).SkillSelector(*card), row.worth) << NameOf(row.type);
  }
}

TEST_F(MedleyRulesTest, ARankIsReachedWithItsBorder) {
  MedleyTeamRankMaster::Provide(
    {{.TeamType = 0, .Rank = 1, .Border = 100}, {.TeamType = 0, .Rank = 2, .Border = 200}, {.TeamType = 1, .Rank = 4}});
  // A value below the lowest border still has the first rank, but a team type without rows, as 2
  // below, has rank 0.
  for (auto [value, rank] : {std::pair(0, 1), {99, 1}, {100, 1}, {199, 1}, {200, 2}, {999, 2}})
    EXPECT_EQ(MedleyTeamRankMaster::RankOf(0, value), rank) << value;
  EXPECT_EQ(MedleyTeamRankMaster::RankOf(2, 50), 0);
}

TEST_F(MedleyRulesTest, SongsArePlayedAsTheyWerePicked) {
  SaveManager::Open("");
  Session::Clear();
  MedleyLotteryMaster::Provide({{.MusicId = 5}, {.MusicId = 6}, {.MusicId = 5}, {.MusicId = 7}, {.MusicId = 8}, {.MusicId = 9}});
  LiveMusicDifficultyMaster::Provide({{.MusicId = 5, .Difficulty = 1, .Level = 3}, {.MusicId = 9, .Difficulty = 1, .Level = 4}});
  MedleySongSelectPopupModel model(NetworkModel::ResMedleyLottery{});
  EXPECT_EQ(model.LotteryMusicIds, (std::vector{5, 6, 7, 8, 9}));
  for (int song : {5, 6, 7}) EXPECT_TRUE(model.Tap(song));
  EXPECT_FALSE(model.IsTapableDecideButton());
  EXPECT_TRUE(model.Tap(8));
  EXPECT_TRUE(model.IsTapableDecideButton());
  EXPECT_FALSE(model.Tap(9));                    // no place is left
  // A second tap takes a song out and leaves its place open. The next one fills that gap, so 9
  // comes second and not last.
  EXPECT_TRUE(model.Tap(6));
  EXPECT_TRUE(model.Tap(9));
  EXPECT_EQ(model.SelectedMusicIds(), (std::vector{5, 9, 7, 8}));
  // Songs 5 and 9 bring 3 + 4; 7 and 8 have no difficulty row and add nothing.
  EXPECT_EQ(model.TotalLevel(), 7);

  Session::Set(SessionKey::MedleySelectSongs, {7, 0, 5, 0});    // begun before
  EXPECT_EQ(MedleySongSelectPopupModel(NetworkModel::ResMedleyLottery{}).SelectedMusicIds(), (std::vector{7, 0, 5, 0}));
  NetworkModel::ResMedleyLottery fixed;
  fixed.musicIds = {8, 7, 6, 5};
  // A choice that the server has already taken can be looked at but not changed or decided again.
  fixed.isMusicSelected = true;
  MedleySongSelectPopupModel shown(fixed);
  EXPECT_FALSE(shown.Tap(8));
  EXPECT_EQ(shown.SelectedMusicIds(), fixed.musicIds);
  EXPECT_FALSE(shown.IsTapableDecideButton());
}

// Three seconds before what has been reached, and no earlier than three before the part that is sung.
TEST_F(MedleyRulesTest, AMedleyGoesOnWhereItWasCutOff) {
  LiveStagePlayStatus status;
  status.Chart =
    NetworkModel::Chart::CreateMedleyChart({{.MusicStartTime = 10, .MusicEndTime = 18}, {.MusicStartTime = 40, .MusicEndTime = 52}},
      Difficulty::Hard, ChartCategory::NormalMedley, 0, MusicType::All, "");
  status.MedleyIndex = 1;
  // The second part begins at 40. From 0 the start is held at 40 - 3 = 37; from 45 it is 45 - 3 =
  // 42.
  for (auto [reached, start] : {std::pair(0, 37), {45, 42}}) {
    status.SongTime = static_cast<float>(reached);
    EXPECT_EQ(status.GetStartTime(), start) << reached;
  }
}
