#pragma once
// A short notice that slides in at the top, stays a moment and leaves by itself.
//
//   Toast::Show("保存しました", "check");
#include "Icon.h"
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"

class Toast : public Engine::Component {
  DECLARE_COMPONENT(Toast, Component)
  FIELD(plate, Engine::Ref<Engine::Object>);
  FIELD(label, Engine::Ref<Engine::Text>);
  FIELD(icon, Engine::Ref<Icon>);
  FIELD(seconds, float) = 2.2f;
  RECORD_END
public:
  static Toast& Show(std::string_view text, std::string_view icon = "info");
  void OnStart() override;
};
