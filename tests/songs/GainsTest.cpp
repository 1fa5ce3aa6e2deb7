// What a live brings: the server's answer, and the screens that tell of it.
#include "tests/support/AtScreen.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "live/result/LiveAchieve.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Scenario.h"
#include "player/ResultRewards.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Songs.h"
#include "server/Stories.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"

using namespace NetworkModel;

// Plays lives on song 1 against the server and compares its answers with the state it keeps. The
// two members read master data while the fixture is being built, which works because the base
// class is constructed before them.
struct GainsTest : AtScreen {
  const int64_t chart = ChartUtility::CreateChartId(1, Difficulty::Easy, ChartCategory::Normal);
  const int32_t notes = LiveMusicDifficultyMaster::GetByPK(1, 1)->Notes;
  // Starts a live with the player's first unit and the last guest of the list, then reports a
  // success with all notes in the first of the five counts and a combo over the whole song. Only
  // score and mode differ between calls, so even Play(1) is a full combo.
  ResLiveResult Play(int64_t score, LivePlayMode mode = LivePlayMode::Normal) {
    auto unit = State<Server::Units>().units.front().userUnitId;
    auto guest = Ask<ResLiveStageGuest>().guestList.back().userId;          // no friend yet
    auto start =
      Ask<ResLiveStageStart>({.chartId = chart, .guestUserId = guest, .unitId = unit, .livePlayMode = static_cast<int32_t>(mode)});
    return Ask<ResLiveResult>({.play = start.playId,
      .result = static_cast<int64_t>(LiveResultType::Success),
      .score = score,
      .combo = notes,
      .notes = {notes, 0, 0, 0, 0},
      .tension = 100,
      .totalNotes = notes});
  }
};

TEST_F(GainsTest, TheServerTellsWhoHasGrown) {
  auto before = Ask<ResLiveStageMain>().rewards;
  ASSERT_EQ(before.size(), 3);
  auto most = GetValue(ConfigDefinition::MaxGold);
  // The purse is filled to its limit before the live, so that none of the money earned fits in.
  server.players.Find(id)->Get<UserStatus>().money = most;
  auto reply = Play(1'000'000);
  using enum LiveResultTransitionId;
  EXPECT_EQ(reply.transition, (std::vector{Score, Reward, Intimate, AuraStatus}));
  ASSERT_FALSE(reply.intimate.empty());
  for (auto& card : reply.intimate) {
    EXPECT_EQ(card.team, -1);
    EXPECT_EQ(card.intimatePointList[0].intimatePoint, card.intimatePointList[0].beforeIntimatePoint + 2);
  }
  for (auto& [id, idol] : reply.aura->characters) EXPECT_GT(idol.auraPoint, 0) << id;

  // What has been given is no longer promised.
  auto sum = [](const std::vector<RewardItem>& list) {
    int64_t all = 0;
    for (auto& reward : list) all += reward.rewardNum;
    return all;
  };
  // The first list is of score steps, the second of combo steps. What is missing from them now
  // must equal what the reply has just handed out.
  auto after = Ask<ResLiveStageMain>().rewards;
  EXPECT_EQ(sum(before[0]) - sum(after[0]), sum(reply.reward->scoreRewardList));
  EXPECT_EQ(sum(before[1]) - sum(after[1]), sum(reply.reward->comboRewardList));

  // With a full purse the money waits in the present box.
  int64_t promised = reply.reward->earnedMoney, sent = 0;
  for (auto* list : {&reply.reward->scoreRewardList, &reply.reward->comboRewardList, &reply.reward->clearRewardList})
    for (auto& reward : *list) promised += reward.rewardType == static_cast<int64_t>(RewardType::Money) ? reward.rewardNum : 0;
  for (auto& present : State<Server::Presents>().box)
    if (present.message == "ライブの報酬です。") sent += present.presentNum;
  EXPECT_EQ(State<UserStatus>().money, most);
  EXPECT_EQ(sent, promised);

  // An idol who has come so far tells more of herself, once; whoever has not read the beginning is told when she has.
  auto episodes = Server::Episodes();
  auto episode = std::ranges::find_if(episodes, [&](auto& one) { return reply.aura->characters.contains(one.idol); });
  auto later = std::find_if(episode + 1, episodes.end(), [&](auto& one) { return reply.aura->characters.contains(one.idol); });
  ASSERT_NE(later, episodes.end());
  std::vector<int64_t> released, coins;
  // Only the first episode gets the one before it marked as read, so points are all it still
  // lacks; the second has to wait for a reading as well.
  server.players.Find(id)->Get<Server::Stories>().status[episode->id - 1] = Server::Stories::Read;
  // Three lives: without extra points nothing is announced, with 100,000 the first episode is, and
  // after that it is not announced again. An idol without points counts as having 0.
  for (int32_t points : {0, 100'000, 0}) {
    auto& player = *server.players.Find(id);
    for (auto who : {episode->idol, later->idol}) {
      auto& idol = player.Get<Server::Idols>().list[who];
      idol.auraPoint = idol.auraPoint.value_or(0) + points;
    }
    // Lives cost stamina, so it is filled up before each one; otherwise a later round could be
    // refused.
    player.Get<UserStatus>().charisma = 100;
    auto told = Play(1).featureReleases;
    released.push_back(std::ranges::count(told, episode->id, &FeatureReleaseNetworkModel::id));
    EXPECT_EQ(std::ranges::count(told, later->id, &FeatureReleaseNetworkModel::id), 0);
    coins.push_back(State<UserStatus>().coin);
  }
  EXPECT_EQ(released, (std::vector<int64_t>{0, 1, 0}));
  EXPECT_GT(coins[1], coins[0]);                // the levels on the way are rewarded, once
  EXPECT_EQ(coins[2], coins[1]);
  EXPECT_TRUE(State<Server::Stories>().status[episode->id] & Server::Stories::Open);
  // The idol of the second episode has the points by now, so reading what comes before it is the
  // last condition. The answer to the reading must announce it, as no live has.
  auto read = Ask<ResScenarioResult>({.scenarioId = later->id - 1}).featureReleases;
  ASSERT_EQ(read.size(), 1);
  EXPECT_EQ(read[0].id, later->id);
}

TEST_F(GainsTest, WhoIsAsCloseAsCanBeTellsMoreAtOnceOrWhenTheEpisodeBeforeIsRead) {
  auto episodes = Server::Episodes();
  auto episode = std::ranges::find_if(episodes, [](auto& one) { return one.friendCard != 0; });
  ASSERT_NE(episode, episodes.end());
  auto card = CardMaster::GetByPK(episode->friendCard);
  auto gauge = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card->RarityId).front();
  // If the previous episode was read, the live itself names the new one and a second reading adds
  // nothing. If it was only open, the live does not name it and the reading does. The counts are 0
  // or 1 and are compared with the flag.
  for (bool hasRead : {true, false}) {
    auto& player = *server.players.Find(id);
    auto& leader = player.Get<Server::Units>().units.front().unitCardList.front();
    std::ranges::find(player.Get<Server::Cards>().owned, leader.userCardId, &UserCardNetworkModel::userCardId)->cardId = card->CardId;
    // The whole map is replaced, so the episode opened in the first round is closed again for the
    // second.
    player.Get<Server::Stories>().status = {{episode[-1].id, Server::Stories::Open | (hasRead ? Server::Stories::Read : 0)}};
    // One point short of the end of the gauge. A live adds 2, as the first test shows, so a single
    // one fills it.
    player.Get<Server::Cards>().intimates = {
      {.cardGroupId = card->GroupId, .intimateGaugeList = {{.intimateGaugeId = gauge->Id, .intimatePoint = gauge->MaxIntimatePoint - 1}}}};
    player.Get<UserStatus>().charisma = 100;
    auto bond = Play(1).intimate.front();
    EXPECT_EQ(std::ranges::count(bond.getRewardList, episode->id, &RewardItem::rewardId), hasRead);
    EXPECT_TRUE(State<Server::Stories>().status[episode->id] & Server::Stories::Open);
    auto read = Ask<ResScenarioResult>({.scenarioId = episode[-1].id}).featureReleases;
    EXPECT_EQ(std::ranges::count(read, episode->id, &FeatureReleaseNetworkModel::id), !hasRead);
  }
}

TEST_F(GainsTest, StepsAreReachedNowOrBefore) {
  using enum AchieveRank;
  LiveRecordRepository::Instance().Clear();
  LiveRecordRepository::Instance().Update(1, 1, ChartBestRecordNetworkModel{.score = 1, .combo = 1, .clear = 3},
    ChartBestRewardNetworkModel{.score = 2, .combo = 4, .clear = 1}, 0);
  ChartModel song(1, Difficulty::Easy, ChartCategory::Normal, ChartOpenType::Released);
  LiveResultLiveRecordNetworkModel now{.record = ChartBestRecordNetworkModel{.score = 9'999'999, .combo = 1, .clear = 30},
    .reward = ChartBestRewardNetworkModel{.score = 4, .combo = 4, .clear = 4}};
  // Before the live 2 score steps, 4 combo steps and 1 clear step are reached; the live reaches 4
  // of each. A normal live thus brings 2 + 0 + 3 = 5 rewards, an auto live only the 3 for clears,
  // and practice none.
  struct {
    std::optional<LivePlayMode> mode;           // none: no live
    const char* states;                         // of score and clears: before, now, not yet
    size_t rewards;
  } cases[]{{{}, "bbnn bnnn", 0}, {LivePlayMode::Normal, "bb++ b+++", 5}, {LivePlayMode::Auto, "bbnn b+++", 3},
    {LivePlayMode::Practice, "bbnn bnnn", 0}};
  for (auto& [mode, states, rewards] : cases) {
    LiveStage::LiveAchieveModel model(song, mode ? std::optional(LiveStage::RecordAfterLive(*mode, now)) : std::nullopt);
    std::string seen;
    for (auto type : {AchieveType::Score, AchieveType::Clear}) {
      if (!seen.empty()) seen += ' ';
      // The number of the state picks the letter: 0 is b, 1 is + and 2 is n.
      for (auto& step : model.Of(type).ItemModelList) seen += "b+n"[static_cast<size_t>(step.State)];
    }
    EXPECT_EQ(seen, states);
    EXPECT_EQ(model.GetRewards().size(), rewards);
    EXPECT_EQ(model.ExistsAchieved(), rewards > 0);
    // Combo is not in the text, but its steps were all reached before, so counting the letters n
    // still gives the full number.
    EXPECT_EQ(model.CountNotAchieved(), std::ranges::count(seen, 'n'));
  }
}

TEST_F(GainsTest, EqualRewardsStandTogetherWithTheirMarks) {
  // The two entries of item 7 become one of 1 + 2 = 3 with the marks of both, rare and sold. Money
  // is given first and must stand last.
  auto list =
    ResultRewardData::ListOf({{.rewardType = 3, .rewardNum = 5}, {.rewardType = 2, .rewardId = 7, .rewardNum = 1, .rareFlg = true},
      {.rewardType = 2, .rewardId = 4, .rewardNum = 1}, {.rewardType = 2, .rewardId = 7, .rewardNum = 2, .isSell = true}});
  ASSERT_EQ(list.size(), 3);
  EXPECT_EQ(list[0].RewardData, RewardData(RewardType::Item, 7, 3));
  EXPECT_TRUE(list[0].RareFlg && list[0].SoldFlg && !list[0].NewFlg);
  EXPECT_EQ(list[1].RewardData.Id, 4);
  EXPECT_EQ(list[2].RewardData.Type, RewardType::Money);
}

// Where results show rewards: in a row, or as a card that turns over once its turn has come.
TEST_F(GainsTest, RewardsStandInARowAndRareCardsTurnOver) {
  Open(Scene::Home);
  auto canvas = ObjectWorld::Find<Canvas>();
  // The pointer passed in is null and only tells the template which type to create.
  auto make = [&]<class T>(std::string_view name, T*) { return Layouts::Create<T>(name, &canvas->Host()); };
  for (size_t count : {0, 2}) {
    auto panel = make("Reward/Panel", static_cast<ResultRewardPanel*>(nullptr));
    panel->Initialize(std::vector(count, RewardData(RewardType::Money, 0, 5)));
    EXPECT_EQ(panel->GetAllBelow<RewardIconWithAmount>().size(), count);
    EXPECT_EQ(Walks::Shows("報酬はありません"), count == 0);
    // Removed before the next round, so that the text for no rewards cannot be found in an old
    // panel.
    panel->Host().Destroy();
  }
  for (int32_t id : {101, 105}) {
    auto& card = *CardMaster::GetByPK(id);
    bool isRare = card.RarityId > static_cast<int>(Rarity::SilverS);
    auto icon = make("Reward/StandUp", static_cast<StandUpIcon*>(nullptr));
    auto& picture = icon->GetBelow<RawImage>(InactiveToo)->Host();
    Forget(icon->SetCardAsync(card));
    App::Play(1);
    EXPECT_TRUE(picture.IsActive());
    Forget(icon->RevealAsync());
    // Shortly after the start only a card above SilverS is in the middle of its turn, seen by its
    // scale. At the end both pictures must be back at full size.
    App::Play(0.1);
    EXPECT_EQ(picture.Scale() != Vec3(1, 1, 1), isRare);
    App::Play(1);
    EXPECT_EQ(picture.Scale(), Vec3(1, 1, 1));
    icon->Host().Destroy();
  }
}

// From the score to the next song: every screen shows what was before and what is, and the stores know it already.
TEST_F(GainsTest, ScreensLeadFromTheScoreToTheNextSong) {
  Open(Scene::Home);
  auto& idols = Character::CharacterRepository::Instance();
  // Taken over before Play, so the client starts from the points the idols had before the live.
  idols.Update(State<Server::Idols>().list);
  auto reply = Play(1'000'000);
  LiveChoice choice{.Chart = Chart::Create(chart), .Guest = Ask<ResLiveStageGuest>().guestList.back()};
  choice.Unit = State<Server::Units>().units.front();
  LiveStagePlayStatus::Start(choice, LiveSituation::Normal, 0, ConsumeResourceType::Charisma);
  // Left at false so that the request for a friend comes up after the rate.
  Session::Set(SessionKey::IsShownFriendRequest, false);
  LiveStage::ScoreModel score(1'000'000, 1'000'000);
  LiveStage::ComboModel combo({.NowCombo = notes, .MaxCombo = notes, .Evaluations = {notes}}, notes);
  auto parameter = std::make_shared<LiveResultLoadParameter>(LiveStagePlayResultModel(score, combo, {}), 100);
  parameter->SetLiveResultResponse(reply);
  SceneManager::Instance().LoadScene(Scene::LiveResult, parameter);
  auto waitFor = [&](std::string_view name) {
    // The object must exist and input must be free before the test goes on. If that takes too
    // long, the texts on the screen are printed with the failure.
    EXPECT_TRUE(App::PlayUntil([&] { return ObjectWorld::FindObject(name) && Startup::IsInputFree(); }, 30))
      << name << " " << testing::PrintToString(Walks::Texts());
  };

  waitFor("AchievePopup");
  App::Play(4);
  Shot("achieve");
  for (auto& [id, idol] : reply.aura->characters) EXPECT_EQ(idols.Get(id)->AuraPoint, idol.auraPoint);
  Tap("AchievePopup/OK", 1);
  waitFor("RateDetailPopup");
  App::Play(4);
  Shot("rate");
  Tap("AcquiredRewardsPopup/OK", 1);               // of all steps together
  Tap("RateDetailPopup/OK", 1);
  waitFor("FriendRequestPopup");
  Shot("friend");
  Tap("FriendRequestPopup/OK", 1);
  Tap("DevuPopup/OK", 1);
  EXPECT_EQ(State<Server::Friends>().asked.size(), 1);
  Tap("Buttons/OK", 6);
  Shot("rewards");
}
