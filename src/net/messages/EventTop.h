/*
 * Delivers two views of an event: the contents of its top screen, and the player's standing with
 * the categories to show it in. Both are requested with ReqEvent, so the event id is what selects
 * the event. The top reply relies on optional parts, which have to be tested one by one, while the
 * status reply has plain numbers and lists at its outer level. The ranking records come in two
 * families, with and without Info in their names, and they are separate types for the two replies.
 */
#pragma once
// The top screen of every event, and where the player stands in one.
#include "EventInfo.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct EventPointRankingNetworkModel {
  RECORD(EventPointRankingNetworkModel, NoBase)
  FIELD(totalPoint, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  RECORD_END
};

struct HighScoreRankingNetworkModel {
  RECORD(HighScoreRankingNetworkModel, NoBase)
  FIELD(highscore, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  RECORD_END
};

struct RatingRankingNetworkModel {
  RECORD(RatingRankingNetworkModel, NoBase)
  FIELD(rating, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  RECORD_END
};

struct MaxVoltageRankingNetworkModel {
  RECORD(MaxVoltageRankingNetworkModel, NoBase)
  FIELD(voltage, int32_t) = 0;
  FIELD(rank, int64_t) = 0;
  RECORD_END
};

// damage has 64 bits here but 32 in DamageRankNetworkModel of the damage race, so a value copied
// from here to there may not fit.
struct DamageRankingNetworkModel {
  RECORD(DamageRankingNetworkModel, NoBase)
  FIELD(damage, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  RECORD_END
};

// Each ranking is optional, and nothing makes them exclude one another, so several can be filled
// at once. Test each part by itself and do not stop at the first one found.
struct RankingNetworkModel {
  RECORD(RankingNetworkModel, NoBase)
  FIELD(eventPoint, std::optional<EventPointRankingNetworkModel>);
  FIELD(highscore, std::optional<HighScoreRankingNetworkModel>);
  FIELD(rating, std::optional<RatingRankingNetworkModel>);
  FIELD(maxVoltage, std::optional<MaxVoltageRankingNetworkModel>);
  FIELD(damage, std::optional<DamageRankingNetworkModel>);
  RECORD_END
};

struct LivePointPopup {
  RECORD(LivePointPopup, NoBase)
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(livePointNum, int32_t) = 0;
  RECORD_END
};

struct CampaignInfo {
  RECORD(CampaignInfo, NoBase)
  FIELD(url, std::string);
  FIELD(imageFileName, std::string);
  RECORD_END
};

struct EventGachaInfo {
  RECORD(EventGachaInfo, NoBase)
  FIELD(gachaPoint, int64_t) = 0;
  FIELD(price, int64_t) = 0;
  RECORD_END
};

// goUpCount and pickupId can be empty independently of canRead, which is a flag of its own. Do not
// conclude from a missing count that the scenario can be read.
struct EpisodeInfoNetworkModel {
  RECORD(EpisodeInfoNetworkModel, NoBase)
  FIELD(scenarioId, int32_t) = 0;
  FIELD(goUpCount, std::optional<int32_t>);
  FIELD(pickupId, std::optional<int32_t>);
  FIELD(canRead, bool) = false;
  RECORD_END
};

struct ShopDestinationNetworkModel {
  RECORD(ShopDestinationNetworkModel, NoBase)
  FIELD(shopId, int32_t) = 0;
  FIELD(tabId, int32_t) = 0;
  RECORD_END
};

struct DisconnectionInfo {
  RECORD(DisconnectionInfo, NoBase)
  FIELD(title, std::string);
  FIELD(description, std::string);
  RECORD_END
};

// Discoveries and battles each come with their own maximum, while helpCount has none. canGetPoint
// is sent as a separate flag and is not worked out from the counts here.
struct RaidInfoNetworkModel {
  RECORD(RaidInfoNetworkModel, NoBase)
  FIELD(discoveryCount, int64_t) = 0;
  FIELD(maxDiscoveryCount, int64_t) = 0;
  FIELD(battleCount, int64_t) = 0;
  FIELD(maxBattleCount, int64_t) = 0;
  FIELD(helpCount, int64_t) = 0;
  FIELD(canGetPoint, bool) = false;
  RECORD_END
};

struct TermInfoNetworkModel {
  RECORD(TermInfoNetworkModel, NoBase)
  FIELD(latestEndTime, int64_t) = 0;
  FIELD(nextStartTime, int64_t) = 0;
  RECORD_END
};

struct ResEventTop : BaseResponse {
  RESPONSE(ResEventTop, BaseResponse, "event/top")
  using Takes = ReqEvent;
  FIELD(numRule, int32_t) = 0;
  FIELD(isShowRule, bool) = false;
  FIELD(initialRulePage, int64_t) = 0;
  FIELD(eventTopBgm, std::string);
  FIELD(hasUnreceivedEventMissionReward, bool) = false;
  FIELD(hasUnreceivedRaidMissionReward, bool) = false;
  FIELD(musicIntroductionUrl, std::string);
  FIELD(isMain, bool) = false;
  // The event itself is optional, and so are many parts inside it. Reaching cpInfo, for example,
  // takes two tests, one for eventInfo and one for cpInfo.
  FIELD(eventInfo, std::optional<EventInfo>);
  FIELD(rankingInfo, std::optional<RankingNetworkModel>);
  FIELD(isGachaReady, bool) = false;
  FIELD(livePointPopupList, std::vector<LivePointPopup>);
  FIELD(campaignInfo, std::optional<CampaignInfo>);
  FIELD(eventGachaInfo, std::optional<EventGachaInfo>);
  // A map in spite of its name, so look an entry up by its category and not by position, and
  // expect that a category can be missing.
  FIELD(liveResourceInfoList, OrderedMap<int32_t, LiveResourceInfoNetworkModel>);  // by chart category
  FIELD(episodeInfo, std::optional<EpisodeInfoNetworkModel>);
  FIELD(shopInfo, std::optional<ShopDestinationNetworkModel>);
  // Holds one other event at most. The isMain inside it is separate from the isMain of this reply.
  FIELD(parallelEventInfo, std::optional<ParallelEventInfoNetworkModel>);
  FIELD(remainingAutoCount, int64_t) = 0;
  FIELD(disconnectionInfo, std::optional<DisconnectionInfo>);
  // These ids have 32 bits, while achievedMissionIdList of the co-op status reply has 64-bit ones.
  // The two vectors are different types and cannot be assigned to each other, so join them entry
  // by entry.
  FIELD(achievedMeteorsMissionIdList, std::vector<int32_t>);  // missions of co-op lives
  FIELD(raidInfo, std::optional<RaidInfoNetworkModel>);
  FIELD(termInfo, std::optional<TermInfoNetworkModel>);
  RECORD_END
};

// musicId and difficulty can be empty and musicIds is a list, so the record has room for a single
// chart as well as for several musics. Look at both forms before building a title for the row.
struct HighScoreRankingInfoNetworkModel {
  RECORD(HighScoreRankingInfoNetworkModel, NoBase)
  FIELD(musicId, std::optional<int64_t>);
  FIELD(difficulty, std::optional<int64_t>);
  FIELD(musicIds, std::vector<int64_t>);
  FIELD(rank, int64_t) = 0;
  FIELD(highScore, int64_t) = 0;
  RECORD_END
};

struct RareBossInfoNetworkModel {
  RECORD(RareBossInfoNetworkModel, NoBase)
  FIELD(bossId, int32_t) = 0;
  FIELD(bossName, std::string);
  FIELD(bossImage, std::string);
  RECORD_END
};

// Arranged like HighScoreRankingInfoNetworkModel, with rating and count in place of the score, so
// the same care with musicId and musicIds applies.
struct RatingRankingInfoNetworkModel {
  RECORD(RatingRankingInfoNetworkModel, NoBase)
  FIELD(musicId, std::optional<int64_t>);
  FIELD(difficulty, std::optional<int64_t>);
  FIELD(musicIds, std::vector<int64_t>);
  FIELD(rating, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  RECORD_END
};

// Has the same three boss fields as RareBossInfoNetworkModel without sharing a base, so a change
// to the boss data has to be made in both.
struct DamageRankingInfoNetworkModel {
  RECORD(DamageRankingInfoNetworkModel, NoBase)
  FIELD(bossId, int32_t) = 0;
  FIELD(bossName, std::string);
  FIELD(bossImage, std::string);
  FIELD(maxDamage, int64_t) = 0;
  FIELD(rank, int64_t) = 0;
  RECORD_END
};

struct ResEventStatus : BaseResponse {
  RESPONSE(ResEventStatus, BaseResponse, "event/status")
  using Takes = ReqEvent;
  FIELD(totalPoint, int64_t) = 0;
  FIELD(totalPointRank, int64_t) = 0;
  // The two category lists are independent of each other. Three entries here and one in
  // rankingCategories give three reward tabs and one ranking tab.
  FIELD(rewardCategories, std::vector<int64_t>);  // one reward tab each
  FIELD(rankingCategories, std::vector<int64_t>);  // one ranking tab each
  FIELD(highScoreRanking, std::vector<HighScoreRankingInfoNetworkModel>);
  // This and the other plain numbers start at 0, so do not take a 0 alone as a rank that has been
  // reached.
  FIELD(maxVoltage, int64_t) = 0;
  FIELD(maxVoltageRank, int64_t) = 0;
  FIELD(maxWinningStreak, int64_t) = 0;
  FIELD(currentWinningStreak, int64_t) = 0;
  FIELD(chairmanshipIds, std::vector<int64_t>);
  FIELD(selectedCharacterId, int64_t) = 0;
  FIELD(eachIdolTotalPointRank, int64_t) = 0;
  FIELD(eachIdolClass, int64_t) = 0;
  FIELD(rareBossInfo, std::vector<RareBossInfoNetworkModel>);
  FIELD(teamId, int64_t) = 0;
  FIELD(teamRankingPoint, int64_t) = 0;
  FIELD(teamRank, int64_t) = 0;
  FIELD(ratingRanking, std::vector<RatingRankingInfoNetworkModel>);
  // One entry per boss is possible here, whereas RankingNetworkModel of the top screen has room
  // for a single damage ranking.
  FIELD(damageRanking, std::vector<DamageRankingInfoNetworkModel>);
  RECORD_END
};

}

DECLARE_RECORD(ResEventTop)
DECLARE_RECORD(ResEventStatus)
