/*
 * Deletes, empties and renames files and directories, handing the slow deletions to a worker
 * thread. The larger operations are built from the smaller ones and wait for each in turn, so a
 * failure stops what would follow.
 */
#include "FileSystemUtility.h"
#include "LocalPath.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include <cerrno>
#include <unistd.h>

namespace OvoSystem::FileSystem {

using namespace Engine;

Task<> FileSystemUtility::DeleteFileAsync(std::string path, bool ifExists) {
  if (!Files::Exists(path)) {
    // A missing file is an error only for callers that insist on it.
    if (!ifExists) throw FileError("cannot delete", path, ENOENT);
    co_return;
  }
  co_await OnPool([path] { Files::Delete(path); });
}

Task<> FileSystemUtility::DeleteFilesAsync(std::string directory, std::vector<std::string> fileNames) {
  co_await OnPool([directory, fileNames] {
    for (auto& name : fileNames) {
      // The names come from the server.
      if (auto path = Files::Inside(directory, name)) Files::Delete(*path);
      else LogWarning("not deleted, because it lies elsewhere: {}", name);
    }
  });
}

Task<> FileSystemUtility::DeleteAllFilesInDirectoryAsync(std::string directory) {
  co_await OnPool([directory] {
    // The name is appended as it is, so the directory must end in "/".
    for (auto& name : Files::List(directory)) Files::Delete(directory + name);
  });
}

Task<> FileSystemUtility::DeleteDirectoryAsync(std::string directory, bool recursive, bool ifExists) {
  if (!Files::IsDirectory(directory)) {
    if (!ifExists) throw FileError("cannot delete", directory, ENOENT);
    co_return;
  }
  co_await OnPool([directory, recursive] {
    if (recursive) Files::DeleteDirectory(directory);
    else if (::rmdir(directory.c_str()) != 0) throw FileError("cannot delete", directory, errno);
  });
}

Task<> FileSystemUtility::MakeDirectoryEmptyAsync(std::string directory) {
  // The directory may be missing: the deletion passes over that, and it is made anew afterwards.
  co_await DeleteDirectoryAsync(directory);
  Files::MakeDirectory(directory);
}

Task<> FileSystemUtility::RenameFileAsync(std::string source, std::string destination) {
  auto directory = Resource::LocalPath::Instance().ResourceDir();
  auto from = Files::Inside(directory, source), to = Files::Inside(directory, destination);
  // Both names are checked before anything is touched, so a bad source does not cost the
  // destination its file.
  if (!from || !to) throw FileError("cannot rename", source, EINVAL);
  // Whatever has the new name already is removed first.
  co_await DeleteFileAsync(*to);
  Files::Move(*from, *to);
}

Task<> FileSystemUtility::DeleteResourceDataAsync() {
  auto& paths = Resource::LocalPath::Instance();
  std::vector<std::string> directories{paths.ResourceMetaDir(), paths.ResourceDir(), paths.MasterDir(), paths.TmpDir()};
  // The directories themselves stay, so the paths remain usable without preparing them again.
  for (auto& directory : directories) co_await DeleteAllFilesInDirectoryAsync(directory);
}

}
