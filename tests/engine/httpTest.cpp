// Answers of servers that mean no good.
#include "engine/App.h"
#include "engine/net/Network.h"
#include <arpa/inet.h>
#include <csignal>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;

// Leads from /away to a host of another name, and never comes to an end with /endless.
struct ElusiveServer {
  ElusiveServer() {
    int door = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    EXPECT_EQ(bind(door, reinterpret_cast<sockaddr*>(&address), size), 0);
    getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    listen(door, 8);
    process = fork();
    if (process == 0) {
      signal(SIGPIPE, SIG_IGN);
      while (true) Answer(accept(door, nullptr, nullptr));
    }
    close(door);
  }
  ~ElusiveServer() {
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
  }
  std::string Url(std::string_view host, std::string_view path) const { return fmt::format("http://{}:{}/{}", host, port, path); }

private:
  void Answer(int link) const {
    char request[4096] = {};
    if (read(link, request, sizeof request - 1) <= 0) return;
    auto send = [&](const std::string& text) { return write(link, text.data(), text.size()) > 0; };
    std::string_view asked = request;
    if (asked.starts_with("GET /away"))
      send(fmt::format("HTTP/1.1 302 Found\r\nLocation: {}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n", Url("localhost", "there")));
    else if (asked.starts_with("GET /endless")) {
      send("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n");
      while (send(std::string(100'000, 'x'))) {}
    } else send("HTTP/1.1 200 OK\r\nContent-Length: 5\r\nConnection: close\r\n\r\nhello");
    close(link);
  }
  int port = 0;
  pid_t process = 0;
};

TEST(Http, AnswersHaveAnOriginAndAnEnd) {
  App::Start({.stepped = true});
  ElusiveServer server;
  auto fetch = [](HttpRequest request) {
    auto call = Http::Send(std::move(request));
    EXPECT_TRUE(App::PlayUntil([&] { return call.IsDone(); }));
    return call.Reply();
  };
  auto led = fetch({.url = server.Url("127.0.0.1", "away")});
  EXPECT_EQ(led.body, "hello") << led.error;
  EXPECT_EQ(led.url, server.Url("localhost", "there"));
  auto endless = fetch({.url = server.Url("127.0.0.1", "endless"), .largest = 5'000'000});
  EXPECT_EQ(endless.outcome, HttpOutcome::BrokenOff);
  EXPECT_LE(endless.body.size(), 5'000'000u);
  App::End();
}
