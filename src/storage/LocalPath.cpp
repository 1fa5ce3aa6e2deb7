#include "LocalPath.h"
#include "FileSystemUtility.h"
#include "engine/files/Files.h"
#include <optional>

namespace OvoSystem::Resource {

using namespace Engine;

static std::optional<LocalPath> known;

Task<> LocalPath::Initialize(std::string persistentDataPath, std::string streamingAssetsPath, std::string temporaryCachePath) {
  if (known) co_return;
  known.emplace();
  known->basePath = std::move(persistentDataPath);
  known->streamingAssetsPath = std::move(streamingAssetsPath) + "/";
  // Half-fetched files of an earlier run go; everything else stays.
  auto paths = *known;
  co_await FileSystem::FileSystemUtility::DeleteDirectoryAsync(paths.TmpDir(), true, true);
  for (auto& directory : {paths.ResourceDir(), paths.MasterDir(), paths.ResourceMetaDir(), paths.TmpDir()}) Files::MakeDirectory(directory);
}

const LocalPath& LocalPath::Instance() {
  if (!known) throw LocalPathInstanceNotInitializedException();
  return *known;
}

bool LocalPath::IsInitialized() { return known.has_value(); }
void LocalPath::Reset() { known.reset(); }

static std::string Existing(const std::string& directory, std::string_view name) {
  auto path = Files::Inside(directory, name);
  return path && Files::Size(*path) ? *path : std::string();
}
std::string LocalPath::GetResourceFilePath(std::string_view name) const { return Existing(ResourceDir(), name); }
std::string LocalPath::GetMasterFilePath(std::string_view name) const { return Existing(MasterDir(), name); }
std::string LocalPath::GetResourceMetaFilePath(std::string_view name) const { return Existing(ResourceMetaDir(), name); }

}
