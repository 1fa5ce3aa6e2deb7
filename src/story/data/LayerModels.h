#pragma once
// The story as a tree: layers that hold layers and episodes, and the same episodes by the idols who appear in them. Its parts
// are made when somebody looks at them.
//
//   for (auto& layer : ScenarioLayerUtility::CreateFirstLayerModels(EpisodeCategory::Main)) …
#include "ScenarioMasters.h"
#include "ScenarioRepository.h"

namespace ovo::Episode {

class ILayerModel;
using LayerModel = std::shared_ptr<const ILayerModel>;

class ILayerModel {
public:
  virtual ~ILayerModel() = default;
  virtual const std::string& LayerTitle() const { return title; }
  virtual const std::string& LayerSubTitle() const { return subTitle; }
  virtual bool IgnoreBreadCrumbs() const { return false; }          // the trail of where the player is leaves it out
  LayerModel ParentLayerModel() const;                              // none at the top
  const std::vector<LayerModel>& ChildLayerModelList() const;       // empty for an episode
  const std::vector<int64_t>& AllChildScenarioIdList() const;       // all published episodes below; of an episode, itself

protected:
  ILayerModel(std::string title, std::string subTitle) : title(std::move(title)), subTitle(std::move(subTitle)) {}
  virtual LayerModel MakeParent() const { return nullptr; }
  virtual std::vector<LayerModel> MakeChildren() const { return {}; }
  virtual std::vector<int64_t> MakeScenarioIds() const;

private:
  std::string title, subTitle;
  mutable std::optional<LayerModel> parent;
  mutable std::optional<std::vector<LayerModel>> children;
  mutable std::optional<std::vector<int64_t>> scenarioIds;
};

class ScenarioParentLayerModel : public ILayerModel {
public:
  explicit ScenarioParentLayerModel(const ::ScenarioLayerMaster& master);
  const ::ScenarioLayerMaster& ScenarioLayerMaster;
  bool IgnoreBreadCrumbs() const override { return ScenarioLayerMaster.IgnoreBreadCrumbs > 0; }

protected:
  LayerModel MakeParent() const override;
  std::vector<LayerModel> MakeChildren() const override;
};

class ScenarioLayerModel : public ILayerModel {
public:
  explicit ScenarioLayerModel(const ::ScenarioMaster& master);
  const ::ScenarioMaster& ScenarioMaster;
  bool IgnoreBreadCrumbs() const override { return true; }
  bool IsExistsBookmark() const { return BookmarkRepository::Instance().Find(ScenarioMaster.ScenarioId) != nullptr; }

protected:
  LayerModel MakeParent() const override;
  std::vector<int64_t> MakeScenarioIds() const override;
};

class BookmarkLayerModel : public ScenarioLayerModel {
public:
  BookmarkLayerModel(const ::ScenarioMaster& master, IReadOnlyBookmarkRepositoryModel model);
  IReadOnlyBookmarkRepositoryModel BookmarkRepositoryModel;
  std::string SavedDateString;
  // Of all that the player has set; one whose episode is gone is left out.
  static std::vector<std::shared_ptr<const BookmarkLayerModel>> CreateAll();
};

// An idol, or the episodes that are about her, or those in which she only appears.
class CharacterLayerModel : public ILayerModel {
public:
  explicit CharacterLayerModel(int32_t characterId, std::optional<bool> isMain = {});
  const int32_t CharacterId;
  const std::optional<bool> IsMainCharacter;

protected:
  LayerModel MakeParent() const override;
  std::vector<LayerModel> MakeChildren() const override;
};

namespace ILayerModelExtension {
// The given one, what holds it, and so on to the top.
std::vector<LayerModel> GetParentScenarioLayerModelList(LayerModel childLayerModel);
}

namespace ScenarioLayerUtility {
inline constexpr int64_t UniqueIdGenerateKey = 100;
constexpr int64_t GetLayerUniqueId(int32_t category, int64_t layerId) { return layerId * UniqueIdGenerateKey + category; }
inline int64_t GetLayerUniqueId(const ScenarioLayerMaster& master) {
  return GetLayerUniqueId(static_cast<int32_t>(master.Category), master.LayerId);
}
constexpr int32_t GetEpisodeCategory(int64_t layerUniqueId) { return static_cast<int32_t>(layerUniqueId % UniqueIdGenerateKey); }
constexpr int64_t GetScenarioLayerId(int64_t layerUniqueId) { return layerUniqueId / UniqueIdGenerateKey; }

std::vector<std::shared_ptr<const ScenarioParentLayerModel>> CreateFirstLayerModels(EpisodeCategory category);
LayerModel LayerOf(EpisodeCategory category, int32_t layerId);           // none when there is no such layer
// What holds the episode, so many layers further up; none when there is no such episode.
std::shared_ptr<const ScenarioParentLayerModel> GetScenarioLayerModel(int64_t scenarioId, int32_t goUpCount);
}

// Which layers the server has opened. One that it never spoke of is open.
namespace UserScenarioLayerModelService {
void UpdateRepositoryModels(const OrderedMap<int64_t, bool>& userScenarioLayers);
void UpdateRepositoryModel(int32_t category, int64_t layerId, bool isOpened);
std::shared_ptr<const UserScenarioLayerRepositoryModel> GetModel(int32_t category, int64_t layerId);
bool IsOpened(const ScenarioParentLayerModel& model);
void ClearCache();
}

}
