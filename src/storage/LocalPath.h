#pragma once
// Where the game's own files lie on this device.
#include "engine/core/Task.h"
#include <stdexcept>
#include <string>

namespace OvoSystem::Resource {

struct LocalPathInstanceNotInitializedException : std::runtime_error {
  LocalPathInstanceNotInitializedException() : std::runtime_error("the local paths are not known yet") {}
};

class LocalPath {
public:
  static constexpr std::string_view ResourceDirSuffix = "/download/", MasterDirSuffix = "/masterData/",
                                    ResourceMetaDirSuffix = "/resourceMeta/", TmpDirSuffix = "/tmp/";

  // The paths are known at once; the directories are ready when the task ends. Later calls wait for that, or try again.
  static Engine::Task<> Initialize(std::string persistentDataPath, std::string streamingAssetsPath, std::string temporaryCachePath);
  static const LocalPath& Instance();
  static bool IsInitialized();
  static void Reset();                          // for tests

  const std::string& BasePath() const { return basePath; }
  // Every directory ends in "/": a file's name is appended.
  std::string ResourceDir() const { return basePath + std::string(ResourceDirSuffix); }
  std::string MasterDir() const { return basePath + std::string(MasterDirSuffix); }
  std::string ResourceMetaDir() const { return basePath + std::string(ResourceMetaDirSuffix); }
  std::string TmpDir() const { return basePath + std::string(TmpDirSuffix); }
  const std::string& StreamingAssetsPath() const { return streamingAssetsPath; }

  // The file's full path, or an empty text when there is no such file. Names that lead elsewhere are no file, and neither is
  // an empty one.
  std::string GetResourceFilePath(std::string_view fileName) const;
  std::string GetMasterFilePath(std::string_view fileName) const;
  std::string GetResourceMetaFilePath(std::string_view fileName) const;
  // A path in the temporary directory that nobody uses yet, ending in the name; empty for a name that leads elsewhere.
  std::string NewTmpPath(std::string_view fileName) const;
  bool ResourceFileExists(std::string_view fileName) const { return !GetResourceFilePath(fileName).empty(); }
  bool MasterFileExists(std::string_view fileName) const { return !GetMasterFilePath(fileName).empty(); }

private:
  std::string basePath, streamingAssetsPath;
};

}
