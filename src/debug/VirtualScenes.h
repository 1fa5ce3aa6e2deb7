#pragma once
// What scenes do with the server and for those that follow, without a screen: a chain of them leads anywhere, logged in and with
// everything chosen.
//
//   co_await Simulation::PassThroughAsync(Scene::LiveResult);           // as src/debug/simulations.json says it
#include "LiveOutcome.h"
#include "foundation/Basics.h"
#include "foundation/Scene.h"
#include "live/select/LiveStageConnect.h"
#include <map>

ENUMERATION(
  VirtualScene, int32_t, Title = 0, SongSelect = 1, GuestSelect = 2, LiveStageUnitSelect = 3, LiveStageMain = 4, Gacha = 5, EventTop = 6)

class VirtualSceneBase {
public:
  virtual ~VirtualSceneBase() = default;
  virtual void Initialize(const std::vector<std::string>& parameters) {}
  virtual Task<> SimulateAsync(SceneParameter param) = 0;
  virtual void Dispose() {}
  SceneParameter NextSceneParam;
};

class TitleVirtualScene : public VirtualSceneBase {
public:
  Task<> SimulateAsync(SceneParameter param) override;         // std::runtime_error when there is no account
};

class SongSelectVirtualScene : public VirtualSceneBase {
public:
  void Initialize(const std::vector<std::string>& parameters) override;       // the chart; the last one chosen when it isn't there
  Task<> SimulateAsync(SceneParameter param) override;

private:
  int64_t targetChartId = 0;
};

// The first guest comes along.
class GuestSelectVirtualScene : public VirtualSceneBase {
public:
  Task<> SimulateAsync(SceneParameter param) override;
};

// Everything that begins a live but the stage.
class LiveStageConnectNormalVirtual : public LiveStageConnectNormal {
  DECLARE_COMPONENT(LiveStageConnectNormalVirtual, LiveStageConnectNormal)
  RECORD_END
public:
  int32_t ConsumeRate = 1;

protected:
  Task<> connectStartAsync() override;
  void startMoveLiveStageTask() override;
};

// Starts the live.
class LiveStageUnitSelectVirtualScene : public VirtualSceneBase {
public:
  void Initialize(const std::vector<std::string>& parameters) override;       // how many times the cost, the number of the unit
  Task<> SimulateAsync(SceneParameter param) override;

private:
  int32_t consumeRate = 1, unitIndex = 0;
};

// Ends it, and sends its result.
class LiveStageMainVirtualScene : public VirtualSceneBase {
public:
  void Initialize(const std::vector<std::string>& parameters) override;       // names: score, combo, kind of live
  Task<> SimulateAsync(SceneParameter param) override;

private:
  FinishScoreType scoreType = FinishScoreType::CurrentScore;
  FinishComboType comboType = FinishComboType::CurrentCombo;
  LiveSituation situation = LiveSituation::None;
};

// Draws as many as there are at once from the first usual gacha.
class GachaVirtualScene : public VirtualSceneBase {
public:
  Task<> SimulateAsync(SceneParameter param) override;
};

// Of the event that is held: leads to its awards.
class EventTopVirtualScene : public VirtualSceneBase {
public:
  Task<> SimulateAsync(SceneParameter param) override;
};

struct VirtualSceneSetting {
  RECORD(VirtualSceneSetting, NoBase)
  FIELD(Scene, VirtualScene) = VirtualScene::Title;
  FIELD(Params, std::vector<std::string>);
  RECORD_END
};

struct DebugStarterSetting {
  RECORD(DebugStarterSetting, NoBase)
  FIELD(settings, std::map<std::string, std::vector<VirtualSceneSetting>>);       // by scene: what comes before it
  FIELD(sceneAlias, std::map<std::string, std::string>);                          // scenes that others stand for
  RECORD_END
  const std::vector<VirtualSceneSetting>* TryGet(::Scene scene) const;
  ::Scene GetTargetScene(::Scene scene) const;    // std::runtime_error when they go round in a circle
};

namespace Simulation {
// What the scene is then opened with; none when it needs nothing before it.
Task<std::optional<SceneParameter>> PassThroughAsync(Scene scene);
}
