/*
 * Turns stack addresses into function names for two cases: the exception thrown when a reference
 * that was never set is used, and the report on stderr when a fatal signal arrives. Both walk a
 * backtrace and ask FunctionAt, whose empty answer makes them skip the frame.
 */
#include "Crash.h"
#include "Handle.h"
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <initializer_list>
#include <string>

namespace Engine {

static std::string Readable(const char* name) {
  int status = -1;
  char* readable = abi::__cxa_demangle(name, nullptr, nullptr, &status);
  std::string text = status == 0 ? readable : name;
  // The demangled text was allocated with malloc and has been copied by now; after a failure the
  // pointer is null, which free accepts.
  std::free(readable);
  return text;
}

// Empty: it has no name here.
static std::string FunctionAt(void* place) {
  Dl_info info;
  return dladdr(place, &info) && info.dli_sname ? Readable(info.dli_sname) : std::string();
}

void ThrowNoObject(const std::type_info& target) {
  auto text = "a reference to " + Readable(target.name()) + " was never set";
  void* frames[12];
  int count = backtrace(frames, 12);
  for (int i = 1; i < count; ++i) {
    auto name = FunctionAt(frames[i]);
    // Passes over the reference's own functions, so the message names the code that used it.
    if (name.empty() || name.starts_with("Engine::Ref<") || name.starts_with("Engine::ThrowNoObject")) continue;
    text += ", used in " + name.substr(0, 200);
    break;
  }
  throw NoObject(text);
}

static void Tell(int signal) {
  std::signal(signal, SIG_DFL);          // also when telling crashes
  void* frames[48];
  int count = backtrace(frames, 48);
  std::fprintf(stderr, "crashed (%d) in\n", signal);
  for (int i = 2; i < count; ++i)        // without this function and the signal's own
    if (auto name = FunctionAt(frames[i]); !name.empty()) std::fprintf(stderr, "  %.200s\n", name.c_str());
  // The default action is back in place, so this ends the process by the same signal.
  std::raise(signal);
}

void TellCrashes() {
  void* first;
  backtrace(&first, 1);                  // loads what it needs while there is still peace
  for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGABRT}) std::signal(signal, Tell);
}

}
