#pragma once
// When things begin anew: days at four in the morning in Japan, weeks on Monday, months on the first.
#include "engine/core/Enumeration.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Record.h"
#include <chrono>
#include <vector>

namespace Server {

// The numbers are those that shops tell the client.
ENUMERATION(Period, int32_t, Ever = 0, Day = 1, Week = 2, Month = 3)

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

// With a clock that is set back and forth a day comes again, but doesn't begin anew: so many are remembered.
inline constexpr size_t rememberedPeriods = 7;

// Goes on to a day. False when it is the last one, or among those `before`, which have been already.
inline bool BeginDay(int64_t day, int64_t& last, std::vector<int64_t>& before) {
  if (day == last) return false;
  bool isKnown = std::erase(before, day) > 0;
  if (last) before.push_back(last);
  if (before.size() > rememberedPeriods) before.erase(before.begin());
  last = day;
  return !isKnown;
}

// How often something was done in the current period.
struct Tally {
  RECORD(Tally, Engine::NoBase)
  using Counts = Engine::OrderedMap<int64_t, int64_t>;
  FIELD(since, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  FIELD(before, Counts);                        // by the beginning of their period, the last one last
  RECORD_END

  int64_t In(Period period, int64_t now) const {
    auto begin = BeginOf(period, now);
    if (begin == since) return count;
    auto known = before.find(begin);
    return known == before.end() ? 0 : known->second;
  }
  void Add(Period period, int64_t now, int64_t more = 1) {
    auto sum = In(period, now) + more;
    if (auto begin = BeginOf(period, now); begin != since) {
      before.erase(begin);
      if (count) before[since] = count;
      if (before.size() > rememberedPeriods) before.erase(before.begin()->first);
      since = begin;
    }
    count = sum;
  }
};

}
