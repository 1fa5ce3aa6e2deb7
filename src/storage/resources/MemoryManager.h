#pragma once
// Watches the free space of the device: downloads wait while there is little, and who comes back to the game is warned.
#include "foundation/SingletonComponent.h"

class MemoryManager : public Orrery::Common::SingletonComponent<MemoryManager> {
  DECLARE_COMPONENT(MemoryManager, Component)
  RECORD_END
public:
  static constexpr int64_t StorageWarningValue = 300;        // megabytes
  static bool HasEnoughStorage() { return availableMegabytes() > StorageWarningValue; }
  static std::function<int64_t()> availableMegabytes;        // of the data directory's disk

  void OnPause(bool paused) override;
};
