// Where the player parts with cards for gold and points.
#include "CardSellConfirmPopup.h"
#include "StorageScene.h"
#include "cards/CardImage.h"
#include "foundation/SceneManager.h"
#include "foundation/text/NumberExtension.h"
#include "net/ApiClient.h"
#include "player/Stepper.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/popups/DevuPopupCreator.h"

// The list that was shown last, for whoever comes back.
struct IdolSellSceneLoadParameter : ISceneLoadParameter {
  // IdolSellScene leaves this behind on each Render and reads it again in FirstPlace.
  LOAD_PARAMETER(IdolSellSceneLoadParameter, ISceneLoadParameter)
  FIELD(IsFirstViewDormitory, bool) = false;
  FIELD(IsFirstViewStockCard, bool) = false;
  FIELD(FirstViewDormitoryId, std::optional<int64_t>);
  RECORD_END
  IdolSellSceneLoadParameter() = default;
  // A dormitory is recognised by its id being present, whatever its value, so the id 0 would count
  // as well.
  explicit IdolSellSceneLoadParameter(const StorageScene::Place& place)
    : IsFirstViewDormitory(place.DormitoryId), IsFirstViewStockCard(place.IsStock), FirstViewDormitoryId(place.DormitoryId) {}
};

namespace IdolSell {

using namespace ovo;

// How many of a stock card are to go.
class SellStockCardSelectPopup : public ValuePopupBase<SellStockCardSelectPopup, std::optional<int64_t>> {
  // The result is optional to tell a popup closed without OK from a chosen 0.
  COMPONENT(SellStockCardSelectPopup, ValuePopupBase<SellStockCardSelectPopup, std::optional<int64_t>>)
  FIELD(cardImage, Ref<CardImage>);
  FIELD(cardName, Ref<Text>);
  FIELD(cardOwnedNum, Ref<Text>);
  FIELD(selectNumStepper, Ref<ovo::Component::Stepper>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  Task<> SetDataAsync(UserStockCardModelService::View card, int64_t selectNum) {
    // Lives to the end of the coroutine and so covers the loading of the card picture too.
    InputBlock block;
    auto row = CardMaster::GetByPK(card->CardId);
    cardName->SetText(row ? row->CardName : "");
    cardOwnedNum->SetText(std::to_string(card->OwnedNum));
    // Starts from the number chosen earlier; the player's own copies and 0 are passed as the
    // limits.
    selectNumStepper->Initialize(selectNum, card->OwnedNum, 0);
    // Reads the stepper at the click, so the result is the number shown last.
    okButton->Clicked().Subscribe(*this, [this] { setResultValue(selectNumStepper->Value()); });
    co_await cardImage->LoadAndRenderAsync(card->CardImageModel());
  }
};

// Selection, checks and sale in one scene. Tap and WhyNot govern what gets selected,
// RenderSelection adds up the gold, and SellAsync confirms, asks the server and only then changes
// the local lists.
class IdolSellScene : public StorageScene {
  COMPONENT(IdolSellScene, StorageScene)
  FIELD(goldText, Ref<Text>);                   // what the selected ones bring
  FIELD(ownGold, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(selectedLabel, Ref<Text>);
  FIELD(sellButton, Ref<Button>);
  RECORD_END

  SortFilterSlotSaveKey SaveSlot() const override { return SortFilterSlotSaveKey::IdolSell; }
  Place FirstPlace() const override {
    auto last = SceneManager::Instance().LoadParameter<IdolSellSceneLoadParameter>();
    // A dormitory id wins over the stock flag, so a Place never names both. Without a parameter
    // the scene starts with the main roster.
    return last ? Place{last->FirstViewDormitoryId, last->IsFirstViewStockCard && !last->FirstViewDormitoryId} : Place{};
  }
  Task<> LoadAsync() override {
    sellButton->Clicked().Subscribe(*this, [this] { Forget(SellAsync()); });
    return StorageScene::LoadAsync();
  }

  // The first objection counts: a protected card in a unit is reported as being in a unit. NFT
  // cards are refused with an empty text.
  std::optional<std::string> WhyNot(const Item& item) const override {
    auto& card = item.UserCardData;
    auto row = card.UserCard->CardMaster();
    if (card.IsUseUnit || card.IsUseEventUnit) return MessageManager::GetMessage("SellErrorInUnit"_text);
    if (card.UserCardModel().IsLocked) return MessageManager::GetMessage("SellErrorProtected"_text);
    if (row && row->IsNft()) return "";
    return std::nullopt;
  }
  void Tap(Item& item) override {
    // Copies of a stock card share one item, so a tap asks for a number instead of switching the
    // selection.
    if (Shown().IsStock) Forget(ChooseNumberAsync(item));
    else StorageScene::Tap(item);
  }
  Task<> ChooseNumberAsync(Item& item) {
    auto card = UserStockCardModelService::GetUserStockCardModel(item.UserCardData.UserCardModel().CardId);
    auto popup = co_await PopupCreator::CreatePopupAsync<SellStockCardSelectPopup>();
    co_await popup->SetDataAsync(card, item.SelectNum);
    // Closing without OK leaves the earlier number as it was. A chosen 0 is an answer and does
    // reach Select.
    if (auto count = co_await popup->ShowAndWaitHidePopupAsync()) Select(item, *count);
  }

  void Render() override {
    StorageScene::Render();
    ownGold->Render({RewardType::Money, 0, Player::Instance().UserStatus.money});
    // Renewed on each drawing, so that coming back opens the list that was shown last.
    SceneManager::Instance().ChangeBackParameter(std::make_shared<IdolSellSceneLoadParameter>(Shown()));
  }
  void RenderSelection() override {
    StorageScene::RenderSelection();
    // Price times number for each item: 3 copies at 100 and 2 at 50 make 400. A card without a
    // table row adds nothing.
    int64_t gold = 0;
    auto selected = Selected();
    for (auto& item : selected)
      if (auto row = item->UserCardData.UserCard->CardMaster()) gold += item->SelectNum * CardUtility::GetSalesPrice(row->Rarity());
    goldText->SetText(MessageManager::GetMessage(MessageID::Gold, NumberExtension::ToCommaString(gold)));
    selectedLabel->SetText(
      MessageManager::GetMessage(Shown().IsStock ? MessageID::IdolSellSelectedLabelStockCard : MessageID::IdolSellSelectedLabelNormalCard));
    sellButton->SetInteractable(!selected.empty());
  }

  Task<> SellAsync();
  Task<bool> ConfirmAsync(Items sold);
};

// Asks once, and a second time when something of gold rarity or above is in the sale. True means
// that each question was agreed to.
Task<bool> IdolSellScene::ConfirmAsync(Items sold) {
  auto popup = co_await PopupCreator::CreatePopupAsync<CardSellConfirmPopup>();
  OrderedMap<const CardMaster*, int64_t> counts;
  std::vector<std::shared_ptr<Card::UserCard>> cards;
  for (auto& item : sold) {
    auto& card = cards.emplace_back(item->UserCardData.UserCard);
    // Cards without a table row are left out, as the view model dereferences the keys. Items of
    // the same card are added together.
    if (card->CardMaster()) counts[card->CardMaster()] += item->SelectNum;
  }
  // Stock cards are summed up by their numbers, all others one by one; the two constructors also
  // check the maximum differently.
  CardSellConfirmPopupViewModel model = Shown().IsStock ? CardSellConfirmPopupViewModel(counts) : CardSellConfirmPopupViewModel(cards);
  popup->SetData(model);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return false;
  co_return !model.IsSellMoreThanGold ||
    co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::SellReconfirmWithGold));
}

Task<> IdolSellScene::SellAsync() {
  // The items are held from here on, so the confirmation, the request and the local removal all
  // deal with the same cards.
  auto sold = Selected();
  if (!co_await ConfirmAsync(sold)) co_return;
  std::vector<int64_t> ids;
  OrderedMap<int64_t, int64_t> counts;
  for (auto& item : sold) {
    auto& card = item->UserCardData.UserCardModel();
    // Stock cards have no id of their own to sell by and go by card and number, the others by
    // UserCardId.
    if (card.IsStockCard()) counts[card.CardId] = item->SelectNum;
    else ids.push_back(card.UserCardId);
  }
  NetworkModel::ReqCardSell sale;
  // Only one of the two fields is filled, according to the list on show.
  if (Shown().IsStock) sale.useUserStockCardInfo = NetworkModel::UserStockCardRequestParameter(counts);
  else sale.useUserCardId = ids;
  auto answer = co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResCardSell>(sale)->ConnectAsync();
  // Without an acquisition in the answer nothing is changed locally, and the selection is left as
  // it was.
  if (answer.isError || !answer.model || !answer.model->acquisition) co_return;

  // From here on the sale is done: first the gains are entered, then the cards are taken from the
  // one list they came from.
  answer.model->acquisition->ReceiveData();
  if (auto dormitoryId = Shown().DormitoryId) {
    if (auto rest = co_await DormitoryUtility::RemoveDormitoryCardAsync(*dormitories, *dormitoryId, ids)) {
      // Has to come before the next line, which moves the list away; counted afterwards, the
      // number would be wrong.
      dormitories->GetDormitoryInfo(*dormitoryId)->CardNum = std::ssize(*rest);
      dormitories->UpdateDormitoryCardList(*dormitoryId, std::move(*rest));
    }
  } else if (Shown().IsStock) UserStockCardModelService::DecrementUserStockCardsOwnedNum(counts);
  else UserCardModelService::RemoveUserCards(ids);
  // The list on show no longer fits the cards, so it is dropped before ShowAsync builds it again.
  Drop(Shown());
  // Not awaited, so the list is renewed behind the message.
  Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::CardsSell), MessageID::WarningSendToPresent,
    MessageManager::GetMessage(MessageID::SellComplete)));
  co_await ShowAsync(Shown());
}

}
