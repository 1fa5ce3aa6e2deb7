#pragma once
// The game's fixed data. A table is a record with a field for each column:
//
//   struct SongMaster : MasterBase<SongMaster> {
//     RECORD(SongMaster, Engine::NoBase)
//     FIELD(Id, int32_t) = 0;
//     FIELD(MusicName, std::string);
//     RECORD_END
//     static constexpr auto PrimaryKey = &SongMaster::Id;       // for GetByPK
//   };
//
// It is read on first use; a table that is missing or damaged is empty. Pointers to rows stay good until the tables
// have been emptied twice: do not keep them across a return to the title.
#include "SqlParser.h"
#include <algorithm>
#include <functional>
#include <memory>
#include <span>

namespace MasterCache {

void Clear();
int Generation();                               // counts the emptyings

// The deciphered dump of a table; none when it is missing or damaged.
std::optional<Engine::Bytes> LoadDump(const std::string& fileName);
std::shared_ptr<void>& Slot(const std::string& fileName);
void Provide(const std::string& fileName, std::shared_ptr<void> rows);
void OnUnreadable(const std::string& fileName, const char* reason);   // the next request brings a new download

template<class T> const std::vector<T>& Get(const std::string& fileName) {
  auto& slot = Slot(fileName);
  if (!slot) {
    auto rows = std::make_shared<std::vector<T>>();
    slot = rows;
    try {
      if (auto dump = LoadDump(fileName)) *rows = SqlParser<T>::Parse(*dump);
      else OnUnreadable(fileName, "missing or damaged");
    } catch (const SqlParseError& error) { OnUnreadable(fileName, error.what()); }
  }
  return *static_cast<const std::vector<T>*>(slot.get());
}

}

// Where the rows with a value stand when they are sorted by it. Knows no table's type: compiled once, not for each of them
// wherever one is looked up.
class MasterIndex {
public:
  bool IsOld() const { return generation != MasterCache::Generation(); }
  // From `count` rows of `size` bytes each; those of one value keep their order.
  void Build(const void* rows, size_t count, size_t size, int64_t (*valueOf)(const void* row));
  std::span<const void* const> Find(int64_t value) const;

private:
  std::vector<int64_t> values;                                        // sorted
  std::vector<const void*> sorted;                                    // the row of each
  int generation = -1;
};

std::string MasterFileName(std::string_view className);   // "SongMaster" → the enciphered name of m_song.sql

template<class T> class MasterBase {
public:
  static const std::string& fileName() {
    static const std::string name = MasterFileName(Engine::FieldAccess::Name<T>());
    return name;
  }
  static bool FileExists();

  static const std::vector<T>& Load() {
    static int generation = -1;
    static const std::vector<T>* rows = nullptr;
    if (generation != MasterCache::Generation()) {
      rows = &MasterCache::Get<T>(fileName());
      generation = MasterCache::Generation();
    }
    return *rows;
  }
  // For tests and the world builder: these rows, until the cache is emptied.
  static void Provide(std::vector<T> rows) { MasterCache::Provide(fileName(), std::make_shared<std::vector<T>>(std::move(rows))); }

  static int32_t Count() { return static_cast<int32_t>(Load().size()); }
  template<class Condition> static int32_t Count(Condition condition) {
    return static_cast<int32_t>(std::ranges::count_if(Load(), condition));
  }
  template<class Condition> static const T* Find(Condition condition) {
    auto& rows = Load();
    auto found = std::ranges::find_if(rows, condition);
    return found == rows.end() ? nullptr : &*found;
  }
  template<class Condition> static std::vector<const T*> FindAll(Condition condition) {
    std::vector<const T*> found;
    for (auto& row : Load())
      if (condition(row)) found.push_back(&row);
    return found;
  }

  // Here, not in the tables: a template is compiled only where it is called, not wherever a table's header is read.
  static const T* GetByPK(int64_t key) { return FindBy<T::PrimaryKey>(key); }
  // The same by the value of one field, through an index: for what is looked up again and again.
  template<auto Member> static const T* FindBy(int64_t value) {
    auto rows = AllBy<Member>(value);
    return rows.empty() ? nullptr : rows.front();
  }
  template<auto Member> static std::span<const T* const> AllBy(int64_t value) {
    static MasterIndex index;
    auto& rows = Load();
    if (index.IsOld())
      index.Build(
        rows.data(), rows.size(), sizeof(T), [](const void* row) { return static_cast<int64_t>(static_cast<const T*>(row)->*Member); });
    auto found = index.Find(value);
    return {reinterpret_cast<const T* const*>(found.data()), found.size()};
  }
};

bool MasterFileExists(const std::string& fileName);
template<class T> bool MasterBase<T>::FileExists() { return MasterFileExists(fileName()); }
