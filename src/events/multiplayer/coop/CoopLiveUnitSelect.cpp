#include "CoopLiveSceneBase.h"
#include "events/multiplayer/RoomUnitSelect.h"
#include "storage/Session.h"

class CoopLiveUnitSelectScene : public CoopLiveSceneBase {
  COMPONENT(CoopLiveUnitSelectScene, CoopLiveSceneBase)
  FIELD(choice, Ref<RoomUnitSelect>);
  RECORD_END
protected:
  // The song that was just chosen plays on.
  std::optional<std::string> bgmByName() const override { return Session::GetValue(SessionKey::LiveStageChart).BgmName(); }

  Task<> LoadAsync() override {
    choice->Initialize([] {
      LeaveIfNotOpened();
      Forget(RoomLive::StartAsync(LiveSituation::CoopLive, ConsumeResourceType::MeteorsEnergy));
    });
    errorManager->Initialize();
    co_return;
  }
  void OnEntered() override { choice->StartTimer(); }
};
