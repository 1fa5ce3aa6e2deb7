// The bonus of the first visit of a day: so many days with one idol, then with the next.
#include "presents/LoginBonusMaster.h"
#include "server/Events.h"
#include "server/Missions.h"
#include "server/Presents.h"

namespace Server {

using namespace NetworkModel;

static void GiveLoginBonus(Call& call, const HomePlan& plan, int64_t visit, ResHome& answer) {
  auto& days = LoginBonusCoordinateMaster::Load();
  if (days.empty()) return;
  auto at = static_cast<size_t>(visit - 1) % days.size();
  auto& day = days[at];
  auto& bonus = answer.loginBonusList.emplace_back();
  bonus.loginBonusId = day.LoginBonusId, bonus.loginCount = day.BonusDay;
  bonus.isComplete = days[(at + 1) % days.size()].BonusDay <= day.BonusDay;
  if (auto week = plan.loginWeeks.find(day.LoginBonusId); week != plan.loginWeeks.end()) {
    auto& words = week->second.words;
    bonus.loginBonusName = week->second.name;
    if (day.BonusDay <= std::ssize(words)) bonus.message = words[static_cast<size_t>(day.BonusDay) - 1];
  }
  if (!answer.acquisition) answer.acquisition.emplace();
  for (auto gift : LoginBonusDetailMaster::OfDay(day.LoginBonusId, day.BonusDay))
    GiveOrSend(call, static_cast<RewardType>(gift->RewardType), gift->RewardId, gift->RewardNum, *answer.acquisition,
      "ログインボーナスです。きょうも来てくれて、ありがとう！");
  Tell(call, *answer.acquisition);
}

void GreetOnNewDay(Call& call, const HomePlan& plan, ResHome& answer) {
  auto& deeds = call.State<Deeds>();
  auto today = DayOf(call.Now());
  if (deeds.lastDay >= today) return;
  deeds.lastDay = today;
  GiveLoginBonus(call, plan, ++deeds.days, answer);
  DeliverOrders(call);
  EndRounds(call);
}

}
