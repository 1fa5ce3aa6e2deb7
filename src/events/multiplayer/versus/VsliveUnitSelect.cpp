/*
 * Lets the player choose a unit for the song just chosen. Loading ties the choice to the move into
 * the next screen, and the timer starts only once this one is entered.
 */
#include "VsliveRoom.h"
#include "events/multiplayer/RoomUnitSelect.h"
#include "foundation/SceneManager.h"

namespace ovo::Event::Vslive {

class VsliveUnitSelectScene : public VsliveSceneBase {
  COMPONENT(VsliveUnitSelectScene, VsliveSceneBase)
  FIELD(choice, Ref<RoomUnitSelect>);
  RECORD_END
protected:
  // The song that was just chosen plays on.
  std::optional<std::string> bgmByName() const override { return LiveChoice::Now().Chart.BgmName(); }

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<VsliveRoomLoadParameter>();
    if (!parameter) throw std::runtime_error("no room has chosen a song");
    // The same parameter is handed on, so IsMain reaches the next screen unchanged.
    choice->Initialize([parameter](auto&) { MoveOn(Scene::VslivePreparingBattle, parameter); });
    co_return;
  }
  void OnEntered() override { choice->StartTimer(); }
};

}
