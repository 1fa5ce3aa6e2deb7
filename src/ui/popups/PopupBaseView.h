#pragma once
// The frame of a popup: canvas, dimmed background that can be tapped, and the place for the popup's own content.
#include "PopupBaseModel.h"
#include "engine/scene/ui/Button.h"

class PopupAnimationBase : public Component {
  ABSTRACT_COMPONENT(PopupAnimationBase, Component)
  RECORD_END
public:
  virtual Task<> PlayShowAnimationAsync(PopupBaseModel model) = 0;
  virtual Task<> PlayHideAnimationAsync(PopupBaseModel model) = 0;
};

// Up from below and down again, while the background darkens and clears.
class SlideInPopupAnimation : public PopupAnimationBase {
  DECLARE_COMPONENT(SlideInPopupAnimation, PopupAnimationBase)
  FIELD(menuCanvasObject, Ref<Object>);
  FIELD(backgroundImage, Ref<Graphic>);
  RECORD_END
public:
  Task<> PlayShowAnimationAsync(PopupBaseModel model) override;
  Task<> PlayHideAnimationAsync(PopupBaseModel model) override;

private:
  void fadeBackground(float from, float to);
};

class PopupBaseView : public Component {
  DECLARE_COMPONENT(PopupBaseView, Component)
  FIELD(canvas, Ref<Canvas>);
  FIELD(orderInLayerSetter, Ref<OrderInLayerSetter>);
  FIELD(rootObject, Ref<Object>);                  // everything that is seen of the popup
  FIELD(popupParentRectTransform, Ref<Object>);
  FIELD(backgroundButton, Ref<Button>);
  FIELD(popupAnimation, Ref<PopupAnimationBase>);
  RECORD_END
public:
  // Each tap, and each press by the back key, is heard.
  Stream<> OnTapBackgroundButton();
  void Initialize(PopupBaseModel& model);
  // Touches are blocked while the popup moves.
  Task<> ShowAsync(PopupBaseModel model);
  Task<> HideAsync(PopupBaseModel model);

private:
  void renderForShowAnimationEnd(const PopupBaseModel& model);
  void renderForHideAnimationEnd(const PopupBaseModel& model);
  bool isShowing = false;
};
