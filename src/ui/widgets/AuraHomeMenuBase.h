#pragma once
// A menu that comes by a clip of its own, and goes by the same one backwards:
//
//   <object name="Log" anchor="stretch" position="0,-852">
//     … <ClipPlayer> … </ClipPlayer> <LogMenu outside="Dark" close="Close" showAnime="."/>
//   </object>
#include "Panels.h"
#include "engine/anim/Clip.h"

class AuraHomeMenuBase : public MenuBase {
  ABSTRACT_COMPONENT(AuraHomeMenuBase, MenuBase)
protected:
  FIELD(showAnime, Ref<ClipPlayer>);
  RECORD_END
public:
  void Show() override;
  void Hide() override;

private:
  float rest = HideY;                        // or further down, where its layout keeps it
};
