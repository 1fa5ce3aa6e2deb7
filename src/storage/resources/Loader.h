#pragma once
// From a resource's name to its plain content, wherever it lies: in the download directory, among the files that came with
// the app, on the content server. What is fetched stays in the download directory. A resource may be stored under the
// enciphered form of its name; that one is looked for first. What is broken is fetched again as if it were missing.
#include "engine/core/Bytes.h"
#include "engine/core/Task.h"
#include "engine/draw/Texture.h"
#include <optional>

namespace OvoSystem::Resource {

namespace Loader {

using Engine::Task;

// None when there is no such resource, or it cannot be deciphered.
Task<std::optional<Engine::Bytes>> LoadResourceAsBytesAsync(std::string fileName, bool lz4);
Task<std::optional<std::string>> LoadResourceAsStringAsync(std::string fileName);
Task<Engine::TextureRef> LoadResourceAsTextureAsync(std::string fileName);
std::optional<Engine::Bytes> LoadMasterAsBytes(const std::string& fileName);
// Somebody's replay of a live; the player's own ones are kept apart from others.
Task<std::optional<Engine::Bytes>> LoadReplayBinaryAsync(int64_t startTime, int64_t playId, int64_t userId);
Task<bool> StreamingAssetExists(std::string fileName);
// Of files that are gone, or turned out to be broken: whatever is not what the index tells of is fetched again. Comes back
// without an error when that cannot be.
Task<> MendAsync(std::vector<std::string> fileNames);
// The same for one that is used where it lies, and now as it is: sound, a movie.
void MendForNextTime(const std::string& fileName);

}

// How replays are kept: below the download directory, with a header that is no concern of the reader.
namespace ReplayFiles {
inline constexpr uint64_t largestFile = 1 << 20;                    // three minutes of ten fingers that never rest
std::string Directory(bool isMe);                                 // "replay/", "replay/others/"
std::string Name(int64_t startTime, int64_t playId);
std::optional<Engine::Bytes> StripHeader(Engine::ByteView file);
}

}
