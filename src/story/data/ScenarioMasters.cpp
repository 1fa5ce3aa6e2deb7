/*
 * Answers questions about layers and episodes from the master tables. Rows are first picked by one
 * column and then narrowed by category, because a layer's id only has meaning inside its category.
 * Voice names and the voiced or unvoiced decision both come from splitting the script's name with
 * PartsOf.
 */
#include "ScenarioMasters.h"
#include "foundation/Utility.h"
#include "storage/resources/ResourceManager.h"

// Cuts at each "_" or ".", so "cider_001.json" gives "cider", "001" and "json". An empty name
// still gives one empty part, which is why callers may take the first part unchecked. The parts
// are views into scriptName and must not outlive it.
static std::vector<std::string_view> PartsOf(std::string_view scriptName) {
  std::vector<std::string_view> parts;
  for (size_t from = 0; from <= scriptName.size();) {
    auto to = std::min(scriptName.find_first_of("_.", from), scriptName.size());
    parts.push_back(scriptName.substr(from, to - from));
    from = to + 1;
  }
  return parts;
}

// ---- layers

static std::vector<const ScenarioLayerMaster*> LayersBelow(EpisodeCategory category, int32_t parentId) {
  // Priority is widened to 64 bits before it is negated, since the lowest 32-bit value has no
  // positive counterpart. Equal priorities fall back to the address of the row.
  std::vector<const ScenarioLayerMaster*> layers;
  for (auto layer : ScenarioLayerMaster::AllBy<&ScenarioLayerMaster::ParentId>(parentId))
    if (layer->Category == category) layers.push_back(layer);
  // Of one priority as they stand in the table.
  std::ranges::sort(layers, {}, [](auto layer) { return std::pair(-int64_t{layer->Priority}, layer); });
  return layers;
}

const ScenarioLayerMaster* ScenarioLayerMaster::GetByPK(EpisodeCategory category, int32_t layerId) {
  for (auto layer : AllBy<&ScenarioLayerMaster::LayerId>(layerId))
    if (layer->Category == category) return layer;
  return nullptr;
}
std::vector<const ScenarioLayerMaster*> ScenarioLayerMaster::GetScenarioFirstLayerMasterList(EpisodeCategory category) {
  return LayersBelow(category, 0);
}
std::vector<const ScenarioLayerMaster*> ScenarioLayerMaster::GetScenarioChildLayerMasterList(const ScenarioLayerMaster& parent) {
  return LayersBelow(parent.Category, parent.LayerId);
}

// ---- episodes

std::vector<const ScenarioMaster*> ScenarioMaster::GetChildLayerScenarioList(const ScenarioLayerMaster& layer) {
  std::vector<const ScenarioMaster*> scenarios;
  for (auto scenario : AllBy<&ScenarioMaster::ParentLayerId>(layer.LayerId))
    if (scenario->Category == layer.Category) scenarios.push_back(scenario);
  return scenarios;
}

bool ScenarioMaster::IsVoiceScenario() const {
  // The whole first part must match: "mail_001" has no voice, while "mails_001" would count as
  // voiced.
  auto kind = PartsOf(TxtPath).front();
  return kind != "mail" && kind != "exepisode";
}
std::string ScenarioMaster::VoiceCueName() const { return ScenarioUtility::GetVoiceCueSheetName(TxtPath); }
bool ScenarioMaster::IsDownloadedVoice() const { return !IsVoiceScenario() || ResourceManager::Instance().FileExists(VoiceName()); }

std::vector<RewardData> ScenarioRewardMaster::GetRewardDatas(int64_t scenarioId) {
  std::vector<RewardData> rewards;
  for (auto row : AllBy<&ScenarioRewardMaster::ScenarioId>(scenarioId))
    rewards.emplace_back(static_cast<::RewardType>(row->RewardType), row->RewardId, row->RewardNum);
  return rewards;
}

// The start second itself already counts as published.
bool ScenarioUtility::IsPublishedScenario(int64_t scenarioId) {
  auto contents = ScenarioContentsMaster::GetByPK(scenarioId);
  return !contents || Orrery::Common::Utility::GetUnixTime() >= contents->StartTime;
}

std::string ScenarioUtility::GetVoiceCueSheetName(std::string_view scriptName) {
  auto parts = PartsOf(scriptName);
  // A name without any separator, such as "cider", has no second part to read and is returned
  // whole.
  return parts.size() == 1 ? std::string(parts[0]) : std::string(parts[0]) + "_" + std::string(parts[1]);
}
