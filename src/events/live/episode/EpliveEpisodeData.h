#pragma once
// Which episodes of the event are open, new or read.
#include "EpliveScenarioMaster.h"
#include "foundation/Scene.h"
#include "net/messages/QuestLive.h"
#include "story/data/ScenarioMasters.h"
#include "ui/lists/ListData.h"

struct EpliveEpisodeListData : IFlexibleSizeListData {
  EpliveEpisodeListData(const EpliveScenarioMaster& row, const NetworkModel::ResEpliveTop& top);
  const EpliveScenarioMaster* Master;
  const ::ScenarioMaster* Scenario;             // none: it is not there
  bool IsLock, IsNew;
  bool IsRead() const { return !IsLock && !IsNew; }
};

namespace EpliveEpisodes {
int64_t TotalPoint(const NetworkModel::ResEpliveTop& top);
bool IsOpening(const NetworkModel::ResEpliveTop& top);
std::vector<std::shared_ptr<EpliveEpisodeListData>> Make(const NetworkModel::ResEpliveTop& top);
// Whose episode comes next; when all have been read, the last one. None only without any.
const EpliveScenarioMaster* Current(const NetworkModel::ResEpliveTop& top);
}

struct EpliveEpisodeLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(EpliveEpisodeLoadParameter, ISceneLoadParameter)
  FIELD(Data, NetworkModel::ResEpliveTop);      // kept up to date by the scene
  FIELD(PickupScenarioId, int32_t) = 0;         // 0: the first
  RECORD_END
  EpliveEpisodeLoadParameter() = default;
  EpliveEpisodeLoadParameter(NetworkModel::ResEpliveTop data, int32_t scenarioId) : Data(std::move(data)), PickupScenarioId(scenarioId) {}
};
