/*
 * Shows the player's charisma gauge and experience bar. StaminaGauge keeps the model and a timer:
 * each tick updates the model and CharismaGaugeView draws it again. CharismaGauge starts this
 * through Initialize, and does so again after a recovery item has been used.
 */
#include "StatusViews.h"
#include "Recovery.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"

namespace ovo::Component {

void CharismaGaugeView::Render(const StaminaGaugeModel& model) {
  if (nameText) nameText->SetText(model.StaminaName);
  currentText->SetText(std::to_string(model.CurrentNum));
  currentText->SetColor(model.IsOverflow() ? overflowColor : defaultColor);
  maxText->SetText("/" + std::to_string(model.AutoRecoveryMaxNum()));
  // At least 1, so a maximum of 0 cannot divide by zero. The bar is clamped while the text is not:
  // 150 of 100 fills the bar and still reads 150.
  float max = static_cast<float>(std::max<int64_t>(model.AutoRecoveryMaxNum(), 1));
  bar->Set(std::clamp(static_cast<float>(model.CurrentNum) / max, 0.f, 1.f));
  if (remaining) remaining->SetActive(model.RemainingSeconds > 0);
  if (remainingText) remainingText->SetText(model.GetRemainingTimeString());
}

// Without a button the caller gets an empty stream, so it can subscribe without checking.
Engine::Stream<> CharismaGaugeView::OnTapPlusButton() const { return plusButton ? plusButton->Clicked() : Engine::Stream<>(); }
void CharismaGaugeView::SetCanRecover(bool can) {
  if (plusButton) plusButton->SetInteractable(can);
}

// The cost is taken from a copy, but Show then keeps that copy as the model. A second call
// therefore subtracts from the reduced number. Before the first Show there is no model and nothing
// happens.
void StaminaGauge::RenderViewByStaminaConsumption(int64_t cost) {
  if (!model) return;
  auto rest = *model;
  rest.UpdateCurrentNumByStaminaConsumption(cost);
  Show(std::move(rest));
}

void StaminaGauge::Show(StaminaGaugeModel newModel) {
  model.emplace(std::move(newModel));
  view->Render(*model);
  // The callback works on the stored model, which must be set before the timer starts. Assigning
  // the new timer destroys the previous one, so two countdowns do not drive the same gauge.
  timer = std::make_unique<SimpleTimer>(model->RemainingSeconds, [this](int64_t seconds) {
    model->UpdateCurrentNumByRemainingSeconds(seconds);
    view->Render(*model);
  });
  timer->StartTimer();
}

void CharismaGauge::OnStart() {
  view->OnTapPlusButton().Subscribe(*this, [this] {
    // Choosing and using an item takes time, and the gauge may be gone by then; the Ref is checked
    // before it is filled again.
    Engine::Forget(RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([gauge = Engine::Ref<CharismaGauge>(this)] {
      if (gauge) gauge->Initialize();
    }));
  });
}

void CharismaGauge::Initialize() {
  Show({GaugeType::Charisma, std::string(MessageManager::GetRawMessage(MessageID::CharismaP)), ""});
  view->SetCanRecover(!Hooks::inTutorial());
}

}

void PlayerExpView::Render(const PlayerExpModel& model) {
  if (text) text->SetText(model.GetExpString());
  bar->Set(model.Progress());
}

DEFINE_COMPONENT(ovo::Component::CharismaGaugeView)
DEFINE_COMPONENT(ovo::Component::CharismaGauge)
DEFINE_COMPONENT(PlayerExpView)
