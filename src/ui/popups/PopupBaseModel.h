#pragma once
// How one popup is framed. A popup class has its own settings; whoever opens it may give others:
//
//   co_await PopupCreator::CreatePopupAsync<PausePopup>({}, PopupBaseModel{.IsDisableBackgroundButton = true});
#include "foundation/ScreenUtility.h"
#include "foundation/ImageExtensions.h"

// How dark the screen behind a popup gets.
ENUMERATION(PopUpAlphaType, int32_t, Light = 0, Dark = 1)

struct PopupBaseModel {
  static constexpr float FadeTime = 0.3f, FadeAlphaLight = 0.2f, FadeAlphaDark = 0.5f;
  static constexpr Vec3 DefaultShowPosition{}, DefaultHidePosition{0, -ScreenConst::MaxTabletCanvasSize.y, 0};

  ::OrderInLayer OrderInLayer = ::OrderInLayer::Popup;
  bool IsPlayAnimation = true;
  bool IsDisableBackgroundButton = false;      // only the popup's own buttons close it
  bool IsAddAndroidBackButton = true;          // the back key does what a tap beside the popup does
  bool IsAdjustSafeArea = true;
  PopUpAlphaType PopupAlphaType = PopUpAlphaType::Dark;
  Vec3 ShowPosition = DefaultShowPosition, HidePosition = DefaultHidePosition;

  float BackgroundButtonAlpha() const { return PopupAlphaType == PopUpAlphaType::Light ? FadeAlphaLight : FadeAlphaDark; }
  void UpdateAnimationObjectPosition(Vec3 showPosition) {
    ShowPosition = showPosition;
    HidePosition = showPosition + DefaultHidePosition;
  }
};
