/*
 * Serves a GameServer over one TCP port, with plain HTTP and the chat's WebSockets side by side.
 * Inner accepts connections and makes a Session for each; a Session reads a header, then the body,
 * hands the request to the GameServer, writes the reply and begins again while the connection is
 * kept. An upgrade request moves the socket into a ChatGuest. Sessions and guests stay alive
 * through their pending operations, whose handlers hold a shared_ptr: when no new one is started,
 * the object ends and its destructor signs it off. The counts are shared without locks, so one
 * thread must drive Run or Poll.
 */
#include "HttpFront.h"
#include "engine/core/Log.h"
#include "engine/crypt/Encoding.h"
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <list>

namespace Server {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Tcp = asio::ip::tcp;
using boost::system::error_code;
using std::chrono::seconds, std::chrono::steady_clock;

namespace {

// Plenty for the game, and too little for a stranger to do harm with.
constexpr size_t mostConnections = 200, mostChatGuests = 100, mostUploads = 4;
constexpr size_t longestForm = 1 << 20, longestUpload = 2 << 20;
constexpr size_t mostUnheard = 100;               // messages of the chat that a guest does not take
constexpr int chatBuffer = 8 * 1024;              // bytes on their way to one: it shows soon who does not listen
constexpr seconds patience(60), longestPause(10);             // for a request; within an upload
constexpr size_t slowest = 20'000;                // bytes a second

// The full 2 MiB of an upload give 2097152 / 20000 = 104 seconds, so 164 with the patience.
seconds TimeFor(size_t bytes) { return patience + seconds(bytes / slowest); }

std::string_view View(boost::string_view text) { return {text.data(), text.size()}; }

// A player in the chat.
class ChatGuest : public std::enable_shared_from_this<ChatGuest> {
public:
  ChatGuest(Chat& chat, beast::tcp_stream stream) : chat(chat), socket(std::move(stream)) {}
  ~ChatGuest() { chat.Leave(number); }

  // The guest enters the chat only once the handshake is done. The chat gets a weak pointer, so it
  // does not keep a guest alive whose connection has ended.
  void Start(const http::request<http::string_body>& request) {
    auto& stream = beast::get_lowest_layer(socket);
    stream.expires_never();                      // the chat has times of its own
    error_code ignored;
    stream.socket().set_option(asio::socket_base::send_buffer_size(chatBuffer), ignored);
    socket.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::server));
    socket.read_message_max(64 * 1024);
    socket.async_accept(request, [self = shared_from_this()](error_code error) {
      if (error) return;
      self->number = self->chat.Enter([weak = std::weak_ptr(self)](const std::string& text) {
        if (auto guest = weak.lock()) guest->Send(text);
      });
      self->Read();
    });
  }

private:
  void Read() {
    socket.async_read(buffer, [self = shared_from_this()](error_code error, size_t) {
      if (error) return self->chat.Leave(self->number);
      auto text = beast::buffers_to_string(self->buffer.data());
      self->buffer.clear();
      self->chat.Receive(self->number, text);
      self->Read();
    });
  }
  void Send(const std::string& text) {
    // The message being written counts too. Closing the socket fails the pending read, and that
    // takes the guest out of the chat.
    if (outgoing.size() == mostUnheard) return beast::get_lowest_layer(socket).close();
    outgoing.push_back(text);
    // Only the first in the queue starts a write: a websocket stream allows one at a time, and
    // Write goes on with the rest by itself.
    if (outgoing.size() == 1) Write();
  }
  void Write() {
    socket.text(true);
    // The buffer only points at the text, so the text stays in front until the write has ended.
    // Adding to the end of a deque moves no element.
    socket.async_write(asio::buffer(outgoing.front()), [self = shared_from_this()](error_code error, size_t) {
      self->outgoing.pop_front();
      if (!error && !self->outgoing.empty()) self->Write();
    });
  }

  Chat& chat;
  beast::websocket::stream<beast::tcp_stream> socket;
  beast::flat_buffer buffer;
  std::deque<std::string> outgoing;
  int number = 0;
};

// One connection of a client, for any number of requests.
class Session : public std::enable_shared_from_this<Session> {
public:
  // `uploads` counts those of all sessions.
  Session(GameServer& server, Tcp::socket socket, size_t& uploads) : server(server), stream(std::move(socket)), uploads(uploads) {}
  ~Session() { EndUpload(); }

  void Read() {
    // A parser serves a single message. The buffer stays, since it may already hold the start of
    // the next request.
    parser.emplace();
    // The kind of body is not known before the header, so the larger limit holds first and
    // ReadBody lowers it for a form.
    parser->body_limit(longestUpload);
    silentSince = steady_clock::now();
    stream.expires_after(patience);
    http::async_read_header(stream, buffer, *parser, [self = shared_from_this()](error_code error, size_t) {
      if (!error) self->ReadBody();
    });
  }
  // The client owes a request, or the rest of one.
  std::optional<steady_clock::time_point> SilentSince() const { return silentSince; }
  void Close() { stream.close(); }

private:
  void ReadBody() {
    isUpload = View(parser->get()[http::field::content_type]).starts_with("multipart/form-data");
    // A refused upload counts too, until its session ends: with four running, the fifth makes 5 >
    // 4 and gets the 503.
    uploads += isUpload;
    if (isUpload && uploads > mostUploads) return Send({503, "text/plain", "too many uploads"}, false);
    if (!isUpload && parser->content_length().value_or(0) > longestForm) return Send({413, "text/plain", "too long"}, false);
    if (!isUpload) parser->body_limit(longestForm);           // also when nobody has told the length
    ReadOn(steady_clock::now() + TimeFor(parser->content_length().value_or(0)));
  }
  // Piece by piece: whoever announces an upload and then says nothing makes room for others.
  void ReadOn(steady_clock::time_point end) {
    if (parser->is_done()) return Answer();
    // `end` is fixed when the body begins, so small pieces cannot stretch it; an upload must also
    // bring something every ten seconds.
    stream.expires_at(isUpload ? std::min(end, steady_clock::now() + longestPause) : end);
    http::async_read_some(stream, buffer, *parser, [self = shared_from_this(), end](error_code error, size_t) {
      if (!error) self->ReadOn(end);
    });
  }
  // The exchange lets a second call take nothing off: Answer calls this, and the destructor again.
  void EndUpload() { uploads -= std::exchange(isUpload, false); }

  // None for this machine.
  std::string OtherMachine() {
    error_code gone;
    auto address = stream.socket().remote_endpoint(gone).address();
    return gone || address.is_loopback() ? std::string() : address.to_string();
  }

  void Answer() {
    auto message = parser->release();
    if (beast::websocket::is_upgrade(message)) {
      // With the chat full the session just ends here, and its socket closes without an answer.
      if (server.chat.Count() < mostChatGuests) std::make_shared<ChatGuest>(server.chat, std::move(stream))->Start(message);
      return;
    }
    auto request = ReadRequest(message);
    request.from = OtherMachine();
    auto reply = server.Handle(request);
    EndUpload();
    if (reply.fault == Fault::Stall) return Stall();
    if (reply.fault == Fault::Lost) return Close();
    Send(std::move(reply), message.keep_alive());
  }

  static Request ReadRequest(const http::request<http::string_body>& message) {
    Request request;
    auto target = View(message.target());
    auto query = target.find('?');
    // For "/a/b?x=1" the query is at 4, so 3 characters from 1 on give "a/b". The min keeps an
    // empty target from throwing.
    request.path = Engine::UnescapeUrl(target.substr(std::min<size_t>(1, target.size()), query == target.npos ? query : query - 1));
    request.fault = std::string(View(message["X-Fault"]));
    request.address = "http://" + std::string(View(message[http::field::host])) + "/";
    auto type = View(message[http::field::content_type]);
    if (type.starts_with("multipart/form-data")) ParseMultipart(message.body(), type, request);
    else if (message.method() == http::verb::post) request.fields = ParseQuery(message.body());
    else if (query != target.npos) request.fields = ParseQuery(target.substr(query + 1));
    return request;
  }

  void Send(Reply given, bool keepAlive) {
    // Reply and head are members because the write only points at them until it has ended.
    reply = std::move(given);
    head = "HTTP/1.1 " + std::to_string(reply.status) + " " + std::string(View(http::obsolete_reason(http::int_to_status(reply.status)))) +
      "\r\n";
    head += "Content-Type: " + reply.type + "\r\n";
    // Without a length only the end of the connection tells the client where the body ends.
    if (reply.fault == Fault::NoLength) keepAlive = false;
    else head += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
    if (!keepAlive) head += "Connection: close\r\n";
    head += "\r\n";
    // The header has promised the whole length by now: of 1000 bytes 500 follow, and then the
    // connection closes.
    if (reply.fault == Fault::Short) {
      reply.body.resize(reply.body.size() / 2);
      keepAlive = false;
    }
    // From here on the client waits for the server, so MakeRoom passes over this session.
    silentSince.reset();
    stream.expires_after(TimeFor(reply.body.size()));
    std::array<asio::const_buffer, 2> pieces{asio::buffer(head), asio::buffer(reply.body)};
    asio::async_write(stream, pieces, [self = shared_from_this(), keepAlive](error_code error, size_t) {
      if (!error && keepAlive) return self->Read();
      error_code ignored;
      self->stream.socket().shutdown(Tcp::socket::shutdown_send, ignored);
      self->Close();
    });
  }

  // Says nothing more, until the client gives up.
  void Stall() {
    // `silentSince` is still set, so MakeRoom may close a stalled session, which ends this wait
    // too.
    stream.expires_never();
    stream.socket().async_wait(Tcp::socket::wait_read, [self = shared_from_this()](error_code) {});
  }

  GameServer& server;
  beast::tcp_stream stream;
  size_t& uploads;
  bool isUpload = false;
  std::optional<steady_clock::time_point> silentSince;
  beast::flat_buffer buffer;
  std::optional<http::request_parser<http::string_body>> parser;
  Reply reply;
  std::string head;
};

}

struct HttpFront::Inner {
  Inner(GameServer& server) : server(server), acceptor(context), signals(context), pause(context) {}

  void Accept() {
    acceptor.async_accept([this](error_code error, Tcp::socket socket) {
      if (error == asio::error::operation_aborted) return;
      // Comes before the look at the error, since closing a session may free the file that was
      // missing.
      MakeRoom();
      if (error) {                                // as when there are too many files open
        Engine::LogWarning("nobody can come in: {}", error.message());
        pause.expires_after(std::chrono::milliseconds(100));
        return pause.async_wait([this](error_code stopped) {
          if (!stopped) Accept();
        });
      }
      socket.set_option(Tcp::no_delay(true), error);
      auto session = std::make_shared<Session>(server, std::move(socket), uploads);
      sessions.push_back(session);
      session->Read();
      Accept();
    });
  }
  // Who has been silent for longest goes.
  void MakeRoom() {
    // After this each pointer left can be locked: on one thread no session ends in between.
    std::erase_if(sessions, [](auto& session) { return session.expired(); });
    if (sessions.size() < mostConnections) return;
    std::shared_ptr<Session> longest;
    for (auto& weak : sessions) {
      auto session = weak.lock();
      if (session->SilentSince() && (!longest || session->SilentSince() < longest->SilentSince())) longest = session;
    }
    if (longest) longest->Close();
  }

  GameServer& server;
  // Declared before the context, which destroys the pending handlers and with them the last
  // sessions: their destructors still count down here.
  size_t uploads = 0;
  asio::io_context context{1};
  Tcp::acceptor acceptor;
  asio::signal_set signals;
  asio::steady_timer pause;
  std::list<std::weak_ptr<Session>> sessions;
  int port = 0;
};

HttpFront::HttpFront(GameServer& server, int port, bool everywhere) : inner(std::make_unique<Inner>(server)) {
  auto& acceptor = inner->acceptor;
  acceptor.open(Tcp::v4());
  acceptor.set_option(asio::socket_base::reuse_address(true));
  auto address = everywhere ? asio::ip::address_v4::any() : asio::ip::address_v4::loopback();
  error_code error;
  // Port 8000 tries 8000 to 8050; 0 makes one pass and lets the system choose. An error other than
  // a taken or forbidden port ends the search.
  for (int tried = port; tried <= (port ? port + 50 : 0); ++tried) {
    acceptor.bind({address, static_cast<uint16_t>(tried)}, error);
    if (error != asio::error::address_in_use && error != asio::error::access_denied) break;
  }
  if (error) throw std::runtime_error("no port to listen on: " + error.message());
  acceptor.listen();
  inner->port = acceptor.local_endpoint().port();
  inner->Accept();
}

HttpFront::~HttpFront() = default;
int HttpFront::Port() const { return inner->port; }
std::string HttpFront::Url() const { return "http://127.0.0.1:" + std::to_string(inner->port) + "/"; }

void HttpFront::Run() {
  inner->signals.add(SIGINT);
  inner->signals.add(SIGTERM);
  inner->signals.async_wait([this](error_code error, int) {
    if (!error) Stop();
  });
  inner->context.run();
}

void HttpFront::Poll() {
  // A stopped context would do nothing in poll, and one that ran out of work counts as stopped.
  inner->context.restart();
  inner->context.poll();
}

void HttpFront::Stop() { inner->context.stop(); }

}
