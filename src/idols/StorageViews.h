#pragma once
// Where cards live, as the screens that list them show it: the main roster or one of the dormitories.
//
//   <use template="Storage/Status" name="Status"/>             status->Render(info);
//   <use template="Storage/Switch" name="Places"/>             places->UpdateButtonState(isDormitory);
//   <use template="Storage/Dormitory" name="Dormitory"/>       dormitory->SetDormitoryName(info.DormitoryName);
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/InputFieldEvent.h"
#include "player/Dormitory.h"
#include "ui/skin/Icon.h"

namespace ovo {

// How full it is, and the button that makes it larger.
class DormitoryStatusView : public Engine::Component {
  DECLARE_COMPONENT(DormitoryStatusView, Component)
  FIELD(labelText, Ref<Text>);
  FIELD(countText, Ref<Text>);
  FIELD(icon, Ref<Icon>);
  FIELD(extendButton, Ref<Button>);
  RECORD_END
public:
  void Render(const Idol::DormitoryInfoModel& place);
  Stream<> OnClickExtendButton() { return extendButton->Clicked(); }
};

// The shown one of both is marked. That for dormitories stays open to a tap: it leads to the others.
class IdolCategorySwitchButtonTab : public Engine::Component {
  DECLARE_COMPONENT(IdolCategorySwitchButtonTab, Component)
  FIELD(tamselButton, Ref<Button>);
  FIELD(dormitoryButton, Ref<Button>);
  RECORD_END
public:
  void UpdateButtonState(bool isShowDormitory);
  Stream<> OnClickedTamselButton() { return tamselButton->Clicked(); }
  Stream<> OnClickedDormitoryButton() { return dormitoryButton->Clicked(); }
};

// The name of the shown dormitory, to be changed on the spot, and the way to the others.
class DormitorySelectView : public Engine::Component {
  DECLARE_COMPONENT(DormitorySelectView, Component)
  FIELD(changeButton, Ref<Button>);
  FIELD(dormitoryNameInputField, Ref<InputFieldEvent>);
  RECORD_END
public:
  void SetDormitoryName(std::string_view name) { dormitoryNameInputField->SetText(name); }
  Stream<> OnClickedChangeButton() { return changeButton->Clicked(); }
  Stream<std::string> OnChangedDormitoryName() { return onChangedDormitoryName.AsStream(); }
  void OnCreate() override;

private:
  Subject<std::string> onChangedDormitoryName;
};

}
