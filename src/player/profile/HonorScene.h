#pragma once
// The titles that the player has, and those that missions still give; two of them are worn.
#include "foundation/SceneBase.h"
#include "player/HonorIcon.h"
#include "ui/lists/GridScrollList.h"
#include "ui/widgets/LoopTexts.h"

namespace Profile {

class HonorNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(HonorNode, ScrollListNodeBase)
  FIELD(icon, Ref<HonorIcon>);
  FIELD(secretIcon, Ref<Object>);               // in its place while nothing is told of it
  FIELD(lock, Ref<Object>);
  FIELD(newLabel, Ref<Object>);
  FIELD(selectMark, Ref<Object>);
  FIELD(slot, Ref<Object>);                     // where it is worn
  FIELD(slotText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class HonorScene : public SceneBase {
  DECLARE_COMPONENT(HonorScene, SceneBase)
  FIELD(list, Ref<SingleSelectableGridScrollList>);
  FIELD(filterTabs, std::vector<Ref<Toggle>>);  // in the order of HonorFilterType
  FIELD(countText, Ref<Text>);
  FIELD(slotTabs, std::vector<Ref<Toggle>>);    // in the order of HonorSlotType
  FIELD(wornIcon, Ref<HonorIcon>);
  FIELD(wornEmpty, Ref<Object>);
  FIELD(wornName, Ref<LoopRichText>);
  FIELD(detailIcon, Ref<HonorIcon>);
  FIELD(detailSecret, Ref<Object>);
  FIELD(detailLock, Ref<Object>);
  FIELD(detailName, Ref<LoopRichText>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(decideButton, Ref<Button>);
  FIELD(missionButton, Ref<Button>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  bool hasCover() const override { return true; }

private:
  void ShowList();
  void Render();
  void RenderDetail();
  bool CanDecide() const;
  Task<> DecideAsync();
  void GoToMission();
  const HonorInfoModel* Worn() const;           // in the chosen slot
  std::optional<HonorModel> model;
  std::vector<HonorInfoModel> fresh;            // since the last visit
};

}
