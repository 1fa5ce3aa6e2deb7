// Episodes: opened with keys, read, rewarded once, and left with a bookmark.
#include "server/Stories.h"
#include "net/messages/Scenario.h"
#include "net/messages/Sync.h"
#include "storage/SystemConfigMaster.h"

namespace Server {

using namespace NetworkModel;

const std::vector<Episode>& Episodes() {
  static const std::vector<Episode> all{{1001, 0, 50},                              // サイダー日和 1
    {1002, 1, 50, 0, 5}, {2001, 0, 50},                              // 夜更けの彗星 1
    {2002, 1, 50, 0, 15}, {3001, 0, 50},                              // 月うさぎの茶会 1
    {3002, 1, 50, 0, 30}, {9001, 0, 20},                              // わたしたちの一日: an event's, opened by its points
    {9002, 0, 20, 500}, {9003, 0, 20, 2000}};
  return all;
}

static constexpr int64_t friendPointsForSharing = 100;

int32_t Stories::StatusOf(const Episode& episode) const {
  auto known = status.find(episode.id);
  return (known == status.end() ? 0 : known->second) | (episode.keys == 0 && episode.eventPoints == 0 ? Open : 0);
}

static const Episode& EpisodeOf(int64_t id) {
  auto& all = Episodes();
  auto found = std::ranges::find(all, id, &Episode::id);
  if (found == all.end()) throw Refusal{1500, "このエピソードは見つかりませんでした。"};
  return *found;
}

static const Episode& OpenEpisode(Call& call, int64_t id) {
  auto& episode = EpisodeOf(id);
  if (!(call.State<Stories>().StatusOf(episode) & Stories::Open)) throw Refusal{1501, "このエピソードは、まだ読めません。"};
  return episode;
}

OPERATION(ResSyncScenario) {
  auto& stories = call.State<Stories>();
  for (auto& episode : Episodes()) answer.userScenarios[episode.id] = stories.StatusOf(episode);
  answer.userBookmarks = stories.bookmarks;
}

OPERATION(ResScenarioMain) {}                   // no campaign is running

OPERATION(ResScenarioRelease) {
  auto& episode = EpisodeOf(asked.scenarioId);
  auto& stories = call.State<Stories>();
  if (stories.StatusOf(episode) & Stories::Open) throw Refusal{1502, "このエピソードは、もう読めます。"};
  if (episode.keys == 0) throw Refusal{1501, "このエピソードは、まだ読めません。"};
  auto key = static_cast<int64_t>(ItemID::EpisodeKeyId);
  Pay(call, RewardType::Item, key, episode.keys);
  answer.userItem = {.itemId = key, .itemNum = Owned(call, RewardType::Item, key)};
  answer.acquisition.emplace().userScenarios[episode.id] = stories.status[episode.id] = Stories::Open;
}

OPERATION(ResScenarioResult) {
  auto& episode = OpenEpisode(call, asked.scenarioId);
  auto& status = call.State<Stories>().status[episode.id];
  if (!(status & Stories::Rewarded)) {
    Give(call, RewardType::ZenithCoin, 0, episode.coins, answer.acquisition.emplace());
    answer.rewardList.push_back({.rewardType = static_cast<int64_t>(RewardType::ZenithCoin), .rewardNum = episode.coins});
  }
  answer.status = status = Stories::Open | Stories::Read | Stories::Rewarded;
}

OPERATION(ResScenarioShared) {
  auto& episode = OpenEpisode(call, asked.scenarioId);
  auto& stories = call.State<Stories>();
  if (!(stories.StatusOf(episode) & Stories::Read)) throw Refusal{1503, "最後まで読むと、シェアできます。"};
  if (std::ranges::count(stories.shared, episode.id)) return;
  stories.shared.push_back(episode.id);
  Give(call, RewardType::FriendPoint, 0, friendPointsForSharing, answer.acquisition.emplace());
  answer.rewardList.push_back({.rewardType = static_cast<int64_t>(RewardType::FriendPoint), .rewardNum = friendPointsForSharing});
}

// ---- bookmarks

OPERATION(ResScenarioInterrupt) {
  auto& episode = OpenEpisode(call, asked.scenarioId);
  auto& stories = call.State<Stories>();
  if (asked.page < 0) throw Refusal{1504, "このページには、しおりをはさめません。"};
  std::erase_if(stories.bookmarks, [&](auto& bookmark) { return bookmark.scenarioId == episode.id; });
  if (std::ssize(stories.bookmarks) >= GetValue(ConfigDefinition::MaxBookmarkNum)) throw Refusal{1505, "しおりは、もうありません。"};
  answer.userBookmark = stories.bookmarks.emplace_back(
    UserBookmarkNetworkModel{.userBookmarkId = ++stories.lastBookmark, .scenarioId = episode.id, .page = asked.page, .date = call.Now()});
}

OPERATION(ResScenarioResume) {
  if (std::erase_if(call.State<Stories>().bookmarks, [&](auto& bookmark) { return bookmark.userBookmarkId == asked.userBookmarkId; }) == 0)
    throw Refusal{1506, "このしおりは、もうありません。"};
}

}
