#pragma once
// Tells other processes that this one works in a directory. It ends with the process, however that ends.
#include <string>

namespace Engine {

class DirectoryLock {
public:
  // Waits a moment for one who is just leaving.
  explicit DirectoryLock(const std::string& directory, double patience = 3);
  ~DirectoryLock();
  DirectoryLock(const DirectoryLock&) = delete;
  bool IsTaken() const { return isTaken; }       // by another one

private:
  int file;
  bool isTaken = false;
};

}
