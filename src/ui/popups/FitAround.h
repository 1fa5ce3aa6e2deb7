#pragma once
// A frame that is as high as what stands in it: its stretched content gets the room that it wants.
#include "engine/scene/ui/Groups.h"

class FitAround : public Engine::Component, public Engine::ILayoutGroup {
  DECLARE_COMPONENT(FitAround, Component)
  FIELD(content, Engine::Ref<Engine::Object>);
  RECORD_END
public:
  void Arrange() override;
  void OnEnable() override { Host().MarkLayout(); }
};
