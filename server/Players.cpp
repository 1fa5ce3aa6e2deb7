/*
 * Keeps each player as a list of JSON members and turns a member into a typed part when Get first
 * asks for it. Players holds the loaded ones by id and reads others from the directory, or from
 * `memory` when there is none. A call starts with Begin; Undo takes its changes back, while Save
 * lets Update turn changed parts into text again and writes those players. Members that no part
 * has touched are written back with the content they were read with.
 */
#include "Players.h"
#include "engine/core/Log.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include <algorithm>
#include <cerrno>
#include <charconv>

namespace Server {

using namespace Engine;

// ---- readable text

static void WritePretty(const Json& value, std::string& out, size_t depth) {
  auto compact = Json::Stringify(value);
  // A value stays on one line while it ends by column 110: one level deep, 108 characters still
  // fit and 109 are broken up. Empty ones are never broken up.
  if (value.Size() == 0 || depth * 2 + compact.size() <= 110) {
    out += compact;
    return;
  }
  std::string indent = "\n" + std::string(depth * 2 + 2, ' ');
  // Stands before each item: the bracket before the first one, a comma from then on.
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

// ---- a player

static std::string MemberName(std::string_view record) {
  std::string name(record);
  if (!name.empty() && name[0] >= 'A' && name[0] <= 'Z') name[0] += 32;
  return name;
}

static std::string MemberText(const Json& value) {
  std::string text;
  // The text starts one level deep, because Text() puts it inside the braces of the document.
  WritePretty(value, text, 1);
  return text;
}

constexpr std::string_view sealName = "seal", textEnd = "\n}\n";
constexpr KeptText::Seal playerSeal{",\n  \"seal\": \"", "\"\n}\n"};

std::set<std::string>& Player::AskedNames() {
  // Made at the first call, so it exists whichever source file's `isAsked` is initialized first.
  static std::set<std::string> names;
  return names;
}
bool Player::Ask(std::string_view record) { return AskedNames().insert(MemberName(record)).second; }

// Who writes into a file hears which names nobody reads.
static void TellUnread(const Json& written, const TypeInfo& type, const std::string& place) {
  if (type.kind == Kind::Optional) return TellUnread(written, type.element(), place);
  if (type.kind == Kind::List)
    for (size_t i = 0; i < written.Size(); ++i) TellUnread(written[i], type.element(), fmt::format("{}[{}]", place, i));
  if (type.kind == Kind::Map)
    for (auto& [key, value] : written.Entries()) TellUnread(value, type.element(), place + "." + key);
  if (type.kind != Kind::Record) return;
  for (auto& [name, value] : written.Entries()) {
    if (auto field = type.record().Find(name)) TellUnread(value, field->type(), place + "." + name);
    else LogWarning("{}: nothing is called \"{}\" there", place, name);
  }
}

// An empty seal marks a file in which somebody has written; only then are unknown names reported.
// They are kept all the same.
Player::Player(int64_t id, const Json& document) : id(id), isByHand(document.Has(sealName) && document[sealName].Text().empty()) {
  for (auto& [name, value] : document.Entries()) {
    if (name == sealName) continue;
    members.push_back({name, MemberText(value)});
    if (isByHand && !AskedNames().contains(name)) LogWarning("{}.json: nothing is called \"{}\" there", id, name);
  }
}

void Player::Load(Part& part, std::string_view name, const TypeInfo& type, std::shared_ptr<void> value) const {
  // What cannot be read fails the call and stays on the disk as it is, to be mended by hand.
  auto known = std::ranges::find(members, MemberName(name), &Member::name);
  if (known != members.end()) {
    Json::Read(known->text, type, value.get());
    if (isByHand) TellUnread(Json::ParseAny(known->text).value_or(nullptr), type, fmt::format("{}.json: {}", id, known->name));
  }
  // Taken from the value and not from the file, so that other spacing or left out fields do not
  // count as a change in Update.
  part.taken = Json::Write(type, value.get(), {.withoutNulls = true});
  part.type = &type;
  // Comes last: if reading throws, the part has no value yet and the next Get tries again.
  part.value = std::move(value);
}

// References that Get has handed out end here and must be fetched again.
void Player::Clear() {
  members.clear();
  parts.clear();
}

void Player::Begin() {
  // Without its undo, a part is copied afresh by the first Get of the new call.
  for (auto& [name, part] : parts) part.undo = nullptr;
}

void Player::Undo() {
  for (auto& [name, part] : parts)
    if (part.undo) part.undo();
}

bool Player::Update() {
  bool hasChanged = false;
  for (auto& [name, part] : parts) {
    // Only parts fetched since the last Update are compared. A change through a reference kept
    // from earlier goes unnoticed until somebody calls Get for that part again.
    if (!std::exchange(part.used, false)) continue;
    auto now = Json::Write(*part.type, part.value.get(), {.withoutNulls = true});
    if (part.taken == now) continue;
    auto member = MemberName(name);
    auto written = Json::ParseAny(now);
    if (!written) throw JsonError(member, "it could not be read again");       // what can be read stays
    std::erase_if(members, [&](auto& old) { return old.name == member; });
    members.push_back({member, MemberText(*written)});
    part.taken = std::move(now);
    hasChanged = true;
  }
  return hasChanged;
}

std::string Player::Text() const {
  std::string text;
  for (auto& [name, value] : members) text += (text.empty() ? "{\n  " : ",\n  ") + Json::Stringify(name) + ": " + value;
  return text.append(textEnd);
}

// ---- the password for another device

static std::string ProofOf(std::string_view password, std::string_view salt) { return ToHex(StretchPassword(password, AsBytes(salt))); }

void Account::SetTransferPassword(std::string_view password) { transferPassword = ProofOf(password, uuid); }
bool Account::IsTransferPassword(std::string_view password) const {
  // The uuid is the salt, so once it changes the old password no longer fits and has to be set
  // anew.
  return !transferPassword.empty() && EqualSecrets(AsBytes(transferPassword), AsBytes(ProofOf(password, uuid)));
}

// ---- all players

Players::Players(std::string givenDirectory, int64_t now) : directory(std::move(givenDirectory)) {
  if (directory.empty()) return;
  Files::MakeDirectory(directory);
  // Has to come before the cleaning up, which would otherwise delete files that another server is
  // just writing.
  lock = std::make_unique<DirectoryLock>(directory);
  if (lock->IsTaken()) throw std::runtime_error("a running game or another server uses the players in " + directory + "; end it first");
  for (auto& name : Files::List(directory, "*.json*.new*")) Files::Delete(directory + name);     // of one that was killed
  Check(now);
}

// Of a player's file: whether anybody has ever come for it.
struct Beginning {
  RECORD(Beginning, NoBase)
  FIELD(account, Account);
  RECORD_END
  bool IsAbandoned(int64_t now) const { return account.waitsSince > 0 && account.waitsSince + 86400 < now; }
};

// Mends what is damaged, before there is more of it.
void Players::Check(int64_t now) const {
  auto ids = Ids();
  // The try stands inside the loop, so one file that fails does not keep the others from being
  // checked.
  for (auto id : ids) try {
      auto file = FileOf(id);
      auto text = file->Read();
      // Create takes the highest number plus one. If 100007 were the highest and deleted, the next
      // player would get 100007 again.
      bool isNewest = id == *ids.rbegin();         // its number must not come again
      if (!isNewest && text && Json::ParseIfFits<Beginning>(*text).value_or(Beginning()).IsAbandoned(now)) file->Delete();
    } catch (const FileError& error) { LogError("{}", error.what()); }
}

std::set<int64_t> Players::Ids() const {
  std::set<int64_t> ids;
  for (auto& name : Files::List(directory, "*.json*")) {
    int64_t id = 0;
    // Reads the digits in front, so several files of one player give one id. A name without them
    // counts as 0, which is below any number that Create gives out.
    std::from_chars(name.data(), name.data() + name.size(), id);
    ids.insert(id);
  }
  return ids;
}

static std::optional<Json> ReadPlayer(std::string_view text) {
  auto document = Json::ParseAny(text);
  return document && document->IsMap() ? std::move(document) : std::nullopt;
}

std::unique_ptr<KeptText> Players::FileOf(int64_t id) const {
  if (directory.empty()) return nullptr;
  return std::make_unique<KeptText>(
    directory + std::to_string(id) + ".json", playerSeal, [](std::string_view text) { return ReadPlayer(text).has_value(); });
}

Player* Players::Find(int64_t id) {
  if (auto known = players.find(id); known != players.end()) return known->second.player.get();
  auto file = FileOf(id);
  std::optional<std::string> text;
  if (file) text = file->Read();
  else if (auto held = memory.find(id); held != memory.end()) text = held->second;
  if (!text) return nullptr;
  auto document = ReadPlayer(*text);
  // Not a null pointer, which would make a damaged player look like one that does not exist.
  if (!document) throw FileError("nothing can be read in", directory + std::to_string(id) + ".json", EIO);
  auto player = std::make_unique<Player>(id, *document);
  return players.emplace(id, Kept{std::move(player), std::move(file)}).first->second.player.get();
}

Player& Players::Create(const Json& document) {
  int64_t id = 100001;
  if (auto taken = directory.empty() ? std::set<int64_t>() : Ids(); !taken.empty()) id = std::max(id, *taken.rbegin() + 1);
  // A new player has no file before the first Save, so those in memory count too: with files up to
  // 100007 and 100009 only loaded, the next is 100010.
  if (!players.empty()) id = std::max(id, players.rbegin()->first + 1);
  if (!memory.empty()) id = std::max(id, memory.rbegin()->first + 1);
  created.insert(id);
  return *players.emplace(id, Kept{std::make_unique<Player>(id, document), FileOf(id)}).first->second.player;
}

void Players::Begin() {
  created.clear();
  for (auto& [id, kept] : players) kept.player->Begin();
}

void Players::Undo() {
  // Players made in this call go altogether; the others get back the parts they had.
  for (auto id : std::exchange(created, {})) players.erase(id);
  for (auto& [id, kept] : players) kept.player->Undo();
}

bool Players::HaveChanged() {
  // Goes through all of them even after the first change, because each Update also brings the text
  // up to date. `changed` gathers the ids until Save.
  for (auto& [id, kept] : players)
    if (kept.player->Update()) changed.insert(id);
  return !changed.empty();
}

void Players::Save() {
  HaveChanged();
  auto waiting = std::exchange(changed, {});
  try {
    for (auto id : waiting) {
      auto& kept = players.at(id);
      auto text = kept.player->Text();
      // The end is cut off because the seal brings its own. In memory there is no seal, and Find
      // needs the whole document.
      if (kept.file) kept.file->Write(std::string_view(text).substr(0, text.size() - textEnd.size()));
      else memory[id] = std::move(text);
    }
  } catch (const FileError&) {
    for (auto id : waiting) BringBack(id);
    throw;
  }
}

// What the disk holds counts.
void Players::BringBack(int64_t id) {
  auto& kept = players.at(id);
  // Nothing on the disk means that the player was never saved, so she goes. Otherwise a new Player
  // takes the place of the old one, and pointers from Find are no longer valid.
  if (kept.file->Text().empty()) players.erase(id);
  else kept.player = std::make_unique<Player>(id, Json::Parse(kept.file->Text()));
}

void Players::Forget() { players.clear(); }

}
