#include "HttpFront.h"
#include "engine/crypt/Encoding.h"
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

namespace Server {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Tcp = asio::ip::tcp;
using boost::system::error_code;

namespace {

std::string_view View(boost::string_view text) { return {text.data(), text.size()}; }

// A player in the chat.
class ChatGuest : public std::enable_shared_from_this<ChatGuest> {
public:
  ChatGuest(Chat& chat, Tcp::socket socket) : chat(chat), socket(std::move(socket)) {}

  void Start(const http::request<http::string_body>& request) {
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
    outgoing.push_back(text);
    if (outgoing.size() == 1) Write();
  }
  void Write() {
    socket.text(true);
    socket.async_write(asio::buffer(outgoing.front()), [self = shared_from_this()](error_code error, size_t) {
      self->outgoing.pop_front();
      if (!error && !self->outgoing.empty()) self->Write();
    });
  }

  Chat& chat;
  beast::websocket::stream<Tcp::socket> socket;
  beast::flat_buffer buffer;
  std::deque<std::string> outgoing;
  int number = 0;
};

// One connection of a client, for any number of requests.
class Session : public std::enable_shared_from_this<Session> {
public:
  Session(GameServer& server, Tcp::socket socket) : server(server), socket(std::move(socket)) {}

  void Read() {
    parser.emplace();
    parser->body_limit(64 * 1024 * 1024);
    http::async_read(socket, buffer, *parser, [self = shared_from_this()](error_code error, size_t) {
      if (!error) self->Answer();
    });
  }

private:
  void Answer() {
    auto message = parser->release();
    if (beast::websocket::is_upgrade(message)) return std::make_shared<ChatGuest>(server.chat, std::move(socket))->Start(message);

    request = {};
    auto target = View(message.target());
    auto query = target.find('?');
    request.path = Engine::UnescapeUrl(target.substr(std::min<size_t>(1, target.size()), query == target.npos ? query : query - 1));
    request.fault = std::string(View(message["X-Fault"]));
    request.address = "http://" + std::string(View(message[http::field::host])) + "/";
    auto type = View(message[http::field::content_type]);
    if (type.starts_with("multipart/form-data")) ParseMultipart(message.body(), type, request);
    else if (message.method() == http::verb::post) request.fields = ParseQuery(message.body());
    else if (query != target.npos) request.fields = ParseQuery(target.substr(query + 1));

    reply = server.Handle(request);
    keepAlive = message.keep_alive();
    if (reply.fault == Fault::Stall) return Stall();
    if (reply.fault == Fault::Lost) return Close();

    head = "HTTP/1.1 " + std::to_string(reply.status) + " " + std::string(View(http::obsolete_reason(http::int_to_status(reply.status)))) +
      "\r\n";
    head += "Content-Type: " + reply.type + "\r\n";
    if (reply.fault == Fault::NoLength) keepAlive = false;
    else head += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
    if (!keepAlive) head += "Connection: close\r\n";
    head += "\r\n";
    if (reply.fault == Fault::Short) {
      reply.body.resize(reply.body.size() / 2);
      keepAlive = false;
    }
    std::array<asio::const_buffer, 2> pieces{asio::buffer(head), asio::buffer(reply.body)};
    asio::async_write(socket, pieces, [self = shared_from_this()](error_code error, size_t) {
      if (error) self->server.OnLost(self->request);
      self->server.Save();                      // after the player has the answer
      if (error || !self->keepAlive) self->Close();
      else self->Read();
    });
  }

  // Says nothing more, until the client gives up.
  void Stall() {
    socket.async_wait(Tcp::socket::wait_read, [self = shared_from_this()](error_code) {});
  }
  void Close() {
    error_code ignored;
    socket.shutdown(Tcp::socket::shutdown_send, ignored);
    socket.close(ignored);
    server.Save();
  }

  GameServer& server;
  Tcp::socket socket;
  beast::flat_buffer buffer;
  std::optional<http::request_parser<http::string_body>> parser;
  Request request;
  Reply reply;
  std::string head;
  bool keepAlive = true;
};

}

struct HttpFront::Inner {
  Inner(GameServer& server) : server(server), acceptor(context), signals(context) {}

  void Accept() {
    acceptor.async_accept([this](error_code error, Tcp::socket socket) {
      if (error == asio::error::operation_aborted) return;
      if (!error) {
        socket.set_option(Tcp::no_delay(true), error);
        std::make_shared<Session>(server, std::move(socket))->Read();
      }
      Accept();
    });
  }

  GameServer& server;
  asio::io_context context{1};
  Tcp::acceptor acceptor;
  asio::signal_set signals;
  int port = 0;
};

HttpFront::HttpFront(GameServer& server, int port, bool everywhere) : inner(std::make_unique<Inner>(server)) {
  auto& acceptor = inner->acceptor;
  acceptor.open(Tcp::v4());
  acceptor.set_option(asio::socket_base::reuse_address(true));
  auto address = everywhere ? asio::ip::address_v4::any() : asio::ip::address_v4::loopback();
  error_code error;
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
  inner->server.Save();
}

void HttpFront::Poll() {
  inner->context.restart();
  inner->context.poll();
}

void HttpFront::Stop() { inner->context.stop(); }

}
