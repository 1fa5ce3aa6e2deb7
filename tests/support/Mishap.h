#pragma once
// Processes that meet with a mishap: killed at their N-th operation on files, in the middle of writing, or with a disk that
// refuses. They are real ones, and know nothing of it.
//
//   Mishap mishap(directory);                   // counts what happens to files below it
//   Trial game({"pomoro", "--headless", "--data", directory, "--walk", "tests/walks/home.walk"}, mishap);
//   mishap.Strike(12, Mishap::Kill);            // at the twelfth from now on; also while it runs
//   game.Wait();
//   if (!mishap.HasStruck()) …                  // there are no twelve
//
// A test that uses it stands in tests/loss/, whose program is built after those that it starts.
#include "MishapPlan.h"
#include "engine/files/Files.h"
#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <functional>
#include <random>
#include <stdexcept>
#include <string>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

class Mishap {
public:
  // Half: in the middle of the N-th writing. Instead of these an error: ENOSPC for a full disk, EIO for a broken one.
  static constexpr int Kill = MishapPlan::Kill, Half = MishapPlan::Half;

  // `files`: what the paths to count hold. `log` names each operation, to see what a number stands for.
  explicit Mishap(std::string files, std::string log = {}) : files(std::move(files)), log(std::move(log)) {
    char name[] = "/tmp/pomoro-mishap-XXXXXX";
    int file = mkstemp(name);
    path = name;
    if (file < 0 || ftruncate(file, sizeof(MishapPlan)) != 0) throw std::runtime_error("no place for a mishap");
    auto memory = mmap(nullptr, sizeof(MishapPlan), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    close(file);
    if (memory == MAP_FAILED) throw std::runtime_error("no memory for a mishap");
    plan = new (memory) MishapPlan;
  }
  ~Mishap() {
    munmap(plan, sizeof(MishapPlan));
    unlink(path.c_str());
  }
  Mishap(const Mishap&) = delete;

  // The disk refuses `times` operations in a row.
  void Strike(int at, int kind, int times = 1) {
    plan->at = 0;
    plan->kind = kind;
    plan->times = times;
    plan->count = 0;
    plan->at = at;
  }
  void Spare() { Strike(0, Kill); }
  int Count() const { return plan->count; }      // operations since Strike
  bool HasStruck() const { return plan->at > 0 && plan->count >= plan->at; }

private:
  friend class Trial;
  std::string files, log, path;
  MishapPlan* plan;
};

// How often a test strikes and by which chance: ./test --kill goes on for longer, each time another way.
struct Luck {
  unsigned times = Read("POMORO_KILLS", 30), seed = Read("POMORO_SEED", 1), mishaps = 0;
  std::mt19937 random{seed};
  ~Luck() {
    if (mishaps > 0) std::printf("mishaps: %u\n", mishaps);
  }

private:
  static unsigned Read(const char* name, unsigned otherwise) {
    auto text = std::getenv(name);
    return text ? static_cast<unsigned>(std::strtoul(text, nullptr, 10)) : otherwise;
  }
};

// What a bad disk, a full one or a crash of the machine may leave of a file.
inline void Damage(const std::string& path, std::mt19937& random) {
  auto content = Engine::Files::ReadText(path).value_or("");
  if (content.empty()) return;
  auto somewhere = random() % content.size();
  switch (random() % 6) {
    case 0: content[somewhere] = static_cast<char>(content[somewhere] ^ (1 << random() % 8)); break;
    case 1: content.resize(somewhere); break;
    case 2: content.clear(); break;
    case 3:
      std::fill_n(content.begin() + static_cast<std::ptrdiff_t>(somewhere), std::min<size_t>(512, content.size() - somewhere), 0);
      break;
    case 4: content += content.substr(somewhere); break;
    default: std::filesystem::remove(path); return;
  }
  Engine::Files::Write(path, content);
}

class Trial {
public:
  // words[0] is a program beside this test. What it says on its output, GetLine returns.
  Trial(std::vector<std::string> words, const Mishap& mishap) {
    auto folder = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/";
    words[0] = folder + words[0];
    std::vector<char*> pointers;
    for (auto& word : words) pointers.push_back(word.data());
    pointers.push_back(nullptr);
    Fork(mishap, [&] {
      setenv("LD_PRELOAD", (folder + "libmishap.so").c_str(), 1);
      execv(pointers[0], pointers.data());
    });
  }
  // Much faster to start: a copy of this process, which does that and ends.
  Trial(const std::function<void()>& run, const Mishap& mishap) { Fork(mishap, run); }
  ~Trial() {
    Kill();
    close(output);
  }
  Trial(const Trial&) = delete;

  // As waitpid tells it; -1 when it still runs after that time.
  int Wait(double seconds = 60) {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (IsRunning()) {
      if (std::chrono::steady_clock::now() > end) return -1;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return status;
  }
  bool IsRunning() {
    if (process > 0 && waitpid(process, &status, WNOHANG) == process) process = 0;
    return process > 0;
  }
  void Kill(int signal = SIGKILL) {
    if (IsRunning()) kill(process, signal);
    if (process > 0 && waitpid(process, &status, 0) == process) process = 0;
  }
  std::string GetLine() {                        // waits for it; empty when the program has ended
    std::string line;
    for (char letter; read(output, &letter, 1) == 1 && letter != '\n';) line += letter;
    return line;
  }

private:
  void Fork(const Mishap& mishap, const std::function<void()>& run) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    std::fflush(nullptr);                        // or the copy says it again
    process = fork();
    if (process == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);          // a test that is ended leaves nobody behind
      dup2(ends[1], STDOUT_FILENO);
      setenv("MISHAP_PLAN", mishap.path.c_str(), 1);
      setenv("MISHAP_FILES", mishap.files.c_str(), 1);
      if (!mishap.log.empty()) setenv("MISHAP_LOG", mishap.log.c_str(), 1);
      run();
      _exit(127);
    }
    close(ends[1]);
    output = ends[0];
  }

  pid_t process = 0;
  int status = 0, output = -1;
};
