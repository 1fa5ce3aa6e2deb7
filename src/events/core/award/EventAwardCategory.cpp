/*
 * Builds the reward and ranking lists of an event, driven by one table of categories.
 * MakeCategories picks the table's rows that the server's numbers name. FetchListAsync then sends
 * the request that fits a category's kind of list and gives the reply to UsersOf, PlacesOf or
 * RewardsOf, which write the rows and their texts. The categories made in one call share one
 * EventStatusModel, so a rank that a fetched ranking brings is seen through the others with the
 * same standing. EventRankingOptionModel says which page to ask for and is brought in line with
 * the reply.
 */
#include "EventAwardCategory.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "live/stage/LiveRecord.h"
#include "net/SceneRequest.h"
#include "storage/SystemConfigMaster.h"

namespace ovo::Event {

using namespace NetworkModel;
using MessageManager::GetMessage;
using Orrery::Network::FetchAsync;

namespace Awards {

using enum EventAwardSceneType;
using enum EventAwardScrollListModel::Type;
using enum MessageID;
using Of = EventStatusModel;

// A number is unique only within its tab: 3 is a voltage reward under Rewards but a ranking among
// idols under Ranking. Rows that end after the standing have no List, so nothing is fetched for
// them. EventAwardCategoryModel keeps a reference to its row, which is why the table must live as
// long as the program.
const EventAwardCategory categories[]{
  {Rewards, 0, 4, "イベントポイント達成報酬", &Of::TotalEventPointRanking, EventReward, EventScore},
  {Rewards, 1, 6, "連勝報酬", &Of::WinningStreakStatus},
  {Rewards, 2, 0, "累計ポイント\nランキング報酬", &Of::TotalEventPointRanking, EventRankingReward, EventScore},
  {Rewards, 3, 1, "最大ボルテージ\nランキング報酬", &Of::MaxVoltageRanking, EventRankingReward, "RankingNumber"_text},
  {Rewards, 4, 3, "チームランキング\n報酬", &Of::ParadeMatchTeamRanking},
  {Rewards, 5, 5, "アイドル内\nクラス報酬", &Of::JackRanking},
  {Rewards, 6, 2, "ハイスコア\nランキング報酬", &Of::HighScoreRanking, EventRankingReward, "RankingNumber"_text},
  {Rewards, 7, 7, "レアボス勝利報酬", &Of::RareBossInfo, EventReward, BoxGachaRemnant},
  {Rewards, 8, 8, "Gカードくじ\nラインナップ", &Of::JackRanking},
  {Rewards, 9, 9, "レートランキング報酬", &Of::RatingRanking, EventRankingReward, UserRankingRating},
  {Rewards, 10, 10, "ダメージ\nランキング報酬", &Of::DamageRanking, EventRankingReward, "RankingNumber"_text},
  {Ranking, 0, 0, "イベントポイントランキング", &Of::TotalEventPointRanking, UserRanking, EventScore, UserRankingTotalPoint},
  {Ranking, 1, 3, "最大ボルテージ\nランキング", &Of::MaxVoltageRanking, UserRanking, "RankingPlainNumber"_text, UserRankingMaxVoltage},
  {Ranking, 2, 1, "ハイスコア\nランキング", &Of::HighScoreRanking, UserRanking, "RankingPlainNumber"_text, UserRankingHighScore},
  {Ranking, 3, 2, "アイドル内\nランキング", &Of::JackRanking},
  {Ranking, 4, 4, "チームランキング", &Of::JackRanking},
  {Ranking, 5, 5, "チームランキング", &Of::TotalEventPointRanking},
  {Ranking, 6, 6, "レートランキング", &Of::RatingRanking, UserRanking, UserRatingRankingJumpLabel, RatingRankingLabel},
  {Ranking, 7, 7, "ダメージ\nランキング", &Of::DamageRanking, UserRanking, "RankingNumber"_text, "RankingDamage"_text},
};

// Ratings come as two numbers: scaled, and how often it was reached.
std::string Result(const EventAwardCategory& kind, MessageID wording, const std::vector<int64_t>& numbers) {
  // A place or player without a result gets an empty label, and the reads of numbers[0] below rely
  // on this.
  if (numbers.empty()) return {};
  if (kind.Standing != &Of::RatingRanking) return GetMessage(wording, numbers[0]);
  return GetMessage(wording, TotalRatingNumber::GetText(numbers[0]), numbers.size() > 1 ? numbers[1] : 0);
}

// The player's own place is checked first, so it keeps its wording even when the border also has
// an idol class. A class below 1 means that there is none.
std::string BorderRank(const EventBorderNetworkModel& border) {
  if (border.isMyRank) return GetMessage(MyEventRank, border.borderRank);
  if (border.idolClass < 1) return GetMessage(AchieveRewardRank, border.borderRank);
  return GetMessage(JackIdolClassRank, static_cast<IdolClass>(border.idolClass), border.borderRank);
}

EventAwardScrollListModel UsersOf(const EventAwardCategory& kind, ResEventRankingUser reply, EventRankingOptionModel option) {
  // This must come before the list is made, since the list copies PickupId and the whole option.
  option.Update(reply);
  EventAwardScrollListModel list{.ScrollListType = UserRanking,
    .FirstPickupId = option.PickupId,
    .Option = option,
    .IsExistsPreviousData = reply.existPreviousPage,
    .IsExistsNextData = reply.existNextPage};
  std::vector<std::shared_ptr<UserRankingListData>> rows;
  if (reply.userRanking)
    for (auto& participant : reply.userRanking->eventParticipants) {
      auto& row = *rows.emplace_back(std::make_shared<UserRankingListData>());
      // The score has to be read before participant is moved away.
      row.ScoreLabel = Result(kind, kind.Score, participant.score);
      row.Participant = std::move(participant);
    }
  list.DataList = std::move(rows);
  for (auto& border : reply.borderList)
    list.BorderDataList.push_back({border.borderRank, BorderRank(border), Result(kind, kind.Border, border.border)});
  return list;
}

EventAwardScrollListModel PlacesOf(const EventAwardCategory& kind, ResEventRewardRanking reply) {
  std::vector<std::shared_ptr<EventRankingRewardListData>> rows;
  if (reply.eventRankingRewardList)
    for (auto& reward : reply.eventRankingRewardList->eventRewards) {
      auto& row = *rows.emplace_back(std::make_shared<EventRankingRewardListData>());
      // Places 1 to 1 are written as a single rank, 11 to 50 as a range.
      row.RankAreaLabel = reward.rankTop == reward.rankBottom ? GetMessage(AchieveRewardRank, reward.rankTop)
                                                              : GetMessage(AchieVeRewardRankArea, reward.rankTop, reward.rankBottom);
      // As with players, the border is read before the reward is moved into the row.
      row.BorderLabel = Result(kind, kind.Border, reward.border);
      row.Reward = std::move(reward);
    }
  return {.ScrollListType = EventRankingReward, .DataList = std::move(rows)};
}

// The list of what points bring opens where the player has come to.
EventAwardScrollListModel RewardsOf(const EventAwardCategoryModel& category, const ResEventRewardNormal& reply) {
  std::vector<std::shared_ptr<EventRewardListData>> rows;
  // The wording of the border tells the two lists of this kind apart: one counts points, the other
  // what is left of a stock, where a max of 0 is written as Infinity.
  bool isForPoints = category.Kind.Border == EventScore;
  int32_t achieved = 0;
  if (reply.eventRewardList)
    for (auto& reward : reply.eventRewardList->eventRewardItemList) {
      auto& row = *rows.emplace_back(std::make_shared<EventRewardListData>());
      row.RewardData = ::RewardData(reward);
      if (isForPoints) {
        row.IsAchieved = category.Status->TotalEventPoint >= reward.achieveLine;
        row.RequiredScoreString = GetMessage(EventScore, reward.achieveLine);
        // Counts only the unbroken run of achieved rows at the start, as the size less 1 is this
        // row's index. Achieved, achieved, missed, achieved gives 2.
        if (row.IsAchieved && achieved == std::ssize(rows) - 1) ++achieved;
      } else row.RequiredScoreString = reward.max ? GetMessage(BoxGachaRemnant, reward.remnant, reward.max) : GetMessage(Infinity);
    }
  // Opens at the last row of that run: 2 achieved rows give index 1, and none gives 0.
  return {.ScrollListType = EventReward, .DataList = std::move(rows), .FirstPickupId = std::max(achieved - 1, 0)};
}

}

// ---- pages

int64_t EventRankingOptionModel::DisplayableCountPerPage() {
  int64_t count = GetValue(ConfigDefinition::MaxUserRankingListNum);
  // A setting of 0 or less becomes 100, which also keeps At from dividing by zero.
  return count > 0 ? count : 100;
}

// With 100 to a page, the next page after the one from rank 101 begins at 201, and the one before
// it at 1. The result is not held within the ranking; the list's IsExistsPreviousData and
// IsExistsNextData tell whether there is such a page.
EventRankingOptionModel EventRankingOptionModel::Page(int by) const {
  auto other = *this;
  other.PickupId = 0;
  other.DisplayedTopRank += by * DisplayableCountPerPage();
  return other;
}

EventRankingOptionModel EventRankingOptionModel::At(int64_t rank) const {
  auto other = *this;
  // With 100 to a page, rank 250 is row 49 of the page that begins at 201, and rank 100 is row 99
  // of the first. The lower bound keeps the row from going negative for rank 0.
  other.PickupId = static_cast<int32_t>(std::max<int64_t>(rank - 1, 0) % DisplayableCountPerPage());
  other.DisplayedTopRank = rank - other.PickupId;
  other.IsFriendRanking = false;
  return other;
}

EventRankingOptionModel EventRankingOptionModel::Friends() const {
  auto other = *this;
  other.PickupId = 0;
  other.IsFriendRanking = true;
  return other;
}

void EventRankingOptionModel::Update(const ResEventRankingUser& reply) {
  // The reply decides where the page begins, which matters when a player's page was asked for and
  // the rank was not known beforehand.
  DisplayedTopRank = reply.maxRank;
  // Asking for a player's page works once: the id is cleared here, so that turning pages
  // afterwards does not ask for that player again. If none was asked for, the row chosen by At
  // stays.
  if (std::exchange(PickupUserId, 0)) PickupId = static_cast<int32_t>(reply.pickupId);
}

// ---- categories

std::string EventAwardCategoryModel::HeaderLabel() const { return StringExtension::RemoveNewLine(Kind.Label); }

EventAwardCategories MakeCategories(
  EventAwardSceneType tab, const std::vector<int64_t>& numbers, int32_t eventId, std::shared_ptr<EventStatusModel> status) {
  EventAwardCategories made;
  for (auto number : numbers)
    for (auto& kind : Awards::categories)
      if (kind.Tab == tab && kind.Number == number) made.push_back(std::make_shared<EventAwardCategoryModel>(kind, eventId, status));
  // Being stable, the sort leaves categories of equal order as the server listed them.
  std::ranges::stable_sort(made, {}, [](auto& category) { return category->Order(); });
  return made;
}

// Both parameters are taken by value, because the coroutine goes on after its caller has returned.
// Its copy of category keeps the status alive, and standing is used again after the wait.
Task<std::optional<EventAwardScrollListModel>> FetchListAsync(
  std::shared_ptr<EventAwardCategoryModel> category, EventRankingOptionModel option) {
  auto& kind = category->Kind;
  auto standing = category->Standing();
  // Ends before any request if the category has no list or the event lacks this standing.
  if (!kind.List || !standing) co_return std::nullopt;
  auto& target = standing->Current().Target;
  if (kind.List == Awards::UserRanking) {
    ReqEventRankingUser asked{.eventId = category->EventId,
      .rankingType = kind.Number,
      .maxRank = option.DisplayedTopRank,
      .pickupUserId = option.PickupUserId,
      .isFriend = option.IsFriendRanking};
    target.AskIn(asked);
    auto reply = co_await FetchAsync<ResEventRankingUser>(asked);
    if (!reply) co_return std::nullopt;
    auto mine = std::ranges::find(reply->borderList, true, &EventBorderNetworkModel::isMyRank);
    // A reply without a border of the player's own sets the rank to 0. This has to be done before
    // the reply is moved into UsersOf.
    standing->UpdateRank(mine == reply->borderList.end() ? 0 : mine->borderRank);
    co_return Awards::UsersOf(kind, std::move(*reply), option);
  }
  // Both kinds of reward lists send the same request and differ in the type of reply that is
  // awaited.
  ReqEventReward asked{.eventId = category->EventId, .eventRewardType = kind.Number};
  target.AskIn(asked);
  if (kind.List == Awards::EventReward) {
    auto reply = co_await FetchAsync<ResEventRewardNormal>(asked);
    co_return reply ? std::optional(Awards::RewardsOf(*category, *reply)) : std::nullopt;
  }
  // Only EventRankingReward is left here, so a new kind of list needs a branch of its own above.
  auto reply = co_await FetchAsync<ResEventRewardRanking>(asked);
  co_return reply ? std::optional(Awards::PlacesOf(kind, std::move(*reply))) : std::nullopt;
}

}
