#pragma once
// What another player is to this one, and the ways to change it. Each asks first, and says when it is done.
//
//   <use template="Friend/Relation" name="Relation"/>
//
//   relation->UpdateData(userId, requestId, RelationType::NoRelation, currentFriendNum, maxFriendNum);
//   relation->OnRelationChange().Subscribe(*this, [this](const FriendRelationButton::Change& change) { … });
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "player/Types.h"

// In a word, such as 申請中; none for strangers and the player herself.
std::string_view RelationName(RelationType relation);

namespace FriendRequestUseCase {
// The numbers of the new requests, none when she was not asked.
Task<std::optional<std::vector<int64_t>>> RequestAsync(std::vector<int64_t> userIds);
Task<std::optional<int64_t>> RequestAsync(int64_t userId);
Task<bool> CancelRequestAsync(std::vector<int64_t> requestIds);
}

namespace FriendRespondUseCase {
enum class RespondType { Permit, Reject };
Task<std::optional<RespondType>> RespondAsync(int64_t requestId);
Task<bool> PermitRequestAsync(std::vector<int64_t> requestIds);
Task<bool> RejectRequestAsync(std::vector<int64_t> requestIds);
}

namespace FriendRemoveUseCase {
Task<bool> RemoveAsync(int64_t userId);
}

class FriendRelationButton : public Component {
  DECLARE_COMPONENT(FriendRelationButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(images, std::vector<Ref<Object>>);      // how it looks, by RelationType
  RECORD_END
public:
  struct Change {
    RelationType Relation;
    std::optional<int64_t> RequestId;
  };
  Stream<Change> OnRelationChange() { return onRelationChange; }
  // The numbers are the other player's: who has as many friends as she can have is not asked.
  void UpdateData(
    int64_t userId, std::optional<int64_t> requestId, RelationType relationType, int64_t currentFriendNum, int64_t maxFriendNum);
  void OnCreate() override;
  void OnDestroy() override { onRelationChange.Complete(); }

private:
  Task<> ChangeAsync();
  void Changed(RelationType relation, std::optional<int64_t> newRequestId = {});

  int64_t userId = 0;
  std::optional<int64_t> requestId;
  RelationType relationType = RelationType::Myself;
  Subject<Change> onRelationChange;
};
