/*
 * Turns a player's profile or a computer's number into the same list data, so that lists and
 * panels can show both alike.
 */
#include "CoopLiveMember.h"
#include "cards/ProfilePotential.h"
#include "events/multiplayer/RoomMember.h"
#include "foundation/text/Format.h"

// The potential is worked out from the card master set just before it, so the order of the fields
// matters here.
CoopLiveMemberListData::CoopLiveMemberListData(const NetworkModel::PlayerProfileNetworkModelBase& profile)
  : ProfileCardId(profile.profileCardId),
    ProfileCardMaster(CardMaster::GetByPK(profile.profileCardId)),
    PotentialModel(ProfileCardMaster ? std::optional(ProfilePotential(*ProfileCardMaster, profile)) : std::nullopt),
    UserName(profile.userName),
    Level(std::to_string(profile.level)) {
  for (auto& honor : profile.honorInfoList) HonorInfoList.emplace_back(honor);
}

// The number is padded to two digits: 7 gives a name that ends in 07.
CoopLiveMemberListData::CoopLiveMemberListData(int64_t number)
  : ProfileCardId(RoomMember::ComputersCard),
    ProfileCardMaster(CardMaster::GetByPK(RoomMember::ComputersCard)),
    UserName(Format("ロボピプキン{0:D2}", number)),
    Level("???"),
    HonorInfoList{HonorInfoModel(RoomMember::ComputersHonor, 0, 0)} {
  if (ProfileCardMaster) PotentialModel.emplace(ProfileCardMaster, nullptr);
}

void CoopLiveMemberListData::ShowFace(CardIcon& card) const {
  // Both constructors fill PotentialModel whenever the card master is known, so this one check
  // covers both.
  if (ProfileCardMaster) card.SetData(ProfileCardMaster, *PotentialModel);
  else card.Clear();
}

void CoopLiveMemberListData::Show(CardIcon& card, Text& name, Text& level, PlayerHonorView& honors) const {
  ShowFace(card);
  name.SetText(UserName);
  level.SetText(Level);
  honors.SetData(HonorInfoList);
}

DEFINE_COMPONENT(CoopLiveMemberListNode)
