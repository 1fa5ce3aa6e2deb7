#include "CommentButton.h"
#include "FriendManager.h"
#include "cards/CardIcon.h"
#include "cards/ProfilePotential.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/StringExtension.h"
#include "player/HonorIcon.h"

namespace Friends {

struct LoginColor {
  RECORD(LoginColor, NoBase)
  FIELD(Day, int32_t) = 0;                       // from so many days on
  FIELD(Color, Engine::Color);
  RECORD_END
};

class FriendNode : public ScrollListNodeBase {
  COMPONENT(FriendNode, ScrollListNodeBase)
  FIELD(profileCard, Ref<CardIcon>);
  FIELD(userNameText, Ref<Text>);
  FIELD(levelText, Ref<Text>);
  FIELD(lastLoginTimeText, Ref<Text>);
  FIELD(loginMarkImage, Ref<Graphic>);
  FIELD(loginColors, std::vector<LoginColor>);
  FIELD(commentText, Ref<Text>);
  FIELD(honorPanel, Ref<PlayerHonorView>);
  FIELD(favoriteIcon, Ref<Object>);
  FIELD(friendNumText, Ref<Text>);
  FIELD(commentButton, Ref<CommentButton>);
  FIELD(relationButton, Ref<FriendRelationButton>);
  RECORD_END
  void onCreate() override;
  void UpdateData() override;
  Color GetLastLoginColor(int64_t lastLoginTime) const {
    auto days = static_cast<double>(Orrery::Common::Utility::GetUnixTime() - lastLoginTime) / 86400;
    Color color{0, 0, 0, 0};
    for (auto& from : loginColors)
      if (from.Day <= days) color = from.Color;
    return color;
  }
};

void FriendNode::onCreate() {
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) {
    if (auto row = Data<FriendListData>()) row->OnRelationChange(change);
    if (auto manager = GetAbove<FriendManager>()) Forget(manager->OnRelationChangeAsync());
  });
}

void FriendNode::UpdateData() {
  auto row = Data<FriendListData>();
  if (!row) return;
  auto& profile = row->Friend;
  if (auto card = CardMaster::GetOrDefault(profile.profileCardId)) profileCard->SetData(card, ProfilePotential(*card, profile));
  else profileCard->Clear();
  userNameText->SetText(profile.userName);
  levelText->SetText(std::to_string(profile.level));
  lastLoginTimeText->SetText(TimeUtility::GetLastLoginTimeString(profile.lastLoginTime));
  loginMarkImage->SetColor(GetLastLoginColor(profile.lastLoginTime));
  commentText->SetText(StringExtension::ToNonBreakingSpace(profile.comment));
  honorPanel->SetData(profile.honorInfoList);
  favoriteIcon->SetActive(profile.isFavorite);
  friendNumText->SetText(
    StringExtension::ToRed(std::to_string(profile.currentFriendNum), profile.currentFriendNum >= profile.maxFriendNum) + "/" +
    std::to_string(profile.maxFriendNum));
  commentButton->UpdateData(profile.userId);
  relationButton->UpdateData(profile.userId, profile.friendRequestId, row->RelationType, profile.currentFriendNum, profile.maxFriendNum);
}

}
