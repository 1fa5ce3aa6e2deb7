/*
 * Shows the chosen card with its image, figures, potentials and skills, or placeholders when there
 * is none. SelectedUserCardStatusView keeps the card and hands its parts to the smaller views in
 * Render. Changes made in the detail or skill popup come back through Refresh, which fetches the
 * card again, renders it and tells the subscribers.
 */
#include "CardViews.h"
#include "cards/detail/BattleLeaderSkillSelectPopup.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/ButtonExtension.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Idol {

void IdolSelectCardStatusInfoView::Initialize(const CardFigures& figures) {
  currentLevelText->SetText(std::to_string(figures.Level));
  maxLevelText->SetText(std::to_string(figures.MaxLevel));
  expGauge->Initialize(figures.Progress);
  atkText->SetText(std::to_string(figures.Atk));
  hpText->SetText(std::to_string(figures.Hp));
}
void IdolSelectCardStatusInfoView::ShowEmpty() {
  for (auto text : {currentLevelText, maxLevelText, atkText, hpText}) text->SetText("－");
  expGauge->Initialize(0);
}

void IdolSelectCardPotentialInfoView::Show(const PotentialModel& potential, int64_t cardLevel) {
  auto gauges = potential.ItemProducePotentialList();
  // A card without potentials hides the whole view, while ShowEmpty keeps it with its placeholder.
  Host().SetActive(!gauges.empty());
  if (emptyObject) emptyObject->SetActive(false);
  // With five icons and three gauges, the last two icons are hidden; gauges beyond the number of
  // icons are not shown.
  for (size_t i = 0; i < icons.size(); ++i) {
    icons[i]->Host().SetActive(i < gauges.size());
    if (i < gauges.size()) icons[i]->Initialize(*gauges[i], cardLevel);
  }
}
void IdolSelectCardPotentialInfoView::ShowEmpty() {
  Host().SetActive(true);
  for (auto& icon : icons) icon->Host().SetActive(false);
  if (emptyObject) emptyObject->SetActive(true);
}

// ---- the chosen one

void SelectedUserCardStatusView::OnCreate() {
  for (auto& button : detailButtons)
    button->Clicked().Merge(ButtonExtension::OnLongTapAsObservable(*button, 500)).Subscribe(*this, [this] { ShowDetails(); });
  skillInfoView->OnClickedTab.Subscribe(*this, [this](int tab) {
    // The tab is remembered even without a card, so the next one opens on it; a tap on the current
    // tab does nothing.
    if (std::exchange(skillTab, tab) != tab && card) skillInfoView->Show(card->SkillModel(), tab);
  });
  skillInfoView->battleLeaderSkillSwitchButton->Clicked().Subscribe(*this, [this] { Forget(ChangeSkillAsync()); });
}

void SelectedUserCardStatusView::Render(Lessons::CardRef newCard) {
  card = std::move(newCard);
  cardImage->Host().SetActive(card != nullptr);
  cardNameText->SetText(card && card->CardMaster() ? card->CardMaster()->CardName : "");
  for (auto& button : detailButtons) button->SetInteractable(card != nullptr);
  // Everything below reads from the card, so it ends here without one.
  if (!card) {
    statusView->ShowEmpty();
    sparkleInfoView->ShowEmpty();
    potentialInfoView->ShowEmpty();
    skillInfoView->ShowEmpty();
    return;
  }
  statusView->Initialize(CardFigures(*card));
  sparkleInfoView->Initialize(card->SparkleModel());
  potentialInfoView->Show(card->PotentialModel(), card->BasicStatusModel().Level);
  skillInfoView->Show(card->SkillModel(), skillTab);
  // Not waited for: texts and figures are set without waiting for the image.
  Forget(cardImage->LoadAndRenderAsync(card->CardImageModel()));
}

void SelectedUserCardStatusView::ShowDetails() {
  if (!card) return;
  Popup::CardDetailOptions options{.OnChanged = [self = Ref<SelectedUserCardStatusView>(this)](int) { self->Refresh(); }};
  if (!Others) return Popup::CardDetailPopup::Open({{card, false}}, 0, std::move(options));
  auto& shown = Others->Displayed();
  // The popup gets the whole list and the index of this card in it, so the third one displayed
  // gives 2.
  auto mine = std::ranges::find(shown, card, [](auto& item) { return item->UserCardData.UserCard; });
  Popup::CardDetailPopup::Open(*Others, static_cast<int>(mine - shown.begin()), std::move(options));
}

void SelectedUserCardStatusView::Refresh() {
  if (!card) return;
  // Must come before Render, which would otherwise show the figures from before the change.
  card->FetchMyUserCardModel();
  Render(card);
  OnChanged.Publish();
}

Task<> SelectedUserCardStatusView::ChangeSkillAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<BattleLeaderSkillSelectPopup>();
  popup->Initialize(card->UserCardId(), static_cast<int32_t>(card->UserCardModel().CardId), BattleLeaderSkillPopupType::Change);
  if (co_await popup->ShowAndWaitHidePopupAsync()) Refresh();
}

}

DEFINE_COMPONENT(ovo::Idol::IdolSelectCardStatusInfoView)
DEFINE_COMPONENT(ovo::Idol::IdolSelectCardPotentialInfoView)
DEFINE_COMPONENT(ovo::Idol::SelectedUserCardStatusView)
