/*
 * Checks how the player's state in memory is filled, changed and read: login, gains from replies,
 * recovery over time, levels, rewards, headers and honors. The fixture rebuilds the one shared
 * Player and provides small item and level tables, and each test then sets the status members it
 * needs and asks the models for what they show. Those models read the Player, the tables, the
 * saved values and the process-wide clock, so a test has to set these before it builds a model.
 * Hooks are shared in the same way and are reset by the tests that set them.
 */
#include "tests/support/CardTables.h"
#include "cards/CardAcquiredState.h"
#include "engine/files/Files.h"
#include "foundation/Timers.h"
#include "net/messages/Gacha.h"
#include "player/Gauges.h"
#include "player/HonorModel.h"
#include "player/IdolUserCardModel.h"
#include "player/ItemMaster.h"
#include "player/OwnResources.h"
#include "player/Player.h"
#include "player/Hooks.h"
#include "player/RewardData.h"
#include "player/UserLevel.h"
#include "storage/LocalPath.h"
#include <gtest/gtest.h>

using namespace NetworkModel;

struct PlayerTest : testing::Test, CardTables {
  PlayerTest() {
    // Rebuilding the object at its old address wipes what an earlier test left, while references
    // from Player::Instance() still point to the player. The member "player" is bound before this
    // body runs.
    std::destroy_at(&player);
    std::construct_at(&player);
    // Item 3 restores a share of the maximum, 50 percent, and item 4 a flat 50 points. Item 30 has
    // a category that does not count as consumable.
    ItemMaster::Provide(
      {{.ItemId = 3, .ItemName = "ケーキ", .MaxNum = 99, .ItemCategory = 1, .EffectType = 2, .EffectKind = 1, .Effect = 50},
        {.ItemId = 4, .ItemName = "あめ", .ItemCategory = 1, .EffectType = 2, .EffectKind = 2, .Effect = 50},
        {.ItemId = 30, .ItemCategory = 99, .EffectType = 2}});
    // AccumulateExp is the total at which a level begins and NecessaryExp the step from the level
    // before: 400 + 200 = 600 for level 3.
    UserLevelMaster::Provide(
      {{.Level = 1, .AccumulateExp = 0, .MaxFriendNum = 20}, {.Level = 2, .NecessaryExp = 400, .AccumulateExp = 400, .MaxFriendNum = 25},
        {.Level = 3, .NecessaryExp = 200, .AccumulateExp = 600, .MaxFriendNum = 30}});
  }
  // Done here and not at the end of a test, so that the paths are also dropped when a test stops
  // early.
  ~PlayerTest() override { OvoSystem::Resource::LocalPath::Reset(); }
  // Recovery is counted from charismaRecoveryTime, so secondsAgo is the time already spent
  // recovering; a negative value puts the start into the future.
  void SetCharisma(int64_t value, int64_t max, int64_t secondsAgo, int64_t perPoint = 180) {
    player.UserStatus.charisma = value;
    player.UserStatus.maxCharisma = max;
    player.UserStatus.charismaRecoveryTime = now - secondsAgo;
    player.CharismaRecoverySecond = perPoint;
  }
  Player& player = Player::Instance();
};

TEST_F(PlayerTest, LoginFillsEveryStore) {
  // Idols are taken only when their tables are here.
  char name[] = "/tmp/pomoro-player-XXXXXX";
  std::string directory = mkdtemp(name);
  auto ready = OvoSystem::Resource::LocalPath::Initialize(directory, "/none", "");
  while (!ready.IsDone()) Engine::Scheduler::FinishPool();
  // That the files exist is enough; their content is never a real table.
  for (auto& table : {CharacterMaster::fileName(), CompatibleMaster::fileName()})
    Engine::Files::Write(OvoSystem::Resource::LocalPath::Instance().MasterDir() + table, "x");
  // The sync below lists 5 in deleteFirstViewList, which has to remove this saved flag.
  SaveManager::SetBool({SaveKey::FirstViewFlag, 5}, true);
  player.RemainingAutoCount = 3;

  ResSyncOther sync;
  // coin is the total and freeCoin a part of it, so the paid coins expected below are 100 - 30 =
  // 70.
  sync.userStatus = UserStatus{.userId = 7, .userName = "あなた", .level = 2, .exp = 500, .coin = 100, .freeCoin = 30};
  sync.userCardIntimate = {{.cardGroupId = 70, .intimateGaugeList = {{.intimateGaugeId = 11, .intimatePoint = 4}}}};
  sync.userItemList = {{.itemId = 3, .itemNum = 5}};
  sync.userDressList = {{.dressId = 1, .num = 1}};
  sync.userStockCardList = {{104, 6}};
  sync.acquiredCardList = {{101, {}}};
  sync.userPointList = {{.id = 1, .ownNum = 8}};
  sync.userCardPotential = {{.cardGroupId = 70, .potentialList = {{.gaugeId = 1, .potential = 3}}}};
  // The reward of type 999 is unknown to the client and must be left out of the lineup instead of
  // stopping the login.
  sync.shopRewards = {{.rewardType = 2, .rewardId = 3}, {.rewardType = 999, .rewardId = 1}};
  sync.userHonorList = {{.honorId = 1}, {.honorId = 1}};
  sync.auraCharacterList = {{.characterId = 12, .cardKinds = 2}};
  sync.deleteFirstViewList = {5};
  player.Create(sync, std::nullopt);

  EXPECT_TRUE(player.IsLoggedIn);
  EXPECT_FALSE(SaveManager::HasKey({SaveKey::FirstViewFlag, 5}));
  // The sync sets no medley unit, yet the player must have one with three teams to work with.
  EXPECT_EQ(player.UserMedleyUnitList.at(0).teamList.size(), 3);
  EXPECT_TRUE(player.ShopLineup.IsLineup(RewardType::Item, 3));
  EXPECT_FALSE(player.ShopLineup.IsLineup(RewardType{999}, 1));
  EXPECT_EQ(Character::CharacterRepository::Instance().Get(12)->CardKinds, 2);
  // The count set before the login survives it; Create does not reset it.
  EXPECT_EQ(player.RemainingAutoCount, 3);
  // No unit is there yet, and asking for the battle unit is then an error rather than an empty
  // unit.
  EXPECT_THROW(player.GetBattleUnit(), std::logic_error);
  player.UserUnitList = {{}};
  // The card model finds out that it is in use by looking for its id, 7, in the player's units.
  player.UserUnitList[0].unitCardList = {{.userCardId = 7}};
  ovo::Idol::IdolUserCardModel listed(std::make_shared<UserCardModel>(Owned(7, 101, 1)));
  EXPECT_TRUE(listed.IsUseUnit && !listed.IsUseEventUnit);
  ovo::CardAcquiredStateModel known(101);
  EXPECT_TRUE(known.IsAcquired && known.CanEvolve && !known.IsAcquiredEvolved && known.HasStarRarity && !known.IsStarRarity);
  // The columns are type, id, owned number and maximum; -1 appears where there is no such number.
  // Honor 1 came twice in the sync and still counts once, and card 104 is counted from the stock
  // list, not from single cards.
  for (auto [type, id, owned, max] : {std::tuple(RewardType::Item, 3, 5, 99), {RewardType::ZenithCoin, 0, 100, -1},
         {RewardType::PaidCoin, 0, 70, -1}, {RewardType::Card, 104, 6, 999}, {RewardType::Card, 101, 0, -1}, {RewardType::Honor, 1, 1, -1},
         {RewardType::UserPoint, 1, 8, 0}, {RewardType::Money, 0, 0, 9999999}, {RewardType::Mail, 1, -1, -1}}) {
    EXPECT_EQ(RewardData(type, id, 1).GetCurrentNum(), owned) << Engine::NameOf(type);
    EXPECT_EQ(RewardData(type, id, 1).GetMaxNum(), max) << Engine::NameOf(type);
  }
  Engine::Files::DeleteDirectory(directory);
}

// What a reply brings are totals; parts of the status touch only their own members.
TEST_F(PlayerTest, GainsUpdateWhatTheyName) {
  player.UserStatus = {.userName = "あなた", .charisma = 5, .money = 10};
  player.UserItemList = {{.itemId = 3, .itemNum = 5}};
  player.UserDressList = {{.dressId = 1, .num = 1}};
  int told = 0;
  // Counts the notifications: one reply must tell its listeners once, with the new values already
  // in place.
  auto listening = player.OnUpdateUserStatus.Subscribe([&](auto& status) {
    ++told;
    EXPECT_EQ(status.money, 99);
  });
  Acquisition gains;
  gains.userStatus = {.money = 99, .coin = 5, .charisma = 5};
  gains.userCardList = {Owned(1, 101, 1)};
  // Item 3 ends at 7, not at 5 + 7 = 12, and item 4, not owned before, is added at the back of the
  // list.
  gains.userItemList = {{.itemId = 4, .itemNum = 1}, {.itemId = 3, .itemNum = 7}};
  gains.userDressList = {{.dressId = 1, .num = 2}, {.dressId = 9, .num = 1}};
  gains.userHonorList = {{.honorId = 4}};
  gains.userScenarios = {{100, 1}};
  size_t scenarios = 0;
  Hooks::updateScenarios = [&](auto& opened) { scenarios = opened.size(); };
  gains.ReceiveData();
  // The hook holds a reference to a local variable and outlives this test unless it is reset here.
  AnyHook::ResetAll();
  EXPECT_EQ(told, 1);
  EXPECT_EQ(scenarios, 1);
  EXPECT_EQ(player.UserStatus.userName, "あなた");
  EXPECT_EQ(player.GetItemNum(3), 7);
  EXPECT_EQ(player.UserItemList.back().itemId, 4);
  // Two numbers in one check: 2 of dress 1 and 1 of dress 9 make 21.
  EXPECT_EQ(player.GetDressNum(1) * 10 + player.GetDressNum(9), 21);
  EXPECT_EQ(player.GetHonorNum(4), 1);
  EXPECT_TRUE(ovo::UserCardModelService::GetUserCardModel(1));
  player.UpdateCp({.charisma = 1, .maxCharisma = 2, .charismaRecoveryTime = 3});
  // Money keeps its 99 while charisma becomes 1, so 99 * 10 + 1 = 991.
  EXPECT_EQ(player.UserStatus.money * 10 + player.UserStatus.charisma, 991);

  player.ConsumeResource(RewardType::Item, 3, 2);
  // Consuming something not owned leaves the number at 0 and never makes it negative. Money is not
  // touched by this call either, as the check below shows.
  player.ConsumeResource(RewardType::Item, 888, 2);
  player.ConsumeResource(RewardType::Money, 0, 2);
  EXPECT_EQ(player.GetItemNum(3), 5);
  EXPECT_EQ(player.GetItemNum(888), 0);
  EXPECT_EQ(player.UserStatus.money, 99);
}

TEST_F(PlayerTest, TicketsAndEventOpeningsCountByDay) {
  player.UserItemList = {{.itemId = 68, .itemNum = 1}, {.itemId = 69, .itemNum = 3}};
  player.RemainingAutoCount = 5;
  EXPECT_TRUE(player.IsUpdateAutoCount());
  // Playing by hand costs no ticket. Automatic play takes the free ticket first and turns to the
  // paid ones when that is gone, and both plays lower RemainingAutoCount, 5 to 3.
  player.ConsumeAutoTicket(LivePlayMode::Normal);
  EXPECT_EQ(player.GetItemNum(ItemID::FreeAutoTicket), 1);
  player.ConsumeAutoTicket(LivePlayMode::Auto);
  EXPECT_EQ(player.GetItemNum(ItemID::FreeAutoTicket) * 10 + player.GetItemNum(ItemID::PaidAutoTicket), 3);
  player.ConsumeAutoTicket(LivePlayMode::Auto);
  EXPECT_EQ(player.GetItemNum(ItemID::PaidAutoTicket), 2);
  EXPECT_EQ(player.RemainingAutoCount, 3);
  EXPECT_FALSE(player.IsUpdateAutoCount());
  // One day later the count is due for an update again.
  Orrery::Common::Utility::SetUnixTime(now + 86400, now);
  EXPECT_TRUE(player.IsUpdateAutoCount());

  // The rows depend on each other, because the end time seen last is remembered: the same end is
  // no longer new, a different one is. The last end lies before the clock, now + 86400, and so
  // never counts as a first view.
  for (auto [end, first] : {std::pair(now + 90000, true), {now + 90000, false}, {now + 100000, true}, {now, false}})
    EXPECT_EQ(player.IsEventFirstView(OpenEventType::Raid, end), first);
}

TEST_F(PlayerTest, StaminaComesBackWithTime) {
  struct Case {
    int64_t value, max, secondsAgo, perPoint, shown, rest;
  };
  // First row: 1000 / 300 gives 3 whole points, so 33 are shown, and 70 * 300 - 1000 = 20000
  // seconds are left. A value above the maximum is kept but shown as at most twice the maximum,
  // 200 for 250. A start in the future or zero seconds per point gives no recovery.
  for (auto& c : {Case{30, 100, 1000, 300, 33, 20000}, {120, 100, 0, 300, 120, 0}, {250, 100, 0, 300, 200, 0}, {30, 100, -60, 300, 30, 0},
         {30, 100, 999999, 300, 100, 0}, {30, 100, 1000, 0, 30, 0}, {0, 0, 5, 5, 0, 0}}) {
    SetCharisma(c.value, c.max, c.secondsAgo, c.perPoint);
    ovo::Component::StaminaGaugeModel gauge(GaugeType::Charisma, "CP", "");
    EXPECT_EQ(gauge.CurrentNum, c.shown) << c.value;
    EXPECT_EQ(gauge.RemainingSeconds, c.rest) << c.value;
    gauge.UpdateCurrentNumByRemainingSeconds(c.rest);            // the first tick changes nothing
    EXPECT_EQ(gauge.CurrentNum, c.shown) << c.value;
  }
  SetCharisma(30, 100, 1000, 300);
  // 20000 seconds are 5 hours, 33 minutes and 20 seconds; the text rounds up to the next full
  // minute.
  EXPECT_EQ(ovo::Component::StaminaGaugeModel(GaugeType::Charisma, "", "").GetRemainingTimeString(), "05:34");
  EXPECT_EQ(GaugeUtility::GetCurrentRecoveryPoint(std::nullopt), 0);

  // Spends count one after the other before the server has answered.
  SetCharisma(105, 100, 50);
  ovo::Component::StaminaGaugeModel gauge(GaugeType::Charisma, "", "");
  gauge.UpdateCurrentNumByStaminaConsumption(10);
  // The 50 seconds before the spend do not count, since the gauge was full. Recovery starts with
  // the spend: 5 missing points at 180 seconds each. Value and rest share one number, which works
  // while the rest stays below 10000.
  EXPECT_EQ(gauge.CurrentNum * 10000 + gauge.RemainingSeconds, 95 * 10000 + 5 * 180);
  gauge.UpdateCurrentNumByStaminaConsumption(10);
  EXPECT_EQ(gauge.CurrentNum * 10000 + gauge.RemainingSeconds, 85 * 10000 + 15 * 180);
  // 86 is more than the 85 left, so the spend is refused as a whole.
  gauge.UpdateCurrentNumByStaminaConsumption(86);
  EXPECT_EQ(gauge.CurrentNum, 85);
  Orrery::Common::Utility::SetUnixTime(now + 2341, now + 2341);
  // Rest and clock must agree: 2700 - 2341 = 359 seconds, and 2341 / 180 gives 13 whole points, 85
  // + 13 = 98.
  gauge.UpdateCurrentNumByRemainingSeconds(359);
  EXPECT_EQ(gauge.CurrentNum, 98);

  // SetCharisma counts from "now", so the clock has to go back there first.
  Orrery::Common::Utility::SetUnixTime(now, now);
  // The item gives 50 points at a maximum of 100, and twice the maximum is still allowed: 150 + 50
  // = 200 fits, 151 + 50 does not.
  for (auto [value, tooMuch] : {std::pair(150, false), {151, true}}) {
    SetCharisma(value, 100, 0);
    EXPECT_EQ(GaugeUtility::IsRecoveryPointMaxOverflow(CharismaGaugeModel(), *ItemMaster::GetByPK(3)), tooMuch);
  }
  SetCharisma(0, 75, 0);
  // Half of 75 is 37.5 and is rounded down; the flat item below ignores the maximum.
  EXPECT_EQ(ItemMaster::GetByPK(3)->GetItemRecoveryPoint(CharismaGaugeModel()), 37);
  EXPECT_EQ(ItemMaster::GetByPK(4)->GetItemRecoveryPoint(CharismaGaugeModel()), 50);
  EXPECT_FALSE(ItemMaster::GetByPK(30)->IsConsumeItem());
  ItemIDExtension::SaveItemUseNum(ItemID::MedleyPointBoost, 4);
  EXPECT_EQ(SaveManager::GetInt("ItemUseNumMedleyPointBoost", 0), 4);
}

// Whatever a server sends, no sum leaves the range of its numbers.
TEST_F(PlayerTest, AbsurdNumbersDoNoHarm) {
  // Five nested loops over these four numbers give 1024 combinations, each with its own clock.
  // Calls without an expectation only have to return.
  constexpr int64_t numbers[] = {INT64_MIN, -1, 1, INT64_MAX};
  for (auto clock : numbers)
    for (auto point : numbers)
      for (auto most : numbers)
        for (auto since : numbers)
          for (auto perPoint : numbers) {
            Orrery::Common::Utility::SetUnixTime(clock, clock);
            IGaugeModel gauge{GaugeType::Charisma, point, most, most, since, perPoint};
            GaugeUtility::IsRecoveryPointMaxOverflow(gauge, *ItemMaster::GetByPK(3));
            // The remaining time may never be negative, even when an absurd amount has just been
            // spent.
            EXPECT_GE(GaugeUtility::GetRestRecoveryTime(GaugeUtility::Spend(gauge, since)), 0);
            EndTimeTimer(since, {}).StartTimer();
          }
  for (auto level : {INT64_MIN, int64_t{1}, INT64_MAX})
    for (auto exp : numbers) {
      player.UserStatus.level = level;
      player.UserStatus.exp = player.UserStatus.subExp = exp;
      EXPECT_GE(PlayerExpModel().Progress(), 0);
      UserLevelMaster::CalculateNextExp(level, exp);
      UserLevelMaster::GetRateForNextLevel(level, exp, exp);
    }
  // The sum stops at the largest number instead of wrapping round to a negative one.
  EXPECT_EQ(MergeRewards({{RewardType::Money, 0, INT64_MAX}, {RewardType::Money, 0, 5}})[0].Num, INT64_MAX);
}

TEST_F(PlayerTest, ExperienceFillsTheLevel) {
  struct Case {
    int64_t level, exp, subExp;
    const char* text;
    int64_t missing;
    float rate;
  };
  // Level 2 begins at 400, so 450 shows as 50 of 200 with 150 missing. At the last level, and for
  // a level beyond the table, subExp is shown against the last step and nothing is missing. The
  // rates are exact in binary, which allows comparing with EXPECT_EQ.
  for (auto& c : {Case{1, 300, 0, "300/400", 100, 0.75f}, {2, 450, 0, "50/200", 150, 0.25f}, {3, 900, 50, "50/200", 0, 0.25f},
         {9, 900, 50, "50/200", 0, 0.25f}}) {
    player.UserStatus.level = c.level;
    player.UserStatus.exp = c.exp;
    player.UserStatus.subExp = c.subExp;
    EXPECT_EQ(PlayerExpModel().GetExpString(), c.text);
    EXPECT_EQ(PlayerExpModel().Progress(), c.rate);
    EXPECT_EQ(UserLevelMaster::CalculateNextExp(c.level, c.exp), c.missing);
    EXPECT_EQ(UserLevelMaster::GetRateForNextLevel(c.level, c.exp, c.subExp), c.rate);
  }
  UserLevelMaster::Provide({});
  // Without a table the step is 0, and the text must still come out.
  EXPECT_EQ(PlayerExpModel().GetExpString(), "50/0");
}

TEST_F(PlayerTest, RewardsTellWhatTheyAre) {
  // The name and the large icon of this type come from the hook, whereas its small icon is a fixed
  // file.
  Hooks::rewardLook[RewardType::Music] = [](auto id) { return Hooks::RewardLook{"歌" + std::to_string(id), "jacket.jpg"}; };
  struct Case {
    RewardType type;
    int64_t id;
    const char* name;
    const char* icon;
    const char* miniIcon;
  };
  // A card's id is padded to five digits in its file name. An id missing from the table falls back
  // to the type's name and the default icons, and an unknown type has an empty name.
  for (auto& c : {Case{RewardType::Card, 101, "カード101", "card_chara_face_00101.jpg", "icon_default_s.png"},
         {RewardType::Card, 999, "カード", "icon_default.jpg", "icon_default_s.png"},
         {RewardType::Money, 0, "マネー", "icon_gold.jpg", "icon_gold_s.png"},
         {RewardType::Episode, 1, "エピソード", "icon_episode.png", "icon_episode.png"},
         {RewardType::Music, 2, "歌2", "jacket.jpg", "icon_music.png"}, {RewardType{99}, 0, "", "icon_default.jpg", "icon_default_s.png"},
         {RewardType::AuraLvBonus, 0, "", "icon_default.jpg", "icon_default_s.png"},
         {RewardType::Illust, 0, "マイページイラスト", "icon_illust.png", "icon_illust.png"}}) {
    RewardData reward(c.type, c.id, 1);
    EXPECT_EQ(reward.Name(), c.name);
    EXPECT_EQ(reward.IconFileName(), c.icon);
    EXPECT_EQ(reward.MiniIconFileName(), c.miniIcon);
  }
  AnyHook::ResetAll();
  using enum RewardType;
  // Equal type and id are added up, 2 + 1 = 3 for item 3, while paid and other coins stay apart.
  // The result follows its own order, not the input's: item 4 goes before item 3.
  EXPECT_EQ(MergeAndOrderRewards(
              {{Item, 3, 2}, {Music, 5, 1}, {Item, 3, 1}, {PaidCoin, 0, 10}, {ZenithCoin, 0, 50}, {Item, 4, 9}, {Money, 0, 1000}}),
    (std::vector<RewardData>{{Music, 5, 1}, {ZenithCoin, 0, 50}, {Item, 4, 9}, {Item, 3, 3}, {Money, 0, 1000}, {PaidCoin, 0, 10}}));
}

TEST_F(PlayerTest, HeadersShowCoinAsOne) {
  using namespace ovo::Component;
  // Type 9 and type 18 are two kinds of coin that the header shows as one number, 120 + 30 = 150.
  // Item 6 is hidden, so it is left out even though the header asks for it.
  OwnResourcesModel own({{.type = 9, .amount = 120}, {.type = 18, .amount = 30}, {.type = 2, .id = 5, .amount = 2},
    {.type = 2, .id = 6, .amount = 1, .hidden = true}});
  std::vector<ResourceKey> shown{{RewardType::ZenithCoin, 0}, {RewardType::Item, 5}, {RewardType::Item, 6}};
  OwnResourceViewModel header(own, shown);
  EXPECT_EQ(header.MainResourceModel->Num, 150);
  EXPECT_EQ(header.PaidCoinOwnNum, 30);
  EXPECT_EQ(header.OtherResourceModelList.size(), 1);
  EXPECT_FALSE(own.GetResource(RewardType::Item, {}));
  int64_t told = 0;
  auto listening = own.OnUpdateCoinResource.Subscribe([&](auto& coin) { told = coin.Merged(); });
  own.UpdateCoinResource({.Paid = 40, .Free = 100});
  EXPECT_EQ(told, 140);
  // With false the paid coins are left out, so 100 comes back and not the merged 140.
  EXPECT_EQ(own.GetResourceNum(RewardType::ZenithCoin, {}, false), 100);
  EXPECT_FALSE(OwnResourceViewModel(own, {{RewardType::Money, 0}}).MainResourceModel);

  AddSubModel number(1, 99, 1, 1);
  // A long tap speeds up: nine steps of 1 and, from the tenth count on, six of 10 make 1 + 9 + 60
  // = 70.
  for (int count = 1; count <= 15; ++count) number.AddForLongTap(1, count);
  EXPECT_EQ(number.CurrentValue, 70);
  number.Update(999999);
  EXPECT_TRUE(number.CurrentValue == 99 && number.IsMaxValue());
  AddSubModel fives(0, 999, 0, 5);
  // With a step of 5 the change to the tenfold step comes at a count of 50: 5 + 50 = 55.
  fives.AddForLongTap(5, 49);
  fives.AddForLongTap(5, 50);
  EXPECT_EQ(fives.CurrentValue, 55);
}

TEST_F(PlayerTest, HonorsAreListedAndWorn) {
  HonorMaster::Provide({{.HonorId = 3, .Category = 2, .HonorName = "第{0}回 {1}位", .EventNum = 8, .HonorDecoId = 1, .SortOrder = 2},
    {.HonorId = 1, .Category = 1, .HonorName = "はじめの一歩", .SecretFlg = 1, .SortOrder = 1},
    {.HonorId = 2, .Category = 1, .HonorName = "{5}", .SortOrder = 1}, {.HonorId = 4, .Category = 3, .SortOrder = 3}});
  // Both rows share one id; the rank decides between them, and rank 12 falls into 11 to 100.
  HonorDecoMaster::Provide(
    {{.HonorDecoId = 1, .UpperRank = 1, .LowerRank = 10, .Rarity = 9}, {.HonorDecoId = 1, .UpperRank = 11, .LowerRank = 100, .Rarity = 5}});
  ResHonorMain reply;
  reply.userHonorList.resize(2);
  reply.userHonorList[0].honorId = 3;
  reply.userHonorList[0].rank = 12;
  reply.userHonorList[0].isNew = true;
  reply.userHonorList[1].honorId = 2;
  reply.setHonorIdList = {2, 3};
  HonorModel model(reply);
  // Writes the list as text: "-" marks a locked honor and "*" one that is worn.
  auto ids = [&] {
    std::string text;
    for (auto& cell : model.CurrentHonorList)
      text += std::to_string(cell->Data.HonorId) + (cell->IsLocked ? "-" : cell->HonorSlotType ? "*" : "");
    return text;
  };
  // Honor 1 is not owned but is listed as locked, while honor 4, also not owned, does not appear.
  EXPECT_EQ(ids(), "1-2*3*");
  EXPECT_TRUE(model.HasEquippedSubHonor());
  EXPECT_EQ(model.UserOwnedHonorNum, 2);
  EXPECT_EQ(model.EquipmentHonor[1].HonorName(), "第8回 12位");
  EXPECT_EQ(model.EquipmentHonor[1].DecoMaster()->Rarity, 5);
  EXPECT_EQ(model.EquipmentHonor[0].HonorName(), "{5}");        // a damaged text stands as it is
  model.UpdateCurrentSelectHonor(2);
  model.UpdateHonorList(HonorFilterType::Event);
  // Only honor 3 passes this filter, so the selected index has to be 0 in the shorter list.
  EXPECT_EQ(ids() + std::to_string(model.CurrentSelectNodeIndex), "3*0");
  model.UpdateHonorList(HonorFilterType::Mission);
  // The earlier selection is not in this list, so the first cell is selected, although it is
  // locked.
  EXPECT_EQ(model.CurrentSelectHonor->Data.HonorId, 1);
  HonorLoadParameter opened(HonorSlotType::Sub, 2, HonorFilterType::Mission);
  EXPECT_EQ(HonorModel(reply, &opened).CurrentSelectHonor->Data.HonorId, 2);
  HonorMaster::Provide({});
  // An empty table leaves nothing to select, and building the model must cope with that.
  EXPECT_FALSE(HonorModel(reply).CurrentSelectHonor);
}
