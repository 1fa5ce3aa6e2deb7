/*
 * Turns what another screen knows, be it a choice on the first screen, an idol, an episode's
 * number or the running scene's model, into the layer where the episode scene begins. The category
 * helpers translate between categories and scene types, and a jump command is registered at
 * startup. The layer is null when an episode is not found; the jump command and
 * EpisodeScene::LoadAsync both answer that with an exception.
 */
#include "EpisodeTypes.h"
#include "EpisodeScene.h"
#include "foundation/Hook.h"
#include "foundation/ServerCallbackAnalyzer.h"

namespace ovo::Episode {

std::string_view EpisodeCategoryExtension::GetName(EpisodeCategory category) {
  switch (category) {
    case EpisodeCategory::Main: return "メインエピソード";
    case EpisodeCategory::Sub: return "サブエピソード";
    case EpisodeCategory::Event: return "イベントエピソード";
  }
  return "";
}

EpisodeSceneType EpisodeCategoryExtension::GetSceneType(EpisodeCategory category, EpisodeSceneType otherwise) {
  switch (category) {
    case EpisodeCategory::Main: return EpisodeSceneType::Main;
    case EpisodeCategory::Sub: return EpisodeSceneType::Sub;
    case EpisodeCategory::Event: return EpisodeSceneType::Event;
  }
  return otherwise;
}

// Character and None fall to Main as well, so the first screen opens there unless it is given Sub
// or Event.
EpisodeCategory EpisodeCategoryExtension::GetCategory(EpisodeSceneType type) {
  return type == EpisodeSceneType::Sub ? EpisodeCategory::Sub
    : type == EpisodeSceneType::Event  ? EpisodeCategory::Event
                                       : EpisodeCategory::Main;
}

EpisodeSceneLoadParameter::EpisodeSceneLoadParameter(const EpisodeTopSelectData& selected, CampaignScenarioIds campaign)
  : SceneType(selected.SceneType), CampaignScenarioIdsTable(std::move(campaign)) {
  FirstSelectedScenarioLayerModel = selected.CharacterId
    ? std::make_shared<CharacterLayerModel>(*selected.CharacterId)
    : ScenarioLayerUtility::LayerOf(EpisodeCategoryExtension::GetCategory(SceneType), selected.LayerId);
}

EpisodeSceneLoadParameter::EpisodeSceneLoadParameter(int32_t characterId)
  : SceneType(EpisodeSceneType::Character), FirstSelectedScenarioLayerModel(std::make_shared<CharacterLayerModel>(characterId)) {}

// SceneType stays None, and CreateAsync reads it off the layer. The episode is picked out only
// when the layer shown is its own, at 0 steps up.
EpisodeSceneLoadParameter::EpisodeSceneLoadParameter(int64_t scenarioId, int32_t goUpCount)
  : FirstSelectedScenarioLayerModel(ScenarioLayerUtility::GetScenarioLayerModel(scenarioId, goUpCount)) {
  if (goUpCount == 0 && FirstSelectedScenarioLayerModel)
    FirstPickupScenarioLayerModel = std::make_shared<ScenarioLayerModel>(*ScenarioMaster::GetByPK(scenarioId));
}

EpisodeSceneLoadParameter::EpisodeSceneLoadParameter(const EpisodeSceneModel& model)
  : SceneType(model.SceneType), FirstSelectedScenarioLayerModel(model.SelectedScenarioLayerModel()) {}

AT_START {
  ServerCallbackAnalyzer::RegisterScene(Scene::Episode, 2, [](ServerCallbackParameter& pieces) {
    // "Episode,1004,0" gives 1004 and then 0. The order holds because declarators in one
    // declaration are evaluated from left to right.
    auto scenarioId = pieces.dequeueInt(), goUpCount = pieces.dequeueInt();
    auto parameter = std::make_shared<EpisodeSceneLoadParameter>(int64_t{scenarioId}, goUpCount);
    if (!parameter->FirstSelectedScenarioLayerModel) throw std::invalid_argument(Format("there is no episode {0}", scenarioId));
    return parameter;
  });
}

}
