#pragma once
// An idol of a unit's stage, who is carried between her place there and the row of those who wait.
#include "StageFormation.h"
#include "engine/scene/ui/Button.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"
#include "wardrobe/FittingRoom.h"

class LiveStageUnitEditScene;

class LiveStageUnitEditCharacter : public DressCharacter, public StagePlace, public IDragHandler {
public:
  MEMBER_ENUMERATION(Drop, int32_t, Nothing = 0, Add = 1, Full = 2, Remove = 3, Swap = 4)
  DECLARE_COMPONENT(LiveStageUnitEditCharacter, DressCharacter)
  FIELD(body, Ref<Object>);
  FIELD(ground, Ref<Object>);
  FIELD(feet, Ref<Object>);                      // around which she sways
  FIELD(plate, Ref<Object>);                     // with her name
  FIELD(spot, Ref<Object>);                      // the light in which she stands on the stage
  FIELD(button, Ref<Button>);
  FIELD(name, Ref<Text>);
  FIELD(theme, Ref<Theme>);                      // she wears her own colour
  FIELD(card, Ref<Object>);                      // behind her while she waits
  FIELD(extraBase, Ref<Object>);                 // where a guest waits
  FIELD(extraEmpty, Ref<Object>);
  FIELD(extraChange, Ref<Button>);
  FIELD(status, Ref<Object>);                    // what would happen if she were let go here
  FIELD(statusIcon, Ref<Icon>);
  FIELD(statusPlate, Ref<Panel>);
  RECORD_END
public:
  bool IsExtra = false;
  void Initialize(LiveStageUnitEditScene& owner);
  void Show();                                   // after another idol or place
  void Align(int64_t useCount);
  void SizePlate(float stageScale);              // a name stays as large as it has to be
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnUpdate() override;

private:
  Drop DropAt(Vec2 finger) const;
  void ShowDrop(Drop drop);
  void Lift();
  void Sway();
  Ref<LiveStageUnitEditScene> scene;
  bool isCarried = false;
  Vec2 finger;
};
