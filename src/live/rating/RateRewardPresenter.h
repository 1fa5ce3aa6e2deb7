#pragma once
// The steps of the total rate with their rewards.
#include "RateModels.h"
#include "ui/lists/ScrollList.h"

namespace RateDetail {

struct StepItem;
class RateRewardNode;

class RateRewardPresenter : public Component {
  DECLARE_COMPONENT(RateRewardPresenter, Component)
  FIELD(scrollList, Ref<ovo::ScrollList>);
  RECORD_END
public:
  void SetRewards(const Popup::RateDetail::RateRewardModel& model, bool isNextMarked);
  // Stamps what a live has reached, then marks the next step.
  Task<> ShowReachedAsync(Popup::RateDetail::RateRewardModel model);

private:
  Task<RateRewardNode*> BringAsync(int step);
  Task<> StampAsync(std::vector<int> reached, CancelToken token);
  std::vector<std::shared_ptr<StepItem>> steps;
};

}
