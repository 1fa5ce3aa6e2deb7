/*
 * Carries what a backend reports over to the game at one point of the frame. A backend calls
 * Begin, Receive and End on a transfer, which only note things down; Network::Update then lets the
 * backend work, after which Deliver runs the callbacks and gives the answer. A transfer is shared
 * by the call's handle and a list, and leaves the list once it is answered or dropped. Sockets are
 * listed by bare pointer from constructor to destructor and drain their link's events in the same
 * update.
 */
#include "Network.h"
#include "../App.h"
#include "../core/Clock.h"
#include <limits>
#include <algorithm>
#include <chrono>

namespace Engine {

// ---- one transfer

void HttpTransfer::Begin(int status, std::optional<uint64_t> length) {
  begun = heard = true;
  reply.status = status;
  reply.length = length;
}

// Without onBody the sum decides: with largest at 100, pieces of 60 and 40 bytes are kept and one
// more byte ends the transfer. The count rises before the test, so received includes the piece
// that was refused.
void HttpTransfer::Receive(ByteView piece) {
  if (outcome) return;
  heard = true;
  reply.received += piece.size();
  if (!request.onBody && reply.received > request.largest) return End(HttpOutcome::BrokenOff, "larger than allowed");
  if (request.onBody) incoming.insert(incoming.end(), piece.begin(), piece.end());
  else reply.body.append(AsText(piece));
}

void HttpTransfer::End(HttpOutcome how, std::string why) {
  if (outcome) return;
  // The status outweighs the way it ended: a 404 whose body broke off is still an HttpError. Only
  // the first end counts.
  outcome = reply.status >= 400 ? HttpOutcome::HttpError : how;
  error = std::move(why);
}

void HttpTransfer::Finish(HttpOutcome how, std::string why) {
  // Set before the answer goes out, so that IsDone is already true for whoever gets it and a later
  // Abort cancels nothing.
  given = true;
  reply.outcome = how;
  reply.error = std::move(why);
  answer.Set(reply);
}

void HttpTransfer::Deliver(float seconds) {
  if (!IsWanted()) return;
  // The exchange is reached only once begun is true, so onLength is asked a single time and before
  // the first piece of the body.
  if (begun && !std::exchange(lengthTold, true) && request.onLength && !request.onLength(reply.length))
    return Finish(HttpOutcome::Stopped, "stopped");
  if (!incoming.empty()) {
    auto piece = std::exchange(incoming, {});
    bool goOn = request.onBody(piece);
    if (!IsWanted()) return;                              // the callback dropped the call
    if (!goOn) return Finish(HttpOutcome::Stopped, "stopped");
    piece.clear();
    incoming = std::move(piece);                          // keeps its room
  }
  // Looked at after the waiting bytes, so a body that came whole within one frame still passes
  // through onBody before the answer.
  if (outcome) return Finish(*outcome, std::move(error));
  elapsed += seconds;
  // With stall at 30 and frames of half a second, 60 quiet frames in a row end the call; one byte
  // in between starts the count again.
  silent = std::exchange(heard, false) ? 0 : silent + seconds;
  if (request.timeout > 0 && elapsed >= request.timeout) return Finish(HttpOutcome::NoConnection, "took too long");
  if (request.stall > 0 && silent >= request.stall) return Finish(HttpOutcome::NoConnection, "silent for too long");
}

void HttpCall::Abort() {
  if (!transfer) return;
  // Emptying the handle first makes a second Abort do nothing, while old keeps the transfer alive
  // through Cancel. The list lets go of it in its next Deliver.
  auto old = std::move(transfer);
  if (old->given) return;
  old->dropped = true;
  old->answer.Cancel();
}

bool HttpCall::IsDone() const { return transfer && transfer->given; }
uint64_t HttpCall::Received() const { return transfer ? transfer->reply.received : 0; }
std::optional<uint64_t> HttpCall::Length() const { return transfer ? transfer->reply.length : std::nullopt; }
const HttpReply& HttpCall::Reply() const {
  static const HttpReply none;
  return transfer ? transfer->reply : none;
}
TaskSource<HttpReply>::Wait HttpCall::operator co_await() const {
  if (!transfer) throw Canceled{};
  return transfer->answer.operator co_await();
}

// ---- all of them

struct TransferList {
  std::vector<std::shared_ptr<HttpTransfer>> transfers;
  void Deliver(float seconds) {
    auto current = transfers;                             // a callback may send
    for (auto& transfer : current) transfer->Deliver(seconds);
    // Transfers sent by a callback are not in the copy; they stay here and get their first Deliver
    // in the next frame.
    std::erase_if(transfers, [](auto& transfer) { return !transfer->IsWanted(); });
  }
};

struct SocketList {
  std::vector<WebSocket*> sockets;
  void Deliver() {
    // A handler may make or destroy sockets during the loop, which would upset the list itself.
    // Each Ref is tested because an earlier handler may have destroyed its socket.
    std::vector<Ref<WebSocket>> current(sockets.begin(), sockets.end());
    for (auto& socket : current)
      if (socket) socket->Deliver();
  }
};

static TransferList& Transfers() {
  static TransferList list;
  return list;
}
static SocketList& Sockets() {
  static SocketList list;
  return list;
}

static std::shared_ptr<NetworkBackend>& Backend() {
  static std::shared_ptr<NetworkBackend> backend;
  // Also reached after Use was given null, which is how the real network comes back.
  if (!backend) backend = MakeCurlBackend();
  return backend;
}

// Whoever uses the network first gives it its place in the frame.
static void JoinFrames() { [[maybe_unused]] static auto* joined = new Subscription(App::At(FrameStep::Deliver, &Network::Update)); }

HttpCall Http::Send(HttpRequest request) {
  JoinFrames();
  auto transfer = std::make_shared<HttpTransfer>(std::move(request));
  Transfers().transfers.push_back(transfer);
  Backend()->Start(transfer);
  return HttpCall(transfer);
}

void Network::Update() {
  auto backend = Backend();
  backend->Update();
  // However fast the frames of a stepped run go, the answer is there in the next one. A server that stays silent all
  // that time would do so for long enough in the game's time too.
  constexpr double patience = 20;
  float silence = 0;
  // The largest float passes whatever finite limit is set, so silent transfers are given up in
  // this very frame. Limits of 0 stay off.
  if (App::IsStepped() && !Finish(patience)) silence = std::numeric_limits<float>::max();
  // A pause of the app is no silence of the server.
  Transfers().Deliver(silence > 0 ? silence : std::min(Time::UnscaledDelta(), 1.0f));
  Sockets().Deliver();
}

bool Network::IsBusy() { return !Transfers().transfers.empty(); }

bool Network::Finish(double seconds) {
  using Clock = std::chrono::steady_clock;
  auto end = Clock::now() + std::chrono::duration<double>(seconds);
  // A transfer that has ended but still waits for Deliver needs nothing more from the backend.
  auto isUnderWay = [](auto& transfer) { return transfer->IsWanted() && !transfer->HasEnded(); };
  for (auto backend = Backend(); std::ranges::any_of(Transfers().transfers, isUnderWay) && Clock::now() < end;) {
    // When nothing will ever happen, waiting on is pointless. This counts as finished, so Update
    // does not take it for silence.
    if (!backend->Wait(std::chrono::duration<double>(end - Clock::now()).count())) return true;
    backend->Update();
  }
  return std::ranges::none_of(Transfers().transfers, isUnderWay);
}

void Network::Use(std::shared_ptr<NetworkBackend> backend) { Backend() = std::move(backend); }

// ---- sockets

// By copy: the handler may destroy its socket.
template<class... Args> static void Tell(std::function<void(Args...)> handler, std::type_identity_t<Args>... args) {
  if (handler) handler(args...);
}

WebSocket::WebSocket(std::string url) : url(std::move(url)) {
  JoinFrames();
  Sockets().sockets.push_back(this);
}
WebSocket::~WebSocket() {
  EndLife();
  std::erase(Sockets().sockets, this);
}

void WebSocket::Connect() {
  if (!link && state == State::Connecting) link = Backend()->Connect(url);
}

void WebSocket::Send(std::string text, std::function<void(bool)> onSent) {
  if (state != State::Open) return;
  // Queued before the text leaves: Sent and NotSent carry no name of their text, so the oldest
  // callback belongs to the next such event.
  sending.push_back(std::move(onSent));
  link->Send(std::move(text));
}

void WebSocket::Close() {
  if (state == State::Closing || state == State::Closed) return;
  state = State::Closing;
  if (link) link->Close();
}

void WebSocket::End() {
  // State, link and queue are settled before the first callback, so a Send from inside one does
  // nothing. self is asked afterwards because a callback may destroy the socket.
  state = State::Closed;
  link.reset();
  auto unsent = std::exchange(sending, {});
  Ref<WebSocket> self = this;
  for (auto& onSent : unsent)
    if (onSent) onSent(false);
  if (self) Tell(onClose);
}

void WebSocket::Deliver() {
  Ref<WebSocket> self = this;
  if (state == State::Closing && !link) return End();     // closed before it was connected
  while (self && link) {
    auto event = link->Next();
    if (!event) return;
    switch (event->kind) {
      case SocketEvent::Opened:
        // An Opened that was queued before the game called Close is passed over, and the state
        // stays Closing.
        if (state != State::Connecting) break;
        state = State::Open;
        Tell(onOpen);
        break;
      case SocketEvent::Text: Tell(onText, event->text); break;
      case SocketEvent::Binary: Tell(onBinary, event->text); break;
      case SocketEvent::Sent:
      case SocketEvent::NotSent: {
        if (sending.empty()) break;
        // Taken out before it is called, as the callback may send again or destroy the socket.
        auto onSent = std::move(sending.front());
        sending.erase(sending.begin());
        if (onSent) onSent(event->kind == SocketEvent::Sent);
        break;
      }
      case SocketEvent::Failed: Tell(onError, event->text); break;
      case SocketEvent::Closed: return End();
    }
  }
}

}
