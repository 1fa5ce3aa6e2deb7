#pragma once
// The hub of the game: here the player arrives, and from here every way leads on.
#include "HomeRootPresenter.h"
#include "device/sound/SoundManager.h"
#include "foundation/SceneBase.h"

namespace ovo::Home {

class HomeScene : public SceneBase {
  DECLARE_COMPONENT(HomeScene, SceneBase)
  FIELD(rootPresenter, Ref<HomeRootPresenter>);
  FIELD(androidBackButton, Ref<Button>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  bool hasTriangles() const override { return false; }

private:
  Task<std::shared_ptr<const HomeModel>> ConnectHomeAsync();
  Task<> CheckSubRevisionAsync();
  bool RedirectLoginBonus();
  void SetSubscribe();
  Task<> AwaitNewDayAsync();
  std::shared_ptr<const HomeModel> homeModel;
  SoundManager::Sheet voices;        // of the idol who is here
  Task<> newDay;
};

}
