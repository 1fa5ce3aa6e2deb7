#pragma once
// What a song is during an event: which kind of live, what it is paid with, and which item raises its points.
#include "live/stage/LiveTypes.h"
#include "player/ItemMaster.h"
#include <optional>

struct EventLiveKind {
  LiveSituation Situation;
  ConsumeResourceType Resource;
  std::optional<ItemID> BoostItem;
  bool IsUsableItemBoost() const;               // else it is only shown
  // None: the event has nothing to do with such songs.
  static const EventLiveKind* Find(OpenEventType event, ChartCategory category);
  static ConsumeResourceType ResourceOf(OpenEventType event, ChartCategory category);          // of any song, also outside of events
  // An episode takes one recorder, whatever the song costs elsewhere.
  static int32_t PriceIn(ConsumeResourceType resource, int32_t price) { return resource == ConsumeResourceType::EpRecorder ? 1 : price; }
};
