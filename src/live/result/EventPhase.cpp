// What a live has brought for the event: its points, what made them more, and how far they lead.
#include "LiveResultPhase.h"
#include "events/core/track/PointTrack.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"

class LiveResultEventRewardPhasePresenter : public LiveResultPhasePresenterBase {
  COMPONENT(LiveResultEventRewardPhasePresenter, LiveResultPhasePresenterBase)
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(eventLogoImage, Ref<RawImage>);
  FIELD(earnedEventPoint, Ref<Text>);
  FIELD(basicEventPoint, Ref<Text>);
  FIELD(buffEventPoint, Ref<Text>);
  FIELD(boostEventPoint, Ref<Text>);
  FIELD(eventPointRewardListManager, Ref<ovo::Event::EventPointRewardListManager>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::EventReward}; }
  LiveResultViewBase* View() const override { return view.Get(); }

  Task<> InitializeAsync(LiveResultModel& newModel) override {
    ResourceManager::Instance().LoadTexture(*eventLogoImage, newModel.LoadParam->Result.eventInfo->imgPath);
    return LiveResultPhasePresenterBase::InitializeAsync(newModel);
  }

  Task<> ShowAsync() override {
    commonFrontView->SetActiveBoost(true);
    SetActiveView(true);
    view->InitializeAnimation();
    auto points = Points();
    eventPointRewardListManager->Initialize(model->LiveResultEvent->EventType, points.PreviousTotal(), points.Total);
    earnedEventPoint->SetText("0");
    basicEventPoint->SetText(FormatNumber(int64_t{points.Basic}, "#,0"));
    ShowMore(*buffEventPoint, points.HasBuff, points.Buff, points.BuffRate);
    ShowMore(*boostEventPoint, points.HasBoost, points.Boost, points.BoostRate);
    co_await view->playAllShowTweensAsync(source);
    co_await ResultParts::CountUpAsync(earnedEventPoint, 0, points.Earned, source);
    co_await eventPointRewardListManager->PlayAnimation(source);
  }

  Task<> UnskippedShowAsync() override {
    return AchieveRewardPopupPresenter::ShowAchieveRewardPopup(eventPointRewardListManager->GetRewards());
  }

private:
  ovo::Event::EventPointModel Points() const { return model->LiveResultEvent->EventPointModel.value_or(ovo::Event::EventPointModel({})); }
  static void ShowMore(Text& text, bool isThere, int32_t points, int32_t rate) {
    text.Host().Parent()->SetActive(isThere);
    text.SetText(Format("+{0:#,0} ({1}%)", points, rate));
  }
};
