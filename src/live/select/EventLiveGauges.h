#pragma once
// What the player has for a live: what it is paid with, and what an event adds to that.
#include "events/core/EventModel.h"
#include "events/core/top/EventCpGauge.h"
#include "events/live/gala/SynchroGauge.h"
#include "player/ItemMaster.h"
#include "player/StatusViews.h"
#include "shop/MoveToShop.h"

// An event's own points, for which songs can be sung, or an item that makes them bring more.
class LivePointCounter : public Component {
  DECLARE_COMPONENT(LivePointCounter, Component)
  FIELD(icon, Ref<RawImage>);
  FIELD(num, Ref<Text>);
  FIELD(shop, Ref<ItemShopButton>);             // over all of it, where it leads there
  RECORD_END
public:
  void Show(int64_t count);
  void Show(ItemID item, bool leadsToShop = false);
};

// The one of the three that shows what a live is paid with.
class LiveCostGauge : public Component {
  DECLARE_COMPONENT(LiveCostGauge, Component)
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(eventCpGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(livePointCounter, Ref<LivePointCounter>);
  RECORD_END
public:
  void ShowCost(ConsumeResourceType resource, OpenEventType event, int64_t livePoints);
  Task<bool> RecoverAsync();                    // with items; false when none was used
};

// What the player has for lives of an event: what they are paid with, what there is beside that, and the gauge that they fill.
class EventLiveGauges : public LiveCostGauge {
  DECLARE_COMPONENT(EventLiveGauges, LiveCostGauge)
  FIELD(otherCounter, Ref<LivePointCounter>);   // live points, where they do not pay for it, or the item
  FIELD(galaGauge, Ref<GalaGauge>);
  RECORD_END
public:
  using Event = std::shared_ptr<const ovo::Event::EventModel>;
  void Initialize(Event newEvent);              // none outside of events
  void Show(ChartCategory category);            // also after something was used

private:
  Event event;
};
