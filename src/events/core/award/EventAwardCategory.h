#pragma once
// The lists behind the awards of an event. The server names them by number; the table in EventAwardCategory.cpp says what
// each is called, where it stands and what it shows.
#include "EventStatusModel.h"
#include "events/core/EventAwardSceneLoadParameter.h"
#include "net/messages/EventRanking.h"
#include "player/RewardData.h"
#include "ui/lists/ListData.h"

namespace ovo::Event {

// ---- rows

struct UserRankingListData : IFlexibleSizeListData {
  NetworkModel::EventParticipantNetworkModel Participant;
  std::string ScoreLabel;
};

// A place that one can jump to.
struct RankingBorderListData {
  int64_t Rank;
  std::string RankLabel, BorderLabel;
};

// What a place brings, or the places from one to another.
struct EventRankingRewardListData : IFlexibleSizeListData {
  static constexpr float PaddingTop = 48, PaddingBottom = 5, Spacing = 2, ItemHeight = 100;
  static float HeightOf(size_t rows) { return rows ? ItemHeight * static_cast<float>(rows) + Spacing * static_cast<float>(rows - 1) : 0; }

  NetworkModel::EventRankingRewardNetworkModel Reward;
  std::string RankAreaLabel, BorderLabel;
  float HonorInfoSize() const { return HeightOf(Reward.honorInfoList.size()); }
  float RewardInfoSize() const { return HeightOf((Reward.eventRewardItemList.size() + 1) / 2); }       // two in a row
  float NodeSize() const override { return PaddingTop + PaddingBottom + HonorInfoSize() + RewardInfoSize(); }
};

// What points bring, or a boss who is beaten.
struct EventRewardListData : IFlexibleSizeListData {
  ::RewardData RewardData;
  std::string RequiredScoreString;
  bool IsAchieved = false;
};

// ---- which part of a ranking is asked for

struct EventRankingOptionModel {
  static int64_t DisplayableCountPerPage();
  int64_t DisplayedTopRank = 1;
  int32_t PickupId = 0;                         // of the row in the page to begin with
  int64_t PickupUserId = 0;                     // whose page it shall be; 0: nobody's
  bool IsFriendRanking = false;

  EventRankingOptionModel Page(int by) const;   // 1: the next, -1: the one before
  EventRankingOptionModel At(int64_t rank) const;
  EventRankingOptionModel Friends() const;
  void Update(const NetworkModel::ResEventRankingUser& reply);
};

struct EventAwardScrollListModel {
  enum class Type { EventReward, EventRankingReward, UserRanking };
  Type ScrollListType{};
  ::DataList<IFlexibleSizeListData> DataList;
  int32_t FirstPickupId = 0;
  // Of players:
  EventRankingOptionModel Option;               // the page that it is
  std::vector<RankingBorderListData> BorderDataList;
  bool IsExistsPreviousData = false, IsExistsNextData = false;
};

// ---- the lists by name

struct EventAwardCategory {
  using Build = EventAwardScrollListModel::Type;
  EventAwardSceneType Tab;
  int32_t Number;                               // the server's, also in requests
  int32_t Order;
  const char* Label;
  EventStatusModel::Standing EventStatusModel::* Standing;
  std::optional<Build> List;                    // none: there is nothing to ask for
  MessageID Border{}, Score{};                  // how results are written: where a place begins, and a player's
};

struct EventAwardCategoryModel : ISceneTabListData {
  EventAwardCategoryModel(const EventAwardCategory& kind, int32_t eventId, std::shared_ptr<EventStatusModel> status)
    : Kind(kind), EventId(eventId), Status(std::move(status)) {}
  const EventAwardCategory& Kind;
  int32_t EventId;
  std::shared_ptr<EventStatusModel> Status;

  EventStanding* Standing() const { return (*Status.*Kind.Standing).get(); }     // none: the event has nothing of the kind
  std::string ButtonLabel() const override { return Kind.Label; }
  std::string HeaderLabel() const override;
  int Order() const override { return Kind.Order; }
};
using EventAwardCategories = std::vector<std::shared_ptr<EventAwardCategoryModel>>;

// In their order. Numbers that are not known are passed over.
EventAwardCategories MakeCategories(
  EventAwardSceneType tab, const std::vector<int64_t>& numbers, int32_t eventId, std::shared_ptr<EventStatusModel> status);

// None when the category has no list, or when the request failed: the player has been told then. A ranking also says anew
// where the player stands.
Task<std::optional<EventAwardScrollListModel>> FetchListAsync(
  std::shared_ptr<EventAwardCategoryModel> category, EventRankingOptionModel option);

}
