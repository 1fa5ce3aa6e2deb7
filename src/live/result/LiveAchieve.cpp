/*
 * Works out which reward steps of a chart a live has reached, and stamps them onto the screen.
 * RecordAfterLive turns the reply into one entry for each type, and LiveAchieveModel sets these
 * against the chart's earlier record. The views first render the earlier ranks and stamps, then
 * let the new ones fall into place. One cancel token runs through all the effects, so a tap brings
 * them to their end together. AchievePopup joins these parts and, in the tutorial, goes on to a
 * scene and the reward popup.
 */
#include "LiveAchieve.h"
#include "LiveResultPhase.h"
#include "foundation/Sounds.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/NumberExtension.h"
#include "live/view/ChartLook.h"
#include "net/TutorialManager.h"
#include "player/RewardPopups.h"
#include "story/player/AdvUseCase.h"
#include "ui/popups/PopupCreator.h"

namespace LiveStage {

UserAchieveList RecordAfterLive(LivePlayMode playMode, const NetworkModel::LiveResultLiveRecordNetworkModel& after) {
  UserAchieveList list{{{AchieveType::Score}, {AchieveType::Combo}, {AchieveType::Clear}}};
  if (playMode == LivePlayMode::Practice) return list;
  auto record = after.record.value_or(NetworkModel::ChartBestRecordNetworkModel());
  auto reward = after.reward.value_or(NetworkModel::ChartBestRewardNetworkModel());
  // The enum value is the index into the list, so the entries above must stand in the order of
  // AchieveType.
  auto set = [&](AchieveType type, int32_t value, int32_t rank) {
    auto& achieve = list[static_cast<size_t>(type)];
    achieve.HighValue = value;
    achieve.RewardRank = static_cast<AchieveRank>(rank);
  };
  set(AchieveType::Clear, record.clear, reward.clear);
  // Any other mode keeps score and combo at their defaults, so that only its clears can reach a
  // step.
  if (playMode != LivePlayMode::Normal) return list;
  set(AchieveType::Score, record.score, reward.score);
  set(AchieveType::Combo, record.combo, reward.combo);
  return list;
}

const LiveAchieveItemModel* LiveAchieveTypeItemModel::NextItem() const {
  // The first match is the nearest goal only because the constructor adds the steps in rising
  // rank. The pointer leads into ItemModelList and lasts no longer than that list stays unchanged.
  auto next = std::ranges::find(ItemModelList, AchieveState::NotAchieved, &LiveAchieveItemModel::State);
  return next == ItemModelList.end() ? nullptr : &*next;
}

LiveAchieveModel::LiveAchieveModel(const ChartModel& chart, const std::optional<UserAchieveList>& after) : Chart(chart.ToChart()) {
  for (size_t i = 0; i < Types.size(); ++i) {
    auto& type = Types[i];
    auto& before = chart.UserAchieveList()[i];
    auto now = after ? (*after)[i] : UserAchieveModel();
    type.HighValue = std::max(before.HighValue, now.HighValue);
    // The rank after the live starts from the earlier one and is only ever raised below, so a
    // weaker live cannot lower it.
    type.BeforeHighRank = type.AfterHighRank = before.HighRank;
    type.RewardRank = std::max(before.RewardRank, now.RewardRank);
    auto steps = chart.LiveRecordModel.GetAchieveRewardList(static_cast<AchieveType>(i));
    std::ranges::sort(steps, {}, &LiveRewardMaster::Rank);
    for (auto* step : steps) {
      auto rank = static_cast<AchieveRank>(step->Rank);
      if (step->Border <= now.HighValue) type.AfterHighRank = std::max(type.AfterHighRank, rank);
      // The lowest step gives no item, but it is skipped only after the rank check above, so it
      // still counts towards AfterHighRank.
      if (step == steps.front()) continue;
      // The state follows the rewarded ranks, not the border. With steps of rank 1 to 4, a reward
      // rank of 2 before and 3 now, rank 1 is left out, 2 is AlreadyAchieved, 3 is AchieveNow and
      // 4 is NotAchieved.
      type.ItemModelList.push_back({.Border = step->Border,
        .Rank = rank,
        .RewardData = ::RewardData(step->RewardType, 0, step->RewardNum),
        .State = rank <= before.RewardRank ? AchieveState::AlreadyAchieved
          : rank <= now.RewardRank         ? AchieveState::AchieveNow
                                           : AchieveState::NotAchieved});
    }
  }
}

std::vector<RewardData> LiveAchieveModel::GetRewards() const {
  std::vector<RewardData> rewards;
  for (auto& type : Types)
    for (auto& item : type.ItemModelList)
      if (item.State == AchieveState::AchieveNow) rewards.push_back(item.RewardData);
  return rewards;
}

bool LiveAchieveModel::ExistsAchieved() const {
  // A rank can rise without a reward, for it comes from the borders while rewards come from the
  // reward rank; hence both are asked.
  return !GetRewards().empty() || std::ranges::any_of(Types, &LiveAchieveTypeItemModel::IsRankUp);
}

int64_t LiveAchieveModel::CountNotAchieved() const {
  int64_t count = 0;
  for (auto& type : Types) count += std::ranges::count(type.ItemModelList, AchieveState::NotAchieved, &LiveAchieveItemModel::State);
  return count;
}

// ---- stamps

// What falls onto the paper from in front of the screen.
static Task<> FallAsync(Ref<Object> stamp, Ref<CanvasGroup> group, float delay, CancelToken token) {
  co_await ResultParts::WaitAsync(delay, token);
  stamp->SetActive(true);
  // Cancelled during the delay, the stamp skips its fall and goes straight to the final pose
  // below.
  if (!token.IsCanceled()) {
    stamp->SetScale(3);
    group->SetAlpha(0);
    auto fall = Tween::Scale(*stamp, 1, 0.5f).SetEase(Ease::InCubic);
    Tween::Alpha(*group, 1, 0.5f);
    // Lives until the end of this block, so a cancel in mid-fall completes the tweens and lets the
    // await below return.
    auto hurry = token.OnCancel([stamp] { Tween::CompleteAll(*stamp); });
    co_await fall;
  }
  // Set on every path, since the fade is not awaited and a skipped fall has set neither value.
  stamp->SetScale(1);
  group->SetAlpha(1);
  // Silent when skipped: the tap plays this sound once itself, instead of once for each stamp.
  if (!token.IsCanceled()) PlaySE(SE::ScoutRecover);
}

void AchieveRankIcon::Render(AchieveRank rank) {
  icon->SetColor(ChartLook::ColorOf(rank));
  letter->SetText(rank == AchieveRank::None ? "-" : NameOf(rank));
}
Task<> AchieveRankIcon::PlayAsync(AchieveRank rank, float delay, CancelToken token) {
  // The delay is waited out here and FallAsync gets 0, so the old rank stays visible until its
  // turn comes.
  co_await ResultParts::WaitAsync(delay, token);
  Render(rank);
  co_await FallAsync(&icon->Host(), icon->Get<CanvasGroup>(), 0, token);
  particle->Play();
}

void AchieveItemIcon::Render(const LiveAchieveItemModel* item) {
  Host().SetActive(item != nullptr);
  if (!item) return;
  target->SetText(NumberExtension::ToCommaString(item->Border));
  rewardIcon->SetData(item->RewardData);
  // A step reached just now is still drawn without its stamp; PlayAsync adds it.
  ShowAchieved(item->State == AchieveState::AlreadyAchieved);
}
void AchieveItemIcon::ShowAchieved(bool isAchieved) {
  achievedBase->Host().SetActive(isAchieved);
  rewardIcon->SetGrayOut(isAchieved);
}
Task<> AchieveItemIcon::PlayAsync(float delay, CancelToken token) {
  co_await FallAsync(&achievedBase->Host(), achievedBase, delay, token);
  ShowAchieved(true);
  particle->Play();
}

void LiveAchieveTypeItemView::Render(const LiveAchieveTypeItemModel& model) {
  highValue->SetText(NumberExtension::ToCommaString(model.HighValue));
  achieveRankIcon->Render(model.BeforeHighRank);
  for (size_t i = 0; i < achieveItemIcons.size(); ++i)
    achieveItemIcons[i]->Render(i < model.ItemModelList.size() ? &model.ItemModelList[i] : nullptr);
}

void LiveAchieveView::Render(const LiveAchieveModel& model) {
  chartInfo->Render(model.Chart);
  // The views are matched to the types by position, so they must follow AchieveType and number no
  // more than three.
  for (size_t i = 0; i < achieveTypeItemViews.size(); ++i) achieveTypeItemViews[i]->Render(model.Types[i]);
}

Task<> LiveAchieveView::PlayEffectAnimationAsync(LiveAchieveModel model) {
  InputBlock block;
  CancelSource skip;
  // The effects listen to the same source that the tap handling gets, so one cancel reaches all of
  // them.
  co_await TaskExtensions::ToCanForceCompleteByTap(PlayEffectsAsync(std::move(model), skip), skip, [] { PlaySE(SE::ScoutRecover); });
}

Task<> LiveAchieveView::PlayEffectsAsync(LiveAchieveModel model, CancelToken token) {
  co_await ResultParts::WaitAsync(0.5f, token);
  std::vector<Task<>> effects;
  int rewards = 0;
  // Only rewards move the delay on, so a rank falls together with the next reward. If score has a
  // new rank and two rewards, and combo a new rank and one reward, score's rank comes at 0, its
  // rewards at 0 and 0.1, and combo's rank and reward both at 0.2 seconds.
  auto delay = [&] { return static_cast<float>(rewards) * AnimationDelayTime; };
  for (size_t i = 0; i < achieveTypeItemViews.size(); ++i) {
    auto& type = model.Types[i];
    auto& view = *achieveTypeItemViews[i];
    if (type.IsRankUp()) effects.push_back(view.achieveRankIcon->PlayAsync(type.AfterHighRank, delay(), token));
    for (size_t step = 0; step < std::min(type.ItemModelList.size(), view.achieveItemIcons.size()); ++step) {
      if (type.ItemModelList[step].State != AchieveState::AchieveNow) continue;
      effects.push_back(view.achieveItemIcons[step]->PlayAsync(delay(), token));
      ++rewards;
    }
  }
  co_await WhenAll(std::move(effects));
  co_await ResultParts::WaitAsync(1, token);
}

}

Task<> AchievePopup::ShowAndWaitHideAsync(LiveStage::LiveAchieveModel model) {
  auto popup = co_await PopupCreator::CreatePopupAsync<AchievePopup>();
  popup->view->Render(model);
  co_await popup->ShowAsync();
  // Runs beside the wait for hiding, not before it. The model was rendered before the popup
  // appeared, so the earlier state is what the player sees first.
  Forget(popup->SetDataAsync(std::move(model)));
  co_await popup->WaitHidePopupAsync();
}

Task<> AchievePopup::SetDataAsync(LiveStage::LiveAchieveModel model) {
  // Passes a copy, because the rewards are read from the model afterwards.
  co_await view->PlayEffectAnimationAsync(model);
  auto rewards = model.GetRewards();
  // They are stamped here already; only who sees it for the first time is told apart.
  if (rewards.empty() || !TutorialManager::Instance().InTutorial()) co_return;
  {
    // Ends with these braces, so input is blocked for this wait but not by it during the scene and
    // the popup that follow.
    InputBlock block;
    co_await WaitForInputOrSeconds(6);
  }
  co_await ovo::Adv::AdvCreator::PlayTutorialAdvAsync(TutorialScenarioId::LiveResultReward);
  co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup(std::move(rewards));
}

DEFINE_COMPONENT(LiveStage::AchieveRankIcon)
DEFINE_COMPONENT(LiveStage::AchieveItemIcon)
DEFINE_COMPONENT(LiveStage::LiveAchieveTypeItemView)
DEFINE_COMPONENT(LiveStage::LiveAchieveView)
DEFINE_COMPONENT(AchievePopup)
