/*
 * Builds the tree of story layers and episodes from the master tables, step by step as it is asked
 * for, and keeps apart from it which layers are opened. A model makes its parent, children and
 * episode ids at the first call and holds on to them. Neighbours are new objects made from the
 * rows, not links to the models they were reached from. The same scheme serves bookmarks and the
 * view by idol.
 */
#include "LayerModels.h"
#include "cards/CharacterMaster.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"

namespace ovo::Episode {

using ScenarioLayerUtility::LayerOf;
using StringExtension::ReplaceEpisodeTitle;

// Tables come from outside: layers that hold each other end here.
static constexpr size_t deepestLayer = 16;

// A missing parent is remembered as well, so a top layer does not search again. The parent is a
// fresh model: compare ids, not pointers.
LayerModel ILayerModel::ParentLayerModel() const {
  if (!parent) parent = MakeParent();
  return *parent;
}
const std::vector<LayerModel>& ILayerModel::ChildLayerModelList() const {
  if (!children) children = MakeChildren();
  return *children;
}
// Kept once gathered: an episode published later does not appear in a model that has already
// answered.
const std::vector<int64_t>& ILayerModel::AllChildScenarioIdList() const {
  if (!scenarioIds) scenarioIds = MakeScenarioIds();
  return *scenarioIds;
}
std::vector<int64_t> ILayerModel::MakeScenarioIds() const {
  std::vector<int64_t> ids;
  for (auto& child : ChildLayerModelList())
    ids.insert(ids.end(), child->AllChildScenarioIdList().begin(), child->AllChildScenarioIdList().end());
  return ids;
}

LayerModel ScenarioLayerUtility::LayerOf(EpisodeCategory category, int32_t layerId) {
  auto row = layerId ? ScenarioLayerMaster::GetByPK(category, layerId) : nullptr;
  return row ? std::make_shared<ScenarioParentLayerModel>(*row) : nullptr;
}

// Whether the way up from this layer ends.
static bool LeadsToTheTop(const ScenarioLayerMaster* layer) {
  // A chain of 16 layers passes. Two layers that name each other as parent use up the 16 steps and
  // give false, so neither gets a parent or children. A ParentId whose row is missing counts as
  // the top.
  for (size_t steps = 0; steps < deepestLayer; ++steps) {
    if (!layer || layer->ParentId == 0) return true;
    layer = ScenarioLayerMaster::GetByPK(layer->Category, layer->ParentId);
  }
  return false;
}

// The member shares its name with the type, so the parameter's type needs the leading ::. Lookup
// before a :: passes over members that are no types, which is why the static calls below work
// without it.
ScenarioParentLayerModel::ScenarioParentLayerModel(const ::ScenarioLayerMaster& master)
  : ILayerModel(ReplaceEpisodeTitle(master.Title), ReplaceEpisodeTitle(master.Subtitle)), ScenarioLayerMaster(master) {}
LayerModel ScenarioParentLayerModel::MakeParent() const {
  return LeadsToTheTop(&ScenarioLayerMaster) ? LayerOf(ScenarioLayerMaster.Category, ScenarioLayerMaster.ParentId) : nullptr;
}
std::vector<LayerModel> ScenarioParentLayerModel::MakeChildren() const {
  std::vector<LayerModel> made;
  if (!LeadsToTheTop(&ScenarioLayerMaster)) return made;
  for (auto layer : ScenarioLayerMaster::GetScenarioChildLayerMasterList(ScenarioLayerMaster))
    made.push_back(std::make_shared<ScenarioParentLayerModel>(*layer));
  for (auto scenario : ScenarioMaster::GetChildLayerScenarioList(ScenarioLayerMaster))
    made.push_back(std::make_shared<ScenarioLayerModel>(*scenario));
  return made;
}

ScenarioLayerModel::ScenarioLayerModel(const ::ScenarioMaster& master)
  : ILayerModel(ReplaceEpisodeTitle(master.Title), ReplaceEpisodeTitle(master.Subtitle)), ScenarioMaster(master) {}
// An episode reached through an idol also leads up to its story layer, not back to the idol.
LayerModel ScenarioLayerModel::MakeParent() const { return LayerOf(ScenarioMaster.Category, ScenarioMaster.ParentLayerId); }
std::vector<int64_t> ScenarioLayerModel::MakeScenarioIds() const {
  // Unpublished episodes stay in the tree as children but add no id.
  if (!ScenarioUtility::IsPublishedScenario(ScenarioMaster.ScenarioId)) return {};
  return {ScenarioMaster.ScenarioId};
}

// BookmarkRepositoryModel has to be declared before SavedDateString: members are set in the order
// of declaration, and the date is read from the member because the parameter has been moved from.
BookmarkLayerModel::BookmarkLayerModel(const ::ScenarioMaster& master, IReadOnlyBookmarkRepositoryModel model)
  : ScenarioLayerModel(master),
    BookmarkRepositoryModel(std::move(model)),
    SavedDateString(MessageManager::GetMessage(
      MessageID::SavedDateLabel, TimeUtility::UnixTimeToDateString(BookmarkRepositoryModel->Date, DateFormatType::WithoutDayOfWeek))) {}
std::vector<std::shared_ptr<const BookmarkLayerModel>> BookmarkLayerModel::CreateAll() {
  std::vector<std::shared_ptr<const BookmarkLayerModel>> models;
  for (auto& bookmark : BookmarkRepository::Instance().GetAll())
    if (auto scenario = ::ScenarioMaster::GetByPK(bookmark->ScenarioId))
      models.push_back(std::make_shared<BookmarkLayerModel>(*scenario, bookmark));
  return models;
}

// ---- by idol

static std::string TitleOf(int32_t characterId, std::optional<bool> isMain) {
  if (isMain) return MessageManager::GetMessage(*isMain ? MessageID::MainCharacterEpisode : MessageID::SubCharacterEpisode);
  auto character = CharacterMaster::GetByPK(characterId);
  return character ? character->CharacterName : "";
}
// Without isMain this is the idol herself; true and false are the two halves below her.
CharacterLayerModel::CharacterLayerModel(int32_t characterId, std::optional<bool> isMain)
  : ILayerModel(TitleOf(characterId, isMain), ""), CharacterId(characterId), IsMainCharacter(isMain) {}
LayerModel CharacterLayerModel::MakeParent() const {
  return IsMainCharacter ? std::make_shared<CharacterLayerModel>(CharacterId) : nullptr;
}
std::vector<LayerModel> CharacterLayerModel::MakeChildren() const {
  if (!IsMainCharacter)
    return {std::make_shared<CharacterLayerModel>(CharacterId, true), std::make_shared<CharacterLayerModel>(CharacterId, false)};
  std::vector<LayerModel> made;
  for (auto& scenario : ScenarioMaster::Load()) {
    bool isMain = std::ranges::count(scenario.MainCharacterIdsString, CharacterId) > 0;
    bool appears = std::ranges::count(scenario.SubCharacterIdsString, CharacterId) > 0;
    // An idol named in both lists has the episode under main alone, so it does not come up in both
    // halves.
    if (*IsMainCharacter ? isMain : appears && !isMain) made.push_back(std::make_shared<ScenarioLayerModel>(scenario));
  }
  return made;
}

// The model itself comes first, then upwards. Up to 17 entries fit: an episode and 16 layers above
// it.
std::vector<LayerModel> ILayerModelExtension::GetParentScenarioLayerModelList(LayerModel childLayerModel) {
  std::vector<LayerModel> models;
  for (auto model = std::move(childLayerModel); model && models.size() <= deepestLayer; model = model->ParentLayerModel())
    models.push_back(model);
  return models;
}

std::vector<std::shared_ptr<const ScenarioParentLayerModel>> ScenarioLayerUtility::CreateFirstLayerModels(EpisodeCategory category) {
  std::vector<std::shared_ptr<const ScenarioParentLayerModel>> models;
  for (auto layer : ScenarioLayerMaster::GetScenarioFirstLayerMasterList(category))
    models.push_back(std::make_shared<ScenarioParentLayerModel>(*layer));
  return models;
}

// Count 0 gives the layer that holds the episode, 1 the one above; the climb stops early at the
// top or at a missing row. An unknown episode gives null.
std::shared_ptr<const ScenarioParentLayerModel> ScenarioLayerUtility::GetScenarioLayerModel(int64_t scenarioId, int32_t goUpCount) {
  auto scenario = ScenarioMaster::GetByPK(scenarioId);
  auto layer = scenario ? ScenarioLayerMaster::GetByPK(scenario->Category, scenario->ParentLayerId) : nullptr;
  for (auto left = std::min<int32_t>(goUpCount, deepestLayer); layer && left > 0 && layer->ParentId != 0; --left) {
    auto parent = ScenarioLayerMaster::GetByPK(layer->Category, layer->ParentId);
    if (!parent) break;
    layer = parent;
  }
  return layer ? std::make_shared<ScenarioParentLayerModel>(*layer) : nullptr;
}

// ---- opened layers

namespace UserScenarioLayerModelService {

static UserScenarioLayersRepository& Layers() {
  static UserScenarioLayersRepository layers;
  return layers;
}

void UpdateRepositoryModels(const OrderedMap<int64_t, bool>& userScenarioLayers) {
  using namespace ScenarioLayerUtility;
  for (auto& [id, isOpened] : userScenarioLayers) UpdateRepositoryModel(GetEpisodeCategory(id), GetScenarioLayerId(id), isOpened);
}
void UpdateRepositoryModel(int32_t category, int64_t layerId, bool isOpened) {
  Layers().Add(ScenarioLayerUtility::GetLayerUniqueId(category, layerId),
    std::make_shared<UserScenarioLayerRepositoryModel>(UserScenarioLayerRepositoryModel{category, layerId, isOpened}));
}
std::shared_ptr<const UserScenarioLayerRepositoryModel> GetModel(int32_t category, int64_t layerId) {
  return Layers().Get(ScenarioLayerUtility::GetLayerUniqueId(category, layerId));
}
// A layer nobody has reported counts as open, and so does one forgotten by ClearCache until it is
// reported again.
bool IsOpened(const ScenarioParentLayerModel& model) {
  auto known = Layers().Get(ScenarioLayerUtility::GetLayerUniqueId(model.ScenarioLayerMaster));
  return !known || known->IsOpened;
}
void ClearCache() { Layers().Clear(); }

}

}
