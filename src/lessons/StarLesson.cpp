// Star lesson: who has reached everything else becomes a star, once.
#include "LessonPresenter.h"
#include "LessonRequests.h"
#include "cards/CardImage.h"
#include "cards/detail/CardDetailPopup.h"
#include "engine/anim/Tween.h"
#include "foundation/ButtonExtension.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/Sounds.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "player/RewardIcon.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace Lessons {

using Popup::CardDetailPopup;
static constexpr auto ticket = static_cast<int64_t>(ItemID::StarLessonTicket);

static std::string Warn(std::string text, bool isWarning) {
  return StringExtension::SetColor(text, OvoColor::WarningMessageRed, isWarning);
}

// ---- what it costs, and the star. The answer: whether it took place.

class StarLessonConfirmPopup : public ValuePopupBase<StarLessonConfirmPopup, bool> {
  COMPONENT(StarLessonConfirmPopup, ValuePopupBase<StarLessonConfirmPopup, bool>)
  FIELD(baseCardIcon, Ref<CardIcon>);
  FIELD(partnerCardIcon, Ref<RewardIconWithAmount>);
  FIELD(lessonResourceItemIcon, Ref<RewardIconWithAmount>);
  FIELD(moneyConsumeNumText, Ref<Text>);
  FIELD(lessonBeforeCardImage, Ref<CardImage>);
  FIELD(lessonAfterCardImage, Ref<CardImage>);  // over the other one
  FIELD(revealed, std::vector<Ref<Graphic>>);   // its parts
  FIELD(effectParticle, Ref<Object>);
  FIELD(lessonBeforeRarity, Ref<RarityMark>);
  FIELD(lessonAfterRarity, Ref<RarityMark>);
  FIELD(atk, Ref<ChangeView>);
  FIELD(hp, Ref<ChangeView>);
  FIELD(startButton, Ref<Button>);
  FIELD(startButtonLabel, Ref<Text>);
  RECORD_END
public:
  Task<> InitializeAsync(const StarLessonModel& model);

private:
  static constexpr float EffectSeconds = 2;
  // Goes from 0, the star hidden, to 1, fully shown. All parts get the same value, so that they
  // appear together.
  void Reveal(float part) {
    for (auto& graphic : revealed) graphic->OwnMaterial("Reveal").SetFloat("_Threshold", part);
  }
  Task<> StartAsync(int64_t userCardId, int64_t gaugeId, int64_t partnerId, int64_t partnerNum);
};

// Needs a model with a base card, a gauge and a stock card, as all three are dereferenced here.
// What the start button needs later is copied into its handler, so nothing refers to the model
// once this has ended.
Task<> StarLessonConfirmPopup::InitializeAsync(const StarLessonModel& model) {
  InputBlock block;
  auto& card = *model.Base;
  auto& record = card.UserCardModel();
  auto& cost = model.Resources;
  auto rarity = card.CardMaster()->Rarity();
  // Put together from the base card's master, type and surface, because no record holds the star
  // before the lesson has taken place.
  CardImageModel star(card.CardMaster(), static_cast<int32_t>(card.CardTypeModel().MainTypeModel.Type), record.SurfaceCardId, true);
  baseCardIcon->SetData(model.Base, false);
  partnerCardIcon->SetData({RewardType::Card, cost.StockCardMaster->CardId, cost.NecessaryCardNum});
  lessonResourceItemIcon->SetData({RewardType::Item, ticket, cost.NecessaryItemNum});
  moneyConsumeNumText->SetText(NumberExtension::ToCommaString(cost.NecessaryMoney));
  // The rarity itself stays the same; the two marks differ only in the star flag.
  lessonBeforeRarity->SetRarity(rarity, false);
  lessonAfterRarity->SetRarity(rarity, true);
  auto atkNow = card.GetAtk(), hpNow = card.GetHP();
  // The later figures are worked out here, not asked of a card: 1200 now and a bonus of 100 show
  // as 1200 and 1300.
  atk->Show(atkNow, atkNow + model.Gauge()->BonusAtk);
  hp->Show(hpNow, hpNow + model.Gauge()->BonusHp);
  startButton->Clicked().Subscribe(*this,
    [this, id = record.UserCardId, gauge = model.Gauge()->GaugeId, partner = cost.StockCardMaster->CardId, num = cost.NecessaryCardNum] {
      Forget(StartAsync(id, gauge, partner, num));
    });
  // Done before either picture is loaded, since the star lies over the other card and would be
  // seen too early.
  Reveal(0);
  auto before = card.CardImageModel();
  co_await lessonBeforeCardImage->LoadAndRenderAsync(before);
  co_await lessonAfterCardImage->LoadAndRenderAsync(star);
}

Task<> StarLessonConfirmPopup::StartAsync(int64_t userCardId, int64_t gaugeId, int64_t partnerId, int64_t partnerNum) {
  // After a refusal the popup stays as it was, without a result, and the button can be pressed
  // again.
  if (!co_await ovo::Network::LessonNetworkService::ConnectStarLessonAsync(userCardId, gaugeId, partnerId, partnerNum)) co_return;
  InputBlock block;
  // From here on the lesson has taken place, so it must not be started a second time while the
  // effect runs.
  startButton->SetInteractable(false);
  startButtonLabel->SetText("レッスン中");
  effectParticle->SetActive(true);
  PlaySE(SE::ScoutShowScenarioBoss);
  co_await Tween::Value(0, 1, EffectSeconds, [this](float part) { Reveal(part); }, this).SetEase(Ease::InOutSine).SetUnscaled();
  // Set only after the effect, as the result is what StartLessonAsync waits for before it tells
  // the scene and opens the card's page.
  setResultValue(true);
}

// ---- the lesson

class StarLessonConditionNodeView : public ScrollListNodeBase {
  COMPONENT(StarLessonConditionNodeView, ScrollListNodeBase)
  FIELD(conditionLabelText, Ref<RichText>);
  FIELD(checkMarkObject, Ref<Object>);
  FIELD(lessonButton, Ref<Button>);             // to the lesson that helps
  RECORD_END
  void onCreate() override {
    lessonButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
  }
  void UpdateData() override {
    auto condition = Data<StarLessonCondition>();
    if (!condition) return;
    conditionLabelText->SetText(Warn(condition->Label, !condition->IsAchieved));
    checkMarkObject->SetActive(condition->IsAchieved);
    // The way to another lesson is offered only while the condition is unmet; the check mark takes
    // over afterwards.
    lessonButton->Host().SetActive(!condition->IsAchieved);
  }
};

// Shows what a card still lacks to become a star and what that costs, all from model, which
// UpdateUserCard fills before Show draws it. An unmet condition leads to the lesson that helps by
// loading the scene anew. The lesson button opens the confirm popup, which sends the request
// itself; on success the card's id is published, the scene refills the model, and the page of the
// star follows.
class StarLessonPresenter : public LessonPresenter {
  COMPONENT(StarLessonPresenter, LessonPresenter)
  FIELD(baseCardIcon, Ref<CardIcon>);
  FIELD(baseCardIconButton, Ref<Button>);
  FIELD(evolvedCardIcon, Ref<CardIcon>);
  FIELD(ownMoney, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(ownItem, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(cautionParentObject, Ref<Object>);
  FIELD(cautionText, Ref<Text>);
  FIELD(contentParentObject, Ref<Object>);
  FIELD(conditions, Ref<ovo::ScrollList>);
  FIELD(partnerIcon, Ref<RewardIcon>);
  FIELD(partnerNameText, Ref<Text>);
  FIELD(partnerNumText, Ref<RichText>);
  FIELD(itemIcon, Ref<RewardIcon>);
  FIELD(itemNumText, Ref<RichText>);
  FIELD(moneyText, Ref<RichText>);
  FIELD(shortageText, Ref<Object>);
  FIELD(lessonButton, Ref<Button>);
  RECORD_END
  void OnCreate() override {
    conditions->AddNodeTapEvent([this](int index) {
      auto type = model.ConditionList[index]->LessonType;
      auto parameter = std::make_shared<ovo::Idol::LessonSelectSceneLoadParameter>(model.Base->UserCardId(), type);
      // The target is the scene that is already open, so it has to be loaded again to take up the
      // new parameter.
      SceneManager::Instance().LoadScene(Scene::LessonSelect, parameter, {.forceReload = true});
    });
    lessonButton->Clicked().Subscribe(*this, [this] { Forget(StartLessonAsync()); });
    baseCardIconButton->Clicked().Merge(ButtonExtension::OnLongTapAsObservable(*baseCardIconButton, 500)).Subscribe(*this, [this] {
      CardDetailPopup::Open({{model.Base, false}}, 0, {.CannotMoveScene = true, .OnChanged = TellOf(model.Base->UserCardId())});
    });
  }
  // True even while conditions are unmet or something is short: a gauge and a card that is no star
  // yet are enough. The scene may therefore open on this tab, though it tries it last.
  bool CanTake() override { return model.Gauge() && !model.Base->IsStarRarity(); }
  void UpdateUserCard(const Record& record) override { model.UpdateUserCard(record); }
  void Show() override;
  void ShowCost();
  Task<> StartLessonAsync();
  StarLessonModel model;
};

void StarLessonPresenter::Show() {
  LessonPresenter::Show();
  baseCardIcon->SetData(model.Base, false);
  // Takes back the grey that an earlier Show may have left on the icon.
  evolvedCardIcon->SetDefaultColor();
  if (model.IsViewable()) {
    evolvedCardIcon->SetData(model.Base->CardMaster(), model.Base->PotentialModel(), model.Base->UserCardModel().SurfaceCardId, true);
    evolvedCardIcon->SetGrayColor();
  } else evolvedCardIcon->Clear();
  ownMoney->Render({RewardType::Money, 0, Player::Instance().UserStatus.money});
  ownItem->Render({RewardType::Item, ticket, Player::Instance().GetItemNum(ticket)});
  cautionText->SetText(model.CautionMessage);
  cautionParentObject->SetActive(!model.IsViewable());
  contentParentObject->SetActive(model.IsViewable());
  // Such a card gets the caution instead of the content. ShowCost must not be reached for her, as
  // it dereferences the stock card's master.
  if (!model.IsViewable()) return;
  conditions->MakeList(model.ConditionList);
  ShowCost();
}

void StarLessonPresenter::ShowCost() {
  auto& cost = model.Resources;
  auto partner = cost.StockCardMaster;
  partnerIcon->SetData({RewardType::Card, partner->CardId, 1});
  itemIcon->SetData({RewardType::Item, ticket, 1});
  // Red only when too few are owned: needing 3, an own number of 3 stays plain and 2 is a warning.
  auto necessary = [](int64_t num, int64_t own) { return Warn(Format("必要枚数:{0}", num), own < num); };
  partnerNameText->SetText(partner->CardName);
  partnerNumText->SetText(Format("所持数:{0}　", cost.OwnCardNum) + necessary(cost.NecessaryCardNum, cost.OwnCardNum));
  itemNumText->SetText(necessary(cost.NecessaryItemNum, cost.OwnItemNum));
  moneyText->SetText(NumberExtension::ToCommaString(cost.NecessaryMoney));
  shortageText->SetActive(!cost.IsEnoughAll());
  // Needs the conditions as well as the cost, while the shortage text speaks of the cost alone, so
  // the button can be off without that text.
  lessonButton->SetInteractable(model.IsAllAchievedCondition() && cost.IsEnoughAll());
}

Task<> StarLessonPresenter::StartLessonAsync() {
  // Read before the popup, so that the same card is reported and followed up whatever happens to
  // the model in between.
  auto id = model.Base->UserCardId();
  {
    // Ends with the block, so the ticker is paused for the popup and its effect and runs again
    // under the card's page.
    Ticker::Pause noNews;
    auto popup = co_await PopupCreator::CreatePopupAsync<StarLessonConfirmPopup>();
    co_await popup->InitializeAsync(model);
    if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
  }
  // Comes before the page is opened, because the scene then refills the model and model.Base below
  // is the card as a star.
  OnUpdateUserCard.Publish(id);
  co_await CardDetailPopup::ShowAndWaitHideAsync({{model.Base, true}}, 0, {.CannotMoveScene = true, .OnChanged = TellOf(id)});
}

}
