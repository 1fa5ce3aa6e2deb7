#pragma once
// What storage and download ask of the folders around them.
#include "foundation/Hook.h"
#include "net/messages/Account.h"
#include "net/messages/Home.h"

namespace Hooks {

// Requests. No reply: it failed, and the player has been told.
template<class Reply> using Asked = Engine::Task<std::optional<Reply>>;
inline Hook<Asked<NetworkModel::ResUpdateResource>(int64_t userRev, NetworkModel::DownloadType type)> requestPlan;
inline Hook<Asked<NetworkModel::ResOnDemandDownloadInfo>()> requestOnDemandInfo;
inline Hook<Engine::Task<bool>()> tellTutorialDownload;
inline Hook<Asked<std::string>(int64_t userId, int64_t startTime)> requestReplayUrl;

// The player
inline Hook<int64_t()> userId;
inline Hook<int64_t()> tutorialId;
inline Hook<std::string()> defaultOptions;              // those of a new game, as JSON

// The device and its sound
inline Hook<void(bool awake)> stayAwake;
inline Hook<void()> reloadSoundEffects;
inline Hook<void(const std::string& cue)> playVoice;

// The files that a story script needs and that are not here yet
inline Hook<Engine::Task<std::vector<std::string>>(std::string script)> missingFilesOfScript;

enum class InformationPage { News, Comic };
inline Hook<void(InformationPage page)> openInformationPage;

}
