/*
 * Shows the total rate in one popup with two uses. From the song list it has three tabs: the
 * charts that count, the rewards and the recommended charts. After a live that reached a border it
 * shows the rewards alone, with the new ones presented. Both ways set the head first, which also
 * opens the rewards tab, and then fill the lists from the models. The second way is entered
 * through a hook set at start.
 */
#include "RateDetailPopup.h"
#include "RateChartList.h"
#include "RateRewardPresenter.h"
#include "TotalRateMasters.h"
#include "TotalRateView.h"
#include "cards/CardIcon.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/MessageManager.h"
#include "live/result/Hooks.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"

namespace RateDetail {

using namespace Popup::RateDetail;

class RateDetailPopup : public PopupBase<RateDetailPopup> {
  COMPONENT(RateDetailPopup, PopupBase<RateDetailPopup>)
  FIELD(totalRateView, Ref<LiveStage::TotalRateView>);
  FIELD(userName, Ref<Text>);
  FIELD(userCardIcon, Ref<CardIcon>);
  FIELD(description, Ref<Text>);
  // The order must be that of ToggleType, whose values are used as indexes here and in Show.
  FIELD(tabs, std::vector<Ref<Toggle>>);        // breakdown, rewards, recommended
  FIELD(breakdownList, Ref<ovo::ScrollList>);
  FIELD(rateRewardDetail, Ref<RateRewardPresenter>);
  FIELD(recommendList, Ref<ovo::ScrollList>);
  FIELD(helpButton, Ref<Object>);
  FIELD(tabRow, Ref<Object>);
  FIELD(onlyRewards, Ref<Object>);              // what stands in place of the tabs where there is nothing to choose
  FIELD(okButton, Ref<Object>);                 // only there
  RECORD_END
public:
  enum class ToggleType { TotalRateBreakdown, RateReward, Recommend };

  // The models are local, but the list items refer to the charts themselves, so those must live as
  // long as the popup.
  void Initialize(const std::vector<const ChartModel*>& charts, int64_t totalRating, std::function<void(const ChartModel&)> onPlay) {
    SetHead(totalRating);
    TotalRateBreakdownModel breakdown(charts);
    // The length of the breakdown tells the recommendations how many played charts count.
    RateRecommendModel recommended(totalRating, charts, static_cast<int32_t>(breakdown.ChartModelList.size()));
    // Without rating info no step can count as newly reached; the steps are only behind or ahead
    // of the current rate.
    rateRewardDetail->SetRewards(RateRewardModel(totalRating, {}), true);
    // Each list gets its own copy. The tap handler cannot wait, so the hiding runs on by itself.
    auto playAndHide = [this, onPlay = std::move(onPlay)](auto& chart) {
      onPlay(chart);
      Forget(HideAsync());
    };
    ShowCharts(*breakdownList, breakdown.ChartModelList, true, playAndHide);
    ShowCharts(*recommendList, recommended.ChartModelList, false, playAndHide);
  }

  // After a live that has passed a border: only what it brings.
  void Initialize(const NetworkModel::RatingInfo& ratingInfo) {
    SetHead(ratingInfo.totalRating.value_or(0));
    helpButton->SetActive(false);
    tabRow->SetActive(false);
    onlyRewards->SetActive(true);
    okButton->SetActive(true);
    rateRewardDetail->Host().SetOffsets({0, 88}, {});
    // The model starts from the rate before the live, so that the steps passed by it stand out as
    // reached now.
    RateRewardModel model(ratingInfo.BeforeTotalRating(), ratingInfo);
    rateRewardDetail->SetRewards(model, false);
    // The model is given away here, so this has to come after SetRewards.
    if (!model.Reached.empty()) Forget(rateRewardDetail->ShowReachedAsync(std::move(model)));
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
        // The tab that is switched off reports too; only the one switched on changes the view.
        if (isOn) Show(static_cast<ToggleType>(i));
      });
    TabOf(ToggleType::RateReward).SetSilently(true);
    // The toggle was set silently, so the first view is shown by hand.
    Show(ToggleType::RateReward);
  }

  // Both arrays follow ToggleType: value 1 picks the reward text and the reward list, and the
  // other two lists are hidden.
  void Show(ToggleType type) {
    constexpr MessageID words[]{
      MessageID::TotalRateBreakdownDescription, MessageID::RateRewardDescription, MessageID::ReccommendSongDescription};
    description->SetText(MessageManager::GetMessage(words[static_cast<size_t>(type)]));
    Component* lists[]{breakdownList.Get(), rateRewardDetail.Get(), recommendList.Get()};
    for (size_t i = 0; i < std::size(lists); ++i) lists[i]->Host().SetActive(i == static_cast<size_t>(type));
  }
};

// A live whose total rate has come over a border.
static Task<> ShowReachedAfterLiveAsync(const LiveResultModel& model) {
  auto info = model.Score() ? model.Score()->ratingInfo : std::nullopt;
  if (!info || !info->totalRating) co_return;
  auto next = TotalRateRewardMaster::GetNextRewardMaster(info->BeforeTotalRating());
  // Reaching the border exactly is enough: with the next border at 1500, a new rate of 1500 opens
  // the popup and 1499 does not.
  if (!next || *info->totalRating < next->Border) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<RateDetailPopup>();
  popup->Initialize(*info);
  co_await popup->ShowAndWaitHidePopupAsync();
}
// The result screen can call this through the hook without knowing the popup.
AT_START { Hooks::showTotalRateReward = ShowReachedAfterLiveAsync; }

}

Task<> RateDetailPopupUseCase::ShowAsync(
  std::vector<const ChartModel*> charts, int64_t totalRating, std::function<void(const ChartModel&)> onPlay) {
  // Holds until this coroutine ends, so input stays blocked while the popup is created and filled.
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<RateDetail::RateDetailPopup>();
  popup->Initialize(charts, totalRating, std::move(onPlay));
  co_await popup->ShowAsync();
}
