#pragma once
// What stands behind Http.h and WebSocket.h: the real network, or a server in the same process for stepped runs.
#include "Http.h"
#include "WebSocket.h"

namespace Engine {

// One HTTP transfer as its backend sees it. The backend notes what happens; the game hears of it in Network::Update.
class HttpTransfer {
public:
  explicit HttpTransfer(HttpRequest given) : request(std::move(given)) { reply.url = request.url; }
  const HttpRequest request;

  void Begin(int status, std::optional<uint64_t> length);
  void SetAddress(std::string url) { reply.url = std::move(url); }      // after redirects
  void Receive(ByteView piece);
  void End(HttpOutcome outcome, std::string error = {});
  bool HasEnded() const { return outcome.has_value(); }
  bool IsWanted() const { return !given && !dropped; }    // false: the backend may forget it

private:
  friend class HttpCall;
  friend struct TransferList;
  void Deliver(float seconds);
  void Finish(HttpOutcome outcome, std::string error);

  HttpReply reply;
  TaskSource<HttpReply> answer;
  Bytes incoming;                 // for onBody, since the last frame
  std::optional<HttpOutcome> outcome;
  std::string error;
  float elapsed = 0, silent = 0;
  bool begun = false, lengthTold = false, heard = false;
  bool given = false, dropped = false;
};

struct SocketEvent {
  enum Kind { Opened, Text, Binary, Sent, NotSent, Failed, Closed } kind;
  std::string text;
};

// One connection of a WebSocket. Destroying it ends the connection.
class SocketLink {
public:
  virtual ~SocketLink() = default;
  virtual void Send(std::string text) = 0;
  virtual void Close() = 0;
  virtual std::optional<SocketEvent> Next() = 0;         // in order; none when there is nothing new
};

class NetworkBackend {
public:
  virtual ~NetworkBackend() = default;
  virtual void Start(std::shared_ptr<HttpTransfer> transfer) = 0;
  virtual std::unique_ptr<SocketLink> Connect(const std::string& url) = 0;
  virtual void Update() = 0;
  virtual bool Wait(double seconds) { return false; }    // until something happens, at most so long; false: it never will
};

namespace Network {
void Update();                                           // once a frame; the app's frames do it
bool IsBusy();                                           // a transfer is under way
bool Finish(double seconds);  // stepped runs over a real network: waits for the transfers; false: some are still silent
void Use(std::shared_ptr<NetworkBackend> backend);  // none: the real network
}

// The real one's parts, each in a source file of its own.
std::shared_ptr<NetworkBackend> MakeCurlBackend();
std::unique_ptr<SocketLink> ConnectSocket(const std::string& url);

}
