/*
 * Checks what the game passes on to the device and to outside services: reminders, push messages,
 * attribution and analytics events, sharing and keeping the screen on. The game's side runs as
 * usual, while hooks, a notification manager and an analytics sink write down what arrives.
 * Reminders are set when the app is paused or quits and withdrawn when it comes back, so the tests
 * move the clock and the pause state and compare what is waiting.
 */
#include "tests/support/AtClient.h"
#include "device/Device.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/notifications/LocalNotifications.h"
#include "device/notifications/NotificationManager.h"
#include "events/core/EventDataStore.h"
#include "foundation/GameUtility.h"
#include "gacha/GachaModel.h"
#include "net/TutorialManager.h"
#include "startup/tutorial/DownloadTutorial.h"
#include "ui/widgets/Ticker.h"

// Keeps the latest delay for each kind of reminder. The manager is given away to the game, so the
// map stays with the test and is only referred to; it has to outlive the last pause.
struct Reminders : ovo::ILocalNotificationManager {
  std::map<ovo::Notification, int64_t>& waiting;
  explicit Reminders(std::map<ovo::Notification, int64_t>& waiting) : waiting(waiting) {}
  Task<> RequestNotificationPermissionAsync() override { co_return; }
  void RegisterNotification(ovo::Notification kind, std::string, std::string message, int64_t delay) override {
    // A reminder without a text would be an empty line on the player's device.
    EXPECT_FALSE(message.empty());
    waiting[kind] = delay;
  }
  void CancelAllNotification() override { waiting.clear(); }
  void CancelNotification(ovo::Notification kind) override { waiting.erase(kind); }
};

struct DeviceTest : AtClient {
  // Sink and manager are global and refer to locals of the test, so neither may stay for the next
  // one.
  ~DeviceTest() override {
    AnalyticsSink::send = {};
    ovo::LocalNotificationManager::Use({});
  }
};

TEST_F(DeviceTest, RemindsOfStaminaAndBonusWhileAway) {
  using enum ovo::Notification;
  std::map<ovo::Notification, int64_t> waiting;
  ovo::LocalNotificationManager::Use(std::make_unique<Reminders>(waiting));
  LocalNotificationSetter::Instance();
  Orrery::Common::Utility::SetUnixTime(now + 9 * 3600, now + 9 * 3600);            // 21:00
  auto& status = Player::Instance().UserStatus;
  status.maxCharisma = 10;
  status.charisma = 7;
  // Recovery counts from this very moment, so none of it has passed: 3 points are lacking at 100
  // seconds each, which gives the 300 expected below.
  status.charismaRecoveryTime = now + 9 * 3600;
  Player::Instance().CharismaRecoverySecond = 100;
  // Counted from 21:00, 25 hours lead to 22:00 on the next day, and the others to the same hour on
  // the two days after.
  const std::map<ovo::Notification, int64_t> bonus{{LoginBonus1day, 25 * 3600}, {LoginBonus2day, 49 * 3600}, {LoginBonus3day, 73 * 3600}};
  // Each setting switches off its own reminders and leaves the others alone. Before the login
  // there are none, whatever the settings say.
  for (auto [recovery, loginBonus, isLoggedIn] :
    {std::tuple(true, true, true), {false, true, true}, {true, false, true}, {true, true, false}}) {
    Option::Current().Notification.Recovery = recovery;
    Option::Current().Notification.LoginBonus = loginBonus;
    Player::Instance().IsLoggedIn = isLoggedIn;
    App::SetPaused(true);
    auto expected = loginBonus && isLoggedIn ? bonus : std::map<ovo::Notification, int64_t>();
    if (recovery && isLoggedIn) expected[RecoveryCp] = 300;
    EXPECT_EQ(waiting, expected);
    App::SetPaused(false);
    // Back in the game, the player needs no reminder, and those of the last pause must not add up
    // with the next.
    EXPECT_TRUE(waiting.empty());
  }
  Player::Instance().IsLoggedIn = true;
  // Quitting has to set reminders as pausing does. The last case left both settings on, so there
  // are 4: three for the bonus and one for the stamina.
  GameUtility::QuitApplication();
  EXPECT_EQ(waiting.size(), 4u);
}

// It isn't the current event meanwhile: songs would count for it.
TEST_F(DeviceTest, TheStaminaOfAnEventIsToldOfAfterLeavingIt) {
  std::map<ovo::Notification, int64_t> waiting;
  ovo::LocalNotificationManager::Use(std::make_unique<Reminders>(waiting));
  // Makes sure that no event is current, so the reminder can only come from EventLeft.
  EventDataStore::Instance().UpdateEventData({}, {.forceUpdate = true});
  // The player lacks 2 of 5 points at 100 seconds each, which is 200 seconds and still before the
  // event ends.
  LocalNotificationSetter::Instance().EventLeft = NetworkModel::EventInfo{.eventType = static_cast<int32_t>(OpenEventType::CoopLive),
    .cpInfo = NetworkModel::EventCpNetworkModel{.current = 3, .max = 5, .recoveryTime = now, .interval = 100},
    .endTime = now + 1000};
  Orrery::Common::Utility::SetUnixTime(now, now);
  App::SetPaused(true);
  EXPECT_EQ(waiting[ovo::Notification::RecoveryEventCp], 200);
  // Computing the reminder must not have made the event current again.
  EXPECT_EQ(EventDataStore::Instance().EventType(), OpenEventType::None);
  App::SetPaused(false);
}

TEST_F(DeviceTest, TheServerLearnsWhereThePlayerIsReached) {
  std::string tagged;
  std::function<void(std::string)> receive;
  Hooks::requestAdvertisingId = [](auto answer) { answer("ad"); };
  // The token is given at once, while the second callback is kept so that a message can arrive
  // later.
  Hooks::startPush = [&](auto onState, auto onReceived) {
    receive = onReceived;
    onState("device 1");
  };
  Hooks::tagPush = [&](auto, std::string value) { tagged = value; };
  Hooks::deviceFacts = [] { return Hooks::DeviceFacts{.deviceId = "me"}; };
  NotificationManager::Initialize();
  // The tag is waited for because the device is tagged with the player's id only after the push
  // service has started and the server has been told.
  EXPECT_TRUE(App::PlayUntil([&] { return !tagged.empty(); }));
  EXPECT_EQ(tagged, std::to_string(account->id));
  EXPECT_EQ(requests.back().path, "setup/device/token");
  EXPECT_EQ(*requests.back().Find("token"), "device 1");
  EXPECT_EQ(*requests.back().Find("os_adid"), "ad");
  // The player is in the game when the message comes, so it is shown there, by the ticker.
  receive("もうすぐイベント");
  App::Play(0.5);
  EXPECT_TRUE(ObjectWorld::Find<Ticker>());
}

TEST_F(DeviceTest, WhatTheServicesHear) {
  auto settings = Orrery::BuildSettings::Get();
  // A token belongs to an event together with the place it is sent from. Only events with a token
  // reach attribution; analytics takes them by name.
  settings.attributionTokens = {{"MyPageTop.Gacha", "abc123"}, {"LoginBonusBeginner.Ok", "def456"}};
  Orrery::BuildSettings::Use(settings);
  std::vector<std::string> heard;
  AnalyticsSink::send = [&](AnalyticsService service, std::string_view event, const Json& values) {
    heard.push_back(fmt::format("{} {} {}", NameOf(service), event, Json::Stringify(values)));
  };
  // Attribution is told the player's id with each event, analytics is not.
  auto user = fmt::format(R"({{"user_id":"{}"}})", account->id);
  struct Case {
    std::function<void()> act;
    std::vector<std::string> expected;
  };
  // Id999 has no token, so only analytics hears of it. InReview holds back attribution but not
  // analytics. Bonus 732 and a move to the gacha without a parameter report nothing. In the
  // download case the app is left twice, but only the second time during the download step, so one
  // event comes. Of the two levels one is known to install tracking, which gets a number instead
  // of the name. The last case removes the UUID and leaves user_id empty, so it has to stay at the
  // end.
  for (auto& [act, expected] :
    std::vector<Case>{{[] { AttributionUseCase::SendMyPage("Gacha"); }, {"Attribution abc123 " + user, "Analytics Gacha {}"}},
      {[] { AttributionUseCase::SendGacha("Id999"); }, {"Analytics Id999 {}"}},
      {[] {
         EventTracker::InReview = true;
         AttributionUseCase::SendMyPage("Gacha");
         EventTracker::InReview = false;
       },
        {"Analytics Gacha {}"}},
      {[] { AttributionUseCase::SendLoginBonus(732); }, {}},
      {[] { Hooks::reportServerMove(Scene::Gacha, std::make_shared<GachaLoadParameter>(462)); }, {"Analytics RookieSelectGacha {}"}},
      {[] { Hooks::reportServerMove(Scene::Gacha, nullptr); }, {}},
      {[] {
         Object::Create("Download")->Add<DownloadTutorialAction>();
         ObjectWorld::Leave();
         TutorialManager::Instance().UpdateState({.tutorialId = static_cast<int64_t>(TutorialId::TutorialResourceDownload)});
         ObjectWorld::Leave();
         TutorialManager::Instance().UpdateState({});
       },
        {"Analytics TutorialResourceDownloadAppFocusOff {}"}},
      {[] {
         EventTracker::SendEventToInstallTracker("UserLevel6");
         EventTracker::SendEventToInstallTracker("UserLevel10");
       },
        {"InstallTracking 44938 {}"}},
      {[] {
         Orrery::Network::ApiClient::Instance().RemoveUUID();
         AttributionUseCase::SendLoginBonus(733);
       },
        {R"(Attribution def456 {"user_id":""})", "Analytics Ok {}"}}}) {
    heard.clear();
    act();
    EXPECT_EQ(heard, expected);
  }
}

TEST_F(DeviceTest, SharingAndStayingAwake) {
  std::vector<bool> awake;
  bool shares = true;
  Hooks::keepScreenOn = [&](bool on) { awake.push_back(on); };
  Hooks::share = [&](auto, auto) -> Task<bool> { co_return shares; };
  SleepTimeManager::NeverSleep();
  SleepTimeManager::NeverSleep();
  SleepTimeManager::SystemSetting();
  // Asking twice to stay awake reaches the device once, since only a change is passed on.
  EXPECT_EQ(awake, (std::vector{true, false}));
  int shared = 0, canceled = 0;
  // The first round shares and the second is canceled. The hook answers without waiting, so each
  // callback has been called by the time the loop counts again.
  for (shares = true; shared + canceled < 2; shares = false) UniTwitter::Share("やったね", "", [&] { ++shared; }, [&] { ++canceled; });
  EXPECT_TRUE(shared == 1 && canceled == 1);
  // A path of nothing but spaces is no picture.
  EXPECT_FALSE(ShareInfoModel("a", "  ").HasImage());
}
