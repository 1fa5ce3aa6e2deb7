#pragma once
// Chooses a number: a tap changes it by one step, holding the button ever faster.
//
//   stepper->Initialize(1, 99, 1);
//   stepper->OnValueChanged().Subscribe(*this, [this](int64_t count) { … });
#include "OwnResources.h"
#include "engine/scene/text/TextField.h"
#include "engine/scene/ui/Button.h"

namespace ovo::Component {

class Stepper : public Engine::Component {
  DECLARE_COMPONENT(Stepper, Engine::Component)
  FIELD(plusButton, Engine::Ref<Engine::Button>);
  FIELD(minusButton, Engine::Ref<Engine::Button>);
  FIELD(plusMoreButtons, std::vector<Engine::Ref<Engine::Button>>);     // by ten steps, a hundred, …
  FIELD(minusMoreButtons, std::vector<Engine::Ref<Engine::Button>>);
  FIELD(valueInputField, Engine::OptionalRef<Engine::TextField>);
  FIELD(valueText, Engine::OptionalRef<Engine::Text>);
  FIELD(resetButton, Engine::OptionalRef<Engine::Button>);
  FIELD(maxButton, Engine::OptionalRef<Engine::Button>);
  RECORD_END
public:
  void Initialize(int64_t initNum, int64_t maxNum, int64_t minNum, int64_t addSubBaseValue = 1);
  int64_t Value() const { return model ? model->CurrentValue : 0; }
  Engine::Stream<int64_t> OnValueChanged() { return onValueChanged.AsStream(); }       // each new value
  void OnCreate() override;

private:
  void Connect(Engine::Button& button, bool isPlus, int64_t steps);
  void Render();
  void ReadText(const std::string& text);
  std::unique_ptr<AddSubModel> model;
  Engine::Subscription listening;
  Engine::Subject<int64_t> onValueChanged;
};

}
