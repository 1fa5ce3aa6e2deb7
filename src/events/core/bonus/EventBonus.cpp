/*
 * Shows how many percent an event's bonus cards bring, and on request which cards they are. The
 * panel hands a copy of its model to the popup, the popup turns the model's cards into shared
 * rows, and each list node draws its row in UpdateData.
 */
#include "EventBonus.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/text/Format.h"
#include "ui/popups/PopupCreator.h"

void EventBuffPanel::Initialize(bool isFinishedEvent, const std::optional<ovo::Event::EventBuffModel>& buffModel) {
  // The early return below also guards every later use of buffModel, which may be empty.
  bool isShown = buffModel && !isFinishedEvent;
  Host().SetActive(isShown);
  if (!isShown) return;
  bool isMax = buffModel->IsMaxTotalEffect();
  // The parents are switched, so whatever surrounds a text goes with it. Only the visible text is
  // written; a format without {0} gives way to "{0}%", so 35 reads as 35%.
  eventBonus->Host().Parent()->SetActive(!isMax);
  eventBonusMax->Host().Parent()->SetActive(isMax);
  (isMax ? eventBonusMax : eventBonus)
    ->SetText(Format(bonusPointFormat.contains("{0}") ? bonusPointFormat : "{0}%", buffModel->TotalEffect));
  eventBonusButton->Clicked().Subscribe(*this, [model = *buffModel] { Forget(EventBonusPopup::ShowAndWaitHideAsync(model)); });
}

// ---- the cards

void EventBonusListNode::onCreate() {
  // The row is looked up at the tap, not captured, since onCreate runs before a row is known.
  // Without a row or a known card nothing opens.
  iconLongButton->OnLongTap.Add(*this, [this] {
    using Popup::CardDetail::OneCardModel;
    auto item = Data<EventBonusListNodeModel>();
    if (auto card = item ? CardMaster::GetByPK(item->Card.CardId) : nullptr) Popup::CardDetailPopup::Open({OneCardModel(*card)});
  });
}

void EventBonusListNode::UpdateData() {
  auto item = Data<EventBonusListNodeModel>();
  if (!item) return;
  auto card = CardMaster::GetByPK(item->Card.CardId);
  cardIcon->SetData(card);
  cardName->SetText(card ? card->CardName : "");
  bonus->SetText(Format("+{0}<size=17>%</size>", item->Card.Effect));
  // Both colours are set outright, so a node that showed a missing card before does not stay gray.
  if (item->Card.Has) cardIcon->SetDefaultColor();
  else cardIcon->SetGrayColor();
  missing->SetActive(!item->Card.Has);
}

void EventBonusPopup::Initialize(const ovo::Event::EventBuffModel& buffModel) {
  bonusText->SetText(Format("<size=30>＋</size>{0}<size=30>%</size>", buffModel.TotalEffect));
  bonusMaxText->SetText(Format("最大 {0}%", buffModel.MaxEffect));
  std::vector<std::shared_ptr<EventBonusListNodeModel>> cards;
  for (auto& card : buffModel.BufferCards) cards.push_back(std::make_shared<EventBonusListNodeModel>(card));
  bonusList->MakeList(std::move(cards));
}

// The model comes by value because this coroutine outlives the click that started it.
Task<> EventBonusPopup::ShowAndWaitHideAsync(ovo::Event::EventBuffModel buffModel) {
  auto popup = co_await PopupCreator::CreatePopupAsync<EventBonusPopup>();
  popup->Initialize(buffModel);
  co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(EventBuffPanel)
DEFINE_COMPONENT(EventBonusListNode)
DEFINE_COMPONENT(EventBonusPopup)
