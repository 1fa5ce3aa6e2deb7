/*
 * Declares the banner model, its view, the node that ties the two together, and the carousel over
 * the nodes. Models are shared: a node, the carousel and its listeners hold the same object, so a
 * changed new-icon flag needs only UpdateBannerView to be seen. Events run from node to carousel,
 * and OnDestroy completes the streams on both levels.
 */
#pragma once
// Banners one above the other, the picked one large beside them. Shops and gachas derive their own models.
//
//   co_await banners->InitializeAsync(models, lastShownId);
//   banners->OnElapsedTerm().Subscribe(*this, [this] { Reload(); });
#include "Carousel.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"

ENUMERATION(GachaBadgeType, int32_t, None = 0, Free = 1, Recommend = 2)

class BannerCarouselModel {
public:
  virtual ~BannerCarouselModel() = default;
  int64_t Id = 0;
  std::string BannerImageName;
  std::optional<int64_t> EndTime;                      // unix seconds
  GachaBadgeType GachaBadge = GachaBadgeType::None;
  const ReactiveValue<bool>& ShowsNewIcon() const { return showsNewIcon; }
  // Empty without an end; negative once the end has passed.
  std::optional<int64_t> RemainingTime() const;

protected:
  ReactiveValue<bool> showsNewIcon = false;
};
using BannerCarouselModelRef = std::shared_ptr<BannerCarouselModel>;

class BannerCarouselView : public Component {
  DECLARE_COMPONENT(BannerCarouselView, Component)
  FIELD(bannerImage, Ref<RawImage>);
  FIELD(endTimeText, Ref<Text>);
  FIELD(always, OptionalRef<Object>);            // in its place where there is no end
  FIELD(newIcon, Ref<Object>);
  FIELD(freeBadge, Ref<Object>);
  FIELD(recommendBadge, Ref<Object>);
  RECORD_END
public:
  static constexpr std::string_view OneDayLeftColor = "#ff00c0";
  Task<> RenderAsync(BannerCarouselModelRef model);
  void SetShowsNewIcon(bool shows) { newIcon->SetActive(shows); }
  void UpdateTimerText(int64_t endTime, int64_t remainingTime);

private:
  // Number of the latest RenderAsync call, by which an older one knows that it is outdated.
  int renders = 0;
};

class BannerCarouselNode : public CarouselNode {
  DECLARE_COMPONENT(BannerCarouselNode, CarouselNode)
  FIELD(bannerView, Ref<BannerCarouselView>);
  RECORD_END
public:
  // Must come before BannerId, UpdateTimer and UpdateView, which read bannerModel.
  void SetData(BannerCarouselModelRef model);
  int64_t BannerId() const { return bannerModel->Id; }
  void UpdateTimer();
  void UpdateView() { bannerView->SetShowsNewIcon(bannerModel->ShowsNewIcon()); }
  // Called by Carousel for the initial node and at each change of pickup.
  void Pickup() override { onPickup.Publish(bannerModel); }
  Stream<BannerCarouselModelRef> OnPickup() { return onPickup; }
  Stream<BannerCarouselModelRef> OnElapsedTerm() { return onElapsedTerm; }
  void OnDestroy() override {
    onPickup.Complete();
    onElapsedTerm.Complete();
  }

private:
  Subject<BannerCarouselModelRef> onPickup, onElapsedTerm;
  BannerCarouselModelRef bannerModel;
};

class BannerCarousel : public Carousel {
  DECLARE_COMPONENT(BannerCarousel, Carousel)
  FIELD(carouselParentObject, Ref<Object>);            // shown when all is ready
  FIELD(nodeBase, Ref<BannerCarouselNode>);
  FIELD(dummyNodeUnder, OptionalRef<Object>);          // stays below the last banner
  FIELD(pickupedBannerView, Ref<BannerCarouselView>);
  FIELD(upArrowImage, Ref<Component>);
  FIELD(downArrowImage, Ref<Component>);
  RECORD_END
public:
  // An empty list changes nothing, and the parent object isn't shown by it.
  Task<> InitializeAsync(std::vector<BannerCarouselModelRef> bannerModels, int64_t initialBannerId);
  Stream<BannerCarouselModelRef> OnPickup() { return onPickup; }
  // The first banner whose time is up; then it ends.
  Stream<BannerCarouselModelRef> OnElapsedTerm() { return onElapsedTerm.AsStream().Take(1); }
  void UpdateBannerView(const BannerCarouselModel& model);
  void OnDestroy() override {
    onPickup.Complete();
    onElapsedTerm.Complete();
  }

protected:
  // Fades more slowly than the base's 0.85: after ten steps, a third of a second, about 43 percent
  // of the speed is left instead of 20.
  float Inertia() const override { return 0.92f; }
  void ChangePickup(CarouselNode& next) override;

private:
  void ShowPicked(BannerCarouselModelRef model);
  void UpdateTimers();
  std::vector<Ref<BannerCarouselNode>> banners;
  // Null until InitializeAsync has set it. The timer starts only afterwards, so UpdateTimers can
  // rely on it.
  BannerCarouselModelRef picked;
  Subject<BannerCarouselModelRef> onPickup, onElapsedTerm;
  Subscription timer;
};
