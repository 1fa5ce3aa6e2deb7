/*
 * Exercises the storage layer on real files: ciphers, master tables, the resource index, paths,
 * settings, accounts and the import of older settings. Two samples made by other tools anchor the
 * cipher tests, and the second also serves as the dump of the song table and as raw material for
 * damage. Where a value has to survive, the test reopens the file or clears the cache first, so
 * that the answer comes from the disk and not from memory. Revision, LocalPath, the settings and
 * the master cache are shared state, so the steps within a test depend on their order.
 */
#include "StorageTest.h"
#include "engine/core/Clock.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "foundation/BuildSettings.h"
#include "storage/FileSystemUtility.h"
#include "storage/LocalPath.h"
#include "storage/MasterBase.h"
#include "storage/Meta.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include "storage/crypt/Manager.h"
#include <gtest/gtest.h>
#include "storage/OldDataFile.h"
#include "storage/SaveData.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"
#include <csignal>
#include <random>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;
using namespace Orrery::Crypt;
using namespace OvoSystem::Resource;

// Both made with the openssl and lz4 command-line tools, under the keys below.
static const auto version1 = FromHex("000102030405060708090a0b0c0d0e0fa5b95f56f9f02815bb569b27f791e64c").value();
// An LZ4-packed SQL dump of m_song, unlike the first sample, which is enciphered without packing.
static const auto version2 =
  FromHex("6f766f2d656e63000102030405060708090a0b0c0d0e0fd2e6d97fad9cf514dea7d5049ef356793279e2905c447ea3006c94f0e48525a1b9"
          "ca4e5ccd8089c6f18798ca3156ed47fcf29a3d7362308425a13611a87579af47cd1c102aae55ba75e760bdad666b779c38834889f352d98d"
          "67f1cbf6bd17f0b1d78e53c224ef31a16dea5841636518dd2fdb1aa0293bb30e746110618ac26ad500c27c4e67a89b9a982734e0c5e01056"
          "eb09b04754fbe62a7959e4f499218744c594981c0f2ad266db1f489d9fd3d880903814832872b47147bc13ac008fdd429d0ce7de63a2c8a0"
          "3dc687bc7fb9e8c735ffb608d0f3990e6c0f638007ed6d3cd21f9b10dc43494cc9af9bb3ed5c991b089f6309031514797898ac597594a68f"
          "b50191bfdb807536c8cd3e9fbf28459949fc7ab4241393a8b5bda720c1fa5c")
    .value();
// A Ver2 name carries an underscore and 64 hex digits between the base name and the extension. It
// follows from the plain name alone, so new contents do not change it.
static const std::string songFile = "m_song_CC1FF583E0FE24B1EE01ECEC7D56E58DC80E94A61894095B948A9DFC27A00D18.sql.enc";

// Fields of many types, so that one dump tries the parser's conversions. The table is found under
// songFile.
struct SongMaster : MasterBase<SongMaster> {
  RECORD(SongMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(MusicName, std::string);
  FIELD(Tempo, float) = 0;
  FIELD(Notes, std::vector<int32_t>);
  FIELD(Score, int64_t) = 0;
  FIELD(IsOpen, bool) = false;
  FIELD(Big, uint64_t) = 0;
  FIELD_READONLY(ReadOnly, int32_t) = 5;
  RECORD_END
};

TEST_F(StorageTest, EncipheredFilesAgreeWithAnotherTool) {
  EXPECT_EQ(AsText(Manager::Decrypt(version1, false, EncVersion::Ver1).value()), "設定 = 12");
  EXPECT_TRUE(AsText(Manager::Decrypt(version2, true, EncVersion::Ver2).value()).starts_with("INSERT INTO `m_song`"));
  auto untagged = version2;
  untagged[0] = 'X';                             // the tag is not compared
  EXPECT_TRUE(Manager::Decrypt(untagged, true, EncVersion::Ver2));

  std::string text = "花とラララ、ラララ、ラララ、ラララ";
  for (auto version : {EncVersion::NoEnc, EncVersion::Ver1, EncVersion::Ver2}) {
    for (bool lz4 : {false, true}) {
      auto once = Manager::Encrypt(text, lz4, version).value(), twice = Manager::Encrypt(text, lz4, version).value();
      // Enciphering the same text twice must give different bytes; only without a cipher are the
      // results equal. Both still have to decrypt to the same text.
      EXPECT_EQ(once == twice, version == EncVersion::NoEnc);
      EXPECT_EQ(AsText(Manager::Decrypt(once, lz4, version).value()), text);
    }
  }
  // Numbers are written with the low byte first: 258 is 1 * 256 + 2, hence 2, 1, 0, 0.
  EXPECT_EQ(Manager::Encrypt(int32_t{258}, false, EncVersion::NoEnc), (Bytes{2, 1, 0, 0}));
  for (size_t size : {0, 16, 17, 23, 24, 39}) {
    EXPECT_FALSE(Manager::Decrypt(ByteView(version2).first(size), false, EncVersion::Ver2)) << size;
    // The first sample has 32 bytes, so the length is capped at 31: even the longest piece tried
    // is one byte short.
    if (size != 0) EXPECT_FALSE(Manager::Decrypt(ByteView(version1).first(std::min<size_t>(size, 31)), false, EncVersion::Ver1)) << size;
  }
}

// Whatever a damaged file holds, its reader comes back.
TEST_F(StorageTest, DamagedFilesAreNoDanger) {
  // The seed is fixed, so a failing round comes back in the next run.
  std::mt19937 random(5);
  auto plain = Manager::Decrypt(version2, true, EncVersion::Ver2).value();
  for (int round = 0; round < 3000; ++round) {
    auto cipher = version2;
    // Overwrites one to three bytes. The result of decrypting is ignored on purpose, since an
    // error and wrong text are both acceptable as long as the call returns.
    for (int i = random() % 3; i >= 0; --i) cipher[random() % cipher.size()] = static_cast<uint8_t>(random());
    Manager::Decrypt(cipher, true, EncVersion::Ver2);
    auto packed = Manager::Encrypt(plain, true, EncVersion::NoEnc).value();
    // The packed data is always cut short by at least one byte, and the unpacked size given with
    // it, 0 to 4999, need not fit either.
    UnpackLz4(ByteView(packed).first(random() % packed.size()), random() % 5000);

    auto dump = plain;
    // Strews in one to four characters that mean something to the parser. The literal has seven
    // characters and its terminator, so index 7 is valid and zero bytes come up twice as often as
    // the others.
    for (int i = random() % 4; i >= 0; --i) dump[random() % dump.size()] = "'(`,)-\0"[random() % 8];
    // About one dump in three is also cut at a random place.
    dump.resize(random() % 3 ? dump.size() : random() % dump.size());
    try {
      SqlParser<SongMaster>::Parse(dump);
    } catch (const SqlParseError&) {}
  }
}

TEST_F(StorageTest, NamesTellHowAFileIsEnciphered) {
  using enum EncVersion;
  struct Case {
    EncVersion from, to;
    std::string name, result;
  };
  std::string hash(64, 'A');
  // An empty result means that the name does not fit the version it is said to have: a_b.png.enc
  // has no 64 digits after the underscore. Going to Ver2 drops the directory, and going from Ver1
  // to NoEnc removes each ".enc", not just the last.
  for (auto& [from, to, name, result] :
    {Case{NoEnc, Ver1, "a.png", "a.png.enc"}, Case{NoEnc, Ver2, "m_song.sql", songFile}, Case{NoEnc, Ver2, "dir/m_song.sql", songFile},
      Case{Ver1, NoEnc, "a.enc.png.enc", "a.png"}, Case{Ver1, Ver2, "m_song.sql.enc", songFile}, Case{Ver2, NoEnc, songFile, "m_song.sql"},
      Case{Ver2, Ver1, songFile, "m_song.sql.enc"}, Case{Ver2, NoEnc, "a_b.png.enc", ""}, Case{Ver2, NoEnc, "a_" + hash + ".enc", "a"},
      Case{Ver2, Ver2, songFile, songFile}})
    EXPECT_EQ(Manager::ConvertFileName(name, from, to), result) << name;
  // An underscore alone does not make a Ver2 name: card_0001.png.enc has only four digits after it
  // and stays Ver1.
  for (auto& [name, version] :
    {std::pair<std::string, EncVersion>{"a.png", NoEnc}, {"a.png.enc", Ver1}, {"card_0001.png.enc", Ver1}, {songFile, Ver2}})
    EXPECT_EQ(Manager::IdentifyEncVersion(name), version) << name;
  EXPECT_EQ(Manager::ConvertToNewEncFileName(songFile), songFile);
}

TEST_F(StorageTest, MasterTablesAreReadOnceFromTheirDumps) {
  EXPECT_EQ(SongMaster::fileName(), songFile);
  Revision::Instance().SetMaster(3);
  EXPECT_TRUE(SongMaster::Load().empty());       // missing: the next request brings a new download
  EXPECT_EQ(Revision::Instance().Master(), 0);
  Revision::Instance().SetMaster(4);
  // The empty table is answered from the cache now. The file is not looked for again, so the
  // revision just set is left alone.
  EXPECT_TRUE(SongMaster::Load().empty());
  EXPECT_EQ(Revision::Instance().Master(), 4);

  Files::Write(LocalPath::Instance().MasterDir() + songFile, version2);
  // Without this, Load() would go on returning the empty table it remembered, although the file is
  // there now.
  MasterCache::Clear();
  rlimit files;
  ASSERT_EQ(getrlimit(RLIMIT_NOFILE, &files), 0);
  auto few = files;
  // The limit is one more than the highest descriptor allowed, and 0 to 2 are the standard
  // streams, so the next open fails. Only the soft limit is lowered, which lets the test raise it
  // again.
  few.rlim_cur = 3;
  ASSERT_EQ(setrlimit(RLIMIT_NOFILE, &few), 0);
  EXPECT_THROW(SongMaster::Load(), FileError);   // too many are open: that does not make it an empty one
  ASSERT_EQ(setrlimit(RLIMIT_NOFILE, &files), 0);
  // The failed read was not remembered as a result, so this call reads the file although the cache
  // was not cleared.
  auto& songs = SongMaster::Load();
  ASSERT_EQ(songs.size(), 3u);
  EXPECT_EQ(songs[0].MusicName, "It's me \\ (本当?)");
  EXPECT_EQ(songs[0].Tempo, 120.5f);
  EXPECT_EQ(songs[0].Notes, (std::vector<int32_t>{1, -2, 3}));
  EXPECT_EQ(songs[0].Score, -12);
  // The largest uint64_t, which would not survive a detour through a signed number or a double.
  EXPECT_EQ(songs[0].Big, 18446744073709551615u);
  EXPECT_EQ(songs[0].ReadOnly, 5);
  EXPECT_TRUE(songs[1].Notes.empty());
  EXPECT_EQ(songs[1].Tempo, 0);
  EXPECT_EQ(songs[1].Score, 9'000'000'000);
  EXPECT_FALSE(songs[0].IsOpen || songs[1].IsOpen);
  EXPECT_TRUE(songs[2].IsOpen);                  // behind a second column list, which changes nothing
  EXPECT_EQ(songs[2].Notes, std::vector<int32_t>{5});
  // The search returns a pointer into the loaded table, not to a copy, and null when no row
  // matches.
  EXPECT_EQ(SongMaster::FindBy<&SongMaster::Id>(3), &songs[2]);
  EXPECT_EQ(SongMaster::FindBy<&SongMaster::Id>(4), nullptr);
  EXPECT_EQ(SongMaster::AllBy<&SongMaster::IsOpen>(0).size(), 2u);

  // What WriteSqlDump writes has to be readable by the parser, including the quote and the
  // backslash in the first name.
  auto again = SqlParser<SongMaster>::Parse(AsBytes(WriteSqlDump(songs, "m_song")));
  ASSERT_EQ(again.size(), 3u);
  EXPECT_EQ(again[0].MusicName, songs[0].MusicName);
  EXPECT_EQ(again[0].Notes, songs[0].Notes);
  EXPECT_EQ(again[2].Tempo, songs[2].Tempo);
  EXPECT_TRUE(SqlParser<SongMaster>::Parse(AsBytes("no rows")).empty());
}

TEST_F(StorageTest, TheIndexIsSearchedOnTheDisk) {
  auto metaDirectory = LocalPath::Instance().ResourceMetaDir();
  // No index at all is an error, unlike a name that the index does not hold.
  EXPECT_THROW(MetaFinder::Find("a"), MetaFileNotFoundException);
  std::mt19937 random(3);
  for (int count : {0, 1, 2, 3, 40, 700}) {
    SCOPED_TRACE(count);
    std::vector<Meta> records;
    std::vector<std::string> known, unknown{"", "~", "f"};
    for (int i = 0; i < count; ++i) {
      // The last three digits are i, which stays below 1000, so no two names are equal: 42 drawn
      // at i = 7 gives f42007. Up to 149 further letters make the lines differ in length, which a
      // search by position in the file has to cope with.
      auto name = "f" + std::to_string(random() % 100'000 * 1000 + i) + std::string(random() % 150, 'x');
      records.push_back({name, "dir/" + std::to_string(i), std::string(32, 'a'), static_cast<uint32_t>(i)});
      known.push_back(name);
      // Near misses, one character longer or shorter than a real name, catch a search that
      // compares only the beginning.
      unknown.push_back(name + "-");
      unknown.push_back(name.substr(0, name.size() - 1));
    }
    for (bool endsWithLine : {true, false}) {
      // The second pass drops the final line break, so the last record must be found without one.
      for (auto& [name, text] : WriteMetaFiles(records))
        Files::Write(metaDirectory + name, std::string_view(text).substr(0, text.size() - (text.empty() || endsWithLine ? 0 : 1)));
      // The names are asked for in an order unrelated to that of the index.
      std::ranges::shuffle(known, random);
      auto found = MetaFinder::BulkFind(known);
      EXPECT_EQ(found.size(), known.size());
      for (auto& record : records) {
        EXPECT_EQ(found[record.FileName].FileSize, record.FileSize);
        EXPECT_EQ(MetaFinder::Find(record.FileName).value_or(Meta{}).DirPath, record.DirPath);
      }
      EXPECT_TRUE(MetaFinder::BulkFind(unknown).empty());
    }
  }
  // A line of three columns instead of four is reported as an error and not passed off as a
  // missing file.
  Files::Write(metaDirectory + MetaFinder::MetaFileName("a"), "a,b,c\n");
  EXPECT_THROW(MetaFinder::Find("a"), std::runtime_error);
}

TEST_F(StorageTest, PathsLeadOnlyToFilesThatAreThere) {
  auto& paths = LocalPath::Instance();
  EXPECT_TRUE(Files::List(paths.TmpDir()).empty());       // what an earlier run had half fetched
  Files::MakeDirectory(paths.ResourceDir() + "replay");
  Files::Write(paths.ResourceDir() + "replay/a", "1");
  Files::Write(paths.ResourceDir() + "b", "2");
  EXPECT_EQ(paths.GetResourceFilePath("b"), paths.ResourceDir() + "b");
  EXPECT_TRUE(paths.ResourceFileExists("replay/a"));
  // No name, a missing file, a directory and a path that climbs out of the folder all give an
  // empty path.
  for (auto name : {"", "c", "replay", "../download/b"}) EXPECT_EQ(paths.GetResourceFilePath(name), "") << name;

  using namespace OvoSystem::FileSystem;
  Files::Write(directory + "/kept", "3");
  // Names that do not exist or lead out of the folder are passed over, and the valid one after
  // them is still deleted.
  Finish(FileSystemUtility::DeleteFilesAsync(paths.ResourceDir(), {"none", "../kept", "b"}));
  EXPECT_TRUE(Files::Exists(directory + "/kept"));
  EXPECT_FALSE(paths.ResourceFileExists("b"));
  Finish(FileSystemUtility::DeleteResourceDataAsync());
  EXPECT_TRUE(paths.ResourceFileExists("replay/a"));      // directories stay
}

TEST_F(StorageTest, SettingsAreKeptEncipheredUnderTheirNames) {
  using namespace SaveManager;
  auto path = directory + "/settings";
  Open(path);
  EXPECT_EQ(GetInt(SaveKey::rev, 7), 7);
  EXPECT_EQ(GetInt(SaveKey::rev, 8), 7);                  // the default of the first read
  // Remembering a default does not create the key.
  EXPECT_FALSE(HasKey(SaveKey::rev));
  SetInt(SaveKey::rev, -2);
  // Arrays are stored as text joined by commas, which is why GetString can read this one below. An
  // empty array looks like a missing one and yields the caller's default.
  SetIntArray("list", {3, -1, 20});
  SetIntArray("empty", {});
  SetString(SaveKey::option, "設定");
  SetFloat("float", 0.1f);
  SetLong("long", 1LL << 40);
  // The number is appended to the name, so this is the key FavoriteChart12.
  SetBool({SaveKey::FavoriteChart, 12}, true);
  ExpireDataManager::SaveDataAndRegisterKeyIfDontExist("soon", 1, 100);
  ExpireDataManager::SaveDataAndRegisterKeyIfDontExist("later", 1, 101);
  SetString("Filter_old", "x");
  Save();
  // The text must not be found readable in the file.
  EXPECT_EQ(Files::ReadText(path)->find("設定"), std::string::npos);

  Open(path);
  EXPECT_EQ(GetInt(SaveKey::rev, 0), -2);
  EXPECT_EQ(GetString("list", ""), "3,-1,20");
  EXPECT_EQ(GetIntArray("list"), (std::vector<int32_t>{3, -1, 20}));
  EXPECT_EQ(GetIntArray("empty", {5}), std::vector<int32_t>{5});
  EXPECT_EQ(GetString("option", ""), "設定");
  EXPECT_EQ(GetFloat("float", 0), 0.1f);
  EXPECT_EQ(GetLong("long", 0), 1LL << 40);
  EXPECT_TRUE(GetBool("FavoriteChart12", false));
  EXPECT_TRUE(GetHelpPopupFirstViewKey(12, 0));

  // The value kept under the old suffix moves to the new one, and the old key disappears.
  OvoSystem::SaveData::PreferenceKeyModel filter(SaveKey::Filter, "new", "old");
  EXPECT_EQ(filter.GetString(), "x");
  EXPECT_FALSE(HasKey("Filter_old"));
  EXPECT_EQ(GetString("Filter_new", ""), "x");

  // An entry goes only when its time lies before the one given: 100 is deleted, 101 stays.
  ExpireDataManager::DeleteExpiredData(101);
  EXPECT_FALSE(HasKey("soon"));
  EXPECT_TRUE(HasKey("later"));
  // Removes every former key, lets the function set the new ones and writes the file itself. There
  // is no Save() before the file is opened again.
  ClearForNewData([] { SetInt("pid", 5); });
  Open(path);
  EXPECT_FALSE(HasKey("later"));
  EXPECT_EQ(GetInt("pid", 0), 5);
}

// Killed at any moment, the game finds the old or the new settings, and never an account without its secret.
TEST_F(StorageTest, SettingsSurviveAKillWhileTheyAreWritten) {
  auto path = directory + "/settings";
  std::mt19937 random(7);
  int32_t last = 0;
  for (int round = 0; round < 60; ++round) {
    int saved[2];
    ASSERT_EQ(pipe(saved), 0);
    auto writer = fork();
    if (writer == 0) {
      SaveManager::Open(path);
      // Writes one account after another until it is killed. Each finished save is reported by one
      // byte, so the parent knows which numbers must be on the disk.
      for (int32_t number = last + 1;; ++number) {
        SaveManager::ClearForNewData([&] {
          SaveManager::SetInt("pid", number);
          // The length jumps between 0 and 18,000 letters plus the number, so old and new files
          // differ in size: 8 gives 3,000 letters and "8". A file mixed from two saves would show.
          SaveManager::SetString("id", std::string(static_cast<size_t>(number % 7) * 3000, 'x') + std::to_string(number));
        });
        // _exit ends the child without running the exit handlers it inherited from the test
        // program.
        if (write(saved[1], "", 1) != 1) _exit(1);
      }
    }
    // With its own writing end closed, the parent reads an end of file if the writer dies, instead
    // of waiting forever.
    close(saved[1]);
    int32_t known = last;
    char byte;
    // Each byte read adds one finished save: after 10, three bytes mean that 13 is on the disk.
    for (auto count = random() % 5 + 1; count > 0; --count) known += static_cast<int32_t>(read(saved[0], &byte, 1));
    // A short wait of random length makes the kill fall at different moments of a save. The
    // counter is volatile so that the compiler keeps the loop.
    for (volatile uint32_t spin = random() % 200'000; spin > 0; spin = spin - 1) {}
    kill(writer, SIGKILL);
    // The writer must be gone before its file is opened here.
    waitpid(writer, nullptr, 0);
    close(saved[0]);

    SaveManager::Open(path);
    SaveData account;
    last = static_cast<int32_t>(account.UserID);
    // The number may be higher than known, as the writer went on after the last byte that was
    // read, but never lower.
    ASSERT_GE(last, known);
    // The text ends with the number it was saved with, so this shows that both come from the same
    // save.
    ASSERT_TRUE(account.UUID.ends_with(std::to_string(last)) && account.UUID.size() < 21'000) << last;
    ASSERT_FALSE(SaveManager::Problem());
  }
}

TEST_F(StorageTest, AccountsAreKeptWithTheirWholeNumber) {
  // Enciphered with openssl enc -des-ede3-cbc.
  const std::string iv = "0102030405060708", secret = "086cf80bf6a38ce2a1d41fcccc0b6f8b";
  // Includes a number that does not fit into 32 bits and a negative one.
  for (int64_t id : {int64_t{12}, int64_t{9'000'000'000}, int64_t{-5}}) {
    SaveData().Save(id, secret, iv);
    // Makes the next SaveData read the file rather than what Save left in memory.
    SaveManager::ClearCache();
    EXPECT_EQ(SaveData().UserID, id);
    EXPECT_TRUE(SaveData().UUID.starts_with("4f0e-uuid"));
  }
  EXPECT_THROW(SaveData().Save(13, "abc", iv), std::invalid_argument);
  // The refused call changed nothing: the last account of the loop is still there.
  EXPECT_EQ(SaveData().UserID, -5);
  SaveData().Delete();
  EXPECT_FALSE(SaveData().IsExistUserData());
}

TEST_F(StorageTest, ScreensHandValuesOver) {
  using namespace SessionKey;
  Session::Set(StampUrl, "ws://a");
  Session::Set(Sort["UserCard"], 5);
  EXPECT_EQ(Session::GetValue(StampUrl), "ws://a");
  // Take removes the value it returns, so the next read falls back to the default.
  EXPECT_EQ(Session::Take(Sort["UserCard"]), 5);
  EXPECT_EQ(Session::GetValue(Sort["UserCard"], 7), 7);
  EXPECT_FALSE(Session::HasKey(Sort["UserCard"]));
  EXPECT_TRUE(Session::HasKey(StampUrl[""]));
  Session::Clear();
  EXPECT_FALSE(Session::HasKey(StampUrl));
}

TEST_F(StorageTest, ConstantsComeFromTheServer) {
  SystemConfigMaster::Provide({{.Type = 5, .Id = 3, .Value = "99"}, {.Type = 3, .Id = 12}, {.Type = 6, .Id = 3, .Value = "1,2,x"},
    {.Type = 6, .Id = 5, .Value = "a"}, {.Type = 3, .Id = 4}});
  CompatibleMaster::Provide({{.Type = 1, .Id = 6, .OriginalId = 2}});
  EXPECT_EQ(GetValue(ConfigDefinition::MaxGold), 99);
  // Constants without a row read as 0.
  EXPECT_EQ(GetValue(ConfigEvent::CoopLiveMaxMember) + GetValue(ConfigLiveStage::LiveContinuePrice), 0);
  // A part that is not a number becomes 0 and keeps its place.
  EXPECT_EQ(SystemConfigMaster::GetNumbers(ConfigType::LiveStage, 3), (std::vector<int32_t>{1, 2, 0}));
  EXPECT_TRUE(ConfigLiveStageExtension::GetIntArray(ConfigLiveStage::MaxOverRating).empty());
  // The numbers of the rows of type 3, in the order of the table and not sorted.
  EXPECT_EQ(SystemConfigMaster::GetDisableAuraCharacterIds(), (std::vector<int32_t>{12, 4}));
  // 6 is mapped to 2, and 5 has no row and stays itself: 2 * 10 + 5.
  EXPECT_EQ(CompatibleMaster::ConvertToOriginalId(6) * 10 + CompatibleMaster::ConvertToOriginalId(5), 25);
}

TEST_F(StorageTest, SettingsOfTheFormerEditionAreTakenOverOnce) {
  auto path = directory + "/savedata.dat";
  OldDataFile::Options options;
  int kept = 0;
  // Counts how often an old file was found, as the function is called only then.
  auto transfer = [&] {
    OldDataFile::TransferFromOldApp([&](auto& found) {
      options = found;
      ++kept;
    });
  };
  transfer();
  EXPECT_EQ(kept, 0);
  Files::Write(path,
    FromHex("0000000200000003726576000000023132"
            "000000014be90000000131")
      .value());     // a text that says it is longer than the file
  Files::Write(LocalPath::Instance().ResourceDir() + "a.ogg", "x");
  // Even a damaged file counts as found. It is removed together with the downloaded resources, and
  // no revision is taken from it.
  transfer();
  EXPECT_EQ(kept, 1);
  EXPECT_EQ(Revision::Instance().Resource(), 0);
  EXPECT_FALSE(Files::Exists(path) || LocalPath::Instance().ResourceFileExists("a.ogg"));

  OldDataFile old(path);
  // Assigns only the map within the object, so the path it will be saved to is kept.
  static_cast<std::map<std::string, std::string>&>(old) = {
    {"BgmVolume", "80"}, {"TextSpeed", "2"}, {"rev", "12"}, {"LiveMyPageBackground", "x"}, {"__FirstDisplay_Home", "é"}};
  old.Save();
  EXPECT_EQ(OldDataFile(path)["__FirstDisplay_Home"], "é");
  // A count of 4 bytes, two lengths of 4 bytes for each of the five entries, then the texts. The
  // last 1 is the é, which takes two bytes in UTF-8 but one in this file.
  EXPECT_EQ(Files::Read(path)->size(), 4u + 5 * 8 + 9 + 2 + 9 + 1 + 3 + 2 + 20 + 1 + 19 + 1);
  transfer();
  // The old file counts in percent, the new options from 0 to 1.
  EXPECT_EQ(options.BgmVolume, 0.8f);
  EXPECT_EQ(options.TextSpeed, 2);
  // What the old file does not mention stays unset, so the caller can keep its own default.
  EXPECT_FALSE(options.SEVolume);
  EXPECT_EQ(Revision::Instance().Resource(), 12);
  EXPECT_EQ(SaveManager::GetInt("FirstViewFlagHome", 0), 1);
  EXPECT_FALSE(SaveManager::HasKey(SaveKey::BackgroundID));
}
