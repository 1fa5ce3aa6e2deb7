/*
 * Loads pictures for the background and puts them on screen, sharp or blurred, with a fallback
 * where there is none. CommonBackgroundView can be asked again while it loads, and the latest
 * request wins; PlaceBehind loads its one picture at the start. The hooks at the end lead to the
 * BackgroundChanger instance.
 */
#include "BackgroundChanger.h"
#include "engine/anim/Tween.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ImageExtensions.h"
#include "foundation/ScreenUtility.h"
#include "foundation/Hooks.h"
#include "storage/resources/ResourceManager.h"

Task<bool> CommonBackgroundView::RenderAsync(std::string name, float scale, bool useDummy, CancelToken token) {
  int own = ++request;
  TextureRef texture;
  if (!name.empty()) texture = co_await ResourceManager::Instance().LoadTextureAsync(name, {.scale = scale, .useDummy = useDummy}, token);
  // If call 1 is still loading when call 2 begins, request is 2 and call 1 stops here without
  // touching the view. Its false then says nothing about a missing picture.
  if (own != request) co_return false;
  // Stored before the default steps in, so Place() is empty when the picture is missing.
  place = texture;
  bool isMissing = !texture;
  if (isMissing && defaultImage) texture = defaultImage->texture;

  backgroundImage->SetEnabled(texture != nullptr);
  RawImageExtension::SetBackgroundTexture(*backgroundImage, texture);
  // Only the shown image is softened; texture stays sharp, and the fill below makes its own,
  // stronger blur from it.
  if (texture && softness > 0) backgroundImage->SetTexture(ovo::GaussianBlurTexture(texture, softness, 1, 2).BluredTexture());
  if (pattern) pattern->SetActive(!texture);
  bool needsFill = texture && ScreenUtility::IsNeedBackgroundComplementation(backgroundImage->Host());
  blurBackground->Host().SetActive(needsFill);
  if (needsFill) {
    blurBackground->SetTexture(ovo::GaussianBlurTexture(texture, 150, 1, 3).BluredTexture());
    blurBackground->Host().SetSizeDelta(ScreenConst::FullBackgroundSize);
  }
  // True even when the default is shown in its place.
  co_return isMissing;
}

Task<> PlaceBehind::ShowAsync() {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(picture, {.useDummy = false});
  // The image is left untouched, so what lies below it stays in view.
  if (!texture) co_return;
  auto image = Get<RawImage>();
  RawImageExtension::SetBackgroundTexture(*image, texture);
  if (softness > 0) image->SetTexture(ovo::GaussianBlurTexture(texture, softness, 1, 2).BluredTexture());
  place = texture;
  image->SetEnabled(true);
  // Clear at first, so that the tween fades it in from nothing.
  image->SetColor(Color().WithAlpha(0));
  Tween::Alpha(*image, 1, 0.25f).SetUnscaled();
}

Task<> BackgroundChanger::SetBackgroundAsync(std::string fileName, bool hasCover) {
  co_await commonBackgroundView->RenderAsync(std::move(fileName), 1, false);       // without a picture the pattern is seen
  // After the wait, so the view is switched on with its new content already set.
  ActivateBackground();
  coverObject->SetActive(hasCover);
}

// The instance is looked up when a hook is called, not when it is set.
AT_START {
  Hooks::showTriangles = [](bool shown) {
    auto& background = BackgroundChanger::Instance();
    if (shown) background.ActivateTriangles();
    else background.DeactivateTriangles();
  };
  Hooks::showBackground = [](std::string fileName, bool hasCover) {
    return BackgroundChanger::Instance().SetBackgroundAsync(std::move(fileName), hasCover);
  };
}

DEFINE_COMPONENT(CommonBackgroundView)
DEFINE_COMPONENT(PlaceBehind)
DEFINE_COMPONENT(BackgroundChanger)
