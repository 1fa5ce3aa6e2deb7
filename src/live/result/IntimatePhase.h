/*
 * Plays the intimacy step of a result on top of whichever phase is given as Phase. Initialize
 * keeps the model and ties sounds to the list's events, ShowBefore builds the list, FillAsync
 * moves its gauges, and UnskippedShowAsync brings the popups one by one. The model is optional and
 * read without a check, so Initialize has to come first.
 */
#pragma once
// A unit's cards and the player: closer with every live, and with some battles.
#include "GrowthPhase.h"
#include "IntimateList.h"
#include "device/characters/StandingIdol.h"
#include "device/sound/SoundManager.h"

template<class Phase> class ResultIntimatePhase : public ResultGrowthPhase<Phase> {
  ABSTRACT_COMPONENT(ResultIntimatePhase, ResultGrowthPhase<Phase>)
protected:
  FIELD(idol, Ref<StandingIdol>);                // one of those who took part
  FIELD(intimateList, Ref<ovo::ResultIntimateTeamScrollList>);
  RECORD_END
public:
  Task<> SkipAnimationAsync() override {
    // Reading the flag also clears it, so a further skip goes to the entry animation instead.
    if (std::exchange(this->isFilling, false)) {
      this->filling.Cancel();
      if (!intimacy->IsAnyIntimateMax) co_return;
      PlaySE(CueName::GaugeMax);
      intimateList->PlayGaugeMaxAnimation();
    } else this->entry.Cancel();
  }
  Task<> UnskippedShowAsync() override {
    // Loops over a copy, because each popup suspends the loop.
    for (auto& entry : std::vector(intimacy->IntimateList)) co_await IntimatePopup::ShowAndWaitHideAsync(entry);
  }

protected:
  void Initialize(ovo::ResultIntimateModel model, const CardMaster* companion) {
    intimacy = std::move(model);
    intimateList->OnGaugeStart.Add(*this, [] { SoundManager::Instance().PlaySE(CueName::GaugeUp, {.startTime = 0.2f}); });
    intimateList->OnGaugeMax.Add(*this, [] { PlaySE(CueName::GaugeMax); });
    idol->Show(companion);
    idol->Feel(IdolFeeling::Laugh);
  }
  void ShowBefore() override { intimateList->MakeList(intimacy->IntimateList); }
  Task<> FillAsync(CancelToken token) override { return intimateList->PlayGaugeAnimationAsync(std::move(token)); }

private:
  std::optional<ovo::ResultIntimateModel> intimacy;
};
