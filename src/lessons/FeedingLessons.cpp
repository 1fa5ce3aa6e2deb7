// Group lesson and sparkle: the player feeds the card with stock cards.
#include "LessonAnimation.h"
#include "LessonRequests.h"
#include "MaterialList.h"
#include "cards/detail/GrowthViews.h"
#include "foundation/text/Format.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace Lessons {

namespace Network = ovo::Network::LessonNetworkService;

// Holds the course that both feeding lessons share. A change of materials updates the model and
// redraws the view, and a decided lesson goes through confirmation, request and animation in
// StartLessonAsync. A derived class supplies the model, the status display, the messages, the
// request and the animator.
class FeedingLessonPresenter : public LessonPresenter {
  ABSTRACT_COMPONENT(FeedingLessonPresenter, LessonPresenter)
  FIELD(materials, Ref<LessonMaterialList>);
  FIELD(buttons, Ref<LessonButtonsView>);
  FIELD(congratulationsObj, Ref<Object>);       // with the list of a card that has reached everything
  RECORD_END
public:
  void OnCreate() override;
  void UpdateUserCard(const Record& record) override { Model().UpdateUserCard(record); }
  // Needs a base card in the model, since Base is dereferenced directly here as in Show and
  // UpdateView.
  bool CanTake() override { return !Model().IsMax(*Model().Base); }
  void ResetSelectState() override { Model().ResetSelectState(); }
  void Show() override;

protected:
  virtual FeedingLessonModel& Model() = 0;
  virtual void RenderStatus() = 0;
  virtual MessageID FullMessage(const Card::UserCard& card) const = 0;
  virtual MessageID Question() const = 0;
  using StockCards = Engine::OrderedMap<int64_t, int64_t>;
  // A result of false ends StartLessonAsync before the update is published or an animation starts.
  virtual Task<bool> ConnectAsync(int64_t userCardId, StockCards used) = 0;
  virtual Task<> AnimateAsync(CardRef before, CardRef after, std::vector<int64_t> partners) = 0;

private:
  void UpdateView();
  Task<bool> ConfirmAsync(StockCards used);
  Task<> StartLessonAsync();
};

class GroupLessonPresenter : public FeedingLessonPresenter {
  COMPONENT(GroupLessonPresenter, FeedingLessonPresenter)
  FIELD(level, Ref<ChangeView>);
  FIELD(maxLevelText, Ref<Text>);
  FIELD(expGauge, Ref<ovo::Component::Gauge>);
  FIELD(atk, Ref<ChangeView>);
  FIELD(hp, Ref<ChangeView>);
  RECORD_END
  FeedingLessonModel& Model() override { return model; }
  void RenderStatus() override;
  // Show asks for this only once the card is at its maximum. The break level then decides whether
  // that is the very end or just the end of the present levels.
  MessageID FullMessage(const Card::UserCard& card) const override {
    return card.IsBreakLevelMax() ? MessageID::BreakLevelMaxMessage : MessageID::PartnerSelectAlertLevelMax;
  }
  MessageID Question() const override { return MessageID::GroupLessonConfirm; }
  Task<bool> ConnectAsync(int64_t userCardId, StockCards used) override;
  Task<> AnimateAsync(CardRef before, CardRef after, std::vector<int64_t> partners) override;
  GroupLessonModel model;
};

class IdolSparkleLessonPresenter : public FeedingLessonPresenter {
  COMPONENT(IdolSparkleLessonPresenter, FeedingLessonPresenter)
  FIELD(levelText, Ref<Text>);
  FIELD(levelCap, Ref<ChangeView>);
  FIELD(sparkleInfoView, Ref<ovo::Idol::SparkleInfoView>);
  RECORD_END
  FeedingLessonModel& Model() override { return model; }
  void RenderStatus() override;
  MessageID FullMessage(const Card::UserCard&) const override { return MessageID::AllSparkleGaugeIsMax; }
  MessageID Question() const override { return MessageID::IdolSparkleLessonConfirm; }
  Task<bool> ConnectAsync(int64_t userCardId, StockCards used) override;
  Task<> AnimateAsync(CardRef before, CardRef after, std::vector<int64_t> partners) override;
  IdolSparkleLessonModel model;
};

// ---- what both do

void FeedingLessonPresenter::OnCreate() {
  // The model is updated before the view, because UpdateView reads the forecast card and the
  // selection from it.
  materials->OnChosen().Subscribe(*this, [this] {
    Model().Update();
    UpdateView();
  });
  buttons->decideButton->Clicked().Subscribe(*this, [this] { Forget(StartLessonAsync()); });
  buttons->resetButton->Clicked().Subscribe(*this, [this] {
    Model().ResetSelectState();
    UpdateView();
  });
  buttons->recommendButton->Clicked().Subscribe(*this, [this] {
    Model().SelectRecommend();
    UpdateView();
  });
}

void FeedingLessonPresenter::Show() {
  LessonPresenter::Show();
  auto& card = *Model().Base;
  bool isMax = Model().IsMax(card);
  // A card can be at its maximum for this lesson without having reached its last break level. It
  // then gets the message below but no congratulations.
  congratulationsObj->SetActive(isMax && card.IsBreakLevelMax());
  if (isMax) materials->SetNoElementsMessage(FullMessage(card));
  // A card at its maximum gets an empty list, so that the message set just above has its place.
  // The default-made list gives both branches the same type.
  materials->MakeList(isMax ? decltype(Model().Materials.Items)() : Model().Materials.Items);
  UpdateView();
}

void FeedingLessonPresenter::UpdateView() {
  materials->UpdateAllNode();
  // The second flag asks the forecast card and not the base card: once the chosen materials would
  // fill the card there is no room for more, though the base card still has some.
  buttons->UpdateButtonsState(Model().Materials.IsSelectAny(), !Model().IsMax(*Model().Forecast));
  RenderStatus();
}

// Writes one line for each kind of stock card, its name followed by a count such as ×3. The last
// line break and the one added here leave an empty line before the question.
Task<bool> FeedingLessonPresenter::ConfirmAsync(StockCards used) {
  std::string text;
  for (auto& [id, num] : used) text += RewardData(RewardType::Card, id, num).Name() + " ×" + std::to_string(num) + "\n";
  co_return co_await DevuPopupCreator::OkCancelPopupAsync(text + "\n" + MessageManager::GetMessage(Question()));
}

// Takes the use counts and the card's id into locals first, so that the confirmation, the request
// and the animation work with the same values whatever happens to the model between the awaits.
Task<> FeedingLessonPresenter::StartLessonAsync() {
  Model().Update();
  auto used = Model().Materials.UseNums();
  auto id = Model().Base->UserCardId();
  // With nothing chosen the left side already ends the lesson, and no popup opens.
  if (used.empty() || !co_await ConfirmAsync(used)) co_return;
  // Lives until the coroutine ends, so it spans the request and the animation and is also released
  // when the request fails.
  Ticker::Pause noNews;
  // Has to be fetched before the request. The card is fetched again for the animation below, which
  // compares the two states.
  auto before = ovo::UserCardModelService::GetUserCard(id);
  if (!co_await ConnectAsync(id, used)) co_return;
  OnUpdateUserCard.Publish(id);
  std::vector<int64_t> partners;
  // Lists one entry for each card used, not for each kind: two of card 7 and one of card 9 give 7,
  // 7, 9. The limit shortens just the animation, as the request has already carried the full
  // counts.
  for (auto& [card, num] : used)
    for (int64_t i = 0; i < num && partners.size() < FeedingAnimation::PartnerMaxNum; ++i) partners.push_back(card);
  co_await AnimateAsync(before, ovo::UserCardModelService::GetUserCard(id), std::move(partners));
}

// ---- group lesson

void GroupLessonPresenter::RenderStatus() {
  auto &now = *model.Base, &then = *model.Forecast;
  level->Show(now.BasicStatusModel().Level, then.BasicStatusModel().Level);
  maxLevelText->SetText(std::to_string(now.CurrentMaxLevel()));
  expGauge->Initialize(now.GetExpProgress());
  // The flag tells the gauge that a level lies between the two values. Progress alone can't show
  // it: going from 0.8 at level 10 to 0.3 at level 11 looks like a loss.
  expGauge->UpdateProgress(then.GetExpProgress(), then.BasicStatusModel().Level != now.BasicStatusModel().Level);
  atk->Show(now.GetAtk({.useAuraEffect = false}), then.GetAtk({.useAuraEffect = false}));
  hp->Show(now.GetHP({.useAuraEffect = false}), then.GetHP({.useAuraEffect = false}));
}
Task<bool> GroupLessonPresenter::ConnectAsync(int64_t userCardId, StockCards used) {
  return Network::ConnectGroupLessonAsync(userCardId, std::move(used));
}
Task<> GroupLessonPresenter::AnimateAsync(CardRef before, CardRef after, std::vector<int64_t> partners) {
  return PlayAnimationAsync<GroupLessonAnimator>(*this, before, after, std::move(partners));
}

// ---- sparkle

void IdolSparkleLessonPresenter::RenderStatus() {
  auto &now = *model.Base, &then = *model.Forecast;
  levelText->SetText(Format("Lv.{0}", now.BasicStatusModel().Level));
  // Feeding here raises the level cap, so the cap is shown as a change while the level above comes
  // from the base card alone.
  levelCap->Show(now.CurrentMaxLevel(), then.CurrentMaxLevel());
  // The present state goes in first, then the forecast with the ids of the gauges that rise
  // between the two cards.
  sparkleInfoView->Initialize(now.SparkleModel());
  sparkleInfoView->Show(then.SparkleModel(), IdolSparkleLessonModel::LevelUpGaugeIds(now, then));
}
Task<bool> IdolSparkleLessonPresenter::ConnectAsync(int64_t userCardId, StockCards used) {
  return Network::ConnectSparkleLessonAsync(userCardId, std::move(used));
}
Task<> IdolSparkleLessonPresenter::AnimateAsync(CardRef before, CardRef after, std::vector<int64_t> partners) {
  return PlayAnimationAsync<IdolSparkleLessonAnimator>(*this, before, after, std::move(partners));
}

}
