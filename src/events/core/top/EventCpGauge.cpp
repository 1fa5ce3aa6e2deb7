/*
 * Shows an event's own stamina and lets the player refill it with items. Initialize remembers the
 * event type, from which the plus button's handler later picks the kind of item and the name for
 * the popup. Once an item has been used, the callback draws the gauge again and then tells the
 * listeners of OnRecovered.
 */
#include "EventCpGauge.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "player/Recovery.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Component {

void EventCpGauge::OnStart() {
  view->OnTapPlusButton().Subscribe(*this, [this] { Forget(ShowRecoveryItemSelectPopupAsync()); });
}

void EventCpGauge::Initialize(OpenEventType type) {
  eventType = type;
  auto icon = OpenEventTypeExtension::GetEventCpIconFileName(type);
  ResourceManager::Instance().LoadTexture(*eventCpIcon, icon);
  Show({GaugeType::Event, std::string(MessageManager::GetRawMessage(OpenEventTypeExtension::GetEventCpName(type))), icon});
}

static ItemEffectType RecoveryOf(OpenEventType type) {
  switch (type) {
    case OpenEventType::Galalive: return ItemEffectType::TryPoint;
    case OpenEventType::Jack: return ItemEffectType::MediaJack;
    case OpenEventType::Eplive: return ItemEffectType::EpRecorder;
    case OpenEventType::CoopLive: return ItemEffectType::MeteorsEnergy;
    case OpenEventType::QstLive: return ItemEffectType::MelodicEnergy;
    // None means that the event has no recovery item; the popup method throws on it.
    default: return ItemEffectType::None;
  }
}

Task<bool> EventCpGauge::ShowRecoveryItemSelectPopupAsync() {
  // This method is no coroutine, so the exception leaves the call itself and not the returned
  // task.
  if (RecoveryOf(eventType) == ItemEffectType::None)
    throw std::invalid_argument(
      Format("指定されたイベントタイプ({0})に対応するアイテムコンフィグが定義されてないのでアイテムコンフィグを取得できませんでした。",
        eventType));
  return SelectRecoveryItemUseCase::SelectAndUseAsync({.EffectType = RecoveryOf(eventType),
                                                        .CpMessageId = OpenEventTypeExtension::GetEventCpName(eventType),
                                                        .Category = ItemCategory::EventItem},
    [self = Ref<EventCpGauge>(this)] {
      // The gauge may be gone by the time the item is used, hence the Ref instead of a bare this.
      if (!self) return;
      self->Initialize(self->eventType);
      self->OnRecovered.Invoke();
    });
}

}

DEFINE_COMPONENT(ovo::Component::EventCpGauge)
