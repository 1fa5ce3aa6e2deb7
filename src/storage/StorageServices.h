#pragma once
// What storage and download ask of the folders around them. Every entry is harmless until its owner fills it in at start.
#include "net/messages/DownloadConfig.h"
#include "engine/core/Task.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace NetworkModel {
struct ResUpdateResource;
struct ResOnDemandDownloadInfo;
}

struct StorageServices {
  static StorageServices& Get();
  template<class T> using Reply = Engine::Task<std::optional<T>>;

  // ---- dialogs. The tasks end when the player has closed them.
  std::function<Engine::Task<>(std::string text, std::string title)> okPopup = [](auto, auto) { return Engine::Task<>(); };
  std::function<Engine::Task<bool>(std::string text, std::string title)> yesNoPopup = [](auto, auto) { return Now(false); };
  enum class Page { News, Comic };
  std::function<void(Page page)> openPage = [](auto) {};

  // ---- requests. No reply: it failed, and the player has been told.
  std::function<Reply<NetworkModel::ResUpdateResource>(int64_t userRev, NetworkModel::DownloadType type)> requestPlan;
  std::function<Reply<NetworkModel::ResOnDemandDownloadInfo>()> requestOnDemandInfo;
  std::function<Engine::Task<bool>()> tellTutorialDownload = [] { return Now(false); };
  std::function<Reply<std::string>(int64_t userId, int64_t startTime)> requestReplayUrl = [](auto, auto) {
    return Now(std::optional<std::string>());
  };

  // ---- the player
  std::function<int64_t()> userId = [] { return int64_t{0}; };
  std::function<int64_t()> tutorialId = [] { return int64_t{0}; };

  // ---- the device and its sound
  std::function<void(bool awake)> keepAwake = [](auto) {};
  std::function<void()> reloadSoundEffects = [] {};
  std::function<void(const std::string& cue)> playVoice = [](auto&) {};

  // The files that a story script needs and that are not here yet.
  std::function<Engine::Task<std::vector<std::string>>(std::string script)> missingFilesOfScript = [](auto) {
    return Now(std::vector<std::string>());
  };

  template<class T> static Engine::Task<T> Now(T value) { co_return value; }
};

// Gives the lower folders their settings, resources and caches. Once, at start.
void ConnectStorage();
