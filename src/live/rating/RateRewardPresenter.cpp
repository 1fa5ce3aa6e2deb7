/*
 * Shows the reward steps of the total rate as a scrolling list and plays what a live has reached.
 * SetRewards turns the model's steps into shared list items and has to run first, since the later
 * calls index those items by the model's step numbers. ShowReachedAsync then stamps the reached
 * steps, lists their rewards if there were several, and marks the next step. Nodes draw from their
 * items, so a stamp or a mark also changes the item and survives a redraw.
 */
#include "RateRewardPresenter.h"
#include "TotalRateView.h"
#include "engine/anim/Tween.h"
#include "foundation/InputBlocker.h"
#include "foundation/Sounds.h"
#include "foundation/TaskExtensions.h"
#include "player/RewardPopups.h"
#include "ui/lists/IsSeen.h"

namespace RateDetail {

using namespace Popup::RateDetail;

struct StepItem : IFlexibleSizeListData {
  explicit StepItem(OneRateRewardModel step) : Step(std::move(step)) {}
  OneRateRewardModel Step;
  // Separate from Step.IsNextReward, so that the frame can stay hidden until the stamps are done.
  bool IsShowNextRewardFrame = false;
};

class RateRewardNode : public ScrollListNodeBase {
  COMPONENT(RateRewardNode, ScrollListNodeBase)
  FIELD(totalRateView, Ref<LiveStage::TotalRateView>);
  FIELD(rewardIconBase, Ref<RewardIconWithAmount>);
  FIELD(achievedIcon, Ref<Object>);
  FIELD(blackCover, Ref<Object>);
  FIELD(nextRewardFrame, Ref<TweenerAlpha>);
  RECORD_END
public:
  void UpdateData() override {
    auto item = Data<StepItem>();
    if (!item) return;
    totalRateView->Render(item->Step.Border, false, false);
    auto& rewards = item->Step.Rewards;
    // Icons are cloned as needed and kept. A node that showed three rewards and now has one hides
    // the other two below.
    while (icons.size() < rewards.size()) {
      auto& base = rewardIconBase->Host();
      icons.push_back(base.Clone(base.Parent())->Get<RewardIconWithAmount>());
    }
    for (size_t i = 0; i < icons.size(); ++i) {
      icons[i]->Host().SetActive(i < rewards.size());
      if (i < rewards.size()) icons[i]->SetData(rewards[i]);
    }
    bool isReached = item->Step.State == RewardAchieveState::AlreadyAchieved;
    achievedIcon->SetActive(isReached);
    blackCover->SetActive(isReached);
    nextRewardFrame->Host().SetActive(item->IsShowNextRewardFrame);
  }
  Task<> PlayStampAsync(CancelToken token) {
    auto alpha = achievedIcon->Get<CanvasGroup>();
    achievedIcon->SetScale(3);
    alpha->SetAlpha(0);
    achievedIcon->SetActive(true);
    auto fall = Tween::Scale(*achievedIcon, 1, 0.3f).SetEase(Ease::InCubic);
    Tween::Alpha(*alpha, 1, 0.3f);
    // A cancel completes the fall instead of dropping it, so the cover and the sound still follow.
    auto hurry = token.OnCancel([icon = achievedIcon] { Tween::CompleteAll(*icon); });
    co_await fall;
    blackCover->SetActive(true);
    PlaySE(SE::ScoutRecover);
  }
  void ShowNextFrame() {
    nextRewardFrame->Host().SetActive(true);
    nextRewardFrame->PlayAnimation();
  }

private:
  std::vector<Ref<RewardIconWithAmount>> icons;
};

void RateRewardPresenter::SetRewards(const RateRewardModel& model, bool isNextMarked) {
  steps.clear();
  for (auto& step : model.Steps) {
    steps.push_back(std::make_shared<StepItem>(step));
    steps.back()->IsShowNextRewardFrame = isNextMarked && step.IsNextReward;
  }
  scrollList->MakeList(steps, model.PickupId);
}

// Where a step can be seen, so that none is missed.
Task<RateRewardNode*> RateRewardPresenter::BringAsync(int step) {
  // Nodes are looked up only after the scrolling; the result can be null, and both callers check
  // it.
  if (!IsSeen(*scrollList, step)) co_await scrollList->ScrollTo(step, 0.3f, Ease::OutCubic, ovo::ScrollList::AlignmentType::Center);
  co_return dynamic_cast<RateRewardNode*>(scrollList->FindNode(step));
}

// One after the other; after a tap all that are left at once.
Task<> RateRewardPresenter::StampAsync(std::vector<int> reached, CancelToken token) {
  for (int step : reached) {
    // After a cancel the loop goes on without scrolling or stamping. With steps 7, 6 and 5 and a
    // tap during 7, the other two only change their state.
    auto node = token.IsCanceled() ? nullptr : co_await BringAsync(step);
    if (node) co_await node->PlayStampAsync(token);
    steps[step]->Step.State = RewardAchieveState::AlreadyAchieved;
  }
  // Redraws from the items, which brings up the stamps that were skipped.
  scrollList->UpdateAllNode();
}

Task<> RateRewardPresenter::ShowReachedAsync(RateRewardModel model) {
  {
    InputBlock block;
    CancelSource skip;
    co_await TaskExtensions::ToCanForceCompleteByTap(StampAsync(model.Reached, skip), skip);
  }
  // A single step tells by itself what it brings; of several only the last stays in sight.
  if (model.Reached.size() > 1) co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup(model.GetRewards());
  int next = model.NextReward();
  if (next < 0) co_return;
  // Set before the scrolling, so that a node drawn on the way already has its frame; ShowNextFrame
  // adds the animation.
  steps[next]->IsShowNextRewardFrame = true;
  if (auto node = co_await BringAsync(next)) node->ShowNextFrame();
}

DEFINE_COMPONENT(RateRewardPresenter)

}
