#pragma once
// How the design canvas of 1136 × 640 units fits the device's screen. Wide screens show more at the sides, squarer ones more
// above and below; beyond 1491 × 852 units a mask covers the rest. Screens ask here for sizes, never the device.
#include "Basics.h"

namespace Engine {
class Texture;
}

// In canvas units.
namespace ScreenConst {
inline constexpr Vec2 FullBackgroundSize{1491, 852}, OldBackgroundSize{1136, 640}, BaseCanvasSize = OldBackgroundSize;
inline constexpr Vec2 MaxSlenderCanvasSize{FullBackgroundSize.x, BaseCanvasSize.y},
  MaxTabletCanvasSize{BaseCanvasSize.x, FullBackgroundSize.y};
constexpr float RatioOf(Vec2 size) { return size.x / size.y; }
inline constexpr float FullBackgroundAspectRatio = RatioOf(FullBackgroundSize), OldBackgroundAspectRatio = RatioOf(OldBackgroundSize);
inline constexpr float BaseAspectRatio = RatioOf(BaseCanvasSize), MinAspectRatio = RatioOf(MaxTabletCanvasSize),
                       MaxAspectRatio = RatioOf(MaxSlenderCanvasSize);
inline constexpr float AspectRatioTolerance = 0.005f;      // closer ones are the same
inline constexpr float RowResolutionScale = 0.9f;          // the most that a live is rendered at
}

ENUMERATION(AspectRatioType, int32_t, Default = 1, Slender = 2, Tablet = 3)
ENUMERATION(ResolutionType, int32_t, OutGame = 1, InGame = 2)

struct PixelSize {
  int x = 0, y = 0;
  bool operator==(const PixelSize&) const = default;
};

class ResolutionModel {
public:
  explicit ResolutionModel(PixelSize screen);
  void SetResolution(ResolutionType type);

  PixelSize DeviceSize;                      // the longer side first
  float DeviceAspectRatio;
  AspectRatioType DeviceAspectRatioType;
  bool IsNeedScreenMask;
  float CanvasScale;                         // canvas units per pixel
  Vec2 ScaledScreenSize, CanvasSize;         // the whole screen, and the canvas on it
  float OrthographicCameraSize, PerspectiveCameraZScale;
  PixelSize CurrentResolution;               // what is rendered

private:
  ResolutionType currentResolutionType = ResolutionType::OutGame;
};

// The part of the screen that no notch or rounded corner takes away. Without one everything but HasSafeArea is 0.
struct SafeAreaModel {
  SafeAreaModel(const ResolutionModel& resolution, Rect safeArea);         // in pixels
  bool HasSafeArea;
  float SafeAreaScale = 0;
  Vec2 SafeAreaCenterPosition;               // from the screen's centre
  Vec2 SafeAreaCanvasSize;
  Vec2 PixelDiff;                            // what is lost, in pixels
};

struct ScreenModel {
  explicit ScreenModel(PixelSize screen, std::optional<Rect> safeArea = {});
  ::ResolutionModel ResolutionModel;
  ::SafeAreaModel SafeAreaModel;
};

namespace ScreenUtility {

// Taken from the device on first use, and kept.
const ScreenModel& Model();
void Use(ScreenModel model);                 // another screen: a device with a safe area, a test

inline Vec2 GetCanvasSize() { return Model().ResolutionModel.CanvasSize; }
inline Vec2 GetScaledScreenSize() { return Model().ResolutionModel.ScaledScreenSize; }
inline float GetCanvasScale() { return Model().ResolutionModel.CanvasScale; }
inline PixelSize GetCurrentResolution() { return Model().ResolutionModel.CurrentResolution; }
inline Vec2 GetCurrentResolutionCanvasSize() { return GetCanvasSize() * (1 / GetCanvasScale()); }      // in pixels
inline float GetOrthographicCameraSize() { return Model().ResolutionModel.OrthographicCameraSize; }
inline float GetPerspectiveCameraZScale() { return Model().ResolutionModel.PerspectiveCameraZScale; }
inline AspectRatioType GetDeviceAspectRatioType() { return Model().ResolutionModel.DeviceAspectRatioType; }
inline bool IsNeedScreenMask() { return Model().ResolutionModel.IsNeedScreenMask; }
inline const SafeAreaModel& GetSafeAreaModel() { return Model().SafeAreaModel; }
inline Vec2 GetSafeAreaPixelDiff() { return GetSafeAreaModel().PixelDiff; }

bool IsSameAspectRatio(float a, float b);
AspectRatioType GetAspectRatioType(float ratio);
PixelSize GetBackgroundTransformSize(const Texture* texture);              // at which a background is shown
bool IsNeedBackgroundComplementation(const Object& targetBackgroundImage); // it leaves a part of the screen uncovered
float GetFloatFilteredByAspectRatio(float minValue, float maxValue);       // from the squarest screen to the widest
bool IsUICanvasOverPosition(Vec2 position);                                // outside the canvas

// What is drawn is rendered smaller during a live.
Task<> SetResolutionAsync(ResolutionType type);

}
