#pragma once
// The tabs under which idols are listed: one for each generation of groups that has somebody to show, called after its first
// group.
//
//   RadioButtonGroupModel tabs = SegmentTabs([](auto& idol) { return idol.ExistCard(); });
//   toggleMenu->Show(tabs);
#include "cards/Character.h"
#include "ui/sorting/ToggleGroupModel.h"

using IdolTest = std::function<bool(const Character::CharacterModel& idol)>;
RadioButtonGroupModel SegmentTabs(const IdolTest& isListed, IdolSegmentCategoryType first = IdolSegmentCategoryType::Age4);

// The groups of a generation, in their order.
std::vector<const CharacterSegmentMaster*> SegmentsOf(IdolSegmentCategoryType category);
