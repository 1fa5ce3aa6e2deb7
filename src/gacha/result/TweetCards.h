#pragma once
// Tells the player's friends elsewhere of a card that she has just got:
//
//   co_await TweetCardsUseCase::TweetAsync({{card, isNew}});           // ends when she closes it
#include "cards/CardIcon.h"
#include "ui/popups/PopupBase.h"

struct TweetTargetCardModel {
  const ::CardMaster* CardMaster;
  bool IsNew;
};

namespace TweetCardsUseCase {
Task<> TweetAsync(std::vector<TweetTargetCardModel> cardModels);
}

namespace ovo::Gacha {

class GachaResultCardIcon : public Engine::Component {
  DECLARE_COMPONENT(GachaResultCardIcon, Engine::Component)
public:
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(newImage, Ref<Object>);
  FIELD(button, Ref<Button>);
  RECORD_END
};

class SelectTweetTargetPopup : public PopupBase<SelectTweetTargetPopup> {
  DECLARE_COMPONENT(SelectTweetTargetPopup, PopupBase<SelectTweetTargetPopup>)
  FIELD(cardIconBase, Ref<GachaResultCardIcon>);
  FIELD(window, Ref<Object>);                   // as high as it needs to be, up to what its layout says
  FIELD(cards, Ref<Object>);
  RECORD_END
public:
  void Initialize(const std::vector<TweetTargetCardModel>& targets);

private:
  Task<> PostAsync(const CardMaster* card);
  Task<> post;                                  // one at a time; it ends with the popup
};

}
