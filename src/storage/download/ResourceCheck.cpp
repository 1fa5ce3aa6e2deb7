/*
 * Compares the files on this device with the index records and reports which are missing and which
 * are broken; a repair, which is started separately, resets the saved download state and hands
 * over to the download scene. The check first asks the server which files come on demand, as their
 * absence is no damage, and then reads and hashes the rest on a worker thread. It only reports,
 * and mends nothing itself.
 */
#include "ResourceCheck.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "net/messages/Home.h"
#include "storage/LocalPath.h"
#include "storage/Meta.h"
#include "storage/SaveManager.h"
#include "foundation/Hooks.h"
#include "storage/Hooks.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "engine/files/Files.h"
#include <regex>
#include <set>

// ---- files on demand

struct OnDemandFiles::Patterns {
  // Compiled once, because Contains is asked for nearly every record of the index.
  std::vector<std::regex> targets;
  std::set<std::string> ignored;
};

OnDemandFiles::OnDemandFiles(const NetworkModel::ResOnDemandDownloadInfo& info) : patterns(std::make_unique<Patterns>()) {
  for (auto& text : info.targetRegexList) patterns->targets.emplace_back(text);
  patterns->ignored.insert(info.ignoreList.begin(), info.ignoreList.end());
}
OnDemandFiles::~OnDemandFiles() = default;

// The ignore list wins and compares whole names, while a pattern may match anywhere in the name.
// With the pattern "live_" and "live_2.acb" ignored, "live_1.acb" is on demand and "live_2.acb" is
// not.
bool OnDemandFiles::Contains(const std::string& name) const {
  return !patterns->ignored.contains(name) &&
    std::ranges::any_of(patterns->targets, [&](auto& target) { return std::regex_search(name, target); });
}

// ---- repair

void RepairResourceUseCase::RepairResource() {
  SaveManager::SetString(SaveKey::DownloadedZipFiles, "");         // every archive is unpacked again
  SaveManager::SetInt(SaveKey::downloadrev, 0);
  // Has to be set before the scene loads: the request for the plan reads it to ask for a repair
  // instead of a difference.
  ResourceManager::SetIsRepair(true);
  SceneManager::Instance().LoadScene(Scene::Download);
}

Task<> RepairResourceUseCase::RepairResourceWithConfirmAsync() {
  if (co_await Hooks::askYesNo(MessageManager::GetMessage(MessageID::RepairResourcesConfirm), "確認")) RepairResource();
}

// ---- check

static ResourceCheckUseCase::Result Check(const OnDemandFiles& onDemand, const std::string& metaDirectory) {
  using namespace OvoSystem::Cryptography;
  ResourceCheckUseCase::Result result;
  for (auto& metaFile : Files::List(metaDirectory)) {
    auto text = Files::ReadText(metaDirectory + metaFile);
    // One unreadable index ends the whole check; passed over, its files would go unreported and
    // the result would look complete.
    if (!text) throw FileError("cannot read", metaDirectory + metaFile, EIO);
    for (auto& line : StringExtension::Split(*text, "\n", true)) {
      auto record = OvoSystem::Resource::Meta::Read(line);
      auto& name = record.FileName;
      if (name.ends_with(".ios") || onDemand.Contains(name)) continue;        // the former are another platform's
      auto digest = MD5::CalcMD5FromResourceFile(name);
      if (!digest) result.missing.push_back(name);
      else if (MD5::ToString(*digest) != record.MD5Hash) result.broken.push_back(name);
    }
  }
  // Makes the result independent of the order in which the index files are listed.
  std::ranges::sort(result.missing);
  std::ranges::sort(result.broken);
  return result;
}

Task<std::optional<ResourceCheckUseCase::Result>> ResourceCheckUseCase::CheckCollectTutorialAndMainResourcesAsync() {
  auto info = co_await Hooks::requestOnDemandInfo();
  if (!info) co_return std::nullopt;
  std::shared_ptr<OnDemandFiles> onDemand;
  try {
    onDemand = std::make_shared<OnDemandFiles>(*info);
  } catch (const std::regex_error& error) { LogError("the server's patterns cannot be read: {}", error.what()); }
  // With no patterns, files on demand would be reported as missing, so there is no result rather
  // than a wrong one.
  if (!onDemand) co_return std::nullopt;
  co_return co_await OnPool(
    [onDemand, directory = OvoSystem::Resource::LocalPath::Instance().ResourceMetaDir()] { return Check(*onDemand, directory); });
}
