/*
 * Holds the tables that have been read, by file name, and the sorted indexes over their rows.
 * Clearing does not free the tables at once but moves them to a second store, whose former content
 * goes. A rising generation number tells the typed lookups and the indexes that their pointers are
 * old. Unreadable tables set the master revision back to 0.
 */
#include "MasterBase.h"
#include "foundation/Hooks.h"
#include "LocalPath.h"
#include "Revision.h"
#include "SaveManager.h"
#include "crypt/Manager.h"
#include "resources/Loader.h"
#include "engine/core/Log.h"
#include "foundation/text/StringExtension.h"
#include "engine/files/Files.h"
#include <tuple>
#include <unordered_map>

using OvoSystem::Resource::LocalPath;
using OvoSystem::Resource::Revision;
using Tables = std::unordered_map<std::string, std::shared_ptr<void>>;

static Tables& Current() {
  static Tables tables;
  return tables;
}
// whoever still holds a row of these is safe
static Tables& Previous() {
  static Tables tables;
  return tables;
}
// Load and MasterIndex begin with -1, so their first use counts as old and fetches the rows.
static int generation = 0;

int MasterCache::Generation() { return generation; }
// Makes an empty slot for an unknown name, which the caller then fills.
std::shared_ptr<void>& MasterCache::Slot(const std::string& fileName) { return Current()[fileName]; }

void MasterCache::Clear() {
  Previous() = std::exchange(Current(), {});
  ++generation;
}

void MasterCache::Provide(const std::string& fileName, std::shared_ptr<void> rows) {
  // The replaced rows are kept for those who still point to them; the other tables stay where they
  // are.
  Previous()[fileName] = std::exchange(Slot(fileName), std::move(rows));
  ++generation;
}

std::optional<Engine::Bytes> MasterCache::LoadDump(const std::string& fileName) {
  if (!LocalPath::IsInitialized()) return std::nullopt;
  try {
    return OvoSystem::Resource::Loader::LoadMasterAsBytes(fileName);
  } catch (const Engine::FileError&) {
    Current().erase(fileName);                   // nobody knows what is in it: not empty, but read the next time
    // Load has not noted the generation yet, so its next call tries again.
    throw;
  }
}

void MasterCache::OnUnreadable(const std::string& fileName, const char* reason) {
  using Orrery::Crypt::EncVersion;
  if (Revision::Instance().Master() == 0 && !MasterFileExists(fileName)) return;      // the first download is still to come
  Engine::LogWarning("master table {}: {}", Orrery::Crypt::Manager::ConvertFileName(fileName, EncVersion::Ver2, EncVersion::NoEnc), reason);
  // Saved at once, so that the wish for a new download outlives the game's run.
  Revision::Instance().SetMaster(0);
  SaveManager::Save();
}

void MasterIndex::Build(const void* rows, size_t count, size_t size, int64_t (*valueOf)(const void* row)) {
  std::vector<std::pair<int64_t, const void*>> order(count);
  for (size_t i = 0; i < count; ++i) {
    auto row = static_cast<const char*>(rows) + i * size;
    // The address is the second sort key. Rows lie one behind the other, so among equal values the
    // lower address is the earlier row.
    order[i] = {valueOf(row), row};
  }
  std::ranges::sort(order);                      // equal ones as they came
  values.resize(count);
  sorted.resize(count);
  for (size_t i = 0; i < count; ++i) std::tie(values[i], sorted[i]) = order[i];
  generation = MasterCache::Generation();
}

std::span<const void* const> MasterIndex::Find(int64_t value) const {
  auto found = std::ranges::equal_range(values, value);
  // Both lists have the same order, so a place in one fits the other: with values 3, 5, 5, 8 a
  // search for 5 gives the two rows from place 1. An unknown value gives an empty span.
  return std::span(sorted).subspan(found.begin() - values.begin(), found.size());
}

std::string MasterFileName(std::string_view className) {
  std::string name(className);
  // The search goes on from where "Master" was cut out, as the rest has moved up to there.
  for (size_t at = 0; (at = name.find("Master", at)) != name.npos;) name.erase(at, 6);
  return Orrery::Crypt::Manager::ConvertToNewEncFileName("m" + StringExtension::CamelToSnake(name) + ".sql");
}

bool MasterFileExists(const std::string& fileName) {
  return LocalPath::IsInitialized() && LocalPath::Instance().MasterFileExists(fileName);
}

// Registered at the start, so whoever clears the game's caches needs to know nothing of this one.
AT_START { Hooks::clearCache[GameCache::Masters] = MasterCache::Clear; }
