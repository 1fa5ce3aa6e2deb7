#pragma once
// What can be new for the player, by the keys under which the home screen's reply counts it.
#include "engine/core/Enumeration.h"

ENUMERATION(BadgeIconType, int32_t, None = 0, Friend = 101, Episode = 102, Gacha = 103, PlayerInfo = 104, Scout = 105, Mission = 106,
  News = 107, SaleCoin = 108, Shop = 109, NewInfo = 110, PrizeShop = 111, DressShop = 112, ProduceLesson = 113, Idol = 114, Present = 115,
  LiveStage = 116, BattleStage = 117)
