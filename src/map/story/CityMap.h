#pragma once
// A district with its maps as pictures on it, and tabs that lead to the others.
#include "StoryMaps.h"
#include "engine/anim/Clip.h"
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
  FIELD(cityFrame, Ref<Object>);
  FIELD(miniIcon, Ref<RawImage>);
private:
  FIELD(cityIcon, Ref<RawImage>);
  FIELD(mapName, Ref<Text>);
  FIELD(progress, Ref<Text>);
  FIELD(clearIcon, Ref<Object>);
  RECORD_END
public:
  static constexpr float BesideMiniIcon = 50;
  static constexpr Vec2 Standing{-62, -62};     // on the street, before the picture
  void SetView(CommonMapMaster map);
  std::optional<CommonMapMaster> MapMaster;
};

// Around the picture of the map on which the player is.
class MapIconSilhouette : public Engine::Component {
  DECLARE_COMPONENT(MapIconSilhouette, Component)
  FIELD(miniIcon, Ref<RawImage>);
  FIELD(cityIcon, Ref<Object>);
  FIELD(namePlate, Ref<Object>);                // over all pictures
  RECORD_END
public:
  void SetSilhouette(MapIcon& icon);
  void Hide();
};

// A leaf that falls from time to time, on one of its ways and in one of its colours.
class CityMapFallingGinkgo : public Engine::Component {
  DECLARE_COMPONENT(CityMapFallingGinkgo, Component)
  FIELD(ginkgoColors, std::vector<Color>);
  FIELD(ginkgoImage, Ref<Graphic>);
  FIELD(ginkgoAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  void OnStart() override;

private:
  Task<> FallAsync();
  Task<> falling;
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
  FIELD(surroundings, OptionalRef<RawImage>);   // a blurred copy, for what a notch leaves free at the sides
  RECORD_END
public:
  Task<> InitializeAsync(std::string fileName, bool doPlayAnimation = false);
  void FocusCity(Vec2 place);
  void OnDrag(const PointerEvent& event) override;

private:
  void Surround(const TextureRef& picture);
  void MoveTo(Vec2 place);
  Task<> fading;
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
  FIELD(mapIconsParent, Ref<CanvasGroup>);
  FIELD(mapIconBase, Ref<MapIcon>);
  FIELD(silhouette, Ref<MapIconSilhouette>);
  FIELD(stepBase, Ref<Graphic>);                // of the way from one picture to the next
  FIELD(nextPlace, Ref<Object>);                // where it will go on
  FIELD(areaTabBase, Ref<AreaTab>);
  FIELD(groupNameText, Ref<Text>);
  RECORD_END
public:
  Subject<CommonMapMaster> ShowMap;             // whose picture was tapped
  void OnCreate() override;
  void OnDestroy() override { ShowMap.Complete(); }
  static constexpr float FadeTime = 0.5f;
  Task<> ShowMapGroupAsync(CommonMapGroupMaster group, std::optional<CommonMapMaster> target, bool doPlayAnimation);

private:
  void MakeTabs();
  ObjectPool<MapIcon> mapIconPool;
  ObjectPool<Graphic> stepPool;
  std::vector<Ref<AreaTab>> tabs;
  void MakeIcons(const CommonMapGroupMaster& group);
  void LayWay(Vec2 from, Vec2 to, bool isOpen);
  std::optional<CommonMapGroupMaster> currentMapGroup;         // none while it changes
  int request = 0;                              // a later district takes over
};

}
