#pragma once
// A disk that is soon full.
#include <sched.h>
#include <string>
#include <sys/mount.h>
#include <unistd.h>

// For this process and its children, on an existing directory. False where the machine lets nobody mount anything.
inline bool MountSmallDisk(const std::string& directory, size_t bytes) {
  if (unshare(geteuid() == 0 ? CLONE_NEWNS : CLONE_NEWNS | CLONE_NEWUSER) != 0) return false;
  mount("", "/", nullptr, MS_REC | MS_PRIVATE, nullptr);
  return mount("tmpfs", directory.c_str(), "tmpfs", 0, ("size=" + std::to_string(bytes)).c_str()) == 0;
}
