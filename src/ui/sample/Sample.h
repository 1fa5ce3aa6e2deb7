#pragma once
// Every template of the game's dress on one screen: ./play --scene Sample. Tap a colour, and the whole screen follows.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

class Sample : public Engine::Component {
  DECLARE_COMPONENT(Sample, Component)
  FIELD(theme, Engine::Ref<Theme>);
  FIELD(colors, Engine::Ref<Engine::Object>);        // its buttons carry their colour on a panel named Face
  FIELD(tabs, std::vector<Engine::Ref<Engine::Toggle>>);
  FIELD(pages, std::vector<Engine::Ref<Engine::Object>>);   // one for each tab
  FIELD(iconNode, Engine::Ref<Icon>);                // shown once for each icon there is
  FIELD(start, Engine::Ref<Engine::Button>);
  FIELD(save, Engine::Ref<Engine::Button>);
  FIELD(popupButton, Engine::Ref<Engine::Button>);
  FIELD(popup, Engine::Ref<Engine::Object>);
  FIELD(closeButtons, std::vector<Engine::Ref<Engine::Button>>);
  FIELD(mascot, Engine::Ref<Engine::Object>);        // likes every colour
  FIELD(volume, Engine::Ref<Engine::Slider>);
  FIELD(gauge, Engine::Ref<Engine::Slider>);         // follows the volume
  RECORD_END
public:
  void OnStart() override;

private:
  void Hop();
  void OpenPopup();
  void ClosePopup();
};
