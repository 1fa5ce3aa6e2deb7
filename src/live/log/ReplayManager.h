#pragma once
// Replays: the fingers of a live, with all that is needed to play it again exactly.
//
// A file is the mark of its owner (32 bytes) and an enciphered, packed body. It is named by the moment when the live began
// and by its play id. The mark only tells whose it is: whatever stands in a body may have been written by anybody.
#include "live/stage/LiveStagePlayStatus.h"

namespace ReplayManager {

using NetworkModel::ReplayInformation;

bool CanSaveReplay(const LiveStagePlayStatus& status);
// None when something doesn't fit into the format.
std::optional<Engine::Bytes> GetReplayData(const LiveStagePlayStatus& status, const Live::Play& play);
// Writes the file and drops the oldest ones beyond the number that the player may keep; the favourite always stays.
void SaveReplay(const LiveStagePlayStatus& status, const Live::Play& play);

std::string GetReplayFileDir(bool isMe = true, bool isFullPath = true);
std::string GetReplayFileName(int64_t startTime, int64_t playId);
int64_t GetStartTimeFromPath(std::string_view path);
int64_t GetPlayIdFromPath(std::string_view path);
// Own files with the mark of somebody else are deleted, when they are checked.
std::vector<std::string> GetReplayFilePathList(bool isMe = true, bool isCheckHash = true);
std::optional<Engine::Bytes> LoadReplayBinary(int64_t startTime, int64_t playId);       // the whole file
bool IsMine(Engine::ByteView file, int64_t playId);            // bears the mark that the player's file of this live has
std::optional<Engine::Bytes> StripHeader(Engine::ByteView file);                         // its plain body

// None, or false, when the body is damaged or of an unknown version.
std::optional<ReplayInformation> LoadReplayInformation(Engine::ByteView body);
bool LoadReplay(Engine::ByteView body, LiveStagePlayStatus& status);

// Files were once named by their play id alone.
void RenameOldFiles();
void RemoveAllOthersReplay();
void RemoveAllReplay();

}
