#pragma once
// The medley unit has a team each for attack, tension and skills. What they are worth, and who is best for them.
#include "ui/popups/PopupBase.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/NumberViews.h"
#include "units/Types.h"
#include "units/edit/UnitFigures.h"

// A team of the unit: the number that counts for it, and how good that is.
class MedleyTeamStatus : public Component {
  DECLARE_COMPONENT(MedleyTeamStatus, Component)
  FIELD(number, Ref<RollingNumber>);
  FIELD(rankPlate, Ref<Panel>);
  FIELD(rankLetter, Ref<Text>);
  RECORD_END
public:
  void Show(MedleyTeamType team, int64_t value, std::optional<int64_t> before = {});
};

class MedleyUnitStatusPanel : public Component {
  DECLARE_COMPONENT(MedleyUnitStatusPanel, Component)
  FIELD(teams, std::vector<Ref<MedleyTeamStatus>>);
  RECORD_END
public:
  using Values = std::array<int64_t, 3>;        // total attack, tension, levels of the skills
  void SetData(const Values& values, const std::optional<Values>& before = {});
};

ENUMERATION(MedleyAutoEditType, int32_t, None = 0, Atk = 1, Tension = 2, Skill = 3)

// Which team has the first choice.
class MedleyUnitAutoEditPopup : public ValuePopupBase<MedleyUnitAutoEditPopup, MedleyAutoEditType> {
  DECLARE_COMPONENT(MedleyUnitAutoEditPopup, ValuePopupBase<MedleyUnitAutoEditPopup, MedleyAutoEditType>)
  FIELD(atkWeightButton, Ref<Button>);
  FIELD(tensionWeightButton, Ref<Button>);
  FIELD(skillWeightButton, Ref<Button>);
  RECORD_END
protected:
  void initialize() override;
};

namespace ovo::Event::Medley {

// What a card is worth for each of the teams.
struct MedleyUnitAutoEditSelectorModel {
  static constexpr int32_t TensionUpSkillCoefficient = 500, ComboBonusUpSkillCoefficient = 7000, ScoreUpSkillCoefficient = 17500;
  explicit MedleyUnitAutoEditSelectorModel(MusicType medleyType);
  LiveCardType LiveCardType;
  int64_t AtkSelector(const Card::UserCard& card) const;
  int64_t HpSelector(const Card::UserCard& card) const { return card.GetHP(); }
  int32_t SkillSelector(const Card::UserCard& card) const;
};

// Fills the teams from all that the player owns, no card twice.
class MedleyUnitAutoEditModel {
public:
  static constexpr size_t TeamSize = 12;
  explicit MedleyUnitAutoEditModel(MedleyUnitAutoEditSelectorModel selectorModel, const UnitCards& owned);
  UnitCards AutoEdit(MedleyAutoEditType type) const;           // 36 places, team by team

private:
  MedleyUnitAutoEditSelectorModel selectorModel;
  std::array<UnitCards, 3> sorted;              // the best first, by team
};

}
