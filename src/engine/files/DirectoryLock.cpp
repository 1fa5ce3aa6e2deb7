/*
 * Holds an exclusive flock on a directory's own descriptor, asking every 20 milliseconds until it
 * is granted or patience runs out.
 */
#include "DirectoryLock.h"
#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace Engine {

// O_CLOEXEC matters: a program started by exec would otherwise inherit the descriptor and keep the
// lock.
DirectoryLock::DirectoryLock(const std::string& directory, double patience)
  : file(::open(directory.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(patience);
  while (file >= 0 && ::flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    isTaken = std::chrono::steady_clock::now() > end;
    if (isTaken) break;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
}

DirectoryLock::~DirectoryLock() {
  if (file >= 0) ::close(file);
}

}
