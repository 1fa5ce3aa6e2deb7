#pragma once
// The materials of a lesson, each with a stepper.
//
//   <use template="Lessons/Materials" name="Materials" anchor="stretch"/>
//   materials->OnChosen().Subscribe(*this, [this] { … });     // a frame after the last of several changes
#include "Materials.h"
#include "player/RewardIcon.h"
#include "player/Stepper.h"
#include "ui/lists/ScrollList.h"

namespace Lessons {

class LessonMaterialNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(LessonMaterialNode, ScrollListNodeBase)
  FIELD(icon, Ref<RewardIcon>);
  FIELD(nameText, Ref<Text>);
  FIELD(effectText, Ref<Text>);                 // what one of them gives
  FIELD(ownedNumText, Ref<Text>);
  FIELD(useNumStepper, Ref<ovo::Component::Stepper>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;

private:
  std::shared_ptr<IListData> shown;
  std::pair<int64_t, int64_t> range;            // what the stepper shows, and its end
};

class LessonMaterialList : public ovo::ScrollList {
  DECLARE_COMPONENT(LessonMaterialList, ovo::ScrollList)
  RECORD_END
public:
  void Initialize() override;
  Stream<int> OnChosen() { return context().OnUpdateData.AsStream().ThrottleFrame(); }
  void ShowDetail(int index);                   // of a stock card
};

}
