// What an event favours, and the rewards on the way of its points.
#include "tests/support/AtScreen.h"
#include "events/core/bonus/BonusIdolList.h"
#include "events/core/track/PointTrack.h"
#include "events/multiplayer/coop/CooplivePointRewardMaster.h"

using namespace ovo::Event;

// The whole part of Progress counts the borders reached, and the fraction is the way to the next
// one. With borders 100, 300 and 600, 50 points are half of the first part, so 0.5. 200 points
// stand halfway between 100 and 300, so 1.5, with 100 remaining. From the last border on Progress
// stays 3 and Remain is empty, while Amount still gives the real points, even beyond 32 bits.
TEST(PointTrack, EachRewardIsOnePartOfTheWay) {
  struct Case {
    int64_t point;
    float progress;
    std::optional<int64_t> remain;
  };
  const std::vector<int64_t> borders{100, 300, 600};
  for (auto [point, progress, remain] :
    {Case{0, 0, 100}, {50, 0.5f, 50}, {100, 1, 200}, {200, 1.5f, 100}, {600, 3, {}}, {700, 3, {}}, {5'000'000'000, 3, {}}}) {
    auto gauge = GaugeValueModelCalculator::Create(borders, point);
    EXPECT_EQ(gauge.Progress, progress) << point;
    EXPECT_EQ(gauge.Remain, remain) << point;
    EXPECT_EQ(gauge.Amount, point);
  }
  // Without borders there is no part to measure, so the progress is 0 however many points there
  // are.
  EXPECT_EQ(GaugeValueModelCalculator::GetGaugeProgress({}, 50), 0);
}

TEST(PointTrack, RewardsStandInTheirOrder) {
  // The rows are given out of order on purpose. The list must come sorted by Border, with the two
  // at 300 in the order they were given, and without the one whose Border is 0.
  CooplivePointRewardMaster::Provide({{{.Border = 300, .RewardId = 3}}, {{.Border = 100, .RewardId = 1}}, {{.Border = 300, .RewardId = 4}},
    {{.Border = 0, .RewardId = 9}}, {{.Border = 500, .RewardId = 5, .Marked = 1}}});
  std::string order;
  for (auto& reward : EventPointRewardMaster::GetAllRewards(OpenEventType::CoopLive)) order += std::to_string(reward.RewardData.Id);
  EXPECT_EQ(order, "1345");
  // Only the reward at 500 is marked, so from 300 points 200 remain, and the ones in between do
  // not count.
  EXPECT_EQ(EventPointRewardMaster::GetNextMarkedReward(OpenEventType::CoopLive, 300)->Remain, 200);
  EXPECT_EQ(EventPointRewardMaster::GetNextMarkedReward(OpenEventType::CoopLive, 0)->Remain, 500);
  // A border that is reached exactly is no longer a next one.
  EXPECT_FALSE(EventPointRewardMaster::GetNextMarkedReward(OpenEventType::CoopLive, 500));
  EXPECT_TRUE(EventPointRewardMaster::GetAllRewards(OpenEventType::Jack).empty());
}

TEST(BonusIdols, TheirListSaysWhatThereIs) {
  NetworkModel::StatusBonusNetworkModel bonus{.character = NetworkModel::CharacterStatusBonusInfoNetworkModel{.idList = {3}, .atk = 10}};
  bonus.card[305] = {.atk = 5, .hp = 2.5f};
  // The rows come in a mixed order, so that the order expected below must be made by the model.
  for (auto [rarity, star] : {std::pair(Rarity::Gold, true), {Rarity::Platinum, false}, {Rarity::Gold, false}})
    bonus.rarity.push_back({.rarityId = static_cast<int32_t>(rarity), .star = star, .hp = 4});
  BonusIdolListPopupModel list{StatusBonusModel(bonus)};
  EXPECT_EQ(list.CharacterBonusLabel, "1人につき<color=#FF4E00>EventATKBonus+10%</color>！");
  EXPECT_EQ(list.BonusCardDataList.at(0)->BonusLabel, "<color=#FF4E00>ATK+5.0%</color>\n<color=#009C33>HP+2.5%</color>");
  EXPECT_TRUE(list.SubTitleLabel.contains("ATK/HP Bonus"));
  EXPECT_TRUE(list.RarityBonusLabel.contains("EventHPBonus"));
  std::string order;
  for (auto& row : list.BonusRarityDataList) order += std::string(NameOf(row->Rarity)) + (row->IsStar ? "* " : " ");
  // The higher rarity comes first, and within one rarity the row with the star stands before the
  // plain one.
  EXPECT_EQ(order, "Platinum Gold* Gold ");
  EXPECT_TRUE(BonusIdolListPopupModel{StatusBonusModel()}.BonusCardDataList.empty());
}

struct TrackTest : AtScreen {
  // An ASSERT leaves only this helper and not the test that calls it, so callers wrap the call in
  // ASSERT_NO_FATAL_FAILURE. The scene has to be open first, because the track is hung below its
  // Canvas.
  void Show(int64_t before, int64_t after) {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
    CooplivePointRewardMaster::Provide({{{.Border = 100}}, {{.Border = 300}}, {{.Border = 600, .Marked = 1}}});
    track = Layouts::Create("Event/PointTrack", &ObjectWorld::Find<Canvas>()->Host())->Get<EventPointRewardListManager>();
    track->Initialize(OpenEventType::CoopLive, before, after);
    App::Play(0.1);
  }
  EventPointRewardListManager* track = nullptr;
};

// However slow the machine is, and also when the player taps.
TEST_F(TrackTest, EveryRewardThatIsPassedIsMarked) {
  ASSERT_NO_FATAL_FAILURE(Show(50, 650));
  CancelSource source;
  auto play = track->PlayAnimation(source);
  App::Frame(0.1);
  // One frame of two seconds jumps over several borders at once. None of them may be left out
  // because no frame fell on it.
  App::Frame(2);
  EXPECT_TRUE(play.IsDone());
  App::Play(0.5);
  EXPECT_TRUE(Walks::Shows("COMPLETE!"));
  EXPECT_EQ(track->GetRewards().size(), 3);

  // The same view is used again: 350 stays below the last border of 600, so the earlier COMPLETE!
  // has to go.
  track->Initialize(OpenEventType::CoopLive, 50, 350);
  EXPECT_FALSE(Walks::Shows("COMPLETE!"));
  auto again = track->PlayAnimation(source);
  App::Frame(0.1);
  // Cancelling does not leave the track halfway. It goes to its end state: 350 points, and 600 -
  // 350 = 250 to the next reward.
  source.Cancel();
  App::Play(0.1);
  EXPECT_TRUE(again.IsDone());
  EXPECT_TRUE(Walks::Shows("350"));
  EXPECT_TRUE(Walks::Shows("250"));

  track->Initialize(OpenEventType::CoopLive, 350, 650);
  EXPECT_EQ(track->GetRewards().size(), 1);      // the others came before
}
