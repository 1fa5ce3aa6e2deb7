#pragma once
// The player's friends, whom she has asked, and who has asked her.
#include "FriendListData.h"
#include "ui/sorting/ComboBox.h"

namespace Friends {

class FriendManager : public FriendContentManager {
  DECLARE_COMPONENT(FriendManager, FriendContentManager)
  FIELD(order, Ref<ComboBox>);
  FIELD(notifier, Ref<Object>);                  // somebody waits for an answer
  FIELD(toggles, std::vector<Ref<Toggle>>);      // by RelationType, from Friend on
  FIELD(friendCount, Ref<Text>);
  FIELD(maxFriendCount, Ref<Text>);
  RECORD_END
public:
  void Initialize(RelationType first);
  Task<> ConnectAsync() override;
  void Reload() override { Show(0); }
  Task<> OnRelationChangeAsync() {
    co_await ConnectAsync();
    Show(list->RectPosition());
  }

private:
  void Show(float position);
  RelationType relation = RelationType::Friend;
  std::array<Rows, 4> listData;                  // by RelationType
};

}
