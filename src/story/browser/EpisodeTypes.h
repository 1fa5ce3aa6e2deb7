#pragma once
// How the episode screens are entered:
//
//   SceneManager::Instance().LoadScene(Scene::Episode, std::make_shared<ovo::Episode::EpisodeSceneLoadParameter>(scenarioId, 0));
//
// or by the jump command "Episode,1004,0".
#include "foundation/Scene.h"
#include "story/data/LayerModels.h"

namespace ovo {

// From one of the three categories, from an idol, or with an episode that another screen named.
ENUMERATION(EpisodeSceneType, int32_t, None = 0, Main = 1, Sub = 2, Event = 3, Character = 4)

namespace Episode {

namespace EpisodeCategoryExtension {
std::string_view GetName(EpisodeCategory category);
EpisodeSceneType GetSceneType(EpisodeCategory category, EpisodeSceneType otherwise);
EpisodeCategory GetCategory(EpisodeSceneType type);
}

// What was chosen on the first screen.
struct EpisodeTopSelectData {
  EpisodeTopSelectData(EpisodeCategory category, int32_t layerId)
    : SceneType(EpisodeCategoryExtension::GetSceneType(category, EpisodeSceneType::None)), LayerId(layerId) {}
  explicit EpisodeTopSelectData(int32_t characterId) : SceneType(EpisodeSceneType::Character), CharacterId(characterId) {}
  EpisodeSceneType SceneType;
  int32_t LayerId = 0;
  std::optional<int32_t> CharacterId;
};

struct EpisodeTopSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(EpisodeTopSceneLoadParameter, ISceneLoadParameter)
  FIELD(SceneType, EpisodeSceneType) = EpisodeSceneType::None;
  RECORD_END
  EpisodeTopSceneLoadParameter() = default;
  explicit EpisodeTopSceneLoadParameter(EpisodeSceneType sceneType) : SceneType(sceneType) {}
  EpisodeCategory FirstSelectCategory() const { return EpisodeCategoryExtension::GetCategory(SceneType); }
};

using CampaignScenarioIds = std::shared_ptr<const std::set<int64_t>>;

class EpisodeSceneModel;
struct EpisodeSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(EpisodeSceneLoadParameter, ISceneLoadParameter)
  RECORD_END
  EpisodeSceneLoadParameter() = default;
  EpisodeSceneLoadParameter(const EpisodeTopSelectData& selected, CampaignScenarioIds campaign);
  explicit EpisodeSceneLoadParameter(int32_t characterId);
  // The layer that holds the episode, or one so many further up.
  EpisodeSceneLoadParameter(int64_t scenarioId, int32_t goUpCount);
  explicit EpisodeSceneLoadParameter(const EpisodeSceneModel& model);

  EpisodeSceneType SceneType = EpisodeSceneType::None;
  LayerModel FirstSelectedScenarioLayerModel;   // none: what was asked for is not in the tables
  LayerModel FirstPickupScenarioLayerModel;     // its list begins there
  CampaignScenarioIds CampaignScenarioIdsTable; // none: the server is asked
};

}

}
