#pragma once
// What the server remembers of each player: one readable JSON file a player, one member a feature.
//
//   struct Options { RECORD(Options, Engine::NoBase) FIELD(json, std::string); RECORD_END };
//   player.Get<Options>().json = …;             // kept when the call ends
#include "engine/json/Json.h"
#include <functional>
#include <map>
#include <memory>
#include <set>

namespace Server {

class Player {
public:
  Player(int64_t id, Engine::Json document) : id(id), document(std::move(document)) {}
  const int64_t id;

  template<class T> T& Get() {
    auto& record = Engine::RecordOf<T>();
    auto& part = parts[record.name];
    if (!part.value) Load(part, record.name, Engine::TypeOf<T>(), std::make_shared<T>());
    part.used = true;
    auto& value = *static_cast<T*>(part.value.get());
    if (!part.undo) part.undo = [&value, before = value] { value = before; };
    return value;
  }
  // A call begins: Undo() brings back what the parts held now.
  void Begin() {
    for (auto& [name, part] : parts) part.undo = nullptr;
  }
  void Undo() {
    for (auto& [name, part] : parts)
      if (part.undo) part.undo();
  }
  // Takes over what the parts hold now. True when it differs from what is on the disk.
  bool Update();
  std::string Text() const;                    // with line breaks and indents

private:
  struct Part {
    std::shared_ptr<void> value;
    const Engine::TypeInfo* type = nullptr;
    bool used = false;
    std::function<void()> undo;
  };
  static void Load(Part& part, std::string_view name, const Engine::TypeInfo& type, std::shared_ptr<void> value, const Engine::Json& from);
  void Load(Part& part, std::string_view name, const Engine::TypeInfo& type, std::shared_ptr<void> value) {
    Load(part, name, type, std::move(value), document);
  }

  Engine::Json document;
  std::map<std::string_view, Part> parts;
};

// What every player has from the beginning.
struct Account {
  RECORD(Account, Engine::NoBase)
  FIELD(uuid, std::string);                    // the secret that signs the player's requests
  FIELD(isActive, bool) = false;
  FIELD(startsAnew, bool) = false;             // its next login begins a new game
  FIELD(name, std::string);
  FIELD(tutorialStep, int32_t) = 0;            // 0: over
  FIELD(transferPassword, std::string);        // only what proves it; empty: none is set
  RECORD_END

  void SetTransferPassword(std::string_view password);
  bool IsTransferPassword(std::string_view password) const;
};

class Players {
public:
  explicit Players(std::string directory);     // ends in "/"; empty: they live in memory only
  Player* Find(int64_t id);
  Player& Create(Engine::Json document = Engine::Json::Map{});
  void Delete(int64_t id);
  void Begin() {
    for (auto& [id, player] : players) player->Begin();
  }
  void Undo() {
    for (auto& [id, player] : players) player->Undo();
  }
  void Save();                                 // writes those that have changed; what fails is tried again the next time
  void Forget();                               // as after a restart: everything is read anew

private:
  std::string PathOf(int64_t id) const;
  std::string directory;
  std::map<int64_t, std::unique_ptr<Player>> players;
  std::map<int64_t, std::string> memory;       // instead of a directory
  std::set<int64_t> unsaved;
};

std::string Pretty(const Engine::Json& value);

}
