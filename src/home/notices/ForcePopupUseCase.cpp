/*
 * Shows the notices that the server sent along, one after another, and remembers which ones were
 * seen. The hooks at the end put them into the session and later start the showing, which takes
 * them out again. ShowPopupAsync handles a single notice and calls onClose only if the player
 * stays in this scene; the loop relies on that to know whether to go on.
 */
#include "ForcePopupUseCase.h"
#include "device/pages/WebView.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Hooks.h"
#include "home/HomeRootPresenter.h"
#include "net/Hooks.h"
#include "net/Request.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo {

ForcePopupInfoModel::ForcePopupInfoModel(const NetworkModel::ForcePopupInfoNetworkModel& data)
  : Id(data.id),
    Title(data.title),
    Description(data.description),
    ImgPath(data.imgPath),
    SceneName(data.sceneName),
    Url(data.url),
    UrlParam(data.urlParam),
    Label(data.label) {}

// This kind of notice brings no id, so Id is not set here.
ForcePopupInfoModel::ForcePopupInfoModel(const NetworkModel::ForcePopup& data)
  : Title(data.title),
    Description(data.description),
    ImgPath(data.imgPath),
    SceneName(data.sceneName),
    Url(data.url),
    UrlParam(data.urlParam),
    Label(data.label) {}

namespace ForcePopupUseCase {

using Infos = std::vector<ForcePopupInfoModel>;

Task<> ShowAllGeneralForcePopupAsync() {
  auto infos = Session::Take(SessionKey::ForcePopup);
  auto seen = SaveManager::GetIntArray(SaveKey::CheckedForcePopupIds);
  // Notices seen earlier are dropped before the first popup opens.
  std::erase_if(infos, [&](auto& info) { return std::ranges::find(seen, info.Id) != seen.end(); });
  for (auto& info : infos) {
    seen.push_back(info.Id);                    // counts from the moment it is on the screen
    SaveManager::SetIntArray(SaveKey::CheckedForcePopupIds, seen);
    // Set by the callback, which may refer to this local because the call is awaited to its end.
    // If the second of three notices leads away, the first two are stored as seen and the third is
    // not.
    bool stays = false;
    co_await ShowPopupAsync(info, [&stays] { stays = true; });
    if (!stays) break;                          // the player was led to another scene
  }
  // Also runs after the break, so that the ids stored so far are saved even when the player
  // leaves.
  if (!infos.empty()) SaveManager::Save();
}

Task<> ShowPopupAsync(ForcePopupInfoModel info, std::function<void()> onClose) {
  using enum DevuPopupButtonType;
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync(ovo::Home::PopupParent());
  popup->UpdateTitle(info.Title);
  if (!info.ImgPath.empty()) popup->AddImage(co_await ResourceManager::Instance().LoadSpriteAsync(info.ImgPath), {}, Primary);
  popup->AddText(info.Description);
  popup->AddDevuButton(info.Label, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = Primary});
  popup->AddCommonButton(DevuCommonButtonType::Close);
  if (co_await popup->ShowAndWaitHidePopupAsync() == Primary) {
    // A scene goes before a page if both are given. This way out skips onClose; opening a page or
    // closing the popup does not.
    if (!info.SceneName.empty()) {
      ServerCallbackAnalyzer::Analyze("sceneto", info.SceneName);
      co_return;
    }
    if (!info.Url.empty()) WebViewOpener::Open(info.Url, info.UrlParam);
  }
  if (onClose) onClose();
}

AT_START {
  Hooks::keepForcedPopups = [](auto& list) { Session::Set(SessionKey::ForcePopup, Infos(list.begin(), list.end())); };
  Hooks::showForcedPopups = [] { Forget(ShowAllGeneralForcePopupAsync()); };
}

}

}
