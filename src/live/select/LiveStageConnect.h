#pragma once
// Turns "go" into a running live: asks what has to be asked, pays, remembers the live for a restart, lets the leader say
// something, and opens the stage. Nothing is paid for a live that this device cannot play.
//
//   connect->Initialize(chart, guestUserId, resourceInfo);
//   connect->ConnectLiveStart(unit);
#include "LiveResourceInfo.h"
#include "foundation/Basics.h"
#include "live/stage/Chart.h"
#include "net/Params.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Unit.h"
#include "player/StatusViews.h"

class LiveStageConnectBase : public Component {
  ABSTRACT_COMPONENT(LiveStageConnectBase, Component)
protected:
  FIELD(charismaGauge, OptionalRef<ovo::Component::CharismaGauge>);      // shows at once what the live took
  RECORD_END
public:
  using Unit = NetworkModel::UserUnitNetworkModel;
  std::function<void()> OnStarted = [] {};      // the live is paid, the stage comes next
  std::function<void()> OnGivenBack = [] {};    // it did not come, and the live costs nothing

  virtual void Initialize(NetworkModel::Chart chart, int64_t guestUserId, LiveResourceInfoModel liveResourceInfo);
  void ConnectLiveStart(Unit unit) { Begin(std::move(unit), LivePlayMode::Normal); }
  Task<> ConnectPracticeLiveStartAsync(Unit unit);
  void ConnectRetryLiveStart(NetworkModel::Chart chart, int64_t guestUserId, LiveResourceInfoModel liveResourceInfo, Unit unit, LivePlayMode livePlayMode);

protected:
  // Ends without a live when the player thinks better of it, or it cannot be.
  virtual Task<> connectStartAsync() = 0;
  virtual Orrery::Network::DefaultParam getCommonParameter(int64_t resourceConsumeRate) const;
  Task<> connectLiveStartAsync(LiveSituation situation, int32_t resourceNum, int32_t resourceConsumeRate);
  Task<bool> checkPracticeConfirmPopupAsync();
  void Begin(Unit unit, LivePlayMode mode);

  NetworkModel::Chart chart;
  int64_t guestUserId = 0;
  LiveResourceInfoModel liveResourceInfo;
  Unit unit;
  LivePlayMode livePlayMode = LivePlayMode::Normal;
  int64_t leaderSurfaceCardId = 0;
  bool isRetry = false;

private:
  static Task<> RunAsync(Ref<LiveStageConnectBase> self);
  static Task<> OpenStageAsync(Ref<LiveStageConnectBase> self, int64_t playId);
  static Task<> GiveBackAsync(Ref<LiveStageConnectBase> self, int64_t playId);
  std::string WhyNot() const;                   // the live cannot be played here; empty when it can
  bool isStarting = false;
};

class LiveStageConnectNormal : public LiveStageConnectBase {
  DECLARE_COMPONENT(LiveStageConnectNormal, LiveStageConnectBase)
  RECORD_END
protected:
  Task<> connectStartAsync() override;
};
