// A small world is built, put onto a device, and read there by the names that the game uses.
#include "world/build/Sources.h"
#include "world/build/World.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "engine/core/Task.h"
#include "engine/files/Files.h"
#include "server/Content.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "storage/resources/Loader.h"
#include <gtest/gtest.h>

using namespace Engine;
using OvoSystem::Resource::LocalPath;
namespace Loader = OvoSystem::Resource::Loader;

// Runs a loading task to its end and returns what it gave. The lambda is a coroutine and captures
// nothing: the task moves into its frame, and the result is written through a reference, which
// stays valid because this function waits in its loop until the task is done.
template<class T> static T Get(Task<T> loading) {
  T result{};
  auto keep = [](Task<T> loading, T& result) -> Task<> { result = co_await loading; };
  auto task = keep(std::move(loading), result);
  while (!task.IsDone()) Scheduler::FinishPool();
  return result;
}

TEST(World, IsReadByTheGame) {
  char name[] = "/tmp/pomoro-world-XXXXXX";
  // World, parts and device lie under one folder, so one deletion at the end removes them. The
  // slashes matter, since paths are joined as plain text.
  std::string directory = std::string(mkdtemp(name)) + "/", world = directory + "world/", device = directory + "device";
  World::BuildWorld("world", world, "_00101");
  auto plan = Files::ReadText(world + "plan.json");
  auto again = [&] { World::BuildWorld("world", world, "_00101"); };
  again();
  EXPECT_EQ(Files::ReadText(world + "plan.json"), plan);                   // nothing new
  // Without this digest the next call has to build again, and must arrive at the very same plan.
  Files::Delete(directory + "parts/world.md5");
  again();
  EXPECT_EQ(Files::ReadText(world + "plan.json"), plan);                   // built anew, the same

  SaveManager::Open("");
  // Tables read earlier in this process could otherwise answer in place of those unpacked below.
  MasterCache::Clear();
  auto initialize = LocalPath::Initialize(device, world + "app", "");
  while (!initialize.IsDone()) Scheduler::FinishPool();
  auto& paths = LocalPath::Instance();
  Server::Content content(world);
  // The master path counts from the world's folder, those of metadata and archives from resource/
  // within it.
  Files::Unzip(world + content.Plan().masterPath, paths.MasterDir());
  Files::Unzip(world + "resource/" + content.Plan().metaPath, paths.ResourceMetaDir());
  for (auto& archive : content.Plan().archives) Files::Unzip(world + "resource/" + archive.path, paths.ResourceDir());

  EXPECT_EQ(CharacterMaster::GetByPK(CardMaster::GetByPK(101)->CharacterId)->CharacterName, "晴野 こはる");
  for (auto picture : {"card_m_00101.jpg", "card_chara_00101.png", "card_chara_face_00101.jpg.enc"})
    EXPECT_TRUE(Get(Loader::LoadResourceAsTextureAsync(picture))) << picture;
  // A missing file becomes an empty text, so this fails for missing and empty ones alike.
  for (auto text : {"characterFacePosition.txt", "builtInCharaFacePosition.txt", "auraCharacterImageArrange.txt", "credit.txt", "M001.json",
         "skeletonMotion_M001.enc", "spineEevent.enc"})
    EXPECT_FALSE(Get(Loader::LoadResourceAsStringAsync(text)).value_or("").empty()) << text;
  EXPECT_TRUE(Get(Loader::LoadResourceAsBytesAsync("M001_4.bin.enc", false)));
  for (auto exactly : {"M001_4.bin.enc", "song_001.acb", "SE.acb", "bgm_005.acb", "credit.txt"})
    EXPECT_TRUE(paths.ResourceFileExists(exactly)) << exactly;
  EXPECT_TRUE(Files::Exists(world + "app/BuiltIn.acb"));
  EXPECT_TRUE(content.Read(Server::ImagePathOf("card_l_00101.jpg")));      // by itself, for who wants to see it

  LocalPath::Reset();
  MasterCache::Clear();
  Files::DeleteDirectory(directory);
}

TEST(World, IsBuiltAnewOnlyForWhatItIsMadeOf) {
  auto used = World::IncludedBy("world");
  for (auto file : {"src/cards/CardMaster.h", "src/storage/crypt/Manager.cpp", "server/ContentBuilder.cpp"})
    EXPECT_TRUE(std::ranges::count(used, std::filesystem::path(file))) << file;
  EXPECT_FALSE(std::ranges::count(used, std::filesystem::path("src/shop/ShopScene.cpp")));

  char name[] = "/tmp/pomoro-sources-XXXXXX";
  std::string folder = mkdtemp(name), notes = folder + "/notes.txt", painter = folder + "/Painter.cpp";
  // Writes one file but digests the whole folder, so notes.txt still counts when Painter.cpp is
  // added.
  auto digestWith = [&](const std::string& file, const char* text) {
    Files::Write(file, text);
    return World::DigestOf({folder});
  };
  auto first = digestWith(notes, "a");
  EXPECT_NE(digestWith(notes, "b"), first);
  // The old text brings back the old digest, although the file was written anew.
  EXPECT_EQ(digestWith(notes, "a"), first);
  auto uncompiled = digestWith(painter, "a");      // it is newer than this program
  // The text stays the same and only the time changes, to a second before that of the running
  // program: a source counts differently once it is older than the program.
  std::filesystem::last_write_time(painter, std::filesystem::last_write_time("/proc/self/exe") - std::chrono::seconds(1));
  EXPECT_NE(World::DigestOf({folder}), uncompiled);
  Files::DeleteDirectory(folder);
}

TEST(World, TellsItsOptionsToWhoeverMistakesThem) {
  auto program = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/pomoro-world ";
  // In the first case --measure passes and --paint is named; in the second --only takes a and
  // leaves b over.
  for (auto [words, status, first] : {std::tuple{"--measure --paint x", 2, "There is no option --paint.\n"},
         {"--only a b", 2, "There is no option b.\n"}, {"--help", 0, "pomoro-world [OPTIONS]"}}) {
    auto run = popen((program + words + " 2>&1").c_str(), "r");
    ASSERT_TRUE(run);
    std::string told;
    // Pieces of up to 4095 characters are joined, so long lines stay whole. All is read before
    // pclose, which waits for the program and returns its status.
    for (char line[4096]; std::fgets(line, sizeof line, run);) told += line;
    EXPECT_EQ(WEXITSTATUS(pclose(run)), status) << words;
    EXPECT_TRUE(told.starts_with(first)) << told;
    EXPECT_TRUE(told.contains("\n  --art FOLDER ")) << told;
  }
}
