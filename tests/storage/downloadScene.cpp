// The download screen as a player goes through it.
#include "StorageTest.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/net/Network.h"
#include "engine/scene/ui/Input.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "net/messages/Account.h"
#include "server/ContentBuilder.h"
#include "server/LocalNetwork.h"
#include "storage/Meta.h"
#include "storage/Revision.h"
#include "storage/Hooks.h"
#include "storage/SystemConfigMaster.h"
#include "storage/download/Download.h"
#include "download/DownloadScene.h"

namespace {

// The hooks below write what the player would see into log, one entry per message ended by "; ",
// and the tests compare that string.
struct DownloadSceneTest : StorageTest {
  DownloadSceneTest() {
    App::Start({.stepped = true});
    Layouts::AddFolder("src");
    Input::Feed({}, {1136, 640});
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    // The reset and the start functions come before the assignments, so that neither can replace
    // the hooks of this test.
    AnyHook::ResetAll();
    AtStart::Run();
    Hooks::showMessage = [this](std::string text, std::string) { return Show(std::move(text)); };
    Hooks::openInformationPage = [this](auto) { log += "page; "; };
    // The plan is read when the scene asks for it, not when the hook is set, so a test may change
    // it between two loads. An empty plan is handed on as an empty answer.
    Hooks::requestPlan = [this](auto, auto) -> Hooks::Asked<NetworkModel::ResUpdateResource> { co_return plan; };
  }
  ~DownloadSceneTest() override {
    // The hooks hold this object and AskPlan sets a shared download configuration. Both are reset
    // here, while the members still exist, and the next test starts without them.
    App::End();
    Layouts::Forget();
    Network::Use(nullptr);
    AnyHook::ResetAll();
    OvoSystem::Resource::Download::SetConfig({});
    Files::DeleteDirectory(content);
  }
  // Only the first line of a message is logged, or the whole text when it has no line break. The
  // entry is written before the wait, so a message counts as told while it is still open.
  Task<> Show(std::string text) {
    log += text.substr(0, text.find('\n')) + "; ";
    co_await DelayFrames(2);
    co_await WaitUntil([this] { return isTapped; });
  }
  static void Press(std::string_view name) {
    // ASSERT_TRUE leaves only this helper when the object is missing; the calling test goes on
    // with a failure recorded.
    auto object = ObjectWorld::FindObject(name);
    ASSERT_TRUE(object) << name;
    object->Get<Button>()->Press();
  }
  static std::string Big() { return std::string(300'000, 'a'); }
  static std::string Content() {
    auto directory = MakeTestDirectory("screen") + "/";
    Server::ContentBuilder builder(directory);
    builder.Add("a.bin", AsBytes(Big()));
    builder.AddMaster(std::vector{SystemConfigMaster{.Type = 5, .Id = 3, .Value = "99"}});
    for (int i = 0; i < 60; ++i) {
      // The pictures are enciphered here as Ver2 without packing, since AddPlain is given the
      // finished bytes.
      auto picture = Orrery::Crypt::Manager::Encrypt(EncodePng(Picture(6, 6)), false, Orrery::Crypt::EncVersion::Ver2).value();
      builder.AddPlain("images/" + DownloadModel::GetDownloadCharaImageFileName(i), picture);
    }
    builder.Write();
    return directory;
  }
  // Runs the server's operation directly, without the network. The requestPlan hook hands over
  // only the plan, so the download configuration in the reply is put in force here.
  NetworkModel::ResUpdateResource AskPlan() {
    Server::Request request{
      .path = "setup/resource/result", .fields = {{"userRev", "0"}, {"downloadType", "0"}}, .address = "http://localhost/"};
    Server::Call call(server, request, nullptr);
    auto reply = Server::FindOperation(request.path)->run(call).As<NetworkModel::ResUpdateResource>();
    OvoSystem::Resource::Download::SetConfig(reply.downloadConfig);
    return reply;
  }
  // Must stay declared before server: members are initialised in this order, and the server is
  // given this directory.
  std::string content = Content();
  Server::GameServer server{{.content = content}};
  std::optional<NetworkModel::ResUpdateResource> plan;
  std::string log;
  // While this is false, each message shown stays open; when true, it closes by itself after two
  // frames.
  bool isTapped = true;
};

}

TEST_F(DownloadSceneTest, ThePlayerIsToldHowItWent) {
  auto& manager = SceneManager::Instance();
  const std::string size = "新しいデータがあります。; page; ", done = "ダウンロードが完了しました！; ",
                    failed = "ダウンロードできないファイルがありました。; ";
  // An empty log means that the player never reaches the download scene. The percentage is
  // compared only as a prefix, so "99." accepts whatever decimals follow.
  struct Case {
    const char* what;
    std::function<void()> prepare;
    std::string log;
    const char* percent;
  };
  // The order matters, as each case inherits what the former left. The plan fetched for the
  // missing index serves the next two cases as well, and "everything" puts back the temporary
  // directory that the case before it deleted.
  const Case cases[] = {
    {"no plan: the player stays", [this] { plan.reset(); }, "", ""},
    {"a missing index",
      [this] {
        plan = AskPlan();
        // Answers one request for an index with 404. The fault is then used up and does not reach
        // the later cases.
        server.faults.Add("content/*meta*", Server::Fault::Status, 1, 404);
      },
      size + failed + "closed; ", "99."},
    {"a disk that cannot be written", [] { Files::DeleteDirectory(LocalPath::Instance().TmpDir()); },
      size + "ダウンロードしたデータを保存できませんでした。; closed; ", "0.00"},
    {"everything", [] { Files::MakeDirectory(LocalPath::Instance().TmpDir()); }, size + done + "closed; ", "100.00"},
    {"nothing to fetch", [this] { plan = NetworkModel::ResUpdateResource{.revision = 1, .masterRevision = 1}; }, done + "closed; ",
      "100.00"},
  };
  for (auto& wanted : cases) {
    SCOPED_TRACE(wanted.what);
    wanted.prepare();
    log.clear();
    Subscription closing;
    manager.LoadScene(Scene::Download, {}, {.forceReload = true});
    // The condition runs again and again while the scene loads, and each time the subscription is
    // replaced by one to the last presenter. That way the close is logged once, by the new scene.
    App::PlayUntil([&] {
      auto presenters = ObjectWorld::FindAll<DownloadRootPresenter>();          // the new scene's is the last
      if (!presenters.empty()) closing = presenters.back()->OnTapClose().Subscribe([this] { log += "closed; "; });
      return !manager.IsLoadingScene();
    });
    // The result is not checked, because without a plan nothing is ever closed and the wait runs
    // out. The comparison of the log decides.
    App::PlayUntil([&] { return log.ends_with("closed; "); }, 5);
    EXPECT_EQ(log, wanted.log);
    EXPECT_EQ(manager.IsCurrentScene(Scene::Download), !wanted.log.empty());
    if (!wanted.log.empty()) EXPECT_EQ(manager.LoadingScene(), Scene::Title);   // back to where nobody is logged in
    // Leaving would go on to the title. The load is dropped so that the next case starts from
    // here, and input must not stay blocked after it.
    manager.AbortLoadScene();
    EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
    if (auto percent = ObjectWorld::FindObject("Percent"))
      EXPECT_TRUE(percent->Get<Text>()->GetText().starts_with(wanted.percent)) << percent->Get<Text>()->GetText();
  }
}

TEST_F(DownloadSceneTest, IdolsAreShownMeanwhile) {
  plan = AskPlan();
  // Keeps the messages open while the pages are turned, until it is set again near the end.
  isTapped = false;
  SceneManager::Instance().LoadScene(Scene::Download);
  App::Play(2);
  auto shown = [] { return ObjectWorld::FindObject("Name")->Get<Text>()->GetText(); };
  EXPECT_EQ(shown(), "雪平 ねね");                        // the last page
  Press("Right");
  App::Play(1);
  // Going right from the last page comes round instead of stopping.
  EXPECT_EQ(shown(), "晴野 こはる");
  Press("ListButton");
  App::Play(1);
  EXPECT_FALSE(ObjectWorld::FindObject("Detail"));
  ObjectWorld::FindObject("Tab3")->Get<Toggle>()->Set(true);
  // Another tab takes the first characters out of the list, while Character9 can be pressed.
  EXPECT_FALSE(ObjectWorld::FindObject("Character0"));
  Press("Character9");
  App::Play(1);
  EXPECT_EQ(shown(), "金森 ソフィ");
  EXPECT_TRUE(ObjectWorld::FindObject("Picture"));
  std::string voice;
  Hooks::playVoice = [&](auto& cue) { voice = cue; };
  Press("PlayVoice");
  // Objects count from 0 and voices from 1, with three digits: Character9 speaks vo_download_010.
  EXPECT_EQ(voice, "vo_download_010");
  isTapped = true;
  EXPECT_TRUE(App::PlayUntil([this] { return log.ends_with("完了しました！; "); }));
  // The value comes from the one row that Content() puts into the master table, so the table was
  // fetched and is read.
  EXPECT_EQ(GetValue(ConfigDefinition::MaxGold), 99);
}

TEST_F(DownloadSceneTest, SingleFilesAreFetchedOverAnotherScreen) {
  plan = AskPlan();
  // No full download has run in this test, so the index entry is written by hand: name, path, MD5
  // in hex and size. The last two are those of Big().
  Files::Write(LocalPath::Instance().ResourceMetaDir() + OvoSystem::Resource::MetaFinder::MetaFileName("a.bin"),
    "a.bin,files/" + OvoSystem::Resource::MetaFinder::MetaFileName("a.bin").substr(14) + "," + ToHex(Md5(AsBytes(Big()))) + ",300000\n");
  const std::string done = "ダウンロードが完了しました！; ", failed = "ダウンロードできないファイルがありました。; ";
  struct Case {
    int faults, status;
    std::string log;                              // told after each attempt, and not once more at the end
  };
  // A 404 is told once and ends the attempt, while a 503 is tried three times before it is given
  // up. Every case uses up its faults, and the one that succeeds comes last because the file
  // exists from then on.
  for (auto& wanted : {Case{1, 404, failed}, {3, 503, failed + failed + failed}, {0, 0, done}}) {
    if (wanted.faults) server.faults.Add("content/*a.bin", Server::Fault::Status, wanted.faults, wanted.status);
    log.clear();
    bool isClosed = false;
    Forget(GameUtility::ShowDownloadSubSceneAsync(
      std::make_shared<DownloadSceneLoadParameter>(std::vector<std::string>{"a.bin"}, 300'000), [&] { isClosed = true; }));
    EXPECT_TRUE(App::PlayUntil([&] { return isClosed; }));
    EXPECT_EQ(log, wanted.log);
    EXPECT_EQ(LocalPath::Instance().ResourceFileExists("a.bin"), wanted.faults == 0);
  }
  // Fetching single files must not make the game believe that it holds the whole revision.
  EXPECT_EQ(OvoSystem::Resource::Revision::Instance().Resource(), 0);
}
