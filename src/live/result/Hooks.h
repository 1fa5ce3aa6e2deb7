#pragma once
// What a result opens of other screens, in this order. The tasks end when it is closed.
#include "LiveResultModel.h"
#include "foundation/Hook.h"

namespace Hooks {

// After the score
inline Hook<Task<>(const LiveResultModel& model)> showQuestMissions;         // of a quest live, reached now
inline Hook<Task<>(const LiveResultModel& model)> showTotalRateReward;       // when the total rate has passed its border
inline Hook<Task<>(GuestModel guest)> requestFriend;

// What the levels of idols bring: until then there is no button for it
inline Hook<Task<>()> showAuraLevelRewards;

// After the last screen
inline Hook<Task<>(NetworkModel::FeatureReleaseNetworkModel release)> showFeatureRelease;
inline Hook<Task<>(NetworkModel::LimitedShopNetworkModel shop)> offerLimitedShop;

}
