/*
 * Lays out the cards of a draw, plays their arrival and lists the extra rewards. Initialize comes
 * first: it clones a card for each result, fills it through SetData and keeps it in resultCards.
 * PlayCardAnimationAsync then works on that list, letting the cards fly in and calling Glow once
 * they have all landed. The rewards view stands apart and shares no state with the cards.
 */
#include "GachaAcquiredCards.h"
#include "cards/CardMetal.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/ButtonExtension.h"
#include "foundation/InputBlocker.h"

namespace ovo::Gacha {

// ---- one card

void GachaResultCard::SetData(const GachaResultGetCardModel& cardInfo, int index) {
  rarity = cardInfo.Master->Rarity();
  isNew = cardInfo.NewFlg;
  isSold = cardInfo.SoldFlg;
  cardImage->RenderTextures(cardInfo.CardImageTexturesModel);
  auto metal = CardMetal::Of(rarity);
  frameImage->Host().SetActive(rarity > Rarity::BronzeS);
  frameImage->borderColor = metal.light;
  frameImage->border = metal.width;
  frameImage->SetMaterial(metal.foil);
  frameImage->Changed();
  bool isRare = CardRarityExtention::IsMoreThanOrEqualPlatinum(rarity);
  flareImage->shadowColor = metal.light.WithAlpha(isRare ? 1 : 0.5f);
  flareImage->SetMaterial(metal.foil);
  flareImage->Changed();
  circleImage->SetColor(metal.light);
  // From index 13 on a card skips its entrance: isThere makes PlayTweenAsync return at once, and
  // its tweens are left as they are.
  if (index > InScreenCardNum) {
    isThere = true;
    return;
  }
  for (TweenerBase* motion : std::initializer_list<TweenerBase*>{tween.Get(), appearing.Get()}) {
    // The delay set on the tween is the gap between neighbours: with 0.1 s, card 0 starts at once
    // and card 3 after 0.3 s. It is multiplied in place, so a second SetData would stretch it
    // again.
    motion->SetDelaySec(motion->DelaySec() * static_cast<float>(index));
    motion->ResetValue();
  }
}

Stream<> GachaResultCard::OnTap() { return nodeButton->Clicked().Merge(ButtonExtension::OnLongTapAsObservable(*nodeButton, 500)); }

Task<> GachaResultCard::PlayTweenAsync() {
  // The exchange lets the entrance run once at most. Only the scale tween is awaited; the alpha
  // tween runs beside it.
  if (std::exchange(isThere, true)) co_return;
  appearing->PlayAnimation();
  co_await tween->PlayAnimation();
}

// Gold cards get the flare alone; from platinum on the other lights and a slight growth are added.
// The new and sold marks also wait for this moment.
void GachaResultCard::Glow() {
  bool isRare = CardRarityExtention::IsMoreThanOrEqualPlatinum(rarity);
  flareImage->Host().SetActive(CardRarityExtention::IsMoreThanOrEqualGold(rarity));
  for (Object* light : {reflectImage.Get(), &particle->Host(), &circleImage->Host()}) light->SetActive(isRare);
  if (isRare) Tween::Scale(Host(), 1.05f, 0.3f).SetEase(Ease::OutBack);
  newIcon->SetActive(isNew);
  soldIcon->SetActive(isSold);
}

// ---- all of them

void GachaAcquiredCardsScrollList::Initialize(const std::vector<GachaResultGetCardModel>& getCards) {
  int count = static_cast<int>(getCards.size());
  bool isOneLine = count <= OneLineLayoutCardsNum;
  upperCardContainer->SetActive(!isOneLine);
  lowerCardContainer->SetActive(!isOneLine);
  centerCardContainer->SetActive(isOneLine);

  Popup::CardDetailPopup::Cards details;
  for (auto& card : getCards) details.emplace_back(*card.Master, true, card.NewFlg);
  for (int i = 0; i < count; ++i) {
    // Even indexes go below and odd ones above: of five cards, 0, 2 and 4 are in the lower row, 1
    // and 3 in the upper.
    auto row = isOneLine ? centerCardContainer : i % 2 ? upperCardContainer : lowerCardContainer;
    auto card = cardBase->Host().Clone(row.Get())->Get<GachaResultCard>();
    card->Host().SetActive(true);
    card->SetData(getCards[i], i);
    // Each handler holds a copy of the full list, so the detail popup opens at card i with the
    // others at hand.
    card->OnTap().Subscribe(*this, [details, i] { Popup::CardDetailPopup::Open(details, i); });
    resultCards.push_back(card);
    hasRareCard |= CardRarityExtention::IsMoreThanOrEqualPlatinum(getCards[i].Master->Rarity());
  }
  cardBase->Host().Destroy();
  // Both conditions must hold: twelve cards that still fit the width do not scroll.
  bool scrolls = count > TwoLineLayoutCardsNum && scrollRect->content->Size().x > Host().Size().x;
  scrollRect->SetEnabled(scrolls);
  arrowLeft->SetActive(false);
  arrowRight->SetActive(scrolls);
  if (!scrolls) return;
  scrollRect->SetNormalizedPosition({0, 0});
  scrollRect->onValueChanged.Add(
    [this](Vec2 place) {
      scrollBarTween->PlayAnimation();
      arrowLeft->SetActive(place.x > 0.01f);
      arrowRight->SetActive(place.x < 0.99f);
    },
    this);
}

Task<> GachaAcquiredCardsScrollList::PlayCardAnimationAsync() {
  InputBlock block;
  PlaySE(hasRareCard ? SE::GachaResultPlatinum : SE::ItemProduceGetSkill);
  std::vector<Task<>> flights;
  for (auto& card : resultCards) flights.push_back(card->PlayTweenAsync());
  // All flights have been started before the first is awaited, so they overlap.
  for (auto& flight : flights) co_await std::move(flight);
  for (auto& card : resultCards) card->Glow();
  co_await DelayUnscaled(AfterCardAnimationWaitTimeMs / 1000.f);
}

// ---- what came besides

Task<> GachaAcquiredFreebiesView::RenderAsync(std::vector<::RewardData> acquiredFreebiesList) {
  Host().SetActive(!acquiredFreebiesList.empty());
  if (acquiredFreebiesList.empty()) co_return;
  for (auto& reward : acquiredFreebiesList)
    Layouts::Create(rewardItemBase.name, rewardItemContainer.Get())->Get<RewardIconWithAmount>()->SetData(reward);
  // The container's width is compared a frame after the icons were added, not in the same one.
  co_await NextFrame();
  arrow->SetActive(rewardItemContainer->Size().x > scrollRect->Viewport().Size().x);
}

}

DEFINE_COMPONENT(ovo::Gacha::GachaResultCard)
DEFINE_COMPONENT(ovo::Gacha::GachaAcquiredCardsScrollList)
DEFINE_COMPONENT(ovo::Gacha::GachaAcquiredFreebiesView)
