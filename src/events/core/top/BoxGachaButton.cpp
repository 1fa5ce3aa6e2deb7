#include "BoxGachaButton.h"
#include "engine/scene/ui/Button.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"

void BoxGachaButton::Initialize(const ovo::Event::EventTopEventModel& event) {
  auto draws = event.SideMenuModel.PlayableGachaCount;
  count->Host().Parent()->SetActive(draws > 0);
  RichTextExtension::SetText(*count, draws);
  Get<Button>()->Clicked().Subscribe(*this, [type = event.EventType, id = event.EventId] {
    SceneManager::Instance().LoadScene(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(type, id));
  });
}

DEFINE_COMPONENT(BoxGachaButton)
