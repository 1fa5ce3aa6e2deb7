#pragma once
// The sounds of a live that is a battle as well: as loud as the taps. They lie in the sheet LiveBattle.
#include "foundation/Basics.h"

ENUMERATION(LiveBattleSE, int32_t, Note11_1 = 1, Note12_1 = 2, Note12_2 = 3, Note22_1 = 4, Note22_2 = 5, Note23_1 = 6, Note23_2 = 7,
  Note23_3 = 8, Perfect = 9, AutoPerfect = 10, Bad = 11, Miss = 12, Skill = 13, GaugeUp = 14, GaugeMax = 15, Combo50 = 16,
  SpecialSkillTap1 = 17, SpecialSkillTap2 = 18, SpecialSkillTap3 = 19, SpecialSkill = 20, CountDown = 21, DamageStart1 = 22,
  DamageHit1 = 23, DamageStart2 = 24, DamageHit2 = 25, DamageStart3 = 26, DamageHit3 = 27, DamageStart4 = 28, DamageHit4 = 29, Change = 30,
  Win = 31, Draw = 32, Lose = 33, Change2 = 34)

namespace LiveBattleSEExtension {
void Play(LiveBattleSE se);
}
