/*
 * Declares a progress popup in two layers: a manager that owns the texts, slider and cancel
 * button, and the popup around it that adds closing on cancel. Initialize on the popup sets up
 * both; after that, progress goes straight to the manager through Manager().
 */
#pragma once
// How far a long piece of work has come:
//
//   auto popup = co_await PopupCreator::CreatePopupAsync<ProgressIndicatorPopup>({}, PopupBaseModel{.IsDisableBackgroundButton = true});
//   popup->Initialize(MessageID::FileExistCheck, MessageID::FileExistCheckWaiting, [source]() mutable { source.Cancel(); });
//   co_await popup->ShowAsync();
//   … popup->Manager().UpdateProgress(0.5f); … co_await popup->HideAsync();
#include "PopupBase.h"
#include "foundation/text/MessageID.h"
#include "engine/scene/text/Text.h"

class ProgressIndicatorPopupManager : public Component {
  DECLARE_COMPONENT(ProgressIndicatorPopupManager, Component)
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(slider, Ref<Slider>);
  FIELD(progressRateText, Ref<Text>);
  FIELD(cancelButton, Ref<Button>);
  FIELD(gaugeObject, Ref<Object>);
  RECORD_END
public:
  // Looked up at each tap, so a function assigned later replaces the one from Initialize. It may
  // be empty.
  std::function<void()> OnCancel;
  bool IsShowing() const { return isShowing; }
  void Initialize(MessageID title, MessageID description, std::function<void()> onCancel = {}, bool isActiveCancelButton = true);
  void UpdateProgress(float progressRate);         // 0 to 1

private:
  // Until Initialize has set this, UpdateProgress does nothing.
  bool isShowing = false;
};

class ProgressIndicatorPopup : public PopupBase<ProgressIndicatorPopup> {
  DECLARE_COMPONENT(ProgressIndicatorPopup, PopupBase<ProgressIndicatorPopup>)
  FIELD(manager, Ref<ProgressIndicatorPopupManager>);
  RECORD_END
public:
  ProgressIndicatorPopupManager& Manager() const { return *manager; }
  void Initialize(MessageID title, MessageID description, std::function<void()> onCancel = {}, bool isActiveCancelButton = true);

private:
  // Takes the function by value, so it lives on in the coroutine while the popup hides.
  Task<> cancelAsync(std::function<void()> onCancel);
};
