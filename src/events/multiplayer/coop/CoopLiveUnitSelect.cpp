// The last choice before a live in a room: who sings. Who does not choose in time goes with the unit that stands there.
#include "CoopLiveSceneBase.h"
#include "cards/CharacterVoice.h"
#include "events/core/top/EventUnitSelector.h"
#include "foundation/SceneManager.h"
#include "foundation/Timers.h"
#include "foundation/text/RichTextExtension.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "units/Types.h"
#include "storage/Session.h"

class CoopLiveUnitSelectScene : public CoopLiveSceneBase {
  COMPONENT(CoopLiveUnitSelectScene, CoopLiveSceneBase)
  FIELD(chartInfoView, Ref<ChartInfoView>);
  FIELD(unitSelector, Ref<ovo::Event::EventUnitSelector>);
  FIELD(timerText, Ref<Text>);
  RECORD_END
public:
  static constexpr int32_t UnitSelectWaitingTime = 15;

protected:
  // The song that was just chosen plays on.
  std::optional<std::string> bgmByName() const override { return Session::GetValue(SessionKey::LiveStageChart).BgmName(); }

  Task<> LoadAsync() override {
    if (!Session::HasKey(SessionKey::LiveStageChart)) throw std::runtime_error("no song was chosen");
    auto chart = Session::GetValue(SessionKey::LiveStageChart);
    chartInfoView->Render(chart);
    unitSelector->Initialize(chart.Type());
    unitSelector->OnDecideButton().Subscribe(*this, [this] { Forget(MoveLiveStageAsync()); });
    errorManager->Initialize();
    co_return;
  }

  void OnEntered() override { Forget(CountDownAsync()); }

private:
  Task<> CountDownAsync() {
    timer =
      std::make_unique<SimpleTimer>(UnitSelectWaitingTime, [this](int64_t seconds) { RichTextExtension::SetText(*timerText, seconds); });
    co_await timer->StartAndWaitAsync();
    co_await MoveLiveStageAsync();
  }

  Task<> MoveLiveStageAsync() {
    if (std::exchange(isLeaving, true)) co_return;
    if (timer) timer->Stop();
    InputBlock whole;
    auto unit = unitSelector->SelectedUnit();
    Session::Set(SessionKey::SelectUnit, unit);
    auto leader = unit.GetLeader(UnitGroupId::First);
    auto card = leader ? leader->UserCard() : nullptr;
    auto status = LiveStagePlayStatus::Start(LiveSituation::CoopLive, 0, ConsumeResourceType::MeteorsEnergy, LivePlayMode::Normal);
    if (card) {
      status->LeaderCardId = static_cast<int32_t>(card->CardImageModel().SurfaceCardId());
      co_await CharacterVoiceUseCase::PlayLiveStartVoiceAsync(status->LeaderCardId);
    }
    SceneManager::Instance().LoadScene(Scene::LiveStage);
  }

  std::unique_ptr<SimpleTimer> timer;
  bool isLeaving = false;
};
