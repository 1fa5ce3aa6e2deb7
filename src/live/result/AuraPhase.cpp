// The levels of the idols who were on the stage, and the player's own.
#include "AuraList.h"
#include "GrowthPhase.h"
#include "Hooks.h"
#include "map/ReleaseConditionMaster.h"
#include "player/RewardPopups.h"
#include "story/browser/EpisodeConfirmor.h"
#include "story/data/ScenarioRepository.h"

// Hands the steps of the growth phase on to the list and adds what follows the gauges: the total
// level, the rewards and the opened episodes.
class LiveResultAuraPhasePresenter : public LiveResultGrowthPhasePresenterBase {
  COMPONENT(LiveResultAuraPhasePresenter, LiveResultGrowthPhasePresenterBase)
  FIELD(list, Ref<ResultAuraList>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::AuraStatus}; }

  Task<> InitializeAsync(LiveResultModel& newModel) override {
    // AuraStatus is read without a check, so this phase needs a model that has one.
    co_await list->InitializeAsync(*newModel.AuraStatus);
    co_await LiveResultGrowthPhasePresenterBase::InitializeAsync(newModel);
  }

  Task<> UnskippedShowAsync() override {
    co_await list->PlayTotalLevelUpAsync();
    auto& status = *model->AuraStatus;
    co_await AchieveRewardPopupPresenter::ShowAchieveRewardPopup(status.Rewards);
    // Each offer is awaited, so the next episode waits until the one before is done with.
    for (int64_t scenario : status.OpenedScenarioIds) co_await OfferEpisodeAsync(scenario);
  }

protected:
  void ShowBefore() override {
    commonFrontView->SetActiveBoost(true);
    list->ShowBefore(entry);
  }
  Task<> FillAsync(CancelToken token) override { return list->FillAsync(std::move(token)); }

private:
  // One that has been read already only tells what this live has given for it.
  Task<> OfferEpisodeAsync(int64_t scenarioId) {
    auto known = ovo::ScenarioRepository::Instance().GetByScenarioId(scenarioId);
    // An episode that is unknown, unread or not yet rewarded is announced as a release. One that
    // was read and rewarded shows its rewards only if they came with this live, and otherwise
    // nothing.
    if (known && known->HasRead && known->HasRewardReceived) {
      if (model->ScenarioStatusDiffHolder.IsNowRewardReceived(scenarioId))
        co_await ovo::Episode::EpisodeConfirmor::ShowRewardListInMapMovingAsync(static_cast<int32_t>(scenarioId));
    } else co_await Hooks::showFeatureRelease({.type = static_cast<int64_t>(ReleaseType::Scenario), .id = scenarioId});
  }
};
