#pragma once
// The server behind a port: HTTP and the chat's WebSockets on the same one. Everything runs inside Run or Poll.
#include "GameServer.h"

namespace Server {

class HttpFront {
public:
  // Takes the port, or when it is in use the next free one. Port 0 stands for any.
  HttpFront(GameServer& server, int port, bool everywhere = false);
  ~HttpFront();
  int Port() const;
  std::string Url() const;                      // ends in "/"
  void Run();                                   // until Stop, or the process is asked to end
  void Poll();                                  // what can be done now, without waiting
  void Stop();

private:
  struct Inner;
  std::unique_ptr<Inner> inner;
};

}
