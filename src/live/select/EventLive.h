#pragma once
// Lives during an event: paid with what the event says, and raised by an item of its own.
#include "Boost.h"
#include "LiveStageConnect.h"
#include "events/core/top/EventCpGauge.h"
#include "events/live/gala/SynchroGauge.h"
#include "player/ItemMaster.h"
#include "shop/MoveToShop.h"
#include "ui/popups/PopupBase.h"

struct EventLiveKind {
  LiveSituation Situation;
  ConsumeResourceType Resource;
  std::optional<ItemID> BoostItem;
  bool IsUsableItemBoost() const;               // else it is only shown
  // None: the event has nothing to do with such songs.
  static const EventLiveKind* Find(OpenEventType event, ChartCategory category);
};

// An event's own points, for which songs can be sung, or an item that makes them bring more.
class LivePointCounter : public Component {
  DECLARE_COMPONENT(LivePointCounter, Component)
  FIELD(icon, Ref<RawImage>);
  FIELD(num, Ref<Text>);
  RECORD_END
public:
  void Show(int64_t count);
  void Show(ItemID item);
};

// What the player has for lives of an event: what they are paid with, what there is beside that, and the gauge that they fill.
class EventLiveGauges : public Component {
  DECLARE_COMPONENT(EventLiveGauges, Component)
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(eventCpGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(livePointCounter, Ref<LivePointCounter>);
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

// How many of the items are used.
class ItemBoostSlider : public BoostSliderBase {
  DECLARE_COMPONENT(ItemBoostSlider, BoostSliderBase)
  FIELD(itemIcon, Ref<RawImage>);
  FIELD(itemNameText, Ref<Text>);
  FIELD(itemNumText, Ref<Text>);
  FIELD(shopButton, Ref<ItemShopButton>);
  FIELD(lock, Ref<Object>);                     // over the slider, where none can be used
  RECORD_END
public:
  void Initialize(ItemID item, bool canBeUsed, int32_t limit, std::function<void(int32_t)> onUpdate);
  void SaveValue(bool isUpdate);

protected:
  int32_t MinCoefficient() const override { return 0; }
  int32_t getInitialCoefficient() const override;
  bool getInitialFixMax() const override;

private:
  ItemID itemId{};
  bool isUsable = true;
};

struct EventBoostModel {
  EventLiveKind Kind;
  int32_t ItemLimit = 0, IdolEffect = 0;        // percent
  std::string Gain = "イベントpt";               // of which a boost brings more
  std::optional<LivePlayModeModel> PlayMode;    // none: it cannot play itself
};

// Stays until it is hidden: the start may need something first.
class EventBoostSelectPopup : public PopupBase<EventBoostSelectPopup> {
  DECLARE_COMPONENT(EventBoostSelectPopup, PopupBase<EventBoostSelectPopup>)
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(eventCpGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(livePointCounter, Ref<LivePointCounter>);
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  FIELD(consumeNameText, Ref<Text>);
  FIELD(itemBoostSlider, Ref<ItemBoostSlider>);
  FIELD(descriptionText, Ref<Text>);            // where the event has no such item
  FIELD(idolEffectValueText, Ref<Text>);
  FIELD(totalBoostValueText, Ref<Text>);
  FIELD(liveModeSelectPanel, Ref<LivePlayModeSelectPanel>);
  RECORD_END
public:
  void SetData(const EventBoostModel& model, const ConsumeResourceConfig& resource);
  void SaveValue(bool isUpdate);                // isUpdate: there may be more to spend now
  int32_t ItemUseNum() const { return kind.BoostItem ? itemBoostSlider->NowCoefficient() : 0; }
  int32_t Coefficient() const { return resourceBoostPanel->Coefficient(); }
  int64_t BoostedResourceNum() const { return resourceBoostPanel->BoostedResourceNum(); }
  Task<bool> RecoverAsync();                    // with items; false when none was used
  TaskSource<std::optional<LivePlayMode>> WaitDecision() { return decision = {}; }      // none: closed
  Task<> HideAsync() override;

  // In percent of the points without any of it.
  static int64_t TotalEffect(int32_t coefficient, int32_t idolEffect, int32_t items, int32_t itemEffect) {
    return int64_t{coefficient} * (100 + idolEffect + int64_t{items} * itemEffect);
  }

private:
  void ShowTotal();
  EventLiveKind kind{};
  int32_t idolEffect = 0, itemEffect = 0;
  std::string resourceName;
  TaskSource<std::optional<LivePlayMode>> decision;
};

// Other songs cost money.
namespace MedleyShuffle {
Task<bool> ConfirmAsync(int64_t price);
}

// Only for what EventLiveKind finds.
class LiveStageConnectEvent : public LiveStageConnectNormal {
  DECLARE_COMPONENT(LiveStageConnectEvent, LiveStageConnectNormal)
  FIELD(gauges, OptionalRef<EventLiveGauges>);  // else there is only charisma to show
  RECORD_END
public:
  void Initialize(NetworkModel::Chart chart, int64_t guestUserId, LiveResourceInfoModel liveResourceInfo, Event eventModel = {}) override;

protected:
  Task<> connectStartAsync() override;
  int32_t IdolEffect() const;                   // in percent
  NetworkModel::ReqLiveStageStart getCommonParameter(int64_t resourceConsumeRate) const override;
  void onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply) override;

private:
  Task<bool> HasEnoughAsync(Ref<EventBoostSelectPopup> popup);
  void ShowGauge();
  static constexpr int64_t ConsumeEpRecorderNum = 1;             // whatever the song costs elsewhere
  const EventLiveKind* kind = nullptr;
};
