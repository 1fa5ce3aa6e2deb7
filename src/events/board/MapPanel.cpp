/*
 * Shows a picture cropped to its panel's shape and lets the panel be shifted by a drag or to a
 * wanted place. UpdateFocus and OnDrag both end in Move, which keeps the shift within bounds. The
 * blurred copy is made just where there is a safe area.
 */
#include "MapPanel.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ScreenUtility.h"
#include "storage/resources/ResourceManager.h"

// The part of a picture that fills the size without being squeezed.
static Rect Fitting(const Texture& picture, Vec2 size) {
  // For a picture of 1000 by 500 in a square, across is 0.5, so the region starts at 0.25 and is
  // half as wide.
  float across = size.x / size.y * static_cast<float>(picture.Height()) / static_cast<float>(picture.Width());
  if (across <= 1) return {(1 - across) / 2, 0, across, 1};
  return {0, (1 - 1 / across) / 2, 1, 1 / across};
}

Task<> MapPanel::InitializeAsync(std::string fileName) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName));
  backgroundImage->SetTexture(picture);
  if (!picture) co_return;
  backgroundImage->SetRegion(Fitting(*picture, backgroundImage->Host().Size()));
  bool hasSafeArea = ScreenUtility::GetSafeAreaModel().HasSafeArea;
  if (!blurBackgroundImage) co_return;
  blurBackgroundImage->Host().SetActive(hasSafeArea);
  if (!hasSafeArea) co_return;
  blurBackgroundImage->SetTexture(ovo::GaussianBlurTexture(picture, 150, 1, 3).BluredTexture());
  blurBackgroundImage->Host().SetSize(backgroundImage->Host().Size() + ScreenUtility::GetSafeAreaPixelDiff());
}

void MapPanel::UpdateFocus(Vec2 place) { Move({-place.x, -place.y}); }

void MapPanel::OnDrag(const PointerEvent& event) {
  auto& parent = *Host().Parent();
  // Subtracting two converted points turns the drag into the parent's own units.
  Move(Vec2(Host().AnchoredPosition()) + parent.ToLocal(event.position) - parent.ToLocal(event.position - event.delta));
}

void MapPanel::Move(Vec2 position) {
  // A width of 1500 in a parent of 1100 allows 200 either way. A smaller panel would give a
  // negative range, which the zero below turns into no movement.
  auto hidden = (Host().Size() - Host().Parent()->Size()) * 0.5f;
  Vec2 range{std::max(hidden.x, 0.f), std::max(hidden.y, 0.f)};
  Host().SetAnchoredPosition(Vec2{std::clamp(position.x, -range.x, range.x), std::clamp(position.y, -range.y, range.y)});
}

DEFINE_COMPONENT(MapPanel)
