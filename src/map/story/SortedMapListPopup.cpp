#include "SortedMapListPopup.h"
#include "foundation/SceneManager.h"

namespace Map {

MapNameNodeModel::MapNameNodeModel(const MapMaster& master) : Master(&master) {
  bool isCleared = MapProgressRepository::Get(MapKey(master)).IsCleared();
  Progress = isCleared ? MapState::Cleared : MapMasterExtensions::IsReleased(master) ? MapState::InProgress : MapState::Locked;
}

SortedMapListNodeModel::SortedMapListNodeModel(const ::MapGroupMaster& group) : MapGroupMaster(group) {
  std::vector<const MapMaster*> maps = MapMaster::FindAll([&](auto& map) { return map.GroupId == group.Id; });
  std::ranges::sort(maps, {}, &MapMaster::Id);
  for (auto map : maps) MapList.emplace_back(*map);
}

float SortedMapListNodeModel::NodeSize() const {
  auto count = static_cast<float>(MapList.size());
  return MapNodeSize * count + Space * (count - 1);
}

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
  nodePool.ReturnAll();
  float y = 0;
  for (auto& map : model.MapList) {
    auto& row = nodePool.Get(&*mapListParent);
    row.Host().SetAnchoredPosition(Vec2{0, -y});
    row.Render(map);
    y += SortedMapListNodeModel::MapNodeSize + SortedMapListNodeModel::Space;
  }
}

void SortedMapListNode::OnLateUpdate() {
  float hidden =
    Host().ToLocal(Vec2(maskRect->ToWorld({0, maskRect->Bounds().Top(), 0}).x, maskRect->ToWorld({0, maskRect->Bounds().Top(), 0}).y)).y -
    Host().Bounds().Top();
  float most = Host().Size().y - textArea->Size().y;
  textArea->SetAnchoredPosition(Vec2{textArea->AnchoredPosition().x, std::clamp(hidden, -std::max(0.f, most), 0.f)});
}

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

void SortedMapListPopup::Initialize() {
  std::vector<const ::MapGroupMaster*> groups = ::MapGroupMaster::FindAll([](auto&) { return true; });
  std::ranges::sort(groups, {}, &::MapGroupMaster::Id);
  std::vector<std::shared_ptr<SortedMapListNodeModel>> rows;
  for (auto group : groups)
    if (auto row = std::make_shared<SortedMapListNodeModel>(*group); !row->MapList.empty()) rows.push_back(std::move(row));

  constexpr float step = SortedMapListNodeModel::MapNodeSize + SortedMapListNodeModel::Space;
  auto current = MapProgressRepository::CurrentMap();
  int before = 0;
  bool isListed = false;
  for (auto& row : rows)
    for (auto& map : row->MapList) {
      isListed = isListed || MapKey(*map.Master) == current;
      before += !isListed;
    }
  float first = isListed ? std::max(0.f, static_cast<float>(before - 1) * step) : 0;
  list->MakeList(rows, 0, first);
  currentMapButton->Host().SetActive(isListed);
  if (isListed) {
    currentMapButton->Initialize(ListPaddingTop + static_cast<float>(before) * step, SortedMapListNodeModel::MapNodeSize, first);
    currentMapButton->OnClick().Subscribe(*this, [this, first] { list->ScrollTo(first, 1, Ease::OutQuart); });
    list->OnScroll().Subscribe(*this, [this](float position) { currentMapButton->StateUpdate(position); });
  }

  gotoLiveStageButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::SongSelect, {}, {.forceReload = true}); });
  gotoBattleStageButton->Clicked().Subscribe(
    *this, [] { SceneManager::Instance().LoadScene(Scene::BattleStageSelect, {}, {.forceReload = true}); });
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
