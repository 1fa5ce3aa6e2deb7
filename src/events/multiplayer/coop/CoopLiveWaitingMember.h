#pragma once
// The room in which the players of a co-op live gather. The server says when it is complete.
#include "CoopLiveMember.h"
#include "CoopLiveSceneBase.h"
#include "engine/anim/Clip.h"
#include "events/multiplayer/stamp/StampManager.h"
#include "foundation/Timers.h"
#include "net/ApiClient.h"
#include "net/messages/CoopLive.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/NumberViews.h"

// Who is there, and what they say, on the handheld.
class CoopLiveMatchingMenu : public Component {
  DECLARE_COMPONENT(CoopLiveMatchingMenu, Component)
  FIELD(currentMemberNum, Ref<Text>);
  FIELD(maxMemberNum, Ref<Text>);
  FIELD(minMemberNum, Ref<Text>);
  FIELD(memberList, Ref<ovo::ScrollList>);
  FIELD(stampManager, Ref<StampManager>);
  FIELD(device, Ref<ClipPlayer>);
  RECORD_END
public:
  using Profiles = std::vector<NetworkModel::CoopLivePlayerProfileNetworkModel>;
  void Initialize(const NetworkModel::ResCoopLiveJoin& room);
  void Show();
  void UpdateMemberList(const Profiles& profiles);
  // The computer's take the empty seats one after the other. How many there will be is known at once.
  int32_t SetGhostList(const Profiles& profiles, int32_t waitTime);

private:
  using Rows = std::vector<std::shared_ptr<CoopLiveMemberListData>>;
  static Rows RowsOf(const Profiles& profiles);
  void Reload(const Rows& rows);
  Task<> AddGhostListAsync(Rows rows, int32_t missing, int32_t timePerAddition);
  int32_t maxMember = 0;
};

class CoopLiveWaitingMemberManager : public CoopLiveSceneBase {
  DECLARE_COMPONENT(CoopLiveWaitingMemberManager, CoopLiveSceneBase)
  FIELD(eventTopButton, Ref<Button>);
  FIELD(messageBar, Ref<MessageBar>);
  FIELD(timeView, Ref<TimeView>);
  FIELD(timerReadyColor, Color);
  FIELD(alert, Ref<Object>);
  FIELD(matchingMenu, Ref<CoopLiveMatchingMenu>);
  RECORD_END
public:
  static constexpr int32_t MatchingFinishedWaitTime = 3, MaxRetryCount = 10;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override;

private:
  using Members = NetworkModel::ResCoopLiveMember;
  void CountDownTo(int64_t endTime);
  void UpdateInfo(const Members& members);
  Task<> WaitMembersAsync();
  Task<> MoveNextSceneAsync(Members members);
  Task<> StopAllTasksAsync();
  Task<> LeaveAsync();
  Task<> FailAsync(Orrery::Network::Error error);

  std::shared_ptr<Orrery::Network::MultiPlayRequest<Members>> coopLiveMemberRequest;
  std::unique_ptr<EndTimeTimer> endTimeTimer;
  std::unique_ptr<SimpleTimer> simpleTimer;
  int64_t matchingEndTime = 0;
};
