// A story as it is played: whatever the player does at whatever moment, it goes on, and it ends once.
#include "tests/support/AtScreen.h"
#include "device/Hooks.h"
#include "device/analytics/Analytics.h"
#include "engine/draw/Picture.h"
#include "foundation/GameUtility.h"
#include "foundation/InputBlocker.h"
#include "server/ContentBuilder.h"
#include "server/Stories.h"
#include "storage/LocalPath.h"
#include "storage/Session.h"
#include "storage/crypt/Manager.h"
#include "storage/download/Download.h"
#include "storage/resources/ResourceManager.h"
#include "story/Hooks.h"
#include "story/data/ScenarioMasters.h"
#include "story/data/ScenarioRepository.h"
#include "story/player/AdvLogPopup.h"
#include "story/player/AdvUseCase.h"
#include "ui/widgets/Ticker.h"

using namespace ovo::Adv;

// Every test here starts stories as detached tasks and judges them by two counters: ended rises
// when the awaited playing returns, finished when the story calls OnFinish. They differ when the
// player is destroyed from outside, which ends the task without OnFinish.
struct StoryPlayer : AtScreen {
  static void Put(const std::string& name, std::string_view script) {
    using namespace Orrery::Crypt;
    // The script is stored as the game itself keeps it, encrypted and under the converted name, so
    // that it takes the ordinary way through loading and decrypting. value() throws if the
    // encryption yields nothing.
    Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() + GameUtility::ConvertToNewEncFileName(name + ".json"),
      Manager::Encrypt(script, true, EncVersion::Ver2).value());
  }
  // Counts only a playing that returns. One that throws leaves ended as it was, and so does one
  // that hangs. What the playing returns is dropped.
  static Task<> KeepAsync(Task<bool> playing) {
    co_await playing;
    ++ended;
  }
  // Returns once the player exists and input is free, so that a caller can press at once. A failed
  // ASSERT leaves only this helper; the calling test runs on.
  void Play(const std::string& name, bool hasMenu = true) {
    auto option = std::make_shared<AdvOption>();
    option->ShowSkipOnly = !hasMenu;
    option->OnFinish = [] { ++finished; };
    Forget(KeepAsync(AdvUseCase::CreateAndPlayAsync(name, option, false)));
    ASSERT_TRUE(App::PlayUntil([] { return ObjectWorld::Find<AdvPlayer>() != nullptr && !InputBlocker::Instance().IsBlocking(); }));
  }
  static bool IsPlaying() { return ObjectWorld::Find<AdvPlayer>() != nullptr; }
  // Of the player's buttons; false when it cannot be pressed now.
  static bool Press(std::string_view name) {
    auto player = ObjectWorld::Find<AdvPlayer>();
    // Looks below the player only, so a button of the same name on the screen behind is not taken
    // for it.
    auto button = player ? player->Host().FindBelow(name, ActiveOnly) : nullptr;
    if (!button || !button->IsActive() || !button->Get<Button>()->IsInteractable()) return false;
    button->Get<Button>()->Press();
    return true;
  }
  // Taps on whatever leads on, until nothing more happens.
  void GoOn() {
    // At most 200 rounds of 0.3 s, which is 60 s of play. It does nothing at all when ended is
    // already above zero, so a test that plays twice must reset the counter before it calls this
    // again.
    for (int i = 0; i < 200 && ended == 0; ++i) {
      // An answer goes first, and a round that gave one does not tap as well. Touch waits until
      // input is free.
      if (!Press("Answer") && !InputBlocker::Instance().IsBlocking()) Press("Touch");
      App::Play(0.3);
    }
  }
  void LeaveABookmark() {
    // The comma expression taps and then yields false, so each look that does not find the line
    // turns a page and polling goes on until it shows.
    ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("ケーキ、だれが食べたの？") || (Press("Touch"), false); }));
    Press("Open");
    App::Play(0.3);
    Tap("Interrupt");
    Tap("Yes", 1);
    Tap("\"はい\"", 3);
  }
  // Turns the outcome into a bool so that KeepAsync can take it. The master is dereferenced
  // unchecked, so the scenario must have been provided before.
  static Task<bool> OfferAsync(int32_t scenarioId) {
    co_return co_await AdvUseCase::OfferAsync(*ScenarioMaster::GetByPK(scenarioId), std::make_shared<AdvOption>(), false) ==
      AdvUseCase::Offer::Played;
  }
  // The counters are static and would carry over from the test before.
  StoryPlayer() { finished = ended = 0; }
  static inline int finished = 0, ended = 0;     // stories may outlive a test that fails
};

// One of each kind: a title that moves on after one frame, a spoken line, a choice, a page for
// each of its two answers, and an end common to both. Pages count from 1, so the line about the
// cake is page 2, which the bookmark test relies on.
static constexpr std::string_view everything = R"({"Pages":[
  {"SubTitle":{"EpisodeNumber":"1","EpisodeName":"Cake"},"AutoMoveFrame":1,"Effect":{"Name":"adv_shake"}},
  {"TextArea":{"Name":"こはる","Dialogue":"ケーキ、だれが食べたの？"},"Charas":[{"FileName":"adv_chara_001_01_02","IsSpeaker":true}]},
  {"TextArea":{"Name":"","Dialogue":"みんなが、だまる。"},"Choices":[{"Group":1,"Number":1,"Label":"わたし"},{"Group":1,"Number":2,"Label":"ねこ"}]},
  {"TextArea":{"Name":"","Dialogue":"正直でよろしい。"},"ChoiceGroup":{"Group":1,"Number":1}},
  {"TextArea":{"Name":"","Dialogue":"ねこは、いない。"},"ChoiceGroup":{"Group":1,"Number":2}},
  {"TextArea":{"Name":"","Dialogue":"おしまい。"}}]})";

TEST_F(StoryPlayer, GoesOnAndEndsOnceWhateverHappensWhen) {
  Open(Scene::Home);
  Put("cake", everything);
  // Makes an event that opens the menu and presses one of its buttons. The name is held as a view,
  // which is enough for literals. The 0.3 s give the menu time to open before the button is asked
  // for.
  auto menu = [](std::string_view button) {
    return [button] {
      Press("Open");
      App::Play(0.3);
      EXPECT_TRUE(Press(button));
      App::Play(0.6);
    };
  };
  const std::vector<std::pair<std::string, std::function<void()>>> events{
    {"nothing", [] {}},
    {"a tap", [] { Press("Touch"); }},
    {"auto", menu("Auto")},
    {"fast", menu("Fast")},
    {"skip, and no",
      [&] {
        menu("Skip")();
        Tap("\"いいえ\"");
      }},
    {"skip",
      [&] {
        menu("Skip")();
        Tap("\"はい\"");
      }},
    {"hide",
      [&] {
        menu("HideAll")();
        Press("Touch");
      }},
    {"log",
      [&] {
        menu("Log")();
        // Early in a story the log may have no line to press, so this step is left out then and
        // the log is just closed with Now.
        if (auto line = ObjectWorld::Find<AdvLogScrollListNode>()) line->GetBelow<Button>()->Press();
        App::Play(0.5);
        Tap("Now");
        App::Play(0.6);
      }},
    {"another end at once", [] { ObjectWorld::Find<AdvPlayer>()->Host().Destroy(); }},
  };
  for (auto& [what, happens] : events)
    for (float moment : {0.0f, 0.4f, 1.5f, 5.0f, 5.4f, 8.0f, 12.0f}) {
      SCOPED_TRACE(fmt::format("{} after {} s", what, moment));
      finished = ended = 0;
      // Each story begins with the same stored mode, otherwise the auto and fast rounds could set
      // the pace of those after them.
      SaveManager::SetInt(SaveKey::AdvPlayMode, 0);
      Play("cake");
      // Runs to the moment in steps of half a second, the last one cut to fit. Taps begin with the
      // step that starts at 4.5 s: a moment of 5.0 has one tap, 5.4 has two with a last step of
      // 0.4 s, and 1.5 has none.
      for (float time = 0; time < moment; time += 0.5f) {
        App::Play(std::min(0.5f, moment - time));
        if (time > 4) Press("Touch");
      }
      happens();
      GoOn();
      App::Play(0.5);
      EXPECT_EQ(ended, 1);
      // Destroying the player ends the waiting task but does not count as finishing, so OnFinish
      // must stay silent in that case alone.
      EXPECT_EQ(finished, what == "another end at once" ? 0 : 1);
      EXPECT_FALSE(IsPlaying());
      // Whatever way the story ended, it must leave nothing behind that blocks input or keeps the
      // ticker off.
      EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
      EXPECT_TRUE(Ticker::IsEnabled());
    }
}

TEST_F(StoryPlayer, TheBackKeyDoesNothingBelowIt) {
  Open(Scene::Home);
  Put("cake", everything);
  // The order matters: ended is not reset between the rounds, and GoOn stops as soon as it is
  // above zero, so it can serve only the first. The second leaves by the single skip button.
  for (bool hasMenu : {true, false}) {
    Play("cake", hasMenu);
    App::Play(1);
    program.GetWindow().Press(Key::Escape);
    App::Play(1);
    EXPECT_FALSE(Walks::Shows("タイトル")) << "home asks whether to leave the game";
    EXPECT_TRUE(IsPlaying());
    if (hasMenu) GoOn();
    else EXPECT_TRUE(Press("SingleSkip"));
    App::Play(1);
    EXPECT_FALSE(IsPlaying());
  }
}

// Which lines were seen and which the log tells, for every way through a story; also for who goes on in the middle of it.
TEST_F(StoryPlayer, FollowsTheAnswers) {
  Open(Scene::Home);
  Put("ways", R"({"Pages":[
    {"TextArea":{"Dialogue":"a"},"Choices":[{"Group":1,"Number":1,"Label":"b"},{"Group":1,"Number":2,"Label":"c"}]},
    {"TextArea":{"Dialogue":"b"},"ChoiceGroup":{"Group":1,"Number":1}},
    {"TextArea":{"Dialogue":"c"},"ChoiceGroup":{"Group":1,"Number":2}},
    {"TextArea":{"Dialogue":"d"},"ChoiceGroup":{"Group":1,"Number":2}},
    {"TextArea":{"Dialogue":"e"},"Choices":[{"Group":2,"Number":1,"Label":"f"},{"Group":2,"Number":2,"Label":"nowhere"}]},
    {"TextArea":{"Dialogue":"f"},"ChoiceGroup":{"Group":2,"Number":1}},
    {"TextArea":{"Dialogue":"g"}}]})");
  // page is where reading starts, answers the first letters of the labels to choose, in order.
  // With page 4 and "n" it starts at d, which belongs to the second answer, so the log puts a and
  // c before it; "nowhere" has no page of its own and leads straight to g. When page 7 is the
  // start, nothing tells which answers were given, and the log takes the first of each: abefg.
  // Page 8 lies past the end: nothing is seen, yet the log is whole.
  struct {
    int page;
    const char* answers;
    const char *seen, *log;
  } cases[]{{0, "bf", "abefg", "abefg"}, {0, "cf", "acdefg", "acdefg"}, {1, "cn", "acdeg", "acdeg"}, {3, "f", "cdefg", "acdefg"},
    {4, "n", "deg", "acdeg"}, {2, "f", "befg", "abefg"}, {7, "", "g", "abefg"}, {8, "", "", "abefg"}};
  for (auto& way : cases) {
    SCOPED_TRACE(fmt::format("page {}, answers {}", way.page, way.answers));
    auto option = std::make_shared<AdvOption>();
    option->IsUnread = false;
    std::shared_ptr<AdvPlayerModel> model;
    // The coroutine gets everything as parameters, which live in its own frame. Captures would die
    // with the temporary lambda at the end of this statement.
    Forget([](auto option, int page, auto* to) -> Task<> {
      *to = co_await AdvPlayerModel::CreateAsync(co_await AdvScriptJsonModel::CreateInstanceAsync("ways"), option, page);
    }(option, way.page, &model));
    ASSERT_TRUE(App::PlayUntil([&] { return model != nullptr; }));
    std::string seen, log;
    auto answers = way.answers;
    for (auto page = model->FirstPage(); page;) {
      model->UpdateCurrentPage(*page);
      seen += page->TextArea->Dialogue;
      // Once the answers are used up, the terminating zero is compared, which matches none of
      // these labels. A page without choices also finds nothing, and both go to NextPage.
      auto given = std::ranges::find_if(page->Choices, [&](auto& choice) { return choice.Label[0] == *answers; });
      // The comma steps to the next answer before the choice is followed.
      page = given == page->Choices.end() ? model->NextPage() : (++answers, model->SelectChoice(*given));
    }
    for (auto& line : model->LogModel.ViewableLogList()) log += line->Page.TextArea->Dialogue;
    EXPECT_EQ(seen, way.seen);
    EXPECT_EQ(log, way.log);
  }
}

// Frames that a page stays once its text stands.
TEST_F(StoryPlayer, PagesEndWhenTheyShould) {
  Open(Scene::Home);
  auto object = Layouts::Create("Adv/AdvPlayer");
  auto screen = object->GetBelow<ovo::Adv::Screen>(InactiveToo);
  using enum AdvPlayMode;
  // frames is the expected stay, and -1 means until a tap. A page's own autoMoveFrame counts only
  // in Normal: with 90 it stays 90 frames there, but 40 in Auto and 4 in FastForward, the same as
  // with 0.
  struct {
    AdvPlayMode mode;
    int autoMoveFrame, rows, frames;
  } cases[]{{Normal, 0, 2, -1}, {Normal, 90, 2, 90}, {Auto, 0, 0, 40}, {Auto, 90, 0, 40}, {FastForward, 0, 3, 4}, {FastForward, 90, 0, 4}};
  for (auto& wait : cases) {
    screen->Mode = wait.mode;
    auto start = Time::Frame();
    auto waiting = screen->WaitAsync(wait.autoMoveFrame, wait.rows);
    // The result is ignored on purpose, since a page that waits for a tap is meant to outlast
    // these 5 s.
    App::PlayUntil([&] { return waiting.IsDone(); }, 5);
    if (wait.frames < 0) {
      EXPECT_FALSE(waiting.IsDone()) << "nobody has tapped";
      // Sets what a tap would set, without going through the pointer.
      screen->DidTap = true;
      App::Play(0.1);
      EXPECT_TRUE(waiting.IsDone());
    } else EXPECT_NEAR(static_cast<double>(Time::Frame() - start), wait.frames, 1) << NameOf(wait.mode) << " " << wait.autoMoveFrame;
  }
  object->Destroy();
}

// Whoever reads on another day goes home, but not past what a screen still has to tell.
TEST_F(StoryPlayer, BookmarkSwallowsNoResult) {
  Put("cider_001", everything);
  ScenarioMaster episode;
  episode.ScenarioId = 1001;
  episode.TxtPath = "cider_001";
  // Between steps the screen that started the story still has something to tell, so leaving keeps
  // the shop. Otherwise the reader lands at home.
  for (bool isBetweenSteps : {true, false}) {
    Open(Scene::Shop);
    auto option = std::make_shared<AdvOption>();
    option->IsBetweenSteps = isBetweenSteps;
    Forget(KeepAsync(AdvUseCase::PlayScenarioAsync(episode, option)));
    LeaveABookmark();
    EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(isBetweenSteps ? Scene::Shop : Scene::Home));
    // Reads the counter and clears it in one go, so that the second round counts from zero again.
    EXPECT_EQ(std::exchange(ended, 0), 1);
  }
}

// A bookmark stands on the server, and leads back to the same line.
TEST_F(StoryPlayer, IsLeftAndGoneOnWith) {
  Open(Scene::Home);
  Put("cider_001", everything);
  ScenarioMaster episode;
  episode.ScenarioId = 1001;
  episode.TxtPath = "cider_001";
  // OfferAsync looks the episode up by its key, so it has to be among the masters before the first
  // play.
  ScenarioMaster::Provide({episode});
  auto play = [&] { Forget(KeepAsync(OfferAsync(1001))); };
  play();
  LeaveABookmark();
  ASSERT_EQ(State<Server::Stories>().bookmarks.size(), 1u);
  // The title page moved on by itself, so the reader was on the second page when she left.
  EXPECT_EQ(State<Server::Stories>().bookmarks[0].page, 2);
  EXPECT_EQ(ended, 1);
  // Leaving in the middle must not mark the episode as read.
  EXPECT_FALSE(State<Server::Stories>().status[1001] & Server::Stories::Read);

  // The request takes effect on the server but its answer does not arrive: the bookmark is gone
  // below while the client still shows an error to confirm.
  server.faults.Add("scenario/resume", Server::Fault::Lost);
  play();
  App::Play(1);
  Tap("\"続きから読む\"", 2);
  EXPECT_TRUE(State<Server::Stories>().bookmarks.empty());
  Tap("OK", 2);                                  // it is asked once more, though the bookmark has gone
  EXPECT_TRUE(Walks::Shows("ケーキ、だれが食べたの？"));
  // GoOn cannot be used here, because ended is already 1 from the first playing. This loop stops
  // at the reward instead, after 30 s at the latest.
  for (int i = 0; i < 100 && !Walks::Shows("報酬"); ++i) {
    if (!Press("Answer")) Press("Touch");
    App::Play(0.3);
  }
  EXPECT_TRUE(State<Server::Stories>().status[1001] & Server::Stories::Read);
  // The client's own record must agree with the server's without a new login.
  EXPECT_TRUE(ovo::ScenarioRepository::Instance().GetByScenarioId(1001)->HasRead);
}

TEST_F(StoryPlayer, ItsDownloadLiesOverTheListOfBookmarks) {
  server.players.Find(id)->Get<Server::Stories>().bookmarks = {{.scenarioId = 1001, .page = 2}};
  Open(Scene::EpisodeTop);
  // The popup may have opened by itself because of the bookmark; only if it has not is it asked
  // for.
  if (!Walks::Has("EpisodeInterruptionPopup")) Tap("Resume", 1);
  ASSERT_TRUE(Walks::Has("EpisodeInterruptionPopup/CloseButton"));
  Forget(SceneManager::Instance().LoadSubSceneAsync<IDownloadPanel>(SubScene::TemplateLikeDownload));
  App::Play(1);
  Shot("download");
  // Tap throws when something else lies over its target, so the exception is the proof that the
  // download covers the list.
  EXPECT_THROW(Tap("EpisodeInterruptionPopup/CloseButton"), std::runtime_error) << "it can be touched";
}

TEST_F(StoryPlayer, IsNotReadWhileTheGameIsPutAway) {
  Open(Scene::Home);
  Put("cake", everything);
  Json told;
  // The sink holds a reference to the local told, so it is cleared below before the test ends.
  AnalyticsSink::send = [&](AnalyticsService, std::string_view event, const Json& values) {
    if (event == "EpisodeReadTime") told = values;
  };
  Play("cake");
  App::Play(10);
  App::SetPaused(true);
  App::Play(100);
  App::SetPaused(false);
  Press("Open");
  App::Play(0.3);
  EXPECT_TRUE(Press("Skip"));
  App::Play(0.6);
  Tap("\"はい\"", 1);
  AnalyticsSink::send = {};
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(told["fileName"].Text(), "cake");
  EXPECT_EQ(told["didSkip"].Text(), "True");
  // 10 s of reading and about 1 s for the menu and the skip make 11. Had the 100 s of pause
  // counted, it would be near 111.
  EXPECT_NEAR(told["spent"].Number(), 11, 1);
}

// Thanks are for those who did share. The picture may be gone, or none at all: then the words go alone.
TEST_F(StoryPlayer, IsToldToOthers) {
  Open(Scene::Home);
  // cake is a real picture of 4 by 4 pixels. huge begins with the same bytes but has 17 MiB of
  // spaces after them, so only its size can be the reason for going without it.
  std::string cake(AsText(EncodePng(Picture(4, 4, 4)))), words = "読んだよ", huge = cake + std::string(17 << 20, ' ');
  Server::ContentBuilder content(directory + "/world/");
  content.AddPlain("share/cake.jpg", AsBytes(cake));
  content.AddPlain("share/huge.jpg", AsBytes(huge));
  content.AddPlain("share/words.jpg", AsBytes("cake"));
  // Set only now, after all three files have been added to the directory.
  server.content = Server::Content(directory + "/world/");
  auto address = OvoSystem::Resource::Download::Config()->baseUrl + "share/";
  // seen is what the share hook should get, the words followed by the bytes of the picture;
  // doesShare is what the hook answers; isThanked tells whether the server should note it and a
  // reward appear.
  struct Case {
    std::string_view picture, button;
    std::string seen;
    bool doesShare, isThanked;
  };
  for (auto& [picture, button, seen, doesShare, isThanked] :
    std::vector<Case>{{"cake.jpg", "EpisodeSharePopup/CloseButton", "", true, false}, {"cake.jpg", "Share", words + cake, false, false},
      {"cake.jpg", "Share", words + cake, true, true}, {"none.jpg", "Share", words, true, true}, {"words.jpg", "Share", words, true, true},
      {"huge.jpg", "Share", words, true, true}}) {
    SCOPED_TRACE(fmt::format("{}, {}, {}", picture, button, doesShare));
    // Replaces the whole state, so that a share noted in one round does not count in the next.
    server.players.Find(id)->Get<Server::Stories>() = {.status = {{1001, Server::Stories::Open | Server::Stories::Read}}};
    std::string shared, path;
    Hooks::share = [&](std::string message, std::string image) -> Task<bool> {
      // The picture has to be read while the hook runs, since the file is expected to be gone
      // afterwards. Without a picture only the message remains.
      shared = message + Files::ReadText(image).value_or("");
      path = image;
      co_return doesShare;
    };
    NetworkModel::ResScenarioResult result{.imageUrl = address + std::string(picture), .shareMessage = words};
    result.shareRewards.push_back({.rewardType = static_cast<int64_t>(RewardType::FriendPoint), .rewardNum = 100});
    auto offering = Hooks::offerEpisodeShare(1001, result);
    App::Play(1);
    EXPECT_TRUE(Walks::Shows("100"));
    Shot("share");
    Tap(button, 3);
    EXPECT_EQ(shared, seen);
    EXPECT_FALSE(Files::Exists(path));
    // The bool compares as 0 or 1: no entry without thanks, exactly one with them.
    EXPECT_EQ(State<Server::Stories>().shared.size(), isThanked);
    if (isThanked) Tap("AcquiredRewardsPopup/OK", 1);
    EXPECT_TRUE(offering.IsDone());
  }
}

// Two pieces in a movie: "a" until 4 s with soft ends, "b" from 3 s on. Which sound after the movie ran, or leapt, to a time.
TEST_F(StoryPlayer, MusicFollowsAMovie) {
  Open(Scene::Home);
  // b has no end. wrong would end before it starts and has a fade longer than its span, and it
  // must never sound.
  AdvBgmInMovieJsonModel a{.BgmFileName = "a", .EndTimeMilSec = 4000, .FadeInTimeMilSec = 1000, .FadeOutTimeMilSec = 500},
    b{.BgmFileName = "b", .StartTimeMilSec = 3000},
    wrong{.BgmFileName = "c", .StartTimeMilSec = 9000, .EndTimeMilSec = 1, .FadeOutTimeMilSec = 5000};
  auto sounding = [](const AdvBgm& bgm) {
    std::string names;
    for (auto name : {"a", "b", "c"})
      if (bgm.IsPlaying(name)) names += name;
    return names;
  };
  // At 3.2 s the two ways differ: a movie that ran there has handed over from a to b, while one
  // that leapt there plays both, because a lasts until 4 s. At 4.5 s both ways leave b alone.
  struct {
    double time;
    const char *ran, *leapt;
  } cases[]{{0.01, "a", "a"}, {2, "a", "a"}, {3, "a", "ab"}, {3.2, "b", "ab"}, {3.7, "b", "ab"}, {4.5, "b", "b"}};
  for (auto& moment : cases) {
    auto bgm = std::make_shared<AdvBgm>();
    MovieBgm movie(bgm, {a, b, wrong});
    // Small steps as in a running movie, so that every start and end on the way is passed in
    // order.
    for (double time = 0; time <= moment.time; time += 0.01) movie.UpdateTime(time);
    EXPECT_EQ(sounding(*bgm), moment.ran) << moment.time;
    movie.OnPauseMovie();
    EXPECT_EQ(sounding(*bgm), "");
    // Resuming takes the time as given and works out anew what belongs there, which is why it
    // stands for a leap.
    movie.OnResumeMovie(moment.time);
    EXPECT_EQ(sounding(*bgm), moment.leapt) << moment.time;
    // At the early moments b is not playing at all, and stopping it must do no harm. Half a second
    // outlasts the fade of 300 ms.
    bgm->StopWithFade("b", 300);
    App::Play(0.5);
    EXPECT_FALSE(bgm->IsPlaying("b"));
  }
}

TEST_F(StoryPlayer, LeadsToOtherScreensAndGoesOnBehindThem) {
  Open(Scene::Home);
  // The test answers with the second choice. The LiveStage command belongs to no group, so it is
  // met on the way and must be passed over for the story to arrive at Item. The last page is a
  // command too, which leaves nothing to show on the return.
  Put("away",
    R"({"Pages":[{"TextArea":{"Dialogue":"行ってきます。"},"Choices":[{"Group":1,"Number":1,"Label":"だめ"},{"Group":1,"Number":2,"Label":"うん"}]},
    {"CommandModel":{"Command":"LiveStage,999"}},{"CommandModel":{"Command":"Item"},"ChoiceGroup":{"Group":1,"Number":2}},
    {"TextArea":{"Dialogue":"行かない。"},"ChoiceGroup":{"Group":1,"Number":1}},
    {"TextArea":{"Dialogue":"ただいま。"}},{"TextArea":{"Dialogue":"行かなかったけど。"},"ChoiceGroup":{"Group":1,"Number":1}},
    {"TextArea":{"Dialogue":"楽しかった。"},"ChoiceGroup":{"Group":1,"Number":2}},{"CommandModel":{"Command":"Item"}}]})");
  auto option = std::make_shared<AdvOption>();
  option->OnFinish = [] { ++finished; };
  Forget(KeepAsync(AdvUseCase::CreateAndPlayAsync("away", option, false)));
  // Plays and taps until the scene is the current one and its loading is over; an answer is
  // preferred to a plain tap.
  auto reaches = [](Scene scene) {
    return App::PlayUntil([&] {
      if (!InputBlocker::Instance().IsBlocking() && !Press("Answer")) Press("Touch");
      return SceneManager::Instance().IsCurrentScene(scene) && !SceneManager::Instance().IsLoadingScene();
    });
  };
  for (int i = 0; i < 40 && !Walks::Shows("うん"); ++i) {
    if (!InputBlocker::Instance().IsBlocking()) Press("Touch");
    App::Play(0.3);
  }
  Tap("\"うん\"");
  ASSERT_TRUE(reaches(Scene::Item));
  // Going to another screen is a break and not the end, so OnFinish has to wait.
  EXPECT_EQ(finished, 0);
  SceneManager::Instance().LoadScene(Scene::Adv);
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("ただいま。") || Walks::Shows("行かない。"); }));
  EXPECT_FALSE(Walks::Shows("行かない。")) << "the other answer";
  for (int i = 0; i < 9 && Walks::Shows("ただいま。"); ++i) {
    Press("Touch");
    App::Play(0.3);
  }
  EXPECT_TRUE(Walks::Shows("楽しかった。")) << "what was answered before the other screen";
  ASSERT_TRUE(reaches(Scene::Item)) << "with the last page";
  EXPECT_EQ(finished, 0);
  SceneManager::Instance().LoadScene(Scene::Adv);
  ASSERT_TRUE(App::PlayUntil([] { return finished == 1; })) << "it does not begin again";
  EXPECT_EQ(finished, 1);
  // A place kept beyond the end would let a later story begin from it.
  EXPECT_FALSE(Session::HasKey(SessionKey::AdvBookMarkModel));
}

// Puts a sample film where a script that names "dance" looks for it. value() throws if the sample
// is missing, so a test does not run on without its film.
static void PutDance() {
  auto stored = OvoSystem::Resource::LocalPath::Instance().ResourceDir() + ResourceManager::GetHashedMp4FileName("dance", false);
  Files::Write(stored, Files::Read("world/movies/M001.mp4").value());
}

TEST_F(StoryPlayer, AFilmBeforeAPageCanBePausedAndSkipped) {
  Open(Scene::Home);
  PutDance();
  Put("film", R"({"Pages":[{"Movie":{"FileName":"dance"},"TextArea":{"Dialogue":"すごかったね。"}}]})");
  Forget(KeepAsync(AdvUseCase::CreateAndPlayAsync("film", std::make_shared<AdvOption>(), false)));
  App::Play(3);
  Tap("MoviePlayer/Screen", 0.5);
  // The 300 s are played after the tap. A film that went on running would be over by then and the
  // line would show.
  Tap("MoviePlayer/Pause", 300);
  Shot("film");
  EXPECT_FALSE(Walks::Shows("すごかったね。"));
  Tap("MoviePlayer/Skip", 2);
  EXPECT_TRUE(Walks::Shows("すごかったね。"));
  GoOn();
}

TEST_F(StoryPlayer, MoviesAreWaitedForUntilTheyEndOrAreSkipped) {
  Open(Scene::Home);
  PutDance();
  // The first movie does not exist, and although it is blocking it must not hold the story up. The
  // second is waited for. The third loops behind a line, so it must not block, or the story would
  // never end.
  Put("dance", R"({"Pages":[{"InlineMovie":{"FileName":"missing","IsBlocking":true},"AutoMoveFrame":1},
    {"InlineMovie":{"FileName":"dance","IsBlocking":true},"AutoMoveFrame":1},
    {"InlineMovie":{"FileName":"dance","IsLoop":true},"TextArea":{"Dialogue":"まだ踊ってる。"}},{"TextArea":{"Dialogue":"おわり。"}}]})");
  for (bool isSkipped : {false, true}) {
    finished = ended = 0;
    Play("dance");
    App::Play(2);
    auto menu = ObjectWorld::Find<InlineMovieMenu>();
    ASSERT_TRUE(menu);
    Shot("movie");
    menu->OnPause(true);  // the game was left, and the movie waits
    App::Play(200);
    EXPECT_TRUE(menu->IsPausing());
    if (isSkipped) {
      auto skip = menu->Host().FindBelow("Skip");
      // Asks what a finger at the middle of Skip would meet. As long as the controls are hidden
      // that is the whole area, and touching it brings them out.
      auto touched = Pointer::HitTest(Pointer::ToPixel(skip->ToWorld(Vec3(skip->Bounds().Center())), skip));
      EXPECT_EQ(touched ? touched->name : "", "Whole") << "nobody skips with a button that is not shown";
      Press("Whole");
      App::Play(0.5);
      menu->Host().FindBelow("Skip")->GetBelow<Button>()->Press();
    } else menu->GetBelow<Toggle>()->Set(false);
    // After a skip the next line has to come within 1 s; otherwise the rest of the film may take
    // up to 300 s.
    EXPECT_TRUE(App::PlayUntil([] { return Walks::Shows("まだ踊ってる。"); }, isSkipped ? 1 : 300));
    GoOn();
    EXPECT_EQ(finished, 1);
  }
}
