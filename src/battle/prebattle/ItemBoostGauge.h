#pragma once
// The player's charisma, and beside it the item with which an event's battles bring more.
//
//   <use template="Battle/ItemBoost" name="Gauge"/>            co_await gauge->InitializeAsync(ItemID::RaidBoostItem);
#include "player/RewardIcon.h"
#include "player/StatusViews.h"
#include "player/Types.h"
#include "shop/MoveToShop.h"

// How many of them the player has.
class GaugeBoostItem : public Component {
  DECLARE_COMPONENT(GaugeBoostItem, Component)
  FIELD(icon, Ref<ItemIcon>);
  FIELD(nameText, Ref<Text>);
  FIELD(countText, Ref<Text>);
  FIELD(shopButton, Ref<ItemShopButton>);
  RECORD_END
public:
  Task<> InitializeAsync(ItemID item);
};

namespace ovo::Component {

class ItemBoostGaugePresenter : public Engine::Component {
  DECLARE_COMPONENT(ItemBoostGaugePresenter, Engine::Component)
  FIELD(charismaGauge, Ref<CharismaGauge>);
  FIELD(boostItem, Ref<GaugeBoostItem>);
  RECORD_END
public:
  Task<> InitializeAsync(ItemID item);          // also after either has changed
  // Offers to refill it for as long as there is too little; false when the player would rather not.
  Task<bool> CheckEnoughCpResourceAsync(int64_t costCp);
};

}
