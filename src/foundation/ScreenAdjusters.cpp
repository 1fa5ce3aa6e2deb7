/*
 * Applies the numbers of ScreenUtility to canvases, elements and cameras once, in OnCreate or
 * OnStart. A later change of the screen model does not reach them.
 */
#include "ScreenAdjusters.h"
#include "RectTransformExtensions.h"
#include "text/Format.h"
#include "engine/scene/graphics/Canvas.h"

void CanvasAdjuster::OnCreate() { RectTransformExtensions::AdjustToFitScreenSize(Host(), isAdjustSafeArea); }

void UiFullScreenAdjuster::OnCreate() {
  auto& element = Host();
  RectTransformExtensions::SetAnchorWithKeepingPosition(element, LayoutAlignment::MiddleCenter);
  // All counts for both axes; a value that names neither throws before the size is touched.
  bool wide = fitDirection == FitDirection::Horizontal || fitDirection == FitDirection::All;
  bool high = fitDirection == FitDirection::Vertical || fitDirection == FitDirection::All;
  if (!wide && !high)
    throw std::out_of_range(
      Format("存在しないFitDirection({0})が指定されているのでUIサイズを変更できませんでした。", static_cast<int>(fitDirection)));

  auto canvas = ScreenUtility::GetCanvasSize(), size = element.SizeDelta();
  element.SetSizeDelta({wide ? canvas.x : size.x, high ? canvas.y : size.y});
  auto& safe = ScreenUtility::GetSafeAreaModel();
  if (!safe.HasSafeArea) return;
  auto scale = element.Scale();
  // The inverse of the safe area's scale: 0.8 gives 1.25. Only the fitted axes take it, and they
  // are also moved against the offset of the safe area's centre.
  float factor = 1 / safe.SafeAreaScale;
  element.SetScale(Vec3{wide ? factor : scale.x, high ? factor : scale.y, scale.z});
  RectTransformExtensions::AddAnchoredPosition(
    element, wide ? -safe.SafeAreaCenterPosition.x : 0, high ? -safe.SafeAreaCenterPosition.y : 0, 0);
}

void CameraInitializer::OnStart() {
  // Reaches the cameras that exist at this moment, not those made later.
  for (auto camera : ObjectWorld::FindAll<Camera>()) camera->size = ScreenUtility::GetOrthographicCameraSize();
}

void CameraInitializer3D::OnCreate() {
  auto position = Host().LocalPosition();
  // The factor is at least 1, so the camera's distance from zero never shrinks.
  Host().SetLocalPosition({position.x, position.y, position.z * ScreenUtility::GetPerspectiveCameraZScale()});
}

DEFINE_COMPONENT(CanvasAdjuster)
DEFINE_COMPONENT(UiFullScreenAdjuster)
DEFINE_COMPONENT(CameraInitializer)
DEFINE_COMPONENT(CameraInitializer3D)
