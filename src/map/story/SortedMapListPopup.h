#pragma once
// All numbered maps in their order, district by district.
#include "StoryMaps.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "home/BattleStageLockedButton.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/ObjectPool.h"

namespace Map {

ENUMERATION(MapState, int32_t, Locked = 0, InProgress = 1, Cleared = 2)

struct MapNameNodeModel {
  MapNameNodeModel(const MapMaster& master, bool isTarget);
  const MapMaster* Master;
  MapState Progress;
  bool IsTarget;
};

struct SortedMapListNodeModel : IFlexibleSizeListData {
  static constexpr float MapNodeSize = 75, Space = 10;
  SortedMapListNodeModel(const MapGroupMaster& group, std::optional<int64_t> targetMapId);
  const ::MapGroupMaster& MapGroupMaster;
  std::vector<MapNameNodeModel> MapList;
  float NodeSize() const override;
};

class MapNameNode : public Engine::Component {
  DECLARE_COMPONENT(MapNameNode, Component)
  FIELD(subTitle, Ref<Text>);
  FIELD(episodeName, Ref<Text>);
  FIELD(clearIcon, Ref<Object>);
  FIELD(confirmMapButton, Ref<Button>);
  FIELD(lockImage, Ref<Object>);
  FIELD(inProgressMark, Ref<Object>);
  FIELD(featureImage, Ref<Object>);              // at the one that the list was opened for
  RECORD_END
public:
  void Render(const MapNameNodeModel& model);
  void OnStart() override;

private:
  const MapMaster* master = nullptr;
};

class SortedMapListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(SortedMapListNode, ScrollListNodeBase)
  FIELD(areaNameText, Ref<Text>);
  FIELD(groupNameText, Ref<Text>);
  FIELD(textArea, Ref<Object>);                 // stays in sight as long as its group does
  FIELD(maskRect, Ref<Object>);
  FIELD(mapNameNodeBase, Ref<MapNameNode>);
  FIELD(mapListParent, Ref<Object>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
  void OnLateUpdate() override;

private:
  ObjectPool<MapNameNode> nodePool;
};

// Leads back to the row of the map on which the player is, while that is out of sight.
class CurrentMapButton : public Engine::Component {
  DECLARE_COMPONENT(CurrentMapButton, Component)
  FIELD(arrowImage, Ref<Object>);
  FIELD(button, Ref<Button>);
  FIELD(mask, Ref<Object>);
  RECORD_END
public:
  void Initialize(float nodeTopPosition, float nodeSize, float firstPosition);
  void StateUpdate(float scrollPosY);
  Stream<> OnClick() { return button->Clicked(); }

private:
  float currentMapUpperLine = 0, currentMapLowerLine = 0;
};

// The map that was chosen.
class SortedMapListPopup : public ValuePopupBase<SortedMapListPopup, std::optional<int64_t>> {
  using Base = ValuePopupBase<SortedMapListPopup, std::optional<int64_t>>;
  DECLARE_COMPONENT(SortedMapListPopup, Base)
  FIELD(list, Ref<ovo::ScrollList>);
  FIELD(gotoLiveStageButton, Ref<Button>);
  FIELD(gotoBattleStageButton, Ref<Button>);
  FIELD(battleStageLockButton, Ref<BattleStageLockedButton>);
  FIELD(currentMapButton, Ref<CurrentMapButton>);
  RECORD_END
public:
  static constexpr float ListPaddingTop = 30;
  void Initialize(std::optional<int64_t> targetMapId = {});   // begins there; else at the map on which the player is
  void Choose(int64_t mapId) { setResultValue(mapId); }

private:
  Task<> ShowBattleLockAsync();
};

}
