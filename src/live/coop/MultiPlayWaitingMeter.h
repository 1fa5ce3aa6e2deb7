#pragma once
// Shown while a room waits for its members: "MultiPlayWaiting" is the template.
#include "engine/anim/Clip.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"

// What is waited for, and what is said about it.
struct WaitingMode {
  RECORD(WaitingMode, Engine::NoBase)
  FIELD(objects, std::vector<Ref<Object>>);
  FIELD(waitingText, OptionalRef<Object>);
  FIELD(completeText, OptionalRef<Object>);
  RECORD_END
};

class MultiPlayWaitingMeter : public Component {
  DECLARE_COMPONENT(MultiPlayWaitingMeter, Component)
  FIELD(meter, Ref<Object>);
  FIELD(currentNumText, Ref<Text>);
  FIELD(totalNumText, Ref<Text>);
  FIELD(seat, Ref<Object>);                      // one for each member: "Light" inside shines once that one is ready
  FIELD(alphaAnimation, Ref<ClipPlayer>);
  FIELD(textBar, Ref<Object>);
  FIELD(modeObjects, std::vector<WaitingMode>);  // by Mode
  RECORD_END
public:
  MEMBER_ENUMERATION(Mode, int32_t, WaitingMember = 0, Connecting = 1, Aggregating = 2)
  void Initialize(Mode newMode);
  void UpdateCounter(int64_t newCurrent, int64_t newTotal);
  void ChangeDisplay();                          // everybody is there

private:
  Task<> RotateAsync();
  WaitingMode* mode = nullptr;
  std::vector<Ref<Object>> seats;
  int64_t currentNum = -1, totalNum = -1;
};
