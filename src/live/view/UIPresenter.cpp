/*
 * Connects the displays of a live with the models of its play. Initialize applies the look for the
 * colour, hides what the options leave out and subscribes; after that each change arrives as an
 * event and is handed to its view, with nothing polled here. StartAnimations and DisableUIs are a
 * pair for score and tension, and DisableUIs also locks the pause button, while Leave fades the
 * displays and stops their clicks.
 */
#include "UIPresenter.h"
#include "cards/CardMaster.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/ButtonExtension.h"

namespace LiveStage::Main {

void PauseButtonView::Initialize(bool needDoubleClick) {
  // The stream is set here, so whoever listens for a pause must subscribe after this call;
  // UIPresenter::Initialize does not make it.
  OnClickPauseButton =
    needDoubleClick ? ButtonExtension::OnDoubleClickAsObservable(*pauseButton, DoubleClickSeconds) : pauseButton->Clicked();
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*pauseButton);
}

void PauseButtonView::EnableButton() {
  pauseButton->SetInteractable(true);
  for (auto& triangle : triangles) triangle->Play();
}
void PauseButtonView::DisableButton() {
  pauseButton->SetInteractable(false);
  for (auto& triangle : triangles) triangle->Stop();
}
void PauseButtonView::HideButton(bool isCompetition) {
  pauseButton->Host().SetActive(false);
  // The triangles are switched apart from the button: they stay in its place only in a
  // competition.
  for (auto& triangle : triangles) triangle->Host().SetActive(isCompetition);
}

void UIPresenter::Initialize(Live::Play& play, LiveColor color) {
  using enum LiveStageOption::Display;
  auto& option = play.Settings().Option;
  auto& root = play.RootModel;
  skillEffects->Initialize(play);
  if (play.Settings().Situation == LiveSituation::Replay) pauseButtonView->ShowAsMenu();
  autoPlaying->SetActive(play.Settings().PlayMode == LivePlayMode::Auto);
  // A colour without an entry in looks makes at() throw.
  looks.at(static_cast<size_t>(color)).Apply(Host());
  score->Host().SetActive(option.ContainsDisplay(Score));
  tension->Host().SetActive(option.ContainsDisplay(Tension));
  if (root.ExistsGameOver) tension->WarnOfFailure();
  root.ScoreModel.OnCurrentScoreUpdated.Subscribe(
    *this, [this, &model = root.ScoreModel](int32_t value) { score->UpdateScore(value, model.CurrentRank(), model.CurrentScoreRate()); });
  root.HpModel.OnCurrentHpUpdated.Subscribe(
    *this, [this, &model = root.HpModel](int32_t value) { tension->UpdateView(value, model.MaxHp()); });
  root.HpModel.OnSpecialDamaged.Subscribe(*this, [this] { tension->PlayDamageAnimation(); });
  // Score and tension go on receiving values while hidden; a hidden combo is not subscribed at
  // all.
  if (option.ContainsDisplay(Combo))
    root.ComboModel.OnCurrentComboUpdated.Subscribe(
      *this, [this, &model = root.ComboModel](int32_t value) { combo->UpdateNumber(value, model.CurrentComboStatus()); });
  else combo->Host().SetActive(false);
  if (option.ContainsDisplay(Score))
    play.Scores.OnScoreAdded.Subscribe(*this, [this](auto& delta) { scoreDelta->Show(delta.Score, delta.Type); });
  play.OnJudged.Subscribe(*this, [this](auto& judged) { evaluation->Play(judged.Evaluation); });
  // Empty slots and cards without a live skill are passed over.
  for (auto card : play.Settings().Unit)
    if (auto master = card ? card->LiveSkillMemberMaster() : nullptr) skillName->Foresee(master->SkillName);
  if (option.ContainsDisplay(SkillName)) play.Skills.OnCardActivated.Subscribe(*this, [this](auto* card) { ShowSkill(card); });
}

void UIPresenter::StartAnimations() {
  score->StartAnimations();
  tension->StartAnimations();
}
void UIPresenter::Leave() {
  // The evaluation has a group of its own, so both are faded, over 0.35 s; clicks are cut off at
  // once, not when the fade ends.
  for (auto group : {Get<CanvasGroup>(), evaluation->Get<CanvasGroup>()}) Tween::Alpha(*group, 0, 0.35f);
  Get<CanvasGroup>()->blocksRaycasts = false;    // nobody pauses with a button that has gone
}
void UIPresenter::DisableUIs() {
  score->StopAnimations();
  tension->StopAnimations();
  pauseButtonView->DisableButton();
}

void UIPresenter::ShowSkill(const CardMaster* card) {
  auto master = card ? card->LiveSkillMemberMaster() : nullptr;
  if (!master) return;
  skillName->SetText(master->SkillName);
  skill->Host().SetActive(true);
  skill->Play();
}

}

DEFINE_COMPONENT(LiveStage::Main::PauseButtonView)
DEFINE_COMPONENT(LiveStage::Main::UIPresenter)
