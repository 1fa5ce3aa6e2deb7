// Other players and stories at the server.
#include "tests/support/AtServer.h"
#include "live/stage/MusicMasters.h"
#include "net/messages/Account.h"
#include "net/messages/BadgeIconType.h"
#include "map/ReleaseConditionMaster.h"
#include "map/story/StoryMapMasters.h"
#include "net/messages/Home.h"
#include "net/messages/Scenario.h"
#include "story/data/ScenarioMasters.h"
#include "net/messages/Sync.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "player/UserLevel.h"
#include "server/People.h"
#include "server/Songs.h"
#include "server/Stories.h"

using namespace NetworkModel;

// Tests how a player deals with others at the server (friends, greetings, profiles) and how
// episodes are opened, read and rewarded. The other players are neighbours whom the server itself
// plays: what they answer takes effect when the clock reaches their AnswersAt, so the tests ask,
// move `time` and ask again. Small tables are provided before the requests that depend on them,
// and stored state is set or read directly where no message would do it. Most tests are one long
// sequence in which later checks build on earlier steps.
struct PeopleTest : AtServer {
  PeopleTest() {
    // Room for five friends at level 1 is what the test of friendship fills up to the last place.
    UserLevelMaster::Provide({{.Level = 1, .MaxFriendNum = 5}, {.Level = 2, .NecessaryExp = 100, .AccumulateExp = 100, .MaxFriendNum = 6}});
  }
  // Friends, asked, asking.
  std::array<size_t, 3> Lists() {
    auto lists = Ask<ResFriend>();
    return {lists.friendList.size(), lists.requestList.size(), lists.noticeList.size()};
  }
  // Asks for the profile as the client would, so this is the relation she is shown and not the
  // stored one. It needs a known user, since userStatus is used unchecked.
  RelationType RelationTo(int64_t user) { return static_cast<RelationType>(Ask<ResPlayerMain>({.userId = user}).userStatus->relationType); }
  using Counts = std::array<size_t, 3>;
};

TEST_F(PeopleTest, FriendsAreAskedAcceptedAndReleased) {
  // The extra parentheses keep the commas within the braces from splitting the macro's arguments.
  ASSERT_EQ(Lists(), (Counts{3, 0, 2}));
  auto search = [&](std::string text, int page = 1) { return Ask<ResFriendSearch>({.searchParam = text, .page = page}).searchList; };
  auto strangers = search("");
  EXPECT_EQ(strangers.size(), 20u);
  // Strangers come in pages of 20. Three friends and two who are asking are left out, so the
  // second page holds all neighbours less 5 and less the 20 already shown.
  EXPECT_EQ(search("", 2).size(), Server::Neighbours().size() - 5 - 20);
  EXPECT_TRUE(search("", 3).empty());
  // Keeps those with an open manner, on whose consent the later steps rely. At least three must
  // remain, because strangers[2] is used below.
  std::erase_if(strangers, [](auto& found) { return Server::FindNeighbour(found.userId)->manner != Server::Manner::Open; });
  auto one = strangers[0], other = strangers[1];
  EXPECT_EQ(search(one.userName).at(0).userId, one.userId);
  EXPECT_EQ(search(std::to_string(id)).at(0).relationType, static_cast<int64_t>(RelationType::Myself));

  // Taken back, and answered.
  auto request = Ask<ResFriendRequest>({.userId = {one.userId, other.userId}}).requestList;
  ASSERT_EQ(request.size(), 2u);
  EXPECT_EQ(Refused<ResFriendRequest>({.userId = {one.userId}}), CannotAskToBeFriends);
  EXPECT_EQ(Refused<ResFriendRequest>({.userId = {5}}), UserIsUnknown);
  // The first of the two could be asked, but the unknown one spoils the whole request. The list
  // further down shows it: two were asked, one is taken back, and exactly one is left.
  EXPECT_EQ(Refused<ResFriendRequest>({.userId = {strangers[2].userId, 5}}), UserIsUnknown);      // all or none
  EXPECT_EQ(RelationTo(one.userId), RelationType::Requesting);
  Ask<ResRequestCancel>({.friendRequestId = {request[0].friendRequestId}});
  EXPECT_EQ(Refused<ResRequestCancel>({.friendRequestId = {request[0].friendRequestId}}), FriendRequestIsGone);
  EXPECT_EQ(Lists(), (Counts{3, 1, 2}));
  // The moment of the answer is worked out from the time of asking, so it must be taken before the
  // clock moves.
  auto answered = Server::FindNeighbour(other.userId)->AnswersAt(time);
  // One second earlier nothing has changed. At the very second, the request turns into a friend: 3
  // and 1 become 4 and 0.
  time = answered - 1;
  EXPECT_EQ(Lists(), (Counts{3, 1, 2}));
  time = answered;
  EXPECT_EQ(Lists(), (Counts{4, 0, 2}));
  EXPECT_EQ(RelationTo(other.userId), RelationType::Friend);

  auto asking = Ask<ResFriend>().noticeList;
  EXPECT_EQ(
    Refused<ResRequestCancel>({.friendRequestId = {*asking[0].friendRequestId}}), FriendRequestIsGone);  // it is not hers to take back
  // This consent fills the fifth and last place. From here on neither another consent nor a new
  // request is possible, but a refusal still is, since it needs no place.
  Ask<ResRequestConsent>({.friendRequestId = {*asking[0].friendRequestId}});
  EXPECT_EQ(Refused<ResRequestConsent>({.friendRequestId = {*asking[1].friendRequestId}}), FriendsAreFull);  // five are enough
  Ask<ResRequestRefusal>({.friendRequestId = {*asking[1].friendRequestId}});
  EXPECT_EQ(Refused<ResFriendRequest>({.userId = {one.userId}}), FriendsAreFull);
  EXPECT_EQ(Lists(), (Counts{5, 0, 0}));

  auto favorite = [&](int64_t user, int flag) { return ReqFavoriteResult{.friendUserId = user, .isFavorite = flag}; };
  Ask<ResFavoriteResult>(favorite(other.userId, 1));
  EXPECT_TRUE(Ask<ResPlayerMain>({.userId = other.userId}).userStatus->isFavorite);
  // Releasing a friend ends the favourite too: neither can be done again for someone who is no
  // longer a friend. Of five, four stay in the stored list.
  Ask<ResFriendRelease>({.userId = other.userId});
  EXPECT_EQ(Refused<ResFriendRelease>({.userId = other.userId}), NoFriend);
  EXPECT_EQ(Refused<ResFavoriteResult>(favorite(other.userId, 1)), NoFriend);
  EXPECT_EQ(State<Server::Friends>().friends.size(), 4u);
}

TEST_F(PeopleTest, WhatCannotBeReadIsNotOverwritten) {
  // The text is valid JSON, but the inner "friends" is a string where a list belongs, so it fails
  // when the part is read and not when the player is created.
  auto& player =
    server.players.Create(*Engine::Json::ParseAny(R"({"friends": {"lastId": 7, "friends": "many"}, "profile": {"comment": "花"}})"));
  // Twice, because a first failure must not leave an empty part behind that the second call would
  // hand out as if it had been read.
  for (int i = 0; i < 2; ++i) EXPECT_THROW(player.Get<Server::Friends>(), Engine::JsonError);
  EXPECT_FALSE(player.Update());
  // The stored text must still hold what could not be read. Otherwise saving would replace her
  // friends with nothing.
  EXPECT_TRUE(player.Text().contains("many"));
}

TEST_F(PeopleTest, NotEverybodyCanBeAFriend) {
  // Gives the first neighbour who fits. The result of the search is used unchecked, so there must
  // be one of each kind asked for.
  auto who = [](auto is) { return std::ranges::find_if(Server::Neighbours(), is)->id; };
  auto shy = who([](auto& one) { return one.IsShy(); }), popular = who([](auto& one) { return one.FriendCount() >= one.MaxFriends(); });
  EXPECT_EQ(Refused<ResFriendRequest>({.userId = {popular}}), TheirFriendsAreFull);
  // They have asked each other: there is a request to be answered.
  auto asking = Ask<ResFriend>().noticeList.at(0).userId;
  // A second request in the other direction is refused. The one already waiting has to be answered
  // instead.
  EXPECT_EQ(Refused<ResFriendRequest>({.userId = {asking}}), AsksToBeFriends);
  // A shy neighbour can be asked, unlike the popular one, but says no without a word: when the
  // answer is due, the request is gone and there is no relation.
  auto request = Ask<ResFriendRequest>({.userId = {shy}}).requestList.at(0).friendRequestId;
  time = Server::FindNeighbour(shy)->AnswersAt(time);
  EXPECT_EQ(RelationTo(shy), RelationType::NoRelation);
  EXPECT_EQ(Refused<ResRequestCancel>({.friendRequestId = {request}}), FriendRequestIsGone);
  // Nobody waits for an answer for ever.
  request = *Ask<ResFriend>().noticeList.at(0).friendRequestId;
  time += 15 * 86400;
  EXPECT_EQ(Refused<ResRequestConsent>({.friendRequestId = {request}}), FriendRequestIsGone);
}

TEST_F(PeopleTest, OthersPlayOnToo) {
  auto levels = [this] {
    std::map<int64_t, int64_t> levels;
    for (auto& one : Ask<ResFriend>().friendList) levels[one.userId] = one.level;
    return levels;
  };
  auto before = levels();
  ASSERT_FALSE(before.empty());
  time += 180 * 86400;
  // Friends who joined in the meantime have no earlier level to compare with and are passed over.
  // Those known before must have risen, not just kept their level.
  for (auto [id, level] : levels())
    if (before.contains(id)) EXPECT_GT(level, before[id]);
}

TEST_F(PeopleTest, GreetingsComeBack) {
  // By the clock of wherever one plays.
  for (auto [zone, date] : {std::pair{"America/New_York", "2026/11/30 22:00"}, {"Asia/Tokyo", "2026/12/01 12:00"}}) {
    Engine::Time::SetZone(zone);
    EXPECT_EQ(Ask<ResGreetingHistory>().historyList.at(0).greetingDate, date);
  }
  auto before = Ask<ResGreetingHistory>().historyList;
  auto friendly = Ask<ResFriend>().friendList.at(0);
  Ask<ResGreeting>({.comment = "おはよう", .userId = friendly.userId});
  Ask<ResGreeting>({.comment = "おはよう！！", .userId = friendly.userId});            // one answer is enough
  // Her own greetings do not appear in the history, and the answer is not due yet, so the length
  // stays the same.
  EXPECT_EQ(Ask<ResGreetingHistory>().historyList.size(), before.size());
  time = Server::FindNeighbour(friendly.userId)->AnswersAt(time);
  EXPECT_GT(Ask<ResHome>().badgeIdAmountMap.at(static_cast<int32_t>(BadgeIconType::Friend)), 0);
  auto answers = Ask<ResGreetingHistory>().historyList;
  // Leaves just the entries with this neighbour's own answer. There must be one, although she was
  // greeted twice.
  std::erase_if(answers, [&](auto& one) { return one.comment != Server::FindNeighbour(friendly.userId)->answer; });
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(answers[0].userName, friendly.userName);
  EXPECT_EQ(Refused<ResGreeting>({.comment = "おはよう", .userId = 5}), UserIsUnknown);
  auto all = Ask<ResGreetingHistory>().historyList.size();
  // Deleting takes away this one entry and no other, so the history is shorter by exactly one.
  Ask<ResGreetingCommentDelete>({.greetingHistoryId = {answers[0].greetingHistoryId}});
  EXPECT_EQ(Ask<ResGreetingHistory>().historyList.size(), all - 1);

  // They think of the player when they come by, at their own times, and somebody new would like to know her.
  std::set<std::string> authors, moments;
  for (int day = 0; day < 20; ++day) {
    time += 86400;
    for (auto& greeting : Ask<ResGreetingHistory>().historyList) {
      authors.insert(greeting.userName);
      // Cuts off the date and the space, 11 characters, so that "2026/12/01 12:00" leaves "12:00".
      // More than 8 different times show that they do not all write at a fixed hour.
      moments.insert(greeting.greetingDate.substr(11));
    }
  }
  EXPECT_GT(authors.size(), 3u);
  EXPECT_GT(moments.size(), 8u);
  auto asking = Ask<ResFriend>().noticeList;
  // Over twenty days somebody new has to ask, but requests must not pile up: one to three are
  // waiting.
  EXPECT_TRUE(!asking.empty() && asking.size() <= 3u);
  EXPECT_GE(Ask<ResFriend>().friendList[0].lastLoginTime, time - 86400);
}

TEST_F(PeopleTest, ProfilesShowWhatWasSetAndReached) {
  HonorMaster::Provide({{.HonorId = 1, .Category = 1}, {.HonorId = 2, .Category = 2}});
  // Two charts count towards the total rate. The one of difficulty 5 does not, though it has by
  // far the highest rating below, so including it by mistake would show.
  LiveMusicDifficultyMaster::Provide({{.MusicId = 1, .Difficulty = 1, .Level = 5, .Notes = 100, .IsTotalRateTarget = true},
    {.MusicId = 2, .Difficulty = 1, .Level = 5, .Notes = 100, .IsTotalRateTarget = true},
    {.MusicId = 1, .Difficulty = 5, .Level = 20, .Notes = 900}});
  SystemConfigMaster::Provide({{.Type = 5, .Id = 1, .Value = "100"}, {.Type = 6, .Id = 8, .Value = "3"}});
  auto& me = *server.players.Find(id);
  me.Get<UserStatus>().userName = "みかん";
  me.Get<Server::Items>().honors = {{.honorId = 1}, {.honorId = 2}};
  me.Get<Server::Items>().wornHonors = {2};
  // The three ratings are chosen for the total: 600 and 300 make 900, and a third of that is 300.
  // With the 2300 it would be 1066.
  me.Get<Server::Songs>().records[Server::Songs::KeyOf(1, 1)] = {.clear = 2, .scoreRank = 4, .comboRank = 3, .rating = 600};
  me.Get<Server::Songs>().records[Server::Songs::KeyOf(2, 1)] = {.rating = 300};
  me.Get<Server::Songs>().records[Server::Songs::KeyOf(1, 5)] = {.rating = 2300};       // does not count for the total rate

  Ask<ResPlayerCommentEdit>({.comment = "花 & 月"});
  Ask<ResHideFlagSet>({.hideFlag = 5});
  // 512 is the first bit above 511, the value in which all nine flags are set.
  EXPECT_EQ(Refused<ResHideFlagSet>({.hideFlag = 512}), SettingIsUnknown);
  std::string tooLong;
  // The loop runs from 0 to 30 inclusive and so makes 31 characters. After the refusal, the
  // profile must still show the earlier comment, with its & unchanged.
  for (int i = 0; i <= 30; ++i) tooLong += "花";
  EXPECT_EQ(Refused<ResPlayerCommentEdit>({.comment = tooLong}), TextIsTooLong);
  auto mine = Ask<ResPlayerMain>({.userId = id});
  EXPECT_EQ(mine.userStatus->comment, "花 & 月");
  EXPECT_EQ(mine.hideFlag, 5);
  // She owns two honors but wears one, and the profile lists just the one she wears.
  ASSERT_EQ(mine.userStatus->honorInfoList.size(), 1u);
  EXPECT_EQ(mine.userStatus->honorInfoList[0].honorId, 2);
  auto& record = *mine.userRecord;
  EXPECT_EQ(record.maxMusicCount, 2);
  EXPECT_EQ(record.maxLegendMusicCount, 1);
  EXPECT_EQ(record.liveStageDifficulties.size(), 5u);
  auto easy = record.liveStageDifficulties.at(1);
  // One of the two easy charts has a clear and a score rank that count. Its combo rank of 3 is not
  // enough, hence the 0.
  EXPECT_EQ((std::array{easy.clear, easy.score, easy.combo}), (std::array{1, 1, 0}));
  EXPECT_EQ(record.eventHonorCount, 1);
  EXPECT_EQ(record.totalRating, 300);

  auto other = Ask<ResPlayerMain>({.userId = Server::Neighbours()[8].id});
  EXPECT_EQ(other.hideFlag, 511);
  // In whole numbers, 500 * 72 / 100 is 360, two charts make 720, and a third of that is 240.
  EXPECT_EQ(other.userRecord->totalRating, 500 * 72 / 100 * 2 / 3);          // of two charts, at her level
  ASSERT_EQ(other.userAppealUnit->unitCardList.size(), 2u);  // as many idols as there are
  auto& card = other.userAppealUnit->unitCardList[0];
  EXPECT_GT(card.level, 1);
  // The level sent must be the one the card model works out from the same card, or the client
  // would show two different levels.
  EXPECT_EQ(Card::UserCard(card).BasicStatusModel().Level, card.level);
  EXPECT_EQ(Refused<ResPlayerMain>({.userId = 5}), UserIsUnknown);
}

TEST_F(PeopleTest, EpisodesAreOpenedReadAndLeftWithABookmark) {
  ItemMaster::Provide({{.ItemId = 43, .ItemName = "鍵"}});
  SystemConfigMaster::Provide({{.Type = 5, .Id = 19, .Value = "1"}});
  // 1 and 2 are free, 3 and 4 cost a key, 5 follows 1; this week everybody may read about the only idol who has an episode.
  ScenarioMaster::Provide({{.ScenarioId = 1}, {.ScenarioId = 2}, {.ScenarioId = 3}, {.ScenarioId = 4}, {.ScenarioId = 5},
    {.ScenarioId = 6, .Category = EpisodeCategory::Sub, .MainCharacterIdsString = {1}}});
  // Makes one row saying what opens an episode: a number of some item, or another episode that has
  // been read.
  auto opens = [](int32_t episode, ConditionType how, int32_t id, int32_t count) {
    return ReleaseConditionMaster{
      .ReleaseType = ReleaseType::Scenario, .ReleaseId = episode, .ConditionType = how, .ConditionId = id, .ConditionNum = count};
  };
  ReleaseConditionMaster::Provide({opens(3, ConditionType::Item, 43, 1), opens(4, ConditionType::Item, 43, 1),
    opens(5, ConditionType::Scenario, 1, 0), opens(6, ConditionType::Item, 43, 1)});
  ScenarioRewardMaster::Provide({{.Id = 1, .ScenarioId = 3, .RewardType = static_cast<int32_t>(RewardType::ZenithCoin), .RewardNum = 50},
    {.Id = 2, .ScenarioId = 6, .RewardType = static_cast<int32_t>(RewardType::ZenithCoin), .RewardNum = 30}});
  // Episode 5 waits on the story map, with something before it.
  SquareMaster::Provide({{.Id = 1, .RewardType = static_cast<int32_t>(RewardType::Money), .RewardNum = 700},
    {.Id = 2, .RewardType = static_cast<int32_t>(RewardType::Episode), .RewardId = 5}});
  MapMaster::Provide({{.Id = 1}});
  // The rows are out of order on purpose: by Step, the 700 come first, then episode 5, then the
  // 700 again. What counts as lying before the episode must follow the steps and not the rows.
  MapSquareMaster::Provide(
    {{.MapId = 1, .Step = 4, .SquareId = 2}, {.MapId = 1, .Step = 2, .SquareId = 1}, {.MapId = 1, .Step = 5, .SquareId = 1}});
  // One key for two episodes that cost one each, so the second release has to fail.
  server.players.Find(id)->Get<Server::Items>().Change(43, 1);
  std::vector<int64_t> open, locked;
  // Any status but 0 counts as open. The steps below use locked[0] as an episode that costs a key
  // and has a reward, which is episode 3 when they come in order of number.
  for (auto [episode, status] : Ask<ResSyncScenario>().userScenarios) (status ? open : locked).push_back(episode);
  ASSERT_GE(open.size(), 2u);
  ASSERT_GE(locked.size(), 2u);
  EXPECT_EQ(Refused<ResScenarioResult>({.scenarioId = locked[0]}), EpisodeIsLocked);
  EXPECT_EQ(Refused<ResScenarioRelease>({.scenarioId = open[0]}), EpisodeIsOpen);
  EXPECT_EQ(Refused<ResScenarioRelease>({.scenarioId = 77}), EpisodeIsUnknown);
  auto released = Ask<ResScenarioRelease>({.scenarioId = locked[0]});
  EXPECT_EQ(released.userItem->itemNum, 0);
  EXPECT_EQ(released.acquisition->userScenarios.at(locked[0]), 1);
  EXPECT_EQ(Refused<ResScenarioRelease>({.scenarioId = locked[1]}), NotEnough);

  // The reward comes once.
  EXPECT_EQ(Refused<ResScenarioShared>({.scenarioId = locked[0]}), EpisodeIsUnread);
  auto read = Ask<ResScenarioResult>({.scenarioId = locked[0]});
  // Opened is 1 and read is 2, as episode 6 shows further down. The remaining 4 comes with this
  // first read, which pays the reward.
  EXPECT_EQ(read.status, 7);
  auto coins = read.acquisition->userStatus->coin;
  EXPECT_GT(coins, 0);
  EXPECT_EQ(read.shareRewards.size(), 1u);
  // The picture to share is left out when the episode was skipped, and also once it has been
  // shared.
  EXPECT_FALSE(Ask<ResScenarioResult>({.scenarioId = locked[0], .skipped = true}).imageUrl);
  EXPECT_TRUE(Ask<ResScenarioResult>({.scenarioId = locked[0]}).rewardList.empty());
  EXPECT_EQ(Ask<ResScenarioShared>({.scenarioId = locked[0]}).rewardList.size(), 1u);
  EXPECT_FALSE(Ask<ResScenarioResult>({.scenarioId = locked[0]}).imageUrl);
  EXPECT_TRUE(Ask<ResScenarioShared>({.scenarioId = locked[0]}).rewardList.empty());
  // Reading again paid nothing more, and the reward for sharing is not in coins, so the amount is
  // that of the first read.
  EXPECT_EQ(State<UserStatus>().coin, coins);

  // One leads to the next, and what is read in its week stays closed afterwards: it is rewarded once it has been opened.
  EXPECT_EQ(Refused<ResScenarioResult>({.scenarioId = 5}), EpisodeIsLocked);
  Ask<ResScenarioResult>({.scenarioId = 1});
  EXPECT_EQ(Ask<ResSyncScenario>().userScenarios.at(5), 1);
  // Episode 5 has no reward row of its own. The single 700 is the square before it on the map, and
  // the one behind it is not given yet.
  auto found = Ask<ResScenarioResult>({.scenarioId = 5}).rewardList;
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0].rewardNum, 700);
  EXPECT_EQ(Ask<ResScenarioMain>().campaignScenarioIds, std::vector<int64_t>{6});
  EXPECT_TRUE(Ask<ResHome>().episodeBadge);
  // Read in its week without having been opened, the episode gets 2 and no reward. The badge at
  // home goes out all the same, since it asks only whether the week's episode has been read.
  auto early = Ask<ResScenarioResult>({.scenarioId = 6});
  EXPECT_EQ(early.status, 2);
  EXPECT_TRUE(early.rewardList.empty());
  EXPECT_FALSE(Ask<ResHome>().episodeBadge);
  server.players.Find(id)->Get<Server::Items>().Change(43, 1);
  // Opening adds 1 to the 2 that was kept, which makes 3. The reward still waits for the next read
  // and then comes once.
  EXPECT_EQ(Ask<ResScenarioRelease>({.scenarioId = 6}).acquisition->userScenarios.at(6), 3);
  EXPECT_EQ(Ask<ResScenarioResult>({.scenarioId = 6}).rewardList.size(), 1u);
  EXPECT_TRUE(Ask<ResScenarioResult>({.scenarioId = 6}).rewardList.empty());

  Ask<ResScenarioInterrupt>({.scenarioId = open[0], .page = 3});
  // A second bookmark in the same episode replaces the first, so page 8 is kept and not 3. For
  // another episode there is no room, as the one place is taken.
  auto bookmark = Ask<ResScenarioInterrupt>({.scenarioId = open[0], .page = 8}).userBookmark;
  EXPECT_EQ(Refused<ResScenarioInterrupt>({.scenarioId = open[1], .page = 1}), NoMoreBookmarks);
  EXPECT_EQ(Refused<ResScenarioInterrupt>({.scenarioId = open[0], .page = -1}), PageIsUnknown);
  auto kept = Ask<ResSyncScenario>().userBookmarks;
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(kept[0].page, 8);
  // Resuming uses the bookmark up: its number is worth nothing afterwards, and the list is empty.
  Ask<ResScenarioResume>({.userBookmarkId = bookmark->userBookmarkId});
  EXPECT_EQ(Refused<ResScenarioResume>({.userBookmarkId = bookmark->userBookmarkId}), BookmarkIsGone);
  EXPECT_TRUE(Ask<ResSyncScenario>().userBookmarks.empty());
}

TEST_F(PeopleTest, ErrorLogsArriveHoweverManyThereAre) {
  // The empty list is the edge case, and it has to be accepted just like one or two entries.
  // Nothing is compared here, as it is enough that the request is answered.
  for (auto& logs : {std::vector<std::string>{}, {"%E9%9F%B3%20%26"}, {"one", "%22two%22"}}) Ask<ResErrorLog>({.logs = logs});
}
