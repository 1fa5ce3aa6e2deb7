/*
 * Draws how full a storage place is, which kind of place is shown and the name of a dormitory.
 * Clicks and edited names go out as streams, and the owner acts on them and calls the setters
 * again.
 */
#include "StorageViews.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "storage/SystemConfigMaster.h"

namespace ovo {

void DormitoryStatusView::Render(const Idol::DormitoryInfoModel& place) {
  labelText->SetText(
    MessageManager::GetMessage(place.IsTamsel() ? MessageID::ButtonLabelAffiliatedIdols : MessageID::ButtonLabelDormitory));
  icon->SetName(place.IsTamsel() ? "person" : "home");
  // Exactly full counts too: 100 of 100 is marked, 99 of 100 is not.
  bool isFull = place.CardNum >= place.CardMaxNum;
  countText->SetText(
    NumberExtension::ToStringWithColorTag(place.CardNum, isFull, OvoColor::TextOwnNumOverflow) + "/" + std::to_string(place.CardMaxNum));
  // Each kind of place has its own configured limit, and the button goes dead once the size
  // reaches it.
  extendButton->SetInteractable(
    GetValue(place.IsTamsel() ? ConfigDefinition::MaxTamselNum : ConfigDefinition::MaxDormitoryNum) > place.CardMaxNum);
}

void IdolCategorySwitchButtonTab::UpdateButtonState(bool isShowDormitory) {
  tamselButton->SetInteractable(isShowDormitory);
  dormitoryButton->Select(isShowDormitory);
}

void DormitorySelectView::OnCreate() {
  dormitoryNameInputField->Initialize("");
  // Publishes what the field holds at that moment, without comparing it with the former name.
  dormitoryNameInputField->onEndEdit.Add(
    *this, [this](const std::string&) { onChangedDormitoryName.Publish(dormitoryNameInputField->GetText()); });
}

}

DEFINE_COMPONENT(ovo::DormitoryStatusView)
DEFINE_COMPONENT(ovo::IdolCategorySwitchButtonTab)
DEFINE_COMPONENT(ovo::DormitorySelectView)
