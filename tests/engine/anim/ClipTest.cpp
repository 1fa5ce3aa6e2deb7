/*
 * Plays clips, timelines and state animators written as layout text and compares the moved objects
 * with values worked out from the keys. Time goes on in steps of 0.1, so five frames stand for
 * half a second. Events call the Receiver component, which adds words to the shared story; Told()
 * returns and empties it, so a check sees just what was told since the one before. A test can
 * leave an action in act for the next finish event to run.
 */
#include "engine/App.h"
#include "engine/anim/Clip.h"
#include "engine/core/Log.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Image.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string story;
std::string Told() { return std::exchange(story, {}); }
std::function<void()> act;

class Receiver : public Component {
  COMPONENT(Receiver, Component)
public:
  FIELD(speed, float) = 0;
  RECORD_END
  void Begin() { story += "begin "; }
  void Finish() {
    story += "finish ";
    // Emptied before it runs, so one action serves one finish. The action may destroy this
    // component, so nothing of it is touched afterwards.
    if (auto doing = std::exchange(act, nullptr)) doing();
  }
  Task<> LateAsync() {
    co_await NextFrame();
    story += "late ";
  }
  CALLABLE(Begin)
  CALLABLE(Finish)
  CALLABLE(LateAsync)
};

class ClipTest : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    // The story outlives a test, so what the one before left untold is dropped here.
    Told();
  }
  void TearDown() override { App::End(); }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) App::Frame(0.1);
  }
};

// Open lists its events out of order, yet they are expected at 0, 0.25 and 1. LateAsync tells its
// word a frame after it is called.
constexpr auto popup = R"(<template name="Popup"><Receiver/>
  <object name="Frame"><Image color="#ffffff"/></object>
  <ClipPlayer>
    <clips>
      <item name="Open" length="1">
        <tracks>
          <item at="Frame" set="scale" keys="0: 0 | 0.5: 1 OutQuad | 1: 2"/>
          <item at="Frame" set="position.y" keys="0: 10 | 1: 20"/>
          <item at="Frame" set="Image.color.a" keys="0: 0 | 1: 1"/>
          <item at="Frame" set="Graphic.raycastTarget" keys="0: false | 0.5: true"/>
          <item set="Receiver.speed" keys="0: 4 | 0.5: 8 Hold"/>
        </tracks>
        <events><item time="1" call="Finish"/><item time="0" call="Begin"/><item time="0.25" call="LateAsync"/></events>
      </item>
      <item name="Turn" loop="true"><tracks><item at="Frame" set="rotation" keys="0: 0 | 0.4: 360"/></tracks><events><item time="0.4" call="Begin"/></events></item>
    </clips>
  </ClipPlayer></template>)";

}

TEST_F(ClipTest, ClipsMoveWhatTheyNameAndCallTheirEvents) {
  auto root = Layouts::CreateFromText(popup);
  auto player = root->Get<ClipPlayer>();
  auto frame = root->FindChild("Frame");
  player->Play("Open");
  EXPECT_EQ(frame->Scale().x, 0);                        // before anything is drawn
  // At 0.5 of 1 the scale is at its middle key, y is half-way from 10 to 20, and the raycast flag
  // and the speed have just reached their second keys.
  Frames(5);
  EXPECT_FLOAT_EQ(frame->Scale().x, 1);
  EXPECT_EQ(frame->AnchoredPosition(), Vec3(0, 15));
  EXPECT_FLOAT_EQ(frame->Get<Image>()->GetAlpha(), 0.5f);
  EXPECT_TRUE(frame->Get<Image>()->IsRaycastTarget());
  EXPECT_EQ(root->Get<Receiver>()->speed, 8);
  EXPECT_EQ(Told(), "begin late ");
  EXPECT_TRUE(player->IsPlaying("Open"));
  player->SetTime(0, player->Length(0));                 // a tap jumps to the end
  Frames(1);
  EXPECT_EQ(frame->Scale().x, 2);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(Told(), "finish ");
  // Backwards from the end: five frames lead to 0.5 and scale 1, six more to a stop at 0. No event
  // is told on the way back.
  player->SetSpeed(0, -1);
  player->SetTime(0, player->Length(0));
  player->Play(0);
  Frames(5);
  EXPECT_FLOAT_EQ(frame->Scale().x, 1);
  Frames(6);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(frame->Scale().x, 0);
  EXPECT_EQ(Told(), "");
  player->SetSpeed(0, 1);

  act = [&] { player->Play(1); };                        // an event may play the next one
  player->Play(0);
  App::Frame(5);                                         // however slow the frame, none is left out
  EXPECT_EQ(Told(), "begin finish ");
  EXPECT_TRUE(player->IsPlaying("Turn"));
  // 0.6 is one turn of 0.4 and half of the next, so 180 degrees and one begin. The word late still
  // comes from Open: its coroutine was called within the slow frame and had to wait for the next
  // one.
  Frames(6);
  EXPECT_NEAR(frame->Rotation().z, 180, 1e-2);
  EXPECT_EQ(Told(), "late begin ");
  root->SetActive(false);
  EXPECT_FALSE(player->IsPlaying());
  // Works on an inactive object too: y is 10 + 0.25 * 10.
  player->Show(0, 0.25f);
  EXPECT_FLOAT_EQ(frame->AnchoredPosition().y, 12.5f);
  EXPECT_THROW(player->Play("Nothing"), std::out_of_range);
}

TEST_F(ClipTest, CopiesPlayForThemselves) {
  auto original = Layouts::CreateFromText(popup);
  auto copy = original->Clone();
  copy->Get<ClipPlayer>()->Play("Turn");
  Frames(1);
  EXPECT_FLOAT_EQ(copy->FindChild("Frame")->Rotation().z, 90);
  EXPECT_EQ(original->FindChild("Frame")->Rotation().z, 0);
  copy->Get<ClipPlayer>()->Play("Open");
  // Destroys the copy from within an event of its own player, which must then touch nothing of
  // itself.
  act = [&] { copy->DestroyNow(); };
  Frames(11);
  EXPECT_EQ(Told(), "begin late finish ");
}

TEST_F(ClipTest, MistakesAreNamed) {
  EXPECT_THROW(
    Layouts::CreateFromText(
      R"(<template name="T"><ClipPlayer><clips><item><tracks><item set="scale" keys="0: 1 | 0: 2"/></tracks></item></clips></ClipPlayer></template>)"),
    LayoutError);
  std::string errors;
  // Names that lead nowhere do not throw as the doubled key time above does; they are logged,
  // tracks before events, and the other parts are still looked at.
  LogListener listener([&](auto& entry) { errors += entry.message + "; "; });
  Layouts::CreateFromText(R"(<template name="T"><ClipPlayer playOnEnable="true"><clips><item name="C">
    <tracks><item at="Nowhere" set="scale" keys="0: 1"/><item set="Image.color" keys="0: 1"/></tracks><events><item call="Fly"/></events></item></clips></ClipPlayer></template>)");
  Frames(1);
  EXPECT_EQ(errors, "clip C: there is no scale at \"Nowhere\"; clip C: there is no Image.color at \"\"; clip C: nothing can Fly at \"\"; ");
}

TEST_F(ClipTest, TimelinesAreHeldAndTakenUp) {
  auto root = Layouts::CreateFromText(R"(<template name="T"><Receiver/><Timeline><clip length="1">
    <tracks><item set="position.x" keys="0: 0 | 1: 10"/></tracks><events><item time="0" call="Begin"/><item time="1" call="Finish"/></events></clip></Timeline></template>)");
  auto timeline = root->Get<Timeline>();
  // The timeline comes in as a parameter, which the coroutine keeps; a capture would be gone with
  // the temporary lambda at the first wait. Paused at once, it does not even tell the event at 0.
  Forget([](Timeline* line) -> Task<> {
    line->Play();
    line->Pause();
    co_await line->WaitEnd();
    story += "over ";
  }(timeline));
  Frames(3);
  EXPECT_EQ(Told(), "");
  timeline->Play();
  Frames(4);
  EXPECT_FLOAT_EQ(root->AnchoredPosition().x, 4);
  timeline->Pause();
  Frames(4);
  // Moves the object at once though the timeline is paused, and tells no event. From 0.8 three
  // frames pass the end, which also wakes the one who waits since before both pauses.
  timeline->SetTime(0.8f);
  EXPECT_FLOAT_EQ(root->AnchoredPosition().x, 8);
  EXPECT_EQ(Told(), "begin ");
  timeline->Play();
  Frames(3);
  EXPECT_EQ(Told(), "finish over ");
}

TEST_F(ClipTest, AnAnimatorIsAlwaysInAState) {
  auto root = Layouts::CreateFromText(R"(<template name="T"><Receiver/><StateAnimator><states>
    <item name="Appear" length="0.5" next="Wait"><tracks><item set="scale" keys="0: 0 | 0.5: 1"/></tracks><events><item time="0.5" call="Finish"/></events></item>
    <item name="Wait" loop="true"><tracks><item set="rotation" keys="0: 0 | 1: 100"/></tracks></item>
    <item name="scroll" layer="1" length="1"><tracks><item set="position.x" keys="0: 0 | 1: 10"/></tracks></item></states></StateAnimator></template>)");
  auto animator = root->Get<StateAnimator>();
  EXPECT_EQ(animator->StateName(), "Appear");
  Frames(4);
  EXPECT_FLOAT_EQ(animator->StatePart(), 0.8f);
  Frames(1);
  EXPECT_EQ(animator->StateHash(), StateAnimator::HashOf("Wait"));
  EXPECT_EQ(Told(), "finish ");
  // Wait has no length of its own and loops at its last key, 1. After 1.2 the rotation is 20
  // again, while StatePart goes on counting whole rounds.
  Frames(12);
  EXPECT_NEAR(root->Rotation().z, 20, 1e-3);
  EXPECT_NEAR(animator->StatePart(), 1.2f, 1e-5);
  // At speed 0 the state stays at the part it was started from, a quarter of the way to 10.
  animator->SetSpeed(0);
  animator->Play("scroll", 0.25f);
  Frames(2);
  EXPECT_FLOAT_EQ(root->AnchoredPosition().x, 2.5f);
}
