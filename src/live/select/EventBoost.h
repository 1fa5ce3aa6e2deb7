#pragma once
// How much an event's live takes, and brings: a boost as for any other one, and items of the event.
#include "Boost.h"
#include "EventLiveGauges.h"
#include "EventLiveKind.h"
#include "shop/MoveToShop.h"
#include "ui/popups/PopupBase.h"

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

std::string MacaronsAreMissing(const std::string& name);         // and what brings them

struct EventBoostModel {
  EventLiveKind Kind;
  int32_t ItemLimit = 0;
  std::optional<int32_t> IdolEffect;            // percent; none: it does not matter who sings
  std::string Points = "イベントpt";             // what the live brings, and a boost more of
  std::optional<LivePlayModeModel> PlayMode;    // none: it cannot play itself
};

// Stays until it is hidden: the start may need something first.
class EventBoostSelectPopup : public PopupBase<EventBoostSelectPopup> {
  DECLARE_COMPONENT(EventBoostSelectPopup, PopupBase<EventBoostSelectPopup>)
  FIELD(title, Ref<Text>);
  FIELD(costGauge, Ref<LiveCostGauge>);
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  FIELD(consumeNameText, Ref<Text>);
  FIELD(itemBoostSlider, Ref<ItemBoostSlider>);
  FIELD(descriptionText, Ref<Text>);            // where the event has no such item
  FIELD(idolEffectValueText, Ref<Text>);
  FIELD(pointsNameText, Ref<Text>);
  FIELD(totalBoostValueText, Ref<Text>);
  FIELD(liveModeSelectPanel, Ref<LivePlayModeSelectPanel>);
  RECORD_END
public:
  void SetData(const EventBoostModel& model, const ConsumeResourceConfig& resource);
  void SaveValue(bool isUpdate);                // isUpdate: there may be more to spend now
  int32_t ItemUseNum() const { return kind.BoostItem ? itemBoostSlider->NowCoefficient() : 0; }
  int32_t Coefficient() const { return resourceBoostPanel->Coefficient(); }
  Task<bool> HasEnoughAsync();                  // for all that is chosen; what is missing can be had on the way
  TaskSource<std::optional<LivePlayMode>> WaitDecision() { return decision = {}; }      // none: closed
  Task<> HideAsync() override;

  // In percent of the points without any of it.
  static int64_t TotalEffect(int32_t coefficient, int32_t idolEffect, int32_t items, int32_t itemEffect) {
    return int64_t{coefficient} * (100 + idolEffect + int64_t{items} * itemEffect);
  }

private:
  void ShowTotal();
  Task<bool> RecoverAsync();
  EventLiveKind kind{};
  int32_t idolEffect = 0, itemEffect = 0;
  std::string resourceName;
  TaskSource<std::optional<LivePlayMode>> decision;
};
