#pragma once
// Requests over HTTP. A call lives as long as its handle: dropping it breaks the transfer off.
//
//   HttpReply reply = co_await Http::Send({.url = address, .form = {{"id", "12"}, {"ids[]", "1"}, {"ids[]", "2"}}});
//   if (!reply.IsOk()) …
//
// Answers arrive at the start of a frame. Only http and https; certificates are always checked.
#include "../core/Bytes.h"
#include "../core/Task.h"
#include <memory>
#include <optional>
#include <string>

namespace Engine {

struct HttpField {
  std::string name, value;
};
struct HttpFile {
  std::string field, name;
  Bytes contents;
};

struct HttpRequest {
  std::string url;
  std::optional<std::vector<HttpField>> form{};   // given: a POST of these fields in their order; none: a GET
  std::optional<HttpFile> file{};                 // sent along: the form then goes as multipart
  float timeout = 0;                              // seconds for the whole call; 0 for no limit
  float stall = 30;                               // seconds without a single byte
  uint64_t largest = 64 << 20;                    // bytes of a body that the reply keeps; a larger one is broken off
  // Called while frames begin. False breaks the transfer off. With `onBody` the reply keeps no body.
  std::function<bool(std::optional<uint64_t> length)> onLength{};
  std::function<bool(ByteView piece)> onBody{};
};

enum class HttpOutcome {
  Done,
  NoConnection,   // nobody there, not secure, or silent for too long
  HttpError,      // the server answered with a status of 400 or above
  BrokenOff,      // the connection ended before the whole body was there
  Stopped,        // by a callback
};

struct HttpReply {
  HttpOutcome outcome = HttpOutcome::NoConnection;
  int status = 0;                                 // 0 without an answer
  std::string url;                                // where it came from in the end; never from http when https was asked
  std::string body;
  uint64_t received = 0;
  std::optional<uint64_t> length;                 // as announced
  std::string error;                              // for the log
  bool IsOk() const { return outcome == HttpOutcome::Done; }
};

class HttpTransfer;

class [[nodiscard]] HttpCall {
public:
  HttpCall() = default;
  explicit HttpCall(std::shared_ptr<HttpTransfer> transfer) : transfer(std::move(transfer)) {}
  HttpCall(HttpCall&&) = default;
  HttpCall& operator=(HttpCall&& other) noexcept {
    std::swap(transfer, other.transfer);
    return *this;
  }
  ~HttpCall() { Abort(); }

  void Abort();                                   // whoever awaits it is cancelled
  bool IsDone() const;
  uint64_t Received() const;
  std::optional<uint64_t> Length() const;
  const HttpReply& Reply() const;                 // complete when done
  TaskSource<HttpReply>::Wait operator co_await() const;

private:
  std::shared_ptr<HttpTransfer> transfer;
};

namespace Http {
HttpCall Send(HttpRequest request);
}

}
