#include "SortedMapListPopup.h"
#include "foundation/SceneManager.h"

namespace Map {

MapNameNodeModel::MapNameNodeModel(const MapMaster& master) : Master(&master) {
  bool isCleared = MapProgressRepository::Instance().Get(MapKey(master)).IsCleared();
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
  lockImage->SetActive(model.Progress == MapState::Locked);
}

void SortedMapListNode::onCreate() {
  nodePool.Initialize(*mapNameNodeBase);
  mapNameNodeBase->Host().SetActive(false);
}

void SortedMapListNode::UpdateData() {
  auto& model = *Data<SortedMapListNodeModel>();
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

void SortedMapListPopup::Initialize() {
  std::vector<const ::MapGroupMaster*> groups = ::MapGroupMaster::FindAll([](auto&) { return true; });
  std::ranges::sort(groups, {}, &::MapGroupMaster::Id);
  std::vector<std::shared_ptr<SortedMapListNodeModel>> rows;
  for (auto group : groups)
    if (auto row = std::make_shared<SortedMapListNodeModel>(*group); !row->MapList.empty()) rows.push_back(std::move(row));
  list->MakeList(rows);
  gotoLiveStageButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::SongSelect, {}, false, true); });
}

DEFINE_COMPONENT(MapNameNode)
DEFINE_COMPONENT(SortedMapListNode)
DEFINE_COMPONENT(SortedMapListPopup)

}
