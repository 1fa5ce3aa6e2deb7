// Who gets an account: its player, on any device, and nobody else.
#include "tests/support/AtServer.h"
#include "tests/support/TestDirectory.h"
#include "engine/files/Files.h"
#include "net/messages/Account.h"
#include "net/messages/Present.h"
#include "net/messages/Sync.h"
#include "server/HomePlan.h"
#include "server/Presents.h"
#include "storage/SaveData.h"
#include <gmock/gmock.h>

namespace Accounts {

using namespace NetworkModel;

struct AccountTest : AtServer {
  AccountTest() {
    server.players.Find(id)->Get<Server::Account>().SetTransferPassword("ひらけごま");
    Me();
  }
  int64_t Try(int64_t player, const char* password) {
    return Refused<ResFirstInheriting>({.id = std::to_string(player), .password = password});
  }
};

TEST_F(AccountTest, APasswordIsNotGuessed) {
  constexpr auto wrong = PasswordIsWrong, wait = TooManyPasswords;
  machine = "192.168.0.9";
  for (int i = 0; i < 5; ++i) EXPECT_EQ(Try(id + 5 * (i % 2), "a"), wrong);    // one is nobody's number, and nobody learns that
  EXPECT_EQ(Try(id, "ひらけごま"), wait);
  time += 599;
  EXPECT_EQ(Try(id, "ひらけごま"), wait);
  time += 1;
  EXPECT_EQ(Try(id, "b"), wrong);                // one guess, then the next wait
  EXPECT_EQ(Try(id, "ひらけごま"), wait);
  machine = "192.168.0.10";                      // the owner's own is not locked
  EXPECT_EQ(Try(id, "ひらけごま"), 0);
  machine = "192.168.0.9";
  time -= 86400 * 30;                            // its clock was ahead
  EXPECT_EQ(Try(id, "ひらけごま"), 0);
}

// Whoever reaches the server cannot fill its disk with players; this machine's own are not counted.
TEST_F(AccountTest, StrangersBeginOnlySoOften) {
  int64_t made = 0;
  for (int i = 0; i < 30; ++i) Ask<ResFirstSetup>();
  for (machine = "192.168.0.9"; made < 30 && Refused<ResFirstSetup>() == 0;) ++made;
  EXPECT_EQ(made, 20);
  time += 600;
  EXPECT_EQ(Refused<ResFirstSetup>(), 0);
  EXPECT_EQ(Refused<ResFirstSetup>(), TooManyNewPlayers);
}

// Whatever somebody types or sends: it is read back as it was, or refused, and never costs what stands beside it.
TEST_F(AccountTest, EveryTextIsReadBack) {
  Me().Get<UserStatus>().money = 7;
  for (std::string name : {"あ\x01い", "\"\\\n", "🎵\x7f"}) {
    Ask<ResTutorialPlayerName>({.content = name});
    EXPECT_EQ(State<UserStatus>().userName, name);
  }
  for (auto name : {"あ\xffい", "\xe3\x81", "\xed\xa0\x80"}) EXPECT_EQ(Refused<ResTutorialPlayerName>({.content = name}), RequestIsFaulty);
  EXPECT_EQ(State<UserStatus>().money, 7);
}

struct KeptAccounts : testing::Test {
  ~KeptAccounts() override { Engine::Files::DeleteDirectory(directory); }
  std::string directory = MakeTestDirectory("accounts") + "/";
};

TEST_F(KeptAccounts, KnowWhoseEveryOrderIs) {
  for (std::string order : {"a", "b\x01", "\"}"}) {
    EXPECT_TRUE(Server::OrderBook(directory).Belongs(order, 5));
    EXPECT_FALSE(Server::OrderBook(directory).Belongs(order, 6));
  }
}

// Two copies are enough, whatever has taken the place of the third.
TEST_F(KeptAccounts, AreThereBesideAFolder) {
  int64_t coins = 0, id = Server::Players(directory, 0).Create().id;
  for (auto copy : {"", ".copy1", ".copy2"}) {
    for (bool isFolder : {false, true}) {
      Server::Players players(directory, 0);
      auto player = players.Find(id);
      if (!player) player = &players.Create();
      EXPECT_EQ(player->Get<UserStatus>().coin, coins);
      player->Get<UserStatus>().coin = ++coins;
      players.Save();
      if (isFolder) continue;
      auto path = directory + std::to_string(id) + ".json" + copy;
      Engine::Files::Delete(path);
      Engine::Files::MakeDirectory(path + "/inside");
    }
  }
}

TEST_F(KeptAccounts, GoAfterADayWhenNobodyCameForThem) {
  constexpr auto now = CardTables::now;
  auto make = [&](int64_t waitsSince) {
    Server::Players players(directory, now);
    auto& player = players.Create();
    player.Get<Server::Account>().waitsSince = waitsSince;
    player.Get<Server::Account>().uuid = "secret";
    players.Save();
    return player.id;
  };
  auto stays = make(0), goes = make(now), newest = make(now);
  auto isThere = [&](int64_t id, int64_t time) { return Server::Players(directory, time).Find(id) != nullptr; };
  EXPECT_TRUE(isThere(goes, now + 86000));
  EXPECT_FALSE(isThere(goes, now + 87000));
  EXPECT_TRUE(isThere(stays, now + 87000));
  EXPECT_TRUE(isThere(newest, now + 87000)) << "its number would come again";
}

// The one before plays until the new one is there, and is then told.
TEST_F(AccountTest, APlayerIsOnOneDevice) {
  auto answer = Ask<ResFirstInheriting>({.id = std::to_string(id), .password = "ひらけごま"});
  std::string before = secret, next = SaveData::DecryptUUID(answer.eud, answer.ivs);
  for (int i = 0; i < 2; ++i) Ask<ResPresentBox>();
  EXPECT_THAT(Ask<ResSyncOther>().termInfo->description, testing::Not(testing::HasSubstr("引き継")));
  secret = next;
  Ask<ResInheritingComp>({.tpid = id});
  secret = before;
  Ask<ResPresentBox>();                          // the new one may have missed the answer
  secret = next;
  Ask<ResLoginIndex>({.inheriting = 1});
  Ask<ResLoginIndex>({.inheriting = 1});
  EXPECT_THAT(Ask<ResSyncOther>().termInfo->description, testing::HasSubstr("のデータを引き継ぎました"));
  Ask<ResPresentBox>();
  secret = before;
  EXPECT_NE(
    Post(ResPresentBox::ApiName, Orrery::Network::ParamsOf(ResPresentBox::Takes())).body.find("引き継がれました"), std::string::npos);
  secret = next;
  Ask<ResPresentBox>();
}

// The new device may have missed every answer until it is there.
TEST_F(AccountTest, APasswordHoldsUntilTheNewDeviceIsThere) {
  Ask<ResInheritingComp>({.tpid = id});
  Ask<ResLoginIndex>();                          // the old one
  EXPECT_EQ(Try(id, "ひらけごま"), 0);
  Ask<ResLoginIndex>({.inheriting = 1});
  EXPECT_EQ(Try(id, "ひらけごま"), 1001);
}

TEST_F(AccountTest, ACardKeepsItsIdolThoughItsNumberHasGone) {
  constexpr int32_t before = 374, now = 309;
  Me().Get<Server::Cards>().Add(before, time).surfaceCardId = before;
  Me().Get<UserStatus>().profileCardId = before;
  auto atHome = [&]() -> int32_t& {
    Server::Request request;
    Server::Call call(server, request, server.players.Find(id));
    return Server::CardAtHome(call);
  };
  atHome() = before;
  Ask<ResLoginIndex>();
  auto& cards = Me().Get<Server::Cards>();
  EXPECT_EQ(cards.owned.back().cardId, now);
  EXPECT_EQ(cards.owned.back().surfaceCardId, now);
  EXPECT_TRUE(cards.acquired.contains(now) && !cards.acquired.contains(before));
  EXPECT_EQ(State<UserStatus>().profileCardId, now);
  EXPECT_EQ(atHome(), now);
}

// In the present box, and taken out of it when the number was another's already.
TEST_F(AccountTest, APresentKeepsItsIdolThoughItsNumberHasGone) {
  constexpr int32_t before = 374, now = 309;
  UserPresent card{.presentType = static_cast<int64_t>(RewardType::Card), .presentId = before, .presentNum = 1}, item = card;
  item.presentType = static_cast<int64_t>(RewardType::Item);
  Me().Get<Server::Presents>().box = {card, item};
  Me().Get<Server::Cards>().stock = {{before, 2}};
  for (int i = 0; i < 2; ++i) Ask<ResLoginIndex>();
  auto presents = State<Server::Presents>();
  EXPECT_EQ(presents.box[0].presentId, now);
  EXPECT_EQ(presents.box[1].presentId, before);
  ASSERT_EQ(presents.waiting.size(), 1u);        // the box is full
  EXPECT_EQ(presents.waiting[0].presentId, now);
  EXPECT_EQ(presents.waiting[0].presentNum, 2);
  EXPECT_TRUE(State<Server::Cards>().stock.empty());
}

}
