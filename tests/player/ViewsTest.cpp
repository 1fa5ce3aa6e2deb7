// The player's status and rewards as they are seen.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "engine/Walk.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/OvoColor.h"
#include "player/ItemMaster.h"
#include "player/LevelUp.h"
#include "player/LiveStageRecordModel.h"
#include "player/Player.h"
#include "player/Hooks.h"
#include "player/RewardPopups.h"
#include "player/StatusViews.h"
#include "player/Stepper.h"
#include <gtest/gtest.h>

// The markup is wrapped in a stretched template with a canvas, the theme and a backdrop, so a test
// writes just the parts it is about. What comes back is the root of that template, and the paths
// given to FindChild start there.
struct PlayerViewsTest : testing::Test, CardTables, Pictures {
  Engine::Object& Screen(const std::string& inside) {
    return *Engine::Layouts::CreateFromText(
      R"(<template name="Test" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/>)" + inside + "</template>");
  }
};

TEST_F(PlayerViewsTest, StaminaAndExperienceAreSeen) {
  // Level 2 needs 400 points and the player has 300, so the experience text has to read 300/400.
  UserLevelMaster::Provide({{.Level = 1}, {.Level = 2, .NecessaryExp = 400, .AccumulateExp = 400}});
  auto& player = Player::Instance();
  player.UserStatus.level = 1;
  player.UserStatus.exp = 300;
  player.CharismaRecoverySecond = 180;
  player.UserStatus.charisma = 30;
  player.UserStatus.maxCharisma = 100;
  // 70 points are short of 100 at 180 seconds apiece. That makes 12,600 seconds, or three and a
  // half hours, which the gauge shows as 03:30 beside its 30.
  player.UserStatus.charismaRecoveryTime = now;
  auto& screen = Screen(
    R"(<use template="Player/CharismaGauge" name="Gauge" anchor="top" position="-200,-60"/><use template="Player/CharismaGauge" name="Full" anchor="top" position="200,-60"/>
    <use template="Player/Exp" name="Exp" anchor="top" position="0,-140"/>)");
  auto gauge = screen.FindChild("Gauge")->Get<ovo::Component::CharismaGauge>();
  auto text = [&](const char* path) { return screen.FindChild(path)->Get<Engine::Text>()->GetText(); };
  gauge->Initialize();
  screen.FindChild("Exp")->Get<PlayerExpView>()->Render(PlayerExpModel());
  // Set after the first gauge was initialized, so only the one named Full starts above its
  // maximum, with 120 of 100. The first keeps the 30 it was initialized with, which the text check
  // below relies on.
  player.UserStatus.charisma = 120;
  screen.FindChild("Full")->Get<ovo::Component::CharismaGauge>()->Initialize();
  Engine::App::Play(0.5);
  EXPECT_EQ(text("Gauge/Current") + text("Gauge/Remaining/Time"), "3003:30");
  EXPECT_EQ(text("Exp/Text"), "300/400");
  Shot("status");
  Engine::App::Play(180, 1);                    // a point has come back
  EXPECT_EQ(text("Gauge/Current"), "31");
  // The amount comes off what the gauge shows, not off the 120 now in UserStatus: 31 - 20 = 11.
  gauge->RenderViewByStaminaConsumption(20);
  EXPECT_EQ(text("Gauge/Current"), "11");

  auto& records = Screen(R"(<object name="Clear"><Text/></object><object name="Combo"><Text/></object>
    <LiveStageRecordPresenter><recordTextList><item key="Clear">Clear</item><item key="Combo">Combo</item></recordTextList></LiveStageRecordPresenter>)");
  // Both numbers are measured against the 12 that follows the record. Clear reaches it and takes
  // the colour of a maximum; combo is one short with 11 and keeps the ordinary colour.
  records.Get<LiveStageRecordPresenter>()->Initialize({{.score = 1, .combo = 11, .clear = 12}, 12});
  auto clear = records.FindChild("Clear")->Get<Engine::Text>(), combo = records.FindChild("Combo")->Get<Engine::Text>();
  EXPECT_EQ(clear->GetText() + "/" + combo->GetText(), "12/11");
  EXPECT_EQ(clear->GetColor(), OvoColorExtension::ToColor(OvoColor::LiveStageRecordMax));
  EXPECT_EQ(combo->GetColor(), OvoColorExtension::ToColor(OvoColor::LiveStageRecordText));
}

TEST_F(PlayerViewsTest, AHeldStepperStopsWhereItIsLetGo) {
  auto stepper = Screen(R"(<use template="Player/Stepper" name="Stepper"/>)").FindChild("Stepper")->Get<ovo::Component::Stepper>();
  stepper->Initialize(1, 99, 1);
  Engine::App::Play(0.1);
  auto plus = stepper->Host().FindChild("Plus")->FindChild("Face/Icon");
  auto place = Engine::Pointer::ToPixel(Engine::Vec2(plus->ToWorld(plus->Bounds().Center())), plus);
  // Tells what the release itself adds. The value is read after the hold but before Up, so steps
  // made during the hold don't count.
  auto addedByLettingGo = [&](double seconds) {
    Engine::Pointer::Down(0, place);
    Engine::App::Play(seconds, 0.01);
    auto before = stepper->Value();
    Engine::Pointer::Up(0, place);
    return stepper->Value() - before;
  };
  // A short press takes its step when it ends. During a longer one the value runs by itself, and
  // the release must not add one more.
  EXPECT_EQ(addedByLettingGo(0.05), 1);
  EXPECT_EQ(addedByLettingGo(0.5), 0);
  // From 1 the short press led to 2, so a result above 5 means that the half second added at least
  // four steps.
  EXPECT_GT(stepper->Value(), 5);
  // A short press after a long one counts again, so nothing of the hold may be left over in the
  // stepper.
  EXPECT_EQ(addedByLettingGo(0.05), 1);
}

TEST_F(PlayerViewsTest, ANumberIsCorrectedAsItStands) {
  auto stepper = Screen(R"(<use template="Item/WideStepper" name="Stepper"/>)").FindChild("Stepper")->Get<ovo::Component::Stepper>();
  stepper->Initialize(1235, 9999, 1);
  auto field = stepper->Host().GetBelow<Engine::TextField>();
  EXPECT_EQ(field->GetText(), "1,235");
  // The inputs run one after the other on the same stepper. Commas, spaces and a plus sign are
  // accepted; "abc" is no number and leaves the 12 of the input before it; 99999 is cut to the
  // upper limit of 9999.
  for (auto [typed, value] : {std::pair("1,230", 1230), {" +12 ", 12}, {"abc", 12}, {"99999", 9999}}) {
    // The event is raised directly, so this checks how finished text is read, not the typing
    // itself.
    field->onEndEdit.Invoke(typed);
    EXPECT_EQ(stepper->Value(), value) << typed;
  }
  // The field doesn't keep what was typed but shows the corrected value with its comma.
  EXPECT_EQ(field->GetText(), "9,999");
}

TEST_F(PlayerViewsTest, RewardsStandInRows) {
  ItemMaster::Provide({{.ItemId = 3, .ItemName = "カリスマケーキ", .MaxNum = 99}});
  auto& screen = Screen(R"(<use template="Skin/Panel" size="520,360"><use template="Reward/List" name="List"/></use>
    <object name="Icons" anchor="top" position="0,-8" size="700,112"><HorizontalLayout spacing="20" alignment="MiddleCenter"/></object>)");
  using enum RewardType;
  // Item 3 stands here twice, with 2 and 1. The list is expected to have four rows for these five
  // rewards, so the two share a row.
  std::vector<RewardData> rewards{{Item, 3, 2}, {Card, 101, 1}, {Item, 3, 1}, {ZenithCoin, 0, 50}, {Money, 0, 1000}};
  screen.FindBelow("List")->Get<Popup::RewardItemList>()->SetView(rewards);
  std::vector<RewardData> told;
  // Keeps what the detail hook is asked for, by type of reward. Both entries of item 3 set the
  // same hook, which does no harm since the handlers are alike.
  for (auto& reward : rewards) Hooks::showRewardDetail[reward.Type] = [&](auto& asked) { told.push_back(asked); };
  for (auto& reward : rewards)
    Engine::Layouts::Create<RewardIconWithAmount>("Reward/IconWithAmount", screen.FindChild("Icons"))->SetData(reward, true);
  // Greyed out for the picture alone; no check below looks at it.
  screen.FindChild("Icons")->Children()[4]->Get<RewardIconWithAmount>()->SetGrayOut(true);
  Engine::App::Play(0.5);
  Shot("rewards");
  EXPECT_EQ(screen.FindBelow("Rows")->Children().size(), 4);
  EXPECT_EQ(screen.FindBelow("List")->Size().y, 230);

  // A tap tells of what stands there now.
  auto icon = screen.FindChild("Icons")->GetBelow<RewardIcon>();
  // The icon was made for item 3 and now gets the coins. The press must tell of the coins, and
  // just once, so data taken over at creation would fail here.
  icon->SetData(rewards[3]);
  icon->Get<Engine::Button>()->Press();
  EXPECT_EQ(told, std::vector{rewards[3]});
  // The hooks outlive this test but refer to its local vector, so they have to go before it does.
  AnyHook::ResetAll();
}

TEST_F(PlayerViewsTest, ALevelIsCelebrated) {
  // Levels 9 and 10 allow the same 20 friends, which is where the +0 further down comes from.
  UserLevelMaster::Provide({{.Level = 9, .MaxFriendNum = 20}, {.Level = 10, .MaxFriendNum = 20}, {.Level = 11}});
  auto& player = Player::Instance();
  player.UserStatus.level = 10;
  player.UserStatus.charisma = player.UserStatus.maxCharisma = 52;
  player.UserStatus.charismaRecoveryTime = now;
  Screen("");
  std::string order;
  LevelUpInfoModel before;
  // Only the state before the rise is handed over; the state after it is what Player holds by now.
  // The maximum goes from 50 to 52, hence +2.
  before.BeforeLevel = 9;
  before.BeforeCharisma = 12;
  before.BeforeMaxCharisma = 50;
  before.BeforeMaxFriend = 20;
  LevelUpUseCase::ShowPopup(before, [&] { order += "shown "; }, [&] { order += "closed"; });
  // At this moment the celebration is still running, and touches have to be blocked until the
  // popup can be used.
  Engine::App::Play(0.8);
  Shot("levelup");
  EXPECT_TRUE(InputBlocker::Instance().IsBlocking());
  Engine::App::Play(2);
  // The first callback has run by now, while the second has to wait for the OK button.
  EXPECT_EQ(order, "shown ");
  Shot("levelup-popup");
  EXPECT_TRUE(Engine::Walks::Shows("+2") && Engine::Walks::Shows("+0"));      // stamina, friends
  Engine::Walks::Tap(program, "OK");
  Engine::App::Play(1);
  EXPECT_EQ(order, "shown closed");
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
}

TEST_F(PlayerViewsTest, RewardsAreAnnouncedAndExplained) {
  // The row's Id is that of the item, and its text is expected in the item's detail as the way to
  // get it.
  SystemConfigMaster::Provide({{.Type = 8, .Id = 68, .Value = "ログインボーナスでもらえます。"}});
  ItemMaster::Provide({{.ItemId = 68, .ItemName = "無料オートチケット", .Description = "オートライブができます。", .MaxNum = 99}});
  Player::Instance().UserItemList = {{.itemId = 68, .itemNum = 1234}};
  Screen("");
  // With no rewards there is nothing to announce, so no popup may open.
  Engine::Forget(AchieveRewardPopupPresenter::ShowAchieveRewardPopup({}));
  Engine::App::Play(0.5);
  EXPECT_FALSE(Engine::ObjectWorld::Find<AcquiredRewardsPopup>());
  // The two sums of money are added up although the item stands between them: 100 + 50 gives ×150.
  Engine::Forget(AchieveRewardPopupPresenter::ShowAchieveRewardPopup(
    {{RewardType::Money, 0, 100}, {RewardType::Item, 68, 2}, {RewardType::Money, 0, 50}}));
  Engine::App::Play(1);
  Shot("received");
  EXPECT_TRUE(Engine::Walks::Shows("×150"));
  Engine::Walks::Tap(program, "Face/Icon");
  Engine::App::Play(1);
  Shot("detail");
  EXPECT_TRUE(Engine::Walks::Shows("1,234"));
  EXPECT_TRUE(Engine::Walks::Shows("ログインボーナスでもらえます。"));
  // The item was given no end date, and the detail has to say so in words instead of leaving the
  // place empty.
  EXPECT_EQ(Engine::ObjectWorld::Find<ItemDetailPopup>()->Host().FindBelow("Expiration")->FindChild("Date")->Get<Engine::Text>()->GetText(),
    "なし");
  // Two popups with an OK button are open now. The second button belongs to the detail, which lies
  // above the list of rewards.
  Engine::Walks::Tap(program, "OK#2");
  Engine::App::Play(1);
  EXPECT_FALSE(Engine::ObjectWorld::Find<ItemDetailPopup>());
}
