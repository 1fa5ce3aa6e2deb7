#pragma once
// What fits the pieces of a scene to the screen, each once, when its object is made.
#include "ScreenUtility.h"

// Its canvas takes the canvas size, inside the safe area.
class CanvasAdjuster : public Component {
  DECLARE_COMPONENT(CanvasAdjuster, Component)
  FIELD(isAdjustSafeArea, bool) = true;
  RECORD_END
public:
  void OnCreate() override;
};

// Its element covers the whole screen, whatever the safe area does to the canvas around it.
class UiFullScreenAdjuster : public Component {
public:
  MEMBER_ENUMERATION(FitDirection, int32_t, Horizontal = 1, Vertical = 2, All = 3)
  DECLARE_COMPONENT(UiFullScreenAdjuster, Component)
  FIELD(fitDirection, FitDirection) = FitDirection::Horizontal;
  RECORD_END
public:
  void OnCreate() override;
};

// Every camera of the loaded scenes sees exactly the screen.
class CameraInitializer : public Component {
  DECLARE_COMPONENT(CameraInitializer, Component)
  RECORD_END
public:
  void OnStart() override;
};

// A perspective camera steps back on squarer screens.
class CameraInitializer3D : public Component {
  DECLARE_COMPONENT(CameraInitializer3D, Component)
  RECORD_END
public:
  void OnCreate() override;
};
