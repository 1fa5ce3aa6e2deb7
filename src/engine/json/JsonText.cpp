#include "JsonText.h"
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <fmt/format.h>

namespace Engine::JsonText {

// "general" format: plain notation while the exponent lies in -5 < e < precision.
static std::string General(double number, int precision) {
  if (std::isnan(number)) return "NaN";
  if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
  if (number == 0) return "0";
  std::string text = fmt::format("{:.{}e}", number, precision - 1);  // d.ddde+xx
  auto e = text.find('e');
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
  return !std::isfinite(number) || ReadsBack(text, number) ? text : General(number, 17);
}
std::string Number(float number) {
  auto text = General(number, 7);
  return !std::isfinite(number) || ReadsBack(text, number) ? text : General(number, 9);
}
std::string GeneralNumber(double number) { return General(number, 15); }
std::string GeneralNumber(float number) { return General(number, 7); }

static uint32_t NextCodePoint(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) -> uint32_t { return i < text.size() ? static_cast<uint8_t>(text[i]) : 0; };
  auto lead = byte(at);
  int more = lead < 0x80 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
  uint32_t code = more == 0 ? lead : lead & (0x3F >> more);
  for (int i = 1; i <= more; ++i) code = code << 6 | (byte(at + i) & 0x3F);
  at += more + 1;
  return code;
}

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

void AppendString(std::string& out, std::string_view text, bool unicodeEscapes) {
  out += '"';
  size_t plain = 0;  // start of what is copied as it stands
  for (size_t i = 0; i < text.size();) {
    auto c = static_cast<uint8_t>(text[i]);
    char shortEscape = ShortEscape(text[i]);
    if (!shortEscape && (!unicodeEscapes || (c >= 32 && c <= 126))) {
      ++i;
      continue;
    }
    out.append(text, plain, i - plain);
    if (shortEscape) {
      out += '\\';
      out += shortEscape;
      ++i;
    } else {
      auto code = NextCodePoint(text, i);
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

static void AppendUtf8(std::string& out, uint32_t code) {
  if (code < 0x80) out += static_cast<char>(code);
  else if (code < 0x800) {
    out += static_cast<char>(0xC0 | code >> 6);
    out += static_cast<char>(0x80 | (code & 0x3F));
  } else if (code < 0x10000) {
    out += static_cast<char>(0xE0 | code >> 12);
    out += static_cast<char>(0x80 | (code >> 6 & 0x3F));
    out += static_cast<char>(0x80 | (code & 0x3F));
  } else {
    out += static_cast<char>(0xF0 | code >> 18);
    out += static_cast<char>(0x80 | (code >> 12 & 0x3F));
    out += static_cast<char>(0x80 | (code >> 6 & 0x3F));
    out += static_cast<char>(0x80 | (code & 0x3F));
  }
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
      int low = Utf16Unit(raw, i);
      if (low >= 0xDC00 && low < 0xE000) {
        AppendUtf8(out, 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00));
        i += 6;
        continue;
      }
    }
    AppendUtf8(out, unit < 0 || (unit >= 0xD800 && unit < 0xE000) ? 0xFFFD : static_cast<uint32_t>(unit));
  }
}

}
