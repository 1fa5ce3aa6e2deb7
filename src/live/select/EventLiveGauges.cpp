/*
 * Picks the gauges and counters that stand beside a song, from the running event and the category
 * of the chart. Initialize keeps the event and has to come before Show, which reads it on each
 * call. Show looks up the song in EventLiveKind, lets ShowCost put one of three payment views on,
 * and then decides whether points or an item are left for the other counter. RecoverAsync later
 * goes by the view that ShowCost left active.
 */
#include "EventLiveGauges.h"
#include "EventLiveKind.h"
#include "foundation/text/Format.h"
#include "live/stage/ConsumeResource.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/resources/ResourceManager.h"

void LivePointCounter::Show(int64_t count) {
  ResourceManager::Instance().LoadTexture(*icon, ConsumeResourceTypeExtension::GetIconFileName(ConsumeResourceType::LivePoint));
  num->SetText(Format("{0:#,0}", count));
  shop->Host().SetActive(false);
}
void LivePointCounter::Show(ItemID item, bool leadsToShop) {
  if (auto master = ItemMaster::GetByPK(static_cast<int32_t>(item)))
    ResourceManager::Instance().LoadTexture(*icon, master->GetSmallIconFileName());
  num->SetText(Format("{0:#,0}", Player::Instance().GetItemNum(item)));
  // Hidden again on each call, since the same counter may have led to the shop the last time.
  shop->Host().SetActive(false);
  if (leadsToShop) shop->SetItem(item);
}

void LiveCostGauge::ShowCost(ConsumeResourceType resource, OpenEventType event, int64_t livePoints) {
  bool isCharisma = resource == ConsumeResourceType::Charisma, isLivePoint = resource == ConsumeResourceType::LivePoint;
  charismaGauge->Host().SetActive(isCharisma);
  // Whatever is neither charisma nor live points falls to this gauge: TryPoint, MelodicEnergy and
  // EpRecorder all land here.
  eventCpGauge->Host().SetActive(!isCharisma && !isLivePoint);
  livePointCounter->Host().SetActive(isLivePoint);
  if (isCharisma) charismaGauge->Initialize();
  else if (isLivePoint) livePointCounter->Show(livePoints);
  else eventCpGauge->Initialize(event);
}
Task<bool> LiveCostGauge::RecoverAsync() {
  if (eventCpGauge->Host().IsActiveSelf()) return eventCpGauge->ShowRecoveryItemSelectPopupAsync();
  return RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([gauge = charismaGauge] {
    if (gauge) gauge->Initialize();
  });
}

void EventLiveGauges::Initialize(Event newEvent) {
  event = std::move(newEvent);
  galaGauge->Initialize(event ? event->EventType : OpenEventType::None, event ? event->SynchroInfo : std::nullopt);
}

// At a gala live both its stamina and its points are told, whichever of them pays for the song.
void EventLiveGauges::Show(ChartCategory category) {
  using enum ConsumeResourceType;
  auto type = event ? event->EventType : OpenEventType::None;
  auto kind = EventLiveKind::Find(type, category);
  bool isGalalive = kind && type == OpenEventType::Galalive;
  // A GalaliveNewSong costs live points, yet its payment view is held at TryPoint; its points then
  // go to otherCounter below.
  auto paid = isGalalive ? TryPoint : EventLiveKind::ResourceOf(type, category);
  int64_t livePoints = event && event->MacaronInfo ? event->MacaronInfo->current : 0;
  ShowCost(paid, type, livePoints);

  bool isItsOwn = kind && category != ChartCategory::Normal && category != ChartCategory::Limited;
  // Without an event the type is None, which has no row, so kind is null and event is not
  // dereferenced. Points go before the item: a GalamedleyEventSong is paid with live points, so
  // hasPoints is false and its boost item is shown.
  bool hasPoints = isItsOwn && event->MacaronInfo && paid != LivePoint, hasItem = isItsOwn && !hasPoints && kind->BoostItem;
  otherCounter->Host().SetActive(hasPoints || hasItem);
  if (hasPoints) otherCounter->Show(livePoints);
  if (hasItem) otherCounter->Show(*kind->BoostItem, true);
  galaGauge->Show(category);
}

DEFINE_COMPONENT(LivePointCounter)
DEFINE_COMPONENT(LiveCostGauge)
DEFINE_COMPONENT(EventLiveGauges)
