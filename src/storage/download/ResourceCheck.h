#pragma once
// Downloaded files that went missing or were damaged: finding them, and having them fetched again.
#include "engine/core/Task.h"
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace NetworkModel {
struct ResOnDemandDownloadInfo;
}

// Files that no download run brings: they are fetched when they are needed.
class OnDemandFiles {
public:
  explicit OnDemandFiles(const NetworkModel::ResOnDemandDownloadInfo& info);     // throws std::regex_error
  ~OnDemandFiles();
  bool Contains(const std::string& fileName) const;

private:
  struct Patterns;
  std::unique_ptr<Patterns> patterns;
};

namespace RepairResourceUseCase {
Engine::Task<> RepairResourceWithConfirmAsync();
void RepairResource();                          // the download scene takes over
}

namespace ResourceCheckUseCase {
struct Result {
  std::vector<std::string> missing, broken;
};
// None when the request failed.
Engine::Task<std::optional<Result>> CheckCollectTutorialAndMainResourcesAsync();
}
