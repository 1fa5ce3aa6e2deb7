#pragma once
// Stands below the rows of a list that has few of them; where there is no room, it isn't seen.
#include "ListScrollRect.h"

class RoomBelow : public Component {
  DECLARE_COMPONENT(RoomBelow, Component)
  FIELD(list, Ref<ListScrollRect>);
  FIELD(largest, float) = 1;                   // it grows with the room, up to so many times its size
  RECORD_END
public:
  void OnCreate() override;

private:
  void Fit();
};
