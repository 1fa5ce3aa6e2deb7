#pragma once
// What makes an idol stronger: her level, what she wears, and both together. On her own page and on those of her cards.
//
//   <use template="Character/AuraStatus" name="Status"/>
//   status->Render(*character, true);
#include "cards/AuraLevelView.h"
#include "engine/scene/ui/Button.h"
#include "ui/widgets/NumberViews.h"

class AuraStatusPanel : public Component {
  DECLARE_COMPONENT(AuraStatusPanel, Component)
  FIELD(levelView, Ref<AuraLevelView>);
  FIELD(levelName, Ref<Text>);
  FIELD(auraAtkText, Ref<BonusText>);
  FIELD(auraHpText, Ref<BonusText>);
  FIELD(ornamentAtkText, Ref<BonusText>);
  FIELD(ornamentHpText, Ref<BonusText>);
  FIELD(totalAtkText, Ref<BonusText>);
  FIELD(totalHpText, Ref<BonusText>);
  FIELD(auraLevelRewardButton, Ref<Button>);
  FIELD(ornamentButton, Ref<Button>);
  FIELD(slots, Ref<Object>);                    // the place of her ornaments
  RECORD_END
public:
  Subject<> OnUpdateOrnaments;                  // she wears others now
  void OnCreate() override;
  void OnDestroy() override { OnUpdateOrnaments.Complete(); }
  void Render(Character::IReadOnlyCharacterModel& character, bool canMoveScene);

private:
  void updateDisplay();
  int64_t characterId = 0;
};
