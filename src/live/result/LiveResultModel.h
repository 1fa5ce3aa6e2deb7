#pragma once
// All that the result screens show, and where the player is among them. Values from before the live are read first; then
// the result goes into the player's stores.
#include "AuraStatus.h"
#include "EventResultModels.h"
#include "IntimateList.h"
#include "LiveAchieve.h"
#include "cards/CharacterVoice.h"
#include "events/core/EventModel.h"
#include "friends/GuestModel.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/stage/LiveChoice.h"
#include "live/stage/LiveStageBehavior.h"
#include "player/UserLevel.h"
#include "storage/SaveManager.h"
#include "story/data/ScenarioRepository.h"

class LiveStageConnectBase;

struct LiveResultUserStatusModel {
  int64_t PrevLevel = 0, PrevExp = 0, PrevSubExp = 0;
  std::optional<NetworkModel::UserStatusForAcquisition> AfterUserStatus;
  std::optional<::LevelUpInfoModel> LevelUpInfoModel;         // none: the level is the same
};

class LiveResultModel {
public:
  using Id = LiveResultTransitionId;
  // `served`: the screens that there are; others are passed over, as are those whose data the reply lacks.
  void Initialize(std::shared_ptr<LiveResultLoadParameter> param, const std::vector<Id>& served);
  void UpdatePlayerData();                      // once; nothing for a replay

  std::shared_ptr<LiveResultLoadParameter> LoadParam;
  NetworkModel::Chart Chart;
  std::optional<::ChartModel> ChartModel;       // with its record from before the live; none for a medley
  NetworkModel::UserUnitNetworkModel Unit;
  std::optional<::GuestModel> GuestModel;
  bool IsShowFriendRequestPopup = false;        // the guest is no friend, and was chosen anew
  LiveSituation Situation = LiveSituation::None;
  LivePlayMode PlayMode = LivePlayMode::Normal;
  ConsumeResourceType ConsumeSelectType = ConsumeResourceType::None;
  LiveResourceInfoModel LiveResourceInfo;       // what another try costs
  int32_t BeforeHighScore = 0;
  const CardMaster* LeaderSurfaceCardMaster = nullptr;
  const CharacterVoiceMaster* LeaderVoice = nullptr;
  LiveResultUserStatusModel UserStatusModel;
  std::optional<LiveStage::LiveAchieveModel> LiveAchieveModel;  // the steps that it has reached
  std::optional<ovo::ResultIntimateModel> Intimate;
  std::optional<AuraStatusData> AuraStatus;
  ovo::Episode::ScenarioStatusDiffHolder ScenarioStatusDiffHolder;
  std::shared_ptr<ovo::Event::EventModel> LiveResultEvent;    // none outside events
  std::optional<::VsliveBlitzResultModel> VsliveBlitzResultModel;       // only of lives against others
  Ref<LiveStageConnectBase> TargetConnect;      // starts the same live again
  bool IsFailed = false;

  // Everybody who sang, each once, the leader first; again from the beginning after the last one.
  const CardMaster* Singer(size_t number) const;
  const LiveStagePlayResultModel& PlayResult() const { return LoadParam->PlayResultModel; }
  const NetworkModel::ResLiveResult& Result() const { return LoadParam->Result; }
  const std::optional<NetworkModel::LiveResultScoreNetworkModel>& Score() const { return Result().score; }
  ::ConsumeSituation ConsumeSituation() const;
  bool IsReplay() const { return Situation == LiveSituation::Replay; }
  bool IsLegacy() const { return Situation == LiveSituation::Legacy; }
  bool IsWatched() const { return IsReplay() || IsLegacy(); }                // nothing of it counts
  bool IsLiveSkip() const { return PlayMode == LivePlayMode::Skip; }
  bool IsNormalPlay() const { return PlayMode == LivePlayMode::Normal; }
  bool IsHighScore() const;
  int32_t HighScore() const { return IsNormalPlay() && !IsFailed ? std::max(BeforeHighScore, PlayResult().Score) : BeforeHighScore; }
  bool CanTweet() const { return !IsReplay() && IsNormalPlay() && !IsFailed; }
  bool CanRetry() const;
  LiveChoice AnotherTry() const;
  const LiveStageBehavior& Rules() const { return LiveStageBehavior::Of(Situation); }
  OpenEventType PlayEventType() const { return Rules().EventType; }            // the event that the live belongs to
  OpenEventType EventTopType() const;           // the one whose top screen can be reached from here
  std::optional<int32_t> QstLiveEventId() const;               // none: songs have no missions now

  // ---- from screen to screen
  Engine::ReactiveValue<Id> CurrentViewTransitionId = Id::None;
  Engine::ReactiveValue<bool> IsFinished = false;
  Engine::Subject<> OnTurnPage;
  bool IsSkip = false;                          // screens stand at their end at once
  bool IsBack = false;                          // this one is seen again
  Id FirstTransitionId() const { return transition.empty() ? Id::None : transition.front(); }
  Id LastTransitionId() const { return transition.empty() ? Id::None : transition.back(); }
  bool ContainShowView(Id id) const { return std::ranges::find(transition, id) != transition.end(); }
  bool ContainShowViewIds(const std::vector<Id>& ids) const {
    return std::ranges::any_of(ids, [this](Id id) { return ContainShowView(id); });
  }
  void InitView() { MoveTo(0); }
  void NextView() { MoveTo(index + 1); }
  void TurnPage() { OnTurnPage.Publish(); }     // the same screen goes on
  void SkipView(Id id) { MoveTo(static_cast<size_t>(std::ranges::find(transition, id) - transition.begin())); }
  Id PrevTransitionId(Id id) const;

private:
  static void OpenNextMedley(const SynchroGaugeModel& gauge);
  void ReadPlayStatus();
  void ReadGrowth();
  void SetTransition(const std::vector<Id>& served);
  void MoveTo(size_t newIndex);
  std::vector<Id> transition;
  size_t index = 0;
};
