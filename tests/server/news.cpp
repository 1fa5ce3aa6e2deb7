// What a player finds at home when she comes back on another day.
#include "tests/support/NewPlayer.h"
#include "net/messages/Home.h"
#include "server/Calendar.h"
#include "server/Stories.h"

using namespace NetworkModel;
using News = NewPlayer;

TEST_F(News, TellOfTheWeeksEpisodesAndOfEachMonth) {
  auto come = [this] {
    Ask<ResHome>();                               // the login bonus leads away, and back
    return Ask<ResHome>().forceInfo.value_or(ForceInfoNetworkModel());
  };
  constexpr int64_t day = 86400;
  time = Server::StartOfDay(20'010) + 3600;       // the 14th of a month
  EXPECT_FALSE(come().scenarioInfo);              // everything is new
  time += day;
  auto news = come();
  EXPECT_FALSE(news.showWebview);
  ASSERT_TRUE(news.scenarioInfo);
  EXPECT_EQ(news.scenarioInfo->scenarioId, Server::CampaignEpisodes(time)[0]);
  for (auto episode : Server::CampaignEpisodes(time))
    server.players.Find(id)->Get<Server::Stories>().status[episode] = Server::Stories::Read;
  EXPECT_FALSE(come().scenarioInfo);
  time += 20 * day;
  EXPECT_TRUE(come().showWebview);
  EXPECT_FALSE(come().showWebview);
}
