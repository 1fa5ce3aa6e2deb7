/*
 * Plays the reveal of the drawn cards as one coroutine kept in run: the title, then for each card
 * a face-down clip, the turned-over card and a copy that flies to its place below. The last card
 * does not fly but hovers until the scene finishes. A tap takes the other way, from OnUpdate()
 * through Skip(), which drops the coroutine and sets up the end state directly. Both ways step the
 * same currentIndex, so a skip goes on from the card that was showing, and both end in finish().
 */
#include "ScoutCaravanScene.h"
#include "cards/CardMetal.h"
#include "device/sound/SoundManager.h"
#include "foundation/TaskExtensions.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Gacha {

// Lengths are counted in frames at 30 a second, so Frames(12) is 0.4 seconds.
static constexpr float Frames(int count) { return static_cast<float>(count) / 30; }

static bool IsRare(const GachaResultGetCardModel& card) { return card.Master->Rarity() >= Rarity::Silver; }

Task<> ScoutCaravanScene::LoadAsync() {
  if (LeadOnWhenEmpty()) co_return;
  backImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(CardMaster::GetCardFileName(0)));
}

void ScoutCaravanScene::OnEntered() {
  isStart = true;
  run = PlayAsync();
}

Task<> ScoutCaravanScene::PlayAsync() {
  PlaySE(SE::CaravanGachaTitle);
  first->Host().SetActive(true);
  first->Play();
  co_await first->WaitEnd();
  first->Host().SetActive(false);
  PlaySE(SE::GachaDrumRoll);
  // The index moves on only after the flight, because FlyOut() takes both the card and its place
  // from it. The last card leaves the loop before that and so stays in show.
  for (;; ++currentIndex) {
    co_await TurnOverAsync();
    if (isLast()) break;
    co_await show->WaitEnd();
    show->Host().SetActive(false);
    star->SetActive(false);
    co_await FlyOut();
  }
  TaskSource<> floated;
  // Set before the hover starts, so that even a finish that comes at once ends the wait below.
  hoverer->OnFinish = [floated]() mutable { floated.Set(); };
  hoverer->StartHover();
  co_await floated;
  finish();
}

// Ends when the card has been seen.
Task<> ScoutCaravanScene::TurnOverAsync() {
  constexpr float drumRoll = Frames(47), next = Frames(12), plain = Frames(51), rare = Frames(60);
  backCard->Host().SetActive(true);
  backCard->Play(currentIndex == 0 ? "First" : "Next");
  // The wait is a fixed time and not the end of the clip: 47/30, about 1.57 seconds, under the
  // drum roll for the first card, and 0.4 seconds for the later ones.
  co_await Delay(currentIndex == 0 ? drumRoll : next);
  backCard->Host().SetActive(false);
  ShowCard();
  bool isRare = IsRare(currentCard());
  show->Play(isRare ? "Rare" : "Plain");
  SoundManager::Instance().PlaySE(SE::CaravanGachaShow, {.stopPrev = true});
  if (isRare) PlaySE(SE::CaravanGachaShowRare);
  co_await Delay(isRare ? rare : plain);
}

void ScoutCaravanScene::ShowCard() {
  auto& card = currentCard();
  auto metal = CardMetal::Of(card.Master->Rarity());
  show->Host().SetActive(true);
  showImage->RenderTextures(card.CardImageTexturesModel);
  frame->borderColor = metal.light;
  frame->SetMaterial(metal.foil);
  frame->Changed();
  // Off and on again, so that the star is activated anew even if it already showed, as when Skip()
  // comes here during a rare card.
  star->SetActive(false);
  star->SetActive(IsRare(card));
}

Tween ScoutCaravanScene::FlyOut() {
  constexpr float seconds = Frames(10);
  auto& slots = places->Children();
  // Cards beyond the number of places share the last one: with 10 places, index 11 gives min(11,
  // 9) = 9.
  auto& place = *slots.at(std::min(currentIndex, slots.size() - 1));
  auto& card = *cardBase->Host().Clone(cardBase->Host().Parent());
  card.Get<CardImage>()->RenderTextures(currentCard().CardImageTexturesModel);
  card.SetActive(true);
  float scale = place.Size().x / card.Size().x;
  Tween::Scale(card, scale, seconds).SetEase(Ease::OutCubic);
  Tween::Rotation(card, place.Rotation(), seconds).SetEase(Ease::OutCubic);
  // All three tweens have the same length and ease, so a caller that waits for this one has waited
  // for the flight as a whole.
  return Tween::Position(card, card.Parent()->ToLocal(Vec2(place.WorldPosition())), seconds).SetEase(Ease::OutCubic);
}

void ScoutCaravanScene::OnUpdate() {
  GachaSceneBase::OnUpdate();
  if (!isStart || !TaskExtensions::WasTapped()) return;
  Skip();
  finish();
  PlaySE(SE::ButtonTap);
}

// All of them are there at once.
void ScoutCaravanScene::Skip() {
  // Cleared first, so that OnUpdate() takes no second tap.
  isStart = false;
  run = {};
  SoundManager::Instance().StopSE();
  first->Host().SetActive(false);
  backCard->Host().SetActive(false);
  // Starts with the card that was showing and stops at the last one, which ShowCard() then turns
  // over in the middle.
  for (; !isLast(); ++currentIndex) FlyOut().Complete();
  ShowCard();
  show->Show(show->Find(IsRare(currentCard()) ? "Rare" : "Plain"), 0.5f);
}

void ScoutCaravanScene::onFinish() {
  isStart = false;
  run = {};
  GachaSceneBase::onFinish();
}

}

DEFINE_COMPONENT(ovo::Gacha::ScoutCaravanScene)
