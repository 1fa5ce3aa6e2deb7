#pragma once
// The screens of a co-op live play the event's music before its background, and leave its room together when one of them fails.
#include "foundation/SceneBase.h"
#include "live/coop/CoopLiveErrorManager.h"
#include "storage/SaveManager.h"

class CoopLiveSceneBase : public SceneBase {
  ABSTRACT_COMPONENT(CoopLiveSceneBase, SceneBase)
protected:
  FIELD(errorManager, Ref<CoopLiveErrorManager>);
  RECORD_END
  std::optional<std::string> bgmByName() const override { return SaveManager::GetString(SaveKey::EventBgm, ""); }
  std::optional<std::string> backgroundByFileName() const override { return SaveManager::GetString(SaveKey::EventBackGroundName, ""); }
  bool hasTriangles() const override { return false; }
  // The room is left when the present load, or else the next one, fails; for the reason that is written there until then.
  static std::shared_ptr<Orrery::Network::Error> LeaveIfNotOpened();
};
