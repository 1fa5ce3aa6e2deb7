/*
 * Lists a card's leader skills, marks the one in use and sends the player's choice to the server.
 * Initialize fills the views and wires the buttons; a tap on a skill only moves the mark through
 * Choose, and OK sends the marked one through ChangeAsync. The result is set only after a
 * successful answer has updated the local acquired-card record.
 */
#include "BattleLeaderSkillSelectPopup.h"
#include "cards/OwnedCounts.h"
#include "foundation/text/MessageManager.h"
#include "net/ApiClient.h"
#include "net/messages/CardBattle.h"

void BattleLeaderSkillSelectPopupSkillView::SetData(int number, const SkillLeaderMaster* skill) {
  captionText->SetText(MessageManager::GetMessage(MessageID::SkillNumber, number));
  nameText->SetText(skill ? skill->SkillName : "");
  descriptionText->SetText(skill ? skill->Description : "");
}

// Call it once for each popup: it appends to skillIds and subscribes to the buttons anew.
void BattleLeaderSkillSelectPopup::Initialize(int64_t newUserCardId, int32_t newCardId, BattleLeaderSkillPopupType type) {
  userCardId = newUserCardId;
  cardId = newCardId;
  for (auto row : CardSkillMaster::GetByCardIdAndSkillType(cardId, SkillType::Leader)) skillIds.push_back(row->SkillId);
  std::ranges::sort(skillIds);
  // Choose indexes skillViews by the places in skillIds, so there may never be more ids than
  // views. With three skills and two views the two lowest ids remain.
  skillIds.resize(std::min(skillIds.size(), skillViews.size()));
  for (size_t i = 0; i < skillViews.size(); ++i) {
    skillViews[i]->Host().SetActive(i < skillIds.size());
    if (i >= skillIds.size()) continue;
    skillViews[i]->SetData(static_cast<int>(i) + 1, SkillLeaderMaster::GetByPK(skillIds[i]));
    skillViews[i]->skillButton->Clicked().Subscribe(*this, [this, id = skillIds[i]] { Choose(id); });
  }
  Choose(ovo::UserAcquiredCardModelService::GetUserAcquiredCardBattleLeaderSkillId(cardId));
  WriteTexts(type, skillIds.size() > 1);
  okButton->Clicked().Subscribe(*this, [this] { Forget(ChangeAsync()); });
}

void BattleLeaderSkillSelectPopup::WriteTexts(BattleLeaderSkillPopupType type, bool isSkillListMultiple) {
  using enum MessageID;
  bool isChange = type == BattleLeaderSkillPopupType::Change;
  auto write = [](Text& text, MessageID message) { text.SetText(MessageManager::GetMessage(message)); };
  write(*titleText, isChange ? ChangeBattleLeaderSkill : UnlockBattleLeaderSkill);
  write(*descriptionText, isChange ? ChangeBattleLeaderSkillDescription : UnlockBattleLeaderSkillDescription);
  write(*cautionText, UnlockBattleLeaderSkillCaution);
  // Unlocking a card's single skill leaves nothing to choose: the button says OK, and the caution
  // and cancel button are hidden.
  write(*okButtonText, isChange ? ButtonLabelDecide : isSkillListMultiple ? ButtonLabelChangeSkill : ButtonLabelOK);
  cautionText->Host().SetActive(!isChange && isSkillListMultiple);
  cancelButton->Host().SetActive(isSkillListMultiple);
}

void BattleLeaderSkillSelectPopup::Choose(int32_t skillId) {
  selectedSkillId = skillId;
  // Every listed button is set, so the former mark goes out as the new one appears.
  for (size_t i = 0; i < skillIds.size(); ++i) skillViews[i]->skillButton->Select(skillIds[i] == skillId);
}

// What fails has been told, and can be tried again.
Task<> BattleLeaderSkillSelectPopup::ChangeAsync() {
  auto answer = co_await Orrery::Network::ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResCardSkill>({.userCardId = userCardId, .skillId = selectedSkillId})
                  ->ConnectAsync();
  if (answer.isError || !answer.model) co_return;
  auto found = answer.model->acquiredCardList.find(cardId);
  if (found == answer.model->acquiredCardList.end()) co_return;
  // The id comes from the answer, not from selectedSkillId, so the local record holds what the
  // server stored.
  ovo::UserAcquiredCardModelService::UpdateUserAcquiredCardModel(cardId, found->second.leaderSkillId);
  setResultValue(found->second.leaderSkillId);
}

DEFINE_COMPONENT(BattleLeaderSkillSelectPopupSkillView)
DEFINE_COMPONENT(BattleLeaderSkillSelectPopup)
