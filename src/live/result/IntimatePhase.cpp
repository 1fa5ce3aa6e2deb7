// The unit's cards and the player: closer with every live.
#include "GrowthPhase.h"
#include "IntimateList.h"
#include "device/characters/StandingIdol.h"
#include "device/sound/SoundManager.h"

class LiveResultIntimatePhasePresenter : public LiveResultGrowthPhasePresenterBase {
  COMPONENT(LiveResultIntimatePhasePresenter, LiveResultGrowthPhasePresenterBase)
  FIELD(idol, Ref<StandingIdol>);                // one of those who sang
  FIELD(intimateList, Ref<ovo::ResultIntimateTeamScrollList>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::Intimate}; }

  // Many gauges are heard once.
  Task<> InitializeAsync(LiveResultModel& newModel) override {
    intimateList->OnGaugeStart.Add(*this, [this] {
      if (std::exchange(startFrame, Time::Frame()) != Time::Frame()) SoundManager::Instance().PlaySE(CueName::GaugeUp, false, 0.2f);
    });
    intimateList->OnGaugeMax.Add(*this, [this] {
      if (std::exchange(maxFrame, Time::Frame()) != Time::Frame()) PlaySE(CueName::GaugeMax);
    });
    idol->Show(newModel.Singer(2));
    idol->Get<LivingIdol>()->Feel(IdolFeeling::Laugh);
    return LiveResultGrowthPhasePresenterBase::InitializeAsync(newModel);
  }

  Task<> SkipAnimationAsync() override {
    if (std::exchange(isFilling, false)) {
      filling.Cancel();
      if (!model->Intimate->IsAnyIntimateMax) co_return;
      PlaySE(CueName::GaugeMax);
      intimateList->PlayGaugeMaxAnimation();
    } else entry.Cancel();
  }

  Task<> UnskippedShowAsync() override {
    for (auto& entry : std::vector(model->Intimate->IntimateList)) co_await IntimatePopup::ShowAndWaitHideAsync(entry);
  }

protected:
  void ShowBefore() override {
    commonFrontView->SetActiveBoost(false);
    intimateList->MakeList(model->Intimate->IntimateList);
  }
  Task<> FillAsync(CancelToken token) override { return intimateList->PlayGaugeAnimationAsync(std::move(token)); }

private:
  int64_t startFrame = -1, maxFrame = -1;
};
