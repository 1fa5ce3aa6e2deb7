// Download runs against the local server, which fails as each case says: what is on the device afterwards, which revisions
// it claims to have, and what the player saw.
#include "StorageTest.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/net/Network.h"
#include "foundation/InputBlocker.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "net/messages/Account.h"
#include "net/messages/Home.h"
#include "net/messages/TutorialId.h"
#include "server/ContentBuilder.h"
#include "server/LocalNetwork.h"
#include "storage/MasterFiles.h"
#include "storage/Revision.h"
#include "storage/Hooks.h"
#include "storage/download/AdditionalDownloader.h"
#include "storage/download/DownloadProgressPresenter.h"
#include "storage/download/MovieCoupler.h"
#include "storage/download/Requests.h"
#include "storage/download/ResourceCheck.h"
#include "storage/resources/BundleManager.h"
#include "storage/resources/Loader.h"
#include "storage/resources/MemoryManager.h"
#include "storage/resources/ResourceManager.h"
#include <csignal>
#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <sys/resource.h>

using namespace OvoSystem::Resource;
using Server::Fault;

namespace {

struct TuneMaster : MasterBase<TuneMaster> {
  RECORD(TuneMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(Name, std::string);
  RECORD_END
};

// Device shows the first six bytes, so revision 1 reads 111111 and revision 2 reads 222222. At
// 200,000 bytes the file also exceeds the 100,000 byte limit that one of the cases below puts on
// file sizes.
std::string Big(char letter) { return std::string(200'000, letter); }

// The world in two revisions. The second changes everything: a table, both archives and a file that lies on the device.
struct World {
  // Builds the revisions one after the other into the same directory, with a fresh builder for
  // each, so World(2) also holds what revision 1 wrote.
  explicit World(int revisions) {
    directory = MakeTestDirectory("content") + "/";
    for (int revision = 1; revision <= revisions; ++revision) {
      Server::ContentBuilder content(directory);
      auto text = std::to_string(revision);
      content.Add("song.acb", AsBytes("song" + text), "main");
      content.Add("voice.acb", AsBytes(Big(text[0])), "voices");
      // The last argument names the archive: main becomes main.zip. With an empty one the file
      // lies by itself and is requested by its own name.
      content.Add("extra.bin", AsBytes("extra" + text), "");
      // Each of these holds its own number, so other7 reads 7 and a test can tell at once whether
      // it got the right file.
      for (int i = 0; i < 300; ++i) content.Add("other" + std::to_string(i), AsBytes(std::to_string(i)), "");
      content.AddEnciphered("remote.txt", AsBytes("remote"), Orrery::Crypt::EncVersion::Ver2, true, "");
      content.AddPlain("images/old.txt", AsBytes("old"));
      // Each line gives a piece's name, its directory, its MD5 and its length. One line ends in a
      // bare newline, the next in CR LF with an empty line after it, so the reader has to cope
      // with all three.
      content.Add("film.acb.list",
        AsBytes(
          "film.0,resource/pieces," + ToHex(Md5(AsBytes("abc"))) + ",3\nfilm.1,resource/pieces," + ToHex(Md5(AsBytes("def"))) + ",3\r\n\n"),
        "main");
      content.AddPlain("resource/pieces/film.0", AsBytes("abc"));
      content.AddPlain("resource/pieces/film.1", AsBytes("def"));
      // The list of pieces stays the same in both revisions while the whole film changes. In
      // revision 2 the pieces still make abcdef, which is not abcxyz.
      content.Add("film.acb", AsBytes(revision == 1 ? "abcdef" : "abcxyz"), "");
      // Revision 2 no longer has this file, so an update has to remove it from the device.
      if (revision == 1) content.Add("gone.bin", AsBytes("gone"), "main");
      content.AddMaster(std::vector{TuneMaster{.Id = revision, .Name = "曲" + text}});
      content.Write();
    }
    // The server counts in seconds, hence the division of the milliseconds by 1000.
    server =
      std::make_unique<Server::GameServer>(Server::Options{.content = directory, .now = [] { return Time::UtcMilliseconds() / 1000; }});
    // Made from the server and declared after it, so that on destruction this pointer is released
    // first.
    network = std::make_shared<Server::LocalNetwork>(*server);
  }
  ~World() { Files::DeleteDirectory(directory); }
  std::string directory;
  std::unique_ptr<Server::GameServer> server;
  std::shared_ptr<Server::LocalNetwork> network;
};

// Joins a stepped app, a server in the same process and hooks that record what the player would
// see. Tests start a coroutine, play frames until it is done and then compare the device, the
// popups and the requests.
struct DownloadTest : StorageTest {
  DownloadTest() {
    App::Start({.stepped = true});
    AnyHook::ResetAll();
    Hooks::showMessage = [this](std::string text, std::string) { return Show(std::move(text)); };
    Hooks::stayAwake = [this](bool awake) { isAwake = awake; };
    // The plan is answered straight from the server's operation, so the faults set for content
    // paths do not touch it.
    Hooks::requestPlan = [this](int64_t rev, NetworkModel::DownloadType type) -> Hooks::Asked<NetworkModel::ResUpdateResource> {
      co_return AskPlan(rev, type);
    };
    // Kept because tests replace this function. The destructor puts it back, or a later test would
    // see an invented amount of free space.
    free = MemoryManager::availableMegabytes;
    Connect(old);
  }
  // This body runs before the members are destroyed, so the network is let go while the world it
  // belongs to still exists.
  ~DownloadTest() override {
    MemoryManager::availableMegabytes = free;
    App::End();
    Network::Use(nullptr);
    AnyHook::ResetAll();
    Download::SetConfig({});
  }
  // Starts a fresh account with a world: faults left by an earlier case are dropped, and requests
  // and popups count from zero. The world must outlive its use here, since just a pointer is kept.
  void Connect(World& next) {
    world = &next;
    Network::Use(next.network);
    next.server->faults.Clear();
    next.server->onRequest = [this](const Server::Request& request) { asked.push_back(request.path); };
    asked.clear();
    popups.clear();
  }
  // Stands for a player who closes the popup after two frames. The text is taken by value because
  // the coroutine outlives the call that started it.
  Task<> Show(std::string text) {
    popups.push_back(text);
    co_await DelayFrames(2);
  }
  NetworkModel::ResUpdateResource AskPlan(int64_t rev, NetworkModel::DownloadType type) {
    Server::Request request{.path = "setup/resource/result",
      .fields = {{"userRev", std::to_string(rev)}, {"downloadType", std::to_string(static_cast<int>(type))}},
      .address = "http://localhost/"};
    Server::Call call(*world->server, request, nullptr);
    auto plan = Server::FindOperation(request.path)->run(call).As<NetworkModel::ResUpdateResource>();
    // From revision 1 the plan names extra.bin, which lies in no archive, and unknown.bin, which
    // no revision contains. A run must pass over the second and still be complete.
    if (rev == 1) plan.modified = {"extra.bin", "unknown.bin"};
    return plan;
  }
  // Turns each ending into one word for comparison. The presenter is held by value and so lives as
  // long as the coroutine; the string behind result must live as long too.
  static Task<> RunAsync(std::shared_ptr<DownloadProgressPresenter> run, CancelToken token, std::string* result) {
    try {
      *result = co_await run->StartAsync(token) ? "complete" : "incomplete";
    } catch (const Canceled&) { *result = "cancelled"; } catch (const std::exception& error) {
      *result = "error";
    }
  }
  static Task<> PlanAsync(std::optional<NetworkModel::ResUpdateResource>* plan) {
    *plan = co_await ovo::Network::UpdateResourceNetworkService::ConnectAsync();
  }
  // Asks the way the game does and plays frames until the answer is there. Without a plan, value()
  // throws and the test fails.
  DownloadModel Plan() {
    std::optional<NetworkModel::ResUpdateResource> plan;
    auto asking = PlanAsync(&plan);
    App::PlayUntil([&] { return asking.IsDone(); });
    return DownloadModel(plan.value(), 0);
  }
  std::string Run(CancelToken token = {}) {
    std::string result;
    auto running = RunAsync(std::make_shared<DownloadProgressPresenter>(Plan()), token, &result);
    EXPECT_TRUE(App::PlayUntil([&] { return running.IsDone(); }, 200));
    // However the run ended, it must have given up keeping the screen awake. The flag starts as
    // false, so this checks the release and not that it was ever set.
    EXPECT_FALSE(isAwake);
    return result;
  }
  // Six bytes are enough to tell the revisions apart, and a dash stands for a file that is not
  // there.
  static std::string Content(const std::string& name) {
    auto path = LocalPath::Instance().GetResourceFilePath(name);
    return path.empty() ? "-" : Files::ReadText(path)->substr(0, 6);
  }
  // Revisions, table, files.
  std::string Device() {
    auto& revision = Revision::Instance();
    auto& tunes = TuneMaster::Load();
    // Both revisions come first, then the name in the first row, then the four files. A device
    // with all of revision 1 and extra.bin gives "1/1 曲1 song1 111111 extra1 gone".
    return fmt::format("{}/{} {} {} {} {} {}", revision.Resource(), revision.Master(), tunes.empty() ? "-" : tunes[0].Name,
      Content("song.acb"), Content("voice.acb"), Content("extra.bin"), Content("gone.bin"));
  }
  // A device as new.
  void Wipe() {
    // Settings and loaded tables are held in memory, so deleting the directory alone would not
    // make the device new. LocalPath is reset before it is initialized again on the same
    // directory.
    Files::DeleteDirectory(directory);
    LocalPath::Reset();
    SaveManager::Open("");
    MasterCache::Clear();
    Finish(LocalPath::Initialize(directory, directory + "/assets", ""));
  }
  // Counts requests since the last clear by a part of their path, so a short part can match
  // several files: other1 also matches other10.
  int Asked(std::string_view part) {
    return static_cast<int>(std::ranges::count_if(asked, [&](auto& path) { return path.contains(part); }));
  }

  // Built after the StorageTest constructor has run, so the test keys are already in use when its
  // content is written.
  World old{1};
  World* world = nullptr;
  std::vector<std::string> popups, asked;
  std::function<int64_t()> free;
  bool isAwake = false;
};

}

TEST_F(DownloadTest, WhateverFailsTheDeviceIsSoundAndKnowsWhatItHas) {
  World present(2);
  // The state after a whole update: both revisions at 2, all changed files new, and gone.bin
  // removed.
  const std::string now = "2/2 曲2 song2 222222 extra2 -";
  struct Case {
    const char* what;
    // Sets up the failure just before the update. The device text is what must be there right
    // after that run, before the next start repairs anything.
    std::function<void(Server::FaultPlan&)> fail;
    std::string result, device;
    int popups = 0;
  };
  // The expectations show the rule for retries. Passing trouble such as 503, a lost answer or half
  // a file brings a popup and another try, and the third failure ends it. A 404 brings no popup
  // and is not tried again. Damaged archives, tables and indexes bring no popup either, while a
  // damaged single file is fetched again after one.
  auto fails = [](const char* path, Fault fault, int times = 1, int status = 503) {
    return [=](Server::FaultPlan& faults) { faults.Add(std::string("content/") + path, fault, times, status); };
  };
  // Resource and master revisions move separately: damaged tables leave 2/1, a damaged archive
  // 1/2. A file or archive the server does not have does not hold the revision back, while one
  // that failed to arrive in an archive does. In the full disk case the free space reads 300 three
  // times and then 303, since 302 / 3 * 3 is 300, which makes three popups before the run goes on.
  const Case cases[] = {
    {"nothing", [](auto&) {}, "complete", now},
    {"a busy server, once for each",
      [](auto& faults) {
        // Each of the four paths fails once with 503, so the player sees four popups and the run
        // still completes.
        for (auto path : {"*meta2.zip", "*master2.zip", "*main.zip", "*extra.bin"}) faults.Add(path, Fault::Status, 1, 503);
      },
      "complete", now, 4},
    {"no index", fails("*meta2.zip", Fault::Status, 1, 404), "incomplete", "1/2 曲2 song2 222222 extra1 -"},
    {"a damaged index", fails("*meta2.zip", Fault::WrongBytes), "incomplete", "1/2 曲2 song2 222222 extra1 -"},
    {"half the tables, again and again", fails("master2.zip", Fault::Short, 3), "incomplete", "2/1 曲1 song2 222222 extra2 -", 3},
    {"damaged tables", fails("master2.zip", Fault::WrongBytes), "incomplete", "2/1 曲1 song2 222222 extra2 -"},
    {"an archive that is not there", fails("*voices.zip", Fault::Status, 1, 404), "complete", "2/2 曲2 song2 111111 extra2 -"},
    {"an archive that does not come", fails("*voices.zip", Fault::Lost, 3), "incomplete", "1/2 曲2 song2 111111 extra2 -", 3},
    {"a damaged archive", fails("*voices.zip", Fault::WrongBytes), "incomplete", "1/2 曲2 song2 111111 extra2 -"},
    {"a file that is not there", fails("*extra.bin", Fault::Status, 1, 404), "complete", "2/2 曲2 song2 222222 extra1 -"},
    {"a file that does not come: its old copy must not stay", fails("*extra.bin", Fault::Status, 3), "complete", "2/2 曲2 song2 222222 - -",
      3},
    {"wrong bytes", fails("*extra.bin", Fault::WrongBytes), "complete", now, 1},
    {"half of it", fails("*extra.bin", Fault::Short), "complete", now, 1},
    {"silence", fails("*extra.bin", Fault::Stall), "complete", now, 1},
    {"no length told", fails("*extra.bin", Fault::NoLength), "complete", now},
    {"a full disk, until the player makes room",
      [](auto&) { MemoryManager::availableMegabytes = [left = 300]() mutable { return left++ / 3 * 3; }; }, "complete", now, 3},
    {"a disk that takes no more",
      [](auto&) {
        // Files may grow to 100,000 bytes, so voice.acb with its 200,000 cannot be written while
        // smaller files can. Just the soft limit is lowered, which lets the loop raise it again.
        rlimit limit{100'000, RLIM_INFINITY};
        // Going over the limit raises SIGXFSZ, which ends the process by default. When it is
        // ignored, the write fails with an error the game can handle.
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &limit);
      },
      "error", "1/2 曲2 song2 111111 extra2 -"},
  };
  for (auto& wanted : cases) {
    SCOPED_TRACE(wanted.what);
    // Every case starts from a new device brought to revision 1, so nothing that one failure left
    // behind can help or harm the next.
    Wipe();
    Connect(old);
    ASSERT_EQ(Run(), "complete");
    // A first download does not bring extra.bin, as it is in no archive. It is put here by hand so
    // that the update has an old copy to replace, keep or delete.
    Files::Write(LocalPath::Instance().ResourceDir() + "extra.bin", "extra1");
    ASSERT_EQ(Device(), "1/1 曲1 song1 111111 extra1 gone");

    // Connecting again also clears the popups and requests of the first download, so the counts
    // below belong to the update alone.
    Connect(present);
    wanted.fail(present.server->faults);
    auto result = Run();
    // The limit holds for the whole process, so it is lifted before the checks and before the next
    // start, which has to write the large file.
    rlimit none{RLIM_INFINITY, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &none);
    MemoryManager::availableMegabytes = free;
    EXPECT_EQ(result, wanted.result);
    EXPECT_EQ(Device(), wanted.device);
    EXPECT_EQ(popups.size(), static_cast<size_t>(wanted.popups));
    // Whatever the outcome, no half-written file may stay in the temporary directory.
    EXPECT_TRUE(Files::List(LocalPath::Instance().TmpDir()).empty());
    if (result == "complete") continue;

    // The next start fetches what is missing, and nothing else.
    Connect(present);
    // Read before the next run, which may change this setting. If main.zip is listed as unpacked
    // it must not be asked for again, so 1 - 1 gives no request; otherwise exactly one is
    // expected.
    int unpacked = SaveManager::GetString(SaveKey::DownloadedZipFiles, "").contains("main.zip");
    EXPECT_EQ(Run(), "complete");
    EXPECT_EQ(Device(), now);
    EXPECT_EQ(Asked("main.zip"), 1 - unpacked);
  }
}

// Pictures of the download screen have a revision of their own; files may come only for whoever has them, or by episode.
TEST_F(DownloadTest, APlanMayNameMoreThanWhatIsNew) {
  ASSERT_EQ(Run(), "complete");
  auto resources = LocalPath::Instance().ResourceDir(), picture = DownloadModel::GetDownloadCharaImageFileName(0);
  Files::Write(resources + picture, "old");
  Files::Write(resources + "other1", "old");
  // Script 3 needs other3 and so on, which makes the files fetched for a scenario easy to
  // recognize.
  Hooks::missingFilesOfScript = [](std::string script) -> Task<std::vector<std::string>> { co_return std::vector{"other" + script}; };
  Hooks::tutorialId = [] { return static_cast<int64_t>(TutorialId::TutorialResourceDownload); };
  auto plan = AskPlan(1, NetworkModel::DownloadType::Difference);
  // Without the modified files, what happens below comes from the extra parts of the plan.
  plan.modified.clear();
  plan.imageRev = 3;
  // Additional files are renewed just where the device has them: other1 lies there as "old" and
  // becomes "1", other2 is absent and stays so.
  plan.additional = {"other1", "other2"};
  // Scenario 3 is named twice, and the plan has to bear the repetition.
  plan.featureScenarios = {"3", "4", "3"};
  plan.devResources = {"images/old.txt"};
  std::string result;
  auto running = RunAsync(std::make_shared<DownloadProgressPresenter>(DownloadModel(plan, 1)), {}, &result);
  EXPECT_TRUE(App::PlayUntil([&] { return running.IsDone(); }));
  EXPECT_EQ(result, "complete");
  // In order: other1 renewed, other2 absent, other3 and other4 fetched for the scenarios, and
  // images/old.txt found under its bare name.
  EXPECT_EQ(Content("other1") + Content("other2") + Content("other3") + Content("other4") + Content("old.txt"), "1-34old");
  EXPECT_FALSE(Files::Exists(resources + picture));
  // The run has noted picture revision 3, so the same plan has nothing left to delete.
  EXPECT_TRUE(DownloadModel(plan, 1).FilesToDelete.empty());
}

// Killed in the middle, the game fetches only the rest. A run that was told to stop lets go before the next one begins.
TEST_F(DownloadTest, ARunThatWasBrokenOffGoesOnWhereItStood) {
  World present(2);
  Connect(present);
  // The archive hangs on its first request, which gives the test a moment when the other downloads
  // are through and this one is not.
  present.server->faults.Add("content/*voices.zip", Fault::Stall, 1);
  std::string ignored;
  {
    // Leaving the block destroys the task in the middle of its work, which stands for the game
    // being killed.
    auto killed = RunAsync(std::make_shared<DownloadProgressPresenter>(Plan()), {}, &ignored);
    App::PlayUntil([&] { return Asked("voices.zip") > 0; });
    App::Play(0.2);
  }
  // The tables and main.zip are in place, yet the resource revision stays 0 because voices.zip is
  // still missing.
  EXPECT_EQ(Device(), "0/2 曲2 song2 - - -");
  // From here on just the requests of the later runs count, which the last check relies on.
  asked.clear();
  CancelSource stop;
  auto background = RunAsync(std::make_shared<DownloadProgressPresenter>(Plan()), stop, &ignored);
  App::Frame(0.03);
  std::string result;
  auto plan = Plan();
  EXPECT_TRUE(plan.HasAlreadyDownloaded("main.zip"));
  // What an update does not name makes it no smaller.
  auto update = AskPlan(0, NetworkModel::DownloadType::Difference);
  update.zips = {"archives/voices.zip"};
  update.resourceSize = 1000;
  // main.zip is already on the device, but this plan names voices.zip alone, so nothing is taken
  // off the 1000 bytes.
  EXPECT_EQ(DownloadModel(update, 0).TotalFileSizeToDownload, update.metaSize + 1000);
  // Begins while the background run is still going and is stopped a frame later. It has to wait
  // for that one to let go, and then completes.
  auto next = RunAsync(std::make_shared<DownloadProgressPresenter>(plan), {}, &result);
  App::Frame(0.03);
  stop.Cancel();
  EXPECT_TRUE(App::PlayUntil([&] { return next.IsDone(); }));
  EXPECT_EQ(ignored + " " + result, "cancelled complete");
  // extra.bin is absent because this device came from revision 0, whose plan does not bring it.
  EXPECT_EQ(Device(), "2/2 曲2 song2 222222 - -");
  EXPECT_EQ(Asked("main.zip") + Asked("master2.zip"), 0);
}

TEST_F(DownloadTest, ManySmallFilesFillADiskToo) {
  ASSERT_EQ(Run(), "complete");
  // 8 << 20 is 8 MiB. The file is requested by its path from the plan, so the index need not be
  // written again.
  Server::ContentBuilder(world->directory).AddPlain("images/third.bin", Bytes(8 << 20));
  Hooks::tutorialId = [] { return static_cast<int64_t>(TutorialId::TutorialResourceDownload); };
  auto plan = AskPlan(0, NetworkModel::DownloadType::Tutorial);
  plan.devResources.assign(3, "images/third.bin");
  // Just the second look finds the disk full. One popup therefore proves that space is checked
  // again during the run, and the third look lets it go on.
  MemoryManager::availableMegabytes = [looks = 0]() mutable { return ++looks == 2 ? 0 : 1000; };
  std::string result;
  auto running = RunAsync(std::make_shared<DownloadProgressPresenter>(DownloadModel(plan, 0)), {}, &result);
  EXPECT_TRUE(App::PlayUntil([&] { return running.IsDone(); }));
  EXPECT_EQ(result, "complete");
  EXPECT_EQ(popups, std::vector{MessageManager::GetMessage(MessageID::DownloadStorageWarning)});
}

TEST_F(DownloadTest, MoviesComeInPieces) {
  ASSERT_EQ(Run(), "complete");
  BulkResourceDownloader::Failures failures;
  std::vector<int64_t> sizes;
  // Fetches a film made of pieces, a plain file and a name that does not exist. Gives what lies on
  // the device for the film and its two pieces, followed by the failures.
  auto fetch = [&](bool skipMissing) {
    // Takes what it needs as parameters, which are copied into the coroutine, so it does not
    // depend on captures of the lambda.
    auto run = [](BulkResourceDownloader* bulk, bool skip, BulkResourceDownloader::Failures* out) -> Task<> {
      *out = co_await bulk->DownloadAsync({"film.acb", "song.acb", "nothing"}, skip);
    };
    sizes.clear();
    asked.clear();
    BulkResourceDownloader bulk({}, [&](int64_t size) {
      sizes.push_back(size);
      return Task<>();
    });
    auto running = run(&bulk, skipMissing, &failures);
    EXPECT_TRUE(App::PlayUntil([&] { return running.IsDone(); }));
    std::string text = Content("film.acb") + Content("film.0") + Content("film.1");
    for (auto& [name, status] : failures) text += fmt::format(" {} {}", name, NameOf(status));
    return text;
  };
  EXPECT_EQ(fetch(true), "--- nothing NotFoundInMeta");
  // With skipping on, the film is announced whole with 6 bytes and song1 with 5. Without it the
  // two pieces are announced singly, as 3 and 3.
  EXPECT_EQ(sizes, (std::vector<int64_t>{6, 5}));
  Files::Write(LocalPath::Instance().ResourceDir() + "film.1", "def");
  // Three failures use up the tries for film.0, while film.1 already lies on the device and is
  // kept.
  world->server->faults.Add("content/*film.0", Fault::Status, 3, 503);
  EXPECT_EQ(fetch(false), "--def film.acb InvalidMetadata nothing NotFoundInMeta");     // a piece is missing: the others wait for it
  EXPECT_EQ(fetch(false), "abcdef-- nothing NotFoundInMeta");
  EXPECT_EQ(sizes, (std::vector<int64_t>{3, 3, 5}));
  // Just film.0 was requested, since the piece already there was used. Once joined, both pieces
  // are gone from the device.
  EXPECT_EQ(Asked("film"), 1);

  World present(2);
  Connect(present);
  ASSERT_EQ(Run(), "complete");
  EXPECT_EQ(fetch(false), "abcdef-- film.acb InvalidMetadata nothing NotFoundInMeta");  // they do not fit: fetched anew the next time
  EXPECT_EQ(fetch(false), "abcdef-- film.acb InvalidMetadata nothing NotFoundInMeta");
  // Requests are cleared by each fetch, so both pieces came again within the last one: pieces that
  // did not fit were not kept.
  EXPECT_EQ(Asked("film."), 2);
}

TEST_F(DownloadTest, ResourcesAreFoundWhereverTheyLie) {
  using Orrery::Crypt::EncVersion;
  namespace Crypt = Orrery::Crypt::Manager;
  ASSERT_EQ(Run(), "complete");
  auto& blocker = InputBlocker::Instance();
  bool wasBlocked = false;
  // Gives the text and the number of requests, as in "remote 1", and notes whether input was
  // blocked in any frame while loading.
  auto load = [&](std::string name) {
    auto run = [](std::string name, std::string* out) -> Task<> {
      *out = (co_await Loader::LoadResourceAsStringAsync(name)).value_or("none");
    };
    std::string text;
    wasBlocked = false;
    asked.clear();
    auto loading = run(std::move(name), &text);
    App::PlayUntil([&] {
      wasBlocked |= blocker.IsBlocking();
      return loading.IsDone();
    });
    EXPECT_FALSE(blocker.IsBlocking());
    return fmt::format("{} {}", text, asked.size());
  };
  auto download = LocalPath::Instance().ResourceDir(), assets = LocalPath::Instance().StreamingAssetsPath();
  Files::MakeDirectory(assets);
  // Stores the text under the name and in the form of the given version, as the loader expects to
  // find it.
  auto put = [](const std::string& directory, const std::string& name, std::string_view text, EncVersion version) {
    Files::Write(directory + Crypt::ConvertFileName(name, EncVersion::NoEnc, version), Crypt::Encrypt(text, true, version).value());
  };
  put(download, "both.txt", "plain", EncVersion::NoEnc);
  put(download, "both.txt", "second", EncVersion::Ver2);
  put(assets, "first.txt", "first", EncVersion::Ver1);
  put(assets, "bank.acb", "bank", EncVersion::NoEnc);
  put(download, "bank.acb", "other", EncVersion::Ver2);
  put(download, "empty.txt", "", EncVersion::NoEnc);
  put(assets, "empty.txt", "full", EncVersion::NoEnc);
  // The order matters: remote.txt is fetched once and then read from the device. An enciphered
  // download goes before a plain one, but a plain file in the assets goes before an enciphered
  // download. An empty file counts as absent, so the assets answer with "full". A name that leaves
  // the directory gives nothing and sends no request.
  const std::pair<std::string, const char*> cases[] = {{"both.txt", "second 0"}, {"both.txt.enc", "second 0"}, {"first.txt.enc", "first 0"},
    {"first.txt", "none 0"}, {"bank.acb", "bank 0"}, {"remote.txt", "remote 1"}, {"remote.txt", "remote 0"}, {"extra.bin", "extra1 1"},
    {"unknown.txt", "none 0"}, {"", "none 0"}, {"empty.txt", "full 0"}, {"../settings", "none 0"}};
  for (auto& [name, expected] : cases) {
    EXPECT_EQ(load(name), expected) << name;
    // Whenever the server was asked, input must have been blocked in the meantime.
    EXPECT_TRUE(wasBlocked || asked.empty()) << name;
  }

  // Broken files are fetched again like missing ones, and the game goes on without those that are not to be had.
  auto remote = download + Crypt::ConvertFileName("remote.txt", EncVersion::NoEnc, EncVersion::Ver2);
  for (auto damage : {"", "x", "a whole block and more of nonsense, as long as the file may be"})
    for (bool isThere : {false, true}) {
      // Damaged anew in each round, because the round before may have repaired the file.
      Files::Write(remote, damage);
      if (!isThere) world->server->faults.Add("content/*remote*", Fault::Status, 3, 404);
      // The first four letters leave out the number of requests, which does not matter here.
      EXPECT_EQ(load("remote.txt").substr(0, 4), isThere ? "remo" : "none") << damage;
      world->server->faults.Clear();
    }

  world->server->faults.Add("content/*other1", Fault::Status, 2, 503);
  // Two answers of 503 and then the file: the text is "1" after three requests.
  EXPECT_EQ(load("other1"), "1 3");
  for (auto& file : Files::List(LocalPath::Instance().ResourceMetaDir())) Files::Delete(LocalPath::Instance().ResourceMetaDir() + file);
  EXPECT_EQ(load("old.txt"), "old 2");               // without an index: first under its other name
  EXPECT_EQ(load("old.txt"), "old 1");
}

// One turned bit is enough, also where the file can still be read.
TEST_F(DownloadTest, WhatIsSpoiledComesAgain) {
  ASSERT_EQ(Run(), "complete");
  // Turns the lowest bit of the middle byte. The length stays the same, so just a check of the
  // content can notice it. The file must exist and must not be empty.
  auto spoil = [](const std::string& path) {
    auto text = Files::ReadText(path).value();
    text[text.size() / 2] ^= 1;
    Files::Write(path, text);
  };
  auto& paths = LocalPath::Instance();
  auto file = [&](const char* name) { return paths.ResourceDir() + name; };
  auto table = paths.MasterDir() + TuneMaster::fileName();
  auto sound = Files::ReadText(file("song.acb")), rows = Files::ReadText(table);

  // What is read whole is right at once, and what is used where it lies the next time.
  Files::Write(file("other7"), "8");
  std::optional<std::string> text;
  // The lambda is a temporary and gone after this line, so the coroutine gets its target as a
  // parameter and not as a capture.
  auto load = [](std::optional<std::string>* out) -> Task<> { *out = co_await Loader::LoadResourceAsStringAsync("other7"); }(&text);
  App::PlayUntil([&] { return load.IsDone(); });
  EXPECT_EQ(text, "7");
  spoil(file("song.acb"));
  Loader::MendForNextTime("song.acb");
  // The repair runs in the background, so frames are played until the bytes are the original ones
  // again.
  EXPECT_TRUE(App::PlayUntil([&] { return Files::ReadText(file("song.acb")) == sound; }));

  // Tables are looked over at the start. Nobody plays with half of them: the server sends them anew.
  auto check = [] {
    Finish(MasterFiles::CheckAsync());
    return Revision::Instance().Master();
  };
  EXPECT_EQ(check(), 1);
  // The plus turns each lambda into a plain function pointer, as the list needs one common type.
  // The three harms are an empty file, one turned bit and no file.
  for (auto harm :
    {+[](const std::string& path) { Files::Write(path, ""); }, +spoil, +[](const std::string& path) { Files::Delete(path); }}) {
    harm(table);
    EXPECT_EQ(check(), 0);
    ASSERT_EQ(Run(), "complete");
    EXPECT_EQ(Files::ReadText(table), rows);
    EXPECT_EQ(check(), 1);
  }
}

TEST_F(DownloadTest, PicturesAreLoadedOnceAndTheLastOneIsShown) {
  auto& manager = ResourceManager::Instance();
  auto directory = LocalPath::Instance().ResourceDir();
  Picture picture(10, 4);
  for (auto name : {"a.png", "b.png", "c.png"}) Files::Write(directory + name, EncodePng(picture));
  Download::SetConfig({});
  std::vector<TextureRef> got(3);
  auto load = [](TextureRef* out, std::string name, float scale, bool useDummy) -> Task<> {
    *out = co_await ResourceManager::Instance().LoadTextureAsync(name, {.scale = scale, .useDummy = useDummy});
  };
  auto wait = [](auto&... tasks) { App::PlayUntil([&] { return (tasks.IsDone() && ...); }, 2); };
  {
    auto first = load(&got[0], "a.png", 1, true);
    auto second = load(&got[1], "a.png", 1, true), half = load(&got[2], "a.png", 0.5f, true);
    first.Cancel();                                  // whoever asked first has gone; the others still get it
    wait(second, half);
  }
  EXPECT_FALSE(got[0]);
  ASSERT_TRUE(got[1] && got[2]);
  // The picture is 10 wide at full scale and 5 at half, so 10 * 10 + 5 is 105. The scale must be
  // part of what is remembered.
  EXPECT_EQ(got[1]->Width() * 10 + got[2]->Width(), 105);
  auto again = load(&got[0], "a.png", 1, true);
  // Done without a single frame, and with the same texture object: it came from the cache.
  EXPECT_TRUE(again.IsDone());
  EXPECT_EQ(got[0], got[1]);

  auto missing = load(&got[0], "none.png", 1, false), dummy = load(&got[1], "none.png", 1, true);
  auto cleared = load(&got[2], "b.png", 1, true);
  // The cache is cleared while three loads are under way, and they must still finish.
  manager.ClearCache();
  wait(missing, dummy, cleared);
  // Without the dummy a missing picture gives nothing; with it the caller gets the texture of the
  // dummy sprite.
  EXPECT_FALSE(got[0]);
  EXPECT_EQ(got[1], manager.DummySprite()->texture);
  EXPECT_EQ(got[2]->name, "b.png");

  auto& image = *Object::Create("Image")->Add<RawImage>();
  manager.LoadTexture(image, "c.png");
  // The image is hidden while its picture loads and shown again once it is there.
  EXPECT_FALSE(image.Host().IsActive());
  manager.LoadTexture(image, "b.png");
  App::Play(3);
  EXPECT_TRUE(image.Host().IsActive());
  // b.png was asked for last and wins over c.png, whichever is ready first. It is also the very
  // texture loaded above.
  EXPECT_EQ(image.GetTexture(), got[2]);
  auto own = std::make_shared<Material>("Custom/CrossFade");
  image.SetMaterial(own);
  // c.png may be in the cache by now. Clearing it forces a real load, during which the loading
  // material can be seen.
  manager.ClearCache();
  Forget(manager.LoadTextureWithLoadingIcon(&image, "c.png"));
  EXPECT_EQ(image.GetMaterial()->GetShader().name, "Custom/Loading");
  App::Play(1);
  EXPECT_EQ(image.GetMaterial(), own);
  Files::Write(directory + "empty.png", "");
  Forget(manager.LoadTextureWithLoadingIcon(&image, "empty.png"));
  // An empty file must not leave the loading material behind; the image's own one is back right
  // after the call.
  EXPECT_EQ(image.GetMaterial(), own);
}

TEST_F(DownloadTest, ExtrasAreOfferedOrDeleted) {
  using namespace AdditionalDownloader;
  auto directory = LocalPath::Instance().ResourceDir();
  bool answer = false;
  Hooks::askYesNo = [&](std::string text, std::string) -> Task<bool> {
    popups.push_back(text);
    co_return answer;
  };
  int deleted = 0;
  // Gives the first line of the popup and what follows its last full-width colon. It reads the
  // popup right after the call, which works because the hook above answers without waiting.
  auto offer = [&](ResourceType type, std::vector<Item> items) {
    ShowConfirmPopup(type, items, "歌", {.onDelete = [&] { ++deleted; }});
    return popups.back().substr(0, popups.back().find('\n')) + popups.back().substr(popups.back().rfind("："));
  };
  Files::Write(directory + "a.acb", "1");
  const std::string question = "ダウンロードしますか？";
  // a.acb is on the device and b.acb is named twice, so 6,000,000 bytes are left to fetch and the
  // time told is 20 seconds.
  EXPECT_EQ(offer(ResourceType::Voice, {{"a.acb", 5}, {"b.acb", 6'000'000}, {"b.acb", 6'000'000}}), "歌ボイスを" + question + "：20秒");
  EXPECT_EQ(offer(ResourceType::MV, {{"b.enc", 12'500'000}, {"c.enc", 12'500'000}}), "歌MV2件を" + question + "：1分");
  // Everything is on the device, so the question is about deleting. One byte more than 1 MiB is
  // rounded up to 1.1MB, and after a no the file stays.
  EXPECT_EQ(offer(ResourceType::Voice, {{"a.acb", 1'048'577}}), "ボイスを削除しますか？：1.1MB");
  EXPECT_TRUE(LocalPath::Instance().ResourceFileExists("a.acb"));
  answer = true;
  // An empty list counts as everything being there. The yes still calls onDelete, which makes the
  // first of the two counted below.
  EXPECT_EQ(offer(ResourceType::MV, {}), "MVを削除しますか？：0MB");
  offer(ResourceType::Voice, {{"a.acb", 5}});
  EXPECT_FALSE(LocalPath::Instance().ResourceFileExists("a.acb"));
  EXPECT_EQ(deleted, 2);
  // Times are rounded up to tens of seconds, 9.2 to 10 and 49 to 50. From 50 on they are told in
  // whole minutes, so 61 becomes two.
  EXPECT_EQ(GetTimeString(9.2) + GetTimeString(49) + GetTimeString(50) + GetTimeString(61), "10秒50秒1分2分");
}

TEST_F(DownloadTest, MissingAndDamagedFilesAreFoundAndRepaired) {
  ASSERT_EQ(Run(), "complete");
  auto directory = LocalPath::Instance().ResourceDir();
  NetworkModel::ResOnDemandDownloadInfo info;
  // Files that match these patterns are fetched on demand and are not reported as missing. The
  // ignore list takes other7 out of that again, so it is reported along with extra.bin.
  info.targetRegexList = {"^other", "^film", "\\.txt"};
  info.ignoreList = {"other7"};
  Hooks::requestOnDemandInfo = [&]() -> Hooks::Asked<NetworkModel::ResOnDemandDownloadInfo> { co_return info; };
  // As long as the right content, so the damage shows in the bytes and not in the length.
  Files::Write(directory + "song.acb", "song0");
  auto check = [](std::string* out) -> Task<> {
    auto result = co_await ResourceCheckUseCase::CheckCollectTutorialAndMainResourcesAsync();
    *out = result ? fmt::format("missing {} broken {}", fmt::join(result->missing, " "), fmt::join(result->broken, " ")) : "failed";
  };
  std::string found;
  auto checking = check(&found);
  App::PlayUntil([&] { return checking.IsDone(); });
  EXPECT_EQ(found, "missing extra.bin other7 broken song.acb");
  info.targetRegexList = {"("};
  checking = check(&found);
  // A pattern that is no valid expression makes the check fail as a whole, and it does so before
  // any frame is played.
  EXPECT_EQ(found, "failed");

  RepairResourceUseCase::RepairResource();
  EXPECT_TRUE(ResourceManager::IsRepair());
  EXPECT_EQ(Run(), "complete");
  // A repair also brings extra.bin, which the first download had left out, and puts song.acb
  // right.
  EXPECT_EQ(Device(), "1/1 曲1 song1 111111 extra1 gone");
  EXPECT_FALSE(ResourceManager::IsRepair());

  std::vector<std::string> failed{"x/tutorial_1.acb", "song.acb", "m_mission.acb", "mail_.acb", "scout_next2.acb"};
  CommonPresenter::DevelopmentOnlyShowDownloadFailurePopup(failed);
  // The list is changed in place: names with the tutorial, mission and scout parts are dropped,
  // while mail_.acb stays.
  EXPECT_EQ(failed, (std::vector<std::string>{"song.acb", "mail_.acb"}));
}

TEST_F(DownloadTest, EffectsMoviesAndReplaysHaveTheirOwnFiles) {
  auto directory = LocalPath::Instance().ResourceDir();
  Files::Write(directory + "spark.and", R"(<template name="spark" size="30,20"><RawImage/></template>)");
  // The file is called other but its template is named spark, so asking for other gives no effect.
  Files::Write(directory + "other.and", R"(<template name="spark"/>)");
  Files::Write(directory + "broken.and", "<template");
  std::string log;
  for (std::string name : {"spark", "other", "broken", "missing"})
    BundleManager::Instance().LoadTemplate(name, [&log, name](BundleObject effect) {
      // Width 30 from one copy and height 20 from another make 50. The name is captured by value,
      // as the callback may run after the loop has moved on.
      log += name + (effect ? fmt::format(" {}; ", effect.Create()->Size().x + effect.Create<RawImage>()->Host().Size().y) : " none; ");
    });
  App::Play(0.2);
  // Nothing is logged for the missing file: its callback had not been called by then.
  EXPECT_EQ(log, "spark 50; other none; broken none; ");

  auto& manager = ResourceManager::Instance();
  auto stored = manager.GetHashedMp4FileName("intro.mp4", false), playable = manager.GetHashedMp4FileName("intro.mp4", true);
  EXPECT_EQ(stored, "689AAAAF19CCF1640D75BEDBF3514552C1C5335D.acb");
  Files::Write(directory + stored, "film");
  Finish(manager.ReplaceCamouflageExtensionToMp4Async("intro.mp4"));
  EXPECT_EQ(Content(playable) + Content(stored), "film-");
  Finish(manager.ReplaceMp4ToCamouflageExtensionAsync("intro.mp4"));
  // The second call finds the film already under its stored name and must leave it alone.
  Finish(manager.ReplaceMp4ToCamouflageExtensionAsync("intro.mp4"));
  EXPECT_EQ(Content(playable) + Content(stored), "-film");

  // Somebody's replay is fetched once; what it begins with is no concern of ours.
  auto body = Orrery::Crypt::Manager::Encrypt("notes", true, Orrery::Crypt::EncVersion::Ver1).value();
  // The loader has to skip these 32 bytes before it deciphers the rest to "notes".
  body.insert(body.begin(), 32, 'h');
  Server::ContentBuilder(world->directory).AddPlain("replays/7", body);
  int requests = 0;
  Hooks::userId = [] { return int64_t{12}; };
  Hooks::requestReplayUrl = [&](int64_t userId, int64_t) -> Hooks::Asked<std::string> {
    ++requests;
    co_return userId == 5 ? std::optional<std::string>("http://localhost/content/replays/7") : std::nullopt;
  };
  auto load = [&](int64_t userId) {
    auto run = [](int64_t userId, std::string* out) -> Task<> {
      auto replay = co_await Loader::LoadReplayBinaryAsync(100, 7, userId);
      *out = replay ? std::string(AsText(*replay)) : "none";
    };
    std::string text;
    auto loading = run(userId, &text);
    App::PlayUntil([&] { return loading.IsDone(); });
    return text;
  };
  EXPECT_EQ(load(12) + " " + load(5) + " " + load(5), "none notes notes");
  // One request for user 12, which gives no address, and one for user 5. The second load for user
  // 5 reads the file kept on the device.
  EXPECT_EQ(requests, 2);
  EXPECT_TRUE(LocalPath::Instance().ResourceFileExists("replay/others/100-7.enc"));

  MemoryManager::Instance();
  App::Frame(0.03);
  // The warning comes at 300 megabytes and not at 301. The larger value goes first because the
  // popups add up.
  for (int64_t megabytes : {301, 300}) {
    MemoryManager::availableMegabytes = [=] { return megabytes; };
    // Coming back from a pause makes the manager look at the free space again.
    App::SetPaused(true);
    App::SetPaused(false);
    EXPECT_EQ(popups.size(), megabytes == 300 ? 1u : 0u);
  }
}
