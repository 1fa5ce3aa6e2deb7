#pragma once
// The screens of a co-op live leave its room together when one of them fails.
#include "events/core/EventSceneBase.h"
#include "live/coop/CoopLiveErrorManager.h"

class CoopLiveSceneBase : public EventSceneBase {
  ABSTRACT_COMPONENT(CoopLiveSceneBase, EventSceneBase)
protected:
  FIELD(errorManager, Ref<CoopLiveErrorManager>);
  RECORD_END
  // The room is left when the present load, or else the next one, fails; for the reason that is written there until then.
  static std::shared_ptr<Orrery::Network::Error> LeaveCoopLiveIfNotOpened();
};
