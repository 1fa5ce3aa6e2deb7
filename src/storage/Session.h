#pragma once
// What one screen tells a later one while the game runs, where no load parameter carries it:
//
//   Session::Set(SessionKey::CoopLiveMemberCount, 4);
//   int members = Session::GetValue(SessionKey::CoopLiveMemberCount);
//
// Nothing of it is on the disk, and all is forgotten on the way to the title.
#include <any>
#include <cstdint>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace Session {

// Where a value of type T is kept. A sub-key leads to one more: SessionKey::Sort["UserCard"].
template<class T> struct Key {
  std::string text;
  Key operator[](const std::string& subKey) const { return subKey.empty() ? *this : Key{text + "_" + subKey}; }
};

inline std::unordered_map<std::string, std::any>& Values() {
  static std::unordered_map<std::string, std::any> values;
  return values;
}

template<class T> void Set(const Key<T>& key, std::type_identity_t<T> value) { Values()[key.text] = std::move(value); }

template<class T> T GetValue(const Key<T>& key, std::type_identity_t<T> defaultValue = {}) {
  auto found = Values().find(key.text);
  return found == Values().end() ? defaultValue : std::any_cast<const T&>(found->second);
}

template<class T> bool HasKey(const Key<T>& key) { return Values().contains(key.text); }
template<class T> void Delete(const Key<T>& key) { Values().erase(key.text); }
// What is read only once.
template<class T> T Take(const Key<T>& key) {
  T value = GetValue(key);
  Delete(key);
  return value;
}
inline void Clear() { Values().clear(); }

}

struct DateTime;
struct LiveResourceInfoModel;
namespace Engine {
struct Vec3;
}
namespace NetworkModel {
struct Chart;
struct GuestProfileNetworkModel;
struct UserUnitNetworkModel;
}
namespace ovo {
struct ForcePopupInfoModel;
namespace Adv {
struct BookMarkData;
}
}

// Every key with the type of its value, which needs no more than a declaration above.
namespace SessionKey {
#define KEY(name, ...)                                                                                                                     \
  inline const Session::Key<__VA_ARGS__> name { #name }

// The next live: all of it through LiveChoice
KEY(LiveStageChart, NetworkModel::Chart);
KEY(LiveStageGuest, NetworkModel::GuestProfileNetworkModel);
KEY(SelectUnit, NetworkModel::UserUnitNetworkModel);
KEY(LiveStagePointName, std::string);
KEY(LiveStageLegacy, bool);
KEY(LiveResourceInfo, LiveResourceInfoModel);
KEY(MedleyBoostConsumeNum, int32_t);

// Around lives
KEY(MedleySelectSongs, std::vector<int32_t>);                    // picked, but not fixed yet
KEY(IsShownFriendRequest, bool);                                 // the guest has been offered as a friend
KEY(LastAutoLiveCountReferenceDay, DateTime);

// A room with others
KEY(CoopLiveMemberCount, int32_t);
KEY(CoopLiveGhostCount, int32_t);
KEY(StampUrl, std::string);
KEY(StampRoomName, std::string);
KEY(PreviousTransitionEventId, int32_t);

// Maps and battles
KEY(JackBossDifficulty, int32_t);
KEY(JackMapPosition, Engine::Vec3);
KEY(RaidOpenRareArea, bool);
KEY(DisableMypageButton, bool);

KEY(Sort, int32_t);                                              // of lists for which no setting keeps it, by their name
KEY(ForcePopup, std::vector<ovo::ForcePopupInfoModel>);
KEY(AutoPlayScenarioId, int32_t);                                // whose files are being fetched; it is played then
KEY(AdvBookMarkModel, ovo::Adv::BookMarkData);                   // of a story that has led to another screen
KEY(TutorialBackgroundDownloadConfirm, bool);

#undef KEY
}
