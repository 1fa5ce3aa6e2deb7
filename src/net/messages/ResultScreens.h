#pragma once
// The screens that the server asks for after a live or a battle, in its order.
#include "engine/core/Enumeration.h"

ENUMERATION(LiveResultTransitionId, int32_t, None = 0, Score = 10, Reward = 20, Intimate = 30, AuraStatus = 40, Map = 50,
  EventReward = 1100, GalaLiveScore = 3100, QstLiveScore = 4100, GalamedleyResult = 5100, VsliveResult = 6100, VsliveBlitzResult = 6200,
  RaidPoint = 7100, DmgracePoint = 8100)

ENUMERATION(
  BattleResultUiType, int32_t, None = 0, Reward = 20, Intimate = 30, AuraStatus = 40, Map = 50, DmgraceReward = 1100, RaidPoint = 7100)
