/*
 * Turns taps, holds and typed text into changes of one AddSubModel and passes each changed value
 * on. OnCreate wires the controls, but their handlers do nothing until Initialize has built the
 * model. From then on a change in the model first redraws the controls and then reaches the
 * listeners, who find them up to date.
 */
#include "Stepper.h"
#include "foundation/ButtonExtension.h"
#include "foundation/PointerTrigger.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"

namespace ovo::Component {

// A tap counts once; held, the button counts by itself, and letting go adds nothing.
void Stepper::Connect(Button& button, bool isPlus, int64_t steps) {
  auto step = isPlus ? &AddSubModel::Add : &AddSubModel::Sub;
  auto stepWhileHeld = isPlus ? &AddSubModel::AddForLongTap : &AddSubModel::SubForLongTap;
  // One flag for each button, shared by its three handlers: pressing clears it, a repeat sets it,
  // and the click that ends a hold finds it set.
  auto isHeld = std::make_shared<bool>(false);
  PointerTrigger::Of(button).Down.Subscribe(*this, [isHeld] { *isHeld = false; });
  ButtonExtension::OnLongTapRepeatAsObservable(button, 200, 50).Subscribe(*this, [=, this](int count) {
    *isHeld = true;
    if (model) std::invoke(stepWhileHeld, *model, model->AddSubBaseValue * steps, count);
  });
  button.Clicked().Subscribe(*this, [=, this] {
    if (model && !*isHeld) std::invoke(step, *model, model->AddSubBaseValue * steps);
  });
}

void Stepper::OnCreate() {
  Connect(*plusButton, true, 1);
  Connect(*minusButton, false, 1);
  // exchange hands over the old factor and leaves ten times as much, so the buttons step by 10,
  // 100, 1000 in list order, each times AddSubBaseValue.
  for (int64_t steps = 10; auto& button : plusMoreButtons) Connect(*button, true, std::exchange(steps, steps * 10));
  for (int64_t steps = 10; auto& button : minusMoreButtons) Connect(*button, false, std::exchange(steps, steps * 10));
  if (resetButton)
    resetButton->Clicked().Subscribe(*this, [this] {
      if (model) model->Update(model->MinNum);
    });
  if (maxButton)
    maxButton->Clicked().Subscribe(*this, [this] {
      if (model) model->Update(model->MaxNum);
    });
  if (valueInputField) valueInputField->onEndEdit.Add([this](const std::string& text) { ReadText(text); });
}

void Stepper::Initialize(int64_t initNum, int64_t maxNum, int64_t minNum, int64_t addSubBaseValue) {
  model = std::make_unique<AddSubModel>(initNum, maxNum, minNum, addSubBaseValue);
  // Listeners hang on the stepper's own subject, not on the model, so they stay connected when
  // Initialize runs again and replaces the model.
  listening = model->OnValueChanged.AsStream().Distinct().Subscribe([this](int64_t value) {
    Render();
    onValueChanged.Publish(value);
  });
  Render();
}

// Needs a model: Initialize calls it after building one, and ReadText returns early without one.
void Stepper::Render() {
  plusButton->SetInteractable(!model->IsMaxValue());
  minusButton->SetInteractable(!model->IsMinValue());
  for (auto& button : plusMoreButtons) button->SetInteractable(!model->IsMaxValue());
  for (auto& button : minusMoreButtons) button->SetInteractable(!model->IsMinValue());
  if (resetButton) resetButton->SetInteractable(!model->IsMinValue());
  if (maxButton) maxButton->SetInteractable(!model->IsMaxValue());
  auto text = NumberExtension::ToCommaString(model->CurrentValue);
  if (valueInputField) valueInputField->SetSilently(text);
  if (valueText) valueText->SetText(text);
}

void Stepper::ReadText(const std::string& text) {
  if (!model) return;
  auto digits = text;
  std::erase(digits, ',');                      // as Render writes them
  // " +1,200 " becomes "1200". If only blanks or plus signs were typed, min turns "not found" into
  // the length, so substr gets a valid start and yields an empty string.
  auto first = std::min(digits.find_first_not_of(" +"), digits.size());
  if (auto value = StringExtension::ToLong(digits.substr(first, digits.find_last_not_of(' ') + 1 - first))) model->Update(*value);
  Render();                                     // what does not read gives way to the number
}

}

DEFINE_COMPONENT(ovo::Component::Stepper)
