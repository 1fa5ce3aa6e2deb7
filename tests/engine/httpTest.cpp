// Answers of servers that mean no good.
#include "engine/App.h"
#include "engine/net/Network.h"
#include "tests/support/Mounts.h"
#include "tests/support/SecureServer.h"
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
  // Port 0 is bound, so the system picks a free one, and getsockname reads back which. Listening
  // begins before the fork, so a client may connect as soon as the constructor returns, even if
  // the child has not reached accept yet.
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
      // The client breaks off in the middle of the endless answer. With the signal ignored, write
      // then returns an error and the child lives on for the next request.
      signal(SIGPIPE, SIG_IGN);
      while (true) Answer(accept(door, nullptr, nullptr));
    }
    close(door);
  }
  ~ElusiveServer() {
    // The child serves in a loop without end, so a signal has to finish it; waitpid then clears
    // the dead process away.
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
  }
  std::string Url(std::string_view host, std::string_view path) const { return fmt::format("http://{}:{}/{}", host, port, path); }

private:
  void Answer(int link) const {
    char request[4096] = {};
    // One byte fewer than the buffer holds is read, so a zero always ends the text for the
    // string_view below.
    if (read(link, request, sizeof request - 1) <= 0) return;
    auto send = [&](const std::string& text) { return write(link, text.data(), text.size()) > 0; };
    std::string_view asked = request;
    if (asked.starts_with("GET /away"))
      send(fmt::format("HTTP/1.1 302 Found\r\nLocation: {}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n", Url("localhost", "there")));
    else if (asked.starts_with("GET /endless")) {
      send("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n");
      // No Content-Length was sent, so the body lasts as long as the connection; the loop ends
      // when the client has closed it and a write fails.
      while (send(std::string(100'000, 'x'))) {}
    } else send("HTTP/1.1 200 OK\r\nContent-Length: 5\r\nConnection: close\r\n\r\nhello");
    close(link);
  }
  int port = 0;
  pid_t process = 0;
};

static HttpReply Fetch(HttpRequest request) {
  auto call = Http::Send(std::move(request));
  EXPECT_TRUE(App::PlayUntil([&] { return call.IsDone(); }));
  return call.Reply();
}

TEST(Http, AnswersHaveAnOriginAndAnEnd) {
  App::Start({.stepped = true});
  ElusiveServer server;
  // Both names reach the same server, but they are different hosts to the client. The reply must
  // carry the address where the redirect ended, not the one asked for.
  auto led = Fetch({.url = server.Url("127.0.0.1", "away")});
  EXPECT_EQ(led.body, "hello") << led.error;
  EXPECT_EQ(led.url, server.Url("localhost", "there"));
  // The limit is worth 50 of the server's pieces of 100,000 bytes.
  auto endless = Fetch({.url = server.Url("127.0.0.1", "endless"), .largest = 5'000'000});
  EXPECT_EQ(endless.outcome, HttpOutcome::BrokenOff);
  EXPECT_LE(endless.body.size(), 5'000'000u);
  App::End();
}

// Not even a server that is trusted leads out of a secret connection.
TEST(Http, WhatBeganInSecretStaysSo) {
  char name[] = "/tmp/pomoro-http-XXXXXX";
  auto directory = std::string(mkdtemp(name)) + "/";
  ElusiveServer open;
  SecureServer secret(directory);
  // The files hold whole answers, status line and headers included, so a redirect is just another
  // file.
  auto write = [&](const char* file, const std::string& address) {
    Files::Write(directory + file, AsBytes(fmt::format("HTTP/1.1 302 Found\r\nLocation: {}\r\nConnection: close\r\n\r\n", address)));
  };
  auto url = "https" + secret.Address();
  Files::Write(directory + "there", AsBytes("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\nsecret"));
  write("inside", url + "there");
  write("outside", open.Url("localhost", "there"));

  // Set apart from 0 and 1, which HasFailure gives as exit codes below.
  constexpr int nothingMounted = 77;
  auto child = fork();
  if (child == 0) {
    if (!PutInstead("/etc/ssl/certs/ca-certificates.crt", secret.certificate)) _exit(nothingMounted);
    Network::Use(nullptr);
    App::Start({.stepped = true});
    auto inside = Fetch({.url = url + "inside"}), outside = Fetch({.url = url + "outside"});
    EXPECT_EQ(inside.body, "secret") << inside.error;
    EXPECT_EQ(outside.outcome, HttpOutcome::NoConnection) << outside.body;
    EXPECT_EQ(outside.body, "");
    // _exit does not flush the streams, so messages of failed checks would be lost without this.
    std::fflush(stdout);
    _exit(HasFailure());
  }
  int status = 0;
  waitpid(child, &status, 0);
  Files::DeleteDirectory(directory);
  if (WEXITSTATUS(status) == nothingMounted) GTEST_SKIP() << "nobody may mount anything here";
  // The raw status is compared, so a child killed by a signal fails the test as well.
  EXPECT_EQ(status, 0);
}
