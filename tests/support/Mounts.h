#pragma once
// Disks and files as only this process and its children see them. All of these say no where the machine lets nobody mount anything.
#include <sched.h>
#include <string>
#include <sys/mount.h>
#include <unistd.h>

inline bool HaveOwnMounts() {
  return unshare(geteuid() == 0 ? CLONE_NEWNS : CLONE_NEWNS | CLONE_NEWUSER) == 0 &&
    mount("", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0;
}

// A disk that is soon full, on an existing directory.
inline bool MountSmallDisk(const std::string& directory, size_t bytes) {
  return HaveOwnMounts() && mount("tmpfs", directory.c_str(), "tmpfs", 0, ("size=" + std::to_string(bytes)).c_str()) == 0;
}

// One file in the place of another.
inline bool PutInstead(const std::string& file, const std::string& other) {
  return HaveOwnMounts() && mount(other.c_str(), file.c_str(), nullptr, MS_BIND, nullptr) == 0;
}
