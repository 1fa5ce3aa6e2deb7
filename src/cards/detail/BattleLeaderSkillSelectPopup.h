#pragma once
// Which of a card's battle leader skills it uses. It answers with the new one; 0 when it stays as it was.
//
//   auto popup = co_await PopupCreator::CreatePopupAsync<BattleLeaderSkillSelectPopup>();
//   popup->Initialize(userCardId, cardId, BattleLeaderSkillPopupType::Change);
//   if (co_await popup->ShowAndWaitHidePopupAsync()) …
#include "cards/CardSkillMasters.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

// Opened by the player, or after a lesson that has filled the gauge.
ENUMERATION(BattleLeaderSkillPopupType, int32_t, Change = 1, Unlock = 2)

class BattleLeaderSkillSelectPopupSkillView : public Component {
  DECLARE_COMPONENT(BattleLeaderSkillSelectPopupSkillView, Component)
  FIELD(captionText, Ref<Text>);
  FIELD(nameText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
public:
  FIELD(skillButton, Ref<Button>);              // marked while it is the chosen one
  RECORD_END
  void SetData(int number, const SkillLeaderMaster* skill);
};

class BattleLeaderSkillSelectPopup : public ValuePopupBase<BattleLeaderSkillSelectPopup, int32_t> {
  DECLARE_COMPONENT(BattleLeaderSkillSelectPopup, ValuePopupBase<BattleLeaderSkillSelectPopup, int32_t>)
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(cautionText, Ref<Text>);
  FIELD(okButton, Ref<Button>);
  FIELD(okButtonText, Ref<Text>);
  FIELD(cancelButton, Ref<Button>);
  FIELD(skillViews, std::vector<Ref<BattleLeaderSkillSelectPopupSkillView>>);
  RECORD_END
public:
  void Initialize(int64_t userCardId, int32_t cardId, BattleLeaderSkillPopupType type);

private:
  void WriteTexts(BattleLeaderSkillPopupType type, bool isSkillListMultiple);
  void Choose(int32_t skillId);
  Task<> ChangeAsync();
  int64_t userCardId = 0;
  int32_t cardId = 0, selectedSkillId = 0;
  std::vector<int32_t> skillIds;                // of the views
};
