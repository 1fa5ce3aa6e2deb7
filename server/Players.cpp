#include "Players.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include <charconv>

namespace Server {

using namespace Engine;

static std::string MemberName(std::string_view record) {
  std::string name(record);
  if (!name.empty() && name[0] >= 'A' && name[0] <= 'Z') name[0] += 32;
  return name;
}

void Player::Load(Part& part, std::string_view name, const TypeInfo& type, std::shared_ptr<void> value, const Json& from) {
  // What cannot be read fails the call and stays on the disk as it is, to be mended by hand.
  if (auto& known = from[MemberName(name)]; !known.IsNull()) Json::Read(Json::Stringify(known), type, value.get());
  part.type = &type;
  part.value = std::move(value);
}

bool Player::Update() {
  bool changed = false;
  for (auto& [name, part] : parts) {
    if (!std::exchange(part.used, false)) continue;
    auto now = Json::ParseAny(Json::Write(*part.type, part.value.get(), false, true)).value();
    auto member = MemberName(name);
    if (document[member] == now) continue;
    document.Set(member, std::move(now));
    changed = true;
  }
  return changed;
}

std::string Player::Text() const { return Pretty(document) + "\n"; }

static void WritePretty(const Json& value, std::string& out, size_t depth) {
  auto compact = Json::Stringify(value);
  if (value.Size() == 0 || depth * 2 + compact.size() <= 110) {
    out += compact;
    return;
  }
  std::string indent = "\n" + std::string(depth * 2 + 2, ' ');
  char first = value.IsList() ? '[' : '{';
  for (auto& item : value.Items()) {
    out += first + indent;
    WritePretty(item, out, depth + 1);
    first = ',';
  }
  for (auto& [key, item] : value.Entries()) {
    out += first + indent + Json::Stringify(key) + ": ";
    WritePretty(item, out, depth + 1);
    first = ',';
  }
  out += "\n" + std::string(depth * 2, ' ') + (value.IsList() ? ']' : '}');
}

std::string Pretty(const Json& value) {
  std::string text;
  WritePretty(value, text, 0);
  return text;
}

static std::string ProofOf(std::string_view password, std::string_view salt) { return ToHex(StretchPassword(password, AsBytes(salt))); }

void Account::SetTransferPassword(std::string_view password) { transferPassword = ProofOf(password, uuid); }
bool Account::IsTransferPassword(std::string_view password) const {
  return !transferPassword.empty() && EqualSecrets(AsBytes(transferPassword), AsBytes(ProofOf(password, uuid)));
}

Players::Players(std::string directory) : directory(std::move(directory)) {
  if (!this->directory.empty()) Files::MakeDirectory(this->directory);
}

std::string Players::PathOf(int64_t id) const { return directory + std::to_string(id) + ".json"; }

Player* Players::Find(int64_t id) {
  if (auto known = players.find(id); known != players.end()) return known->second.get();
  std::optional<std::string> text;
  if (!directory.empty()) text = Files::ReadText(PathOf(id));
  else if (auto kept = memory.find(id); kept != memory.end()) text = kept->second;
  if (!text) return nullptr;
  auto document = Json::ParseAny(*text);
  if (!document || !document->IsMap()) {
    LogError("{} is not readable: this player starts anew", PathOf(id));
    return nullptr;
  }
  return players.emplace(id, std::make_unique<Player>(id, std::move(*document))).first->second.get();
}

Player& Players::Create(Json document) {
  int64_t id = 100001;
  if (!directory.empty()) {
    for (auto& name : Files::List(directory, "*.json")) {
      int64_t taken = 0;
      std::from_chars(name.data(), name.data() + name.size(), taken);
      id = std::max(id, taken + 1);
    }
  }
  if (!players.empty()) id = std::max(id, players.rbegin()->first + 1);
  if (!memory.empty()) id = std::max(id, memory.rbegin()->first + 1);
  return *players.emplace(id, std::make_unique<Player>(id, std::move(document))).first->second;
}

void Players::Delete(int64_t id) {
  players.erase(id);
  memory.erase(id);
  if (!directory.empty()) Files::Delete(PathOf(id));
}

void Players::Save() {
  for (auto& [id, player] : players)
    if (player->Update()) unsaved.insert(id);
  for (auto id : std::exchange(unsaved, {})) {
    auto player = players.find(id);
    if (player == players.end()) continue;       // deleted
    auto text = player->second->Text();
    if (directory.empty()) memory[id] = std::move(text);
    else try {
        Files::Write(PathOf(id), text, Files::Access::Owner);      // it holds the player's secret
      } catch (const FileError& error) {
        LogError("the player is not saved: {}", error.what());
        unsaved.insert(id);
      }
  }
}

void Players::Forget() { players.clear(); }

}
