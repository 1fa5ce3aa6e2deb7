#pragma once
#include "cards/CardImage.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

namespace PrizeShop {

// One card, drawn and turned over. Ends with a tap.
class SingleGachaAnimation : public Component {
  DECLARE_COMPONENT(SingleGachaAnimation, Component)
  FIELD(cover, Ref<Button>);
  FIELD(card, Ref<CardImage>);
  FIELD(back, Ref<Object>);                     // of the card, until it is turned
  FIELD(rays, Ref<Graphic>);
  FIELD(rarityColors, std::vector<Color>);      // of the rays, by rarity
  FIELD(hint, Ref<Object>);
  RECORD_END
public:
  static Task<> PlayAsync(int64_t cardId);

private:
  Task<> ShowAsync(int64_t cardId);
};

}
