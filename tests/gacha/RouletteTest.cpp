// The wheel stops on what the server has chosen, however it was set going.
#include "tests/support/AtScreen.h"
#include "gacha/roulette/BuffRoulette.h"

using namespace ovo::Gacha;

struct RouletteTest : AtScreen {
  // The wheel is hung under the root of an object in this scene, so the scene must be open first.
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
    bonus.SlotNum = 5;
    bonus.RouletteBonusIds = {1};
  }
  void Play(int32_t target) { Begin(BuffRouletteUseCase::PlayAsync(bonus, target, &ObjectWorld::FindObject("Item")->Root())); }
  void Begin(Task<> task) {
    // The task is kept in the fixture so that tests can ask later whether the screen has closed.
    screen = std::move(task);
    ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 20));
    App::Play(1);
  }
  // So many pixels in a thirtieth of a second.
  void Flick(float speed) {
    auto& fingers = program.GetWindow().Fingers();
    // The finger starts at the end it moves away from: four steps of 90 lead from 100 to 460, or
    // from 540 to 180. One frame passes between steps, so the speed can be measured.
    Vec2 at{400, speed > 0 ? 100.f : 540.f};
    fingers.Down(0, at);
    App::Frame(1 / 30.);
    for (int i = 0; i < 4; ++i) {
      at.y += speed;
      fingers.Move(0, at);
      App::Frame(1 / 30.);
    }
    fingers.Up(0, at);
    App::Frame(1 / 30.);
  }
  static BuffRouletteCarousel& Wheel() { return *ObjectWorld::Find<BuffRouletteCarousel>(); }
  // Works only after the wheel has landed, as the OK it taps belongs to what was won.
  void Close() {
    ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 5));
    Tap("ButtonGroup/OK", 1);
    Tap("Next", 1);
    EXPECT_TRUE(screen.IsDone());
  }
  static bool HasLanded() { return Walks::Shows("獲得しました"); }
  void ExpectLandedOn(int32_t buff) {
    ASSERT_TRUE(App::PlayUntil(HasLanded, 40));
    auto node = static_cast<BuffRouletteCarouselNode*>(Wheel().PickupNode());
    EXPECT_EQ(node->BuffId, buff);
    // The right node is not enough: it must also rest on the pointer, within one unit.
    EXPECT_NEAR(node->Host().WorldPosition().y, Wheel().TargetRect()->WorldPosition().y, 1);
    EXPECT_TRUE(Walks::Shows(BuffMaster::GetByPK(buff)->Name));
    Close();
    EXPECT_FALSE(ObjectWorld::Find<BuffRouletteManager>());
  }
  RouletteBonusInfoModel bonus;
  Task<> screen;
};

TEST_F(RouletteTest, StopsWhereItHasTo) {
  std::vector<int32_t> many;
  // The buffs 2 to 6, six times over.
  for (int i = 0; i < 30; ++i) many.push_back(i % 5 + 2);
  struct Case {
    std::vector<int32_t> lineup;
    int32_t target;
    size_t nodes;
    float flick;                                  // 0: by its button
    bool skips;
  };
  // A short lineup is repeated in whole rounds: 1 becomes 32, 5 becomes 40, 7 becomes 56, and 30
  // stays. The numbers fit doubling until it is long enough, where 28 is too few and 30 will do.
  // Targets that occur twice are allowed.
  for (auto& [lineup, target, nodes, flick, skips] :
    {Case{{3}, 3, 32, 0, false}, {{2, 3, 4, 5, 6}, 5, 40, 90, false}, {{2, 3, 4, 5, 6, 2, 3}, 6, 56, -90, true}, {many, 4, 30, 0, true}}) {
    SCOPED_TRACE(testing::PrintToString(lineup));
    bonus.GettableRouletteBonusIds = lineup;
    Play(target);
    EXPECT_EQ(Wheel().Nodes().size(), nodes);
    program.GetWindow().Press(Key::Escape);       // there is no way round it
    App::Play(0.5);
    if (flick != 0) Flick(flick);
    else Tap("Play");
    // Once it turns, by button or by finger, it cannot be started again.
    EXPECT_FALSE(Walks::Has("Paper/Play"));
    App::Play(0.5);
    if (skips) {
      Tap("Paper/Skip", 0.7);
      EXPECT_FALSE(Walks::Has("Paper/Skip"));
    }
    ASSERT_NO_FATAL_FAILURE(ExpectLandedOn(target));
  }
}

TEST_F(RouletteTest, ASlowHandOnlyTurnsItALittle) {
  bonus.GettableRouletteBonusIds = {2, 3, 4, 5, 6};
  Play(3);
  // 20 a frame against the 90 that sets it going: the wheel stays playable and nothing is won.
  Flick(20);
  App::Play(6);
  EXPECT_TRUE(Walks::Has("Paper/Play"));
  EXPECT_FALSE(HasLanded());
}

TEST_F(RouletteTest, CanBeLookedAtAndClosed) {
  bonus.GettableRouletteBonusIds = {2, 3, 4, 5, 6};
  Begin(BuffRouletteUseCase::PreviewAsync(bonus, &ObjectWorld::FindObject("Item")->Root()));
  EXPECT_FALSE(Walks::Has("Paper/Play"));
  Flick(90);
  App::Play(3);
  EXPECT_FALSE(screen.IsDone());
  // In a preview Escape does close the screen, and a strong flick before it wins nothing.
  program.GetWindow().Press(Key::Escape);
  App::Play(1);
  EXPECT_TRUE(screen.IsDone());
}

// A wheel that could never stop is not shown, but what was won is.
TEST_F(RouletteTest, NobodyIsCaughtByIt) {
  // Target 5 is in neither lineup, the empty one included, so the wheel is passed over and the
  // prize shown directly.
  for (auto& lineup : {std::vector<int32_t>{}, {2, 3}}) {
    bonus.GettableRouletteBonusIds = lineup;
    Play(5);
    EXPECT_FALSE(Walks::Has("Wheel"));
    ASSERT_TRUE(App::PlayUntil(HasLanded, 10));
    Close();
  }
  bonus.GettableRouletteBonusIds = {2, 3};
  // An unknown buff has no prize to show either, so Next comes without an OK before it.
  Play(777);                                      // nobody knows what that is
  Tap("Next", 1);
  EXPECT_TRUE(screen.IsDone());
}
