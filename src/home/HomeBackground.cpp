/*
 * Brings the player's choice onto the screen. The presenter makes a HomeBackgroundModel of it, and
 * the view sets its covers at once and then waits for the picture. Without a choice the view is
 * left as it is.
 */
#include "HomeBackground.h"

HomeBackgroundModel::HomeBackgroundModel(const ovo::Home::BackgroundInfoModel& info) : IsShowIllust(info.IllustInfo.has_value()) {
  auto fileOf = [](int32_t id) { return BackgroundMaster::GetFileName(static_cast<BackgroundId>(id)); };
  // An illustration goes before the idol's background when both are there. If it has no id yet,
  // the file name stays empty and the idol's background is not used instead.
  if (info.IllustInfo) {
    IsShowCover = info.IllustInfo->IsShowIllustCover;
    if (info.IllustInfo->IllustId) BackgroundFileName = fileOf(*info.IllustInfo->IllustId);
  } else if (info.CharaInfo) {
    IsShowCover = info.CharaInfo->IsShowCover;
    BackgroundFileName = fileOf(info.CharaInfo->BackgroundId);
  }
}

void HomeBackgroundView::Initialize(const HomeBackgroundModel& model) {
  coverObject->SetActive(model.IsShowCover);
  // Shown only with the cover and only behind an idol, not with an illustration.
  holoConObject->SetActive(model.IsShowCover && !model.IsShowIllust);
  if (model.IsShowIllust) commonBackgroundView->softness = 0;      // nobody stands before it
}

Task<> HomeBackgroundView::SetBackgroundImageAsync(HomeBackgroundModel model) {
  co_await commonBackgroundView->RenderAsync(model.BackgroundFileName, 1, false);
}

Task<> HomeBackgroundPresenter::InitializeAsync(std::optional<ovo::Home::BackgroundInfoModel> info) {
  if (!info) co_return;
  HomeBackgroundModel model(*info);
  backgroundView->Initialize(model);
  co_await backgroundView->SetBackgroundImageAsync(model);
}

DEFINE_COMPONENT(HomeBackgroundView)
DEFINE_COMPONENT(HomeBackgroundPresenter)
