#pragma once
// Older; new screens ask with ItemNumSelectPopup. How many of an item refill a gauge, as a part of a SimplePopup:
//
//   PopupItemNumSelect::AddTo(popup, GaugeType::Charisma, item, 1);            // popup.SelectedItemNum follows it
#include "Gauges.h"
#include "ItemMaster.h"
#include "RewardIcon.h"
#include "Stepper.h"
#include "ui/popups/SimplePopup.h"

namespace ItemRefill {
// As many as still fit into the gauge; of an item that gives nothing, one.
int64_t GetMaxNum(const IGaugeModel& gauge, int64_t pointsOfOne, int64_t owned);
int64_t GetPointAfter(const IGaugeModel& gauge, int64_t points);
}

class PopupItemNumSelect : public Component {
  DECLARE_COMPONENT(PopupItemNumSelect, Component)
  FIELD(icon, Ref<ItemIcon>);
  FIELD(nameText, Ref<Text>);
  FIELD(itemPanel, Ref<PopupPartBeforeAfter>);
  FIELD(gaugePanel, Ref<PopupPartBeforeAfter>);
  FIELD(stepper, Ref<ovo::Component::Stepper>);
  using Icons = OrderedMap<ItemEffectType, std::string>;
  FIELD(eventIcons, Icons);                     // of the events' stamina, by what refills it
  RECORD_END
public:
  static void AddTo(SimplePopup& popup, GaugeType gaugeType, const ItemMaster& item, int64_t initUseItemNum);

private:
  Task<> SetDataAsync(SimplePopup& popup, GaugeType gaugeType, const ItemMaster& item, int64_t num);
  void Render(int64_t num);
  IGaugeModel gauge;
  int64_t owned = 0, points = 0;
};
