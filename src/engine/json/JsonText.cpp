/*
 * Writes numbers and strings as JSON text and undoes the escapes of string contents. A number is
 * cut into sign, digits and exponent and set anew from these, with more digits only where fewer do
 * not read back as the same value. Strings go out as runs of plain characters with escapes between
 * them, once the whole is known to be valid UTF-8. No state is kept between calls.
 */
#include "JsonText.h"
#include "../text/Utf8.h"
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <fmt/format.h>
#include <simdjson.h>

namespace Engine::JsonText {

// "general" format: plain notation while the exponent lies in -5 < e < precision.
static std::string General(double number, int precision) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  // Negative zero compares equal to 0 and comes out as "0" too. Past this line the first digit is
  // not zero, so stripping zeros leaves at least one digit.
  if (number == 0) return "0";
  std::string text = fmt::format("{:.{}e}", number, precision - 1);  // d.ddde+xx
  auto e = text.find('e');
  // Read after rounding: 999999.96 at 7 digits is 1.000000e+06, so the exponent is 6 and not 5.
  int exponent = std::atoi(text.c_str() + e + 1);
  std::string sign = text[0] == '-' ? "-" : "";
  std::string digits = text.substr(sign.size(), e - sign.size());
  digits.erase(1, 1);
  digits.erase(digits.find_last_not_of('0') + 1);
  auto count = static_cast<int>(digits.size());
  if (exponent >= precision || exponent <= -5) {
    if (count > 1) digits.insert(1, ".");
    return fmt::format("{}{}E{}{:02}", sign, digits, exponent < 0 ? '-' : '+', std::abs(exponent));
  }
  // The plain cases at precision 15: 0.00012 has exponent -4 and gets three zeros after the point;
  // 1200 has digits 12 and exponent 3 and gets two zeros at the end; 1234.5 has digits 12345 and
  // exponent 3, so the point goes in at 4.
  if (exponent < 0) return sign + "0." + std::string(-exponent - 1, '0') + digits;
  if (count <= exponent + 1) return sign + digits + std::string(exponent + 1 - count, '0');
  return sign + digits.insert(exponent + 1, ".");
}

template<class Number> static bool ReadsBack(const std::string& text, Number number) {
  Number read{};
  std::from_chars(text.data(), text.data() + text.size(), read);
  return read == number;
}

std::string Number(double number) {
  auto text = General(number, 15);
  // 0.1 + 0.2 gives 0.3 at 15 digits, which reads back as another double, so 17 digits give
  // 0.30000000000000004.
  return !std::isfinite(number) || ReadsBack(text, number) ? text : General(number, 17);
}
std::string Number(float number) {
  auto text = General(number, 7);
  return !std::isfinite(number) || ReadsBack(text, number) ? text : General(number, 9);
}
std::string GeneralNumber(double number) { return General(number, 15); }
std::string GeneralNumber(float number) { return General(number, 7); }

static void AppendUtf16Escape(std::string& out, uint32_t unit) { fmt::format_to(std::back_inserter(out), "\\u{:04x}", unit); }

static char ShortEscape(char c) {
  switch (c) {
    case '"':
    case '\\': return c;
    case '\b': return 'b';
    case '\t': return 't';
    case '\n': return 'n';
    case '\f': return 'f';
    case '\r': return 'r';
    default: return 0;
  }
}

bool IsText(std::string_view bytes) { return simdjson::validate_utf8(bytes.data(), bytes.size()); }

static std::string WithoutStrayBytes(std::string_view text) {
  std::string well;
  for (size_t i = 0; i < text.size();) AppendCharacter(well, NextCharacter(text, i));
  return well;
}

void AppendString(std::string& out, std::string_view text, bool unicodeEscapes) {
  if (!IsText(text)) return AppendString(out, WithoutStrayBytes(text), unicodeEscapes);
  out += '"';
  size_t plain = 0;  // start of what is copied as it stands
  for (size_t i = 0; i < text.size();) {
    auto c = static_cast<uint8_t>(text[i]);
    char shortEscape = ShortEscape(text[i]);
    if (!shortEscape && c >= 32 && (!unicodeEscapes || c <= 126)) {
      ++i;
      continue;
    }
    out.append(text, plain, i - plain);
    if (shortEscape) {
      out += '\\';
      out += shortEscape;
      ++i;
    } else {
      uint32_t code = NextCharacter(text, i);
      if (code >= 0x10000) {
        AppendUtf16Escape(out, 0xD800 + ((code - 0x10000) >> 10 & 0x3FF));
        AppendUtf16Escape(out, 0xDC00 + ((code - 0x10000) & 0x3FF));
      } else AppendUtf16Escape(out, code);
    }
    plain = i;
  }
  if (plain < text.size()) out.append(text, plain);
  out += '"';
}

// The code unit of "\uXXXX" at `at`, or -1.
static int Utf16Unit(std::string_view raw, size_t at) {
  if (at + 6 > raw.size() || raw[at] != '\\' || raw[at + 1] != 'u') return -1;
  uint32_t unit = 0;
  auto [end, error] = std::from_chars(raw.data() + at + 2, raw.data() + at + 6, unit, 16);
  return error == std::errc{} && end == raw.data() + at + 6 ? static_cast<int>(unit) : -1;
}

void AppendUnescaped(std::string& out, std::string_view raw) {
  for (size_t i = 0; i < raw.size();) {
    auto escape = raw.find('\\', i);
    out.append(raw, i, escape == raw.npos ? raw.npos : escape - i);
    if (escape == raw.npos) return;
    i = escape + 2;
    char c = escape + 1 < raw.size() ? raw[escape + 1] : '\\';
    if (c != 'u') {
      out += c == 'b' ? '\b' : c == 't' ? '\t' : c == 'n' ? '\n' : c == 'f' ? '\f' : c == 'r' ? '\r' : c;
      continue;
    }
    int unit = Utf16Unit(raw, escape);
    if (unit >= 0) i = escape + 6;
    if (unit >= 0xD800 && unit < 0xDC00) {
      // i is already past the first escape. Where no low half follows, the next round reads what
      // comes there on its own.
      int low = Utf16Unit(raw, i);
      if (low >= 0xDC00 && low < 0xE000) {
        AppendCharacter(out, 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00));
        i += 6;
        continue;
      }
    }
    AppendCharacter(out, unit < 0 || (unit >= 0xD800 && unit < 0xE000) ? notACharacter : static_cast<char32_t>(unit));
  }
}

}
