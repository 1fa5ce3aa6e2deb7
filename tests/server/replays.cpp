// Replays at the server: sent, shown to others, taken back.
#include "tests/support/AtServer.h"
#include "engine/crypt/Cipher.h"
#include "engine/files/Files.h"
#include "net/messages/Friend.h"
#include "net/messages/Replay.h"
#include "server/People.h"
#include "tests/support/TestDirectory.h"
#include "storage/crypt/Manager.h"

using namespace NetworkModel;

// A test puts the bytes of FileOf into `file` and then sends About: both have to name the same
// start time, or the upload is refused as damaged.
struct ReplaysAtServer : AtServer {
  // The head of a body is enough for the server.
  static Engine::Bytes FileOf(int64_t startTime, int64_t playId, size_t touches = 0) {
    // The order and width of these writes are the layout the server reads, so a number written as
    // another type would shift all that follows it.
    Engine::ByteWriter body;
    body.Write(uint64_t{1} << 63 | 3);
    body.Write(playId);
    body.Write(5000);
    body.Write(70);
    // Two ranks share this byte: 4 << 3 | 2 is 34, which the list gives back as scoreRank 4 and
    // comboRank 2.
    body.Write(uint8_t{4 << 3 | 2});
    body.Write(startTime);
    body.Write(7);
    body.Write(uint8_t{4});
    // Random bytes can't be packed any smaller, so the file stays about as large as `touches`
    // says.
    auto rest = Engine::RandomBytes(touches);
    body.data.insert(body.data.end(), rest.begin(), rest.end());
    Engine::Bytes made(32, 9);
    auto packed = *Orrery::Crypt::Manager::Encrypt(body.data, true, Orrery::Crypt::EncVersion::Ver1);
    made.insert(made.end(), packed.begin(), packed.end());
    return made;
  }
  // isFavorite is left at its default, with which an upload becomes the favourite.
  static ReqReplayUpload About(int64_t startTime, int64_t playId) { return {.playId = playId, .startTime = startTime}; }
  int64_t Favorite() { return State<UserStatus>().favoriteReplayStartTime; }
};

// The world has some of the computer's players.
TEST_F(ReplaysAtServer, OthersShowTheirs) {
  auto world = MakeTestDirectory("world");
  // It has a directory of its own but shares the test's clock. The replay is written only after it
  // was made, so it has to be looked for when somebody asks.
  Server::GameServer other({.content = world + "/", .now = [this] { return time; }});
  auto who = Server::Neighbours()[0].id, secretive = Server::Neighbours()[1].id;
  auto theirs = FileOf(1000, who);
  Engine::Files::MakeDirectory(world + "/replays");
  Engine::Files::Write(fmt::format("{}/replays/{}", world, who), theirs);
  auto ask = [&](int64_t person) {
    return other.Handle({.path = "replay/file", .fields = {{"userId", std::to_string(person)}, {"startTime", "1000"}}});
  };
  EXPECT_EQ(ask(who).body, Engine::AsText(theirs));
  EXPECT_EQ(ask(secretive).status, 404);
  EXPECT_FALSE(Ask<ResPlayerMain>({.userId = who}).userStatus->replayInfo);     // this world has none
  Engine::Files::DeleteDirectory(world);
}

TEST_F(ReplaysAtServer, TheFavouriteIsThereForEverybody) {
  // `sent` keeps a copy, because `file` holds the next replay by the time the download is
  // compared. The start time doesn't fit into 32 bits, so it must stay 64 bits wide all the way.
  auto sent = file = FileOf(3'000'000'000, 12);
  EXPECT_EQ(Ask<ResReplayUpload>(About(3'000'000'000, 12)).userStatus->favoriteReplayStartTime, 3'000'000'000);
  file = FileOf(1000, 3);
  Ask<ResReplayUpload>(About(1000, 3));
  // The last one sent is the favourite now, though it began earlier than the other.
  EXPECT_EQ(Favorite(), 1000);
  auto list = Ask<ResReplayList>().replayList;
  ASSERT_EQ(list.size(), 2u);
  EXPECT_EQ(
    std::tuple(list[0].musicId, list[0].difficulty, list[0].score, list[0].scoreRank, list[0].comboRank), std::tuple(7, 4, 5000, 4, 2));

  // Byte for byte what was sent.
  auto url = Ask<ResReplayDownload>({.userId = id, .startTime = 3'000'000'000}).url;
  // Must hold before going on: without a question mark, find gives npos, and npos + 1 is 0, so the
  // whole address would be read as the query.
  ASSERT_TRUE(url.starts_with("http://local/replay/file?"));
  auto reply = server.Handle({.path = "replay/file", .fields = Server::ParseQuery(url.substr(url.find('?') + 1))});
  EXPECT_EQ(reply.body, Engine::AsText(sent));

  EXPECT_EQ(Ask<ResReplayFavorite>({.playId = 12, .startTime = 3'000'000'000}).userStatus->favoriteReplayStartTime, 3'000'000'000);
  // A start time of -1 stands for no favourite.
  EXPECT_EQ(Ask<ResReplayFavorite>({.playId = 12, .startTime = -1}).userStatus->favoriteReplayStartTime, -1);
  EXPECT_EQ(Refused<ResReplayFavorite>({.playId = 1, .startTime = 77}), ReplayIsNotSent);
  // The oldest make room, but not the favourite.
  Ask<ResReplayFavorite>({.playId = 12, .startTime = 3'000'000'000});
  // With the two from before, fourteen have been sent, of which ten stay. None of these twelve
  // asks to be the favourite, so that remains the one from 3'000'000'000.
  for (int i = 0; i < 12; ++i) {
    file = FileOf(2000 + i, i);
    Ask<ResReplayUpload>({.playId = i, .startTime = 2000 + i, .isFavorite = false});
  }
  EXPECT_EQ(Ask<ResReplayList>().replayList.size(), 10u);
  Ask<ResReplayDownload>({.userId = id, .startTime = Favorite()});
  EXPECT_EQ(server.Handle({.path = "replay/file"}).status, 404);

  // Shorter than even the 32 bytes that come before the packed body.
  file = {1, 2, 3};
  EXPECT_EQ(Refused<ResReplayUpload>(About(5, 5)), ReplayIsDamaged);
  file = FileOf(5, 5);
  EXPECT_EQ(Refused<ResReplayUpload>(About(6, 5)), ReplayIsDamaged);       // says something else than it is
  EXPECT_EQ(Refused<ResReplayDownload>({.userId = 999, .startTime = 1000}), ReplayIsGone);
}

// Large ones take each other's places, so that whatever a player does is written quickly.
TEST_F(ReplaysAtServer, FewLargeOnesAreKept) {
  // Only the first is the favourite. Of eight it stays with the two newest, 2006 and 2007, while
  // ten small ones could stay above: size counts as well as number.
  for (int i = 0; i < 8; ++i) {
    file = FileOf(2000 + i, i, 900'000);
    Ask<ResReplayUpload>({.playId = i, .startTime = 2000 + i, .isFavorite = i == 0});
  }
  std::vector<int64_t> kept;
  for (auto& one : Ask<ResReplayList>().replayList) kept.push_back(one.startTime);
  EXPECT_EQ(kept, (std::vector<int64_t>{2000, 2006, 2007}));
  // One replay can also be too large by itself: 900'000 touches were taken, 1'100'000 are not.
  file = FileOf(3000, 9, 1'100'000);
  EXPECT_EQ(Refused<ResReplayUpload>(About(3000, 9)), ReplayIsDamaged);
}
