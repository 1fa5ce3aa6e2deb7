// The replays that players show to others.
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "live/log/ReplayManager.h"
#include "net/messages/Replay.h"
#include "server/Calendar.h"
#include "server/People.h"
#include "server/State.h"
#include "storage/resources/Loader.h"

namespace Server {

using namespace NetworkModel;

// Stores the replays that a player uploads, within limits of number and size, and hands them out
// to others together with those that the built world has for the computer's players. An upload is
// checked against what the request says of it, kept as text in the player's state and found again
// by its start time, which also marks the favourite. A download takes two requests:
// ResReplayDownload makes sure that the replay exists and answers with an address, and ReplayFile
// serves the bytes there.
static constexpr size_t most = 10;               // of one player
// 4194304 characters of Base64, which is about three quarters of that in replay files.
static constexpr size_t mostText = 4 << 20;      // of them all: whatever she does, they are written with it

struct SentReplay {
  RECORD(SentReplay, Engine::NoBase)
  FIELD(about, ReplayInformation);
  FIELD(file, std::string);                      // in Base64
  RECORD_END
};
// The order is that of the uploads, oldest first, on which MakeRoom relies. A start time occurs
// once, since an upload replaces its namesake. What Find returns points into the list and is void
// once that changes.
struct SentReplays {
  RECORD(SentReplays, Engine::NoBase)
  FIELD(list, std::vector<SentReplay>);
  RECORD_END
  SentReplay* Find(int64_t startTime) {
    auto found = std::ranges::find(list, startTime, [](auto& one) { return one.about.startTime; });
    return found == list.end() ? nullptr : &*found;
  }
};

std::optional<ReplayInformation> ShownReplay(Call& call) {
  // Nothing is shown if the favourite's start time matches none of the replays sent, as with the
  // -1 that stands for no favourite.
  auto shown = call.State<SentReplays>().Find(call.State<UserStatus>().favoriteReplayStartTime);
  return shown ? std::optional(shown->about) : std::nullopt;
}

// What the built world has of the computer's players.
static std::optional<std::string> FileOf(Call& call, int64_t neighbour) {
  return call.server.content.Read(fmt::format("replays/{}", neighbour));
}
std::optional<ReplayInformation> ShownReplay(Call& call, const Neighbour& person) {
  auto file = FileOf(call, person.id);
  auto body = file ? ReplayManager::StripHeader(Engine::AsBytes(*file)) : std::nullopt;
  auto about = body ? ReplayManager::LoadReplayInformation(*body) : std::nullopt;
  // The built world knows no date. Each has sung once in the last weeks, at an hour of her own.
  constexpr int64_t weeks = 21, hour = 3600;
  // From 1 to 21 days ago. The remainder grows by one with each day, so the date itself stays put
  // until it wraps: person 3 on day 20000 gets 12 days ago, and on day 20001 gets 13.
  auto today = DayOf(call.Now()), ago = 1 + (today + person.id * 8) % weeks;
  // Somewhere from 8 o'clock until just before 19: person 3 adds 7431 seconds and sang at
  // 10:03:51.
  if (about) about->startTime = StartOfDay(today - ago) + 8 * hour + person.id * 2477 % (11 * hour);
  return about;
}

static UserStatusForReplayFavorite SetFavorite(Call& call, int64_t startTime) {
  call.State<UserStatus>().favoriteReplayStartTime = startTime;
  return {.favoriteReplayStartTime = startTime};
}

OPERATION(ResReplayList) {
  for (auto& one : call.State<SentReplays>().list) answer.replayList.push_back(one.about);
}

OPERATION(ResReplayFavorite) {
  if (asked.startTime != -1 && !call.State<SentReplays>().Find(asked.startTime)) throw Refusal{ReplayIsNotSent};
  answer.userStatus = SetFavorite(call, asked.startTime);
}

// The oldest go, but never the favourite.
static void MakeRoom(std::vector<SentReplay>& list, int64_t favourite, size_t size) {
  // Counts the new replay as well, so with ten in the list one must go before it is added.
  auto isFull = [&] {
    auto sum = size;
    for (auto& one : list) sum += one.file.size();
    return list.size() >= most || sum > mostText;
  };
  while (isFull()) {
    auto oldest = std::ranges::find_if(list, [&](auto& one) { return one.about.startTime != favourite; });
    // Only the favourite is left. It is kept even if both together exceed mostText.
    if (oldest == list.end()) return;
    list.erase(oldest);
  }
}

OPERATION(ResReplayUpload) {
  auto& file = call.request.file;
  // The size is looked at first, so an oversized upload is not parsed at all.
  auto body = file.size() <= OvoSystem::Resource::ReplayFiles::largestFile ? ReplayManager::StripHeader(file) : std::nullopt;
  auto about = body ? ReplayManager::LoadReplayInformation(*body) : std::nullopt;
  if (!about || about->startTime != asked.startTime || about->playId != asked.playId) throw Refusal{ReplayIsDamaged};
  auto& sent = call.State<SentReplays>();
  // Goes before room is made, so a replay sent again is not counted twice. It also moves to the
  // end as the newest.
  if (auto same = sent.Find(about->startTime)) sent.list.erase(sent.list.begin() + (same - sent.list.data()));
  auto text = Engine::ToBase64(file);
  // Measured in Base64, as it is stored. The favourite spared here is still the old one, even if
  // the new replay is about to take its place.
  MakeRoom(sent.list, call.State<UserStatus>().favoriteReplayStartTime, text.size());
  sent.list.push_back({*about, std::move(text)});
  if (asked.isFavorite) answer.userStatus = SetFavorite(call, about->startTime);
}

static std::string FindReplay(Call& call, const ReqReplayDownload& asked) {
  if (auto person = FindNeighbour(asked.userId)) {
    auto file = FileOf(call, person->id);        // the only one, whatever day it was when she was looked at
    if (!file) throw Refusal{ReplayIsGone};
    return *std::move(file);
  }
  auto owner = call.server.players.Find(asked.userId);
  auto found = owner ? owner->Get<SentReplays>().Find(asked.startTime) : nullptr;
  auto file = found ? Engine::FromBase64(found->file) : std::nullopt;
  if (!file) throw Refusal{ReplayIsGone};
  return std::string(Engine::AsText(*file));
}

OPERATION(ResReplayDownload) {
  // Called for its refusal alone: a missing replay is reported here and not first at the address.
  FindReplay(call, asked);
  answer.url = fmt::format("{}replay/file?userId={}&startTime={}", call.request.address, asked.userId, asked.startTime);
}

static std::string ReplayFile(Call& call) { return FindReplay(call, call.Asked<ReqReplayDownload>()); }
static const Registration registerReplayFile("replay/file", &ReplayFile, "application/octet-stream");

}
