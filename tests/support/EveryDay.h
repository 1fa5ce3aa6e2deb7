/*
 * Plays one day through the requests of AtServer, with Play calling the other steps in turn.
 * Nothing is kept here: progress lives in the server's player, and each step asks for the lists
 * that it needs. Ask fails the test on a refusal, so a day also checks that these requests are
 * accepted. Play does not move the time; its caller does.
 */
#pragma once
// Twenty minutes a day of somebody who plays a little of everything and takes what there is:
//
//   for (int day = 0; day < 28; ++day, time += 86400) EveryDay::Play(*this);
#include "tests/support/AtServer.h"
#include "cards/CardGrowthMasters.h"
#include "live/stage/Chart.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Gacha.h"
#include "net/messages/Home.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Mission.h"
#include "net/messages/Present.h"
#include "net/messages/Shop.h"

namespace EveryDay {

using namespace NetworkModel;

inline bool TeachesInGroups(int64_t cardId) {
  return CardStockMaster::GetByPK(CardRole::GroupLessonJoker, static_cast<int32_t>(cardId), 0);
}

// The result must carry the playId that the start has just returned.
inline void Live(AtServer& at) {
  auto live =
    at.Ask<ResLiveStageStart>({.chartId = ChartUtility::CreateChartId(1, Difficulty::Normal, ChartCategory::Normal), .unitId = 1});
  at.Ask<ResLiveResult>({.play = live.playId, .result = 1, .score = 100'000, .combo = 50, .notes = {50, 50}});
}

// Returns whether there is still something to reach.
inline bool TakeMissions(AtServer& at) {
  bool isMore = false;
  // The list is read once, so what these rewards bring about is seen only at the next call. An
  // achieved mission does not count as more to reach, even if its reward is taken just now.
  for (auto& tab : at.Ask<ResMissionMain>().missionList)
    for (auto& mission : tab.userMissionList)
      if (!mission.achieved) isMore = true;
      else if (!mission.rewardReceived) at.Ask<ResMissionResult>({.userMissionId = {mission.userMissionId}});
  return isMore;
}

inline void TakePresents(AtServer& at) {
  // All go in one request, and an empty box sends none.
  std::vector<int64_t> all;
  for (auto& present : at.Ask<ResPresentBox>().userPresentList) all.push_back(present.userPresentId);
  if (!all.empty()) at.Ask<ResPresentResult>({.userPresentId = all});
}

inline void BuyLessonCards(AtServer& at) {
  for (auto& shop : at.Ask<ResShopMain>().shopList)
    for (auto& tab : shop.tabs)
      for (auto& product : tab.products) {
        // Packs are ruled out first, so items[0] is read only for single products.
        if (product.packInfo || !TeachesInGroups(product.items[0].rewardId)) continue;
        // Read for each product, since a purchase before it has lowered the sum.
        auto money = at.server.players.Find(at.id)->Get<UserStatus>().money;
        // Any other currency counts as nothing held, which skips the product.
        auto held = product.price->type == static_cast<int64_t>(RewardType::Money) ? money : 0;
        // With 1000 held, a price of 300 and 2 remaining, min(3, 2) buys 2. A product without a
        // remaining number counts as 0 and is not bought.
        if (auto count = std::min(held / *product.price->amount, product.remain.value_or(0)); count > 0)
          at.Ask<ResShopPurchase>({.id = product.id, .amount = count});
      }
}

inline bool Play(AtServer& at) {
  at.Ask<ResHome>();
  at.Ask<ResGachaLottery>({.gacha = 6, .button = 601, .amount = 1});
  for (int i = 0; i < 5; ++i) Live(at);
  for (int i = 0; i < 3; ++i) at.Ask<ResCardBattleResult>({.enemy = 101});
  TakePresents(at);
  bool isMore = TakeMissions(at);
  // Comes last, to spend what the day has brought; isMore dates from before it.
  BuyLessonCards(at);
  return isMore;
}

}
