// The bonus of the first visit of a day: so many days with one idol, then with the next.
#include "presents/LoginBonusMaster.h"
#include "server/Events.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

using Day = LoginBonusCoordinateMaster;

static void GiveLoginBonus(Call& call, const HomePlan& plan, const Day& day, bool isLast, ResHome& answer) {
  auto& bonus = answer.loginBonusList.emplace_back();
  bonus.loginBonusId = day.LoginBonusId;
  bonus.loginCount = day.BonusDay;
  bonus.isComplete = isLast;
  if (auto week = plan.loginWeeks.find(day.LoginBonusId); week != plan.loginWeeks.end()) {
    auto& words = week->second.words;
    bonus.loginBonusName = week->second.name;
    if (day.BonusDay <= std::ssize(words)) bonus.message = words[static_cast<size_t>(day.BonusDay) - 1];
    if (!week->second.date.empty()) bonus.deadline = "きょうだけの贈り物";
  }
  if (!answer.acquisition) answer.acquisition.emplace();
  for (auto gift : LoginBonusDetailMaster::OfDay(day.LoginBonusId, day.BonusDay))
    GiveOrSend(call, static_cast<RewardType>(gift->RewardType), gift->RewardId, gift->RewardNum, *answer.acquisition,
      "ログインボーナスです。きょうも来てくれて、ありがとう！");
  Tell(call, *answer.acquisition);
}

// The next day of the idol whose turn it is, and whoever has her birthday.
static void GiveLoginBonuses(Call& call, const HomePlan& plan, int64_t visit, ResHome& answer) {
  auto dateOf = [&](const Day& day) {
    auto week = plan.loginWeeks.find(day.LoginBonusId);
    return week == plan.loginWeeks.end() ? std::string() : week->second.date;
  };
  if (auto days = Day::FindAll([&](auto& day) { return dateOf(day).empty(); }); !days.empty()) {
    auto at = static_cast<size_t>(visit - 1) % days.size();
    GiveLoginBonus(call, plan, *days[at], days[(at + 1) % days.size()]->BonusDay <= days[at]->BonusDay, answer);
  }
  std::chrono::year_month_day date(DateOf(call.Now()));
  auto today = fmt::format("{}/{}", static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()));
  for (auto& day : Day::Load())
    if (dateOf(day) == today) GiveLoginBonus(call, plan, day, false, answer);
}

void GreetOnNewDay(Call& call, const HomePlan& plan, ResHome& answer) {
  DeliverOrders(call);                           // also on a day that has been, after the clock was wrong
  auto& deeds = call.State<Deeds>();
  auto today = DayOf(call.Now()), before = deeds.lastDay;
  if (!BeginDay(today, deeds.lastDay, deeds.daysBefore) || before > today) return;     // later only while the clock was wrong
  GiveLoginBonuses(call, plan, ++deeds.days, answer);
  EndRounds(call);
  // Missions of the day and of the week ask for it. Never on top of others: what the box can't hold is lost one day.
  if (!PresentsToTake(call)) SendPresent(call, RewardType::Money, 0, 500, "きょうのおこづかいです。おやつに使ってね！");
}

}
