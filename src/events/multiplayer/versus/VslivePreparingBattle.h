#pragma once
// The last screen before a live against others: everybody appears as soon as she is ready, and sometimes somebody else does, too.
#include "VsliveMember.h"
#include "VsliveRoom.h"
#include "engine/anim/Clip.h"
#include "events/multiplayer/stamp/StampManager.h"
#include "net/MultiPlayRequest.h"

namespace ovo::Event::Vslive {

struct VslivePreparingBattleListData : IFlexibleSizeListData {
  VslivePreparingBattleListData(VsliveWaitMemberInfoModel memberInfo, bool doAnimation)
    : MemberInfo(std::move(memberInfo)), DoAnimation(doAnimation) {}
  VsliveWaitMemberInfoModel MemberInfo;
  bool DoAnimation;                             // she has just become ready
};

class VslivePreparingBattleScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(VslivePreparingBattleScrollListNode, ScrollListNodeBase)
  FIELD(person, Ref<VslivePersonView>);
  FIELD(voltageRankIcon, Ref<VoltageRankIcon>);
  FIELD(difficultyIcon, Ref<DifficultyIcon>);
  FIELD(voltageText, Ref<Text>);
  FIELD(rankingText, Ref<Text>);
  FIELD(preparedObject, Ref<Object>);           // all that is shown of somebody who is ready
  FIELD(nowWaitingObject, Ref<Object>);
  FIELD(nodeAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  void ChangeData(int dataId, IListData& data) override;
};

class VslivePreparingBattleWaitModel {
public:
  using Members = std::vector<std::shared_ptr<VslivePreparingBattleListData>>;
  const Members& UpdateInfo(const NetworkModel::ResVsliveWait& reply);
  int64_t PreparedMemberCount() const;

private:
  Members members;
};

class VslivePreparingBattleScene : public VsliveSceneBase {
  DECLARE_COMPONENT(VslivePreparingBattleScene, VsliveSceneBase)
  FIELD(memberList, Ref<ovo::ScrollList>);
  FIELD(matchingCountText, Ref<Text>);
  FIELD(stampManager, Ref<StampManager>);
  FIELD(rareBossParent, Ref<Object>);
  FIELD(animationDurationSec, float) = 1.2f;    // until the last one stands there
  RECORD_END
public:
  static constexpr int32_t MaxRetryCount = 10;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(WaitAsync()); }
  std::optional<std::string> bgmByName() const override;       // the song begins to be heard

private:
  Task<> WaitAsync();
  void Show(const NetworkModel::ResVsliveWait& reply);
  VslivePreparingBattleWaitModel model;
  bool isMain = true;
  int64_t playId = 0;
};

}
