/*
 * Builds a banner strip from small parts: nodes with a picture and the time left, dots that show
 * the place in the strip, and a view that owns the stream of taps. A node lights and darkens its
 * own dot in Pickup() and RemovePickup(), so the view has no part in it once the strip is built.
 * The two presenters use the same view and differ in what they put in and where a tap leads.
 */
#pragma once
// Pictures that turn by themselves: what is going on, and the events that run. Each leads somewhere.
#include "HomeModel.h"
#include "engine/scene/text/Text.h"
#include "foundation/Timers.h"

// One of the dots below.
class HomeBannerCarouselPager : public Component {
  DECLARE_COMPONENT(HomeBannerCarouselPager, Component)
  FIELD(pickupMark, Ref<Object>);
  RECORD_END
public:
  void SetSprite(bool isPickuped) { pickupMark->SetActive(isPickuped); }
};

class HomeBannerCarouselNode : public CarouselNode {
  DECLARE_COMPONENT(HomeBannerCarouselNode, CarouselNode)
  FIELD(bannerImage, Ref<RawImage>);
  FIELD(remainingTimeView, Ref<Object>);
  FIELD(prefixText, Ref<Text>);
  FIELD(remainingTimeText, Ref<Text>);
  RECORD_END
public:
  void SetData(const BannerInfoModel& model, HomeBannerCarouselPager* pager);
  Stream<BannerInfoModel> OnTappedBanner();
  void Pickup() override {
    if (targetPager) targetPager->SetSprite(true);
  }
  void RemovePickup() override {
    if (targetPager) targetPager->SetSprite(false);
  }

private:
  void SetRemainingTime(int64_t seconds);
  // Empty until SetData(); OnTappedBanner() hands out a copy of it.
  std::optional<BannerInfoModel> targetModel;
  // Null for a banner that stands alone, hence the checks above. Nodes that repeat a banner point
  // to the same dot.
  Ref<HomeBannerCarouselPager> targetPager;
  // Made only for a banner with an end. Its callback refers to this node, so the node owns it.
  std::unique_ptr<EndTimeTimer> endTimeTimer;
};

// Two banners stand there twice, so that the strip can turn without end.
struct HomeBannerModel {
  // The first counts nodes in the strip, the second different banners.
  static constexpr size_t CarouselCountMin = 3, ScrollCountMin = 2;
  explicit HomeBannerModel(const std::vector<BannerInfoModel>& banners);
  std::vector<BannerInfoModel> BannerViewInfoList;
  // The number of different banners, and so of dots. After the repetition BannerViewInfoList is
  // longer: 4 entries for 2 pages.
  size_t TotalPageCount;
  bool CanScroll() const { return TotalPageCount >= ScrollCountMin; }
};

class HomeBannerView : public Component {
  DECLARE_COMPONENT(HomeBannerView, Component)
  FIELD(carousel, Ref<Carousel>);
  FIELD(nodeBase, Ref<HomeBannerCarouselNode>);
  FIELD(pagerBase, Ref<HomeBannerCarouselPager>);
  RECORD_END
public:
  void Initialize(const HomeBannerModel& model);     // hidden without banners
  // One stream for all nodes, so a subscriber need not know how many there are or when they are
  // made.
  Stream<BannerInfoModel> OnClickAnyBannerButton() { return tapped; }

private:
  HomeBannerCarouselNode& AddNode(const BannerInfoModel& model, HomeBannerCarouselPager* pager);
  Subject<BannerInfoModel> tapped;
};

class HomeBannerPresenter : public Component {
  DECLARE_COMPONENT(HomeBannerPresenter, Component)
  FIELD(view, Ref<HomeBannerView>);
  RECORD_END
public:
  // Each call adds nodes and a subscription, so it should run once for each presenter.
  void Initialize(const ovo::Home::HomeModel& model);
};

class HomeEventPresenter : public Component {
  DECLARE_COMPONENT(HomeEventPresenter, Component)
  FIELD(view, Ref<HomeBannerView>);
  FIELD(raidRequest, Ref<Object>);                   // somebody asks for help against a boss
  FIELD(raidRequestButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const ovo::Home::HomeModel& model);
};
