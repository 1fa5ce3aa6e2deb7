/*
 * Fills the two banner strips of the home screen and leads each tap to its goal. HomeBannerModel
 * settles how many pages and nodes there are, and HomeBannerView clones the nodes and dots from
 * their templates. Each node passes its taps into the view's one stream, to which the presenter of
 * that strip subscribes. The general strip chooses the goal by the kind of banner, while the event
 * strip first drops events that have no screen and also looks after the raid request.
 */
#include "HomeBanners.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "Hooks.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/pages/WebView.h"
#include "events/core/EventDataStore.h"
#include "storage/resources/ResourceManager.h"

void HomeBannerCarouselNode::SetData(const BannerInfoModel& model, HomeBannerCarouselPager* pager) {
  targetModel = model;
  targetPager = pager;
  if (model.IsEvent()) Host().name = NameOf(model.EventType);
  Host().SetActive(true);
  remainingTimeView->SetActive(model.EndTime.has_value());
  if (model.EndTime) {
    endTimeTimer = std::make_unique<EndTimeTimer>(*model.EndTime, [this](int64_t seconds) { SetRemainingTime(seconds); });
    endTimeTimer->StartTimer();
  }
  ResourceManager::Instance().LoadTexture(*bannerImage, model.ImagePath);
}

void HomeBannerCarouselNode::SetRemainingTime(int64_t seconds) {
  prefixText->SetText(BannerInfoModel::GetRemainingTimePrefixText(seconds));
  remainingTimeText->SetText(BannerInfoModel::GetRemainingTimeText(seconds));
}

Stream<BannerInfoModel> HomeBannerCarouselNode::OnTappedBanner() {
  // The model is read at the moment of the tap, so SetData() must have been called by then.
  return Button->Clicked().Select([this] { return *targetModel; });
}

HomeBannerModel::HomeBannerModel(const std::vector<BannerInfoModel>& banners)
  : BannerViewInfoList(banners), TotalPageCount(banners.size()) {
  // Two banners become four in one round, as 2 is below 3 and 4 is not. Three or more stay as they
  // are, and a single one is not repeated because it does not scroll.
  while (CanScroll() && BannerViewInfoList.size() < CarouselCountMin) {
    // The copy is needed because a vector must not be given a range of itself to insert.
    auto once = BannerViewInfoList;
    BannerViewInfoList.insert(BannerViewInfoList.end(), once.begin(), once.end());
  }
}

HomeBannerCarouselNode& HomeBannerView::AddNode(const BannerInfoModel& model, HomeBannerCarouselPager* pager) {
  auto node = nodeBase->Host().Clone(&carousel->Host())->Get<HomeBannerCarouselNode>();
  node->SetData(model, pager);
  node->OnTappedBanner().Subscribe(*node, [this](auto& banner) { tapped.Publish(banner); });
  return *node;
}

void HomeBannerView::Initialize(const HomeBannerModel& model) {
  Host().SetActive(model.TotalPageCount > 0);
  carousel->SetEnabled(model.CanScroll());
  if (!model.TotalPageCount) return;
  // A single banner needs no carousel: the template dot itself is shown lit, and the node gets no
  // dot, so that its Pickup() changes nothing.
  if (!model.CanScroll()) {
    pagerBase->Host().SetActive(true);
    pagerBase->SetSprite(true);
    AddNode(model.BannerViewInfoList.front(), nullptr).Pickup();
    return;
  }
  std::vector<HomeBannerCarouselPager*> pagers;
  // One dot for each different banner, not for each node.
  for (size_t i = 0; i < model.TotalPageCount; ++i) {
    auto dot = pagerBase->Host().Clone(pagerBase->Host().Parent());
    dot->name = "pager" + std::to_string(i);
    dot->SetActive(true);
    pagers.push_back(dot->Get<HomeBannerCarouselPager>());
    pagers.back()->SetSprite(false);
  }
  std::vector<CarouselNode*> nodes;
  // Repeated banners share a dot: with two banners and four nodes, nodes 0 and 2 get dot 0, and
  // nodes 1 and 3 get dot 1.
  for (size_t i = 0; i < model.BannerViewInfoList.size(); ++i)
    nodes.push_back(&AddNode(model.BannerViewInfoList[i], pagers[i % pagers.size()]));
  carousel->Initialize(nodes, 0, true, Carousel::MoveDir::Right);
}

static void OpenEvent(const BannerInfoModel& banner) {
  SceneManager::Instance().LoadScene(OpenEventTypeExtension::GetEventTopScene(banner.EventType),
    OpenEventTypeExtension::GetEventTopLoadParameter(banner.EventType, banner.EventId.value_or(0), false));
}

static void OpenBanner(const BannerInfoModel& banner) {
  // The first kind that fits decides, and a banner that fits none of them does nothing when
  // tapped.
  if (banner.IsCampaign()) Forget(Hooks::showCampaign(*banner.CampaignId));
  else if (banner.IsMoveScene()) ServerCallbackAnalyzer::LoadScene(banner.SceneName);
  else if (banner.IsWebView()) {
    AttributionUseCase::SendWebViewPage(banner.WebViewUrl);
    WebViewOpener::Open(banner.WebViewUrl, "");
  } else if (banner.IsEvent()) OpenEvent(banner);
}

void HomeBannerPresenter::Initialize(const ovo::Home::HomeModel& model) {
  view->Initialize(HomeBannerModel(model.BannerList));
  view->OnClickAnyBannerButton().ThrottleFrame().Subscribe(*this, OpenBanner);
}

// An event may be newer than this version of the game, which has no screen for it then.
static std::vector<BannerInfoModel> EventsWithScreens(std::vector<BannerInfoModel> banners) {
  // Banners that are not events stay. An event goes when the layouts have no scene with the name
  // of its top screen.
  std::erase_if(banners, [](auto& banner) {
    return banner.IsEvent() && !Layouts::HasScene(NameOf(OpenEventTypeExtension::GetEventTopScene(banner.EventType)));
  });
  return banners;
}

void HomeEventPresenter::Initialize(const ovo::Home::HomeModel& model) {
  view->Initialize(HomeBannerModel(EventsWithScreens(model.EventBannerInfoList)));
  view->OnClickAnyBannerButton().Subscribe(*this, [](const BannerInfoModel& banner) {
    // Counted for each tap, even when the event type is None and the tap leads nowhere.
    AttributionUseCase::SendMyPage("Event");
    if (banner.EventType != OpenEventType::None) OpenEvent(banner);
  });
  raidRequest->SetActive(model.IsExistsRaidRequest);
  // The callback keeps its own copy of the list, since the model is only a reference that may be
  // gone when the button is tapped. It is the full list, not the one filtered for the view.
  raidRequestButton->Clicked().Subscribe(*this, [events = model.EventBannerInfoList] {
    auto raid = std::ranges::find(events, OpenEventType::Raid, &BannerInfoModel::EventType);
    // The first raid in the list is taken. Without one the tap does nothing, and a raid without an
    // id is passed on as 0.
    if (raid != events.end()) SceneManager::Instance().LoadScene(Scene::RaidBossList, Hooks::raidHelpParameter(raid->EventId.value_or(0)));
  });
}

DEFINE_COMPONENT(HomeBannerCarouselPager)
DEFINE_COMPONENT(HomeBannerCarouselNode)
DEFINE_COMPONENT(HomeBannerView)
DEFINE_COMPONENT(HomeBannerPresenter)
DEFINE_COMPONENT(HomeEventPresenter)
