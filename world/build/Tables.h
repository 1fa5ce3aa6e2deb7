#pragma once
// The master tables of the world. Those that people write stand in world/tables/, one file each under the name of its
// record; the others are derived from the cast, the voices and the songs.
#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "storage/MasterBase.h"
#include "world/cast/Cast.h"
#include "engine/files/Table.h"
#include "engine/json/Json.h"

namespace World {

// Of the records that the game declares, whoever fills them.
std::set<std::string> NamesOfTables(const std::filesystem::path& gameSources);

class Tables {
public:
  explicit Tables(std::filesystem::path world) : world(std::move(world)), cast(LoadCast(this->world / "cast")) {}
  const std::filesystem::path world;
  const Cast cast;

  // world/tables/CardRarity.txt for CardRarityMaster.
  template<class Master> std::vector<Master> Read() const {
    auto name = std::string(Engine::RecordOf<Master>().name);
    return Engine::ReadGrid<Master>(world / "tables" / (name.substr(0, name.size() - 6) + ".txt"));
  }
  // From now on the game's own code finds these rows, as it does on a device.
  // Several may fill one table. Of a table whose rows are found one by one, no two have the same key.
  enum class Keys { Single, Shared };
  template<class Master> void Add(std::vector<Master> rows, Keys keys = Keys::Single) {
    auto plain = PlainName(Master::fileName());
    if (dumps.contains(plain)) rows.insert(rows.begin(), Master::Load().begin(), Master::Load().end());
    dumps[plain] = WriteSqlDump(rows, plain.substr(0, plain.size() - 4));
    CheckTexts(Engine::RecordOf<Master>(), Engine::TypeOf<std::vector<Master>>(), &rows);
    if constexpr (requires { Master::PrimaryKey; })
      if (keys == Keys::Single) {
        std::vector<int64_t> all;
        for (auto& row : rows) all.push_back(static_cast<int64_t>(row.*Master::PrimaryKey));
        CheckKeys(Engine::RecordOf<Master>(), std::move(all));
      }
    Master::Provide(std::move(rows));
  }
  template<class Master> void AddWritten(Keys keys = Keys::Single) { Add(Read<Master>(), keys); }

  // Tables that the game knows and that nothing here fills are shipped empty: a missing one would start a new download.
  std::vector<std::string> AddEmptyOnes();

  std::map<std::string, std::string> dumps;     // by plain file name: m_card.sql
  std::vector<std::string> faults;              // placeholders, texts that were forgotten, keys that come twice

private:
  static std::string PlainName(const std::string& fileName);
  void CheckTexts(const Engine::RecordInfo& record, const Engine::TypeInfo& listType, const void* rows);
  void CheckKeys(const Engine::RecordInfo& record, std::vector<int64_t> keys);
};

void AddAll(Tables& tables);
void AddIdols(Tables& tables);                  // characters, their colours, voices, levels, ornaments, dresses
void AddCards(Tables& tables);                  // cards, their skills, growth, potential, intimacy
void AddSongs(Tables& tables);                  // songs, their charts and who sings them
void AddPlayerTables(Tables& tables);           // items, honors, levels, constants
void AddEventTables(Tables& tables);            // card battles, raids, the media jack
void AddShops(Tables& tables);                  // missions, gachas, exchanges, the dress shop
void AddLoginBonuses(Tables& tables);

// Ids that lead nowhere, and files that the game would ask for in vain. `exists` is asked with the names the game uses.
std::vector<std::string> FindFaults(const Tables& tables, const std::function<bool(const std::string& fileName)>& exists);

// What a new player has: cards, units, items, money, letters.
Engine::Json MakeNewPlayer(const Tables& tables);
// Lines and banners of the home screen, for the server.
std::string MakeHomePlan(const Tables& tables);
std::string MakeSongPlan(const Tables& tables);
void BuildReplays(const Tables& tables, const std::filesystem::path& to);       // of the computer's players, by their ids

}
