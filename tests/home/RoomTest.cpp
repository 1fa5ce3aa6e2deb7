// What the player makes of her home, and the parties to which she is invited there.
#include "tests/support/AtScreen.h"
#include "device/Hooks.h"
#include "engine/draw/Picture.h"
#include "home/Hooks.h"
#include "home/gifthall/GiftHallScene.h"
#include "net/messages/Home.h"
#include "server/HomePlan.h"

using namespace NetworkModel;

// Plays the choice of the home picture and the visit to a gift hall, comparing what the screen
// does with what the server keeps. The constructor gives the server a plan with three backgrounds
// and one illustration. Choice asks the server anew at each call, so a test can tell a mere
// selection on the screen from one that was stored by Decide. The last test needs no scene and
// checks a calculation only.
struct RoomTest : AtScreen {
  RoomTest() {
    Server::HomePlan plan;
    plan.backgrounds = {1, 2, 3};
    plan.illustrations = {101};
    Files::Write(directory + "/home.json", Json::Stringify(plan));
    // Replaced after the file has been written, as the base class had its server before this body
    // ran.
    server.content = Server::Content(directory + "/");
  }
  void Decide() {
    Tap("Decide", 2);
    EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
  }
  // Returns a copy, so a choice taken earlier can be compared with a later one. The reply must
  // contain backgroundInfo, as it is not tested here.
  CustomBackgroundInfoNetworkModel Choice() { return *Ask<ResHomeCustom>().backgroundInfo; }
};

TEST_F(RoomTest, TheHomeScreenShowsWhatWasDecided) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::HomeCustom));
  auto before = Choice();
  Tap("Images/\"背景\"");
  Tap("BackgroundList/Background#3");
  Tap("Switches/Speech");
  Shot("home-custom");
  EXPECT_EQ(Choice().charaInfo->backgroundId, before.charaInfo->backgroundId);          // nothing counts yet
  Decide();
  auto idol = *Choice().charaInfo;
  EXPECT_EQ(idol.backgroundId, 3);
  EXPECT_EQ(idol.showSpeech, !before.charaInfo->showSpeech);
  // The switch that was not touched keeps its value although the whole choice is sent.
  EXPECT_EQ(idol.showCover, before.charaInfo->showCover);

  SceneManager::Instance().LoadScene(Scene::HomeCustom);
  App::Play(2);
  Tap("Types/\"イラスト\"");
  EXPECT_TRUE(Walks::Shows("飾るものを選ぶと、ここに映ります"));
  EXPECT_FALSE(Walks::Find("Decide").Get<Button>()->IsInteractable());                  // there is nothing to decide
  Tap("IllustList/Illust");
  Decide();
  EXPECT_EQ(Choice().selectType, 2);
  EXPECT_EQ(Choice().illustInfo->illustId, 101);
  // Choosing an illustration does not erase the idol's background from the first visit.
  EXPECT_EQ(Choice().charaInfo->backgroundId, 3);
}

static Task<bool> Shared() { co_return true; }

TEST_F(RoomTest, APresentBringsThanksAndSomethingInReturn) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::HomeCustom));
  auto invitation = *Ask<ResHome>().giftHallEntryInfo;
  // Stops the test here if the halls are missing, before front() is used on the list.
  ASSERT_EQ(invitation.popupInfo->hallInfos.size(), 2u);
  auto hall = invitation.popupInfo->hallInfos.front().hallId;
  // The task is not awaited: the popup stays open until a hall is chosen, and the test itself has
  // to play the frames.
  Forget(Hooks::enterGiftHall(invitation));
  App::Play(1);
  Shot("gift-hall-entry");
  Tap("Halls/Hall#1", 3);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::GiftHall));
  Shot("gift-hall");

  // What is shared is the hall without its buttons; they are back at once.
  std::optional<Picture> shared;
  // Not a coroutine itself: it reads the picture during the call and returns the task of Shared,
  // which needs none of the references captured here.
  Hooks::share = [&](const std::string& message, const std::string& image) {
    EXPECT_TRUE(message.ends_with("#ポモロ"));
    EXPECT_TRUE(Walks::Find("Gift/Button").IsActive());
    shared = DecodePicture(Files::Read(image).value());
    return Shared();
  };
  Tap("Share", 1);
  // Stays empty if the hook was not called.
  ASSERT_TRUE(shared);
  EXPECT_GT(shared->width, shared->height);

  auto money = State<UserStatus>().money;
  Tap("Gift/Button", 1);
  Shot("gift-hall-price");
  Tap("PurchaseGiftPopup/No", 1);
  // Answering No costs nothing; after Yes the sum must be lower and the hall must count one
  // present.
  EXPECT_EQ(State<UserStatus>().money, money);
  Tap("Gift/Button", 1);
  Tap("PurchaseGiftPopup/Yes", 2.5);
  Shot("gift-hall-crackers");
  program.GetWindow().Press(Key::Escape);        // nobody leaves now: on to the present, and to her thanks
  App::Play(1);
  Shot("gift-hall-present");
  Tap("Screen", 1);
  EXPECT_TRUE(Walks::Shows("ありがとう"));
  Shot("gift-hall-thanks");
  Tap("Screen", 2);
  EXPECT_TRUE(Walks::Shows("お返しのプレゼントを受け取りました"));
  Tap("AcquiredRewardsPopup/\"OK\"", 2);
  EXPECT_LT(State<UserStatus>().money, money);
  EXPECT_EQ(Ask<ResGiftHallIndex>({.hallId = hall}).giftInfo->current, 1);
  EXPECT_TRUE(Walks::Find("Gift/Button").Get<Button>()->IsInteractable());
}

TEST(GiftHallEntry, ItsButtonsFitIntoTheirRow) {
  // The proportions are kept while shrinking: 300 to 195 takes 200 to 130, and 900 to 852 takes
  // 300 to 284. A picture that fits is not enlarged, and with 0 columns the size is returned
  // unchanged.
  for (auto [picture, columns, width, height] :
    {std::tuple(Vec2{300, 200}, 4, 195, 130), {Vec2{150, 100}, 4, 150, 100}, {Vec2{900, 300}, 1, 852, 284}, {Vec2{300, 200}, 0, 300, 200}})
    EXPECT_EQ(ovo::GiftHallEntryPopup::ButtonSize(picture, columns), (Vec2{float(width), float(height)}));
}
