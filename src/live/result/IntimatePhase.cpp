/*
 * Connects the intimacy screen to the live result: the model's gauges and one singer go to the
 * shared base, and the boost display goes off before the list is built.
 */
#include "IntimatePhase.h"

class LiveResultIntimatePhasePresenter : public ResultIntimatePhase<LiveResultPhasePresenterBase> {
  COMPONENT(LiveResultIntimatePhasePresenter, ResultIntimatePhase<LiveResultPhasePresenterBase>)
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::Intimate}; }

  Task<> InitializeAsync(LiveResultModel& newModel) override {
    // Comes first, since ShowBefore reads what is stored here.
    Initialize(*newModel.Intimate, newModel.Singer(2));
    return LiveResultGrowthPhasePresenterBase::InitializeAsync(newModel);
  }

protected:
  void ShowBefore() override {
    commonFrontView->SetActiveBoost(false);
    ResultIntimatePhase::ShowBefore();
  }
};
