#pragma once
// A district with its maps as pictures on it, and tabs that lead to the others.
#include "StoryMaps.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/ui/Pointer.h"
#include "ui/widgets/ObjectPool.h"

namespace Map {

class MapIcon : public Engine::Component {
  DECLARE_COMPONENT(MapIcon, Component)
public:
  FIELD(button, Ref<Button>);
private:
  FIELD(cityIcon, Ref<RawImage>);
  FIELD(cityFrame, Ref<Object>);
  FIELD(mapName, Ref<Text>);
  FIELD(progress, Ref<Text>);
  FIELD(miniIcon, Ref<RawImage>);
  FIELD(clearIcon, Ref<Object>);
  RECORD_END
public:
  static constexpr float BesideMiniIcon = 48;
  void SetView(CommonMapMaster map);
  std::optional<CommonMapMaster> MapMaster;
};

class MapGroupButton : public Engine::Component {
  DECLARE_COMPONENT(MapGroupButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(groupName, Ref<Text>);
  FIELD(selectedMark, Ref<Object>);
  FIELD(clearIcon, Ref<Object>);
  FIELD(lockIcon, Ref<Object>);
  RECORD_END
public:
  void Initialize(CommonMapGroupMaster group, std::function<void()> showMapArea);
  void ChangeColor(bool isSelected) { selectedMark->SetActive(isSelected); }
  std::optional<CommonMapGroupMaster> Group;
};

// An area: its only district, or buttons for several.
class AreaTab : public Engine::Component {
  DECLARE_COMPONENT(AreaTab, Component)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  FIELD(selectedMark, Ref<Object>);
  FIELD(clearImage, Ref<Object>);
  FIELD(lockBackground, Ref<Object>);
  FIELD(nodeParent, Ref<Object>);
  FIELD(mapGroupButtonBase, Ref<MapGroupButton>);
  RECORD_END
public:
  void Initialize(CommonMapAreaMaster area, std::function<void(CommonMapGroupMaster)> showMapGroup, std::function<void()> hideGroupTabs);
  void HideGroupButtons() { nodeParent->SetActive(false); }
  void ChangeGroupButtonsColorDefault(const CommonMapGroupMaster& group);

private:
  std::optional<CommonMapAreaMaster> mapArea;
  std::vector<Ref<MapGroupButton>> nodes;
};

// A picture larger than its window, to be moved about within it.
class CityBackground : public Engine::Component, public IDragHandler {
  DECLARE_COMPONENT(CityBackground, Component)
  FIELD(viewRect, Ref<Object>);
  FIELD(backImage, Ref<RawImage>);
  RECORD_END
public:
  Task<> InitializeAsync(std::string fileName);
  void FocusCity(Vec2 place);
  void OnDrag(const PointerEvent& event) override;

private:
  void MoveTo(Vec2 place);
};

class CityMap : public Engine::Component {
  DECLARE_COMPONENT(CityMap, Component)
public:
  FIELD(back, Ref<Button>);
  FIELD(mypage, Ref<Button>);
  FIELD(sortedMapListButton, Ref<Button>);
private:
  FIELD(background, Ref<CityBackground>);
  FIELD(effectObjects, std::vector<Ref<Object>>);          // by EffectType
  FIELD(mapIconsParent, Ref<Object>);
  FIELD(mapIconBase, Ref<MapIcon>);
  FIELD(areaTabBase, Ref<AreaTab>);
  FIELD(groupNameText, Ref<Text>);
  RECORD_END
public:
  Subject<CommonMapMaster> ShowMap;             // whose picture was tapped
  void OnCreate() override;
  void OnDestroy() override { ShowMap.Complete(); }
  Task<> ShowMapGroupAsync(CommonMapGroupMaster group, std::optional<CommonMapMaster> target);

private:
  void MakeTabs();
  ObjectPool<MapIcon> mapIconPool;
  std::vector<Ref<AreaTab>> tabs;
  std::optional<CommonMapGroupMaster> currentMapGroup;
  int request = 0;                              // a later district takes over
};

}
