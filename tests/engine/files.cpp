/*
 * Checks files, tables, archives and preferences on a real disk. FilesTest gives each test a
 * directory of its own and deletes it afterwards. Preferences are mostly read back through a
 * second object on the same path, so that what counts is what reached the disk and not what the
 * first one remembers. The harder cases damage the files, change the user, fill a small disk or
 * kill a child process in the middle of saving.
 */
#include "engine/App.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/Table.h"
#include "tests/support/Mounts.h"
#include <csignal>
#include <cstdlib>
#include <gmock/gmock.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

struct FilesTest : testing::Test {
  FilesTest() {
    // An array and not a pointer to a literal, because mkdtemp writes the chosen name into it.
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
  // Move replaces a file that is already there. The mapping made before keeps the old content.
  Files::Move(directory + "one.txt", directory + "two.txt");
  EXPECT_EQ(AsText(mapped->View()), "2");            // seen as it was when opened
  EXPECT_EQ(Text("two.txt"), "1");
  // The directory a is not listed, and the names come sorted.
  EXPECT_EQ(Files::List(directory), (std::vector<std::string>{"two.png", "two.txt"}));
  EXPECT_EQ(Files::List(directory, "*.txt"), std::vector<std::string>{"two.txt"});
  // An empty file can't be mapped by the system, yet it must give an empty view and no error.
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

// The order of the fields is the order of the words in a cell: "pear 2" fills what and then count.
struct Gift {
  RECORD(Gift, NoBase)
  FIELD(what, std::string);
  FIELD(count, int) = 0;
  RECORD_END
};
struct Shelf {
  RECORD(Shelf, NoBase)
  FIELD(name, std::string);
  FIELD(gifts, std::vector<Gift>);
  RECORD_END
};

TEST_F(FilesTest, TablesHoldListsOfRecords) {
  // Lines that start with # and empty lines are skipped, as is a column whose heading starts with
  // #. The file holds a backslash and an n, which are read as a line break.
  Files::Write(directory + "Shelf.txt", "# What lies there\nname | gifts | # why\nthe\\ntop | pear 2, plum 30 | ripe\n\nbelow | |\n");
  auto shelves = ReadGrid<Shelf>(directory + "Shelf.txt");
  ASSERT_EQ(shelves.size(), 2u);
  EXPECT_EQ(shelves[0].name, "the\ntop");
  ASSERT_EQ(shelves[0].gifts.size(), 2u);
  EXPECT_EQ(shelves[0].gifts[1].what, "plum");
  EXPECT_EQ(shelves[0].gifts[1].count, 30);
  EXPECT_TRUE(shelves[1].gifts.empty());
}

TEST_F(FilesTest, TablesNameFileAndLineOfAMistake) {
  for (auto [text, error] : {std::pair("name | gifts\n# note\n\ntop | pear two\n", "Shelf.txt:4: cannot read pear two as gifts"),
         {"name | gifts\ntop | pear 2 3\n", "Shelf.txt:2: cannot read pear 2 3 as gifts"},
         {"name | height\ntop | 2\n", "Shelf.txt:2: there is no field height"},
         {"name | gifts\ntop\n", "Shelf.txt:2: the row has another number of cells"}}) {
    Files::Write(directory + "Shelf.txt", text);
    EXPECT_THAT([&] { ReadGrid<Shelf>(directory + "Shelf.txt"); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(error)));
  }
}

TEST_F(FilesTest, NamesFromOutsideStayInTheirDirectory) {
  // Two dots are refused only as a whole part of the path, not within a name.
  for (auto name : {"a.png", "replay/12/a.bin", "..a", "a..b/c"}) EXPECT_EQ(Files::Inside("/data/", name), std::string("/data/") + name);
  for (std::string name : {"", "/etc/passwd", "..", "../a", "a/../../b", "a/..", "./a", "a\\..\\b"})
    EXPECT_FALSE(Files::Inside("/data/", name)) << name;
  // The length is given, as a plain literal would end at the zero byte and pass as "a".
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
  // Only files are counted, not the entry for the directory sub/.
  EXPECT_EQ(Files::Unzip(directory + "good.zip", directory + "out"), 2);
  EXPECT_EQ(Text("out/resource_meta_0"), "zero");
  EXPECT_EQ(Text("out/sub/deep/file").size(), 700'000u);
  Zip("twin.zip", {{"resource_meta_0", "zero"}, {"sub/", ""}, {"sub/deep/file", std::string(700'000, 'x')}});
  // Equal entries must give equal bytes, so nothing like the time of writing may get into an
  // archive.
  EXPECT_EQ(Text("good.zip"), Text("twin.zip"));

  Zip("bad.zip", {{"../outside", "x"}});
  EXPECT_THROW(Files::Unzip(directory + "bad.zip", directory + "out"), FileError);
  EXPECT_FALSE(Files::Exists(directory + "outside"));

  // Stored, so that a changed byte shows only in the sum.
  auto good = Files::Read(directory + "good.zip").value();
  std::string_view wanted = "zero";
  // No entry name contains this word, so the first match is the content itself.
  auto zero = std::search(good.begin(), good.end(), wanted.begin(), wanted.end());
  ASSERT_NE(zero, good.end());
  *zero = 'Z';
  Files::Write(directory + "damaged.zip", good);
  EXPECT_THROW(Files::Unzip(directory + "damaged.zip", directory + "out"), FileError);
  EXPECT_EQ(Text("out/resource_meta_0"), "zero");
  // The directory of a ZIP stands at its end, so half of the file has lost it.
  good.resize(good.size() / 2);
  Files::Write(directory + "short.zip", good);
  EXPECT_THROW(Files::Unzip(directory + "short.zip", directory + "out"), FileError);
  EXPECT_THROW(Files::Unzip(directory + "none.zip", directory + "out"), FileError);
}

TEST_F(FilesTest, PreferencesKeepAnyTextForTheirUserOnly) {
  auto path = directory + "settings";
  // Holds what could be taken for syntax: an equals sign, a backslash before an n next to a real
  // line break, a # at the start of a line and a backslash at the end.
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
  // Only the owner may read and write; the mask removes the bits for the type of file.
  EXPECT_EQ(info.st_mode & 0777, 0600u);
}

// What is written while the game goes on never takes the place of what came after it.
TEST_F(FilesTest, PreferencesAreSavedAsideInTheirOrder) {
  auto path = directory + "settings";
  App::Start({.stepped = true});
  Preferences store(path);
  std::string large(3'000'000, 'a');             // on its way for a while
  for (int round = 0; round < 5; ++round) {
    store.Set("value", large);
    // The large value is handed over first and may still be on its way when the small one is
    // saved. If the slow write landed last, the file would hold the letters instead of the number
    // of the round.
    Forget(store.SaveAsync());
    store.Set("value", std::to_string(round));
    store.Save();
    App::Frame(0.1);
    EXPECT_EQ(Preferences(path).Get("value"), std::to_string(round));
  }
  store.Set("value", "aside");
  Forget(store.SaveAsync());
  App::Frame(0.1);
  EXPECT_EQ(Preferences(path).Get("value"), "aside");
}

// Whatever happens to the file, nobody begins anew without having been asked.
TEST_F(FilesTest, PreferencesAreReadFromTheirCopyOrNotAtAll) {
  auto path = directory + "settings", copy = path + ".copy";
  auto secret = [&] { return Preferences(path).Get("secret", "(none)"); };
  Preferences first(path);
  first.Set("secret", "abc");
  first.Save();
  auto sound = Text("settings");
  auto flip = [&](size_t at) {
    auto text = sound;
    text[at] ^= 1;
    return text;
  };
  int asides = 0;
  // Each damage is tried on the file and on its copy, so one whole version is always left to read
  // from.
  for (auto& broken : {flip(1), flip(9), flip(sound.size() - 2), sound.substr(0, 5), std::string()})
    for (auto& file : {path, copy}) {
      Files::Write(file, broken);
      Preferences store(path);
      EXPECT_FALSE(store.Problem());
      EXPECT_EQ(store.Get("secret"), "abc") << broken;
      store.Save();
      EXPECT_EQ(Text("settings"), sound);
      EXPECT_EQ(Text("settings.copy"), sound);
      // Broken files are moved aside under a number counted for each name. The two names take
      // turns, so asides 0 and 1 both give 1, and 2 and 3 give 2.
      EXPECT_EQ(Text(std::string(Files::FileName(file)) + ".unread" + std::to_string(asides / 2 + 1)), broken);
      ++asides;
    }
  Files::Delete(path);
  EXPECT_EQ(secret(), "abc");
  Files::Delete(copy);
  Files::Write(path, sound);
  // Nothing was changed, yet Save must write the missing copy.
  Preferences(path).Save();                            // killed between the two of them
  EXPECT_EQ(Text("settings.copy"), sound);

  Files::Write(path, "");
  Files::Write(copy, flip(3));
  Preferences store(path);
  ASSERT_TRUE(store.Problem());
  EXPECT_EQ(store.Problem()->path, path);
  store.Set("secret", "new");
  // While there is a problem Save leaves the files alone. Only StartAnew allows it to replace
  // them, and even then the old ones are moved aside.
  store.Save();
  EXPECT_EQ(Text("settings.copy"), flip(3));
  store.StartAnew();
  store.Save();
  EXPECT_EQ(secret(), "new");
  // The loop has used up the numbers 1 to 5 for the copy.
  EXPECT_EQ(Text("settings.copy.unread6"), flip(3));
}

// Played as root and as somebody else by turns: neither loses anything to the other.
TEST_F(FilesTest, FilesOfAnotherUserAreNoMissingOnes) {
  if (geteuid() != 0) GTEST_SKIP() << "only root can be two users";
  // Changes only the effective user, so the process may become root again when the object goes,
  // also after a failed check.
  struct AsNobody {
    AsNobody() { EXPECT_EQ(seteuid(65534), 0); }
    ~AsNobody() { EXPECT_EQ(seteuid(0), 0); }
  };
  auto path = directory + "home/settings";
  Files::MakeDirectory(directory + "home");
  // mkdtemp lets only the owner in, so the other user could not reach home.
  ASSERT_EQ(chmod(directory.c_str(), 0755), 0);
  ASSERT_EQ(chown((directory + "home").c_str(), 65534, 65534), 0);
  Preferences roots(path);
  roots.Set("secret", "abc");
  roots.Save();
  Files::MakeDirectory(directory + "home/a/b");
  {
    AsNobody nobody;
    Preferences store(path);
    // Root wrote this file with access for its owner only. It can be read here only if it was
    // given to the owner of the directory.
    EXPECT_EQ(store.Get("secret"), "abc");
    Files::Write(directory + "home/a/b/c", "1");
  }
  for (auto name : {"", ".copy"}) ASSERT_EQ(chown((path + name).c_str(), 0, 0), 0);
  {
    AsNobody nobody;
    Preferences store(path);
    ASSERT_TRUE(store.Problem());
    // A file that may not be read is a problem and must not pass for a missing one, or the next
    // Save would begin from nothing.
    EXPECT_EQ(store.Problem()->code, EACCES);
    EXPECT_THROW(Files::ReadTextIfExists(path), FileError);
    // Moving the unreadable files aside needs rights on the directory only, and that belongs to
    // this user.
    store.StartAnew();
    store.Set("secret", "new");
    store.Save();
  }
  EXPECT_EQ(Preferences(path + ".unread1").Get("secret"), "abc");
}

TEST_F(FilesTest, AFullDiskKeepsTheOldPreferences) {
  Files::MakeDirectory(directory + "disk");
  // Good must be 0, as the whole status is compared with it below; a child ended by a signal then
  // fails too.
  enum { Good, Bad, NoDisk };
  auto child = fork();
  if (child == 0) {
    // The disk has 65,536 bytes, too few for the 100,000 of the large value.
    if (!MountSmallDisk(directory + "disk", 64 << 10)) _exit(NoDisk);
    auto path = directory + "disk/settings";
    Preferences store(path);
    store.Set("secret", "abc");
    store.Save();
    store.Set("large", std::string(100'000, 'x'));
    bool isFull = false;
    try {
      store.Save();
    } catch (const FileError& error) { isFull = error.IsFull(); }
    bool isKept = Preferences(path).Get("secret") == "abc";
    store.Delete("large");
    store.Set("later", "1");
    store.Save();
    // The two files are the preferences and their copy, so the failed Save left nothing half
    // written. _exit skips the destructor of the fixture, which would delete the directory under
    // the parent.
    _exit(isFull && isKept && Preferences(path).Has("later") && Files::List(directory + "disk").size() == 2 ? Good : Bad);
  }
  int status = 0;
  waitpid(child, &status, 0);
  if (WEXITSTATUS(status) == NoDisk) GTEST_SKIP() << "nobody may mount a disk here";
  EXPECT_EQ(status, Good);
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
        // Holds the same number as a, so a mixture of two saves shows as a mismatch.
        store.Set("b", std::to_string(i) + std::string(20'000, 'x'));
        store.Save();
        if (write(started[1], "x", 1) != 1) _exit(1);
      }
    }
    // With its own writing end closed, the parent reads 0 bytes if the child dies early, instead
    // of waiting for ever.
    close(started[1]);
    char byte;
    for (int writes = rand_r(&seed) % 5 + 1; writes > 0; --writes) ASSERT_EQ(read(started[0], &byte, 1), 1);
    // Waits a varying time after a finished save, so that the kill falls at different points of
    // the next one. volatile keeps the empty loop from being removed.
    for (volatile int spin = rand_r(&seed) % 200'000; spin > 0; spin = spin - 1) {}
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(started[0]);
    Preferences store(path);
    int now = std::atoi(store.Get("a").c_str());
    // The child goes on from the stored number and has reported at least one save, so the number
    // must have grown.
    ASSERT_GT(now, last);
    ASSERT_EQ(store.Get("b"), std::to_string(now) + std::string(20'000, 'x'));
    last = now;
  }
  // Files used on the way must not pile up, however often a save was cut short.
  EXPECT_EQ(Files::List(directory), (std::vector<std::string>{"settings", "settings.copy"}));
}
