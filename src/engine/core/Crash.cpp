#include "Crash.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <initializer_list>

namespace Engine {

static void Tell(int signal) {
  std::signal(signal, SIG_DFL);          // also when telling crashes
  void* frames[48];
  int count = backtrace(frames, 48);
  std::fprintf(stderr, "crashed (%d) in\n", signal);
  for (int i = 2; i < count; ++i) {      // without this function and the signal's own
    Dl_info info;
    if (!dladdr(frames[i], &info) || !info.dli_sname) continue;
    int status = -1;
    char* name = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status);
    std::fprintf(stderr, "  %.200s\n", status == 0 ? name : info.dli_sname);
    std::free(name);
  }
  std::raise(signal);
}

void TellCrashes() {
  void* first;
  backtrace(&first, 1);                  // loads what it needs while there is still peace
  for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGABRT}) std::signal(signal, Tell);
}

}
