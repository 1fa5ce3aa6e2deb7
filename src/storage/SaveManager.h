#pragma once
// What the game remembers on this device between runs: values by key, enciphered, in one file that only its user can
// read. Reads never fail: what is absent or unreadable reads as the default. Save() brings changes to the disk.
#include "SaveKey.h"
#include "engine/core/Record.h"
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace Engine {
struct FileError;
}

namespace SaveManager {

// A SaveKey, or a text made of one and a suffix.
class Key {
public:
  Key(SaveKey key) : text(Engine::NameOf(key)) {}
  Key(std::string text) : text(std::move(text)) {}
  Key(std::string_view text) : text(text) {}
  Key(const char* text) : text(text) {}
  template<class Suffix> Key(SaveKey key, Suffix suffix) : Key(key) {
    if constexpr (std::is_arithmetic_v<Suffix>) text += std::to_string(suffix);
    else text += suffix;
  }
  std::string text;
};

void Open(const std::string& path);             // empty: in memory only, for tests
// What is stored there cannot be read. Until the player has chosen between these two, all reads as absent and nothing is written.
const std::optional<Engine::FileError>& Problem();
void ReadAgain();
void StartAnew();                               // what could not be read is kept aside

// The default of the first read of an absent key is kept until the key is written.
int32_t GetInt(const Key& key, int32_t defaultValue);
int64_t GetLong(const Key& key, int64_t defaultValue);
float GetFloat(const Key& key, float defaultValue);
bool GetBool(const Key& key, bool defaultValue);
std::string GetString(const Key& key, std::string_view defaultValue);
std::vector<int32_t> GetIntArray(const Key& key, std::vector<int32_t> defaultArray = {});
std::vector<int64_t> GetLongArray(const Key& key, std::vector<int64_t> defaultArray = {});

void SetInt(const Key& key, int32_t value);
void SetLong(const Key& key, int64_t value);
void SetFloat(const Key& key, float value);
void SetBool(const Key& key, bool value);
void SetString(const Key& key, std::string_view value);
void SetIntArray(const Key& key, const std::vector<int32_t>& values);
void SetLongArray(const Key& key, const std::vector<int64_t>& values);

inline void SetValue(const Key& key, bool value) { SetBool(key, value); }
inline void SetValue(const Key& key, int32_t value) { SetInt(key, value); }
inline void SetValue(const Key& key, int64_t value) { SetLong(key, value); }
inline void SetValue(const Key& key, float value) { SetFloat(key, value); }
inline void SetValue(const Key& key, std::string_view value) { SetString(key, value); }
inline void SetValue(const Key& key, const char* value) { SetString(key, value); }
inline void SetValue(const Key& key, const std::vector<int32_t>& values) {
  if (!values.empty()) SetIntArray(key, values);
}

bool HasKey(const Key& key);
void DeleteKey(const Key& key);
void ClearCache();
void Save();                                    // what cannot be written now is written with the next one that can
void SaveAside();                               // the same while the game goes on: for what is kept again and again
inline constexpr std::string_view notSaved = "the settings are not saved";         // what the log then says
inline std::function<void(const Engine::FileError&)> onNotSaved;         // told once, until it works again

// For a new game or another account: everything goes, and the default options are stored. One Save holds it all:
// `fill` may add what the new account needs before that.
void ClearForNewData(const std::function<void()>& fill = {});

bool GetHelpPopupFirstViewKey(int32_t titleId, int32_t subId);
void SetHelpPopupFirstViewKey(int32_t titleId, int32_t subId, bool flag);

}

namespace OvoSystem::SaveData {

// A key with a sub-key. A value still kept under an older sub-key moves here when it is first read.
class PreferenceKeyModel {
public:
  PreferenceKeyModel(SaveKey mainKey, std::string_view subKey, std::string_view oldSubKey);
  std::string GetString();
  void SaveString(std::string_view value) { SaveManager::SetString(saveKey, value); }
  int32_t GetInt();
  void SaveInt(int32_t value) { SaveManager::SetInt(saveKey, value); }
  bool IsExistsOldSaveData() const { return !oldSaveKey.empty() && SaveManager::HasKey(oldSaveKey); }

private:
  std::string saveKey, oldSaveKey;
};

}

struct ExpirableDataJsonModel {
  RECORD(ExpirableDataJsonModel, Engine::NoBase)
  FIELD(Key, std::string);
  FIELD(ExpirationTime, int64_t) = 0;           // Unix seconds
  RECORD_END
};

struct DeleteTargetJsonModel {
  RECORD(DeleteTargetJsonModel, Engine::NoBase)
  FIELD(ExpirableDatas, std::vector<ExpirableDataJsonModel>);
  RECORD_END
  void Append(ExpirableDataJsonModel entry) { ExpirableDatas.push_back(std::move(entry)); }
  void DeleteExpiredData(int64_t now) {
    std::erase_if(ExpirableDatas, [now](auto& entry) { return entry.ExpirationTime < now; });
  }
};

// Values that go at a given time.
namespace ExpireDataManager {
namespace Detail {
void Register(const std::string& key, int64_t expirationTime);
}
template<class T> void SaveDataAndRegisterKeyIfDontExist(const SaveManager::Key& key, const T& value, int64_t expirationTime) {
  SaveManager::SetValue(key, value);
  Detail::Register(key.text, expirationTime);
}
void DeleteExpiredData(int64_t now);            // by the game clock
}
