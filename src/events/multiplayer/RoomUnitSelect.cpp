#include "RoomUnitSelect.h"
#include "cards/CharacterVoice.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "storage/Session.h"
#include "units/Types.h"

void RoomUnitSelect::Initialize(std::function<void()> onDecide) {
  if (!Session::HasKey(SessionKey::LiveStageChart)) throw std::runtime_error("no song was chosen");
  auto chart = Session::GetValue(SessionKey::LiveStageChart);
  whenDecided = std::move(onDecide);
  chartInfoView->Render(chart);
  unitSelector->Initialize(chart.Type());
  unitSelector->OnDecideButton().Subscribe(*this, [this] { Decide(); });
}

Task<> RoomUnitSelect::CountDownAsync() {
  timer = std::make_unique<SimpleTimer>(WaitingTimeSec, [this](int64_t seconds) { RichTextExtension::SetText(*timerText, seconds); });
  co_await timer->StartAndWaitAsync();
  Decide();
}

void RoomUnitSelect::Decide() {
  if (timer) timer->Stop();
  auto tell = std::exchange(whenDecided, {});
  if (!tell) return;
  Session::Set(SessionKey::SelectUnit, unitSelector->SelectedUnit());
  tell();
}

Task<> RoomLive::StartAsync(LiveSituation situation, ConsumeResourceType resource, int64_t playId) {
  InputBlock whole;
  auto status = LiveStagePlayStatus::Start(situation, playId, resource, LivePlayMode::Normal);
  auto unit = Session::GetValue(SessionKey::SelectUnit);
  auto leader = unit.GetLeader(UnitGroupId::First);
  if (auto card = leader ? leader->UserCard() : nullptr) {
    status->LeaderCardId = static_cast<int32_t>(card->CardImageModel().SurfaceCardId());
    co_await CharacterVoiceUseCase::PlayLiveStartVoiceAsync(status->LeaderCardId);
  }
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}

DEFINE_COMPONENT(RoomUnitSelect)
