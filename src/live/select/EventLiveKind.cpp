/*
 * Tells what a song counts as during an event by searching one fixed table, keyed by event type
 * and chart category. Find returns the matching row or null, and ResourceOf builds on it, with
 * charisma wherever no row fits.
 */
#include "EventLiveKind.h"
#include <algorithm>

const EventLiveKind* EventLiveKind::Find(OpenEventType event, ChartCategory category) {
  using Event = OpenEventType;
  using Live = LiveSituation;
  using Paid = ConsumeResourceType;
  using enum ChartCategory;
  static constexpr struct {
    Event event;
    ChartCategory category;
    EventLiveKind kind;
  } kinds[]{{Event::Medlive, NormalMedley, {Live::Medlive, Paid::Charisma, ItemID::MedleyPointBoost}},
    {Event::Galalive, GalaliveEventSong, {Live::GalaliveEventSong, Paid::TryPoint, {}}},
    {Event::Galalive, GalaliveNewSong, {Live::GalaliveNewSong, Paid::LivePoint, {}}},
    {Event::Galamedley, Normal, {Live::GalamedleyNormalSong, Paid::Charisma, ItemID::GalamedleyPointBoost}},
    {Event::Galamedley, NormalMedley, {Live::GalamedleyMedley, Paid::Charisma, ItemID::GalamedleyPointBoost}},
    {Event::Galamedley, GalamedleyGuerrillaMedley, {Live::GalamedleyGuerrilla, Paid::Charisma, ItemID::GalamedleyPointBoost}},
    {Event::Galamedley, GalamedleyEventSong, {Live::GalamedleyEventSong, Paid::LivePoint, ItemID::GalamedleyPointBoost}},
    {Event::QstLive, Normal, {Live::QstLiveNormalSong, Paid::Charisma, ItemID::QstLivePointBoost}},
    {Event::QstLive, QstLive, {Live::QstLiveEventSong, Paid::MelodicEnergy, ItemID::QstLivePointBoost}},
    {Event::Eplive, Normal, {Live::Eplive, Paid::EpRecorder, {}}}};
  // Limited songs share the rows of Normal: at QstLive a Limited chart finds QstLiveNormalSong,
  // paid with charisma.
  if (category == Limited) category = Normal;
  auto found = std::ranges::find_if(kinds, [=](auto& row) { return row.event == event && row.category == category; });
  // The table is static, so the pointer stays valid and the caller must not free it.
  return found == std::end(kinds) ? nullptr : &found->kind;
}

ConsumeResourceType EventLiveKind::ResourceOf(OpenEventType event, ChartCategory category) {
  auto kind = Find(event, category);
  return kind ? kind->Resource : ConsumeResourceType::Charisma;
}

// Of the four Galamedley rows only the event song passes, though all carry the same item. Rows
// without a BoostItem give true as well, so BoostItem has to be tested separately.
bool EventLiveKind::IsUsableItemBoost() const {
  using enum LiveSituation;
  return Situation != GalamedleyNormalSong && Situation != GalamedleyMedley && Situation != GalamedleyGuerrilla;
}
