/*
 * Works out canvas size, scale and safe area from the device's pixels and keeps them in one shared
 * ScreenModel. The model is made on first use, and Use replaces it. ResolutionModel comes first,
 * because SafeAreaModel is computed from it. The free functions read this model or compare ratios
 * with the same tolerance.
 */
#include "ScreenUtility.h"
#include "engine/App.h"
#include "engine/Program.h"
#include "engine/draw/Texture.h"
#include "engine/scene/ui/Input.h"

using namespace ScreenConst;

ResolutionModel::ResolutionModel(PixelSize screen) {
  // The longer side is always the width: 1080 by 1920 becomes 1920 by 1080.
  DeviceSize = CurrentResolution = {std::max(screen.x, screen.y), std::min(screen.x, screen.y)};
  Vec2 device{static_cast<float>(DeviceSize.x), static_cast<float>(DeviceSize.y)};
  DeviceAspectRatio = device.x / device.y;
  DeviceAspectRatioType = ScreenUtility::GetAspectRatioType(DeviceAspectRatio);
  IsNeedScreenMask = DeviceAspectRatio < MinAspectRatio || DeviceAspectRatio > MaxAspectRatio;
  // Squarer screens are fitted by width, all others by height, so the base canvas fits whole and
  // the other side gains room.
  CanvasScale = DeviceAspectRatioType == AspectRatioType::Tablet ? BaseCanvasSize.x / device.x : BaseCanvasSize.y / device.y;
  ScaledScreenSize = device * CanvasScale;
  // The canvas stops growing at the most slender and the squarest size, even if the screen goes
  // on.
  CanvasSize = {std::clamp(ScaledScreenSize.x, MaxTabletCanvasSize.x, MaxSlenderCanvasSize.x),
    std::clamp(ScaledScreenSize.y, MaxSlenderCanvasSize.y, MaxTabletCanvasSize.y)};
  OrthographicCameraSize = ScaledScreenSize.y * 0.5f;
  PerspectiveCameraZScale = std::max(BaseAspectRatio / DeviceAspectRatio, 1.f);
}

void ResolutionModel::SetResolution(ResolutionType type) {
  if (type == currentResolutionType) return;
  currentResolutionType = type;
  float width = static_cast<float>(DeviceSize.x), height = static_cast<float>(DeviceSize.y);
  // In the game the width stays within the base canvas. The factor applies to DeviceSize, so
  // switching to and fro does not add up.
  float factor = type == ResolutionType::InGame ? std::min(RowResolutionScale, BaseCanvasSize.x / width) : 1;
  CurrentResolution = {static_cast<int>(factor * width), static_cast<int>(factor * height)};
}

SafeAreaModel::SafeAreaModel(const ResolutionModel& r, Rect area) {
  // The area comes in pixels of the current resolution. At half resolution the factor is 0.5, and
  // an x of 50 becomes 100 device pixels.
  float factor = static_cast<float>(r.CurrentResolution.x) / static_cast<float>(r.DeviceSize.x);
  Rect s{std::floor(area.x / factor), std::floor(area.y / factor), std::floor(area.width / factor), std::floor(area.height / factor)};
  Vec2 device{static_cast<float>(r.DeviceSize.x), static_cast<float>(r.DeviceSize.y)};
  // An area that is the whole screen or has no extent counts as none, and the other fields keep
  // their defaults.
  HasSafeArea = s != Rect{0, 0, device.x, device.y} && s.width > 0 && s.height > 0;
  if (!HasSafeArea) return;

  Rect c{s.x * r.CanvasScale, s.y * r.CanvasScale, s.width * r.CanvasScale, s.height * r.CanvasScale};
  bool slender = ScreenUtility::GetAspectRatioType(s.width / s.height) == AspectRatioType::Slender;
  // The share of the screen left on the side that limits: 1800 of 2000 pixels in width give 0.9,
  // unless the area is slender, when the height decides.
  SafeAreaScale = std::clamp(slender ? c.height / r.ScaledScreenSize.y : c.width / r.ScaledScreenSize.x, 0.f, 1.f);
  // How far the area's centre lies from the screen's: margins of 60 left and 20 right give 60 - 40
  // = 20.
  if (c.width <= MaxSlenderCanvasSize.x) SafeAreaCenterPosition.x = c.x - (r.ScaledScreenSize.x - c.width) * 0.5f;
  if (c.height <= MaxTabletCanvasSize.y) SafeAreaCenterPosition.y = c.y - (r.ScaledScreenSize.y - c.height) * 0.5f;
  // The limiting side takes the full canvas, and the other follows from the area's ratio.
  SafeAreaCanvasSize = slender ? Vec2{std::clamp(s.width * (BaseCanvasSize.y / s.height), 0.f, r.CanvasSize.x), r.CanvasSize.y}
                               : Vec2{r.CanvasSize.x, std::clamp(s.height * (BaseCanvasSize.x / s.width), 0.f, r.CanvasSize.y)};
  PixelDiff = device - s.Size();
}

ScreenModel::ScreenModel(PixelSize screen, std::optional<Rect> safeArea)
  : ResolutionModel(screen),
    SafeAreaModel(ResolutionModel,
      safeArea.value_or(Rect{0, 0, static_cast<float>(ResolutionModel.DeviceSize.x), static_cast<float>(ResolutionModel.DeviceSize.y)})) {}

namespace ScreenUtility {

static std::optional<ScreenModel>& Known() {
  static std::optional<ScreenModel> model;
  return model;
}
// The first model assumes that the whole screen is usable, as no safe area is passed here.
static ScreenModel& Changeable() {
  if (!Known()) {
    static Subscription atEnd;                       // the next app may run on another screen
    atEnd = App::AtEnd([] { Known().reset(); });
    auto pixels = Input::ScreenPixels();
    Known().emplace(PixelSize{static_cast<int>(pixels.x), static_cast<int>(pixels.y)});
  }
  return *Known();
}

const ScreenModel& Model() { return Changeable(); }
// Changeable makes a model first if there is none, which also arranges for the reset at the app's
// end.
void Use(ScreenModel model) { Changeable() = std::move(model); }

bool IsSameAspectRatio(float a, float b) { return std::abs(a - b) < AspectRatioTolerance; }

AspectRatioType GetAspectRatioType(float ratio) {
  // Tested first, so that a ratio just beside the base is neither slender nor tablet.
  if (IsSameAspectRatio(ratio, BaseAspectRatio)) return AspectRatioType::Default;
  return BaseAspectRatio - ratio < 0 ? AspectRatioType::Slender : AspectRatioType::Tablet;
}

PixelSize GetBackgroundTransformSize(const Texture* texture) {
  constexpr PixelSize full{1491, 852}, old{1136, 640};
  if (!texture) return full;
  float ratio = static_cast<float>(texture->Width()) / static_cast<float>(texture->Height());
  // Textures of the two known shapes get a fixed size whatever their resolution; others keep their
  // own.
  if (IsSameAspectRatio(ratio, FullBackgroundAspectRatio)) return full;
  if (IsSameAspectRatio(ratio, OldBackgroundAspectRatio)) return old;
  return {texture->Width(), texture->Height()};
}

// Only the side on which such a device shows more than the base is compared.
bool IsNeedBackgroundComplementation(const Object& image) {
  switch (GetDeviceAspectRatioType()) {
    case AspectRatioType::Tablet: return image.SizeDelta().y < MaxTabletCanvasSize.y;
    case AspectRatioType::Slender: return image.SizeDelta().x < MaxSlenderCanvasSize.x;
    default: return false;
  }
}

float GetFloatFilteredByAspectRatio(float minValue, float maxValue) {
  // Halfway between the two limits, 10 and 20 give 15; beyond them the nearer value holds.
  float part = (Model().ResolutionModel.DeviceAspectRatio - MinAspectRatio) / (MaxAspectRatio - MinAspectRatio);
  return minValue + (maxValue - minValue) * std::clamp(part, 0.f, 1.f);
}

bool IsUICanvasOverPosition(Vec2 position) {
  auto size = GetCanvasSize();
  // Positions count from the canvas centre: at a width of 1000, 500 is still inside and 501 is
  // over.
  return std::abs(position.x) > size.x / 2 || std::abs(position.y) > size.y / 2;
}

Task<> SetResolutionAsync(ResolutionType type) {
  auto& resolution = Changeable().ResolutionModel;
  resolution.SetResolution(type);
  // Without a running program only the model changes.
  if (auto program = Program::Current()) program->GetWindow().SetSize(resolution.CurrentResolution.x, resolution.CurrentResolution.y);
  co_await NextFrame();
}

}
