#pragma once
// Texts on their way to the screen: tags, colours, names in other spellings.
#include "OvoColor.h"
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

ENUMERATION(RedType, int32_t, OnlyFirst = 0, OnlyLast = 1, ExceptFirst = 2, ExceptLast = 3, All = 4)

namespace StringExtension {

std::string SetColor(std::string_view str, std::string_view colorCode, bool condition = true);
std::string SetColor(std::string_view str, OvoColor color, bool condition = true);
std::string ToRed(std::string_view str, bool condition = true);
std::string ToRed(std::string_view str, RedType type);          // some of its lines
std::string SetFontSize(std::string_view str, int fontSize);
std::string ToNonBreakingSpaceForRichText(std::string_view str); // keeps it on one line
std::string ToNonBreakingSpace(std::string_view str);
std::string ToNonRichText(std::string_view str);                // without its tags
Engine::Color ToColor(std::string_view str);                    // "#RRGGBB" and the like; all clear when it is none

bool IsNullOrWhiteSpace(std::string_view str);
std::string_view Trim(std::string_view str);                    // without the spaces around it
int CountChar(std::string_view str, std::string_view target);   // how many characters all its occurrences take
std::vector<std::string> Split(std::string_view str, std::string_view splitter, bool removeEmpty = false);
std::string Replace(std::string_view str, std::string_view from, std::string_view to);
std::string RemoveNewLine(std::string_view str);
float ToFloat(std::string_view str);                            // 0 when it is no number
std::optional<int32_t> ToInt(std::string_view str);             // nothing but a number
std::optional<int64_t> ToLong(std::string_view str);
std::vector<int32_t> ToInts(std::string_view str);              // "3,5": 0 for what is no number
std::string ReplaceEpisodeTitle(std::string_view title);
std::string ReplacePeriodToOneDot(std::string_view str);
std::string CamelToSnake(std::string_view str);                 // "LiveMusic" to "_live_music"
std::string SnakeToCamel(std::string_view str);                 // "live_music" to "LiveMusic"

template<class T> T ToEnum(std::string_view str) {
  if (auto value = Engine::ParseEnum<T>(str)) return *value;
  throw std::invalid_argument(std::string(str) + " is no " + std::string(Engine::EnumOf<T>().Name()));
}

}
