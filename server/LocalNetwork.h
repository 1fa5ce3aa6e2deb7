#pragma once
// The server inside the process of a stepped game: no port, no thread, each answer in the frame after its request.
//
//   Engine::Network::Use(std::make_shared<Server::LocalNetwork>(server));
#include "GameServer.h"
#include "engine/net/Network.h"
#include <deque>

namespace Server {

class LocalNetwork : public Engine::NetworkBackend {
public:
  explicit LocalNetwork(GameServer& server) : server(server) {}
  void Start(std::shared_ptr<Engine::HttpTransfer> transfer) override { waiting.push_back(std::move(transfer)); }
  std::unique_ptr<Engine::SocketLink> Connect(const std::string& url) override;
  void Update() override;
  bool isOnline = true;                         // false: nothing reaches the server

private:
  void Answer(Engine::HttpTransfer& transfer);
  GameServer& server;
  std::vector<std::shared_ptr<Engine::HttpTransfer>> waiting;
};

}
