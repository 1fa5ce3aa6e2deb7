#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include <csignal>
#include <cstdlib>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

struct FilesTest : testing::Test {
  FilesTest() {
    char name[] = "/tmp/pomoro-files-XXXXXX";
    directory = std::string(mkdtemp(name)) + "/";
  }
  ~FilesTest() override { Files::DeleteDirectory(directory); }
  std::string Text(const std::string& name) { return Files::ReadText(directory + name).value_or("(none)"); }
  void Zip(const std::string& name, std::vector<std::pair<std::string, std::string>> entries) {
    std::vector<Files::ZipEntry> list;
    for (auto& [entry, text] : entries) list.push_back({entry, AsBytes(text)});
    Files::Zip(directory + name, list);
  }
  std::string directory;
};

TEST_F(FilesTest, WritesReadsListsMovesAndDeletes) {
  Files::MakeDirectory(directory + "a/b");
  Files::Write(directory + "one.txt", "1");
  Files::Write(directory + "two.txt", "2");
  Files::Write(directory + "two.png", "");
  auto mapped = Files::Map(directory + "two.txt");
  Files::Move(directory + "one.txt", directory + "two.txt");
  EXPECT_EQ(AsText(mapped->View()), "2");            // seen as it was when opened
  EXPECT_EQ(Text("two.txt"), "1");
  EXPECT_EQ(Files::List(directory), (std::vector<std::string>{"two.png", "two.txt"}));
  EXPECT_EQ(Files::List(directory, "*.txt"), std::vector<std::string>{"two.txt"});
  EXPECT_EQ(Files::Map(directory + "two.png")->View().size(), 0u);
  EXPECT_FALSE(Files::Read(directory + "a"));
  EXPECT_TRUE(Files::Delete(directory + "two.txt"));
  EXPECT_FALSE(Files::Delete(directory + "two.txt"));
  EXPECT_GT(Files::FreeSpace(directory), 0u);
  try {
    Files::Write(directory + "missing/x", "x");
    FAIL() << "wrote into a directory that does not exist";
  } catch (const FileError& error) { EXPECT_TRUE(error.IsMissing()); }
  EXPECT_THROW(Files::List(directory + "missing"), FileError);
}

TEST_F(FilesTest, NamesFromOutsideStayInTheirDirectory) {
  for (auto name : {"a.png", "replay/12/a.bin", "..a", "a..b/c"}) EXPECT_EQ(Files::Inside("/data/", name), std::string("/data/") + name);
  for (std::string name : {"", "/etc/passwd", "..", "../a", "a/../../b", "a/..", "./a", "a\\..\\b"})
    EXPECT_FALSE(Files::Inside("/data/", name)) << name;
  EXPECT_FALSE(Files::IsInside(std::string_view("a\0b", 3)));
}

TEST_F(FilesTest, AWriterRemovesWhatWasNotClosed) {
  {
    FileWriter broken(directory + "broken"), whole(directory + "whole");
    broken.Write(AsBytes("ab"));
    whole.Write(AsBytes("ab"));
    whole.Write(AsBytes("cd"));
    whole.Close();
  }
  EXPECT_FALSE(Files::Exists(directory + "broken"));
  EXPECT_EQ(Text("whole"), "abcd");
}

TEST_F(FilesTest, UnzipsOnlyWhatIsWholeAndStaysInside) {
  Files::MakeDirectory(directory + "out");
  Zip("good.zip", {{"resource_meta_0", "zero"}, {"sub/", ""}, {"sub/deep/file", std::string(700'000, 'x')}});
  EXPECT_EQ(Files::Unzip(directory + "good.zip", directory + "out"), 2);
  EXPECT_EQ(Text("out/resource_meta_0"), "zero");
  EXPECT_EQ(Text("out/sub/deep/file").size(), 700'000u);
  Zip("twin.zip", {{"resource_meta_0", "zero"}, {"sub/", ""}, {"sub/deep/file", std::string(700'000, 'x')}});
  EXPECT_EQ(Text("good.zip"), Text("twin.zip"));

  Zip("bad.zip", {{"../outside", "x"}});
  EXPECT_THROW(Files::Unzip(directory + "bad.zip", directory + "out"), FileError);
  EXPECT_FALSE(Files::Exists(directory + "outside"));

  // Stored, so that a changed byte shows only in the sum.
  auto good = Files::Read(directory + "good.zip").value();
  std::string_view wanted = "zero";
  auto zero = std::search(good.begin(), good.end(), wanted.begin(), wanted.end());
  ASSERT_NE(zero, good.end());
  *zero = 'Z';
  Files::Write(directory + "damaged.zip", good);
  EXPECT_THROW(Files::Unzip(directory + "damaged.zip", directory + "out"), FileError);
  EXPECT_EQ(Text("out/resource_meta_0"), "zero");
  good.resize(good.size() / 2);
  Files::Write(directory + "short.zip", good);
  EXPECT_THROW(Files::Unzip(directory + "short.zip", directory + "out"), FileError);
  EXPECT_THROW(Files::Unzip(directory + "none.zip", directory + "out"), FileError);
}

TEST_F(FilesTest, PreferencesKeepAnyTextForTheirUserOnly) {
  auto path = directory + "settings";
  std::string odd = "a=b\\n\n#end\\";
  {
    Preferences store(path);
    store.Set(odd, odd + "値");
    store.Set("gone", "1");
    store.Delete("gone");
    store.Set("empty", "");
    store.Save();
    store.Set("unsaved", "1");
  }
  Preferences store(path);
  EXPECT_EQ(store.Get(odd), odd + "値");
  EXPECT_TRUE(store.Has("empty"));
  EXPECT_FALSE(store.Has("unsaved"));
  EXPECT_EQ(store.Get("gone", "default"), "default");
  struct stat info;
  ASSERT_EQ(stat(path.c_str(), &info), 0);
  EXPECT_EQ(info.st_mode & 0777, 0600u);

  auto text = Files::ReadText(path).value();
  text[1] ^= 1;
  Files::Write(path, text);
  EXPECT_TRUE(Preferences(path).All().empty());
  EXPECT_TRUE(Files::Exists(path + ".damaged"));
}

// The account depends on this file: a process killed at any moment leaves a whole state behind.
TEST_F(FilesTest, PreferencesSurviveAKill) {
  auto path = directory + "settings";
  Preferences(path).Save();
  unsigned seed = 7;
  int last = 0;
  for (int round = 0; round < 30; ++round) {
    int started[2];
    ASSERT_EQ(pipe(started), 0);
    pid_t child = fork();
    if (child == 0) {
      Preferences store(path);
      for (int i = std::atoi(store.Get("a", "0").c_str()) + 1;; ++i) {
        store.Set("a", std::to_string(i));
        store.Set("b", std::to_string(i) + std::string(20'000, 'x'));
        store.Save();
        if (write(started[1], "x", 1) != 1) _exit(1);
      }
    }
    close(started[1]);
    char byte;
    for (int writes = rand_r(&seed) % 5 + 1; writes > 0; --writes) ASSERT_EQ(read(started[0], &byte, 1), 1);
    for (volatile int spin = rand_r(&seed) % 200'000; spin > 0; spin = spin - 1) {}
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(started[0]);
    Preferences store(path);
    int now = std::atoi(store.Get("a").c_str());
    ASSERT_GT(now, last);
    ASSERT_EQ(store.Get("b"), std::to_string(now) + std::string(20'000, 'x'));
    last = now;
  }
  EXPECT_EQ(Files::List(directory), std::vector<std::string>{"settings"});
}
