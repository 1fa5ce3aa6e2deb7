// Two windows, one player: the second says so and goes, and has touched nothing.
#include "engine/files/DirectoryLock.h"
#include "engine/files/Files.h"
#include "tests/support/Mishap.h"
#include <gtest/gtest.h>

TEST(Windows, TheSecondGoes) {
  char name[] = "/tmp/pomoro-windows-XXXXXX";
  auto data = std::string(mkdtemp(name)) + "/";
  Mishap mishap(data);
  auto open = [&] {
    Trial game({"pomoro", "--headless", "--data", data, "--shot", data + "picture.png", "--after", "0"}, mishap);
    return game.Wait();
  };
  {
    Engine::DirectoryLock first(data);
    EXPECT_EQ(WEXITSTATUS(open()), 1);
    EXPECT_EQ(mishap.Count(), 0);
  }
  open();
  EXPECT_TRUE(Engine::Files::Exists(data + "picture.png"));
  Engine::Files::DeleteDirectory(data);
}
