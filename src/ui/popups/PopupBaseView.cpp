/*
 * Moves a popup's frame in and out and fixes its state at either end. Initialize has to come
 * first: it sets sorting, position and background button, and leaves the root inactive. ShowAsync
 * activates the root, plays the animation and then writes the end state outright. HideAsync waits
 * for a show still under way and does the reverse. With IsPlayAnimation off, the end states alone
 * do the work.
 */
#include "PopupBaseView.h"
#include "ScreenBehind.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/Busy.h"
#include "foundation/InputBlocker.h"
#include "foundation/RectTransformExtensions.h"
#include "engine/anim/Tween.h"

// ---- sliding in

void SlideInPopupAnimation::fadeBackground(float from, float to) {
  backgroundImage->SetAlpha(from);
  // Not awaited: the fade takes the same FadeTime as the slide started after it, and the callers
  // wait for the slide.
  Tween::Alpha(*backgroundImage, to, PopupBaseModel::FadeTime).SetUnscaled();
}

Task<> SlideInPopupAnimation::PlayShowAnimationAsync(PopupBaseModel model) {
  menuCanvasObject->SetLocalPosition(model.HidePosition);
  fadeBackground(0, model.BackgroundButtonAlpha());
  co_await Tween::Position(*menuCanvasObject, model.ShowPosition, PopupBaseModel::FadeTime).SetEase(Ease::OutBack).SetUnscaled();
}

Task<> SlideInPopupAnimation::PlayHideAnimationAsync(PopupBaseModel model) {
  menuCanvasObject->SetLocalPosition(model.ShowPosition);
  fadeBackground(model.BackgroundButtonAlpha(), 0);
  co_await Tween::Position(*menuCanvasObject, model.HidePosition, PopupBaseModel::FadeTime).SetEase(Ease::InBack).SetUnscaled();
}

// ---- the frame

Stream<> PopupBaseView::OnTapBackgroundButton() { return backgroundButton->Clicked(); }

void PopupBaseView::Initialize(PopupBaseModel& model) {
  // In the setter's own layer popups lie above each other in the order in which they were opened.
  if (orderInLayerSetter->GetOrderInLayer() != model.OrderInLayer) canvas->SetSortingOrder(static_cast<int>(model.OrderInLayer));
  if (model.OrderInLayer < OrderInLayer::Adv) canvas->SetCamera(nullptr);    // stories are on the main camera, below all popups
  rootObject->SetActive(false);
  RectTransformExtensions::AdjustToFitScreenSize(*popupParentRectTransform, model.IsAdjustSafeArea);
  // Follows the fit to the screen, so the model works from the position that the fit has left.
  model.UpdateAnimationObjectPosition(popupParentRectTransform->LocalPosition());
  popupParentRectTransform->SetActive(true);
  backgroundButton->Host().SetActive(true);
  backgroundButton->SetInteractable(!model.IsDisableBackgroundButton);
}

// The model comes by value, so the coroutine has its own copy to use after the animation.
Task<> PopupBaseView::ShowAsync(PopupBaseModel model) {
  InputBlock block;
  Busy showing(*this, isShowing);               // whoever has opened it may go meanwhile: it arrives all the same
  rootObject->SetActive(true);
  if (model.IsAddAndroidBackButton) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*backgroundButton);
  if (model.IsPlayAnimation) co_await popupAnimation->PlayShowAnimationAsync(model);
  renderForShowAnimationEnd(model);
}

void PopupBaseView::renderForShowAnimationEnd(const PopupBaseModel& model) {
  popupParentRectTransform->SetLocalPosition(model.ShowPosition);
  backgroundButton->Target()->SetAlpha(model.BackgroundButtonAlpha());
}

Task<> PopupBaseView::HideAsync(PopupBaseModel model) {
  InputBlock block;
  co_await WaitUntil([this] { return !isShowing; });       // work that is done in no time
  // Before the animation, so that a popup opened during it can already leave this one out of its
  // picture.
  if (auto screen = backgroundButton->Get<ScreenBehind>()) screen->Leave();
  // With the root inactive there is nothing to move, but the end state below is still written.
  if (model.IsPlayAnimation && rootObject->IsActive()) co_await popupAnimation->PlayHideAnimationAsync(model);
  renderForHideAnimationEnd(model);
}

void PopupBaseView::renderForHideAnimationEnd(const PopupBaseModel& model) {
  popupParentRectTransform->SetLocalPosition(model.HidePosition);
  backgroundButton->Target()->SetAlpha(0);
  // Under the same flag as in ShowAsync, so only a button that was registered there is taken back.
  if (model.IsAddAndroidBackButton) ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*backgroundButton);
  rootObject->SetActive(false);
}

DEFINE_COMPONENT(SlideInPopupAnimation)
DEFINE_COMPONENT(PopupBaseView)
