/*
 * Plays animation widgets under a clock that the tests step by hand with App::Play and App::Frame,
 * and compares what is seen at chosen moments with worked values. Most tests build a small layout
 * from text, start an animation, advance the time and then read positions, alphas or colours.
 * Callbacks are gathered in strings or counters, so that their order and number can be compared
 * too. They are handed over before the time moves on, since an early call would otherwise be
 * missed. Tolerances allow for a step that lands a little beside the wanted moment.
 */
#include "tests/support/AtLayout.h"
#include "engine/scene/graphics/Image.h"
#include "ui/widgets/AnimationUtility.h"
#include "ui/widgets/CrossFade.h"
#include "ui/widgets/Fades.h"
#include "ui/widgets/FrameTween.h"
#include "ui/widgets/TweenAnimators.h"
#include "ui/widgets/TweenExtension.h"

namespace {
constexpr double frame = 1 / 30.0;
struct Motion : AtLayout {
  // Gives the inner markup a root of 100 by 50 and takes T from that root, so T has to stand
  // directly in the inner text and not in a nested object. Inside these tests the name hides the
  // Make that comes with AtLayout.
  template<class T> T* Make(std::string_view inner, std::string_view place = "") {
    auto object =
      Layouts::CreateFromText("<template name=\"T\" size=\"100,50\" " + std::string(place) + ">" + std::string(inner) + "</template>");
    return object->Get<T>();
  }
};
}

TEST(EasingCurves, BeginAndEndAndCanRunBackwards) {
  for (int i = -1; i <= 31; ++i) {
    // The reverse curve is the same curve turned by half a circle: one minus its value at t is the
    // value of the type at 1 - t. For OutQuad at t = 0.1 the type gives 1 - 0.1 * 0.1 = 0.99 at
    // 0.9, so the reverse has to give 0.01.
    auto type = static_cast<EasingType>(i), reverse = EasingTypeExtension::GetReverse(type);
    EXPECT_NEAR(EasingTypeExtension::Calculate(type, 0), 0, 1e-5) << i;
    EXPECT_NEAR(EasingTypeExtension::Calculate(type, 1), 1, 1e-5) << i;
    for (float t : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f})
      EXPECT_NEAR(1 - EasingTypeExtension::Calculate(reverse, t), EasingTypeExtension::Calculate(type, 1 - t), 2e-3) << i << " at " << t;
  }
  struct Case {
    EasingType type;
    float t, value;
  };
  // Worked by the usual formulas: OutQuad is 1 - 0.5 * 0.5 = 0.75, OutBounce touches the bottom of
  // its second arc at 6/11, InOutExpo is 2^-5 / 2 = 0.015625, and InElastic dips to -(2^-5) * 0.5
  // before it rises. The number 31 gives t back unchanged.
  for (auto [type, t, value] : {Case{EasingType::OutQuad, 0.5f, 0.75f}, {EasingType::OutBack, 0.5f, 1.0876975f},
         {EasingType::OutBounce, 0.54545456f, 0.75f}, {EasingType::InOutQuad, 0.5f, 0.5f}, {EasingType::InOutExpo, 0.25f, 0.015625f},
         {EasingType::InElastic, 0.5f, -0.015625f}, {static_cast<EasingType>(31), 0.3f, 0.3f}})
    EXPECT_NEAR(EasingTypeExtension::Calculate(type, t), value, 1e-5) << NameOf(type);
}

// What each way of ending calls and leaves behind.
TEST_F(Motion, TweenersTellHowTheyEnded) {
  // One row is one run: the settings go into the markup, act is called about halfway through the
  // first pass, and log and x are what must be left five seconds later. An x of 50 stands for a
  // tween that stopped on its way.
  struct Case {
    const char* settings;
    void (*act)(TweenerBase&);
    const char* log;
    float x;
  };
  // The tween runs from 10 to 90, its end being the place where the host already stands. Skip
  // jumps to the end without telling OnFinish, while CompleteAnimation does tell it. Playing again
  // in the middle tells OnStart twice but OnFinish once. A Yoyo step is there and back, so four
  // loops make two steps and end at 10.
  for (auto& [settings, act, log, x] :
    {Case{"", [](TweenerBase&) {}, "start finish ", 90}, Case{"", [](TweenerBase& t) { t.CompleteAnimation(); }, "start finish ", 90},
      Case{"", [](TweenerBase& t) { t.KillAnimation(); }, "start ", 50}, Case{"", [](TweenerBase& t) { t.Skip(); }, "start ", 90},
      Case{"",
        [](TweenerBase& t) {
          // ResetValue puts the host back to 10, and the kill after it keeps the tween from moving
          // it away again.
          t.ResetValue();
          t.KillAnimation();
        },
        "start ", 10},
      Case{"", [](TweenerBase& t) { t.PauseAnimation(); }, "start ", 50},
      Case{"",
        [](TweenerBase& t) {
          t.PauseAnimation();
          // Waits longer than the half second still to run. Paused time does not count, so the
          // rest is played after the unpause.
          App::Play(1);
          t.UnpauseAnimation();
        },
        "start finish ", 90},
      Case{"", [](TweenerBase& t) { t.PlayAnimation(); }, "start start finish ", 90},
      Case{"toggleOnFinish=\"true\"",
        [](TweenerBase& t) {
          // The first run has to be over before the second play, because the direction is turned
          // at the finish. The second run then goes from 90 back to 10.
          App::Play(1);
          t.PlayAnimation();
        },
        "start finish start finish ", 10},
      Case{"isLoop=\"true\" loopNum=\"4\" loopType=\"Yoyo\"", [](TweenerBase&) {}, "start step step finish ", 10},
      Case{"isLoop=\"true\" loopNum=\"2\"", [](TweenerBase&) {}, "start step step finish ", 90},
      Case{"isLoop=\"true\" loopNum=\"3\" delaySec=\"0.5\" isEveryDelay=\"true\"",
        [](TweenerBase& t) {
          // With a delay before every loop, three loops take 3 * (0.5 + 1) = 4.5 seconds. About
          // 3.7 have passed here, so the tween still plays.
          App::Play(3.2);
          EXPECT_TRUE(t.IsPlaying());
        },
        "start step step step finish ", 90},
      Case{"isLoop=\"true\" loopNum=\"3\" delaySec=\"0.5\"",
        [](TweenerBase& t) {
          // With the delay just once, the loops take 0.5 + 3 = 3.5 seconds, so at the same 3.7 the
          // tween has ended.
          App::Play(3.2);
          EXPECT_FALSE(t.IsPlaying());
        },
        "start step step step finish ", 90},
      Case{"isLoop=\"true\"",
        [](TweenerBase& t) {
          // Without a loop number it goes on until it is killed. After about 3.5 seconds three
          // loops are told and the fourth is halfway, hence 50.
          App::Play(3);
          t.KillAnimation();
        },
        "start step step step ", 50}}) {
    auto tweener =
      Make<TweenerPosition>("<TweenerPosition StartValue=\"10,0\" durationSec=\"1\" " + std::string(settings) + "/>", "position=\"90,0\"");
    std::string heard;
    tweener->OnStart.Add([&] { heard += "start "; });
    tweener->OnFinish.Add([&] { heard += "finish "; });
    tweener->OnStepFinish.Add([&] { heard += "step "; });
    tweener->PlayAnimation();
    // Half a frame past the middle the host stands near 10 + 80 * 0.517 = 51.3, which is why the
    // stopped cases get a tolerance of 3.
    App::Play(0.5 + frame / 2, frame / 2);
    act(*tweener);
    float shown = tweener->Host().AnchoredPosition().x;
    // Outlasts whatever a running case still has to play, and shows that a stopped one stays where
    // it was.
    App::Play(5);
    EXPECT_EQ(heard, log) << settings;
    EXPECT_NEAR(tweener->Host().AnchoredPosition().x, x, x == 50 ? 3 : 0.01) << settings << " from " << shown;
    tweener->Host().DestroyNow();
  }
}

// A CanvasGroup takes the alpha in place of the Image beside it. With isIncludeChildren the alpha
// also reaches the images below, but passes over inactive objects.
TEST_F(Motion, OpacityGoesByTheStrongestPart) {
  auto root = Layouts::CreateFromText(R"(<template name="T"><Canvas/>
    <object name="Group"><CanvasGroup/><Image/><TweenerAlpha startValue="1" durationSec="1"/></object>
    <object name="All"><Image/><TweenerAlpha startValue="1" endValue="0" durationSec="1" isIncludeChildren="true"/>
      <object name="Seen"><Image/></object><object name="Unseen" active="false"><Image/></object></object>
    <object name="Again"><Image/><TweenerColor startValue="#ff0000" endValue="#0000ff" durationSec="1" isReplaySameAnimation="true"/></object>
    <object name="Eased"><Image/><TweenerAlphaWithEase startValue="0" endValue="1" durationSec="1" easeType="InCubic"/></object></template>)");
  for (auto tweener : root->GetAllBelow<TweenerBase>()) tweener->PlayAnimation();
  App::Play(0.5 + frame);
  auto alpha = [&](const char* path) { return root->FindChild(path)->Get<Image>()->GetColor().a; };
  EXPECT_NEAR(root->FindChild("Group")->Get<CanvasGroup>()->Alpha(), 0.22f, 0.03);         // the ordinary ease slows down
  EXPECT_EQ(alpha("Group"), 1);
  EXPECT_NEAR(alpha("All/Seen"), 0.22f, 0.03);
  EXPECT_EQ(alpha("All/Unseen"), 1);
  // InCubic gives 0.5 * 0.5 * 0.5 = 0.125 in the middle. The extra frame brings it to about 0.15,
  // still inside the tolerance.
  EXPECT_NEAR(alpha("Eased"), 0.125f, 0.03);
  App::Play(1);
  auto again = root->FindChild("Again")->Get<TweenerColor>();
  EXPECT_EQ(again->Get<Image>()->GetColor(), Color::Hex(0x0000ff));
  // With isReplaySameAnimation a second play starts from red again, although the image already
  // shows the end colour. One frame later red must therefore still be above 0.9.
  again->PlayAnimation();
  App::Frame(frame);
  EXPECT_GT(again->Get<Image>()->GetColor().r, 0.9f);
  App::Play(1.1);
  EXPECT_EQ(again->Get<Image>()->GetColor(), Color::Hex(0x0000ff));
}

// The counter is reached through a pointer, so it has to outlive the task. The caller declares it
// before the task for that reason.
static Task<> Skippable(Tween tween, int* skipped) {
  co_await TweenExtension::ToCanSkip(tween, [skipped] { ++*skipped; });
}

TEST_F(Motion, ATapSkips) {
  auto object = Object::Create("O");
  for (bool tap : {false, true}) {
    int skipped = 0;
    object->SetAnchoredPosition(Vec2{});
    auto wait = Skippable(Tween::Anchored(*object, {100, 0}, 1), &skipped);
    App::Play(0.3);
    // At 0.3 of one second a tap ends the wait at once and puts the object at 100. Without the tap
    // the tween ends by itself in the next second, and the callback is not called.
    if (tap) Tap();
    EXPECT_EQ(wait.IsDone(), tap);
    EXPECT_EQ(object->AnchoredPosition().x == 100, tap);
    App::Play(1);
    EXPECT_TRUE(wait.IsDone());
    EXPECT_EQ(skipped, tap);
  }
}

TEST_F(Motion, FrameTweensCountFrames) {
  // The nested object has a FrameTween of its own, so the outer one leaves its image alone: the
  // 0.7 set below must survive the whole show.
  auto tween =
    Make<FrameTween>("<Image/><object name=\"Own\"><Image/><FrameTween/></object><FrameTween startFrame=\"2\" startPosition=\"0,-100\"/>");
  auto image = tween->Get<Image>(), own = tween->Host().FindChild("Own")->Get<Image>();
  int shown = 0, hidden = 0;
  tween->OnShowFinish.Add([&] { ++shown; });
  tween->OnHideFinish.Add([&] { ++hidden; });
  EXPECT_EQ(image->Opacity(), 0);
  own->SetOpacity(0.7f);
  tween->StartTween();
  // Two frames pass for startFrame, and the first quarter is visible right after them. Then a
  // quarter is added per frame, so y goes -75, -50, -25, 0. OnShowFinish comes one frame after the
  // last quarter, not together with it.
  App::Play(2 * frame);
  for (float part : {0.25f, 0.5f, 0.75f, 1.f}) {
    EXPECT_NEAR(tween->Host().LocalPosition().y, -100 + 100 * part, 0.01);
    EXPECT_NEAR(image->Opacity(), part, 1e-4);
    EXPECT_EQ(shown, 0);
    App::Frame(frame);
  }
  EXPECT_EQ(shown, 1);
  EXPECT_EQ(own->Opacity(), 0.7f);

  tween->StartReverseTween();
  // The way out does not wait like the way in: two frames already cover three quarters of it. At
  // its end the host is switched off.
  App::Play(2 * frame);
  EXPECT_NEAR(tween->Host().LocalPosition().y, -75, 0.01);
  App::Play(2 * frame);
  EXPECT_EQ(hidden, 1);
  EXPECT_FALSE(tween->Host().IsActive());

  // The host was switched off by the hiding, so the tween is set up again before it replays.
  // Skipping then ends it in place and tells OnShowFinish once, which makes two in all.
  tween->Initialize();
  tween->ReplayTween();
  App::Frame(frame);
  tween->SkipTween();
  App::Play(1);
  EXPECT_EQ(shown, 2);
  EXPECT_EQ(tween->Host().LocalPosition().y, 0);
  EXPECT_EQ(image->Opacity(), 1);
}

TEST_F(Motion, ScreensSlideIn) {
  auto tween = Make<ovo::tween::Tween>("<Tween direction=\"Right\"/>", "position=\"40,30\"");
  // Hiding moves the screen far up to y = 10000 and does not switch it off. The start then puts it
  // at x = 568, half of the 1136 wide canvas, at its own height.
  tween->Hide();
  EXPECT_EQ(tween->Host().LocalPosition().y, 10000);
  tween->StartTween();
  EXPECT_EQ(tween->Host().LocalPosition(), Vec3(568, 30, 0));
  App::Play(0.2, 0.1);
  // The way is 568 - 40 = 528 long. After 0.2 seconds a quarter of it is left, so x is 40 + 132 =
  // 172.
  EXPECT_NEAR(tween->Host().LocalPosition().x, 40 + 528 * 0.25f, 0.1);
  EXPECT_FALSE(tween->DidFinish);
  App::Play(0.3, 0.1);
  EXPECT_EQ(tween->Host().LocalPosition(), Vec3(40, 30, 0));
  EXPECT_TRUE(tween->DidFinish);
}

TEST_F(Motion, PanelsFadeInAndOut) {
  using namespace ovo::Component::Animation;
  auto fade = Make<TweenFadeAnimator>(R"(<Image/><TweenerPosition/><TweenerAlpha/>
    <TweenFadeAnimator positionTween="T" alphaTween="T" startPosition="0,-50" durationSec="0.3"/>)");
  auto out = fade->PlayReverseFadeAsync();
  App::Frame(frame);
  // Starting the fade in while the fade out runs puts the panel at its start position at once. The
  // task that was overtaken must end too, or whoever awaits it would hang.
  auto in = fade->PlayFadeAsync();               // takes over
  EXPECT_EQ(fade->Host().AnchoredPosition().y, -50);
  App::Play(0.4);
  EXPECT_TRUE(in.IsDone() && out.IsDone());
  EXPECT_EQ(fade->Get<Image>()->GetAlpha(), 1);
  EXPECT_EQ(fade->Host().AnchoredPosition().y, 0);
  // Here true leaves the panel as a finished fade out would: transparent and at the start
  // position.
  fade->SkipAnimation(true);
  EXPECT_EQ(fade->Get<Image>()->GetAlpha(), 0);
  EXPECT_EQ(fade->Host().AnchoredPosition().y, -50);

  auto hover = Make<TweenHoverer>("<TweenHoverer/>", "position=\"5,7\"");
  // The hovering rises by 6 from y = 7 and is back after two seconds.
  App::Play(1, 0.1);
  EXPECT_NEAR(hover->Host().AnchoredPosition().y, 13, 0.5);
  App::Play(1, 0.1);
  EXPECT_NEAR(hover->Host().AnchoredPosition().y, 7, 0.5);

  auto target = Make<UIFader>("<Image/><UIFader PlayOnAwake=\"false\"/>");
  auto image = target->Get<Image>();
  std::string log;
  for (int tapAt : {-1, 0, 3}) {                  // frames after the start
    // The fade runs from -0.5 to 1.5, beyond what can be shown, and ends at an opacity of 1. A tap
    // index of -1 never matches, so that run ends by itself and reports "whole". Twenty rounds of
    // a thirtieth second outlast the 0.4 seconds.
    CanvasRendererExtension::FadeAlpha(
      *image, {-0.5f, 1.5f, 0.4f, *target, {}, [&](bool skipped) { log += skipped ? "cut " : "whole "; }}, true);
    for (int i = 0; i < 20; ++i)
      if (i == tapAt) Tap();
      else App::Frame(frame);
    EXPECT_EQ(image->Opacity(), 1);
  }
  EXPECT_EQ(log, "whole cut cut ");
  log.clear();
  // The first image is listed twice on purpose. With once the callback comes a single time,
  // without it once per entry, so three times and not two.
  std::vector<Ref<Graphic>> several{image, Make<UIFader>("<Image/><UIFader PlayOnAwake=\"false\"/>")->Get<Image>(), image};
  for (bool once : {true, false}) {
    CanvasRendererExtension::FadeAlphaEach(several, {1, 0, 0.2f, *target, [&] { log += "done "; }}, once);
    App::Play(1);
    EXPECT_EQ(several[1]->Opacity(), 0);
    log += "| ";
  }
  EXPECT_EQ(log, "done | done done done | ");
}

TEST_F(Motion, LevelGaugesFillLevelByLevel) {
  using namespace ovo::Component::Animation::AnimationUtility;
  static const ILevelMaster rows[] = {{6, 100, 500}, {7, 120, 620}};
  // A null row tells the animation that there are no more levels.
  auto row = [](int level) { return level == 6 || level == 7 ? &rows[level - 6] : nullptr; };
  std::vector<LevelGaugeAnimationProgress> seen;
  std::string levels;
  auto play = [&](int earned, int startExp) {
    seen.clear();
    levels.clear();
    auto task = PlayLevelGaugeAnimation(
      earned, 5, startExp, row, [&](auto& progress) { seen.push_back(progress); }, [&](int level) { levels += std::to_string(level); }, 1);
    double start = Time::Seconds();
    EXPECT_TRUE(App::PlayUntil([&] { return task.IsDone(); }, 5, 0.01));
    return Time::Seconds() - start;
  };
  // Level 6 begins at 500 - 100 = 400, so 430 shows a rate of 0.3. Adding 150 gives 580, which is
  // 80 into the 120 of the next row. That costs one second plus 80 / 120 of a second.
  EXPECT_NEAR(play(150, 430), 1 + 80 / 120.0, 0.05);
  EXPECT_EQ(levels, "6");
  EXPECT_NEAR(seen.front().Rate, 0.3f, 0.02);
  EXPECT_EQ(seen.back().Exp, 80);
  EXPECT_NEAR(seen.back().Rate, 80 / 120.f, 1e-4);
  EXPECT_EQ(seen.back().Level, 6);
  // Adding this to 430 does not fit into 32 bits, and the run must still end after the last row.
  // With nothing earned, progress is not reported even once.
  play(INT32_MAX, 430);                          // more than the last level needs
  EXPECT_EQ(levels, "67");
  play(0, 430);
  EXPECT_TRUE(seen.empty());
}

// Also when another picture comes before it has ended.
TEST_F(Motion, APictureGoesOverIntoAnother) {
  auto image = Make<RawImage>("<RawImage/>");
  MaterialRef own = std::make_shared<Material>("Grey");
  TextureRef before = Texture::White(), after = std::make_shared<Texture>(Picture(2, 2));
  // The fade lasts 0.5 seconds, so the first round breaks it off at 0.2 and the second lets it
  // end.
  for (double seconds : {0.2, 1.0}) {
    image->SetTexture(before);
    image->SetMaterial(own);
    auto fade = ovo::CrossFade::PlayAnimationAsync(image, after, 0.5f);
    App::Frame(0.01);
    EXPECT_EQ(image->GetTexture(), before);
    // While it fades, the old picture stays the texture and the new one is a second texture of a
    // material lent for the time.
    EXPECT_EQ(image->GetMaterial()->GetTexture("_Texture2"), after);
    App::PlayUntil([] { return false; }, seconds, frame);
    EXPECT_EQ(fade.IsDone(), seconds > 0.5);
    // Dropping the task destroys a fade that is still running. It must then leave the new picture
    // and the image's own material behind, just as a finished one does.
    fade = {};
    EXPECT_EQ(image->GetTexture(), after);
    EXPECT_EQ(image->GetMaterial(), own);
  }
}
