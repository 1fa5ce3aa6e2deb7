/*
 * Builds rich text tags and does small work on UTF-8 strings. Split and Replace carry much of it:
 * colouring by lines, removing line breaks, counting characters and reading lists of numbers all
 * go through them. The number readers share ToNumber, which takes a text only as a whole, and
 * differ in what they make of a failure: zero or an empty optional. Trim returns a view into its
 * input, which must outlive it.
 */
#include "StringExtension.h"
#include "engine/text/Utf8.h"
#include <charconv>
#include <fmt/format.h>

using namespace Engine;

namespace StringExtension {

std::string SetColor(std::string_view str, std::string_view colorCode, bool condition) {
  return condition ? fmt::format("<color={}>{}</color>", colorCode, str) : std::string(str);
}
std::string SetColor(std::string_view str, OvoColor color, bool condition) {
  return SetColor(str, OvoColorExtension::ToColorCode(color), condition);
}
std::string ToRed(std::string_view str, bool condition) { return SetColor(str, OvoColor::WarningMessageRed, condition); }

// Colours the lines from start up to, but not including, end, each in a tag of its own. Split
// gives at least one line even for an empty text, so end - 1 can't wrap around. For three lines
// ExceptLast gives 0 to 2, the first two; for a single line both Except types colour nothing.
std::string ToRed(std::string_view str, RedType type) {
  auto lines = Split(str, "\n");
  size_t start = 0, end = lines.size();
  if (type == RedType::OnlyFirst) end = 1;
  if (type == RedType::OnlyLast) start = end - 1;
  if (type == RedType::ExceptFirst) start = 1;
  if (type == RedType::ExceptLast) --end;
  std::string text;
  for (size_t i = 0; i < lines.size(); ++i) text += (i ? "\n" : "") + ToRed(lines[i], i >= start && i < end);
  return text;
}

std::string SetFontSize(std::string_view str, int fontSize) { return fmt::format("<size={}>{}</size>", fontSize, str); }
std::string ToNonBreakingSpaceForRichText(std::string_view str) { return fmt::format("<nobr>{}</nobr>", str); }
std::string ToNonBreakingSpace(std::string_view str) { return Replace(str, " ", "\u00a0"); }

std::string ToNonRichText(std::string_view str) {
  std::string text;
  for (size_t i = 0; i < str.size();) {
    // A "<" opens a tag only if ">" comes before the next line break; otherwise it stays as text.
    // "a<b>c" becomes "ac", while "1 < 2" is kept.
    if (str[i] == '<')
      if (auto end = str.find_first_of(">\n", i); end != std::string_view::npos && str[end] == '>') {
        i = end + 1;
        continue;
      }
    text += str[i++];
  }
  return text;
}

Color ToColor(std::string_view str) {
  Color color;
  return Color::FromText(color, str) ? color : Color{0, 0, 0, 0};
}

// An empty text counts as blank, since the loop never runs. NextCharacter moves i past a whole
// character, so spaces of several bytes such as U+3000 are recognised.
bool IsNullOrWhiteSpace(std::string_view str) {
  for (size_t i = 0; i < str.size();) {
    char32_t c = NextCharacter(str, i);
    bool isSpace = (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xa0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200a) ||
      c == 0x2028 || c == 0x2029 || c == 0x202f || c == 0x205f || c == 0x3000;
    if (!isSpace) return false;
  }
  return true;
}

// Tests one whole character at a time with IsNullOrWhiteSpace, so both agree on what a space is. A
// blank text is used up by the first loop and gives an empty view.
std::string_view Trim(std::string_view str) {
  size_t begin = 0, end = str.size();
  while (begin < end) {
    size_t next = begin;
    NextCharacter(str, next);
    if (!IsNullOrWhiteSpace(str.substr(begin, next - begin))) break;
    begin = next;
  }
  while (begin < end) {
    size_t last = PreviousPosition(str, end);
    if (!IsNullOrWhiteSpace(str.substr(last, end - last))) break;
    end = last;
  }
  return str.substr(begin, end - begin);
}

std::string Replace(std::string_view str, std::string_view from, std::string_view to) {
  std::string text;
  for (size_t i = 0;;) {
    // An empty search text counts as not found; find would return i again and again, and the loop
    // would never end.
    auto found = from.empty() ? std::string_view::npos : str.find(from, i);
    text += str.substr(i, found - i);
    if (found == std::string_view::npos) return text;
    text += to;
    i = found + from.size();
  }
}

// Measures what Replace takes away: "a--b--" with "--" goes from 6 characters to 2, which gives 4,
// not 2.
int CountChar(std::string_view str, std::string_view target) {
  return static_cast<int>(CountCharacters(str) - CountCharacters(Replace(str, target, "")));
}

std::vector<std::string> Split(std::string_view str, std::string_view splitter, bool removeEmpty) {
  std::vector<std::string> parts;
  for (size_t i = 0;;) {
    // An empty splitter leaves the text in one piece. "a,,b" gives three parts with an empty one
    // between, which removeEmpty drops.
    auto found = splitter.empty() ? std::string_view::npos : str.find(splitter, i);
    auto part = str.substr(i, found - i);
    if (!removeEmpty || !part.empty()) parts.emplace_back(part);
    if (found == std::string_view::npos) return parts;
    i = found + splitter.size();
  }
}

std::string RemoveNewLine(std::string_view str) { return Replace(str, "\n", ""); }

// from_chars skips no blanks and takes no plus sign. A number out of range is an error, and in
// "12a" the end stops before the "a", so both give nothing.
template<class T> static std::optional<T> ToNumber(std::string_view str) {
  T number = 0;
  auto [end, error] = std::from_chars(str.data(), str.data() + str.size(), number);
  return error == std::errc{} && end == str.data() + str.size() ? std::optional(number) : std::nullopt;
}

float ToFloat(std::string_view str) {
  str = Trim(str);
  // from_chars refuses a plus, so it is taken off first. "+-5" keeps it and stays no number
  // instead of turning into -5.
  if (str.starts_with('+') && str.size() > 1 && str[1] != '-') str.remove_prefix(1);
  return ToNumber<float>(str).value_or(0);
}

std::optional<int32_t> ToInt(std::string_view str) { return ToNumber<int32_t>(str); }
std::optional<int64_t> ToLong(std::string_view str) { return ToNumber<int64_t>(str); }

std::vector<int32_t> ToInts(std::string_view str) {
  std::vector<int32_t> numbers;
  // Split would give one empty part here, and the result would be a single 0 instead of no
  // numbers.
  if (str.empty()) return numbers;
  for (auto& part : Split(str, ",")) numbers.push_back(ToInt(part).value_or(0));
  return numbers;
}

std::string ReplaceEpisodeTitle(std::string_view title) { return Replace(Replace(Replace(title, "\r", ""), "\n", ""), "~", "\u301c"); }
std::string ReplacePeriodToOneDot(std::string_view str) { return Replace(str, ".", "\u2024"); }

std::string CamelToSnake(std::string_view str) {
  std::string text;
  for (char c : str) {
    // 32 is the distance from a capital to its small letter in ASCII. Each capital gets its own
    // underscore, so "ID" becomes "_i_d".
    if (c >= 'A' && c <= 'Z') (text += '_') += static_cast<char>(c + 32);
    else text += c;
  }
  return text;
}

std::string SnakeToCamel(std::string_view str) {
  std::string text;
  // Begins as true to raise the first letter too. Any character but an underscore uses it up, so
  // "a_1b" becomes "A1b".
  bool first = true;
  for (char c : str) {
    if (c == '_') {
      first = true;
      continue;
    }
    text += first && c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c;
    first = false;
  }
  return text;
}

}
