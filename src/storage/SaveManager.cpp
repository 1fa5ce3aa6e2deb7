/*
 * Keeps typed values by key in a Preferences store, enciphered and in Base64, with a cache of the
 * plain values in front of it. The typed getters and setters all end in Get and Set, which keep
 * cache and store in step; Save or SaveAside then writes the store out. Further down,
 * PreferenceKeyModel moves values from an older key to a new one, and ExpireDataManager keeps a
 * list of keys with their end times as JSON under a key of the same store.
 */
#include "SaveManager.h"
#include "ExpirableKeys.h"
#include "foundation/Hooks.h"
#include "Hooks.h"
#include "crypt/Manager.h"
#include "engine/core/Log.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Preferences.h"
#include "engine/json/Json.h"
#include "foundation/text/StringExtension.h"
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <variant>

using namespace Engine;
using Orrery::Crypt::EncVersion;

namespace SaveManager {

using Value = std::variant<int32_t, int64_t, float, std::string>;

static std::unordered_map<std::string, Value>& Cache() {
  static std::unordered_map<std::string, Value> cache;
  return cache;
}
static std::unique_ptr<Preferences>& StoreSlot() {
  static std::unique_ptr<Preferences> store;
  return store;
}
static Preferences& Store() {
  // Without an earlier Open the values live in memory only. Open replaces store and cache, so
  // whatever was set before it is gone.
  if (!StoreSlot()) Open("");
  return *StoreSlot();
}

static std::string openPath;
static bool isSaved = true;

void Open(const std::string& path) {
  Cache().clear();
  // ReadAgain passes openPath itself as the path, so this assignment may be one of the string to
  // itself, which std::string allows.
  StoreSlot() = std::make_unique<Preferences>(openPath = path);
  isSaved = true;
}
const std::optional<FileError>& Problem() { return Store().Problem(); }
void ReadAgain() { Open(openPath); }
void StartAnew() { Store().StartAnew(); }

template<class T> static std::optional<T> Decipher(const std::string& stored) {
  auto cipher = FromBase64(stored);
  auto plain = cipher ? Orrery::Crypt::Manager::Decrypt(*cipher, false, EncVersion::Ver1) : std::nullopt;
  if (!plain) return std::nullopt;
  if constexpr (std::is_same_v<T, std::string>) return std::string(AsText(*plain));
  else {
    ByteReader reader(*plain);
    // A long that was small when it was written may be stored as an int.
    T value = std::is_same_v<T, int64_t> && plain->size() == sizeof(int32_t) ? static_cast<T>(reader.Read<int32_t>()) : reader.Read<T>();
    // Too few bytes for the type make the reader fail, and Get then falls back to the default.
    return reader.Failed() ? std::nullopt : std::optional(value);
  }
}

template<class T> static T Get(const Key& key, T defaultValue) {
  auto known = Cache().find(key.text);
  // A cached value of another type does not answer the read. After SaveData has stored a small id
  // with SetInt, GetLong finds an int32_t here, goes on to the store, widens the four bytes and
  // caches them as a long.
  if (known != Cache().end())
    if (auto value = std::get_if<T>(&known->second)) return *value;
  auto stored = Store().Get(key.text);
  auto value = stored.empty() ? std::nullopt : Decipher<T>(stored);
  T result = value ? std::move(*value) : std::move(defaultValue);
  // The default is cached also when the stored text could not be deciphered; the store itself
  // keeps that text until the key is written or deleted.
  Cache()[key.text] = result;
  return result;
}

template<class T> static void Set(const Key& key, const T& value) {
  Cache()[key.text] = value;
  std::optional<Bytes> cipher;
  if constexpr (std::is_same_v<T, std::string>) cipher = Orrery::Crypt::Manager::Encrypt(std::string_view(value), false, EncVersion::Ver1);
  else cipher = Orrery::Crypt::Manager::Encrypt(value, false, EncVersion::Ver1);
  Store().Set(key.text, ToBase64(cipher.value()));
}

int32_t GetInt(const Key& key, int32_t defaultValue) { return Get<int32_t>(key, defaultValue); }
int64_t GetLong(const Key& key, int64_t defaultValue) { return Get<int64_t>(key, defaultValue); }
float GetFloat(const Key& key, float defaultValue) { return Get<float>(key, defaultValue); }
// Only 1 is true; a stored 2 reads as false. Since a bool is kept as an int, both share one cache
// entry.
bool GetBool(const Key& key, bool defaultValue) { return GetInt(key, defaultValue) == 1; }
std::string GetString(const Key& key, std::string_view defaultValue) { return Get<std::string>(key, std::string(defaultValue)); }
void SetInt(const Key& key, int32_t value) { Set(key, value); }
void SetLong(const Key& key, int64_t value) { Set(key, value); }
void SetFloat(const Key& key, float value) { Set(key, value); }
void SetBool(const Key& key, bool value) { SetInt(key, value); }
void SetString(const Key& key, std::string_view value) { Set(key, std::string(value)); }

template<class T> static std::vector<T> GetArray(const Key& key, std::vector<T> defaultArray, std::optional<T> (*read)(std::string_view)) {
  std::vector<T> values;
  for (auto& part : StringExtension::Split(GetString(key, ""), ",")) {
    auto value = read(part);
    // One unreadable part discards the whole list: "1,x,3" gives the default, not 1 and 3.
    if (!value) return defaultArray;
    values.push_back(*value);
  }
  return values;
}

template<class T> static void SetArray(const Key& key, const std::vector<T>& values) {
  std::string text;
  for (auto value : values) {
    // A number never gives an empty text, so text is empty only before the first one: 3, -1, 20
    // becomes "3,-1,20".
    if (!text.empty()) text += ',';
    text += std::to_string(value);
  }
  SetString(key, text);
}

std::vector<int32_t> GetIntArray(const Key& key, std::vector<int32_t> defaultArray) {
  return GetArray(key, std::move(defaultArray), StringExtension::ToInt);
}
std::vector<int64_t> GetLongArray(const Key& key, std::vector<int64_t> defaultArray) {
  return GetArray(key, std::move(defaultArray), StringExtension::ToLong);
}
void SetIntArray(const Key& key, const std::vector<int32_t>& values) { SetArray(key, values); }
void SetLongArray(const Key& key, const std::vector<int64_t>& values) { SetArray(key, values); }

// Asks the store, not the cache, so a key whose default was merely cached by a read still counts
// as absent.
bool HasKey(const Key& key) { return Store().Has(key.text); }
void DeleteKey(const Key& key) {
  // Without this the cache would go on answering with the deleted value.
  Cache().erase(key.text);
  Store().Delete(key.text);
}
// Loses no changes, even unsaved ones, because Set has put them into the store as well.
void ClearCache() { Cache().clear(); }
static void TellNotSaved(const FileError& error) {
  LogError("{}: {}", notSaved, error.what());
  // Only the first failure in a row reaches onNotSaved, as exchange returns true just once until a
  // save succeeds; the log gets each failure.
  if (std::exchange(isSaved, false) && onNotSaved) onNotSaved(error);
}
// A FileError ends here, so callers do not learn from this call whether the write succeeded.
void Save() {
  try {
    Store().Save();
    isSaved = true;
  } catch (const FileError& error) { TellNotSaved(error); }
}
// Has to catch the FileError itself: SaveAside does not await the task, so no caller is there to
// receive it.
static Task<> SaveAsync() {
  try {
    co_await Store().SaveAsync();
    isSaved = true;
  } catch (const FileError& error) { TellNotSaved(error); }
}
void SaveAside() { Forget(SaveAsync()); }

void ClearForNewData(const std::function<void()>& fill) {
  Store().DeleteAll();
  // Must come before the default options are set, or the old account's cached values would still
  // be read. Both revisions read as 0 afterwards unless fill sets them.
  ClearCache();
  if (Hooks::defaultOptions) SetString(SaveKey::option, Hooks::defaultOptions());
  if (fill) fill();
  Save();
}

static Key HelpKey(int32_t titleId, int32_t subId) {
  // Title 12 with sub-id 0 gives "CheckedHelpForcePopup120".
  return {SaveKey::CheckedHelpForcePopup, std::to_string(titleId) + std::to_string(subId)};
}
// True means not yet seen, which is why an absent key reads as true.
bool GetHelpPopupFirstViewKey(int32_t titleId, int32_t subId) { return GetBool(HelpKey(titleId, subId), true); }
void SetHelpPopupFirstViewKey(int32_t titleId, int32_t subId, bool flag) { SetBool(HelpKey(titleId, subId), flag); }

}

namespace OvoSystem::SaveData {

PreferenceKeyModel::PreferenceKeyModel(SaveKey mainKey, std::string_view subKey, std::string_view oldSubKey) {
  auto start = std::string(NameOf(mainKey)) + "_";
  saveKey = start + std::string(subKey);
  // A blank old sub-key leaves oldSaveKey empty, and that switches the move off. With Filter as
  // main key and "a" as sub-key, saveKey is "Filter_a".
  if (!StringExtension::IsNullOrWhiteSpace(oldSubKey)) oldSaveKey = start + std::string(oldSubKey);
}

std::string PreferenceKeyModel::GetString() {
  if (!IsExistsOldSaveData()) return SaveManager::GetString(saveKey, "");
  auto value = SaveManager::GetString(oldSaveKey, "");
  // Deleting comes before saving, so the value survives even if both sub-keys are the same. A
  // value under the old key replaces one already under the new key, and the move reaches the disk
  // only with the next Save.
  SaveManager::DeleteKey(oldSaveKey);
  SaveString(value);
  return value;
}

int32_t PreferenceKeyModel::GetInt() {
  if (!IsExistsOldSaveData()) return SaveManager::GetInt(saveKey, 0);
  auto value = SaveManager::GetInt(oldSaveKey, 0);
  SaveManager::DeleteKey(oldSaveKey);
  SaveInt(value);
  return value;
}

}

namespace ExpireDataManager {

static std::optional<DeleteTargetJsonModel> Load() {
  auto text = SaveManager::GetString(SaveKey::ExpirableSaveData, "");
  return text.empty() ? std::nullopt : Json::Parse<DeleteTargetJsonModel>(text);
}

static void Store(const DeleteTargetJsonModel& list) {
  SaveManager::SetString(SaveKey::ExpirableSaveData, Json::Stringify(list, {.unicodeEscapes = true}));
  SaveManager::Save();
}

void Register(std::vector<ExpirableDataJsonModel> keys) {
  auto list = Load().value_or(DeleteTargetJsonModel{});
  std::unordered_set<std::string> known;
  for (auto& entry : list.ExpirableDatas) known.insert(entry.Key);
  // Drops keys that are listed already and repeats within the new ones. A known key thus keeps its
  // first end time; registering it again does not prolong it.
  std::erase_if(keys, [&](auto& entry) { return !known.insert(entry.Key).second; });
  // Nothing is saved on this way out, so a new value that was set for a known key waits for
  // another Save.
  if (keys.empty()) return;
  for (auto& entry : keys) list.Append(std::move(entry));
  Store(list);
}
void Detail::Register(const std::string& key, int64_t expirationTime) {
  ExpireDataManager::Register({{.Key = key, .ExpirationTime = expirationTime}});
}

void DeleteExpiredData(int64_t now) {
  auto list = Load();
  if (!list) return;
  // The values go before their entries, as the entries name them. Both steps must use the same
  // comparison: with an end time of 1000 a value stays at 1000 and goes at 1001.
  for (auto& entry : list->ExpirableDatas)
    if (entry.ExpirationTime < now) SaveManager::DeleteKey(entry.Key);
  list->DeleteExpiredData(now);
  Store(*list);
}

}

AT_START {
  Hooks::clearCache[GameCache::Settings] = SaveManager::ClearCache;
  Hooks::isHelpUnseen = [](HelpPopupId help) { return SaveManager::GetHelpPopupFirstViewKey(static_cast<int32_t>(help), 0); };
  Hooks::markHelpSeen = [](HelpPopupId help) {
    // False marks the help as seen. It is saved at once, and the sub-id 0 must match the one in
    // isHelpUnseen.
    SaveManager::SetHelpPopupFirstViewKey(static_cast<int32_t>(help), 0, false);
    SaveManager::Save();
  };
}
