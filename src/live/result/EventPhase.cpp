/*
 * Drives the result screens of the events that share one base. The base picks the logo, draws
 * points, rating and row texts from the model and looks after the reward track; the phases below
 * it await their panels one step after another. Enter has to come first in ShowAsync, because it
 * fills the track and notes in hasRewards whether there is one to bring in later. ShowTrackAsync
 * and TellRewardsAsync work on that same track.
 */
#include "EventPhase.h"
#include "events/live/episode/EpliveScenarioMaster.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"

// Another event may run beside the live's own, and be told of too.
static OpenEventType EventOfScreen(LiveResultTransitionId id) {
  using enum LiveResultTransitionId;
  // A screen that is not listed gives None, so the logo then normally stays that of the live's own
  // event.
  switch (id) {
    case GalaLiveScore: return OpenEventType::Galalive;
    case QstLiveScore: return OpenEventType::QstLive;
    case GalamedleyResult: return OpenEventType::Galamedley;
    case VsliveResult:
    case VsliveBlitzResult: return OpenEventType::Vslive;
    case DmgracePoint: return OpenEventType::Dmgrace;
    default: return OpenEventType::None;
  }
}

Task<> LiveResultEventPhasePresenterBase::InitializeAsync(LiveResultModel& newModel) {
  co_await LiveResultPhasePresenterBase::InitializeAsync(newModel);
  auto& beside = Info().parallelEventInfo;
  // The parallel event counts here only if its type is the one this screen stands for; otherwise
  // the main event gives the logo.
  bool isBeside = beside && beside->eventType == static_cast<int32_t>(EventOfScreen(CurrentViewTransitionId()));
  auto& logo = isBeside ? beside->imgPath : Info().imgPath;
  // The parent goes too, so that no empty plate is left without a picture.
  eventLogoImage->Host().Parent()->SetActive(!logo.empty());
  if (!logo.empty()) ResourceManager::Instance().LoadTexture(*eventLogoImage, logo);
  if (!idol) co_return;
  idol->Show(model->Singer(1));
  idol->Feel(IdolFeeling::Laugh);
}

void LiveResultEventPhasePresenterBase::Enter() {
  commonFrontView->SetActiveBoost(true);
  SetActiveView(true);
  auto points = Points();
  auto track = eventPointRewardListManager ? &eventPointRewardListManager->Host() : nullptr;
  // The whole way is handed over, from the total before this live to the one after it.
  if (track) eventPointRewardListManager->Initialize(model->LiveResultEvent->EventType, points.PreviousTotal(), points.Total);
  // Initialize leaves the track's object on or off, and this is read as the answer to whether
  // there is anything to show. It must be read before the track is hidden below.
  hasRewards = track && track->IsActiveSelf();
  view->InitializeAnimation();
  if (track) track->SetActive(false);
  // Not awaited: the logo moves while the caller goes on to its panels.
  Forget(ResultParts::PlayInAsync(eventLogoImage->Get<FrameTween>(), source));
}

ovo::Event::EventPointModel LiveResultEventPhasePresenterBase::Points() const {
  // Without points in the reply an empty model stands in, so callers need no check.
  return model->LiveResultEvent->EventPointModel.value_or(ovo::Event::EventPointModel({}));
}

std::optional<NetworkModel::EventRating> LiveResultEventPhasePresenterBase::Rating() const {
  // A copy, so that filling in the live's rating leaves the model as it was. A rating the record
  // already has wins over that of the score.
  auto record = Info().eventRating;
  auto& score = model->Score();
  if (record && !record->liveRating && score && score->ratingInfo) record->liveRating = score->ratingInfo->rating;
  return record;
}

// Some events have more to say about where they come from.
EarnedEventPointPanelView::Parts LiveResultEventPhasePresenterBase::Parts() const {
  auto points = Points();
  auto parts = EarnedEventPointPanelView::PartsOf(points);
  if (model->LiveResultEvent->EventType == OpenEventType::CoopLive) {
    // The first row is replaced and a second one put right after it, so PartsOf must have given at
    // least one row.
    parts[0] = {"みんなで", Format("{0:#,0}", points.CoopEarned)};
    parts.emplace(parts.begin() + 1, "じぶんで", Format("{0:#,0}", points.MyEarned));
  }
  if (model->LiveResultEvent->EventType == OpenEventType::Eplive) {     // its rewards are episodes
    parts.emplace_back("累計", Format("{0:#,0}", points.Total));
    // Strictly greater: a border just reached is no longer the next one. With a total of 1,200 and
    // a border of 2,000 the row says 800.
    auto next = EpliveScenarioMaster::Find([&](auto& row) { return row.ScenarioId && row.Border > points.Total; });
    if (next) parts.emplace_back("次のお話まで", Format("{0:#,0}", next->Border - points.Total));
  }
  if (model->LiveResultEvent->EventType == OpenEventType::Medlive && Info().scoreInfo)
    parts.emplace_back("イベントスコア", Format("{0:#,0}", Info().scoreInfo->eventScore));
  return parts;
}

Task<> LiveResultEventPhasePresenterBase::ShowTrackAsync() {
  // hasRewards is set only where a track exists, so the manager can be used below without another
  // check.
  if (!hasRewards) co_return;
  co_await ResultParts::PlayInAsync(eventPointRewardListManager->Get<FrameTween>(), source);
  co_await eventPointRewardListManager->PlayAnimation(source);
}

Task<> LiveResultEventPhasePresenterBase::TellRewardsAsync() {
  // The flag is set by the first call that finds a manager; later calls get an empty task and the
  // popup does not come twice.
  if (!eventPointRewardListManager || std::exchange(hasToldRewards, true)) return {};
  return AchieveRewardPopupPresenter::ShowAchieveRewardPopup(eventPointRewardListManager->GetRewards());
}

// ---- medleys, songs of a room, episodes

class LiveResultEventRewardPhasePresenter : public LiveResultEventPhasePresenterBase {
  COMPONENT(LiveResultEventRewardPhasePresenter, LiveResultEventPhasePresenterBase)
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::EventReward}; }
  Task<> ShowAsync() override {
    Enter();
    co_await earnedEventPointPanelView->ShowAsync(Points(), Parts(), source);
    co_await ShowTrackAsync();
  }
};

// ---- quest lives

class LiveResultQstLiveScorePhasePresenter : public LiveResultEventPhasePresenterBase {
  COMPONENT(LiveResultQstLiveScorePhasePresenter, LiveResultEventPhasePresenterBase)
  FIELD(highScoreRankingPanelView, Ref<HighScoreRankingPanelView>);
  FIELD(rateRankingPanelView, Ref<RateRankingPanelView>);
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::QstLiveScore}; }
  Task<> ShowAsync() override {
    Enter();
    co_await earnedEventPointPanelView->ShowAsync(Points(), Parts(), source);
    // Both panels start together once the points are through, and the phase ends when the slower
    // one has.
    co_await WhenAll(highScoreRankingPanelView->ShowAsync(Info().scoreInfo, source), rateRankingPanelView->ShowAsync(Rating(), source));
  }
};

// ---- the damage race: songs count for it, too

class LiveResultDmgracePointPhasePresenter : public LiveResultEventPhasePresenterBase {
  COMPONENT(LiveResultDmgracePointPhasePresenter, LiveResultEventPhasePresenterBase)
  RECORD_END
public:
  std::vector<Id> TransitionIds() const override { return {Id::DmgracePoint}; }
  // ShowTrackAsync is not called here, so a track stays hidden as Enter has left it.
  Task<> ShowAsync() override {
    Enter();
    co_await earnedEventPointPanelView->ShowAsync(Points(), Parts(), source);
  }
};
