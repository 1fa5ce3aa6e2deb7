/*
 * Loads the song list and carries the choice made in it on to the guest selection. LoadAsync asks
 * the server, passes the reply to the root presenter, and that builds the two models which the
 * parts of the screen share. A decision comes back from the action button through DecideAsync and
 * onDecidedChart to MoveGuestSelectScene, which keeps the chart and its price before it changes
 * the scene. The models must exist before the parts are initialized, because the parts work on
 * references to them.
 */
#include "SongSelectScene.h"
#include "EventBoost.h"
#include "device/analytics/AttributionUseCase.h"
#include "engine/anim/Tween.h"
#include "events/core/EventDataStore.h"
#include "events/core/Hooks.h"
#include "foundation/GameUtility.h"
#include "foundation/Hook.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Sounds.h"
#include "foundation/Utility.h"
#include "live/rating/RateDetailPopup.h"
#include "live/stage/LiveChoice.h"
#include "live/stage/SongSelectLoadParameter.h"
#include "net/SceneRequest.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/TouchSwipeEffect.h"

void SongSelectRootPresenter::Initialize(
  const NetworkModel::ResLiveStageMain& reply, ChartCategory category, Difficulty difficulty, std::optional<int64_t> targetMusicId) {
  EventDataStore::Instance().UpdateEventData(reply.eventInfo);
  // Without an event in the reply this stays empty, and DecideAsync then skips its macaron check.
  if (reply.eventInfo) macarons = reply.eventInfo->macaronInfo;
  selectedChartModel = std::make_unique<SongSelectModel>(reply, category, difficulty, targetMusicId);
  userStatusModel = std::make_unique<SongSelectUserStatusModel>(reply.legendPlayableCount);

  categoryPresenter->Initialize(*selectedChartModel);
  difficultyPresenter->Initialize(*selectedChartModel);
  userStatusPresenter->Initialize(*userStatusModel, *selectedChartModel, reply.eventInfo);
  listPresenter->Initialize(*userStatusModel, *selectedChartModel);
  selectedChartPresenter->Initialize(*userStatusModel, *selectedChartModel);
  ShowTotalRate(reply.totalRating);
  actionButtonPresenter->Initialize(*userStatusModel, *selectedChartModel);

  actionButtonPresenter->OnDecide().Subscribe(*this, [this] { Forget(DecideAsync()); });
  // The reel may still be running towards a song, so Settle makes the choice final before it is
  // read. Without a single song chosen there is nothing to scroll to.
  actionButtonPresenter->OnTapActionButtonOrJacket().Subscribe(*this, [this] {
    selectedChartModel->Settle();
    if (auto chart = selectedChartModel->SelectedSoloChart()) listPresenter->ScrollTo(*chart, true);
  });
}

void SongSelectRootPresenter::ShowTotalRate(int64_t totalRating) {
  totalRate->Render(totalRating, TotalRatingNumber::IsMaxRate(totalRating), !TutorialManager::Instance().InTutorial());
  // The popup gets pointers into AllChartList, gathered at the tap. They hold because that list
  // isn't changed once the model is built.
  totalRate->OnClickInfo().Subscribe(*this, [this, totalRating] {
    std::vector<const ChartModel*> charts;
    for (auto& chart : selectedChartModel->AllCharts().AllChartList) charts.push_back(&chart);
    Forget(RateDetailPopupUseCase::ShowAsync(
      std::move(charts), totalRating, [this](const ChartModel& chart) { listPresenter->ScrollTo(chart, false); }));
  });
}

void SongSelectRootPresenter::OnDestroy() {
  // The model is missing when the screen goes before Initialize has run; then there is no choice
  // to save.
  if (selectedChartModel) selectedChartModel->SaveSelectedChart();
  onDecidedChart.Complete();
}

Task<> SongSelectRootPresenter::PlayInAnimationAsync() {
  // Switching the parent on is what starts its movement, so it has to be off first.
  animationParent->SetActive(false);
  co_await DelayFrames(3);
  animationParent->SetActive(true);
}

// What was on the screen flies at the player while the next one comes.
Task<> SongSelectRootPresenter::DecideAsync() {
  // A chart whose video is wanted but still missing isn't decided: the tap only sounds.
  if (!selectedChartPresenter->IsMVPlayable()) co_return PlaySE(SE::ButtonTap);
  auto price = GetLiveResourceInfo(selectedChartModel->SelectedChart.Value()->Category);
  // Only macarons are checked here. At a price of 200, 150 macarons bring up the popup and end the
  // decision, while exactly 200 let it go on.
  if (price.LiveResourceType == LiveResourceType::Macaron && macarons && macarons->current < price.ResourceNum)
    co_return co_await DevuPopupCreator::OkPopupAsync(MacaronsAreMissing(macarons->name));
  {
    // The touch effect stays hidden until this block ends, which is after the capture has been
    // awaited, so it isn't in the picture.
    TouchSwipeEffect::Hidden hidden;
    screenEcho->SetTexture(co_await GameUtility::CaptureScreenAsync());
  }
  screenEcho->Host().SetActive(true);
  // An earlier decision leaves the picture at scale 1.3 and alpha 0, so both are set back before
  // the tweens start. After half a second it is switched off again.
  screenEcho->Host().SetScale(1);
  screenEcho->SetAlpha(0.8f);
  Tween::Scale(screenEcho->Host(), 1.3f, 0.5f).SetEase(Ease::OutCubic);
  Tween::Alpha(*screenEcho, 0, 0.5f).OnComplete([this] { screenEcho->Host().SetActive(false); });
  // The scene's subscriber starts the change to the guest selection from here, while the picture
  // is still growing and fading.
  onDecidedChart.Publish(selectedChartModel->SelectedChart.Value());
  PlaySE(CueName::SongSelectDecide);
}

// ---- the scene

// The songs of an event that has ended on the way here are ordinary ones again.
static bool LeaveEndedEvent(const NetworkModel::ResLiveStageMain& reply) {
  auto& event = EventDataStore::Instance();
  auto hasSongs = [&](auto& item) { return EventLiveKind::Find(event.EventType(), static_cast<ChartCategory>(item.value)); };
  // Three things must hold: the reply names no event, the end time known here has been reached,
  // and some chart category belongs to that event's type. With an end time of 1000 the event
  // counts as over from 1000 on, not from 1001.
  bool isOver = !reply.eventInfo && event.EventEndTime() && *event.EventEndTime() <= Orrery::Common::Utility::GetUnixTime() &&
    std::ranges::any_of(EnumOf<ChartCategory>().Items(), hasSongs);
  if (isOver) event.UpdateEventData({}, {.forceUpdate = true});
  return isOver;
}

Task<> SongSelectScene::LoadAsync() {
  auto parameter = SceneManager::Instance().LoadParameter<SongSelectLoadParameter>();
  if (!parameter) parameter = std::make_shared<SongSelectLoadParameter>();
  SceneManager::Instance().ChangeBackParameter({});               // whoever comes back finds the list as it was left
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLiveStageMain>();
  request->DoRetry = parameter->CanRetry;
  auto reply = co_await Ask(request);
  auto& player = Player::Instance();
  // The user status is optional in the reply; without it the player's CP stays as it was.
  if (reply.userStatus) player.UpdateCp(*reply.userStatus);
  player.UpdateLegendPlayableCount(reply.legendPlayableCount);
  // Comes before the presenter's Initialize, which writes the reply's event into the same store
  // that this check reads the old end time from.
  hasEventEnded = LeaveEndedEvent(reply);
  presenter->Initialize(reply, parameter->Category, parameter->Difficulty, parameter->MusicId);
  presenter->OnDecidedChart().Subscribe(*this, [this](const IChartModel* chart) {
    if (chart) MoveGuestSelectScene(*chart);
  });
  trainingCampaigns->MakeList(ovo::TrainingCampaignModel::ListOf(reply.trainingCampaignList));
  menu->Initialize(reply.rewards);
}

// The first song is chosen in the tutorial, and that is when the help is needed.
void SongSelectScene::OnEntered() {
  Forget(presenter->PlayInAnimationAsync());
  Forget(menu->EnterAsync());
  if (TutorialManager::Instance().InTutorial()) checkAndExecuteFirstViewHelpPopup();
  // The flag was set during loading, but the notice waits until the scene has been entered.
  if (hasEventEnded) Forget(DevuPopupCreator::OkPopupAsync("EventSongsEnd"_text));
}

void SongSelectScene::MoveGuestSelectScene(const IChartModel& chart) {
  AttributionUseCase::SendEvent(EventTracker::AttributionEvent::LiveStage, "MusicStart");
  // Kept before the scene is changed, so that chart and price are taken while this scene's models
  // are still there.
  LiveChoice{.Chart = chart.ToChart(), .Price = presenter->GetLiveResourceInfo(chart.Category)}.Keep();
  SceneManager::Instance().LoadScene(Scene::GuestSelect);
}

// "SongSelect,2": the list opens with the songs of that kind; "SongSelect,1,4" with song 4 of them.
static SceneParameter ReadSongCategory(ServerCallbackParameter& pieces) {
  // The pieces are taken in order, category first and song second. "SongSelect,1,4" gives category
  // 1 and song 4; with no pieces at all it stays with the Normal category and names no song.
  auto parameter = std::make_shared<SongSelectLoadParameter>(ChartCategory::Normal);
  if (pieces.Count()) parameter->Category = static_cast<ChartCategory>(pieces.dequeueInt());
  if (pieces.Count()) parameter->MusicId = pieces.dequeueInt();
  return parameter;
}
// Makes the scene reachable by a server callback, and lets other code get its load parameter
// through a hook without knowing this scene.
AT_START {
  ServerCallbackAnalyzer::RegisterScene(Scene::SongSelect, 0, ReadSongCategory);
  Hooks::songListParameter = [](bool canRetry) { return std::make_shared<SongSelectLoadParameter>(canRetry); };
}

DEFINE_COMPONENT(SongSelectRootPresenter)
DEFINE_COMPONENT(SongSelectScene)
