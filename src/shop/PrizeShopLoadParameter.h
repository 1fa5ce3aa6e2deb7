/*
 * Carries to the prize shop which currency is traded and which category opens, with ZenithPoint
 * and category 0 where the caller names none.
 */
#pragma once
#include "foundation/Scene.h"
#include "player/RewardData.h"

struct PrizeShopCurrency {
  RECORD(PrizeShopCurrency, NoBase)
  FIELD(Type, RewardType) = RewardType::ZenithPoint;
  FIELD(Id, int64_t) = 0;
  RECORD_END
};

// What is paid with, and the tab to begin with.
struct PrizeShopLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(PrizeShopLoadParameter, ISceneLoadParameter)
  FIELD(Data, PrizeShopCurrency);
  // Compared with prizeCategory; if none matches, the first tab opens.
  FIELD(Category, int64_t) = 0;
  RECORD_END
  PrizeShopLoadParameter() = default;
  PrizeShopLoadParameter(RewardType type, int64_t id, int64_t category = 0) : Data{type, id}, Category(category) {}
};
