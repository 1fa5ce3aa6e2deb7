// The story map lies over whatever screen the player is on; that one goes on beneath it.
#include "CityMap.h"
#include "MapBoard.h"
#include "SortedMapListPopup.h"
#include "device/sound/SoundManager.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/Hooks.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "ui/popups/PopupCreator.h"

namespace Map {

// Carries the choice of page from ConfirmMapProgressAsync through the scene manager to LoadAsync.
struct MapLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(MapLoadParameter, ISceneLoadParameter)
  RECORD_END
  bool CheckSugorokuMap = false;
};

// Switches between the district page and the board, one of which is active at a time. Both ways in
// fill their page first and call Show last, so the former page stays visible during loading.
class MapSceneManager : public SubSceneBase {
  COMPONENT(MapSceneManager, SubSceneBase)
  FIELD(cityMap, Ref<CityMap>);
  FIELD(sugorokuMap, Ref<SugorokuMap>);
  RECORD_END
public:
  // Opens with the map on which the player is: its place among the others, or its squares.
  static Task<> ConfirmMapProgressAsync(bool checkSugorokuMap);

protected:
  Task<> LoadAsync() override;

private:
  void Show(bool isBoard);
  Task<> ShowSugorokuAsync(CommonMapMaster map);
  Task<> ShowCityAsync(CommonMapMaster map);
  Task<> CloseAsync();
  Task<> OpenSortedMapListPopupAsync();
  void GoMypage();
  // Read when this object is made, before LoadAsync starts a district's music; later it would find
  // the map's own.
  std::string musicBefore = SoundManager::Instance().CurrentBgm();
  BgmOptions howBefore = SoundManager::Instance().BgmSetting();
  bool isClosing = false;
};

Task<> MapSceneManager::ConfirmMapProgressAsync(bool checkSugorokuMap) {
  // A further tap while the map is open changes nothing, not even the page.
  if (SceneManager::Instance().IsCurrentSubScene(SubScene::Map)) co_return;
  // Lives to the end of the coroutine, so input stays blocked for the whole load and is freed on
  // an exception too.
  InputBlock block;
  auto parameter = std::make_shared<MapLoadParameter>();
  parameter->CheckSugorokuMap = checkSugorokuMap;
  co_await SceneManager::Instance().LoadSubSceneAsync<MapSceneManager>(SubScene::Map, parameter);
}

Task<> MapSceneManager::LoadAsync() {
  auto map = CommonMapMaster::Find(MapProgressRepository::CurrentMap());
  if (!map) throw std::runtime_error("there are no maps");
  cityMap->back->Clicked().Subscribe(*this, [this] { Forget(CloseAsync()); });
  // Leads to the district of the map on the board, which need not be the player's. The board is
  // shown after SetViewAsync has set ShownMap, so there is a value by the time of a tap.
  sugorokuMap->back->Clicked().Subscribe(*this, [this] { Forget(ShowCityAsync(*sugorokuMap->ShownMap())); });
  for (auto& button : {cityMap->mypage, sugorokuMap->mypage}) {
    button->Host().SetActive(!Hooks::inTutorial());
    button->Clicked().Subscribe(*this, [this] { GoMypage(); });
  }
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*cityMap->back);
  cityMap->sortedMapListButton->Clicked().Subscribe(*this, [this] { Forget(OpenSortedMapListPopupAsync()); });
  cityMap->ShowMap.Subscribe(*this, [this](auto& chosen) { Forget(ShowSugorokuAsync(chosen)); });
  auto parameter = SceneManager::Instance().SubLoadParam<MapLoadParameter>();
  // Without a parameter the district opens. Just the chosen one of the two is started.
  co_await (parameter && parameter->CheckSugorokuMap ? ShowSugorokuAsync(*map) : ShowCityAsync(*map));
}

// The back key follows the board, from whichever list it was opened.
void MapSceneManager::Show(bool isBoard) {
  using namespace ButtonExtensionForAndroidBackButton;
  sugorokuMap->Host().SetActive(isBoard);
  cityMap->Host().SetActive(!isBoard);
  // Taken off first in either case: one board can follow another from the sorted list, and its
  // button would then be registered twice.
  UnsetAndroidBackButton(*sugorokuMap->back);
  if (isBoard) SetAndroidBackButton(*sugorokuMap->back);
}

Task<> MapSceneManager::ShowSugorokuAsync(CommonMapMaster map) {
  InputBlock block;
  co_await sugorokuMap->SetViewAsync(map);
  Show(true);
}

Task<> MapSceneManager::ShowCityAsync(CommonMapMaster map) {
  InputBlock block;
  auto group = map.GetGroupViewMaster();
  if (!group) throw std::runtime_error("a map without a district");
  // No fade, as this opens the page or comes back to it from the board. The map is passed as
  // target, so the picture moves to it.
  co_await cityMap->ShowMapGroupAsync(*group, map, false);
  Show(false);
}

// This ends together with the map.
Task<> MapSceneManager::CloseAsync() {
  // A second tap during the unloading finds the flag set and leaves, so the map is unloaded once.
  if (std::exchange(isClosing, true)) co_return;
  // Before the unload, because the remembered music belongs to this object.
  SoundManager::Instance().PlayBGM(musicBefore, howBefore);
  co_await SceneManager::Instance().UnloadSubSceneAsync(SubScene::Map);
}

void MapSceneManager::GoMypage() {
  // With the home screen already beneath, closing the map is enough and brings its music back;
  // otherwise the scene is changed and the music is not restored here.
  if (SceneManager::Instance().IsCurrentScene(Scene::Home)) Forget(CloseAsync());
  else SceneManager::Instance().LoadScene(Scene::Home);
}

Task<> MapSceneManager::OpenSortedMapListPopupAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<SortedMapListPopup>();
  popup->Initialize();
  auto id = co_await popup->ShowAndWaitHidePopupAsync();
  // Closing the list without a choice gives no id, and then the page stays as it was.
  auto master = id ? MapMaster::GetByPK(*id) : nullptr;
  if (master) co_await ShowSugorokuAsync(CommonMapMaster(*master));
}

// Lets other code open the district page through the hook, without knowing this class.
AT_START {
  Hooks::showMap = [] { Forget(MapSceneManager::ConfirmMapProgressAsync(false)); };
}

// On whatever screen shall lead there.
class MapConfirmButton : public Engine::Component {
  COMPONENT(MapConfirmButton, Component)
  FIELD(button, Ref<Button>);
  // False opens the district, true the squares; read at the time of the tap.
  FIELD(checkSugorokuMap, bool) = false;
  RECORD_END
  void OnStart() override {
    button->Clicked().Subscribe(*this, [this] { Forget(MapSceneManager::ConfirmMapProgressAsync(checkSugorokuMap)); });
  }
};

}
