/*
 * Lets the player pick one card from a carousel and returns its id. AskAsync looks up the cards,
 * opens the popup and waits for its value; InitializeAsync clones one node per card and loads
 * their pictures together. The decide button reads the card in the middle at the moment of the
 * tap.
 */
#include "GachaSelectCardPopup.h"
#include "cards/CharacterMaster.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/AndroidBackButton.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/DownloadedPictures.h"

namespace ovo::Gacha {

Task<> CardSelectCarouselNode::InitializeAsync(const CardMaster* card) {
  cardMaster = card;
  cardName->SetText(card->CardName);
  if (auto character = card->CharacterMaster()) characterName->SetText(character->CharacterName);
  Button->Clicked().Subscribe(*this, [this] {
    // Only the node in the middle opens the details; a tap on any other does nothing here.
    if (isPickuped) Popup::CardDetailPopup::Open({{*cardMaster, false, false}});
  });
  SetPicked(false);
  co_await cardImage->LoadAndRenderAsync({cardMaster, {}, {}, false});
  Host().SetActive(true);
}

void CardSelectCarouselNode::SetPicked(bool value) {
  isPickuped = value;
  cardImage->Host().SetScale(value ? ScalingRate : 1);
  for (auto& honour : honours) honour->SetActive(value);
  shadow->SetActive(!value);
}

Task<std::optional<int64_t>> GachaSelectCardPopup::AskAsync(std::vector<int64_t> cardIds) {
  std::vector<const CardMaster*> known;
  for (auto id : cardIds)
    if (auto card = CardMaster::GetByPK(id)) known.push_back(card);
  // Unknown ids were dropped above: of 7 and 8 with only 8 known, one card is offered. If none is
  // left, no popup opens and the answer is the same as for a cancelled choice.
  if (known.empty()) co_return std::nullopt;
  auto popup = co_await PopupCreator::CreatePopupAsync<GachaSelectCardPopup>();
  co_await popup->InitializeAsync(std::move(known));
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> GachaSelectCardPopup::InitializeAsync(std::vector<const CardMaster*> given) {
  InputBlock block;
  cards = std::move(given);
  std::vector<CarouselNode*> nodes;
  std::vector<Task<>> loading;
  // The nodes must keep the order of cards, since Picked uses the carousel's index to look into
  // cards.
  for (auto card : cards) {
    auto node = nodeBase->Host().Clone(&carousel->Host())->Get<CardSelectCarouselNode>();
    loading.push_back(node->InitializeAsync(card));
    nodes.push_back(node);
  }
  nodeBase->Host().SetActive(false);
  loading.push_back(ImageReplacer::ReplaceAllAsync(this));
  // The carousel is set up only after all nodes have loaded.
  for (auto& one : loading) co_await one;
  carousel->Initialize(nodes, 0, false, Carousel::MoveDir::None);
  // createPopupBaseModel turns the usual back button off, so it is tied to the first close button
  // here.
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*closeButtons[0]);
  decideButton->Clicked().Subscribe(*this, [this] { setResultValue(Picked()->CardId); });
  cardDetailButton->Clicked().Subscribe(*this, [this] { Popup::CardDetailPopup::Open({{*Picked(), false, false}}); });
}

// They come in from the right.
Task<> GachaSelectCardPopup::showAsync() {
  InputBlock block;
  co_await ValuePopupBase::showAsync();
  co_await carouselTween->PlayAnimation();
}

DEFINE_COMPONENT(CardSelectCarouselNode)
DEFINE_COMPONENT(GachaSelectCardPopup)

}
