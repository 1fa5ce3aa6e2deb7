#pragma once
// Turns "go" into a running live: asks what has to be asked, pays, remembers the live for a restart, lets the leader say
// something, and opens the stage. Nothing is paid for a live that this device cannot play.
//
//   connect->Initialize(choice, event);
//   connect->ConnectLiveStart(unit);
//
// The steps, in this order: connectStartAsync asks the player, connectLiveStart tells the server, which takes what the live
// costs, and startMoveLiveStageTask opens the stage. Each kind of live has a connector of its own for what is different there.
#include "events/core/EventModel.h"
#include "foundation/Basics.h"
#include "live/stage/ConsumeResource.h"
#include "live/stage/LiveChoice.h"
#include "player/StatusViews.h"

class LiveStageConnectBase : public Component {
  ABSTRACT_COMPONENT(LiveStageConnectBase, Component)
protected:
  FIELD(charismaGauge, OptionalRef<ovo::Component::CharismaGauge>);      // shows at once what the live took
  RECORD_END
public:
  using Unit = NetworkModel::UserUnitNetworkModel;
  using Event = std::shared_ptr<const ovo::Event::EventModel>;  // none for lives outside events
  std::function<void()> OnStarted = [] {};      // the live is paid, the stage comes next
  std::function<void()> OnGivenBack = [] {};    // it did not come, and the live costs nothing

  virtual void Initialize(LiveChoice newChoice, Event eventModel = {});
  const ConsumeResourceConfig& ResourceConfig() const { return resourceConfig; }        // what such a live takes
  void ConnectLiveStart(Unit unit) { Begin(std::move(unit), LivePlayMode::Normal); }
  Task<> ConnectPracticeLiveStartAsync(Unit unit);
  void ConnectRetryLiveStart(LiveChoice newChoice, LivePlayMode livePlayMode, Event eventModel = {});

protected:
  // Ends without a live when the player thinks better of it, or it cannot be.
  virtual Task<> connectStartAsync() = 0;
  virtual void startMoveLiveStageTask();        // the leader speaks, then the stage opens
  virtual NetworkModel::ReqLiveStageStart getCommonParameter(int64_t resourceConsumeRate) const;
  virtual void onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply);
  Task<> connectLiveStart(LiveSituation situation, int64_t resourceNum, int32_t resourceConsumeRate);
  Task<bool> checkLivePlayModeConfirmPopupAsync(LivePlayMode mode);
  Task<bool> checkPracticeConfirmPopupAsync();
  void Begin(Unit unit, LivePlayMode mode);
  Task<> StartAsync();
  virtual bool HasUnit() const { return !choice.Unit.ActiveList().empty(); }
  virtual const NetworkModel::UnitCardNetworkModel* Leader() const;            // who speaks before the song
  void startLegacyLive();

  LiveChoice choice;
  Event EventModel;
  LivePlayMode livePlayMode = LivePlayMode::Normal;
  ConsumeResourceConfig resourceConfig;
  int64_t leaderSurfaceCardId = 0;
  bool isRetry = false;

private:
  static Task<> RunAsync(Ref<LiveStageConnectBase> self);
  static Task<> GiveBackAsync(Ref<LiveStageConnectBase> self, int64_t playId);
  std::string WhyNot() const;                   // the live cannot be played here; empty when it can
  bool isStarting = false;
};

// Paid with charisma.
class LiveStageConnectNormal : public LiveStageConnectBase {
  DECLARE_COMPONENT(LiveStageConnectNormal, LiveStageConnectBase)
  RECORD_END
public:
  void Initialize(LiveChoice newChoice, Event eventModel = {}) override;

protected:
  Task<> connectStartAsync() override;
  int32_t getMaxBoostCoefficient() const;
  Task<> showCharismaBoostPopupAsync(LiveSituation situation, int32_t cost, int32_t maxCoefficient);
  // Whether there is enough of it; the player may use items until there is.
  Task<bool> CheckCharismaAsync(int64_t cost);
  bool CheckLegendPlayableCount();              // otherwise more tries are offered, and the start begins anew

private:
  Task<bool> RecoverAsync();
};
