/*
 * Lets the player pick one of the given cards and shares its large picture with a text. The popup
 * gets an icon for each card and stays open after a post, so several cards can be shared one after
 * another; TweetAsync ends when it is hidden.
 */
#include "TweetCards.h"
#include "cards/CardImage.h"
#include "device/Sharing.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Gacha {

void SelectTweetTargetPopup::Initialize(const std::vector<TweetTargetCardModel>& targets) {
  for (auto& card : targets) {
    auto icon = cardIconBase->Host().Clone(cardIconBase->Host().Parent())->Get<GachaResultCardIcon>();
    icon->Host().SetActive(true);
    icon->cardIcon->SetData(card.CardMaster);
    icon->newImage->SetActive(card.IsNew);
    icon->button->Clicked().Subscribe(*this, [this, master = card.CardMaster] {
      if (!post.IsRunning()) post = PostAsync(master);
    });
  }
  // It was only the template for the clones and stands for no card.
  cardIconBase->Host().Destroy();
  // In a window of 900 with a view of 700, around is 200: cards 300 high make the window 500,
  // cards 1000 high leave it at 900.
  float around = window->Size().y - cards->Parent()->Size().y;
  window->SetHeight(std::min(window->Size().y, around + cards->Size().y));
}

static std::string TextOf(const CardMaster& card) {
  auto rarity = card.RarityMaster();
  return MessageManager::GetMessage(MessageID::CardGetTwitterMessage, rarity ? rarity->RarityAbbreviation : "",
    StringExtension::ReplacePeriodToOneDot(card.CardName), ::Player::Instance().UserStatus.userCode);
}

Task<> SelectTweetTargetPopup::PostAsync(const CardMaster* card) {
  auto bytes = co_await CardImageLoader::GetLargeCardImageBinaryAsync(card->CardId);
  // Without a picture nothing is shared, not even the text.
  if (bytes) co_await SNSManager::SharePictureAsync(TextOf(*card), std::move(*bytes));
}

}

Task<> TweetCardsUseCase::TweetAsync(std::vector<TweetTargetCardModel> cardModels) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ovo::Gacha::SelectTweetTargetPopup>();
  popup->Initialize(cardModels);
  co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(ovo::Gacha::GachaResultCardIcon)
DEFINE_COMPONENT(ovo::Gacha::SelectTweetTargetPopup)
