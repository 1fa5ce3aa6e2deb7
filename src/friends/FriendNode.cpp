/*
 * Fills one row of a friend list from its FriendListData and carries a change of relation back
 * out. The relation button reports the change, the row's data takes it, and a FriendManager above,
 * if there is one, fetches its lists again. UpdateData sets every view from the row, so nothing
 * stays behind from the person a node showed before.
 */
#include "CommentButton.h"
#include "FriendManager.h"
#include "LastLoginView.h"
#include "cards/CardIcon.h"
#include "cards/ProfilePotential.h"
#include "foundation/text/StringExtension.h"
#include "player/HonorIcon.h"

namespace Friends {

class FriendNode : public ScrollListNodeBase {
  COMPONENT(FriendNode, ScrollListNodeBase)
  FIELD(profileCard, Ref<CardIcon>);
  FIELD(userNameText, Ref<Text>);
  FIELD(levelText, Ref<Text>);
  FIELD(lastLogin, Ref<LastLoginView>);
  FIELD(commentText, Ref<Text>);
  FIELD(honorPanel, Ref<PlayerHonorView>);
  FIELD(favoriteIcon, Ref<Object>);
  FIELD(friendNumText, Ref<Text>);
  FIELD(commentButton, Ref<CommentButton>);
  FIELD(relationButton, Ref<FriendRelationButton>);
  RECORD_END
  void onCreate() override;
  void UpdateData() override;
};

void FriendNode::onCreate() {
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) {
    // The row is changed at once, while the manager's fetch is still to come. The manager then
    // shows its list at the same scroll position.
    if (auto row = Data<FriendListData>()) row->OnRelationChange(change);
    if (auto manager = GetAbove<FriendManager>()) Forget(manager->OnRelationChangeAsync());
  });
}

void FriendNode::UpdateData() {
  auto row = Data<FriendListData>();
  // A node without data keeps what it shows.
  if (!row) return;
  auto& profile = row->Friend;
  if (auto card = CardMaster::GetOrDefault(profile.profileCardId)) profileCard->SetData(card, ProfilePotential(*card, profile));
  else profileCard->Clear();
  userNameText->SetText(profile.userName);
  levelText->SetText(std::to_string(profile.level));
  lastLogin->Show(profile.lastLoginTime);
  commentText->SetText(StringExtension::ToNonBreakingSpace(profile.comment));
  honorPanel->SetData(profile.honorInfoList);
  favoriteIcon->SetActive(profile.isFavorite);
  // The first number is marked red once it reaches the second: 30/30 is red, 29/30 is not.
  friendNumText->SetText(
    StringExtension::ToRed(std::to_string(profile.currentFriendNum), profile.currentFriendNum >= profile.maxFriendNum) + "/" +
    std::to_string(profile.maxFriendNum));
  commentButton->UpdateData(profile.userId);
  // The player's own row offers no comment button.
  commentButton->Host().SetActive(row->RelationType != RelationType::Myself);
  relationButton->UpdateData(profile.userId, profile.friendRequestId, row->RelationType, profile.currentFriendNum, profile.maxFriendNum);
}

}
