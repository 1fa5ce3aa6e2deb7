/*
 * Plain values taken from the server's reply, nested so that one EventTopEventModel carries the
 * logo, the menu, the term and the parallel event. The constructors do the converting, and the
 * screen then reads the members directly. Some initializers read members set before them, so the
 * order of declaration matters.
 */
#pragma once
// What the top of an event says of it, and which of the menu's buttons it has.
#include "events/core/EventModel.h"
#include "events/core/NextReward.h"
#include "foundation/TimeUtility.h"
#include "net/messages/EventTop.h"
#include "presents/MissionMaster.h"

namespace ovo::Event {

struct EventTopLogoModel {
  explicit EventTopLogoModel(const NetworkModel::EventInfo& info);
  std::optional<int32_t> OrdinalNumber;
  std::string LogoImageFileName;
};

// An event that runs beside this one.
struct ParallelEventInfoModel {
  explicit ParallelEventInfoModel(const NetworkModel::ParallelEventInfoNetworkModel& data)
    : EventId(data.eventId), EventType(static_cast<OpenEventType>(data.eventType)), IsMain(data.isMain), ImgPath(data.imgPath) {}
  int32_t EventId;
  OpenEventType EventType;
  bool IsMain;
  std::string ImgPath;
  // Goes by this event's own type, so the scene may be a different one from that of the event
  // beside it.
  void LoadEventTop() const;
};

// An event that can only be entered at certain hours.
struct TermInfoModel {
  explicit TermInfoModel(const NetworkModel::TermInfoNetworkModel& data)
    : LatestEndTime(data.latestEndTime), NextStartTime(data.nextStartTime) {}
  int64_t LatestEndTime, NextStartTime;         // Unix seconds
  // Asks the clock at each call, unlike IsOpening below. It looks at the end alone: with an end of
  // 1000 it is true at 999 and false at 1000.
  bool WithinTerm() const { return Orrery::Common::Utility::GetUnixTime() < LatestEndTime; }
  std::string GetNextStartTime(DateFormatType format) const { return TimeUtility::UnixTimeToDateString(NextStartTime, format); }
};

struct EpisodeInfoModel {
  // Missing numbers become 0 and can't be told from a real 0 afterwards.
  explicit EpisodeInfoModel(const NetworkModel::EpisodeInfoNetworkModel& data)
    : ScenarioId(data.scenarioId), GoUpCount(data.goUpCount.value_or(0)), PickupId(data.pickupId.value_or(0)), CanRead(data.canRead) {}
  int32_t ScenarioId, GoUpCount, PickupId;
  bool CanRead;
};

struct EventSideMenuModel {
  EventSideMenuModel(const NetworkModel::ResEventTop& reply, bool isOpenedEvent);
  int32_t EventId;
  OpenEventType EventType;
  int32_t NumRule;
  // The mission button needs a main event that is still open.
  bool IsShowBoxGachaButton, IsShowMissionButton;
  // Stays 0 without a box, and also when the box has no price above zero.
  int64_t PlayableGachaCount = 0;
  ::MissionCategory MissionCategory;
  bool HasUnreceivedReward, IsExistsBonusIdol;
  std::string MusicIntroductionUrl;
  std::optional<NetworkModel::VoteInfo> VoteModel;
  std::optional<ovo::Event::EpisodeInfoModel> EpisodeInfoModel;
  std::optional<NetworkModel::ShopDestinationNetworkModel> ShopDestinationModel;
  std::optional<ovo::Event::ParallelEventInfoModel> ParallelEventInfoModel;
};

// Needs the reply's event.
struct EventTopEventModel : EventModel {
  explicit EventTopEventModel(const NetworkModel::ResEventTop& reply);
  int64_t EndTime;                              // Unix seconds
  // Fixed at construction: it doesn't turn false when the event ends while the player is looking
  // at it.
  bool IsOpening;
  DateFormatType EndTimeTextFormat;
  std::string Bgm, BackgroundImageFileName, CharacterImageFileName;
  EventTopLogoModel LogoModel;
  EventSideMenuModel SideMenuModel;
  int64_t TotalPoint = 0, Rank = 0;             // 0: not in the ranking
  // 0 when the reply lacks that ranking; the three are independent of each other.
  int64_t MaxVoltageRank = 0, HighScoreRank = 0, RateRank = 0;
  // Also none when the reply has no point information.
  std::optional<NextRewardData> NextReward;     // none when all for points have been reached
  std::optional<ovo::Event::TermInfoModel> TermInfoModel;
  bool IsShowRule, IsMain;
  int32_t InitialRulePage;
};

}
