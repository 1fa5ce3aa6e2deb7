/*
 * Joins somebody's profile with their relation to the player in one row, which lists can share
 * through pointers.
 */
#pragma once
// Somebody in a list of friends, or of those who may become one.
#include "FriendContentManager.h"
#include "FriendRelationButton.h"
#include "net/messages/Friend.h"

namespace Friends {

struct FriendListData : PersonRow {
  FriendListData(NetworkModel::FriendProfileNetworkModel profile, ::RelationType relation)
    : Friend(std::move(profile)), RelationType(relation) {}
  // Updates relation and profile together, so that the row doesn't mix a new relation with an old
  // request id.
  void OnRelationChange(const FriendRelationButton::Change& change) {
    RelationType = change.Relation;
    Friend.OnRelationChange(change.RequestId);
  }
  int64_t UserId() const override { return Friend.userId; }
  NetworkModel::FriendProfileNetworkModel Friend;
  ::RelationType RelationType;
};
using Rows = std::vector<std::shared_ptr<FriendListData>>;

}
