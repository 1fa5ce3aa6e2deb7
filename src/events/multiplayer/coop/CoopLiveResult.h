/*
 * Declares the result scene from the outside in: the manager talks to the server, the panel shows
 * the song, the missions and the numbers, and the popup lists the members as nodes. One shared
 * LiveResultLoadParameter runs through manager and panel and on to the next scene. The panel needs
 * SetData before StartAnimation, since the animation's callbacks are registered there.
 */
#pragma once
// After a live in a room: the player waits until everybody has finished, then sees what they have reached together.
#include "CoopLiveMember.h"
#include "CoopLiveSceneBase.h"
#include "MeteorsMissionPopup.h"
#include "device/characters/StandingIdol.h"
#include "events/multiplayer/stamp/StampManager.h"
#include "foundation/Timers.h"
#include "live/coop/MultiPlayWaitingMeter.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "net/ApiClient.h"
#include "net/messages/CoopLive.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/AnimationUtility.h"

class CoopLiveResultMemberNode : public Component {
  DECLARE_COMPONENT(CoopLiveResultMemberNode, Component)
  FIELD(scoreInfo, Ref<Object>);                // place and score
  FIELD(rank, Ref<Text>);
  FIELD(score, Ref<Text>);
  FIELD(profileCard, Ref<CardIcon>);
  FIELD(userName, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(honorPanel, Ref<PlayerHonorView>);
  FIELD(relation, Ref<Text>);                   // its parent is the plate
  FIELD(friendRequestButton, Ref<Button>);
  RECORD_END
public:
  // A member without a place is shown without rank and score. The callback gets the user's id once
  // a friend request has been sent.
  void SetData(
    const NetworkModel::CoopLiveMemberResultStatus& member, std::optional<int32_t> place, std::function<void(int64_t)> newOnRequested);

private:
  void ShowRelation(RelationType type);
  Task<> RequestAsync(int64_t userId);
  std::function<void(int64_t userId)> onRequested;
};

// The five best in their order, then all others.
class CoopLiveResultMemberPopup : public PopupBase<CoopLiveResultMemberPopup> {
  DECLARE_COMPONENT(CoopLiveResultMemberPopup, PopupBase<CoopLiveResultMemberPopup>)
  FIELD(nodeBase, Ref<CoopLiveResultMemberNode>);
  // Divides the best from the others.
  FIELD(line, Ref<Object>);
  RECORD_END
public:
  static constexpr size_t ScoreDisplayRankBorder = 5;
  void Initialize(std::vector<NetworkModel::CoopLiveMemberResultStatus> members, std::function<void(int64_t userId)> onRequested);
};

class CoopLiveResultPanel : public Component {
  DECLARE_COMPONENT(CoopLiveResultPanel, Component)
  FIELD(idol, Ref<StandingIdol>);               // who has sung
  FIELD(timerText, Ref<Text>);
  FIELD(musicJacket, Ref<RawImage>);
  FIELD(musicName, Ref<Text>);
  FIELD(totalMissionPoint, Ref<Text>);
  FIELD(missionClearNum, Ref<Text>);
  FIELD(myScore, Ref<Text>);
  FIELD(myScoreRank, Ref<Text>);
  FIELD(memberNum, Ref<Text>);
  // Spare faces are hidden when the room has fewer members; members beyond the last face are not
  // shown here.
  FIELD(faces, std::vector<Ref<CardIcon>>);     // theirs, the best first
  FIELD(meteorsRank, Ref<Text>);
  FIELD(missionList, Ref<ovo::ScrollList>);
  FIELD(memberListButton, Ref<Button>);
  FIELD(okButton, Ref<Button>);
  FIELD(resultAnimation, Ref<ClipPlayer>);
  FIELD(resultAnimationCallback, Ref<AnimationCallback>);
  RECORD_END
public:
  // The countdown lasts three minutes of real time.
  static constexpr int32_t CountDownSeconds = 180, NumberAnimationSteps = 20;
  using Parameter = std::shared_ptr<LiveResultLoadParameter>;
  void SetData(Parameter parameter);
  void StartAnimation();

private:
  // Takes a copy, because it sorts the members and the list in the parameter should keep its
  // order.
  void ShowFaces(std::vector<NetworkModel::CoopLiveMemberResultStatus> members);
  void CountUp();
  void CountDown();
  Task<> ShowMembersAsync();
  Parameter parameter;
  // Stays at its defaults when the achieved missions hold no entry for this song.
  ovo::Event::Coop::MeteorsMissionMusicModel missions;
  std::unique_ptr<SimpleTimer> timer;
};

class CoopLiveResultManager : public CoopLiveSceneBase {
  DECLARE_COMPONENT(CoopLiveResultManager, CoopLiveSceneBase)
  FIELD(resultPanel, Ref<CoopLiveResultPanel>);
  FIELD(waitingMeterArea, Ref<Object>);
  FIELD(stampManager, Ref<StampManager>);
  RECORD_END
public:
  static constexpr int32_t MaxRetryCount = 30;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(FinishAsync()); }
  std::optional<std::string> bgmByName() const override { return std::nullopt; }        // that of the home screen

private:
  using Finish = NetworkModel::ResCoopLiveFinish;
  Task<> FinishAsync();
  Task<> FailAsync(Orrery::Network::Error error);
  std::shared_ptr<LiveResultLoadParameter> parameter;
  // Held here and not in FinishAsync, so that FailAsync can stop it while it is still waiting.
  std::shared_ptr<Orrery::Network::MultiPlayRequest<Finish>> coopLiveFinishRequest;
  // Gone once both answers have arrived and the result takes its place.
  Ref<MultiPlayWaitingMeter> waitingMeter;
};
