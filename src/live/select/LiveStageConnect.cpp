/*
 * Takes a chosen song and unit from the start button to the live stage. Begin stores unit and mode
 * and launches RunAsync, which has the files mended, asks WhyNot for an obstacle and goes on to
 * StartAsync; that chooses between practice, a legacy chart and the paid way of the derived class.
 * Practice and paid lives meet in connectLiveStart, which asks the server and saves the play
 * status before the scene changes. Initialize has to come first, since the later steps read choice
 * and resourceConfig.
 */
#include "LiveStageConnect.h"
#include "Boost.h"
#include "LegendRecovery.h"
#include "OpenLiveStage.h"
#include "device/analytics/Analytics.h"
#include "device/options/Option.h"
#include "events/core/EventDataStore.h"
#include "foundation/Busy.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "live/scene/LiveStageNetworkManager.h"
#include "live/stage/ChartInformation.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/resources/Loader.h"
#include "ui/popups/DevuPopupCreator.h"
#include "units/Types.h"

void LiveStageConnectBase::Initialize(LiveChoice newChoice, Event newEvent) {
  choice = std::move(newChoice);
  EventModel = std::move(newEvent);
}

Task<> LiveStageConnectBase::ConnectPracticeLiveStartAsync(Unit newUnit) {
  // Tested before the question, so that no popup opens during a start. Begin tests it again, as
  // another start may have begun while the player was answering.
  if (isStarting || !co_await checkPracticeConfirmPopupAsync()) co_return;
  Begin(std::move(newUnit), LivePlayMode::Practice);
}

void LiveStageConnectBase::ConnectRetryLiveStart(LiveChoice newChoice, LivePlayMode mode, Event newEvent) {
  // Set before anything can ask, since both confirmations choose their wording by it; nothing here
  // sets it back.
  isRetry = true;
  Initialize(std::move(newChoice), std::move(newEvent));
  if (mode == LivePlayMode::Practice) Forget(ConnectPracticeLiveStartAsync(choice.Unit));
  else ConnectLiveStart(choice.Unit);
}

Task<bool> LiveStageConnectBase::checkLivePlayModeConfirmPopupAsync(LivePlayMode mode) {
  // Only auto play is asked about, and only while the option is on; any other case counts as a
  // yes.
  if (mode != LivePlayMode::Auto || !Option::Current().Game.IsConfirmAutoLive) co_return true;
  co_return co_await DevuPopupCreator::YesNoPopupAsync(
    MessageManager::GetMessage(isRetry ? MessageID::RetryAutoLive : MessageID::StartAutoLive));
}
Task<bool> LiveStageConnectBase::checkPracticeConfirmPopupAsync() {
  if (!Option::Current().Game.IsConfirmPracticeLive) co_return true;
  co_return co_await DevuPopupCreator::YesNoPopupAsync(
    MessageManager::GetMessage(isRetry ? MessageID::RetryPractice : MessageID::StartPracticeLive));
}

const NetworkModel::UnitCardNetworkModel* LiveStageConnectBase::Leader() const { return choice.Unit.GetLeader(UnitGroupId::First); }

// One start at a time: a second tap would pay twice.
void LiveStageConnectBase::Begin(Unit newUnit, LivePlayMode mode) {
  if (isStarting) return;
  choice.Unit = std::move(newUnit);
  livePlayMode = mode;
  // Leader looks into choice.Unit, so the new unit has to be stored before this.
  leaderSurfaceCardId = LiveStagePlayStatus::SurfaceOf(Leader());
  Forget(RunAsync(this));
}

Task<> LiveStageConnectBase::RunAsync(Ref<LiveStageConnectBase> self) {
  // Nothing else here sets isStarting, so this object is what makes Begin refuse a second start.
  // It lives until the coroutine ends, through the popups and the request.
  Busy starting(*self, self->isStarting);
  // Has to come before WhyNot, which reads the charts and would report a file that could still be
  // mended.
  co_await OvoSystem::Resource::Loader::MendAsync(self->choice.Chart.Files());
  if (SceneManager::Instance().IsLoadingScene()) co_return;        // she has left meanwhile
  if (auto reason = self->WhyNot(); !reason.empty()) co_await DevuPopupCreator::OkPopupAsync(reason);
  else co_await self->StartAsync();
}

// Practice and old charts cost nothing: there is nothing to ask.
Task<> LiveStageConnectBase::StartAsync() {
  // Practice still asks the server, with cost 0 at rate 1; a legacy chart does not.
  if (livePlayMode == LivePlayMode::Practice) co_await connectLiveStart(LiveSituation::Normal, 0, 1);
  else if (choice.Chart.IsLegacy()) startLegacyLive();
  else co_await connectStartAsync();
}

// Empty means that the live can start; any other text is shown to the player as it stands.
std::string LiveStageConnectBase::WhyNot() const {
  if (!Scenes::Exists(NameOf(Scene::LiveStage))) return "ステージはただいま準備中です。\nもう少しだけ待っていてね！";
  if (!HasUnit()) return MessageManager::GetMessage("NobodyInUnits"_text);
  auto& chart = choice.Chart;
  try {
    // Each chart is read once only to see whether it throws, and the result is dropped. A medley
    // of 3 tries SongAt(0) to SongAt(2), a single song just SongAt(0). A broken chart is thus
    // found before connectLiveStart has paid for it.
    int32_t songs = chart.Medley() ? static_cast<int32_t>(chart.Medley()->MedleyElements.size()) : 1;
    for (int32_t i = 0; i < songs; ++i)
      ChartInformation(
        chart.SongAt(i), static_cast<int32_t>(chart.Difficulty()), chart.IsLegacy() ? ChartFileType::Legacy : ChartFileType::Normal);
  } catch (const ChartError& error) {
    LogError("a live that cannot be played: {}", error.what());
    return "この曲の譜面を読み込めませんでした。\nタイトル画面のメニューで「データの修復」をお試しください。";
  }
  return {};
}

// The rate is the multiplier and not the cost: a song for 20 at rate 3 sends 3 here, while
// onConsumeResource is given 60. Without a guest the id is 0.
NetworkModel::ReqLiveStageStart LiveStageConnectBase::getCommonParameter(int64_t rate) const {
  return {.chartId = choice.Chart.chartId,
    .guestUserId = choice.Guest ? choice.Guest->userId : 0,
    .unitId = choice.Unit.userUnitId,
    .cpConsumeRate = rate,
    .liveBackgroundMode = static_cast<int32_t>(choice.Chart.LiveBackgroundMode()),
    .livePlayMode = static_cast<int32_t>(livePlayMode),
    .eventType = static_cast<int32_t>(EventDataStore::Instance().EventType())};
}

Task<> LiveStageConnectBase::connectLiveStart(LiveSituation situation, int64_t resourceNum, int32_t rate) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLiveStageStart>(getCommonParameter(rate));
  // An answer that gets lost has been paid for: the same request again brings it, a new one would pay twice.
  request->IsKept = true;
  auto answer = co_await request->ConnectAsync();
  // On failure the coroutine ends before ticket, choice or play status are touched.
  if (answer.isError || !answer.model) co_return;
  Player::Instance().ConsumeAutoTicket(livePlayMode);
  choice.PointName = resourceConfig.ResourceName;
  if (livePlayMode == LivePlayMode::Auto) choice.PointName += "、" + MessageManager::GetMessage(MessageID::AutoLiveTicket);
  choice.Keep();
  onConsumeResource(resourceNum * rate, *answer.model);

  // The playId of the answer ties this status to what was paid; startMoveLiveStageTask reads it
  // back in case the live has to be returned.
  auto status = LiveStagePlayStatus::Start(choice, situation, answer.model->playId, resourceConfig.Type, livePlayMode);
  status->LeaderCardId = static_cast<int32_t>(leaderSurfaceCardId);
  // Saved only after the leader's card is set, or the stored status would lack it.
  status->Save();
  startMoveLiveStageTask();
}

void LiveStageConnectBase::onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply) {
  if (charismaGauge) charismaGauge->RenderViewByStaminaConsumption(cost);
  if (reply.userStatus) Player::Instance().UpdateCp(*reply.userStatus);
}

void LiveStageConnectBase::startMoveLiveStageTask() {
  OnStarted();
  // Registered before the stage is opened, so an aborted load can return what was paid. The playId
  // is copied now, because the shared status may belong to another live by then.
  SceneManager::Instance().OnAbortLoad(
    [self = Ref(this), playId = LiveStagePlayStatus::Instance()->PlayId] { Forget(GiveBackAsync(self, playId)); });
  Forget(OpenLiveStageAsync());
}

Task<> LiveStageConnectBase::GiveBackAsync(Ref<LiveStageConnectBase> self, int64_t playId) {
  self->OnGivenBack();
  co_await LiveStageNetworkManager::GiveBackAsync(playId);
  // Comes after the wait, so the gauge is drawn from the state after the return.
  if (self->charismaGauge) self->charismaGauge->Initialize();
}

// Nobody hears of it.
void LiveStageConnectBase::startLegacyLive() {
  auto& chart = choice.Chart;
  AnalyticsEventSender::Send(
    "StartLegacy", Json().Set("MusicId", chart.MusicId()).Set("Difficulty", static_cast<int32_t>(chart.Difficulty())));
  // The server is not asked, so there is no play id to record and no resource to name.
  LiveStagePlayStatus::Start(choice, LiveSituation::Legacy, 0, ConsumeResourceType::None);
  startMoveLiveStageTask();
}

// ---- ordinary songs

void LiveStageConnectNormal::Initialize(LiveChoice newChoice, Event newEvent) {
  LiveStageConnectBase::Initialize(std::move(newChoice), std::move(newEvent));
  // Built after the base has stored the choice, because price and highest coefficient are read
  // from it.
  resourceConfig = ConsumeResourceConfig::Of(
    ConsumeResourceType::Charisma, ConsumeSituation::LiveStage, choice.Price.ResourceNum, getMaxBoostCoefficient());
}

int32_t LiveStageConnectNormal::getMaxBoostCoefficient() const {
  // A tutorial, or a chart that uses up LEGEND tries, is held at 1, which also makes
  // connectStartAsync pass over the boost popup.
  return TutorialManager::Instance().InTutorial() || choice.Chart.IsConsumeLegendPlayableCount() ? 1 : choice.Price.MaxRate;
}

Task<> LiveStageConnectNormal::connectStartAsync() {
  int32_t cost = choice.Price.ResourceNum;
  if (int32_t most = getMaxBoostCoefficient(); most > 1) {
    co_await showCharismaBoostPopupAsync(LiveSituation::Normal, cost, most);
    co_return;
  }
  // Tries are checked first, then charisma; either one missing ends this start before the server
  // is asked.
  if (!CheckLegendPlayableCount() || !co_await CheckCharismaAsync(cost)) co_return;
  // Asked last, so a player who retries confirms a cost that can already be paid.
  if (isRetry && !co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ConfirmRetry, cost))) co_return;
  ConsumeResourceTypeExtension::SaveCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::LiveStage, 1);
  co_await connectLiveStart(LiveSituation::Normal, cost, 1);
}

// The popup stays while something is missing; closed, nothing has happened.
Task<> LiveStageConnectNormal::showCharismaBoostPopupAsync(LiveSituation situation, int32_t cost, int32_t maxCoefficient) {
  auto consumeSituation = LiveSituationExtension::ToConsumeSituation(situation);
  auto popup = co_await CpBoostAndLiveSelectPopup::CreateInstanceFromTemplateRootComponentAsync();
  popup->SetData(LivePlayModeModel(choice.Chart, consumeSituation, cost, maxCoefficient));
  popup->Show();
  while (auto mode = co_await popup->WaitDecision()) {
    // Stored before the questions, since connectLiveStart reads the mode from here for the request
    // and the ticket. After a refusal the loop waits again and the next decision overwrites it.
    livePlayMode = *mode;
    popup->UpdateAndSaveValue();
    if (!co_await checkLivePlayModeConfirmPopupAsync(*mode) || !co_await popup->HasEnoughAsync([this] { return RecoverAsync(); })) continue;
    // Read only once all questions are answered, and before the popup is hidden.
    auto rate = popup->Coefficient();
    popup->Hide();
    co_await connectLiveStart(situation, cost, rate);
    co_return;
  }
}

bool LiveStageConnectNormal::CheckLegendPlayableCount() {
  if (!choice.Chart.IsConsumeLegendPlayableCount() || Player::Instance().LegendPlayableCount > 0) return true;
  // The popup is not waited for: this start ends with false, which frees isStarting. Once an item
  // has been used, Begin runs the whole way again with the same unit and mode, all checks
  // included.
  LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self = Ref(this)](int64_t) {
    if (self) self->Begin(self->choice.Unit, self->livePlayMode);
  });
  return false;
}

Task<bool> LiveStageConnectNormal::CheckCharismaAsync(int64_t cost) {
  // Asked again after each item, as one may not be enough: with a cost of 30 and 5 left, an item
  // worth 10 leads to 15 and another round. Using none ends it with false.
  while (resourceConfig.CurrentNum() < cost)
    if (!co_await RecoverAsync()) co_return false;
  co_return true;
}
Task<bool> LiveStageConnectNormal::RecoverAsync() {
  // The lambda captures the gauge and not this object, and tests it, as the view may be gone when
  // the item has been used.
  return RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([gauge = charismaGauge] {
    if (gauge) gauge->Initialize();
  });
}

DEFINE_COMPONENT(LiveStageConnectNormal)
