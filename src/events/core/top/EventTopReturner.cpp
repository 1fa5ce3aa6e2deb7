#include "EventTopReturner.h"
#include "foundation/SceneManager.h"

void EventTopReturner::Initialize(int32_t newEventId, OpenEventType newType, std::function<Task<>()> newBefore) {
  eventId = newEventId;
  type = newType;
  before = std::move(newBefore);
  Host().SetActive(CanDisplay());
}

bool EventTopReturner::CanDisplay() const {
  switch (type) {
    case OpenEventType::Galalive:
    case OpenEventType::Medlive:
    case OpenEventType::Galamedley:
    case OpenEventType::CoopLive:
    case OpenEventType::QstLive:
    case OpenEventType::Vslive: return eventCategory != Category::BattleStageEvent;
    case OpenEventType::Raid:
    case OpenEventType::Dmgrace: return eventCategory != Category::LiveStageEvent;
    default: return false;
  }
}

void EventTopReturner::OnStart() {
  eventTopButton->Clicked().Subscribe(*this, [this] { Forget(ReturnAsync()); });
}

Task<> EventTopReturner::ReturnAsync() {
  if (before) co_await before();
  SceneManager::Instance().LoadScene(
    OpenEventTypeExtension::GetEventTopScene(type), OpenEventTypeExtension::GetEventTopLoadParameter(type, eventId, true));
}

DEFINE_COMPONENT(EventTopReturner)
