#pragma once
// Who waits on the other side: name, level and type, how hard it will be, and what it may bring.
#include "CardBattleMasters.h"
#include "cards/CardTypeIcon.h"
#include "engine/scene/ui/Button.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/LoopTexts.h"

namespace BattleDifficulty {
ENUMERATION(Type, int32_t, Beginner = 1, Intermediate = 2, Advanced = 3, SuperAdvanced = 4)
std::string GetMessage(int32_t difficulty);     // empty for any other
}

struct BattleRewardListData : IFlexibleSizeListData {
  BattleRewardListData(const ::RewardData& reward, bool showsAmount) : RewardData(reward), ShowsAmount(showsAmount) {}
  ::RewardData RewardData;
  bool ShowsAmount;
};

class BattleRewardScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(BattleRewardScrollListNode, ScrollListNodeBase)
  FIELD(icon, Ref<RewardIconWithAmount>);
  FIELD(amount, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

class BattleRewardListManager : public Component {
  DECLARE_COMPONENT(BattleRewardListManager, Component)
  FIELD(battleRewardScrollList, Ref<ovo::ScrollList>);
  FIELD(allowObject, Ref<Object>);              // there are more than can be seen
  RECORD_END
public:
  static constexpr size_t DisplayableCountMax = 5;
  void MakeList(const std::vector<RewardData>& rewards, bool showsAmount);
  static std::vector<RewardData> RewardsOf(const CardBattleEnemyMaster& enemy);
};

struct BattlePanelModel {
  std::string PartyName;
  int64_t PartyLevel = 0, PartyType = 0;        // no type is shown for 0
  std::string DifficultyLabel;                  // empty: none is shown
  std::optional<int64_t> NowHp;                 // none: the gauge is not shown
  int64_t MaxHp = 0;
  std::optional<std::vector<RewardData>> RewardDatas;          // none: the list is not shown
  bool IsLegendBoss = false;
  std::optional<int64_t> RaidWinCount;          // of a raid boss: how often the player has won
  int32_t RaidBossType = 0;

  BattlePanelModel() = default;
  BattlePanelModel(BattleStageType type, const CardBattleEnemyMaster& enemy, bool isCleared);
};

class BattlePanel : public Component {
  DECLARE_COMPONENT(BattlePanel, Component)
  FIELD(bossNameText, Ref<LoopRichText>);
  FIELD(levelText, Ref<Text>);
  FIELD(typeText, Ref<Text>);
  FIELD(typeMark, Ref<CardTypeMark>);
  FIELD(difficultyText, Ref<Text>);             // its parent is the plate
  FIELD(winCountText, Ref<Text>);               // the same
  FIELD(raidBossMarks, std::vector<Ref<Object>>);              // of a rare one, of a limited one
  FIELD(hpObject, Ref<Object>);
  FIELD(hpBar, Ref<Slider>);
  FIELD(nowHpText, Ref<Text>);
  FIELD(maxHpText, Ref<Text>);
  FIELD(rewardListObject, Ref<Object>);
  FIELD(rewardListManager, Ref<BattleRewardListManager>);
  FIELD(rewardListHeaderText, Ref<Text>);
  RECORD_END
public:
  void Render(const BattlePanelModel& model);

private:
  float fullHeight = 0;
};
