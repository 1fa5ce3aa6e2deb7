// A request counts once, however often and however late it arrives.
#include "tests/support/AtServer.h"
#include "net/messages/Account.h"
#include "net/messages/Present.h"
#include "presents/RewardSellMaster.h"
#include "server/Answered.h"

namespace Repeats {

using namespace NetworkModel;
using Engine::Json;

struct RepeatTest : AtServer {
  RepeatTest() {
    RewardSellMaster::Provide({{.SellType = static_cast<int32_t>(RewardSellMaster::Kind::Item),
      .SellId = 7,
      .RewardType = static_cast<int32_t>(RewardType::Money),
      .RewardNum = 10}});
    server.players.Find(id)->Get<Server::Items>().Change(7, 1000);
    server.onRequest = [this](auto& request) { last = request; };
  }
  ~RepeatTest() override { MasterCache::Clear(); }
  int64_t Money() { return State<UserStatus>().money; }
  Server::Request last;
};

TEST_F(RepeatTest, WhatComesAgainIsAnsweredAgain) {
  auto money = [](const Server::Reply& reply) {
    return Json::Parse(reply.body)["itemSell"]["acquisition"]["userStatus"]["money"].Integer();
  };
  Ask<ResItemSell>({.itemId = 7, .useNum = 1});
  auto first = last;
  Ask<ResItemSell>({.itemId = 7, .useNum = 1});  // the same once more
  EXPECT_EQ(Money(), 20);
  time += 3600;
  for (int i = 0; i < 3; ++i) EXPECT_EQ(money(server.Handle(first)), 10);
  auto forged = first;
  forged.fields[0].value = "8";
  EXPECT_EQ(Json::Parse(server.Handle(forged).body)["error"]["errorCode"].Integer(), 308);
  EXPECT_EQ(Money(), 20);

  // Much later nobody waits for the answer any more.
  for (int i = 0; i < 100; ++i) Ask<ResItemSell>({.itemId = 7, .useNum = 1});
  time += 365 * 86400;
  Ask<ResItemSell>({.itemId = 7, .useNum = 1});
  EXPECT_EQ(Json::Parse(server.Handle(first).body)["error"]["errorCode"].Integer(), 308);
  EXPECT_EQ(Money(), 1030);
}

// The device was a year ahead for a while, as its server was.
TEST_F(RepeatTest, CountsOnceWhateverTheClockDoes) {
  constexpr int64_t year = 365 * 86400;
  std::vector<Server::Request> sent;
  auto sell = [&](int times) {
    for (int i = 0; i < times; ++i) Ask<ResItemSell>({.itemId = 7, .useNum = 1});
    sent.push_back(last);
  };
  auto comeAgain = [&] {
    time += 3600;
    auto before = Money();
    for (auto& request : sent) server.Handle(request);
    EXPECT_EQ(Money(), before);
  };
  sell(100);
  time += year;
  sell(100);
  time -= year - 3600;
  sell(1);
  comeAgain();
  sell(100);                                     // of what is new nothing is refused
  comeAgain();
  EXPECT_EQ(Money(), 3010);
}

// What was refused has not counted: it may come again.
TEST_F(RepeatTest, ARefusalIsNoAnswer) {
  EXPECT_EQ(Refused<ResItemSell>({.itemId = 7, .useNum = 1001}), NotEnoughItems);
  auto refused = last;
  server.players.Find(id)->Get<Server::Items>().Change(7, 1);
  server.Handle(refused);
  server.Handle(refused);
  EXPECT_EQ(Money(), 10010);
}

}
