// WebSocket connections. All of them share one thread; this is the only source file that knows the library.
#include "Network.h"
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <curl/curl.h>
#include <deque>
#include <mutex>
#include <thread>

namespace Engine {

namespace asio = boost::asio;
namespace beast = boost::beast;
using Tcp = asio::ip::tcp;
using boost::system::error_code;

namespace {

// One io_context, run by one thread from its first use on. Its handlers run one after another, so
// a connection's own members need no lock; only the event queue, which the game's thread reads,
// has one.
class SocketThread {
public:
  static asio::io_context& Context() {
    static SocketThread thread;
    return thread.context;
  }

private:
  SocketThread() : work(asio::make_work_guard(context)), thread([this] { context.run(); }) {}
  ~SocketThread() {
    // The work guard would keep run going for ever, and join with it, so the context is stopped
    // first.
    context.stop();
    thread.join();
  }
  // The order matters: members are made from top to bottom, and the thread may start only when the
  // context and its guard exist. The guard keeps run from returning while there is nothing to do.
  asio::io_context context;
  asio::executor_work_guard<asio::io_context::executor_type> work;
  std::thread thread;
};

struct Address {
  std::string host, port, target;
  bool secure;
};

std::optional<Address> Split(const std::string& url) {
  bool secure = url.starts_with("wss://");
  if (!secure && !url.starts_with("ws://")) return std::nullopt;
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
  // Under the name of http or https, curl's parser knows the scheme and its default port: 80 for
  // ws, 443 for wss. Only the scheme is exchanged; the rest stays as given.
  auto http = (secure ? "https" : "http") + url.substr(url.find(':'));
  if (curl_url_set(parsed.get(), CURLUPART_URL, http.c_str(), CURLU_URLENCODE) != CURLUE_OK) return std::nullopt;
  // A part that is not there comes back as an empty string. The text belongs to curl's allocator
  // and is copied before it is freed.
  auto part = [&](CURLUPart which, unsigned flags = 0) {
    char* text = nullptr;
    std::string result = curl_url_get(parsed.get(), which, &text, flags) == CURLUE_OK ? text : "";
    curl_free(text);
    return result;
  };
  Address address{part(CURLUPART_HOST), part(CURLUPART_PORT, CURLU_DEFAULT_PORT), part(CURLUPART_PATH), secure};
  // An IPv6 host comes in brackets, which the resolver does not take.
  if (address.host.starts_with('[')) address.host = address.host.substr(1, address.host.size() - 2);
  // The path /chat with the query room=5 becomes the target /chat?room=5.
  if (auto query = part(CURLUPART_QUERY); !query.empty()) address.target += "?" + query;
  return address;
}

// What both threads see.
class Connection {
public:
  virtual ~Connection() = default;
  virtual void Start() = 0;
  virtual void Send(std::string text) = 0;
  virtual void Close() = 0;
  virtual void Drop() = 0;

  void Tell(SocketEvent::Kind kind, std::string text = {}) {
    std::lock_guard lock(guard);
    events.push_back({kind, std::move(text)});
  }
  std::optional<SocketEvent> Next() {
    std::lock_guard lock(guard);
    if (events.empty()) return std::nullopt;
    auto event = std::move(events.front());
    events.pop_front();
    return event;
  }

private:
  std::mutex guard;
  std::deque<SocketEvent> events;
};

// Start, Send, Close and Drop post their work to the socket thread. There each step starts the
// next: resolve, connect, TLS where it is secure, the WebSocket handshake, then one read after
// another. Pending handlers share ownership, so the object outlives its Link until the last of
// them has run.
template<class Stream> class StreamConnection : public Connection, public std::enable_shared_from_this<StreamConnection<Stream>> {
  static constexpr bool isSecure = !std::is_same_v<Stream, beast::tcp_stream>;

public:
  StreamConnection(Address address, auto&... layers)
    : address(std::move(address)), resolver(SocketThread::Context()), socket(SocketThread::Context(), layers...) {}

  // Not part of the constructor, because shared_from_this needs a shared_ptr that already owns the
  // object.
  void Start() override {
    Post([](auto& self) {
      self.resolver.async_resolve(self.address.host, self.address.port, self.Then([](auto& self, const Tcp::resolver::results_type& found) {
        // The 30 seconds begin after the name is resolved and cover connecting and the TLS
        // handshake, until Shake lifts them.
        beast::get_lowest_layer(self.socket).expires_after(std::chrono::seconds(30));
        beast::get_lowest_layer(self.socket).async_connect(found, self.Then([](auto& self, const Tcp::endpoint&) { self.Secure(); }));
      }));
    });
  }

  void Send(std::string text) override {
    Post([text = std::move(text)](auto& self) mutable {
      self.outgoing.push_back(std::move(text));
      // A stream takes one write at a time. Only a text that finds the queue empty starts one; the
      // others follow from the handler in Write.
      if (self.outgoing.size() == 1) self.Write();
    });
  }

  void Close() override {
    Post([](auto& self) {
      if (self.over) return;
      if (!self.open) return self.End();
      // Set before the close begins: the pending read will fail because of it, and Fail must then
      // neither report that nor end the connection before the closing handshake is through.
      self.closing = true;
      self.socket.async_close(beast::websocket::close_code::normal, [keep = self.shared_from_this()](error_code) { keep->End(); });
    });
  }

  void Drop() override {
    Post([](auto& self) { self.End(); });
  }

private:
  template<class Work> void Post(Work work) {
    asio::post(SocketThread::Context(), [self = this->shared_from_this(), work = std::move(work)]() mutable { work(*self); });
  }
  // A step's handler: goes on unless it failed or the connection is over.
  template<class Next> auto Then(Next next) {
    return [self = this->shared_from_this(), next](error_code error, auto&&... results) {
      // Asked before the error, since End closes the socket and pending steps then come back with
      // errors that are no news.
      if (self->over) return;
      if (error) self->Fail(error);
      else next(*self, results...);
    };
  }

  void Secure() {
    if constexpr (isSecure) {
      // The name tells the server which certificate to present, and the callback checks that it
      // fits the host. Both must be in place before the handshake.
      if (!SSL_set_tlsext_host_name(socket.next_layer().native_handle(), address.host.c_str())) return Fail(asio::error::invalid_argument);
      socket.next_layer().set_verify_callback(asio::ssl::host_name_verification(address.host));
      socket.next_layer().async_handshake(asio::ssl::stream_base::client, Then([](auto& self) { self.Shake(); }));
    } else {
      Shake();
    }
  }

  void Shake() {
    // From here on the WebSocket layer keeps its own timeouts, and the timer of the layer below
    // would interfere with them.
    beast::get_lowest_layer(socket).expires_never();
    socket.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::client));
    // A message above 1,048,576 bytes fails the read, and so ends the connection.
    socket.read_message_max(1024 * 1024);
    // The port is named to the server only when it is unusual: 8080 is added to the host, 443 on a
    // secure connection is not.
    bool isStandard = address.port == (isSecure ? "443" : "80");
    socket.async_handshake(isStandard ? address.host : address.host + ":" + address.port, address.target, Then([](auto& self) {
      self.open = true;
      self.Tell(SocketEvent::Opened);
      self.Read();
    }));
  }

  void Read() {
    // While the connection is open a read is always pending, which is also how the server's close
    // is noticed. The buffer is cleared after each message because a read appends to it.
    socket.async_read(buffer, Then([](auto& self, size_t) {
      self.Tell(self.socket.got_text() ? SocketEvent::Text : SocketEvent::Binary, beast::buffers_to_string(self.buffer.data()));
      self.buffer.clear();
      self.Read();
    }));
  }

  void Write() {
    if (over || !open || closing) return;
    socket.text(true);
    // The buffer only points at the text, so it stays in the queue until it is written. Adding to
    // the end of a deque does not move the elements already there.
    socket.async_write(asio::buffer(outgoing.front()), Then([](auto& self, size_t) {
      self.Tell(SocketEvent::Sent);
      self.outgoing.pop_front();
      if (!self.outgoing.empty()) self.Write();
    }));
  }

  void Fail(error_code error) {
    // An orderly close by the server is no failure and leads to Closed alone.
    if (error != beast::websocket::error::closed && !closing) Tell(SocketEvent::Failed, error.message());
    if (!closing) End();
  }

  void End() {
    // Several paths lead here and the first one wins, so Closed is told once and last. Texts still
    // queued get no event; WebSocket::End answers their callbacks with false.
    if (std::exchange(over, true)) return;
    error_code ignored;
    resolver.cancel();
    beast::get_lowest_layer(socket).socket().close(ignored);
    Tell(SocketEvent::Closed);
  }

  Address address;
  Tcp::resolver resolver;
  beast::websocket::stream<Stream> socket;
  beast::flat_buffer buffer;
  std::deque<std::string> outgoing;
  bool open = false, closing = false, over = false;
};

class Link : public SocketLink {
public:
  // The parameter hides the member and is empty after the move, hence this->.
  explicit Link(std::shared_ptr<Connection> connection) : connection(std::move(connection)) { this->connection->Start(); }
  ~Link() override { connection->Drop(); }
  void Send(std::string text) override { connection->Send(std::move(text)); }
  void Close() override { connection->Close(); }
  std::optional<SocketEvent> Next() override { return connection->Next(); }

private:
  std::shared_ptr<Connection> connection;
};

// Takes the place of a connection when Split refuses the address. Next gives Failed, then Closed,
// then nothing, so the game hears of it through onError and onClose as usual.
struct NoLink : SocketLink {
  void Send(std::string) override {}
  void Close() override {}
  std::optional<SocketEvent> Next() override {
    if (told == 2) return std::nullopt;
    return told++ == 0 ? SocketEvent{SocketEvent::Failed, "not an address"} : SocketEvent{SocketEvent::Closed, ""};
  }
  int told = 0;
};

asio::ssl::context& Certificates() {
  static asio::ssl::context context = [] {
    asio::ssl::context made(asio::ssl::context::tls_client);
    made.set_default_verify_paths();
    // Without this a client would accept whatever certificate the server shows.
    made.set_verify_mode(asio::ssl::verify_peer);
    return made;
  }();
  return context;
}

}

std::unique_ptr<SocketLink> ConnectSocket(const std::string& url) {
  auto address = Split(url);
  if (!address) return std::make_unique<NoLink>();
  if (address->secure)
    return std::make_unique<Link>(std::make_shared<StreamConnection<beast::ssl_stream<beast::tcp_stream>>>(*address, Certificates()));
  return std::make_unique<Link>(std::make_shared<StreamConnection<beast::tcp_stream>>(*address));
}

}
