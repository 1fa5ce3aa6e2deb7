// Item produce: items bring on a card's potential, one gauge at a time or all of them at once.
#include "CardViews.h"
#include "LessonAnimation.h"
#include "LessonRequests.h"
#include "MaterialList.h"
#include "cards/CardImage.h"
#include "cards/detail/BattleLeaderSkillSelectPopup.h"
#include "cards/detail/PotentialGaugeDetailPopup.h"
#include "foundation/NewReturner.h"
#include "player/ItemAddSubScrollList.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace Lessons {

using ovo::Idol::PotentialGaugeModel, ovo::Idol::PotentialGaugeView;

// Pairs views and gauges by position. With four views and two gauges the last two views are
// hidden; gauges beyond the last view aren't shown.
static void ShowGauges(const std::vector<Ref<PotentialGaugeView>>& views, const std::vector<PotentialGaugeModel>& gauges, int64_t level) {
  for (size_t i = 0; i < views.size(); ++i) {
    views[i]->Host().SetActive(i < gauges.size());
    if (i >= gauges.size()) continue;
    views[i]->Initialize(gauges[i], level);
    views[i]->UpdateGauge(gauges[i]);
  }
}

// ---- what is taken, and what comes of it

class ItemProduceLessonConfirmPopup : public BooleanPopupBase<ItemProduceLessonConfirmPopup> {
  COMPONENT(ItemProduceLessonConfirmPopup, BooleanPopupBase<ItemProduceLessonConfirmPopup>)
  FIELD(items, Ref<ovo::Component::ItemAddSubScrollList>);
  FIELD(picture, Ref<CardImage>);
  FIELD(gaugesBefore, std::vector<Ref<PotentialGaugeView>>);
  FIELD(gaugesAfter, std::vector<Ref<PotentialGaugeView>>);
  FIELD(atk, Ref<ChangeView>);
  FIELD(hp, Ref<ChangeView>);
  FIELD(mainTypeBefore, Ref<CardTypeView>);
  FIELD(mainTypeAfter, Ref<CardTypeView>);
  FIELD(typeArrow, Ref<Object>);                // while the type changes
  RECORD_END
public:
  void Initialize(const ItemProduceLessonModel& model) {
    std::vector<RewardData> used;
    for (auto& [id, num] : model.Materials.UseNums()) used.emplace_back(RewardType::Item, id, num);
    items->MakeList(used, ovo::Component::AddSubMode::Sub, 1);
    // Loading isn't awaited, so the rest of the popup is filled in without waiting for the
    // picture.
    Forget(picture->LoadAndRenderAsync(model.Base->CardImageModel()));
    // Both lists start as the forecast, in which the increase stands apart from the current
    // number. One then drops the increase and the other adds it: a gauge at 3 with an increase of
    // 2 is shown as 3 before and 5 after.
    auto now = model.ForecastGauges(), then = now;
    for (auto& gauge : now) gauge.IncrementPotentialNum = 0;
    // exchange hands over the increase and leaves 0 behind, so that the view doesn't count it a
    // second time on top of the new number.
    for (auto& gauge : then) gauge.CurrentPotentialNum += std::exchange(gauge.IncrementPotentialNum, 0);
    ShowGauges(gaugesBefore, now, model.Base->BasicStatusModel().Level);
    ShowGauges(gaugesAfter, then, model.Base->BasicStatusModel().Level);
    atk->Show(model.Base->GetAtk({.useAuraEffect = false}), model.ForecastAtk());
    hp->Show(model.Base->GetHP({.useAuraEffect = false}), model.ForecastHp());
    auto type = model.Base->CardTypeModel().MainTypeModel.Type, newType = model.ForecastMainType();
    mainTypeBefore->Show(type);
    mainTypeAfter->Show(newType);
    // The type before is shown in either case. The type after and the arrow appear together, and
    // just when the two differ.
    for (auto object : {&mainTypeAfter->Host(), typeArrow.Get()}) object->SetActive(type != newType);
  }
};

// ---- its gauges

class ItemProduceGaugeNode : public ScrollListNodeBase {
  COMPONENT(ItemProduceGaugeNode, ScrollListNodeBase)
  FIELD(gauge, Ref<PotentialGaugeView>);
  FIELD(needLevelText, Ref<Text>);
  FIELD(defaultNeedLevelColor, Color);
  FIELD(notEnoughNeedLevelColor, Color);
  FIELD(produceButton, Ref<Button>);
  FIELD(produceButtonLockObj, Ref<Object>);
  RECORD_END
  void onCreate() override {
    produceButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
    gauge->detailButton->Clicked().Subscribe(*this, [this] {
      auto item = Data<ItemProduceGauge>();
      // The node may have no data, and the gauge may have no content in the master. In both cases
      // the button does nothing.
      auto content = item ? CardPotentialContentMaster::GetByPK(item->CardId, item->GaugeId) : nullptr;
      if (content) Popup::PotentialGaugeDetailPopup::Open(*content, item->CardLevel);
    });
  }
  void UpdateData() override {
    auto item = Data<ItemProduceGauge>();
    auto card = item ? CardMaster::GetByPK(item->CardId) : nullptr;
    // Without data or a known card the node keeps what it showed before.
    if (!card) return;
    gauge->Initialize(PotentialGaugeModel(*card, item->GaugeId), item->CardLevel);
    needLevelText->SetText(MessageManager::GetMessage(MessageID::NeedLevel, item->NeedLevel));
    needLevelText->SetColor(item->HasEnoughLevel() ? defaultNeedLevelColor : notEnoughNeedLevelColor);
    produceButton->SetInteractable(item->CanLesson());
    // The lock stands for a level that is too low and nothing else. CanLesson can refuse for
    // another reason, and then the button is off without a lock.
    produceButtonLockObj->SetActive(!item->HasEnoughLevel());
  }
};

// ---- the lesson

class ItemProduceLessonPresenter : public LessonPresenter {
  COMPONENT(ItemProduceLessonPresenter, LessonPresenter)
  FIELD(gauges, Ref<ovo::ScrollList>);
  FIELD(materials, Ref<LessonMaterialList>);    // in place of the gauges, once one of them is chosen
  FIELD(headline, Ref<Text>);
  FIELD(buttons, Ref<LessonButtonsView>);
  FIELD(bulkProduceButton, Ref<Button>);
  FIELD(levelText, Ref<Text>);
  FIELD(atk, Ref<ChangeView>);
  FIELD(hp, Ref<ChangeView>);
  FIELD(gaugeViews, std::vector<Ref<PotentialGaugeView>>);
  RECORD_END
  void OnCreate() override;
  bool CanTake() override { return model.IsExistCanLessonGauge(); }
  void UpdateUserCard(const Record& record) override { model.UpdateUserCard(record); }
  // Clears both the chosen items and the chosen gauge. The missing gauge id is what makes
  // UpdateView turn back to the gauges.
  void ResetSelectState() override {
    model.Materials.Reset();
    model.SelectedGaugeId.reset();
  }
  void Show() override;
  void Hide() override;

  void SelectGauge(int64_t gaugeId);
  void UpdateView();
  Task<> BulkLessonAsync();
  Task<bool> ConfirmAsync();
  Task<bool> ProduceAsync();
  Task<> StartLessonAsync();
  ItemProduceLessonModel model;
};

void ItemProduceLessonPresenter::OnCreate() {
  // The tapped position is looked up in GaugeList, which works because Show hands the list view
  // the same gauges in the same order.
  gauges->AddNodeTapEvent([this](int index) { SelectGauge(model.GaugeList[index]->GaugeId); });
  materials->OnChosen().Subscribe(*this, [this] {
    model.Update();
    UpdateView();
  });
  buttons->decideButton->Clicked().Subscribe(*this, [this] { Forget(StartLessonAsync()); });
  buttons->resetButton->Clicked().Subscribe(*this, [this] {
    // Just the items are cleared. The gauge stays chosen, so the player remains at its materials.
    model.Materials.Reset();
    model.Update();
    UpdateView();
  });
  buttons->recommendButton->Clicked().Subscribe(*this, [this] {
    model.SelectRecommend();
    UpdateView();
  });
  bulkProduceButton->Clicked().Subscribe(*this, [this] { Forget(BulkLessonAsync()); });
}

// It begins with the gauges.
void ItemProduceLessonPresenter::Show() {
  LessonPresenter::Show();
  ResetSelectState();
  // Drops the action that SelectGauge may have set, as there is no step left to go back to within
  // this lesson.
  GetAbove<NewReturner>()->ResetBackAction();
  headline->SetText(model.IsAllGaugeMax() ? "" : "伸ばす才能を選ぼう");
  // The list is empty in two cases, and the message tells them apart: the card has no gauges at
  // all, or all of them are full and are held back in the next line.
  gauges->SetNoElementsMessage(model.GaugeList.empty() ? MessageID::NotExistPotentialGauge : MessageID::AllPotentialGaugeIsMax);
  gauges->MakeList(model.IsAllGaugeMax() ? decltype(model.GaugeList)() : model.GaugeList);
  UpdateView();
}
void ItemProduceLessonPresenter::Hide() {
  // Resets the back action just when this lesson is on view, so that hiding an inactive one
  // doesn't remove an action that belongs to another. The test stands before the base class hides
  // the lesson.
  if (Host().IsActive()) GetAbove<NewReturner>()->ResetBackAction();
  LessonPresenter::Hide();
}

// Second step of the lesson: the chosen id is stored before the model is updated and the view
// redrawn, since both work from it.
void ItemProduceLessonPresenter::SelectGauge(int64_t gaugeId) {
  model.SelectedGaugeId = gaugeId;
  model.Update();
  // Going back calls Show, which clears the choice and returns to the gauges instead of leaving
  // the screen.
  GetAbove<NewReturner>()->SetBackAction([this] { Show(); });
  headline->SetText("使うアイテムを選ぼう");
  materials->MakeList(model.Materials.Of(gaugeId));
  UpdateView();
}

// Whether a gauge is chosen decides which half is seen: the gauges with the bulk button, or the
// materials with their own buttons. Status and forecast are redrawn in both cases.
void ItemProduceLessonPresenter::UpdateView() {
  bool isSelecting = model.SelectedGaugeId.has_value();
  gauges->Host().SetActive(!isSelecting);
  materials->Host().SetActive(isSelecting);
  buttons->Host().SetActive(isSelecting);
  bulkProduceButton->Host().SetActive(!isSelecting);
  bulkProduceButton->SetInteractable(model.IsExistCanLessonGauge());
  if (isSelecting) materials->UpdateAllNode();

  auto forecast = model.ForecastGauges();
  auto selected = std::ranges::find_if(forecast, [&](auto& gauge) { return gauge.GaugeId == model.SelectedGaugeId.value_or(0); });
  // The second flag is whether the chosen gauge has room left once the forecast increase is
  // counted. It is false as well when no gauge is found.
  buttons->UpdateButtonsState(model.Materials.IsSelectAny(), selected != forecast.end() && !selected->IsMaxIncreasedPotential());
  auto level = model.Base->BasicStatusModel().Level;
  levelText->SetText(std::to_string(level));
  atk->Show(model.Base->GetAtk({.useAuraEffect = false}), model.ForecastAtk());
  hp->Show(model.Base->GetHP({.useAuraEffect = false}), model.ForecastHp());
  ShowGauges(gaugeViews, forecast, level);
  // Goes up to the shorter of the two lists, for ShowGauges allows their lengths to differ. A
  // gauge blinks while the chosen items would raise it.
  for (size_t i = 0; i < std::min(gaugeViews.size(), forecast.size()); ++i)
    gaugeViews[i]->BlinkIncreasedNum(forecast[i].IncrementPotentialNum > 0);
}

Task<bool> ItemProduceLessonPresenter::ConfirmAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<ItemProduceLessonConfirmPopup>();
  popup->Initialize(model);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

// Chooses items for all gauges and then takes the same way as a single lesson, with the same
// confirmation and request.
Task<> ItemProduceLessonPresenter::BulkLessonAsync() {
  model.SelectRecommendOfAll();
  co_await StartLessonAsync();
  // Reached after a refusal or a failed request too, since StartLessonAsync simply returns then.
  // Without it the bulk choice would stay in the forecast beside the gauges.
  model.Materials.Reset();
  UpdateView();
}

// Returns true once the request has succeeded and the animation has ended; no chosen items, a
// refusal or a failed request give false.
Task<bool> ItemProduceLessonPresenter::ProduceAsync() {
  Ticker::Pause noNews;
  if (!model.Materials.IsSelectAny() || !co_await ConfirmAsync()) co_return false;
  std::vector<NetworkModel::PotentialGaugeConsumeInfoBase> used;
  // Sends an entry for each item with a count above zero. Each names its gauge, which is how one
  // request can serve several gauges in a bulk lesson.
  for (auto& item : model.Materials.Items)
    if (item->UseNum > 0) used.push_back(NetworkModel::PotentialItemConsumeInfo(item->GaugeId, item->Id, item->UseNum));
  // Card and increases are kept from before the request, because the update published after it
  // reaches the model, while the animation starts from the old state.
  auto before = model.Base;
  auto gained = model.ForecastGauges();
  if (!co_await ovo::Network::LessonNetworkService::ConnectItemProduceAsync(before->UserCardId(), used)) co_return false;
  OnUpdateUserCard.Publish(before->UserCardId());
  // The animation shows a single item, so when several were used the first stands for them all.
  co_await PlayAnimationAsync<ItemProduceLessonAnimator>(*this, before, gained, used.front().itemId.value_or(0));
  co_return true;
}

Task<> ItemProduceLessonPresenter::StartLessonAsync() {
  auto before = model.Base;
  // Must be asked before the lesson: afterwards these gauges are simply full and no longer newly
  // so.
  auto filled = model.NewlyMaxedGauges();
  // ProduceAsync runs first and in any case. The popup for the leader skill follows just when the
  // lesson went through and a gauge of that type was among those filled by it.
  if (!co_await ProduceAsync() || !std::ranges::count(filled, PotentialGaugeType::BattleLeaderSkill, &PotentialGaugeModel::GaugeType))
    co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<BattleLeaderSkillSelectPopup>();
  popup->Initialize(before->UserCardId(), static_cast<int32_t>(before->UserCardModel().CardId), BattleLeaderSkillPopupType::Unlock);
  // The lesson itself was published in ProduceAsync. A confirmed choice in the popup changes the
  // card again and needs a notice of its own.
  if (co_await popup->ShowAndWaitHidePopupAsync()) OnUpdateUserCard.Publish(before->UserCardId());
}

}
