#pragma once
// Knows every panel of the home screen: builds them out of sight, lets them come in, and then shows what waits for the player,
// one thing after another.
#include "HomeAnimations.h"
#include "HomeBackground.h"
#include "HomeBanners.h"
#include "HomeIdol.h"
#include "HomeMenus.h"
#include "HomeStatus.h"
#include "notices/HomeQuestionnaire.h"

namespace ovo::Home {

Ref<Object> PopupParent();                      // popups over the home screen wear its colour
// Ends at once, unless another scene is on its way: then whoever waits ends with the home screen, or goes on where that scene fails.
Task<> StayAtHomeAsync();

class HomeRootPresenter : public Engine::Component {
  DECLARE_COMPONENT(HomeRootPresenter, Component)
public:
  FIELD(lowerMenuPresenter, Ref<HomeLowerMenuPresenter>);
  FIELD(sideMenuPresenter, Ref<HomeSideMenuPresenter>);
  FIELD(upperMenuPresenter, Ref<HomeUpperMenuPresenter>);
private:
  FIELD(bannerPresenter, Ref<HomeBannerPresenter>);
  FIELD(eventPresenter, Ref<HomeEventPresenter>);
  FIELD(statusPresenter, Ref<HomeStatusPresenter>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(liveSkipPresenter, Ref<HomeLiveSkipPresenter>);
  FIELD(beginnerMissionPresenter, Ref<HomeBeginnerMissionPresenter>);
  FIELD(backgroundPresenter, Ref<HomeBackgroundPresenter>);
  FIELD(characterPresenter, Ref<HomeCharacterPresenter>);
  FIELD(uiInAnimation, Ref<HomeUiInAnimation>);
  FIELD(moveUiAnimation, Ref<HomeUiMoveAnimation>);
  FIELD(questionnairePresenter, Ref<HomeQuestionnairePresenter>);
  FIELD(giftHall, Ref<Object>);
  FIELD(giftHallButtonBanner, Ref<RawImage>);
  FIELD(giftHallButton, Ref<Button>);
  RECORD_END
public:
  Task<> InitializeAsync(std::shared_ptr<const HomeModel> model);
  Task<> StartAsync();                          // once the scene is in view

private:
  Task<> SetGiftHallAsync();
  void SetSubscribe();
  Task<> CheckForceInfoAsync();
  std::shared_ptr<const HomeModel> homeModel;
};

}
