#pragma once
// The game's fixed data. A table is a record with a field for each column:
//
//   struct SongMaster : MasterBase<SongMaster> {
//     RECORD(SongMaster, Engine::NoBase)
//     FIELD(Id, int32_t) = 0;
//     FIELD(MusicName, std::string);
//     RECORD_END
//     static const SongMaster* GetByPK(int32_t id) { return FindBy<&SongMaster::Id>(id); }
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
  // From the value of every row, the rows in their new order; those of one value keep theirs.
  std::vector<uint32_t> Sort(std::vector<int64_t> valuesOfRows);
  std::pair<size_t, size_t> Find(int64_t value) const;                // the first, and behind the last

private:
  std::vector<int64_t> values;                                        // sorted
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

  // The same by the value of one field, through an index: for what is looked up again and again.
  template<auto Member> static const T* FindBy(int64_t value) {
    auto rows = AllBy<Member>(value);
    return rows.empty() ? nullptr : rows.front();
  }
  template<auto Member> static std::span<const T* const> AllBy(int64_t value) {
    static MasterIndex index;
    static std::vector<const T*> sorted;
    auto& rows = Load();
    if (index.IsOld()) {
      std::vector<int64_t> values;
      for (auto& row : rows) values.push_back(static_cast<int64_t>(row.*Member));
      sorted.clear();
      for (auto at : index.Sort(std::move(values))) sorted.push_back(&rows[at]);
    }
    auto [from, to] = index.Find(value);
    return {sorted.data() + from, sorted.data() + to};
  }
};

bool MasterFileExists(const std::string& fileName);
template<class T> bool MasterBase<T>::FileExists() { return MasterFileExists(fileName()); }
