#pragma once
// What a live has brought for an event. Each kind of event has a screen of its own, under the event's logo:
//
//   Task<> ShowAsync() override {
//     Enter();
//     co_await earnedEventPointPanelView->ShowAsync(Points(), Parts(), source);
//     co_await ShowTrackAsync();
//   }
#include "EventPanels.h"
#include "device/characters/StandingIdol.h"
#include "events/core/track/PointTrack.h"

class LiveResultEventPhasePresenterBase : public LiveResultPhasePresenterBase {
  ABSTRACT_COMPONENT(LiveResultEventPhasePresenterBase, LiveResultPhasePresenterBase)
protected:
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(eventLogoImage, Ref<RawImage>);
  FIELD(idol, OptionalRef<StandingIdol>);       // one of those who sang
  FIELD(earnedEventPointPanelView, OptionalRef<EarnedEventPointPanelView>);
  FIELD(eventPointRewardListManager, OptionalRef<ovo::Event::EventPointRewardListManager>);
  RECORD_END
public:
  LiveResultViewBase* View() const override { return view.Get(); }
  Task<> InitializeAsync(LiveResultModel& newModel) override;
  Task<> TellRewardsAsync() override;           // on the way of the points, once
  Task<> UnskippedShowAsync() override { return TellRewardsAsync(); }

protected:
  void Enter();                                 // all is still out of sight but the logo, which comes in beside the rest
  const NetworkModel::LiveResultEventInfo& Info() const { return *model->Result().eventInfo; }
  ovo::Event::EventPointModel Points() const;
  std::optional<NetworkModel::EventRating> Rating() const;     // with that of this live
  EarnedEventPointPanelView::Parts Parts() const;
  Task<> ShowTrackAsync();

private:
  bool hasRewards = false;                      // for points
  bool hasToldRewards = false;
};
