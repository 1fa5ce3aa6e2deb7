#pragma once
// What the download flow asks the server.
#include "net/messages/Account.h"
#include "engine/core/Task.h"

namespace ovo::Network {

// The plan of a run. None when the request failed; the player has been told.
namespace UpdateResourceNetworkService {
Engine::Task<std::optional<NetworkModel::ResUpdateResource>> ConnectAsync();
}
// A download step of the tutorial is done.
namespace TutorialDownloadNetworkService {
Engine::Task<bool> ConnectAsync();
}

}

namespace OvoSystem::Resource::CommonPresenter {
// Takes the names out whose absence does no harm.
void DevelopmentOnlyShowDownloadFailurePopup(std::vector<std::string>& failedFileNames);
}
