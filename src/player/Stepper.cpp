#include "Stepper.h"
#include "foundation/ButtonExtension.h"
#include "foundation/text/NumberExtension.h"
#include <charconv>

namespace ovo::Component {

void Stepper::OnCreate() {
  using namespace ButtonExtension;
  auto change = [this](auto how) {
    return [this, how](auto... count) {
      if (model) how(*model, count...);
    };
  };
  OnClickAsObservableWithTapSE(*plusButton).Subscribe(*this, [this] {
    if (model) model->Add(model->AddSubBaseValue);
  });
  OnClickAsObservableWithTapSE(*minusButton).Subscribe(*this, [this] {
    if (model) model->Sub(model->AddSubBaseValue);
  });
  OnLongTapRepeatAsObservable(*plusButton, 200, 50).Subscribe(*this, change([](auto& number, int count) {
    number.AddForLongTap(number.AddSubBaseValue, count);
  }));
  OnLongTapRepeatAsObservable(*minusButton, 200, 50).Subscribe(*this, change([](auto& number, int count) {
    number.SubForLongTap(number.AddSubBaseValue, count);
  }));
  if (resetButton)
    OnClickAsObservableWithTapSE(*resetButton).Subscribe(*this, [this] {
      if (model) model->Update(model->MinNum);
    });
  if (maxButton)
    OnClickAsObservableWithTapSE(*maxButton).Subscribe(*this, [this] {
      if (model) model->Update(model->MaxNum);
    });
  if (valueInputField) valueInputField->onEndEdit.Add([this](const std::string& text) { ReadText(text); });
}

void Stepper::Initialize(int64_t initNum, int64_t maxNum, int64_t minNum, int64_t addSubBaseValue) {
  model = std::make_unique<AddSubModel>(initNum, maxNum, minNum, addSubBaseValue);
  listening = model->OnValueChanged.AsStream().Distinct().Subscribe([this](int64_t value) {
    Render();
    onValueChanged.Publish(value);
  });
  Render();
}

void Stepper::Render() {
  plusButton->SetInteractable(!model->IsMaxValue());
  minusButton->SetInteractable(!model->IsMinValue());
  if (resetButton) resetButton->SetInteractable(!model->IsMinValue());
  if (maxButton) maxButton->SetInteractable(!model->IsMaxValue());
  auto text = NumberExtension::ToCommaString(model->CurrentValue);
  if (valueInputField) valueInputField->SetSilently(text);
  if (valueText) valueText->SetText(text);
}

void Stepper::ReadText(const std::string& text) {
  if (!model) return;
  int64_t value = 0;
  auto first = text.find_first_not_of(" +"), last = text.find_last_not_of(' ');
  auto end = text.data() + (last == text.npos ? 0 : last + 1);
  auto [rest, error] =
    first == text.npos ? std::from_chars_result{end, std::errc::invalid_argument} : std::from_chars(text.data() + first, end, value);
  if (error == std::errc{} && rest == end) model->Update(value);
  Render();                                     // what does not read gives way to the number
}

}

DEFINE_COMPONENT(ovo::Component::Stepper)
