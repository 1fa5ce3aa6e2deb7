#pragma once
// A character level with what is still needed for the next one, in the colour of the idols that it belongs to:
//
//   <use template="Character/AuraLevel" name="Level"/>
//   level->Render(*character, segment, character->IsLock);
//   level->Render(level, 120, 0.4f, IdolSegmentType::Total, false);         that over all idols
#include "Character.h"
#include "CharacterData.h"
#include "engine/scene/text/Text.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/Gauge.h"
#include <map>

class AuraLevelView : public Component {
  DECLARE_COMPONENT(AuraLevelView, Component)
  FIELD(theme, Ref<Theme>);
  FIELD(gauge, Ref<FillAmountGauge>);
  FIELD(levelText, Ref<Text>);
  FIELD(nextLevelExpText, Ref<Text>);
  FIELD(atoText, Ref<Text>);                    // the word before it
  RECORD_END
public:
  void Render(Character::IReadOnlyCharacterModel& character, IdolSegmentType segment, bool isLock) {
    Render(character.AuraLevel, character.NextLevelNecessaryPoint, character.NormalizedNextLevelNecessaryPoint, segment, isLock);
  }
  void Render(
    int32_t level, int64_t nextLevelNecessaryPoint, float normalizedNextLevelNecessaryPoint, IdolSegmentType segment, bool isLock);
};

// Where the picture of an idol stands on the panels that show her level.
struct AuraCharacterImageArrangeInfo {
  Vec2 Position{0, -20};
  float Scale = 0.45f;
};
namespace AuraStatusUseCase {
using Places = std::map<int32_t, AuraCharacterImageArrangeInfo>;
Places Read(std::string_view table);            // lines of character, x, y and percent, up to the first empty one
Task<Places> GetFacePositionAsync();
}
