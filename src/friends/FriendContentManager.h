#pragma once
// What a tab of the friends' screen shows: people, whose profiles open with a tap.
#include "ui/lists/ScrollList.h"

namespace Friends {

struct PersonRow : IFlexibleSizeListData {
  virtual int64_t UserId() const = 0;
};

class FriendContentManager : public Component {
  ABSTRACT_COMPONENT(FriendContentManager, Component)
protected:
  FIELD(list, Ref<ovo::ScrollList>);
  RECORD_END
public:
  virtual Task<> ConnectAsync() = 0;
  virtual void Reload() = 0;                     // the list, with what has arrived
  void OnCreate() override;
};

}
