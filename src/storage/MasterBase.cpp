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
#include <numeric>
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
static int generation = 0;

int MasterCache::Generation() { return generation; }
std::shared_ptr<void>& MasterCache::Slot(const std::string& fileName) { return Current()[fileName]; }

void MasterCache::Clear() {
  Previous() = std::exchange(Current(), {});
  ++generation;
}

void MasterCache::Provide(const std::string& fileName, std::shared_ptr<void> rows) {
  Previous()[fileName] = std::exchange(Slot(fileName), std::move(rows));
  ++generation;
}

std::optional<Engine::Bytes> MasterCache::LoadDump(const std::string& fileName) {
  if (!LocalPath::IsInitialized()) return std::nullopt;
  try {
    return OvoSystem::Resource::Loader::LoadMasterAsBytes(fileName);
  } catch (const Engine::FileError&) {
    Current().erase(fileName);                   // nobody knows what is in it: not empty, but read the next time
    throw;
  }
}

void MasterCache::OnUnreadable(const std::string& fileName, const char* reason) {
  using Orrery::Crypt::EncVersion;
  if (Revision::Instance().Master() == 0 && !MasterFileExists(fileName)) return;      // the first download is still to come
  Engine::LogWarning("master table {}: {}", Orrery::Crypt::Manager::ConvertFileName(fileName, EncVersion::Ver2, EncVersion::NoEnc), reason);
  Revision::Instance().SetMaster(0);
  SaveManager::Save();
}

std::vector<uint32_t> MasterIndex::Sort(std::vector<int64_t> valuesOfRows) {
  std::vector<uint32_t> order(valuesOfRows.size());
  std::iota(order.begin(), order.end(), 0u);
  std::ranges::sort(order, {}, [&](uint32_t row) { return std::pair(valuesOfRows[row], row); });      // equal ones as they came
  values = std::move(valuesOfRows);
  std::ranges::sort(values);
  generation = MasterCache::Generation();
  return order;
}

std::pair<size_t, size_t> MasterIndex::Find(int64_t value) const {
  auto found = std::ranges::equal_range(values, value);
  return {static_cast<size_t>(found.begin() - values.begin()), static_cast<size_t>(found.end() - values.begin())};
}

std::string MasterFileName(std::string_view className) {
  std::string name(className);
  for (size_t at = 0; (at = name.find("Master", at)) != name.npos;) name.erase(at, 6);
  return Orrery::Crypt::Manager::ConvertToNewEncFileName("m" + StringExtension::CamelToSnake(name) + ".sql");
}

bool MasterFileExists(const std::string& fileName) {
  return LocalPath::IsInitialized() && LocalPath::Instance().MasterFileExists(fileName);
}

AT_START { Hooks::clearCache[GameCache::Masters] = MasterCache::Clear; }
