/*
 * Makes one button for each answer from a template, waits until a tap has set a unit's flag, and
 * returns the answer behind it.
 */
#include "Choice.h"
#include "engine/anim/Tween.h"

namespace ovo::Adv {

void ChoiceUnit::Initialize(const AdvChoiceJsonModel& choice) {
  Choice = &choice;
  label->SetText(choice.Label);
  button->Clicked().Subscribe(*this, [this] { DidTap = true; });
  Host().SetActive(true);
}

namespace {
struct Buttons {
  std::vector<Ref<ChoiceUnit>> units;
  // Runs when the wait is over and also when the page ends it midway, so no button outlives the
  // question.
  ~Buttons() {
    for (auto& unit : units)
      if (unit) unit->Host().Destroy();
  }
  // Of two tapped in one frame the first in the list wins.
  const AdvChoiceJsonModel* Tapped() const {
    for (auto& unit : units)
      if (unit->DidTap) return unit->Choice;
    return nullptr;
  }
};
}

Task<const AdvChoiceJsonModel*> Choice::PlayAsync(const std::vector<AdvChoiceJsonModel>& choices) {
  Buttons buttons;
  for (auto& choice : choices) {
    auto unit = choiceUnitBase->Host().Clone(&Host())->Get<ChoiceUnit>();
    unit->Initialize(choice);
    buttons.units.push_back(unit);
  }
  co_await WaitUntil([&] { return buttons.Tapped() != nullptr; });
  co_return buttons.Tapped();
}

DEFINE_COMPONENT(ChoiceUnit)
DEFINE_COMPONENT(Choice)

}
