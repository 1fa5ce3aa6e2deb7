// The road to a live and back, against the server in this process: what is listed and chosen, what is asked and paid, what
// the result does.
#include "engine/Walk.h"
#include "foundation/InputBlocker.h"
#include "events/multiplayer/versus/VsliveMasters.h"
#include "foundation/SceneManager.h"
#include "friends/GuestSelectScene.h"
#include "live/result/LiveResultScene.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "live/select/Boost.h"
#include "live/select/SongSelectModels.h"
#include "live/select/UnitSelectScene.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "map/ReleaseConditionMaster.h"
#include "net/ApiClient.h"
#include "foundation/Hooks.h"
#include "player/LevelUp.h"
#include "player/Player.h"
#include "server/LocalNetwork.h"
#include "server/Songs.h"
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "ui/popups/DevuPopup.h"
#include "ui/widgets/ImageString.h"
#include <gtest/gtest.h>

using NetworkModel::ResLiveStageMain;

// Each test has a server of its own, which the client reaches through LocalNetwork, so a test can
// ask as the app does and then look at the server's state through me. Master tables, records, the
// network in use and hooks belong to the whole process: the constructor fills or clears what it
// needs, and the destructor takes the network and the hooks away again.
struct RoadTest : testing::Test, CardTables, Pictures {
  RoadTest() : server({.now = [] { return Time::UtcMilliseconds() / 1000; }}) {
    std::vector<LiveMusicMaster> songs;
    std::vector<LiveMusicDifficultyMaster> difficulties;
    std::vector<LiveMusicContentsMaster> contents;
    std::vector<LiveRewardMaster> rewards;
    // Three songs, each with difficulties 1 and 4 at levels 5 and 20. Lineup is 9, 8 and 7, so the
    // default order 3, 2, 1 differs from that of the ids and a sorted list can be told from an
    // unsorted one.
    for (int song : {1, 2, 3}) {
      songs.push_back({.MusicId = song,
        .MusicName = "曲" + std::to_string(song),
        .Type = static_cast<int>(MusicType::Vocal),
        .Length = 90,
        .Lineup = 10 - song,
        .Bpm = 120,
        .Acb = "song"});
      for (int difficulty : {1, 4}) {
        difficulties.push_back({.MusicId = song, .Difficulty = difficulty, .Level = difficulty * 5, .Notes = 100});
        contents.push_back({.Category = 1, .MusicId = song, .Difficulty = difficulty});
        // The border is the rank times a step: rank 4 needs a score of 400,000, a combo of 100 or
        // 8 clears. A score of 250,000 thus reaches ranks 1 and 2. Rank 0 has border 0 and brings
        // nothing.
        for (int rank = 0; rank <= 4; ++rank)
          for (int type = 0; type < 3; ++type)
            rewards.push_back({.MusicId = song,
              .Difficulty = difficulty,
              .AchieveType = type,
              .Rank = rank,
              .Border = rank *
                (type == 0      ? 100'000
                    : type == 1 ? 25
                                : 2),
              .RewardType = static_cast<int>(rank ? RewardType::Money : RewardType::None),
              .RewardNum = 100});
      }
    }
    LiveMusicMaster::Provide(songs);
    LiveMusicDifficultyMaster::Provide(difficulties);
    LiveMusicContentsMaster::Provide(contents);
    LiveRewardMaster::Provide(rewards);
    UserLevelMaster::Provide({{.Level = 1, .MaxFriendNum = 10}, {.Level = 2, .NecessaryExp = 20, .AccumulateExp = 20, .MaxFriendNum = 11},
      {.Level = 3, .NecessaryExp = 500, .AccumulateExp = 520, .MaxFriendNum = 12}});
    // Records and the remembered song choice outlast a test, so they are dropped before a model
    // reads them.
    LiveRecordRepository::Instance().Clear();
    LiveStageSongSelectStatus::Forget();

    Network::Use(network);
    AtStart::Run();
    me = &server.players.Create();
    // The client is given the same uuid and id below, so that its requests belong to this player.
    me->Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    auto& status = me->Get<NetworkModel::UserStatus>();
    status.level = 1;
    // A live costs 10 here, so this pays for two and not for a third.
    status.charisma = status.maxCharisma = 25;
    me->Get<Server::Units>().units.emplace_back().userUnitId = 7;
    auto& client = Orrery::Network::ApiClient::Instance();
    client.SetBaseUrl("http://local/");
    client.SetUserId(me->id);
    client.SetUUID("secret");
  }
  ~RoadTest() override {
    // The body runs before the members are destroyed, so the network is out of use before it and
    // the server go.
    Network::Use(nullptr);
    AnyHook::ResetAll();
  }

  // What it comes to; whatever is said meanwhile is agreed to.
  template<class T> T Await(Task<T> task) {
    std::optional<T> result;
    // The wrapper is a coroutine and captures nothing: the task and the pointer are parameters,
    // which live in the coroutine's own frame.
    auto keep = [](Task<T> task, auto* result) -> Task<> { *result = co_await std::move(task); };
    Forget(keep(std::move(task), &result));
    EXPECT_TRUE(App::PlayUntil([&] {
      // Checked in each step of the loop: once a popup is up and input is free, its first button
      // is pressed. Without this a request that asks whether to try again would wait until the
      // time is up.
      if (auto dialog = ObjectWorld::Find<DevuPopup>(); dialog && !InputBlocker::Instance().IsBlocking())
        if (auto button = dialog->GetBelow<Button>()) button->Press();
      return result.has_value();
    }));
    return std::move(*result);
  }
  template<class T> std::optional<T> Ask(const typename T::Takes& asked = {}) {
    // Gives the model of the reply, or nothing when the server refuses; tests use the empty result
    // to check that something is not allowed.
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<T>(asked);
    return Await(request->ConnectAsync()).model;
  }
  std::optional<NetworkModel::ResLiveStageStart> Start(int64_t chart, LivePlayMode mode = LivePlayMode::Normal) {
    return Ask<NetworkModel::ResLiveStageStart>(
      {.chartId = chart, .guestUserId = 9'000'001, .unitId = 7, .livePlayMode = static_cast<int>(mode)});
  }
  std::optional<NetworkModel::ResLiveResult> Finish(
    int64_t play, int score, NetworkModel::JoinedNumbers notes, LiveResultType result = LiveResultType::Success) {
    // The combo is fixed at 60, which reaches the borders 25 and 50 but not 75.
    return Ask<NetworkModel::ResLiveResult>(
      {.play = play, .result = static_cast<int>(result), .score = score, .combo = 60, .notes = std::move(notes)});
  }
  // Members are built in the order of their declaration, and network is built from server, so
  // server has to stand first.
  Server::GameServer server;
  std::shared_ptr<Server::LocalNetwork> network = std::make_shared<Server::LocalNetwork>(server);
  Server::Player* me = nullptr;
};

static std::string Listed(const SongSelectModel& model) {
  // The ids in the order shown, then > and the chosen song: 123>2 has song 2 chosen. Without a
  // choice the mark is left out.
  std::string text;
  for (auto* chart : model.DisplayedCharts()) text += std::to_string(chart->MusicInfo.MusicId);
  return text + (model.SelectedSoloChart() ? ">" + std::to_string(model.SelectedSoloChart()->MusicInfo.MusicId) : "");
}

TEST_F(RoadTest, TheListKeepsWhatWasChosen) {
  auto reply = *Ask<ResLiveStageMain>();
  auto all = [](auto&) { return true; };
  auto byLevel = [](const ChartModel& chart) { return int64_t{chart.Level}; };
  {
    SongSelectModel model(reply, {}, {}, 2);
    EXPECT_EQ(Listed(model), "123>2");
    // Lineups 9, 8 and 7 put song 3 first. Song 2 stays chosen, and its new place, 1, is returned.
    EXPECT_EQ(model.UpdateSelectedIndexByFilterAndSort(all, [](auto& chart) { return chart.MusicInfo.DefaultOrder(); }, true), 1);
    EXPECT_EQ(Listed(model), "321>2");
    model.ChangeDifficulty(Difficulty::Expert);
    // All three are at level 20 on Expert, so even this downward sort must give the order of the
    // reply and not the 321 shown before.
    model.UpdateSelectedIndexByFilterAndSort(all, byLevel, false);
    EXPECT_EQ(Listed(model), "123>2");                        // equals stay in the server's order
    EXPECT_EQ(model.SelectedSoloChart()->Difficulty, Difficulty::Expert);
    // The chosen song is filtered out, so the first of the rest takes its place. An emptied list
    // does not forget the choice: song 3, chosen just before, is back once all are shown.
    model.UpdateSelectedIndexByFilterAndSort([](auto& chart) { return chart.MusicInfo.MusicId != 2; }, byLevel, true);
    EXPECT_EQ(Listed(model), "13>1");
    model.UpdateSelectedIndex(1);
    model.UpdateSelectedIndexByFilterAndSort([](auto&) { return false; }, byLevel, true);
    EXPECT_EQ(Listed(model), "");
    model.UpdateSelectedIndexByFilterAndSort(all, byLevel, true);
    EXPECT_EQ(Listed(model), "123>3");
    model.UpdateSelectedIndex(0);
    model.AimAt(2);                             // the reel still runs
    Hooks::clearCache[GameCache::SongChoices]();              // on the way to the title, before the list closes
    // Song 1 was chosen when the reel began to run towards song 3. The models made below without a
    // song must find song 3, although the cache was cleared in between.
    model.SaveSelectedChart();
  }
  EXPECT_EQ(Listed(SongSelectModel(reply, {}, {}, {})), "123>3");
  EXPECT_EQ(SongSelectModel(reply, {}, {}, {}).CurrentDifficulty.Value(), Difficulty::Expert);
  // The reply has no QstLive category, so the list falls back to Normal. An empty reply, below,
  // gives an empty list without a choice.
  EXPECT_EQ(SongSelectModel(reply, ChartCategory::QstLive, Difficulty::Legend, {}).CurrentCategory.Value(), ChartCategory::Normal);
  EXPECT_EQ(Listed(SongSelectModel(ResLiveStageMain(), {}, {}, {})), "");

  // A song that opens later is celebrated once; one that is still closed stands first.
  reply.opened = {1, 3};
  // Song 1 is stored as celebrated already, so of the opened songs only 3 is new. Song 2 is not
  // among the opened ones.
  SaveManager::SetIntArray(SaveKey::LiveOpenedMusicIds, {1});
  SongSelectModel later(reply, {}, Difficulty::Easy, {});
  EXPECT_EQ(Listed(later), "123>3");
  later.UpdateSelectedIndexByFilterAndSort(all, byLevel, true);
  EXPECT_EQ(Listed(later), "213>3");
  // Releasing song 3 adds it to the stored list, so that it is not new the next time.
  later.Release(*later.SelectedSoloChart());
  EXPECT_EQ(SaveManager::GetIntArray(SaveKey::LiveOpenedMusicIds), (std::vector{1, 3}));
}

// A medley is several songs as one chart; which one there is depends on the gauge that players fill together.
TEST_F(RoadTest, AnEventBringsItsMedley) {
  auto reply = *Ask<ResLiveStageMain>();
  auto& event = reply.eventInfo.emplace();
  event.eventType = static_cast<int>(OpenEventType::Galamedley);
  event.synchroInfo.emplace().threshold = 90;
  event.medleyInfo.emplace().difficulties = {1, 4};
  event.medleyInfo->musics[3] = 3;
  event.medleyInfo->musics[1] = 3;
  event.medleyInfo->bgm = "medley";
  for (bool isNamed : {false, true}) {            // it has no price
    // An entry without values must not count as a price: the medley is left out just as when it
    // has no entry.
    if (isNamed) reply.liveResourceInfoList[static_cast<int>(ChartCategory::NormalMedley)] = {};
    EXPECT_EQ(SongSelectAllChartModel(reply).PlayableCategories, std::vector{ChartCategory::Normal});
  }
  for (auto category : {ChartCategory::NormalMedley, ChartCategory::GalamedleyGuerrillaMedley}) {
    // The threshold is 90: at 89 the usual medley is on, at 90 the guerrilla medley.
    event.synchroInfo->current = category == ChartCategory::NormalMedley ? 89 : 90;
    reply.liveResourceInfoList = {{1, {1, 10, 1}}, {static_cast<int>(category), {3, 50, 1}}};
    SongSelectModel model(reply, {}, Difficulty::Expert, 2);
    EXPECT_EQ(model.AllCharts().PlayableCategories, (std::vector{ChartCategory::Normal, category}));
    model.ChangeCategory(category);
    model.ChangeDifficulty(Difficulty::Expert);
    auto chart = model.SelectedChart.Value();
    ASSERT_TRUE(chart);
    // Songs 1 and 3 are at level 20 each on Expert, so the medley has level 40; with song 2 alone,
    // below, it has 20. In place of the id of a single chart it has -1.
    EXPECT_EQ(std::tuple(chart->Level, chart->LevelText, chart->ToChart().SongAt(1).MusicId, chart->ToChart().chartId),
      std::tuple(40, "40", 1, -1));
    model.UpdateMedley({.musics = {{2, 3}}, .difficulties = {4}});
    EXPECT_EQ(model.SelectedChart.Value()->Level, 20);
    model.ChangeCategory(ChartCategory::Normal);
    model.UpdateSelectedIndexByFilterAndSort([](auto&) { return true; }, [](auto&) { return 0; }, true);
    EXPECT_EQ(Listed(model), "123>2");                         // the song that was left
  }
}

TEST_F(RoadTest, WaitingForTheServerIsSeen) {
  // The answer is held back, so the text for loading has time to show, and it must also go away
  // again when the wait ends.
  server.faults.Add("live/main", Server::Fault::Stall);
  SceneManager::Instance().LoadScene(Scene::SongSelect);
  auto isSeen = [] { return Walks::Shows("通信中…"); };
  EXPECT_TRUE(App::PlayUntil(isSeen));
  EXPECT_TRUE(App::PlayUntil([&] { return !isSeen(); }));     // nothing came
}

TEST_F(RoadTest, CategoriesAreTabs) {
  auto contents = LiveMusicContentsMaster::Load();
  // Song 3 gets a second category beside the normal one, so it stands under both tabs, while song
  // 2 is only under the normal one and must vanish when the tab changes.
  contents.push_back({.Category = static_cast<int>(ChartCategory::Limited), .MusicId = 3, .Difficulty = 4});
  LiveMusicContentsMaster::Provide(contents);
  SceneManager::Instance().LoadScene(Scene::SongSelect);
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect); }));
  App::Play(1);
  EXPECT_TRUE(Walks::Shows("曲2"));
  Walks::Tap(program, "\"期間限定\"");
  App::Play(1);
  Shot("categories");
  EXPECT_FALSE(Walks::Shows("曲2"));
  EXPECT_TRUE(Walks::Shows("曲3"));
  Walks::Tap(program, "\"通常\"");
  App::Play(0.5);
  EXPECT_TRUE(Walks::Shows("曲2"));
}

TEST_F(RoadTest, GuestsWhoSuitTheSongComeFirst) {
  auto guest = [](const char* name, int points, std::vector<int64_t> cards) {
    NetworkModel::GuestProfileNetworkModel made;
    made.userName = name;
    made.friendPoint = points;
    for (auto card : cards) made.groupLeaderList.emplace_back().userCard.emplace().cardId = card;
    return made;
  };
  auto order = [](MusicType type, const std::vector<NetworkModel::GuestProfileNetworkModel>& guests) {
    std::string names;
    for (auto& data : GuestSelectScene::Sorted(guests, type)) names += data->GuestData.UserName();
    return names;
  };
  auto type = ovo::CardTypeUtility::CardTypeIdToLiveCardType(CardMaster::GetByPK(101)->CardTypeId);
  // The type of a card and the type of a song are different enums, matched here by the names of
  // their values.
  auto suiting = ParseEnum<MusicType>(NameOf(type));
  ASSERT_TRUE(suiting);
  std::vector guests{guest("a", 10, {}), guest("b", 20, {0}), guest("c", 10, {101}), guest("d", 0, {101, 0, 101}), guest("e", 20, {})};
  // Cards of the song's type count before points: d has two and leads with 0 points, c has one.
  // The others follow by points, 20, 20 and 10, and b stays before e as given. With MusicType::All
  // only points count, so d is last.
  EXPECT_EQ(order(*suiting, guests), "dcbea");
  EXPECT_EQ(order(MusicType::All, guests), "beacd");

  // Whoever is chosen comes along, and may be asked to be a friend.
  Session::Set(SessionKey::IsShownFriendRequest, true);
  // Sorted left its input as it was, so the first guest is still a. Choosing puts the guest into
  // the session and resets the mark of an earlier request.
  GuestModel(guests.front()).SetSession();
  EXPECT_EQ(LiveChoice::Now().Guest->userName, "a");
  EXPECT_FALSE(Session::GetValue(SessionKey::IsShownFriendRequest));
}

TEST_F(RoadTest, ALiveIsPaidOnceAndRecorded) {
  int64_t chart = ChartUtility::CreateChartId(2, Difficulty::Easy, ChartCategory::Normal);
  // A reference into the server's state, so the checks below see each change without asking.
  auto& status = me->Get<NetworkModel::UserStatus>();
  auto start = Start(chart);
  ASSERT_TRUE(start);
  EXPECT_EQ(start->userStatus->charisma, 15);
  auto result = Finish(start->playId, 250'000, {90, 5, 0, 0, 5});
  ASSERT_TRUE(result);
  EXPECT_EQ(result->transition, (std::vector{LiveResultTransitionId::Score, LiveResultTransitionId::Reward}));
  EXPECT_EQ(result->reward->scoreRewardList.size(), 2);
  EXPECT_EQ(result->score->liveRecordDiff->before->record->score, 0);
  EXPECT_EQ(result->score->liveRecordDiff->after->record->score, 250'000);
  EXPECT_FALSE(Finish(start->playId, 999'999, {100, 0, 0, 0, 0}));           // that live is over
  auto main = *Ask<ResLiveStageMain>();
  EXPECT_EQ(main.music[2][1].record->score, 250'000);
  EXPECT_GT(main.music[2][1].rating, 0);

  // Given up before the first note it costs nothing; practice neither costs nor counts; then the stamina is not enough.
  auto charisma = status.charisma;
  // Starting takes 10 and stopping without a note gives it back: 15, 5, 15.
  EXPECT_TRUE(Finish(Start(chart)->playId, 0, {0, 0, 0, 0, 0}, LiveResultType::Stop));
  EXPECT_EQ(status.charisma, charisma);
  // 400,000 would beat the record, which must nevertheless stay at 250,000.
  auto practice = Finish(Start(chart, LivePlayMode::Practice)->playId, 400'000, {100, 0, 0, 0, 0});
  EXPECT_FALSE(practice->reward);
  EXPECT_EQ(practice->score->liveRecordDiff->after->record->score, 250'000);
  // One less than the price: the start is refused and nothing is taken.
  status.charisma = 9;
  EXPECT_FALSE(Start(chart));
  EXPECT_EQ(status.charisma, 9);
  EXPECT_FALSE(Start(ChartUtility::CreateChartId(99, Difficulty::Easy, ChartCategory::Normal)));
}

// Pays for a live, and opens no stage.
class PayingConnect : public LiveStageConnectBase {
  COMPONENT(PayingConnect, LiveStageConnectBase)
  RECORD_END
public:
  // isPaid is set only by startMoveLiveStageTask, so the result tells whether the base class got
  // as far as moving on to the stage.
  Task<bool> PayAsync() {
    co_await connectLiveStart(LiveSituation::Normal, 10, 1);
    co_return isPaid;
  }
private:
  Task<> connectStartAsync() override { co_return; }
  void startMoveLiveStageTask() override { isPaid = true; }
  bool isPaid = false;
};

TEST_F(RoadTest, AnAnswerThatGetsLostIsNotPaidTwice) {
  auto chart = NetworkModel::Chart::Create(ChartUtility::CreateChartId(2, Difficulty::Easy, ChartCategory::Normal));
  auto connect = Object::Create("Connect")->Add<PayingConnect>();
  connect->Initialize({.Chart = chart});
  NetworkModel::UserUnitNetworkModel unit;
  unit.userUnitId = 7;
  connect->ConnectLiveStart(unit);
  // The server takes the payment, but its answer does not arrive. Await presses the button of the
  // popup, the request goes out again, and the server must not charge for it: 25 - 10 = 15, where
  // paying twice would leave 5.
  server.faults.Add("live/start", Server::Fault::Lost);
  EXPECT_TRUE(Await(connect->PayAsync()));
  EXPECT_EQ(me->Get<NetworkModel::UserStatus>().charisma, 15);
}

TEST_F(RoadTest, AMusicKeyOpensASong) {
  constexpr int key = static_cast<int>(ItemID::MusicKeyId);
  me->Get<Server::Songs>().locked = {2, 3};
  // Song 2 opens for one key. Song 3 has two conditions in different groups, either of which is
  // enough: one key, or song 2 cleared three times.
  ReleaseConditionMaster::Provide(
    {{.ReleaseType = ReleaseType::Music, .ReleaseId = 2, .ConditionType = ConditionType::Item, .ConditionId = key, .ConditionNum = 1},
      {.ReleaseType = ReleaseType::Music,
        .ReleaseId = 3,
        .GroupId = 1,
        .ConditionType = ConditionType::Item,
        .ConditionId = key,
        .ConditionNum = 1},
      {.ReleaseType = ReleaseType::Music,
        .ReleaseId = 3,
        .GroupId = 2,
        .ConditionType = ConditionType::Music,
        .ConditionId = 2,
        .ConditionNum = 3}});
  me->Get<Server::Items>().Change(key, 1);
  // The client keeps its own count of items, so the key has to be given on both sides.
  Player::Instance().UserItemList = {{.itemId = key, .itemNum = 1}};
  using LiveStageNetworkService::ConnectReleaseMusicAsync;
  EXPECT_TRUE(Await(ConnectReleaseMusicAsync(2)));
  EXPECT_EQ(Player::Instance().UserItemList[0].itemNum, 0);
  EXPECT_FALSE(Await(ConnectReleaseMusicAsync(3)));                      // there was only one
  EXPECT_EQ(Ask<ResLiveStageMain>()->opened, (std::vector{1, 2}));
  auto& records = me->Get<Server::Songs>().records;
  // Clears of both difficulties are added up: 1 + 2 = 3 is what group 2 asks for.
  records[Server::Songs::KeyOf(2, 1)].clear = 1;
  records[Server::Songs::KeyOf(2, 4)].clear = 2;
  EXPECT_EQ(Ask<ResLiveStageMain>()->opened, (std::vector{1, 2, 3}));    // sung often enough
}

TEST_F(RoadTest, ABoostTakesNoMoreThanThereIs) {
  using namespace ConsumeResourceTypeExtension;
  auto chart = NetworkModel::Chart::Create(ChartUtility::CreateChartId(2, Difficulty::Easy, ChartCategory::Normal));
  // The columns are the stamina, the highest boost allowed, the stored boost, whether the largest
  // one is to be taken, and the outcome. With a cost of 5, a stamina of 23 pays for 4, which the
  // fourth row takes; 3 pays for none, and 1 remains. Without the flag the stored number is
  // brought between 1 and the highest allowed: 7 becomes 5, and 0 becomes 1.
  struct {
    int charisma, most, saved;
    bool isFixed;
    int chosen;
  } table[]{
    {23, 5, 1, false, 1}, {23, 5, 7, false, 5}, {23, 5, 0, false, 1}, {23, 5, 1, true, 4}, {3, 5, 2, true, 1}, {99, 1, 3, false, 1}};
  for (auto& row : table) {
    Player::Instance().UserStatus.charisma = row.charisma;
    // Far below the stamina, so that the outcome cannot come from the maximum.
    Player::Instance().UserStatus.maxCharisma = 1;
    SaveCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::LiveStage, row.saved);
    SaveFixMax(ConsumeResourceType::Charisma, ConsumeSituation::LiveStage, row.isFixed);
    // The popup works out and stores the boost. It is shown and hidden at once, and the time
    // played afterwards lets it go before the next row.
    CpBoostAndLiveSelectPopup::CreateInstanceFromTemplateRootComponent([&](auto& popup) {
      popup.SetData(LivePlayModeModel(chart, ConsumeSituation::LiveStage, 5, row.most));
      popup.UpdateAndSaveValue();
      popup.ShowImmediately(true);
      popup.HideImmediately();
    });
    App::Play(0.5);
    EXPECT_EQ(GetCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::LiveStage), row.chosen) << row.charisma << " " << row.saved;
  }
  EXPECT_EQ(SaveManager::GetInt("BoostCoefficientCharismaLiveStage", 0), 1);
  EXPECT_EQ(GetIconFileName(ConsumeResourceType::MelodicEnergy), "icon_melodic_energy.png.enc");
  EXPECT_FLOAT_EQ(ScoreExpectationGauge::calculateGaugeWidth(400, 500), 206.4f);
  LivePlayModeModel mode(chart, ConsumeSituation::LiveStage, 5, 1);
  // The fixture cleared the records, so this song counts as not cleared: auto play is locked, and
  // the text names the difficulty that opens it.
  EXPECT_TRUE(mode.IsLockAuto);
  EXPECT_EQ(LivePlayModeModel::LockText(chart), "EASYをクリアすると開放されます。");
}

// ---- the result

using Screen = LiveResultTransitionId;

// Opens the result scene with a reply made by hand, so that a test decides which screens come, for
// which kind of live and with which event. Open waits until the scene is the current one and
// Buttons until its buttons can be used; some tests call Buttons just for that wait.
struct ResultTest : RoadTest {
  void Open(std::vector<Screen> transition, LiveSituation situation = LiveSituation::Normal,
    std::optional<NetworkModel::LiveResultEventInfo> event = {}, int64_t level = 1, std::optional<int64_t> rating = {}) {
    int64_t chart = ChartUtility::CreateChartId(2, Difficulty::Easy, ChartCategory::Normal);
    LiveChoice choice{.Chart = NetworkModel::Chart::Create(chart)};
    choice.Guest.emplace().userId = 9'000'001;
    LiveStagePlayStatus::Start(choice, situation, 0, ConsumeResourceType::Charisma);
    Session::Set(SessionKey::IsShownFriendRequest, true);
    // Known values from before the live. The reply brings the money to 300 and, if asked for, a
    // higher level, so a change can be seen.
    Player::Instance().UserStatus.level = 1;
    Player::Instance().UserStatus.money = 0;
    LiveStage::ScoreModel score(312'000, 400'000);
    // 100 notes, all in the combo and in the first count, so the score screen shows both a full
    // combo and all perfect.
    LiveStage::ComboModel combo({.NowCombo = 100, .MaxCombo = 100, .Evaluations = {100}}, 100);
    auto parameter = std::make_shared<LiveResultLoadParameter>(LiveStagePlayResultModel(score, combo, {}), 100);
    NetworkModel::ResLiveResult reply;
    reply.transition = std::move(transition);
    reply.reward.emplace().earnedMoney = 300;
    reply.acquisition.emplace().userStatus.emplace().money = 300;
    reply.acquisition->userStatus->level = level;
    if (level > 1) reply.acquisition->levelUpInfo.emplace().beforeLevel = 1;
    reply.eventInfo = std::move(event);
    if (rating) reply.score.emplace().ratingInfo = NetworkModel::RatingInfo{.rating = rating};
    // The scene gets the reply through this parameter, so it has to be in place before the load.
    parameter->SetLiveResultResponse(reply);
    SceneManager::Instance().LoadScene(Scene::LiveResult, parameter);
    EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::LiveResult); }));
  }
  // The buttons that can be pressed, once they are there.
  std::string Buttons() {
    auto group = [] { return ObjectWorld::FindObject("Buttons"); };
    EXPECT_TRUE(App::PlayUntil([&] { return group() && group()->Get<CanvasGroup>()->IsInteractable(); }));
    std::string names;
    for (auto* button : group()->GetAllBelow<Button>()) names += button->Host().name + " ";
    return names;
  }
};

TEST_F(ResultTest, TellsOfANewLevelAlsoWhoSkips) {
  Open({Screen::Score, Screen::Reward}, LiveSituation::Normal, {}, 2);
  ObjectWorld::Find<LiveResultScene>()->OnPointerClick({});
  EXPECT_EQ(Buttons(), "Skip OK ");
  Walks::Tap(program, "Skip");
  // Skip passes over the remaining screens but must not pass over the popup for the new level.
  EXPECT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<LevelUpPopup>() != nullptr; }, 20));
}

TEST_F(ResultTest, LeadsFromScreenToScreen) {
  // Stored so that there is a boost to show: the text with ×3 must be missing on the score screen
  // and present on the reward screen.
  ConsumeResourceTypeExtension::SaveCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::LiveStage, 3);
  // Only two of these have a screen and something to show on it.
  Open({Screen::Score, Screen::Intimate, Screen::Reward, Screen::Map, Screen::GalaLiveScore, Screen::RaidPoint});
  EXPECT_EQ(Player::Instance().UserStatus.money, 300);
  App::Play(0.3);
  EXPECT_FALSE(Walks::Shows("312,000"));
  ObjectWorld::Find<LiveResultScene>()->OnPointerClick({});     // a tap shows the end
  EXPECT_EQ(Buttons(), "Skip OK ");
  // 312,000 lies between the borders of ranks 3 and 4, 300,000 and 400,000, and so gives A.
  for (auto text : {"312,000", "FULL COMBO", "ALL PERFECT", "NEW RECORD!", "A"}) EXPECT_TRUE(Walks::Shows(text)) << text;
  EXPECT_FALSE(Walks::Shows("CPブースト ×3"));
  Shot("result");
  Walks::Tap(program, "OK");
  EXPECT_EQ(Buttons(), "Back Plus Home Retry Next ");
  EXPECT_TRUE(Walks::Shows("300"));
  EXPECT_TRUE(Walks::Shows("CPブースト ×3"));
  Walks::Tap(program, "Buttons/Back");
  EXPECT_EQ(Buttons(), "Skip OK ");
  EXPECT_TRUE(Walks::Shows("312,000"));
  Walks::Tap(program, "Skip");
  App::Play(0.5);                               // no counting any more
  EXPECT_TRUE(Walks::Shows("300"));
  EXPECT_EQ(Buttons(), "Back Plus Home Retry Next ");

  // The next scene does not come: this one goes on. Without a connection it is asked for again.
  server.faults.Add("live/main", Server::Fault::Stall);
  // Next leads to the song list, which needs the answer that is held back, so the load stays
  // unfinished. It is broken off by hand below, and the buttons of this page must work again.
  Walks::Tap(program, "Next");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsLoadingScene(); }));
  InputBlocker::Instance().ForceRelease();      // as a request does that fails
  SceneManager::Instance().AbortLoadScene();
  App::Play(1);
  EXPECT_EQ(Buttons(), "Back Plus Home Retry Next ");
  network->isOnline = false;
  Walks::Tap(program, "Next");
  App::Play(1);
  // Back online before the button of the popup is pressed, so that asking again succeeds.
  network->isOnline = true;
  ASSERT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<DevuPopup>() && !InputBlocker::Instance().IsBlocking(); }));
  ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect); }));
}

TEST_F(ResultTest, AReplayChangesNothing) {
  Open({Screen::Score, Screen::Reward}, LiveSituation::Replay);
  EXPECT_EQ(Buttons(), "OK ");
  EXPECT_TRUE(Walks::Shows("リプレイ"));
  // The reply carries 300 here too, but a replay must leave the player's money alone.
  EXPECT_EQ(Player::Instance().UserStatus.money, 0);
}

static NetworkModel::LiveResultEventInfo EventOf(OpenEventType type) {
  NetworkModel::LiveResultEventInfo info;
  // The type serves as the id as well. The 450 earned is what several tests look for on the pages.
  info.eventId = info.eventType = static_cast<int32_t>(type);
  info.eventPointInfo = NetworkModel::EventPointInfoNetworkModel{.total = 1200, .earned = 450, .basic = 450};
  return info;
}

// While quests go on, their missions are beside the score of every live; the last screen has those of the live's own event.
TEST_F(ResultTest, MissionsAreBesideTheScore) {
  // The live itself is a normal one although the event is on, so the missions belong to the score
  // page and not to the last.
  Open({Screen::Score, Screen::Reward}, LiveSituation::Normal, EventOf(OpenEventType::QstLive));
  EXPECT_EQ(Buttons(), "Skip OK ");
  EXPECT_TRUE(ObjectWorld::FindObject("Missions"));
  Walks::Tap(program, "OK");
  // Waits for the next page; without it the missions of the score page could still be found.
  Buttons();
  EXPECT_FALSE(ObjectWorld::FindObject("Missions"));
}

// Not every server says it with the event's record.
TEST_F(ResultTest, TheRateOfThisLiveIsKnownFromItsScore) {
  auto info = EventOf(OpenEventType::QstLive);
  info.eventRating = NetworkModel::EventRating{.rating = 1'234, .cnt = 2};
  // 321 goes into the score part of the reply and 1,234 stands in the event's own record; the page
  // must show the first.
  Open({Screen::QstLiveScore}, LiveSituation::Normal, info, 1, 321);
  Buttons();
  EXPECT_TRUE(Walks::Shows(TotalRatingNumber::GetText(321))) << testing::PrintToString(Walks::Texts());
}

TEST_F(ResultTest, EverySongLeadsBackToTheCurrentEvent) {
  auto& events = EventDataStore::Instance();
  // The store outlives the test, so the event is set here and taken out again at the end.
  events.UpdateEventData(EventOf(OpenEventType::Galalive), {.forceUpdate = true});
  Open({Screen::Reward});
  Buttons();
  EXPECT_TRUE(ObjectWorld::FindObject("EventTop"));
  events.UpdateEventData({}, {.forceUpdate = true});
}

TEST_F(ResultTest, TheTopOfAnEventIsNotBehindItself) {
  auto& events = EventDataStore::Instance();
  events.UpdateEventData(EventOf(OpenEventType::Galalive), {.forceUpdate = true});
  Open({Screen::Reward}, LiveSituation::GalaliveEventSong);
  Buttons();
  Walks::Tap(program, "EventTop");
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::GalaliveTop); }));
  // If the top were still on the stack below, Back would lead from the top to itself.
  EXPECT_FALSE(SceneManager::Instance().CanBackToScene(Scene::GalaliveTop));
  events.UpdateEventData({}, {.forceUpdate = true});
}

TEST_F(ResultTest, FromTheSongsOfAnEventTheWayLeadsBackToItsTop) {
  Open({Screen::Reward}, LiveSituation::Eplive);
  Buttons();
  Walks::Tap(program, "Next");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect); }));
  // The top was not visited in this half of the test, so leaving the result has to put it on the
  // way back.
  EXPECT_TRUE(SceneManager::Instance().CanBackToScene(Scene::EpliveTop));

  // She had come to the event from the songs.
  SceneManager::Instance().ClearStack();
  // The stack has just been emptied, so the last check cannot be met by the first half. This time
  // the top was visited, with Option after it, and the way back must still reach it.
  for (auto scene : {Scene::EpliveTop, Scene::Option}) {
    SceneManager::Instance().LoadScene(scene);
    ASSERT_TRUE(App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene); }));
  }
  Open({Screen::Reward}, LiveSituation::Eplive);
  Buttons();
  Walks::Tap(program, "Next");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::SongSelect); }));
  EXPECT_TRUE(SceneManager::Instance().CanBackToScene(Scene::EpliveTop));
}

// The gauge has become full: the guerrilla breaks in before the second page, and the song list opens with it.
TEST_F(ResultTest, AGalaMedleyHasTwoPages) {
  auto info = EventOf(OpenEventType::Galamedley);
  info.macaronInfo = NetworkModel::MacaronInfo{.name = "マカロン", .earned = 20};
  info.synchroInfo = NetworkModel::SynchroInfo{.current = 100, .changed = 20, .threshold = 100};
  // 5,000,000,000 is more than 32 bits can hold, so the event's score has to stay 64 bits wide up
  // to the text on the page.
  info.scoreInfo = NetworkModel::EventScoreInfo{.baseScore = 312'000, .eventScore = 5'000'000'000, .isHighScore = true};
  Open({Screen::Score, Screen::GalamedleyResult}, LiveSituation::GalamedleyEventSong, info);
  // Stored as soon as the scene is open, before a page has been turned, so leaving early does not
  // lose it.
  EXPECT_EQ(LiveStageSongSelectStatus::Load().Category, static_cast<int32_t>(ChartCategory::GalamedleyGuerrillaMedley));
  EXPECT_EQ(Buttons(), "Skip OK ");
  Walks::Tap(program, "OK");
  EXPECT_EQ(Buttons(), "Back OK ");
  EXPECT_TRUE(Walks::Shows("450"));
  // The macarons belong to the second page, which comes after the gauge and the tap on the
  // guerrilla.
  EXPECT_FALSE(Walks::Shows("マカロンを獲得"));
  Walks::Tap(program, "OK");
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("マカロンを獲得"); }, 10));
  ObjectWorld::Find<LiveResultScene>()->OnPointerClick({});     // hurries the gauge, and must not hide what that leads to
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("ゲリラ発生！"); }, 10));
  Walks::Tap(program, "Guerrilla");
  EXPECT_EQ(Buttons(), "Back Plus Home Retry Next ");
  EXPECT_FALSE(Walks::Shows("ゲリラ発生！"));
  for (auto text : {"マカロンを獲得", "+20%", "MAX!", "5,000,000,000"}) EXPECT_TRUE(Walks::Shows(text)) << text;
  Walks::Tap(program, "Buttons/Back");
  EXPECT_EQ(Buttons(), "Back OK ");
  EXPECT_TRUE(Walks::Shows("450"));
  Walks::Tap(program, "Buttons/Back");
  EXPECT_EQ(Buttons(), "Skip OK ");
  // From the score, Skip must land on the finished second page without another tap on the
  // guerrilla.
  Walks::Tap(program, "Skip");                  // to the end of the last page
  EXPECT_EQ(Buttons(), "Back Plus Home Retry Next ");
  EXPECT_TRUE(Walks::Shows("MAX!"));
}

TEST_F(ResultTest, AMedleysScoreForItsEventIsCountedUp) {
  auto info = EventOf(OpenEventType::Medlive);
  info.scoreInfo =
    NetworkModel::EventScoreInfo{.difficultyScale = 12'000, .difficultyBonus = 12'000, .tensionBonus = 24'800, .eventScore = 12'345'678};
  Open({Screen::Score}, LiveSituation::Medlive, info);
  App::Play(0.3);
  ObjectWorld::Find<LiveResultScene>()->OnPointerClick({});
  Buttons();
  App::Play(1);
  Shot("medley-result");
  auto& digits = ObjectWorld::Find<ImageString>()->Images();
  // Eight digits and two commas make ten pictures; those that are not active do not count.
  EXPECT_EQ(std::ranges::count_if(digits, [](auto& digit) { return digit->Host().IsActive(); }), 10);       // 12,345,678
}

TEST_F(ResultTest, AfterAGuerrillaTheUsualMedleyWaits) {
  // The guerrilla medley was the last choice. A change of -100 down to 0 means the gauge was used
  // up, so the stored category must go back to the usual medley.
  LiveStageSongSelectStatus::UpdateCategory(ChartCategory::GalamedleyGuerrillaMedley);
  auto info = EventOf(OpenEventType::Galamedley);
  info.synchroInfo = NetworkModel::SynchroInfo{.current = 0, .changed = -100, .threshold = 100};
  Open({Screen::Score, Screen::GalamedleyResult}, LiveSituation::GalamedleyEventSong, info);
  EXPECT_EQ(LiveStageSongSelectStatus::Load().Category, static_cast<int32_t>(ChartCategory::NormalMedley));
}

TEST_F(ResultTest, RivalsClimbFromRankToRank) {
  // Borders of 0, 100 and 300 make rank 1 100 points long and rank 2 200. With 150 now and 90
  // gained, the player comes from 60, in rank 1.
  VsliveVoltageMaster::Provide({{.Rank = 1, .Border = 0}, {.Rank = 2, .Border = 100}, {.Rank = 3, .Border = 300}});
  auto info = EventOf(OpenEventType::Vslive);
  info.voltageInfo = NetworkModel::VoltageInfo{.current = 150, .rank = 2, .prevRank = 1, .diff = 90, .liveResultRank = 1};
  info.voltageInfo->rankingBorder[1] = 2800;
  info.voltageInfo->rankingBorder[10] = 2100;
  Open({Screen::VsliveResult, Screen::VsliveBlitzResult}, LiveSituation::VsliveBlitz, info);
  EXPECT_EQ(Buttons(), "Skip OK ");
  for (auto text : {"150", "(+90)", "450"}) EXPECT_TRUE(Walks::Shows(text)) << text;
  Walks::Tap(program, "OK");
  Buttons();
  Shot("versus-result");
  for (auto text : {"100", "300", "+90", "2,800", "ランキング10位", "2,100"})
    EXPECT_TRUE(Walks::Shows(text)) << text;         // the new rank's own way

  // The gauge shows the part of a rank that is done. The first row starts at (150 - 90) / 100 =
  // 0.6, runs to 1 as the rank changes and ends at (150 - 100) / 200 = 0.25; a fall runs the other
  // way, through 0. If the rank stays, the middle value is the final one: from 0.95 to 0.9. Rank
  // 18 has no border in the table, so its rates are 0.
  struct {
    int current, rank, before, diff;
    bool isUp, isDown;
    float from, on, to;
  } table[]{{150, 2, 1, 90, true, false, 0.6f, 1, 0.25f}, {60, 1, 2, -90, false, true, 0.25f, 0, 0.6f},
    {90, 1, 1, -5, false, false, 0.95f, 0.9f, 0.9f}, {999, 18, 18, 0, false, false, 0, 0, 0}};
  for (auto& row : table) {
    VsliveBlitzResultModel model({.current = row.current, .rank = row.rank, .prevRank = row.before, .diff = row.diff}, {});
    EXPECT_EQ(std::pair(model.IsRankUp(), model.IsRankDown()), std::pair(row.isUp, row.isDown)) << row.current;
    EXPECT_FLOAT_EQ(model.Before.VoltageGaugeRate(), row.from) << row.current;
    EXPECT_FLOAT_EQ(model.BeforeChangedRankVoltageGaugeRate(), row.on) << row.current;
    EXPECT_FLOAT_EQ(model.Current.VoltageGaugeRate(), row.to) << row.current;
  }
  // Tables outlast the test, so this one is emptied again.
  VsliveVoltageMaster::Provide({});
}
