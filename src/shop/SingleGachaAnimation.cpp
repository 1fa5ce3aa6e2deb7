/*
 * Plays the turning of a single card and waits for a tap. PlayAsync creates the layout, awaits
 * ShowAsync on it and destroys it a frame's end later, so callers need only await that one static
 * method.
 */
#include "SingleGachaAnimation.h"
#include "cards/CardMaster.h"
#include "engine/anim/Tween.h"
#include "foundation/InputBlocker.h"
#include "foundation/Sounds.h"

namespace PrizeShop {

Task<> SingleGachaAnimation::PlayAsync(int64_t cardId) {
  Ref<SingleGachaAnimation> animation = Layouts::Create<SingleGachaAnimation>("SingleGachaAnimation");
  co_await animation->ShowAsync(cardId);
  co_await EndOfFrame();                        // the tap has been told to everybody
  animation->Host().Destroy();
}

Task<> SingleGachaAnimation::ShowAsync(int64_t cardId) {
  auto master = CardMaster::GetByPK(cardId);
  hint->SetActive(false);
  // A card without a master counts as rarity 0. With four colours, rarity 3 takes the last one and
  // rarity 4 leaves the rays as they are.
  if (auto rarity = master ? static_cast<size_t>(master->RarityId) : 0; rarity < rarityColors.size()) rays->SetColor(rarityColors[rarity]);
  {
    InputBlock block;
    co_await card->LoadAndRenderAsync({master, {}, {}, false});
    PlaySE(SE::GachaDrumRoll);
    auto& turned = card->Host();
    // The face waits at zero width until the back has narrowed to zero too; the two halves
    // together look like one turn.
    turned.SetScale({0, 1, 1});
    back->SetScale({0.6f, 0.6f, 1});
    co_await Tween::Scale(*back, 1, 0.9f).SetEase(Ease::OutBack);
    co_await Tween::Scale(*back, Vec3{0, 1, 1}, 0.18f).SetEase(Ease::InCubic);
    PlaySE(SE::AuditionGachaShow);
    co_await Tween::Scale(turned, 1, 0.3f).SetEase(Ease::OutBack);
  }
  hint->SetActive(true);
  TaskSource<> tapped;
  auto subscription = cover->Clicked().Subscribe([tapped]() mutable { tapped.Set(); });
  co_await tapped;
}

DEFINE_COMPONENT(SingleGachaAnimation)

}
