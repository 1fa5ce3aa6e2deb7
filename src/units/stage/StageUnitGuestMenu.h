/*
 * Lets a guest figure take on an idol from a list of faces. One StageGuestIcon is cloned per idol,
 * and opening the menu remembers the figure as target, into which a tap writes the choice.
 */
#pragma once
// Chooses a guest from outside of the unit.
#include "StageUnitCharacter.h"
#include "ui/widgets/Panels.h"

class StageGuestIcon : public Component {
  DECLARE_COMPONENT(StageGuestIcon, Component)
public:
  FIELD(button, Ref<Button>);
  FIELD(icon, Ref<RawImage>);
  FIELD(checkMark, Ref<Object>);
  RECORD_END
  int64_t characterId = 0;
};

class LiveStageUnitEditCharacterSelectMenu : public MenuBase {
  DECLARE_COMPONENT(LiveStageUnitEditCharacterSelectMenu, MenuBase)
  FIELD(iconBase, Ref<StageGuestIcon>);
  RECORD_END
public:
  void Initialize(std::vector<int64_t> ignoreCharacterIds, std::vector<Ref<LiveStageUnitEditCharacter>> extraCharacters);
  void Open(LiveStageUnitEditCharacter& guest) { Forget(OpenAsync(&guest)); }

private:
  Task<> OpenAsync(Ref<LiveStageUnitEditCharacter> guest);
  Task<bool> MakeIconsAsync();
  void Choose(int64_t characterId);
  // Characters who get no icon at all; the list is read only while the icons are built.
  std::vector<int64_t> ignored;
  std::vector<Ref<LiveStageUnitEditCharacter>> extras;
  std::vector<Ref<StageGuestIcon>> icons;
  Ref<LiveStageUnitEditCharacter> target;
};
