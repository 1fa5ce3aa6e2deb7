/*
 * Fills the small views that show cards, songs and leader skills before a live. An icon decides
 * once, when its card is set, whether it glows, and each frame then only moves the alpha. The
 * skill popup is built from the same icons, one for each leader, and leaves it to its items to
 * show a missing leader.
 */
#include "LiveViews.h"
#include "foundation/text/Format.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "live/view/ChartLook.h"
#include "net/TutorialManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

Task<> LiveStageIcon::SetDataAsync(std::shared_ptr<const Card::UserCard> card, bool withLevel, MusicType musicType) {
  auto wanted = LiveStageAttackCalculator::TargetOf(musicType);
  // Only the player's own cards glow, and only for a song that asks for a type. Without a card, or
  // without a blink graphic, the chain stops before either is touched.
  isBlinking = card && blink && card->IsMyUserCard() && wanted != LiveCardType::NoType &&
    card->CardTypeModel().IsOwnSameClassType(ovo::CardTypeUtility::LiveCardTypeToCardType(wanted));
  if (blink) blink->Host().SetActive(isBlinking);
  return cardIcon->SetDataAsync(std::move(card), withLevel);
}
void LiveStageIcon::OnUpdate() {
  // The sine swings the alpha between 0.10 and 1.00, about once in 1.75 seconds. All icons read
  // the same clock, so they pulse together.
  if (isBlinking) blink->SetAlpha(0.55f + 0.45f * std::sin(static_cast<float>(Time::Seconds()) * 3.6f));
}

void ChartInfoView::Render(const NetworkModel::Chart& chart) {
  auto& song = chart.SongAt(0);
  jacket->Host().SetActive(!chart.IsMedley());
  // The parent is switched, so all medley jackets go at once. This needs at least one of them in
  // the list.
  medleyJackets.front()->Host().Parent()->SetActive(chart.IsMedley());
  if (auto medley = chart.Medley())
    for (size_t i = 0; i < std::min(medley->MedleyElements.size(), medleyJackets.size()); ++i)
      ResourceManager::Instance().LoadTexture(*medleyJackets[i], medley->MedleyElements[i].JacketName);
  else ResourceManager::Instance().LoadTexture(*jacket, chart.GetJacketName());
  name->SetText(chart.Name());
  difficulty->SetText(Format("{0}  {1}", chart.DifficultyText(), chart.LevelText()));
  plate->SetColor(ChartLook::ColorOf(chart.Difficulty()));
  typeIcon->SetName(ChartLook::IconOf(chart.Type()));
  typePlate->SetColor(ChartLook::ColorOf(chart.Type()));
  // A medley gives the theme the colour of its first song.
  if (auto theme = GetAbove<Theme>()) theme->SetMain(ChartLook::ColorOf(song));
}

void LiveSkillPopupItem::SetData(std::shared_ptr<const Card::UserCard> leader, MusicType musicType) {
  icon->SetData(leader, false, musicType);
  // Leader, card and skill may each be null, and each step passes the null on to the texts below.
  auto card = leader ? leader->CardMaster() : nullptr;
  auto skill = card ? card->LiveSkillLeaderMaster() : nullptr;
  cardName->SetText(card ? card->CardName : "リーダーがいません");
  skillName->SetText(skill ? skill->SkillName : "");
  description->SetText(skill ? skill->Description : "");
}

void LiveSkillPopup::CreateInstance(Leaders leaders, MusicType musicType, bool isMe) {
  if (!TutorialManager::Instance().InTutorial()) Forget(OpenAsync(std::move(leaders), musicType, isMe));
}
Task<> LiveSkillPopup::OpenAsync(Leaders leaders, MusicType musicType, bool isMe) {
  auto popup = co_await PopupCreator::CreatePopupAsync<LiveSkillPopup>();
  popup->meTitle->SetActive(isMe);
  popup->guestTitle->SetActive(!isMe);
  // Brings the list to the number of items: with three items and one leader, two nulls are added
  // and shown as places without a leader.
  leaders.resize(popup->items.size());
  for (size_t i = 0; i < leaders.size(); ++i) popup->items[i]->SetData(leaders[i], musicType);
  co_await popup->ShowAsync();
}

DEFINE_COMPONENT(LiveStageIcon)
DEFINE_COMPONENT(ChartInfoView)
DEFINE_COMPONENT(LiveSkillPopupItem)
DEFINE_COMPONENT(LiveSkillPopup)
