#pragma once
// Rewards as results show them: after lives, battles and draws.
//
//   <use template="Reward/Result"/>           an icon with its number, and what is special about it
//   <use template="Reward/Panel"/>            several in a row, or the word that there are none
//   <use template="Reward/StandUp"/>          a card that was won, in person; a rare one turns over
#include "RewardIcon.h"
#include "engine/anim/ParticleSystem.h"
#include "foundation/Basics.h"

struct ResultRewardData {
  ::RewardData RewardData;
  bool RareFlg = false, NewFlg = false, SoldFlg = false;
  auto Order() const { return std::tuple(RewardData.Type, -RewardData.Num, RewardData.Id); }
  // Equal ones together; by kind, many before few.
  static std::vector<ResultRewardData> ListOf(const std::vector<NetworkModel::RewardItem>& items);
};

class ResultRewardIcon : public Component {
  DECLARE_COMPONENT(ResultRewardIcon, Component)
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(amountText, Ref<Text>);
  FIELD(newObj, Ref<Object>);
  FIELD(rareObj, Ref<Object>);
  FIELD(soldObj, Ref<Object>);
  RECORD_END
public:
  // `onDetail` takes the place of the usual popup.
  void SetData(const ResultRewardData& data, std::function<void()> onDetail = {});
};

class ResultRewardPanel : public Component {
  DECLARE_COMPONENT(ResultRewardPanel, Component)
  FIELD(nodeIcon, Ref<RewardIconWithAmount>);
  FIELD(content, Ref<Object>);
  FIELD(noListMessage, Ref<Object>);
  RECORD_END
public:
  void Initialize(const std::vector<RewardData>& rewards);
};

class StandUpIcon : public Component {
  DECLARE_COMPONENT(StandUpIcon, Component)
  FIELD(particle, OptionalRef<ParticleSystem>);
  FIELD(reward, Ref<RawImage>);
  RECORD_END
public:
  Task<> SetCardAsync(const CardMaster& card);  // a rare one shows her back
  Task<> RevealAsync();                         // until she turns over

private:
  TextureRef picture;                           // of whoever has not been seen yet
};
