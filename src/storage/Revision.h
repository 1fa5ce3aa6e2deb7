#pragma once
// The revisions of resources and master tables that this device holds. Setting one does not save the store.
#include <cstdint>

namespace OvoSystem::Resource {

class Revision {
public:
  static Revision& Instance() {
    static Revision instance;
    return instance;
  }
  int32_t Resource() const;
  int32_t Master() const;
  void SetResource(int32_t revision);
  void SetMaster(int32_t revision);
  bool NeedsToUpdateMaster(int64_t serverRevision) const { return serverRevision != Master(); }
};

}
