/*
 * Fills a strip with banners and keeps the large view in step with the picked one. InitializeAsync
 * clones a node for each model; a later pickup runs from the node through ShowPicked to the large
 * view and on to the carousel's listeners. A repeating timer renews the time texts, and nodes
 * whose term is over report it along a similar path.
 */
#include "BannerCarousel.h"
#include "foundation/Hooks.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/StringExtension.h"

std::optional<int64_t> BannerCarouselModel::RemainingTime() const {
  if (!EndTime) return {};
  return *EndTime - Orrery::Common::Utility::GetUnixTime();
}

// ---- one banner

Task<> BannerCarouselView::RenderAsync(BannerCarouselModelRef model) {
  // Each call takes a new number. A texture that arrives after a later call has begun no longer
  // matches and is dropped, so a slow load can't cover a newer banner.
  int render = ++renders;
  endTimeText->Host().SetActive(model->EndTime.has_value());
  if (always) always->SetActive(!model->EndTime);
  SetShowsNewIcon(model->ShowsNewIcon());
  recommendBadge->SetActive(model->GachaBadge == GachaBadgeType::Recommend);
  freeBadge->SetActive(model->GachaBadge == GachaBadgeType::Free);
  auto texture = co_await Hooks::loadTexture(model->BannerImageName, {});
  if (render == renders) bannerImage->SetTexture(std::move(texture));
}

void BannerCarouselView::UpdateTimerText(int64_t endTime, int64_t remainingTime) {
  // Below one day a countdown is shown, from there on the end date: 86399 still counts down, 86400
  // gives the date. A passed end stays at zero.
  int64_t seconds = std::max<int64_t>(0, remainingTime);
  endTimeText->SetText(seconds < 86400
      ? TimeUtility::SecondsToTimeString(seconds, StringExtension::SetColor("残り{0:D2}:{1:D2}:{2:D2}", OneDayLeftColor))
      : TimeUtility::UnixTimeToDateString(endTime, DateFormatType::WithoutYearAndSeconds, {.isLimit = true}));
}

void BannerCarouselNode::SetData(BannerCarouselModelRef model) {
  bannerModel = std::move(model);
  UpdateTimer();
  Forget(bannerView->RenderAsync(bannerModel));
}

void BannerCarouselNode::UpdateTimer() {
  auto remaining = bannerModel->RemainingTime();
  if (!remaining) return;
  bannerView->UpdateTimerText(*bannerModel->EndTime, *remaining);
  // Zero left is not yet over. The end is published anew at every update, so a listener that
  // subscribes late still hears of it.
  if (*remaining < 0) onElapsedTerm.Publish(bannerModel);
}

// ---- all of them

Task<> BannerCarousel::InitializeAsync(std::vector<BannerCarouselModelRef> models, int64_t initialBannerId) {
  if (models.empty()) co_return;
  banners.clear();
  std::vector<CarouselNode*> made;
  int pickupIndex = 0;
  for (auto& model : models) {
    auto object = nodeBase->Host().Clone(&Host());
    auto node = object->Get<BannerCarouselNode>();
    node->SetData(model);
    object->SetActive(true);
    node->OnElapsedTerm().Subscribe(*node, [this](auto& elapsed) { onElapsedTerm.Publish(elapsed); });
    // The second condition lets the first of several equal ids win; an unknown id leaves index 0.
    if (model->Id == initialBannerId && models[pickupIndex]->Id != initialBannerId) pickupIndex = static_cast<int>(made.size());
    banners.push_back(node);
    made.push_back(node);
  }
  nodeBase->Host().SetActive(false);
  Initialize(made, pickupIndex, false, MoveDir::None);
  if (dummyNodeUnder) dummyNodeUnder->MoveLast();

  picked = models[pickupIndex];
  // Subscribed only after Initialize, which already calls Pickup on the first node: the first
  // banner is set by hand above and not reported to OnPickup.
  for (auto& node : banners) node->OnPickup().Subscribe(*node, [this](auto& model) { ShowPicked(model); });
  co_await pickupedBannerView->RenderAsync(picked);
  UpdateTimers();
  timer = Interval(1).Subscribe([this] { UpdateTimers(); });
  carouselParentObject->SetActive(true);
}

void BannerCarousel::ShowPicked(BannerCarouselModelRef model) {
  picked = std::move(model);
  Forget(pickupedBannerView->RenderAsync(picked));
  UpdateTimers();
  onPickup.Publish(picked);
}

void BannerCarousel::UpdateTimers() {
  for (auto& node : banners)
    if (node) node->UpdateTimer();
  if (auto remaining = picked->RemainingTime()) pickupedBannerView->UpdateTimerText(*picked->EndTime, *remaining);
}

void BannerCarousel::UpdateBannerView(const BannerCarouselModel& model) {
  for (auto& node : banners)
    if (node && node->BannerId() == model.Id) node->UpdateView();
  if (picked && picked->Id == model.Id) pickupedBannerView->SetShowsNewIcon(model.ShowsNewIcon());
}

void BannerCarousel::ChangePickup(CarouselNode& next) {
  // The base goes first, so that PickupIndex is the new one. It returns early for an unchanged
  // pickup, yet the arrows are still set, which the first placement relies on.
  Carousel::ChangePickup(next);
  upArrowImage->SetEnabled(PickupIndex() > 0);
  downArrowImage->SetEnabled(PickupIndex() < static_cast<int>(banners.size()) - 1);
}

DEFINE_COMPONENT(BannerCarouselView)
DEFINE_COMPONENT(BannerCarouselNode)
DEFINE_COMPONENT(BannerCarousel)
