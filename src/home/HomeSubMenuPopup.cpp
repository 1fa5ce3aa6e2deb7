/*
 * Turns the buttons of the menu popup into destinations. InitializeAsync sets the badges and sends
 * each tap into the subject chosen, whose throttled stream calls Choose; that loads a scene, opens
 * a page or popup, or publishes to whoever listens to this popup. Tasks started from Choose are
 * not awaited, so the callback given to the coin popup checks whether this popup still exists.
 */
#include "HomeSubMenuPopup.h"
#include "Hooks.h"
#include "device/checkin/GeolocationManager.h"
#include "device/options/OptionManager.h"
#include "device/pages/WebView.h"
#include "notices/NewInformationPopup.h"
#include "foundation/SceneManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace {

// None stands for an entry without a badge; the caller tests for it before asking the model.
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

// The parameter is held by value while the question stands open, and goes unused when the answer
// is no.
Task<> ReturnToTitleAsync(SceneParameter parameter) {
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::BackToTitleConfirm)))
    SceneManager::Instance().LoadTitleScene(parameter);
}

}

Task<bool> HomeSubMenuPopup::InitializeAsync(const ovo::Home::HomeModel& model) {
  // Kept for Choose, which has no model at hand when Coin is tapped.
  isSaleCoin = model.Badge(BadgeIconType::SaleCoin);
  for (auto& [type, view] : menuButtonViews) {
    NotifyBadgeModel mark;
    auto badge = BadgeOf(type);
    view->Render(badge != BadgeIconType::None && model.Badge(badge) ? &mark : nullptr);
    view->OnClick().Subscribe(*this, [this, type = type] { chosen.Publish(type); });
  }
  // One throttle over the common subject, not one for each button, so that taps on different
  // buttons in quick succession are held back together.
  chosen.AsStream().ThrottleFrame().Subscribe(*this, [this](HomeSubMenuType type) { Choose(type); });

  // Without the locked button there is no state to read, and the answer is true.
  co_return !battleStageLockedButton || co_await battleStageLockedButton->InitializeAsync();
}

Task<> HomeSubMenuPopup::PlayIfCanBattleStageUnlockAsync() {
  if (battleStageLockedButton) co_await battleStageLockedButton->PlayIfCanAsync(false);
}

void HomeSubMenuPopup::Discard() { baseView->Host().Destroy(); }

void HomeSubMenuPopup::Choose(HomeSubMenuType type) {
  auto& scenes = SceneManager::Instance();
  auto changed = [popup = Ref<HomeSubMenuPopup>(this)] {
    if (popup) popup->onUpdateUserStatus.Publish();
  };
  switch (type) {
    case HomeSubMenuType::PlayerInfo: return scenes.LoadScene(Scene::PlayerInfo);
    case HomeSubMenuType::Friend: return scenes.LoadScene(Scene::Friend, Hooks::friendParameter(Hooks::FriendPage::Friend));
    case HomeSubMenuType::BattleStage: return scenes.LoadScene(Scene::BattleStageSelect);
    case HomeSubMenuType::Option: return scenes.LoadScene(Scene::Option, std::make_shared<OptionLoadParameter>());
    case HomeSubMenuType::Item: return scenes.LoadScene(Scene::Item);
    case HomeSubMenuType::CostumeShop: return scenes.LoadScene(Scene::DressShop);
    case HomeSubMenuType::Costume: return scenes.LoadScene(Scene::Dress);
    case HomeSubMenuType::Coin: return Forget(Hooks::showCoinDetail(isSaleCoin, changed));
    case HomeSubMenuType::NewInfo:
      // The mark goes and onReadNews is published as soon as the news is opened, not when it is
      // closed.
      menuButtonViews[type]->Render(nullptr);
      onReadNews.Publish();
      return Forget(NewInformationPopup::OpenAsync());
    // Asks the same question as ReturnTitle; only the parameter for the title scene differs.
    case HomeSubMenuType::CacheClear: return Forget(ReturnToTitleAsync(std::make_shared<TitleLoadParameter>(true)));
    case HomeSubMenuType::Inherit: return WebViewOpener::Open(WebViewID::Inherit);
    case HomeSubMenuType::GeoLocation: return Forget(CheckInAsync());
    case HomeSubMenuType::Credit:
      // Without credit.txt the tap does nothing.
      if (ResourceManager::Instance().FileExists("credit.txt")) scenes.LoadScene(Scene::Credit);
      return;
    case HomeSubMenuType::UpdateInfo: return onShowUpdateInfo.Publish();
    case HomeSubMenuType::Help: return WebViewOpener::Open(WebViewID::Help);
    case HomeSubMenuType::Contact: return WebViewOpener::Open(WebViewID::Contact);
    case HomeSubMenuType::Homepage: return ExternalUrlOpener::OpenExternalUrl(ExternalUrl::OfficialWebsite);
    case HomeSubMenuType::Twitter: return ExternalUrlOpener::OpenExternalUrl(ExternalUrl::OfficialTwitter);
    case HomeSubMenuType::ReturnTitle: return Forget(ReturnToTitleAsync({}));
  }
}

Task<> HomeSubMenuPopup::CheckInAsync() {
  // A check-in that returns false publishes nothing, so the listeners do not refresh the status.
  if (co_await GeolocationManager::BeginAsync()) onUpdateUserStatus.Publish();
}

DEFINE_COMPONENT(HomeSubMenuPopup)
