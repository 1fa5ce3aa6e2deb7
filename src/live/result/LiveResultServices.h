#pragma once
// What a result opens of other screens, in this order. Each is harmless until its owner fills it in at start.
#include "LiveResultModel.h"
#include "engine/core/Task.h"

struct LiveResultServices {
  static LiveResultServices& Get() {
    static LiveResultServices services;
    return services;
  }
  using Popup = std::function<Engine::Task<>(const LiveResultModel& model)>;           // until it is closed

  // After the score
  Popup showQuestMissions = Nothing;            // of a quest live, reached now
  Popup showAchievements = Nothing;             // of the song, reached now
  Popup showTotalRateReward = Nothing;          // when the total rate has passed its border
  std::function<Engine::Task<>(GuestModel guest)> requestFriend;                       // none: nobody is asked

  // After the last screen
  std::function<Engine::Task<>(NetworkModel::FeatureReleaseNetworkModel release)> showFeatureRelease = [](
                                                                                                         auto) { return Engine::Task<>(); };
  std::function<Engine::Task<>(NetworkModel::LimitedShopNetworkModel shop)> offerLimitedShop = [](auto) { return Engine::Task<>(); };

  std::function<Engine::Task<>(NetworkModel::Chart chart)> share;                      // none: there is no button for it

private:
  static Engine::Task<> Nothing(const LiveResultModel&) { return {}; }
};
