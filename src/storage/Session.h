#pragma once
// What one screen tells a later one while the game runs, where no load parameter carries it:
//
//   Session::Set(SessionKey::CoopLiveMemberCount, 4);
//   int members = Session::GetValue<int>(SessionKey::CoopLiveMemberCount);
//
// Nothing of it is on the disk, and all is forgotten on the way to the title.
#include "engine/core/Enumeration.h"
#include <any>
#include <string>
#include <type_traits>
#include <unordered_map>

ENUMERATION(SessionKey, int32_t, LiveStageChart, LiveStageGuest, IsShownFriendRequest, SelectUnit, LiveStagePointName, LiveStagePlaceId,
  LiveStageLegacy, ParadeMatchCommonData, DisableMypageButton, ForcePopup, ConditionalGacha, AuraCharacterSelectFilter, PresentBoxStatus,
  JackBossDifficulty, JackMapPosition, AutoPlayScenarioId, RaidOpenRareArea, RaidBossSort, DressShopSort, FriendSort,
  EventRewardRankingSceneStatus, LastAutoLiveCountReferenceDay, StampUrl, StampRoomName, CoopLiveMemberCount, MedleySelectSongs,
  QstliveMainDifficulty, QstliveMasterDifficulty, QstliveCategory, EpisodeTopCategory, CoopLiveGhostCount, AdvBookMarkModel, Filter, Sort,
  LiveResourceInfo, TutorialBackgroundDownloadConfirm, DebugDownloadResourceDevelop, MedleyBoostConsumeNum, PreviousTransitionEventId)

namespace Session {

// A SessionKey, alone or with a sub-key.
struct Key {
  Key(SessionKey key) : text(Engine::NameOf(key)) {}
  Key(SessionKey key, std::string_view subKey) : Key(key) {
    if (!subKey.empty()) text.append("_").append(subKey);
  }
  template<class T>
    requires std::is_integral_v<T>
  Key(SessionKey key, T subKey) : Key(key, std::to_string(subKey)) {}
  std::string text;
};

inline std::unordered_map<std::string, std::any>& Values() {
  static std::unordered_map<std::string, std::any> values;
  return values;
}

template<class T> void Set(const Key& key, T value) {
  if constexpr (std::is_convertible_v<T, std::string_view>) Values()[key.text] = std::string(value);
  else Values()[key.text] = std::move(value);
}

// Throws std::bad_any_cast when the value has another type. `isDelete`: it is read only once.
template<class T> T GetValue(const Key& key, T defaultValue = {}, bool isDelete = false) {
  auto found = Values().find(key.text);
  if (found == Values().end()) return defaultValue;
  T value = std::any_cast<const T&>(found->second);
  if (isDelete) Values().erase(found);
  return value;
}

inline bool HasKey(const Key& key) { return Values().contains(key.text); }
inline void Delete(const Key& key) { Values().erase(key.text); }
inline void Clear() { Values().clear(); }

}
