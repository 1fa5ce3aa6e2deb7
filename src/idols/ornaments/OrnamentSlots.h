#pragma once
// The ornaments that an idol wears, slot by slot. A tap opens one: the player looks at it, changes it or takes it off.
//
//   <use template="Ornament/Slots" name="Slots"/>
//   slots->Show(characterId);
//   slots->OnReload.Subscribe(*this, [this] { … });                  // somebody wears others now
#include "cards/Ornament.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/Basics.h"
#include "ui/skin/Icon.h"

class OrnamentSlotNode : public Component {
  DECLARE_COMPONENT(OrnamentSlotNode, Component)
public:
  FIELD(selectButton, Ref<Button>);
  FIELD(lockButton, Ref<Button>);                // in the place of the other one until the slot is open
private:
  FIELD(iconImage, Ref<RawImage>);
  FIELD(bonusImage, Ref<Object>);                // it suits her better than others
  FIELD(ghosts, std::vector<Ref<Icon>>);         // seen while nothing lies there
  RECORD_END
public:
  void SetPlace(int64_t slot);
  void Show(const Ornament::OrnamentModel* ornament, int64_t characterId, bool isOpen);

private:
  int64_t shown = 0;                             // the kind of ornament
};

class OrnamentSlotManager : public Component {
  DECLARE_COMPONENT(OrnamentSlotManager, Component)
  FIELD(nodeBase, Ref<OrnamentSlotNode>);
  FIELD(scroll, Ref<ScrollView>);                // at work when there are more slots than fit, like the mask
  FIELD(mask, Ref<RectMask>);
  RECORD_END
public:
  Subject<> OnReload;
  std::function<void()> OnTap;                   // in place of opening the slot
  void OnDestroy() override { OnReload.Complete(); }
  void Show(int64_t characterId);

private:
  void MakeNodes();
  void Reload();
  Task<> OpenAsync(int64_t slot);
  Task<> ExplainLockAsync();
  std::vector<Ref<OrnamentSlotNode>> nodeList;
  int64_t characterId = 0;
};
