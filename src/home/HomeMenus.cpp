/*
 * Puts on the buttons of the lower, side and upper menus what is new behind them, read from one
 * HomeModel. A lookup by type yields a badge or null, and the button view turns that into a mark,
 * a number or nothing. The lower menu has to be awaited because its episode picture is loaded
 * first, while the other two are filled at once. The upper menu also opens the submenu popup and
 * passes on what it reports through streams of its own.
 */
#include "HomeMenus.h"
#include "HomeRootPresenter.h"
#include "HomeSubMenuPopup.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/pages/WebView.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/skin/Badge.h"

using ovo::Home::HomeModel;

void NotifyBadgeIcon::OnCreate() {
  RenderMark(false);
  if (amountObject) amountObject->SetActive(false);
}

void NotifyBadgeIcon::RenderAmount(int32_t amount) {
  if (amountText) ShowInBadge(*amountText, amount);
}

void GachaBadge::Initialize(const GachaBadgeModel& model) {
  // Place i stands for type i + 1, so type 1 lights badges[0] and type 3 lights badges[2]. Type 0,
  // a negative one or one past the end of the list lights none.
  for (size_t i = 0; i < badges.size(); ++i) badges[i]->SetActive(model.IsShowImage() && static_cast<size_t>(model.Type) == i + 1);
  badgeText->SetText(model.IsShowParam() ? MessageManager::GetMessage(MessageID::GachaFreeCount, model.Param) : std::string());
}

Task<> EpisodeBadge::InitializeAsync(EpisodeBadgeModel model) {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(model.Image);
  image->SetTexture(texture);
  image->SetNativeSize();
  // A missing style equals neither value, so both effects stay off.
  hoverTween->SetEnabled(model.Style == static_cast<int64_t>(Style::Hover));
  glitter->SetActive(model.Style == static_cast<int64_t>(Style::Glitter));
  // Shown last, with the picture in place; the lower menu hides the badge before it waits for
  // this.
  Host().SetActive(true);
}

void HomeMenuButtonView::Render(const NotifyBadgeModel* badge) {
  if (notifyObj) notifyObj->SetActive(badge);
  if (!notifyBadgeIcon) return;
  // Null gives no mark and amount 0, Amount 0 gives the mark, and Amount 5 gives no mark and the
  // number 5.
  notifyBadgeIcon->RenderMark(badge && badge->IsMark());
  notifyBadgeIcon->RenderAmount(badge ? badge->Amount : 0);
}

Stream<> HomeMenuButtonView::OnClick() { return button->Clicked(); }

Task<> HomeLowerMenuPresenter::InitializeAsync(const HomeModel& model) {
  idolButtonView->Render(model.Badge(BadgeIconType::Idol));
  shopButtonView->Render(model.Badge(BadgeIconType::Shop));
  liveStageButtonView->Render(model.Badge(BadgeIconType::LiveStage));
  gachaBadge->Host().SetActive(model.GachaBadge.has_value());
  // This badge takes the place of the plain one, so the button view is rendered only without it;
  // the episode button below works likewise.
  if (model.GachaBadge) gachaBadge->Initialize(*model.GachaBadge);
  else gachaButtonView->Render(model.Badge(BadgeIconType::Gacha));
  episodeBadge->Host().SetActive(false);
  if (!model.EpisodeBadge) episodeButtonView->Render(model.Badge(BadgeIconType::Episode));
  else co_await episodeBadge->InitializeAsync(*model.EpisodeBadge);
}

void HomeSideMenuPresenter::Initialize(const HomeModel& model) {
  infoButtonView->Render(model.Badge(BadgeIconType::News));
  presentButtonView->Render(model.Badge(BadgeIconType::Present));
  missionButtonView->Render(model.Badge(BadgeIconType::Mission));
  presentBoxFullObject->SetActive(model.IsPresentBoxFull());
  infoButtonView->OnClick().Subscribe(*this, [this] {
    AttributionUseCase::SendMyPage("Info");
    infoButtonView->Render(nullptr);             // it is being read
    WebViewOpener::Open(WebViewID::News);
  });
}

bool HomeUpperMenuPresenter::IsShowNotifyMark(const HomeModel& model) {
  using enum BadgeIconType;
  for (auto type : {Friend, PlayerInfo, NewInfo, DressShop, BattleStage})
    if (model.Badge(type)) return true;
  return false;
}

void HomeUpperMenuPresenter::Initialize(const HomeModel& model) {
  // The click handler keeps this copy for every opening of the popup: an entry erased once news is
  // read stays erased, and the caller's model is not touched.
  auto kept = std::make_shared<HomeModel>(model);
  RenderMark(*kept);
  subPopupButtonView->OnClick().Subscribe(*this, [this, kept] { Forget(ShowSubMenuPopupAsync(kept)); });
}

void HomeUpperMenuPresenter::RenderMark(const HomeModel& model) {
  // Its amount is 0 by default, which stands for a mark without a number.
  NotifyBadgeModel mark;
  subPopupButtonView->Render(IsShowNotifyMark(model) ? &mark : nullptr);
}

Task<> HomeUpperMenuPresenter::ShowSubMenuPopupAsync(std::shared_ptr<HomeModel> model) {
  auto popup = co_await PopupCreator::CreatePopupAsync<HomeSubMenuPopup>(ovo::Home::PopupParent());
  if (!co_await popup->InitializeAsync(*model)) {
    popup->Discard();
    co_return;
  }
  popup->OnShowUpdateInfo().Subscribe(*popup, [this] { onShowUpdateInfo.Publish(); });
  popup->OnUpdateUserStatus().Subscribe(*popup, [this] { onUpdateUserStatus.Publish(); });
  popup->OnReadNews().Subscribe(*popup, [this, model] {
    // The button loses its mark only if none of the other four types has an entry.
    model->NotifyBadgeModelMap.erase(BadgeIconType::NewInfo);
    RenderMark(*model);
  });
  co_await popup->ShowAsync();
  co_await popup->PlayIfCanBattleStageUnlockAsync();
}

DEFINE_COMPONENT(NotifyBadgeIcon)
DEFINE_COMPONENT(GachaBadge)
DEFINE_COMPONENT(EpisodeBadge)
DEFINE_COMPONENT(HomeMenuButtonView)
DEFINE_COMPONENT(HomeLowerMenuPresenter)
DEFINE_COMPONENT(HomeSideMenuPresenter)
DEFINE_COMPONENT(HomeUpperMenuPresenter)
