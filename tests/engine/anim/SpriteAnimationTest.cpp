/*
 * Plays a frame animation of two parts and checks where playback stands, which actions ran and
 * what is drawn. One step of Frames() is a thirtieth of a second, which is one frame of the
 * animation. Actions and the end write into story together with the frame they saw, so order and
 * place are checked at once; Told() empties it.
 */
#include "engine/anim/SpriteAnimation.h"
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

TextureRef Plain(uint8_t red, uint8_t green, uint8_t blue, int size = 4) {
  Picture picture(size, size, 4);
  for (int i = 0; i < size * size; ++i) {
    auto p = picture.pixels.data() + i * 4;
    p[0] = red;
    p[1] = green;
    p[2] = blue;
    p[3] = 255;
  }
  return std::make_shared<Texture>(std::move(picture));
}

class SpriteAnimationTest : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    // Frames go from 0 to 60, and the card moves 2 to the right in each. The badge hangs on the
    // card, 30 to its right, and is hidden before frame 30.
    root = Layouts::CreateFromText(R"(<template name="T"><SpriteAnimation playOnEnable="false"><animation frames="61"><parts>
      <item name="card" size="40,40" position="0: -100,0 | 60: 20,0"/>
      <item name="badge" parent="0" image="1" size="10,10" position="0: 30,0" visible="0: 0 | 30: 1 Hold"/></parts></animation></SpriteAnimation></template>)");
    player = root->Get<SpriteAnimation>();
    player->Finished().Add([this] { story += "finished "; });
  }
  void TearDown() override {
    App::End();
    ObjectWorld::SetScreenSize({1136, 640});
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) App::Frame(1 / 30.0);
  }
  std::function<void()> Tell(std::string word) {
    // The frame is read when the action runs, so a jump made by an earlier action shows.
    return [this, word] { story += word + "@" + std::to_string(int(player->Frame())) + " "; };
  }
  std::string Told() { return std::exchange(story, {}); }
  Object* root = nullptr;
  SpriteAnimation* player = nullptr;
  std::string story;
};

}

TEST_F(SpriteAnimationTest, PlaybackStopsWhereItIsTold) {
  Frames(3);
  EXPECT_EQ(player->Frame(), 0);
  player->Play();
  Frames(10);
  EXPECT_NEAR(player->Frame(), 10, 1e-3);
  player->SetFrame(61);                                  // outside
  // Had this gone to 0, the five frames below could not reach 12.
  player->SetFrame(-1);
  player->SetEndFrame(100);
  EXPECT_EQ(player->EndFrame(), 60);
  // While inactive the animation stands still but stays in play, so it goes on from 10 afterwards.
  root->SetActive(false);
  Frames(100);
  EXPECT_EQ(Told(), "");
  root->SetActive(true);
  player->SetEndFrame(12);
  Frames(5);
  EXPECT_EQ(player->Frame(), 12);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(Told(), "finished ");
  player->SetPlayOnEnable(true);
  player->SetLoop(true);
  root->SetActive(false);
  root->SetActive(true);
  EXPECT_EQ(player->Frame(), 0);
  // A round from 0 to 12 takes 13 frames, so after three rounds it is at 5. Looping tells no
  // finish.
  Frames(13 * 3 + 5);
  EXPECT_NEAR(player->Frame(), 5, 1e-2);
  EXPECT_EQ(Told(), "");
}

// However slow the frames are, each action runs once, at its own frame.
TEST_F(SpriteAnimationTest, ActionsRunWhenTheirFrameIsPassed) {
  for (double frame : {1 / 60.0, 1 / 30.0, 0.1, 1.0}) {
    SCOPED_TRACE(frame);
    player->ClearActions();
    // Actions of one frame run in the order they were added, so the pause is undone by the play
    // that follows.
    player->AddAction(12, [this] {
      Tell("pause")();
      player->Pause();
    });
    // the later one wins
    player->AddAction(12, [this] {
      Tell("play")();
      player->Play();
    });
    player->AddAction(0, Tell("begin"));
    player->AddAction(20, [this] {
      Tell("hold")();
      player->Pause();
    });
    player->AddAction(60, Tell("end"));
    player->SetFrame(0);
    player->Play();
    // Even a step of a whole second halts at exactly 20: hold pauses there and the rest of the
    // step is dropped.
    App::Play(1.1, frame);
    EXPECT_EQ(Told(), "begin@0 pause@12 play@12 hold@20 ");
    EXPECT_EQ(player->Frame(), 20);
    player->Play();
    App::Play(2.1, frame);
    EXPECT_EQ(Told(), "end@60 finished ");
  }
  // Jump back, add more, clear all, destroy.
  player->ClearActions();
  player->AddAction(10, [this] {
    Tell("loop")();
    player->SetFrame(5);
    // Added while frame 10 is being handled, so it waits until 10 is reached again.
    player->AddAction(10, [this] {
      Tell("last")();
      player->ClearActions();
    });
  });
  player->AddAction(10, Tell("also"));
  player->SetFrame(0);
  player->Play();
  Frames(16);
  // The action also still runs after the jump and therefore sees 5. In the second round last
  // clears the list, so the copy of it added in that round does not run.
  EXPECT_EQ(Told(), "loop@10 also@5 loop@10 also@5 last@5 ");
  player->AddAction(30, [this] {
    Tell("gone")();
    // Destroys the player while it goes through the actions of frame 30; those left, such as
    // never, must not run.
    root->DestroyNow();
  });
  player->AddAction(30, Tell("never"));
  App::Frame(2);
  EXPECT_EQ(Told(), "gone@30 ");
}

TEST_F(SpriteAnimationTest, PicturesCanBeReplaced) {
  ObjectWorld::SetScreenSize({200, 100});
  auto red = Plain(255, 0, 0), green = Plain(0, 255, 0), sheet = Plain(0, 0, 255, 8);
  auto at = [&](int x, int y) {
    auto picture = Drawing::Capture(200, 100);
    auto p = picture.pixels.data() + (size_t(y) * 200 + x) * 4;
    return std::string(p[0] > 99 ? "r" : "") + (p[1] > 99 ? "g" : "") + (p[2] > 99 ? "b" : "");
  };
  EXPECT_EQ(player->PartTexture(0), nullptr);
  // Goes by the image number and reaches the parts that use it, while SetPartTexture goes by the
  // part.
  player->SetImageTexture(0, red);
  player->SetPartTexture(1, green);
  EXPECT_EQ(player->PartTexture(0), red);
  player->SetFrame(50);
  EXPECT_EQ(at(100, 50), "r");                           // the card reaches from 80 to 120, the badge from 125 to 135
  EXPECT_EQ(at(130, 50), "g");
  // The card is now around 40 and the badge would reach from 65 to 75. ShowPart then overrules the
  // visible keys.
  player->SetFrame(20);
  EXPECT_EQ(at(70, 50), "");                             // the badge is not there yet
  player->ShowPart(1, true);
  EXPECT_EQ(at(70, 50), "g");
  player->SetPartTexture(0, sheet);
  player->SetPartRegion(0, {4, 4, 4, 4});
  EXPECT_EQ(at(40, 50), "b");
  player->SetPartTexture(0, nullptr);
  EXPECT_EQ(at(40, 50), "");
  player->SetShown(false);
  EXPECT_EQ(at(70, 50), "");
}
