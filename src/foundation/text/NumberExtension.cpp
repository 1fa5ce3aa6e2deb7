/*
 * Turns numbers into text for display, mostly by choosing a pattern for FormatNumber; plain digits
 * come from std::to_string.
 */
#include "NumberExtension.h"
#include "Format.h"
#include "StringExtension.h"
#include <cmath>

namespace NumberExtension {

std::string ToCommaString(int64_t num) { return FormatNumber(num, "#,0"); }
// The sections serve positive, negative and zero numbers in this order, so includeZero changes
// only the last: 0 gives "+0" or "0".
std::string ToSignString(int64_t num, bool includeZero) { return FormatNumber(num, includeZero ? "+#;-#;+0" : "+#;-#;0"); }
std::string ToCommaWithSignString(int64_t num, bool includeZero) { return FormatNumber(num, includeZero ? "+#,0;-#,0;+0" : "+#,0;-#,0;0"); }
std::string ToAmountString(int64_t num, bool hasComma) { return "×" + (hasComma ? ToCommaString(num) : std::to_string(num)); }

std::string_view GetOrdinal(int64_t num) {
  switch (static_cast<int32_t>(num)) {
    case 1: return "st";
    case 2: return "nd";
    case 3: return "rd";
    default: return "th";
  }
}
std::string ToOrdinal(int64_t num) { return std::to_string(num).append(GetOrdinal(num)); }

// Scaling by ten around ceil keeps one decimal: 1100000 bytes are about 1.049, then 10.49, 11 and
// 1.1. A single byte already gives 0.1.
float ToMB(int64_t bytes) { return std::ceil(static_cast<float>(bytes) * (1.f / 1048576) * 10) / 10; }

std::string ToStringWithColorTag(int64_t num, bool condition, OvoColor trueConditionColor, OvoColor falseConditionColor) {
  auto text = std::to_string(num);
  if (!condition && falseConditionColor == OvoColor::None) return text;
  return StringExtension::SetColor(text, condition ? trueConditionColor : falseConditionColor);
}

}
