/*
 * Turns a request into a reply: a planned fault, a content file, a page, or the answer of a
 * registered operation, looked for in that order. Operations and pages enter their maps through
 * Registration objects. Show and Answer put the work between players.Begin and either Save or
 * Undo, so that a failure leaves the players as they were. Answer also settles the signing key,
 * compares revisions and signs the reply, while RunOnce keeps a repeated request from acting
 * twice.
 */
#include "GameServer.h"
#include "Answered.h"
#include "Missions.h"
#include "Signature.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "foundation/BuildSettings.h"
#include <chrono>
#include <cstdlib>

namespace Server {

using namespace Engine;

// ---- operations

static std::map<std::string_view, Operation>& Operations() {
  // Made on first use, because Registration objects in other source files may be built before this
  // one's statics.
  static std::map<std::string_view, Operation> all;
  return all;
}
static auto& Pages() {
  static std::map<std::string_view, std::pair<Page, std::string_view>> all;
  return all;
}

Registration::Registration(Operation operation) {
  auto path = operation.path;
  if (!Operations().emplace(path, std::move(operation)).second) LogError("two operations answer {}", path);
}
Registration::Registration(std::string_view path, Page page, std::string_view type) {
  Pages().emplace(path, std::pair(std::move(page), type));
}

// "webview/music/introduction/7" is a page about the seventh song.
static auto FindPage(std::string_view path) {
  auto found = Pages().find(path);
  // For the example this is 27, where the digits begin, and the path without "/7" is looked up. An
  // exact path wins. A path of digits alone gives 0, and the check for less than 2 keeps number -
  // 1 from falling below the start.
  auto number = path.find_last_not_of("0123456789") + 1;
  if (found != Pages().end() || number == path.size() || number < 2 || path[number - 1] != '/') return found;
  return Pages().find(path.substr(0, number - 1));
}

const Operation* FindOperation(std::string_view path) {
  auto found = Operations().find(path);
  return found == Operations().end() ? nullptr : &found->second;
}

std::vector<std::string_view> OperationPaths() {
  std::vector<std::string_view> paths;
  for (auto& [path, operation] : Operations()) paths.push_back(path);
  return paths;
}

std::string ReplyKey(std::string_view className) {
  // "ResLiveResult" becomes "liveResult"; 32 is the distance from a capital to its small letter in
  // ASCII.
  std::string key(className.substr(className.starts_with("Res") ? 3 : 0));
  if (!key.empty() && key[0] >= 'A' && key[0] <= 'Z') key[0] += 32;
  return key;
}

// ---- a call

Player& Call::Me() const {
  if (!player) throw SessionEnd{ErrorCode::InvalidAccount, "アカウントが見つかりません。はじめからプレイしてください。"};
  return *player;
}

void Call::Read(const RecordInfo& takes, void* asked) const {
  auto wrong = ReadFields(request, takes, asked);
  if (wrong.empty()) return;
  LogWarning("{}: {} is not what it should be", request.path, wrong);
  throw Refusal{NetworkModel::RequestIsFaulty};
}

int64_t Call::Now() const { return server.Now(); }

// ---- the server

static int64_t NowFor(const Options& options) {
  if (options.now) return options.now();
  return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// Members are built in the order of their declaration, so options, which empties `given`, must be
// declared after those that read it. NowFor takes `given` because options does not exist yet.
GameServer::GameServer(Options given)
  : players(given.players, NowFor(given)),
    orders(given.players),
    letters(given.players),
    content(given.content),
    options(std::move(given)) {}
GameServer::~GameServer() = default;

int64_t GameServer::Now() const { return NowFor(options); }

constexpr int64_t pauseBetweenTries = 600, tryIsForgotten = 86400;

// The clock may have been set back since.
static bool IsWithin(int64_t seconds, int64_t then, int64_t now) { return std::abs(now - then) < seconds; }

bool Tries::AreOver(const std::string& machine, int64_t now) const {
  // The count outlives the pause: after 600 quiet seconds another try is let through, but one more
  // Add closes the door again at once. It starts anew only after a day without tries.
  auto row = machines.find(machine);
  return row != machines.end() && row->second.count >= most && IsWithin(pauseBetweenTries, row->second.last, now);
}

void Tries::Add(const std::string& machine, int64_t now) {
  std::erase_if(machines, [=](auto& entry) { return !IsWithin(tryIsForgotten, entry.second.last, now); });
  auto& row = machines[machine];
  row = {row.count + 1, now};
}

static Reply Damage(Reply reply, const Planned& planned) {
  reply.fault = planned.fault;
  // One bit in the middle changes and the length stays, so only a check of the content can tell.
  if (planned.fault == Fault::WrongBytes && !reply.body.empty()) reply.body[reply.body.size() / 2] ^= 1;
  return reply;
}

Reply GameServer::Handle(const Request& request) {
  if (onRequest) onRequest(request);
  auto planned = faults.Take(request);
  if (planned.fault == Fault::Status) return {planned.status, "text/plain", "as planned"};
  if (planned.fault == Fault::Stall) return {200, "text/plain", "", Fault::Stall};

  if (request.path.starts_with("content/")) {
    auto file = content.Read(std::string_view(request.path).substr(8));
    if (!file) return {404, "text/plain", "no such file"};
    return Damage({200, "application/octet-stream", std::move(*file)}, planned);
  }
  if (auto page = FindPage(request.path); page != Pages().end())
    return Damage(Show(request, page->second.first, page->second.second), planned);
  auto operation = FindOperation(request.path);
  if (!operation) {
    LogWarning("nothing answers {}", request.path);
    return {404, "text/plain", "no such operation"};
  }

  auto reply = Answer(request, *operation, planned.fault);
  // Replaced only here, since Answer signs last and would overwrite it.
  if (planned.fault == Fault::Signature) {
    auto document = Json::ParseAny(reply.body).value();
    reply.body = Json::Stringify(document.Set("sig", "bm90IHNpZ25lZA%3D%3D"));
  }
  return Damage(std::move(reply), planned);
}

// Of what every request tells; -1 when it is none.
static int64_t Number(std::string_view text) {
  int64_t value = -1;
  ReadText(TypeOf<int64_t>(), &value, text);
  return value;
}

Player* GameServer::PlayerOf(const Request& request) {
  // Two calls confirm an account that the client does not use yet.
  bool confirms = request.path == "setup/comp" || request.path == "inheriting/comp";
  auto id = request.Find(confirms ? "tpid" : "pid");
  try {
    // Without an id there is no player. An unreadable file must not look the same, so it ends the
    // session instead.
    return id ? players.Find(Number(*id)) : nullptr;
  } catch (const FileError& error) {
    LogError("{}", error.what());
    throw SessionEnd{Orrery::Network::UnreadablePlayer,
      "ユーザーのデータを読み出せません。\n消えてはいないので、新しく始めずに、サーバーを確かめてください。"};
  }
}

Reply GameServer::Show(const Request& request, const Page& page, std::string_view type) {
  auto fail = [this](int status, const std::string& message) {
    players.Undo();
    return Reply{status, "text/plain; charset=utf-8", message};
  };
  players.Begin();
  try {
    // PlayerOf stands inside the try, so an unreadable player becomes a 403. The text is made
    // before Save, and if that fails it is thrown away with the changes.
    Call call(*this, request, PlayerOf(request));
    auto text = page(call);
    Save();
    return {200, std::string(type), std::move(text)};
  } catch (const Refusal& refusal) { return fail(404, refusal.message); } catch (const SessionEnd& end) {
    return fail(403, end.message);
  } catch (const std::exception& error) {
    LogError("{} failed: {}", request.path, error.what());
    return fail(500, "failed");
  }
}

void GameServer::Save() {
  try {
    players.Save();
  } catch (const FileError& error) {
    LogError("{}", error.what());
    // No refusal: the same may be asked again, and a live that was played waits for that.
    throw SessionEnd{
      Orrery::Network::NotSaved, "サーバーに保存できなかったので、取り消しました。\nディスクの空きを確かめて、もう一度お試しください。"};
  }
}

// What an operation answers. Sent again, a request is answered with what it has brought.
Json GameServer::RunOnce(Call& call, const Operation& operation) {
  auto& request = call.request;
  auto signature = request.Text("sig");
  auto time = Number(request.Text("ts"));
  if (call.IsKnown()) {
    auto& answered = call.State<Answered>();
    if (answered.run != options.run) answered = {.run = options.run};          // what was asked then says nothing now
    // The signature identifies the request. If its answer was kept, that one is returned and
    // nothing runs. Remembered without an answer, or from a time already closed, it ends the
    // session, because running it again could act twice.
    auto known = answered.Find(signature);
    if (known && !known->answer.empty()) return Json::Parse(known->answer);
    if (known || answered.IsClosed(time, Now()))
      throw SessionEnd{ErrorCode::ForceReLogin, "この通信は、もう終わっています。タイトルに戻ります。"};
    TurnCalendar(call);
  }
  Json answer(Json::Map{});
  answer.Set(operation.replyKey, operation.run(call));
  if (!call.notices.empty()) answer.Set("forcePopupList", Json::ParseAny(Json::Stringify(call.notices)).value());
  if (!call.news.empty()) answer.Set("tickerInfoList", Json::ParseAny(Json::Stringify(call.news)).value());
  // A request that changed nothing is not remembered and simply runs again. The answer is added
  // before Save, so that it is stored together with what it brought. It holds no ts or signature
  // yet: Answer sets them anew each time.
  if (players.HaveChanged()) {
    if (call.IsKnown()) call.State<Answered>().Add(std::move(signature), time, Json::Stringify(answer));
    Save();
  }
  return answer;
}

// A player who moves has two devices until the new one has logged in. The old one then hears that she has gone.
static bool IsSignedByOtherDevice(const Request& request, const Operation& operation, Account& account, std::string& key) {
  auto keyOf = [](const std::string& uuid) { return Orrery::BuildSettings::Get().signingKey + "&" + uuid; };
  // Devices that have left are tried first and get a message of their own instead of a signature
  // error.
  for (auto& uuid : account.leftUuids)
    if (IsSigned(request, keyOf(uuid), &operation.takes()))
      throw SessionEnd{ErrorCode::InvalidAccount,
        "このデータは、ほかの端末に引き継がれました。\nこの端末で続けるには、あちらの端末で引き継ぎの準備をしてください。"};
  if (account.nextUuid.empty() || !IsSigned(request, keyOf(account.nextUuid), &operation.takes())) return false;
  // The reply must be signed with the key the request came with, so the caller's key changes, too.
  // Only the login makes the next device the current one, and if that request fails later, Undo
  // takes it back.
  key = keyOf(account.nextUuid);
  if (operation.path == "login/index") {
    account.leftUuids.push_back(account.uuid);
    account.uuid = std::exchange(account.nextUuid, {});
  }
  return true;
}

struct Revisions {
  int64_t files = 0, tables = 0;
};

// Newer ones send the client to the download, wherever it is: not while it asks for just that, and a device that holds nothing
// yet learns of them when it logs in.
static std::optional<Revisions> RevisionsFor(const Request& request, const ContentPlan& plan, Fault fault) {
  bool asksForThem = request.path == "inspection" || request.path == "setup/resource/result";
  bool isPlainLogin = request.path == "login/index" && !request.Find("inheriting");
  // Apart from those two paths, a client with rev 12 is told, one with 0 or none only at a plain
  // login. Without a built plan there is nothing to tell.
  if (plan.revision <= 0 || asksForThem || (Number(request.Text("rev")) <= 0 && !isPlainLogin)) return std::nullopt;
  // A withdrawn plan of 12 is told as 13, a revision that the plan does not have.
  return Revisions{plan.revision + (fault == Fault::Withdrawn), plan.masterRevision};
}

// The game drops an answer that tells of newer files than it has: what it asked for must not have been done then. Lives come again
// after the download, as they were sent before it.
static bool IsAnswerDropped(const Request& request, const Revisions& newest, Player* player) {
  bool isLive = request.path == "live/start" || request.path == "live/result";
  bool isMove = request.path.starts_with("inheriting/") || request.Find("inheriting");
  // Dropping means Undo, which would also take back a change of device made by this request.
  if (isLive || isMove || (player && player->Get<Account>().tutorialStep > 0)) return false;
  // A client at 11 is older than 12, one at 12 is not, and one that sends no number never counts
  // as older.
  auto isOlder = [&](std::string_view name, int64_t now) {
    auto revision = request.Find(name);
    return revision && Number(*revision) < now;
  };
  return isOlder("rev", newest.files) || isOlder("masterRev", newest.tables);
}

Reply GameServer::Answer(const Request& request, const Operation& operation, Fault fault) {
  // Errors thrown before the player is found are signed with this bare key; with a player, "&" and
  // the uuid are appended.
  std::string key = Orrery::BuildSettings::Get().signingKey;
  Player* player = nullptr;
  Json reply(Json::Map{});
  auto newest = RevisionsFor(request, content.Plan(), fault);
  players.Begin();                              // what fails from here on is undone
  try {
    if (fault == Fault::Closed)
      throw SessionEnd{ErrorCode::Maintenance, "ただいまメンテナンス中です。もうしばらくお待ちください。", "", "webview/maintenance"};
    if (fault == Fault::TooOld)
      throw SessionEnd{
        ErrorCode::VersionUp, "新しいバージョンのポモロがあります。\n更新してから、あそんでください。", request.address + "site"};
    player = PlayerOf(request);
    if (player) key += "&" + player->Get<Account>().uuid;
    Call call(*this, request, player, fault);
    // The title asks before anybody knows who is there.
    if (operation.path == "title/top") reply.Set(operation.replyKey, operation.run(call));
    else {
      // A pid that belongs to nobody ends with InvalidAccount here, before the bare key could turn
      // it into a signature error.
      if (!player && request.Find("pid")) call.Me();
      if (!IsSigned(request, key, &operation.takes()) &&
        !(player && IsSignedByOtherDevice(request, operation, player->Get<Account>(), key))) {
        LogWarning("{} is not signed as it should be", request.path);
        throw SessionEnd{ErrorCode::ForceReLogin, "通信の署名が正しくありません。タイトルに戻ります。"};
      }
      // The empty reply still gets rev and masterRev below, which is what sends the client to the
      // download.
      if (newest && IsAnswerDropped(request, *newest, player)) players.Undo();
      else reply = RunOnce(call, operation);
    }
  } catch (const SessionEnd& end) {
    // A SessionEnd puts its error at the top of the reply, a Refusal under the operation's own key
    // as normalError.
    players.Undo();
    Json error(Json::Map{{"errorCode", static_cast<int>(end.code)}, {"errorMessage", end.message}});
    if (!end.toUrl.empty()) error.Set("toUrl", end.toUrl);
    if (!end.page.empty()) error.Set("toWebView", end.page);
    reply.Set("error", error);
  } catch (const Refusal& refusal) {
    players.Undo();
    Json error(Json::Map{{"errorCode", refusal.number}, {"errorMessage", refusal.message}});
    if (!refusal.toScene.empty()) error.Set("toScene", refusal.toScene);
    reply.Set(operation.replyKey, Json::Map{{"normalError", error}});
  } catch (const std::exception& error) {
    players.Undo();
    LogError("{} failed: {}", request.path, error.what());
    return {500, "text/plain", "failed"};
  }

  auto now = Now();
  reply.Set("ts", now).Set("rts", now);
  if (player && request.Find("pid") && (player = PlayerOf(request))) {       // what failed has made the player anew
    auto step = player->Get<Account>().tutorialStep;
    reply.Set("pid", player->id);
    reply.Set("tutorial", Json::Map{{"tutorialFlg", step > 0}, {"tutorialId", step}});
  }
  if (newest) reply.Set("rev", newest->files).Set("masterRev", newest->tables);
  if (onReply) onReply(request, reply);
  // Signed last, because a field set afterwards would not be covered. The key may by now be that
  // of the next device.
  reply.Set("sig", SignReply(operation.path, reply, key));
  return {200, "application/json", Json::Stringify(reply)};
}

}
