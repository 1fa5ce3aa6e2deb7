/*
 * Keeps the player's episode states and bookmarks as shared models, and connects them to the rest
 * of the game through hooks set at start. Episode states are merged in one by one, while a refresh
 * of the bookmarks replaces the whole set. The status holder compares reward flags taken before
 * and after such a merge.
 */
#include "ScenarioRepository.h"
#include "LayerModels.h"
#include "foundation/Hooks.h"
#include "player/Hooks.h"

namespace ovo {

void ScenarioRepository::Update(const OrderedMap<int64_t, int32_t>& userEpisodeTable) {
  for (auto& [scenarioId, status] : userEpisodeTable) Update(scenarioId, status);
}
void ScenarioRepository::Update(int64_t scenarioId, int32_t status) {
  // An existing model is overwritten in place, so whoever shares it sees the new state. All three
  // flags are set anew from the status: 5 is 1 + 4, open and rewarded but not read.
  auto& model = dictionary[scenarioId];
  if (!model) model = std::make_shared<ScenarioModel>();
  *model = {.ScenarioId = scenarioId, .IsOpening = (status & 1) != 0, .HasRead = (status & 2) != 0, .HasRewardReceived = (status & 4) != 0};
}
std::vector<IReadOnlyScenarioModel> ScenarioRepository::GetByScenarioIds(const std::vector<int64_t>& scenarioIds) const {
  std::vector<IReadOnlyScenarioModel> models;
  for (auto id : scenarioIds)
    if (auto model = Get(id)) models.push_back(model);
  return models;
}

void BookmarkRepository::Update(const NetworkModel::UserBookmarkNetworkModel& model) {
  Add(model.userBookmarkId, std::make_shared<BookMarkRepositoryModel>(model));
}
void BookmarkRepository::Refresh(const std::vector<NetworkModel::UserBookmarkNetworkModel>& models) {
  Clear();
  for (auto& model : models) Update(model);
}
// The dictionary is keyed by bookmark id, so looking for an episode means walking through it.
IReadOnlyBookmarkRepositoryModel BookmarkRepository::Find(int64_t scenarioId) const {
  for (auto& [id, bookmark] : dictionary)
    if (bookmark->ScenarioId == scenarioId) return bookmark;
  return nullptr;
}

void Episode::ScenarioStatusDiffHolder::SetScenarioBeforeParams() {
  // The flags are copied out because Update overwrites the models themselves; kept pointers would
  // show the new state on both sides.
  for (auto& model : ScenarioRepository::Instance().GetAll()) beforeUpdateHasRewardReceived[model->ScenarioId] = model->HasRewardReceived;
}
// An episode without an earlier flag counts as not rewarded before, so one that first appears with
// its reward is reported too.
void Episode::ScenarioStatusDiffHolder::SetScenarioAfterParams() {
  for (auto& model : ScenarioRepository::Instance().GetAll())
    if (model->HasRewardReceived && !beforeUpdateHasRewardReceived[model->ScenarioId])
      nowRewardReceivedScenarioIds.insert(model->ScenarioId);
}

AT_START {
  Hooks::rewardLook[RewardType::Episode] = [](int64_t id) {
    auto scenario = ScenarioMaster::GetByPK(id);
    return scenario ? std::optional(Hooks::RewardLook{scenario->ScenarioName()}) : std::nullopt;
  };
  Hooks::updateScenarios = [](auto& scenarios) { ScenarioRepository::Instance().Update(scenarios); };
  Hooks::clearCache[GameCache::Scenarios] = [] { ScenarioRepository::Instance().Clear(); };
  Hooks::clearCache[GameCache::Bookmarks] = [] { BookmarkRepository::Instance().Clear(); };
  Hooks::clearCache[GameCache::ScenarioLayers] = Episode::UserScenarioLayerModelService::ClearCache;
}

}
