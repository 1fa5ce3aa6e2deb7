#pragma once
// Digits and signs as pictures, in the styles of the live, the results and the menus.
#include "engine/core/Enumeration.h"
#include "engine/draw/Sprite.h"

ENUMERATION(ImageStringType, int32_t, MyPageLevel = 0, MyPageInformation, LiveStageGauge, LiveStageAchieve, LiveStageUnit,
  LiveStageScoreBlue, LiveStageScore30, LiveStageScore36, LiveStageScore48, LiveStageIntimateGray, LiveStageIntimatePink, PvpLimitTime,
  PvpTopTimer, PvpTopRecover, PvpTopReward, PvpResultPink, PvpRank, GalaliveReslut, LiveResultRankingScore)

namespace DigitSprites {
// What the picture of a character is called in a style.
std::string NameOf(ImageStringType type, char32_t character);
// From the sheet "Images/number" where there is one, else drawn from the number font on first use. All of a style are
// equally large. Throws for a style that does not exist.
Engine::SpriteRef Find(ImageStringType type, char32_t character);
}
