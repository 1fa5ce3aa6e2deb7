#pragma once
// The colours of texts by what they say.
#include "engine/core/Enumeration.h"
#include "engine/core/Math.h"

ENUMERATION(OvoColor, int32_t, None = 0, DebugLogGreen = 1, WarningMessageRed = 2, TextOwnNumNormal = 3, TextOwnNumOverflow = 4,
  IntimateMax = 5, LevelMax = 6, LiveResultAuraStatus = 7, StatusIncremental = 8, CardDetailLevelMax = 9, CardDetailIncludeAuraBonus = 10,
  LiveStageRecordText = 11, LiveStageRecordMax = 12, OtherAchievementText = 13, OtherAchievementMax = 14)

namespace OvoColorExtension {
std::string_view ToColorCode(OvoColor color);                // "#ff0066"; empty for None, throws for an unknown one
std::string ToColor(std::string_view text, OvoColor color);  // wrapped in its tag
Engine::Color ToColor(OvoColor color);                       // None is all clear
}

namespace OvoColorUtility {
// The second colour once the count has reached its maximum.
Engine::Color GetCountTextColor(int64_t currentNum, int64_t maxNum, OvoColor currentColor, OvoColor maxColor);
}
