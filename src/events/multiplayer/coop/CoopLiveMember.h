#pragma once
// Somebody in the room, or one of the computer's who takes a seat that stayed empty.
#include "cards/CardIcon.h"
#include "cards/Potential.h"
#include "net/messages/UserStatus.h"
#include "player/HonorIcon.h"
#include "ui/lists/ScrollList.h"

struct CoopLiveMemberListData : IFlexibleSizeListData {
  explicit CoopLiveMemberListData(const NetworkModel::PlayerProfileNetworkModelBase& profile);
  explicit CoopLiveMemberListData(int64_t number);              // of the computer's, from 1
  int64_t ProfileCardId;
  const CardMaster* ProfileCardMaster;          // none: this device does not know it
  std::optional<ovo::Idol::PotentialModel> PotentialModel;
  std::string UserName, Level;
  std::vector<HonorInfoModel> HonorInfoList;
  void ShowFace(CardIcon& card) const;
  void Show(CardIcon& card, Text& name, Text& level, PlayerHonorView& honors) const;
};

class CoopLiveMemberListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(CoopLiveMemberListNode, ScrollListNodeBase)
  FIELD(profileCard, Ref<CardIcon>);
  FIELD(userName, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(honorPanel, Ref<PlayerHonorView>);
  RECORD_END
public:
  void UpdateData() override {
    if (auto member = Data<CoopLiveMemberListData>()) member->Show(*profileCard, *userName, *level, *honorPanel);
  }
};
