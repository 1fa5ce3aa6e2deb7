// Who gets an account: its player, on any device, and nobody else.
#include "tests/support/AtServer.h"
#include "net/messages/Account.h"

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
  constexpr int64_t wrong = 1001, wait = 1003;
  for (auto player : {id, id + 5}) {             // the second is nobody's number, and nobody learns that
    for (int i = 0; i < 5; ++i) EXPECT_EQ(Try(player, "a"), wrong);
    EXPECT_EQ(Try(player, "ひらけごま"), wait);
    time += 599;
    EXPECT_EQ(Try(player, "ひらけごま"), wait);
    time += 1;
    EXPECT_EQ(Try(player, "b"), wrong);          // one guess, then the next wait
    EXPECT_EQ(Try(player, "ひらけごま"), wait);
  }
  time += 600;
  EXPECT_EQ(Try(id, "ひらけごま"), 0);
  EXPECT_EQ(Try(id, "a"), wrong);                // her own slips are forgotten
  EXPECT_EQ(Try(id, "ひらけごま"), 0);
}

// The new device may have missed every answer until it is there.
TEST_F(AccountTest, APasswordHoldsUntilTheNewDeviceIsThere) {
  Ask<ResInheritingComp>({.tpid = id});
  Ask<ResLoginIndex>();                          // the old one
  EXPECT_EQ(Try(id, "ひらけごま"), 0);
  Ask<ResLoginIndex>({.inheriting = 1});
  EXPECT_EQ(Try(id, "ひらけごま"), 1001);
}

}
