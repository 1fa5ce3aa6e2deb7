#include "CoopLiveMember.h"
#include "foundation/text/Format.h"
#include "player/Player.h"

static constexpr int64_t computersCard = 374, computersHonor = 10001;

static std::optional<ovo::Idol::PotentialModel> PotentialOf(
  const CardMaster* card, const NetworkModel::PlayerProfileNetworkModelBase& profile) {
  if (!card) return std::nullopt;
  auto own = std::ranges::find(profile.userCardPotential, int64_t{card->GroupId}, &NetworkModel::PotentialNetworkModel::cardGroupId);
  bool isMyCard = profile.userId == Player::Instance().UserStatus.userId;
  return ovo::Idol::PotentialModel(card, isMyCard, own == profile.userCardPotential.end() ? nullptr : &*own);
}

CoopLiveMemberListData::CoopLiveMemberListData(const NetworkModel::PlayerProfileNetworkModelBase& profile)
  : ProfileCardId(profile.profileCardId),
    ProfileCardMaster(CardMaster::GetByPK(profile.profileCardId)),
    PotentialModel(PotentialOf(ProfileCardMaster, profile)),
    UserName(profile.userName),
    Level(std::to_string(profile.level)) {
  for (auto& honor : profile.honorInfoList) HonorInfoList.emplace_back(honor);
}

CoopLiveMemberListData::CoopLiveMemberListData(int64_t number)
  : ProfileCardId(computersCard),
    ProfileCardMaster(CardMaster::GetByPK(computersCard)),
    UserName(Format("ロボピプキン{0:D2}", number)),
    Level("???"),
    HonorInfoList{HonorInfoModel(computersHonor, 0, 0)} {
  if (ProfileCardMaster) PotentialModel.emplace(ProfileCardMaster, nullptr);
}

void CoopLiveMemberListData::Show(CardIcon& card, Text& name, Text& level, PlayerHonorView& honors) const {
  if (ProfileCardMaster) card.SetData(ProfileCardMaster, *PotentialModel);
  else card.Clear();
  name.SetText(UserName);
  level.SetText(Level);
  honors.SetData(HonorInfoList);
}

DEFINE_COMPONENT(CoopLiveMemberListNode)
