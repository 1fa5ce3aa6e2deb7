/*
 * Turns moments and durations into text for the player. Dates go through one small pattern writer,
 * with the enumeration merely choosing the pattern; durations are cut into units by whole division
 * and handed to Format. The time since a login and the names of weekdays take their words from the
 * message table, while the other units are written here directly.
 */
#include "TimeUtility.h"
#include "text/MessageManager.h"

namespace TimeUtility {

static std::string_view PatternOf(DateFormatType type) {
  switch (type) {
    case DateFormatType::WithoutYearAndSeconds: return "MM/dd(ddd) HH:mm";
    case DateFormatType::WithoutYearAndDayOfWeekAndSecondsShort: return "M/d HH:mm";
    case DateFormatType::WithoutDayOfWeek: return "yyyy/MM/dd HH:mm:ss";
    case DateFormatType::WithoutDayOfWeekAndSeconds: return "yyyy/MM/dd HH:mm";
    case DateFormatType::WithoutYearAndSecondsAndZeroPadding: return "M/d(ddd) HH:mm";
    case DateFormatType::OnlyHoursAndMinutes: return "HH:mm";
    default: return DefaultDateFormatString;
  }
}

// Reads the pattern as runs of one repeated letter. The length of a run is the least width of its
// number, so month 3 gives "3" for M and "03" for MM, and month 12 gives "12" for both. Other
// characters are copied as they stand.
std::string FormatDate(const DateTime& date, std::string_view pattern) {
  static constexpr std::string_view days[] = {"日", "月", "火", "水", "木", "金", "土"};
  std::string text;
  for (size_t i = 0; i < pattern.size();) {
    char letter = pattern[i];
    size_t end = std::min(pattern.find_first_not_of(letter, i), pattern.size());
    int length = static_cast<int>(end - i);
    auto number = [&](int value) { text += fmt::format("{:0{}}", value, length); };
    switch (letter) {
      case 'y': number(date.year); break;
      case 'M': number(date.month); break;
      case 'd':
        // Three or more d ask for the name of the day, one or two for its number in the month.
        if (length > 2) text += days[date.dayOfWeek];
        else number(date.day);
        break;
      case 'H': number(date.hour); break;
      case 'm': number(date.minute); break;
      case 's': number(date.second); break;
      default: text += pattern.substr(i, end - i);
    }
    i = end;
  }
  return text;
}

std::string UnixTimeToDateString(int64_t unixTime, DateFormatType type, DateTextOptions options) {
  auto text = FormatDate(DateTime::FromUnix(unixTime), PatternOf(type));
  return options.isLimit ? text + "まで" : text;
}

// Hours are not cut at a day: 90000 seconds hand 25, 0 and 0 to the format.
std::string SecondsToTimeString(int64_t seconds, std::string_view format) {
  return Format(format, seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// The Japanese forms start at the largest unit that is not zero and drop the seconds: 93784
// seconds give "1日02時間03分" with padding, "1日2時間3分" without and "1日" in the single form.
std::string SecondsToTimeString(int64_t seconds, TimeFormatType type) {
  int64_t days = seconds / 86400, hours = seconds / 3600, minutes = seconds / 60;
  if (type == TimeFormatType::SingleDaysHoursMinutesJapanese) {
    if (days > 0) return Format("{0}日", days);
    if (hours > 0) return Format("{0}時間", hours);
  } else if (type == TimeFormatType::DaysHoursMinutesJapanese) {
    if (days > 0) return Format("{0}日{1:D2}時間{2:D2}分", days, hours % 24, minutes % 60);
    if (hours > 0) return Format("{0}時間{1:D2}分", hours, minutes % 60);
  } else if (type == TimeFormatType::DaysHoursMinutesJapaneseWithoutPadding) {
    if (days > 0) return Format("{0}日{1}時間{2}分", days, hours % 24, minutes % 60);
    if (hours > 0) return Format("{0}時間{1}分", hours, minutes % 60);
  } else {
    return SecondsToTimeString(seconds, "{0:D2}:{1:D2}:{2:D2}");
  }
  // Reached below one hour. Anything under two minutes reads as one minute, so a running countdown
  // does not show zero.
  return Format("{0}分", std::max<int64_t>(minutes, 1));
}

std::string GetLastLoginTimeString(int64_t lastLoginTime) {
  // A login that lies ahead of the clock counts as just now.
  int64_t elapsed = std::max<int64_t>(Orrery::Common::Utility::GetUnixTime() - lastLoginTime, 0), days = elapsed / 86400;
  auto with = [](int64_t number, MessageID unit) { return Format("{0}{1}", number, MessageManager::GetRawMessage(unit)); };
  if (elapsed < 3600) return with(elapsed / 60, MessageID::LastLoginSuffixMinutes);
  if (days < 1) return with(elapsed / 3600, MessageID::LastLoginSuffixHours);
  if (days < OneMonth) return with(days, MessageID::LastLoginSuffixDays);
  // Compared in seconds, so exactly 365 days still give 365 / 31 = 11 months. One second more goes
  // to the years, where 365 / 365 gives 1 and not 0.
  if (elapsed <= int64_t{OneYear} * 86400) return with(days / OneMonth, MessageID::LastLoginSuffixMonths);
  return with(days / OneYear, MessageID::LastLoginSuffixYears);
}

std::string IntegerToWeekString(int num) {
  static constexpr MessageID days[] = {MessageID::Monday, MessageID::Tuesday, MessageID::Wednesday, MessageID::Thursday, MessageID::Friday,
    MessageID::Saturday, MessageID::Sunday};
  return num >= 0 && num < 7 ? std::string(MessageManager::GetRawMessage(days[num])) : std::string();
}

}
