// The home screen as a player meets it: the local server answers, the scene is stepped.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "cards/CharacterVoice.h"
#include "device/pages/WebView.h"
#include "engine/Walk.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "home/HomeCustomModel.h"
#include "home/HomeScene.h"
#include "home/Hooks.h"
#include "home/notices/UpdateInfoPopup.h"
#include "net/ApiClient.h"
#include "player/Player.h"
#include "presents/MissionMaster.h"
#include "server/Calendar.h"
#include "server/HomePlan.h"
#include "server/LocalNetwork.h"
#include "server/State.h"
#include "ui/popups/DevuPopup.h"
#include <gtest/gtest.h>

using namespace Engine;
using Orrery::Network::ApiClient;
using ovo::Home::HomeModel;

struct HomeTest : testing::Test, CardTables, Pictures {
  HomeTest() {
    CardMaster::Provide({MakeCard(103, 103, 9, 1, 1), MakeCard(502, 502, 9, 1, 5)});
    CharacterMaster::Provide(
      {{.CharacterId = 1, .CharacterName = "こはる", .CharaNormalImageId = 103, .EpisodeSortId = 1, .SegmentId = 1}});
    // The type says when a line is spoken: 2 on arrival, 4 on a touch, 8 when a minute has passed.
    // The file names differ in their endings on purpose, as the cue is the name without it.
    CharacterVoiceMaster::Provide({{.CharacterVoiceId = 1,
                                     .CharacterId = 1,
                                     .Type = 2,
                                     .Message = "おかえりっ！ずっと待ってたんだよ！",
                                     .FileName = "hello.ogg",
                                     .Rate = 1},
      {.CharacterVoiceId = 2, .CharacterId = 1, .Type = 4, .Message = "わっ、びっくりしたぁ！", .FileName = "tap.caf", .Rate = 1},
      {.CharacterVoiceId = 3, .CharacterId = 1, .Type = 8, .Message = "あれ、寝ちゃった？", .FileName = "timer", .Rate = 1}});
    UserLevelMaster::Provide({{.Level = 12, .NecessaryExp = 300}, {.Level = 13, .NecessaryExp = 400, .AccumulateExp = 400}});
    // 99 has no row in the voice table, so the scene also has to cope with an id it can't find.
    for (int card : {103, 502}) plan.voices[card] = {1, 2, 3, 99};
    plan.banners = {{.image = "home_banner_001.jpg", .scene = "Gacha"}, {.image = "home_banner_002.jpg", .scene = "SongSelect"}};

    Network::Use(network);
    ApiClient::Instance().SetBaseUrl("http://localhost/");
    AtStart::Run();
    auto& player = server.players.Create();
    // The uuid here must match the one given to ApiClient below, as must the id, so that requests
    // belong to this player.
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true, .name = "a"};
    auto& status = player.Get<NetworkModel::UserStatus>();
    status.userName = "あなた";
    status.level = 12;
    status.exp = 130;
    status.charisma = 64;
    status.maxCharisma = 100;
    status.coin = 3000;
    status.freeCoin = 3000;
    status.profileCardId = 103;
    // The client gets its own copy. A test that changes the server's status later does not change
    // this one until an answer brings it over.
    Player::Instance().UserStatus = status;
    ApiClient::Instance().SetUserId(player.id);
    ApiClient::Instance().SetUUID("secret");
    server.onRequest = [this](const Server::Request& request) { paths.push_back(request.path); };
  }
  // Both are global and would outlive the fixture. Hooks set by the tests hold references to
  // locals of the test body, so they must be gone before another test runs.
  ~HomeTest() override {
    Network::Use(nullptr);
    AnyHook::ResetAll();
  }
  // The plan is written here, so changes made to it afterwards do not reach the server. The wait
  // includes the input blocker, because a tap on a blocked screen would be lost.
  void Open() {
    Files::Write(directory + "/home.json", Json::Stringify(plan));
    SceneManager::Instance().LoadScene(Scene::Home);
    ASSERT_TRUE(
      App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home) && !InputBlocker::Instance().IsBlocking(); }, 10))
      << testing::PrintToString(Walks::Texts());
  }
  // The time played after the tap lets its transition end before the test looks at the result.
  void Tap(std::string_view name, double wait = 0.7) {
    Walks::Tap(program, name);
    App::Play(wait);
  }
  Server::HomePlan plan;
  Server::GameServer server{{.content = directory + "/", .now = [] { return Time::UtcMilliseconds() / 1000; }}};
  // Declared after server, from which it is built: members are initialised in the order of their
  // declaration.
  std::shared_ptr<Server::LocalNetwork> network = std::make_shared<Server::LocalNetwork>(server);
  std::vector<std::string> paths;
};

TEST_F(HomeTest, TheDayDecidesWhatIsSaidAndShown) {
  // The birthday is set to the server's present date, so the test holds on whatever day it runs.
  std::chrono::year_month_day today(Server::DateOf(Orrery::Common::Utility::GetUnixTime()));
  auto month = static_cast<int32_t>(static_cast<unsigned>(today.month()));
  auto idols = CharacterMaster::Load();
  idols[0].BirthMonth = month;
  idols[0].Birthday = static_cast<int32_t>(static_cast<unsigned>(today.day()));
  // Load was copied into idols, so the change counts only once the table is provided again; the
  // same goes for the lines below.
  CharacterMaster::Provide(idols);
  auto lines = CharacterVoiceMaster::Load();
  lines.push_back({.CharacterVoiceId = 4, .CharacterId = 1, .Type = 3, .Message = "誕生日ですっ！", .Rate = 1});
  CharacterVoiceMaster::Provide(lines);
  plan.birthdayVoices[1] = {4};
  plan.banners[0].month = month;
  // The following month, with December going to January: 12 % 12 + 1 = 1, and 6 gives 7. This
  // banner is therefore out of season whenever the test runs.
  plan.banners[1].month = month % 12 + 1;
  ASSERT_NO_FATAL_FAILURE(Open());
  EXPECT_TRUE(Walks::Shows("誕生日"));
  EXPECT_TRUE(Walks::Has("Banners/pager1"));    // the way to her audition, and this month's
  // A third banner would need pager2; the one for next month must not be there.
  EXPECT_FALSE(Walks::Has("Banners/pager2"));
}

TEST_F(HomeTest, TheIdolSpeaksOnArrivalWhenTouchedAndEveryMinute) {
  Open();
  App::Play(1);
  Shot("home");
  EXPECT_TRUE(Walks::Shows("おかえりっ！"));
  App::Play(10);
  Tap("Balloon");
  EXPECT_TRUE(Walks::Shows("びっくりしたぁ！"));
  Shot("home-tap");
  // Since the tap 0.7 + 58 = 58.7 seconds have passed, so her answer still stands. Counted from
  // the arrival it would be almost 70, and the timer's line would have replaced it. The 3 seconds
  // below then cross the minute.
  App::Play(58, 0.1);
  EXPECT_TRUE(Walks::Shows("びっくりしたぁ！"));         // the minute began anew
  App::Play(3, 0.1);
  EXPECT_TRUE(Walks::Shows("寝ちゃった？"));
  // The timer takes turns: after the line of type 8 the greeting comes again a minute later.
  App::Play(60, 0.1);
  EXPECT_TRUE(Walks::Shows("おかえりっ！"));

  // At rest nothing is built anew: the room lives in its shaders.
  int rebuilt = 0;
  // Three seconds at 30 frames each. Were even one canvas rebuilt per frame, the sum would be 90.
  for (int i = 0; i < 90; ++i) {
    App::Frame(1 / 30.0);
    Drawing::Build();
    rebuilt += Drawing::RebuiltCanvases();
  }
  EXPECT_LT(rebuilt, 20);                                 // a banner may turn meanwhile

  // Stopped, the timer lets 70 seconds go by without a new line. PlayVoice speaks at once, and it
  // is the other line's turn.
  HomeCharacterVoiceUseCase::StopVoice();
  App::Play(70, 0.1);
  EXPECT_TRUE(Walks::Shows("おかえりっ！"));
  HomeCharacterVoiceUseCase::PlayVoice();
  EXPECT_TRUE(Walks::Shows("寝ちゃった？"));
}

TEST_F(HomeTest, EverythingAtOnceHasItsPlace) {
  auto& all = plan.forAll;
  // Some kinds come with the amount 0: an entry that is present is kept even then, and several
  // panels react to it. 115 is the count of presents, here as high as the limit.
  for (auto [type, amount] :
    {std::pair(101, 0), {102, 2}, {106, 3}, {107, 0}, {108, 0}, {109, 0}, {110, 0}, {114, 12}, {115, 100}, {116, 0}})
    all.badgeIdAmountMap[type] = amount;
  // The limit of the present box. With 100 presents against 100 it is full, which is the text
  // "いっぱい" below.
  SystemConfigMaster::Provide({{.Type = 5, .Id = 8, .Value = "100"}});
  all.gachaBadge = NetworkModel::GachaBadgeNetworkModel{.type = 1, .param = 3};
  all.eventBannerList = {{.eventId = 5, .eventType = 2, .eventImgPath = "home_banner_003.jpg", .endTime = now + 7'300}};
  all.hasRaidRequest = true;
  all.liveSkipInfo = NetworkModel::LiveSkipInfoNetworkModel{.skipCount = 1};
  all.beginnerMission = NetworkModel::BeginnerMissionNetworkModel{.missionId = 310};
  all.questionnaireInfo = NetworkModel::QuestionnaireInfoNetworkModel{.id = 1, .image = "home_banner_004.jpg"};
  all.giftHallEntryInfo = NetworkModel::GiftHallEntryInfoNetworkModel{.banner = "home_banner_002.jpg"};
  // The MissionId must equal the one in beginnerMission, since the reply brings just the id and
  // the description shown comes from this table.
  MissionMaster::Provide({{.Category = static_cast<int32_t>(MissionCategory::Beginner),
    .MissionId = 310,
    .Description = "ライブを1回クリアしよう",
    .RewardType = 1,
    .RewardId = 3,
    .RewardNum = 1,
    .TargetScene = "SongSelect"}});
  Open();
  App::Play(2);
  Shot("home-all");
  std::string shown;
  // Missing texts are gathered, so one failure names all of them instead of the first.
  for (auto text : {"いっぱい", "100", "無料 あと3回", "キャンペーン中", "応援要請", "セール中", "ライブスキップ", "1回クリア"})
    if (!Walks::Shows(text)) shown += text;
  EXPECT_EQ(shown, "");

  // What has been read is new no longer.
  auto isMarked = [](const char* name) { return Walks::Has(std::string(name) + "/Mark"); };
  Tap("UpperMenu/Menu", 1);
  EXPECT_TRUE(isMarked("Info") && isMarked("NewInfo"));
  Tap("NewInfo");
  EXPECT_FALSE(isMarked("NewInfo"));
}

TEST_F(HomeTest, PanelsMakeRoomAndComeBack) {
  Open();
  // The panel is moved and not rebuilt, so the pointer taken before the tap serves for the
  // comparisons after it.
  auto live = &Walks::Find("LowerMenu");
  auto place = live->WorldPosition();
  Tap("Hide");
  Shot("home-hidden");
  EXPECT_LT(live->WorldPosition().y, place.y - 100);
  program.GetWindow().Press(Key::Escape);                 // as a tap on the eye
  App::Play(0.7);
  // Compared exactly: the panel must end where it began, not merely near it, or it would drift
  // with repeated use.
  EXPECT_EQ(live->WorldPosition().y, place.y);
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  SceneManager::Instance().LoadScene(Scene::PrivateLessonGameTest);           // there is none
  App::Play(0.7);
  Shot("home-not-open");
  EXPECT_TRUE(Walks::Shows("ただいまレッスン中"));
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
  Tap("Menu");
  Shot("home-menu");
  EXPECT_TRUE(Walks::Shows("データ引き継ぎ"));
}

// Whatever waits for the player comes one after the other, each only when the one before it is closed.
TEST_F(HomeTest, WhatWaitsForThePlayerComesInOrder) {
  std::string seen;
  // The notice that leads to PlayerInfo is passed over for this player: at the end 7 and 8 are
  // remembered, but not 9.
  server.players.Find(ApiClient::Instance().UserId())->Get<NetworkModel::UserStatus>().userName = "みかん";
  plan.forAll.updateInfo = NetworkModel::UpdateInfoNetworkModel{.pageCount = 2, .version = "311"};
  plan.forAll.forceInfo = NetworkModel::ForceInfoNetworkModel{.movie = "hello",
    .scenarioInfo = NetworkModel::ForceScenarioInfoNetworkModel{.popupKind = 1, .scenarioId = 7, .description = "読む？"},
    .showWebview = true};
  plan.notices = {{.id = 7, .title = "もう見た"}, {.id = 9, .title = "お名前は？", .sceneName = "PlayerInfo,0"},
    {.id = 8, .title = "新しい", .label = "見る"}};
  Hooks::playMovie = [&](std::string name) {
    seen += "movie " + name + "; ";
    return Task<>();
  };
  Hooks::playScenario = [&](int32_t id) -> Task<ScenarioOffer> {
    seen += "episode " + std::to_string(id) + "; ";
    // The inner lambda captures nothing and takes the result as a parameter. A coroutine keeps its
    // parameters in its frame, whereas captures would lie in a temporary that is gone after this
    // statement, perhaps before the task is awaited.
    return [](ScenarioOffer end) -> Task<ScenarioOffer> { co_return end; }(ScenarioOffer::Played);
  };
  // What the device already knows, set before the scene reads it: notice 7 has been seen, and 310
  // differs from the 311 of the reply, so the update is shown.
  SaveManager::SetIntArray(SaveKey::CheckedForcePopupIds, {7});
  SaveManager::SetString(SaveKey::UpdateInfoCheckVersion, "310");

  Open();
  App::Play(1);
  Shot("home-update");
  auto pageNumber = [] { return ObjectWorld::Find<UpdateInfoPopup>()->Host().FindBelow("Now")->Get<Text>()->GetText(); };
  EXPECT_EQ(pageNumber(), "1");
  // Neither the movie nor the episode may begin while the update popup is open.
  EXPECT_EQ(seen, "");
  Tap("Right");
  EXPECT_EQ(pageNumber(), "2");
  // Closing does two things: the version is remembered, so the popup won't come again for 311, and
  // the movie runs, after which the episode is offered.
  Tap("CloseButton", 1.5);
  EXPECT_EQ(SaveManager::GetString(SaveKey::UpdateInfoCheckVersion, ""), "311");
  EXPECT_EQ(seen, "movie hello; ");
  EXPECT_TRUE(Walks::Shows("読む？"));
  ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
  App::Play(1.5);
  EXPECT_EQ(seen, "movie hello; episode 7; ");
  // The news page is asked for only after the episode, and the notice waits in turn until that
  // page is hidden.
  EXPECT_EQ(std::ranges::count(paths, "webview/newsstatus"), 1);
  EXPECT_FALSE(Walks::Shows("新しい"));
  ObjectWorld::Find<FullSizeWebViewPopup>()->Hide();
  App::Play(1.5);
  EXPECT_EQ(SaveManager::GetIntArray(SaveKey::CheckedScenarioForcePopupIds), std::vector{7});
  EXPECT_TRUE(Walks::Shows("新しい"));
  Shot("home-notice");
  // The notice shown is added to the ids already there; 7 is neither lost nor doubled.
  EXPECT_EQ(SaveManager::GetIntArray(SaveKey::CheckedForcePopupIds), (std::vector{7, 8}));
}

// What leads to another scene ends the rest: nothing opens on the way, and what was not seen here is told there.
struct LeadingElsewhereTest : HomeTest, testing::WithParamInterface<std::pair<int, std::vector<int32_t>>> {};
// The pair holds the popupKind and the episodes remembered as offered. Kind 0 starts the episode
// without a question and leaves no id; kind 2 asks first and leaves 7.
INSTANTIATE_TEST_SUITE_P(, LeadingElsewhereTest, testing::Values(std::pair(0, std::vector<int32_t>()), std::pair(2, std::vector{7})));

TEST_P(LeadingElsewhereTest, EndsWhatWaitsForThePlayer) {
  auto [kind, offered] = GetParam();
  plan.forAll.forceInfo = NetworkModel::ForceInfoNetworkModel{
    .scenarioInfo = NetworkModel::ForceScenarioInfoNetworkModel{.popupKind = kind, .scenarioId = 7, .toScene = "Item"},
    .showWebview = true};
  plan.notices = {{.id = 8, .title = "新しい", .label = "見る"}};
  Hooks::playScenario = [](int32_t) -> Task<ScenarioOffer> {
    SceneManager::Instance().LoadScene(Scene::Item);       // an episode with questions has a scene of its own
    return []() -> Task<ScenarioOffer> { co_return ScenarioOffer::Played; }();
  };
  // Open can't be used here: it waits for home with free input, while an episode of kind 0 takes
  // the player away as soon as it starts.
  Files::Write(directory + "/home.json", Json::Stringify(plan));
  SceneManager::Instance().LoadScene(Scene::Home);
  if (kind == 2) {
    ASSERT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<DevuPopup>() && !InputBlocker::Instance().IsBlocking(); }, 10));
    ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
  }
  // Long enough for the news page or the notice to open at home if the sequence went on by
  // mistake.
  App::Play(5);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Item));
  EXPECT_EQ(SaveManager::GetIntArray(SaveKey::CheckedScenarioForcePopupIds), offered);
  EXPECT_EQ(std::ranges::count(paths, "webview/newsstatus"), 0);
  // The notice was not used up at home and appears in the scene to which the episode led.
  EXPECT_TRUE(Walks::Shows("新しい"));
}

// The new revision counts once its files are gone, however often it takes to hear of it.
TEST_F(HomeTest, WithdrawnFilesGoAlsoWhenTheFirstAnswerIsLost) {
  auto resources = OvoSystem::Resource::LocalPath::Instance().ResourceDir();
  Files::Write(resources + "old.png", std::string("x"));
  Files::Write(directory + "/kept.txt", std::string("x"));
  plan.forAll.subRev = 4;
  // Three cases at once: a file that exists, one that is already gone and must not keep the
  // revision from being stored, and a name that climbs out of the resource folder, whose target
  // must stay.
  plan.forAll.deleteList = {"old.png", "missing.png", "../kept.txt"};
  // The first request for home gets no answer, so a popup with a button stands where the scene
  // would have opened.
  server.faults.Add("home", Server::Fault::Lost);
  Files::Write(directory + "/home.json", Json::Stringify(plan));
  SceneManager::Instance().LoadScene(Scene::Home);
  App::PlayUntil([] { return ObjectWorld::Find<DevuPopup>() && !InputBlocker::Instance().IsBlocking(); }, 5);
  // Still 0: without the reply the client can't have learnt of revision 4, nor of the files to
  // delete.
  EXPECT_EQ(SaveManager::GetInt(SaveKey::subRev, 0), 0);
  ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();           // it is asked for again
  ASSERT_TRUE(
    App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Home) && !InputBlocker::Instance().IsBlocking(); }, 10));
  EXPECT_EQ(SaveManager::GetInt(SaveKey::subRev, 0), 4);
  EXPECT_FALSE(Files::Exists(resources + "old.png"));
  EXPECT_TRUE(Files::Exists(directory + "/kept.txt"));
}

TEST_F(HomeTest, TheReplyAsThePanelsReadIt) {
  NetworkModel::ResHome reply;
  // A reply with nothing in it must give a usable model whose questions are answered with no.
  HomeModel nothing(reply);
  EXPECT_FALSE(nothing.UpdateInfo.IsShowUpdateInfo());     // and no version is remembered for it
  EXPECT_FALSE(
    SaveManager::HasKey(SaveKey::UpdateInfoCheckVersion) && !SaveManager::GetString(SaveKey::UpdateInfoCheckVersion, "").empty());
  EXPECT_FALSE(
    nothing.CharacterModel.IsShowCharacter || nothing.IsShowForceMovie() || nothing.IsShowForceScenario() || nothing.IsPresentBoxFull());

  SystemConfigMaster::Provide({{.Type = 5, .Id = 8, .Value = "100"}});
  reply.badgeIdAmountMap[999] = 1;
  reply.badgeIdAmountMap[115] = 99;
  reply.badgeIdAmountMap[108] = 0;
  reply.updateInfo = {.pageCount = 1, .version = "310"};
  reply.forceInfo = {.movie = ""};
  reply.bannerList = {{.eventId = 3, .eventType = 5}, {.eventId = 3, .eventType = 77}, {.eventId = 3, .eventType = 2}};
  // A reference into the reply. Later changes through it are seen by models built afterwards,
  // while model keeps what it was built from.
  auto& background = reply.backgroundInfo.emplace();
  background.charaInfo = {.cardId = 103, .backgroundId = 2, .showSpeech = true, .charaVoiceIds = {1, 3, 99}};
  HomeModel model(reply);
  // 999 is no known kind and is dropped; 108 stays although its amount is 0, so with 115 there are
  // two.
  EXPECT_EQ(model.NotifyBadgeModelMap.size(), 2);
  EXPECT_FALSE(model.IsPresentBoxFull());
  reply.badgeIdAmountMap[115] = 100;
  EXPECT_TRUE(HomeModel(reply).IsPresentBoxFull());
  EXPECT_FALSE(HomeUpperMenuPresenter::IsShowNotifyMark(model));
  EXPECT_FALSE(model.UpdateInfo.IsShowUpdateInfo());       // what the device began with
  // The version differs from the remembered 310 and there is a page to show. Both are needed: with
  // pageCount 0 the same version is not shown.
  reply.updateInfo->version = "311";
  EXPECT_TRUE(HomeModel(reply).UpdateInfo.IsShowUpdateInfo());
  reply.updateInfo->pageCount = 0;
  EXPECT_FALSE(HomeModel(reply).UpdateInfo.IsShowUpdateInfo());
  SaveManager::DeleteKey(SaveKey::UpdateInfoCheckVersion);
  EXPECT_FALSE(HomeModel(reply).UpdateInfo.IsShowUpdateInfo());          // the device begins with one that has no pages
  reply.updateInfo = {.pageCount = 1, .version = "312"};
  EXPECT_TRUE(HomeModel(reply).UpdateInfo.IsShowUpdateInfo());
  std::string events;
  for (auto& banner : model.BannerList) events += banner.IsEvent() ? "1" : "0";
  // One digit per banner in their order: types 5 and 77 are no events, type 2 is.
  EXPECT_EQ(events, "001");
  EXPECT_EQ(model.CharacterModel.GetRandomVoiceModel(2)->CueName, "hello");
  // The table has a line of type 4, but its id 2 is not among the 1, 3 and 99 offered by the
  // reply, so there is nothing to say.
  EXPECT_EQ(model.CharacterModel.GetRandomVoiceModel(4), nullptr);

  // Of lines that are equally rated she says everything once before she repeats herself, and nothing twice in a row.
  std::vector<CharacterVoiceMaster> lines;
  for (int id = 1; id <= 4; ++id) lines.push_back({.CharacterVoiceId = id, .Type = 4, .FileName = std::to_string(id), .Rate = 5});
  CharacterVoiceMaster::Provide(lines);
  background.charaInfo->charaVoiceIds = {1, 2, 3, 4};
  HomeCharacterModel talker{ovo::Home::BackgroundInfoModel(background)};
  std::string last;
  std::set<std::string> heard;
  for (int touch = 0; touch < 40; ++touch) {
    auto& cue = talker.GetRandomVoiceModel(4)->CueName;
    // std::exchange stores the new cue and returns the one before, so each touch is compared with
    // its predecessor, also where one round of the four lines passes into the next.
    EXPECT_NE(cue, std::exchange(last, cue));
    heard.insert(cue);
    // After four touches the four lines have been heard, so none of them came twice in the first
    // round.
    if (touch == 3) EXPECT_EQ(heard.size(), 4);
  }
  lines[0].Rate = 1;
  lines[1].Rate = 3;
  CharacterVoiceMaster::Provide(lines);
  background.charaInfo->charaVoiceIds = {1, 2};
  HomeCharacterModel chatter{ovo::Home::BackgroundInfoModel(background)};
  int often = 0;
  for (int touch = 0; touch < 1000; ++touch) often += chatter.GetRandomVoiceModel(4)->CueName == "2";
  EXPECT_NEAR(often, 750, 70);

  // Behind the idol lies the illustration where there is one.
  EXPECT_EQ(HomeBackgroundModel(*model.BackgroundInfo).BackgroundFileName, "bg_002.jpg");
  background.illustInfo = {.illustId = 7, .showIllustCover = true};
  HomeBackgroundModel behind{ovo::Home::BackgroundInfoModel(background)};
  EXPECT_TRUE(behind.BackgroundFileName == "bg_007.jpg" && behind.IsShowCover && behind.IsShowIllust);

  std::string times;
  // The largest unit counts and the rest is dropped: 90,000 seconds are 25 hours, shown as one
  // day. Under a minute it still says one minute, and at 0 the text is empty.
  for (int64_t seconds : {90'000, 7'200, 59, 0}) times += BannerInfoModel::GetRemainingTimeText(seconds) + "|";
  EXPECT_EQ(times, "1日|2時間|1分||");
  // Two banners are the exception: they are laid out twice, giving 4 views, while 0, 1 and 3 stay
  // as they are.
  for (auto [count, pages] : {std::pair(0, 0), {1, 1}, {2, 4}, {3, 3}})
    EXPECT_EQ(HomeBannerModel(std::vector(size_t(count), model.BannerList[0])).BannerViewInfoList.size(), pages);
}

TEST_F(HomeTest, TheChoiceOfThePictureKeepsBothKinds) {
  NetworkModel::ResHomeCustom reply;
  // Only the idol's half is filled, and the selectType of 9 is no known kind, so the toggle index
  // is -1.
  reply.backgroundInfo = {
    .charaInfo = NetworkModel::BackgroundCharaInfoNetworkModel{.cardId = 103, .backgroundId = 2, .showCover = true}, .selectType = 9};
  reply.backgroundIds = {1, 2};
  reply.illustIds = {5};
  Character::CharacterRepository::Instance().Update(std::vector<NetworkModel::CharacterNetworkModel>{
    {.characterId = 1, .cardKinds = 2, .acquiredFacialImageIds = std::vector<int32_t>{103, 104}}});
  CardNftMaster::Provide({{.CardId = 104}});
  ovo::Home::HomeCustomModel model(reply);
  auto& info = *model.BackgroundInfo;
  EXPECT_EQ(info.GetBackgroundTypeToggleIndex(), -1);
  ASSERT_TRUE(model.GetCardDataList(1));
  // The character owns the pictures 103 and 104, but 104 is in CardNftMaster and is left out; 103
  // remains and is selected, as it is the cardId of the reply.
  EXPECT_TRUE(model.GetCardDataList(1)->size() == 1 && model.GetCardDataList(1)->front()->IsSelected);
  EXPECT_TRUE(model.BackgroundDataList[1]->IsSelected && !model.IllustDataList[0]->IsSelected);
  info.SetIsShowCover(false);                              // of the illustration: no idol was chosen
  EXPECT_TRUE(info.CharaInfo->IsShowCover && !info.IllustInfo.IsShowIllustCover);
  // From here the cover switch belongs to the idol, and the mark shows her own setting, which the
  // call above left on.
  info.UpdateBackgroundType(HomeBackgroundType::Chara);
  EXPECT_TRUE(info.IsShowCoverButtonCheckMark());
  info.SetIsShowCover(false);
  info.UpdateBackgroundType(HomeBackgroundType::Illust);
  // The illustration is chosen now, so the idol's speech must stay off.
  info.SetIsShowSpeech(true);
  EXPECT_FALSE(info.CharaInfo->IsShowCover || info.CharaInfo->IsShowSpeech || info.IsShowCoverButtonCheckMark());
}
