#pragma once
// What all screens of a room share whose players sing against each other, and the one way out of it.
#include "events/core/EventSceneBase.h"
#include "net/Request.h"

namespace ovo::Event::Vslive {

namespace VsliveErrorHandlingUseCase {
// Leads to the top of the event, however the server takes it. A room is left once, whatever fails at the same time.
Task<> ConnectLeaveAndMoveEventTopAsync(bool isShowErrorPopup);
Task<bool> ConnectLeaveAsync();                 // false: the server has not heard of it
// For what the room cannot go on without.
void LeaveOnError(Orrery::Network::RequestBase& request);
}

struct VsliveRoomLoadParameter : ISceneLoadParameter {
  explicit VsliveRoomLoadParameter(bool isMain) : IsMain(isMain) {}
  bool IsMain;                                  // the live belongs to the main event, not to one beside it
};

class VsliveSceneBase : public EventSceneBase {
  ABSTRACT_COMPONENT(VsliveSceneBase, EventSceneBase)
  RECORD_END
public:
  void OnQuit() override { Forget(VsliveErrorHandlingUseCase::ConnectLeaveAsync()); }

protected:
  std::optional<std::string> backgroundByFileName() const override { return "event_vslive_general_bg.jpg"; }
  static void LeaveVsliveIfNotOpened();         // the room, when the next screen cannot open
  static void MoveOn(Scene scene, SceneParameter parameter);
};

}
