/*
 * Lets the player choose a unit for the chosen song, then starts the live; RoomUnitSelect makes
 * the choice and keeps the time.
 */
#include "CoopLiveSceneBase.h"
#include "events/multiplayer/RoomUnitSelect.h"
#include "live/select/OpenLiveStage.h"
#include "live/stage/LiveStagePlayStatus.h"

class CoopLiveUnitSelectScene : public CoopLiveSceneBase {
  COMPONENT(CoopLiveUnitSelectScene, CoopLiveSceneBase)
  FIELD(choice, Ref<RoomUnitSelect>);
  RECORD_END
protected:
  // The song that was just chosen plays on.
  std::optional<std::string> bgmByName() const override { return LiveChoice::Now().Chart.BgmName(); }

  Task<> LoadAsync() override {
    choice->Initialize([](auto& live) {
      // Registered before the live stage is opened, so that a failed load leads out of the room.
      LeaveCoopLiveIfNotOpened();
      LiveStagePlayStatus::Start(live, LiveSituation::CoopLive, 0, ConsumeResourceType::MeteorsEnergy);
      Forget(OpenLiveStageAsync());
    });
    errorManager->Initialize();
    co_return;
  }
  // The time starts on entering, so loading does not use it up.
  void OnEntered() override { choice->StartTimer(); }
};
