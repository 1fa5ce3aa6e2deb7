/*
 * Keeps the one LocalPath of the game, prepares its directories and turns file names into full
 * paths. Initialize sets the paths before its first wait, so Instance works from then on, while
 * the directories may still be in the making. Callers that come meanwhile wait on the shared
 * `prepared`. The lookups refuse names that lead out of their directory.
 */
#include "LocalPath.h"
#include "FileSystemUtility.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include <optional>

namespace OvoSystem::Resource {

using namespace Engine;

static std::optional<LocalPath> known;
static std::optional<TaskSource<>> prepared;     // none: nobody has begun, or it could not be done

// Half-fetched files of an earlier run go; everything else stays.
static Task<> PrepareAsync(LocalPath paths) {
  // Leftovers do no harm to the start, so a failure here is only logged; one in making the
  // directories goes to the caller.
  try {
    co_await FileSystem::FileSystemUtility::DeleteDirectoryAsync(paths.TmpDir());
  } catch (const FileError& error) { LogWarning("half-fetched files stay: {}", error.what()); }
  for (auto& directory : {paths.ResourceDir(), paths.MasterDir(), paths.ResourceMetaDir(), paths.TmpDir()}) Files::MakeDirectory(directory);
}

Task<> LocalPath::Initialize(std::string persistentDataPath, std::string streamingAssetsPath, std::string temporaryCachePath) {
  // The first paths stay: a later call with others does not change them.
  if (!known) {
    known.emplace();
    known->basePath = std::move(persistentDataPath);
    known->streamingAssetsPath = std::move(streamingAssetsPath) + "/";
  }
  if (prepared) {
    co_await *prepared;
    co_return;
  }
  // A copy, which can still wake those who wait after `prepared` has been emptied.
  auto done = prepared.emplace();
  try {
    co_await PrepareAsync(*known);
  } catch (...) {
    // Emptied before the waiters are told, so that whoever tries again begins anew instead of
    // meeting the old failure.
    prepared.reset();
    done.Fail(std::current_exception());
    throw;
  }
  done.Set();
}

const LocalPath& LocalPath::Instance() {
  if (!known) throw LocalPathInstanceNotInitializedException();
  return *known;
}

bool LocalPath::IsInitialized() { return known.has_value(); }
void LocalPath::Reset() {
  known.reset();
  prepared.reset();
}

std::string LocalPath::NewTmpPath(std::string_view name) const {
  // A name with "/" is refused, because a number is put before the whole name.
  auto path = name.find('/') == name.npos ? Files::Inside(TmpDir(), name) : std::nullopt;
  if (!path) return {};
  auto free = *path;
  // When "a.bin" is taken, "2.a.bin" is tried, then "3.a.bin". The path is not reserved: until a
  // file is made there, the same one may be given again.
  for (int number = 2; Files::Exists(free); ++number) free = TmpDir() + std::to_string(number) + "." + std::string(name);
  return free;
}

// An empty one is what a full disk leaves of a file.
static std::string Existing(const std::string& directory, std::string_view name) {
  auto path = Files::Inside(directory, name);
  // A file whose size cannot be read counts as empty.
  return path && Files::Size(*path).value_or(0) > 0 ? *path : std::string();
}
std::string LocalPath::GetResourceFilePath(std::string_view name) const { return Existing(ResourceDir(), name); }
std::string LocalPath::GetMasterFilePath(std::string_view name) const { return Existing(MasterDir(), name); }
std::string LocalPath::GetResourceMetaFilePath(std::string_view name) const { return Existing(ResourceMetaDir(), name); }

}
