/*
 * Looks up a colour's code by its number and builds tags and engine colours from it. The other
 * functions pass through ToColorCode, so an unknown colour throws from them too.
 */
#include "OvoColor.h"
#include "Format.h"
#include "StringExtension.h"
#include <stdexcept>

namespace OvoColorExtension {

std::string_view ToColorCode(OvoColor color) {
  // The position is the enumeration's value, 0 to 14, so a new colour needs its code at the same
  // place here.
  static constexpr std::string_view codes[] = {"", "#31CF4C", "#ff0066", "#1562FE", "#FF00CC", "#FF40E6", "#ff00f7", "#ff00c0", "#ff00f7",
    "#FF0096", "#FF0096", "#4C4C4C", "#FF00F7", "#FFFFFF", "#FB83F8"};
  // A negative value becomes a huge index, so one comparison catches both ends.
  auto index = static_cast<size_t>(color);
  if (index >= std::size(codes))
    throw std::invalid_argument(Format("定義されていない色({0})が指定されたのでカラーコードに変換できませんでした。", color));
  return codes[index];
}

std::string ToColor(std::string_view text, OvoColor color) { return StringExtension::SetColor(text, ToColorCode(color)); }
Engine::Color ToColor(OvoColor color) { return StringExtension::ToColor(ToColorCode(color)); }

}

Engine::Color OvoColorUtility::GetCountTextColor(int64_t currentNum, int64_t maxNum, OvoColor currentColor, OvoColor maxColor) {
  return OvoColorExtension::ToColor(currentNum < maxNum ? currentColor : maxColor);
}
