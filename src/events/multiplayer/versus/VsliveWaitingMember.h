/*
 * Separates the seats of a room from their display. The scene hands each list of members to
 * VsliveWaitingMemberModel and gives the resulting seats to a scroll list, whose nodes draw them.
 * The model compares every list with the seats kept from the one before, so the lists must reach
 * it in the order they arrive. Loading has to finish before the scene is entered, as it supplies
 * the seats and the end time.
 */
#pragma once
// The room in which four players gather who sing against each other. They show themselves when it is complete, which the server
// decides.
#include "VsliveEntry.h"
#include "VsliveMember.h"
#include "VsliveRoom.h"
#include "engine/anim/Clip.h"
#include "events/multiplayer/stamp/StampManager.h"
#include "foundation/Timers.h"
#include "net/MultiPlayRequest.h"
#include "player/HonorIcon.h"

namespace ovo::Event::Vslive {

struct VsliveMemberListData : IFlexibleSizeListData {
  VsliveMemberListData(VsliveMemberInfoModel memberInfo, bool doAnimation) : MemberInfo(std::move(memberInfo)), DoAnimation(doAnimation) {}
  VsliveMemberInfoModel MemberInfo;
  bool DoAnimation;
};

class VsliveMemberScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(VsliveMemberScrollListNode, ScrollListNodeBase)
  FIELD(person, Ref<VslivePersonView>);
  FIELD(playerHonorView, Ref<PlayerHonorView>);
  FIELD(nowMatchingObject, Ref<Object>);
  FIELD(nodeAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  void ChangeData(int dataId, IListData& data) override;
};

// A seat each. Who is new there comes with an animation; once the room is complete, all the others do.
class VsliveWaitingMemberModel {
public:
  using Members = std::vector<NetworkModel::VsliveMemberNetworkModel>;
  using Seats = std::vector<std::shared_ptr<VsliveMemberListData>>;
  // Zero or less becomes 1. The clamp comes before the cast, which would turn -1 into a huge
  // number of seats.
  explicit VsliveWaitingMemberModel(int64_t maxMemberNum) : maxMemberNum(static_cast<size_t>(std::max<int64_t>(maxMemberNum, 1))) {}
  const Seats& Update(const Members& members, bool isMatchingComplete);
  const Seats& MemberListDataList() const { return seats; }

private:
  size_t maxMemberNum;
  // The result of the last Update, replaced as a whole by the next one; empty before the first.
  Seats seats;
};

class VsliveWaitingMemberScene : public VsliveSceneBase {
  DECLARE_COMPONENT(VsliveWaitingMemberScene, VsliveSceneBase)
  FIELD(backButton, Ref<Button>);
  FIELD(countDownTimerText, Ref<Text>);
  FIELD(matchingStatusText, Ref<Text>);
  FIELD(defaultTimeColor, Color);
  FIELD(matchedTimeColor, Color);
  FIELD(memberList, Ref<ovo::ScrollList>);
  FIELD(stampManager, Ref<StampManager>);
  RECORD_END
public:
  static constexpr int32_t MaxRetryCount = 10, BackButtonDisableTimeSec = 3, MatchedWaitTimeSec = 3;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override;

private:
  using Members = NetworkModel::ResVsliveMember;
  void ShowTime(int64_t seconds, Color color);
  void Show(const Members& members, bool isMatchingComplete);
  Task<> MatchAsync();
  void Leave();

  std::shared_ptr<VsliveWaitingMemberLoadParameter> parameter;
  // Optional because the number of seats is known only from the reply to joining; Show relies on
  // it being set.
  std::optional<VsliveWaitingMemberModel> waitingMemberModel;
  // Kept as a member so that Leave can stop it while MatchAsync is still waiting for it.
  std::shared_ptr<Orrery::Network::MultiPlayRequest<Members>> memberRequest;
  std::unique_ptr<EndTimeTimer> timer;
  int64_t matchingEndTime = 0;
};

}
