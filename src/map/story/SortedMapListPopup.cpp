/*
 * Fills a popup with the numbered maps, group after group, and hands back the id of the one that
 * is chosen. Initialize turns the masters into one row model per group; each row draws its maps
 * through pooled nodes, and a click on one climbs back up to the popup's Choose. One flat count of
 * maps, times a fixed step, gives both the place where the list starts and the two scroll lines
 * between which the button to the current map hides.
 */
#include "SortedMapListPopup.h"
#include "foundation/SceneManager.h"

namespace Map {

MapNameNodeModel::MapNameNodeModel(const MapMaster& master, bool isTarget) : Master(&master), IsTarget(isTarget) {
  bool isCleared = MapProgressRepository::Get(MapKey(master)).IsCleared();
  // Cleared is asked first, as a cleared map can be released as well and would then pass for one
  // in progress.
  Progress = isCleared ? MapState::Cleared : MapMasterExtensions::IsReleased(master) ? MapState::InProgress : MapState::Locked;
}

SortedMapListNodeModel::SortedMapListNodeModel(const ::MapGroupMaster& group, std::optional<int64_t> targetMapId) : MapGroupMaster(group) {
  std::vector<const MapMaster*> maps = MapMaster::FindAll([&](auto& map) { return map.GroupId == group.Id; });
  std::ranges::sort(maps, {}, &MapMaster::Id);
  // With no target, the comparison with the empty optional is false for each map, so none is
  // marked.
  for (auto map : maps) MapList.emplace_back(*map, map->Id == targetMapId);
}

// Gaps lie only between maps: three take 3 * 75 + 2 * 10 = 245. A group without maps would come to
// -10, but the popup leaves such groups out.
float SortedMapListNodeModel::NodeSize() const {
  auto count = static_cast<float>(MapList.size());
  return MapNodeSize * count + Space * (count - 1);
}

// Subscribing here and not in Render keeps a pooled node from answering one click several times
// after it is drawn again. The id is read at the click, so it belongs to the map drawn last.
void MapNameNode::OnStart() {
  confirmMapButton->Clicked().Subscribe(*this, [this] { GetAbove<SortedMapListPopup>()->Choose(master->Id); });
}

void MapNameNode::Render(const MapNameNodeModel& model) {
  master = model.Master;
  subTitle->SetText(master->Subtitle);
  episodeName->Host().SetActive(!master->EpisodeName.empty());
  episodeName->SetText("「" + master->EpisodeName + "」");
  clearIcon->SetActive(model.Progress == MapState::Cleared);
  confirmMapButton->Host().SetActive(model.Progress == MapState::InProgress);
  inProgressMark->SetActive(model.Progress == MapState::InProgress);
  lockImage->SetActive(model.Progress == MapState::Locked);
  featureImage->SetActive(model.IsTarget);
}

void SortedMapListNode::onCreate() {
  nodePool.Initialize(*mapNameNodeBase);
  mapNameNodeBase->Host().SetActive(false);
}

void SortedMapListNode::UpdateData() {
  auto& model = *Data<SortedMapListNodeModel>();
  Host().SetHeight(model.NodeSize());
  auto area = MapAreaMaster::GetByPK(model.MapGroupMaster.AreaId);
  areaNameText->SetText("EPISODE " + (area ? area->Name : ""));
  groupNameText->Host().SetActive(!model.MapGroupMaster.Name.empty());
  groupNameText->SetText(model.MapGroupMaster.Name);
  // The node may have shown another group before, so its old rows go back first; otherwise they
  // would stay among the new ones.
  nodePool.ReturnAll();
  float y = 0;
  for (auto& map : model.MapList) {
    auto& row = nodePool.Get(&*mapListParent);
    row.Host().SetAnchoredPosition(Vec2{0, -y});
    row.Render(map);
    y += SortedMapListNodeModel::MapNodeSize + SortedMapListNodeModel::Space;
  }
}

// Slides the text down with the upper edge of the mask, but not past the end of the group. In a
// node 245 high with a text of 60, an edge 100 below the node's top puts the text at -100, and one
// at 230 leaves it at -185. The inner max keeps the clamp's bounds in order when the text is the
// taller one.
void SortedMapListNode::OnLateUpdate() {
  float hidden =
    Host().ToLocal(Vec2(maskRect->ToWorld({0, maskRect->Bounds().Top(), 0}).x, maskRect->ToWorld({0, maskRect->Bounds().Top(), 0}).y)).y -
    Host().Bounds().Top();
  float most = Host().Size().y - textArea->Size().y;
  textArea->SetAnchoredPosition(Vec2{textArea->AnchoredPosition().x, std::clamp(hidden, -std::max(0.f, most), 0.f)});
}

// Above the upper line the row has left the view at the top, below the lower line it has not yet
// come in at the bottom. A row at 880, 75 high, in a mask of 600 gives 955 and 280.
void CurrentMapButton::Initialize(float nodeTopPosition, float nodeSize, float firstPosition) {
  currentMapUpperLine = nodeTopPosition + nodeSize;
  currentMapLowerLine = nodeTopPosition - mask->Size().y;
  StateUpdate(firstPosition);
}

void CurrentMapButton::StateUpdate(float scrollPosY) {
  bool isAbove = scrollPosY > currentMapUpperLine, isBelow = scrollPosY < currentMapLowerLine;
  button->Host().SetActive(isAbove || isBelow);
  arrowImage->SetScale({1, isAbove ? 1.f : -1.f, 1});
}

void SortedMapListPopup::Initialize(std::optional<int64_t> targetMapId) {
  std::vector<const ::MapGroupMaster*> groups = ::MapGroupMaster::FindAll([](auto&) { return true; });
  std::ranges::sort(groups, {}, &::MapGroupMaster::Id);
  std::vector<std::shared_ptr<SortedMapListNodeModel>> rows;
  std::vector<int64_t> ids;
  for (auto group : groups) {
    auto row = std::make_shared<SortedMapListNodeModel>(*group, targetMapId);
    for (auto& map : row->MapList) ids.push_back(map.Master->Id);
    if (!row->MapList.empty()) rows.push_back(std::move(row));
  }

  constexpr float step = SortedMapListNodeModel::MapNodeSize + SortedMapListNodeModel::Space;
  // An id that is not listed yields the size of the list, so callers check that it is there first.
  auto placeOf = [&](int64_t mapId) { return static_cast<float>(std::ranges::find(ids, mapId) - ids.begin()); };
  auto current = MapProgressRepository::CurrentMap();
  auto first = targetMapId.value_or(current.MapId);
  // Starts one map early so that the one before stays in view: place 10 gives 9 * 85 = 765. An
  // unlisted map starts the list at the top.
  float start = std::ranges::count(ids, first) ? std::max(0.f, placeOf(first) - 1) * step : 0;
  list->MakeList(rows, 0, start);
  bool isListed = !current.IsFree && std::ranges::count(ids, current.MapId);
  currentMapButton->Host().SetActive(isListed);
  if (isListed) {
    float here = placeOf(current.MapId);
    currentMapButton->Initialize(ListPaddingTop + here * step, SortedMapListNodeModel::MapNodeSize, start);
    currentMapButton->OnClick().Subscribe(*this, [this, here] { list->ScrollTo(std::max(0.f, here - 1) * step, 1, Ease::OutQuart); });
    list->OnScroll().Subscribe(*this, [this](float position) { currentMapButton->StateUpdate(position); });
  }

  gotoLiveStageButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::SongSelect, {}, {.forceReload = true}); });
  gotoBattleStageButton->Clicked().Subscribe(
    *this, [] { SceneManager::Instance().LoadScene(Scene::BattleStageSelect, {}, {.forceReload = true}); });
  // Not awaited, so the popup does not wait for the lock button to get ready.
  Forget(ShowBattleLockAsync());
}

Task<> SortedMapListPopup::ShowBattleLockAsync() {
  if (co_await battleStageLockButton->InitializeAsync()) co_await battleStageLockButton->PlayIfCanAsync(false);
}

DEFINE_COMPONENT(MapNameNode)
DEFINE_COMPONENT(SortedMapListNode)
DEFINE_COMPONENT(CurrentMapButton)
DEFINE_COMPONENT(SortedMapListPopup)

}
