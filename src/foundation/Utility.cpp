/*
 * Keeps the game's clock and converts between Unix seconds and calendar dates. SetUnixTime stores
 * two given times with the device's time at that moment, and GetUnixTime adds what the device has
 * counted since. Until a time is stored the device's own clock is used. Dates are shifted by the
 * zone's offset first and then split as if they were UTC.
 */
#include "Utility.h"
#include <chrono>
#include <limits>

DateTime DateTime::FromUnix(int64_t unixSeconds) {
  using namespace std::chrono;
  auto local = sys_seconds(seconds(unixSeconds + Time::LocalOffsetSeconds(unixSeconds)));
  // Rounds down, not towards zero, so moments before 1970 also get a time of day that is not
  // negative.
  auto day = floor<days>(local);
  year_month_day date(day);
  hh_mm_ss clock(local - day);
  return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())),
    static_cast<int>(static_cast<unsigned>(date.day())), static_cast<int>(clock.hours().count()), static_cast<int>(clock.minutes().count()),
    static_cast<int>(clock.seconds().count()), static_cast<int>(weekday(day).c_encoding())};
}

int64_t DateTime::ToUnix() const {
  using namespace std::chrono;
  auto day = sys_days(std::chrono::year(year) / month / this->day);
  int64_t local = duration_cast<seconds>(day.time_since_epoch()).count() + hour * 3600 + minute * 60 + second;
  // The offset has to be asked for with a UTC time, but only the local one is known yet, so the
  // first answer serves to find a better one.
  int64_t guess = local - Time::LocalOffsetSeconds(local);
  return local - Time::LocalOffsetSeconds(guess);       // near a change of the zone the first guess may be off
}

namespace Orrery::Common::Utility {

static int64_t savedServerUnixTime = 0, savedRealUnixTime = 0, savedLocalTime = 0;     // the last in milliseconds

void SetUnixTime(int64_t serverUnixTime, int64_t realUnixTime) {
  constexpr int64_t endOf9999 = 253'402'300'799;        // whatever a server says, there is room to count on from there
  savedServerUnixTime = std::clamp<int64_t>(serverUnixTime, 0, endOf9999);
  savedRealUnixTime = std::clamp<int64_t>(realUnixTime, 0, endOf9999);
  savedLocalTime = Time::UtcMilliseconds();
}

int64_t GetUnixTime(ClockOptions clock) {
  int64_t saved = clock.useRealTime ? savedRealUnixTime : savedServerUnixTime;
  // Zero stands for no time given yet. As SetUnixTime raises negative times to zero, those lead
  // here as well.
  if (saved == 0) return Time::UtcMilliseconds() / 1000;
  // Whole seconds only: 2999 milliseconds after the answer add 2.
  return saved + (Time::UtcMilliseconds() - savedLocalTime) / 1000;
}

DateTime GetDateTime(ClockOptions clock) { return DateTime::FromUnix(GetUnixTime(clock)); }
DateTime GetDateTimeToday(ClockOptions clock) { return GetDateTime(clock).Date(); }

bool IsFloatEqual(float a, float b) {
  // The smallest step a float can have; added to all but tiny values it is lost in rounding, so
  // there this asks for exact equality.
  constexpr float epsilon = std::numeric_limits<float>::denorm_min();
  return b - epsilon <= a && a <= b + epsilon;
}

std::string GetVersionString() { return "1.0.0"; }

Bytes ConvertHexStringToByte(std::string_view hex) {
  auto bytes = FromHex(hex);
  if (!bytes) throw std::invalid_argument("no hexadecimal text");
  return *bytes;
}

std::string DecodeBase64Text(std::string_view encoded) {
  auto bytes = Engine::FromBase64(encoded);
  if (!bytes) throw std::invalid_argument("no Base64 text");
  return std::string(AsText(*bytes));
}

}
