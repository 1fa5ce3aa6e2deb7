/*
 * Holds what the server last said about the present event, and answers from it what the rest of
 * the game asks. Data comes in by two roads: UpdateEventData takes the info of one event, while
 * Update takes a sync reply with the type and the status bonus. FollowAsync uses the second road
 * when the round of an event has changed, and puts the type back afterwards. A second group of
 * functions turns an event type into its scene, load parameter, name and icon. At start the hooks
 * are filled, through which other code reads and updates the store.
 */
#include "EventDataStore.h"
#include "BonusRound.h"
#include "EventTopLoadParameter.h"
#include "Hooks.h"
#include "cards/Hooks.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "net/ApiClient.h"
#include "net/EventNetworkService.h"
#include "net/Hooks.h"
#include "player/Hooks.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"

// The sum is capped, the single cards are not: with a total of 120 and a maximum of 100,
// TotalEffect is 100, while the effects listed per card may still add up to 120.
ovo::Event::EventBuffModel::EventBuffModel(const NetworkModel::EventBonusNetworkModel& data)
  : TotalEffect(std::min(data.total, data.max)), MaxEffect(data.max) {
  for (auto& card : data.buffers) BufferCards.push_back({card.cardId, card.effect, card.has});
}

// A snapshot of the store at this moment; it does not follow later updates, so it is made anew for
// each use. Without event points it starts from a default model.
EventCpGaugeModel::EventCpGaugeModel() {
  Type = GaugeType::Event;
  auto cp = EventDataStore::Instance().EventCp().value_or(ovo::Event::EventCpModel{});
  CurrentPoint = cp.Current;
  MaxNum = cp.Max;
  MaxOverflow = GetValue(ConfigEvent::MaxOverflowEventCp);
  LastRecoveryTime = cp.LastRecoveryUnixTime;
  RecoverySecond = cp.RecoveryInterval;
}

// ---- the store

void EventDataStore::UpdateEventData(const std::optional<NetworkModel::EventInfo>& eventInfo, UpdateOptions options) {
  auto type = eventInfo ? static_cast<OpenEventType>(eventInfo->eventType) : OpenEventType::None;
  // A store that already holds one type ignores info of another, and also missing info, unless
  // forced. Holding Raid, it drops a Live event but takes a newer state of Raid; holding None, it
  // takes anything.
  if (eventType != OpenEventType::None && eventType != type && !options.forceUpdate) return;
  // Missing info that gets this far clears the store, because each field is then set from a
  // default model.
  auto info = eventInfo.value_or(NetworkModel::EventInfo{});
  eventId = info.eventId;
  eventType = type;
  UpdateEventCp(info.cpInfo);
  // Empty means that there is no event, which a plain 0 could not be told apart from.
  eventEndTime = eventInfo ? std::optional(info.endTime) : std::nullopt;
  eventOpenTimes = info.nth;
  // Emptied first, so that info without buffInfo does not leave the bonus of the event before.
  buffModel.reset();
  if (info.buffInfo) buffModel.emplace(*info.buffInfo);
  boostItemLimit = info.boostItemLimit;
}

static int64_t bonusEndTime = 0;                // of the round whose bonus idols are known; 0: nobody has said

// Overwrites the type as well, so a caller who wants to keep the present one has to save it first,
// as FollowAsync does. The reply is not tied to a round here, hence the end time goes back to 0
// and the next FollowAsync for a bonus event asks again.
void EventDataStore::Update(const NetworkModel::ResSyncEvent& reply) {
  eventType = static_cast<OpenEventType>(reply.eventType);
  statusBonus = ovo::Event::StatusBonusModel(reply.statusBonusInfo);
  bonusEndTime = 0;
}

void EventDataStore::UpdateEventCp(const std::optional<NetworkModel::EventCpNetworkModel>& info) {
  eventCp.reset();
  if (info) eventCp.emplace(*info);
}

// True if the points would fill up by themselves before the event ends. A rest of 0 means nothing
// is left to recover and gives false. The comparison is strict: 3600 seconds to recover with 3600
// left is false, with 3601 left true.
bool EventDataStore::CanEventCpFullRecovery() const {
  if (!eventCp || !eventEndTime) return false;
  int64_t left = *eventEndTime - Orrery::Common::Utility::GetUnixTime(), rest = GaugeUtility::GetRestRecoveryTime(EventCpGaugeModel());
  return rest != 0 && rest < left;
}

// ---- by type

Scene OpenEventTypeExtension::GetEventTopScene(OpenEventType type) {
  // None stands for types without a top scene; the registration at start relies on it to pass them
  // over.
  switch (type) {
    case OpenEventType::Raid: return Scene::RaidTop;
    case OpenEventType::Live: return Scene::SongSelect;
    case OpenEventType::ParadeMatch: return Scene::ParadeMatchEntry;
    case OpenEventType::Galalive: return Scene::GalaliveTop;
    case OpenEventType::Jack: return Scene::JackTop;
    case OpenEventType::Eplive: return Scene::EpliveTop;
    case OpenEventType::Medlive: return Scene::MedleyTop;
    case OpenEventType::Galamedley: return Scene::GalamedleyTop;
    case OpenEventType::CoopLive: return Scene::CoopLiveTop;
    case OpenEventType::QstLive: return Scene::QstLiveTop;
    case OpenEventType::Vslive: return Scene::VsliveTop;
    case OpenEventType::Dmgrace: return Scene::DmgraceTop;
    default: return Scene::None;
  }
}

// Read once: from now on the parameter knows it.
VsliveTopLoadParameter::VsliveTopLoadParameter(int32_t eventId, bool canRetry)
  : EventTopLoadParameter(eventId ? eventId : Session::Take(SessionKey::PreviousTransitionEventId), canRetry) {}

// The class of the parameter must fit the scene that GetEventTopScene names for the same type, so
// a new type needs an entry in both. Eplive and Jack take no event id, the song list comes through
// a hook, and other types get an empty parameter.
SceneParameter OpenEventTypeExtension::GetEventTopLoadParameter(OpenEventType type, int32_t eventId, bool canRetry) {
  switch (type) {
    case OpenEventType::Raid:
    case OpenEventType::QstLive:
    case OpenEventType::Dmgrace: return std::make_shared<EventTopLoadParameter>(eventId, canRetry);
    case OpenEventType::Galalive: return std::make_shared<GalaliveTopLoadParameter>(eventId, canRetry);
    case OpenEventType::Medlive: return std::make_shared<MedleyTopLoadParameter>(eventId, canRetry);
    case OpenEventType::Galamedley: return std::make_shared<GalaMedleyTopLoadParameter>(eventId, canRetry);
    case OpenEventType::CoopLive: return std::make_shared<CoopLiveTopLoadParameter>(eventId, canRetry);
    case OpenEventType::Vslive: return std::make_shared<VsliveTopLoadParameter>(eventId, canRetry);
    case OpenEventType::Eplive: return std::make_shared<EpliveTopLoadParameter>(canRetry);
    case OpenEventType::Jack: return std::make_shared<JackTopLoadParameter>();
    case OpenEventType::Live: return Hooks::songListParameter(canRetry);
    default: return {};
  }
}

// Types that are not listed, Raid among them, have no name here and give None.
MessageID OpenEventTypeExtension::GetEventCpName(OpenEventType type) {
  switch (type) {
    case OpenEventType::ParadeMatch: return MessageID::ParadeMatchEnergy;
    case OpenEventType::Galalive: return MessageID::TryPoint;
    case OpenEventType::Jack: return MessageID::MediaJack;
    case OpenEventType::Eplive: return MessageID::EpRecorder;
    case OpenEventType::Galamedley: return MessageID::VividEnergy;
    case OpenEventType::CoopLive: return MessageID::MeteorsEnergy;
    case OpenEventType::QstLive: return MessageID::MelodicEnergy;
    default: return MessageID::None;
  }
}

std::string OpenEventTypeExtension::GetEventCpIconFileName(OpenEventType type) {
  // The number of the type is padded to three digits: a type with the value 7 would give
  // icon_event_cp_007.png.
  return Format("icon_event_cp_{0:D3}.png", static_cast<int>(type));
}

// ---- the server and the lower folders

Task<bool> ovo::Network::SyncEventNetworkService::ConnectAsync(bool doRetry) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResSyncEvent>();
  request->DoRetry = doRetry;
  auto answer = co_await request->ConnectAsync();
  // Without a model the store is left untouched, and the caller learns of the failure by false.
  if (!answer.model) co_return false;
  EventDataStore::Instance().Update(*answer.model);
  co_return true;
}

Task<bool> ovo::Event::BonusRound::FollowAsync(OpenEventType type, int64_t endTime) {
  auto& store = EventDataStore::Instance();
  // No request is made for a type without battle bonus or for a round whose bonus is already
  // known; both count as success.
  if (!OpenEventTypeExtension::HasEventBattleBonus(type) || bonusEndTime == endTime) co_return true;
  // Has to be read before the request, whose answer replaces the type in the store.
  auto present = store.EventType();
  if (!co_await ovo::Network::SyncEventNetworkService::ConnectAsync()) co_return false;
  store.UpdateEventType(present);               // the answer names none
  // Set after ConnectAsync, since Update resets it to 0 on the way. If the request fails this line
  // is not reached, and the next call tries again.
  bonusEndTime = endTime;
  co_return true;
}

// Runs over the whole enumeration, so a type with a top scene is registered without an entry of
// its own here.
AT_START {
  for (auto& item : EnumOf<OpenEventType>().Items()) {
    // The lambda below captures this copy by value, because it is called long after the loop has
    // ended.
    auto type = static_cast<OpenEventType>(item.value);
    auto top = OpenEventTypeExtension::GetEventTopScene(type);
    if (top == Scene::None || type == OpenEventType::Live) continue;
    // The id is read from the pieces only when the callback is followed, and the parameter is
    // built with canRetry false.
    ServerCallbackAnalyzer::RegisterScene(top, 1,              // "VsliveTop,15": the event's id
      [type](auto& pieces) { return OpenEventTypeExtension::GetEventTopLoadParameter(type, pieces.dequeueInt(), false); });
  }
  Hooks::eventType = [] { return EventDataStore::Instance().EventType(); };
  Hooks::eventAtkBonusPercentage = [](auto& card, bool isStar) {
    // The store is asked on each call, so a bonus that FollowAsync has just renewed counts at
    // once. Without an attack bonus the answer is 0 percent; the hook for HP works alike.
    auto& bonus = EventDataStore::Instance().StatusBonus();
    return bonus.IsExistsAtkBonus() ? bonus.GetEventAtkBonusPercentage(card, isStar) : 0;
  };
  Hooks::eventHpBonusPercentage = [](auto& card, bool isStar) {
    auto& bonus = EventDataStore::Instance().StatusBonus();
    return bonus.IsExistsHpBonus() ? bonus.GetEventHpBonusPercentage(card, isStar) : 0;
  };
  Hooks::eventGauge = []() -> std::optional<IGaugeModel> {
    // No event points means no gauge at all, rather than one built from the default model.
    if (!EventDataStore::Instance().EventCp()) return std::nullopt;
    return EventCpGaugeModel();
  };
  Hooks::updateEvent = [](auto& event, bool canChange) { EventDataStore::Instance().UpdateEventData(event, {.forceUpdate = canChange}); };
}
