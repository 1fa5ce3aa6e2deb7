// The way into the game, with everything that may go wrong on it. Above all: no account is ever lost.
#include "cards/Character.h"
#include "device/options/Option.h"
#include "device/sound/SoundManager.h"
#include "engine/Program.h"
#include "engine/Walk.h"
#include "engine/files/Files.h"
#include "engine/net/Network.h"
#include "foundation/BuildSettings.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "gacha/UnseenDraw.h"
#include "live/stage/LiveRecord.h"
#include "net/ApiClient.h"
#include "player/Player.h"
#include "server/ContentBuilder.h"
#include "server/LocalNetwork.h"
#include "server/Signature.h"
#include "startup/AccountFlow.h"
#include "startup/InheritUseCase.h"
#include "startup/LoginUseCase.h"
#include "startup/Start.h"
#include "storage/LocalPath.h"
#include "storage/SaveData.h"
#include "storage/SaveManager.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/Loader.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopup.h"
#include <gtest/gtest.h>

using Orrery::Network::ApiClient;

namespace {

// Runs the whole game without a window against a server in the same process. Each test has its own
// folder, program, server and network, while the save data, the repositories and the scene manager
// are shared by the process and have to be put back afterwards. Begin starts the game; Tap,
// TapLabel and Agree then play it as a person would, and `requests` keeps the paths that reached
// the server, in order.
class StartUp : public testing::Test {
protected:
  StartUp() {
    OvoSystem::Resource::LocalPath::Reset();
    Forget(OvoSystem::Resource::LocalPath::Initialize(folder + "/device", folder + "/app", ""));
    Engine::Network::Use(network);
    // Only what arrives is noted: a request made while the network is offline leaves no trace in
    // the list.
    server.onRequest = [this](const Server::Request& request) { requests.push_back(request.path); };
  }
  ~StartUp() override {
    // The game ends first, while the network and the paths it uses still stand. The folder goes
    // last, after the save data no longer points into it.
    App::End();
    Engine::Network::Use(nullptr);
    OvoSystem::Resource::LocalPath::Reset();
    SaveManager::Open("");
    AnyHook::ResetAll();
    MasterCache::Clear();
    ApiClient::Instance().RemoveUUID();
    Layouts::Forget();
    Files::DeleteDirectory(folder);
  }
  void Begin() { Startup::Begin({.server = "http://localhost/", .data = folder + "/"}); }

  // An account that the server knows; it is this device's one where `stored`.
  int64_t MakeAccount(bool stored) {
    // The secret is made from the player's number, so that two accounts never share one. The
    // transfer password is the same for all; together with the number it is what the transfer flow
    // hands in. Without `stored` the device learns nothing of the account.
    auto& player = server.players.Create();
    auto& account = player.Get<Server::Account>();
    account.uuid = "secret of " + std::to_string(player.id);
    account.isActive = true;
    account.SetTransferPassword("ひらけごま");
    if (stored) {
      SaveManager::SetLong("pid", player.id);
      SaveManager::SetString("id", account.uuid);
    }
    return player.id;
  }
  void OpenTitle() {
    // The title is loaded even when it is already the current scene, so that it looks at the saved
    // account afresh.
    SceneManager::Instance().LoadScene(Scene::Title, {}, {.forceReload = true});
    // A failed ASSERT leaves only this helper, not the test that called it; the same holds for Tap
    // and TapLabel.
    ASSERT_TRUE(App::PlayUntil([] { return !SceneManager::Instance().IsLoadingScene() && IsFree(); }));
    App::Play(0.6);
  }
  static bool IsFree() { return Startup::IsInputFree(); }
  // Says yes to everything until the player is home, or nothing happens on the title any more. What was read on the way.
  std::string Agree(const std::function<void()>& everyFrame = {}) {
    // Collects the texts of each screen that is agreed to. A notice without one of the three
    // buttons is not read.
    std::string read;
    int quiet = 0;
    // The result is dropped: running into the limit of 60 is no failure here, so callers check for
    // themselves where the player has ended up.
    App::PlayUntil(
      [&] {
        if (everyFrame) everyFrame();
        if (SceneManager::Instance().IsCurrentScene(Scene::Home)) return true;
        // Waiting is not silence: the count begins anew whenever input is blocked, so a slow
        // request can't pass for the end of the flow. The comma sets the count and still returns
        // false.
        if (!IsFree()) return quiet = 0, false;
        for (auto name : {"OK", "はい", "Yes"}) {
          auto button = ObjectWorld::FindObject(name);
          if (!button) continue;
          // The texts are taken before the press, since the press may close the popup that shows
          // them.
          for (auto& text : Walks::Texts()) read += text + "\n";
          button->GetBelow<Button>()->Press();
          return quiet = 0, false;
        }
        // The 46th quiet look in a row ends it, which leaves time for a popup that follows another
        // after a short gap.
        return ++quiet > 45;
      },
      60);
    return read;
  }
  void Tap(std::string_view name) {
    // Waits for free input as well as for the object, because a button may exist while the screen
    // doesn't take taps yet.
    ASSERT_TRUE(App::PlayUntil([&] { return IsFree() && ObjectWorld::FindObject(name); }))
      << name << testing::PrintToString(Walks::Texts());
    Walks::Tap(program, name);
    App::Play(0.4);                                    // what closes has gone
  }

  void TapLabel(const std::string& label) {
    ASSERT_TRUE(App::PlayUntil([&] { return IsFree() && Walks::Shows(label); })) << label << testing::PrintToString(Walks::Texts());
    // The quotation marks make it a search by the text shown instead of by object name.
    Walks::Tap(program, '"' + label + '"');
    App::Play(0.4);
  }

  // The process number keeps test runs side by side out of each other's files. The folder is
  // declared first because the server's path is built from it, and the network after the server
  // that it refers to.
  std::string folder = fmt::format("build/test-startup-{}", getpid());
  Program program{{.headless = true, .layouts = {"src"}}};
  Server::GameServer server{{.content = folder + "/content/", .now = [] { return Time::UtcMilliseconds() / 1000; }}};
  std::shared_ptr<Server::LocalNetwork> network = std::make_shared<Server::LocalNetwork>(server);
  std::vector<std::string> requests;
};

}

TEST_F(StartUp, TheServerMustAgreeBeforeTheTitleComes) {
  network->isOnline = false;
  Begin();
  // The second round shows that the notice comes back after a vain attempt, and that no scene is
  // loaded behind it.
  for (int attempt = 0; attempt < 2; ++attempt) {
    Tap("OK");
    EXPECT_FALSE(SceneManager::Instance().IsLoadingScene());
  }
  network->isOnline = true;
  // Exactly two inspections are turned away, so the third one lets the player in.
  server.faults.Add("inspection", Server::Fault::Closed, 2);
  Tap("OK");
  // One notice at a time, and the page behind it, before the server is asked again.
  for (size_t attempt = 1; attempt <= 2; ++attempt) {
    TapLabel(MessageManager::GetMessage(MessageID::ButtonLabelMaintenance));
    App::Play(2);
    EXPECT_FALSE(ObjectWorld::Find<DevuPopup>()) << testing::PrintToString(Walks::Texts());
    // Each round costs two requests, the inspection and the maintenance page: 2 after the first, 4
    // after the second. More would mean that the server was asked again while the page was still
    // open.
    EXPECT_EQ(requests.size(), 2 * attempt);
    Tap("Close");
  }
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  EXPECT_EQ(requests,
    (std::vector<std::string>{"inspection", "webview/maintenance", "inspection", "webview/maintenance", "inspection", "title/top"}));
  // No picture, no music, no reply: there is a title all the same.
  server.faults.Add("title/top", Server::Fault::Status);
  // The title has to come up although its own request fails from now on.
  OpenTitle();
  EXPECT_TRUE(Walks::Shows("ポモロ"));
  // What went wrong on the way is known, and news run over every screen.
  LogError("a problem");
  Hooks::showTicker("あしたはお休みです", "");
  App::Play(2);
  // The stored log is percent-encoded, hence %20 for the space.
  EXPECT_TRUE(SaveManager::GetString(SaveKey::ErrorLogHolder, "").contains("a%20problem"));
  EXPECT_TRUE(Walks::Shows("あしたはお休みです"));
}

TEST_F(StartUp, AGameThatCannotKeepAnythingSaysSo) {
  auto place = folder + "/device";
  // The fixture has already set up the paths; they are forgotten so that the start has to try the
  // folder again and meets the file in its place.
  OvoSystem::Resource::LocalPath::Reset();
  Files::DeleteDirectory(place);
  Files::Write(place, AsBytes("a file, where the folder belongs"));
  Begin();
  // The first retry meets the same obstacle and must bring the notice back; only the second, with
  // the file gone, may lead to the title.
  TapLabel("もう一度");
  EXPECT_TRUE(App::PlayUntil([] { return Walks::Shows("保存できません"); }));
  Files::Delete(place);
  TapLabel("もう一度");
  EXPECT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
}

TEST_F(StartUp, WhoWaitsForAFileSeesIt) {
  Begin();
  // Input must be free beforehand, or the blocked input below would prove nothing about the
  // download.
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title) && IsFree(); }));
  server.faults.Add("content/*", Server::Fault::Stall);
  Forget(ResourceManager::Instance().CacheTexturesAsync({"missing.png"}));
  auto isSeen = [] { return Walks::Shows("ダウンロード中…"); };
  EXPECT_TRUE(App::PlayUntil(isSeen));
  EXPECT_FALSE(IsFree());
  // The stall is never lifted here: the game has to give up the file by itself, free the input and
  // take the notice away.
  EXPECT_TRUE(App::PlayUntil(IsFree, 60));
  EXPECT_FALSE(isSeen());
}

// Every flow, with each of its requests failing in turn.
TEST_F(StartUp, NoFailureLosesAnAccount) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));

  enum Account { None, Old, New };
  // One way to begin, with the account on the device before and after it. `confirmed` is the
  // request with which the change becomes final: a failure up to and including it must leave
  // `before`, a later one `after`. It is empty where nothing changes.
  struct Flow {
    const char* name;
    Account before;
    std::function<void(int64_t other)> begin;
    const char* confirmed;
    Account after;
  };
  auto menu = [this](const char* item) {
    Tap("Menu");
    Tap(item);
  };
  const Flow flows[] = {
    {"login", Old, [this](auto) { Tap("Start"); }, "", Old},
    {"first game", None, [this](auto) { Tap("Start"); }, "setup/comp", New},
    {"new game", Old, [&](auto) { menu("New"); }, "setup/comp", New},
    {"transfer", Old, [](auto other) { Forget(InheritUseCase::InheritAsync(std::to_string(other), "ひらけごま")); }, "inheriting/comp",
      New},
    {"deletion", Old,
      [&](auto) {
        ::Player::Instance().IsLoggedIn = true;          // she has come back to the title
        menu("Delete");
      },
      "player/purge", None},
  };
  for (auto& flow : flows) {
    std::vector<std::string> sound;                    // the requests when nothing fails
    // The first round, 0, fails nothing and fills `sound`, which sets the length of the loop. With
    // three requests there are four rounds, and round 2 lets the second request fail.
    for (size_t failing = 0; failing <= sound.size(); ++failing) {
      auto failed = failing ? sound[failing - 1] : "nothing";
      SCOPED_TRACE(fmt::format("{}: {} fails", flow.name, failed));
      // Each round starts from an empty device, whatever the one before has left behind.
      SaveManager::ClearForNewData();
      // `old` is the device's own account, or 0 without one. `other` is known to the server alone
      // and serves as the goal of the transfer.
      auto old = flow.before == Old ? MakeAccount(true) : 0, other = MakeAccount(false);
      OpenTitle();
      // A replay and a note of a downloaded archive are planted here, to see further down which
      // flows clear them away.
      auto replay =
        OvoSystem::Resource::LocalPath::Instance().ResourceDir() + OvoSystem::Resource::ReplayFiles::Directory(true) + "1-1.enc";
      Files::Write(replay, AsBytes("…"));
      SaveManager::SetString(SaveKey::DownloadedZipFiles, "{\"all.zip\":5}");
      // Both lists are emptied only after the title has opened, so its own requests are neither
      // counted nor made to fail.
      requests.clear();
      server.faults.Clear();
      if (failing) server.faults.Add(failed, Server::Fault::Status);
      flow.begin(other);
      auto read = Agree();
      // The title's request and content files are left out, since an account doesn't depend on
      // them.
      if (!failing)
        for (auto& path : requests)
          if (path != "title/top" && !path.starts_with("content/")) sound.push_back(path);
      // Guards the table itself: a misspelt `confirmed` would never be found, and every failure
      // would then silently expect the old account.
      EXPECT_TRUE(!*flow.confirmed || std::ranges::find(sound, flow.confirmed) != sound.end());
      // The player is told of a connection problem exactly when there was one.
      EXPECT_EQ(read.contains("通信"), failing > 0) << read;

      // Compares places in the list; what is absent stands at the end. With requests a,
      // setup/comp, b: if b fails, 1 < 2 and the new account stands. If setup/comp itself fails, 1
      // < 1 is false and the old one stays, as it does when a fails and setup/comp is never sent.
      bool isConfirmed = !failing || std::ranges::find(requests, flow.confirmed) < std::ranges::find(requests, failed);
      auto expected = isConfirmed ? flow.after : flow.before;
      // Only the transfer removes replays. The string_view makes this a comparison of the text and
      // not of two pointers.
      if (!failing) EXPECT_EQ(Files::Exists(replay), flow.name != std::string_view("transfer"));
      if (!failing && flow.after == New)
        EXPECT_EQ(SaveManager::GetString(SaveKey::DownloadedZipFiles, "").contains("all.zip"), flow.name == std::string_view("transfer"));
      SaveData stored;
      EXPECT_EQ(stored.IsExistUserData(), expected != None);
      if (expected == Old) EXPECT_EQ(stored.UserID, old);
      if (expected == New) EXPECT_NE(stored.UserID, old);
      // The client must have followed the save data: -1 without an account, otherwise the stored
      // number.
      EXPECT_EQ(ApiClient::Instance().UserId(), expected == None ? -1 : stored.UserID);
      if (expected == None) EXPECT_FALSE(::Player::Instance().IsLoggedIn);
      // No flow may leave the screen locked, itself running or a connection still counted, or the
      // next tap would go nowhere.
      EXPECT_TRUE(App::PlayUntil(IsFree));
      EXPECT_FALSE(AccountFlow::IsRunning());
      EXPECT_EQ(ConnectingManager::Instance().Count(), 0);

      // And the next tap leads home, whatever happened.
      if (SceneManager::Instance().IsCurrentScene(Scene::Home)) continue;
      // An open menu would cover the start button.
      if (ObjectWorld::FindObject("Close")) Tap("Close");
      Tap("Start");
      Agree();
      EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
      // The later login must use the account that the flow left behind and not make another. Where
      // none was left, a new one is expected and its number is free.
      if (expected != None) EXPECT_EQ(SaveData().UserID, stored.UserID);
    }
  }
}

// Nobody becomes a new player without having been asked.
struct DamagedSettings : StartUp {
  // Saves an account, keeps the good text in `sound`, then spoils both the settings and their copy
  // so that neither can be read. Two retries must bring the same notice again, and no request may
  // go out while it is unknown who is playing.
  DamagedSettings() {
    SaveManager::Open(settings);
    old = MakeAccount(true);
    SaveManager::Save();
    sound = Files::ReadText(settings).value();
    for (auto name : {"", ".copy"}) Files::Write(settings + name, "#");
    Begin();
    TapLabel("もう一度");
    TapLabel("もう一度");
    EXPECT_TRUE(Walks::Shows("こわれています"));
    EXPECT_TRUE(requests.empty());
  }
  std::string settings = folder + "/settings", sound;
  int64_t old = 0;
};

TEST_F(DamagedSettings, AreReadOnceTheyAreMended) {
  // Only the settings are mended, the copy stays broken: one readable file is enough.
  Files::Write(settings, sound);
  TapLabel("もう一度");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  EXPECT_EQ(SaveData().UserID, old);
}

TEST_F(DamagedSettings, StayWhenThePlayerBeginsAnew) {
  TapLabel("はじめから");
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  EXPECT_FALSE(SaveData().IsExistUserData());
  // Something new has to be saved, to show that it doesn't overwrite the damaged file, which is
  // kept under another name.
  SaveManager::SetInt("a", 1);
  SaveManager::Save();
  EXPECT_EQ(Files::ReadText(settings + ".unread1"), "#");
}

TEST_F(StartUp, WhatCannotBeSavedIsToldOnceAndTheGameGoesOn) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title) && IsFree(); }));
  MakeAccount(true);
  // A plain file takes the place of the whole folder, so every save fails until the folder is
  // moved back.
  Files::Move(folder, folder + "-away");
  Files::Write(folder, "no folder");
  for (int i = 0; i < 2; ++i) {
    SaveManager::SetInt("a", i);
    SaveManager::Save();
    App::Play(1);
    // Both saves fail, but only the first one is reported: shown for i = 0, silent for i = 1.
    EXPECT_EQ(Walks::Shows("保存できませんでした"), i == 0);
    if (i == 0) Tap("OK");
  }
  Files::Delete(folder);
  Files::Move(folder + "-away", folder);
  SaveManager::Save();
  // Opens the file again to read what is on disk and not what is in memory. The 1 was set while
  // saving was impossible, so nothing was lost in between.
  SaveManager::Open(folder + "/settings");
  EXPECT_EQ(SaveManager::GetInt("a", 0), 1);
  EXPECT_TRUE(SaveData().IsExistUserData());
}

TEST_F(StartUp, HoweverOftenOneTapsThereIsOneLogin) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  // Once with an account, where the tap logs in directly, and once without, where an account has
  // to be made first.
  for (bool hasAccount : {true, false}) {
    SaveManager::ClearForNewData();
    if (hasAccount) MakeAccount(true);
    OpenTitle();
    requests.clear();
    Agree([] {
      // Pressed at every look, without waiting for free input. The button is gone once the title
      // is left, hence the check.
      if (auto start = ObjectWorld::FindObject("Start")) start->Get<Button>()->Press();
    });
    EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
    EXPECT_EQ(std::ranges::count(requests, "login/index"), 1);
  }
}

// A server that wants to know which cards are protected on this device.
class Curious : public Server::LocalNetwork {
public:
  using LocalNetwork::LocalNetwork;
  // Answers the login itself and passes everything else on, so login/index never shows up in the
  // server's list.
  void Start(std::shared_ptr<HttpTransfer> transfer) override {
    if (!transfer->request.url.ends_with("login/index")) return LocalNetwork::Start(std::move(transfer));
    Json reply(Json::Map{{"loginIndex", Json::Map{{"needCardLockInfo", true}}}, {"ts", 1'800'000'000}, {"rts", 1'800'000'000}});
    // The signature covers the reply as it stands before "sig" is added, and its key ends in this
    // account's secret. The device must therefore have an account already when the login is sent.
    reply.Set("sig", Server::SignReply("login/index", reply, Orrery::BuildSettings::Get().signingKey + "&" + SaveData().UUID));
    transfer->Begin(200, {});
    transfer->Receive(AsBytes(Json::Stringify(reply)));
    transfer->End(HttpOutcome::Done);
  }
};

TEST_F(StartUp, TheLoginMayAskForTheProtectedCards) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  MakeAccount(true);
  OpenTitle();
  // Exchanged only after the title is open. It works on the same server, so the request for the
  // cards is still noted in `requests`.
  Engine::Network::Use(std::make_shared<Curious>(server));
  Tap("Start");
  Agree();
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home)) << testing::PrintToString(Walks::Texts());
  EXPECT_EQ(std::ranges::count(requests, "card/ids"), 1);
}

// A draw was still being shown when the game ended.
TEST_F(StartUp, WhatWasDrawnIsToldOnceAndOnlyToHer) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  MakeAccount(true);
  std::string read;
  // Goes through a whole login and says whether the result of the last draw was shown on the way.
  auto isTold = [&] {
    OpenTitle();
    Tap("Start");
    read = Agree();
    return read.contains("前回のガチャの結果です。");
  };
  NetworkModel::ResGachaLottery draw{.winnings = {{.cardId = 103, .amount = 1, .money = -1}}};
  constexpr auto item = static_cast<int64_t>(RewardType::Item);
  // Two entries for the same item, of which only the new one, 77, may be told; 99 is there to be
  // left out.
  draw.bonusBoxInfo.emplace_back().bonusList = {
    {.itemType = item, .itemId = 3, .itemNum = 77, .isNew = true}, {.itemType = item, .itemId = 3, .itemNum = 99}};
  UnseenDraw::Keep(draw);
  network->isOnline = false;
  // A login that fails shows nothing and must not use up the kept draw, which is told at the next
  // one and then never again.
  EXPECT_FALSE(isTold());
  network->isOnline = true;
  EXPECT_TRUE(isTold());
  EXPECT_TRUE(read.contains("77") && !read.contains("99")) << read;
  EXPECT_FALSE(isTold());
  // Kept once more, but now a new game follows: the draw belongs to the old account, so neither
  // the new game nor the login after it may mention it.
  UnseenDraw::Keep(draw);
  OpenTitle();
  Tap("Menu");
  Tap("New");
  EXPECT_FALSE(Agree().contains("前回のガチャの結果です。"));
  EXPECT_FALSE(isTold());
}

TEST_F(StartUp, TheServerMayAskForANewBeginning) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  auto old = MakeAccount(true);
  server.players.Find(old)->Get<Server::Account>().startsAnew = true;
  OpenTitle();
  // Leaves traces of the old player in memory, a record and a level, which the new beginning has
  // to wipe.
  LiveRecordRepository::Instance().Update(
    7, 4, NetworkModel::ChartBestRecordNetworkModel{.score = 9}, NetworkModel::ChartBestRewardNetworkModel{}, 5);
  Character::CharacterRepository::Instance().AuraTotalLevel = 40;
  Tap("Start");
  auto read = Agree();
  // The server has decided, so the player isn't asked whether to begin anew.
  EXPECT_FALSE(read.contains("はじめから")) << read;
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
  EXPECT_NE(SaveData().UserID, old);
  EXPECT_FALSE(LiveRecordRepository::Instance().Get({7, 4}));
  EXPECT_LT(Character::CharacterRepository::Instance().AuraTotalLevel, 40);
}

// The old account's files go as well: the new one's first login leads away into a download.
TEST_F(StartUp, ANewGameBeginsWithNewSettings) {
  // Gives the server something to download, so that the first login really takes the way round.
  Server::ContentBuilder content(folder + "/content/");
  content.Add("a.bin", AsBytes("…"));
  content.AddMaster(std::vector{SystemConfigMaster{.Type = 5, .Id = 3, .Value = "99"}});
  content.Write();
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  for (bool isDeleted : {false, true}) {                // the old account, before the new game
    MakeAccount(true);
    OpenTitle();
    // A volume the player has chosen, put into effect at once, so that a return to the initial one
    // can be noticed.
    Option::Current().Sound.BgmVolume = 1;
    Option::Current().ApplyImmediately();
    Tap("Menu");
    Tap(isDeleted ? "Delete" : "New");
    auto read = Agree();
    if (isDeleted) {
      Tap("Start");
      // Replaces what was read during the deletion: the checks below look only at the login that
      // follows.
      read = Agree();
    }
    // The notice comes where a new game replaces the account directly. After a deletion the login
    // has nothing to say about it, yet the volume is back at its start in both cases.
    EXPECT_EQ(read.contains("設定を最初の状態に戻しました"), !isDeleted) << read;
    EXPECT_TRUE(read.contains("ダウンロードが完了")) << read;
    EXPECT_EQ(SoundManager::Instance().NormalBgmVolume(), Option::InitialVolume);
  }
}

TEST_F(StartUp, TheMenuOffersWhatIsPossible) {
  Begin();
  ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }));
  for (bool hasAccount : {false, true}) {
    if (hasAccount) MakeAccount(true);
    Tap("Menu");
    std::string possible;
    for (auto name : {"Inherit", "New", "Repair", "ClearCache", "Credit", "Opening", "Contact", "Delete"})
      if (ObjectWorld::FindObject(name)->Get<Button>()->IsInteractable()) possible += std::string(name) + " ";
    // Without an account there is nothing to replace, repair or delete, so only the transfer and
    // the contact are open.
    EXPECT_EQ(possible, hasAccount ? "Inherit New Repair ClearCache Contact Delete " : "Inherit Contact ");
    // The second time the menu stays open, because the cache is cleared from it below.
    if (!hasAccount) Tap("Close");
  }
  // What is fetched on demand goes, everything else stays.
  auto directory = OvoSystem::Resource::LocalPath::Instance().ResourceDir();
  Files::MakeDirectory(directory + "voice");
  // The pattern ^M\d+ holds from the start of the path: M001.enc fits, song.bin doesn't, and
  // voice/M002.enc is spared because its path begins with the folder.
  for (auto name : {"M001.enc", "song.bin", "voice/M002.enc"}) Files::Write(directory + name, AsBytes("…"));
  Files::MakeDirectory(folder + "/content");
  Files::Write(folder + "/content/plan.json", AsBytes(R"({"onDemand": ["^M\\d+"]})"));
  Tap("ClearCache");
  EXPECT_TRUE(Agree().contains("削除しました"));
  EXPECT_FALSE(Files::Exists(directory + "M001.enc"));
  EXPECT_TRUE(Files::Exists(directory + "song.bin"));
  EXPECT_TRUE(Files::Exists(directory + "voice/M002.enc"));
  // The home screen sends the player here for the same.
  Files::Write(directory + "M001.enc", AsBytes("…"));
  // With this parameter the title offers the clearing by itself; nobody opens the menu here.
  SceneManager::Instance().LoadTitleScene(std::make_shared<TitleLoadParameter>(true));
  EXPECT_TRUE(Agree().contains("削除しました"));
  EXPECT_FALSE(Files::Exists(directory + "M001.enc"));
}
