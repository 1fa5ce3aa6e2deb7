// Which screens follow a battle, and how one gets from one to the next.
#include "battle/result/BattleResultPhase.h"
#include <gtest/gtest.h>

using Type = BattleResultUiType;
using Command = BattleResultUiTypeChangeCommand;

TEST(BattleResultTransition, TakesWhatItKnowsAndEverythingOnce) {
  // The first Reward keeps its place and the second is dropped, as are None and the unknown 999.
  EXPECT_EQ(BattleResultTransitionModel::Read({Type::Reward, Type{999}, Type::Intimate, Type::None, Type::Reward, Type::RaidPoint}),
    (std::vector{Type::Reward, Type::Intimate, Type::RaidPoint}));
  EXPECT_TRUE(BattleResultTransitionModel::Read({}).empty());
}

TEST(BattleResultTransition, LeadsOnBackAndPastEverything) {
  struct Step {
    Command command;
    Type expected;
    bool isFirst, isLast;
  };
  BattleResultTransitionModel model({Type::DmgraceReward, Type::Reward, Type::Intimate});
  // One model goes through the steps in order, so each expectation builds on the one before.
  // GoBack at the first and GoNext at the last screen stay where they are, None moves nothing, and
  // AllSkip goes to the last screen instead of beyond it.
  for (auto& step : {Step{Command::GoBack, Type::DmgraceReward, true, false}, {Command::GoNext, Type::Reward, false, false},
         {Command::None, Type::Reward, false, false}, {Command::GoNext, Type::Intimate, false, true},
         {Command::GoNext, Type::Intimate, false, true}, {Command::GoBack, Type::Reward, false, false},
         {Command::GoBack, Type::DmgraceReward, true, false}, {Command::AllSkip, Type::Intimate, false, true}}) {
    model.ChangeTransition(step.command);
    EXPECT_EQ(model.CurrentTransition(), step.expected);
    EXPECT_EQ(model.IsCurrentFirstTransition(), step.isFirst);
    EXPECT_EQ(model.IsCurrentLastTransition(), step.isLast);
  }
  // Without screens the model is at its first and last at once, so whoever asks if there is more
  // to show gets a no.
  BattleResultTransitionModel nothing;
  nothing.ChangeTransition(Command::AllSkip);
  EXPECT_TRUE(nothing.IsCurrentFirstTransition() && nothing.IsCurrentLastTransition());
  EXPECT_EQ(nothing.CurrentTransition(), Type::None);
}
