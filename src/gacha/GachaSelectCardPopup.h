#pragma once
// Whom the player wants to meet: the cards of a select gacha, to leaf through.
#include "cards/CardImage.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "ui/lists/Carousel.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/Tweeners.h"

namespace ovo::Gacha {

// The one in the middle is larger, and has a name.
class CardSelectCarouselNode : public CarouselNode {
  DECLARE_COMPONENT(CardSelectCarouselNode, CarouselNode)
  FIELD(cardImage, Ref<CardImage>);
  FIELD(cardName, Ref<Text>);
  FIELD(characterName, Ref<Text>);
  FIELD(honours, std::vector<Ref<Object>>);     // shown only there
  FIELD(shadow, Ref<Object>);                   // in which all others wait
  RECORD_END
public:
  static constexpr float ScalingRate = 1.1f;
  Task<> InitializeAsync(const CardMaster* card);
  void Pickup() override { SetPicked(true); }
  void RemovePickup() override { SetPicked(false); }

private:
  void SetPicked(bool value);
  const CardMaster* cardMaster = nullptr;
  bool isPickuped = false;
};

class GachaSelectCardPopup : public ValuePopupBase<GachaSelectCardPopup, std::optional<int64_t>> {
  DECLARE_COMPONENT(GachaSelectCardPopup, ValuePopupBase<GachaSelectCardPopup, std::optional<int64_t>>)
  FIELD(carousel, Ref<Carousel>);
  FIELD(nodeBase, Ref<CardSelectCarouselNode>);
  FIELD(decideButton, Ref<Button>);
  FIELD(cardDetailButton, Ref<Button>);
  FIELD(carouselTween, Ref<TweenerPosition>);
  RECORD_END
public:
  // None when she thinks better of it.
  static Task<std::optional<int64_t>> AskAsync(std::vector<int64_t> cardIds);

protected:
  PopupBaseModel createPopupBaseModel() const override {
    return {.IsPlayAnimation = false, .IsDisableBackgroundButton = true, .IsAddAndroidBackButton = false};
  }
  Task<> showAsync() override;

private:
  Task<> InitializeAsync(std::vector<const CardMaster*> cards);
  const CardMaster* Picked() const { return cards[carousel->PickupIndex()]; }
  std::vector<const CardMaster*> cards;
};

}
