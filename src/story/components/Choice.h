/*
 * Each unit only records its tap; the list that cloned it polls the units and gives back the
 * chosen answer.
 */
#pragma once
// Answers to choose from.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "story/script/AdvScript.h"

namespace ovo::Adv {

class ChoiceUnit : public Engine::Component {
  DECLARE_COMPONENT(ChoiceUnit, Component)
  FIELD(label, Ref<Text>);
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  const AdvChoiceJsonModel* Choice = nullptr;
  bool DidTap = false;
  void Initialize(const AdvChoiceJsonModel& choice);
};

class Choice : public Engine::Component {
  DECLARE_COMPONENT(Choice, Component)
  FIELD(choiceUnitBase, Ref<ChoiceUnit>);
  RECORD_END
public:
  // The result points into `choices`, so that list has to outlive its use.
  Task<const AdvChoiceJsonModel*> PlayAsync(const std::vector<AdvChoiceJsonModel>& choices);
};

}
