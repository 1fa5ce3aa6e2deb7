#pragma once
// All that the result screens show, and where the player is among them. Values from before the live are read first; then
// the result goes into the player's stores.
#include "LiveResultLoadParameter.h"
#include "cards/CharacterVoice.h"
#include "friends/GuestModel.h"
#include "live/select/LiveResourceInfo.h"
#include "live/stage/Chart.h"
#include "player/UserLevel.h"

ENUMERATION(LiveResultTransitionId, int32_t, None = 0, Score = 10, Reward = 20, Intimate = 30, AuraStatus = 40, Map = 50, EventReward = 1100, GalaLiveScore = 3100,
  QstLiveScore = 4100, GalamedleyResult = 5100, VsliveResult = 6100, VsliveBlitzResult = 6200, RaidPoint = 7100, DmgracePoint = 8100)

struct LiveResultUserStatusModel {
  int64_t PrevLevel = 0, PrevExp = 0, PrevSubExp = 0;
  std::optional<NetworkModel::UserStatusForAcquisition> AfterUserStatus;
  std::optional<::LevelUpInfoModel> LevelUpInfoModel;
};

class LiveResultModel {
public:
  using Id = LiveResultTransitionId;
  // `served`: the screens that there are; others are passed over.
  void Initialize(std::shared_ptr<LiveResultLoadParameter> param, const std::vector<Id>& served);
  void UpdatePlayerData();                      // once; nothing for a replay

  std::shared_ptr<LiveResultLoadParameter> LoadParam;
  NetworkModel::Chart Chart;
  NetworkModel::UserUnitNetworkModel Unit;
  std::optional<::GuestModel> GuestModel;
  LiveSituation Situation = LiveSituation::None;
  LivePlayMode PlayMode = LivePlayMode::Normal;
  LiveResourceInfoModel LiveResourceInfo;
  int32_t BeforeHighScore = 0;
  const CardMaster* LeaderSurfaceCardMaster = nullptr;
  const CharacterVoiceMaster* LeaderVoice = nullptr;
  LiveResultUserStatusModel UserStatusModel;
  bool IsFailed = false;

  const LiveStagePlayResultModel& PlayResult() const { return LoadParam->PlayResultModel; }
  const NetworkModel::ResLiveResult& Result() const { return LoadParam->Result; }
  bool IsReplay() const { return Situation == LiveSituation::Replay; }
  bool IsLegacy() const { return Situation == LiveSituation::Legacy; }
  bool IsNormalPlay() const { return PlayMode == LivePlayMode::Normal; }
  bool IsHighScore() const { return !IsReplay() && IsNormalPlay() && !IsFailed && BeforeHighScore < PlayResult().Score; }
  int32_t HighScore() const { return IsHighScore() ? PlayResult().Score : BeforeHighScore; }
  bool CanRetry() const;

  // ---- from screen to screen
  Engine::ReactiveValue<Id> CurrentViewTransitionId = Id::None;
  Engine::ReactiveValue<bool> IsFinished = false;
  bool IsSkip = false, IsBack = false;
  Id FirstTransitionId() const { return transition.empty() ? Id::None : transition.front(); }
  Id LastTransitionId() const { return transition.empty() ? Id::None : transition.back(); }
  bool ContainShowView(Id id) const { return std::ranges::find(transition, id) != transition.end(); }
  void InitView() { MoveTo(0); }
  void NextView() { MoveTo(index + 1); }
  void SkipView(Id id) { MoveTo(static_cast<size_t>(std::ranges::find(transition, id) - transition.begin())); }
  Id PrevTransitionId(Id id) const;

private:
  void MoveTo(size_t newIndex);
  std::vector<Id> transition;
  size_t index = 0;
};
