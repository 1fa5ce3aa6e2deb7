/*
 * Checks strips of cards that move by finger, by call or by themselves, and the banners built on
 * them. Open makes a strip of numbered cards from markup and starts its carousel; the tests then
 * let time pass, drag or ask for a move, and compare the picked index with where that card stands
 * in the window. Ended moves and sounds are gathered as text, so their order and number are
 * checked together. The banner test sets the clock itself and replaces the loading of pictures.
 */
#include "ListFixture.h"
#include "foundation/Utility.h"
#include "ui/lists/BannerCarousel.h"

// Remembers whether the carousel has picked it, so a test can see that the node was told and not
// just that the index changed.
class TestCard : public CarouselNode {
  COMPONENT(TestCard, CarouselNode)
  RECORD_END
public:
  bool picked = false;
  void Pickup() override { picked = true; }
  void RemovePickup() override { picked = false; }
};

namespace {
// Finishes at once with an empty texture, so the banner test needs no image files.
Task<TextureRef> NoPicture() { co_return TextureRef{}; }

class Carousels : public ListTest {
protected:
  // Cards of 100 units on the strip; the target is the middle of the window.
  void Open(int count, int pickup, bool infinite, Carousel::MoveDir autoMove = Carousel::MoveDir::None,
    const char* settings = "moveFirst=\"false\"") {
    // The settings become attributes of the Carousel element. By default they turn moveFirst off,
    // so the picked card stands in place from the start; SlidesInWhenItIsFirstSeen passes none to
    // see it slide.
    root = Make(
      std::string(
        R"(<object name="Window" size="500,100"><object name="Strip" size="500,100"><Image/><HorizontalLayout alignment="MiddleCenter"/><Carousel targetRect="Target" )") +
      settings + R"(/></object><object name="Target"/></object>)");
    carousel = root->GetBelow<Carousel>();
    std::vector<CarouselNode*> made;
    for (int i = 0; i < count; ++i) {
      // The name is the card's index, from which Order reads the present order of the children.
      auto card = Object::Create(std::to_string(i));
      card->SetSizeDelta({100, 100});
      card->Add<Image>();
      made.push_back(card->Add<TestCard>());
      made.back()->Button = card->Add<Button>();
    }
    // Set before Initialize, because coming to rest for the first time is reported too.
    carousel->OnMoveEnd = [this](auto dir) { ends += std::to_string(static_cast<int>(dir)) + " "; };
    carousel->Initialize(made, pickup, infinite, autoMove);
  }
  std::string Order() const {
    std::string order;
    for (auto child : carousel->Host().Children()) order += child->name;
    return order;
  }
  // Distance from the middle of the window, 0 being the target. The node is found by its index,
  // which stays the same when the children are put in another order.
  float X(int node) const { return root->FindChild("Window")->ToLocal(carousel->Nodes()[size_t(node)]->Host().WorldPosition()).x; }
  Object* root = nullptr;
  Carousel* carousel = nullptr;
  std::string ends;
};
}

TEST_F(Carousels, AStripWithoutEndTurnsUnseen) {
  Open(5, 0, true, Carousel::MoveDir::Right);
  EXPECT_EQ(Order(), "34012");
  EXPECT_NEAR(X(0), 0, 0.01);                      // in place from the first picture on
  App::Play(0.2);
  EXPECT_EQ(ends, "-1 ");
  heard.clear();

  float strip = carousel->Host().LocalPosition().x;
  carousel->MovePickupAt(2);
  // Moving 3 and 4 to the end puts card 2 in the middle and would shift it from 200 to 0 at once.
  // The strip moves by 200 the other way, so nothing jumps and the slide starts from where the
  // card was.
  EXPECT_EQ(Order(), "01234");
  EXPECT_NEAR(carousel->Host().LocalPosition().x, strip + 200, 0.01);
  EXPECT_NEAR(X(2), 200, 0.01);                    // still where it was seen
  root->SetWorldPosition(root->WorldPosition() + Vec3{0, 10000, 0});      // a scene comes into view meanwhile
  App::Play(0.7);
  EXPECT_NEAR(X(2), 0, 0.01);
  EXPECT_EQ(heard, "se_006 ");
  EXPECT_TRUE(static_cast<TestCard*>(carousel->PickupNode())->picked);
  App::Play(4);                                    // and on by itself
  EXPECT_EQ(carousel->PickupIndex(), 3);
  carousel->MovePickup(Carousel::MoveDir::Left);
  App::Play(4.8);
  // The call to the left took it from 3 to 2. The carousel then goes on to 1 by itself, although
  // it was opened to turn right.
  EXPECT_EQ(carousel->PickupIndex(), 1);           // in the direction of the last change
  root->DestroyNow();

  Open(4, 0, true);
  // With an even number the two sides cannot be equal: one card stands before the picked one and
  // two after it.
  EXPECT_EQ(Order(), "3012");
  root->DestroyNow();
  Open(1, 0, true);                                // a single one comes to rest as well
  App::Play(0.3);
  Drag(*root->FindBelow("Window"), {180, 0}, 3);
  App::Play(3);
  EXPECT_NEAR(X(0), 0, 0.01);
}

TEST_F(Carousels, FollowsTheFinger) {
  Open(7, 0, false);
  App::Play(0.3);
  struct Step {
    const char* name;
    Vec2 way;
    int frames;
    bool rests;
    int pickup;
  };
  // Each step starts from the card where the one before ended. At 30 frames a second, -120 in 3
  // frames is 40 a frame and runs on from 1 to 4, while -80 over 20 frames moves by just one.
  for (auto& [name, way, frames, rests, pickup] :
    {Step{"out at the beginning", {150, 0}, 3, false, 0}, Step{"slowly, not half a card", {-45, 0}, 20, true, 0},
      Step{"slowly, to the next", {-80, 0}, 20, true, 1}, Step{"a flick runs on", {-120, 0}, 3, false, 4},
      Step{"across does nothing", {0, 60}, 4, true, 4}, Step{"a wild one ends at the last", {-400, 0}, 2, false, 6}}) {
    Pointer::Down(0, Pointer::ToPixel({0, 0}, root));
    for (int i = 1; i <= frames; ++i) {
      Pointer::Move(0, Pointer::ToPixel(way * (float(i) / float(frames)), root));
      App::Frame(1 / 30.0);
    }
    // Holding still before letting go takes the speed out of the drag, so the distance alone
    // decides.
    if (rests) App::Play(0.2);
    Pointer::Up(0, Pointer::ToPixel(way, root));
    App::Play(2.5);
    EXPECT_EQ(carousel->PickupIndex(), pickup) << name;
    EXPECT_NEAR(X(pickup), 0, 0.01) << name;
  }
  carousel->MovePickup(Carousel::MoveDir::Right);  // there is none
  EXPECT_EQ(carousel->PickupIndex(), 6);
  carousel->Nodes()[0]->Host().SetActive(false);
  // With card 0 hidden, the first that can be picked is card 1.
  carousel->MovePickup(Carousel::MoveDir::First);
  App::Play(0.6);
  EXPECT_EQ(carousel->PickupIndex(), 1);
  Click(carousel->Nodes()[2]->Host());
  App::Play(0.6);
  EXPECT_NEAR(X(2), 0, 0.01);
  for (auto& node : carousel->Nodes()) node->Host().SetActive(false);
  Drag(*root->FindBelow("Window"), {100, 0}, 3);   // nobody left to pick
  App::Play(1);
  // With all cards hidden the index stays where it was.
  EXPECT_EQ(carousel->PickupIndex(), 2);
}

TEST_F(Carousels, SlidesInWhenItIsFirstSeen) {
  Open(3, 1, false, Carousel::MoveDir::None, "");
  EXPECT_NEAR(X(1), 100, 0.01);
  App::Play(0.3);
  EXPECT_LT(X(1), 99);
  App::Play(0.4);
  EXPECT_NEAR(X(1), 0, 0.01);
}

TEST_F(Carousels, Banners) {
  using Orrery::Common::Utility::GetUnixTime;
  int64_t now = 1'790'000'000;
  Orrery::Common::Utility::SetUnixTime(now, now);
  std::vector<std::string> loads;
  Hooks::loadTexture = [&](std::string name, TextureOptions) {
    loads.push_back(std::move(name));
    return NoPicture();
  };
  auto root = Make(R"(<use template="Carousel/Banners" name="Banners"/>)");
  auto banners = root->GetBelow<BannerCarousel>(InactiveToo);
  std::vector<BannerCarouselModelRef> models;
  // The terms are 3:05:09, exactly one day, none, and two seconds; the ids 1 to 4 follow from the
  // position.
  for (auto left :
    {std::optional<int64_t>(3 * 3600 + 5 * 60 + 9), std::optional<int64_t>(86400), std::optional<int64_t>(), std::optional<int64_t>(2)}) {
    models.push_back(std::make_shared<BannerCarouselModel>());
    models.back()->Id = static_cast<int64_t>(models.size());
    models.back()->BannerImageName = "banner" + std::to_string(models.size());
    if (left) models.back()->EndTime = now + *left;
  }
  std::string elapsed, picked;
  bool over = false;
  auto ended = banners->OnElapsedTerm().Observe({[&](auto& model) { elapsed += std::to_string(model->Id) + " "; }, [&] { over = true; }});
  auto picks = banners->OnPickup().Subscribe([&](auto& model) { picked += std::to_string(model->Id) + " "; });
  Forget(banners->InitializeAsync(models, 99));    // unknown: the first
  auto large = root->FindBelow("Picked");
  auto time = [&] {
    auto text = large->FindBelow("Time");
    return text->IsActive() ? text->Get<Text>()->GetText() : "none";
  };
  auto arrows = [&] {
    return std::pair(root->FindBelow("Up")->Get<Graphic>()->IsEnabled(), root->FindBelow("Down")->Get<Graphic>()->IsEnabled());
  };
  EXPECT_EQ(time(), "<color=#ff00c0>残り03:05:09</color>");
  App::Play(0.3);
  EXPECT_EQ(arrows(), std::pair(false, true));
  banners->MovePickup(Carousel::MoveDir::Right);
  EXPECT_TRUE(time().ends_with("まで")) << time();
  banners->MovePickup(Carousel::MoveDir::Right);
  EXPECT_EQ(time(), "none");
  EXPECT_EQ(loads.back(), "banner3");
  banners->MovePickup(Carousel::MoveDir::Right);
  App::Play(1);
  EXPECT_EQ(arrows(), std::pair(true, false));
  // Banner 1, shown at the start, is not reported, although the subscription was made before
  // InitializeAsync.
  EXPECT_EQ(picked, "2 3 4 ");
  EXPECT_EQ(elapsed, "");
  App::Play(5);
  EXPECT_EQ(elapsed, "4 ");
  // Only banner 4 has run out, yet the stream completes with it, while banners 1 and 2 still have
  // time left.
  EXPECT_TRUE(over);
  // The countdown stops at zero and does not become negative, though more than four seconds have
  // passed since the end.
  EXPECT_EQ(time(), "<color=#ff00c0>残り00:00:00</color>");
}
