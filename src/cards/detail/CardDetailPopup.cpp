/*
 * Shows the page of a card, leafs through a list of them and carries out what the player does
 * there. ShowAndWaitHideAsync drops unknown cards, and SetCards then builds the model, wires the
 * buttons and draws. Actions change the model first, mostly through Changed, which also tells the
 * opener, and then call Redraw. SetViewAsync draws everything from the model, so panels keep no
 * choice of card or tab that it would have to ask for.
 */
#include "CardDetailPopup.h"
#include "BattleLeaderSkillSelectPopup.h"
#include "Hooks.h"
#include "PotentialGaugeDetailPopup.h"
#include "cards/CardRequests.h"
#include "cards/CharacterData.h"
#include "cards/CharacterMaster.h"
#include "device/Hooks.h"
#include "engine/anim/Tween.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/Sounds.h"
#include "idols/characters/CharacterDetailScene.h"
#include "net/ApiClient.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Friend.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Theme.h"

using Orrery::Network::ApiClient;

namespace Popup {

namespace CardDetail {

// ---- leafing

void CardDetailPopupAnimation::Judge(const PointerEvent& event, bool isScrolling) {
  auto way = Pointer::ToPixel(event.position, &Host()) - Pointer::ToPixel(event.press, &Host());
  // In a scrolled list, moving too far up or down also rules out a flick, so scrolling at a slant
  // doesn't turn the page. With the default threshold of 60, a press at x 200 released at 120
  // gives -80 and publishes true, the next card.
  if (std::abs(way.x) < xDragThreshold || (isScrolling && std::abs(way.y) > Pointer::DragThreshold())) return;
  OnFlick.Publish(way.x < 0);
}

Task<> CardDetailPopupAnimation::SlidePopupAsync(bool isLeftFlick, std::function<Task<>()> between) {
  // Held until the coroutine ends, so no second flick can start while the page is outside or
  // `between` is still at work.
  InputBlock block;
  float side = ScreenConst::MaxSlenderCanvasSize.x * (isLeftFlick ? 1 : -1);
  PlaySE(SE::Flick);
  co_await Tween::Anchored(Host(), {-side, 0}, flickDuration).SetEase(Ease::OutCirc);
  co_await between();
  // The page went out at -side and is put at +side unseen, so it comes in from the opposite edge
  // and both halves move the same way.
  Host().SetAnchoredPosition(Vec2{side, 0});
  co_await Tween::Anchored(Host(), {0, 0}, flickDuration).SetEase(Ease::OutCirc);
}

void CardDetailBackdrop::Show(const TextureRef& picture) {
  // The same picture again starts no fade. An empty one leaves the backdrop as it is but is
  // remembered, so the next picture counts as new.
  if (std::exchange(shown, picture) == picture || !picture) return;
  // The old texture has to be passed on before `now` gets the new one, or there would be nothing
  // to fade from.
  before->SetTexture(now->GetTexture());
  now->SetTexture(ovo::GaussianBlurTexture(picture, 150, 1, 8).BluredTexture());
  now->SetAlpha(0);
  Tween::KillAll(*now);
  Tween::Alpha(*now, 1, 0.4f);
}

}

// ---- opening

Task<> CardDetailPopup::ShowAndWaitHideAsync(Cards cards, int index, CardDetailOptions options) {
  Ref<CardDetailPopup> popup;
  {
    // Covers only the making of the popup; it must end with this scope, before the wait below, or
    // the page couldn't be used.
    InputBlock block;
    std::vector<int> places;                    // of those that are shown, in the opener's list
    // Places are noted before the unknown cards are erased, while the indices are still the
    // opener's.
    for (int i = 0; i < std::ssize(cards); ++i)
      if (cards[i].CardMaster) places.push_back(i);
    std::erase_if(cards, [](auto& card) { return !card.CardMaster; });
    if (cards.empty()) co_return;
    // If cards 1 and 2 of five are unknown, places is {0, 3, 4}: index 2 opens at 1, which is the
    // opener's card 3, and an index past the end opens the last card.
    auto first = std::min(std::ranges::lower_bound(places, index) - places.begin(), std::ssize(places) - 1);
    // The page counts only the cards shown, so a changed 1 is told to the opener as 3 in that
    // example.
    if (auto tell = options.OnChanged) options.OnChanged = [=](int changed) { tell(places[changed]); };
    popup = co_await PopupCreator::CreatePopupAsync<CardDetailPopup>();
    popup->SetCards(std::move(cards), static_cast<int>(first), std::move(options));
  }
  co_await popup->ShowAndWaitHidePopupAsync();
}

void CardDetailPopup::Open(CardIconList& list, int index, CardDetailOptions options) {
  Cards cards;
  for (auto& item : list.Displayed()) cards.emplace_back(item->UserCardData.UserCard, false);
  // The opener's own callback is moved into the new one, which first refreshes the icon and then
  // calls it. The list and its node are tested each time, as either may be missing by then.
  options.OnChanged = [list = Ref<CardIconList>(&list), tell = std::move(options.OnChanged)](int changed) {
    if (auto node = list ? list->FindNode(changed) : nullptr) node->UpdateData();
    if (tell) tell(changed);
  };
  Open(std::move(cards), index, std::move(options));
}

void CardDetailPopup::SetCards(Cards cards, int index, CardDetailOptions newOptions) {
  options = std::move(newOptions);
  // MakeButtons and Redraw both use the model, so it has to exist before them.
  model.emplace(std::move(cards), index, options.CannotMoveScene);
  rightSlideButton->Host().SetActive(model->CanFlick());
  leftSlideButton->Host().SetActive(model->CanFlick());
  MakeButtons();
  Redraw();
}

void CardDetailPopup::MakeButtons() {
  auto on = [this](const Ref<Button>& button, auto act) { button->Clicked().Subscribe(*this, act); };
  auto flick = [this](bool isLeftFlick) { Forget(OnFlickAsync(isLeftFlick)); };
  on(rightSlideButton, [=] { flick(true); });
  on(leftSlideButton, [=] { flick(false); });
  popupAnimation->OnFlick.Subscribe(*this, flick);
  statusPanel->scroll->onDragEnd.Add(*this, [this](auto& event) { popupAnimation->OnScrollEnd(event); });
  // While the large picture is open the controls give way; afterwards tabs and arrows return only
  // where the card and the list allow them.
  cardSection->OnShowOrHideLargeCard.Subscribe(*this, [this](bool isShown) {
    closeButton->Host().SetActive(!isShown);
    helpButton->SetActive(!isShown);
    panelTabMenus->SetActive(Current().IsShowTabs() && !isShown);
    rightSlideButton->Host().SetActive(model->CanFlick() && !isShown);
    leftSlideButton->Host().SetActive(model->CanFlick() && !isShown);
  });

  on(statusPanel->protectionButton, [this] { Forget(SwitchProtectionStateAsync()); });
  on(statusPanel->switchSurfaceButton, [this] { Forget(SwitchSurfaceAsync()); });
  on(statusPanel->lessonButton, [this] { Forget(MoveToLessonAsync()); });
  for (auto& button : {statusPanel->profileCardButton, stockCardPanel->profileCardButton})
    on(button, [this] { Forget(SetProfileCardAsync()); });
  on(statusPanel->auraSwitchButton, [this] {
    model->IsActiveAuraBonus ^= true;
    Redraw();
  });
  on(statusPanel->skillInfoView->battleLeaderSkillSwitchButton, [this] { Forget(ChangeBattleSkillAsync()); });
  statusPanel->itemProduce->OnTapPotentialDetailButton.Subscribe(
    *this, [this](auto* row) { PotentialGaugeDetailPopup::Open(*row, Current().UserParameter().Level); });
  on(statusTab, [this] { ShowPanel(CardDetail::PanelType::Status); });
  on(auraTab, [this] { ShowPanel(CardDetail::PanelType::Aura); });
  on(auraPanel->characterDetailButton, [this] { MoveToCharacterDetail(); });
  // This only drops the old figures; the status panel shows the new ones at its next Redraw.
  auraPanel->auraStatusPanel->OnUpdateOrnaments.Subscribe(*this, [this] { Current().UpdateUserCard(); });
  statusPanel->skillInfoView->OnClickedTab.Subscribe(*this, [this](int tab) {
    auto index = static_cast<CardDetail::CardSkillTabIndex>(tab);
    if (std::exchange(model->CurrentSkillTabIndex, index) != index) Redraw();
  });
}

// ---- drawing

CardDetail::CardDetailPopupPanelBase& CardDetailPopup::Panel() {
  // Aura falls through to the status panel, so SetViewAsync has to test for Aura itself before it
  // shows or updates a panel.
  if (model->CurrentPanelType == CardDetail::PanelType::StockCard) return *stockCardPanel;
  return *statusPanel;
}

void CardDetailPopup::ShowPanel(CardDetail::PanelType type) {
  if (std::exchange(model->CurrentPanelType, type) != type) Redraw();
}

Task<> CardDetailPopup::SetViewAsync(bool playCardFlipAnimation) {
  auto& card = Current();
  bool isAura = model->CurrentPanelType == CardDetail::PanelType::Aura;
  panelTabMenus->SetActive(card.IsShowTabs() && !cardSection->IsLargeShown());
  auraTab->Host().SetActive(card.IsShowAuraTab());
  statusTab->Select(!isAura);
  auraTab->Select(isAura);
  auraPanel->Host().SetActive(isAura);
  cardPicture->SetActive(!isAura);
  WearColorOf(card.CardMaster->CharacterId, *Get<Theme>());
  statusPanel->Host().SetActive(!isAura && &Panel() == statusPanel.Get());
  stockCardPanel->Host().SetActive(&Panel() == stockCardPanel.Get());
  // The aura page has no card picture, so it ends before the picture and backdrop are fetched.
  if (isAura) co_return auraPanel->UpdatePanel(*model);
  Panel().UpdatePanel(*model);
  co_await cardSection->SetView(card, playCardFlipAnimation);
  // The backdrop blurs the picture that cardSection holds, so it must wait until SetView has
  // finished.
  backdrop->Show(cardSection->Picture());
}

// A picture that has to be fetched first comes when the page has long been there.
Task<> CardDetailPopup::RedrawBetweenAsync() {
  statusPanel->scroll->SetNormalizedPosition({0, 1});
  Redraw();
  auto latest = Time::Seconds() + 0.3;
  // The page waits outside for at most 0.3 seconds, so that a picture at hand is already there
  // when it slides in.
  co_await WaitUntil([this, latest] { return redraw.IsDone() || Time::Seconds() > latest; });
  // Otherwise the former card's picture would come in on the new page. The drawing goes on and
  // fills it in later.
  if (!redraw.IsDone()) cardSection->ClearPicture();
}

Task<> CardDetailPopup::OnFlickAsync(bool isLeftFlick) {
  if (!model->CanFlick()) co_return;
  // The model moves on at once, but the old page stays drawn until it has slid out and
  // RedrawBetweenAsync runs.
  model->AddIndex(isLeftFlick ? 1 : -1);
  cardSection->DisableEffect();
  co_await popupAnimation->SlidePopupAsync(isLeftFlick, [this] { return RedrawBetweenAsync(); });
  cardSection->EnableEffectIfNeeded();
}

// ---- what is done with a card

void CardDetailPopup::Changed(Card::UserCard::Record record) {
  // The card is renewed before the opener is told, so that whatever it reads in its callback is
  // already new. An empty record renews only the derived figures.
  Current().UpdateUserCard(std::move(record));
  if (options.OnChanged) options.OnChanged(model->CurrentListIndex());
}

Task<> CardDetailPopup::SwitchProtectionStateAsync() {
  auto& parameter = Current().UserParameter();
  // An empty record means that the lock did not change. Don't use `parameter` after Changed, which
  // drops the figures it refers to.
  auto record = co_await Card::LockCardUseCase::LockCardAsync(parameter.UserCardId, !parameter.IsLocked, options.DormitoryId);
  if (!record) co_return;
  Changed(std::move(record));
  Redraw();
}

// Of a card that is not the player's both faces may be looked at, no more.
Task<> CardDetailPopup::SwitchSurfaceAsync() {
  if (Current().IsMyUserCard()) {
    auto record =
      co_await Card::SwitchCardSurfaceUseCase::SwitchCardSurfaceAsync(Current().UserParameter().UserCardId, options.DormitoryId);
    if (!record) co_return;
    Changed(std::move(record));
  } else model->SwapEvolution();
  Redraw(true);
}

Task<> CardDetailPopup::ChangeBattleSkillAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<BattleLeaderSkillSelectPopup>();
  popup->Initialize(Current().UserParameter().UserCardId, Current().CardMaster->CardId, BattleLeaderSkillPopupType::Change);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  // The popup has already stored the new skill in the acquired-card record, so there is no card
  // record to pass on.
  Changed({});
  Redraw();
}

Task<> CardDetailPopup::SetProfileCardAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ProfileIdolChangeConfirm))) co_return;
  // The face shown now is sent, which may differ from the card's own id once it has been turned
  // over.
  if (!co_await Card::ProfileCardUseCase::ChangeAsync(Current().UserParameter().CardImageModel.SurfaceCardId())) co_return;
  // Not awaited, so the page is redrawn while the message is still open.
  Forget(DevuPopupCreator::OkPopupAsync(MessageID::ProfileIdolChanged));
  Redraw();
}

Task<> CardDetailPopup::MoveToLessonAsync() {
  // A card in a dormitory has to move to the main roster first; if the player declines or the move
  // fails, no scene is loaded.
  if (options.DormitoryId && !co_await MoveToTamselAsync()) co_return;
  // Fetched only now, because the move may just have replaced the record.
  auto record = ovo::UserCardModelService::GetUserCardModel(Current().UserParameter().UserCardId);
  if (record) SceneManager::Instance().LoadScene(Scene::LessonSelect, Hooks::lessonParameter(record));
}

// Whether the card is in the main roster now, where lessons are given.
Task<bool> CardDetailPopup::MoveToTamselAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync("レッスンを行うため\n所属アイドルへ移動します。")) co_return false;
  auto answer =
    co_await ApiClient::Instance()
      .MakeRequest<NetworkModel::ResDormitoryMove>({.from = *options.DormitoryId, .userCardId = {Current().UserParameter().UserCardId}})
      ->ConnectAsync();
  // An answer without cards counts as a failed move too.
  if (answer.isError || !answer.model || answer.model->userCardList.empty()) co_return false;
  // Must be stored before returning, since MoveToLessonAsync looks the card up right afterwards.
  ovo::UserCardModelService::BulkUpdateUserCardModelList(answer.model->userCardList);
  co_return true;
}

void CardDetailPopup::MoveToCharacterDetail() {
  SceneManager::Instance().LoadScene(
    Scene::CharacterDetail, std::make_shared<CharacterDetailLoadParameter>(Current().CardMaster->CharacterId));
}

AT_START {
  Hooks::showRewardDetail[RewardType::Card] = [](const RewardData& reward) {
    // A reward whose card has no row opens nothing. The hook lets reward views open this page
    // without including it.
    if (auto card = reward.CardMaster()) CardDetailPopup::Open({CardDetail::OneCardModel(*card)}, 0, {.CannotMoveScene = true});
  };
}

}

DEFINE_COMPONENT(Popup::CardDetail::CardDetailPopupAnimation)
DEFINE_COMPONENT(Popup::CardDetail::CardDetailBackdrop)
DEFINE_COMPONENT(Popup::CardDetailPopup)
