// Loaded into a program before its other libraries: stands between it and its files, and strikes when Mishap.h says so.
#include "MishapPlan.h"
#include <cerrno>
#include <climits>
#include <csignal>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

// Read from the environment that Trial sets. Without a plan Step lets everything pass, and the
// program runs as usual.
struct Settings {
  const char* files = std::getenv("MISHAP_FILES");
  MishapPlan* plan = nullptr;
  int log = -1;

  // With plain system calls: nothing here may be counted.
  Settings() {
    // The open below would come back here through Step and Get while the settings are still being
    // made.
    auto open = [](const char* name, int flags) {
      auto path = std::getenv(name);
      return path ? static_cast<int>(syscall(SYS_openat, AT_FDCWD, path, flags | O_CLOEXEC, 0666)) : -1;
    };
    int file = open("MISHAP_PLAN", O_RDWR);
    if (file < 0) return;
    // Shared, so that Strike in the test reaches a running program and the test sees its count.
    // The mapping outlasts the closed descriptor.
    auto memory = mmap(nullptr, sizeof(MishapPlan), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    syscall(SYS_close, file);
    if (memory != MAP_FAILED) plan = static_cast<MishapPlan*>(memory);
    log = open("MISHAP_LOG", O_WRONLY | O_CREAT | O_APPEND);
  }
};

Settings& Get() {
  static pid_t process = 0;
  static Settings settings;
  // After a fork the variables may name another plan, so they are read again when the process id
  // differs.
  if (auto now = getpid(); process != now) {     // a copy of the process has its own
    process = now;
    settings = Settings();
  }
  return settings;
}

[[noreturn]] void Die() {
  // SIGKILL runs no handlers or destructors and flushes no buffers; what was not yet written is
  // lost, as in a real kill.
  syscall(SYS_kill, syscall(SYS_getpid), SIGKILL);
  for (;;) pause();
}

// The path of an open file, or of a name below an open directory.
struct Path {
  // Room for a link of PATH_MAX - 1, a slash, a name of PATH_MAX - 1 and the final zero.
  char text[PATH_MAX * 2] = "";
  explicit Path(int file, const char* name = nullptr) {
    // An absolute name, or one relative to the working directory, is kept as given. Otherwise the
    // descriptor's path comes first: a directory /tmp/a and the name b give /tmp/a/b.
    if (!name || (name[0] != '/' && file != AT_FDCWD)) {
      char link[64];
      std::snprintf(link, sizeof link, "/proc/self/fd/%d", file);
      // readlink writes no final zero. When it fails the text is left empty.
      auto length = syscall(SYS_readlink, link, text, PATH_MAX - 1);
      text[length > 0 ? length : 0] = 0;
      if (name) std::strcat(text, "/");
    }
    if (name) std::strncat(text, name, PATH_MAX - 1);
  }
};

// 0: go on. Half: write the half, then die. Otherwise the error to fail with.
int Step(const char* what, const char* path) {
  auto& [files, plan, log] = Get();
  // The files are matched anywhere in the path, not just at its start.
  if (!plan || !files || !path || !std::strstr(path, files)) return 0;
  int kind = plan->kind;
  // Before the counting, so that with Half the N-th means the N-th write, not the N-th operation.
  if (kind == MishapPlan::Half && std::strcmp(what, "write") != 0) return 0;
  int number = ++plan->count, at = plan->at;
  // Logged before striking, so the operation that kills is in the log too.
  if (log >= 0) {
    char line[PATH_MAX * 2 + 64];
    syscall(SYS_write, log, line, std::snprintf(line, sizeof line, "%d %s %s\n", number, what, path));
  }
  // With at 12 and times 3, operations 12, 13 and 14 are struck and 15 goes through.
  if (at == 0 || number < at || number >= at + plan->times) return 0;
  if (kind == MishapPlan::Kill) Die();
  return kind;
}

// For calls that cannot be halved: Step returns Half for "write" alone, so what arrives here is an
// errno.
bool Fails(const char* what, const char* path) {
  int error = Step(what, path);
  if (error) errno = error;
  return error;
}

// Opening just to read is not counted, but O_RDONLY with O_CREAT or O_TRUNC is, as it can alter
// the disk.
bool Changes(int flags) { return (flags & O_ACCMODE) != O_RDONLY || (flags & (O_CREAT | O_TRUNC)); }

// RTLD_NEXT finds the definition after this library's own; the plain name would lead back here.
// The first argument only supplies the type.
template<class Function> Function Real(Function, const char* name) { return reinterpret_cast<Function>(dlsym(RTLD_NEXT, name)); }

}

// Static in each function, so the lookup happens once, at its first call.
#define REAL(name) static const auto real = Real(&name, #name)
#define MODE(flags)                                                                                                                        \
  va_list list;                                                                                                                            \
  va_start(list, flags);                                                                                                                   \
  auto mode = (flags & (O_CREAT | O_TMPFILE)) ? va_arg(list, mode_t) : 0;                                                                  \
  va_end(list)

extern "C" {

int open(const char* path, int flags, ...) {
  REAL(open);
  MODE(flags);
  // A refused open never reaches the real one, so the file is neither created nor truncated.
  return Changes(flags) && Fails("open", path) ? -1 : real(path, flags, mode);
}
int open64(const char* path, int flags, ...) {
  REAL(open64);
  MODE(flags);
  return Changes(flags) && Fails("open", path) ? -1 : real(path, flags, mode);
}
int openat(int directory, const char* path, int flags, ...) {
  REAL(openat);
  MODE(flags);
  return Changes(flags) && Fails("open", Path(directory, path).text) ? -1 : real(directory, path, flags, mode);
}

ssize_t write(int file, const void* data, size_t size) {
  REAL(write);
  // Standard input, output and errors are left out, so what a program prints does not shift the
  // count.
  int error = file > STDERR_FILENO ? Step("write", Path(file).text) : 0;
  if (error == MishapPlan::Half) {
    // Of 101 bytes 50 are written. The kernel has them by then, so they outlast the process.
    real(file, data, size / 2);
    Die();
  }
  if (error) errno = error;
  return error ? -1 : real(file, data, size);
}
ssize_t pwrite(int file, const void* data, size_t size, off_t at) {
  REAL(pwrite);
  int error = Step("write", Path(file).text);
  if (error == MishapPlan::Half) {
    real(file, data, size / 2, at);
    Die();
  }
  if (error) errno = error;
  return error ? -1 : real(file, data, size, at);
}

int fsync(int file) {
  REAL(fsync);
  return Fails("sync", Path(file).text) ? -1 : real(file);
}
int fdatasync(int file) {
  REAL(fdatasync);
  return Fails("sync", Path(file).text) ? -1 : real(file);
}
// noexcept has to agree with the system header's declaration, or this does not compile.
int syncfs(int file) noexcept {
  REAL(syncfs);
  return Fails("sync", Path(file).text) ? -1 : real(file);
}
int ftruncate(int file, off_t size) noexcept {
  REAL(ftruncate);
  return Fails("truncate", Path(file).text) ? -1 : real(file, size);
}

int rename(const char* from, const char* to) noexcept {
  REAL(rename);
  // Counted by the new name, so a file moved in from elsewhere counts as well; link does the same.
  return Fails("rename", to) ? -1 : real(from, to);
}
int renameat2(int from, const char* old, int to, const char* name, unsigned flags) noexcept {
  REAL(renameat2);
  return Fails("rename", Path(to, name).text) ? -1 : real(from, old, to, name, flags);
}
int link(const char* from, const char* to) noexcept {
  REAL(link);
  return Fails("link", to) ? -1 : real(from, to);
}
int mkdir(const char* path, mode_t mode) noexcept {
  REAL(mkdir);
  return Fails("make", path) ? -1 : real(path, mode);
}
int unlink(const char* path) noexcept {
  REAL(unlink);
  return Fails("delete", path) ? -1 : real(path);
}
int unlinkat(int directory, const char* path, int flags) noexcept {
  REAL(unlinkat);
  return Fails("delete", Path(directory, path).text) ? -1 : real(directory, path, flags);
}
int remove(const char* path) noexcept {
  REAL(remove);
  return Fails("delete", path) ? -1 : real(path);
}
// Logged as "delete", like unlink and remove.
int rmdir(const char* path) noexcept {
  REAL(rmdir);
  return Fails("delete", path) ? -1 : real(path);
}
}
