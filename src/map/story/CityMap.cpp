/*
 * Builds the district page. An area tab leads to a group, the group's maps become pooled icons on
 * a picture that can be dragged, and bent ways are laid between them. The tabs are made once, when
 * the page is created, and their taps end in ShowMapGroupAsync, which loads the picture and then
 * rebuilds icons, steps and silhouette together. A tapped icon just publishes its map through
 * ShowMap; whoever subscribes decides what opens. currentMapGroup and request are shared by
 * overlapping calls, so that the latest one fills the page.
 */
#include "CityMap.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ScreenUtility.h"
#include "net/TutorialManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/CrossFade.h"

namespace Map {

// Icons come back from a pool with the state of their former map, so the switches are set both
// ways here. A map that is not released still takes an icon, but a hidden one.
void MapIcon::SetView(CommonMapMaster map) {
  MapMaster = map;
  Host().SetAnchoredPosition(map.Position());
  Host().SetActive(map.IsReleased());
  auto& resources = ResourceManager::Instance();
  auto& look = map.Look();
  resources.LoadTexture(*cityIcon, look.IconImgPath);
  bool hasMini = !look.SdImgPath.empty();
  miniIcon->Host().SetActive(hasMini);
  if (hasMini) resources.LoadTexture(*miniIcon, look.SdImgPath);
  // With a small picture the frame moves to x 50 to leave it room, without one it goes back to 0;
  // y stays as in the layout.
  cityFrame->SetAnchoredPosition(Vec2{hasMini ? BesideMiniIcon : 0, cityFrame->AnchoredPosition().y});
  mapName->SetText(map.SubTitle());
  progress->Host().SetActive(!map.IsCleared());
  progress->SetText(Format("{0}/{1}", map.Step(), map.LastSquareStep()));
  clearIcon->SetActive(map.IsCleared());
}

// Copies places and the small picture back from the icon, so SetView has to run on that icon
// first.
void MapIconSilhouette::SetSilhouette(MapIcon& icon) {
  if (TutorialManager::Instance().InTutorial()) return Hide();
  Host().SetActive(true);
  namePlate->SetActive(true);
  for (auto object : {&Host(), &*namePlate}) object->SetAnchoredPosition(icon.Host().AnchoredPosition());
  cityIcon->SetAnchoredPosition(icon.cityFrame->AnchoredPosition());
  miniIcon->Host().SetActive(icon.miniIcon->Host().IsActiveSelf());
  miniIcon->SetTexture(icon.miniIcon->GetTexture());
}

void MapIconSilhouette::Hide() {
  Host().SetActive(false);
  namePlate->SetActive(false);
}

void CityMapFallingGinkgo::OnStart() { falling = FallAsync(); }

Task<> CityMapFallingGinkgo::FallAsync() {
  while (true) {
    // The wait stands before the check, so a hidden page still pauses 3 to 5 seconds per round
    // instead of spinning.
    co_await Delay(Random::Shared().Range(3.f, 5.f));
    if (!Host().IsActive()) continue;
    auto oneOf = [](auto count) { return Random::Shared().Range(int64_t{0}, static_cast<int64_t>(count)); };
    ginkgoImage->SetColor(ginkgoColors[static_cast<size_t>(oneOf(ginkgoColors.size()))]);
    ginkgoAnimation->Play(static_cast<int>(oneOf(ginkgoAnimation->Count())));
  }
}

// ---- the way to other districts

static void ExplainLock(const MapGroupMaster* toBeCleared) {
  // The popup is not awaited, so the tap's handler returns at once. Null means that there is no
  // group to name, and then nothing is shown.
  if (toBeCleared) Forget(DevuPopupCreator::OkPopupAsync(MapMasterExtensions::GetNeedClearMessage(*toBeCleared)));
}

void MapGroupButton::Initialize(CommonMapGroupMaster group, std::function<void()> showMapArea) {
  Group = group;
  groupName->SetText(group.Name());
  bool isReleased = group.IsReleased();
  lockIcon->SetActive(!isReleased);
  clearIcon->SetActive(group.IsCleared());
  // A locked group is shown all the same, and the reason for the lock comes on top. The lock is
  // the one found when the button was made; the handler does not ask again.
  button->Clicked().Subscribe(*this, [group, isReleased, showMapArea] {
    showMapArea();
    if (!isReleased) ExplainLock(MapMasterExtensions::GetPreMapGroup(group));
  });
}

void AreaTab::Initialize(
  CommonMapAreaMaster area, std::function<void(CommonMapGroupMaster)> showMapGroup, std::function<void()> hideGroupTabs) {
  mapArea = area;
  label->SetText(area.Name());
  // The free area has no release of its own: it is open while the map on which the player is
  // belongs to it.
  bool isReleased = area.IsFree() ? MapProgressRepository::CurrentMap().IsFree : area.IsReleased();
  clearImage->SetActive(isReleased && area.IsCleared());
  lockBackground->SetActive(!isReleased);
  nodeParent->SetActive(false);
  mapGroupButtonBase->Host().SetActive(false);
  auto groups = area.GetGroupViewModels();
  if (groups.size() == 1) {
    // groups ends with this method, so the handler keeps its own copy of the single entry.
    button->Clicked().Subscribe(*this, [=, group = groups.front()] {
      hideGroupTabs();
      showMapGroup(group);
      if (!isReleased) ExplainLock(MapMasterExtensions::GetPreMapGroup(area));
    });
    return;
  }
  // The template was switched off above, so the clones are switched on one by one. An area with a
  // single group never gets here and leaves nodes empty.
  for (auto& group : groups) {
    auto node = mapGroupButtonBase->Host().Clone(mapGroupButtonBase->Host().Parent())->Get<MapGroupButton>();
    node->Host().SetActive(true);
    node->Initialize(group, [=] {
      hideGroupTabs();
      showMapGroup(group);
    });
    nodes.push_back(node);
  }
  button->Clicked().Subscribe(*this, [this, hideGroupTabs] {
    // Read before hideGroupTabs, which closes this tab's list as well. Read afterwards it would be
    // false each time, and a second tap could not close the list.
    bool wasOpen = nodeParent->IsActiveSelf();
    hideGroupTabs();
    nodeParent->SetActive(!wasOpen);
  });
}

void AreaTab::ChangeGroupButtonsColorDefault(const CommonMapGroupMaster& group) {
  selectedMark->SetActive(group.GetAreaViewModel() == mapArea);
  for (auto& node : nodes) node->ChangeColor(node->Group == group);
}

// ---- the picture

Task<> CityBackground::InitializeAsync(std::string fileName, bool doPlayAnimation) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName));
  fading = {};
  // The fade is kept, not awaited, so the caller goes on while it runs. If the picture could not
  // be loaded, the former one stays.
  if (picture && doPlayAnimation) fading = ovo::CrossFade::PlayAnimationAsync(backImage, picture, CityMap::FadeTime);
  else if (picture) backImage->SetTexture(picture);
  if (surroundings) Surround(picture);
}

void CityBackground::Surround(const TextureRef& picture) {
  bool isNeeded = picture && ScreenUtility::GetSafeAreaModel().HasSafeArea;
  surroundings->Host().SetActive(isNeeded);
  if (!isNeeded) return;
  surroundings->SetTexture(ovo::GaussianBlurTexture(picture, 150, 1, 3).BluredTexture());
  surroundings->Host().SetSize(Host().Size() + ScreenUtility::GetSafeAreaPixelDiff());
}

void CityBackground::MoveTo(Vec2 place) {
  // Half of what the picture has beyond its window. A picture 1200 wide in a window of 800 may
  // move 200 either way, so a wish for 300 ends at 200. A smaller picture gets room 0 and stays in
  // place; a negative room would also hand clamp its bounds in the wrong order.
  Vec2 room = (Host().Size() - viewRect->Size()) * 0.5f;
  room = {std::max(0.f, room.x), std::max(0.f, room.y)};
  Host().SetAnchoredPosition(Vec2{std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y)});
}

// The picture moves against the place: a city at x 150 comes to the middle when the picture is at
// -150, as far as the limits of MoveTo allow.
void CityBackground::FocusCity(Vec2 place) { MoveTo(-place); }

void CityBackground::OnDrag(const PointerEvent& event) {
  auto& parent = *Host().Parent();
  // Both points go through the parent's coordinates, so the difference has the scale of the
  // anchored position and not that of the screen.
  MoveTo(Vec2(Host().AnchoredPosition()) + parent.ToLocal(event.position) - parent.ToLocal(event.position - event.delta));
}

// ---- the page

void CityMap::OnCreate() {
  // The tap looks up MapMaster when it comes, so a reused icon publishes the map that SetView gave
  // it last.
  mapIconPool.Initialize(*mapIconBase, {}, {},
    [this](MapIcon& icon) { icon.button->Clicked().Subscribe(icon, [this, &icon] { ShowMap.Publish(*icon.MapMaster); }); });
  mapIconBase->Host().SetActive(false);
  stepPool.Initialize(*stepBase);
  stepBase->Host().SetActive(false);
  MakeTabs();
}

void CityMap::MakeTabs() {
  std::vector<const MapAreaMaster*> rows = MapAreaMaster::FindAll([](auto&) { return true; });
  std::ranges::sort(rows, {}, [](auto area) { return std::pair(std::string_view(area->DisplayOrder), area); });  // as in the table
  std::vector<CommonMapAreaMaster> areas;
  for (auto row : rows) areas.emplace_back(*row);
  if (MapFreeAreaMaster::Get() && MapFreeSquareMaster::HasContent()) areas.push_back(CommonMapAreaMaster::Free());
  auto show = [this](CommonMapGroupMaster group) { Forget(ShowMapGroupAsync(group, {}, true)); };
  // Walks tabs at the time of the tap, so it also reaches those that are added after this handler
  // was handed out.
  auto hide = [this] {
    for (auto& tab : tabs) tab->HideGroupButtons();
  };
  for (auto& area : areas) {
    auto tab = areaTabBase->Host().Clone(areaTabBase->Host().Parent())->Get<AreaTab>();
    tab->Host().SetActive(true);
    tab->Initialize(area, show, hide);
    tabs.push_back(tab);
  }
  areaTabBase->Host().SetActive(false);
}

void CityMap::MakeIcons(const CommonMapGroupMaster& group) {
  mapIconPool.ReturnAll();
  stepPool.ReturnAll();
  silhouette->Hide();
  nextPlace->SetActive(false);
  auto current = MapProgressRepository::CurrentMap();
  std::optional<CommonMapMaster> last;
  for (auto& map : group.GetCommonMapMasters()) {
    // A released map followed by a closed one gets the dotted way and the marker; between two
    // closed maps nothing is laid.
    if (last && last->IsReleased()) LayWay(last->Position(), map.Position(), map.IsReleased());
    last = map;
    auto& icon = mapIconPool.Get(&mapIconsParent->Host());
    icon.SetView(map);
    if (map.MapKey() == current) silhouette->SetSilhouette(icon);
  }
}

// Bent like a road: one line where the player has been, single steps where the story has yet to go.
void CityMap::LayWay(Vec2 from, Vec2 to, bool isOpen) {
  constexpr float beside = 74;
  float step = isOpen ? 3 : 26;
  from += MapIcon::Standing;
  to += MapIcon::Standing;
  // Control point of a quadratic curve. The curve comes half as near to it as it lies from the
  // straight line, so the bend is 35 at its deepest.
  auto middle = (from + to) * 0.5f + Vec2{0, -70};
  // A closed, level way of 300 gives 300 / 26 = 11 parts and the points 1 to 10. Those nearer than
  // 74 to the start or 56 to the end are left out, so 3 to 9 remain.
  auto count = static_cast<int>((to - from).Length() / step);
  for (int i = 1; i < count; ++i) {
    auto t = static_cast<float>(i) / static_cast<float>(count);
    auto at = from * ((1 - t) * (1 - t)) + middle * (2 * t * (1 - t)) + to * (t * t);
    if ((at - from).Length() < beside || (at - to).Length() < (isOpen ? beside : 56)) continue;
    auto& mark = stepPool.Get(stepBase->Host().Parent());
    mark.Host().SetAnchoredPosition(at);
    mark.SetAlpha(isOpen ? 1 : 0.6f);
  }
  if (isOpen) return;
  nextPlace->SetActive(true);
  nextPlace->SetAnchoredPosition(to);
}

Task<> CityMap::ShowMapGroupAsync(CommonMapGroupMaster group, std::optional<CommonMapMaster> target, bool doPlayAnimation) {
  // Each call takes a number. After a wait, a call whose number is no longer the latest leaves
  // without touching the icons.
  int mine = ++request;
  if (currentMapGroup != group) {
    // Emptied before the first wait. Otherwise a tap back to the old group during loading would
    // pass for already shown and skip the rebuild, though name and tabs have changed.
    currentMapGroup.reset();
    groupNameText->SetText(group.Name());
    for (auto& tab : tabs) tab->ChangeGroupButtonsColorDefault(group);
    co_await background->InitializeAsync(group.BgImagePath(), doPlayAnimation);
    if (mine != request) co_return;
    silhouette->Hide();
    if (doPlayAnimation) co_await Tween::Alpha(*mapIconsParent, 0, FadeTime);
    if (mine != request) co_return;
    MakeIcons(group);
    mapIconsParent->SetAlpha(1);
    // An EffectType outside the list switches all effects off.
    for (size_t i = 0; i < effectObjects.size(); ++i) effectObjects[i]->SetActive(static_cast<int32_t>(i) == group.EffectType());
    currentMapGroup = group;
  }
  // Outside the branch above, so a group already on the page still moves to its target. A target
  // without an icon here leaves the picture where it is.
  if (target)
    for (auto& icon : mapIconPool.Used())
      if (icon->MapMaster == target) background->FocusCity(icon->MapMaster->Position());
  SoundManager::Instance().PlayBGM(group.Bgm());
}

DEFINE_COMPONENT(MapIcon)
DEFINE_COMPONENT(MapIconSilhouette)
DEFINE_COMPONENT(CityMapFallingGinkgo)
DEFINE_COMPONENT(MapGroupButton)
DEFINE_COMPONENT(AreaTab)
DEFINE_COMPONENT(CityBackground)
DEFINE_COMPONENT(CityMap)

}
