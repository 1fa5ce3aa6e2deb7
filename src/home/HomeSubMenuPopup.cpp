#include "HomeSubMenuPopup.h"
#include "HomeServices.h"
#include "notices/NewInformationPopup.h"
#include "foundation/SceneManager.h"
#include "foundation/Services.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace {

BadgeIconType BadgeOf(HomeSubMenuType type) {
  switch (type) {
    case HomeSubMenuType::PlayerInfo: return BadgeIconType::PlayerInfo;
    case HomeSubMenuType::Friend: return BadgeIconType::Friend;
    case HomeSubMenuType::BattleStage: return BadgeIconType::BattleStage;
    case HomeSubMenuType::CostumeShop: return BadgeIconType::DressShop;
    case HomeSubMenuType::Coin: return BadgeIconType::SaleCoin;
    case HomeSubMenuType::NewInfo: return BadgeIconType::NewInfo;
    default: return BadgeIconType::None;
  }
}

Task<> ReturnToTitleAsync(SceneParameter parameter) {
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::BackToTitleConfirm)))
    SceneManager::Instance().LoadTitleScene(parameter);
}

}

Task<bool> HomeSubMenuPopup::InitializeAsync(const ovo::Home::HomeModel& model) {
  isSaleCoin = model.Badge(BadgeIconType::SaleCoin);
  for (auto& [type, view] : menuButtonViews) {
    NotifyBadgeModel mark;
    view->Render(model.Badge(BadgeOf(type)) ? &mark : nullptr);
    view->OnClick().Subscribe(*this, [this, type = type] { chosen.Publish(type); });
  }
  chosen.AsStream().ThrottleFrame().Subscribe(*this, [this](HomeSubMenuType type) { Choose(type); });

  if (!battleStageLockedButton) co_return true;
  auto& stage = HomeServices::Get().battleStage;
  if (stage.refresh && !co_await stage.refresh()) co_return false;
  co_await battleStageLockedButton->InitializeAsync(
    SaveKey::ShowedBattleOpen, [] { return HomeServices::Get().battleStage.isOpen(); },
    [] {
      if (auto& explain = HomeServices::Get().battleStage.explain) explain();
      else ovo::Home::SayNotOpenYet();
    },
    ClearMessageType::BattleOpen);
  co_return true;
}

Task<> HomeSubMenuPopup::PlayIfCanBattleStageUnlockAsync() {
  if (battleStageLockedButton) co_await battleStageLockedButton->PlayIfCanAsync(false);
}

void HomeSubMenuPopup::Discard() { baseView->Host().Destroy(); }

void HomeSubMenuPopup::Choose(HomeSubMenuType type) {
  auto& scenes = SceneManager::Instance();
  auto& services = HomeServices::Get();
  auto changed = [popup = Ref<HomeSubMenuPopup>(this)] {
    if (popup) popup->onUpdateUserStatus.Publish();
  };
  switch (type) {
    case HomeSubMenuType::PlayerInfo: return scenes.LoadScene(Scene::PlayerInfo);
    case HomeSubMenuType::Friend: return scenes.LoadScene(Scene::Friend, services.friendParameter(HomeServices::FriendPage::Friend));
    case HomeSubMenuType::BattleStage: return scenes.LoadScene(Scene::BattleStageSelect);
    case HomeSubMenuType::Option: return scenes.LoadScene(Scene::Option, services.optionParameter());
    case HomeSubMenuType::Item: return scenes.LoadScene(Scene::Item);
    case HomeSubMenuType::CostumeShop: return scenes.LoadScene(Scene::DressShop);
    case HomeSubMenuType::Costume: return scenes.LoadScene(Scene::Dress);
    case HomeSubMenuType::Coin: return ovo::Home::Open(services.showCoinDetail, isSaleCoin, changed);
    case HomeSubMenuType::NewInfo: return Forget(NewInformationPopup::OpenAsync());
    case HomeSubMenuType::CacheClear: return Forget(ReturnToTitleAsync(services.cacheClearParameter()));
    case HomeSubMenuType::Inherit: return ovo::Home::OpenPage(WebPage::Inherit);
    case HomeSubMenuType::GeoLocation: return Forget(CheckInAsync());
    case HomeSubMenuType::Credit:
      if (ResourceManager::Instance().FileExists("credit.txt")) scenes.LoadScene(Scene::Credit);
      return;
    case HomeSubMenuType::UpdateInfo: return onShowUpdateInfo.Publish();
    case HomeSubMenuType::Help: return ovo::Home::OpenPage(WebPage::Help);
    case HomeSubMenuType::Contact: return ovo::Home::OpenPage(WebPage::Contact);
    case HomeSubMenuType::Homepage: return services.openOutside(HomeServices::Outside::Website);
    case HomeSubMenuType::Twitter: return services.openOutside(HomeServices::Outside::Account);
    case HomeSubMenuType::ReturnTitle: return Forget(ReturnToTitleAsync({}));
  }
}

Task<> HomeSubMenuPopup::CheckInAsync() {
  auto& checkIn = HomeServices::Get().checkIn;
  if (!checkIn) ovo::Home::SayNotOpenYet();
  else if (co_await checkIn()) onUpdateUserStatus.Publish();
}

DEFINE_COMPONENT(HomeSubMenuPopup)
