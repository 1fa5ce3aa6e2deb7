#pragma once
// The game's clock and small conversions.
#include "Basics.h"
#include "engine/core/Bytes.h"
#include "engine/crypt/Encoding.h"
#include "engine/json/Json.h"

// A moment as the device's calendar shows it.
struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int dayOfWeek = 4;                            // 0 is Sunday
  auto operator<=>(const DateTime&) const = default;
  static DateTime FromUnix(int64_t unixSeconds);       // in the device's zone
  int64_t ToUnix() const;
  DateTime Date() const { return {year, month, day, 0, 0, 0, dayOfWeek}; }     // that day's midnight
};

namespace Orrery::Common::Utility {

// The server's time, taken from its last answer and counted on by the device.
void SetUnixTime(int64_t serverUnixTime, int64_t realUnixTime);
int64_t GetUnixTime(ClockOptions clock = {});
DateTime GetDateTime(ClockOptions clock = {});
DateTime GetDateTimeToday(ClockOptions clock = {});

bool IsFloatEqual(float a, float b);
std::string GetVersionString();
inline std::string GetOsName() { return "android"; }

// Numbers as their little-endian bytes, texts in UTF-8.
template<class T>
  requires(std::same_as<T, int32_t> || std::same_as<T, int64_t> || std::same_as<T, float>)
Bytes ConvertByte(T value) {
  auto start = reinterpret_cast<const uint8_t*>(&value);
  return Bytes(start, start + sizeof value);
}
inline Bytes ConvertByte(std::string_view text) { return Bytes(text.begin(), text.end()); }
Bytes ConvertHexStringToByte(std::string_view hex);        // throws for anything but pairs of digits

template<class T> std::string ToBase64Json(const T& value) { return ToBase64(AsBytes(Json::Stringify(value, {.unicodeEscapes = true}))); }
std::string DecodeBase64Text(std::string_view encoded);    // throws when it is no Base64
template<class T> std::optional<T> FromBase64(std::optional<std::string_view> encodedJson) {
  return encodedJson ? Json::Parse<T>(DecodeBase64Text(*encodedJson)) : std::nullopt;
}

// Only the exact name of a member counts.
template<class T> bool TryParseEnum(std::string_view name, T& result) {
  auto found = ParseEnum<T>(name);
  result = found.value_or(T{});
  return found.has_value();
}

}
