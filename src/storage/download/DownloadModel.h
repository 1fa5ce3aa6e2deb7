#pragma once
// What one download run has to fetch: what the server says is new, or a list of files.
#include "foundation/Scene.h"
#include <map>

namespace NetworkModel {
struct ResUpdateResource;
}

struct DownloadSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(DownloadSceneLoadParameter, ISceneLoadParameter)
  FIELD(DownloadFileNameList, std::vector<std::string>);
  FIELD(TotalDownloadSize, int64_t) = 0;        // bytes
  RECORD_END
  DownloadSceneLoadParameter() = default;
  DownloadSceneLoadParameter(std::vector<std::string> files, int64_t size)
    : DownloadFileNameList(std::move(files)), TotalDownloadSize(size) {}
};

class DownloadModel {
public:
  // `characterPanelNum`: pictures of the download screen, which have a revision of their own.
  DownloadModel(const NetworkModel::ResUpdateResource& plan, int characterPanelNum);
  DownloadModel(std::vector<std::string> fileNames, int64_t totalFileSize);

  bool ResourceDownloadOnly = false;            // a list of files, no revision
  int64_t NewResourceRev = 0, NewMasterRev = 0;
  int32_t ImageRev = 0;
  std::string MasterPath, MetaPath;
  int64_t TotalFileSizeToDownload = 0;
  bool IsRepair = false;
  bool IsUpdate = false;                        // only what has changed since the device's revision
  std::vector<std::string> FilesToDelete;
  std::vector<std::string> FilesToDownload;
  std::vector<std::string> FilesToDownloadIfExists;
  std::vector<std::string> ZipFiles;            // archives below the resource path
  std::vector<std::string> FeatureScenarios;    // scripts whose files are fetched too
  std::vector<std::string> DevResources;        // paths

  bool NeedToDownloadMaster() const;
  // Archives of this revision that an earlier run has unpacked already.
  bool HasAnyDownloadedZipFile() const { return !downloadedZipFileSizes.empty(); }
  bool HasAlreadyDownloaded(const std::string& fileName) const { return downloadedZipFileSizes.contains(fileName); }
  void SaveZipDownloadProgress(const std::string& fileName, int64_t fileSize);

  static std::string GetDownloadCharaImageFileName(int imageIndex);

private:
  void ReadProgress();
  std::map<std::string, int64_t> downloadedZipFileSizes;
};
