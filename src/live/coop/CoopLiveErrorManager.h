#pragma once
// What every screen of a co-op live does when something fails: it leaves the room once, tells the player once and goes
// back to the top of the event.
#include "engine/scene/Component.h"
#include "events/core/EventTopLoadParameter.h"
#include "net/Request.h"

class CoopLiveErrorManager : public Component {
  DECLARE_COMPONENT(CoopLiveErrorManager, Component)
  RECORD_END
public:
  using MoveScene = std::function<void(Scene scene, std::shared_ptr<CoopLiveTopLoadParameter> parameter)>;
  void Initialize(MoveScene moveScene = {});
  void CheckConnectRoomLeave(std::function<void()> onFinish = {});           // however that ends
  // Without an error: the game was in the background for too long.
  Task<> CheckShowErrorPopupAsync(std::optional<Orrery::Network::Error> error);

private:
  Task<> Leave(std::function<void()> onFinish);
  bool isFirstShowErrorPopup = true, isFirstRoomLeave = true;
  MoveScene moveScene;
};
