#pragma once
// What the server wants to have said: any reply may bring notices, and each is shown once on a device. The home screen shows
// them last of all that greets the player, every other scene when it has loaded.
#include "net/messages/Mission.h"
#include "net/ResponseTop.h"
#include "engine/core/Task.h"

namespace ovo {

struct ForcePopupInfoModel {
  explicit ForcePopupInfoModel(const NetworkModel::ForcePopupInfoNetworkModel& data);
  explicit ForcePopupInfoModel(const NetworkModel::ForcePopup& data);          // from a mission: it has no id
  int32_t Id = 0;
  std::string Title, Description, ImgPath, SceneName, Url, UrlParam, Label;
};

namespace ForcePopupUseCase {
Engine::Task<> ShowAllGeneralForcePopupAsync();
// Ends when it has gone. onClose: the player stays on this scene.
Engine::Task<> ShowPopupAsync(ForcePopupInfoModel info, std::function<void()> onClose = {});
}

}
