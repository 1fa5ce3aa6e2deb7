/*
 * Passes stamps on to everybody in the sender's room, where Enter gives each connection a number,
 * Receive handles its JSON messages under that number, and Leave ends it.
 */
#include "Chat.h"
#include "engine/json/Json.h"

namespace Server {

using Engine::Json;

static std::string Frame(const char* type, Json data) {
  return Json::Stringify(Json(Json::Map{{"type", type}, {"data", std::move(data)}}));
}

int Chat::Enter(Send send) {
  // Numbers start at 1 and only go up, so one that has left is not given out again.
  guests[++last].send = std::move(send);
  return last;
}

void Chat::Leave(int connection) { guests.erase(connection); }

void Chat::Receive(int connection, std::string_view text) {
  auto found = guests.find(connection);
  auto message = Json::ParseAny(text);
  // Unknown connections and text that is not a JSON object are dropped without an answer.
  if (found == guests.end() || !message || !message->IsMap()) return;
  auto& guest = found->second;
  auto& type = (*message)["type"].Text();
  auto& data = (*message)["data"];
  if (type == "reqJoin") {
    guest.room = data["roomName"].Text();
    guest.userId = data["userId"].Integer();
    guest.send(Frame("resJoin", Json::Map{}));
  } else if (type == "reqStamp" && !guest.room.empty()) {
    SendStamp(std::string(guest.room), guest.userId, data["stampId"].Integer());
  }
}

void Chat::SendStamp(const std::string& room, int64_t userId, int64_t stampId) {
  auto text = Frame("resStamp", Json::Map{{"userId", userId}, {"stampId", stampId}});
  // The sender gets the stamp back too.
  for (auto& [connection, guest] : guests)
    if (guest.room == room) guest.send(text);
}

}
