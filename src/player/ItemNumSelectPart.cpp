/*
 * Lets the player choose how many of an item to put into a gauge, and shows the item count and the
 * gauge before and after. SetDataAsync copies the gauge, the owned count and the points of one
 * item into the part, then sets up the stepper. Each change of the stepper writes the number to
 * the popup and renders again from those copies, without asking Player anew.
 */
#include "ItemNumSelectPart.h"
#include "Player.h"
#include "storage/resources/ResourceManager.h"

int64_t ItemRefill::GetMaxNum(const IGaugeModel& gauge, int64_t pointsOfOne, int64_t owned) {
  // Only whole items count: with a MaxOverflow of 100, a gauge at 35 and 20 points each, 65 / 20
  // gives 3.
  int64_t fitting = pointsOfOne > 0 ? (gauge.MaxOverflow - GaugeUtility::GetCurrentRecoveryPoint(gauge)) / pointsOfOne : 1;
  // At least 1, even with a full gauge or none owned. SetDataAsync clamps between 1 and this
  // value, and std::clamp needs the lower bound not to exceed the upper.
  return std::max<int64_t>(std::min(fitting, owned), 1);
}
int64_t ItemRefill::GetPointAfter(const IGaugeModel& gauge, int64_t points) {
  return std::clamp<int64_t>(GaugeUtility::GetCurrentRecoveryPoint(gauge) + points, 0, std::max<int64_t>(gauge.MaxOverflow, 0));
}

void PopupItemNumSelect::AddTo(SimplePopup& popup, GaugeType gaugeType, const ItemMaster& item, int64_t initUseItemNum) {
  // The popup and the item are captured by reference, so both must live until SetDataAsync has
  // finished with them.
  popup.AddPart<PopupItemNumSelect>(
    "ItemNumSelect", [=, &popup, &item](PopupItemNumSelect& part) { return part.SetDataAsync(popup, gaugeType, item, initUseItemNum); });
}

Task<> PopupItemNumSelect::SetDataAsync(SimplePopup& popup, GaugeType gaugeType, const ItemMaster& item, int64_t num) {
  gauge = GaugeUtility::CreateGaugeModel(gaugeType).value_or(IGaugeModel{});
  owned = Player::Instance().GetItemNum(item.ItemId);
  points = item.GetItemRecoveryPoint(gauge);
  nameText->SetText(item.ItemName);
  Forget(icon->LoadingIconAsync(item.GetItemFileName()));
  using Type = PopupPartBeforeAfter::Type;
  itemPanel->SetData(Type::Num, owned, owned);
  if (gaugeType == GaugeType::Event) {
    auto sign = eventIcons.find(static_cast<ItemEffectType>(item.EffectType));
    gaugePanel->SetData(
      Type::Icon, 0, 0, "", sign == eventIcons.end() ? SpriteRef() : co_await ResourceManager::Instance().LoadSpriteAsync(sign->second));
  } else gaugePanel->SetData(gaugeType == GaugeType::Legend ? Type::LegendPlayCount : Type::CP, 0, 0);
  auto most = ItemRefill::GetMaxNum(gauge, points, owned);
  num = std::clamp<int64_t>(num, 1, most);
  stepper->Initialize(num, most, 1);
  stepper->OnValueChanged().Subscribe(*this, [this, popup = &popup](int64_t count) {
    popup->SelectedItemNum = count;
    Render(count);
  });
  // The subscription above comes after Initialize, so the first number is written and drawn here
  // and does not depend on a change of the stepper.
  popup.SelectedItemNum = num;
  Render(num);
}

void PopupItemNumSelect::Render(int64_t num) {
  itemPanel->UpdateData(owned, owned - num);
  gaugePanel->UpdateData(GaugeUtility::GetCurrentRecoveryPoint(gauge), ItemRefill::GetPointAfter(gauge, num * points));
}

DEFINE_COMPONENT(PopupItemNumSelect)
