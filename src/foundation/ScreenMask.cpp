/*
 * Shows the mask only on screens outside the supported aspect ratios, and uses the chosen colour's
 * number as index into its lists.
 */
#include "ScreenMask.h"
#include "ScreenUtility.h"

void ScreenMask::Render(MaskColor maskOption) {
  Host().SetActive(ScreenUtility::IsNeedScreenMask());
  if (!ScreenUtility::IsNeedScreenMask()) return;
  auto index = static_cast<size_t>(maskOption);
  for (auto& line : borderLineImages) line->SetColor(borderColors.at(index));
  for (auto& image : maskImages) {
    // A missing colour throws, unlike a missing sprite.
    image->SetSprite(index < backgroundSprites.size() ? backgroundSprites[index] : SpriteRef());
    image->SetColor(maskColors.at(index));
  }
}

DEFINE_COMPONENT(ScreenMask)
