#pragma once
// What all screens of the medley event share: its music, its background, and what the player pays with.
#include "foundation/SceneBase.h"
#include "player/StatusViews.h"
#include "engine/scene/graphics/Image.h"
#include "storage/SaveManager.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

class MedleySceneBase : public SceneBase {
  ABSTRACT_COMPONENT(MedleySceneBase, SceneBase)
  RECORD_END
protected:
  std::optional<std::string> bgmByName() const override { return SaveManager::GetString(SaveKey::EventBgm, ""); }
  std::optional<std::string> backgroundByFileName() const override { return SaveManager::GetString(SaveKey::EventBackGroundName, ""); }
  bool hasTriangles() const override { return false; }
};

// For cards of which type the medleys are.
class MedleyTypePlate : public Component {
  DECLARE_COMPONENT(MedleyTypePlate, Component)
  FIELD(plate, Ref<Panel>);
  FIELD(icon, Ref<Icon>);
  FIELD(name, Ref<Text>);
  RECORD_END
public:
  void OnStart() override;
};

class MedleyGauge : public Component {
  DECLARE_COMPONENT(MedleyGauge, Component)
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(boostIcon, Ref<RawImage>);
  FIELD(boostNum, Ref<Text>);
  RECORD_END
public:
  void Initialize();
};
