/*
 * Plays visits to scenes and overlays, step by step, and compares the state after them with short
 * texts. A fixture starts the app and resets hooks, plan and greetings before a test; the tests
 * then ask the manager for a scene, run frames and read the result with Now(). The test scene and
 * overlay fail at the point that the shared plan names, while hooks write what the player would
 * see or hear into a log. The later tests cover input blocks, commands from the server, load
 * parameters known by name, and the back key. State carries over from one step of a test to the
 * next, so the order of the steps matters.
 */
#include "foundation/AndroidBackButton.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Hooks.h"
#include "engine/scene/ui/Input.h"
#include "foundation/text/MessageManager.h"
#include "shop/PrizeShopLoadParameter.h"
#include <gtest/gtest.h>

namespace {

// Its text shows up in brackets in what Now() returns. The server test also creates one by its
// type name from JSON, so renaming the struct, its field or its namespace breaks that command.
struct TestParameter : ISceneLoadParameter {
  LOAD_PARAMETER(TestParameter, ISceneLoadParameter)
  FIELD(text, std::string);
  RECORD_END
  TestParameter() = default;
  explicit TestParameter(std::string text) : text(std::move(text)) {}
};
// The number comes out again as "closed with 7" when an overlay is closed with this result.
struct TestResult : ISubSceneUnloadParameter {
  int number = 7;
};

// Where a load goes wrong: most values make one method of TestScene throw, Stay holds LoadAsync
// back, and ThrowBackground is for the background hook.
enum class Plan { Ready, Stay, Fail, Throw, ThrowLater, LoseObject, ThrowOnCreate, ThrowMusic, ThrowBackground, ThrowOnEntering };
// Read when the load reaches the point in question and not when LoadScene is called, so a test has
// to leave it set until then.
Plan plan = Plan::Ready;
// OnEntered appends to it, so it keeps the order in which scenes were entered.
std::string greeted;

class TestScene : public SceneBase {
  COMPONENT(TestScene, SceneBase)
  RECORD_END
public:
  // The base goes first, so a planned failure strikes a component whose base part is already set
  // up.
  void OnCreate() override {
    SceneBase::OnCreate();
    ThrowIf(Plan::ThrowOnCreate);
  }
  // Throw and Fail end the load before its first wait, ThrowLater after three frames. LoseObject
  // fails inside the awaited Lose, whose exception comes out here.
  Task<> LoadAsync() override {
    ThrowIf(Plan::Throw);
    // Another type than the runtime_error of ThrowIf: the failure test expects no message for this
    // one and one message for the others that stop a load.
    if (plan == Plan::Fail) throw QuietEnd{};                  // a request has told the player
    if (plan == Plan::LoseObject) co_await Lose(Object::Create("lost", &Host()));
    if (plan == Plan::ThrowLater) co_await DelayFrames(3);
    ThrowIf(Plan::ThrowLater);
    // The condition looks at plan anew, so a load that is held back goes on once a test sets
    // another plan; with other plans it holds at once.
    co_await WaitUntil([] { return plan != Plan::Stay; });
  }
  // The height is recorded before the planned throw. It has to read 0 here, which shows that the
  // scene was moved into sight before it was greeted.
  void OnEntered() override {
    greeted += fmt::format("enter {} at {}; ", Scenes::NameOf(Scenes::Current()), Host().AnchoredPosition().y);
    ThrowIf(Plan::ThrowOnEntering);
  }
  // Names no music; the tests then expect bgm_003 to be played.
  std::optional<std::string> bgmByName() const override {
    ThrowIf(Plan::ThrowMusic);
    return {};
  }
  // Static and public because TestOverlay and the background hook fail through it too.
  static void ThrowIf(Plan when) {
    if (plan == when) throw std::runtime_error("as planned");
  }
  // Uses an object two frames after destroying it. The reference is taken by value, so the
  // coroutine holds its own across the wait; the test expects the use to end the load with one
  // message.
  static Task<> Lose(Ref<Object> object) {
    object->Destroy();
    co_await DelayFrames(2);
    object->SetActive(true);
  }
  // Goes by the scene that is being loaded, not the current one, so it names the shop's help only
  // while Shop is still on its way.
  HelpPopupId firstViewId() const override {
    return SceneManager::Instance().LoadingScene() == Scene::Shop ? HelpPopupId::HelpPopupShop : HelpPopupId::None;
  }
};
// Waits a frame before it may fail, so its failure comes when the opening is already under way.
class TestOverlay : public SubSceneBase {
  COMPONENT(TestOverlay, SubSceneBase)
  RECORD_END
public:
  Task<> LoadAsync() override {
    co_await NextFrame();
    TestScene::ThrowIf(Plan::Throw);
  }
};

SceneParameter P(std::string text) { return std::make_shared<TestParameter>(std::move(text)); }
// A null parameter and one of another type both give an empty text, whereas a TestParameter with
// an empty text would give "()".
std::string TextOf(const SceneParameter& parameter) {
  auto own = std::dynamic_pointer_cast<TestParameter>(parameter);
  return own ? "(" + own->text + ")" : "";
}

class SceneChange : public testing::Test {
protected:
  // The hooks hold references to locals of the test that set them, so they have to be cleared
  // before another test runs. The plan and the greetings are globals and would carry over
  // likewise.
  void SetUp() override {
    App::Start({.stepped = true});
    Layouts::AddFolder("tests/foundation");
    AnyHook::ResetAll();
    plan = Plan::Ready;
    greeted.clear();
  }
  void TearDown() override {
    App::End();
    Layouts::Forget();
  }
  static SceneManager& Manager() { return SceneManager::Instance(); }
  // "Shop(s) < Home(h)": where the player is with which parameter, and the way back. While loading: "Home -> Shop(s)".
  static std::string Now() {
    // Put together in a fixed order: current scene, target, parameter, way back, counts, further
    // scenes. In "Gacha -> Shop(s2) < Shop(s2) < Home(h) [1 1]" the first (s2) belongs to the
    // load; the Shop after it is still in the history, because the way back is shortened on
    // arrival.
    auto& m = Manager();
    std::string text(NameOf(m.CurrentScene()));
    if (m.IsLoadingScene()) text += " -> " + std::string(NameOf(m.LoadingScene()));
    text += TextOf(m.LoadParameter());
    // The history has its newest visit at the end, so it is walked backwards to put the nearest
    // one first.
    for (auto visit = m.History().rbegin(); visit != m.History().rend(); ++visit)
      text += " < " + std::string(NameOf(visit->scene)) + TextOf(visit->parameter);
    // The first number counts input blocks, the second the connecting indicator. Both are left out
    // when they are zero, so a text without brackets also proves that nothing was left blocked.
    int blocks = InputBlocker::Instance().Count(), connecting = ConnectingManager::Instance().Count();
    if (blocks || connecting) text += fmt::format(" [{} {}]", blocks, connecting);
    // Scenes beside the current one are listed only when nothing is loading.
    if (!m.IsLoadingScene())
      for (int i = 0; i < Scenes::Count(); ++i)
        if (Scenes::NameOf(Scenes::At(i)) != NameOf(m.CurrentScene())) text += " + " + std::string(Scenes::NameOf(Scenes::At(i)));
    return text;
  }
};

}

TEST_F(SceneChange, EveryWayLeavesStackParametersBlocksAndIndicatorRight) {
  // Returns the call instead of making it, so that a table row can hold it until its turn. It
  // copies scene and parameter, as the outer lambda has returned by then.
  auto load = [](Scene scene, const char* parameter) { return [=] { Manager().LoadScene(scene, P(parameter)); }; };
  auto back = [] { Manager().Back(); };
  struct Step {
    const char* what;
    std::function<void()> act;
    const char* during;
    const char* after;
    Plan plan = Plan::Ready;
  };
  // The hook and the step to Home both refer to this variable, so the login takes effect in the
  // middle of the table.
  bool loggedIn = false;
  Hooks::isLoggedIn = [&] { return loggedIn; };
  const Step steps[] = {
    {"first", load(Scene::Title, "t"), "None -> Title(t) [1 1]", "Title(t)"},
    {"nowhere to go back", back, "Title(t)", "Title(t)"},
    {"a scene that is not there", load(Scene::PvpTop, "x"), "Title(t)", "Title(t)"},
    {"the title is not come back to from home",
      [&] {
        // Set before the load: with the player logged in, Title must not stay in the way back,
        // hence "Home(h)" and not "Home(h) < Title(t)".
        loggedIn = true;
        load(Scene::Home, "h")();
      },
      "Title -> Home(h) [1 1]", "Home(h)"},
    {"same scene", load(Scene::Home, "x"), "Home(h)", "Home(h)"},
    {"one further", load(Scene::Shop, "s"), "Home -> Shop(s) [1 1]", "Shop(s) < Home(h)"},
    {"its parameter changes", [] { Manager().ChangeBackParameter(P("s2")); }, "Shop(s2) < Home(h)", "Shop(s2) < Home(h)"},
    {"two at once",
      [&] {
        // The first request wins and the three calls after it change nothing while it runs. Shop
        // enters the history on arrival, with the changed parameter s2.
        load(Scene::Gacha, "g")();
        load(Scene::Title, "x")();
        Manager().Back();
        Manager().BackTo(Scene::Home);
      },
      "Shop -> Gacha(g) < Home(h) [1 1]", "Gacha(g) < Shop(s2) < Home(h)"},
    {"a first request fails", load(Scene::LiveStage, "l"), "Gacha -> LiveStage(l) < Shop(s2) < Home(h) [1 1]",
      "Gacha(g) < Shop(s2) < Home(h)", Plan::Fail},
    {"going back fails", back, "Gacha -> Shop(s2) < Shop(s2) < Home(h) [1 1]", "Gacha(g) < Shop(s2) < Home(h)", Plan::Fail},
    {"aborted before it is built",
      [&] {
        // No frame runs between the two calls, so the abort has to give back the block and the
        // indicator by itself.
        load(Scene::LiveStage, "l")();
        Manager().AbortLoadScene();
      },
      "Gacha(g) < Shop(s2) < Home(h)", "Gacha(g) < Shop(s2) < Home(h)"},
    {"never ready", load(Scene::LiveStage, "l"), "Gacha -> LiveStage(l) < Shop(s2) < Home(h) [1 1]",
      "Gacha -> LiveStage(l) < Shop(s2) < Home(h) [1 1]", Plan::Stay},
    {"until it is redirected", [] { Manager().Redirect(Scene::LiveStage, P("r")); }, "Gacha -> LiveStage(r) < Shop(s2) < Home(h) [1 1]",
      "LiveStage(r) < Gacha(g) < Shop(s2) < Home(h)"},
    {"a stage brings a scene of its own", [] { Scenes::Load("LiveStageMain"); },
      "LiveStage(r) < Gacha(g) < Shop(s2) < Home(h) + LiveStageMain", "LiveStage(r) < Gacha(g) < Shop(s2) < Home(h) + LiveStageMain"},
    {"a stage is not come back to", [] { Manager().LoadScene(Scene::Gacha, P("g2"), {.discardParam = true}); },
      "LiveStage -> Gacha(g2) < Gacha(g) < Shop(s2) < Home(h) [1 1]", "Gacha(g2) < Gacha(g) < Shop(s2) < Home(h)"},
    {"anew", [] { Manager().Reload(); }, "Gacha -> Gacha(g2) < Gacha(g) < Shop(s2) < Home(h) [1 1]",
      "Gacha(g2) < Gacha(g) < Shop(s2) < Home(h)"},
    {"back with another parameter", [] { Manager().Back(P("g3")); }, "Gacha -> Gacha(g3) < Gacha(g) < Shop(s2) < Home(h) [1 1]",
      "Gacha(g3) < Shop(s2) < Home(h)"},
    {"forgetting where it was", [] { Manager().LoadScene(Scene::LiveStage, {}, {.includeBack = false}); },
      "Gacha -> LiveStage < Shop(s2) < Home(h) [1 1]", "LiveStage < Shop(s2) < Home(h)"},
    {"here already", [] { Manager().BackTo(Scene::LiveStage); }, "LiveStage < Shop(s2) < Home(h)", "LiveStage < Shop(s2) < Home(h)"},
    {"without its parameter", [&] { back(); }, "LiveStage -> Shop(s2) < Shop(s2) < Home(h) [1 1]", "Shop(s2) < Home(h)"},
    {"discarding the parameter", [] { Manager().LoadScene(Scene::Gacha, P("g4"), {.discardParam = true}); },
      "Shop -> Gacha(g4) < Home(h) [1 1]", "Gacha(g4) < Shop < Home(h)"},
    {"far back", [] { Manager().BackTo(Scene::Home, P("h2")); }, "Gacha -> Home(h2) < Home(h) [1 1]", "Home(h2)"},
    {"to where it never was", [] { Manager().BackTo(Scene::Shop, P("s5")); }, "Home -> Shop(s5) [1 1]", "Shop(s5) < Home(h2)"},
    {"and home when that fails", [] { Manager().BackTo(Scene::Gacha, P("g5")); }, "Shop -> Gacha(g5) [1 1]", "Shop -> Home [1 1]",
      Plan::Fail},
    {"arriving", [] {}, "Shop -> Home [1 1]", "Home"},
  };
  // A step starts from where the one before it ended, so a new row has to fit both its neighbours.
  for (auto& step : steps) {
    SCOPED_TRACE(step.what);
    plan = step.plan;
    step.act();
    // Compared before any frame has run: what a call changes, it has to change at once.
    EXPECT_EQ(Now(), step.during);
    // With equal texts no frame runs, as in "never ready", which would otherwise have to wait for
    // nothing. Others get up to 20 frames of 1/30 s, about 0.67 s. The string_view makes this a
    // comparison of characters, not of pointers.
    int frames = step.during == std::string_view(step.after) ? 0 : 20;
    // Stops at the first match, because some states pass: "Shop -> Home [1 1]" is the end of one
    // step and the start of the next.
    for (int i = 0; i < frames && Now() != step.after; ++i) App::Frame(1 / 30.0);
    EXPECT_EQ(Now(), step.after);
    // The failure is for this step alone. After Gacha has failed, the way home must succeed in the
    // next one.
    plan = Plan::Ready;
    // Skipped while a load runs, so that the next step finds it as this one left it.
    if (!Manager().IsLoadingScene()) App::Frame(1 / 30.0);
  }
}

TEST_F(SceneChange, ASceneIsBuiltOutOfSightAndGreetsWithOneThing) {
  std::string log;
  bool tutorial = false, unseen = true;
  Hooks::showTriangles = [&](bool shown) { log += shown ? "triangles " : "plain "; };
  Hooks::playBgm = [&](auto& bgm) { log += bgm.cue + " "; };
  Hooks::inTutorial = [&] { return tutorial; };
  Hooks::hasHelpPopup = [](auto, auto) { return true; };
  Hooks::isHelpUnseen = [&](auto) { return unseen; };
  Hooks::markHelpSeen = [&](auto) { unseen = false; };
  Hooks::showHelpPopup = [&](auto, auto) { log += "help "; };
  Hooks::showForcedPopups = [&] { log += "forced "; };
  // Clears the log, loads, and returns what the hooks wrote during the visit. After the first
  // frame the root, if there is one yet, must be far away while loading and in place otherwise.
  auto visit = [&](Scene scene) {
    log.clear();
    Manager().LoadScene(scene);
    App::Frame(0.03);
    if (auto root = ObjectWorld::FindObject(NameOf(scene)))
      EXPECT_EQ(root->WorldPosition().y, Manager().IsLoadingScene() ? SceneBase::FarAway : 0);
    EXPECT_TRUE(App::PlayUntil([] { return !Manager().IsLoadingScene(); }, 1));
    return log;
  };
  // The first visit to Shop shows the help, which clears unseen, so the second shows none. Gacha
  // has no help page here and gets the forced popups, until the tutorial keeps them away.
  EXPECT_EQ(visit(Scene::Home), "triangles bgm_003 ");
  EXPECT_EQ(visit(Scene::Shop), "triangles bgm_003 help ");
  EXPECT_EQ(visit(Scene::Gacha), "triangles bgm_003 forced ");
  EXPECT_EQ(visit(Scene::Shop), "triangles bgm_003 ");
  tutorial = true;
  EXPECT_EQ(visit(Scene::Gacha), "triangles bgm_003 ");
  EXPECT_EQ(greeted, "enter Home at 0; enter Shop at 0; enter Gacha at 0; enter Shop at 0; enter Gacha at 0; ");
}

// Whatever goes wrong, and whenever: the player is told once, and has a screen that answers.
TEST_F(SceneChange, AFailingLoadLeavesAWorkingScreen) {
  int messages = 0;
  Hooks::isLoggedIn = [] { return true; };
  Hooks::showMessage = [&](std::string text, auto) {
    ++messages;
    EXPECT_EQ(text, MessageManager::GetMessage(MessageID::LoadSceneErrorMessage));
    return Task<>();
  };
  // Fails a frame after it was called, so the exception comes out of a task that has already been
  // waiting.
  Hooks::showBackground = [](auto, auto) -> Task<> {
    co_await NextFrame();
    TestScene::ThrowIf(Plan::ThrowBackground);
  };
  // Gives the failing loads below a screen to fall back on.
  Manager().LoadScene(Scene::Home);
  App::Play(0.3);
  // The last value is the number of messages expected; -1 stands for a failure that does not stop
  // the scene, which then appears without a message.
  for (auto [what, failing, told] :
    {std::tuple("at once", Plan::Throw, 1), {"later", Plan::ThrowLater, 1}, {"using what has gone", Plan::LoseObject, 1},
      {"a request", Plan::Fail, 0}, {"in one component", Plan::ThrowOnCreate, -1}, {"the music", Plan::ThrowMusic, -1},
      {"the background", Plan::ThrowBackground, -1}, {"when it is there", Plan::ThrowOnEntering, -1}}) {
    SCOPED_TRACE(what);
    messages = 0;
    plan = failing;
    Manager().LoadScene(Scene::Shop);
    App::Play(0.5);
    bool isShown = told < 0;                                   // what only adorns a scene keeps nobody out
    EXPECT_EQ(Now(), isShown ? "Shop < Home" : "Home");
    EXPECT_EQ(messages, isShown ? 0 : told);
    // The plan has to be reset first, or the way back to Home would fail as well. Where the load
    // failed, Home is still the current scene.
    plan = Plan::Ready;
    Manager().LoadScene(Scene::Home);
    App::Play(0.3);
  }
  messages = 0;
  Manager().LoadScene(Scene::Mission);                         // its layout cannot be built
  App::Play(0.3);
  EXPECT_EQ(Now(), "Home");
  EXPECT_EQ(messages, 1);
}

// A screen that has ended is nothing to come back to.
TEST_F(SceneChange, WhoLeavesForGoodIsLedOnWhenTheNextSceneFails) {
  std::string log;
  bool isRead = false;
  Hooks::isMessageShown = [&] { return !isRead; };
  // Logs the state twice: while the message is still open, and one frame after it was read. It
  // then counts as unread again, so the next failure waits for the player too.
  auto read = [&] {
    App::Play(0.2);
    log += Now() + "; ";
    isRead = true;
    App::Frame(0.03);
    isRead = false;
    log += Now() + "; ";
  };
  plan = Plan::Fail;
  Manager().LoadScene(Scene::Shop);                            // the first of all
  read();
  // Title is still loading at this point and would fail as well under the old plan.
  plan = Plan::Ready;
  App::Play(0.2);
  Manager().LoadScene(Scene::LiveStage);
  App::Play(0.2);
  // From here on LiveStage is no place to return to, so the failing Shop leads to Home once its
  // message is read.
  Manager().LeaveForGood();
  plan = Plan::Fail;
  Manager().LoadScene(Scene::Shop);
  read();
  // The plan still fails, so Home fails too; the second message leads on to Title, which can load
  // again after the plan is reset.
  read();
  plan = Plan::Ready;
  App::Play(0.2);
  log += Now();
  EXPECT_EQ(log,
    "None; None -> Title [1 1]; LiveStage < Title; LiveStage -> Home < Title [1 1]; "
    "LiveStage < Title; LiveStage -> Title < Title [1 1]; Title");
}

// Logs through a pointer, as the coroutine goes on after its caller has moved on; the string has
// to outlive it. The callback gets a null result when nothing was handed over, and the returned
// reference is empty when the overlay did not come to be.
static Task<> OpenMap(std::string* log) {
  auto map = co_await SceneManager::Instance().LoadSubSceneAsync<TestOverlay>(SubScene::Map, P("m"), [=](SubSceneResult result) {
    *log += result ? fmt::format("closed with {} ", std::static_pointer_cast<TestResult>(result)->number) : "closed ";
  });
  *log += map ? "open" + TextOf(SceneManager::Instance().SubLoadParam()) + " " : "gone ";
}

TEST_F(SceneChange, OverlaysLieOverTheirSceneAndEndWithIt) {
  std::string log;
  Manager().LoadScene(Scene::Home, P("h"));
  App::Play(0.2);
  auto open = [&] {
    // Started without being awaited, so the block and the indicator can be seen before the first
    // frame.
    Forget(OpenMap(&log));
    EXPECT_EQ(Now(), "Home(h) [1 1]");
    App::Play(0.1);
    EXPECT_EQ(Now(), "Home(h) + Map");
    EXPECT_TRUE(Manager().IsCurrentSubScene(SubScene::Map));
  };
  open();
  Forget(Manager().UnloadSubSceneAsync(SubScene::Map, std::make_shared<TestResult>()));
  // Closing blocks input as well, until the overlay has gone.
  EXPECT_EQ(InputBlocker::Instance().Count(), 1);
  App::Play(0.1);
  EXPECT_EQ(Now(), "Home(h)");
  plan = Plan::Throw;
  Forget(OpenMap(&log));
  App::Play(0.2);
  EXPECT_EQ(Now(), "Home(h)");
  plan = Plan::Ready;
  open();
  Manager().LoadScene(Scene::Shop);
  App::Play(0.2);
  EXPECT_EQ(Now(), "Shop < Home(h)");
  // The failed opening logs "closed" from the callback and then "gone" from the empty reference.
  // The last overlay ends with its scene and logs no "closed".
  EXPECT_EQ(log, "open(m) closed with 7 closed gone open(m) ");
}

// Zero and negative counts add nothing, and the surplus release does not take the count below
// zero: the blocks that follow add up to exactly 1 + 2 = 3.
TEST_F(SceneChange, BlocksAreCountedAndOldOnesHarmAfterAForcedReleaseNobody) {
  auto& blocker = InputBlocker::Instance();
  blocker.Block(0);
  blocker.Block(-3);
  blocker.Release();
  EXPECT_FALSE(blocker.IsBlocking());
  // On the heap so that it can be ended at a chosen moment, after the forced release.
  auto old = std::make_unique<InputBlock>();
  blocker.Block(2);
  auto released = blocker.ForceRelease();
  EXPECT_EQ(released, 3);
  EXPECT_FALSE(blocker.IsBlocking());
  {
    InputBlock other;
    old.reset();
    EXPECT_EQ(blocker.Count(), 1);               // the new one holds
  }
  // Asks for the three again but gets two: the old block ended in between, and its share must not
  // come back, as nobody would release it.
  blocker.Block(released);
  EXPECT_EQ(blocker.Count(), 2);                 // without the one that ended meanwhile
  blocker.Release();
  blocker.Release();
  EXPECT_FALSE(blocker.IsBlocking());

  // The download mark: shown from its own block on until the count is back where it was.
  auto object = Layouts::CreateFromText(R"(<template name="B"><InputBlocker loading="Loading"/><object name="Loading"/></template>)");
  // A blocker of its own, apart from the shared instance. Per round the count goes 2, 3 with the
  // mark, 2 without it, 3 again and then down to 0, where the object itself is hidden too. The
  // second round shows that nothing is left over from the first.
  auto& other = *object->Get<InputBlocker>();
  auto mark = object->FindChild("Loading");
  for (int round = 0; round < 2; ++round) {
    other.Block(2);
    other.BlockWithDownLoading();
    EXPECT_TRUE(mark->IsActiveSelf());
    other.Release();
    EXPECT_FALSE(mark->IsActiveSelf());
    EXPECT_TRUE(object->IsActiveSelf());
    other.BlockWithDownLoading();
    for (int i = 0; i < 3; ++i) other.Release();
    EXPECT_FALSE(mark->IsActiveSelf() || object->IsActiveSelf());
  }

  SceneManager::Instance();
  // The pause takes one block and keeps it beyond its end: after 9 frames, 0.27 s, it still holds,
  // and after 12, 0.36 s, it is gone.
  App::SetPaused(true);
  EXPECT_EQ(blocker.Count(), 1);
  App::SetPaused(false);
  for (int i = 0; i < 9; ++i) App::Frame(0.03);
  EXPECT_EQ(blocker.Count(), 1);                 // touches from before the pause are over by then
  for (int i = 0; i < 3; ++i) App::Frame(0.03);
  EXPECT_EQ(blocker.Count(), 0);
}

TEST_F(SceneChange, NoTouchGetsThroughTheBlocker) {
  Layouts::AddFolder("src/ui/skin");
  ObjectWorld::SetScreenSize({1136, 640});
  Input::Feed({}, {1136, 640});
  // Fills the screen and sorts at 30000, so the blocker has to lie above even this popup. The
  // point tested is the middle of 1136 by 640.
  auto popup = Layouts::CreateFromText(R"(<template name="P" anchor="stretch"><Canvas sortingOrder="30000"/><Panel/></template>)");
  popup->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
  App::Frame(0.03);
  EXPECT_EQ(Pointer::HitTest({568, 320}), popup);
  InputBlock block;
  EXPECT_EQ(Pointer::HitTest({568, 320}), &InputBlocker::Instance().Host());
  block.End();
  EXPECT_EQ(Pointer::HitTest({568, 320}), popup);
}

TEST_F(SceneChange, TheServerLeadsToScenes) {
  using namespace ServerCallbackAnalyzer;
  std::string log;
  Hooks::serverUrl = [] { return std::string("https://game.example/api/"); };
  Hooks::openBrowser = [&](auto& url) { log += url + " "; };
  Hooks::sayNotOpenYet = [&] { log += "- "; };
  Hooks::showMessage = [&](std::string text, auto) {
    log += text;
    return Task<>();
  };
  Hooks::playMovie = [&](std::string file) {
    log += file + " ";
    return Task<>();
  };
  Hooks::playScript = [&](auto& file, auto onFinish) {
    log += file + " ";
    onFinish();
  };
  // Turns the piece after the scene's name into the parameter: "Gacha,1234" arrives as
  // Gacha(1234). A piece that is no number, as in "Gacha,x", leaves the player where he is.
  RegisterScene(Scene::Gacha, 1, [](ServerCallbackParameter& pieces) { return P(std::to_string(pieces.dequeueInt())); });
  RegisterCommand("inherit", [&](auto& value) { log += value + " "; });
  // Runs one command, waits up to a second for its load and adds "!" when Analyze returned true.
  // The commands build on each other, so their order matters.
  auto went = [&](std::string_view key, std::string_view value) {
    bool closes = Analyze(key, value);
    App::PlayUntil([] { return !Manager().IsLoadingScene(); }, 1);
    return Now() + (closes ? "!" : "");
  };
  const std::tuple<const char*, const char*, const char*> commands[] = {
    {"sceneto", "Home", "Home!"},
    {"sceneto", "Gacha,1234", "Gacha(1234) < Home!"},
    {"sceneto", "Gacha", "Gacha < Home!"},                                 // here already: anew
    {"sceneto", "Shop,1", "Shop < Gacha < Home!"},
    {"sceneto", "Gacha,5", "Gacha(5) < Home!"},                            // back to it
    {"sceneto", R"({"SceneName":"Shop","LoadParamType":"(anonymous namespace).TestParameter","LoadParamJson":"{\"text\":\"j\"}"})",
      "Shop(j) < Gacha(5) < Home!"},
    {"sceneto", R"({"SceneName":"Gacha","LoadParamType":"Unknown","LoadParamJson":"{}"})", "Shop(j) < Gacha(5) < Home!"},
    {"sceneto", R"({"SceneName":"shop"})", "Shop(j) < Gacha(5) < Home!"},
    {"sceneto", "49", "Shop(j) < Gacha(5) < Home!"},
    {"sceneto", "Gacha,x", "Shop(j) < Gacha(5) < Home!"},
    {"adv", "script.txt,Gacha,55", "Gacha(55) < Home!"},
    {"adv", "../script.txt", "Gacha(55) < Home!"},
    {"movie", "a/b.mp4", "Gacha(55) < Home!"},
    {"movie", "song.mp4", "Gacha(55) < Home!"},
    {"webto", "//page.example/x", "Gacha(55) < Home"},
    {"inherit", "a,b,c", "Gacha(55) < Home!"},
    {"close", "", "Gacha(55) < Home!"},
    {"Close", "", "Gacha(55) < Home"},
  };
  for (auto [key, value, expected] : commands) EXPECT_EQ(went(key, value), expected) << key << " " << value;
  // The four dashes come from the unknown parameter type, the misspelt "shop", "49" and "Gacha,x".
  // Paths with a folder in them and an "inherit" that did not come from a page leave no trace
  // here.
  EXPECT_EQ(log, "- - - - script.txt song.mp4 http://page.example/x ");

  log.clear();
  for (auto page : {"https://game.example/api/webview/help", "https://game.example/api/webview/inheriting/oauth",
         "http://game.example/api/webview/inheriting/", "https://game.example@evil.example/api/webview/inheriting/",
         "https://evil.example/?https://game.example/api/webview/inheriting/"}) {
    // The help page may close but not inherit; the inheriting page may do both. The other three
    // are refused: one lacks https, one has the game's host before an @ and thus leads elsewhere,
    // and one has the address merely in its query.
    log += AnalyzeFromPage(page, "close", "") ? "yes " : "no ";
    AnalyzeFromPage(page, "inherit", "id,pass");
  }
  EXPECT_EQ(log, "yes yes id,pass no no no ");

  log.clear();
  Forget(Manager().LoadSubSceneAsync<Component>(SubScene::TemplateLikeDownload));
  App::Play(0.1);
  // While the download overlay is open, the command shows a warning and the scene stays, though
  // the command still counts as closing.
  EXPECT_EQ(went("sceneto", "Home"), "Gacha(55) < Home + TemplateLikeDownload!");
  EXPECT_EQ(log, MessageManager::GetMessage(MessageID::DownloadMoveSceneWarning));
}

// The server names them in full.
TEST(LoadParameterTest, AreKnownByTheirNames) {
  for (auto name : {"BattleLoadParameter", "CharacterDetailLoadParameter", "CharacterSelectLoadParameter", "CoopLiveTopLoadParameter",
         "DownloadSceneLoadParameter", "EpliveEpisodeLoadParameter", "EpliveTopLoadParameter", "EventBoxGachaLoadParameter",
         "EventTopLoadParameter", "FriendLoadParameter", "FriendTopLoadParameter", "GachaLoadParameter", "HonorLoadParameter",
         "IdolSellSceneLoadParameter", "ItemLoadParameter", "JackBattleLoadParameter", "JackCharacterSelectLoadParameter",
         "JackMapLoadParameter", "JackTopLoadParameter", "LegendPreBossBattleLoadParameter", "LiveStageUnitEditLoadParameter",
         "LoginBonusLoadParameter", "MapLoadParameter", "MedleyTopLoadParameter", "MedleyUnitEditLoadParameter", "MissionLoadParameter",
         "GalaMedleyTopLoadParameter", "GalaliveTopLoadParameter", "OptionLoadParameter", "PlayerInfoLoadParameter",
         "PreBossBattleLoadParameter", "PrizeShopLoadParameter", "RaidBattleDetailLoadParameter", "RaidBattleLoadParameter",
         "RaidBoardLoadParameter", "RaidPreBossBattleLoadParameter", "RetryableSceneLoadParameter", "ScoutBattlePreBossBattleLoadParameter",
         "ScoutBoardLoadParameter", "ShopLoadParameter", "SongSelectLoadParameter", "TitleLoadParameter", "UnitEditLoadParameter",
         "VsliveTopLoadParameter", "ovo.Adv.AdvSceneLoadParameter", "ovo.BattleStageSelectLoadParameter",
         "ovo.Episode.EpisodeSceneLoadParameter", "ovo.Episode.EpisodeTopSceneLoadParameter", "ovo.Event.EventAwardSceneLoadParameter",
         "ovo.Event.Raid.RaidBossListSceneLoadParameter", "ovo.Event.Vslive.VsliveWaitingMemberLoadParameter",
         "ovo.GiftHallSceneLoadParameter", "ovo.Idol.IdolSelectSceneLoadParameter", "ovo.Idol.LessonSelectSceneLoadParameter"})
    EXPECT_TRUE(LoadParameterType::Find(name)) << name;
  auto shop = LoadParameterType::Find("PrizeShopLoadParameter")->read(R"({"Data":{"Type":2,"Id":64,"Num":0},"Category":3})");
  // The cast to a reference throws when the type is another one, so the fields below are not read
  // from a wrong object.
  auto& wanted = dynamic_cast<PrizeShopLoadParameter&>(*shop);
  EXPECT_EQ(std::tuple(wanted.Data.Type, wanted.Data.Id, wanted.Category), std::tuple(RewardType::Item, 64, 3));
}

TEST_F(SceneChange, TheBackKeyPressesTheLastButtonThatIsThere) {
  Manager().LoadScene(Scene::Home);
  App::Play(0.2);
  Manager().LoadScene(Scene::Shop);
  App::Play(0.2);
  auto header = Layouts::CreateFromText(R"(<template name="H"><NewReturner backButton="Back" myPageButton="Home"/>
    <object name="Back" active="false"><Button/></object><object name="Home" active="false"><Button/></object></template>)");
  auto popup = Layouts::CreateFromText(R"(<template name="P"><Button/></template>)");
  std::string log;
  popup->Get<Button>()->Clicked().Subscribe(*popup->Get<Button>(), [&] { log += "popup "; });
  // Registered after the header was created, so this button is the last one and gets the key
  // first.
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*popup->Get<Button>());
  // The second, empty input lets go of the key, so that the next call counts as a new press.
  auto press = [] {
    FrameInput input;
    input.keys.push_back({Key::Escape, true});
    Input::Feed(input, {1136, 640});
    App::Frame(0.03);
    Input::Feed({}, {1136, 640});
    App::Frame(0.03);
  };
  press();
  popup->Get<Button>()->SetInteractable(false);
  press();                                             // nothing, although the header's could be pressed
  // Once the popup has gone, the key reaches the header again.
  popup->Destroy();
  App::Frame(0.03);
  auto returner = header->Get<NewReturner>();
  // The action set last runs first and is used up by its press, so two presses log "b a".
  returner->SetBackAction([&] { log += "a "; });
  returner->SetBackAction([&] { log += "b "; });
  press();
  press();
  {
    // With input blocked the key does nothing: the log stays as it was and the scene is still
    // Shop.
    InputBlock block;
    press();
  }
  EXPECT_EQ(log, "popup b a ");
  EXPECT_EQ(Now(), "Shop < Home");
  // No action is left and nothing blocks, so this press goes back a scene.
  press();
  App::Play(0.2);
  EXPECT_EQ(Now(), "Home");
}
