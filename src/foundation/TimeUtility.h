/*
 * Declares the texts for dates and durations together with the formats they can take. The
 * enumerations pick a ready pattern, and the overloads with a string take one from the caller.
 * Times are Unix seconds throughout, and DateTime is the step between them and a date pattern.
 */
#pragma once
// Dates and durations as the player reads them.
#include "Utility.h"

ENUMERATION(DateFormatType, int32_t, Default = 0, WithoutYearAndSeconds = 1, WithoutYearAndDayOfWeekAndSecondsShort = 2,
  WithoutDayOfWeek = 3, WithoutDayOfWeekAndSeconds = 4, WithoutYearAndSecondsAndZeroPadding = 5, OnlyHoursAndMinutes = 6)
ENUMERATION(TimeFormatType, int32_t, Default = 0, DaysHoursMinutesJapanese = 1, SingleDaysHoursMinutesJapanese = 2,
  DaysHoursMinutesJapaneseWithoutPadding = 3)

namespace TimeUtility {

inline constexpr std::string_view DefaultDateFormatString = "yyyy/MM/dd(ddd) HH:mm:ss";
// Fixed lengths for telling roughly how long ago a login was; real months and leap years play no
// part.
inline constexpr int OneMonth = 31, OneYear = 365;         // days
// Starts with Monday, as IntegerToWeekString does, whereas DateTime::dayOfWeek starts with Sunday;
// the numbers cannot be exchanged.
enum class DayOfTheWeek { Monday, Tuesday, Wednesday, Thursday, Friday, Saturday, Sunday };

struct DateTextOptions {
  bool isLimit = false;          // with "まで" behind it
};
// "2026/12/01(火) 12:00:00", in the device's zone.
std::string UnixTimeToDateString(int64_t unixTime, DateFormatType type = DateFormatType::Default, DateTextOptions options = {});
std::string FormatDate(const DateTime& date, std::string_view pattern);
// {0} hours, {1} minutes, {2} seconds
std::string SecondsToTimeString(int64_t seconds, std::string_view format);
std::string SecondsToTimeString(int64_t seconds, TimeFormatType type = TimeFormatType::Default);
std::string GetLastLoginTimeString(int64_t lastLoginTime);  // "3時間前"
std::string IntegerToWeekString(int num);                   // 0 is Monday
inline int64_t DateTimeToUnixTime(const DateTime& dateTime) { return dateTime.ToUnix(); }
inline DateTime GetDateTime(int64_t unixTime) { return DateTime::FromUnix(unixTime); }

}
