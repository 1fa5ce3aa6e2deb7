/*
 * Counts the living particles of systems made from layout text after a stretch of stepped time,
 * then compares drawn pictures to see that the seed decides the flight. Settings may change while
 * a system runs, so the first test goes on with one system through pausing, stopping, emitting by
 * hand and restarting.
 */
#include "engine/App.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/scene/Layout.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(Particles, AreEmittedAsTold) {
  App::Start({.stepped = true});
  auto make = [](const std::string& settings) {
    return Layouts::CreateFromText("<template name=\"P\"><ParticleSystem " + settings + "/></template>")->Get<ParticleSystem>();
  };
  // The count is what was emitted and still lives: rate 10 with lifetime 0.5 keeps 5. The bursts
  // give 10 in a round of 0.5, so 1.45 seconds hold three rounds and 30 particles.
  struct {
    const char* settings;
    float seconds;
    int count;
  } cases[] = {
    {R"(rate="10" lifetime="5")", 2, 20},
    {R"(rate="10" lifetime="5" startDelay="1")", 2, 10},
    {R"(rate="10" lifetime="0.5")", 2, 5},
    {R"(rate="10" lifetime="5" duration="1" loop="false")", 2, 10},
    {R"(rate="0" bursts="0: 8 | 0.4: 2" duration="0.5" lifetime="9")", 0.45f, 10},
    {R"(rate="0" bursts="0: 8 | 0.4: 2" duration="0.5" lifetime="9")", 1.45f, 30},
    {R"(rate="1000" lifetime="9" limit="50")", 1, 50},
    {R"(rate="10" playOnEnable="false")", 1, 0},
  };
  for (auto& item : cases) {
    auto system = make(item.settings);
    App::Play(item.seconds);
    EXPECT_NEAR(system->Count(), item.count, 1) << item.settings;
    system->Host().Destroy();
  }

  auto system = make(R"(rate="30" lifetime="1")");
  App::Play(2);
  system->rate = system->rate * 2;                 // changed while it runs
  App::Play(2);
  EXPECT_NEAR(system->Count(), 60, 2);
  system->Pause();
  App::Play(2);
  EXPECT_NEAR(system->Count(), 60, 2);
  system->Play();
  // Stops the emitting but lets the living fly on: of 60 that live for 1 second, half are left
  // after 0.5 and none after 1.1.
  ParticleSystem::StopAll(*ObjectWorld::Roots().front());
  App::Play(0.5);
  EXPECT_NEAR(system->Count(), 30, 2);
  App::Play(0.6);
  EXPECT_EQ(system->Count(), 0);
  system->Emit(7);
  EXPECT_EQ(system->Count(), 7);
  system->Restart();
  // Passes the time without a frame; 60 a second living for 1 second are 60 again.
  system->Advance(1.8f);
  EXPECT_NEAR(system->Count(), 60, 2);
  system->Host().SetActive(false);
  EXPECT_EQ(system->Count(), 0);
  App::End();
}

// The same chance gives the same picture; another one another.
TEST(Particles, FlyTheSameWayTwice) {
  std::vector<std::vector<uint8_t>> pictures;
  for (int seed : {3, 3, 4}) {
    App::Start({.stepped = true});
    ObjectWorld::SetScreenSize({100, 100});
    auto system = Object::Create("P")->Add<ParticleSystem>();
    system->seed = seed;
    system->Restart();
    system->spread = 360;
    system->gravity = 50;
    App::Play(0.5);
    pictures.push_back(Drawing::Capture(100, 100).pixels);
    App::End();
  }
  ObjectWorld::SetScreenSize({1136, 640});
  EXPECT_EQ(pictures[0], pictures[1]);
  EXPECT_NE(pictures[0], pictures[2]);
}
