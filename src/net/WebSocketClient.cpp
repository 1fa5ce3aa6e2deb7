/*
 * Wraps chat messages in JSON with a type and data, and keeps one socket whose texts go to the
 * added handlers. Initialize comes first, then AddMessage, then Connect.
 */
#include "WebSocketClient.h"

namespace Orrery::Network {

namespace WebSocketMessage {

std::string TypeName(std::string_view className) {
  std::string name(className);
  if (!name.empty()) name[0] = static_cast<char>(std::tolower(name[0]));
  return name;
}

std::string Wrap(std::string_view type, const Json& data) {
  Json top;
  top.Set("type", type).Set("data", data);
  return Json::Stringify(top, {.unicodeEscapes = true});
}

std::optional<Json> Unwrap(std::string_view type, std::string_view text) {
  auto top = Json::ParseAny(text);
  // None for unreadable text, for missing data and for another type, so a handler can try each
  // text against its own type.
  if (!top || !top->Has("data") || (*top)["type"].Text() != type) return std::nullopt;
  return (*top)["data"];
}

}

void WebSocketClient::Initialize(const std::string& url, std::function<void()> onOpen) {
  using State = WebSocket::State;
  // A live socket stays, and the new `url` and `onOpen` are then ignored.
  if (socket && (socket->GetState() == State::Open || socket->GetState() == State::Connecting)) return;
  // A new socket starts without handlers; they must be added again.
  onText.Clear();
  socket = std::make_unique<WebSocket>(url);
  socket->onOpen = std::move(onOpen);
  socket->onText = [this](std::string_view text) { onText.Invoke(text); };
  socket->onError = [](std::string_view reason) { LogWarning("the chat's connection failed: {}", reason); };
}

void WebSocketClient::AddMessage(std::function<void(std::string_view)> handler, const void* key) {
  // Before Initialize the handler is dropped without notice.
  if (socket) onText.Add(std::move(handler), key);
}

void WebSocketClient::Connect() {
  if (socket && socket->GetState() == WebSocket::State::Connecting) socket->Connect();
}

void WebSocketClient::Close() {
  if (socket) socket->Close();
}

}
