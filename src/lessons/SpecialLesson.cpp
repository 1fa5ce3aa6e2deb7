// Special lesson: with a partner's help a card becomes another one.
#include "CardViews.h"
#include "LessonAnimation.h"
#include "LessonRequests.h"
#include "cards/CardRequests.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/ButtonExtension.h"
#include "gacha/result/TweetCards.h"
#include "player/IdolUserCardModel.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace Lessons {

using Popup::CardDetailPopup, Popup::CardDetail::OneCardModel;

// Takes a row of the master data, not an owned card, so it can also show a card that the player
// doesn't have yet. The card must not be null.
static void ShowRow(const CardMaster* card, bool cannotMoveScene = false) {
  CardDetailPopup::Open({OneCardModel(*card)}, 0, {.CannotMoveScene = cannotMoveScene});
}

// ---- which of several cards is given

class SpecialLessonNormalCardPartnerSelectPopup : public ValuePopupBase<SpecialLessonNormalCardPartnerSelectPopup, int64_t> {
  COMPONENT(SpecialLessonNormalCardPartnerSelectPopup, ValuePopupBase<SpecialLessonNormalCardPartnerSelectPopup, int64_t>)
  FIELD(cards, Ref<CardIconList>);
  FIELD(detail, Ref<ovo::Idol::SelectedUserCardStatusView>);
  FIELD(decideButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const std::vector<int64_t>& userCardIds) {
    std::vector<ovo::UserCardModelService::View> records;
    for (auto id : userCardIds) records.push_back(ovo::UserCardModelService::GetUserCardModel(id));
    items = CardIconListData::Of(records);
    cards->SetUp();
    cards->MakeList(items);
    cards->OnTapped().Subscribe(*this, [this](CardIconListData* item) { Select(item); });
    // Looking through the pages doesn't alter the choice; a change made there only renders the
    // chosen card again.
    cards->OnLongTapped().Subscribe(
      *this, [this](int index) { CardDetailPopup::Open(*cards, index, {.OnChanged = [this](int) { detail->Render(chosen); }}); });
    detail->Others = cards;
    detail->OnChanged.Subscribe(*this, [this] { cards->UpdateAllNode(); });
    decideButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
    // With no cards there is no front() to fall back on, so nothing is chosen and the decide
    // button is off.
    if (items.empty()) return Select(nullptr);
    // Prefers a card that is in no unit and not locked. If there is none, the first one is chosen,
    // and DecideAsync asks before she is given away.
    auto free =
      std::ranges::find_if(items, [](auto& item) { return !IsInUnit(*item) && !item->UserCardData.UserCard->UserCardModel().IsLocked; });
    Select((free == items.end() ? items.front() : *free).get());
  }

private:
  static bool IsInUnit(const CardIconListData& item) { return item.UserCardData.IsUseUnit || item.UserCardData.IsUseEventUnit; }
  void Select(CardIconListData* item) {
    // Remembered beside the card, because the unit flags belong to the list item and DecideAsync
    // has only the card at hand.
    isInUnit = item && IsInUnit(*item);
    chosen = item ? item->UserCardData.UserCard : nullptr;
    // Compared by address, so at most one item is marked, and none for null.
    for (auto& other : items) other->IsSelected = other.get() == item;
    cards->UpdateAllNode();
    detail->Render(chosen);
    decideButton->SetInteractable(chosen != nullptr);
  }
  // Up to two questions, first for a card in a unit, then for a locked one. A No, or an unlocking
  // that fails, leaves without a result, and the choice stays as it was.
  Task<> DecideAsync() {
    if (isInUnit &&
      !co_await DevuPopupCreator::YesNoPopupAsync(
        MessageManager::GetMessage("PartnerLeavesUnit"_text), MessageManager::GetMessage(MessageID::Warning)))
      co_return;
    if (chosen->UserCardModel().IsLocked) {
      if (!co_await DevuPopupCreator::YesNoPopupAsync(
            MessageManager::GetMessage(MessageID::SpecialLessonCardProtectionWarning), MessageManager::GetMessage(MessageID::Warning)))
        co_return;
      // The lock comes off here, ahead of the confirm popup; turning back there doesn't put it on
      // again.
      if (!co_await Card::LockCardUseCase::LockCardAsync(chosen->UserCardId(), false)) co_return;
    }
    setResultValue(chosen->UserCardId());
  }
  CardIconListData::Items items;
  CardRef chosen;
  bool isInUnit = false;
};

// ---- what it costs, and what she becomes. Its start button asks the server; the answer: whether it took place.

class SpecialLessonConfirmPopup : public ValuePopupBase<SpecialLessonConfirmPopup, bool> {
  COMPONENT(SpecialLessonConfirmPopup, ValuePopupBase<SpecialLessonConfirmPopup, bool>)
  FIELD(baseCardIcon, Ref<CardIcon>);
  FIELD(partnerCardIcon, Ref<CardIcon>);
  FIELD(consumeAmountText, Ref<Text>);
  FIELD(evolvedCardName, Ref<Text>);
  FIELD(cardImage, Ref<CardImage>);
  FIELD(notAcquiredCardImageCover, Ref<Object>);
  FIELD(infoButton, Ref<Button>);
  FIELD(level, Ref<ChangeView>);
  FIELD(maxLevel, Ref<ChangeView>);
  FIELD(atk, Ref<ChangeView>);
  FIELD(hp, Ref<ChangeView>);
  FIELD(outlook, Ref<Text>);                    // how far she can get
  FIELD(sparkleInfoView, Ref<ovo::Idol::SparkleInfoView>);
  FIELD(potentialInfoView, Ref<ovo::Idol::IdolSelectCardPotentialInfoView>);
  FIELD(lessonStartButton, Ref<Button>);
  RECORD_END
public:
  // Fills the popup before it is shown. Both cards and the evolved card's master must be there,
  // and partner needs an entry in its dictionary, since ConsumeAmount reads the first one;
  // ChoosePartnerAsync enters exactly one.
  Task<> InitializeAsync(CardRef base, CardRef evolved, bool isNew, SpecialLessonPartnerModel partner) {
    InputBlock block;
    auto master = evolved->CardMaster();
    baseCardIcon->SetData(base, false);
    partnerCardIcon->SetData(CardMaster::GetByPK(partner.CardId));
    consumeAmountText->SetText(MessageManager::GetMessage(MessageID::ConsumePoint, "×" + std::to_string(partner.ConsumeAmount())));
    evolvedCardName->SetText(master->CardName);
    notAcquiredCardImageCover->SetActive(isNew);
    ovo::Idol::CardFigures was(*base), is(*evolved);
    level->Show(was.Level, is.Level);
    maxLevel->Show(was.MaxLevel, is.MaxLevel);
    atk->Show(was.Atk, is.Atk);
    hp->Show(was.Hp, is.Hp);
    Card::UserCard grown(evolved->SharedUserCardModel());        // some talents help only then
    // Brought to the most experience before the figures are taken: the outlook shows her fully
    // grown, while the views above compare her before and right after the lesson.
    grown.EditBasicStatusModel().UpdateAccumulateExp(grown.BasicStatusModel().MaxAccumulateExp);
    ovo::Idol::CardFigures best(grown);
    outlook->SetText(MessageManager::GetMessage("SpecialLessonOutlook"_text, best.MaxLevel, best.Atk, best.Hp));
    sparkleInfoView->Initialize(evolved->SparkleModel());
    sparkleInfoView->ShowMaxLevelChange(base->SparkleModel(), evolved->SparkleModel());
    // At the level she has right after the lesson, not at that of the outlook.
    potentialInfoView->Show(evolved->PotentialModel(), is.Level);
    infoButton->Clicked().Subscribe(*this, [master] { ShowRow(master, true); });
    // The button is pressed after this coroutine has ended and its parameters are gone, so the
    // handler keeps the id and its own copy of partner.
    lessonStartButton->Clicked().Subscribe(*this, [this, id = base->UserCardId(), partner] { Forget(StartAsync(id, partner)); });
    co_await cardImage->LoadAndRenderAsync(evolved->CardImageModel());
  }

private:
  // The only result ever set is true. After a refused request none is set, so the start button can
  // be pressed again.
  Task<> StartAsync(int64_t userCardId, SpecialLessonPartnerModel partner) {
    if (co_await ovo::Network::LessonNetworkService::ConnectSpecialLessonAsync(userCardId, partner)) setResultValue(true);
  }
};

// ---- the lesson

class SpecialLessonPartnerCardNode : public ScrollListNodeBase {
  COMPONENT(SpecialLessonPartnerCardNode, ScrollListNodeBase)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(cardIconButton, Ref<Button>);
  FIELD(cardNameText, Ref<Text>);
  FIELD(ownedNumText, Ref<Text>);
  FIELD(requiredNumText, Ref<Text>);
  FIELD(shortageTextObject, Ref<Object>);
  FIELD(useButton, Ref<Button>);
  RECORD_END
  void onCreate() override {
    // DataId is read at the click, so this handler, made once, follows whichever row the node
    // shows by then.
    useButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
    cardIconButton->Clicked().Subscribe(*this, [this] {
      if (auto partner = Data<SpecialLessonPartner>()) ShowRow(partner->CardMaster);
    });
  }
  void UpdateData() override {
    auto partner = Data<SpecialLessonPartner>();
    if (!partner) return;
    cardIcon->SetData(partner->CardMaster);
    cardNameText->SetText(partner->CardMaster->CardName);
    ownedNumText->SetText(MessageManager::GetMessage(MessageID::OwnNum, partner->OwnedNum));
    requiredNumText->SetText(MessageManager::GetMessage(MessageID::RequiredNum, partner->RequiredNum));
    // Notice and button go by the same test: a partner of whom too few are owned can be looked at
    // through her icon, but not used.
    shortageTextObject->SetActive(!partner->CanSpecialLesson());
    useButton->SetInteractable(partner->CanSpecialLesson());
  }
};

// Lists the possible partners and takes the lesson from a tap to the finished card. Show only
// draws what is in model, so UpdateUserCard must have run before. A tapped row leads through
// ChoosePartnerAsync to the confirm popup, whose start button asks the server. After that the
// published id makes the scene refill this same model, and the animation and the card's page take
// the new card from it.
class SpecialLessonPresenter : public LessonPresenter {
  COMPONENT(SpecialLessonPresenter, LessonPresenter)
  FIELD(partners, Ref<ovo::ScrollList>);
  FIELD(baseCard, Ref<CardImage>);
  FIELD(baseCardButton, Ref<Button>);
  FIELD(evolvedCard, Ref<CardImage>);
  FIELD(evolvedCardButton, Ref<Button>);
  FIELD(becomes, Ref<Object>);                      // all that points at the evolved card, and itself
  FIELD(notAcquiredLabelObject, Ref<Object>);
  RECORD_END
  void OnCreate() override {
    // Handed over as a shared pointer, so the partner outlives the list when the model is refilled
    // during the lesson.
    partners->AddNodeTapEvent([this](int index) { Forget(StartLessonAsync(model.PartnerList[index])); });
    auto touched = [](Button& button) { return button.Clicked().Merge(ButtonExtension::OnLongTapAsObservable(button, 500)); };
    touched(*baseCardButton).Subscribe(*this, [this] {
      CardDetailPopup::Open({{model.Base, false}}, 0, {.CannotMoveScene = true, .OnChanged = TellOf(model.Base->UserCardId())});
    });
    touched(*evolvedCardButton).Subscribe(*this, [this] { ShowRow(model.Evolved->CardMaster(), true); });
  }
  // The scene asks this for its icon too, and for the tab it opens on.
  bool CanTake() override { return model.CanSpecialLessonByNormalUserCard(); }
  void UpdateUserCard(const Record& record) override { model.UpdateUserCard(record); }
  void Show() override;
  Task<std::optional<SpecialLessonPartnerModel>> ChoosePartnerAsync(std::shared_ptr<SpecialLessonPartner> partner);
  Task<> StartLessonAsync(std::shared_ptr<SpecialLessonPartner> partner);
  SpecialLessonModel model;
};

void SpecialLessonPresenter::Show() {
  LessonPresenter::Show();
  // Null both without an evolved card and where she has no master; in either case becomes is
  // hidden and no picture is loaded for her.
  auto evolved = model.Evolved ? model.Evolved->CardMaster() : nullptr;
  bool isNew = evolved && model.IsNew;
  Forget(baseCard->LoadAndRenderAsync(model.Base->CardImageModel()));
  becomes->SetActive(evolved);
  if (evolved) Forget(evolvedCard->LoadAndRenderAsync(model.Evolved->CardImageModel()));
  notAcquiredLabelObject->SetActive(isNew);
  auto base = model.Base->CardMaster();
  // Seen when the list is empty. An evolved card gets a message of her own; one without a master
  // gets the same as those not evolved.
  partners->SetNoElementsMessage(
    base && base->IsEvolved() ? MessageID::IsEvolvedCardCantSpecialLesson : MessageID::SpecialWarningEvolvedOnly);
  partners->MakeList(model.PartnerList);
}

// The dictionary's key depends on the kind of partner: the card id for stock cards, the user card
// id from the popup for an owned one. The amount is RequiredNum for both.
Task<std::optional<SpecialLessonPartnerModel>> SpecialLessonPresenter::ChoosePartnerAsync(std::shared_ptr<SpecialLessonPartner> partner) {
  SpecialLessonPartnerModel chosen{.CardId = partner->CardMaster->CardId, .IsUseStockCard = partner->IsStockCard};
  auto id = chosen.CardId;
  if (!partner->IsStockCard) {
    auto popup = co_await PopupCreator::CreatePopupAsync<SpecialLessonNormalCardPartnerSelectPopup>();
    popup->Initialize(partner->UserCardIds);
    id = co_await popup->ShowAndWaitHidePopupAsync();
    // Zero stands for no card, when the popup ends without a decision.
    if (!id) co_return std::nullopt;
  }
  chosen.ConsumeAmountDictionary[id] = partner->RequiredNum;
  co_return chosen;
}

Task<> SpecialLessonPresenter::StartLessonAsync(std::shared_ptr<SpecialLessonPartner> partner) {
  auto chosen = co_await ChoosePartnerAsync(partner);
  if (!chosen) co_return;
  // These three are read before the request. Once the id is published the model is refilled, and
  // neither Base nor IsNew would tell how things stood before the lesson.
  auto before = model.Base->CardMaster();
  auto id = model.Base->UserCardId();
  bool isNew = model.IsNew;
  {
    // Lasts to the end of this block, so through the popup, the request and the animation, but not
    // the page that follows.
    Ticker::Pause noNews;
    auto popup = co_await PopupCreator::CreatePopupAsync<SpecialLessonConfirmPopup>();
    co_await popup->InitializeAsync(model.Base, model.Evolved, isNew, *chosen);
    if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
    // Has to come before the animation: the scene answers by fetching the record again, and only
    // then does model.Base below give the evolved card's master.
    OnUpdateUserCard.Publish(id);
    co_await PlayAnimationAsync<SpecialLessonAnimator>(*this, before, model.Base->CardMaster());
  }
  // Held separately, because a change made on the page can refill the model and replace Base while
  // the page is still open.
  auto evolved = model.Base;
  co_await CardDetailPopup::ShowAndWaitHideAsync({{evolved, isNew}}, 0, {.OnChanged = TellOf(id)});
  auto master = evolved->CardMaster();
  // Only for a card that was new before the lesson, and above SilverS; SilverS itself doesn't
  // count.
  if (isNew && master->Rarity() > Rarity::SilverS) co_await TweetCardsUseCase::TweetAsync({{master, isNew}});
}

}
