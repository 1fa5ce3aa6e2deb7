#pragma once
#include "CharacterMaster.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

// Behind an idol on the panels about her: her written name and her face, large, in the colour of her group.
class AuraCharaPanelBackground : public Component {
  DECLARE_COMPONENT(AuraCharaPanelBackground, Component)
  FIELD(backgroundName, Ref<RawImage>);
  FIELD(backgroundCharacter, Ref<RawImage>);
  FIELD(backgroundImage, Ref<Graphic>);
  RECORD_END
public:
  void SetView(const CharacterMaster& master);
};
