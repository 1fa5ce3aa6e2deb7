/*
 * Turns the attack logs of a team battle into rows and shows them in a popup. Each log is wrapped
 * in list data that also finds the attacker's card, and the row node draws from that.
 */
#include "AttackLog.h"
#include "foundation/text/RichTextExtension.h"
#include "ui/popups/PopupCreator.h"

void AttackLogNode::UpdateData() {
  auto& item = *Data<AttackLogListData>();
  auto& log = item.Data;
  // The selected row cannot be pressed again.
  button->SetInteractable(!item.IsSelected);
  icon->SetData(item.Master);
  playerType->SetTeam(log.team);
  rivalType->SetTeam(log.rivalTeam);
  nameText->SetText(log.userName);
  level->SetText("Lv." + std::to_string(log.level));
  RichTextExtension::SetText(*attackPoint, log.attackPoint, {.hasComma = true});
  RichTextExtension::SetText(*teamPoint, log.getTeamPoint, {.hasComma = true});
}

Task<> AttackLogPopup::OpenAsync(std::vector<NetworkModel::TeamBattleAttackLog> logs) {
  auto popup = co_await PopupCreator::CreatePopupAsync<AttackLogPopup>();
  std::vector<std::shared_ptr<AttackLogListData>> items;
  // The logs were passed by value, so each can be moved into its row without copying its strings.
  for (auto& log : logs) items.push_back(std::make_shared<AttackLogListData>(std::move(log)));
  popup->list->MakeList(std::move(items));
  co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(AttackLogNode)
DEFINE_COMPONENT(AttackLogPopup)
