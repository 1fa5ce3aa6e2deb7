/*
 * Shows the dream gauge from the model last given to Render. That model is kept in shown, so a tap
 * on the pickup button opens the popup for what is on screen, and does nothing without one.
 */
#include "DreamGauge.h"
#include "info/IdolPickupPopup.h"

namespace ovo::Gacha {

void DreamGaugeView::OnCreate() {
  pickupPopupButton->Clicked().Subscribe(*this, [this] {
    if (shown) Forget(IdolPickupPopup::OpenAsync(*shown));
  });
}

void DreamGaugeView::Render(const std::optional<DreamInfoModel>& model, bool isShowBalloon) {
  shown = model;
  Host().SetActive(shown.has_value());
  if (!shown) return;
  balloon->SetActive(isShowBalloon);
  balloonText->SetText(shown->IsMax() ? balloonMax : balloonNormal);
  currentNumText->SetText(std::to_string(shown->Current));
  maxNumText->SetText(std::to_string(shown->Max));
  gaugeBar->SetSilently(shown->GaugeBarWidthRate());
  maxGlow->SetActive(shown->IsMax());
}

DEFINE_COMPONENT(DreamGaugeView)

}
