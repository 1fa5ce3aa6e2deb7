/*
 * Tells the friends' screen what to open with: a tab and, nested in it, one of the lists of
 * friends. Left at their defaults, both are Friend.
 */
#pragma once
#include "FriendRelationButton.h"
#include "foundation/Scene.h"

ENUMERATION(FriendSceneType, int32_t, Friend = 0, Search = 1, Comment = 2)

struct FriendLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(FriendLoadParameter, ISceneLoadParameter)
  FIELD(RelationType, ::RelationType) = ::RelationType::Friend;
  RECORD_END
  FriendLoadParameter() = default;
  // The leading :: names the enumeration, since the field of the same name hides it inside the
  // class.
  explicit FriendLoadParameter(::RelationType relationType) : RelationType(relationType) {}
};
struct FriendTopLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(FriendTopLoadParameter, ISceneLoadParameter)
  FIELD(Type, FriendSceneType) = FriendSceneType::Friend;
  FIELD(SubParam, FriendLoadParameter);          // which of the lists of friends
  RECORD_END
  FriendTopLoadParameter() = default;
  // The relation is handed on to the nested parameter, whose explicit constructor takes it.
  FriendTopLoadParameter(FriendSceneType type, ::RelationType relationType) : Type(type), SubParam(relationType) {}
};
