/*
 * Turns the server's reply for an event's top into the values its screen works with.
 * EventTopEventModel takes the whole reply and builds the logo and menu models on the way, handing
 * the menu its own answer to whether the event is still open. Parts that the reply lacks become
 * empty optionals or keep the zeros they are declared with. The clock is read at construction, so
 * the models are a snapshot of that moment.
 */
#include "EventTopModels.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"

namespace ovo::Event {

// The number is padded to three digits: event 7 gives event_logo_007.png.
EventTopLogoModel::EventTopLogoModel(const NetworkModel::EventInfo& info)
  : OrdinalNumber(info.nth), LogoImageFileName(Format("event_logo_{0:D3}.png", info.eventId)) {}

void ParallelEventInfoModel::LoadEventTop() const {
  SceneManager::Instance().LoadScene(
    OpenEventTypeExtension::GetEventTopScene(EventType), OpenEventTypeExtension::GetEventTopLoadParameter(EventType, EventId, false));
}

// A part absent from the reply stays absent; a present one goes through the model's explicit
// constructor.
template<class Model, class Data> static std::optional<Model> ModelOf(const std::optional<Data>& data) {
  return data ? std::optional<Model>(*data) : std::nullopt;
}

// Members are set in the order of their declaration, so EventId and EventType must stay declared
// above the flags that read them here. The bonus idols count only while the store holds this same
// event, as its status bonus would otherwise belong to another one.
EventSideMenuModel::EventSideMenuModel(const NetworkModel::ResEventTop& reply, bool isOpenedEvent)
  : EventId(reply.eventInfo->eventId),
    EventType(static_cast<OpenEventType>(reply.eventInfo->eventType)),
    NumRule(reply.numRule),
    IsShowBoxGachaButton(reply.eventGachaInfo && EventType != OpenEventType::QstLive && EventType != OpenEventType::Dmgrace),
    IsShowMissionButton(reply.isMain && isOpenedEvent),
    MissionCategory(EventType == OpenEventType::CoopLive ? ::MissionCategory::CoopLive : ::MissionCategory::EventDaily),
    HasUnreceivedReward(reply.hasUnreceivedEventMissionReward),
    IsExistsBonusIdol(OpenEventTypeExtension::HasEventBattleBonus(EventType) && EventDataStore::Instance().EventId() == EventId &&
      EventDataStore::Instance().StatusBonus().IsExistsStatusBonus()),
    MusicIntroductionUrl(reply.musicIntroductionUrl),
    VoteModel(reply.eventInfo->voteInfo),
    EpisodeInfoModel(ModelOf<ovo::Event::EpisodeInfoModel>(reply.episodeInfo)),
    ShopDestinationModel(reply.shopInfo),
    ParallelEventInfoModel(ModelOf<ovo::Event::ParallelEventInfoModel>(reply.parallelEventInfo)) {
  // Whole draws only: 250 points at a price of 100 give 2. A price of zero gives 0 instead of a
  // division by zero.
  if (auto& box = reply.eventGachaInfo) PlayableGachaCount = box->price > 0 ? box->gachaPoint / box->price : 0;
}

// From the end second itself the event counts as over.
static bool IsBefore(int64_t time) { return Orrery::Common::Utility::GetUnixTime() < time; }

// value() throws when the reply has no event, before the initializers below dereference it.
// EndTime has to be set before IsOpening, and IsOpening before the menu.
EventTopEventModel::EventTopEventModel(const NetworkModel::ResEventTop& reply)
  : EventModel(reply.eventInfo.value()),
    EndTime(reply.eventInfo->endTime),
    IsOpening(IsBefore(EndTime)),
    EndTimeTextFormat(EventType == OpenEventType::Medlive || EventType == OpenEventType::CoopLive
        ? DateFormatType::WithoutYearAndSecondsAndZeroPadding
        : DateFormatType::Default),
    Bgm(reply.eventTopBgm),
    BackgroundImageFileName(Format("event_bg_{0:D3}.jpg", EventId)),
    CharacterImageFileName(Format("event_chara_jacket_{0:D3}.png", EventId)),
    LogoModel(*reply.eventInfo),
    SideMenuModel(reply, IsOpening),
    TermInfoModel(ModelOf<ovo::Event::TermInfoModel>(reply.termInfo)),
    IsShowRule(reply.isShowRule),
    IsMain(reply.isMain),
    InitialRulePage(static_cast<int32_t>(reply.initialRulePage)) {
  // With 4200 points and the next border at 5000, 800 remain.
  if (auto& points = reply.eventInfo->eventPointInfo; points && points->nextReward) {
    auto& reward = *points->nextReward;
    NextReward = {{RewardData(reward), reward.border, false}, reward.border - points->total};
  }
  // Without ranking information the total stays 0 too, even if the point information above has
  // one: the two come from different parts of the reply.
  if (!reply.rankingInfo) return;
  if (auto& points = reply.rankingInfo->eventPoint) {
    TotalPoint = points->totalPoint;
    Rank = points->rank;
  }
  if (auto& voltage = reply.rankingInfo->maxVoltage) MaxVoltageRank = voltage->rank;
  if (auto& score = reply.rankingInfo->highscore) HighScoreRank = score->rank;
  if (auto& rating = reply.rankingInfo->rating) RateRank = rating->rank;
}

}
