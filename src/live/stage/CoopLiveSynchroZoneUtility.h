#pragma once
// Where in a song the players of a co-op live fill the synchro gauge, and when its reward begins. Times are seconds of the
// music; a song without a row has neither.
#include "MusicMasters.h"

namespace CoopLiveSynchroZoneUtility {

inline bool IsWithinSynchroZone(float time, int32_t musicId) {
  auto zone = CoopliveSynchroZoneMaster::GetByPK(musicId);
  return zone && zone->ZoneStartTime <= time && time <= zone->ZoneEndTime;
}
inline bool HasStartedSynchroZone(float time, int32_t musicId) {
  auto zone = CoopliveSynchroZoneMaster::GetByPK(musicId);
  return zone && time >= zone->ZoneStartTime;
}
inline bool HasEndedSynchroZone(float time, int32_t musicId) {
  auto zone = CoopliveSynchroZoneMaster::GetByPK(musicId);
  return zone && time > zone->ZoneEndTime;
}
inline bool HasStartedMeteorsTime(float time, int32_t musicId) {
  auto zone = CoopliveSynchroZoneMaster::GetByPK(musicId);
  return zone && time >= zone->MeteorsTimeStartTime;
}
// How much of it is left.
inline float GetSynchroAvailableTime(float time, int32_t musicId) {
  auto zone = CoopliveSynchroZoneMaster::GetByPK(musicId);
  return zone ? zone->ZoneEndTime - time : 0;
}

}
