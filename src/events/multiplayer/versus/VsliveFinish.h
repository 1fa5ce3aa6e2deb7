#pragma once
// After a live against others: the player waits until everybody has finished, then sees how the room ranks, and how she has done
// against the boss, if there was one.
#include "RareBossResult.h"
#include "VsliveRoom.h"
#include "cards/CardIcon.h"
#include "engine/anim/Clip.h"
#include "events/multiplayer/stamp/StampManager.h"
#include "foundation/Timers.h"
#include "live/coop/MultiPlayWaitingMeter.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "net/MultiPlayRequest.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Event::Vslive {

struct VsliveFinishMemberListData : IFlexibleSizeListData {
  explicit VsliveFinishMemberListData(VsliveFinishMemberModel member) : MemberInfoModel(std::move(member)) {}
  VsliveFinishMemberModel MemberInfoModel;
};

// Everybody's results as one; with the player's duel, if her room met a boss.
struct VsliveResultModel {
  static constexpr int32_t CountTime = 180;
  VsliveResultModel(const NetworkModel::ResVsliveFinish& finish, const NetworkModel::ResLiveResult& result);
  std::vector<VsliveFinishMemberModel> MemberInfoList;
  std::optional<RareBossResultModel> rareBossResultModel;
};

class VsliveFinishMemberScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(VsliveFinishMemberScrollListNode, ScrollListNodeBase)
  FIELD(person, Ref<VslivePersonView>);
  FIELD(rank, Ref<Text>);
  FIELD(rankPlate, Ref<Panel>);
  FIELD(rankColors, std::vector<Color>);        // of the first places; the last one is that of all others
  FIELD(score, Ref<Text>);
  FIELD(combo, Ref<Text>);
  FIELD(difficultyBonus, Ref<Text>);
  FIELD(friendRequestButton, Ref<Button>);
  FIELD(nodeAnimation, Ref<ClipPlayer>);        // in and out
  FIELD(firstPlace, Ref<ClipPlayer>);           // what the best one has besides
  RECORD_END
public:
  void onCreate() override;
  void ChangeData(int dataId, IListData& data) override;
  int32_t Rank() const;
  void PlayShowAnimation();
  void PlayHideAnimation() { nodeAnimation->Play(1); }

private:
  Task<> RequestAsync();
};

// Last places come first. Those who share one come together, with one sound.
class VsliveFinishMemberAnimation : public Engine::Component {
  DECLARE_COMPONENT(VsliveFinishMemberAnimation, Engine::Component)
  FIELD(memberList, Ref<ovo::ScrollList>);
  FIELD(everyRankDelaySec, float) = 0.6f;
  FIELD(showDurationSec, float) = 3.2f;
  FIELD(hideDelaySec, float) = 0.08f;           // from one to the next
  FIELD(hideDurationSec, float) = 0.7f;
  RECORD_END
public:
  Task<> PlayAnimationAsync();
  Task<> PlayHideAnimationAsync();

private:
  using Node = Ref<VsliveFinishMemberScrollListNode>;
  std::vector<Node> Nodes() const;
  Task<> ShowAllAsync();
  Task<> HideAllAsync();
};

// ---- more of it

class VsliveFinishMemberScoreView : public Engine::Component {
  DECLARE_COMPONENT(VsliveFinishMemberScoreView, Engine::Component)
  FIELD(person, Ref<VslivePersonView>);
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(difficultyIcon, Ref<DifficultyIcon>);
  FIELD(score, Ref<Text>);
  FIELD(combo, Ref<Text>);
  FIELD(judgements, std::vector<Ref<Text>>);    // from perfect to miss
  FIELD(difficultyBonus, Ref<Text>);
  FIELD(tension, Ref<Text>);
  FIELD(atk, Ref<Text>);
  FIELD(fullComboObject, Ref<Object>);
  FIELD(fullPerfectObject, Ref<Object>);
  RECORD_END
public:
  void Render(const VsliveFinishMemberModel& model, int32_t place);
};

class VsliveResultDetailPopup : public PopupBase<VsliveResultDetailPopup> {
  DECLARE_COMPONENT(VsliveResultDetailPopup, PopupBase<VsliveResultDetailPopup>)
  FIELD(memberList, std::vector<Ref<VsliveFinishMemberScoreView>>);
  RECORD_END
public:
  void SetData(const std::vector<VsliveFinishMemberModel>& memberInfoList);
};

// ---- the scene

class VsliveFinishScene : public VsliveSceneBase {
  DECLARE_COMPONENT(VsliveFinishScene, VsliveSceneBase)
  FIELD(waitingMeterArea, Ref<Object>);
  FIELD(stampManager, Ref<StampManager>);
  FIELD(memberList, Ref<ovo::ScrollList>);
  FIELD(memberAnimation, Ref<VsliveFinishMemberAnimation>);
  FIELD(frameAnimation, Ref<ClipPlayer>);       // of what stands around the members: in and out
  FIELD(detailButton, Ref<Button>);
  FIELD(okButton, Ref<Button>);
  FIELD(countDownTimerText, Ref<Text>);
  FIELD(rareBossResultPresenter, Ref<RareBossResultPresenter>);
  RECORD_END
public:
  static constexpr int32_t MaxRetryCount = 10;
  void OnQuit() override {}                     // the live is over: its result counts

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(FinishAsync()); }

private:
  Task<> FinishAsync();
  Task<> ShowAsync();
  Task<> CountDownAsync();
  Task<> ShowDetailAsync();
  Task<> LeaveAsync();
  std::shared_ptr<LiveResultLoadParameter> parameter;
  std::optional<VsliveResultModel> model;
  std::unique_ptr<SimpleTimer> timer;
  bool isLeaving = false;
};

}
