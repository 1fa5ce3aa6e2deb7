#pragma once
// Refilling stamina with items: a list of them, how many to use, a question, and the new value.
//
//   if (co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([this] { gauge->Initialize(); })) …
//
// Whoever thinks better of it goes back one step.
#include "Gauges.h"
#include "ItemMaster.h"
#include "RewardIcon.h"
#include "Stepper.h"
#include "foundation/Timers.h"
#include "foundation/text/MessageID.h"
#include "ui/popups/PopupBase.h"

struct RecoveryItemConfig {
  ItemEffectType EffectType = ItemEffectType::Charisma;
  MessageID CpMessageId = MessageID::CP;        // what is refilled
  ItemCategory Category = ItemCategory::Recovery;
  GaugeType Gauge() const {
    if (Category != ItemCategory::Recovery) return GaugeType::Event;
    return EffectType == ItemEffectType::Charisma ? GaugeType::Charisma
      : EffectType == ItemEffectType::Legend      ? GaugeType::Legend
                                                  : GaugeType::Event;
  }
  std::vector<int32_t> ItemIds() const;         // those listed: the usual ones, and others that the player has
};

namespace SelectRecoveryItemUseCase {
struct Selection {
  int32_t ItemId = 0;
  int64_t Num = 0;
};
Engine::Task<std::optional<Selection>> SelectItemAndNumAsync(RecoveryItemConfig config);
Engine::Task<std::optional<int64_t>> SelectNumAsync(RecoveryItemConfig config, int32_t itemId);
// The whole way. `onRecovered` runs before the message about it. True when an item was used.
Engine::Task<bool> SelectAndUseAsync(RecoveryItemConfig config, std::function<void()> onRecovered);
}

namespace RecoveryCharismaWithItemUseCase {
Engine::Task<bool> SelectAndUseItemAsync(std::function<void()> onRecoveryPopup = {});
Engine::Task<bool> SelectItemNumAndUseAsync(int32_t itemId);
}

// ---- the popups

// One item of the list.
class PopupItemNode : public Engine::Component {
  DECLARE_COMPONENT(PopupItemNode, Component)
  FIELD(icon, Engine::Ref<ItemIcon>);
  FIELD(nameText, Engine::Ref<Engine::Text>);
  FIELD(descriptionText, Engine::Ref<Engine::Text>);
  FIELD(countText, Engine::Ref<Engine::Text>);
  FIELD(useButton, Engine::Ref<Engine::Button>);
  FIELD(buyButton, Engine::Ref<Engine::Button>);
  RECORD_END
public:
  void SetData(const ItemMaster& item, const std::optional<IGaugeModel>& gauge, std::function<void()> onUse, std::function<void()> onBuy);
};

class ItemUseListPopup : public ValuePopupBase<ItemUseListPopup, std::optional<int32_t>> {
  DECLARE_COMPONENT(ItemUseListPopup, ValuePopupBase<ItemUseListPopup, std::optional<int32_t>>)
  FIELD(explanation, Engine::Ref<Engine::Text>);
  FIELD(rows, Engine::Ref<Engine::Object>);
  RECORD_END
public:
  void SetData(const RecoveryItemConfig& config);

private:
  void ShowRecoveryTime(const RecoveryItemConfig& config);
  std::unique_ptr<SimpleTimer> timer;
};

class ItemNumSelectPopup : public ValuePopupBase<ItemNumSelectPopup, std::optional<int64_t>> {
  DECLARE_COMPONENT(ItemNumSelectPopup, ValuePopupBase<ItemNumSelectPopup, std::optional<int64_t>>)
  FIELD(explanation, Engine::Ref<Engine::Text>);
  FIELD(icon, Engine::Ref<ItemIcon>);
  FIELD(beforeNum, Engine::Ref<Engine::Text>);
  FIELD(afterNum, Engine::Ref<Engine::Text>);
  FIELD(gaugeName, Engine::Ref<Engine::Text>);
  FIELD(beforeGauge, Engine::Ref<Engine::Text>);
  FIELD(afterGauge, Engine::Ref<Engine::Text>);
  FIELD(stepper, Engine::Ref<ovo::Component::Stepper>);
  FIELD(okButton, Engine::Ref<Engine::Button>);
  FIELD(defaultColor, Engine::Color);
  FIELD(overflowColor, Engine::Color);
  RECORD_END
public:
  void SetData(const RecoveryItemConfig& config, const ItemMaster& item, int64_t initialNum);

private:
  void Render(int64_t num);
  IGaugeModel gauge;
  int64_t owned = 0, points = 0;                // that one item gives
};
