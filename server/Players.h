#pragma once
// What the server remembers of each player: one readable JSON file a player, one member a feature.
//
//   struct Options { RECORD(Options, Engine::NoBase) FIELD(json, std::string); RECORD_END };
//   player.Get<Options>().json = …;             // kept when the call ends
#include "KeptText.h"
#include "engine/files/DirectoryLock.h"
#include "engine/json/Json.h"
#include <functional>
#include <map>
#include <memory>
#include <set>

namespace Server {

class Player {
public:
  Player(int64_t id, const Engine::Json& document);
  const int64_t id;

  template<class T> T& Get() {
    static_cast<void>(isAsked<T>);
    auto& record = Engine::RecordOf<T>();
    auto& part = parts[record.name];
    if (!part.value) Load(part, record.name, Engine::TypeOf<T>(), std::make_shared<T>());
    part.used = true;
    auto& value = *static_cast<T*>(part.value.get());
    if (!part.undo) part.undo = [&value, before = value] { value = before; };
    return value;
  }
  void Clear();                                // a player without anything
  // A call begins: Undo() brings back what the parts held now.
  void Begin();
  void Undo();
  // Takes over what the parts hold now. True when something has changed.
  bool Update();
  std::string Text() const;                    // readable; what has changed last stands at the end

private:
  // Every record that some feature asks for is known before the first player is read.
  static std::set<std::string>& AskedNames();
  static bool Ask(std::string_view record);
  template<class T> static inline const bool isAsked = Ask(Engine::FieldAccess::Name<T>());

  struct Part {
    std::shared_ptr<void> value;
    const Engine::TypeInfo* type = nullptr;
    std::string taken;                         // what it held at the last Update
    bool used = false;
    std::function<void()> undo;
  };
  struct Member {
    std::string name, text;
  };
  void Load(Part& part, std::string_view name, const Engine::TypeInfo& type, std::shared_ptr<void> value) const;

  std::vector<Member> members;
  std::map<std::string_view, Part> parts;
  bool isByHand = false;                       // somebody has written in the file
};

// What every player has from the beginning.
struct Account {
  RECORD(Account, Engine::NoBase)
  FIELD(uuid, std::string);                    // the secret that signs the player's requests
  FIELD(nextUuid, std::string);                // takes its place as soon as the device to which the player moves has logged in
  FIELD(leftUuids, std::vector<std::string>);  // of the devices before
  FIELD(isActive, bool) = false;
  FIELD(startsAnew, bool) = false;             // its next login begins a new game
  FIELD(hasMoved, bool) = false;               // here from another device
  FIELD(waitsSince, int64_t) = 0;              // made for another machine, which has not logged in yet
  FIELD(name, std::string);
  FIELD(tutorialStep, int32_t) = 0;            // 0: over
  FIELD(skipsTutorial, bool) = false;          // but for the download, which nobody can skip
  FIELD(transferPassword, std::string);        // only what proves it; empty: none is set
  RECORD_END

  void SetTransferPassword(std::string_view password);
  bool IsTransferPassword(std::string_view password) const;
};

class Players {
public:
  // The directory ends in "/", and belongs to one server at a time; empty: they live in memory only.
  Players(std::string directory, int64_t now);
  Player* Find(int64_t id);                    // none when there is no such player; a FileError when it cannot be read
  Player& Create(const Engine::Json& document = Engine::Json::Map{});
  void Begin();
  void Undo();
  bool HaveChanged();
  // Writes those that have changed; what this returns from is on the disk. After a FileError they are as they were before.
  void Save();
  void Forget();                               // as after a restart: everything is read anew

private:
  struct Kept {
    std::unique_ptr<Player> player;
    std::unique_ptr<KeptText> file;            // none: in memory
  };
  std::set<int64_t> Ids() const;               // of the directory
  std::unique_ptr<KeptText> FileOf(int64_t id) const;
  void Check(int64_t now) const;
  void BringBack(int64_t id);
  std::string directory;
  std::unique_ptr<Engine::DirectoryLock> lock;
  std::map<int64_t, Kept> players;
  std::map<int64_t, std::string> memory;       // instead of a directory
  std::set<int64_t> changed, created;
};

std::string Pretty(const Engine::Json& value);

}
