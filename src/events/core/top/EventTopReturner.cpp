/*
 * Shows its button for the event types that fit its category and, on a click, takes the player to
 * the event's top. Initialize supplies the event and the type, so it has to come before a click.
 * The way there is a step back or a new load, depending on the history.
 */
#include "EventTopReturner.h"
#include "foundation/SceneManager.h"

void EventTopReturner::Initialize(int32_t newEventId, OpenEventType newType, std::function<Task<>()> newBefore) {
  eventId = newEventId;
  type = newType;
  before = std::move(newBefore);
  Host().SetActive(CanDisplay());
}

// Each group is refused by the opposite category alone, which is how BothStageEvent lets both
// through. Types not listed hide the button whatever the category.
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

// After a live the top is what the player comes back to anyway: it must not lie behind itself.
static bool IsNextBack(Scene top) {
  auto& scenes = SceneManager::Instance();
  auto& history = scenes.History();
  return !SceneExtension::CanBack(scenes.CurrentScene()) && !history.empty() && history.back().scene == top;
}

Task<> EventTopReturner::ReturnAsync() {
  // Awaited first, so that the history is judged as it stands after it.
  if (before) co_await before();
  auto top = OpenEventTypeExtension::GetEventTopScene(type);
  auto parameter = OpenEventTypeExtension::GetEventTopLoadParameter(type, eventId, true);
  if (IsNextBack(top)) SceneManager::Instance().Back(parameter);
  else SceneManager::Instance().LoadScene(top, parameter);
}

DEFINE_COMPONENT(EventTopReturner)
