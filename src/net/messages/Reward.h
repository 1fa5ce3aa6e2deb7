/*
 * Holds small records that replies embed: none has a path or a Takes alias, and none names a base.
 * Larger ones are built from smaller ones, so a chart's entry joins its record with its reward,
 * and the map records nest steps and positions. std::optional marks parts that may be absent,
 * which is not the same as a part whose numbers are 0. A record must be complete before an
 * optional can hold it, so the order of the structs matters.
 */
#pragma once
// Rewards, resources, chart records and progress: small records that many replies share.
#include "Message.h"

namespace NetworkModel {

// Begins with the same three fields as ResRewardData but is a type of its own, so a list of one
// cannot be passed where a list of the other is expected.
struct RewardItem {
  RECORD(RewardItem, NoBase)
  FIELD(rewardType, int64_t) = 0;  // RewardType
  FIELD(rewardId, int64_t) = 0;
  FIELD(rewardNum, int64_t) = 0;
  FIELD(isSell, bool) = false;
  FIELD(rareFlg, bool) = false;
  FIELD(newFlg, bool) = false;
  RECORD_END
};

// A reward without marks.
struct ResRewardData {
  RECORD(ResRewardData, NoBase)
  FIELD(rewardType, int64_t) = 0;
  FIELD(rewardId, int64_t) = 0;
  FIELD(rewardNum, int64_t) = 0;
  RECORD_END
};

struct ResourceInfo {
  RECORD(ResourceInfo, NoBase)
  FIELD(type, int64_t) = 0;
  FIELD(id, int64_t) = 0;
  // No value and 0 are different here. Test has_value() before reading, since dereferencing an
  // empty optional is undefined.
  FIELD(amount, std::optional<int64_t>);
  RECORD_END
};

struct FeatureReleaseNetworkModel {
  RECORD(FeatureReleaseNetworkModel, NoBase)
  FIELD(type, int64_t) = 0;
  FIELD(id, int64_t) = 0;
  RECORD_END
};

struct LiveResourceInfoNetworkModel {
  RECORD(LiveResourceInfoNetworkModel, NoBase)
  FIELD(type, int32_t) = 0;
  FIELD(unit, int32_t) = 0;
  FIELD(rate, int32_t) = 0;
  RECORD_END
};

struct ChartBestRecordNetworkModel {
  RECORD(ChartBestRecordNetworkModel, NoBase)
  FIELD(score, int32_t) = 0;
  FIELD(combo, int32_t) = 0;
  FIELD(clear, int32_t) = 0;
  RECORD_END
};

// Repeats the field names of ChartBestRecordNetworkModel with another meaning: these are ranks, so
// the two must not be compared field by field.
struct ChartBestRewardNetworkModel {
  RECORD(ChartBestRewardNetworkModel, NoBase)
  FIELD(score, int32_t) = 0;  // AchieveRank, here and below
  FIELD(combo, int32_t) = 0;
  FIELD(clear, int32_t) = 0;
  RECORD_END
};

// Record and reward are separate optionals, so one may be present without the other; check each by
// itself.
struct SongSelectMusicInfoNetworkModel {
  RECORD(SongSelectMusicInfoNetworkModel, NoBase)
  FIELD(record, std::optional<ChartBestRecordNetworkModel>);
  FIELD(reward, std::optional<ChartBestRewardNetworkModel>);
  FIELD(rating, uint32_t) = 0;
  FIELD(categories, std::vector<int32_t>);  // in which the chart is offered
  RECORD_END
};

struct ResultMapStepsNetworkModel {
  RECORD(ResultMapStepsNetworkModel, NoBase)
  FIELD(baseStep, int32_t) = 0;
  FIELD(score, int32_t) = 0;
  FIELD(combo, int32_t) = 0;
  RECORD_END
};

struct CurrentMapResponseModel {
  RECORD(CurrentMapResponseModel, NoBase)
  FIELD(mapId, std::optional<int32_t>);
  FIELD(step, int32_t) = 0;
  // Its mere presence marks the free map for IsFree(): with clearCount 0 the answer is still true,
  // and only an absent value gives false. Do not fill in 0 for an episode map.
  FIELD(clearCount, std::optional<int32_t>);  // rounds of the free map
  RECORD_END

  // On the free map, which follows the last episode map.
  bool IsFree() const { return clearCount.has_value(); }
};

struct ResultMapNetworkModel {
  RECORD(ResultMapNetworkModel, NoBase)
  FIELD(mapSteps, std::optional<ResultMapStepsNetworkModel>);
  FIELD(result, std::optional<CurrentMapResponseModel>);
  RECORD_END
};

// GetCurrentMap() hands out a reference to an optional, so check that it holds a map before
// reading it, and copy the map if it is needed beyond the life of this record.
struct MapProgressResponseModel {
  RECORD(MapProgressResponseModel, NoBase)
  FIELD(episodeMap, std::optional<CurrentMapResponseModel>);
  FIELD(freeMap, std::optional<CurrentMapResponseModel>);
  RECORD_END

  const std::optional<CurrentMapResponseModel>& GetCurrentMap() const;
};

struct UserBoard {
  RECORD(UserBoard, NoBase)
  FIELD(userSquareId, int64_t) = 0;
  FIELD(canGoNext, bool) = false;
  RECORD_END
};

struct UserBookmarkNetworkModel {
  RECORD(UserBookmarkNetworkModel, NoBase)
  FIELD(userBookmarkId, int64_t) = 0;
  FIELD(scenarioId, int64_t) = 0;
  FIELD(page, int64_t) = 0;
  FIELD(date, int64_t) = 0;
  RECORD_END
};

struct ShopAppearanceCountNetworkModel {
  RECORD(ShopAppearanceCountNetworkModel, NoBase)
  FIELD(max, int32_t) = 0;
  FIELD(remain, int32_t) = 0;
  RECORD_END
};

}

DECLARE_RECORD(RewardItem)
DECLARE_RECORD(ResRewardData)
DECLARE_RECORD(ResourceInfo)
DECLARE_RECORD(FeatureReleaseNetworkModel)
DECLARE_RECORD(LiveResourceInfoNetworkModel)
DECLARE_RECORD(ChartBestRecordNetworkModel)
DECLARE_RECORD(ChartBestRewardNetworkModel)
DECLARE_RECORD(SongSelectMusicInfoNetworkModel)
DECLARE_RECORD(ResultMapStepsNetworkModel)
DECLARE_RECORD(CurrentMapResponseModel)
DECLARE_RECORD(ResultMapNetworkModel)
DECLARE_RECORD(MapProgressResponseModel)
DECLARE_RECORD(UserBoard)
DECLARE_RECORD(UserBookmarkNetworkModel)
DECLARE_RECORD(ShopAppearanceCountNetworkModel)
