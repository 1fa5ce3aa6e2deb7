/*
 * Shows the playable draws in a badge and makes a click load the event's box scene, with type and
 * id copied so the handler needs no model later.
 */
#include "BoxGachaButton.h"
#include "engine/scene/ui/Button.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "foundation/SceneManager.h"
#include "ui/skin/Badge.h"

void BoxGachaButton::Initialize(const ovo::Event::EventTopEventModel& event) {
  ShowInBadge(*count, event.SideMenuModel.PlayableGachaCount);
  Get<Button>()->Clicked().Subscribe(*this, [type = event.EventType, id = event.EventId] {
    SceneManager::Instance().LoadScene(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(type, id));
  });
}

DEFINE_COMPONENT(BoxGachaButton)
