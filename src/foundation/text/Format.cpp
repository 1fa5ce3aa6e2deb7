/*
 * Fills the places of a pattern such as "{0,5:D2}" and writes each number by the format behind its
 * colon. FormatAll reads the braces, the argument picks the writer for its type, and Write chooses
 * between the standard forms of a letter with an optional count and a pattern of 0 and #. Both
 * ways take the number apart into sign, whole digits and decimals first, so that padding, grouping
 * and the sign are plain work on text. A faulty brace, number or width throws FormatError.
 */
#include "Format.h"
#include "engine/text/Utf8.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/format.h>

namespace {

// A number taken apart, exact for every 64-bit one.
struct Parts {
  bool negative;
  std::string whole, decimals;
};
Parts TakeApart(int64_t number, int) {
  // Negated as unsigned, since the lowest 64-bit number has no positive counterpart in int64_t.
  uint64_t size = number < 0 ? 0 - static_cast<uint64_t>(number) : static_cast<uint64_t>(number);
  return {number < 0, fmt::format("{}", size), {}};
}
Parts TakeApart(double number, int decimals) {
  // The rounding happens here, before anything is cut or padded; the sign is kept apart.
  auto text = fmt::format("{:.{}f}", std::fabs(number), decimals);
  auto point = text.find('.');
  return {std::signbit(number), text.substr(0, point), point == std::string::npos ? "" : text.substr(point + 1)};
}

std::string Grouped(std::string_view digits) {
  std::string text;
  for (size_t i = 0; i < digits.size(); ++i) {
    // A comma goes wherever a multiple of three digits is left: 1234567 gets one with six left and
    // one with three, giving "1,234,567".
    if (i > 0 && (digits.size() - i) % 3 == 0) text += ',';
    text += digits[i];
  }
  return text;
}

// Asked after rounding, so that -0.001 with two decimals reads "0.00" without a minus.
bool IsZero(const Parts& parts) { return (parts.whole + parts.decimals).find_first_not_of('0') == std::string::npos; }

struct Pattern {
  std::string_view before, digits, after;
  int wholeDigits = 0, leastDecimals = 0, mostDecimals = 0;
  bool grouped = false;
};
// Splits a section at its first and last 0 or #; the text around them is kept as it is. "#,##0.0#"
// is grouped and wants at least one whole digit, at least one decimal and at most two.
Pattern ReadPattern(std::string_view text) {
  Pattern pattern;
  auto start = std::min(text.find_first_of("0#"), text.size());
  auto end = text.find_last_of("0#");
  pattern.before = text.substr(0, start);
  if (end == std::string_view::npos) return pattern;
  pattern.digits = text.substr(start, end - start + 1);
  pattern.after = text.substr(end + 1);
  bool decimals = false;
  for (char c : pattern.digits) {
    if (c == '.') decimals = true;
    else if (c == ',') pattern.grouped = true;
    else if (!decimals) {
      // Every place from the first 0 on counts, so "0##" asks for three digits.
      if (c == '0' || pattern.wholeDigits > 0) ++pattern.wholeDigits;
    } else {
      ++pattern.mostDecimals;
      // A 0 also makes the places before it required: "#0" behind the point means two decimals at
      // least.
      if (c == '0') pattern.leastDecimals = pattern.mostDecimals;
    }
  }
  return pattern;
}

// Up to three sections, parted by semicolons, serve positive numbers, negative ones and zero.
// Where a section is lacking, the first one steps in.
template<class Number> std::string ByPattern(Number number, std::string_view how) {
  std::string_view sections[3];
  int count = 0;
  for (size_t start = 0; count < 3;) {
    auto end = how.find(';', start);
    sections[count++] = how.substr(start, end - start);
    if (end == std::string_view::npos) break;
    start = end + 1;
  }
  auto write = [&](std::string_view section, bool sign) {
    auto pattern = ReadPattern(section);
    auto parts = TakeApart(number, pattern.mostDecimals);
    while (static_cast<int>(parts.decimals.size()) > pattern.leastDecimals && parts.decimals.back() == '0') parts.decimals.pop_back();
    // Whole numbers come without decimals, so this is where 5 gets the zeros of "5.00".
    parts.decimals.resize(std::max<size_t>(parts.decimals.size(), static_cast<size_t>(pattern.leastDecimals)), '0');
    // A lone zero is dropped and only comes back if the pattern has a 0 for it: 0.5 is ".5" by
    // "#.##" and "0.5" by "0.##".
    if (parts.whole == "0") parts.whole.clear();
    if (static_cast<int>(parts.whole.size()) < pattern.wholeDigits)
      parts.whole.insert(0, static_cast<size_t>(pattern.wholeDigits) - parts.whole.size(), '0');
    std::string text = sign && parts.negative && !IsZero(parts) ? "-" : "";
    text += pattern.before;
    if (!pattern.digits.empty()) text += pattern.grouped ? Grouped(parts.whole) : parts.whole;
    if (!parts.decimals.empty()) text += '.' + parts.decimals;
    return text += pattern.after;
  };
  if (number == 0 && count > 2) return write(sections[2], false);
  // A section of its own for negative numbers brings its own sign, so no minus is added: -5 by
  // "0;(0)" gives "(5)".
  if (number < 0 && count > 1) return write(sections[1], false);
  return write(sections[0], true);
}

template<class Number> std::string Plain(Number number) { return fmt::format("{}", number); }

template<class Number> std::string Write(Number number, std::string_view how) {
  if (how.empty()) return Plain(number);
  char kind = how[0];
  int digits = -1;
  // One character alone, or one followed by nothing but a number, may be a standard form. "0" and
  // "00" pass this test too and reach ByPattern through the default case.
  bool isStandard = how.size() == 1 || std::from_chars(how.data() + 1, how.data() + how.size(), digits).ptr == how.data() + how.size();
  if (!isStandard || digits > 99) return ByPattern(number, how);
  switch (kind) {
    case 'D':
    case 'd': {
      auto parts = TakeApart(number, 0);
      // The minus is not counted in the width: -7 by D2 gives "-07".
      std::string zeros(static_cast<size_t>(std::max(0, digits - static_cast<int>(parts.whole.size()))), '0');
      return (parts.negative ? "-" : "") + zeros + parts.whole;
    }
    case 'F':
    case 'f':
    case 'N':
    case 'n': {
      auto parts = TakeApart(static_cast<double>(number), digits < 0 ? 2 : digits);
      // A double cannot hold every 64-bit number, so the whole digits of an integer are taken
      // again from the integer itself.
      if constexpr (std::integral<Number>) parts.whole = TakeApart(number, 0).whole;
      std::string text = parts.negative && !IsZero(parts) ? "-" : "";
      text += kind == 'N' || kind == 'n' ? Grouped(parts.whole) : parts.whole;
      return parts.decimals.empty() ? text : text + '.' + parts.decimals;
    }
    case 'R':
    case 'r':
    case 'G':
    case 'g': return Plain(number);
    default: return ByPattern(number, how);
  }
}

}

std::string FormatNumber(int64_t number, std::string_view how) { return Write(number, how); }
std::string FormatNumber(double number, std::string_view how) { return Write(number, how); }

// Text ignores the format. A float without one is written as a float, as turning it into a double
// first would make 0.1 show digits beyond its precision.
void FormatArgument::Write(std::string& to, std::string_view how) const {
  if (auto text = std::get_if<std::string_view>(&value)) to += *text;
  else if (auto whole = std::get_if<int64_t>(&value)) to += ::Write(*whole, how);
  else if (auto single = std::get_if<float>(&value)) to += how.empty() ? Plain(*single) : ::Write(static_cast<double>(*single), how);
  else to += ::Write(std::get<double>(value), how);
}

std::string FormatAll(std::string_view pattern, std::span<const FormatArgument> arguments) {
  std::string text;
  text.reserve(pattern.size() + arguments.size() * 8);
  auto fail = [&](const char* why) -> FormatError { return FormatError(fmt::format("\"{}\": {}", pattern, why)); };
  for (size_t i = 0; i < pattern.size();) {
    char c = pattern[i++];
    if (c != '{' && c != '}') {
      text += c;
      continue;
    }
    // A doubled brace stands for one brace of the text.
    if (i < pattern.size() && pattern[i] == c) {
      text += c;
      ++i;
      continue;
    }
    auto end = pattern.find('}', i);
    if (c == '}' || end == std::string_view::npos) throw fail("a brace without its other half");
    auto place = pattern.substr(i, end - i);
    i = end + 1;
    size_t index = 0;
    auto [rest, error] = std::from_chars(place.data(), place.data() + place.size(), index);
    if (error != std::errc{}) throw fail("a place without a number");
    if (index >= arguments.size()) throw fail("too few arguments");
    std::string_view how(rest, static_cast<size_t>(place.data() + place.size() - rest));
    // A positive width puts the blanks in front, a negative one behind: 7 by "{0,5:D2}" gives
    // three blanks and "07". Longer text is not cut.
    int width = 0;
    if (how.starts_with(',')) {
      auto colon = std::min(how.find(':'), how.size());
      if (std::from_chars(how.data() + 1, how.data() + colon, width).ec != std::errc{} || std::abs(width) > 100)
        throw fail("a faulty width");
      how.remove_prefix(colon);
    }
    if (how.starts_with(':')) how.remove_prefix(1);
    else if (!how.empty()) throw fail("a place without a number");
    std::string part;
    arguments[index].Write(part, how);
    // Counts characters and not bytes, or Japanese text in UTF-8 would get too few blanks.
    auto length = Engine::CountCharacters(part), wanted = static_cast<size_t>(std::abs(width));
    std::string blanks(wanted > length ? wanted - length : 0, ' ');
    text += width > 0 ? blanks + part : part + blanks;
  }
  return text;
}
