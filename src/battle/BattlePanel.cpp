/*
 * Turns an enemy row into what the opponent panel shows. The model's constructor gathers name,
 * level, type, difficulty or hit points, and takes the rewards from RewardsOf. Render then draws
 * the model and hides the parts whose optional or label is empty. The rewards go on to MakeList,
 * which wraps each one for a list node, and the node draws it in UpdateData.
 */
#include "BattlePanel.h"
#include "cards/CardTypeMaster.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "map/MapMasters.h"

// Difficulties count from 1 and the table from 0, so 4 reads names[3]. The range check must come
// first, because 0 or 5 would index outside the table.
std::string BattleDifficulty::GetMessage(int32_t difficulty) {
  constexpr MessageID names[]{MessageID::Beginner, MessageID::Intermediate, MessageID::Advanced, MessageID::SuperAdvanced};
  if (difficulty < static_cast<int32_t>(Type::Beginner) || difficulty > static_cast<int32_t>(Type::SuperAdvanced)) return {};
  return MessageManager::GetMessage(names[difficulty - 1]);
}

// ---- what it may bring

void BattleRewardScrollListNode::UpdateData() {
  auto& data = *Data<BattleRewardListData>();
  icon->SetData(data.RewardData);
  amount->SetActive(data.ShowsAmount);
}

void BattleRewardListManager::MakeList(const std::vector<RewardData>& rewards, bool showsAmount) {
  std::vector<std::shared_ptr<BattleRewardListData>> items;
  for (auto& reward : rewards) items.push_back(std::make_shared<BattleRewardListData>(reward, showsAmount));
  battleRewardScrollList->MakeList(std::move(items));
  // The hint that there is more appears from the sixth reward on; exactly five still fit.
  allowObject->SetActive(rewards.size() > DisplayableCountMax);
}

// The area decides which lottery groups are read. An enemy whose area has no row is looked up
// among the scout battles.
std::vector<RewardData> BattleRewardListManager::RewardsOf(const CardBattleEnemyMaster& enemy) {
  auto area = CardBattleAreaMaster::GetByPK(enemy.AreaId);
  return RewardLotteryTableMaster::GetRewardDatas(area && area->IsLegendBoss()
      ? RewardLotteryMaster::GetLegendBossGroupIds(enemy.AreaId, enemy.Difficulty)
      : RewardLotteryMaster::GetScoutBattleGroupIds(enemy.AreaId, enemy.Difficulty));
}

// ---- the panel

BattlePanelModel::BattlePanelModel(BattleStageType type, const CardBattleEnemyMaster& enemy, bool isCleared)
  : PartyName(enemy.Name), PartyLevel(enemy.Level), PartyType(enemy.Type), IsLegendBoss(type == BattleStageType::LegendBoss) {
  // For a cleared enemy the optional stays unset, which hides the list. An empty vector would
  // still show it, with nothing inside.
  if (!isCleared) RewardDatas = BattleRewardListManager::RewardsOf(enemy);
  if (!IsLegendBoss) {
    DifficultyLabel = BattleDifficulty::GetMessage(enemy.Difficulty);
    return;
  }
  // The hit points of a legend are those of the card at team 1, position 1. Without that row both
  // values are 0 and the gauge is still shown, but empty.
  auto leader = CardBattleEnemyFormationMaster::GetByPK(enemy.EnemyId, 1, 1);
  MaxHp = leader ? leader->Hp : 0;
  NowHp = isCleared ? 0 : MaxHp;
}

void BattlePanel::Render(const BattlePanelModel& model) {
  bossNameText->SetText(model.PartyName);
  levelText->SetText(std::to_string(model.PartyLevel));
  if (auto type = CardTypeMaster::GetByPK(model.PartyType)) {
    typeText->SetText(type->TypeName);
    typeMark->SetType(static_cast<CardType>(type->CardTypeId));
  }
  difficultyText->Host().Parent()->SetActive(!model.DifficultyLabel.empty());
  difficultyText->SetText(model.DifficultyLabel);
  winCountText->Host().Parent()->SetActive(model.RaidWinCount.has_value());
  RichTextExtension::SetText(*winCountText, model.RaidWinCount.value_or(0));
  // The marks count from 0 and the types from 1: type 1 lights the first mark, and type 0 lights
  // none.
  for (size_t i = 0; i < raidBossMarks.size(); ++i) raidBossMarks[i]->SetActive(model.RaidBossType == static_cast<int32_t>(i) + 1);
  hpObject->SetActive(model.NowHp.has_value());
  if (model.NowHp) {
    RichTextExtension::SetText(*nowHpText, *model.NowHp);
    RichTextExtension::SetText(*maxHpText, model.MaxHp);
    hpBar->SetRange(0, 1);
    // A maximum of 0 gives an empty bar instead of a division by zero. Otherwise 300 of 1200 gives
    // 0.25, and the clamp keeps odd values within the bar's range.
    hpBar->SetSilently(
      model.MaxHp > 0 ? std::clamp(static_cast<float>(static_cast<double>(*model.NowHp) / static_cast<double>(model.MaxHp)), 0.f, 1.f) : 0);
  }
  rewardListObject->SetActive(model.RewardDatas.has_value());
  // The full height is remembered at the first Render, before anything is taken off. Measured
  // again after a shrink, the panel would lose the list's height once more with each call.
  if (fullHeight == 0) fullHeight = Host().Size().y;
  Host().SetHeight(model.RewardDatas ? fullHeight : fullHeight - rewardListObject->Size().y);
  if (!model.RewardDatas) return;
  rewardListHeaderText->SetText(
    MessageManager::GetMessage(model.IsLegendBoss ? MessageID::LegendBossRewardListHeader : MessageID::ScoutBattleRewardListHeader));
  rewardListManager->MakeList(*model.RewardDatas, model.IsLegendBoss);
}

DEFINE_COMPONENT(BattleRewardScrollListNode)
DEFINE_COMPONENT(BattleRewardListManager)
DEFINE_COMPONENT(BattlePanel)
