#include "HomeServices.h"
#include "HomeRootPresenter.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Services.h"
#include "ui/skin/Toast.h"

HomeServices& HomeServices::Get() {
  static HomeServices services;
  return services;
}

namespace ovo::Home {

void SayNotOpenYet() { Toast::Show("ただいまレッスン中！　公開まで、もう少し待っていてね", "microphone"); }

// A load that begins is seen at once.
static void SayUnlessLeaving() {
  if (!SceneManager::Instance().IsLoadingScene()) SayNotOpenYet();
}

void GoTo(Scene scene, SceneParameter parameter) {
  if (scene != Scene::None) SceneManager::Instance().LoadScene(scene, std::move(parameter));
  SayUnlessLeaving();
}

void GoTo(std::string_view serverScene, bool forceReload) {
  ServerCallbackAnalyzer::LoadScene(serverScene, forceReload);
  SayUnlessLeaving();
}

Ref<Object> PopupParent() {
  auto root = ObjectWorld::Find<HomeRootPresenter>();
  return root ? &root->Host() : nullptr;
}

void OpenPage(const std::string& page) { Services::Get().openWebView(page); }

Task<> ShowPageAsync(std::string page) {
  if (auto& show = HomeServices::Get().showPage) co_await show(std::move(page));
  else OpenPage(page);
}

}
