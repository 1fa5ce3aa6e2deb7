#pragma once
// Which files the episodes of a layer need, and which of them are here.
#include "EpisodeTypes.h"
#include <regex>

namespace ovo::Episode {

struct EpisodeFile {
  std::string Name;
  int64_t Length = 0;
};

// One episode's files: those that are here, and those that are not.
struct EpisodeResourceData {
  explicit EpisodeResourceData(const ::ScenarioMaster& scenario);
  const ::ScenarioMaster& ScenarioMaster;
  int64_t TotalResourceSize;                    // of all, as the tables have it
  std::vector<std::string> RequiredDownloadResourceFileList;
  std::vector<EpisodeFile> DownloadedResourceFileList;
  Task<> LoadEpisodeResourceFileListAsync();

  static constexpr int64_t LeastDownloadSize = 100 << 10;        // when the tables say less than what is here
  int64_t TotalDownloadSize() const;
  std::vector<EpisodeFile> FilesToReduce(const std::vector<std::string>& ignored, const std::vector<std::regex>& targets) const;
};

struct EpisodeLayerResourceData {
  std::string EpisodeLayerTitle;
  std::vector<EpisodeResourceData> EpisodeResourceDataList;
};

struct EpisodeResourceModel {
  explicit EpisodeResourceModel(const ILayerModel& model);
  std::vector<EpisodeLayerResourceData> EpisodeLayerResourceDataList;
  Task<> InitializeAsync(std::function<void(float)> updateProgress, CancelToken token);
};

namespace CreateEpisodeResourceModelUseCase {
Task<std::shared_ptr<EpisodeResourceModel>> CreateAsync(LayerModel model);       // none: the player did not want to wait
}

}
