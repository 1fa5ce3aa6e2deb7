#pragma once
// One WebSocket connection. It runs on a thread of its own; its events arrive in order at the start of a frame.
#include "../core/Handle.h"
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class SocketLink;

class WebSocket : public Mortal {
public:
  enum class State { Connecting, Open, Closing, Closed };

  // Made, but not connecting yet, so that the events can be wired.
  explicit WebSocket(std::string url);
  ~WebSocket() override;          // ends the connection; no event follows

  std::function<void()> onOpen;
  std::function<void(std::string_view text)> onText;
  std::function<void(std::string_view data)> onBinary;
  std::function<void(std::string_view reason)> onError;   // onClose follows
  std::function<void()> onClose;                          // once, however it ended

  void Connect();                 // only once
  // Only while open: otherwise nothing is sent and nothing reported.
  void Send(std::string text, std::function<void(bool sent)> onSent = {});
  void Close();                   // from any state
  State GetState() const { return state; }

private:
  friend struct SocketList;
  void Deliver();
  void End();

  std::string url;
  State state = State::Connecting;
  std::unique_ptr<SocketLink> link;
  std::vector<std::function<void(bool)>> sending;
};

}
