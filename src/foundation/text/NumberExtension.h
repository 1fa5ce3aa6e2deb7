#pragma once
// Numbers on their way to the screen.
#include "OvoColor.h"
#include <string>

namespace NumberExtension {

std::string ToCommaString(int64_t num);                          // "1,234"
std::string ToSignString(int64_t num, bool includeZero = false); // "+5", "-5", "0" or "+0"
std::string ToCommaWithSignString(int64_t num, bool includeZero = false);
std::string ToAmountString(int64_t num, bool hasComma = true);   // "×1,234"
std::string_view GetOrdinal(int64_t num);                        // "st", "nd", "rd" for 1 to 3, else "th"
std::string ToOrdinal(int64_t num);
float ToMB(int64_t bytes);                                       // rounded up to one decimal
std::string ToStringWithColorTag(int64_t num, bool condition, OvoColor trueConditionColor, OvoColor falseConditionColor = OvoColor::None);
inline bool ToBool(int64_t num) { return num > 0; }
inline int64_t Clamp(int64_t value, int64_t min, int64_t max) { return value < min ? min : value <= max ? value : max; }

}
