/*
 * Stores replays as files whose names carry the start time and play id, so sorting and finding
 * them needs no look inside. Saving encodes a live, writes it and then trims the player's own
 * directory to the configured number. Listing is the common path: trimming and removing all go
 * through it, and with the check on it also deletes own files that lack the player's mark. Files
 * with old names are not listed until RenameOldFiles has given them the new form.
 */
#include "ReplayManager.h"
#include "engine/files/Files.h"
#include "live/stage/LiveStageBehavior.h"
#include "player/Player.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/Loader.h"
#include <charconv>

using namespace Engine;
using OvoSystem::Resource::ReplayFiles::Directory;

namespace {

bool IsNumber(std::string_view text) {
  // Up to 18 digits always fit into an int64_t, so ToNumber cannot overflow on a name that passed.
  return !text.empty() && text.size() < 19 && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}
// Stops at the first character that is no digit, so "1700-42" gives 1700 and "42.enc" gives 42;
// without leading digits it gives 0.
int64_t ToNumber(std::string_view text) {
  int64_t number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}
bool IsReplayName(std::string_view name) {
  auto stem = Files::Stem(name);
  auto middle = stem.find('-');
  return Files::Extension(name) == ".enc" && middle != stem.npos && IsNumber(stem.substr(0, middle)) && IsNumber(stem.substr(middle + 1));
}

// One that cannot be deleted keeps nobody from the others.
void Remove(const std::string& path) {
  try {
    Files::Delete(path);
  } catch (const FileError& error) { LogError("a replay stays: {}", error.what()); }
}

void RemoveAll(bool isMe) {
  for (auto& path : ReplayManager::GetReplayFilePathList(isMe, false)) Remove(path);
}

void RemoveOldest() {
  int32_t limit = GetValue(ConfigDefinition::MaxReplayNum);
  // A limit of 0 or less means that nothing is trimmed.
  if (limit <= 0) return;
  auto paths = ReplayManager::GetReplayFilePathList();
  // The play id decides between replays with the same start time.
  auto age = [](auto& path) { return std::pair(ReplayManager::GetStartTimeFromPath(path), ReplayManager::GetPlayIdFromPath(path)); };
  // The favourite leaves the list before counting: with a limit of 3, the three newest others stay
  // besides it.
  std::erase_if(paths, [&](auto& path) { return age(path).first == Player::Instance().UserStatus.favoriteReplayStartTime; });
  std::ranges::sort(paths, std::greater(), age);
  for (size_t i = static_cast<size_t>(limit); i < paths.size(); ++i) Remove(paths[i]);
}

}

namespace ReplayManager {

bool CanSaveReplay(const LiveStagePlayStatus& status) {
  // The chart is tested for null before the next condition uses it.
  return LiveStageBehavior::Of(status.Situation).CanSaveReplay && status.PlayMode == LivePlayMode::Normal && status.Chart &&
    status.Chart->IsAvailableReplay() && status.StartedFromBeginning;
}

void SaveReplay(const LiveStagePlayStatus& status, const Live::Play& play) {
  auto file = GetReplayData(status, play);
  if (!file) return LogWarning("the live is too large for a replay");
  Files::Write(GetReplayFileDir() + GetReplayFileName(status.StartTime, status.PlayId), *file);
  // Comes after the write, so that the new file counts towards the limit.
  RemoveOldest();
}

std::string GetReplayFileDir(bool isMe, bool isFullPath) {
  auto directory = Directory(isMe);
  return isFullPath ? OvoSystem::Resource::LocalPath::Instance().ResourceDir() + directory : directory;
}
std::string GetReplayFileName(int64_t startTime, int64_t playId) { return OvoSystem::Resource::ReplayFiles::Name(startTime, playId); }
int64_t GetStartTimeFromPath(std::string_view path) { return ToNumber(Files::Stem(path)); }
int64_t GetPlayIdFromPath(std::string_view path) {
  auto stem = Files::Stem(path);
  // Without a dash the start becomes the stem's length, the rest is empty and the id is 0.
  return ToNumber(stem.substr(std::min(stem.find('-'), stem.size() - 1) + 1));
}

std::vector<std::string> GetReplayFilePathList(bool isMe, bool isCheckHash) {
  auto directory = GetReplayFileDir(isMe);
  std::vector<std::string> paths;
  for (auto& name : Files::List(directory, "*.enc")) {
    if (!IsReplayName(name)) continue;
    auto path = directory + name;
    if (isMe && isCheckHash) {
      auto file = Files::Map(path);
      // A file that cannot be mapped is treated like one with a foreign mark.
      if (!file || !IsMine(file->View(), GetPlayIdFromPath(name))) {
        Remove(path);
        continue;
      }
    }
    paths.push_back(std::move(path));
  }
  return paths;
}

std::optional<Bytes> LoadReplayBinary(int64_t startTime, int64_t playId) {
  return Files::Read(GetReplayFileDir() + GetReplayFileName(startTime, playId));
}
void RenameOldFiles() {
  if (SaveManager::GetInt(SaveKey::ReplayFileNameVersion, 0) == 1) return;
  for (bool isMe : {true, false}) {
    auto directory = GetReplayFileDir(isMe);
    for (auto& name : Files::List(directory, "*.enc")) {
      // Names in the new form have a dash and fail this test, so they are left alone.
      if (!IsNumber(Files::Stem(name))) continue;
      // One that cannot be read keeps its name and is never listed again.
      auto file = Files::Read(directory + name);
      auto body = file ? StripHeader(*file) : std::nullopt;
      auto information = body ? LoadReplayInformation(*body) : std::nullopt;
      if (!information) continue;
      try {
        // The start time comes from the body, the play id from the old name.
        Files::Move(directory + name, directory + GetReplayFileName(information->startTime, ToNumber(name)));
      } catch (const FileError& error) { LogError("an old replay keeps its name: {}", error.what()); }
    }
  }
  // Set even when some files failed, so the search runs only once.
  SaveManager::SetInt(SaveKey::ReplayFileNameVersion, 1);
  SaveManager::Save();
}

void RemoveAllOthersReplay() { RemoveAll(false); }
void RemoveAllReplay() {
  for (bool isMe : {true, false}) RemoveAll(isMe);
}

}
