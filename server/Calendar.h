#pragma once
// When things begin anew: days at four in the morning in Japan, weeks on Monday, months on the first.
#include "engine/core/Record.h"
#include <chrono>

namespace Server {

// The numbers are those that shops tell the client.
enum class Period { Ever = 0, Day = 1, Week = 2, Month = 3 };

inline int64_t DayOf(int64_t now) { return (now + 5 * 3600) / 86400; }
inline int64_t StartOfDay(int64_t day) { return day * 86400 - 5 * 3600; }

inline std::chrono::sys_days DateOf(int64_t now) { return std::chrono::sys_days(std::chrono::days(DayOf(now))); }

inline std::chrono::year_month MonthOf(int64_t now) {
  std::chrono::year_month_day date(DateOf(now));
  return date.year() / date.month();
}

// The day on which the period of `now` began; its own number, so to say.
inline int64_t BeginOf(Period period, int64_t now) {
  auto day = DayOf(now);
  if (period == Period::Day) return day;
  if (period == Period::Week) return day - (day + 3) % 7;
  if (period == Period::Month) return std::chrono::sys_days(MonthOf(now) / 1).time_since_epoch().count();
  return 0;
}
inline int64_t EndOf(Period period, int64_t now) {
  if (period == Period::Day) return StartOfDay(BeginOf(period, now) + 1);
  if (period == Period::Week) return StartOfDay(BeginOf(period, now) + 7);
  return StartOfDay(std::chrono::sys_days((MonthOf(now) + std::chrono::months(1)) / 1).time_since_epoch().count());
}

// Today or later. On the last of February where there is no 29th.
inline std::chrono::sys_days NextAnniversary(int month, int day, int64_t now) {
  for (auto year = MonthOf(now).year();; ++year) {
    std::chrono::year_month_day date = year / month / day;
    if (!date.ok()) date = year / month / std::chrono::last;
    if (std::chrono::sys_days(date) >= DateOf(now)) return date;
  }
}

// How often something was done in the current period.
struct Tally {
  RECORD(Tally, Engine::NoBase)
  FIELD(since, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  RECORD_END

  int64_t In(Period period, int64_t now) const { return since == BeginOf(period, now) ? count : 0; }
  void Add(Period period, int64_t now, int64_t more = 1) { count = In(period, now) + more, since = BeginOf(period, now); }
};

}
