/*
 * Keeps the one HomeServices table and the helpers that lead from the home screen to pages and
 * popups.
 */
#include "HomeServices.h"
#include "HomeRootPresenter.h"
#include "foundation/Services.h"
#include "ui/skin/Toast.h"

HomeServices& HomeServices::Get() {
  // Built on the first call, so entries can be filled during static initialization in other files
  // too.
  static HomeServices services;
  return services;
}

namespace ovo::Home {

void SayNotOpenYet() { Toast::Show("ただいまレッスン中！　公開まで、もう少し待っていてね", "microphone"); }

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
