/*
 * Measures the free space where downloads go, and warns when the game is resumed with too little.
 */
#include "MemoryManager.h"
#include "foundation/text/MessageManager.h"
#include "storage/LocalPath.h"
#include "foundation/Hooks.h"
#include "engine/files/Files.h"

// Shifting by 20 turns bytes into whole megabytes, rounded down: 300.9 gives 300, which is not
// enough.
std::function<int64_t()> MemoryManager::availableMegabytes = [] {
  return static_cast<int64_t>(Files::FreeSpace(OvoSystem::Resource::LocalPath::Instance().BasePath()) >> 20);
};

void MemoryManager::OnPause(bool paused) {
  if (!paused && !HasEnoughStorage()) Forget(Hooks::showMessage(MessageManager::GetMessage(MessageID::DownloadStorageWarning), ""));
}

DEFINE_COMPONENT(MemoryManager)
