#include "LiveStageConnect.h"
#include "LegendRecovery.h"
#include "cards/CharacterVoice.h"
#include "device/options/Option.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/ChartInformation.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "net/ApiClient.h"
#include "net/messages/LiveResult.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"
#include "units/Types.h"

using Orrery::Network::StringParam;

void LiveStageConnectBase::Initialize(NetworkModel::Chart newChart, int64_t newGuestUserId, LiveResourceInfoModel newInfo) {
  chart = std::move(newChart);
  guestUserId = newGuestUserId;
  liveResourceInfo = newInfo;
}

Task<> LiveStageConnectBase::ConnectPracticeLiveStartAsync(Unit newUnit) {
  if (isStarting || !co_await checkPracticeConfirmPopupAsync()) co_return;
  Begin(std::move(newUnit), LivePlayMode::Practice);
}

void LiveStageConnectBase::ConnectRetryLiveStart(NetworkModel::Chart newChart, int64_t newGuestUserId, LiveResourceInfoModel newInfo, Unit newUnit, LivePlayMode mode) {
  isRetry = true;
  Initialize(std::move(newChart), newGuestUserId, newInfo);
  if (mode == LivePlayMode::Practice) Forget(ConnectPracticeLiveStartAsync(std::move(newUnit)));
  else ConnectLiveStart(std::move(newUnit));
}

Task<bool> LiveStageConnectBase::checkPracticeConfirmPopupAsync() {
  if (!Option::Current().Game.IsConfirmPracticeLive) co_return true;
  co_return co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(isRetry ? MessageID::RetryPractice : MessageID::StartPracticeLive));
}

// One start at a time: a second tap would pay twice.
void LiveStageConnectBase::Begin(Unit newUnit, LivePlayMode mode) {
  if (std::exchange(isStarting, true)) return;
  unit = std::move(newUnit);
  livePlayMode = mode;
  auto leader = unit.GetLeader(UnitGroupId::First);
  auto card = leader ? leader->UserCard() : nullptr;
  leaderSurfaceCardId = card ? card->CardImageModel().SurfaceCardId() : 0;
  Forget(RunAsync(this));
}

Task<> LiveStageConnectBase::RunAsync(Ref<LiveStageConnectBase> self) {
  struct Ready { Ref<LiveStageConnectBase> self; ~Ready() { if (self) self->isStarting = false; } } ready{self};
  if (auto reason = self->WhyNot(); !reason.empty()) co_await DevuPopupCreator::OkPopupAsync(reason);
  else co_await self->connectStartAsync();
}

std::string LiveStageConnectBase::WhyNot() const {
  if (!Scenes::Exists(NameOf(Scene::LiveStage))) return "ステージはただいま準備中です。\nもう少しだけ待っていてね！";
  if (unit.ActiveList().empty()) return "ユニットにアイドルがいません。";
  try {
    ChartInformation(chart.MusicMaster(), static_cast<int32_t>(chart.Difficulty()), ChartFileType::Normal);
  } catch (const ChartError& error) {
    LogError("a live that cannot be played: {}", error.what());
    return "この曲の譜面を読み込めませんでした。\nタイトル画面からデータを確認してください。";
  }
  return {};
}

Orrery::Network::DefaultParam LiveStageConnectBase::getCommonParameter(int64_t rate) const {
  return {StringParam("chartId", chart.chartId), StringParam("guestUserId", guestUserId), StringParam("unitId", unit.userUnitId), StringParam("cpConsumeRate", rate),
          StringParam("liveBackgroundMode", static_cast<int64_t>(chart.LiveBackgroundMode())), StringParam("livePlayMode", static_cast<int64_t>(livePlayMode)),
          StringParam("eventType", static_cast<int32_t>(EventDataStore::Instance().EventType()))};
}

Task<> LiveStageConnectBase::connectLiveStartAsync(LiveSituation situation, int32_t resourceNum, int32_t rate) {
  auto answer = co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLiveStageStart>(getCommonParameter(rate))->ConnectAsync();
  if (answer.isError || !answer.model) co_return;
  auto& player = Player::Instance();
  player.ConsumeAutoTicket(livePlayMode);
  std::string pointName = MessageManager::GetMessage(MessageID::CP);
  if (livePlayMode == LivePlayMode::Auto) pointName += "、" + MessageManager::GetMessage(MessageID::AutoLiveTicket);
  Session::Set(SessionKey::LiveStagePointName, pointName);
  Session::Set(SessionKey::SelectUnit, unit);
  if (charismaGauge) charismaGauge->RenderViewByStaminaConsumption(int64_t{resourceNum} * rate);
  if (answer.model->userStatus) player.UpdateCp(*answer.model->userStatus);

  auto status = LiveStagePlayStatus::Start(situation, answer.model->playId, ConsumeResourceType::Charisma, livePlayMode);
  status->LeaderCardId = static_cast<int32_t>(leaderSurfaceCardId);
  status->Save();
  OnStarted();
  Forget(OpenStageAsync(this, answer.model->playId));
}

// The leader has her say, unless it takes too long; nothing can be touched until the stage is there.
Task<> LiveStageConnectBase::OpenStageAsync(Ref<LiveStageConnectBase> self, int64_t playId) {
  InputBlock block;
  auto voice = CharacterVoiceUseCase::PlayLiveStartVoiceAsync(self->leaderSurfaceCardId);
  for (double end = Time::Seconds() + 5; !voice.IsDone() && Time::Seconds() < end;) co_await NextFrame();
  SceneManager::Instance().OnAbortLoad([self, playId] { Forget(GiveBackAsync(self, playId)); });
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}

// The stage could not be built: to the server, a live that was given up before its first note.
Task<> LiveStageConnectBase::GiveBackAsync(Ref<LiveStageConnectBase> self, int64_t playId) {
  LiveStagePlayStatus::Delete();
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLiveResult>({StringParam("play", playId),
    StringParam("result", static_cast<int64_t>(LiveResultType::Stop)), StringParam("score", 0), StringParam("combo", 0), StringParam("notes", "0,0,0,0,0"),
    StringParam("tension", 0), StringParam("totalNotes", 0)});
  request->DoRetry = true;
  auto answer = co_await request->ConnectAsync();
  if (answer.model && answer.model->acquisition) answer.model->acquisition->ReceiveData();
  if (self->charismaGauge) self->charismaGauge->Initialize();
  self->OnGivenBack();
  co_await DevuPopupCreator::OkPopupAsync("ステージの準備ができませんでした。\n使ったCPは元に戻りました。");
}

// ---- ordinary songs

Task<> LiveStageConnectNormal::connectStartAsync() {
  if (livePlayMode == LivePlayMode::Practice) {
    co_await connectLiveStartAsync(LiveSituation::Normal, 0, 1);
    co_return;
  }
  int32_t cost = liveResourceInfo.ResourceNum;
  if (chart.IsConsumeLegendPlayableCount() && Player::Instance().LegendPlayableCount == 0) {
    LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self = Ref(this)](int64_t) { if (self) self->Begin(self->unit, self->livePlayMode); });
    co_return;
  }
  while (GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()) < cost) {
    auto gauge = charismaGauge;
    if (!co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([gauge] { if (gauge) gauge->Initialize(); })) co_return;
  }
  if (isRetry && !co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::ConfirmRetry, cost))) co_return;
  co_await connectLiveStartAsync(LiveSituation::Normal, cost, 1);
}

DEFINE_COMPONENT(LiveStageConnectNormal)
