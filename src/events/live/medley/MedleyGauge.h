#pragma once
// What the screens of the medley event share: the type of its medleys, and what the player pays with.
#include "events/core/EventSceneBase.h"
#include "player/StatusViews.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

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
  FIELD(boost, Ref<ovo::Component::ResourceOwnNumPresenter>);
  RECORD_END
public:
  void Initialize();
};
