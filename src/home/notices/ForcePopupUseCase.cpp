#include "ForcePopupUseCase.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Services.h"
#include "home/HomeServices.h"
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
  auto infos = Session::GetValue(SessionKey::ForcePopup, {}, true);
  auto seen = SaveManager::GetIntArray(SaveKey::CheckedForcePopupIds);
  std::erase_if(infos, [&](auto& info) { return std::ranges::find(seen, info.Id) != seen.end(); });
  for (auto& info : infos) {
    seen.push_back(info.Id);                    // counts from the moment it is on the screen
    SaveManager::SetIntArray(SaveKey::CheckedForcePopupIds, seen);
    bool stays = false;
    co_await ShowPopupAsync(info, [&stays] { stays = true; });
    if (!stays) break;                          // the player was led to another scene
  }
  if (!infos.empty()) SaveManager::Save();
}

Task<> ShowPopupAsync(ForcePopupInfoModel info, std::function<void()> onClose) {
  using enum DevuPopupButtonType;
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync(ovo::Home::PopupParent());
  popup->UpdateTitle(info.Title);
  if (!info.ImgPath.empty()) popup->AddImage(co_await ResourceManager::Instance().LoadSpriteAsync(info.ImgPath), {}, Primary);
  popup->AddText(info.Description);
  popup->AddDevuButton(info.Label, {}, DevuPopup::Design::DefaultBlue, Primary);
  popup->AddCommonButton(DevuCommonButtonType::Close);
  if (co_await popup->ShowAndWaitHidePopupAsync() == Primary) {
    if (!info.SceneName.empty()) {
      ServerCallbackAnalyzer::Analyze("sceneto", info.SceneName);
      co_return;
    }
    if (!info.Url.empty()) Services::Get().openWebView(info.Url + info.UrlParam);
  }
  if (onClose) onClose();
}

void Connect() {
  Orrery::Network::keepForcedPopups = [](auto& list) { Session::Set(SessionKey::ForcePopup, Infos(list.begin(), list.end())); };
  Services::Get().showForcedPopups = [] { Forget(ShowAllGeneralForcePopupAsync()); };
}

}

}
