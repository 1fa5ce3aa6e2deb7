#pragma once
// The colour of each idol where she speaks, sings or shines. It ships with the app.
#include "Types.h"
#include "foundation/Containers.h"

class Theme;

struct CharacterDataElement {
  RECORD(CharacterDataElement, Engine::NoBase)
  FIELD(description, std::string);
  FIELD(baseColor, Engine::Color);
  FIELD(liveResultLeaderBackgroundColor, Engine::Color);
  RECORD_END
};

// Variants of an idol have her colours. One that nobody knows has none: all clear.
class CharacterData : public DataAssetBase<CharacterData> {
  DECLARE_COMPONENT(CharacterData, Component)
  using Colors = Engine::OrderedMap<int32_t, Engine::Color>;
  FIELD(elements, Engine::OrderedMap<int32_t, CharacterDataElement>);
  FIELD(liveDialogCutinExceptionalColors, Colors);
  FIELD(liveResultAuraCharaExceptionalColors, Colors);
  RECORD_END
public:
  std::string GetDescriptionForDownload(int32_t characterId) const;
  Engine::Color GetLiveDialogCutinColor(int32_t characterId) const { return ColorOf(characterId, liveDialogCutinExceptionalColors); }
  Engine::Color GetLiveResultAuraCharaColor(int32_t characterId) const {
    return ColorOf(characterId, liveResultAuraCharaExceptionalColors);
  }
  Engine::Color GetLiveResultLeaderBackgroundColor(int32_t characterId) const;

private:
  Engine::Color ColorOf(int32_t characterId, const Colors& exceptions) const;
};

// A screen, popup or row in the colour of an idol. One whom nobody knows changes nothing.
void WearColorOf(int64_t characterId, Theme& theme, float seconds = 0);

// The colour of each group of idols: the screens of its idols wear it.
class IdolSegmentTheme : public DataAssetBase<IdolSegmentTheme> {
  DECLARE_COMPONENT(IdolSegmentTheme, Component)
  using Colors = Engine::OrderedMap<IdolSegmentType, Engine::Color>;
  FIELD(presets, Colors);
  RECORD_END
public:
  static Engine::Color Get(IdolSegmentType type);              // that of the first group for those that have none
};
