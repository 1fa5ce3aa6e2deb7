/*
 * Draws a total rate with its frame, stars and info button, as the masters describe them for that
 * rate. Each Render sets all of these anew, so one view can serve different rates in turn.
 */
#include "TotalRateView.h"
#include "TotalRateMasters.h"
#include "live/stage/LiveRecord.h"
#include "storage/resources/ResourceManager.h"

namespace LiveStage {

static void Show(RawImage& image, bool isShown, const std::string& fileName) {
  isShown = isShown && !fileName.empty();
  image.Host().SetActive(isShown);
  if (isShown) ResourceManager::Instance().LoadTexture(image, fileName);
}

void TotalRateView::Render(int64_t totalRating, bool isMaxRate, bool isShowInfo) {
  auto design = TotalRateFrameMaster::GetFrameDesignInfo(totalRating);
  totalRate->SetText(TotalRatingNumber::GetText(totalRating));
  for (auto& text : texts) {
    text->SetColor(design.TextColor);
    text->SetOutlineColor(design.OutlineColor);
  }
  // Has to follow the loop: if totalRate is also among the texts, the loop would paint over this
  // colour.
  if (Color most; isMaxRate && Color::FromText(most, design.MaxRateTextColorCode)) totalRate->SetColor(most);
  infoButton->SetInteractable(isShowInfo);
  Show(*frame, true, design.FrameFileName);
  Show(*frameFlash, design.HasFrameFlash, design.FrameFlashFileName);
  Show(*infoIcon, isShowInfo, design.InfoFileName);
  Show(*starBase, design.StarNum > 0, design.StarBaseFileName);
  // The row is reached through its first star, so the list must not be empty.
  stars.front()->Host().Parent()->SetActive(design.StarNum > 0);
  for (size_t i = 0; i < stars.size(); ++i) Show(*stars[i], static_cast<int32_t>(i) < design.StarNum, design.StarFileName);
}

DEFINE_COMPONENT(TotalRateView)

}
