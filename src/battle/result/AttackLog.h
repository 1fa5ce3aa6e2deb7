#pragma once
// Who has attacked which team, where whole teams fight each other. No such event is held now: the developers' tools show the list.
#include "cards/CardIcon.h"
#include "events/board/jack/JackTeams.h"
#include "net/messages/TeamBattle.h"
#include "ui/lists/ScrollList.h"

struct AttackLogListData : IFlexibleSizeListData {
  explicit AttackLogListData(NetworkModel::TeamBattleAttackLog log)
    : Data(std::move(log)), Master(CardMaster::GetByPK(Data.readerFaceId)) {}
  NetworkModel::TeamBattleAttackLog Data;
  const CardMaster* Master;                     // of the attacker's face
};

class AttackLogNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(AttackLogNode, ScrollListNodeBase)
  FIELD(button, Ref<Button>);
  FIELD(icon, Ref<CardIcon>);
  FIELD(playerType, Ref<JackTeamColors>);
  FIELD(rivalType, Ref<JackTeamColors>);
  FIELD(nameText, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(attackPoint, Ref<Text>);
  FIELD(teamPoint, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class AttackLogPopup : public PopupBase<AttackLogPopup> {
  DECLARE_COMPONENT(AttackLogPopup, PopupBase<AttackLogPopup>)
  FIELD(list, Ref<ovo::ScrollList>);
  RECORD_END
public:
  static Task<> OpenAsync(std::vector<NetworkModel::TeamBattleAttackLog> logs);
};
