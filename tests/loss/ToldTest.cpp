// The real program, told what to do line by line.
#include "engine/files/Files.h"
#include <cstdio>
#include <filesystem>
#include <gtest/gtest.h>

// Gives the real program six commands on its standard input and compares what it answers. The
// clock starts at a given date, is moved on by 86400 seconds, a day, and has to show the 25th
// still after the restart. A wait for something that does not come and a command that needs a file
// both have to fail without ending the program.
TEST(Told, AnswersEachLineAndKeepsItsClockOverARestart) {
  char name[] = "/tmp/pomoro-told-XXXXXX";
  auto data = std::string(mkdtemp(name));
  Engine::Files::Write(data + "/lines", "look\nwait Nowhere 1\nskip 86400\nrestart\nlook\neach A B");
  auto program = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/pomoro";
  auto command = program + " --headless --data " + data + " --date '2026-12-24 20:15' --walk - <" + data + "/lines";
  auto game = popen(command.c_str(), "r");
  ASSERT_TRUE(game);
  std::string told;
  // Keeps only lines with one of these beginnings, so other output may change freely.
  for (char line[4096]; std::fgets(line, sizeof line, game);)
    for (auto mark : {"--- ", "  in Japan: ", "Nowhere", "several"})
      if (std::string_view(line).starts_with(mark)) told += line;
  pclose(game);
  EXPECT_EQ(told,
    "--- ok\n"
    "  in Japan: 2026-12-24 20:15\n--- ok\n"
    "Nowhere did not come\n  in Japan: 2026-12-24 20:15\n--- failed\n"
    "--- ok\n"
    "--- ok\n"
    "  in Japan: 2026-12-25 20:15\n--- ok\n"
    "several lines at once need a file\n  in Japan: 2026-12-25 20:15\n--- failed\n");
  Engine::Files::DeleteDirectory(data);
}
