/*
 * Fetches the plan of a download run, reports a finished tutorial step and thins out a list of
 * failed files, with the requests themselves made through Hooks.
 */
#include "Requests.h"
#include "Download.h"
#include "foundation/Hooks.h"
#include "storage/Revision.h"
#include "storage/Hooks.h"
#include "storage/resources/ResourceManager.h"
#include "engine/files/Files.h"
#include <regex>

using NetworkModel::DownloadType;

namespace ovo::Network {

Task<std::optional<NetworkModel::ResUpdateResource>> UpdateResourceNetworkService::ConnectAsync() {
  // A repair goes before the tutorial: when both hold, the repair plan is asked for.
  auto type = ResourceManager::IsRepair() ? DownloadType::Repair : Hooks::inTutorial() ? DownloadType::Tutorial : DownloadType::Difference;
  auto reply = co_await Hooks::requestPlan(OvoSystem::Resource::Revision::Instance().Resource(), type);
  // Set before the plan is handed back, so that downloads started from it find the configuration.
  // A reply without one leaves the earlier one in force.
  if (reply && reply->downloadConfig) OvoSystem::Resource::Download::SetConfig(reply->downloadConfig);
  co_return reply;
}

Task<bool> TutorialDownloadNetworkService::ConnectAsync() { return Hooks::tellTutorialDownload(); }

}

void OvoSystem::Resource::CommonPresenter::DevelopmentOnlyShowDownloadFailurePopup(std::vector<std::string>& names) {
  // The whole name without its directory has to match: "first_01.acb" is taken out,
  // "my_first_01.acb" stays.
  static const std::regex harmless(R"((^(tutorial|first|jack|mail)_.+\.acb$|^m_mission\.acb$|^scout_next.+\.acb$))");
  std::erase_if(names, [](auto& name) { return std::regex_match(std::string(Files::FileName(name)), harmless); });
}
