#include "RateDetailPopup.h"
#include "TotalRateMasters.h"
#include "TotalRateView.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "foundation/InputBlocker.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "live/result/Hooks.h"
#include "live/view/ChartLook.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/lists/IsSeen.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupCreator.h"

namespace RateDetail {

using namespace Popup::RateDetail;

// ---- a chart

struct ChartItem : IFlexibleSizeListData {
  ChartItem(const ChartModel& chart, int32_t rank) : Chart(chart), Rank(rank) {}
  const ChartModel& Chart;
  int32_t Rank;                                 // 0: none
};

class RateChartNode : public ScrollListNodeBase {
  COMPONENT(RateChartNode, ScrollListNodeBase)
  FIELD(rank, Ref<Panel>);
  FIELD(rankText, Ref<Text>);
  FIELD(rankColors, std::vector<Color>);        // of the first places; the last one is that of all others
  FIELD(jacket, Ref<RawImage>);
  FIELD(musicName, Ref<Text>);
  FIELD(difficulty, Ref<Panel>);
  FIELD(level, Ref<Text>);
  FIELD(rating, Ref<Text>);
  FIELD(maxRating, Ref<Text>);
  FIELD(playButton, Ref<Button>);
  RECORD_END
public:
  void onCreate() override {
    playButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
  }
  void UpdateData() override {
    auto item = Data<ChartItem>();
    if (!item) return;
    auto& chart = item->Chart;
    rank->Host().SetActive(item->Rank > 0);
    rankText->SetText(std::to_string(item->Rank));
    if (!rankColors.empty()) rank->SetColor(rankColors[std::clamp<size_t>(item->Rank, 1, rankColors.size()) - 1]);
    ResourceManager::Instance().LoadTexture(*jacket, chart.MusicInfo.JacketName());
    musicName->SetText(chart.ChartName());
    difficulty->SetColor(ChartLook::ColorOf(chart.Difficulty));
    level->SetText(chart.LevelText);
    rating->SetText(chart.RatingText());
    maxRating->SetText(fmt::format("{:.2f}", RatingNumber::GetMaxRate(chart.Level)));
  }
};

// ---- a step and its rewards

struct StepItem : IFlexibleSizeListData {
  explicit StepItem(OneRateRewardModel step) : Step(std::move(step)) {}
  OneRateRewardModel Step;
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

// ---- the popup

class RateDetailPopup : public PopupBase<RateDetailPopup> {
  COMPONENT(RateDetailPopup, PopupBase<RateDetailPopup>)
  FIELD(totalRateView, Ref<LiveStage::TotalRateView>);
  FIELD(userName, Ref<Text>);
  FIELD(userCardIcon, Ref<CardIcon>);
  FIELD(description, Ref<Text>);
  FIELD(tabs, std::vector<Ref<Toggle>>);        // breakdown, rewards, recommended
  FIELD(breakdownList, Ref<ovo::ScrollList>);
  FIELD(rewardList, Ref<ovo::ScrollList>);
  FIELD(recommendList, Ref<ovo::ScrollList>);
  FIELD(helpButton, Ref<Object>);
  FIELD(tabRow, Ref<Object>);
  FIELD(onlyRewards, Ref<Object>);              // what stands in place of the tabs where there is nothing to choose
  FIELD(okButton, Ref<Object>);                 // only there
  RECORD_END
public:
  enum class ToggleType { TotalRateBreakdown, RateReward, Recommend };

  void Initialize(const std::vector<const ChartModel*>& charts, int64_t totalRating, std::function<void(const ChartModel&)> onPlay) {
    SetHead(totalRating);
    TotalRateBreakdownModel breakdown(charts);
    RateRecommendModel recommended(totalRating, charts, static_cast<int32_t>(breakdown.ChartModelList.size()));
    SetRewards(RateRewardModel(totalRating, {}), true);
    SetCharts(*breakdownList, breakdown.ChartModelList, true, onPlay);
    SetCharts(*recommendList, recommended.ChartModelList, false, onPlay);
  }

  // After a live that has passed a border: only what it brings.
  void Initialize(const NetworkModel::RatingInfo& ratingInfo) {
    SetHead(ratingInfo.totalRating.value_or(0));
    helpButton->SetActive(false);
    tabRow->SetActive(false);
    onlyRewards->SetActive(true);
    okButton->SetActive(true);
    rewardList->Host().SetOffsets({0, 88}, {});
    RateRewardModel model(ratingInfo.BeforeTotalRating(), ratingInfo);
    SetRewards(model, false);
    if (!model.Reached.empty()) Forget(ShowReachedAsync(std::move(model)));
  }

private:
  Toggle& TabOf(ToggleType type) { return *tabs[static_cast<size_t>(type)]; }

  void SetHead(int64_t totalRating) {
    auto& player = Player::Instance().UserStatus;
    totalRateView->Render(totalRating, TotalRatingNumber::IsMaxRate(totalRating), false);
    userCardIcon->SetData(CardMaster::GetByPK(player.profileCardId));
    userName->SetText(player.userName);
    for (size_t i = 0; i < tabs.size(); ++i)
      tabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
        if (isOn) Show(static_cast<ToggleType>(i));
      });
    TabOf(ToggleType::RateReward).SetSilently(true);
    Show(ToggleType::RateReward);
  }

  void Show(ToggleType type) {
    constexpr MessageID words[]{
      MessageID::TotalRateBreakdownDescription, MessageID::RateRewardDescription, MessageID::ReccommendSongDescription};
    description->SetText(MessageManager::GetMessage(words[static_cast<size_t>(type)]));
    ovo::ScrollList* lists[]{breakdownList.Get(), rewardList.Get(), recommendList.Get()};
    for (size_t i = 0; i < std::size(lists); ++i) lists[i]->Host().SetActive(i == static_cast<size_t>(type));
  }

  void SetCharts(ovo::ScrollList& list, const std::vector<const ChartModel*>& charts, bool isRanked,
    const std::function<void(const ChartModel&)>& onPlay) {
    std::vector<std::shared_ptr<ChartItem>> items;
    for (auto chart : charts) items.push_back(std::make_shared<ChartItem>(*chart, isRanked ? static_cast<int32_t>(items.size()) + 1 : 0));
    list.AddNodeTapEvent([this, items, onPlay](int index) {
      onPlay(items[index]->Chart);
      Forget(HideAsync());
    });
    list.MakeList(items);
  }

  void SetRewards(const RateRewardModel& model, bool isNextMarked) {
    steps.clear();
    for (auto& step : model.Steps) {
      steps.push_back(std::make_shared<StepItem>(step));
      steps.back()->IsShowNextRewardFrame = isNextMarked && step.IsNextReward;
    }
    rewardList->MakeList(steps, model.PickupId);
  }

  // Where a step can be seen, so that none is missed.
  Task<RateRewardNode*> BringAsync(int step) {
    if (!IsSeen(*rewardList, step)) co_await rewardList->ScrollTo(step, 0.3f, Ease::OutCubic, ovo::ScrollList::AlignmentType::Center);
    co_return dynamic_cast<RateRewardNode*>(rewardList->FindNode(step));
  }

  // One after the other; after a tap all that are left at once.
  Task<> StampAsync(std::vector<int> reached, CancelToken token) {
    for (int step : reached) {
      auto node = token.IsCanceled() ? nullptr : co_await BringAsync(step);
      if (node) co_await node->PlayStampAsync(token);
      steps[step]->Step.State = RewardAchieveState::AlreadyAchieved;
    }
    rewardList->UpdateAllNode();
  }

  Task<> ShowReachedAsync(RateRewardModel model) {
    {
      InputBlock block;
      CancelSource skip;
      co_await TaskExtensions::ToCanForceCompleteByTap(StampAsync(model.Reached, skip), skip);
    }
    int next = model.NextReward();
    if (next < 0) co_return;
    steps[next]->IsShowNextRewardFrame = true;
    if (auto node = co_await BringAsync(next)) node->ShowNextFrame();
  }

  std::vector<std::shared_ptr<StepItem>> steps;
};

// A live whose total rate has come over a border.
static Task<> ShowReachedAfterLiveAsync(const LiveResultModel& model) {
  auto info = model.Score() ? model.Score()->ratingInfo : std::nullopt;
  if (!info || !info->totalRating) co_return;
  auto next = TotalRateRewardMaster::GetNextRewardMaster(info->BeforeTotalRating());
  if (!next || *info->totalRating < next->Border) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<RateDetailPopup>();
  popup->Initialize(*info);
  co_await popup->ShowAndWaitHidePopupAsync();
}
AT_START { Hooks::showTotalRateReward = ShowReachedAfterLiveAsync; }

}

Task<> RateDetailPopupUseCase::ShowAsync(
  std::vector<const ChartModel*> charts, int64_t totalRating, std::function<void(const ChartModel&)> onPlay) {
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<RateDetail::RateDetailPopup>();
  popup->Initialize(charts, totalRating, std::move(onPlay));
  co_await popup->ShowAsync();
}
