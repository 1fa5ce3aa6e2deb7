#pragma once
// Which episodes are open, read and rewarded, and where the player has left off. All as the server tells it.
#include "cards/OwnedCounts.h"
#include "foundation/Basics.h"
#include "net/messages/Reward.h"

namespace ovo {

struct ScenarioModel {
  int64_t ScenarioId = 0;
  bool IsOpening = false;                       // the player may read it
  bool HasRead = false;                         // once, to its end
  bool HasRewardReceived = false;
};
using IReadOnlyScenarioModel = std::shared_ptr<const ScenarioModel>;

class ScenarioRepository : public Repository<int64_t, ScenarioModel> {
public:
  static ScenarioRepository& Instance() {
    static ScenarioRepository instance;
    return instance;
  }
  // A status is 1 open, 2 read, 4 rewarded. What is not mentioned stays as it was.
  void Update(const OrderedMap<int64_t, int32_t>& userEpisodeTable);
  void Update(int64_t scenarioId, int32_t status);
  IReadOnlyScenarioModel GetByScenarioId(int64_t scenarioId) const { return Get(scenarioId); }     // none: the server never told of it
  std::vector<IReadOnlyScenarioModel> GetByScenarioIds(const std::vector<int64_t>& scenarioIds) const;
};

// ---- bookmarks: an episode that was interrupted, and the page to go on with

struct BookMarkRepositoryModel {
  explicit BookMarkRepositoryModel(const NetworkModel::UserBookmarkNetworkModel& data)
    : UserBookmarkId(data.userBookmarkId), ScenarioId(data.scenarioId), Page(data.page), Date(data.date) {}
  int64_t UserBookmarkId, ScenarioId;
  int64_t Page;                                 // counted from 1
  int64_t Date;
};
using IReadOnlyBookmarkRepositoryModel = std::shared_ptr<const BookMarkRepositoryModel>;

class BookmarkRepository : public Repository<int64_t, BookMarkRepositoryModel> {
public:
  static BookmarkRepository& Instance() {
    static BookmarkRepository instance;
    return instance;
  }
  void Update(const NetworkModel::UserBookmarkNetworkModel& model);
  void Refresh(const std::vector<NetworkModel::UserBookmarkNetworkModel>& models);     // these and no others
  IReadOnlyBookmarkRepositoryModel Find(int64_t scenarioId) const;
};

namespace Episode {

// Which rewards for reading a reply has just granted:
//
//   diff.SetScenarioBeforeParams();  …apply the reply…  diff.SetScenarioAfterParams();
class ScenarioStatusDiffHolder {
public:
  void SetScenarioBeforeParams();
  void SetScenarioAfterParams();
  bool IsNowRewardReceived(int64_t scenarioId) const { return nowRewardReceivedScenarioIds.contains(scenarioId); }

private:
  std::map<int64_t, bool> beforeUpdateHasRewardReceived;
  std::set<int64_t> nowRewardReceivedScenarioIds;
};

}

}
