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
  model.emplace(GaugeType::Event, std::string(MessageManager::GetRawMessage(OpenEventTypeExtension::GetEventCpName(type))), icon);
  ResourceManager::Instance().LoadTexture(*eventCpIcon, icon);
  view->Render(*model);
  timer = std::make_unique<SimpleTimer>(model->RemainingSeconds, [this](int64_t seconds) {
    model->UpdateCurrentNumByRemainingSeconds(seconds);
    view->Render(*model);
  });
  timer->StartTimer();
}

static ItemEffectType RecoveryOf(OpenEventType type) {
  switch (type) {
    case OpenEventType::Galalive: return ItemEffectType::TryPoint;
    case OpenEventType::Jack: return ItemEffectType::MediaJack;
    case OpenEventType::Eplive: return ItemEffectType::EpRecorder;
    case OpenEventType::CoopLive: return ItemEffectType::MeteorsEnergy;
    case OpenEventType::QstLive: return ItemEffectType::MelodicEnergy;
    default: return ItemEffectType::None;
  }
}

Task<bool> EventCpGauge::ShowRecoveryItemSelectPopupAsync() {
  if (RecoveryOf(eventType) == ItemEffectType::None)
    throw std::invalid_argument(
      Format("指定されたイベントタイプ({0})に対応するアイテムコンフィグが定義されてないのでアイテムコンフィグを取得できませんでした。",
        eventType));
  return SelectRecoveryItemUseCase::SelectAndUseAsync({.EffectType = RecoveryOf(eventType),
                                                        .CpMessageId = OpenEventTypeExtension::GetEventCpName(eventType),
                                                        .Category = ItemCategory::EventItem},
    [self = Ref<EventCpGauge>(this)] {
      if (!self) return;
      self->Initialize(self->eventType);
      self->OnRecovered.Invoke();
    });
}

}

DEFINE_COMPONENT(ovo::Component::EventCpGauge)
