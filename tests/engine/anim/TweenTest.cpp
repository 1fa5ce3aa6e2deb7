/*
 * Runs tweens on one object in steps of 0.1 and checks its position together with the callbacks
 * that were told. Most cases share Move(), a linear way to 10 in one second, so the position
 * equals the frames passed. Tell() makes a callback that writes a word into story, and Told()
 * returns and empties it. Further tests cover sequences, callbacks that change what is running,
 * finding tweens by target, rotations and the ease functions.
 */
#include "engine/anim/Tween.h"
#include "engine/App.h"
#include "engine/core/Log.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

class TweenTest : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    object = Object::Create("Object");
  }
  void TearDown() override {
    App::End();
    // Ending the app has to drop the tweens that still run, endless ones included.
    EXPECT_EQ(Tween::RunningCount(), 0);
  }
  float X() const { return object->AnchoredPosition().x; }
  std::string Told() { return std::exchange(story, {}); }
  std::function<void()> Tell(std::string word) {
    return [this, word] { (story += word) += ' '; };
  }
  // To 10 in ten frames.
  Tween Move() { return Tween::Anchored(*object, {10, 0}, 1).SetEase(Ease::Linear).OnComplete(Tell("end")).OnStep(Tell("step")); }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) App::Frame(0.1);
  }

  Ref<Object> object;
  std::string story;
};

Task<> Await(Tween tween, std::string* story) {
  // Tells left when the coroutine goes, whether it came to its end or was thrown away while
  // waiting.
  struct Left {
    std::string* story;
    ~Left() { *story += "left "; }
  } left{story};
  co_await tween;
  *story += "awaited ";
}

}

// What is done after some frames, then what was told and where the object stands at once and five frames later.
TEST_F(TweenTest, EveryWayOfRunningAndEnding) {
  struct Case {
    const char* name;
    std::function<void(Tween&)> settings;
    int frames;
    std::function<void(Tween&)> act;
    const char* told;
    float at;
    const char* later;
    float then;
  };
  auto none = [](Tween&) {};
  // The numbers follow from the time: a delay of 0.3 leaves 0.2 of 0.5, so 2. By speed, 1 means
  // units a second, so 0.5 seconds give 0.5. After 13 frames a second pass is at 3, which is 7
  // when it runs back and 13 when it builds on the first. Completing takes three incremental
  // passes to 30, an endless tween to the end of its pass. Completing tells end but no step.
  Case cases[] = {
    {"runs", none, 5, none, "", 5, "step end ", 10},
    {"completed half-way", none, 5,
      [](Tween& t) {
        t.Complete();
        // The second call finds the tween over and tells nothing.
        t.Complete();
      },
      "end ", 10, "", 10},
    {"completed before it began", none, 0, [](Tween& t) { t.Complete(); }, "end ", 10, "", 10},
    {"killed", none, 5,
      [](Tween& t) {
        t.Kill();
        // A killed tween cannot be brought back; the object stays where it was.
        t.Play();
        t.Complete();
        t.Restart();
      },
      "", 5, "", 5},
    {"paused and played on", none, 5,
      [this](Tween& t) {
        t.Pause();
        Frames(5);
        t.Play();
      },
      "", 5, "step end ", 10},
    {"restarted", none, 5, [](Tween& t) { t.Restart(); }, "", 0, "", 5},
    {"restarted when over", none, 10,
      [](Tween& t) {
        // Playing a finished tween changes nothing, while restarting takes it back to 0.
        t.Play();
        t.Restart();
      },
      "step end ", 0, "", 5},
    {"rewound", none, 5, [](Tween& t) { t.Rewind(); }, "", 0, "", 0},
    {"backwards", none, 3, [](Tween& t) { t.PlayBackwards(); }, "", 3, "end ", 0},
    {"backwards when over", none, 10, [](Tween& t) { t.PlayBackwards(); }, "step end ", 10, "", 5},
    {"delayed", [](Tween& t) { t.SetDelay(0.3f); }, 5, none, "", 2, "", 7},
    {"relative",
      [this](Tween& t) {
        // Moved after the tween was made, yet the way counts from 5 to 15, so the start is not
        // fixed when the tween is made.
        object->SetAnchoredPosition(Vec2{5, 0});
        t.SetRelative();
      },
      10, none, "step end ", 15, "", 15},
    {"by speed", [](Tween& t) { t = t.SetBySpeed(); }, 5, none, "", 0.5f, "", 1},
    {"repeats", [](Tween& t) { t.SetLoops(2); }, 13, none, "step ", 3, "", 8},
    {"to and fro", [](Tween& t) { t.SetLoops(2, LoopKind::Yoyo); }, 13, none, "step ", 7, "", 2},
    {"goes on and on", [](Tween& t) { t.SetLoops(2, LoopKind::Incremental); }, 13, none, "step ", 13, "", 18},
    {"completed while repeating", [](Tween& t) { t.SetLoops(3, LoopKind::Incremental); }, 13, [](Tween& t) { t.Complete(); }, "step end ",
      30, "", 30},
    {"endless", [](Tween& t) { t.SetLoops(-1); }, 35, none, "step step step ", 5, "step ", 0},
    {"endless completed", [](Tween& t) { t.SetLoops(-1); }, 13, [](Tween& t) { t.Complete(); }, "step end ", 10, "", 10},
    {"with a curve",
      [](Tween& t) {
        AnimationCurve c;
        // The curve goes to twice the way in the middle, so the object passes its goal and comes
        // back.
        AnimationCurve::FromText(c, "0,0 0.5,2 1,1");
        t.SetEase(c);
      },
      5, none, "", 20, "step end ", 10},
  };
  for (auto& item : cases) {
    SCOPED_TRACE(item.name);
    object->SetAnchoredPosition(Vec2{});
    auto tween = Move();
    item.settings(tween);
    Frames(item.frames);
    item.act(tween);
    EXPECT_EQ(Told(), item.told);
    EXPECT_NEAR(X(), item.at, 1e-4);
    Frames(5);
    EXPECT_EQ(Told(), item.later);
    EXPECT_NEAR(X(), item.then, 1e-4);
    // Cases such as the endless one still run here and would pull the object about in the next
    // case.
    tween.Kill();
    Told();
  }
}

TEST_F(TweenTest, SequencesRunTheirPartsInOrder) {
  // One pass lasts 2 seconds: the move takes 0 to 1 with the scaling beside it, the wait lasts to
  // 1.5 and the way back to 2. The word between is put in at 1.2 and moves nothing else.
  auto sequence = Tween::Sequence()
                    .OnComplete(Tell("end"))
                    .OnStep(Tell("step"))
                    .Append(Tell("first"))
                    .Append(Tween::Anchored(*object, {10, 0}, 1).SetEase(Ease::Linear).OnComplete(Tell("there")))
                    .Join(Tween::Scale(*object, 3, 0.5f).SetEase(Ease::Linear))
                    .Wait(0.5f)
                    .Append(Tween::Anchored(*object, {0, 0}, 0.5f).SetEase(Ease::Linear))
                    .Insert(1.2f, Tell("between"))
                    .SetLoops(2);
  Frames(5);
  EXPECT_NEAR(X(), 5, 1e-4);
  EXPECT_EQ(object->Scale().x, 3);
  EXPECT_EQ(Told(), "first ");
  // At 1.7 the way back has done 0.2 of 0.5, so 10 - 4 is left.
  Frames(12);
  EXPECT_NEAR(X(), 6, 1e-4);
  EXPECT_EQ(Told(), "there between ");
  Frames(9);                                        // the second pass
  EXPECT_NEAR(X(), 6, 1e-4);
  EXPECT_EQ(object->Scale().x, 3);
  EXPECT_EQ(Told(), "step first ");
  sequence.Complete();                              // to the end, without what lies between
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(Told(), "end ");
  sequence.Restart();
  EXPECT_EQ(object->Scale().x, 1);
  // Together 1.95 seconds: the way back has done nine tenths, which leaves 1.
  App::Frame(0.1);
  App::Frame(1.85);                                 // a slow frame skips nothing
  EXPECT_NEAR(X(), 1, 1e-4);
  EXPECT_EQ(Told(), "first there between ");
  sequence.Kill();

  // To and fro over the whole; one ease for all.
  object->SetAnchoredPosition(Vec2{});
  // The ease bends the time of the whole second. At 0.5 it gives 0.25, the middle of the first
  // part, so 5. After 1.3 the way back is at 0.7, which gives 0.49, so 9.8.
  Tween::Sequence()
    .Append(Tween::Anchored(*object, {10, 0}, 0.5f))
    .Append(Tween::Anchored(*object, {20, 0}, 0.5f))
    .SetEase(Ease::InQuad)
    .SetLoops(-1, LoopKind::Yoyo)
    .SetTarget(*object);
  Frames(5);
  EXPECT_NEAR(X(), 5, 1e-3);
  Frames(8);
  EXPECT_NEAR(X(), 9.8f, 1e-3);
}

TEST_F(TweenTest, CallbacksMayDoAnything) {
  // Replace themselves, start over, kill others, destroy the target.
  Tween first = Move(), second = Move();
  // The handler replaces itself while it runs and still uses its captures, so it must stay alive
  // until it returns. It kills the second tween in the very frame that would have ended it, so
  // that one tells neither step nor end.
  first.OnComplete([&] {
    Tell("one")();
    first.OnComplete(Tell("two"));
    first.Restart();
    second.Kill();
  });
  Forget(Await(first, &story));
  Forget(Await(second, &story));
  Frames(10);
  EXPECT_EQ(Told(), "step one awaited left ");
  Frames(1);
  EXPECT_EQ(Told(), "left ");                       // whoever awaits a killed one ends quietly
  Frames(9);
  EXPECT_EQ(Told(), "step two ");

  int errors = 0;
  LogListener listener([&](auto& entry) { errors += entry.level == LogLevel::Error; });
  // Twelve frames bring one error: a tween whose callback throws is ended instead of being called
  // again.
  Tween::Value(0, 1, 1, [](float) { throw std::runtime_error("broken"); });
  Move().OnComplete([this] {
    Tell("gone")();
    object->DestroyNow();
  });
  // Would end in the same frame as the one above, but its target is destroyed by then, so it tells
  // nothing.
  Move();
  Frames(12);
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(Told(), "step gone ");
  EXPECT_EQ(Tween::RunningCount(), 0);
}

TEST_F(TweenTest, TweensAreFoundByTheirTarget) {
  auto other = Object::Create("Other");
  // Unscaled, so it goes on while the time scale is 0.
  Move().SetUnscaled();
  Tween::Value(0, 1, 1, [](float) {}, other);
  EXPECT_TRUE(Tween::IsRunning(*object));
  Time::SetScale(0);
  object->SetActive(false);                         // neither stops it
  Frames(5);
  EXPECT_NEAR(X(), 5, 1e-4);
  Tween::KillAll(*object);
  EXPECT_FALSE(Tween::IsRunning(*object));
  EXPECT_TRUE(Tween::IsRunning(*other));
  // The scale holds for the whole program, so it is set back.
  Time::SetScale(1);
}

TEST_F(TweenTest, RotationsTurnAsTold) {
  // Fast takes the short way and counts past 360, while FastBeyond360 takes the numbers as they
  // stand and turns back through 180. The adding kinds treat the goal as a distance. An object
  // turned by 90 around z has its own y axis along the world's -x, so 40 around it comes out as
  // -40 in x.
  struct {
    Vec3 from, to;
    RotateMode mode;
    Vec3 half, end;
  } cases[] = {
    {{0, 0, 350}, {0, 0, 10}, RotateMode::Fast, {0, 0, 360}, {0, 0, 370}},
    {{0, 0, 350}, {0, 0, 10}, RotateMode::FastBeyond360, {0, 0, 180}, {0, 0, 10}},
    {{0, 0, 30}, {0, 0, 90}, RotateMode::LocalAxisAdd, {0, 0, 75}, {0, 0, 120}},
    {{0, 0, 90}, {0, 40, 0}, RotateMode::WorldAxisAdd, {0, 20, 90}, {0, 40, 90}},
    {{0, 0, 90}, {0, 40, 0}, RotateMode::LocalAxisAdd, {-20, 0, 90}, {-40, 0, 90}},
  };
  for (auto& item : cases) {
    object->SetRotation(item.from);
    Tween::Rotation(*object, item.to, 1, item.mode).SetEase(Ease::Linear);
    Frames(5);
    EXPECT_LT((object->Rotation() - item.half).Length(), 1e-3) << object->Rotation().ToText() << " half " << item.half.ToText();
    Frames(5);
    EXPECT_LT((object->Rotation() - item.end).Length(), 1e-3) << object->Rotation().ToText() << " end " << item.end.ToText();
  }
}

TEST(Ease, KindsBeginAtTheStartAndArrive) {
  for (int i = 0; i < 36; ++i) {
    EXPECT_NEAR(Evaluate(static_cast<Ease>(i), 0), 0, 1e-6) << i;
    EXPECT_NEAR(Evaluate(static_cast<Ease>(i), 1), 1, 1e-6) << i;
  }
  struct {
    Ease ease;
    // The numbers are part of the check, so putting a new kind between the others fails here.
    int number;
    float at, value;
  } cases[] = {{Ease::OutQuad, 6, 0.5f, 0.75f}, {Ease::OutBack, 27, 0.5f, 1.0876975f}, {Ease::InOutQuad, 7, 0.5f, 0.5f},
    {Ease::OutBounce, 30, 0.54545456f, 0.75f}, {Ease::InOutBack, 28, 0.25f, -0.0996818f}, {Ease::InOutFlash, 35, 0.5f, 0.5f},
    {Ease::InOutExpo, 19, 0.75f, 0.984375f}};
  for (auto& item : cases) {
    EXPECT_EQ(static_cast<int>(item.ease), item.number);
    EXPECT_NEAR(Evaluate(item.ease, item.at), item.value, 1e-5) << NameOf(item.ease);
  }
  AnimationCurve curve, again;
  ASSERT_TRUE(AnimationCurve::FromText(curve, "0,0,0,0  0.5,1,0,-2 1,0"));
  // The curve leaves 0 and arrives at 1 with level slopes, so the middle is 0.5. The -2 holds for
  // leaving the second key.
  EXPECT_NEAR(curve.Evaluate(0.25f), 0.5f, 1e-5);
  EXPECT_EQ(curve.Evaluate(-3), 0);
  ASSERT_TRUE(AnimationCurve::FromText(again, curve.ToText()));
  EXPECT_EQ(again, curve);
  // A time without a value, two keys at one time, a value that is no number, and one slope without
  // the other.
  for (auto wrong : {"1", "0,0 0,1", "0,x", "0,1,2"}) EXPECT_FALSE(AnimationCurve::FromText(again, wrong)) << wrong;
}
