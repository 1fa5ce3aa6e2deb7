#pragma once
// The game's one chat connection. Every frame is {"type": …, "data": …}, the type being the message's class name.
#include "engine/json/Json.h"
#include "engine/net/WebSocket.h"
#include "engine/scene/ui/EventList.h"
#include "foundation/SingletonComponent.h"

namespace Orrery::Network {

struct ReqJoin {
  RECORD(ReqJoin, NoBase)
  FIELD(roomName, std::string);
  FIELD(userId, int64_t) = 0;
  RECORD_END
};
struct ResJoin {
  RECORD(ResJoin, NoBase)
  RECORD_END
};
struct ReqStamp {
  RECORD(ReqStamp, NoBase)
  FIELD(stampId, int64_t) = 0;
  RECORD_END
};
struct ResStamp {
  RECORD(ResStamp, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(stampId, int64_t) = 0;
  RECORD_END
};

namespace WebSocketMessage {
std::string TypeName(std::string_view className);               // "ReqJoin" → "reqJoin"
std::string Wrap(std::string_view type, const Json& data);
std::optional<Json> Unwrap(std::string_view type, std::string_view text);   // the data; none for any other message
}

template<class T> struct WebSocketMessageTop {
  static std::string CreateJson(const T& message) {
    return WebSocketMessage::Wrap(
      WebSocketMessage::TypeName(T::recordName), Json::ParseAny(Json::Stringify(message, {.withoutNulls = true})).value());
  }
  static std::optional<T> GetMessage(std::string_view text) {
    auto data = WebSocketMessage::Unwrap(WebSocketMessage::TypeName(T::recordName), text);
    return data ? Json::ParseIfFits<T>(Json::Stringify(*data)) : std::nullopt;
  }
};

class WebSocketClient : public Orrery::Common::SingletonComponent<WebSocketClient> {
  COMPONENT(WebSocketClient, Component)
  RECORD_END
public:
  // Does nothing while a connection is open or opening; a closing one is given up for the new one.
  void Initialize(const std::string& url, std::function<void()> onOpen = {});
  // Handlers hear every text, whatever its type, until they are deleted or the connection ends.
  void AddMessage(std::function<void(std::string_view text)> handler, const void* key);
  void DeleteMessage(const void* key) { onText.Remove(key); }
  void Connect();
  template<class T> void Send(const T& message, std::function<void(bool)> onCompleted = {}) {
    if (socket && socket->GetState() == WebSocket::State::Open)
      socket->Send(WebSocketMessageTop<T>::CreateJson(message), std::move(onCompleted));
  }
  void Close();                                    // from any state
  bool IsConnected() const { return socket && socket->GetState() == WebSocket::State::Open; }

private:
  std::unique_ptr<WebSocket> socket;
  EventList<std::string_view> onText;
};

}
