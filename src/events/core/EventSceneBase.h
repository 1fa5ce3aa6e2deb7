#pragma once
// The screens of an event beyond its top, which has kept their music and background.
#include "foundation/SceneBase.h"
#include "storage/SaveManager.h"

class EventSceneBase : public SceneBase {
  ABSTRACT_COMPONENT(EventSceneBase, SceneBase)
  RECORD_END
protected:
  std::optional<std::string> bgmByName() const override { return SaveManager::GetString(SaveKey::EventBgm, ""); }
  std::optional<std::string> backgroundByFileName() const override { return SaveManager::GetString(SaveKey::EventBackGroundName, ""); }
  bool hasTriangles() const override { return false; }
};
